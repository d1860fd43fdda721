// Rooms for raids: opened, filled, and left after a fight that everybody in it wins.
#include "../sample/visitor.hpp"
#include "guest.hpp"
#include "core/game_connection.hpp"
#include "engine/ui/input_field.hpp"
#include "model/popups/bosses.hpp"
#include "screens/raids/raid_parts.hpp"
#include "server/residents.hpp"
#include "state/guild/guild.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/social/friends.hpp"
#include "ui/widgets/drop_down.hpp"

// Plays raids from the lobby through the room to the result, with other players on the same
// server. The player acts through clicks or through requests sent directly; a Visitor signs in as
// somebody else and asks the server in his own name. Find, Part and Click work on popup, which
// Sees moves to a popup that has come up and LookAtRoom to the room, so a test must turn to the
// right one before it goes on. Several tests cut the line with CutAll or change the server's rooms
// behind the client's back, then wait until the screen has caught up.
struct RaidRooms : Guest {
  void SetUp() override {
    // Set before the base's SetUp, so that whatever happens there already meets a rich server.
    world.server.game.rich = true;
    Guest::SetUp();
  }
  // The picker is found even while it is hidden, so this can be called before there is a room to
  // see. Its parent is the node under which the parts of the room and the result are looked up.
  void LookAtRoom() { popup = Scene::FindFirst<RaidUnitPicker>(Hidden::Include)->node().Parent(); }
};

TEST_F(RaidRooms, AreOpenedForABossAndFoughtFrom) {
  Open(EPOPUP_TYPE::PopupBossRaidBossSelect);
  Click("selectBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  Click("createRoomBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidCreateRoom));
  Click("difficultyHormal");
  Click("createBtn");
  LookAtRoom();
  ASSERT_TRUE(Happens([&] { return Find("startBtn"); }));
  EXPECT_EQ(Raids::Info().CurrentRoomInfo->contentsLevel, 1);
  // Read inside the room: opening one costs no entry yet, the fight takes it.
  int free = Raids::FreeEntries();
  Click("startBtn");
  ASSERT_TRUE(Happens([&] { return Find("result/successObj"); }));
  EXPECT_TRUE(Find("result/user1/unit1"));
  EXPECT_FALSE(Find("result/user2"));      // he was alone
  EXPECT_EQ(Raids::FreeEntries(), free - 1);
  EXPECT_TRUE(BackKey::Press());           // the result's, then the room's, not that of the menu below
  EXPECT_FALSE(Find("result/successObj"));
  Click("seat1/change1Btn");
  EXPECT_TRUE(Find("unitScrollView"));     // his own unit
  EXPECT_TRUE(BackKey::Press());
  auto& chat = CurrentScene<IDungeonState>()->ChatVisibleObservable();
  // The chat and the system menu are shown in turn over the room. Back must close just the one on
  // top and leave the room standing; only the last Back, after the loop, leaves it.
  for (auto* over : {&chat, &Stack().systemMenuVisible}) {  // opened before he was called here
    over->Set(true);
    EXPECT_TRUE(BackKey::Press());
    Pass(1);
    EXPECT_TRUE(!*over && Find("partyObj"));
  }
  EXPECT_TRUE(BackKey::Press());
  EXPECT_TRUE(Happens([&] { return !Find("partyObj"); }));
}

TEST_F(RaidRooms, AreOpenToFriendsAlsoWhenTheLineBrokeMeanwhile) {
  // Sent before the handler below is subscribed, so this request is not the one that gets cut.
  Managers::Server().Send(GetFriendInfoReq());               // some of the people there want to know him
  ASSERT_TRUE(Happens([] { return !ZKUserInfo::GetReceiveFriendList().empty(); }));
  Managers::Server().Send(AcceptFriendReq(ZKUserInfo::GetReceiveFriendList()[0]->FriendID));
  ASSERT_TRUE(Happens([] { return ZKUserInfo::GetFriendCount() == 1; }));
  Managers::Server().Send(CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType(1), 0, false));
  ASSERT_TRUE(Happens([] { return bool(Raids::Info().CurrentRoomInfo); }));
  Open(EPOPUP_TYPE::PopupInviteUser, New<PBInviteUserdArg>());
  bool lost = false;
  auto cuts = world.server.game.asked.Subscribe([&](auto& name, auto&) {
    // Only the first request breaks the line. The exchange sets the flag as it tests it, so the
    // one sent again after reconnecting gets through; without it every attempt would be cut.
    if (name == "GetFriendInfoReq" && !std::exchange(lost, true)) world.server.game.CutAll();
  });
  Click("friendToggle");
  EXPECT_TRUE(Happens([&] { return Find("userScrollView/profile"); }));
  // The break is mended quietly: the list fills, and no message is left for the player to close.
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConfirm));
  // The handler refers to lost, a local of this test, and must not outlive it.
  cuts.End();
}

TEST_F(RaidRooms, AreOpenToTheGuildAlsoWhenTheHostHasNotLookedAtIt) {
  Managers::Server().Send(CreateGuildReq(Defines::GuildJoinType::freeJoin, "Lanterns", "", 0, 1, 1, 1, 1));
  ASSERT_TRUE(Happens([] { return ZKUserInfo::my.guildData->guildInfo->guildUID > 0; }));
  Open(EPOPUP_TYPE::PopupInviteUser, New<PBInviteUserdArg>());
  // No guild screen was opened before, so the toggle itself has to bring the members.
  Click("guildToggle");
  EXPECT_TRUE(Happens([&] { return Find("userScrollView/profile"); }));
}

TEST_F(RaidRooms, TheLobbyRemembersTheDifficultyAndTakesOtherUnitsAlong) {
  auto arg = New<PBBossRaidInfo>();
  // The same argument opens the lobby a second time below, so the difficulty is remembered for the
  // same boss.
  arg->info = Tables().MultiBossInfo.Rows()[0];
  Open(EPOPUP_TYPE::PopupBossRaidLobby, arg);
  ASSERT_TRUE(Happens([&] { return Find("unit2/profile"); }));
  EXPECT_TRUE(Happens([&] {
    // The picture may come later than the profile, so a missing sprite means waiting on, not
    // failure.
    auto element = Part<Image>("unit2/elementTypeImage").sprite.Get();
    return element && element->name.starts_with("typeicon_power_");
  }));
  // A copy, because the stored party changes below and the old units are needed for comparison.
  auto before = ZKUserInfo::CopyOfParty(Defines::PartyType::MultiRaid);
  Click("changeUnit1Btn");
  EXPECT_FALSE(Part<Button>("picker/units/button").interactable);  // the strongest is in already
  auto& picker = *popup->GetInChildren<RaidUnitPicker>();
  // Whether an item can be clicked is read anew at its turn, so one that an earlier click has
  // disabled is passed over.
  for (auto& item : picker.units->GetItem()) if (item->button->interactable) item->button->Click();
  Click("picker/confirmBtn");
  EXPECT_TRUE(Happens([&] {
    return ZKUserInfo::GetPartyInfo(Defines::PartyType::MultiRaid)->CharacterType1 != before->CharacterType1;
  }));
  // Only the first place was opened for a change, so the second keeps its unit.
  EXPECT_EQ(ZKUserInfo::GetPartyInfo(Defines::PartyType::MultiRaid)->CharacterType2, before->CharacterType2);

  Part<DropDown>("difficultyBtn").Choose(1);
  Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupBossRaidLobby);
  Pass();
  Open(EPOPUP_TYPE::PopupBossRaidLobby, arg);
  EXPECT_EQ(Part<DropDown>("difficultyBtn").chosen.Get(), 1);
}

TEST_F(RaidRooms, TheHostAsksAMemberForSomebodyElse) {
  Managers::Server().Send(CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType(1), 0, false));
  LookAtRoom();
  ASSERT_TRUE(Happens([&] { return Find("startBtn"); }));
  Visitor mate(world.server);
  auto mateID = mate.SignIn("Una")->AccountID;
  // The mate joins by the UID of the room the client has just opened; from here on the second seat
  // has an owner.
  mate.Ask("JoinMultiRaidRoom", {{"roomUID", Raids::Info().CurrentRoomInfo->roomUID}});
  ASSERT_TRUE(Happens([&] { return Find("seat2/change2Btn"); }));
  Click("seat2/friendRegisterBtn");
  EXPECT_TRUE(Happens([&] { return !Find("seat2/friendRegisterBtn"); }));  // he is asked once
  Click("seat2/change2Btn");
  Click("emoticonUI/emoticonOrigin");
  ASSERT_TRUE(Happens([&] { return Find("seat2/changeUnit2EmoticonImage"); }));
  // Choosing an emoticon closes the selection by itself.
  EXPECT_FALSE(Find("emoticonUI"));
  Pass(1);
  Picture("emoticon");
  // The mate hears of it too, with his own account as the target.
  EXPECT_EQ(mate.Take<PSendPartyEmoticonNot>()->targetAccountID, mateID);
  // The picture goes away on its own after a while. The next part needs it still standing when the
  // mate leaves.
  EXPECT_TRUE(Happens([&] { return !Find("seat2/changeUnit2EmoticonImage"); }));

  // Kept apart, because the UID is needed again after the host has left and no longer has a
  // current room.
  auto room = Raids::Info().CurrentRoomInfo->roomUID;
  auto ask = [&] {
    ASSERT_TRUE(Happens([&] { return Find("seat2/change2Btn"); }));
    Click("seat2/change2Btn");
  };
  ask();
  Click("emoticonUI/emoticonOrigin");
  // Full opacity shows that the emoticon is up and not yet fading. What removes it below is the
  // mate's leaving, not its own end.
  ASSERT_TRUE(Happens([&] { return Part<Image>("seat2/changeUnit2EmoticonImage").color->a == 1; }));
  mate.Ask("LeaveMultiRaidRoom");
  ASSERT_TRUE(Happens([&] { return Find("seat2/emptySlotBtn"); }));
  EXPECT_FALSE(Find("seat2/changeUnit2EmoticonImage"));      // the next one there wasn't asked

  mate.Ask("JoinMultiRaidRoom", {{"roomUID", room}});
  // Opens the selection and chooses nothing, so it is still open when the room is left.
  ask();
  Click("exitRoomBtn");                    // now the mate is the host
  ASSERT_TRUE(Happens([&] { return !Find("partyObj"); }));
  Managers::Server().Send(JoinMultiRaidRoomReq(room));
  // He comes back as a member, so he gets a ready button and not the start button of a host.
  ASSERT_TRUE(Happens([&] { return Find("readyBtn"); }));
  Pass(1);
  // The selection left open during the first stay must not come back with the room.
  EXPECT_FALSE(Find("emoticonUI"));
}

TEST_F(RaidRooms, AreLeftByWhoWasSentAwayWhileHisLineWasBroken) {
  Managers::Server().Send(CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType(1), 0, false));
  LookAtRoom();
  ASSERT_TRUE(Happens([&] { return Find("partyObj"); }));
  Click("dungeonInfoBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  // The lobby is opened from inside a room, so it offers no new one.
  EXPECT_FALSE(Find("createRoomBtn"));
  auto arg = New<PBBossRaidInfo>();
  arg->info = Tables().MultiBossInfo.Rows()[0];
  Open(EPOPUP_TYPE::PopupBossRaidCreateRoom, arg);
  // The room goes while the line is down, so no message tells the client. It can find out only
  // after it has connected again, and then has to clear the room and the popup over it by itself.
  world.server.game.CutAll();
  world.server.players.world.All<MultiRaidRoomClientData>().clear();
  // The popups opened meanwhile moved the lookup away from the room.
  LookAtRoom();
  EXPECT_TRUE(Happens([&] { return !Find("partyObj"); }));
  EXPECT_TRUE(Happens([&] { return !IsOpen(EPOPUP_TYPE::PopupBossRaidCreateRoom); }));  // it has no settings any more
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  EXPECT_TRUE(Find("createRoomBtn"));
}

TEST_F(RaidRooms, NobodyIsCalledIntoOneByAHostWhoWasTooLate) {
  Managers::Server().Send(CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType(1), 0, false));
  LookAtRoom();
  ASSERT_TRUE(Happens([&] { return Find("seat2/emptySlotBtn"); }));
  Click("seat2/emptySlotBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupInviteUser));
  PTimeOutStartMultiRaidNot news;
  news.roomData = New<MultiRaidRoomClientData>();            // the others stay in it
  // The notice goes straight to this account, without waiting for a real time limit. Whoever has
  // lost his room must not go on inviting people into it.
  world.server.game.Tell(ZKUserInfo::GetAccountID(), news);
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupInviteUser); }));
}

TEST_F(RaidRooms, ANeighbourComesAlongWhenHeIsCalled) {
  Managers::Server().Send(GetFriendInfoReq());               // the residents move in
  Managers::Server().Send(CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType(1), 0, false));
  LookAtRoom();
  ASSERT_TRUE(Happens([&] { return Find("seat2/emptySlotBtn"); }));
  Click("seat2/emptySlotBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupInviteUser));
  auto& all = world.server.players.All();
  // Looks for one of the residents who is about at the moment. The check against the end comes
  // before the iterator is used for his name.
  auto neighbour = std::ranges::find_if(all, [](auto& player) { return sample::IsAbout(*player); });
  ASSERT_TRUE(neighbour != all.end());
  Part<InputField>("nickNameInput").text = (*neighbour)->data->accountInfo->NickName.str();
  Click("searchBtn");
  ASSERT_TRUE(Happens([&] { return Find("inviteBtn"); }));
  Click("inviteBtn");
  // The invitation popup was the current one; the seats are in the room.
  LookAtRoom();
  // Only the second seat fills, and the neighbour gets ready without being asked. The third stays
  // empty, as only one was invited.
  ASSERT_TRUE(Happens([&] { return Find("seat2/readyObj"); }));
  EXPECT_FALSE(Find("seat3/readyObj"));
  Click("startBtn");
  EXPECT_TRUE(Happens([&] { return Find("result/user2/unit1"); }));
  Click("result/confirmBtn");
  Click("exitRoomBtn");
  EXPECT_TRUE(Happens([&] { return !Find("partyObj"); }));
  // When the host goes, the neighbour does not keep the room alive on the server.
  EXPECT_TRUE(world.server.players.world.All<MultiRaidRoomClientData>().empty());
}

TEST_F(RaidRooms, WhoWasSentAwayWhileHisLineWasLostIsNoLongerShownInTheRoom) {
  LookAtRoom();
  // The same break twice: first the room is still there after it, then the server has dropped it.
  // The client must keep it in the one case and forget it in the other, so it can neither cling to
  // an old room nor throw away a good one.
  for (bool stays : {true, false}) {
    Managers::Server().Send(CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType(1), 0, false));
    ASSERT_TRUE(Happens([&] { return Find("startBtn"); }));
    if (!stays) world.server.players.world.All<MultiRaidRoomClientData>() = {};
    world.server.game.CutAll();
    ASSERT_TRUE(Happens([] { return !Managers::Server().IsConnected(); }));
    ASSERT_TRUE(Happens([] { return Managers::Server().IsConnected(); }));
    Pass(1);
    EXPECT_EQ(bool(Find("partyObj")), stays);
    // The screen and the stored room are checked apart, as one could be cleared without the other.
    EXPECT_EQ(bool(Raids::Info().CurrentRoomInfo), stays);
  }
}

TEST_F(RaidRooms, WhoOpensOneAsHisLineBreaksFindsHimselfInIt) {
  LookAtRoom();
  // Kept because the popups on the way to creating a room move the lookup, and the room is looked
  // at again in the end.
  auto room = popup;
  Open(EPOPUP_TYPE::PopupBossRaidBossSelect);
  Click("selectBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  Click("createRoomBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidCreateRoom));
  auto cut = world.server.game.asked.Subscribe([&](auto& name, auto&) {
    // The line goes as the server is asked for the room, so the client can't count on an answer.
    // It has to learn after reconnecting that it is in one.
    if (name == "CreateMultiRaidRoomReq") world.server.game.CutAll();
  });
  Click("createBtn");
  popup = room;
  EXPECT_TRUE(Happens([&] { return Find("startBtn"); }));
  // The lobby he came from must make way for the room, as after an ordinary start.
  EXPECT_TRUE(Happens([] { return !IsOpen(EPOPUP_TYPE::PopupBossRaidLobby); }));
  cut.End();
}

TEST_F(RaidRooms, TheLobbyOffersRoomsAgainToWhomeverHisHostSendsAway) {
  Visitor host(world.server);
  host.SignIn("Una");
  host.Ask("CreateMultiRaidRoom", {{"contents", 1}});
  // The host's room is the only one on the server, so it is the first in the list.
  Managers::Server().Send(
      JoinMultiRaidRoomReq(world.server.players.world.All<MultiRaidRoomClientData>()[0]->roomUID));
  LookAtRoom();
  ASSERT_TRUE(Happens([&] { return Find("dungeonInfoBtn"); }));
  Click("dungeonInfoBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  EXPECT_FALSE(Find("createRoomBtn"));
  host.Ask("KickMultiRaid", {{"targetAccountID", ZKUserInfo::GetAccountID()}});
  // The lobby stays open throughout, and its button has to return by itself once he is no longer
  // in a room.
  EXPECT_TRUE(Happens([&] { return Find("createRoomBtn"); }));
}

TEST_F(RaidRooms, AreEnteredWhereASeatIsLeft) {
  // A deque never moves its elements when it grows at the end, so each visitor stays where he was
  // built.
  std::deque<Visitor> others;
  for (auto* name : {"Una", "Tova", "Rike", "Wim", "Ivo"}) others.emplace_back(world.server).SignIn(name);
  // A reference to the server's own list, so the rooms opened below appear in it.
  auto& rooms = world.server.players.world.All<MultiRaidRoomClientData>();
  others[0].Ask("CreateMultiRaidRoom", {{"contents", 1}});
  // With Una, Tova and Rike the first room is full. The second holds only Wim and Ivo, so it is
  // the one that must be found.
  for (int mate : {1, 2}) others[std::size_t(mate)].Ask("JoinMultiRaidRoom", {{"roomUID", rooms[0]->roomUID}});
  others[3].Ask("CreateMultiRaidRoom", {{"contents", 1}});
  others[4].Ask("JoinMultiRaidRoom", {{"roomUID", rooms[1]->roomUID}});
  Open(EPOPUP_TYPE::PopupBossRaidBossSelect);
  Click("selectBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  // Set only now, so that the visitors were answered at once and just the player's wish is slow.
  // At 2.5 it is still open, which is when the buttons are tried.
  world.server.game.delay = 3;
  Click("autoEntranceBtn");
  Pass(2.5);
  EXPECT_FALSE(Part("autoEntranceBtn").IsInteractable());    // a second wish could find the room full, with him in it
  Touch("roomJoinBtn");
  ASSERT_TRUE(Happens([] { return bool(Raids::Info().CurrentRoomInfo); }));
  EXPECT_EQ(Raids::Info().CurrentRoomInfo->roomUID, rooms[1]->roomUID);
  // Longer than the delay of 3, so that a refusal of a second request would have arrived and been
  // shown.
  Pass(4);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConfirm));
}

TEST_F(RaidRooms, WhoIsInvitedGetsTheLastSeatWithoutBeingToldThatItIsTaken) {
  std::deque<Visitor> others;
  for (auto* name : {"Una", "Tova"}) others.emplace_back(world.server).SignIn(name);
  others[0].Ask("CreateMultiRaidRoom", {{"contents", 1}});
  // Two of the three seats are taken, which leaves one for the guest.
  others[1].Ask("JoinMultiRaidRoom",
                {{"roomUID", world.server.players.world.All<MultiRaidRoomClientData>()[0]->roomUID}});
  Open(EPOPUP_TYPE::PopupBossRaidBossSelect);
  Click("selectBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  others[0].Ask("InviteMultiRaidRoom", {{"targetAccountID", ZKUserInfo::GetAccountID()}});
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupYesNo));
  // The answer to his yes is held back, so that he is still waiting for the seat when he touches
  // the other entrance.
  world.server.game.delay = 3;
  Click("OkBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  // If this sent a second request, he would take the last seat with the first and be told by the
  // second that the room is full.
  Touch("autoEntranceBtn");
  ASSERT_TRUE(Happens([] { return bool(Raids::Info().CurrentRoomInfo); }));
  Pass(4);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupConfirm));
}

TEST_F(RaidRooms, TheirListStaysWhereItIsWhileSomethingChangesInHisOwn) {
  Managers::Server().Send(CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType(1), 0, false));
  LookAtRoom();
  ASSERT_TRUE(Happens([&] { return Find("dungeonInfoBtn"); }));
  auto& raid = Raids::Info();
  // The same room twenty times over makes the list long enough to scroll.
  for (int i = 0; i < 20; ++i) raid.RoomInfoList.push_back(raid.CurrentRoomInfo);
  Click("dungeonInfoBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBossRaidLobby));
  Pass(1);
  auto& list = Part<ScrollView>("scrollView");
  list.SetNormalizedPosition({0, 0.5f});
  Pass(1);
  auto before = list.content->AnchoredPosition().y;
  // Fired by hand, with the list of rooms unchanged: redrawing it must not throw the view back to
  // the start.
  raid.OnBossRaidEvent.Fire(BossRaidInfo::UI_STATE::UPDATE);
  Pass(1);
  // Shows that the list was really scrolled. At 0 the comparison below would hold even if the
  // update had reset it.
  EXPECT_NE(before, 0);
  EXPECT_EQ(list.content->AnchoredPosition().y, before);
}
