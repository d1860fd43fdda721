// The battle of the hard tower.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/popups/common.hpp"
#include "model/popups/dungeons.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "scenes/tower/hard_tower_rules.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/party/parties.hpp"

using Define::EPOPUP_TYPE, Defines::PartyType;

namespace {

constexpr float DropRadius = 2, DropPause = 0.05f;

HardTowerRun& Run() { return EnsureChosen<HardTowerRun>(); }

}  // namespace

void ReturnToHardTower(int dungeonID) {
  auto map = New<PBRicepotHardDungeonList>();
  map->groupInfo = DataManager::GetRicepotHardGroupInfoByDungeonID(dungeonID);
  // The list is reserved rather than shown, since it is meant for the scene that comes after this
  // battle.
  Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupRicepotHardDungeonList, map, true, false);
  Managers::Scene().ReturnAfkScene();
}

class RicePotHardSceneInit final : public ArenaSceneBase {
 public:
  RicePotHardSceneInit() : ArenaSceneBase(Modes::hardRicePot) {}

  bool IsChangeParty() override { return false; }
  // At the end of a run the next one begins, while there is one.
  void SetDungeonState(EDUNGEON_STATE state) override {
    // While another run is due, RESULT never reaches the base, so no result is shown and the same
    // rules object starts over through DungeonReset. The last RESULT and the other states take the
    // usual way.
    if (state == EDUNGEON_STATE::RESULT && RicePotHardBattleInfo::IsRepeat()) BattleInfo->DungeonReset();
    else ArenaSceneBase::SetDungeonState(state);
  }
  Task<bool> MayLeave() override {         // who repeats it sees how far he is
    if (::Run().repeatDungeonTargetCount < 1) co_return co_await ArenaSceneBase::MayLeave();
    auto question = New<PBAction>();
    // The answer to the caller is false, so the battle goes on behind the popup. Leaving then
    // happens through this action alone, and the handle makes it do nothing if the scene is gone
    // by the time it is called.
    question->action = [self = Handle(this)] { if (self) self->Leave(); };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicepotHardRepeatExit, question);
    co_return false;
  }
  void Leave() override { ReturnToHardTower(::Run().dungeonId); }

 private:
  Fight Choice() override {
    auto dungeon = DataManager::GetRicepotHardDungeonInfoByDungeonID(::Run().dungeonId);
    if (!dungeon) throw std::runtime_error("no dungeon of the hard tower was chosen");
    // Without a party of its own for this mode the player fights with the one of the story.
    bool own = bool(ZKUserInfo::GetPartyInfo(PartyType::RicePotHard));
    return {fmt::format("ricepot_hard0{}", dungeon->Group), own ? PartyType::RicePotHard : PartyType::Story};
  }

  Task<> BuildBattle() override {
    auto& rules = MakeRules<RicePotHardBattleInfo>("RicePotHardBattleInfo");
    co_await BuildSides(true);
    // Init takes both sides by reference, so it has to come after BuildSides has been awaited.
    rules.Init(::Run().dungeonId, *localPlayer, *enemyPlayer);
    JoinSides({localPlayer, enemyPlayer});
  }

  Task<> End(bool) override {
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupRicePotHardRewardUI);
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRicepotHardResult);
    co_return;
  }
  void Ready() override {
    Managers::Server().Events().OnRicePotHardDungeonDropItem.Subscribe(
        this, [this](const List<Ref<AFKTraningRewardData>>& drops) {
          auto& rules = dynamic_cast<RicePotHardBattleInfo&>(*BattleInfo);
          float delay = 0;
          for (auto& drop : drops) {
            // The delay is used before it is raised: three drops fall after 0, 0.05 and 0.1
            // seconds, all around the place of the last kill.
            GameScene::ShowDrop(rules.LastKillPosition(), DropRadius, int(drop->dropTier), delay);
            delay += DropPause;
          }
        });
  }
};

static const Registered<RicePotHardSceneInit> registered("RicePotHardSceneInit");
