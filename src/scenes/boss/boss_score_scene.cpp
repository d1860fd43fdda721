// The boss whom the player has chosen in the lobby of scores.
#include "battle/map/places.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "scenes/boss/boss_score_rules.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_types.hpp"
#include "state/user_info.hpp"

using Defines::BossScoreDungeonType, Defines::PartyType;

// Choice has to run before the rest, because it sets the bossType from which the reserve, the
// buffs and the final request are taken.
class BossScoreDungeonLocalSceneInit final : public BossSceneBase {
 public:
  BossScoreDungeonLocalSceneInit() : BossSceneBase(Modes::bossScore) {}
  void Leave() override { Stop(); }

 private:
  Fight Choice() override {
    bossType = Chosen<BossScoreFight>.value().boss;
    // A boss outside this range shares map 1, whose name becomes BossScoreDungeon01 with its two
    // digits.
    int map = bossType >= BossScoreDungeonType::ZararAruvOve && bossType <= BossScoreDungeonType::Voriruve
                  ? int(bossType)
                  : 1;
    return {fmt::format("BossScoreDungeon{:02}", map), DataManagerExtension::GetBossScorePartyType(bossType)};
  }

  Task<> BuildBattle() override {
    auto& rules = MakeRules<BossScoreDungeonLocalBattleInfo>("BossScoreDungeonLocalBattleInfo");
    co_await BuildSides(true);
    auto place = Scene::FindFirst<MultiMonsterSpawnPoint>();
    if (!place) throw std::runtime_error("the map has no place for a boss");
    auto start = place->node().WorldPosition();
    // The pointer stays null when this boss allows no reserve, and then nobody is added to wait.
    // Otherwise the reserve is placed 9 to the negative x side of the spawn point.
    if (auto reserve = DataManagerExtension::IsExistBackUpPartyContent(bossType)
                           ? ZKUserInfo::GetPartyWaitUnitData(partyInfo->PartyID)
                           : nullptr)
      co_await GameScene::AddWaitChangeParty(start + Vec3{-9, 0, 0}, localPlayer, true, reserve);
    enemyPlayer->playerData.partyType = PartyType::BossScoreDungeon;
    enemyPlayer->accountStatData = GetBossScoreBuff(bossType);
    UnitList bosses;
    // A unit that can't be spawned is left out. If none is left, the rules' Init finds no boss to
    // fight and throws.
    for (auto& one : place->listMonster.value)
      if (auto unit = co_await GameScene::SpawnUnit(enemyPlayer, enemyPlayer->Position(), false,
                                                    GameScene::Monster(one.unitID, one.easyLevel, 0, 0, 0), Middle))
        bosses.push_back(unit);
    enemyPlayer->Init(bosses);
    // The bosses must be in the enemies' side by now, since Init looks for a BossUnitLogic and
    // registers its losses for the score.
    rules.Init(start, *localPlayer, *enemyPlayer);
    JoinSides({localPlayer, enemyPlayer});
  }
  // What strengthens him acts like a player's own progress.
  static List<Ref<AccountStatData>> GetBossScoreBuff(BossScoreDungeonType boss) {
    auto stats = List<Ref<AccountStatData>>::Empty();
    // A boss without a row in this table gets an empty list and so no buff.
    auto buff = Tables().BossScoreBuff.Find(&BossScoreBuffScript::BossType, boss);
    if (!buff) return stats;
    for (auto& row : Tables().BossScoreBuffGroup.All(&BossScoreBuffGroupScript::BuffGroup, buff->BuffGroup)) {
      // Each row of the group becomes a stat object of its own, marked as coming from this
      // dungeon.
      auto stat = New<AccountStatData>();
      stat->accountStatType = Defines::AccountStatType::BossScoreDungeon;
      stat->statType = row->statType;
      stat->totalVal = row->statTypeVal;
      stats.push_back(stat);
    }
    return stats;
  }

  Task<> Report() override {
    auto& rules = dynamic_cast<BossScoreDungeonLocalBattleInfo&>(*BattleInfo);
    auto& fight = rules.scoreDungeonData;
    // The boss's phase can go past maxPhase, which is one of the ways the fight ends, so the
    // report is capped at the last phase allowed.
    int phase = std::min(rules.maxPhase, fight.phase);
    // The result is kept with the chosen fight before the request goes out, so it is there while
    // the answer is awaited.
    Chosen<BossScoreFight>->fought = {fight.score, phase};
    // Rounds to whole milliseconds first, then the integer division drops the rest: 59.9996
    // seconds become 60000 and then 60, while 59.9 become 59900 and then 59.
    int seconds = int(std::llround(double(fight.currentTime) * 1000) / 1000);
    co_await ReportEnd(EndBossScoreDungeonReq(bossType, phase, seconds, fight.score));
  }

  BossScoreDungeonType bossType{};
};

static const Registered<BossScoreDungeonLocalSceneInit> registered("BossScoreDungeonLocalSceneInit");
