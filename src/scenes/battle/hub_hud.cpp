/*
 * Fills the hub's labels with the account, the training floor and the state of the fight, and
 * binds its buttons. Show runs at once and then every quarter of a second, and ends with
 * ShowFight. The fight's numbers come through Training, which is null until loading completes and
 * when other rules run; the boss button is then hidden and the fight's label emptied.
 */
#include "scenes/battle/hub_hud.hpp"

#include "core/game_server_events.hpp"
#include "scenes/battle/afk_training_rules.hpp"
#include "state/holders.hpp"
#include "state/levels.hpp"
#include "state/records.hpp"
#include "state/user_info.hpp"

static AFKTrainingBattleInfo* Training() {
  auto scene = CurrentScene<IGameData>();
  return scene && scene->OnLoadingComplete.Last() ? dynamic_cast<AFKTrainingBattleInfo*>(scene->BattleInfo.get()) : nullptr;
}

void HubStatus::Start() {
  Every(0.25, this, [this] { Show(); }, FirstTick::AtOnce, Ticks::Real);
  // Training is asked again at the click, as the rules may have changed since Start.
  if (bossBtn) bossBtn->clicked.Subscribe(this, [] { if (auto* training = Training()) training->EnterBossStage(); });
}
void HubStatus::Show() {
  if (!ZKUserInfo::my.accountInfo) return;  // signed out
  if (nickName) nickName->text = ZKUserInfo::my.accountInfo->NickName.str();
  if (level) level->text = std::to_string(ZKUserInfo::GetUserLevel());
  auto training = ZKUserInfo::GetAFKData().data;
  if (floor && training) floor->text = fmt::format("{}-{}", training->floor, training->currentPoint);
  ShowFight();
}
void HubStatus::ShowFight() {
  auto* training = Training();
  if (bossBtn) bossBtn->node().SetActive(training && training->IsLastStage() && training->IsAbleToBossChallengeLevel());
  if (!fight) return;
  if (!training) return void(fight->text = "");
  auto [killed, total] = training->GetStageRemainMonsterCount();
  fight->text = training->IsBossStage() ? fmt::format("Boss {}/{}, {:.0f} s left", killed, total, training->LeftBossTime())
                                        : fmt::format("Monsters {}/{}", killed, total);
}

void OpenPopupBtn::Awake() {
  // Where no component type has the popup's name, the button hides itself and gets no click
  // handler.
  if (!ComponentType::Find(EnumName(popup.value))) return node().SetActive(false);
  if (auto* button = node().Get<Button>())
    button->clicked.Subscribe(this, [this] { Managers::Popup().ShowPopupBox(popup); });
}

static const Registered<HubStatus> status("HubStatus");
static const Registered<OpenPopupBtn> openPopupBtn("OpenPopupBtn");
