// A guest goes into his house, furnishes it and lets somebody live there.
#include "model/popups/house.hpp"
#include "../guest.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "core/notices.hpp"
#include "core/tutorial.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/scroll.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/house/agit_scene.hpp"
#include "scenes/house/deco_edit.hpp"
#include "screens/house/relics.hpp"
#include "state/clock.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/house/expeditions.hpp"
#include "state/house/house_alarms.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/story/lessons.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/unit_info_scroll_view.hpp"

namespace {

using State = AgitRoom::State;

struct House : Guest {
  Handle<AgitSceneInit> house;

  void SetUp() override {
    // Has to stand before the base signs the guest in.
    world.server.game.rich = true;
    Guest::SetUp();
    Managers::Mission().MissionShortcut(Defines::ShortCut::AgitScene, -1);
    // The scene may exist before it is ready, so bAgitOpen is awaited as well.
    ASSERT_TRUE(Happens([] { return AgitSceneInit::Current() && AgitSceneInit::Current()->bAgitOpen; }));
    house = AgitSceneInit::Current();
    // The house is no popup, but as popup is the root of Find, setting it here lets Click and Part
    // work on the lobby.
    popup = &house->node();
    // From here on an error in the log fails the test, even if its own checks pass. The watcher
    // starts after the journey, so errors logged on the way aren't counted.
    WatchLog([](LogLevel level, std::string_view text) {
      if (level == LogLevel::Error) ADD_FAILURE() << text;
    });
    Pass(1);
  }
  // Takes the watcher away, so that it doesn't report into a later test.
  void TearDown() override { WatchLog({}); }
  // Floors count from 1 and the list from 0: Room(2) is roomList[1].
  AgitRoom& Room(int floor) { return *house->roomList[std::size_t(floor - 1)]; }

  // Puts a decoration into room 2 by request, without the editor, and gives it no start column. It
  // waits for exactly one arrangement, so the room has to be empty before.
  void Place(int decoration) {
    auto placed = New<AgitArrangement>();
    placed->agitFloor = 2;
    placed->agitObjectType = Defines::AgitObjectType::Decoration;
    placed->objectUID = decoration;
    Managers::Server().Send(ArrangeDecoAgitDataReq(2, {placed}));
    ASSERT_TRUE(Happens([&] { return Room(2).listArrangement.size() == 1; }));
  }
  // The lantern that welcomed a guest stands in his house, and its time is over.
  static constexpr int Lantern = 13003005;
  void PlaceLentTooLong() {
    // The lantern is placed while it is still lent. Its end is then moved a minute into the past
    // on the server alone, so the client learns of it from an answer.
    Place(Lantern);
    auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
    ::Find(player.data->items, &ItemData::ItemType, Lantern)->limitedTime = Clock::Utc() - TimeSpan::Minutes(1);
  }

  // The mouse presses what is seen there, and drags it if it shall go elsewhere.
  void Drag(Vec3 from, Vec3 to, double rest = 0) {
    // Points of the world become pixels through the house's view at the moment of each call, so a
    // drag that moves the view is still aimed rightly.
    auto pixel = [this](Vec3 at) { return house->View().ToScreen(at).XY(); };
    Input::MovePointer(pixel(from));
    Input::PressPointer(pixel(from));
    // How long the button is held before it moves: 0 gives one frame, 0.5 gives int(0.5 * 20 + 1)
    // = 11 frames of 0.05 seconds.
    Pass(rest);
    Input::MovePointer(pixel(to));
    // One frame between moving and letting go, so that the new position is seen while the button
    // is still down.
    Pass(0);
    Input::ReleasePointer(pixel(to));
    Pass();
  }
};

// It is taken back from the room, with what it brought him.
TEST_F(House, ALentDecorationGoesWhenItsTimeIsOver) {
  auto& home = *ZKUserInfo::my.agitData;
  // The lent lantern has brought exactly one entry of the collection, the one that must be gone at
  // the end.
  ASSERT_EQ(home.agitCollectionEventData.size(), 1u);
  PlaceLentTooLong();
  // Opening the collection is what makes the client hear from the server that the time is over.
  Click("agitCollectionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitCollection));
  EXPECT_TRUE(Room(2).listArrangement.empty());
  EXPECT_TRUE(home.agitCollectionEventData.empty());
  EXPECT_FALSE(ZKUserInfo::GetItemInfoByItemType(Lantern));
}

// Or nothing else could be placed beside it.
TEST_F(House, ALentDecorationGoesWithWhicheverAnswerTakesItBack) {
  PlaceLentTooLong();
  // A request that has nothing to do with decorations; its answer has to clear the room as well.
  Managers::Server().Send(StartAgitExpeditionReq(Expeditions::Offered()[0]->expeditionIndex, {101}));
  EXPECT_TRUE(Happens([&] { return Room(2).listArrangement.empty(); }));
}

TEST_F(House, ALentDecorationThatGoesAsSomebodyMovesInKeepsNobodyElseOut) {
  PlaceLentTooLong();
  auto& room = Room(2);
  for (int unit : {101, 102}) {
    // The lambda captures nothing and gets the room and the unit as parameters, which a coroutine
    // keeps in its own frame. Captures would live in the lambda object, and that one is gone while
    // the task still waits.
    room.Run([](AgitRoom& room, int unit) -> Task<> { co_await room.ChangeRoomUnit(unit, -1); }(room, unit));
    Pass(1);
  }
  // Both have moved in, although the lantern was taken away during the first request.
  EXPECT_EQ(room.listAgitUnit.size(), 2u);
}

TEST_F(House, ALentDecorationCantBeTakenInHandWhenItsTimeIsOver) {
  auto& room = Room(2);
  auto lantern = ZKUserInfo::GetItemInfoByItemType(Lantern);
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  // Both copies get the same end, one minute from now, so client and server agree on when it is
  // over.
  lantern->limitedTime = ::Find(player.data->items, &ItemData::ItemType, lantern->ItemType)->limitedTime =
      Clock::Utc() + TimeSpan::Minutes(1);
  house->SelectDeco(room);
  Pass(1);
  ASSERT_TRUE(Find("eventTimeObj"));
  // The button is kept while the time label is still there; afterwards it couldn't be found
  // through that label.
  auto* lent = Find("eventTimeObj")->GetInParents<Button>();
  // Two minutes on, the loan of one minute is over, and the label has to vanish by itself.
  Clock::SetUtc(Clock::Utc() + TimeSpan::Minutes(2));
  ASSERT_TRUE(Happens([&] { return !Find("eventTimeObj"); }));
  lent->Click();
  Pass();
  // DECO_TEST would mean that the lantern is in the player's hand. The old button must not get him
  // there.
  EXPECT_EQ(room.state, State::DECO);
}

// Else each answer that left it there would bring the next request.
TEST_F(House, ALentDecorationIsThePlayersByTheServersClock) {
  auto lantern = ZKUserInfo::GetItemInfoByItemType(Lantern);
  lantern->limitedTime = Clock::Utc() - TimeSpan::Minutes(1);
  // The loan ended a minute ago by this clock, but the server's is set five minutes back, so four
  // minutes are left by it.
  ZKUserInfo::SetCurrentTime(Clock::Utc() - TimeSpan::Minutes(5));  // this device is fast
  house->SelectDeco(Room(2));
  EXPECT_TRUE(Find("eventTimeObj"));
}

// What is gained meanwhile leaves the page as it is. A lent picture is none of the player's.
TEST_F(House, DecorationsAreSeenPageByPage) {
  constexpr int Painting = 5;
  auto& home = *ZKUserInfo::my.agitData;
  Click("agitCollectionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitCollection));
  Click("nextPageBtn");
  // On the last page there is no way further, which here means that there are two pages.
  EXPECT_FALSE(Find("nextPageBtn"));
  // Fires the event of a gain while the second page is open. The page text must still say 2 of 2.
  Managers::Server().Events().OnCollectionGodInventoryAck.Fire(0);
  Pass();
  EXPECT_EQ(Words("pageText"), Format(Text(940761), 2, 2));
  EXPECT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupPush); }));
  auto lent = New<AgitCollectionEventData>();
  lent->agitCollectionID = Painting;
  lent->endTime = Clock::Utc() + TimeSpan::Days(1);
  home.agitCollectionEventData.push_back(lent);
  // With the player's own collection emptied, the lent picture is the one entry that remains, so
  // the frames have nothing of his to show.
  home.agitCollectionData.clear();
  Click("hideBtn");
  EXPECT_FALSE(Find("noneObj"));
  Click("frameToggle");
  EXPECT_TRUE(Find("noneObj"));
}

// A floor's pot of flowers goes from the list to the room, to another place, and back.
TEST_F(House, ADecorationIsPlacedMovedAndPutAway) {
  // Does nothing unless the folder PICTURES is named, so the pictures here don't affect the
  // checks.
  Picture("lobby");
  auto& room = Room(2);
  house->SelectRoom(room);
  Pass(1);
  Click("roomDecoBtn");
  EXPECT_EQ(room.state, State::DECO);
  Picture("deco");
  // A reference to the room's grid, so that later calls of Taken see what has changed in the
  // meantime.
  auto& stands = room.housingSystem->Grid();
  // A tap on the entry takes the decoration in hand, which is the change from DECO to DECO_TEST.
  Part("scrollView/Origin").Click();
  Pass();
  EXPECT_EQ(room.state, State::DECO_TEST);
  Picture("hold");
  Click("okBtn");
  ASSERT_TRUE(Happens([&] { return room.state == State::DECO; }));
  EXPECT_TRUE(stands.Taken({0, 0}));
  EXPECT_EQ(room.listArrangement.size(), 1u);
  // Showing the floor's cells brings up the "Taken" node. Its position has to be the default cell,
  // the same corner that the grid reports as taken.
  room.housingSystem->SetShow(Defines::AgitDecoType::AgitDecoFloor);
  EXPECT_EQ(room.housingSystem->TryGetPosition(*Scene::FindNode("Taken")), Cell());
  room.housingSystem->SetShow({});

  // Gives a point in the second row, as rows count from 0 like columns.
  auto at = [&](int column) { return room.housingSystem->GetWorldPosition({column, 1}); };
  Drag({0, 4, 0}, {0, 4, 0});  // a press beside the list puts it away
  ASSERT_EQ(room.state, State::VIEW);
  Drag(at(1), at(1), 0.5);  // too short to pick anything up
  EXPECT_EQ(room.state, State::VIEW);
  // Half a second wasn't enough to pick the pot up, 1.2 seconds are.
  Drag(at(1), at(1), 1.2);
  ASSERT_EQ(room.state, State::DECO_TEST);
  // While it is held, its old cells are free, so it doesn't stand in its own way.
  EXPECT_FALSE(stands.Taken({0, 0}));
  Drag(at(1), at(9));
  // The notice is open while the back key is pressed, and the key still has to reach the pot that
  // is held.
  ShowPush("A notice comes.");
  ASSERT_TRUE(Happens([] { return IsOpen(EPOPUP_TYPE::PopupPush); }));
  BackKey::Press();  // it goes back to where it was, also under a notice
  EXPECT_TRUE(stands.Taken({0, 0}));
  BackKey::Press();

  Drag(at(1), at(1), 1.2);
  // The pot starts at column 0 and is held at column 1. Let go at column 9, it starts at 9 - 1 =
  // 8, and the extra 0.1 must not push it a column further.
  Drag(at(1), at(9) + Vec3(0.1f, 0, 0));
  Click("moveBtn");
  ASSERT_TRUE(Happens([&] { return room.state == State::DECO; }));
  EXPECT_FALSE(stands.Taken({0, 0}));
  EXPECT_EQ(room.listArrangement[0]->startLBX, 8);
  BackKey::Press();

  // Column 9 is the pot's second one now, as it starts at 8.
  Drag(at(9), at(9), 1.2);
  Part("delBtn").Click();
  // Three presses lead from the decorating out of the room while the deletion is still unanswered.
  // The answer then has to find the room in state OUT and leave it so.
  BackKey::Press();  // the player doesn't wait for the answer
  BackKey::Press();
  BackKey::Press();
  ASSERT_TRUE(Happens([&] { return room.listArrangement.empty(); }));
  Pass();
  EXPECT_EQ(room.state, State::OUT);
  EXPECT_FALSE(stands.Taken({8, 0}));
}

TEST_F(House, WhoLooksThroughHisDecorationsStaysThereAsHePlacesThem) {
  auto& room = Room(2);
  house->SelectDeco(room);
  Pass(1);
  auto& list = Part<ScrollView>("scrollView");
  list.movement = ScrollMovement::Free;                       // these few nearly fit
  // Scrolled away from the start, so that a list that is built anew and jumps back would be
  // noticed.
  list.MoveContent({-200, 0});
  Pass();
  ZKUserInfo::my.OnChangeResult.Fire();                       // something comes meanwhile
  Pass();
  EXPECT_EQ(list.content->AnchoredPosition(), Vec2(-200, 0));
  // Takes the decoration in hand without a tap on the list, which could itself move the scroll
  // position.
  room.SetDecoSimulate(&*Tables().AgitDecoInfo.Find(&AgitDecoInfoScript::itemType, 13003001));
  Pass();
  Click("okBtn");
  ASSERT_TRUE(Happens([&] { return room.state == State::DECO && room.listArrangement.size() == 1; }));
  Pass();
  EXPECT_EQ(list.content->AnchoredPosition(), Vec2(-200, 0));
}

// Its place still looks free then, and the next one would stand in it.
TEST_F(House, TakesNothingInHandUntilTheLastOneIsSaved) {
  auto& room = Room(2);
  house->SelectDeco(room);
  Pass(1);
  // The answer now takes a second, which leaves time to try a second decoration before the first
  // is saved.
  world.server.game.delay = 1;
  Part("scrollView/Origin").Click();
  Pass();
  Click("okBtn");
  BackKey::Press();
  // Called on the button directly: the tap arrives, and it is the room that has to refuse it while
  // Saving is true.
  Part("scrollView/Origin").Click();
  EXPECT_EQ(room.state, State::DECO);
  // Once the answer is there, the same tap works.
  ASSERT_TRUE(Happens([&] { return !room.Saving(); }));
  Part("scrollView/Origin").Click();
  EXPECT_EQ(room.state, State::DECO_TEST);
}

// What he did as the line broke is there when the player is back, though nobody answered it.
TEST_F(House, ShowsWhatALostAnswerHasBrought) {
  constexpr int Seabird = 1, Flowers = 13003001;
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  ASSERT_FALSE(bool(Find("infoBtn")));
  // From here to the cut, just the server's record is changed: the level, a decoration and a
  // guardian. The client can learn of these when it connects again.
  player.data->agitData->agitLevel = 5;
  auto placed = New<AgitArrangement>();
  placed->agitFloor = 2;
  placed->agitObjectType = Defines::AgitObjectType::Decoration;
  placed->objectUID = Flowers;
  player.data->agitArrangements.push_back(placed);
  auto guardian = New<AgitSeafishData>();
  guardian->seafishID = Seabird;
  guardian->seafishLevel = 1;
  player.data->agitSeafish.push_back(guardian);
  world.server.game.CutAll();
  EXPECT_TRUE(Happens([&] { return Words("lvText") == Format(Text(940600), 5); })) << Words("lvText");
  EXPECT_EQ(Room(1).currentRoomSpace->spaceExpand, 5);
  // The pot was stored without a start column, yet it has to show up at column 12, as the client
  // counts the columns anew for the larger room.
  EXPECT_TRUE(Room(2).housingSystem->Grid().Taken({12, 0}));  // the room has grown to the left, too
  EXPECT_TRUE(Happens([&] { return Find("levelUp") || Find("dayReward"); }));
}

TEST_F(House, TellsWhatCanBeDoneWhateverBringsOrTakesWhatItNeeds) {
  // Counts the openBtn nodes that are seen. The comma adds to the count first and then returns
  // true, so the walk goes on.
  auto tabs = [&] {
    int seen = 0;
    house->node().Walk(Hidden::Skip, [&](Node& node) { return seen += node.name == "openBtn", true; });
    return seen;
  };
  auto before = tabs();
  // Takes away what the next level costs, so the hint that the house can be enlarged has to go:
  // one tab less.
  RemoveAll(ZKUserInfo::my.Items, &ItemData::ItemType,
            DataManager::GetAgitLevelUpScript(ZKUserInfo::my.agitData->agitData->agitLevel)->costType);
  ZKUserInfo::my.OnChangeResult.Fire();
  EXPECT_EQ(tabs(), before - 1);
  auto expedition = New<Expeditions::Record>();
  expedition->expeditionState = Defines::AgitExpeditionStateType::Doing;
  // The expedition is still under way and ends in two seconds, so the tab has to appear through
  // the passing of time, without an answer.
  expedition->endTime = Clock::Utc() + TimeSpan::Seconds(2);
  ZKUserInfo::my.agitData->agitExpeditionDatas.push_back(expedition);
  EXPECT_TRUE(Happens([&] { return tabs() == before; }));     // it is back
}

TEST_F(House, CanBeZoomedAfterARoomCutTheZoomingShort) {
  // The room is chosen in the same frame, so this zooming of half a second is broken off.
  house->Zoom(2, 0.5f);
  house->SelectRoom(Room(1));
  Pass(1);
  house->LeaveRoom();
  Pass(1);
  float before = house->View().orthographicSize;
  house->Zoom(2, 0.5f);
  Pass(1);
  // The second zoom has to reach its full 2, measured from the size the view has after leaving the
  // room.
  EXPECT_FLOAT_EQ(house->View().orthographicSize, before + 2);
}

// The view ends where they can be seen, however far they have moved apart.
TEST_F(House, AWideRoomIsSeenFromWallToWall) {
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  // The server's level is set to 4, so that a single request leads to 5 and to the widest room
  // this test needs.
  player.data->agitData->agitLevel = 4;
  auto& room = Room(1);
  Managers::Server().Send(AgitLevelUpReq());
  ASSERT_TRUE(Happens([&] { return room.currentRoomSpace->spaceExpand == 5; }));
  EXPECT_EQ(Words("lvText"), Format(Text(940600), 5));
  house->SelectRoom(room);
  Pass(1);
  for (int side : {-1, 1}) {
    // Dragging to the right shows what lies left: for side -1 the target is x = 4, for side 1 it
    // is -4. Ten drags are meant to reach the end of the view, wherever it begins.
    for (int i = 0; i < 10; ++i) Drag({0, 2, 0}, {-4.f * float(side), 2, 0});
    auto wall = side < 0 ? room.RoomCurrentWidth().first : room.RoomCurrentWidth().second;
    auto edge = house->View().ToWorld({side < 0 ? 0 : Screen::Size().x, 0, 100}).x;
    // The screen has to end 0.4 beyond the wall on either side: at wall - 0.4 on the left and at
    // wall + 0.4 on the right.
    EXPECT_NEAR(edge, wall + 0.4f * float(side), 0.01) << side;
  }
}

TEST_F(House, HasTheLookThatWasChosenAsTheLineBroke) {
  Click("agitSkinBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitSkinSelect));
  // The choice is written on the server alone, as if the answer to it had been lost.
  world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID)->data->agitData->agitSkinType = 1;
  world.server.game.CutAll();
  // The handle becomes empty when the old scene is gone, so the new look comes with a house that
  // is loaded anew.
  EXPECT_TRUE(Happens([&] { return !house; }));
  EXPECT_TRUE(Happens([] { return AgitSceneInit::Current() && AgitSceneInit::Current()->bAgitOpen; }));
  EXPECT_EQ(AgitSceneInit::Shown().agitData->agitSkinType, 1);
  EXPECT_FALSE(Managers::Popup().IsShowPopup());
}

// A room that grows to the left counts its columns anew. The server hears of it with a request of its own.
TEST_F(House, KeepsItsDecorationsInPlaceAlsoWhenTheLineBreaksAsItGrows) {
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  auto& room = Room(2);
  Place(13003001);
  // The place of the first column in the world before the room grows. Comparing columns would say
  // little, since they are counted anew.
  auto before = room.housingSystem->GetWorldPosition({0, 0});
  // The server leaves this one request unanswered, so the room stays at Saving with its new
  // columns unsent.
  world.server.game.ignore = {"ArrangeDecoAgitDataReq"};
  Managers::Server().Send(AgitLevelUpReq());
  ASSERT_TRUE(Happens([&] { return room.Saving(); }));
  Pass(0);
  // On the screen the decoration must not jump, even before the server knows its new column.
  EXPECT_EQ(Scene::FindFirst<DecoItem>()->node().WorldPosition().x, before.x);
  world.server.game.CutAll();
  ASSERT_TRUE(Happens([] { return !Managers::Server().IsConnected(); }));
  // Answers are allowed again before the client is back; otherwise its next try would be left
  // waiting, too.
  world.server.game.ignore.clear();
  ASSERT_TRUE(Happens([&] { return !room.Saving(); }));
  // The column that the server holds now, seen in the grown room, has to be the same place in the
  // world as before.
  EXPECT_EQ(room.housingSystem->GetWorldPosition({player.data->agitArrangements[0]->startLBX, 0}), before);
}

TEST_F(House, KeepsItsDecorationsInPlaceAlsoWhenItGrowsAgainBeforeTheLineBreaks) {
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  auto& room = Room(2);
  // Waits for the server's level and not for the client's, so it also works while answers are held
  // back.
  auto grow = [&](int level) {
    Managers::Server().Send(AgitLevelUpReq());
    return Happens([&] { return player.data->agitData->agitLevel == level; });
  };
  for (int level : {2, 3}) ASSERT_TRUE(grow(level));
  Pass(1);
  Place(13003001);
  auto before = room.housingSystem->GetWorldPosition({0, 0});
  // As soon as the new columns are sent, answers take 30 seconds. The house can then grow again
  // while this request is still open.
  auto hang = world.server.game.asked.Subscribe([this](auto& name, auto&) {
    if (name == "ArrangeDecoAgitDataReq") world.server.game.delay = 30;
  });
  ASSERT_TRUE(grow(4));
  // The delay is set by the subscription above, so a value over 0 tells that the columns have been
  // sent.
  ASSERT_TRUE(Happens([&] { return world.server.game.delay > 0; }));
  ASSERT_TRUE(grow(5));
  // Ended before the cut, or the request that is sent after reconnecting would set the delay
  // again.
  hang.End();
  world.server.game.CutAll();
  world.server.game.delay = 0;
  ASSERT_TRUE(Happens([&] { return room.currentRoomSpace->spaceExpand == 4; }));
  Pass(2);
  EXPECT_EQ(room.housingSystem->GetWorldPosition({player.data->agitArrangements[0]->startLBX, 0}), before);
}

// Over a slow line he could pay twice, or furnish a room meanwhile whose columns are about to move.
TEST_F(House, HoldsStillUntilItHasGrown) {
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  // A reference into the server's record, so the comparison at the end sees how often the house
  // was really enlarged.
  auto& level = player.data->agitData->agitLevel;
  int before = level;
  world.server.game.delay = 5;
  Click("agitUpgradeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitLevelUp));
  Click("levelUpBtn");
  Pass(1);
  BackKey::Press();
  // Touch goes through the pointer, so whatever lies on top takes the press, as it would for a
  // finger. Both buttons have to be out of reach while the answer is on its way.
  for (auto* button : {"levelUpBtn", "closeBtn"}) Touch(button);
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupAgitLevelUp));
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupAgitLevelUp); }));
  EXPECT_FALSE(Stack().IsOpenBlockInputPopup());
  // One level more and not two, although the button was touched a second time.
  EXPECT_EQ(level, before + 1);
}
TEST_F(House, HoldsStillUntilItsGuardianHasGrown) {
  constexpr int Seabird = 1;
  Managers::Server().Send(OpenSeafishReq(Seabird));
  ASSERT_TRUE(Happens([] { return bool(ZKUserInfo::GetAgitSeafishData(Seabird)); }));
  auto material = ZKUserInfo::GetItemInfoByItemType(DataManager::GetSeafishLevelInfo(Seabird, 1)->levelupMaterialType);
  // Empties the client's stock and keeps the old count, to give it back below while the window is
  // open.
  auto held = std::exchange(material->ItemCount, 0);
  auto page = New<PBAgitSeafishInfo>();
  page->seafishID = Seabird;
  page->startState = Defines::PopupAgitSeafishInfo_EPAGE::PAGE2;
  Open(EPOPUP_TYPE::PopupAgitSeafishInfo, page);
  EXPECT_FALSE(Part("levelUpBtn").interactable);
  material->ItemCount = held;
  // The count was changed by hand, so the window has to be told; the button becomes usable again
  // through this event.
  ZKUserInfo::my.OnChangeResult.Fire();                       // it was bought over the window
  world.server.game.delay = 1;
  Click("levelUpBtn");
  EXPECT_TRUE(Stack().IsOpenBlockInputPopup());
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupAgitSeafishInfo); }));
  EXPECT_EQ(ZKUserInfo::GetAgitSeafishData(Seabird)->seafishLevel, 2);
}

TEST_F(House, AUnitMovesInIsReplacedAndMovesOut) {
  auto& room = Room(1);
  house->SelectRoom(room);
  Pass(1);
  Click("joinUnitParent/joinUnitOrigin");
  EXPECT_EQ(room.state, State::MODIFY_UNIT);
  Picture("units");
  auto& units = Part<UnitInfoScrollView>("unitScrollView");
  // Both numbers are read before the first choice, because that choice closes the list.
  int first = units.GetItem()[0]->info->UnitID, second = units.GetItem()[1]->info->UnitID;
  // Sets the selection directly, which the room takes as a tap on that unit.
  units.selectUnit.Set(first);
  ASSERT_TRUE(Happens([&] { return room.state == State::VIEW; }));
  ASSERT_EQ(room.listAgitUnit.size(), 1u);
  EXPECT_EQ(room.listAgitUnit[0]->unitid, first);
  Pass(1);
  Picture("living");
  EXPECT_TRUE(Happens([&] { return !Managers::Popup().IsShowPopup(); }));

  Click("joinUnitParent/joinUnitOrigin");
  Part<UnitInfoScrollView>("unitScrollView").selectUnit.Set(second);
  // The place is taken already, so a second unit has to bring up a question before it replaces the
  // first.
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  Click("OkBtn");
  // The question had become the place to search in; the buttons that follow belong to the house.
  popup = &house->node();
  ASSERT_TRUE(Happens([&] { return room.listAgitUnit.size() == 1 && room.listAgitUnit[0]->unitid == second; }));
  Pass(1);
  Click("joinUnitParent/joinUnitOrigin");
  Click("unitSelectUI/releaseBtn");
  EXPECT_TRUE(Happens([&] { return room.listAgitUnit.empty(); }));
}

TEST_F(House, AnAnswerThatComesLateLeavesTheDecoratorAtWork) {
  auto& room = Room(2);
  house->SelectRoom(room);
  Pass(1);
  Click("joinUnitParent/joinUnitOrigin");
  // The unit is chosen with the answer a second away, so that the player can close the list and
  // start decorating before it comes.
  world.server.game.delay = 1;
  auto& units = Part<UnitInfoScrollView>("unitScrollView");
  units.selectUnit.Set(units.GetItem()[0]->info->UnitID);
  Click("closeModfitBtn");
  Click("roomDecoBtn");
  ASSERT_EQ(room.state, State::DECO);
  ASSERT_TRUE(Happens([&] { return room.listAgitUnit.size() == 1; }));
  Pass(1);
  // The arrival of the unit sets a room that is choosing units to VIEW, as another test shows, but
  // must leave one in DECO alone.
  EXPECT_EQ(room.state, State::DECO);
}

TEST_F(House, AUnitThatMovesInLateDisturbsNobodyInAnotherRoom) {
  house->SelectRoom(Room(1));
  Pass(1);
  // Sets the state directly and skips the button, since the way into the list isn't what is
  // tested.
  Room(1).state.Set(State::MODIFY_UNIT);
  Pass();
  world.server.game.delay = 1;
  Part<UnitInfoScrollView>("unitScrollView").selectUnit.Set(ZKUserInfo::my.Units[1]->UnitID);
  // One press closes the list of units, the next leaves the room, while the request of room 1 is
  // still open.
  BackKey::Press();
  BackKey::Press();
  house->SelectRoom(Room(2));
  Room(2).state.Set(State::MODIFY_UNIT);                     // with its own list open
  EXPECT_TRUE(Happens([this] { return !Room(1).listArrangement.empty(); }));
  Pass();
  // The answer belongs to room 1. Room 2 has a list of its own open, and it has to stay open.
  EXPECT_EQ(Room(2).state, State::MODIFY_UNIT);
}

// The list would offer him again, and a tap would send him away.
TEST_F(House, AUnitThatMovedInAsTheLineBrokeIsNoLongerOffered) {
  auto& room = Room(1);
  house->SelectRoom(room);
  Pass(1);
  Click("joinUnitParent/joinUnitOrigin");
  // A unit moves in by the same request as a decoration, so this cuts the line just as it is sent.
  auto cut = world.server.game.asked.Subscribe([this](auto& name, auto&) {
    if (name == "ArrangeDecoAgitDataReq") world.server.game.CutAll();
  });
  auto& units = Part<UnitInfoScrollView>("unitScrollView");
  units.selectUnit.Set(units.GetItem()[0]->info->UnitID);
  // No answer came, so the room can learn of the unit when the client has connected again.
  EXPECT_TRUE(Happens([&] { return room.listAgitUnit.size() == 1; }));
  EXPECT_EQ(room.state, State::VIEW);
}

// From the board over the offers to the units, and home again with what they found.
TEST_F(House, AnExpeditionLeavesAndBringsItsRewards) {
  Click("agitExpeditionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpedition));
  Picture("board");
  Click("expeditionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpeditionRequestSelect));
  Picture("requests");
  Click("selectBtn");
  // Without units nobody can be sent out; the automatic choice below fills the places.
  EXPECT_FALSE(Part("startBtn").interactable);
  Click("autoSelectBtn");
  Pass(1);
  Picture("select");
  Click("startBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpeditionRequestComplete));
  Picture("confirm");
  Click("confirmButton");
  ASSERT_TRUE(Happens(
      [] { return !IsOpen(EPOPUP_TYPE::PopupAgitExpeditionRequestSelect); }));  // one at a time may run
  // The entries are references to the client's own records, so changing running[0] further down
  // changes what the board shows.
  auto running = Expeditions::UnderWay();
  ASSERT_EQ(running.size(), 1u);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpedition));
  Pass(1);
  Picture("running");
  EXPECT_FALSE(Part("allClearBtn").interactable);

  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  // The end is moved into the past on both sides: the client has to offer completeBtn, and the
  // server has to agree that the units are back.
  for (auto& expedition : player.data->agitExpeditionDatas) expedition->endTime = Clock::Utc() - TimeSpan::Minutes(1);
  running[0]->endTime = Clock::Utc() - TimeSpan::Minutes(1);
  ASSERT_TRUE(Happens([&] { return Find("completeBtn"); }));
  Click("completeBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpeditionGetReward));
  Pass(2);
  Picture("reward");
  EXPECT_TRUE(Expeditions::UnderWay().empty());

  Stack().ClosePopupBox(EPOPUP_TYPE::PopupAgitExpeditionGetReward);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpedition));
  auto left = Words("expeditionCount");
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  // The next day the count of expeditions has to change while the board stays open.
  EXPECT_TRUE(Happens([&] { return Words("expeditionCount") != left; }));
}

// The earlier choice knows only those who live in the house, and asks for its price once a day.
TEST_F(House, WhoLivesThereGoesAlone) {
  // This window is opened by its name, as it has no type of its own, and it is found under
  // Unnumbered from then on.
  Stack().ShowPopupBox("PopupAgitExpeditionRequestSelect_old");
  ASSERT_TRUE(Sees(Unnumbered));
  // Kept because refreshing opens other windows, and popup has to come back to this one by hand.
  auto offers = popup;
  Click("selectBtn");
  // Nobody lives in the house yet, so there is nobody to choose.
  EXPECT_TRUE(Find("noneUnitObj"));
  Click("roomSelectUi/closeBtn");
  // Inside this test the name house means the client's data and hides the scene of the fixture.
  auto& house = *ZKUserInfo::my.agitData;
  Click("refreshBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpeditionRefresh));
  Click("weekToggle");
  world.server.game.luck.assign(8, 0);          // a relic is offered
  Click("refreshBtn");
  popup = offers;
  ASSERT_TRUE(Happens([&] { return house.agitData->expeditionUpdateCount == 1; }));
  Pass(1);
  Click("refreshBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));  // only whether the good ones may go
  Click("CancelBtn");
  popup = offers;
  auto living = New<AgitArrangement>();
  living->agitFloor = 1;
  living->agitObjectType = Defines::AgitObjectType::Unit;
  // An inhabitant is stored under an item number made from the type and the unit, not under the
  // bare 102.
  living->objectUID = ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, 102, 0);
  house.agitArrangements.push_back(living);
  Click("selectBtn");
  Picture("single");
  Click("roomSelectUi/scrollView/Origin");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpeditionRequestComplete));
  Click("confirmButton");
  ASSERT_TRUE(Happens([] { return !IsOpen(Unnumbered); }));
  ASSERT_EQ(Expeditions::UnderWay().size(), 1u);
  // The unit is asked for by its plain number again, so the way back from the item number is
  // checked as well.
  EXPECT_TRUE(house.CheckExpeditionInProgressUnit(102));
}

TEST_F(House, AllExpeditionsThatAreBackAreTakenAtOnce) {
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  // Raised on both sides, because at the first level one expedition at a time may run and two are
  // needed here.
  player.data->agitData->agitLevel = ZKUserInfo::my.agitData->agitData->agitLevel = 4;
  for (int unit : {101, 102}) {
    auto offers = Expeditions::Offered();
    Managers::Server().Send(StartAgitExpeditionReq(offers[0]->expeditionIndex, {unit}));
    // An offer that is taken disappears from the list, so the next round picks a different one as
    // its first.
    ASSERT_TRUE(Happens([&] { return Expeditions::Offered().size() < offers.size(); }));
  }
  // The two lists are copied here, but their entries are references, so the new end reaches the
  // records of both server and client.
  for (auto& known : {player.data->agitExpeditionDatas, Expeditions::UnderWay()})
    for (auto& expedition : known) expedition->endTime = Clock::Utc() - TimeSpan::Minutes(1);
  EXPECT_TRUE(Happens([&] { return Find("agitExpeditionIcon"); }));
  Open(EPOPUP_TYPE::PopupAgitExpedition);
  world.server.game.luck = {0};  // at least the first brings its bonus
  Click("allClearBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpeditionGetRewardList));
  EXPECT_TRUE(Happens([&] { return Find("enhanceText"); }));
  EXPECT_TRUE(Expeditions::UnderWay().empty());
}

// Twice the offers have nothing rare. The third ones have, and nobody pays for more.
TEST_F(House, ASearchPaysUntilItFindsWhatIsWanted) {
  // The number of random draws that one refreshed set of offers takes, 6 * 8 = 48.
  constexpr std::size_t Draws = 6 * 8;  // for other offers
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  auto& house = *ZKUserInfo::my.agitData;
  Open(EPOPUP_TYPE::PopupAgitExpeditionRequestSelect);
  auto search = popup;
  Click("filter");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpeditionFilter));
  Click("rareRelicToggle");
  EXPECT_FALSE(Part<Toggle>("rareRelicToggle").isOn);  // the house is too small
  // Both records are raised, so that the client lets the filter be chosen and the server accepts
  // it.
  player.data->agitData->agitLevel = house.agitData->agitLevel = 5;
  Click("rareCitizenToggle");
  EXPECT_FALSE(Part("confirmBtn").interactable);  // in which state?
  Click("awakedCitizenToggle");
  EXPECT_FALSE(Part<Toggle>("awakedCitizenToggle").isOn);  // none is
  // A second press takes this wish back; what remains is the rare relic alone.
  Click("rareCitizenToggle");
  Click("rareRelicToggle");
  auto& luck = world.server.game.luck;
  // Three sets take 3 * 48 = 144 draws. Those are 0 except number 96, the first of the third set,
  // so the wanted relic turns up there and not sooner.
  luck.assign(3 * Draws, 0);
  luck[2 * Draws] = 0.75;  // of the rare grade
  Click("confirmBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitExpeditionRefresh));
  Click("refreshBtn");
  popup = search;
  ASSERT_TRUE(Happens([&] { return !Find("dimScreen") && house.agitData->expeditionUpdateCount; }));
  // Three refreshes are counted, which means the search stopped at the set that had it.
  EXPECT_EQ(house.agitData->expeditionUpdateCount, 3);
  EXPECT_TRUE(Find("scrollView/foundObj"));
  auto price = Words("costValueText");
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));     // when it begins low again
  EXPECT_TRUE(Happens([&] { return Words("costValueText") != price; }));
}

// Four cards are shuffled; whichever is picked, the expedition brings everything.
TEST_F(House, ACardEndsAnExpedition) {
  auto offer = Expeditions::Offered()[0];
  Managers::Server().Send(StartAgitExpeditionReq(offer->expeditionIndex, {101}));
  ASSERT_TRUE(Happens([] { return Expeditions::UnderWay().size() == 1; }));
  auto arg = New<PBAgitExpeditionRewardSelect>();
  arg->data = Expeditions::UnderWay()[0];
  // The expedition has just begun, so the window is told to finish it at once and not to wait for
  // its end.
  arg->completeImmediately = true;
  Open(EPOPUP_TYPE::PopupAgitExpeditionRewardSelect, arg);
  Pass(3);
  Picture("cards");
  Click("rewardBtns");
  ASSERT_TRUE(Happens([] { return Expeditions::UnderWay().empty(); }));
  EXPECT_TRUE(Happens([&] { return Find("CloseBtn"); }));
}

TEST_F(House, EveryWayOfTheLobbyOpensAndCanBeLeft) {
  struct Way {
    const char* button;
    EPOPUP_TYPE popup;
  };
  for (auto& way : {Way{"agitUpgradeBtn", EPOPUP_TYPE::PopupAgitLevelUp},
                    {"rankBtn", EPOPUP_TYPE::PopupAgitRank},
                    {"relicCombineBtn", EPOPUP_TYPE::PopupAgitRoomRelic},
                    {"citizenCollectionBtn", EPOPUP_TYPE::PopupAgitCitizenCollectionInfo},
                    {"agitInfoBtn", EPOPUP_TYPE::PopupAgitCurrentInfo},
                    {"agitSkinBtn", EPOPUP_TYPE::PopupAgitSkinSelect},
                    {"agitCollectionBtn", EPOPUP_TYPE::PopupAgitCollection}}) {
    // The round before left popup at a window that is closed now.
    popup = &house->node();
    Click(way.button);
    ASSERT_TRUE(Sees(way.popup)) << way.button;
    Pass(1);
    Picture(way.button);
    BackKey::Press();
    // The back key has to be enough to leave, and the window must be gone before the next button
    // is pressed.
    ASSERT_TRUE(Happens([&] { return !IsOpen(way.popup); })) << way.button;
  }
  Pass(1);
  // The answer takes a second now. Input has to be blocked in the meantime, though the window
  // isn't there yet.
  world.server.game.delay = 1;
  popup = &house->node();
  Click("agitCollectionBtn");
  EXPECT_TRUE(Stack().IsOpenBlockInputPopup());  // or it would lie over what he does until then
}

TEST_F(House, ARelicFindsItsPlaceAndFourMakeOne) {
  Click("relicCombineBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitRoomRelic));
  Click("equipEffectInfoBtn");
  Picture("info");
  BackKey::Press();
  Pass();
  EXPECT_FALSE(Find("equipEffectInfObj"));
  Click("closeBtn");  // only the list goes
  EXPECT_TRUE(Happens([this] { return !Find("ownRelicListObj"); }));
  Click("relicBtn");
  Click("scrollView/Origin");
  Picture("offer");
  Click("unSelectEquipBtn");
  EXPECT_FALSE(Find("equipBtn"));
  Click("scrollView/Origin");
  Click("equipBtn");
  auto& places = ZKUserInfo::my.agitData->agitRelic;
  // A relic is in place when some entry has an itemUID above 0. The same test is used for putting
  // it in and for taking it out.
  auto filled = [&] { return Has(places, [](auto& place) { return place.itemUID > 0; }); };
  ASSERT_TRUE(Happens(filled));
  Pass(1);
  Picture("mounted");
  Click("removeBtn");
  ASSERT_TRUE(Happens([&] { return !filled(); }));
  // Sets the toggle itself and runs some frames, so that the page for combining can come up.
  Part<Toggle>("combineToggle").isOn = true;
  Pass();
  Click("autoSelect");
  Click("materialSlotList/materialBtn");  // gives its relic back
  // One relic was taken out of the full set, so not a single combination is possible any more.
  EXPECT_EQ(Words("combineCount"), Format(Text(940710), 0));
  Pass(0.5);
  Click("autoSelect");
  Picture("fusion");
  auto& bench = Part<AgitRoomRelicCombineUI>("combineUI");
  EXPECT_TRUE(bench.IsFullMaterial());
  // Empties the bench in one go; no slot may be full and no entry in the list may still look
  // chosen.
  bench.MaterialAllRemove();
  EXPECT_FALSE(bench.IsFullMaterial() || Find("scrollView/selectObj"));
  Pass(0.5);
  Click("autoSelect");
  Click("combineBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitRoomRelicFusionResult));
  ASSERT_TRUE(Happens([&] { return Find("closeBtn"); }));
  Picture("fused");
}

// The player went in by himself: the tutorial that begins there points at the first room, then at its menu,
// leads in, and lets go of him at last.
TEST_F(House, TheTutorialPointsAtTheFirstRoom) {
  auto& tutorial = Managers::Get<PlayingTutorial>();
  tutorial.playTutorialID = ZKUserInfo::HouseKeeping;
  // Fires the event that the tutorial would send, and gives the house a few frames to react.
  auto ask = [&](TutorialEventType what) {
    TutorialEvent event;
    event.tutorialEventType = what;
    tutorial.OnDispatchTutorial.Fire(event);
    Pass();
  };
  ask(TutorialEventType::TutorialAgitRoomEffect);
  EXPECT_TRUE(Find("tutorialRoomEffect"));
  Picture("room-effect");
  ask(TutorialEventType::TutorialAgitRoomSelect);
  EXPECT_FALSE(Find("tutorialRoomEffect"));
  EXPECT_TRUE(Find("tutorialRoomMenuEffect"));
  Picture("menu-effect");
  ask(TutorialEventType::TutorialAgitRoomMenuEffect);
  EXPECT_FALSE(Find("tutorialRoomMenuEffect"));
  EXPECT_EQ(Room(1).state, State::VIEW);
  // The back key has no effect in this step. After TutorialAgitEnd the same key leaves the room.
  BackKey::Press();  // nobody leaves before it is over
  EXPECT_EQ(Room(1).state, State::VIEW);
  ask(TutorialEventType::TutorialAgitEnd);
  BackKey::Press();
  EXPECT_EQ(Room(1).state, State::OUT);
  // Put back, because the tutorial belongs to the Managers and not to this fixture.
  tutorial.playTutorialID = -1;
}

TEST_F(House, LettersCallACitizenWhoJoinsASet) {
  world.server.game.luck = {0.9, 0};  // of the letters' own rarity
  Click("citizenCollectionBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitCitizenCollectionInfo));
  Click("getReward");
  EXPECT_TRUE(Happens([] { return !ZKUserInfo::my.agitData->agitCitizenCollection.empty(); }));
  ASSERT_TRUE(Happens([] { return Managers::Popup().IsShowPopup(); }));
  Stack().CloseAllPopupBox();
  Pass();
  // Opens the window on its page for fusion directly, by the state in its argument.
  auto page = New<PbAgitRoomRelic>();
  page->state = Defines::PopupAgitRoomRelic_ESTATE::AGIT_FUSION;
  Open(EPOPUP_TYPE::PopupAgitRoomRelic, page);
  Click("agitCitizenFusionUI/autoSelectBtn");
  Picture("letters");
  Click("agitCitizenFusionUI/fusionBtn");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupAgitCitizenFusionResult));
  Stack().CloseAllPopupBox();
  // This window isn't asked for by the test: it has to follow by itself once the result is closed.
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupAgitCitizenAwakeResult));
  Pass(3);
  Picture("awake");
}

// Who has friendship to share gives it to the first tap of the day, and cheers.
TEST_F(House, ATappedCompanionGivesTheDaysFriendship) {
  constexpr int Protagonist = 2, Friend = 105;
  auto& room = Room(1);
  house->SelectRoom(room);
  auto moveIn = [&](int unit, std::size_t all) {
    room.Run([](AgitRoom& room, int unit) -> Task<> { co_await room.ChangeRoomUnit(unit, -1); }(room, unit));
    // Waits for the total of inhabitants, so a second unit can't be taken for moved in while just
    // the first is there.
    return Happens([&] { return room.listAgitUnit.size() == all; });
  };
  ASSERT_TRUE(moveIn(Protagonist, 1));
  EXPECT_FALSE(HouseAlarms::UnitReward());  // his friendship can't grow
  ASSERT_TRUE(moveIn(Friend, 2));
  EXPECT_TRUE(HouseAlarms::UnitReward());
  Pass(1);
  // Reads the label anew on each call, from the second inhabitant, who is the friend.
  auto gives = [&] { return room.listAgitUnit[1]->node().Find("RewardCount")->Get<Label>()->text.Get(); };
  auto before = gives();
  Managers::Server().Send(AgitLevelUpReq());
  EXPECT_TRUE(Happens([&] { return gives() != before; })) << before;  // a larger house gives more
  // Enlarging the house may open windows, and they would catch the press that is meant for the
  // unit.
  ASSERT_TRUE(Happens([] { return !Managers::Popup().IsShowPopup(); }));
  auto area = room.listAgitUnit[1]->Area();
  // The middle of the unit is turned into a pixel right before the press, from where it stands
  // now.
  auto pixel = house->View().ToScreen({area.middle.x, area.middle.y, 0}).XY();
  Input::MovePointer(pixel);
  Input::PressPointer(pixel);
  Pass();
  Input::ReleasePointer(pixel);
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));  // there is room for more
  auto points = ZKUserInfo::GetUnitInfo(Friend)->friendshipPoint;
  Click("OkBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupAgitDailyRewardUnit));
  Pass(2);
  Picture("friendship");
  // The amount isn't fixed, but it has to have grown, and the alarm has to be quiet afterwards.
  EXPECT_GT(ZKUserInfo::GetUnitInfo(Friend)->friendshipPoint, points);
  EXPECT_FALSE(HouseAlarms::UnitReward());
}

// Somebody who has sold the decoration elsewhere can't put it up here: the room is as it was, and goes on.
TEST_F(House, ARefusedDecorationLeavesTheRoomAsItWas) {
  auto& room = Room(2);
  house->SelectDeco(room);
  Pass(1);
  auto& stove = *Tables().AgitDecoInfo.Find(&AgitDecoInfoScript::itemType, 13003001);
  room.SetDecoSimulate(&stove);
  Pass();
  auto& player = *world.server.players.Find(ZKUserInfo::my.accountInfo->AccountID);
  // Removed from the server's record alone: the client still holds the decoration in hand and asks
  // for something that is refused.
  RemoveAll(player.data->items, &ItemData::ItemType, stove.itemType);
  Click("okBtn");
  ASSERT_TRUE(Happens([&] { return room.state == State::DECO; }));
  EXPECT_TRUE(room.listArrangement.empty());
  EXPECT_FALSE(room.housingSystem->Grid().Taken({0, 0}));
  // If the room still thought it was saving, the next decoration couldn't be taken in hand.
  EXPECT_FALSE(room.Saving());
}

// Needs no world, as FitInto works from two sizes alone. The scale is the smaller of the two
// ratios of limit to size, but at most 1, and the speed is its inverse.
TEST(HouseActor, IsMadeToFitAndThenMovesFaster) {
  struct Case {
    Vec2 size, limit;
    float scale, speed;
  };
  // For {1, 3} the ratios are 1.5 and 0.5, so the scale is 0.5 and the speed 2. For {2, 1.2} they
  // are 0.75 and 1.25, which gives 0.75 and 4/3. {1, 1} would have room for 1.5, but nobody is
  // enlarged, so both stay 1.
  for (auto& one :
       {Case{{1, 3}, {1.5f, 1.5f}, 0.5f, 2}, {{2, 1.2f}, {1.5f, 1.5f}, 0.75f, 4 / 3.f}, {{1, 1}, {1.5f, 1.5f}, 1, 1}}) {
    auto fit = AgitUnit::FitInto(one.size, one.limit);
    EXPECT_FLOAT_EQ(fit.scale, one.scale);
    EXPECT_FLOAT_EQ(fit.speed, one.speed);
  }
}

}  // namespace
