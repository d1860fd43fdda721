/*
 * Runs a fight with two drives: the score moves the phase up, and the clock brings groups of
 * monsters. They meet in SpawnMonsterGroup, which takes the newcomers' strength from the phase
 * reached so far. The entries must come sorted by spawnTime, because next_ only moves forward
 * through them.
 */
#include "scenes/boss/event_score_rules.hpp"

#include "scenes/battle/spawning.hpp"
#include "state/dungeons/monsters.hpp"

static constexpr int BossGrade = 4;
static constexpr float BehindTheBoss = 1;

void EventScoreDungeonLocalBattleInfo::Init(Vec3 start, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy,
                                            const EventScoreDungeonInfoScript& dungeon, Phases phases,
                                            Entries entries) {
  phases_.Begin(std::move(phases));
  entries_ = std::move(entries);
  BossBattleInfo::Init(start, own, enemy, float(dungeon.limitTime));
  scoreDungeonData.phase = phases_.Current().phase;
  // Of the enemies who stand here at the start, those of the boss's grade score; monsters who come
  // later aren't registered here.
  for (auto& unit : enemy.listUnit)
    if (unit && unit->MonsterGrade() == BossGrade) CountDamage(*unit);
}

BossBattleInfo::Shown EventScoreDungeonLocalBattleInfo::Show() const {
  return {.phase = scoreDungeonData.phase, .toNextPhase = phases_.ToNext(scoreDungeonData.score)};
}

List<Ref<MonsterAccountStatScript>> EventScoreDungeonLocalBattleInfo::GetPhaseBuffStatList() const {
  auto stats = List<Ref<MonsterAccountStatScript>>::Empty();
  for (auto& phase : phases_.Reached())
    for (auto& stat : DataManager::GetMonsterAccountScript(phase->buffMonsterStatGrade)) stats.push_back(stat);
  return stats;
}

void EventScoreDungeonLocalBattleInfo::Fight(float) {
  auto& clock = scoreDungeonData;
  if (phases_.Climb(clock.score)) clock.phase = phases_.Current().phase;
  // With four rows, next_ 2 still brings a group and next_ 3 doesn't. Adding to next_ instead of
  // taking 1 from the size keeps an empty list from wrapping around.
  bool more = next_ + 1 < entries_.size();  // the last row only tells when nobody else comes
  // While one group is still coming, a row that falls due waits for a later step.
  if (!isSpawning && more && clock.currentTime >= float(entries_[next_]->spawnTime))
    Run(SpawnMonsterGroup(entries_[next_]->monsterGroup));
}

Task<> EventScoreDungeonLocalBattleInfo::SpawnMonsterGroup(int groupID) {
  GameScene::Busy busy(isSpawning);
  // Moves next_ on before the first wait, so that this row isn't taken twice: with times 10, 10
  // and 30 it goes from 0 to 2.
  auto now = entries_[next_]->spawnTime;
  while (next_ < entries_.size() && entries_[next_]->spawnTime <= now) ++next_;
  auto place = enemyDungeonPlayer->Position();
  if (boss) place.x = boss->Position().x + BehindTheBoss;
  for (auto& row : Tables().EventScoreMonster.All(&EventScoreMonsterScript::monsterGroup, groupID)) {
    auto& phase = phases_.Current();  // it may have risen since the one before came
    auto monster = GameScene::Monster(row->monsterID, phase.monsterLevel, phase.skillLevel, phase.awaken,
                                      phase.accountStatGrade);
    co_await GameScene::Reinforce(enemyDungeonPlayer, {{.slot = row->monsterIdx, .unit = monster}}, place);
  }
}
