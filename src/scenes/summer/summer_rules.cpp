/*
 * Runs a fight against one monster per wave under a single clock. Init() loads the waves and
 * starts the walk-in together with the first spawn; from then on FrameMove() acts by the battle
 * state, and Fight() counts the time and notices a beaten wave. Each beaten wave starts the next
 * spawn, until the last one fires OnAllCleared. A wave may also stop the fight for a choice of
 * boxes, which resumes when the choice is over. The end comes by defeat or by time, not by the
 * last wave.
 */
#include "scenes/summer/summer_rules.hpp"

#include "scenes/battle/spawning.hpp"
#include "state/minigames/summer_event.hpp"

using Boxes = List<Ref<SummerWaveRandomBoxScript>>;

Boxes DrawSummerBoxes(int group) {
  constexpr int Offered = 3;
  auto rows = Tables().SummerWaveRandomBox.All(&SummerWaveRandomBoxScript::BuffGroup, group);
  std::vector<Ref<SummerWaveRandomBoxScript>> left(rows.begin(), rows.end());
  auto drawn = Boxes::Empty();
  for (int draw = 0; draw < Offered; ++draw) {
    std::vector<int> weights;
    for (auto& box : left) weights.push_back(box->Frequency);
    auto place = DrawBox(weights);
    // A place past the end means that nothing was drawn, as when no rows are left.
    if (place >= left.size()) continue;
    drawn.push_back(left[place]);
    // Removes every row with the drawn BuffID, not just the drawn one, so a buff is offered once
    // at most. From rows with the buffs 5, 5 and 7, drawing a 5 leaves only the 7; the third draw
    // then finds nothing, and two boxes are returned.
    std::erase_if(left, [id = drawn.back()->BuffID](auto& box) { return box->BuffID == id; });
  }
  return drawn;
}

void SummerEventBattleInfo::Init(int dungeon, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  player = &own;
  spawnEnemy = &enemy;
  Init();
  if (auto* waves = DataManager::TryGetSummerEventDungeonInfo(dungeon)) waves_ = *waves;
  // Without waves nothing is spawned, and FrameMove() stops after the base class has had its turn.
  if (waves_.empty()) return;
  walkIn_.Begin(*this, {{player, player->Position(), false}});
  Run(SpawnMonster());
}

void SummerEventBattleInfo::DungeonReset() {
  battleStat.Set(EBATTLE_STATE::PAUSE);
  spawnEnemy->SetDie();
  spawnEnemy->DieListNotContain({});
  spawnEnemy->Init();
}

bool SummerEventBattleInfo::IsEndCondition() const {
  auto* own = GetLocalPlayer();
  return !own || own->IsAllDie() || waveTimer >= maxWaveTimer;
}

void SummerEventBattleInfo::FrameMove(float delta) {
  constexpr float RestBeforeFight = 0.5f;
  DungeonBattleInfo::FrameMove(delta);
  if (IsBattleEnd() || waves_.empty() || GetGameSpeedDown()) return;
  switch (battleStat.Get()) {
    case EBATTLE_STATE::SORT: walkIn_.Step(*this, delta, RestBeforeFight); return;
    case EBATTLE_STATE::STOP:                    // for the choice of a box
      if (WaitForChoice(delta)) battleStat.Set(EBATTLE_STATE::BATTLE);
      return;
    case EBATTLE_STATE::BATTLE: return Fight(delta);
    default: return;
  }
}
void SummerEventBattleInfo::Fight(float delta) {
  // The flag is cleared before the offer, so the same wave doesn't offer again when the fight
  // resumes. waveIndex already counts the wave on the field, hence the 1 taken off. If boxes are
  // offered, the frame ends before its time is added.
  if (std::exchange(useRandomBox, false) &&
      OfferBoxes(DrawSummerBoxes(waves_[std::size_t(waveIndex - 1)]->OpenRandomBox)))
    return battleStat.Set(EBATTLE_STATE::STOP);
  waveTimer += delta;
  // While a monster is being spawned the field may be empty, which must not pass for a victory.
  // Comparing cleared_ with waveIndex keeps a wave from being cleared twice, above all the last,
  // which no other follows.
  if (!isSpawnMonster && cleared_ < waveIndex && IsWaveDown()) ClearWave();
}
bool SummerEventBattleInfo::IsWaveDown() const {  // the last monster needn't have fallen all the way
  return spawnEnemy->IsAllDie() || (waveIndex == GetMaxWave() && spawnEnemy->IsAllPreDie());
}
void SummerEventBattleInfo::ClearWave() {
  cleared_ = waveIndex;
  if (waveIndex < GetMaxWave()) Run(SpawnMonster());
  else OnAllCleared.Fire();
}

Task<> SummerEventBattleInfo::SpawnMonster() {
  constexpr int Slot = 4;
  constexpr float Pause = 0.5f;
  GameScene::Busy busy(isSpawnMonster);
  if (waveIndex > 0) co_await Seconds(Pause);
  auto& row = *waves_[std::size_t(waveIndex)];
  auto unit =
      GameScene::Monster(row.BossMonsterID, row.BossMonsterLevel, row.SkillLevel, row.Awaken, row.AccountStatGrade);
  auto at = spawnEnemy->TryGetFormationPositionWithoutLeader(Slot, spawnEnemy->Position(), true);
  auto monster = co_await GameScene::SpawnUnit(spawnEnemy, at, false, unit, Slot);
  if (!monster) co_return;
  spawnEnemy->AddUnitObject(*monster);
  spawnEnemy->SetFormation(UnitList{monster}, spawnEnemy->Position(), true);
  useRandomBox = row.OpenRandomBox >= 1;
  // Up to here waveIndex is the place of the new wave in the list, from 0; from here on it is its
  // number, from 1. It rises only once the monster stands in its formation.
  ++waveIndex;
}

void SummerEventBattleInfo::Apply(const BoxEffect& box) {
  if (box.kind != BoxKind::INCREASE_TIME) return ApplyBox(box, *player, *spawnEnemy);
  // Extra time is taken off the time spent. After 50 seconds a box of 10 sets the timer to 40, so
  // 80 seconds remain instead of 70. Taken after 5 seconds, it gives -5, and 125 remain.
  waveTimer -= float(box.duration);
  OnAddTimer.Fire(box.duration);
}
