#pragma once
// A blur towards a point of the screen. It goes away a moment after the last call of SetData.
#include "battle/types.hpp"

class ZelvPostProcessingZoomBlurController final : public Component {
 public:
  static constexpr Vec2 KeepCenter{Infinity, Infinity};
  float focusPower = 10;
  int focusDetail = 5;
  Vec2 focusScreenPosition;                  // in pixels from the middle
  bool IsActive() const { return active_ && focusPower > 0; }  // what drawing asks
  void SetData(float power, int detail, Vec2 center);

 private:
  void OnEnable() override { SetData(1, 1, KeepCenter); }
  void Update() override;
  bool active_ = false;
  double closeTimer_ = 0;
};
