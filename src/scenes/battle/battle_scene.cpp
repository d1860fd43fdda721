/*
 * Carries a battle scene from loading through its fixed steps to the way home. Enter awaits the
 * loading that a scene puts together from the steps here, and CompleteLoading then opens
 * FixedUpdate. From there FrameMove drives dungeonState_ until RESULT, where ShowResult leads to
 * Finish, either directly or through a last cutscene. Conclude lets the mode report the end and
 * goes home once nothing is left on the screen. ends_ and dungeonState_ together tell the other
 * methods whether the fight is over.
 */
#include "scenes/battle/battle_scene.hpp"

#include "battle/map/mission.hpp"
#include "battle/mode_faces.hpp"
#include "battle/pool_manager.hpp"
#include "battle/presentation/skill_movie.hpp"
#include "battle/rules.hpp"
#include "core/game_server_events.hpp"
#include "core/resource_manager.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/scene_loading.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "engine/ui/input.hpp"
#include "model/popups/common.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/battle/loading.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/change/scene_switch.hpp"
#include "scenes/scenario/director.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_skills.hpp"
#include "state/pets/pets.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/canvas_fit.hpp"

constexpr int AskLeaveGame = 26253, LeaveGame = 26254;

namespace {
constexpr int FramesToSettle = 30;

bool ShowsPopup() { return Managers::Popup().IsShowPopup() || Managers::Popup().IsWaitPopup(); }
}  // namespace

void BattleSceneBase::Init() {
  Managers::Scene().SetCurrentSceneType(mode.scene);
  // The press isn't taken while a popup holds the player or waits. Outside explored modes, with
  // the chat closed, it can do no more than leave a fight that has ended.
  BackKey::Subscribe(this, [this] {
    auto& popups = Managers::Get<PopupStack>();
    if (popups.HoldsPlayer() || popups.IsWaitPopup()) return false;
    return mode.explored || chatVisible_ ? GoBack() : LeaveEnded();
  });
}

// Closes the chat, then the menu; where no button leads out of the scene, it may end the game.
bool BattleSceneBase::GoBack() {
  if (!OnLoadingComplete.Last() || Managers::TutorialPlays()) return false;
  // One press closes one thing, the chat before the menu, and the comma lets the return report the
  // press as used.
  for (auto* open : {&chatVisible_, &menuVisible_})
    if (open->Get()) return open->Set(false), true;
  if (LeaveEnded()) return true;
  auto* director = GetDirector();
  if (mode.leave || (director && director->IsPlaying()) || Clock::Scale() == 0) return false;
  auto question = New<PBYesNo>();
  question->strName = LeaveGame;
  question->strDesc = Managers::String().GetString(AskLeaveGame);
  question->subjectYes = [] { Loop::Quit(); };
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupYesNo, question);
  return true;
}

// Loading -------------------------------------------------------------------------------------------

Task<> BattleSceneBase::Enter(Task<> loading) {
  std::exception_ptr failure;
  try {
    co_await std::move(loading);
  } catch (...) {
    // Kept for after the handler, since C++ allows no co_await inside a catch block and the retry
    // question below needs one.
    failure = std::current_exception();
  }
  if (!failure) co_return;
  LogFailure("loading the battle", failure);
  if (mode.scene == Define::Scene::AFKTrainingScene) {
    if (!co_await FailurePanel::AskRetry(FailurePanel::What::Training)) co_return;
  } else {
    auto notice = New<PBConfirm>();        // seen there: here the loading image covers everything
    notice->strDesc = Managers::String().GetErrorString(int(Errors::E_Client_Unknown));
    Managers::Popup().ReservationPopup(Define::EPOPUP_TYPE::PopupConfirm, notice);
  }
  Managers::Scene().ReturnAfkScene();
}

Task<> BattleSceneBase::LoadDisplay() {
  if (mode.display == Define::Scene()) co_return;
  co_await Managers::Resource().LoadAssetBundle(SceneSwitch::GetSceneAssetBundleName(mode.display));
  co_await Scene::Load(SceneSwitch::GetSceneName(mode.display), Scene::Mode::Beside);
}
Task<> BattleSceneBase::LoadMap(std::string stage) {
  co_await GameScene::AsyncLoadSubScene(std::move(stage));
  SceneLoading::Progress.Fire(10);
}

Task<> BattleSceneBase::LoadCamera() {
  auto rig = co_await Managers::Resource().Instantiate("common", "Cameras", nullptr);
  if (!rig) throw std::runtime_error("the battle camera is missing");
  CameraExntension = rig->GetInChildren<CameraExtension>();
  co_await CameraExntension->Init();
  co_await EndOfFrame();
  // LoadMap must have run before this search, and LoadShared, Settle and ShowResult use what it
  // finds. A map without the settings is allowed; each of them checks for null.
  mapSettingData = Scene::FindFirst<MapSettingData>();
  if (mapSettingData) CameraExntension->ChangeData(mapSettingData->Camera());
  Clock::SetScale(1);
  co_await NextFrame();
  SceneLoading::Progress.Fire(20);
}

Task<> BattleSceneBase::LoadShared() {
  SceneLoading::Progress.Fire(30);
  co_await GameScene::AsyncLoadBasicAsset();
  if (mapSettingData) Adventurer().SetOffset(mapSettingData->cameraOffset, mapSettingData->battleCameraOffset);
  Agent->node().SetActive(false);
  SceneLoading::Progress.Fire(40);
  co_await NextFrame();
  co_await node().GetOrAdd<ScenarioDirector>().Init();
  SceneLoading::Progress.Fire(50);
}

Task<> BattleSceneBase::LoadUnitParts() {
  auto made = co_await Managers::Resource().Instantiate("common", "Skillmovie", nullptr);
  // The skill movie is optional: without the asset or its component, skillMovie isn't set and
  // loading goes on, whereas a missing camera rig throws.
  if (auto* movie = made ? made->GetInChildren<SkillMovie>(Hidden::Include) : nullptr) {
    if (UICanvas::MasterCanvas) movie->node().SetParent(&UICanvas::MasterCanvas->node(), false);
    movie->ActiveFalse();
    skillMovie = movie;
  }
  SceneLoading::Progress.Fire(60);
  basicNode_ = co_await GameScene::AsyncLoadBasicNode();
  pet_ = co_await GameScene::AsyncLoadBasicPet();
  SceneLoading::Progress.Fire(65);
}

Task<> BattleSceneBase::LoadTriggers() {
  auto triggers = Scene::FindAll<BaseTrigger>(Hidden::Include);
  for (auto* trigger : triggers) {
    trigger->gameData = this;
    trigger->Init();
  }
  SceneLoading::Progress.Fire(70);
  for (auto* follower : Scene::FindAll<BaseCollision>(Hidden::Include)) follower->Init();
  // No Load is called until the triggers and followers found have had their Init, so a Load meets
  // its neighbours initialised. The tasks are then awaited together.
  std::vector<Task<>> loads;
  for (auto* trigger : triggers) loads.push_back(trigger->Load());
  SceneLoading::Progress.Fire(75);
  co_await All(std::move(loads));
  SceneLoading::Progress.Fire(80);
}

void BattleSceneBase::JoinSides(const std::vector<SideRef>& sides) {
  BattleInfo->JoinPlayers(sides);
  std::vector<Handle<MissionTrigger>> missions;
  for (auto* mission : Scene::FindAll<MissionTrigger>(Hidden::Include)) missions.push_back(mission);
  // Missions are handed over by rising event ID, 30, 10, 20 as 10, 20, 30; the stable sort keeps
  // equal IDs in the order in which they were found.
  std::ranges::stable_sort(missions, {}, [](auto& mission) { return mission->eventID.value; });
  BattleInfo->SetMissionTrigger(missions);
  Adventurer().Init(localPlayer.get());
  SceneLoading::Progress.Fire(90);
}

Task<> BattleSceneBase::Settle() {
  co_await EndOfFrame();
  Clock::SetScale(1);
  // The state changes here, but FixedUpdate stays shut until CompleteLoading fires, so the thirty
  // frames below pass without a battle step.
  SetDungeonState(EDUNGEON_STATE::LOADING_COMPLETE);
  co_await Frames(FramesToSettle);
  ZKAsset::ReleaseReference();
  Bundle::ReleaseUnused();
  co_await EndOfFrame();
  if (mapSettingData && mapSettingData->bgm.value) Managers::Sound().Play(mapSettingData->bgm, Define::Sound::Bgm);
  Agent->node().SetActive(true);
  co_await EndOfFrame();
}

void BattleSceneBase::CompleteLoading() {
  OnLoadingComplete.Fire(true);
  SceneLoading::Progress.Fire(100);
}

// The steps of the battle ---------------------------------------------------------------------------

void BattleSceneBase::FixedUpdate() {
  if (!OnLoadingComplete.Last()) return;
  if (mode.needsServer && !Managers::GameServer().IsConnectGameServer()) return;
  if (mode.standsWhileLeaving && Managers::Scene().MoveScene()) return;
  FrameMove(Clock::Delta());
}

bool BattleSceneBase::Paused() const {
  auto& popups = Managers::Popup();
  // pauses is a set of bits. The tutorial and the party lock can stop the battle by themselves;
  // the popup bits count only while a popup shows.
  auto stopsFor = [&](unsigned pause) { return mode.pauses & pause; };
  if (stopsFor(BattleMode::Tutorial) && Managers::TutorialPlays()) return true;
  if (stopsFor(BattleMode::PartyLock) && isLockChangeParty) return true;
  if (!popups.IsShowPopup()) return false;
  return stopsFor(BattleMode::AnyPopup) || (stopsFor(BattleMode::StopPopup) && popups.IsGameStopPopup()) ||
         (stopsFor(BattleMode::MustStopPopup) && popups.IsGameMustStopPopup());
}

void BattleSceneBase::FrameMove(float delta) {
  if (Paused()) return;
  // Paused steps don't count. From 0.05 with steps of 0.02 s the lock falls to 0.03, 0.01 and
  // -0.01, so the third step is the first to go on.
  ClearLock = ClearLock - delta;
  if (ClearLock > 0) return;
  switch (dungeonState_.Get()) {
    // One state per step: the first turns to ENTRY, the second to BATTLE, and the third moves the
    // fight.
    case EDUNGEON_STATE::LOADING_COMPLETE: return SetDungeonState(EDUNGEON_STATE::ENTRY);
    case EDUNGEON_STATE::ENTRY: return SetDungeonState(EDUNGEON_STATE::BATTLE);
    case EDUNGEON_STATE::BATTLE:
      blockPartyRefresh -= delta;
      // The direction is passed on before the rules move, so input counts in the same step. The
      // end is checked after the move, and ShowResult follows in a later step.
      BattleInfo->SetMoveDirection(Agent->MoveDirection);
      OnFrameMove.Fire(delta);
      BattleInfo->FrameMove(delta);
      if (mode.endsWithResult && BattleInfo->IsBattleEnd()) SetDungeonState(EDUNGEON_STATE::RESULT);
      return;
    case EDUNGEON_STATE::EVENT:
      // Without a director nothing here would move the event on, so the battle resumes.
      if (auto* director = GetDirector()) director->FrameMove(delta);
      else SetDungeonState(EDUNGEON_STATE::BATTLE);
      return;
    case EDUNGEON_STATE::RESULT: return ShowResult();
    default: return;
  }
}

bool BattleSceneBase::Failed() const {
  if (mode.failsWhenDead && BattleInfo->IsRealPlayerTeamDie()) return true;
  // Being late needs rules that keep a wave time; others give null here and can't fail this way.
  // Anything below 1 left counts as too late.
  auto* waves = mode.failsWhenLate ? dynamic_cast<const IWaveTime*>(BattleInfo.get()) : nullptr;
  return waves && waves->GetRemainWaveTime() < 1;
}

// The map's last cutscene comes before a victory; the director calls Result when it has ended.
void BattleSceneBase::ShowResult() {
  if (Failed()) return Finish(false);
  auto* director = mapSettingData && mapSettingData->endSequenece.value ? GetDirector() : nullptr;
  if (!director) return Result();
  // Each unpaused step in RESULT comes here, and the exchange lets the cutscene begin just once.
  if (!std::exchange(showEndSequence_, true)) director->PlayScenario(mapSettingData->endSequenece);
}

// The end -------------------------------------------------------------------------------------------

void BattleSceneBase::Finish(bool won) { if (!std::exchange(ends_, true)) Run(Conclude(won)); }

Task<> BattleSceneBase::Conclude(bool won) {
  heldUntil_ = Clock::Real() + PatienceAtEnd;
  auto ended = GetDungeonState();          // a last cutscene has its own
  try {
    co_await End(won);
  } catch (...) {
    // A failing End is logged and goes no further, so the player still gets home.
    LogFailure("the end of the battle", std::current_exception());
  }
  heldUntil_ = 0;
  if (co_await IsLeft(ended)) Managers::Scene().ReturnAfkScene();
  // While the state is the same, ends_ must stay true, or a later step in RESULT could conclude
  // the fight again.
  ends_ = GetDungeonState() == ended;      // else the next one has begun here
}

// Whether nothing follows any more: no popup, no menu, and no answer that may begin the next fight.
Task<bool> BattleSceneBase::IsLeft(EDUNGEON_STATE ended) {
  constexpr float Rest = 1;                // popups follow one another
  for (float quiet = 0; quiet < Rest; co_await NextFrame()) {
    if (GetDungeonState() != ended || Managers::Scene().MoveScene()) co_return false;  // it has begun
    bool goesOn = ShowsPopup() || menuVisible_.Get() || chatVisible_.Get() || Managers::GameServer().IsAwaited();
    // Whatever goes on sets the count back: after 0.6 s of quiet a new popup means waiting a full
    // second again.
    quiet = goesOn ? 0 : quiet + Clock::RealDelta();
  }
  co_return true;
}

Task<> BattleSceneBase::GoHomeOnceAlone() {
  if (co_await IsLeft(GetDungeonState())) Managers::Scene().ReturnAfkScene();
}

bool BattleSceneBase::GoesOn() const {
  return OnLoadingComplete.Last() && !HasEnded() && !Managers::TutorialPlays();
}
bool BattleSceneBase::LeaveEnded() {
  if (!HasEnded()) return false;
  // The player is held until the mode has been told of the end, and then while it reports, but no
  // longer than heldUntil_. The method returns true even when it holds, so the press counts as
  // used and GoBack doesn't ask about quitting.
  bool reports = !ends_ || Clock::Real() < heldUntil_;
  if (!reports && !ShowsPopup()) Managers::Scene().ReturnAfkScene();
  return true;
}

void BattleSceneBase::GoHomeRefused(Errors why) {
  bool closed = why == Errors::E_WorldBossTrade_WorldBossLock || why == Errors::E_EndGuildDungeon_NoneGuild;
  if (auto& lobby = mode.lobby; lobby && !closed)
    Managers::Popup().ReservationPopup(lobby->popup, PopupArg::empty(), true, lobby->menu);
  Managers::Scene().ReturnAfkScene();
}

void BattleSceneBase::SetDungeonState(EDUNGEON_STATE state) {
  // BATTLE and EVENT need BattleInfo, so the rules must have been made; the camera may be missing.
  // The switching comes before Set, so observers of the state find it done.
  if (state == EDUNGEON_STATE::BATTLE) {
    if (CameraExntension) CameraExntension->ClearTarget();
    BattleInfo->node().SetActive(true);
  }
  if (state == EDUNGEON_STATE::EVENT) {
    BattleInfo->node().SetActive(false);
    Managers::Pool().ClearParticlePool();
    auto& effects = BattleInfo->notices.GetParticleParentObject();
    for (std::size_t i = 0; i < effects.ChildCount(); ++i) effects.ChildAt(i).Destroy();
  }
  dungeonState_.Set(state);
}

bool BattleSceneBase::IsDungeonEndCondition() {
  return mode.endsWithMissions && !BattleInfo->currentMissionCollision && !BattleInfo->lockSave;
}
Vec3 BattleSceneBase::BlockPosition() const { return BattleInfo ? BattleInfo->blockPosition : Nowhere; }
Vec2 BattleSceneBase::BlockSize() const { return BattleInfo ? BattleInfo->blockSize : Vec2{Infinity, Infinity}; }

// The party changes ---------------------------------------------------------------------------------

void BattleSceneBase::RefreshParty() {
  bool always = mode.party == PartyRefresh::Always;
  // Always passes over a running change and the blocked seconds; other kinds give way to both.
  if (mode.party == PartyRefresh::Never || !localPlayer || (!always && (isPartyChaing || blockPartyRefresh > 0)))
    return;
  if (always || ZKUserInfo::Passed(GameScene::Prologue))
    if (auto saved = ZKUserInfo::GetPartyInfo(partyInfo->PartyID)) partyInfo = saved;
  localPlayer->Reset(ZKUserInfo::GetZubEquipSkillsPartyType(partyInfo->PartyID), ZKUserInfo::my.SkillDatas);
  localPlayer->petEquipJewelData = ZKUserInfo::GetPetEquipData(partyInfo->PetID);
  localPlayer->SetPetSetBoost();
  if (mode.refreshesRegionBuffs) localPlayer->regionPartyBuffList = ZKUserInfo::GetRegionPartyBuff(partyInfo->PartyID);
  // Under Always a change may still be running: the side has its new skills and pet data by now,
  // but a second rebuild mustn't start beside the first.
  if (isPartyChaing) return;
  Run(ChangeAsyncParty());
}

void BattleSceneBase::FollowParty(std::function<void()> changed) {
  // PartyInFight is asked when the answer arrives, so a party chosen after subscribing is the one
  // compared.
  auto check = [this, changed = std::move(changed)](Defines::PartyType party) {
    if (party == PartyInFight()) changed();
  };
  auto& events = Managers::Server().Events();
  events.OnSetPartyAck.Subscribe(this, [check](const Ref<Party>& saved) { check(saved->PartyID); });
  events.OnZubEquipSkillAck.Subscribe(this, check);
}

Task<> BattleSceneBase::ChangeAsyncParty() {
  GameScene::Busy busy(isPartyChaing);
  // The exchange stands first, so forceChange is used up under Always too. An unforced refresh
  // with an unchanged party ends below and leaves the units and their levels alone.
  bool forced = std::exchange(forceChange, false) || mode.party == PartyRefresh::Always;
  if (!forced && GameScene::IsParty(*localPlayer, *partyInfo)) co_return;
  co_await GameScene::ChangePartyInPlace(localPlayer, partyInfo, mode.party == PartyRefresh::WhenChanged);
  SetLevels();
}
