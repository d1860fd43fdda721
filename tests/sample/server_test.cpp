// The sample world's server, asked as the client asks it.
#include <set>
#include <thread>

#include "engine/http.hpp"
#include "engine/kept_file.hpp"
#include "model/json.hpp"
#include "model/rules/item_numbers.hpp"
#include "server/features/summons.hpp"
#include "server/residents.hpp"
#include "visitor.hpp"

using Defines::AuthType;

// Goes through the messages that the client listens for and derives the request from each:
// PostListAck gives the stem PostList, the record PPostListReq and the message PostListReq. The
// packet is one fresh from make(). A refusal is an answer too; what counts is that something comes
// and can be decoded.
TEST(SampleServer, AnswersEveryRequest) {
  sample::SampleServer server;
  Visitor visitor(server);
  visitor.SignIn("me");
  auto types = PacketTypes();
  int asked = 0;
  // He has none yet.
  const std::set<std::string> mayLack{"GetRankerWarDataAck.arenaDefenceData",
                                      "GetNewbieMatchingGameRankingDataAck.myServerRankingData"};
  for (auto& name : visitor.messages) {
    auto stem = name.substr(0, name.size() - 3);
    auto request = types.find("P" + stem + "Req");
    if (!name.ends_with("Ack") || request == types.end()) continue;
    SCOPED_TRACE(name);
    auto packet = request->second->make();
    auto message = stem + "Req";
    Post(visitor.hub, {message.c_str(), packet->Type().fields.empty() ? nullptr : packet});
    // This one request is answered under another name. From here on the answer and its record go
    // by expected, while mayLack is still searched by the name from the list.
    auto expected = stem == "GetRangking" ? "GetRangkingAccountAck" : name;
    RunUntil([&] { return visitor.answers.count(expected); });
    auto& [code, text] = visitor.answers[expected];
    if (auto* type = types["P" + expected]; !type->fields.empty()) {
      auto reply = Decode(*type, FromBase64(text).value());
      ASSERT_TRUE(reply) << name;
      if (code == Errors::S_OK)
        for (auto& field : type->fields)
          if (field.type.kind == FieldKind::Record && !mayLack.contains(name + "." + field.name))
            EXPECT_TRUE(FieldOf<Ref<Record>>(*reply, field)) << name << "." << field.name;
    }
    // Empties all of it, also notices that came along, so that a later round can't be content with
    // something from this one.
    visitor.answers.clear();
    ++asked;
  }
  EXPECT_GT(asked, 0);
}

// The client reads no changes with a code, nor in a few answers.
TEST(SampleServer, TellsOfANewDayWithTheFirstAnswerThatIsRead) {
  sample::SampleServer server;
  Visitor visitor(server);
  auto other = Visitor(server).SignIn("somebody")->AccountID;
  visitor.SignIn("me");
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  // Rank 0 is refused, so this answer carries a code and mustn't use up the news of the day. The
  // ChatBlockAdd after it succeeds, but is one of the few answers whose changes aren't read. That
  // leaves the first PostList to tell, and the second has nothing more to say.
  visitor.Ask("CheckRankerWarPointData", {{"currentRank", 0}}, Errors::E_CheckRankerWarPointData_CurrentRank);
  visitor.Ask("ChatBlockAdd", {{"blockAccountID", other}});
  auto regions = visitor.Ask("PostList")["addDatas"]["changeRegionTypeDungeonDataList"];
  EXPECT_EQ(regions.size(), Tables().RegionFloorInfo.Count());
  EXPECT_TRUE(visitor.Ask("PostList")["addDatas"]["changeRegionTypeDungeonDataList"].empty());
}

TEST(SampleServer, PaysForTheSeasonsWavesOnceADay) {
  sample::SampleServer server;
  Visitor me(server);
  auto fight = [&] {
    me.Ask("EventWaveDungeonStart", {{"dungeonID", 1}});
    return me.Ask("EventWaveDungeonEnd", {{"wave", 5}, {"dungeonID", 1}})["rewards"].size();
  };
  me.SignIn("me");
  auto rewards = fight();
  EXPECT_GT(rewards, 0u);
  EXPECT_EQ(fight(), 0u);
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  EXPECT_EQ(me.SignIn("me")->eventWaveDungeonData[0]->rewardWaveCount, 0);  // the entrance shows what is left
  EXPECT_EQ(fight(), rewards);
}

TEST(SampleServer, KeepsAPlayersAccount) {
  auto file = fs::temp_directory_path() / Random::NewGuid();
  std::int64_t gold = Extension::ToID(Defines::ItemCoinType::Gold), start;
  {
    // This server lives until the end of the block. It has to be gone before the file is read and
    // the next server opens it, since two can't hold one file.
    sample::SampleServer server({.players = file});
    Visitor visitor(server);
    Post(visitor.hub, CheckChannelAccountAllReq(AuthType::GuestAuth, "me", {}));
    EXPECT_TRUE(visitor.Take<PCheckChannelAccountAllAck>()->channelData.empty());
    auto data = visitor.SignIn("me");
    ASSERT_FALSE(data->units.empty());
    EXPECT_GT(start = Held(*data, gold), 0);

    auto party = Find(data->partys, &Party::PartyID, Defines::PartyType::Story);
    party->CharacterType1 = 0;
    Post(visitor.hub, SetPartyReq(party));
    EXPECT_EQ(visitor.Take<PSetPartyAck>()->party->CharacterType1, 0);
    // Emptying the slot with 0 was allowed. He holds no unit 12345, so this party is refused, and
    // the 0 must be what the second server loads.
    party->CharacterType1 = 12345;
    Post(visitor.hub, SetPartyReq(party));
    visitor.Take<PSetPartyAck>(Errors::E_SetParty_NotUnit);

    auto story = (*Tables().Storyreward.begin())->subStoryUID;
    Post(visitor.hub, CompleteStoryReq(story));
    EXPECT_FALSE(visitor.Take<PCompleteStoryAck>()->addDatas->changeItems.empty());
    Post(visitor.hub, CompleteStoryReq(story));
    EXPECT_TRUE(visitor.Take<PCompleteStoryAck>()->addDatas->changeItems.empty());

    // Three hours are 3 * 60 = 180 minutes, the rewardTick expected below.
    Clock::SetUtc(Clock::Utc() + TimeSpan::Hours(3));
    Post(visitor.hub, RewardAFKTraningReq(""));
    EXPECT_EQ(visitor.Take<PRewardAFKTraningAck>()->rewardTick, 180);
  }
  EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
  auto stored = Json::parse(ReadFile(file).value());
  // The player is then loaded without this key and has to be given a house at level 1, with his
  // gold and parties kept.
  stored["players"][0]["data"].erase("agitData");  // an earlier version knew no houses
  WriteFile(file, stored.dump());
  sample::SampleServer server({.players = file});
  Visitor visitor(server);
  auto data = visitor.SignIn("me");
  EXPECT_GT(Held(*data, gold), start);
  EXPECT_EQ(Find(data->partys, &Party::PartyID, Defines::PartyType::Story)->CharacterType1, 0);
  EXPECT_EQ(data->agitData->agitLevel, 1);
  EXPECT_EQ(Held(*visitor.SignIn("me", 2), gold), start);  // another channel, another account
  fs::remove(file);
}

TEST(SampleServer, LosesNobodyWhateverHappensToItsFile) {
  auto folder = fs::temp_directory_path() / Random::NewGuid(), file = folder / "players.json";
  // Each call is one life of a server on the same file: it starts, somebody signs in, what is run,
  // and both end, the visitor before the server. The next call has to load what this one leaves.
  auto play = [&](auto&& what) {
    sample::SampleServer server({.players = file});
    Visitor me(server);
    what(server, me, *me.SignIn("me"));
  };
  play([&](auto&, auto& me, auto&) {
    RunUntil([&] { return usleep(1000), fs::exists(file); });  // saved beside the answers
    // While the first server lives, a second on its file must be turned away, or each would
    // overwrite the other's players.
    EXPECT_THROW(sample::SampleServer({.players = file}), std::runtime_error);
    me.Ask("SetCheckTutorialData", {{"tutorialID", 7}});
  });
  auto text = ReadFile(file).value();
  // JSON allows no raw zero byte, so the file no longer parses, though its length is the same. The
  // next server must still know tutorial 7, the last thing done under the former one.
  text[text.size() / 2] = '\0';
  WriteFile(file, text);
  // The path is copied before += appends to it, so file itself stays as it is. The thread lets go
  // after 100,000 microseconds, a tenth of a second, and the server started meanwhile has to wait
  // for the lock instead of giving up. As end is declared after killed, it is joined before killed
  // goes.
  auto killed = Reserve(fs::path(file) += ".lock");          // it was saving, and ends a moment later
  std::jthread end([&] { usleep(100'000), killed = nullptr; });
  play([](auto&, auto&, auto& data) { EXPECT_TRUE(Has(data.checkTutorialDatas, &CheckTutorialData::tutorialID, 7)); });
  fs::remove(file);
  fs::create_directory(file);                                // there, but it can't be read
  EXPECT_THROW(sample::SampleServer({.players = file}), std::runtime_error);
  fs::remove_all(folder);
}

TEST(SampleServer, TriesAgainByItselfWhenItCouldNotSave) {
  auto folder = fs::temp_directory_path() / Random::NewGuid(), file = folder / "players.json";
  {
    sample::SampleServer server({.players = file});
    fs::remove(file);
    // A file can't be moved onto a directory that has something in it, so saving fails for as long
    // as this stands.
    fs::create_directories(file / "in its place");
    Visitor(server).SignIn("me");
    // Waits four real seconds with the obstacle in place. The end is worked out once, when the
    // lambda is made; 5000 tries of at least a millisecond last five seconds, enough to get there.
    RunUntil([end = Clock::Real() + 4] { return usleep(1000), Clock::Real() > end; });
    fs::remove_all(file);
    RunUntil([&] { return usleep(1000), fs::is_regular_file(file); });
  }                                                          // until here it may write the copy
  fs::remove_all(folder);
}

TEST(SampleServer, LeavesAPortToWhoHasItAlready) {
  sample::WebServer first;
  EXPECT_THROW(sample::WebServer(first.Port()), std::runtime_error);
  // With true a taken port is no error, and the server settles on another.
  EXPECT_NE(sample::WebServer(first.Port(), true).Port(), first.Port());
}

TEST(SampleServer, SellsWhatTheTablesOffer) {
  sample::SampleServer server;
  Visitor visitor(server);
  visitor.SignIn("me");
  Post(visitor.hub, GetShopInfoReq(Defines::MarketType::All));
  auto shop = visitor.Take<PGetShopInfoAck>()->shopInfo;
  auto goods = Find(shop->shopInfos, &ShopInfo::costType, Defines::ShopCostType::GameItem, &ShopInfo::buyInitType,
                    Defines::BuyInitType::Normal);
  ASSERT_TRUE(goods);
  Post(visitor.hub, BuyShopItemReq({}, goods->ShopUID));
  auto bought = visitor.Take<PBuyShopItemAck>();
  EXPECT_EQ(bought->userPurchaseInfo->buyCount, 1);
  // The price, and what it was paid for.
  EXPECT_EQ(bought->changeDatas->changeItems.size(), 1 + bought->buyItems.size());
  // A million of them cost more than he has. The refusal bears the name of the single purchase,
  // though the request was BuyShopItems.
  Post(visitor.hub, BuyShopItemsReq({}, goods->ShopUID, 1'000'000));
  visitor.Take<PBuyShopItemsAck>(Errors::E_BuyShopItem_Cost);
}

TEST(SampleServer, MisbehavesWhenItIsTold) {
  sample::SampleServer server;
  Visitor visitor(server);
  Post(visitor.hub, PostListReq());  // before signing in
  RunUntil([&] { return visitor.answers.count("CheckSignInNotice"); });
  visitor.SignIn("me");
  // Refusals are kept by the request's full name, and the code given here comes back as it is. It
  // is cleared again below, or the delayed request would be refused too.
  server.game.refuse["PostListReq"] = Errors(5);
  Post(visitor.hub, PostListReq());
  visitor.Take<PPostListAck>(Errors(5));
  server.game.refuse.clear();
  server.game.delay = 3;
  auto from = Clock::Real();
  Post(visitor.hub, PostListReq());
  visitor.Take<PPostListAck>();
  EXPECT_GE(Clock::Real() - from, 3);
}

TEST(SampleServer, TellsPlayersWhatTheOthersOfTheirGuildAndRaidDo) {
  sample::SampleServer server;
  Visitor me(server), friendly(server);
  auto mine = me.SignIn("me")->AccountID, theirs = friendly.SignIn("friend")->AccountID;
  Post(me.hub, CreateGuildReq(Defines::GuildJoinType::freeJoin, "Lanterns", "", 0, 1, 2, 3, 4));
  auto guild = me.Take<PCreateGuildAck>()->guild->guildUID;
  Post(friendly.hub, JoinGuildReq(guild));
  EXPECT_EQ(friendly.Take<PJoinGuildAck>()->guildMembers.size(), 2u);
  EXPECT_EQ(me.Take<PUserChangeDataNot>()->changeAccountID, theirs);
  Post(me.hub, WithdrawalGuildMemberReq());
  me.Take<PWithdrawalGuildMemberAck>(Errors::E_WithdrawalGuildMember_GuildMaster);

  Post(me.hub, CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType::BlueTitan, 1, true));
  auto room = me.Take<PCreateMultiRaidRoomAck>()->roomData->roomUID;
  Post(me.hub, InviteMultiRaidRoomReq(theirs));
  EXPECT_EQ(friendly.Take<PInviteMultiRaidRoomNot>()->inviteUserData->accountID, mine);
  Post(friendly.hub, JoinMultiRaidRoomReq(room));
  EXPECT_EQ(me.Take<PJoinMultiRaidRoomNot>()->roomData->users.size(), 2u);
  Post(me.hub, LeaveMultiRaidRoomReq());
  // The friend alone is left, so users[0] is he, and he must have become master in place of the
  // one who left.
  EXPECT_EQ(friendly.Take<PLeaveMultiRaidRoomNot>()->roomData->users[0]->roomUserType,
            Defines::MultiRoomUserType::Master);
}

TEST(SampleServer, GoesOnWhateverItIsAsked) {
  sample::SampleServer server;
  Visitor me(server), friendly(server);
  me.SignIn("me");
  auto theirs = friendly.SignIn("friend");
  for (auto* request : {"GuildChatReq", "UserNoticeReq", "S_UserChangeDataReq", "Req", "NoSuchThingReq"}) {
    auto sent = me.hub.Send(request, ToBase64("\x90"));
    RunUntil([&] { return sent->state == SendResult::Failed; });
  }
  // Who deletes his account leaves the room of his raid; a room may still hold somebody whom nobody knows.
  auto room = friendly.Ask("CreateMultiRaidRoom", {{"contents", 1}, {"difficult", 1}})["roomData"]["roomUID"];
  me.Ask("JoinMultiRaidRoom", {{"roomUID", room}});
  friendly.Ask("WidthDrawUserUID", {{"nickName", theirs->accountInfo->NickName.str()}});
  // Somebody without an account is put straight into the one room there is, next to me. Of these
  // two a single user is left when the raid starts: the stranger is dropped, and the start goes
  // through.
  auto unknown = New<MultiRaidUserClientData>();
  unknown->accountID = 12345;
  unknown->roomUserState = Defines::MultiRoomUserState::Ready;
  server.players.world.All<MultiRaidRoomClientData>()[0]->users.push_back(unknown);
  EXPECT_EQ(me.Ask("StartMultiRaid")["roomData"]["users"].size(), 1u);
  // A fee that overflows would be none at all.
  auto goods = Tables().ItemInfo.Find([](auto& row) {
    return row.tradeItemCategory != Defines::TradeItemCategory::NotTrade &&
           ExtendedHelper::GetItemType(row.ItemType) == Defines::ItemType::Equipment;
  });
  auto* player = server.players.All()[0].get();
  auto piece = player->Gain(*New<ResultData>(), goods->ItemType, 1);
  // 1 << 62 is 4,611,686,018,427,387,904, and its double is already beyond a signed 64-bit number.
  // The offer must be refused instead of being reckoned with a wrapped fee.
  me.Ask("RegistTradeItem", {{"itemUID", piece->ItemUID}, {"count", 1}, {"sellValue", 1ll << 62}},
         Errors::E_RegistTradeItem_CheckUsedGold);
  // Who asks again for the end of a fight isn't paid again.
  constexpr int Repeated = 23;
  me.Ask("EventDungeonStart", {{"eventStoryUID", Repeated}});
  // Both rounds send the same packet after a single start. The first must bring rewards and the
  // second none, yet each is answered with S_OK.
  for (bool paid : {true, false})
    EXPECT_EQ(!me.Ask("EventDungeonEnd", {{"eventStoryUID", Repeated}, {"clear", true}})["rewards"].empty(), paid);
}

TEST(SampleServer, LeavesARaidsRoomToAPlayerNotToANeighbour) {
  sample::SampleServer server;
  Visitor me(server), friendly(server);
  me.SignIn("me");
  auto theirs = friendly.SignIn("friend")->AccountID;
  Post(me.hub, GetFriendInfoReq());  // the neighbours move in
  me.Take<PGetFriendInfoAck>();
  std::vector<std::int64_t> neighbours;
  for (auto& player : server.players.All())
    if (sample::LivesHere(*player)) neighbours.push_back(player->Id());

  Post(me.hub, CreateMultiRaidRoomReq(Defines::MultiRaidDungeonType::BlueTitan, 1, true));
  auto room = me.Take<PCreateMultiRaidRoomAck>()->roomData->roomUID;
  Post(me.hub, InviteMultiRaidRoomReq(neighbours.at(0)));
  me.Take<PJoinMultiRaidRoomNot>();
  Post(friendly.hub, JoinMultiRaidRoomReq(room));
  EXPECT_EQ(me.Take<PJoinMultiRaidRoomNot>()->roomData->users.size(), 3u);
  Post(me.hub, InviteMultiRaidRoomReq(neighbours.at(1)));
  // Take would be content with the answer to the first invitation, which lies under the same name
  // with another code, so this waits for the code itself. Three are in the room already, and a
  // fourth is too many.
  RunUntil([&] { return me.answers["InviteMultiRaidRoomAck"].first == Errors::E_M_JoinMultiRaidRoomReq_MaxParty; });
  Post(me.hub, LeaveMultiRaidRoomReq());
  auto left = friendly.Take<PLeaveMultiRaidRoomNot>()->roomData;
  // The neighbour came in before the friend, so a room handed to the next in line would be his. It
  // must go to the player.
  auto master = Find(left->users, &MultiRaidUserClientData::roomUserType, Defines::MultiRoomUserType::Master);
  ASSERT_TRUE(master);
  EXPECT_EQ(master->accountID, theirs);
  Visitor again(server);                     // the client was started anew
  again.SignIn("friend");
  EXPECT_EQ(again.Take<PChangeRoomDataNot>()->roomData->roomUID, room);
}

TEST(SampleServer, LetsNobodySpeakAsSomebodyElse) {
  sample::SampleServer server;
  Visitor visitor(server), neighbour(server);
  auto me = visitor.SignIn("me")->accountInfo, them = neighbour.SignIn("neighbour")->accountInfo;
  Post(visitor.hub, CreateGuildReq(Defines::GuildJoinType::freeJoin, "Lanterns", "", 0, 1, 2, 3, 4));
  visitor.Take<PCreateGuildAck>();
  struct Chat : SignalRChatServerAck {
    std::string said;
    // Starts as something other than S_OK, so that the check at the end proves that the answer
    // came.
    Errors registered = Errors(-1);
    std::shared_ptr<engine::HubClient> hub;
    explicit Chat(Visitor& whose)
        : hub(std::make_shared<engine::HubClient>(whose.Ask("GetChatServer")["serverHost"].get<std::string>())) {
      // The callbacks are registered on the hub that was set, so it must be set first. Starting
      // comes last, so that no message arrives before its handler.
      SetHubInstance(hub);
      ChatServerHubClient::InitChatServerCallBack(*this);
      hub->Start();
      RunUntil([&] { return hub->Connected(); });
    }
    void RegistChatServerAck(Errors error) override { registered = error; }
    void ChannelChatNot(Errors, const Ref<ChatMessageAccountInfo>& info) override {
      said = info->NickName + ": " + info->message;
    }
    void GuildChatNot(Errors, const Ref<ChatMessageAccountInfo>& info) override { said = info->message; }
  } one(visitor), other(neighbour);
  Post(one, RegistChatServerReq(me->UserUID, me->AccountID, {}));
  Post(one, GuildChatReq(me->UserUID, me->AccountID, "Among us"));
  RunUntil([&] { return one.said == "Among us"; });
  Post(one, ChannelChatReq(them->UserUID, them->AccountID, "I am somebody else"));
  // Sent after the false one so that there is something to wait for; silence alone would prove
  // nothing. He hears it although he never registered himself.
  Post(one, ChannelChatReq(me->UserUID, me->AccountID, "Hello"));
  RunUntil([&] { return !other.said.empty(); });
  EXPECT_EQ(one.registered, Errors::S_OK);
  EXPECT_EQ(other.said, me->NickName + ": Hello");
}

TEST(SampleServer, TellsHowTheServiceStandsAndServesItsContent) {
  sample::SampleServer server;
  auto ask = New<RGameService>();
  ask->serviceVersion = "1.0.0";
  HttpRequest request({.url = server.Address("Service/PostServiceInfoV2/"), .method = "POST", .body = ToJson(ask)});
  RunUntil([&] { return request.Done(); });
  auto service = FromJson<AGameService>(request.Text());
  EXPECT_EQ(service->serviceGameServer->HostName, server.Address("GameServer"));
  EXPECT_FALSE(service->serviceStringTable.empty());
  // The first entry names its type, so the others can be bare braces. The last path climbs out of
  // the served content and must be answered like a file that doesn't exist.
  for (auto [path, status] :
       {std::pair("downloadInfo_linux.bson", 200), {"no/such/file", 404}, {"../cache/seen.json", 404}}) {
    HttpRequest file({.url = service->serviceInfo->CDNInfo + path});
    RunUntil([&] { return file.Done(); });
    EXPECT_EQ(file.Status(), status) << path;
  }
}

TEST(SampleServer, HasPagesForTheOddsAndWhatAPlayerDrew) {
  sample::SampleServer server({.rich = true});
  Visitor me(server);
  auto id = me.SignIn("me")->AccountID;
  auto page = [&](const std::string& name) {
    HttpRequest request({.url = server.Address("page/" + name)});
    RunUntil([&] { return request.Done(); });
    return request.Text();
  };
  // Takes each percent sign for one row of chances.
  auto rows = [](const std::string& text) { return std::ranges::count(text, '%'); };
  auto odds = page("odds/101");
  EXPECT_GT(rows(odds), 5);
  EXPECT_NE(odds.find("<td>Mir<td>Legend"), odds.npos) << odds;
  EXPECT_EQ(rows(page("odds/0")), 0);
  // The shares of each banner must make up 1. The tolerance of a millionth takes in the rounding
  // when doubles are added.
  for (auto& banner : Tables().GachaInfo) {
    double all = 0;
    for (auto& chance : sample::ChancesOf(*banner)) all += chance.share;
    EXPECT_NEAR(all, 1, 1e-6) << banner->gachaType;
  }
  EXPECT_NE(page("odds/501").find("What you chose"), odds.npos);
  EXPECT_GT(rows(page("odds/boxes")), 1);
  EXPECT_NE(page("terms").find("Terms of use"), std::string::npos);
  // The address ends in the account's number, written in decimal digits and then in Base64.
  auto history = "history/" + ToBase64(std::to_string(id));
  EXPECT_EQ(page(history).find("<tr>"), std::string::npos);
  server.game.luck = {0, 0};                     // a legend, and the featured one
  me.Ask("Gacha", {{"gachaType", 101}});
  EXPECT_NE(page(history).find("<td>Mir<td>Legend"), std::string::npos);
}
