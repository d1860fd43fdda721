#pragma once
// One of the parties that may fight a boss, as a card to choose. Each fights once, and so does each
// protagonist.
#include "engine/ui/controls.hpp"
#include "ui/text/zw_tmpro.hpp"

class BossPartyCard final : public Component {
 public:
  Link<ZWTMPro> teamText{this, "teamText"}, teamDescText{this, "teamDescText"};
  Link<Button> partyBtn{this, "partyBtn"};
  Event<> chosen;

  void Init(Defines::PartyType party, int number, const std::vector<Defines::PartyType>& fought);

 private:
  void Start() override {
    partyBtn->clicked.SubscribeFirst(1, this, [this] { chosen.Fire(); });
  }
};
