// An attack on an area of the data world.
#include "model/popups/bosses.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "scenes/boss/data_world_rules.hpp"
#include "state/bosses/data_world.hpp"
#include "state/user_info.hpp"

// The area found in Choice serves the whole scene: BuildBattle takes the boss and his strength
// from it, and Report the ids for the result. Choice therefore has to come first.
class DataWorldDungeonLocalSceneInit final : public BossSceneBase {
 public:
  DataWorldDungeonLocalSceneInit() : BossSceneBase(Modes::dataWorld) {}
  void Leave() override { Stop(); }

 private:
  Fight Choice() override {
    auto& chosen = Chosen<DataWorldFight>.value();
    area = DataManager::GetDataWorldAreaInfoListByDungeonID(chosen.area);
    // An index without a row stops the scene here, before the map's name is built from the row.
    if (!area) throw std::runtime_error(fmt::format("the data world has no area {}", chosen.area));
    return {fmt::format("dataWorld{}", area->mapID), chosen.party};
  }

  Task<> BuildBattle() override {
    auto& rules = MakeRules<DataWorldDungeonLocalBattleinfo>("DataWorldDungeonLocalBattleinfo");
    co_await BuildSides();
    // The boss goes into enemyPlayer, so the sides have to be built before him. The rules' Init
    // comes after him, because it looks for the boss among that side's units and lets their losses
    // score.
    co_await SpawnBoss(GameScene::Monster(area->bossUnitID, area->monsterLevel, area->skillLevel,
                                          area->awaken, area->accountStatGrade));
    rules.Init(startPosition->node().WorldPosition(), *localPlayer, *enemyPlayer, area, Held());
    JoinSides({localPlayer, enemyPlayer});
  }
  DataWorldDungeonLocalBattleinfo::Areas Held() const {
    auto areas = DataWorldDungeonLocalBattleinfo::Areas::Empty();
    for (auto& conquest : ZKUserInfo::my.dataWorldInfo->GetDataWorldAreaConquestDungeon())
      if (auto row = DataManager::GetDataWorldAreaInfoListByDungeonID(conquest->dungeonIndex)) areas.push_back(row);
    return areas;
  }

  Task<> Report() override {
    // The score isn't sent from here but handed to the popup, together with the party, the boss
    // and the area that it belongs to. Report doesn't wait for the popup to close.
    auto result = New<PBDataWorldResult>();
    result->partyType = partyInfo->PartyID;
    result->monsterID = area->bossUnitID;
    result->score = dynamic_cast<BossBattleInfo&>(*BattleInfo).scoreDungeonData.score;
    result->dungeonId = area->index;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupDataWorldResult, result);
    co_return;
  }

  Ref<DataWorldAreaInfoScript> area;
};

static const Registered<DataWorldDungeonLocalSceneInit> registered("DataWorldDungeonLocalSceneInit");
