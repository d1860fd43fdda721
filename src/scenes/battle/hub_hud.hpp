#pragma once
// What stands over the training field: who the player is, where the party fights, and the way to the
// screens of the game.
#include "core/managers.hpp"
#include "engine/ui/widgets.hpp"

class HubStatus final : public Component {
 public:
  Link<Label> nickName{this, "nickName"};
  Link<Label> level{this, "level"};
  Link<Label> floor{this, "floor"};        // of idle training, with the stage
  Link<Label> fight{this, "fight"};        // how far the present one is
  Link<Button> bossBtn{this, "bossBtn"};   // there while the boss may be challenged

 private:
  void Start() override;
  void Show();
  void ShowFight();
};

// Opens a popup; hidden while the client has no such popup.
class OpenPopupBtn final : public Component {
 public:
  Setting<Define::EPOPUP_TYPE> popup{this, "popup"};

 private:
  void Awake() override;
};
