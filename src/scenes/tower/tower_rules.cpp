/*
 * Runs the fights on one floor in a loop beside the frame updates, driven by the battle's state:
 * IDLE brings in enemies, they walk in, and once BATTLE has none left, Fought of the derived class
 * decides on another group, a pause or the end. A kill is first noted in bagKillMonster, counted
 * into listSaveData by CountKills, and sent off by SendRewardPacket, after which the count in the
 * player's record replaces the local one. Leave and Stays share the flags left and mayLeave with
 * the scene, so that nothing new starts while the player is going.
 */
#include "scenes/tower/tower_rules.hpp"

#include "battle/fight_end.hpp"
#include "core/assets/asset.hpp"
#include "core/sound_manager.hpp"
#include "engine/world/navigation.hpp"
#include "model/popups/dungeons.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/tower/report.hpp"
#include "state/dungeons/tower.hpp"
#include "state/items/items.hpp"
#include "state/local_data.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using Defines::ConstDefType, Define::EPOPUP_TYPE;
using Base = LocalRicePotBaseBattleInfo;

constexpr int DefeatedInTower = 25587, LeaveLabel = 13527;

namespace {
constexpr float PassSeconds = 0.2f, RestAfterFailure = 1;
constexpr float Reach = 10;                // to ground that monsters can stand on
}  // namespace

// What both kinds of runs share ------------------------------------------------------------------------

void Base::Init(DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  blockSize = {12, 12};
  blockPosition = {};
  DungeonBattleInfo::Init();
  player = &own;
  spawnEnemy = &enemy;
  enemy.OnMonsterKill.Subscribe(this, [this](UnitLogic& unit) {
    lastestKillPosition = unit.node().WorldPosition();
    auto& kill = bagKillMonster.emplace_back(New<RealTimeDungeonData>());
    kill->monsterID = unit.UnitID();
    kill->killCount = 1;
    kill->dungeonArea = unit.dropArea;
  });
  ReadPlayData();
  // Set here alone and not in ReadPlayData, so IsNewFloor keeps its answer for the whole battle,
  // even after the record has moved on with the win.
  ricepotData.completeFloorID = ZKUserInfo::RicePotRecord()->completeFloorID;
  monsters = DataManager::TryGetRicepotMonsterInfo(ricepotData.floorId);
  if (!monsters) throw std::runtime_error(fmt::format("nobody lives on floor {} of the tower", ricepotData.floorId));
  initComplete = true;
  // The loop starts only when loading is complete, since the derived Init still has to fill in its
  // goal and groups after this one returns.
  CurrentScene<IGameData>()->OnLoadingComplete.Subscribe(this, [this](bool) { Run(UpdateLoop()); });
}
void Base::ReadPlayData() {
  auto play = ZKUserInfo::RicePotRecord();
  ricepotData.floorId = play->playFloorID;
  ricepotData.killCount = ricepotData.startKillCount = play->killCount;
  ricepotData.isBossStage = play->boss;
}

void Base::FrameMove(float delta) {
  DungeonBattleInfo::FrameMove(delta);
  if (!initComplete || IsBattleEnd()) return;
  ricepotData.playTime += delta;
  EnsureChosen<TowerRun>().seconds = ricepotData.playTime;
}

// Kills are counted, and the next monsters sent, a few times a second beside the fight.
Task<> Base::UpdateLoop() {
  // The waits stand in the loop's step, so a pass that is skipped by continue waits as well
  // instead of spinning.
  for (; !left; co_await Seconds(PassSeconds), co_await EndOfFrame()) {
    if (!Counts()) continue;
    CountKills();
    switch (battleStat.Get()) {
      case EBATTLE_STATE::IDLE: co_await SpawnMonster(); break;
      case EBATTLE_STATE::BATTLE:
        // Fought is awaited, so no kills are counted and nobody is spawned by this loop until it
        // has dealt with its report.
        if (spawnEnemy->listUnit.empty()) co_await Fought();
        break;
      case EBATTLE_STATE::PAUSE: Waits(); break;
      default: break;
    }
    // Step is told that PassSeconds have gone by, so this has to be the same constant as the
    // loop's wait. The fight begins when it returns true.
    if (battleStat.Get() == EBATTLE_STATE::SORT && walkIn.Step(*this, PassSeconds, entrance_.rest))
      onBattleStart.Fire(EBATTLE_EVENT::START);
  }
}

// The lobby settles a floor whose last monster has fallen, so it is reported first, also on a line that breaks.
Task<> Base::Leave() {
  // Set before anything is awaited: the loop ends with its current pass, and whoever waits in
  // Stays is told no. As the loop may not come round again, the last kills are counted here.
  left = true;
  CountKills();
  if (ricepotData.killCount >= ricepotData.maxKillCount) co_await SendRewardPacket(ricepotData.IsNewFloor());
  co_await Until([this] { return !reports && Managers::Server().IsConnected(); });
}

Task<bool> Base::Stays() {
  co_await Until([this] { return !mayLeave; });
  co_return !left;
}

void Base::CountKills() {
  // The list is emptied as it is taken, so no kill is counted twice. The sum stops at the goal:
  // with 95 of 100, a kill that counts ten times gives 100 and not 105.
  for (auto& kill : std::exchange(bagKillMonster, {})) {
    if (cheats) kill->killCount = 10;
    Tally(*kill);
    listSaveData.push_back(kill);
    ricepotData.killCount = std::min(ricepotData.maxKillCount, ricepotData.killCount + int(kill->killCount));
  }
  // Kept apart from killCount because SendRewardPacket overwrites that one. IsRicePotComplete goes
  // by this copy, which follows at the next count.
  savedKillCount = ricepotData.killCount;
}

Task<> Base::SpawnMonster() {
  spawnEnemy->DieListNotContain({});
  spawnEnemy->Init();
  auto floor = Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor, ricepotData.floorId);
  UnitList units;
  for (auto& enemy : NextEnemies()) {
    if (auto ground = NearestGround(spawnEnemy->Position(), Reach)) spawnEnemy->node().SetWorldPosition(*ground);
    auto unit = co_await GameScene::SpawnUnit(spawnEnemy, spawnEnemy->Position(), false, enemy.unit, enemy.slot);
    if (!unit) continue;
    unit->dropArea = enemy.dropArea;
    units.push_back(unit);
  }
  // Spawning takes several awaits, and the battle may have ended during them; then nobody is sent
  // into it any more.
  if (IsBattleEnd()) co_return;
  if (units.empty()) co_return battleStat.Set(EBATTLE_STATE::END);
  spawnEnemy->Init(units);
  spawnEnemy->Entry();
  // The floor's levels are percentages: an atkLevel of 150 becomes a factor of 1.5. Without a row
  // for the floor the units keep what they were spawned with.
  if (floor)
    for (auto& unit : units) unit->SetLevelByContent(float(floor->atkLevel) * 0.01f, float(floor->DefLevel) * 0.01f);
  // On a known floor the monsters are set 3 units aside along x before the walk begins; on a new
  // one the distance is 0.
  for (auto& unit : units) unit->place.SetUnitPosition(unit->node().WorldPosition() + Vec3{entrance_.way, 0, 0});
  walkIn.Begin(*this, {{player, player->Position(), false}, {spawnEnemy, spawnEnemy->Position(), true}});
  onBattleStart.Fire(EBATTLE_EVENT::SORT);
}

// The answer pays for the kills and has the count that holds. What a lost one would have paid on a known floor is lost
// with it, since others come to be killed. The keepers of a new floor don't: they are reported until the server
// answers, and it counts no more than the floor has.
Task<> Base::SendRewardPacket(bool newFloor) {
  using namespace LocalData::KeyType;
  if (listSaveData.empty()) co_return;
  bool decomposes = !newFloor && LocalData::Get(RicePotAutoDecomposition);
  auto asked = [&](auto& key) { return decomposes && LocalData::Get(key); };
  // Taken out before the request is sent: what falls during the wait gathers in a new list and
  // goes with the next report.
  auto kills = std::exchange(listSaveData, List<Ref<RealTimeDungeonData>>::Empty());
  auto report =
      AddRicePotKillVerDecompositionCountReq(kills, asked(RPADNormal), asked(RPADHigher), asked(RPADGodInvenCheck));
  auto answer = newFloor ? co_await ReportRun(report) : co_await Managers::Server().Send(report);
  if (answer != Errors::S_OK) co_await Seconds(RestAfterFailure);
  ricepotData.killCount = ZKUserInfo::RicePotRecord()->killCount;
}

// A floor that is known --------------------------------------------------------------------------------

void RicePotRepeatBattleInfo::Init(DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  Base::Init(own, enemy);
  for (auto& row : monsters->basicMonster)
    waveMonsterInfo[row->groupID].push_back({GameScene::Monster(row->baseMonsterID, row->baseMonsterLevel,
                                                                row->skillLevel, row->awaken, row->accountStatGrade),
                                             row->monsterIdx, row->dungeonArea});
  index = Random::Range(0, int(waveMonsterInfo.size()));
  SetGoal();
}
// NextEnemies calls this again for each group, because ReadPlayData may have switched between
// guardian and monsters since the last run, and the two have different goals.
void RicePotRepeatBattleInfo::SetGoal() {
  ricepotData.maxKillCount = int(DataManager::GetConstValue(
      ricepotData.isBossStage ? ConstDefType::RicePotBossKillCount : ConstDefType::RicePotMonsterKillCount));
}

// Without a connection the whole pass is skipped: kills stay in bagKillMonster, and no further
// group comes until the line is back.
bool RicePotRepeatBattleInfo::Counts() const { return Managers::Server().IsConnected(); }

void RicePotRepeatBattleInfo::Tally(const RealTimeDungeonData& kill) {
  auto& run = EnsureChosen<TowerRun>();
  bool guardian = !monsters->bossMonster.empty() && monsters->bossMonster[0]->bossMonsterID == kill.monsterID;
  (guardian ? run.guardianKills : run.monsterKills) += int(kill.killCount);
}

LocalRicePotBaseBattleInfo::Enemies RicePotRepeatBattleInfo::NextEnemies() {
  SetGoal();
  // A guardian's stage on a floor without a guardian row falls through to the ordinary groups.
  if (ricepotData.isBossStage && !monsters->bossMonster.empty()) {
    OnGuardian.Fire();
    auto& row = *monsters->bossMonster[0];
    return {
        {GameScene::Monster(row.bossMonsterID, row.bossMosnterLevel, row.skillLevel, row.awaken, row.accountStatGrade),
         0, row.dungeonArea}};
  }
  auto group = waveMonsterInfo.begin() + index;
  // The groups come in a circle: of three, index 2 gives the last one and then goes back to 0.
  index = (index + 1) % int(waveMonsterInfo.size());
  return group->second;
}

Task<> RicePotRepeatBattleInfo::Fought() {
  bool done = IsRicePotComplete();
  if (done) battleStat.Set(EBATTLE_STATE::PAUSE);
  co_await SendRewardPacket(false);
  if (IsBattleEnd() || left) co_return;    // the party fell meanwhile, or went
  if (!done) co_return battleStat.Set(EBATTLE_STATE::IDLE);
  // On an error the state returns to BATTLE with the enemy list still empty, so the next pass
  // comes here again. It first copies the record's count: if that says 98 of 100, the floor is no
  // longer done and another group is sent.
  if (co_await Managers::Server().Send(ResultRicePotReq()) != Errors::S_OK) {
    battleStat.Set(EBATTLE_STATE::BATTLE);  // and is asked again, or there is more to kill
    co_return co_await Seconds(RestAfterFailure);
  }
  // Started and not awaited, so the loop keeps passing in PAUSE, where Waits picks up the reset of
  // the next run.
  if (LocalData::Get(LocalData::KeyType::RicePotRepeat) && ZKUserInfo::GetResourceValue(ZKUserInfo::RicePotTicket) > 0)
    co_return Run(ContinueMulti());
  ZKAsset::ReleaseReference();
  battleStat.Set(EBATTLE_STATE::END);
}

Task<> RicePotRepeatBattleInfo::ContinueMulti() {
  int floor = ZKUserInfo::RicePotRecord()->lastFloorID;
  co_await NextFrame();
  ZKAsset::ReleaseReference();
  Bundle::ReleaseUnused();
  co_await NextFrame();
  if (!co_await Stays()) co_return;
  if (auto refused = co_await ZKUserInfo::ContinueRicePot(floor); refused != Errors::S_OK)
    co_await LeaveRefused(refused, true);
}

void RicePotRepeatBattleInfo::Waits() {
  // The flag is cleared as it is read, so each granted run is begun once. The old savedKillCount
  // has to go with it, or the last run's count could pass for this one's.
  if (!std::exchange(isReset, false)) return;
  ReadPlayData();
  savedKillCount = 0;
  characterManager->RefreshParty();
  battleStat.Set(EBATTLE_STATE::IDLE);
}

// A new floor ------------------------------------------------------------------------------------------

void RicePotGateBattleInfo::Init(DungeonPlayerInfo& own, DungeonPlayerInfo& enemy) {
  Base::Init(own, enemy);
  // Base::Init has just read a count from the record, but the keepers are always fought from the
  // start. They come as one group, so five keepers make a goal of five.
  ricepotData.killCount = 0;
  ricepotData.maxKillCount = int(monsters->gateMonster.size());
}
void RicePotGateBattleInfo::Tally(const RealTimeDungeonData& kill) {
  EnsureChosen<TowerRun>().monsterKills += int(kill.killCount);
}

LocalRicePotBaseBattleInfo::Enemies RicePotGateBattleInfo::NextEnemies() {
  OnEnterFloor.Fire();
  Enemies keepers;
  for (auto& row : monsters->gateMonster)
    keepers.push_back({GameScene::Monster(row->gateMonsterID, row->gateMonsterLevel, row->skillLevel, row->awaken,
                                          row->accountStatGrade),
                       row->monsterIdx});
  return keepers;
}

void TellOfDefeat(std::function<void()> then) {
  auto lost = New<PBDungeonFail>();
  lost->strName = DefeatedInTower;
  lost->strYesBtn = LeaveLabel;
  // The callback is moved into subjectYes and copied from there into otherwise, so both ways out
  // of the popup do the same.
  lost->otherwise = lost->subjectYes = std::move(then);
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupScenarioFail, lost);
}

Task<> RicePotGateBattleInfo::Fought() {
  battleStat.Set(EBATTLE_STATE::PAUSE);
  // Marks the report as under way through the flag reports. Leave waits for that flag to clear
  // before it lets the lobby come.
  GameScene::Busy busy(reports);
  co_await SendRewardPacket(true);
  if (left) co_return;
  if (player->IsAllDie()) co_return TellOfDefeat([] {        // the last of them took the party along
    Managers::Popup().ReservationPopup(EPOPUP_TYPE::PopupRicePot, PopupArg::empty());
    Managers::Scene().ReturnAfkScene();
  });
  // Only an accepted result announces the win. The state then stays at PAUSE, where the loop does
  // nothing more on a new floor, and the choice is up to the panel.
  if (co_await ReportRun(ResultRicePotReq()) != Errors::S_OK) co_return battleStat.Set(EBATTLE_STATE::END);
  if (auto* winner = player->AnyUnit())
    Managers::Sound().PlaySoundVoiceBasic(Define::GameVoiceType::gIngameWin_01, winner->unitInfoScript->prefabName);
  co_await Seconds(0.5);
  OnFloorCleared.Fire();
}
