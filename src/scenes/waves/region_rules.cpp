/*
 * Sets up and steers wave fights for season training and region floors, including the pause for a
 * box and, on hard floors, a scene reload partway. Interrupts asks NextOffer for boxes, stops the
 * fight while one is chosen, and lets it run again. The hard rules put boxes owed from a save
 * point ahead of the usual offer, and carry wave and taken boxes across the reload in
 * RegionFloorFight.
 */
#include "scenes/waves/region_rules.hpp"

#include "core/notices.hpp"
#include "scenes/waves/season_rules.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/dungeons/tower.hpp"
#include "tables/constants.hpp"

using Defines::ConstDefType;

void SeasonAFKTrainingBattleInfo::Init(int dungeon, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  WaveBattleInfo::Init(dungeon, 1,
                       WaveGroupsOf(DataManager::TryGetSeasonAfkTrainingInfo(dungeon), Tables().SeasonWaveMonster), own,
                       enemy);
}

// Region floors ----------------------------------------------------------------------------------------

void SingleRegionFloorBattleInfo::Init(int dungeon, int firstWave, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  auto* waves = DataManager::TryGetRegionFloorInfo(dungeon);
  // The rows of all waves are joined into one list; without an entry for the dungeon it gains
  // none.
  if (waves) for (auto& [wave, rows] : *waves) rows_.insert(rows_.end(), rows.begin(), rows.end());
  WaveBattleInfo::Init(dungeon, firstWave, WaveGroupsOf(waves, Tables().RegionFloorWaveMonster), own, enemy);
}
bool SingleRegionFloorBattleInfo::IsOver() const {
  return WaveBattleInfo::IsEndCondition() ||
         (Row(0) && !ZKUserInfo::CheckRicePotHardOpenCondition(Row(0)->openTowerCondition));
}

void SingleRegionFloorBattleInfo::AddTime(int seconds) {
  // More time means a smaller waveTimer: 30 seconds turn 100 into 70.
  waveTimer -= float(seconds);
  OnAddWaveTimer.Fire(seconds);
}

// The fight stands still while a box is chosen.
bool SingleRegionFloorBattleInfo::Interrupts(float delta) {
  if (GetGameSpeedDown()) return true;
  if (battleStat.Get() == EBATTLE_STATE::STOP) {
    if (!WaitForChoice(delta)) return true;
    // The choice has been applied by now. The next step asks NextOffer again, so several owed
    // boxes follow one another.
    OfferClosed();
    battleStat.Set(EBATTLE_STATE::BATTLE);
    return true;
  }
  // The state is tested first because NextOffer uses up its flag: asked outside BATTLE, it would
  // lose the offer.
  if (battleStat.Get() != EBATTLE_STATE::BATTLE || !OfferBoxes(NextOffer())) return false;
  // Set only after OfferBoxes has stored the boxes, since BoxOfferUI reads them as soon as it sees
  // STOP.
  battleStat.Set(EBATTLE_STATE::STOP);
  return true;
}
SingleRegionFloorBattleInfo::Boxes SingleRegionFloorBattleInfo::NextOffer() {
  // The flag is cleared by the asking itself, even if no box comes of it.
  return std::exchange(offersBox_, false) && Row() ? DrawFrom(Row()->OpenRandomBox) : Boxes::Empty();
}
SingleRegionFloorBattleInfo::Boxes SingleRegionFloorBattleInfo::DrawFrom(int boxGroup) {
  auto groups = Tables().RegionFloorRandomBoxGroup.Find(&RegionFloorRandomBoxGroupScript::GroupUID, boxGroup);
  return groups ? Draw(Tables().RegionFloorRandomBox, *groups) : Boxes::Empty();
}
void SingleRegionFloorBattleInfo::Apply(const BoxEffect& box) {
  if (box.kind == BoxKind::INCREASE_TIME) AddTime(box.duration);
  else ApplyBox(box, *player, *spawnEnemy);
}

// The hard ones ----------------------------------------------------------------------------------------

void SingleRegionFloorHardVerBattleInfo::Init(
    int dungeon, int savePoint, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  int restart = EnsureChosen<RegionFloorFight>().restartWave;
  isReStart = restart >= 1;
  startWave = isReStart ? restart : savePoint;
  waveMaxMonster = int(DataManager::GetConstValue(ConstDefType::RegionFloorHardMaxMonsterCount));
  waveMaxMonsterTimer = float(DataManager::GetConstValue(ConstDefType::RegionFloorHardTimeOver));
  // A save point at wave 10 owes a box for each wave up to and including 10 whose first row names
  // a group. A restart owes none, as WalkedIn brings back those already taken.
  if (auto* waves = isReStart ? nullptr : DataManager::TryGetRegionFloorInfo(dungeon))
    for (auto& [wave, rows] : *waves)
      if (wave <= startWave && rows[0]->cpOpenRandomBox > 0) owedBoxes_.push_back(rows[0]->cpOpenRandomBox);
  SingleRegionFloorBattleInfo::Init(dungeon, startWave, own, enemy);
}

void SingleRegionFloorHardVerBattleInfo::Count(float delta) {
  monsterCnt = int(std::ranges::count_if(spawnEnemy->listUnit, [](auto& unit) { return unit && !unit->IsDie(); }));
  // The time runs only while the count is at or over the limit; one monster fewer sets it back to
  // 0.
  currentTimerOverTimer = monsterCnt < waveMaxMonster ? 0 : currentTimerOverTimer + delta;
}

// A box that would have nothing in it isn't owed any longer.
SingleRegionFloorBattleInfo::Boxes SingleRegionFloorHardVerBattleInfo::NextOffer() {
  while (CheckSavePointStart()) {
    // The number of boxes taken is the index of the next one owed. With three owed and one taken,
    // index 1 is next; if its draw is empty, erasing it moves the third to index 1.
    auto next = owedBoxes_.begin() + std::ptrdiff_t(GetRandomBoxHistory().size());
    if (auto boxes = DrawFrom(*next); !boxes.empty()) return boxes;
    owedBoxes_.erase(next);
  }
  return SingleRegionFloorBattleInfo::NextOffer();
}

Task<bool> SingleRegionFloorHardVerBattleInfo::BeforeGroup() {
  constexpr int WavesInAScene = 5, GoesOn = 50655;
  // From start wave 10, wave 15 is still too early and 16 is the first that may reload, if its row
  // is a restart point.
  if (index != 0 || wave - startWave <= WavesInAScene || Row()->restartPoint != 1) co_return true;
  ShowPush(GoesOn);
  co_await Seconds(1);
  if (IsBattleEnd()) co_return false;      // the party fell meanwhile
  auto& fight = EnsureChosen<RegionFloorFight>();
  // Stored before the scene loads, because Init of the new fight reads restartWave to tell a
  // restart from a fresh start.
  fight.restartWave = wave;
  fight.randomBoxes = GetRandomBoxHistory();
  Managers::Scene().LoadScene(Define::Scene::SingleRegionFloor);
  co_return false;
}
void SingleRegionFloorHardVerBattleInfo::WalkedIn() {
  if (!isReStart) return;
  // Every box returns to the history, but only those lasting to the end, with Duration -1, take
  // effect again.
  for (auto& box : Chosen<RegionFloorFight>->randomBoxes) Take(box, box->Duration == -1);
}
