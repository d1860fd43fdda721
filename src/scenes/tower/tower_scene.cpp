// The tower's battle: a floor is fought once, or as often as the player has tickets for it.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "model/popups/common.hpp"
#include "model/popups/dungeons.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/tower/tower_rules.hpp"
#include "state/dungeons/tower.hpp"
#include "state/events/time_events.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"

using Define::EPOPUP_TYPE;

namespace {

constexpr float DropRadius = 0.5f, DropPause = 0.05f, RewardPause = 1.5f;

void Show(EPOPUP_TYPE popup, Ref<PopupArg> arg = PopupArg::empty()) { Managers::Popup().ShowPopupBox(popup, arg); }

}  // namespace

class LocalRicePotSceneInit final : public ArenaSceneBase {
 public:
  LocalRicePotSceneInit() : ArenaSceneBase(Modes::ricePot) {}

  // While the question is open, mayLeave makes Stays hold back the next run and the next floor.
  // The rules may be gone when the answer comes, so the flag is cleared through a handle.
  Task<bool> MayLeave() override {
    Handle rules = &Rules();
    rules->mayLeave = true;
    bool leaves = co_await ArenaSceneBase::MayLeave();
    if (rules) rules->mayLeave = false;
    co_return leaves;
  }
  // The rules set left as they begin to leave, so a second call doesn't start another way home.
  void Leave() override { if (!Rules().left) Run(GoToLobby()); }

 private:
  Task<> GoToLobby() {                     // to the next run, if there can be one
    // The scene may change only after this: it sends the last kills of a finished floor and waits
    // for an open report and for the connection.
    co_await Rules().Leave();
    if (ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket) > 0) OpenOrGoHome(EPOPUP_TYPE::PopupRicePot);
    else Managers::Scene().ReturnAfkScene();
  }
  Fight Choice() override {
    auto floor =
        Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor, ZKUserInfo::RicePotRecord()->playFloorID);
    if (!floor) throw std::runtime_error("no floor of the tower was chosen");
    bool festive = ZKUserInfo::CheckOpenUserTimeEvent(
        ZKUserInfo::GetUserTimeEvent(Defines::TimeEventType::RicePotEventBackground));
    return {festive ? "ricepot_event" : fmt::format("ricepot{}", floor->background), Defines::PartyType::RicePot};
  }

  Task<> BuildBattle() override {
    auto play = ZKUserInfo::RicePotRecord();
    // The same comparison as in IsNewFloor: with floor 7 completed, floor 8 is fought against its
    // gatekeepers and floor 7 as a repeat.
    bool isNew = play->completeFloorID < play->playFloorID;
    // The two branches have different types, so the first is cast to the common base, which the
    // second then converts to. Init is virtual and reaches the right class through it.
    auto& rules = isNew
                      ? static_cast<LocalRicePotBaseBattleInfo&>(MakeRules<RicePotGateBattleInfo>("RicepotRepeatInfo"))
                      : MakeRules<RicePotRepeatBattleInfo>("RicepotRepeatInfo");
    co_await BuildSides(true);
    rules.Init(*localPlayer, *enemyPlayer);
    JoinSides({localPlayer, enemyPlayer});
  }

  void Ready() override {
    auto& events = Managers::Server().Events();
    events.OnResultRicePotAck.Subscribe(this, [this](int, int, const List<Ref<ItemData>>& items) {
      for (auto& item : items) EnsureChosen<TowerRun>().AddLoot(*item);
      // An answer without items doesn't wipe rewards that still wait to be shown. On a new floor
      // OnFloorCleared fires only after the result was answered, so ShowRewards finds them here.
      if (!items.empty()) won_ = items;
    });
    LocalRicePotBaseBattleInfo::OnFloorCleared.Subscribe(this, [this] { Run(ShowRewards()); });
    events.OnRealTimeCheckRewardAck.Subscribe(this, [this](const List<Ref<ItemData>>& items) { Keep(items); });
    events.OnStartContinueRicePotAck.Subscribe(this, [this] { GoOn(); });
  }
  Task<> End(bool won) override {              // the next run is offered
    if (Rules().left) co_return;               // by the lobby
    // This is for a defeat that ends the battle. If the party falls together with the last
    // gatekeeper, Fought has its own message.
    if (!won) co_return TellOfDefeat([] { OpenOrGoHome(EPOPUP_TYPE::PopupRicePot); });
    if (Rules().GetRicePotPlayData().IsNewFloor()) co_return;  // the server doesn't count it, and has said why
    auto floor = New<PBRicePotComplete>();
    floor->currentFloor = ZKUserInfo::RicePotRecord()->lastFloorID;
    Show(EPOPUP_TYPE::PopupRicePotComplete, floor);
  }
  LocalRicePotBaseBattleInfo& Rules() const { return dynamic_cast<LocalRicePotBaseBattleInfo&>(*BattleInfo); }

  // What kills have brought: gold and experience are counted, everything else is seen to fall.
  void Keep(const List<Ref<ItemData>>& items) {
    auto& run = EnsureChosen<TowerRun>();
    int place = 0;
    for (auto& item : items) {
      bool counted = item->ItemType == Extension::ToID(Defines::ItemExperienceType::UnitExp) ||
                     item->ItemType == Extension::ToID(Defines::ItemCoinType::Gold);
      // An item without a row in the table isn't shown falling, but it still goes into the loot
      // below.
      if (auto row = counted ? nullptr : DataManager::GetItemInfoScriptData(item->ItemType))
        GameScene::ShowDrop(Rules().LastKillPosition(), DropRadius, int(row->rarity), DropPause * float(place));
      // AddLoot has to stand on the left: the other way round, an item that isn't counted would
      // skip the call and be missing from the run. The place spaces the drops out, so an item at
      // place 2 falls after 0.1 seconds.
      if (run.AddLoot(*item) || !counted) ++place;
    }
  }
  Task<> ShowRewards() {                     // of a new floor
    auto rewards = New<PBGetReward>();
    // Taking the list empties won_, so the same rewards aren't shown again after the next floor.
    rewards->resourceItemDataList = std::exchange(won_, {});
    if (rewards->resourceItemDataList.empty()) co_return;
    co_await Seconds(RewardPause);
    Show(EPOPUP_TYPE::PopupGetReward, rewards);
  }

  void GoOn() {
    auto& rules = Rules();
    // The next run can be granted when this battle is already over. The rules' loop still passes
    // then, but only PAUSE leads it to Waits, which reads the new run; a run that goes on by
    // itself is in PAUSE already.
    if (rules.IsBattleEnd()) rules.battleStat.Set(EBATTLE_STATE::PAUSE);
    // Only the rules of a known floor have a Reset; for a new floor the cast gives null and
    // nothing is asked of them.
    if (auto* repeated = dynamic_cast<RicePotRepeatBattleInfo*>(&rules)) repeated->Reset();
    // The scene keeps a state of its own beside that of the rules, and it has to be taken back
    // from RESULT as well.
    if (OnStateObservable().Get() == EDUNGEON_STATE::RESULT) {
      OnStateObservable().Set(EDUNGEON_STATE::BATTLE);       // as if it had never ended
      CameraExntension->SetBattleZone(2);
    }
  }
  List<Ref<ItemData>> won_;                  // by the last floor, and not shown yet
};

static const Registered<LocalRicePotSceneInit> registered("LocalRicePotSceneInit");
