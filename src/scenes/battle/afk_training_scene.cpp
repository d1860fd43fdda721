/*
 * Builds the training field and handles the player's arrival there. Start() launches the loading
 * task and subscribes to party changes at once, so those handlers may run before a party or rules
 * exist. Loading() first gets the server's consent, then loads camera and display, builds both
 * sides and hands them to the rules, which begin to fight by themselves. Tutorials and waiting
 * popups follow at the end. Later changes of the party are noted in forceChange and take effect
 * through a restart of the fight.
 */
#include "scenes/battle/afk_training_scene.hpp"

#include "battle/hud.hpp"
#include "core/chat_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/main_menu.hpp"
#include "core/resource_manager.hpp"
#include "core/scene/failure_panel.hpp"
#include "core/scene_loading.hpp"
#include "core/sound_manager.hpp"
#include "core/tutorial.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/battle/spawning.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/deep_links.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/equipment/inventory.hpp"
#include "state/events/ancient_event.hpp"
#include "state/events/attendance_10day.hpp"
#include "state/events/popup_events.hpp"
#include "state/local_data.hpp"
#include "state/party/parties.hpp"
#include "state/shop/shop.hpp"
#include "state/story/story.hpp"
#include "state/story/tutorials.hpp"
#include "state/user_info.hpp"

using Define::EPOPUP_TYPE;

AFKTrainingSceneInit::AFKTrainingSceneInit() : BattleSceneBase(Modes::training) {}

void AFKTrainingSceneInit::Start() {
  partyInfo = ZKUserInfo::GetPartyInfo(Defines::PartyType::AFKTraning);
  Run(Enter(Loading()));
  FollowPartyChanges();
  Managers::GameServer().OnReConnectComplete.Subscribe(this, [this](bool) {
    // A connection lost early makes Loading() give up with the scene half built, so the scene is
    // loaded afresh once the connection is back. After a finished loading nothing needs to be done
    // here.
    if (!OnLoadingComplete.Last()) Managers::Scene().ReturnAfkScene();
  });
}
void AFKTrainingSceneInit::OnDestroy() {
  isMainTab = false;
  Managers::Sound().SetMainOtherBgmMute(false);
}

// Loading -------------------------------------------------------------------------------------------

Task<> AFKTrainingSceneInit::Loading() {
  if (!co_await EnterTraining()) co_return;
  Managers::Server().Send(CheckRewardReq());
  SceneLoading::Progress.Fire(10);
  co_await LoadCamera();
  co_await LoadDisplay();
  co_await LoadShared();
  co_await BuildBattle();
  co_await Settle();
  CameraExntension->SetBattleZone(2);
  // start_ is found by BuildBattle(), so this can't come earlier.
  Adventurer().SetBattleZone(&start_->node());
  OfferTutorials();
  ZKUserInfo::ReqAncientPassMission();
  CompleteLoading();
  // It waits for popups and for the chat, so it runs as a task of its own and doesn't hold up the
  // end of the loading.
  Run(CheckReservationAction());
}

// Tells the server where the player trains. False when the scene is loaded again, or the player leaves.
Task<bool> AFKTrainingSceneInit::EnterTraining() {
  auto& server = Managers::Server();
  do {
    auto& training = *ZKUserInfo::GetAFKData().data;
    // The save point is reported, not the current stage: a player at stage 7 with save point 5
    // arrives at 5. Each retry reads the record again.
    if (co_await AFKTrainingBattleInfo::Report(training.floor, training.savePoint) == Errors::S_OK) co_return true;
    // Without a connection a retry is pointless. The reconnect handler in Start() takes over.
    if (!server.IsConnected()) co_return false;
  } while (co_await FailurePanel::AskRetry(FailurePanel::What::Training));
  co_return false;
}

// The display over the fight, and the menu over that. The scene may have brought them.
Task<> AFKTrainingSceneInit::LoadDisplay() {
  auto place = [this](const char* part) {
    return Managers::Resource().Instantiate("sceneparts/mainscene", part, safeArea.get());
  };
  if (!mainMenuUI)
    if (auto made = co_await place("IngameMainMenuUI")) {
      made->SetAsFirstSibling();
      mainMenuUI.Set(made->Get<IngameMainMenuUI>());
    }
  // A display that is merely hidden counts as present, so no second one is made. A new one becomes
  // the first sibling after the menu did, which puts it beneath the menu.
  if (!safeArea->GetInChildren<IGameUI>(Hidden::Include))
    if (auto made = co_await place("GameUI")) made->SetAsFirstSibling();
  auto* panel = safeArea->GetInChildren<AFKTrainingBattleUI>(Hidden::Include);
  if (panel && mainMenuUI) mainMenuUI->InitAfkTrainingBattleUI(*panel);
}

Task<> AFKTrainingSceneInit::BuildBattle() {
  auto& rules = MakeRules<AFKTrainingBattleInfo>("IdleBattleInfo");
  start_ = Scene::FindFirst<IdleBattleTrigger>();
  co_await LoadUnitParts();
  co_await LoadTriggers();
  localPlayer = co_await GameScene::BuildPlayerSide(this, partyInfo, Beside(start_->node(), mode.ownX), true);
  localPlayer->autoData.isAutoMoveAndUltimateSkill = true;
  auto& monsters = GameScene::BuildMonsterSide(this, Beside(start_->node(), mode.enemyX));
  auto& training = *ZKUserInfo::GetAFKData().data;
  // Init() starts the first wave at once, so both sides must be built by now.
  rules.Init(*localPlayer, monsters, training.floor, training.currentPoint, training.savePoint, this);
  rules.IsCheckDungeonClearCondition = false;
  JoinSides({localPlayer, &monsters});
}

void AFKTrainingSceneInit::OfferTutorials() {
  // A tutorial that isn't linked counts as read.
  auto unread = [](auto& tutorial) { return tutorial && !ZKUserInfo::CheckTutorialClearList(tutorial->tutorialID); };
  // At most one of these two starts on an arrival. If both are unread and due, the weapon's goes
  // first and the story's is left for a later arrival.
  if (unread(ignitionWeaponOnOffTutorial) &&
      ZKUserInfo::IsCheckEquipedItemAndRarity(Defines::ItemEquipType::IgnitionWeapon, Defines::ItemRarity::Legend))
    ignitionWeaponOnOffTutorial->StartTutorial();
  else if (unread(storyHardOpenTutorial) && ZKUserInfo::IsStoryHardOpen()) storyHardOpenTutorial->StartTutorial();
  if (!mainMenuUI) return;
  // unread is captured by copy, because the toggle calls this after the function has returned.
  mainMenuUI->mainToggle->isOn.Changed().Subscribe(this, [=, this](bool on) {
    if (on && unread(mainTabTutorial)) mainTabTutorial->StartTutorial();
  });
  Managers::Tutorial().OnDispatchTutorial.Subscribe(this, [](const TutorialEvent& event) {
    if (event.tutorialEventType != TutorialEventType::TutorialMainSave) return;
    ZKUserInfo::my.shopData->CheckAndSendLevelStarterPackage();
    ZKUserInfo::my.shopData->CheckAndSendFirstPurchaseEvent();
  });
}

// What waits for the player's arrival: movies, attendance, banners, and popups that other screens reserved.
Task<> AFKTrainingSceneInit::CheckReservationAction() {
  auto& popups = Managers::Popup();
  auto& tutorials = Managers::Tutorial();
  // A tutorial takes precedence over everything else here, and the reserved popups are dropped so
  // that they don't cover it.
  if (tutorials.CheckOpenAutoTutorial()) {
    popups.ReservationPopupClear();
    co_return tutorials.Init();
  }
  if (Managers::TutorialPlays()) co_return popups.ReservationPopupClear();
  co_await ZKUserInfo::OpenLastestAncientMovie(false);
  auto shop = ZKUserInfo::my.shopData;
  // True once a first arrival has been dealt with, as it is set further down. Later arrivals skip
  // attendance, news and deep links.
  if (ZKUserInfo::my.FirstMain) {
    popups.ShowReservationPopup();
    co_return shop->CheckAndSendLimitPackageThatUserDidntReceive(false);
  }

  auto& attendance = ZKUserInfo::my.BaseAttendanceData;
  // With conDay 5 and conRewardDay 4 a reward is due; with both at 5 it isn't.
  bool due = attendance && attendance->conDay > attendance->conRewardDay;
  bool unseen = ZKUserInfo::my.AttendanceData &&
                LocalData::Get(LocalData::KeyType::AttendanceToday) < int(ZKUserInfo::my.AttendanceData->seasonCount);
  // Asked in any case, not only when attendance is due, since a link that was followed also
  // suppresses the news.
  bool linked = Managers::DeepLink().TriggerDeeplink(Define::Scene::AFKTrainingScene);  // the player came for something
  if (!linked && (due || unseen)) {
    co_await ZKUserInfo::ShowPopupAttendance_10day(nullptr);
    if (due) Run(shop->GetMembershipRewardsPopup());         // the scene's end is its end, too
  } else if (!linked) {
    ZKUserInfo::ShowNews();
  }
  // Set only after the wait for the attendance popup, so an arrival that is cut short there is
  // treated as the first one again.
  ZKUserInfo::my.FirstMain = true;
  popups.ShowReservationPopup();
  co_await Until([] { return Managers::Chat().IsConectedChatServer(); });
  Managers::Server().Send(GetWorldRankerWinnerReq());
  shop->CheckAndSendLimitPackageThatUserDidntReceive(true);
}

// The party changes ---------------------------------------------------------------------------------

void AFKTrainingSceneInit::FollowPartyChanges() {
  auto& my = ZKUserInfo::my;
  my.OnUserLevelUp.Subscribe(this, [this](int, int) {
    // The party may not have been built yet, as the subscription is older than the loading.
    if (localPlayer) localPlayer->LevelUp(ZKUserInfo::my.gameProgressInfo->unitLevelExp);
  });
  // The change is only noted. The fight restarts when SetLockChangeParty(true) is called.
  FollowParty([this] { forceChange = true; });
  Managers::Server().Events().OnSelectUnitRegionTypeAck.Subscribe(this, [this](int unitID) {
    if (unitID <= 0 || ExtendedHelper::GetPartyUnitIndex(*partyInfo, unitID) < 0) return;
    forceChange = true;
    // No closing editor is awaited here, so the restart is asked for directly, and only for a unit
    // of this party.
    SetLockChangeParty(true);
  });
  my.OnChangePetJewel.Subscribe(this, [this](int petID) { if (petID == partyInfo->PetID) forceChange = true; });
}

// Before the rules exist there is no boss, so a change is allowed.
bool AFKTrainingSceneInit::IsChangeParty() { return !Rules() || !Rules()->IsBossStage(); }

// Opening the editor forgets earlier changes, so closing it restarts the fight only if something
// changed in between. The restart goes by way of the server's answer to Reload(), which refreshes
// the party. While the boss popup is open, no restart is made.
void AFKTrainingSceneInit::SetLockChangeParty(bool closed) {
  if (!closed) forceChange = false;
  else if (forceChange && Rules() && !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupAFKBossInfo))
    Rules()->Restart(Define::AFK_COVER_TYPE::NEXTSTAGE);
}

static const Registered<AFKTrainingSceneInit> registered("AFKTrainingSceneInit");
