/*
 * Runs the main menu: its tabs, the buttons of the features, the list of stories, the back key and
 * the summary of the training. The tab lives in `state`; toggles, popups, tutorials and the back
 * key set it, and Apply, which watches it, brings the rest of the menu in line. The stories and
 * the buttons open and close on their own but look at `state` to decide what may be seen beside
 * them. Start subscribes to everything, and the training's part stays idle until the scene has
 * loaded.
 */
#include "scenes/hub/main_menu.hpp"

#include "core/game_server_events.hpp"
#include "core/option.hpp"
#include "core/screen_covers.hpp"
#include "core/sound_manager.hpp"
#include "model/popups/common.hpp"
#include "model/popups/units.hpp"
#include "model/rules/numbers.hpp"
#include "state/content_open.hpp"
#include "state/dungeons/idle_training.hpp"
#include "state/events/boosting.hpp"
#include "state/local_data.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_stack.hpp"

using Define::EPOPUP_TYPE;
using Defines::ContentsType;
using ZKUserInfo::Learnt, ZKUserInfo::Passed;

void IngameMainMenuUI::Start() {
  bool newcomer = !Learnt(ZKUserInfo::WayToStory) || !Learnt(ZKUserInfo::OwnScreen);
  if (newcomer) state.SetSilently(EMainMenu::AFK);           // he watches the fight until he is shown his own screen
  profileUI->viewmodeBtnList.assign(viewmodeBtnList.begin(), viewmodeBtnList.end());
  FollowPopups();
  state.Watch(this, [this](EMainMenu tab) { Apply(tab); });
  SetMainMenuState.Subscribe(this, [this](EMainMenu tab) {
    Managers::Get<PopupStack>().CloseAllPopupBox();          // it was asked for in one that covers it
    state.Set(tab);
  });
  FollowTraining();
  FollowButtons();
  FollowTutorials();
  BackKey::Subscribe(this, [this] { return PressBack(); }, -1);  // after the menus that lie over it
}

void IngameMainMenuUI::FollowButtons() {
  // Switching on counts, and switching off is ignored, since a toggle also goes off when another
  // tab is chosen. Apply switches the toggle on itself, which comes back here with the tab that is
  // already set.
  for (auto tab : {EMainMenu::MAIN, EMainMenu::AFK, EMainMenu::CHANLLENGE, EMainMenu::REVOLUTIONROAD})
    ToggleOf(tab).isOn.Changed().Subscribe(this, [=, this](bool on) { if (on) state.Set(tab); });
  mainMenuOpenBtn->clicked.SubscribeFirst(0.3, this, [this] { MainBtnOpen(); });
  mainMenuCloseBtn->clicked.SubscribeFirst(0.3, this, [this] { MainBtnClose(); });
  revolutionBtn->clicked.SubscribeFirst(1, this, [this] { ChooseRevolution(); });
  revolutionBackBtn->clicked.SubscribeFirst(0.5, this, [this] { state.Set(EMainMenu::MAIN); });
  scenarioBtn->clicked.SubscribeFirst(0.5, this, [this] { ShowStories(!storySelecUI->ActiveSelf()); });
  buffBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(ShowCollection()); });
}

void IngameMainMenuUI::FollowTutorials() {
  // Before the first summon is learnt, the menu starts closed. The events below matter until the
  // way to the story is cleared, so later players don't subscribe to them.
  if (!Learnt(ZKUserInfo::FirstSummon)) MainBtnClose();
  if (ZKUserInfo::CheckClearTutorial(ZKUserInfo::WayToStory)) return;
  Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(this, [this](const TutorialEvent& event) {
    using enum TutorialEventType;
    if (event.tutorialEventType == MainMenuUIOpen) MainBtnOpen();
    if (event.tutorialEventType == TutorialMainMenuUIClose) MainBtnClose();
    if (event.tutorialEventType == TutorailMainAFKTrainingTab) state.Set(EMainMenu::AFK);
  });
}

void IngameMainMenuUI::InitAfkTrainingBattleUI(AFKTrainingBattleUI& panel) {
  // The panel may arrive after a tab was chosen, and its view may be hidden. It is therefore
  // searched for among hidden nodes too, and the current mode is applied to the list once more.
  if (auto* view = panel.node().GetInChildren<UIOpenAni>(Hidden::Include)) profileUI->viewmodeOffList.push_back(view);
  profileUI->SetViewModeOffList(state != EMainMenu::MAIN);
}

// Tabs ----------------------------------------------------------------------------------------------------

Toggle& IngameMainMenuUI::ToggleOf(EMainMenu tab) const {
  return *(tab == EMainMenu::AFK          ? afkToggle
           : tab == EMainMenu::CHANLLENGE ? challengeToggle
           : tab == EMainMenu::MAIN       ? mainToggle
                                          : revolutionSelect);
}

void IngameMainMenuUI::Apply(EMainMenu tab) {
  bool main = tab == EMainMenu::MAIN, revolution = tab == EMainMenu::REVOLUTIONROAD;
  revolutionBack->SetActive(revolution);
  mainMenuBtnObj->SetActive(!revolution);
  for (auto& part : revolutionHideObj) if (part) part->SetActive(!revolution);
  // Does more than close the list: it also sets the challenge objects and the buff's button for
  // the new tab. It reads `state` for that, so `state` must hold the new tab by now.
  ShowStories(false);
  isMainTab = main;
  profileUI->SetProfileOnOff(main);
  profileUI->SetViewModeOffList(!main);
  Managers::Sound().SetMainOtherBgmMute(tab != EMainMenu::AFK);  // the fight is heard where it is watched
  ToggleOf(tab).isOn = true;
  if (main) Managers::Option().UnloadUnusedAssets();
  if (revolution) {
    ZKUserInfo::my.userEnterToRevolution = true;
    if (revolutionObj) revolutionObj->Init(-1);
  }
  // Coming to any tab but the revolution opens the buttons, even if the player had closed them.
  ShowButtons(!revolution);
  SetWeeklyBuffNotice();
  Run(LockToggles());
}
// Holds the three toggles still for toggleDelay after a tab change. Apply starts it without
// waiting, so the tab itself is there at once.
Task<> IngameMainMenuUI::LockToggles() {
  auto set = [this](bool can) {
    for (auto* toggle : {&mainToggle, &afkToggle, &challengeToggle}) (*toggle)->interactable = can;
  };
  set(false);
  co_await Seconds(toggleDelay);
  set(true);
}

void IngameMainMenuUI::ChooseRevolution() {
  auto choice = New<PBSelectRevolutionRoad>();
  // The popup may outlive this menu, so the action keeps a handle and checks it before it sets the
  // tab.
  choice->zubRevolutionSelectAction = [self = Handle(this)] {
    ZKUserInfo::OnEnterToNewContent.Fire(Defines::ContentsOpenType::Revolution);
    if (self) self->state.Set(EMainMenu::REVOLUTIONROAD);
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupSelectRevolutionRoad, choice);
}

// The buttons of the features -----------------------------------------------------------------------------

void IngameMainMenuUI::ShowButtons(bool shown) {
  mainBtnOBJ->SetActive(shown);
  mainMenuOpenBtn->node().SetActive(!shown);
  mainMenuCloseBtn->node().SetActive(shown);
}
void IngameMainMenuUI::MainBtnOpen() {
  Managers::Server().Send(CheckRewardReq());
  ShowButtons(true);
}
void IngameMainMenuUI::MainBtnClose() {
  ShowButtons(false);
  ShowStories(false);
}
void IngameMainMenuUI::ShowStories(bool shown) {             // they take the place of the buff's button
  storySelecUI->SetActive(shown);
  // Three things share this place. With the stories open, the challenge and the buff's button are
  // hidden; with them closed, the challenge shows on its own tab, and the buff's button on every
  // tab but the revolution.
  bool challenge = !shown && state == EMainMenu::CHANLLENGE;  // it would cover them
  challengeObj->SetActive(challenge);
  challengeBack->SetActive(challenge);
  buffBtn->node().SetActive(!shown && state != EMainMenu::REVOLUTIONROAD);
}

Task<> IngameMainMenuUI::ShowCollection() {
  // Lives until the coroutine ends and so covers the wait for the answer. If the answer is an
  // error, nothing opens.
  InputBlock still;
  if (co_await asked_.Send(TicketTimeCheckReq()) == Errors::S_OK)
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitCollection);
}

// Popups and the back key ---------------------------------------------------------------------------------

void IngameMainMenuUI::FollowPopups() {
  auto& popups = Managers::Get<PopupStack>();
  auto follow = [this, &popups] {
    bool covered = popups.CheckExistFullPopup();
    // Switches off the drawing and not the node, so the menu is still there to follow the popups
    // and show itself again.
    node().Get<Canvas>()->SetEnabled(!covered);
    if (covered && storySelecUI->ActiveSelf()) ShowStories(false);
    // While a full popup covers the menu this passes false whatever the tab. Once it is gone, the
    // value is the one that Apply gives for the tab.
    Managers::Sound().SetMainOtherBgmMute(!covered && state != EMainMenu::AFK);
  };
  popups.OnClosePopupSubject.Subscribe(this, [follow](bool) { follow(); });
  popups.OnshowPopupSubject.Subscribe(this, follow);
  popups.OncloseFullPopupSubject.Subscribe(this, [this] {
    for (auto& part : entryAniList)
      if (part) part->StartPlay();
  });
}

// Takes one step back for each press: first the stories close, then the menu goes to the main tab,
// and from there it asks whether to leave. It returns false where the key isn't for this menu, as
// while loading or when a popup or tutorial holds the player.
bool IngameMainMenuUI::PressBack() {
  auto& popups = Managers::Get<PopupStack>();
  if (!CurrentScene<IGameData>()->OnLoadingComplete.Last()) return false;  // the loading image covers it
  if (popups.HoldsPlayer() || popups.IsWaitPopup() || Managers::TutorialPlays() || popups.IsOpenPopupTutorialContents())
    return false;
  if (storySelecUI->ActiveSelf()) {
    ShowStories(false);
  } else if (state != EMainMenu::MAIN) {
    // Until the guide missions are learnt the press is used up without changing the tab.
    if (Learnt(ZKUserInfo::GuideMissions)) state.Set(EMainMenu::MAIN);
  } else {
    constexpr int LeaveGame = 26254, AskLeaveGame = 26253;
    auto ask = New<PBYesNo>();
    ask->strName = LeaveGame;
    ask->strDesc = Managers::String().GetString(AskLeaveGame);
    ask->subjectYes = [] { Loop::Quit(); };
    popups.ShowPopupBox(EPOPUP_TYPE::PopupYesNo, ask);
  }
  return true;
}

// The training --------------------------------------------------------------------------------------------

void IngameMainMenuUI::FollowTraining() {
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] {  // when the rules have it, too
    UpdateAFKTrainingInfo();
    SetWeeklyBuffNotice();
  });
  AFKTrainingBattleInfo::OnRestartPlay.Subscribe(this, [this](Define::AFK_COVER_TYPE why) {
    if (why == Define::AFK_COVER_TYPE::BOSS) UpdateAFKTrainingInfo();
  });
  Managers::Server().Events().OnStartAFKTraningAckAfterEndEffect.Subscribe(this, [this](auto&) {
    if (Passed(ZKUserInfo::FloorBoss) && state != EMainMenu::REVOLUTIONROAD) ShowButtons(true);
  });
  CurrentScene<IGameData>()->OnLoadingComplete.Subscribe(this, [this](bool) {
    // Null if the battle of this scene is no training; UpdateAFKTrainingInfo then returns at once
    // and leaves the texts alone.
    training_ = dynamic_cast<AFKTrainingBattleInfo*>(CurrentScene<IGameData>()->BattleInfo.get());
    UpdateAFKTrainingInfo();
  });
}

void IngameMainMenuUI::UpdateAFKTrainingInfo() {
  auto& data = ZKUserInfo::GetAFKData().data;
  if (!training_ || !data) return;
  // Ticks times the length of a tick, divided by 60. With 120 ticks of 60 this gives 120, and if
  // TotalTick is 480 the share is 25 percent. A total of 0 gives a share of 0 instead of a
  // division by zero.
  auto minutes =
      data->rewardCheckTick * DataManager::GetConstValue(Defines::ConstDefType::AFKTraningRewardTickTime) / 60;
  auto most = AFKTrainingBattleUI::TotalTick();
  double share =
      most ? Extension::DecimalRound(double(minutes) / double(most) * 100, Define::DECIMALROUND::Round, 1) : 0;
  rewardPercentText->SetText(share);
  // Compares the rounded share, the same value that the text gets, so the dot and the text reach
  // 100 together.
  mainMenuRedDot->SetActive(share == 100);
  floorText->SetText(training_->Floor());
  bossObj->SetActive(training_->IsLastStage());
  bossAutoObj->SetActive(LocalData::Get(LocalData::KeyType::AfkBossDirect));
}

void IngameMainMenuUI::SetWeeklyBuffNotice() {
  using ZKUserInfo::HasWeeklyBuff;
  ricePotHardWeeklyBuffObj->SetActive(HasWeeklyBuff(ContentsType::TowerOfChallenge));
  // One mark stands for two contents and goes out when neither has its buff.
  regionOrTrialWeeklyBuffObj->SetActive(HasWeeklyBuff(ContentsType::RegionFloor) ||
                                        HasWeeklyBuff(ContentsType::TowerOfTrials));
}

static const Registered<IngameMainMenuUI> registered("IngameMainMenuUI");
