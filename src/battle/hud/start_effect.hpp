#pragma once
// Shows that a fight begins; one of the party says so, and is glad when it is won.
#include "battle/scene.hpp"
#include "ui/widgets/animations.hpp"

class BattleStartEffectUI final : public Component {
 public:
  Setting<float> seconds{this, "seconds", 1.5f};             // how long it is seen
  Link<UIOpenAni> skeletonGraphic{this, "skeletonGraphic"};

 private:
  void Start() override;
  Task<> ShowEntry();
  static void Speak(EBATTLE_EVENT event);
};
