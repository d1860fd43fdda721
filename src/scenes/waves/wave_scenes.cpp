// The battles of region floors and of the seasonal training. Whatever ends them, the waves that were cleared count.
#include "scenes/battle/arena_scene.hpp"
#include "scenes/waves/region_rules.hpp"
#include "scenes/waves/season_rules.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/party/parties.hpp"
#include "state/story/event_story.hpp"

using Defines::PartyType;

namespace {

// What both battles share: leaving ends the fight, and the end is reported as a number of cleared
// waves. The derived scenes supply the rules and the request.
class WaveSceneBase : public ArenaSceneBase {
 public:
  bool IsChangeParty() override { return false; }
  void Leave() override {
    BattleInfo->battleStat.Set(EBATTLE_STATE::END);          // also for boxes and groups that are about to come
    SetDungeonState(EDUNGEON_STATE::RESULT);
  }

 protected:
  using ArenaSceneBase::ArenaSceneBase;
  // `waves` counts the cleared ones, and may be 0. `cleared` is passed on from End.
  virtual Task<> Report(int waves, bool cleared) = 0;

 private:
  Task<> End(bool cleared) override {
    // The current wave isn't cleared yet, hence one less: a run that ends in wave 5 reports 4.
    // After the last of 10 waves the current one is 11, which reports 10.
    return Report(dynamic_cast<WaveBattleInfo&>(*BattleInfo).GetCurrentWave() - 1, cleared);
  }
};

}  // namespace

class SingleRegionFloorSceneInit final : public WaveSceneBase {
 public:
  SingleRegionFloorSceneInit() : WaveSceneBase(Modes::regionFloor) {}

 private:
  // Keeps the floor for BuildBattle and Report, so it has to run before them. A dungeon ID without
  // a row throws here instead of failing there.
  Fight Choice() override {
    floor_ =
        Tables().RegionFloorInfo.Find(&RegionFloorInfoScript::dungeonID, Chosen<RegionFloorFight>.value().dungeonID);
    if (!floor_) throw std::runtime_error("no floor of a region was chosen");
    return {fmt::format("single_region_floor_{}", int(floor_->region)),
            ZKUserInfo::GetPartyInfo(floor_->partyType) ? floor_->partyType : PartyType::Story};
  }
  Task<> BuildBattle() override {
    // Both kinds of rules are made under the same name; the difficulty decides the class.
    auto name = "SingleRegionTowerBattleInfo";
    bool hard = floor_->difficult == Defines::DUNGEON_DIFFICULT::HARD;
    auto& rules =
        hard ? MakeRules<SingleRegionFloorHardVerBattleInfo>(name) : MakeRules<SingleRegionFloorBattleInfo>(name);
    // The sides must exist before Init, which takes references to both.
    co_await BuildSides(true);
    // A normal floor begins at wave 1, a hard one at the save point in the player's record, which
    // must exist for it.
    rules.Init(floor_->dungeonID, hard ? ZKUserInfo::RegionRecord(*floor_)->savePoint : 1, *localPlayer, *enemyPlayer);
    JoinSides({localPlayer, enemyPlayer});
  }
  Task<> Report(int waves, bool) override { co_await ReportEnd(EndRegionTypeDungeonReq(floor_->dungeonID, waves)); }

  Ref<RegionFloorInfoScript> floor_;
};

class SeasonAFKTrainingSceneInit final : public WaveSceneBase {
 public:
  SeasonAFKTrainingSceneInit() : WaveSceneBase(Modes::seasonTraining) {}

 private:
  // The chosen fight is also where the result goes, so the same object serves BuildBattle and
  // Report.
  static EventStoryFight& Fought() { return EnsureChosen<EventStoryFight>(); }
  Fight Choice() override { return {"season_event_dungeon_1", PartyType::SeasonEventAFKTraning}; }
  Task<> BuildBattle() override {
    auto& rules = MakeRules<SeasonAFKTrainingBattleInfo>("EventAFKTrainingBattleInfo");
    co_await BuildSides(true);
    rules.Init(int(Fought().dungeonID), *localPlayer, *enemyPlayer);
    JoinSides({localPlayer, enemyPlayer});
  }
  Task<> Report(int waves, bool cleared) override {
    // Set before the request is awaited, so the result is already there while the answer is on its
    // way.
    Fought().won = cleared;
    co_await ReportEnd(EventWaveDungeonEndReq(waves, Fought().dungeonID));
  }
};

static const Registered<SingleRegionFloorSceneInit> region("SingleRegionFloorSceneInit");
static const Registered<SeasonAFKTrainingSceneInit> season("SeasonAFKTrainingSceneInit");
