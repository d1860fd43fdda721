// The last of the other bosses only counts the damage, and grows with it.
#include "core/request_guard.hpp"
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/boss/boss_scene.hpp"
#include "scenes/boss/score_ladder.hpp"
#include "scenes/boss/boss_rules.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/chosen.hpp"
#include "state/user_info.hpp"

namespace {

constexpr int BossGrade = 4;
using Phase = ObScorePhaseInfoScript;

// The spawned boss and its later growth both take their stats through here, so a phase's row means
// the same for each.
UnitBaseData BossOf(int unitID, const Phase& phase) {
  return GameScene::Monster(unitID, phase.monsterLevel, phase.skillLevel, phase.awaken, phase.accountStatGrade);
}

// Ties the score to the boss's strength: the ladder turns the score into a phase, and the phase's
// row into new stats for the same unit.
class OtherBossScoreDungeonLocalBattleInfo final : public BossBattleInfo {
 public:
  void Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, float seconds, List<Ref<Phase>> phases) {
    // Comes first because Current is read below. It throws when there are fewer than two phases.
    phases_.Begin(std::move(phases));
    BossBattleInfo::Init(start, own, enemy, seconds);
    scoreDungeonData.phase = phases_.Current().phase;
    for (auto& unit : enemy.listUnit) if (unit && unit->MonsterGrade() == BossGrade) CountDamage(*unit);
  }
  Shown Show() const override {
    // Once the ladder has ended there is no next phase to show; before that the distance never
    // falls below 0.
    return {.phase = scoreDungeonData.phase, .toNextPhase = phases_.ToNext(scoreDungeonData.score)};
  }

 private:
  void Fight(float) override {
    // Climbs one phase a call. With phases that begin at 0, 100 and 200, a score of 250 gives the
    // second phase on this call and the third on the next; the call after that only marks the
    // ladder as ended.
    if (!phases_.Climb(scoreDungeonData.score)) return;
    auto& phase = phases_.Current();
    scoreDungeonData.phase = phase.phase;
    // The phase shown moves on even if there is no boss to strengthen.
    if (!boss) return;
    // The boss stays the same unit and grows where it stands, so the damage counted on it since
    // Init goes on counting.
    boss->LevelUp(phase.monsterLevel);
    boss->SetUnitDataMonsterStat(BossOf(boss->UnitID(), phase));
  }
  ScoreLadder<Phase> phases_;
};

class OtherBossScoreDungeonLocalSceneInit final : public BossSceneBase {
 public:
  OtherBossScoreDungeonLocalSceneInit() : BossSceneBase(Modes::otherBossScore) {}
  void Leave() override {                    // the answer opens the lobby
    GiveUp();
    asked_.Send(GetOtherBossScoreInfoReq());
  }

 private:
  Fight Choice() override { return {"OtherBossScore", Chosen<OtherScoreFight>.value().partyType}; }
  Task<> BuildBattle() override {
    // The ladder takes the rows as they come, and the boss is spawned from the first, so they have
    // to be in the order of their phases.
    auto phases = SortedByKey(DataManager::GetObScorePhaseInfos(), [](auto& row) { return row.phase; });
    // Both tables are checked before their first rows are taken below.
    if (DataManager::GetObScoreDungeonInfos().Rows().empty() || phases.empty())
      throw std::runtime_error("the last boss has no row");
    dungeon_ = DataManager::GetObScoreDungeonInfos().Rows()[0];
    auto& rules = MakeRules<OtherBossScoreDungeonLocalBattleInfo>("OtherBossScoreDungeonLocalBattleinfo");
    co_await BuildSides();
    // The same row with which the ladder begins, so the boss's stats and the phase shown agree
    // from the start.
    co_await SpawnBoss(BossOf(dungeon_->bossUnitID, *phases[0]));
    rules.Init(startPosition->node().WorldPosition(), *localPlayer, *enemyPlayer, float(dungeon_->endTime), phases);
    JoinSides({localPlayer, enemyPlayer});
  }
  Task<> Report() override {
    // Nothing is sent from here. The earlier score and the new one are left in the chosen fight,
    // while the popup's own argument carries just the title.
    auto& run = Chosen<OtherScoreFight>.value();
    run.preBestScore = ZKUserInfo::my.otherBossScoreInfo->otherBossScoreData->currentScore;
    run.lastestScore = dynamic_cast<BossBattleInfo&>(*BattleInfo).scoreDungeonData.score;
    auto result = New<PBOtherBossScoreDungeonResult>();
    result->titleID = dungeon_->titleID;
    Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupOtherBossScoreDungeonResult, result);
    co_return;
  }
  Ref<ObScoreDungeonInfoScript> dungeon_;
  RequestGuard asked_{this};
};

}  // namespace
static const Registered<OtherBossScoreDungeonLocalSceneInit> registered("OtherBossScoreDungeonLocalSceneInit");
