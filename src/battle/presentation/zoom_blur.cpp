/*
 * Holds one blur request and draws it while it is fresh: SetData restarts a timer, and once it
 * passes 0.1 without another call, Update turns the blur off and Draw paints nothing.
 */
#include "battle/presentation/zoom_blur.hpp"

#include "engine/draw/painter.hpp"

void ZelvPostProcessingZoomBlurController::SetData(float power, int detail, Vec2 center) {
  focusPower = power;
  focusDetail = detail;
  // KeepCenter is infinite in x, so testing x alone is enough to keep the earlier centre.
  if (center.x != KeepCenter.x) focusScreenPosition = center;
  active_ = true;
  closeTimer_ = 0;
}
void ZelvPostProcessingZoomBlurController::Update() { if ((closeTimer_ += Clock::Delta()) > 0.1) active_ = false; }
void ZelvPostProcessingZoomBlurController::Draw(Painter& painter) const {
  constexpr float Reach = 0.012f;            // of the picture, for each step of power
  if (IsActive()) painter.Blur(focusScreenPosition, focusPower * Reach, focusDetail - 1);
}

static const Registered<ZelvPostProcessingZoomBlurController> registered("ZelvPostProcessingZoomBlurController");
