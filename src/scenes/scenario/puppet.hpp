#pragma once
// A figure that looks like a unit and has nothing of a fighter. Cutscenes move such ones about, and maps
// show their people with them.
#include "client.hpp"
#include "engine/world/figure.hpp"

class UnitScenario final : public Component {
 public:
  int unitUID = 0;                         // within its cutscene

  void ChangeSkeleton(Ref<FigureData> data, const std::string& skin);  // none: there is no figure
  void ChangeSkin(const std::string& name);
  void SetAnimation(const std::string& name, bool loop, float timeScale = 1);  // an unknown one changes nothing
  void SetFlip(bool left);
  bool IsFlip() const { return figure_ && figure_->left; }
  void Move(const Curve& curve, Vec3 position, float seconds);
  void Jump(Vec3 position, float seconds, float power);
  void Rotate(float angle);                // in the plane of the screen

 private:
  void LateUpdate() override;
  bool Placed(Vec3 position, float seconds);
  Handle<Figure> figure_;
  Tween way_;
};
