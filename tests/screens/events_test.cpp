// The event window, against the sample world's server.
#include "core/game_server_events.hpp"
#include "core/sound_manager.hpp"
#include "engine/ui/scroll.hpp"
#include "guest.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "state/change_set.hpp"
#include "state/events/attendance.hpp"
#include "state/events/event_records.hpp"
#include "state/items/items.hpp"
#include "state/missions/mission_lists.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/events/event_missions.hpp"
#include "ui/lists/tab_pages.hpp"
#include "ui/menu/menu_button.hpp"

using namespace Defines;

namespace {

// Opens the event window on a chosen event and checks its forms against the sample world's server.
// Some tests let that server answer, others change its player and the client's records together,
// and others fire the client's events by hand to stand for news that comes while a window is open.
// Time is moved through Clock and chance through the server's luck, so that days and dice come out
// as the test needs.
struct EventScreens : Guest {
  // The gain is made for the server's player, and the same changes are then handed to the client.
  // Were only one side changed, the two would disagree about what the player can pay.
  void Give(std::int64_t item, int count) {
    auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
    ResultData changes;
    player.Gain(changes, item, count);
    player.Complete(changes);
    ZKUserInfo::SetResultData(changes);
  }
  void OpenEvent(TimeEventType type) {
    auto event = New<PBEvent>();
    event->select = true;
    event->selectEventType = type;
    Open(EPOPUP_TYPE::PopupEvent, event);
  }
  // The result of the search is used without a check, so the event window must be in popup with
  // one of its forms showing.
  BaseEventForm& Form() {                                    // the one that is seen
    auto forms = popup->GetAllInChildren<BaseEventForm>();
    return **std::ranges::find_if(forms, [](auto* form) { return form->node().Active(); });
  }
};

}  // namespace

TEST_F(EventScreens, EachDayPaysOnceAndMovesTheMark) {
  auto days = [] { return ZKUserInfo::GetListEventAttendanceData(1)->rewardAttendance; };
  OpenEvent(TimeEventType::Attendence);
  // Opening the window is enough to collect the day's reward; nothing is clicked.
  ASSERT_TRUE(Happens([&] { return days() == 1; }));
  OpenEvent(TimeEventType::Attendence);
  // There is no change to wait for here, so a second passes in which a wrong second payment could
  // arrive.
  Pass(1);
  EXPECT_EQ(days(), 1);
  EXPECT_NE(Find("objDailyReceivedReward"), nullptr);
}

TEST_F(EventScreens, TheWindowStaysWhileAFormIsBusy) {
  OpenEvent(TimeEventType::mission);
  auto& form = Form();
  EXPECT_EQ(form.eventType, TimeEventType::mission);
  // Set by hand in place of a request under way. The same click on closeBtn must do nothing while
  // this is true and close the window once it is false.
  form.blockUI.Set(true);
  Click("closeBtn");
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupEvent));
  form.blockUI.Set(false);
  Click("closeBtn");
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupEvent));
}

TEST_F(EventScreens, WhatTheFieldTellsLateIsMarkedAtOnce) {
  // Counts the dots that are switched on in one window, even where a parent is hidden. The comma
  // makes the visitor return true, so the walk goes on through the whole tree.
  auto marked = [](EPOPUP_TYPE window) {
    int marks = 0;
    Stack().GetActivePopupBox(window)->node().Walk(Hidden::Include, [&](Node& node) {
      return marks += node.name.ends_with("edDot") && node.ActiveSelf(), true;
    });
    return marks;
  };
  Open(EPOPUP_TYPE::PopupEvent, New<PBEvent>());
  Open(EPOPUP_TYPE::PopupNewbieEventMain, New<PBNewbieEventMain>());  // to which it leads
  // The second window covers the first, so both are asked for by type and not through popup.
  int ways = marked(EPOPUP_TYPE::PopupEvent), own = marked(EPOPUP_TYPE::PopupNewbieEventMain);
  auto& player = *world.server.game.players.Find(ZKUserInfo::GetAccountID());
  ResultData changes;
  // The progress is counted on the server and reaches the client while both windows stand open.
  // Neither is opened anew, so the added dots must come from the change itself.
  player.Count(changes, CollectionType::AFKRewardCollection, 1, 10);  // stages of the training
  player.Complete(changes);
  ZKUserInfo::SetResultData(changes);
  Pass();
  EXPECT_GT(marked(EPOPUP_TYPE::PopupEvent), ways);
  EXPECT_GT(marked(EPOPUP_TYPE::PopupNewbieEventMain), own);
}

TEST_F(EventScreens, MissionsStayWhereThePlayerLooks) {
  for (auto type : {TimeEventType::mission, TimeEventType::AllRepeatMission}) {
    OpenEvent(type);
    auto& list = *Form().node().GetInChildren<EventMissionScrollView>()->node().Get<ScrollView>();
    list.movement = ScrollMovement::Free;                    // these few would all fit
    list.MoveContent({0, 90});
    Pass();
    ZKUserInfo::my.OnChangeResult.Fire();                    // the training goes on,
    // Either signal can make the list fill itself again; the place must survive both.
    Managers::Server().Events().OnClearMissionAck.Fire(0);   // or he has taken a reward
    Pass();
    EXPECT_EQ(list.content->AnchoredPosition(), Vec2(0, 90)) << int(type);
    // The next kind of event then starts with a window of its own and not with this one's scroll
    // position.
    Stack().CloseAllPopupBox();
    Pass();
  }
}

TEST_F(EventScreens, StoriesStayWhereThePlayerLooksAsADayBegins) {
  // The first pair is spelled out, with its argument as Ref<PopupArg>, because the type of the
  // whole list is taken from it and the second entry must fit.
  for (auto [type, arg] : {std::pair(EPOPUP_TYPE::PopupSeasonEvent, Ref<PopupArg>(New<PBSeasonEvent>())),
                           {EPOPUP_TYPE::PopupTicketwar, PopupArg::empty()}}) {
    Open(type, arg);
    auto& list = Part<ScrollView>("scenarioScrollView");
    list.movement = ScrollMovement::Free;
    list.MoveContent({0, 90});
    Pass();
    // The answer that a new day brings is fired by hand. It makes the window show its stories
    // again, which must not throw the list back to its start.
    Managers::Server().Events().OnGetSeasonDataAck.Fire(Errors::S_OK);
    Pass();
    EXPECT_EQ(list.content->AnchoredPosition(), Vec2(0, 90)) << int(type);
    Stack().CloseAllPopupBox();
    Pass();
  }
}

TEST_F(EventScreens, MissionsOpenDayByDayEachUnderItsTab) {
  OpenEvent(TimeEventType::AutoAttendanceMission);
  auto days = Form().node().GetAllInChildren<TabButton>();
  // Tabs that aren't shown are dropped, so that the indexes below stand for days the player can
  // see.
  std::erase_if(days, [](auto* day) { return !day->node().Active(); });
  ASSERT_EQ(days.size(), 3u);
  // The first day is chosen as the form opens, and it isn't locked.
  EXPECT_TRUE(days[0]->tabToggle->isOn);
  EXPECT_FALSE(Find("missionOpenLock"));
  days[2]->tabToggle->Click();
  Pass();
  EXPECT_TRUE(Find("missionOpenLock"));                      // that day is still to come
  days[0]->tabToggle->Click();
  Pass();
  EXPECT_FALSE(Find("missionOpenLock"));
}

TEST_F(EventScreens, OneEventIsChosenAtATime) {
  OpenEvent(TimeEventType::mission);
  auto buttons = Part<ScrollView>("popupScrollView").node().GetAllInChildren<Toggle>();
  auto chosen = [&] { return std::ranges::count_if(buttons, [](auto* button) { return button->isOn.Get(); }); };
  // The third button is clicked twice: a plain toggle would go off the second time and leave no
  // event chosen.
  for (auto* button : {buttons[1], buttons[2], buttons[2]}) {
    button->Click();
    EXPECT_TRUE(button->isOn);
    EXPECT_EQ(chosen(), 1);
  }
}

TEST_F(EventScreens, ALineThatShowsAnotherMissionNamesItsButtonAnew) {
  OpenEvent(TimeEventType::mission);
  // The list's own line is filled by hand, which shows one line several missions in turn as
  // scrolling would.
  auto& line = Part<EventMissionScrollViewItem>("scrollView/Origin");
  auto name = [&](MissionAchieveType type) {
    line.Init(::Find(DataManager::GetEventMission(1), &MissionInfoScript::achieveType, type), 0);
    // Compares the ID of the string and not its words, so the language makes no difference.
    return line.missionClearBtnText->stringID.value;
  };
  auto usual = name(MissionAchieveType::Instance);
  EXPECT_NE(name(MissionAchieveType::Repeat), usual);
  // Going back to the first mission matters as well: a line that only ever changed its name away
  // from the usual one would fail here.
  EXPECT_EQ(name(MissionAchieveType::Instance), usual);
}

TEST_F(EventScreens, ALineShowsOnlyWhatItsMissionHas) {
  OpenEvent(TimeEventType::mission);
  auto& line = Part<EventMissionScrollViewItem>("scrollView/Origin");
  // A row with nothing set: the line itself must still show, but without its reward and its
  // shortcut.
  auto bare = New<MissionInfoScript>();                      // no reward, and no way to where it is done
  line.Init(bare, 0);
  EXPECT_TRUE(line.node().ActiveSelf());
  EXPECT_FALSE(line.rewardOrigin->node().ActiveSelf());
  EXPECT_FALSE(line.shortCutBtn->node().ActiveSelf());
  // For this kind of mission the whole line goes away, not just its parts.
  bare->achieveType = MissionAchieveType::BoostingLevel;     // which hasn't begun
  line.Init(bare, 0);
  EXPECT_FALSE(line.node().ActiveSelf());
}

TEST_F(EventScreens, ARightAnswerTakesAPieceAwayAndAWrongOneDoesNot) {
  auto answered = [] { return ZKUserInfo::GetEventQuizPuzzle(1)->answerCount; };
  OpenEvent(TimeEventType::PuzzleEvent);
  // The wrong answer comes first, so the count must still be 0 after it and become 1 only with the
  // right one.
  for (auto* answer : {"8", "7"}) {
    Click("scrollView/completeBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventQuiz));
    Part<InputField>("inpuField").text = answer;
    Click("confirmBtn");
    // A wrong answer changes nothing that could be waited for, so a fixed time passes for both.
    Pass(3);
    // Sees() had turned popup to the quiz; the next round has to click in the event window again.
    popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupEvent)->node();
    EXPECT_EQ(answered(), *answer == '7');
  }
  EXPECT_EQ(ZKUserInfo::GetResourceValue(1'013'000), 10);
  auto pieces = [&] {
    int seen = 0;
    // Hidden::Skip leaves out the pieces already taken away, so this counts those that still cover
    // the picture.
    popup->Walk(Hidden::Skip, [&](Node& node) { return seen += node.name == "puzzleImage", true; });
    return seen;
  };
  EXPECT_TRUE(Happens([&] { return pieces() == 6; }));
}

// Used stamina goes from 90 to 100 with the first roll, is brought back to 50 by a recovery and
// reaches 60 with the second roll. The third is refused, so 60 must remain.
TEST_F(EventScreens, ARefusedRollEndsTheRowOfRollsAndFreesTheWindow) {
  constexpr std::int64_t Dice = 1'013'000;
  auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  ResultData changes;
  player.Gain(changes, Dice, 5);
  // Set on the server's record and on the client's alike, so that both agree that a single roll is
  // left before recovery.
  player.All<EventMarbleData>()[0]->stamina = ZKUserInfo::GetEventMarble(1)->stamina = 90;  // that is used: one roll
  player.Complete(changes);
  ZKUserInfo::SetResultData(changes);
  OpenEvent(TimeEventType::MarbleEvent);
  auto& stamina = Part<Label>("hpText");
  EXPECT_TRUE(Managers::Sound().IsBgmMuted(Define::Sound::Bgm));  // the board has its own music
  Click("btnRepeatRoll");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupMarbleRepeat));
  Click("maxBtn");
  // One number for each die of the two rolls that succeed.
  world.server.game.luck = {0, 0};                           // two ones: past no cell that gives a roll back
  int rolls = 0;
  // Called for each request the server gets. The first check reads rolls before it is raised, so a
  // value of 1 there means the second request. The raise stands behind the name check, so other
  // requests don't count, and the third roll is the one refused.
  auto counting = world.server.game.asked.Subscribe([&](auto& name, auto&) {
    if (name == "MarbleStartReq" && rolls == 1) EXPECT_EQ(stamina.text.Get(), "Stamina 50/100");  // recovered
    if (name == "MarbleStartReq" && ++rolls == 3)
      world.server.game.refuse["MarbleStartReq"] = Errors::E_MarbleStart_StaminaReduceCount;
  });
  Click("confirmBtn");
  // What the two good rolls have won is still shown, though the row ended in a refusal.
  ASSERT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupGetReward); }));
  EXPECT_EQ(rolls, 3);
  EXPECT_EQ(ZKUserInfo::GetEventMarble(1)->stamina, 60);
  popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupEvent)->node();
  // If the refusal left the form blocked, this click would do nothing; closing must also give the
  // usual music back.
  Click("closeBtn");
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupEvent));
  EXPECT_FALSE(Managers::Sound().IsBgmMuted(Define::Sound::Bgm));
  // The subscription refers to rolls and stamina, which are locals, so it ends while they still
  // exist.
  counting.End();
}

TEST_F(EventScreens, WhatGivesStaminaCanBeBoughtOverTheBoard) {
  constexpr std::int64_t Crystal = 12'001'000;
  auto& crystals = *ZKUserInfo::GetItemDataByItemType(Crystal);
  // What is left is ItemCount less UsedCount, so this leaves no crystals.
  crystals.UsedCount = crystals.ItemCount;
  ZKUserInfo::GetEventMarble(1)->stamina = 100;              // that is used, too
  OpenEvent(TimeEventType::MarbleEvent);
  EXPECT_FALSE(Find("btnRecovery"));
  // The board is already open, so the button has to appear through the change alone.
  Give(Crystal, 1);
  EXPECT_TRUE(Find("btnRecovery"));
}

TEST_F(EventScreens, ANewDayClosesTheBoardAndShowsWhatItHasBrought) {
  constexpr std::int64_t Dice = 1'013'000;
  Give(Dice, 5);
  OpenEvent(TimeEventType::MarbleEvent);
  Click("btnRepeatRoll");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupMarbleRepeat));
  Click("maxBtn");
  // A single number is enough, for the day changes after the first roll although more were
  // ordered.
  world.server.game.luck = {0};                              // a one: to a cell that pays
  Click("confirmBtn");
  // Fewer dice show that the server has carried out the roll, while the board may still be showing
  // it. The new day is meant to fall into this moment.
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetResourceValue(Dice) < 5; }));
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  // Moving the clock alone tells the client nothing; the answer to this request brings the new
  // day.
  Managers::Server().Send(GetSeasonDataReq());
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupEvent); }));
  // The board has closed before it could show the reward, so the reward must come in a window of
  // its own.
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupGetReward));
}

TEST_F(EventScreens, ANewDayClosesWhatItsEventsHaveOpened) {
  Give(1'013'000, 5);
  for (auto& [type, button, box] :
       {std::tuple(TimeEventType::MarbleEvent, "btnRepeatRoll", EPOPUP_TYPE::PopupMarbleRepeat),
        {TimeEventType::PuzzleEvent, "scrollView/completeBtn", EPOPUP_TYPE::PopupEventQuiz}}) {
    OpenEvent(type);
    Click(button);
    ASSERT_TRUE(Sees(box));
    // Each round moves the clock on by another day, so the second event also sees a new day begin.
    Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
    Managers::Server().Send(GetSeasonDataReq());
    ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupEvent); }));
    Pass();
    // The box lies over the event window and must close along with it; otherwise it would offer a
    // roll or an answer with nothing behind it.
    EXPECT_FALSE(IsOpen(box)) << button;
  }
}

TEST_F(EventScreens, WhoComesBackAfterAMonthHasAWindowOfHisOwn) {
  // Hidden buttons are searched too, since the entrance is hidden until the player returns. It is
  // looked up at each call because the second SetUp brings a new scene.
  auto entrance = [] {
    auto buttons = Scene::FindAll<MenuButton>(Hidden::Include);
    return *std::ranges::find(buttons, "ReturnUserEventUI", [](auto* button) { return button->node().name; });
  };
  EXPECT_FALSE(entrance()->node().ActiveSelf());
  world.Restart();
  Pass(1);                                                   // the server reads the last that was sent
  // The order counts: the last request must be read at the old time, then the clock moves, and
  // only then does the player enter again, so that the server sees a month's absence.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(31));
  SetUp();
  EXPECT_TRUE(entrance()->node().ActiveSelf());
  entrance()->button->Click();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupComebackUserEvent));
  EXPECT_EQ(Form().eventType, TimeEventType::SeasonPass);
  EXPECT_TRUE(Find("rewardScrollview/levelText"));
  // Four originals, and one for each event.
  EXPECT_EQ(popup->GetAllInChildren<BaseEventForm>(Hidden::Include).size(), 7u);
}

// Two big banners give the pages something to turn to, and a small one serves as the way to the
// shop. Each banner ends a day from now, so all of them are current.
TEST_F(EventScreens, NewsLeadToTheirPlaceAndTellWhenTheyClose) {
  auto banner = [](BannerType type) {
    auto made = New<PopupBanner>();
    made->ImageType = type;
    made->playformType = PlatformType::All;
    made->endTime = Clock::Utc() + TimeSpan::Days(1);
    made->shortcutsValue = ShortCut::Shop;
    return made;
  };
  ZKUserInfo::my.popupBannerDatas = {
      banner(BannerType::BigBanner), banner(BannerType::BigBanner), banner(BannerType::SmallBanner)};
  bool closed = false;
  auto news = New<PBEventBanner>();
  news->OnClose = [&] { closed = true; };
  Open(EPOPUP_TYPE::PopupEventBanner, news);
  EXPECT_TRUE(Find("bigBanners/moveBtn"));
  auto& pages = *popup->GetInChildren<PageSnapper>();
  // The page number alone could change before anything moves, so the content must also have slid
  // more than 500 to the left.
  EXPECT_TRUE(Happens([&] {                      // the second one comes by itself
    return pages.currentPage == 1 && pages.node().Get<ScrollView>()->content->AnchoredPosition().x < -500;
  }));
  // The pointer works in screen coordinates, so the middle of the pages is converted through the
  // root canvas.
  auto middle = pages.node().GetInParents<Canvas>()->Root().ToScreen(pages.node().WorldPosition());
  Input::PressPointer(middle);
  // A hundred frames of 0.05 make five seconds of holding. The pointer creeps from 20 to about 30
  // to the left, so the drag stays alive without being long enough to turn the page.
  for (int i = 0; i < 100; ++i) {                // none comes while he holds one
    Input::MovePointer(middle - Vec2{20 + float(i) / 10, 0});
    Loop::Frame(0.05);
  }
  EXPECT_EQ(pages.currentPage, 1);
  Input::ReleasePointer(middle - Vec2{30, 0});
  Click("smallBannerScrollView/moveBtn");
  // Following a banner closes the news, and closing it must call the OnClose given with the
  // argument.
  EXPECT_TRUE(Happens([&] { return closed && IsOpen(EPOPUP_TYPE::PopupShop); }));
}
