/*
 * Runs a challenge floor, which switches between a map where tokens move and the fights that break
 * out when two of them meet. Load builds the map, the rules and the tokens; FrameMove then passes
 * each frame to the part that the dungeon state calls for. Collision starts a fight through Meet,
 * and closing its result leads back to the map. The floor ends from the map, by its own setting or
 * by time, and End reports it. Commanders, arenas and the single BattleInfo are shared by all the
 * fights of the floor.
 */
#include "scenes/challenge/challenge_scene.hpp"

#include "battle/pool_manager.hpp"
#include "battle/rules.hpp"
#include "model/popups/dungeons.hpp"
#include "scenes/battle/battle_log.hpp"
#include "scenes/battle/spawning.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/party/parties.hpp"
#include "state/user_info.hpp"

namespace {

constexpr float ViewSize = 20, ScaleStep = 1.5f;  // half the height that the nearest view shows, and what a step adds

// A fight ends when one of the two sides is down; the floor's time isn't asked here.
class ChallengeBattleInfo final : public DungeonBattleInfo {
  bool IsEndCondition() const override { return IsRealPlayerTeamDie() || IsDieEnemy(); }
};

}  // namespace

// Loading -------------------------------------------------------------------------------------------

Task<> ChallengeSceneInit::Load() {
  floor_ = EnsureChosen<ChallengeFight>().floor;
  co_await LoadMap(fmt::format("challenge{}", floor_));
  co_await LoadCamera();
  co_await LoadShared();
  // Searches the loaded map and creates commanders, which the tokens below need in order to join.
  BuildMap();
  MakeRules<ChallengeBattleInfo>("Battle").Init();
  co_await LoadUnitParts();
  int party = 0;
  // Numbered 0, 1, 2 in the order in which they are found, and before the triggers are loaded.
  for (auto* start : Scene::FindAll<ChallengeStartPositionTrigger>(Hidden::Include)) start->index = party++;
  co_await LoadTriggers();
  for (auto* token : Scene::FindAll<UnitCommander>(Hidden::Include)) commanders->JoinCommander(*token);
  co_await Settle();
  CompleteLoading();
  Managers::Popup().ShowReservationPopup();
}

void ChallengeSceneInit::BuildMap() {
  setting = Scene::FindFirst<ChallengeScenarioSetting>(Hidden::Include);
  auto* ground = Scene::FindFirst<ChallengeBackgroundCollider>(Hidden::Include);
  auto* start = Scene::FindFirst<ChallengeStartPositionTrigger>(Hidden::Include);
  for (auto* arena : Scene::FindAll<ChallengeScenarioBattleArea>(Hidden::Include)) arenas_.push_back(arena);
  // ArenaAt takes a zone's number as a place in this list, so the order has to follow battleIndex.
  std::ranges::stable_sort(arenas_, {}, [](auto& arena) { return arena->battleIndex.value; });
  // Checked before the pointers are used below. ArenaAt and SpawnParty also rely on there being at
  // least one arena.
  if (!setting || !ground || !start || arenas_.empty()) throw std::runtime_error("the map is no challenge floor");

  auto& focus = node().scene()->AddRoot("Focus");
  focus.SetWorldPosition(start->node().WorldPosition());
  commanders = &node().scene()->AddRoot("Commander").Add<DungeonCommanderInfo>();
  commanders->focus = &focus;
  // The ground's y size runs along the world's z: a size of 40 by 20 lets the view go 20 to each
  // side in x and 10 in z.
  Vec3 middle = ground->node().WorldPosition(), half{ground->size->x / 2, 0, ground->size->y / 2};
  commanders->boundsMin = middle - half;
  commanders->boundsMax = middle + half;

  view_ = &node().scene()->AddRoot("CommanderCamera").Add<CameraRig>();
  view_->priority = 1;
  view_->angle = 89.9f;
  view_->distance = 50;
  view_->follow.Set(&focus);
  SetCameraScale(1);
}

// What the player does ------------------------------------------------------------------------------

void ChallengeSceneInit::SetReserveMode(bool on) {
  commanders->IsReserve = on;
  // What was selected in one mode isn't carried into the other.
  SelectParty.Force({});
}
void ChallengeSceneInit::SetCameraScale(int scale) {
  cameraScale_ = std::clamp(scale, 1, MAXCameraScale);
  // Step 1 shows 20, step 3 shows 20 + 2 * 1.5 = 23. Steps outside the range are clamped first.
  Camera::Main()->orthographicSize = ViewSize + float(cameraScale_ - 1) * ScaleStep;
}
void ChallengeSceneInit::SetSpeed() {
  // Pause and the chosen speed hold only while the tokens walk; fights and menus run at normal
  // speed. It reads the dungeon state, so SetDungeonState calls it after the change.
  bool walks = GetDungeonState() == EDUNGEON_STATE::COMMANDER;
  Clock::SetScale(!walks ? 1 : paused_ ? 0 : timeScale_);
}

// The floor -----------------------------------------------------------------------------------------

void ChallengeSceneInit::SetDungeonState(EDUNGEON_STATE state) {
  // The map's parts and the battle are never on together, and in states such as RESULT both are
  // off.
  bool onMap = state == EDUNGEON_STATE::MANAGE || state == EDUNGEON_STATE::COMMANDER;
  Managers::Pool().ClearParticlePool();
  BattleInfo->node().SetActive(state == EDUNGEON_STATE::BATTLE);
  commanders->node().SetActive(onMap);
  view_->node().SetActive(onMap);
  Camera::Main()->orthographic = onMap;
  SelectParty.Force({});
  // Runs before the base class takes over the new state, so GetDungeonState still gives the old
  // one in there.
  if (state == EDUNGEON_STATE::COMMANDER) commanders->StartCommander();
  BattleSceneBase::SetDungeonState(state);
  SetSpeed();
}

void ChallengeSceneInit::FrameMove(float delta) {
  // An open menu holds up the whole floor, its timer and fights included.
  if (MenuVisibleObservable().Get()) return;
  switch (GetDungeonState()) {
    case EDUNGEON_STATE::LOADING_COMPLETE: return SetDungeonState(EDUNGEON_STATE::MANAGE);
    case EDUNGEON_STATE::COMMANDER: return Command(delta);
    case EDUNGEON_STATE::BATTLE: return Fight(delta);
    case EDUNGEON_STATE::EVENT: return GetDirector()->FrameMove(delta);
    case EDUNGEON_STATE::RESULT: return Result();
    default: return;
  }
}

void ChallengeSceneInit::Command(float delta) {
  // Counts only in the COMMANDER state, so a fight costs the floor no time.
  currentTimer_ += delta;
  // This can start a fight or change the state, which is why both are read again below before the
  // floor may end.
  commanders->FrameMove(delta);
  // The floor doesn't end while a sequence plays or a fight is on its way.
  bool goesOn = GetDungeonState() == EDUNGEON_STATE::COMMANDER && !commanders->battleLoading;
  if (goesOn && (setting->IsEnd(*commanders) || GetRemainTime() <= 0)) SetDungeonState(EDUNGEON_STATE::RESULT);
}

// The argument is ignored: whether the floor is cleared is asked of its setting, so running out of
// time doesn't decide it by itself.
Task<> ChallengeSceneInit::End(bool) {
  auto result = New<FloorOfChallengeData>();
  result->AccountID = ZKUserInfo::GetAccountID();
  result->floorNumber = floor_;
  using Defines::FloorOfChallengeStateType;
  result->clearedFloor =
      setting->IsVictory(*commanders) ? FloorOfChallengeStateType::Cleared : FloorOfChallengeStateType::None;
  co_await ReportEnd(EndFloorOfChallengeDataReq(result));
}

// Its fights ----------------------------------------------------------------------------------------

void ChallengeSceneInit::Collision(UnitCommander& one, UnitCommander& other) {
  // The first contact sets the flag and the others find it set, so only one fight is loaded.
  // Outside the COMMANDER state the flag isn't touched, as the state is tested first.
  if (GetDungeonState() != EDUNGEON_STATE::COMMANDER || std::exchange(commanders->battleLoading, true)) return;
  Run(Enter(Meet(&one, &other)));
}

// Finds the zone around the place and turns its number, which counts from 1, into an arena. With
// three arenas, 3 gives the last one, while 7 falls back to the first. A place without a zone gets
// the first as well.
ChallengeScenarioBattleArea& ChallengeSceneInit::ArenaAt(Vec3 place) const {
  constexpr float Near = 0.1f;
  std::size_t number = 1;
  for (auto* zone : OverlapSphere(place, Near, std::uint32_t(Define::LAYER_EVENT)))
    if (auto* area = zone->node().Get<ChallengeScenarioArea>()) {
      number = std::size_t(std::max(1, area->battleAreaNum.value));
      break;
    }
  return *arenas_[number <= arenas_.size() ? number - 1 : 0];
}

// Both sides are fetched while the map is still shown, since that can take a while; only then does
// the state change to BATTLE.
Task<> ChallengeSceneInit::Meet(Handle<UnitCommander> one, Handle<UnitCommander> other) {
  auto& arena = ArenaAt(one->node().WorldPosition());
  std::vector<SideRef> sides;
  for (auto& token : {one, other}) {
    SideRef side = co_await token->GetOrAddPlayer();
    // A side is used again in later fights, so the buffs of its last one have to go before the
    // token's present ones are added.
    side->listBattleBuff.clear();
    for (auto& given : token->GetBattleBuff())
      side->listBattleBuff.push_back(New<BuffInfo>(
          given.buffType, -1, given.buffValue, Unlimited, nullptr, EUNIT_STATE::TEMP1, EBUFF_CONDITION::WORLD));
    sides.push_back(side);
  }
  // The rules serve one fight after another; the last one is cleared out before new sides join.
  BattleInfo->Clear();
  SetDungeonState(EDUNGEON_STATE::BATTLE);
  for (std::size_t i = 0; i < sides.size(); ++i) {
    // The first token fights on the left, the second on the right and turned round.
    bool right = i == 1;
    sides[i]->node().SetActive(true);
    sides[i]->node().SetWorldPosition(right ? arena.rightPosition : arena.leftPosition);
    for (auto& unit : sides[i]->listUnit)
      if (unit) unit->looks.SetFlip(right);
  }
  BattleInfo->JoinPlayers(sides);
  BattleInfo->SetBattle(true, false);
  // Lets ShowBattleResult open once more for this fight.
  fightShown_ = false;
  // The player's token can be either of the two, so its team decides whose party is taken.
  partyInfo = ZKUserInfo::GetPartyInfo((one->teamIndex == UnitCommander::PlayerTeam ? one : other)->partyType);
  // Needs the sides to have joined, as the local player is asked of the rules.
  Adventurer().ChangePlayer(BattleInfo->GetLocalPlayer());
  Adventurer().SetBattleZone(&arena.node());
  Adventurer().ForcedPositionUpdate();
  CameraExntension->SetBattleZone(0);
  // Both tokens get it, the enemy's too. Their battle buffs were collected above, so it isn't
  // among those of this fight.
  if (setting->IsWorldBuff(Define::ECHALLENGE_WORLD_BUFF::BATTLE_SLOW_BUFF))
    for (auto& token : {one, other}) token->AddCommanderBuff({}, 50, 5);
}

// They fight with what they have learnt, but without the account's gear and the pet.
Task<UnitList> ChallengeSceneInit::SpawnParty(DungeonPlayerInfo& into, const UnitCommander& token) {
  SideRef side = &into;
  // Just a place to spawn at; Meet moves the side to the arena of its fight.
  side->node().SetWorldPosition(arenas_[0]->leftPosition);
  if (token.teamIndex == UnitCommander::PlayerTeam) {
    auto party = ZKUserInfo::GetPartyInfo(token.partyType);
    // Without a party the side stays without units.
    if (!party) co_return UnitList();
    GameScene::Describe(*side, *party);
    side->playerData.petID = 0;
    side->Reset({}, ZKUserInfo::my.SkillDatas);
    co_return co_await GameScene::ChangeParty(side, false, party);
  }
  UnitList units;
  // Goes through a copy, because the token's own list could change while a spawn is awaited.
  for (auto& one : std::vector(token.listMonster)) {
    auto unit = co_await GameScene::SpawnUnit(
        side, side->Position(), true, GameScene::Monster(one.unitID, one.easyLevel, one.skillLevel, one.awaken, 0),
        one.index);
    // A monster that couldn't be spawned is missing from both the units and the party data, so the
    // two still match.
    if (!unit) continue;
    units.push_back(unit);
    side->playerData.partyData.push_back({one.index, one.unitID});
  }
  co_return units;
}

void ChallengeSceneInit::Fight(float delta) {
  // Reached in every frame after the end until the result is closed; ShowBattleResult opens the
  // popup only the first time.
  if (BattleInfo->IsBattleEnd()) return ShowBattleResult();
  OnFrameMove.Fire(delta);
  BattleInfo->FrameMove(delta);
}

void ChallengeSceneInit::ShowBattleResult() {
  if (std::exchange(fightShown_, true)) return;
  // Taken now, as the next Meet clears the rules from which it is read.
  Chosen<UnitBattleLogs> = BattleLogOf(*BattleInfo->GetLocalPlayer());
  auto result = New<PBChallengeBattleResult>();
  result->partyType = partyInfo ? partyInfo->PartyID : Defines::PartyType::Challenge1;
  // Both ways out of the popup lead back to the map. The handle is tested because the scene may be
  // gone by the time it closes.
  result->otherwise = result->subjectConfirm = [this, alive = Handle<ChallengeSceneInit>(this)] {
    if (alive) SetDungeonState(EDUNGEON_STATE::COMMANDER);
  };
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupChallengeBattleResult, result);
}

static const Registered<ChallengeSceneInit> registered("ChallengeSceneInit");
