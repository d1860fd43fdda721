#pragma once
// A blur towards a point of the screen. It goes away a moment after the last call of SetData.
#include "battle/types.hpp"
#include "engine/draw/drawn.hpp"

class ZelvPostProcessingZoomBlurController final : public Component, public Drawn {
 public:
  static constexpr Vec2 KeepCenter{Infinity, Infinity};
  float focusPower = 10;
  int focusDetail = 5;                       // 1: at rest
  Vec2 focusScreenPosition;                  // in pixels from the middle
  bool IsActive() const { return active_ && focusPower > 0; }
  void SetData(float power, int detail, Vec2 center);

  void Draw(Painter& painter) const override;
  const Component& Self() const override { return *this; }
  std::string_view Layer() const override { return "unitui"; }
  int Order() const override { return std::numeric_limits<int>::max(); }  // over the whole world

 private:
  void OnEnable() override { SetData(1, 1, KeepCenter); }
  void Update() override;
  bool active_ = false;
  double closeTimer_ = 0;
};
