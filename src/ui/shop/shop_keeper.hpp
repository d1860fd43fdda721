#pragma once
// Who sells: she greets, thanks, and speaks now and then, or when she is touched. Her figure may stand beside her.
#include "engine/world/figure.hpp"
#include "ui/widgets/bubble.hpp"

class ShopKeeper final : public Component {
 public:
  Link<Figure> skeleton{this, "skeleton", Optional};
  Link<UnitVoiceUI> voiceBox{this, "voiceBox"};
  Link<Button> touchVoiceBtn{this, "touchVoiceBtn"};
  Setting<int> unitID{this, "unitID"};                       // whose lines these are
  Setting<std::string> idleAniString{this, "idleAniString", "idle"}, enterAniString{this, "enterAniString"};
  Setting<float> idleVoiceTime{this, "idleVoiceTime", 10};

  void Enter();
  void Say(Define::RandomShopNpcState state);                // one of the lines for it

 private:
  void Start() override;
  Task<> Appear();
};
