/*
 * Fights the waves of a hard tower dungeon, reports each beaten one, and can begin the whole
 * dungeon again for a chain of runs. FrameMove() starts ClearWave(), which waits for the answer
 * and then spawns the next wave or, after the last, resets for another run. isSendClearPacket is
 * held through the report and the spawn, so a wave is reported once. turn rises with each reset,
 * and the coroutines compare it after waiting to notice that their run is over.
 */
#include "scenes/tower/hard_tower_rules.hpp"

#include "battle/pool_manager.hpp"
#include "scenes/tower/report.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/local_data.hpp"

namespace {

constexpr float RestBeforeFight = 0.5f, PauseBetweenWaves = 2, PauseBetweenRuns = 1.5f;
constexpr int Slot = 4;                    // the middle of the monsters' formation

HardTowerRun& Run() { return EnsureChosen<HardTowerRun>(); }

}  // namespace

void RicePotHardBattleInfo::Init(int dungeon, DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  dungeonID = dungeon;
  player = &own;
  spawnEnemy = &enemy;
  enemy.OnMonsterKill.Subscribe(this, [this](UnitLogic& unit) { lastKillPosition = unit.node().WorldPosition(); });
  // The first run counts as 1, so a target of 3 means three runs in all, not three more.
  if (::Run().repeatDungeonTargetCount > 0) ::Run().repeatDungeonCurrentCount = 1;
  Init();
  auto* waves = DataManager::TryGetRicePotHardMonsterInfo(dungeon);
  auto row = DataManager::GetRicepotHardDungeonInfoByDungeonID(dungeon);
  if (!waves || !row) throw std::runtime_error(fmt::format("the hard tower has no dungeon {}", dungeon));
  // The monsters are described once and used again by every run of the chain.
  for (auto& wave : *waves)
    dungeonWaveInfo.push_back(GameScene::Monster(
        wave->bossMonsterID, wave->bossMosnterLevel, wave->skillLevel, wave->awaken, wave->accountStatGrade));
  maxWaveTimer = row->WaveTime;
  WalkIn();
  Component::Run(SpawnMonster());
}
void RicePotHardBattleInfo::WalkIn() { walkIn.Begin(*this, {{player, player->Position(), false}}); }

void RicePotHardBattleInfo::FrameMove(float delta) {
  DungeonBattleInfo::FrameMove(delta);
  if (IsBattleEnd() || GetGameSpeedDown()) return;
  if (battleStat.Get() == EBATTLE_STATE::STOP) battleStat.Set(EBATTLE_STATE::BATTLE);
  if (battleStat.Get() == EBATTLE_STATE::SORT) {
    walkIn.Step(*this, delta, RestBeforeFight);
  } else if (battleStat.Get() == EBATTLE_STATE::BATTLE) {
    waveTimer += delta;
    // Without the flag each frame would send another report, since the field stays empty until the
    // next monster stands.
    if (IsWaveOver() && !isSendClearPacket) Component::Run(ClearWave());
    spawnEnemy->ReleaseArrived();
  }
}

bool RicePotHardBattleInfo::IsEndCondition() const {
  auto* own = GetLocalPlayer();
  return !own || own->IsAllDie() || waveIndex >= maxWave() || waveTimer >= float(maxWaveTimer);
}
bool RicePotHardBattleInfo::IsRepeat() {
  auto& run = ::Run();
  // With a target of 3, another run follows while the count is 1 or 2, but not at 3. The player's
  // toggle ends the chain sooner.
  return run.repeatDungeonTargetCount >= 1 && run.repeatDungeonCurrentCount != run.repeatDungeonTargetCount &&
         !LocalData::Get(LocalData::KeyType::RicePotHardRepeat);
}

// Waves ------------------------------------------------------------------------------------------------

// The last monster need not have fallen to the ground.
bool RicePotHardBattleInfo::IsWaveOver() const {
  return waveIndex + 1 == maxWave() ? spawnEnemy->IsAllPreDie() : spawnEnemy->IsAllDie();
}

Task<> RicePotHardBattleInfo::ClearWave() {
  isSendClearPacket = true;
  int begun = turn;
  auto answer = co_await ReportRun(RicePotHardDungeonClearWaveReq(dungeonID, waveIndex));
  // The run may have been reset or the battle ended during the wait; the answer then no longer
  // concerns what is on the field.
  if (begun != turn || IsBattleEnd()) co_return;
  if (answer != Errors::S_OK) co_return EndChain();
  // The next wave follows from the wave kept in the run's state, not from a count of its own: a
  // stored 2 leads to 3.
  waveIndex = ::Run().wave + 1;
  if (waveIndex < maxWave()) co_await SpawnMonster();
  else if (IsRepeat()) DungeonReset();
}

Task<> RicePotHardBattleInfo::SpawnMonster() {
  isSendClearPacket = true;
  int begun = turn;
  if (waveIndex > 0) co_await Seconds(PauseBetweenWaves);
  auto at = spawnEnemy->TryGetFormationPositionWithoutLeader(Slot, spawnEnemy->Position(), true);
  auto unit = co_await GameScene::SpawnUnit(spawnEnemy, at, false, dungeonWaveInfo[std::size_t(waveIndex)], Slot);
  if (!unit) co_return;
  if (begun != turn || IsBattleEnd()) {    // too late
    // The unit was made for a run that is over. It hasn't joined the side yet, so it goes straight
    // back to the pool.
    Managers::Pool().PushUnit(*unit);
    co_return;
  }
  spawnEnemy->AddUnitObject(*unit);
  spawnEnemy->SetFormation({unit}, spawnEnemy->Position(), true);
  // Released only when the monster has joined; earlier, the empty field would count as a beaten
  // wave.
  isSendClearPacket = false;
}

// Runs -------------------------------------------------------------------------------------------------

void RicePotHardBattleInfo::DungeonReset() {
  // Raised before the field is cleared, so a spawn or report still waiting finds a different turn
  // and gives up.
  ++turn;
  battleStat.Set(EBATTLE_STATE::PAUSE);
  spawnEnemy->SetDie();
  spawnEnemy->DieListNotContain({});
  spawnEnemy->Init();
  Component::Run(BeginAgain());
}

void RicePotHardBattleInfo::EndChain() {
  ::Run().repeatDungeonTargetCount = ::Run().repeatDungeonCurrentCount;
  battleStat.Set(EBATTLE_STATE::END);
}

// Paid last of all: until then the player may still leave, or want no other run.
Task<> RicePotHardBattleInfo::BeginAgain() {
  co_await Seconds(PauseBetweenRuns);
  co_await Until([] { return !Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupRicepotHardRepeatExit); });
  // Asked again because the player may have changed the toggle during the waits. The test comes
  // first, so no run is started when none is wanted, and the count rises only after a start that
  // succeeded.
  if (!IsRepeat() || co_await ZKUserInfo::StartHardTower(dungeonID) != Errors::S_OK) co_return EndChain();
  ++::Run().repeatDungeonCurrentCount;
  // Has to be back at 0 before SpawnMonster(), which picks the monster by it and skips its pause
  // for the first wave.
  waveIndex = 0;
  waveTimer = 0;
  characterManager->RefreshParty();
  co_await Until([this] { return !characterManager->IsChangingParty(); });
  WalkIn();
  onBattleStart.Fire(EBATTLE_EVENT::SORT);
  co_await SpawnMonster();
}
