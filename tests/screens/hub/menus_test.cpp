// The field's menus: what leads where, what is locked, and what the back key does.
#include "../../scenes/training_field.hpp"
#include "core/missions.hpp"
#include "engine/ui/input.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/change_set.hpp"
#include "state/guild/guild.hpp"
#include "state/house/agit.hpp"
#include "state/story/lessons.hpp"
#include "state/story/tutorials.hpp"
#include "state/units/levels.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/bubble.hpp"

using Define::EPOPUP_TYPE;

namespace {

// Runs the field's menus against a simulated server, in frames that the test itself advances. A
// case enters the field, presses buttons or changes data, lets frames pass and then looks at
// popups, locks, dots and labels. The player exists twice: ZKUserInfo holds what the client knows,
// world.server.players what the server knows. Cases about a lost answer change only the server's
// copy and cut the line, so the client must catch up when it is back. Changes made straight in
// ZKUserInfo are mostly followed by an event fired by hand. Enter has to run before anything is
// looked for in the scene.
struct Menus : InTraining {
  // Names of the requests the server reports. Being a set, it tells that something was asked, not
  // how often. The subscription begins after the field is entered, so requests from before that
  // are absent.
  std::set<std::string> asked;

  void Enter() {
    InTraining::Enter();
    world.server.game.asked.Subscribe([this](const std::string& name, const Record&) { asked.insert(name); });
    auto read = New<CheckTutorialData>();
    read->tutorialID = ZKUserInfo::OwnScreen;        // explained already
    ZKUserInfo::my.popupTutorialClearList.push_back(read);
    Managers::Popup().ClearPopupBox();
  }
  // Looks at hidden buttons too, so entries of closed menus are found; being found says nothing
  // about being seen. The first match wins. It is null when no button has the name, and callers
  // dereference the result at once, so the name must exist in the scene.
  static MenuButton* Find(const char* name) {
    for (auto* button : Scene::FindAll<MenuButton>(Hidden::Include)) if (button->node().name == name) return button;
    return nullptr;
  }
  // Clears the popups first, so that one left from an earlier press can't pass for the answer to
  // this one. The wait is 70 x 0.05 = 3.5 seconds, just over the three during which a press is
  // ignored. Callers therefore lose whatever window they had open.
  static bool Opens(const char* name, EPOPUP_TYPE popup) {
    Managers::Popup().ClearPopupBox();
    Loop::Frames(70, 0.05);                          // a second press within three seconds doesn't count
    Find(name)->button->Click();
    return Happens([=] { return Managers::Popup().IsPopupActive(popup); });
  }
  IngameMainMenuUI& Menu() { return *scene->mainMenuUI; }
  // Sets the experience at which the level begins, on both sides, so that a later sign-in doesn't
  // bring the old level back. The level before is read first, because the new experience is what
  // changes it. The level-up event is fired by hand, as writing the field announces nothing. The
  // level needs a row in the table.
  void Grow(int level) {
    auto row = Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, level);
    int before = ZKUserInfo::GetUserLevel();
    ZKUserInfo::my.gameProgressInfo->unitLevelExp = row->unitExp;
    world.server.players.Find(ZKUserInfo::GetAccountID())->data->gameProgressInfo->unitLevelExp = row->unitExp;
    ZKUserInfo::my.OnUserLevelUp.Fire(before, level);
    Change();
  }
  // The two frames give listeners that put their work off to a later frame time to finish before
  // the caller checks.
  static void Change() {                             // as a change set does
    ZKUserInfo::my.OnChangeResult.Fire();
    Loop::Frames(2, 0.05);
  }
};

}  // namespace

TEST_F(Menus, ButtonsAskTheServerAndOpenWhatTheyPromise) {
  Enter();
  EXPECT_TRUE(Opens("IngamePostBtn", EPOPUP_TYPE::PopupPost));
  EXPECT_TRUE(asked.count("PostListReq"));
  EXPECT_TRUE(Opens("IngameShopBtn", EPOPUP_TYPE::PopupShop));
  EXPECT_TRUE(Opens("IngameGachaBtn", EPOPUP_TYPE::PopupGacha));
  EXPECT_TRUE(Opens("IngameSummonMissionBtn", EPOPUP_TYPE::PopupEvent));

  Managers::Popup().ClearPopupBox();
  Loop::Frames(2, 0.05);
  // Find knows only nodes with a MenuButton, so this one is looked up among the plain buttons.
  for (auto* button : Scene::FindAll<Button>()) if (button->node().name == "UserInfoBtn") button->Click();
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupUserinfo); }));

  auto& visible = Managers::Get<PopupStack>().systemMenuVisible;
  visible.Force(true);
  Loop::Frames(20, 0.05);
  EXPECT_TRUE(Opens("friendBtn", EPOPUP_TYPE::PopupFriends));
  EXPECT_TRUE(Opens("unitBtn", EPOPUP_TYPE::PopupUnitInfo));
  // The refusal stays in force until it is cleared. The press after that shows that a failed
  // request doesn't leave the button waiting for an answer for good.
  world.server.game.refuse["GetFriendInfoReq"] = Errors::E_Client_Unknown;
  EXPECT_TRUE(Opens("friendBtn", EPOPUP_TYPE::PopupConfirm));     // the refusal
  EXPECT_FALSE(Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupFriends));
  world.server.game.refuse.clear();
  EXPECT_TRUE(Opens("friendBtn", EPOPUP_TYPE::PopupFriends));     // and the button lives
}

TEST_F(Menus, ALetterThatTheServerBringsByItselfMarksTheMailbox) {
  Enter();
  auto& mail = *Find("IngamePostBtn");
  // The player starts with a letter, so the dot must be put out first; otherwise the last check
  // would hold without any news from the server.
  ZKUserInfo::my.Posts = {};
  ZKUserInfo::my.OnPostNew.Fire(0);
  ASSERT_TRUE(Happens([&] { return !mail.redDot->ActiveSelf(); }));
  PChangeUserPostDataNot news;
  news.changePostDatas = {New<PostData>()};
  // No client event is fired here: the message alone has to light the dot.
  world.server.game.Tell(ZKUserInfo::GetAccountID(), news);
  EXPECT_TRUE(Happens([&] { return mail.redDot->ActiveSelf(); }));
}

TEST_F(Menus, WhoHasReadHisLettersSeesNoMarkOnTheMailbox) {
  Enter();
  auto& mail = *Find("IngamePostBtn");
  EXPECT_TRUE(mail.redDot->ActiveSelf());
  EXPECT_TRUE(Opens("IngamePostBtn", EPOPUP_TYPE::PopupPost));  // with his only letter
  Loop::Frames(5, 0.05);
  // The dot is checked with the window closed again and two frames gone, so it must stay dark
  // without another event from the test.
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupPost);
  Loop::Frames(2, 0.05);
  EXPECT_FALSE(mail.redDot->ActiveSelf());
}

TEST_F(Menus, NothingElseOpensBetweenAPressAndItsAnswer) {
  Enter();
  Managers::Popup().ClearPopupBox();
  // Half a second between request and answer makes room for the back key. Without the delay the
  // window could be open before the key is pressed, and the case would test nothing.
  world.server.game.delay = 0.5;
  Find("IngamePostBtn")->button->Click();
  BackKey::Press();                                  // would ask whether he leaves
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPost); }));
  EXPECT_FALSE(Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo));

  Managers::Popup().ClearPopupBox();
  // The same gap, reached by a shortcut instead of a button; the delay set above still applies.
  Managers::Mission().MissionShortcut(Defines::ShortCut::Friends, -1);
  BackKey::Press();
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupFriends); }));
  EXPECT_FALSE(Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo));
}

TEST_F(Menus, TheBackKeyAsksNothingWhileTheFieldLoads) {
  Enter();
  Managers::Popup().ClearPopupBox();
  // Also false while the current scene is no field at all, so the change of scenes counts as
  // loading.
  auto loaded = [] {
    auto field = CurrentScene<IGameData>();
    return field && field->OnLoadingComplete.Last();
  };
  Managers::Scene().ReturnAfkScene();
  // Loading must have begun before the next wait starts. Otherwise that wait would find the old
  // field loaded and end without one press of the key.
  ASSERT_TRUE(Happens([&] { return !loaded(); }));
  // Hides the fixture's set of the same name for the rest of this case.
  auto asked = [] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo); };
  // The condition itself presses the key, so it is pressed at each check for as long as the field
  // loads. The wait ends with the loaded field or with the first question, and the check below
  // tells which it was.
  ASSERT_TRUE(Happens([&] {
    if (!loaded() && !asked()) BackKey::Press();
    return loaded() || asked();
  }));
  EXPECT_FALSE(asked());
}

TEST_F(Menus, ALevelOpensAContentWhichIsNewUntilThePlayerGoesThere) {
  Enter();
  auto& guild = *Find("IngameGuildBtn");
  Loop::Frames(2, 0.05);
  ASSERT_TRUE(guild.lockBtn->node().ActiveSelf());
  // Both the button and the lock over it are pressed: neither may lead to the guild list, and the
  // player is told why by a push message instead.
  guild.button->Click();
  guild.lockBtn->Click();
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupPush); }));
  EXPECT_FALSE(Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupGuildList));

  auto row = Tables().LockContentsNew.Find(&LockContentsNewScript::lockContentsType, Defines::ContentsOpenType::Guild);
  // The level comes from the table that locks the content, so the case still holds if the table
  // names another level.
  Grow(int(row->openVal));
  EXPECT_FALSE(guild.lockBtn->node().ActiveSelf());
  EXPECT_TRUE(guild.newIcon->ActiveSelf());
  // Fired without a press, to show that the icon follows the event and not the button. The button
  // is pressed only afterwards.
  ZKUserInfo::OnEnterToNewContent.Fire(Defines::ContentsOpenType::Guild);  // from anywhere
  EXPECT_FALSE(guild.newIcon->ActiveSelf());
  EXPECT_TRUE(Opens("IngameGuildBtn", EPOPUP_TYPE::PopupGuildList));
  EXPECT_TRUE(Happens([&] { return ZKUserInfo::CheckTutorialClearList(row->tutorialID); }));  // after a sign-in, too
}

TEST_F(Menus, ALevelWhoseAnswerWasLostIsToldAndOpensItsContentsOnceThePlayerIsBack) {
  Enter();
  auto& guild = *Find("IngameGuildBtn");
  Loop::Frames(2, 0.05);
  ASSERT_TRUE(guild.lockBtn->node().ActiveSelf());
  auto row = Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, 9);
  // Only the server learns of the new level, and no level-up event is fired. The lock and the
  // label can change only through what the client receives after the cut.
  world.server.players.Find(ZKUserInfo::GetAccountID())->data->gameProgressInfo->unitLevelExp = row->unitExp;
  world.server.game.CutAll();
  EXPECT_TRUE(Happens([&] { return !guild.lockBtn->node().ActiveSelf(); }));
  auto& level = *Menu().node().Find("PlayerInfoUI")->Find("levelText")->Get<Label>();
  EXPECT_TRUE(Happens([&] { return level.text->find('9') != std::string::npos; })) << level.text.Get();
}

TEST_F(Menus, TheWayToTheNextLevelGrowsWithWhateverBringsExperience) {
  Enter();
  auto& way = *Menu().node().Find("PlayerInfoUI")->Find("currentExpPercent")->rect();
  Loop::Frames(10, 0.05);
  float before = way.Size().x;
  auto next = Tables().UnitLevel.Find(&UnitLevelScript::unitlevel, ZKUserInfo::GetUserLevel() + 1);
  auto reward = New<ResultData>();                           // of a mission, say
  // A copy, so that the other progress stays as it is and the client's own object is untouched
  // until the result is delivered.
  reward->gameProgressInfo = New<GameProgressInfo>(*ZKUserInfo::my.gameProgressInfo);
  // One point short of the next level: if that began at 1000, this would be 999. The bar grows
  // almost full without the level changing, which would start it anew.
  reward->gameProgressInfo->unitLevelExp = next->unitExp - 1;
  ZKUserInfo::SetResultData(*reward);
  Loop::Frames(10, 0.05);
  EXPECT_GT(way.Size().x, before + 50);
}

TEST_F(Menus, ACompanionWhomThePlayerHasChosenToShowIsSeenAlsoIfTheAnswerWasLost) {
  Enter();
  auto& own = *world.server.players.Find(ZKUserInfo::GetAccountID())->data;
  int chosen = own.units.back()->UnitID;
  ASSERT_NE(chosen, own.subProfileSet->mainProfileUnit);
  // The chosen unit becomes the main one and the former main one moves to the first sub slot in a
  // single step. With main 7 and chosen 9, the result is main 9 and sub 7. The second picture is
  // what the arrow checked below leads to.
  own.subProfileSet->subProfileUnit1 = std::exchange(own.subProfileSet->mainProfileUnit, chosen);
  world.server.game.CutAll();
  EXPECT_TRUE(Happens([&] { return Menu().profileUI->unitProfile->unitID == chosen; }));
  EXPECT_TRUE(Menu().profileUI->dragArrowObj->ActiveSelf());  // to the one from before
}

TEST_F(Menus, TheOwnCompanionStaysAsThePlayerLooksAtHimWhenTheLineIsBack) {
  Enter();
  Menu().state.Set(EMainMenu::MAIN);
  Loop::Frames(40, 0.05);
  auto& panel = *Menu().profileUI;
  panel.plusBtn->Click();
  Loop::Frames(10, 0.05);
  float size = panel.mainGaugeRect->Size().x;
  bool back = false;
  // The size may only be compared after the new sign-in has been answered; before that nothing
  // could have reset it. The comparison is exact, so even a slight change of the zoom fails.
  GameServerEvents::OnSignUserAck.Subscribe(&panel, [&] { back = true; });
  world.server.game.CutAll();
  ASSERT_TRUE(Happens([&] { return back; }));
  Loop::Frames(10, 0.05);
  EXPECT_EQ(panel.mainGaugeRect->Size().x, size);
}

TEST_F(Menus, AGuideMissionWhoseAnswerWasLostMakesWayForTheNextOne) {
  Enter();
  auto& told = *Menu().node().Find("GuideMissionUI")->Find("descText")->Get<Label>();
  auto before = told.text.Get();
  auto& own = *world.server.players.Find(ZKUserInfo::GetAccountID())->data;
  // Both the state of each mission and the list of cleared IDs are changed, so that the server's
  // record agrees with itself when the client reads it again.
  for (auto& mission : own.missions) {
    mission->clearState = Defines::MissionClearStateType::Clear;
    own.clearedMissionIDs.push_back(mission->missionID);
  }
  world.server.game.CutAll();
  EXPECT_TRUE(Happens([&] { return told.text.Get() != before; })) << before;
}

TEST_F(Menus, TheRoadsShowWhereThePlayerIsAlsoIfTheAnswerWasLost) {
  Enter();
  Menu().state.Set(EMainMenu::REVOLUTIONROAD);
  auto& page = *Menu().revolutionObj->node().Find("revolutionSteptitle")->Get<Label>();
  ASSERT_TRUE(Happens([&] { return page.text.Get() == "Page 1"; }));
  // Every road is moved on, so it doesn't matter which one the page shows.
  for (auto& road : world.server.players.Find(ZKUserInfo::GetAccountID())->data->revolutionRoadData)
    road->revolutionRoadPage = 2;
  world.server.game.CutAll();
  EXPECT_TRUE(Happens([&] { return page.text.Get() == "Page 2"; }));
}

TEST_F(Menus, AnOfferGoesAndComesWithItsEvent) {
  Enter();
  auto& offer = Find("IngameSummonMissionBtn")->node();
  auto& events = ZKUserInfo::my.userTimeEventList;
  // A copy, while events refers to the player's own list. Emptying that list leaves the copy
  // whole, to be put back later.
  auto all = events;
  events = {};
  Change();
  EXPECT_FALSE(offer.ActiveSelf());
  events = all;
  Change();
  EXPECT_TRUE(offer.ActiveSelf());
}

TEST_F(Menus, ALevelEventIsNewUntilThePlayerHasLookedAtTheEvents) {
  Enter();
  auto isNew = [] { return Find("IngameEventBtn")->newIcon->ActiveSelf(); };
  EXPECT_TRUE(Happens(isNew));
  EXPECT_TRUE(Opens("IngameEventBtn", EPOPUP_TYPE::PopupEvent));
  EXPECT_FALSE(isNew());
}

TEST_F(Menus, TheWayToAnEventComesBackWithItsNextPeriod) {
  Enter();
  auto& way = *Find("SeasonEventJoinBtn");
  EXPECT_TRUE(way.node().ActiveSelf());
  auto next = New<ResultData>();
  for (auto& event : ZKUserInfo::my.userTimeEventList) {
    // The copy is made before the running event is ended, so it keeps the later end. The other way
    // round, the next period would arrive already over.
    next->userTimeEvent.push_back(New<UserTimeEvent>(*event));
    event->endTime = Clock::Utc();
  }
  // Called by hand, because ending the events announces nothing. After the result below, the
  // button has to come back without such a call.
  way.UpdateUI();
  EXPECT_FALSE(way.node().ActiveSelf());
  ZKUserInfo::SetResultData(*next);
  Loop::Frames(2, 0.05);
  EXPECT_TRUE(way.node().ActiveSelf());
}

TEST_F(Menus, WhatTimeEndsOrBringsIsSeenWithoutAWordOfTheServer) {
  Enter();
  auto& strip = *Menu().node().Find("SeasonEventBanner");
  auto& way = Find("SeasonEventJoinBtn")->node();
  auto& house = *Find("AgitJoinBtn");
  EXPECT_TRUE(strip.ActiveSelf());
  EXPECT_TRUE(way.ActiveSelf());
  Grow(6);
  auto& my = *ZKUserInfo::my.agitData;
  // Clears away other causes for the house's dot, so that the expedition alone can light it later.
  // The check before the clock moves proves that it is dark.
  my.agitData->unitRewardDaySeason = my.agitData->citizenRewardDaySeason = INT_MAX;
  my.agitSeafishs = {};
  auto expedition = New<AgitExpeditionImproveData>();
  expedition->expeditionState = Defines::AgitExpeditionStateType::Doing;
  expedition->endTime = Clock::Utc() + TimeSpan::Minutes(1);
  my.agitExpeditionDatas = {expedition};
  house.UpdateUI();
  EXPECT_FALSE(house.redDot->ActiveSelf());
  // The events end together with the expedition, one minute from now. The clock then jumps two
  // minutes, so all of them are a minute past. Nothing is fired after that: the menus must notice
  // the time themselves.
  for (auto& event : ZKUserInfo::my.userTimeEventList) event->endTime = expedition->endTime;
  Clock::SetUtc(Clock::Utc() + TimeSpan::Minutes(2));
  EXPECT_TRUE(Happens([&] { return !strip.ActiveSelf(); }));
  EXPECT_TRUE(Happens([&] { return !way.ActiveSelf(); }));
  EXPECT_TRUE(Happens([&] { return house.redDot->ActiveSelf(); }));
}

TEST_F(Menus, WhatWasDoneInAWindowNoLongerLightsTheDotOfTheSystemMenu) {
  Enter();
  auto& dot = *Menu().node().Find("IngameSystemBtn")->Find("redDot");
  // With no achievements left, the friend's request is what lights the dot, and removing it must
  // be enough to put it out.
  Managers::Mission().achievementList = {};
  auto asks = New<FriendAccountData>();
  asks->FriendState = Defines::FriendStateType::Receive;
  ZKUserInfo::my.friendList = {asks};
  Managers::Server().Events().OnCheckRewardAck.Fire();
  EXPECT_TRUE(dot.ActiveSelf());
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupOption);
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupOption); }));
  // The request goes while a window is open, and no event is fired for it. Closing the window must
  // therefore make the dot look again.
  ZKUserInfo::my.friendList = {};
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupOption);
  Loop::Frames(2, 0.05);
  EXPECT_FALSE(dot.ActiveSelf());
}

TEST_F(Menus, TheSystemMenuTellsHowThingsStandWhenItOpens) {
  Enter();
  auto& visible = Managers::Get<PopupStack>().systemMenuVisible;
  auto& guild = *Menu().node().Parent()->Find("SystemMenuUI")->Find("guildEventObj");
  // Opens the system menu and closes it again, then reads the entry's own flag, which keeps what
  // the opening has set. Each call is a fresh opening, so a change in between is seen by the next
  // one.
  auto opens = [&] {
    visible.Force(true);
    Loop::Frames(2, 0.05);
    visible.Force(false);
    Loop::Frames(20, 0.05);
    return guild.ActiveSelf();
  };
  EXPECT_TRUE(opens());
  // Despite its future end, this entry closes the content: while it runs, for one day, the guild
  // event is not shown.
  auto closed = New<TimeEvent>();
  closed->eventSubID = int(Defines::ServerEventType::GuildDungeon);
  closed->endTime = Clock::Utc() + TimeSpan::Days(1);
  ZKUserInfo::my.serverEvents = {closed};
  EXPECT_FALSE(opens());
}

TEST_F(Menus, TheSocialMenuLeadsToOthersAndClosesWithTheBackKey) {
  Enter();
  Loop::Frames(2, 0.05);
  Find("IngameSocialBtn")->button->Click();
  Loop::Frames(2, 0.05);
  EXPECT_TRUE(asked.count("GetFriendInfoReq"));
  ASSERT_TRUE(Find("socialFriendBtn")->node().Active());
  EXPECT_TRUE(Find("socialAgitCollectionBtn")->lockBtn->node().ActiveSelf());  // with the rankers' war
  EXPECT_TRUE(Opens("socialFriendBtn", EPOPUP_TYPE::PopupFriends));
  EXPECT_TRUE(Opens("socialRankingBtn", EPOPUP_TYPE::PopupRanking));
  // Windows left open would take the back key before the social menu does.
  Managers::Popup().ClearPopupBox();
  Loop::Frames(2, 0.05);
  BackKey::Press();
  EXPECT_TRUE(Happens([] { return !Find("socialFriendBtn")->node().Active(); }));
}

TEST_F(Menus, WhoHasLeftHisGuildNoLongerReadsItsChatInTheField) {
  Enter();
  auto& me = *ZKUserInfo::my.guildData->myGuilmemberInfo;
  auto line = New<CustomChatMessageAccountInfo>();
  line->chatType = Defines::ChatType::Guild;
  line->message = "The gate is open tonight";
  ZKUserInfo::my.guildCustomChatList = {line};
  // Any number but 0 stands for a guild here; 0, set further down, means that he has none.
  me.guildUID = 5;
  auto& chat = CurrentScene<IDungeonState>()->ChatVisibleObservable();
  auto read = [] {
    for (auto* label : Scene::FindAll<Label>())
      if (label->text->find("The gate is open") != std::string::npos) return true;
    return false;
  };
  // Ends with the chat closed, so the line found afterwards is the one that the field itself
  // shows.
  for (bool open : {true, false}) {
    chat.Set(open);
    Loop::Frames(2, 0.05);
  }
  ASSERT_TRUE(read());
  me.guildUID = 0;
  Loop::Frames(2, 0.05);
  EXPECT_FALSE(read());
}

TEST_F(Menus, TheBackKeyClosesOneThingAtATime) {
  Enter();
  auto& visible = Managers::Get<PopupStack>().systemMenuVisible;
  Menu().challengeToggle->isOn = true;
  Loop::Frames(40, 0.05);
  EXPECT_TRUE(Menu().challengeObj->node().ActiveSelf());
  // The system menu now lies over the challenge tab. The first press may close only the menu,
  // hence the check that the state is still the same; the second one leads back to the main tab.
  visible.Force(true);
  Loop::Frames(2, 0.05);
  BackKey::Press();
  EXPECT_FALSE(visible);
  EXPECT_EQ(Menu().state, EMainMenu::CHANLLENGE);
  BackKey::Press();
  EXPECT_EQ(Menu().state, EMainMenu::MAIN);
  EXPECT_FALSE(Managers::TutorialPlays());
  Menu().scenarioBtn->Click();
  EXPECT_TRUE(Menu().storySelecUI->ActiveSelf());
  BackKey::Press();
  EXPECT_FALSE(Menu().storySelecUI->ActiveSelf());
  BackKey::Press();
  // Whether to leave the game.
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo); }));
  // Pressed on the question itself, the key means no: the window goes and the game is not left.
  BackKey::Press();
  EXPECT_TRUE(Happens([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupYesNo); }));
  EXPECT_FALSE(Loop::QuitAsked());
}

TEST_F(Menus, WhoTakesTheShownUnitOutOfHisProfileKeepsTheLandscapeOfTheOneThatFollows) {
  Enter();
  Menu().state.Set(EMainMenu::MAIN);
  auto& slots = *ZKUserInfo::my.subProfileSet;
  // The same unit stands in both slots, but the second has no background of its own. So after the
  // swipe a missing landscape tells which slot is shown.
  slots.subProfileUnit1 = slots.mainProfileUnit;
  slots.subBackUID1 = 0;
  auto& panel = *Menu().profileUI;
  PointerEvent swipe;
  swipe.pressPosition.x = panel.slideMinLength;
  Pointers::Send(panel.node(), &DragHandler::OnEndDrag, swipe);
  EXPECT_FALSE(panel.viewModeBack->node().ActiveSelf());
  ASSERT_TRUE(Happens([&] { return bool(panel.unitProfile->skeletonGraphic); }));
  panel.plusBtn->Click();
  Loop::Frames(10, 0.05);
  auto zoomed = panel.mainGaugeRect->Size().x;
  // Empties the very slot on view. The panel has to fall back to the main one, which has a
  // landscape.
  slots.subProfileUnit1 = 0;
  Managers::Server().Events().OnSetProfileAck.Fire();
  // Leaves the tab and returns, so that the panel is shown anew with the changed slots.
  for (auto tab : {EMainMenu::AFK, EMainMenu::MAIN}) Menu().state.Set(tab);
  EXPECT_TRUE(panel.viewModeBack->node().ActiveSelf());
  Loop::Frames(10, 0.05);
  EXPECT_LT(panel.mainGaugeRect->Size().x, zoomed);          // a new picture comes in its own size
}

TEST_F(Menus, WhatThePlayerAsksForIsNotHiddenByWhatIsOpen) {
  Enter();
  Menu().state.Set(EMainMenu::MAIN);
  Managers::Mission().MissionShortcut(Defines::ShortCut::MainAFK, -1);  // to the training, which his own screen covers
  EXPECT_EQ(Menu().state, EMainMenu::AFK);

  Menu().state.Set(EMainMenu::CHANLLENGE);
  // Waits until both flags fit at the same moment, since one page may still be leaving while the
  // other comes.
  auto shows = [&](bool challenge, bool story) {
    return Happens([&] {
      return Menu().challengeObj->node().ActiveSelf() == challenge && Menu().storySelecUI->ActiveSelf() == story;
    });
  };
  EXPECT_TRUE(shows(true, false));
  Menu().scenarioBtn->Click();
  EXPECT_TRUE(shows(false, true));
  Loop::Frames(12, 0.05);
  Menu().scenarioBtn->Click();
  EXPECT_TRUE(shows(true, false));
}

TEST_F(Menus, ARewardThatTheServerTellsOfLightsTheDotOfAnOpenContentOnly) {
  Enter();
  // Level 10 lies between the two contents: enough for the world boss, too low for the other,
  // which needs 15. Both are reported as waiting, so the lock alone makes the difference.
  Grow(10);
  Menu().challengeToggle->isOn = true;
  Loop::Frames(2, 0.05);
  auto& events = Managers::Server().Events();
  auto& waiting = ZKUserInfo::my.redDotContentsList;
  waiting = {Defines::ContentsType::WorldBoss, Defines::ContentsType::DataWorld};
  events.OnCheckRewardAck.Fire();
  EXPECT_TRUE(Find("WorldBossJoinBtn")->redDot->ActiveSelf());
  EXPECT_FALSE(Find("DataWorldJoinBtn")->redDot->ActiveSelf());   // needs level 15
  waiting.clear();
  events.OnCheckRewardAck.Fire();
  EXPECT_FALSE(Find("WorldBossJoinBtn")->redDot->ActiveSelf());
}

TEST_F(Menus, ThePhoneLocksWhenNobodyTouchesItAndTellsOfFloorsThatWereClearedMeanwhile) {
  Enter();
  ZKUserInfo::my.gameProgressInfo->completeStoryUID = INT64_MAX;   // the prologue is over
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupLock);
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupLock); }));
  // Raised only once the lock is up, so that the floors count as cleared in the meantime.
  Progress().floor = 3;
  Loop::Frames(20, 0.05);
  BackKey::Press();
  EXPECT_TRUE(Happens([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupAFKFloorClearInfo); }));
}

TEST_F(Menus, TheStripOfEventsTellsAtOnceWhereSomethingWaits) {
  constexpr auto Ticket = Extension::ToID(Defines::ItemTicketType::SeasonalEvent);
  Enter();
  auto marked = [this] {
    int events = 0;
    Menu().node().Find("SeasonEventBanner")->Walk(Hidden::Skip, [&](Node& node) {
      // Adds one for each dot that can be seen; the comma then yields true, which lets the walk go
      // on. Hidden parts are skipped, so a dot that is off doesn't count.
      return events += node.name == "redDot", true;
    });
    return events;
  };
  auto before = marked();
  RemoveAll(ZKUserInfo::my.Items, &ItemData::ItemType, Ticket);  // no wish is left
  Change();
  EXPECT_EQ(marked(), before - 1);
}

TEST_F(Menus, ATouchInAWindowKeepsTheScreenAwake) {
  Enter();
  auto& popups = Managers::Popup();
  auto rests = [&] { return popups.IsPopupActive(EPOPUP_TYPE::PopupLock); };
  // 550 x 0.1 = 55 seconds without a touch. With the 20 after the window, that makes 75, past the
  // minute; the screen stays awake only if the touch in the window started the count again. The
  // last 100 seconds show that it still rests afterwards.
  Loop::Frames(550, 0.1);                            // nearly the minute after which it rests
  ASSERT_FALSE(rests());
  popups.ShowPopupBox(EPOPUP_TYPE::PopupOption);
  ASSERT_TRUE(Happens([&] { return popups.IsPopupActive(EPOPUP_TYPE::PopupOption); }));
  Input::PressPointer({1, 1});
  Loop::Frame(0.1);
  Input::ReleasePointer({1, 1});
  popups.ClosePopupBox(EPOPUP_TYPE::PopupOption);
  Loop::Frames(200, 0.1);
  EXPECT_FALSE(rests());
  Loop::Frames(1000, 0.1);
  EXPECT_TRUE(rests());
}

TEST_F(Menus, YsolaTellsThePlayerThatHisRankWasTaken) {
  Enter();
  // Two seconds for the field's own question and its answer, which could otherwise replace the
  // change that is put in by hand below.
  Loop::Frames(40, 0.05);                            // the field has asked by itself
  auto& change = ZKUserInfo::my.rankWarData->myRankChange;
  change = New<WorldRankerArenaRankingChange>();
  change->rankTier = Defines::WorldRankArenaTier::Tier1;
  change->warRank = 5, change->attackWarRank = 3;
  Managers::Server().Events().OnCheckWorldRankerArenaRankingAck.Fire();
  constexpr int RankTaken = 901193;
  auto text = Managers::String().GetString(RankTaken);
  EXPECT_TRUE(Happens([&] {
    // The text comes from the string table and not from a literal, and a bubble counts only while
    // it plays.
    for (auto* bubble : Scene::FindAll<Bubble>())
      if (bubble->CheckPlaying() && bubble->desc->node().Get<Label>()->text == text) return true;
    return false;
  }));
}

TEST_F(Menus, TheServerHidesOrLocksTheWayIntoAContent) {
  using enum Define::ClientLockEventSubID;
  Enter();
  auto rows = MenuRow::Of(Menu::Challenge);
  auto row = std::ranges::find_if(rows, [](auto* row) { return std::string_view(row->name) == "DataWorldJoinBtn"; });
  auto& original = Scene::FindAll<MenuButtons>(Hidden::Include).at(0)->origin->node();
  // Each call makes a fresh button from the template and sets it up under the server's events of
  // that moment. The copy is switched on before Init, so if it is hidden afterwards, its own rules
  // did it.
  auto make = [&]() -> MenuButton& {
    auto& button = *original.Copy(&Menu().node()).Get<MenuButton>();
    button.node().SetActive(true);
    button.Init(**row);
    Loop::Frames(2, 0.05);
    return button;
  };
  // The first verdict hides the button altogether, so both checks expect false. The second leaves
  // it in sight with its closed sign, so both expect true.
  for (auto verdict : {DeActiveUI, LockActiveUI}) {
    auto event = New<TimeEvent>();
    event->eventSubID = int(Defines::ServerEventType::DataWorldArea);
    event->eventSubID2 = int(verdict);
    event->endTime = Clock::Utc() + TimeSpan::Days(1);
    ZKUserInfo::my.serverEvents = {event};
    auto& button = make();
    EXPECT_EQ(button.node().ActiveSelf(), verdict == LockActiveUI);
    EXPECT_EQ(button.closedBtn->node().ActiveSelf(), verdict == LockActiveUI);
    // The same button is kept and not set up again: it must notice by itself that the event is
    // gone.
    ZKUserInfo::my.serverEvents = {};                // it opens while it is seen
    Loop::Frames(2, 0.05);
    EXPECT_FALSE(button.closedBtn->node().ActiveSelf());
  }
  // Comes last, because the emptied table would also hide the buttons of the loop above. A content
  // without a row is not open to everyone but hidden.
  Tables().LockContentsNew.Replace(List<Ref<Record>>::Empty());   // a world without that content
  auto& button = make();
  button.UpdateUI();
  EXPECT_FALSE(button.node().ActiveSelf());
}
