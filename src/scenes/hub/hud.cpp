// Who the player is, and the ways to the screens of the game.
#include "core/managers.hpp"
#include "engine/ui/widgets.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"

class HubStatus final : public Component {
 public:
  Link<Label> nickName{this, "nickName"}, level{this, "level"};

 private:
  void Start() override {
    Every(0.25, this, [this] { Show(); }, FirstTick::AtOnce, Ticks::Real);
  }
  void Show() {
    if (!ZKUserInfo::my.accountInfo) return;  // signed out
    nickName->text = ZKUserInfo::my.accountInfo->NickName.str();
    level->text = std::to_string(ZKUserInfo::GetUserLevel());
  }
};

// Hidden while the client has no such popup.
class OpenPopupBtn final : public Component {
 public:
  Setting<Define::EPOPUP_TYPE> popup{this, "popup"};

 private:
  void Awake() override {
    if (!ComponentType::Find(EnumName(popup.value))) return node().SetActive(false);
    if (auto* button = node().Get<Button>())
      button->clicked.Subscribe(this, [this] { Managers::Popup().ShowPopupBox(popup); });
  }
};

static const Registered<HubStatus> status("HubStatus");
static const Registered<OpenPopupBtn> openPopupBtn("OpenPopupBtn");
