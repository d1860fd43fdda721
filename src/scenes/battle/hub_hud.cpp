#include "scenes/battle/hub_hud.hpp"

#include "core/game_server_events.hpp"
#include "state/holders.hpp"
#include "state/levels.hpp"
#include "state/records.hpp"
#include "state/user_info.hpp"

void HubStatus::Start() {
  Every(1, this, [this] { Show(); }, FirstTick::AtOnce, Ticks::Real);
}
void HubStatus::Show() {
  if (nickName) nickName->text = ZKUserInfo::my.accountInfo->NickName.str();
  if (level) level->text = std::to_string(ZKUserInfo::GetUserLevel());
  auto training = ZKUserInfo::GetAFKData().data;
  if (floor && training) floor->text = fmt::format("{}-{}", training->floor, training->currentPoint);
}

void OpenPopupBtn::Awake() {
  if (!ComponentType::Find(EnumName(popup.value))) return node().SetActive(false);
  if (auto* button = node().Get<Button>())
    button->clicked.Subscribe(this, [this] { Managers::Popup().ShowPopupBox(popup); });
}

static const Registered<HubStatus> status("HubStatus");
static const Registered<OpenPopupBtn> openPopupBtn("OpenPopupBtn");
