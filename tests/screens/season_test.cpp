// What the season brings, against the sample world's server.
#include "guest.hpp"
#include "battle/scene.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/popups/dungeons.hpp"
#include "model/popups/events.hpp"
#include "state/change_set.hpp"
#include "state/events/awakening.hpp"
#include "state/events/events.hpp"
#include "state/events/popup_events.hpp"
#include "state/events/season_pass.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/units/units.hpp"
#include "ui/events/event_missions.hpp"

using namespace Defines;

namespace {

// The signed-in guest with a way to hand him items outside a fight or a purchase. Give changes the
// server's player and then carries the same result to the client, so that both sides agree before
// a test looks at a window.
struct Season : Guest {
  void Give(std::int64_t item, std::int64_t count) {
    auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
    // One ResultData gathers what the gain changed. Complete comes before SetResultData, so that
    // the client gets the finished result. No request caused this gain, so no answer would bring
    // it to the client by itself.
    ResultData changes;
    player.Gain(changes, item, count);
    player.Complete(changes);
    ZKUserInfo::SetResultData(changes);
    Managers::Server().Send(ClearRepeatEventMissionReq());   // the server looks at what he has
    Pass();
  }
};

}  // namespace

// Follows the war's two ways out: to the attendance event, and through the wave dungeon back to
// the training. The popups are closed in between, so that the second way starts from a freshly
// opened window.
TEST_F(Season, TheWarLeadsToItsWavesAndWhatBelongsToIt) {
  Open(EPOPUP_TYPE::PopupTicketwar);
  EXPECT_FALSE(Find("LockObj"));
  Click("btn_attendance");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEvent));
  Stack().CloseAllPopupBox();
  Pass();
  Open(EPOPUP_TYPE::PopupTicketwar);
  Click("btn_dungeon");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupWaveDungeonEntryUI));
  // The button is there before it can be used, so finding it is not enough.
  ASSERT_TRUE(Happens([&] { return Part("startBtn").IsInteractable(); }));
  Click("startBtn");
  EXPECT_TRUE(Reaches("SeasonAfkTraining"));
  auto fight = CurrentScene<IGameData>();
  // The null check comes first, so a missing scene fails the test instead of being dereferenced.
  // Last() also tells of a loading that ended before this line, which a subscription made here
  // would miss.
  ASSERT_TRUE(fight && Happens([&] { return fight->OnLoadingComplete.Last().has_value(); }));
  fight->Leave();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupWaveDungeonResult));
  Stack().CloseFrontPopupBox();                              // a tap beside it: not before it was seen
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupWaveDungeonResult));
  // Long enough for the result to count as seen. The same call that did nothing above is now
  // accepted.
  Pass(5);
  Stack().CloseFrontPopupBox();                              // the day's rewards go first
  Stack().CloseFrontPopupBox();
  EXPECT_TRUE(Reaches("AFKTrainingScene"));
}

// The entrance must follow the record while it is open, in both directions: 100 rewarded waves
// show it as complete, 0 must take that away again.
TEST_F(Season, ItsWavesPayAgainOnANewDay) {
  auto entrance = New<PBWaveDungeonEntryUI>();
  entrance->dungeonID = 1;
  auto record = New<EventWaveDungeonData>();
  record->dungeonID = 1;
  record->rewardWaveCount = 100;
  ZKUserInfo::my.eventWaveDungeonData = {record};
  Open(EPOPUP_TYPE::PopupWaveDungeonEntryUI, entrance);
  Click("waveRewardBtn");
  EXPECT_TRUE(Find("completeObj"));
  record->rewardWaveCount = 0;
  // The second round changes nothing in the record. It catches a mark that is switched over at
  // each answer instead of being worked out from the count.
  for (int looks = 0; looks < 2; ++looks) {
    Managers::Server().Events().OnCheckAttendanceAck.Fire();
    Pass();
    EXPECT_FALSE(Find("completeObj"));
  }
}

// With the list of events emptied, the date can't come from a running event, and the window still
// has to open, change its difficulty and close.
TEST_F(Season, AWarWithoutEventsTellsWhenTheyBegin) {
  ZKUserInfo::my.userTimeEventList = {};
  Open(EPOPUP_TYPE::PopupTicketwar);
  Click("toggle_difHard");
  EXPECT_NE(Words("text_commingTime").find("13/7"), std::string::npos);
  Click("backBtn");
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupTicketwar));
}

// Awakening -----------------------------------------------------------------------------------------------

TEST_F(Season, ACompanionIsChosenOnceAndAwakensPartByPart) {
  auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::AwakenEvent);
  ZKUserInfo::ShowEventPopup(event);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventAwakenUnitSelect));
  Click("confirmBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  // The choice exists only after the server's answer. The next line dereferences it, so this wait
  // has to end the test when it fails.
  ASSERT_TRUE(Happens([&] { return bool(ZKUserInfo::GetChoiceAwakenData(*event)); }));
  int chosen = int(ZKUserInfo::GetChoiceAwakenData(*event)->selectedUnitID);
  EXPECT_TRUE(ZKUserInfo::CheckOwnUnit(chosen));
  ASSERT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupEventAwakenUnitSelect); }));
  Stack().CloseAllPopupBox();
  Pass();

  auto& manager = Managers::Mission();
  // The parts are taken in order: [0] is played through first, and [1] is opened at the end.
  auto part = ZKUserInfo::GetAwakenParts(Awakening::Unit, chosen)[0];
  ZKUserInfo::ShowEventPopup(event);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventAwakenMain));
  Click("openBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventAwakenMission));       // after the seal broke
  EXPECT_FALSE(Find("partClearBtn"));
  // Refilling must not leave lines over from the first filling. Only active lines are counted, so
  // inactive ones kept in the window do no harm.
  Managers::Server().Events().OnClearMissionAck.Fire(0);      // the list is filled anew
  auto lines = popup->GetAllInChildren<EventMissionScrollViewItem>();
  EXPECT_EQ(std::ranges::count_if(lines, [](auto* line) { return line->node().Active(); }),
            int(part.Missions().size()));
  // The client's list lets the window offer partClearBtn. The server's list, filled below, is what
  // its answer to the claim rests on. With only one of them filled, the button would be missing or
  // the claim would have nothing behind it.
  for (auto& mission : part.Missions()) manager.AddClearMissionID(mission->missionID);
  auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  for (auto& mission : part.Missions()) player.data->clearedMissionIDs.push_back(mission->missionID);
  Click("closeBtn");
  // Click searches in popup, which still points at the mission window just closed. It has to be
  // set to the main window before entryBtn can be found.
  popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupEventAwakenMain)->node();
  Click("entryBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventAwakenMission));
  Click("partClearBtn");
  EXPECT_TRUE(Happens([&] { return manager.IsClearMission(part.missionID); }));

  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventAwakenMain));
  auto next = ZKUserInfo::GetAwakenParts(Awakening::Unit, chosen)[1];
  // Gain and Spend share one result, so the client sees them as a single change. If the part asks
  // for 10, the player has earned 10 and holds one less than that gain brought him, and the part
  // must open all the same.
  ResultData changes;
  player.Gain(changes, next.requireItemType, next.requireItemCount);
  player.Spend(changes, next.requireItemType, 1);                // what was earned counts, not what is left
  player.Complete(changes);
  ZKUserInfo::SetResultData(changes);
  ASSERT_TRUE(Happens([this] { return Find("openBtn"); }));
  Click("openBtn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupEventAwakenMission));
}

// Two changes reach a window that stays open: its parts become complete, and then its event runs
// out. The second must tell the player before it closes the window.
TEST_F(Season, AnAwakeningEndsWithItsEvent) {
  auto parts = New<PBEventAwakenMain>();
  parts->unitID = 102;
  Open(EPOPUP_TYPE::PopupEventAwakenMain, parts);
  EXPECT_FALSE(Find("completeObj"));
  // Only the client's list is filled and no answer arrives, so OnChangeResult is fired by hand
  // below to make the window look again.
  for (auto& part : ZKUserInfo::GetAwakenParts(Awakening::Unit, 102))
    Managers::Mission().AddClearMissionID(part.missionID);
  ZKUserInfo::my.OnChangeResult.Fire();                      // as he is signed in again: the last answer was lost
  EXPECT_TRUE(Find("completeObj"));
  // The end is set to the present moment, so the event is over at the window's next look at the
  // clock.
  ZKUserInfo::GetUserTimeEvent(TimeEventType::AwakenEvent)->endTime = Clock::Utc();
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupConfirm));
  Click("ConfirmBtn");
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupEventAwakenMain); }));
}

TEST_F(Season, WhatIsOwnedBringsWhatItLacks) {
  // Asks what an awakening event would give, as a map from item to count. The last argument
  // answers the question of how many pieces are held, with the same number whatever item is asked
  // for. A map makes the comparison independent of the order of the gains.
  auto gains = [](Awakening event, std::int64_t chosen, int awake, std::int64_t pieces) {
    std::map<std::int64_t, std::int64_t> counts;
    for (auto& item : ZKUserInfo::GetAwakenGains(event, chosen, awake, [=](auto) { return pieces; }))
      counts[item->ItemType] = item->ItemCount;
    return counts;
  };
  using Counts = std::map<std::int64_t, std::int64_t>;       // six awakenings each
  // The item with three in the first row and the one that stands in for it make seven together: 3
  // + 4 here, and 0 + 7 once nothing is lacking. The weapon rows do the same. There, awakening 2
  // with one piece held fits 6 - 2 - 1 = 3 copies, and awakening 6 leaves none to give.
  EXPECT_EQ(gains(Awakening::Unit, 101, 2, 1), (Counts{{4'101'000, 3}, {1'014'000, 4}, {5'005'101, 4}}));
  EXPECT_EQ(gains(Awakening::Unit, 101, 5, 1000), (Counts{{1'014'000, 7}}));
  EXPECT_EQ(gains(Awakening::Weapon, 3'009'003, 2, 1), (Counts{{3'009'003, 3}, {1'016'000, 4}}));
  EXPECT_EQ(gains(Awakening::Weapon, 3'009'003, 6, 0), (Counts{{1'016'000, 7}}));
}

// The same choice is made twice, first refused and then accepted. The new weapon may be shown only
// after the second, and the refusal must leave the window usable.
TEST_F(Season, AWeaponIsAnnouncedWhenTheServerAgreed) {
  Open(EPOPUP_TYPE::PopupEventAwakenIgnitionSelect);
  Click("selectBtn");                                        // nothing was chosen
  EXPECT_FALSE(Find("confirmBtn"));
  Click("scrollView/Origin");
  Pass(1);
  Click("selectBtn");
  // The server looks up refusals by the name of the request, so only this one fails.
  world.server.game.refuse["SelectIgnitionAwakenEventReq"] = Errors::E_ChoiceAwakenEvent_SelectChoiceAwakenEventData;
  // Sets popup back to the selection at each call, since the yes/no question of the call before
  // has taken its place. A failed ASSERT in here leaves only the lambda, and the test goes on
  // behind it.
  auto choose = [&] {
    popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupEventAwakenIgnitionSelect)->node();
    Pass(1);
    Click("confirmBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
    Click("OkBtn");
    Pass(1);
  };
  choose();
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGetNewWeapon));
  world.server.game.refuse.clear();
  choose();
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupGetNewWeapon));
}

// Passes --------------------------------------------------------------------------------------------------

TEST_F(Season, APassPaysWhatWasReachedAndWhatIsBought) {
  // Two levels use up 50 of the 55 points, which leaves 5 of the 40 for the next one.
  Give(7'003'011, 55);                                       // the second level and five points more
  Open(EPOPUP_TYPE::PopupPackageShop);
  EXPECT_EQ(Words("pointText"), "5/40");
  EXPECT_EQ(Words("levelText"), Format(Text(28988), 2));
  auto pass = [] { return ZKUserInfo::GetSeasonPassData(2); };
  Touch("rewardScrollview/normalReward");                    // it is taken, not explained
  // One touch takes both levels that were reached. The paid row must stay at 0, as the pass is not
  // bought yet.
  ASSERT_TRUE(Happens([&] { return pass()->baseRewardCount == 2; }));
  EXPECT_EQ(pass()->cashRewardCount, 0);
  Stack().CloseAllPopupBox();
  Pass();

  // The pass is bought by gaining an item. No points are added, so the paid rewards that follow
  // belong to levels reached before the purchase.
  Give(7'003'012, 1);
  ASSERT_TRUE(Happens([&] { return pass()->buySeasonPass; }));
  Open(EPOPUP_TYPE::PopupPackageShop);
  EXPECT_FALSE(Find("shopOpenBtn"));
  Click("rewardScrollview/Origin");
  EXPECT_TRUE(Happens([&] { return pass()->cashRewardCount == 2; }));
}

// Tells a glide from a jump, and a glide that was asked for from one that would disturb the
// player. Both are read from the position of the list's content.
TEST_F(Season, APassGlidesToTheLevelsThatComeNext) {
  Give(7'003'011, 200);
  Open(EPOPUP_TYPE::PopupPackageShop);
  Click("rewardScrollview/Origin");
  auto& content = *Part<ScrollView>("rewardScrollview").content;
  auto at = [&] { return content.AnchoredPosition().y; };
  auto from = at();
  // The first movement is caught on its way. Had the list jumped to its end at once, it could not
  // be further along a second later, and the check below would fail.
  ASSERT_TRUE(Happens([&] { return at() != from; }));
  auto onTheWay = at();
  Pass(1);
  EXPECT_GT(at(), onTheWay);

  Part<ScrollView>("rewardScrollview").SetVerticalPosition(1);
  auto whereHeLooks = at();
  // The gain has nothing to do with this pass, yet it brings a change of results like those that
  // matter. The window may refresh its numbers but must leave the list where it is.
  Give(1'001'000, 1);                                        // as a fight in the field does meanwhile
  Pass(1);
  EXPECT_EQ(at(), whereHeLooks);
}

// A round counts when the slowest mission has been paid for it, so the number shown is the
// smallest of the missions' reward counts.
TEST_F(Season, ARoundIsDoneWhenEachMissionHasPaidOnceMore) {
  auto event = ZKUserInfo::GetUserTimeEvent(TimeEventType::AllRepeatMission);
  auto missions = DataManager::GetEventMission(event->eventSubID);
  auto paid = [&](int times) {
    for (auto& row : missions) Managers::Mission().GetMission(row->missionID)->rewardClearCount = times;
  };
  // With one mission at 3 and the others at 2, the text must say 2 of 5. The order matters: paid
  // sets them all and would undo the single 3.
  paid(2);
  Managers::Mission().GetMission(missions[0]->missionID)->rewardClearCount = 3;
  auto window = New<PBEvent>();
  // Opens the window on this event, whichever would come first otherwise.
  window->select = true;
  window->selectEventType = event->eventType;
  Open(EPOPUP_TYPE::PopupEvent, window);
  EXPECT_EQ(Words("repeatCountText"), Format(Text(939045), 2, 5));
  paid(5);
  // At 5 of 5 the missions are also marked as cleared. Then the answer is fired by hand, because
  // nothing was claimed from the server.
  for (auto& row : missions) Managers::Mission().AddClearMissionID(row->missionID);
  Managers::Server().Events().OnClearMissionAck.Fire(missions[0]->missionID);
  Pass();
  EXPECT_TRUE(Find("completeObj"));
  EXPECT_EQ(Words("repeatCountText"), Format(Text(939045), 5, 5));
}

TEST_F(Season, AMinigameIsEnteredBesideItsMissionsAndShop) {
  // Starts anew from an empty stack, so that the second visit doesn't depend on where the first
  // one ended.
  auto enter = [&] {
    Stack().CloseAllPopupBox();
    Pass();
    ZKUserInfo::ShowEventPopup(ZKUserInfo::GetUserTimeEvent(TimeEventType::BingoEvent));
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupWuskEventEntry));
  };
  enter();
  EXPECT_FALSE(Find("missionAlarmObj"));
  // Progress is counted from this start, so lowering it finishes the mission without a fight. The
  // small gift after it only brings a change of results, which makes the open window look again.
  Managers::Mission().GetMission(1601)->startMissionCount = -5;  // it is done in the field meanwhile
  Give(1'001'000, 1);
  EXPECT_TRUE(Find("missionAlarmObj"));
  EXPECT_FALSE(Find("prevButton"));
  Click("nextButton");
  // The way back appears only after leaving the first page.
  EXPECT_TRUE(Happens([&] { return Find("prevButton"); }));
  Click("btnEvent");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupEventBingo));
  enter();
  Click("btnShop");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEvent));
}

// One claim may cover several steps of a mission, and the window must then show the step that
// comes next.
TEST_F(Season, ThePlayersFirstDaysHaveMissionsThatGoUpStepByStep) {
  Open(EPOPUP_TYPE::PopupSelectBoostingServer);
  Click("boostingMissionBtn");
  Click("boostingBuffBtn");                                  // too late
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBoostingServerMission));
  Pass(1);
  auto& player = *world.server.game.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  // The start is lowered on the client and on the server's player in one assignment. The client
  // needs it to offer the claim, the server to grant it. The global Find is named with ::, as the
  // fixture has a Find of its own for nodes.
  auto& mission = *Managers::Mission().GetMission(939402);
  ::Find(player.data->missions, &MissionData::missionID, 939402)->startMissionCount = mission.startMissionCount = -3;
  Click("summonToggle");
  Click("growToggle");
  // The button belongs to the group chosen last, so the toggles have to come first.
  Click("missionClearBtn");
  EXPECT_TRUE(Happens([] { return Managers::Mission().GetMission(939402)->rewardClearCount == 2; }));
  Pass(1);
  auto texts = popup->GetAllInChildren<Label>();
  EXPECT_TRUE(std::ranges::any_of(texts, [&](Label* label) { return label->text == Format(Text(939144), 10); }));
}

TEST_F(Season, TheWeeksExtrasAreToldWithThoseOfTheNext) {
  // Two groups take turns, so each row names the full text of its own group and the short one of
  // the other: group 1 shows 939161 and announces 939164, group 2 shows 939165 and announces
  // 939160.
  for (auto& [group, now, next] : {std::tuple{1, 939161, 939164}, {2, 939165, 939160}}) {
    ZKUserInfo::my.weeklyContentsBuffInfo->weeklyContentsBuffList[0]->targetBuffGroup = group;
    Open(EPOPUP_TYPE::PopupBurningTime);
    auto texts = popup->GetAllInChildren<Label>();
    for (int text : {now, next})
      EXPECT_TRUE(std::ranges::any_of(texts, [&](Label* label) { return label->text == Text(text); })) << text;
    // The group is set without an event, so the window has to be opened anew to read it.
    Stack().CloseAllPopupBox();
    Pass();
  }
}

TEST_F(Season, TheRabbitTellsThatTheGiftPassIsFree) {
  Open(EPOPUP_TYPE::PopupAttendance_10day);
  // The bubble isn't there at first. Find guards Words, which needs the label to exist.
  EXPECT_TRUE(Happens([&] { return Find("rabbit_bubble_text") && Words("rabbit_bubble_text") == Text(70377); }));
}

TEST_F(Season, TheNewsComeWithPicturesFromTheServer) {
  // What the server answers from is set before the request goes out. The banner list must have
  // arrived before the window is opened on it.
  world.server.game.gifts = true;
  world.server.players.Find(ZKUserInfo::GetAccountID())->data->afkTraningData->floor = 2;
  Managers::Server().Send(GetPopupBannerReq());
  ASSERT_TRUE(Happens([] { return !ZKUserInfo::GetAllPopupBannerEnableList().empty(); }));
  Open(EPOPUP_TYPE::PopupEventBanner);
  EXPECT_TRUE(Happens([&] { return Find("smallBannerScrollView/image"); }));  // hidden until it has come
}

TEST_F(Season, AnotherWeekBringsOtherExtrasWhileThePlayerIsInTheHub) {
  auto group = [] { return ZKUserInfo::my.weeklyContentsBuffInfo->weeklyContentsBuffList[0]->targetBuffGroup; };
  // Searches the whole scene instead of popup, as the hub's own label is meant at first and no
  // window is open.
  auto told = [] {
    std::set<std::string> texts;
    for (auto* label : Scene::FindAll<Label>()) texts.insert(label->text);
    return texts;
  };
  // Moving the clock alone tells the client nothing. The request for the season's data brings the
  // new week's group.
  auto passWeek = [] {
    Clock::SetUtc(Clock::Utc() + TimeSpan::Days(7));
    Managers::Server().Send(GetSeasonDataReq());
  };
  // The group at the start depends on the world, so the texts are chosen from it. If it is 1, the
  // hub goes from 939160 to 939164, and the second week, back at group 1, must show 939161 in the
  // open window.
  int before = group();
  EXPECT_TRUE(Happens([&] { return told().contains(Text(before == 1 ? 939160 : 939164)); }));
  world.server.game.gifts = true;
  passWeek();
  EXPECT_TRUE(Happens([&] { return group() != before && told().contains(Text(before == 1 ? 939164 : 939160)); }));
  Open(EPOPUP_TYPE::PopupBurningTime);                       // tells them in full
  passWeek();
  EXPECT_TRUE(Happens([&] { return told().contains(Text(before == 1 ? 939161 : 939165)); }));
}
