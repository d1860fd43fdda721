/*
 * Runs a fight in waves, from the walk-in to the last group. Init stores the groups and starts the
 * walk-in and the first spawn. From then on FrameMove counts time and calls ClearWave, which moves
 * `index` and `wave` on and spawns again. Derived modes step in through the virtual hooks. Init
 * has to run before FrameMove, which uses both sides.
 */
#include "scenes/waves/wave_rules.hpp"

static constexpr float RestBeforeFight = 0.5f;

void WaveBattleInfo::Init(int dungeon, int firstWave, std::vector<WaveGroup> groups, DungeonPlayerInfo& own,
                          DungeonPlayerInfo& enemy) {
  dungeonID = dungeon;
  wave = std::max(1, firstWave);
  groups_ = std::move(groups);
  player = &own;
  spawnEnemy = &enemy;
  for (auto& group : groups_) maxWave = std::max(maxWave, group.wave);
  Init();
  // With no groups maxWave stays 0 while wave is at least 1, so IsEndCondition holds at once.
  if (groups_.empty()) return;
  walkIn_.Begin(*this, {{player, player->Position(), false}});
  Run(SpawnMonster());
}

// The groups of a wave must lie side by side. With waves 1, 1, 2, 2, 2 and wave 2 present, group 1
// gives 3, and group 5 is held at the last one, 4. An absent wave gives groups_.size().
std::size_t WaveBattleInfo::Place(int group) const {
  auto first = std::ranges::find(groups_, wave, &WaveGroup::wave);
  return std::size_t(first - groups_.begin() + std::min(group, std::max(0, GroupsOf(wave) - 1)));
}
IWaveDungeonInfo::Monsters WaveBattleInfo::GetStageRemainMonsterCount() const {
  std::size_t all = 0;
  for (auto& group : groups_) if (group.wave == wave) all += group.monsters.size();
  return {spawnEnemy->dieCount, int(all)};
}
bool WaveBattleInfo::IsEndCondition() const {
  auto* own = GetLocalPlayer();
  return !own || own->IsAllDie() || wave > maxWave;
}

void WaveBattleInfo::FrameMove(float delta) {
  DungeonBattleInfo::FrameMove(delta);
  if (IsBattleEnd() || groups_.empty() || Interrupts(delta)) return;
  if (battleStat.Get() == EBATTLE_STATE::SORT) {
    if (walkIn_.Step(*this, delta, RestBeforeFight)) WalkedIn();
  } else if (battleStat.Get() == EBATTLE_STATE::BATTLE) {
    currentSpawnTimer += delta;
    Count(delta);
    if (spawnEnemy->IsAllDie() || currentSpawnTimer > SecondsToNextGroup()) {
      currentSpawnTimer = 0;
      // While a group is still being spawned the next one is put off, and the timer starts again.
      if (!isSpawning_) ClearWave();
    }
    spawnEnemy->ReleaseArrived();
  }
}

void WaveBattleInfo::ClearWave() {
  int groups = GroupsOf(wave);
  if (!groups) return;
  if (++index >= groups) {
    // Keeps the index just past the last group, so the next call comes back here until the last
    // monsters are down.
    index = groups;
    if (WaitsForTheLast() && !spawnEnemy->IsAllDie()) return;
    WaveCleared();
    index = 0;
    ++wave;
    spawnEnemy->dieCount = 0;
  }
  if (wave <= maxWave) Run(SpawnMonster());
}

Task<> WaveBattleInfo::SpawnMonster() {
  // Held to the end of the coroutine, across each co_await, so that FrameMove starts no second
  // spawn meanwhile.
  GameScene::Busy busy(isSpawning_);
  if (!GroupsOf(wave) || !co_await BeforeGroup()) co_return;
  // A copy, as the loop below is suspended at each spawn.
  auto group = groups_[Place(index)];
  Vec3 offset{group.left ? -distance_ : distance_, 0, 0};
  UnitList come;
  for (auto& monster : group.monsters) {
    auto at =
        spawnEnemy->TryGetFormationPositionWithoutLeader(monster.slot, spawnEnemy->Position(), group.left) + offset;
    auto unit = co_await GameScene::SpawnUnit(spawnEnemy, at, false, monster.unit, monster.slot);
    if (!unit) continue;
    spawnEnemy->AddUnitObject(*unit);
    come.push_back(unit);
  }
  spawnEnemy->SetFormation(come, spawnEnemy->Position() + offset, group.left);
  GroupCame();
}
