/*
 * Runs the training fight as a loop steered by battleStat and by the server. FrameMove() steps the
 * walk-in and the fight. Fight() notices a defeat or the end of a wave, and a cleared stage or a
 * restart becomes a request to the server. The answer's event calls Reload(), which reads the
 * player's record and starts the first wave of the stage named there. The spawning tasks run
 * beside the frames, so isSpawning, restart and asked_ keep them from getting in each other's way.
 */
#include "scenes/battle/afk_training_rules.hpp"

#include "core/notices.hpp"
#include "core/sound_manager.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/battle/spawning.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/local_data.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/levels.hpp"
#include "tables/constants.hpp"

using Define::AFK_COVER_TYPE, Define::GameVoiceType, Defines::ConstDefType;

constexpr int OnToNextStage = 26561;

namespace {

constexpr float RestBeforeFight = 0.5f, CoverSeconds = 0.5f;
constexpr float Forward = 3;               // to where the sides meet

}  // namespace

// Progress ------------------------------------------------------------------------------------------

void AFKTrainingBattleInfo::Init(DungeonPlayerInfo& own, DungeonPlayerInfo& enemy, int onFloor, int atStage,
                                 int lastSavePoint, Face<ICharacterManager> party) {
  blockSize = {12, 12};
  blockPosition = {};
  floor = onFloor;
  stage = atStage;
  savePoint = lastSavePoint;
  player = &own;
  spawnEnemy = &enemy;
  cm = party;
  bossTimer = float(DataManager::GetConstValue(ConstDefType::AFKTrainingBossTimer));
  spawnTimer = float(DataManager::GetConstValue(ConstDefType::AFKTrainingWaveTick));
  Init();
  // Without monsters for this floor and stage, initComplete stays false, and FrameMove() returns
  // before it touches the timer, which doesn't exist yet.
  if (!ReadStage()) return;
  initComplete = true;
  timer.emplace(float(DataManager::GetConstValue(ConstDefType::AFKTraningRewardTickTime)),
                [this] { CheckTimeReward(); });
  timer->isRepeat = true;
  // The scene has already reported and been answered before this subscription exists, so the first
  // wave is started directly below. Later stages start through Reload().
  Managers::Server().Events().OnStartAFKTraningAck.Subscribe(this, [this] { Reload(); });
  Run(StartWave());
}

bool AFKTrainingBattleInfo::ReadStage() {
  waveInfoGroup.clear();
  bossMonsters.clear();
  afkInfo = DataManager::TryGetAFKTrainingInfo(floor);
  if (!afkInfo) return false;
  bossMonsters = GameScene::MonstersOf(afkInfo->bossMonster);
  if (auto* rows = afkInfo->pointMonsters.Find(stage)) waveInfoGroup = GameScene::MonstersOf(*rows);
  return !waveInfoGroup.empty();
}

// Floor, stage and save point come from the player's record and not from what was asked for, so
// the same path serves a new stage, a restart and a refusal. It also ends a boss stage and begins
// at wave 1.
void AFKTrainingBattleInfo::Reload() {
  asked_ = false;
  isBossStage = false;
  auto& record = *ZKUserInfo::GetAFKData().data;
  floor = record.floor;
  stage = record.currentPoint;
  savePoint = record.savePoint;
  wave = 1;
  if (!ReadStage()) return;
  battleStat.Set(EBATTLE_STATE::IDLE);
  cm->RefreshParty();
  Run(StartWave());
}

// Neither the check value nor the level is asked for by any server that this client knows.
SentRequest<PStartAFKTraningAck> AFKTrainingBattleInfo::Report(int floor, int stage) {
  return Managers::Server().Send(StartAFKTraningReq(floor, stage, "", 0));
}
// Refused, the fight goes on where the player's record says.
Task<> AFKTrainingBattleInfo::GoTo(int nextFloor, int nextStage) {
  asked_ = true;
  // On success nothing is left to do here: the event of the same answer calls Reload(), which
  // clears asked_, too.
  if (co_await SendUntilAnswered(StartAFKTraningReq(nextFloor, nextStage, "", 0)) != Errors::S_OK) Reload();
}
void AFKTrainingBattleInfo::CheckTimeReward() {  // nobody waits for it
  if (timeReward_.Over()) timeReward_ = Managers::Server().Ask(CheckAFKTraningTimeRewardReq(""));
}

// The step ------------------------------------------------------------------------------------------

void AFKTrainingBattleInfo::FrameMove(float delta) {
  DungeonBattleInfo::FrameMove(delta);
  if (IsBattleEnd() || !initComplete) return;
  // The reward timer comes before the next return and the switch, so it runs on while the game is
  // slowed down, during pauses and between fights.
  timer->Update(delta);
  if (GetGameSpeedDown()) return;
  switch (battleStat.Get()) {
    case EBATTLE_STATE::PAUSE:
      if (!cm->IsChangingParty()) battleStat.Set(EBATTLE_STATE::IDLE);
      return;
    case EBATTLE_STATE::BATTLE: return Fight(delta);
    case EBATTLE_STATE::SORT: walkIn.Step(*this, delta, RestBeforeFight); return;
    default: return;
  }
}

void AFKTrainingBattleInfo::Fight(float delta) {
  currentSpawnTimer += delta;
  if (isBossStage) currentBossTimer += delta;
  // Defeat is checked before the wave's end, so when both sides fall in the same step the party
  // has lost. A wave can't end while isSpawning is set; otherwise a side whose monsters are still
  // being loaded would count as beaten.
  if (player->IsAllDie() || (isBossStage && currentBossTimer > bossTimer)) {
    if (!restart) Restart(AFK_COVER_TYPE::DEFEAT);
  } else if ((spawnEnemy->IsAllDie() || currentSpawnTimer > spawnTimer) && !isSpawning) {
    ClearWave();
  }
  spawnEnemy->ReleaseArrived();
}

// A wave ends when its monsters are dead or its time is up. In the second case the survivors stay,
// and the next wave joins them.
void AFKTrainingBattleInfo::ClearWave() {
  currentSpawnTimer = 0;
  ++wave;
  int last = 0;                            // of the stage's own rows, for the boss, too
  for (auto& monster : waveInfoGroup) last = std::max(last, monster.wave);
  // With rows for waves 1 to 3, the end of the third makes wave 4, and 3 < 4 clears the stage if
  // nobody is left. If some still live, an empty wave is spawned instead, and the stage is cleared
  // by a later call, once they are dead.
  if (spawnEnemy->IsAllDie() && last < wave) StageCleared();
  else Run(SpawnNextWave());
}

void AFKTrainingBattleInfo::StageCleared() {
  // Fight() runs only in BATTLE, so END keeps the stage from being cleared twice while the server
  // is asked.
  battleStat.Set(EBATTLE_STATE::END);
  if (isBossStage) {
    AskFor(floor + 1, 1);
    return Say(GameVoiceType::gIngameWin_01);
  }
  if (!afkInfo->pointMonsters.Find(stage + 1)) return AskFor(floor, stage);  // until the boss is challenged
  // If stage 4 is cleared and 5 is a save point, the push and the voice are both left out.
  bool saved = std::ranges::any_of(afkInfo->SavePoints, [&](auto& point) { return point->savePoint == stage + 1; });
  if (!saved) {
    bool spoken = Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupPush);  // what the player did counts more
    if (!spoken) ShowPush(OnToNextStage);
    Say(GameVoiceType::gWaveStart_02);
  }
  AskFor(floor, stage + 1);
}

bool AFKTrainingBattleInfo::IsEndCondition() const {
  auto* own = GetLocalPlayer();
  return own && own->IsAllDie();
}

// Beginning again, and the boss ---------------------------------------------------------------------

void AFKTrainingBattleInfo::RemoveEnemies() {
  spawnEnemy->SetDie();
  for (auto& unit : spawnEnemy->listUnit)
    if (unit) {
      unit->node().SetActive(false);
      unit->node().Destroy();
    }
}

Task<> AFKTrainingBattleInfo::BeginAgain(AFK_COVER_TYPE why) {
  {
    // Ends with the inner block, before the server is asked. Until then Fight() can't begin a
    // second restart.
    GameScene::Busy busy(restart);
    battleStat.Set(EBATTLE_STATE::END);
    OnRestartPlay.Fire(why);
    if (why == AFK_COVER_TYPE::DEFEAT) LocalData::Set(LocalData::KeyType::AfkBossDirect, false);
    // Gives the listeners of OnRestartPlay time to cover the field before the enemies vanish.
    co_await Seconds(CoverSeconds);
    RemoveEnemies();
  }
  isBossStage = false;
  // A record without a save point, with 0, leads to stage 1.
  AskFor(floor, std::max(ZKUserInfo::GetAFKData().data->savePoint, 1));
}

void AFKTrainingBattleInfo::EnterBossStage() {
  if (!IsLastStage()) return;
  // Set before the task starts, because IsLastStage() is then false and a second challenge right
  // after this one is turned down.
  isBossStage = true;
  spawnEnemy->dieCount = 0;                  // from now on it is shown beside the number of his companions
  Run(BattleBoss());
}

Task<> AFKTrainingBattleInfo::BattleBoss() {
  battleStat.Set(EBATTLE_STATE::END);
  OnRestartPlay.Fire(AFK_COVER_TYPE::BOSS);
  co_await Seconds(CoverSeconds);
  // Reload() clears isBossStage and starts a normal wave. If its answer came after the boss had
  // been spawned, the stage's monsters would take the field in the boss's place.
  co_await Until([this] { return !asked_ && !isSpawning; });  // a stage that was on its way comes first, and goes
  if (stage != GetMaxStage()) co_return;   // after a defeat
  // Both are set again, because a Reload() during the wait has put the state to IDLE and cleared
  // isBossStage.
  battleStat.Set(EBATTLE_STATE::END);
  isBossStage = true;
  // Coming() picks the boss rows by the same wave counter, which the stage has left at a higher
  // number.
  wave = 1;
  cm->RefreshParty();
  RemoveEnemies();
  co_await SpawnBossMonster();
  spawnEnemy->dieCount = 0;
  currentBossTimer = 0;
  OnRestartEnd.Fire();
}

// Waves ---------------------------------------------------------------------------------------------

GameScene::MonsterRows AFKTrainingBattleInfo::Coming() const {
  GameScene::MonsterRows coming;
  for (auto& monster : isBossStage ? bossMonsters : waveInfoGroup) if (monster.wave == wave) coming.push_back(monster);
  return coming;
}

// Spawns one unit after another. A unit that couldn't be made is left out, so the result may be
// shorter than the rows. The centre is read anew for each monster, since the side may have moved
// while the last one was loading.
Task<UnitList> AFKTrainingBattleInfo::Spawn(GameScene::MonsterRows monsters, bool inFormation) {
  UnitList units;
  for (auto& monster : monsters) {
    auto center = spawnEnemy->Position();
    auto at = inFormation ? spawnEnemy->TryGetFormationPositionWithoutLeader(monster.slot, center, false) : center;
    if (auto unit = co_await GameScene::SpawnUnit(spawnEnemy, at, false, monster.unit, monster.slot))
      units.push_back(unit);
  }
  co_return units;
}

// Makes the given units the enemy side. The party data is rewritten before Init(), with one slot
// for each unit that was really spawned.
void AFKTrainingBattleInfo::TakeTheField(const UnitList& monsters) {
  auto& slots = spawnEnemy->playerData.partyData;
  slots.clear();
  for (auto& unit : monsters) slots.push_back({unit->formationPosition, unit->UnitID()});
  spawnEnemy->Init(monsters);
  spawnEnemy->Entry();
}

Task<> AFKTrainingBattleInfo::StartWave() {
  GameScene::Busy busy(isSpawning);
  auto monsters = co_await Spawn(Coming(), false);
  spawnEnemy->DieListNotContain({});
  TakeTheField(monsters);
  spawnEnemy->dieCount = 0;
  OnRestartEnd.Fire();
  // From here on FrameMove() carries the walk-in, as long as the state is SORT.
  walkIn.Begin(*this, *player, *spawnEnemy, Forward);
  Say(GameVoiceType::gWaveStart_02);
}

Task<> AFKTrainingBattleInfo::SpawnBossMonster() {
  GameScene::Busy busy(isSpawning);
  TakeTheField(co_await Spawn(Coming(), false));
  walkIn.Begin(*this, *player, *spawnEnemy, Forward);
  Say(GameVoiceType::gAfkBoss);
}

// The next wave joins the fight that is still going on.
Task<> AFKTrainingBattleInfo::SpawnNextWave() {
  GameScene::Busy busy(isSpawning);
  // Monsters of a stage appear at their formation slots, those of a boss wave at the side's
  // centre.
  auto monsters = co_await Spawn(Coming(), !isBossStage);
  for (auto& unit : monsters) spawnEnemy->AddUnitObject(*unit);
  // The formation lies ahead of the side, towards smaller x: with the side at x = 10 its centre is
  // x = 7.
  spawnEnemy->SetFormation(monsters, spawnEnemy->Position() - Vec3{Forward, 0, 0}, true);
  for (auto& unit : monsters) {
    unit->place.forcedMove = true;
    unit->place.UpdateNavPath();
  }
}

void AFKTrainingBattleInfo::Say(GameVoiceType line) const {
  if (auto* unit = player ? player->AnyUnit() : nullptr)
    Managers::Sound().PlaySoundVoiceUI(line, unit->unitInfoScript->prefabName);
}

// For the display -----------------------------------------------------------------------------------

bool AFKTrainingBattleInfo::IsLastStage() const {
  // afkInfo is tested before GetMaxStage(), which dereferences it.
  return !isBossStage && afkInfo && !IsLastFloor() && stage == GetMaxStage();
}
bool AFKTrainingBattleInfo::IsLastFloor() const { return !DataManager::TryGetAFKTrainingInfo(floor + 1); }
bool AFKTrainingBattleInfo::IsAbleToUseAutoBossChallenge() const {
  return afkInfo->floorScript->bossAutoChallenge == int(Define::BossAutoChallenge::None);
}
bool AFKTrainingBattleInfo::IsAbleToBossChallengeLevel() const {
  return ZKUserInfo::GetUserLevel() >= afkInfo->floorScript->accountLevel;
}
const AFKTraningFloorScript* AFKTrainingBattleInfo::FloorRow() const {
  return afkInfo ? afkInfo->floorScript.get() : nullptr;
}
int AFKTrainingBattleInfo::GetMaxStage() const { return afkInfo->floorScript->endPoint; }
int AFKTrainingBattleInfo::GetStagePercent() const {
  if (!afkInfo || !afkInfo->floorScript) return 0;
  // The fraction is cut off, not rounded: stage 1 of 8 gives 12.5 and so 12.
  return int(float(stage) / float(GetMaxStage()) * 100);
}
AFKTrainingBattleInfo::MonsterCount AFKTrainingBattleInfo::GetStageRemainMonsterCount() const {
  // The total covers the rows of all waves, not just the present one, and the killed are likewise
  // counted on from wave to wave.
  return {spawnEnemy->dieCount, int((isBossStage ? bossMonsters : waveInfoGroup).size())};
}
