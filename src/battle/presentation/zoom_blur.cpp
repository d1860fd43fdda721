#include "battle/presentation/zoom_blur.hpp"

void ZelvPostProcessingZoomBlurController::SetData(float power, int detail, Vec2 center) {
  focusPower = power;
  focusDetail = detail;
  if (center.x != KeepCenter.x) focusScreenPosition = center;
  active_ = true;
  closeTimer_ = 0;
}
void ZelvPostProcessingZoomBlurController::Update() { if ((closeTimer_ += Clock::Delta()) > 0.1) active_ = false; }

static const Registered<ZelvPostProcessingZoomBlurController> registered("ZelvPostProcessingZoomBlurController");
