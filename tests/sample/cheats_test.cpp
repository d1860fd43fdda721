// What a client that lies gets from the sample world's server: no more than an honest one.
#include "model/rules/item_numbers.hpp"
#include "server/residents.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "tables/constants.hpp"
#include "visitor.hpp"

namespace {

using enum Errors;
constexpr std::int64_t Overflows = 1ll << 62;    // four of them are none
constexpr std::int64_t Gift = 22001001;

// The order of the members matters: the server must exist before the visitor, and he must have
// signed in before his record can be looked up. data is what the client was given, player is the
// server's record.
struct Cheats : testing::Test {
  sample::SampleServer server{{.rich = true}};
  Visitor me{server};
  Ref<LoginAccountData> data = me.SignIn("me");
  sample::Player& player = *server.players.Find(data->AccountID);
};

// Counts are added up before they are compared with what the player has, so a sum that wraps
// around could look affordable.
TEST_F(Cheats, CountsThatOverflowBuyNothing) {
  auto some = [](std::int64_t pet) { return Json{{"key", pet}, {"value", Overflows}}; };
  // Four times 2^62 is 2^64, which is 0 in 64 bits; the single gift after them would make the sum
  // 1.
  auto gift = Json{{"ItemType", Gift}, {"UsedCount", Overflows}}, one = Json{{"ItemType", Gift}, {"UsedCount", 1}};
  struct { const char* request; Json packet; Errors refusal; } cases[] = {
      {"PetsDecomposition", {{"petsIDandCount", {some(4), some(4), some(4), some(4)}}},
       E_PetDecomposition_NotEnoughtPetCount},
      {"UnitFriendshipGift", {{"unitID", 102}, {"giftList", {gift, gift, gift, gift, one}}},
       E_UnitFriendshipGift_NoneGiftItem}};
  for (auto& [request, packet, refusal] : cases) me.Ask(request, packet, refusal);

  auto shop = me.Ask("GetLimitedRandomShopInfo")["changeDatas"]["limitedRandomShopInfo"];
  // Season and day are copied from the shop's own answer, so that the refusal below can only be
  // about the count.
  Json goods{{"weeklySeasonCount", shop["weeklySeasonCount"]}, {"openDay", shop["openDay"]}, {"slotGroup", 1}};
  goods["buyCount"] = 1;
  me.Ask("BuyLimitedRandomShopItem", goods);
  // One piece is bought already, and 1 + 2147483647 doesn't fit into 32 bits: a sum made in int
  // would turn negative and stay below the limit.
  goods["buyCount"] = INT32_MAX;
  me.Ask("BuyLimitedRandomShopItem", goods, E_BuyLimitedRandomShopItem_GetLimitedShopItemInfoScript);
}

TEST_F(Cheats, WhatIsNamedTwiceIsPaidOnce) {
  constexpr int First = 1'010'001, Second = 1'010'002;
  // Fifty collected rewards are counted at once, enough for both achievements.
  player.Count(*New<ResultData>(), Defines::CollectionType::AFKRewardCollection, 1, 50);
  // The later achievement is named before the earlier one, and both are paid: the order in the
  // request doesn't matter. Naming the later one again is then refused.
  EXPECT_EQ(me.Ask("ClearAchievementList", {{"achievements", {Second, First}}})["reward"].size(), 2u);
  me.Ask("ClearAchievementList", {{"achievements", {Second}}}, E_ClearAchievementInfo_achievementrecieved);
}

TEST_F(Cheats, NobodySignsInAsAResident) {
  me.Ask("GetFriendInfo");                       // they move in
  int tried = 0;
  for (auto& one : server.players.All()) {
    if (!sample::LivesHere(*one)) continue;
    ++tried;
    // The key is what follows the first colon of the owner. If there were no colon, npos + 1 would
    // wrap to 0 and the whole text would be the key.
    auto key = one->owner.substr(one->owner.find(':') + 1);
    me.Ask("SignUser", {{"keyType", 0}, {"keyAes12", key}, {"channel", 1}}, E_SendSignUser_ConnectedUser);
  }
  // Keeps the loop honest: had no resident moved in, it would have checked nothing and passed.
  EXPECT_EQ(tried, 8);
  // A name that merely sounds like a resident's makes an ordinary new player, the last in the
  // list.
  me.SignIn("resident Arla");
  EXPECT_FALSE(sample::LivesHere(*server.players.All().back()));
}

TEST_F(Cheats, WhoComesAndGoesIsWelcomedByGuildsOnce) {
  Visitor una{server};
  auto unas = una.SignIn("Una")->AccountID;
  auto guild = me.Ask("CreateGuild", {{"guildName", "Lanterns"}, {"joinType", int(Defines::GuildJoinType::Admission)}});
  int letters = 0;
  // Una applies, is let in and is sent away three times, yet just one letter of welcome may lie in
  // her post.
  for (int i = 0; i < 3; ++i) {
    una.Ask("ApplyGuild", {{"guildUID", guild["guild"]["guildUID"]}});
    me.Ask("ApprovalGuildMember", {{"accountID", unas}});
    me.Ask("ExpulsionGuildMember", {{"accountID", unas}});
  }
  // The comparison counts as 0 or 1. It needs the exact title, so a change of the letter's wording
  // must be made here as well.
  for (auto& post : server.players.Find(unas)->All<PostData>()) letters += post->titleData == "Welcome to the guild";
  EXPECT_EQ(letters, 1);
}

// Residents buy from players at no more than they ask themselves. One above their price stays
// unsold for four minutes, and exactly their price is sold in the same time.
TEST_F(Cheats, ResidentsPayNoMoreThanTheyTake) {
  for (auto type : {3'001'004, 6'001'001}) {       // a sword, and stones
    me.Ask("GetTradeItemTapGroupType", {{"tapGroupType", 1}});
    auto offers = me.Ask("GetTradeItemItemType", {{"itemType", type}})["tradeItems"];
    // The price is read from the first offer, so the test has to stop here if there is none.
    ASSERT_FALSE(offers.empty());
    std::int64_t price = offers[0]["tradeCost"], count = offers[0]["itemCount"];
    // Puts up as many pieces as the residents' own offer has, since the price belongs to that
    // count, and returns the number of the trade.
    auto offer = [&](std::int64_t value) {
      Json sale{{"itemUID", Find(player.data->items, &ItemData::ItemType, type)->ItemUID}};
      sale["count"] = count, sale["sellValue"] = value;
      return me.Ask("RegistTradeItem", sale)["registItem"]["tradeUID"];
    };
    auto dear = offer(price + 1);
    Clock::SetUtc(Clock::Utc() + TimeSpan::Minutes(4));
    // The trade is looked up by its number, so an earlier sale of the same item isn't mistaken for
    // this one.
    auto sold = [&](const Json& uid) {
      auto mine = me.Ask("GetTradeItemMyData");
      return std::ranges::any_of(mine["tradeItems"], [&](auto& one) {
        return one["tradeUID"] == uid && one["saleState"] == int(Defines::TradeItemSaleState::Sold);
      });
    };
    EXPECT_FALSE(sold(dear)) << type;
    // Withdrawn before the fair one is put up, so the two offers don't stand side by side.
    me.Ask("CancelTradeItem", {{"tradeUID", dear}});
    auto fair = offer(price);
    Clock::SetUtc(Clock::Utc() + TimeSpan::Minutes(4));
    EXPECT_TRUE(sold(fair)) << type;
  }
}

TEST_F(Cheats, WhatWasNeverLearntIsNotTakenAlong) {
  me.Ask("SetParty", {{"party", {{"PartyID", 1}, {"selFormation", 5}}}}, E_PartyFormationEnhance_LevelScript);
  // The first skill he has that is not of the type FriendShip. Having it isn't enough: the request
  // below must still refuse to put it into that slot.
  auto own = Find(player.data->skillDatas, [](auto& skill) {
    return Tables().Skillinfo.Find(&SkillinfoScript::skillID, skill.skillID)->skillType != Defines::SkillType::FriendShip;
  });
  me.Ask("AllZubEquipSkill", {{"zubEquipSkill", {{"unitID", 2}, {"partyType", 1}, {"skillID1", own->skillID}}}},
         E_ZubEquipSkill_NotEquipSlot);
}

// A gift outlives the friendship it was sent in. While they are parted it can't be taken; once
// they are friends again Una can't send a second one that day, and the first can be taken once.
// Parting and making up again doesn't bring it back.
TEST_F(Cheats, WhoPartsAndMakesUpHasTheSameGiftAsBefore) {
  Visitor una{server};
  auto unas = una.SignIn("Una")->AccountID;
  // Friendship takes both sides: Una asks and the other accepts. Both requests are needed again
  // after each DeleteFriend.
  auto befriend = [&] {
    una.Ask("SendFriend", {{"FriendID", data->AccountID}});
    me.Ask("AcceptFriend", {{"FriendID", unas}});
  };
  befriend();
  // The gift names the day it is sent on; the clock stands on that day throughout, so the second
  // gift is one too many.
  auto today = server.game.seasons.Now(Defines::SeasonType::Day)->seasonCount;
  Json gift{{"firendAccountID", data->AccountID}, {"clientDaySeasonCount", today}};
  una.Ask("SendFriendGift", gift);
  una.Ask("DeleteFriend", {{"FriendID", data->AccountID}});
  me.Ask("RecvFriendGift", {{"firendAccountID", unas}}, E_RecvFriendGift_NotFriendState);
  befriend();
  una.Ask("SendFriendGift", gift, E_SendFriendGift_NoneFriendInfo);
  me.Ask("RecvFriendGift", {{"firendAccountID", unas}});
  una.Ask("DeleteFriend", {{"FriendID", data->AccountID}});
  befriend();
  me.Ask("RecvFriendGift", {{"firendAccountID", unas}}, E_RecvFriendGift_NotRecvStateSend);
}

// It is the sender's gifts that are counted here: a day allows GiftSendMaxCount of them, however
// often the friends change.
TEST_F(Cheats, WhoTakesGiftsOfManyGetsNoMoreThanADayBrings) {
  auto today = server.game.seasons.Now(Defines::SeasonType::Day)->seasonCount;
  auto most = DataManager::GetConstValue(Defines::ConstDefType::GiftSendMaxCount);
  // The loop runs one time more than the limit. With a limit of 30, i = 0 to 29 would succeed and
  // i = 30 would be refused.
  for (int i = 0; i <= most; ++i) {                // each goes once he has had his
    Visitor una{server};
    auto unas = una.SignIn("Una");
    una.Ask("SendFriend", {{"FriendID", data->AccountID}});
    me.Ask("AcceptFriend", {{"FriendID", unas->AccountID}});
    me.Ask("SendFriendGift", {{"firendAccountID", unas->AccountID}, {"clientDaySeasonCount", today}},
           i < most ? S_OK : E_SendFriendGift_NoneFriendInfo);
    // Withdrawing the account lets the next turn start with the same name and keeps the list of
    // friends from filling up, which would end the test for another reason.
    una.Ask("WidthDrawUserUID", {{"nickName", unas->accountInfo->NickName.str()}});
  }
}

// The training is collected 300 times, once a minute for five hours. If each collection lost or
// rounded up its fraction, the sum would drift far from what five hours bring.
TEST_F(Cheats, ChosenMomentsBringNoMoreOfTheTraining) {
  constexpr int Floor = 2, Hours = 5;
  player.data->afkTraningData->floor = Floor;
  // Time is counted from here, so what passed before doesn't add to the sum.
  player.data->afkTraningData->startTrade = Clock::Utc();
  std::map<std::int64_t, std::int64_t> found;
  for (int i = 0; i < Hours * 60; ++i) {
    Clock::SetUtc(Clock::Utc() + TimeSpan::Minutes(1));
    auto answer = me.Ask("RewardAFKTraning");
    for (auto& item : answer["timeRewards"]) found[item["ItemType"]] += item["ItemCount"].get<int>();
  }
  // Frequency is in millionths per hour. A drop with 2000000 and an itemCount of 10 should bring 2
  // * 5 * 10 = 100, give or take one drop of 10. An item that was never found is compared as 0.
  for (auto& drop : Tables().AFKTraningDropInfo.All(&AFKTraningDropInfoScript::floor, Floor))
    EXPECT_NEAR(double(found[drop->itemType]), double(drop->Frequency) / 1e6 * Hours * drop->itemCount, drop->itemCount);
}

TEST_F(Cheats, FightsPayOnlyWhatCanBeWonThere) {
  for (auto& floor : Tables().RegionFloorInfo) {   // half of them are closed this week, and none was begun
    // The end of a fight is reported without a start, with a wave of 50, and both lists of rewards
    // must stay empty.
    auto end = me.Ask("EndRegionTypeDungeon", {{"_dungeonID", floor->dungeonID}, {"_dayRewardWave", 50}});
    EXPECT_TRUE(end["dailyRewardList"].empty() && end["firstRewardList"].empty()) << floor->dungeonID;
  }
  EXPECT_TRUE(me.Ask("EventWaveDungeonEnd", {{"wave", 50}, {"dungeonID", 1}})["rewards"].empty());

  auto run = player.One<RicePotPlayData>();        // a new floor can be tried as often as he likes
  // With no floor completed, a thousand reported kills on the challenged floor must not pay the
  // base reward.
  run->completeFloorID = 0;
  me.Ask("StartChallengeRicePot", {{"floor", 1}, {"accel", true}});
  Json slimes{{"dungeonArea", 1}, {"monsterID", 201}, {"killCount", 1000}};
  EXPECT_TRUE(me.Ask("AddRicePotKillVerDecompositionCount", {{"killDatas", {slimes}}})["baseReward"].empty());

  // The client's star count is not taken as it stands: after -1 the chapter still comes to three
  // stars for its one cleared stage.
  me.Ask("StoryHardDungeonClear", {{"chapter", 1}, {"stage", 1}, {"starCount", -1}});
  EXPECT_EQ(me.Ask("StoryHardDungeonCompleteStar", {{"chapter", 1}})["playData"]["rewardStar"], 3);

  Json trial{{"bossType", 1}, {"partyType", int(Defines::PartyType::OtherBossTrialDungeon)}, {"useUnitList", {102}}};
  me.Ask("OtherBossScoreStart", trial);
  // The season is the right one, so only the wave is a lie. It is cut down to the last wave in the
  // tables, and the log shows one more than that.
  trial.update({{"clearWave", INT32_MAX}, {"weekSeasonCount", data->otherBossScoreData->weekSeasonCount}});
  EXPECT_EQ(me.Ask("OtherBossScoreEnd", trial)["addLog"]["phaseCount"],
            DataManager::GetLastOtherBossTrialWave(Defines::OtherScoreBossType::Boss1) + 1);

  // Three treasures are claimed in one report; the first is accepted and the second is not.
  Json all{{"floorNumber", 1}, {"clearedFloor", 1}, {"treasure01", 1}, {"treasure02", 1}, {"treasure03", 1}};
  auto floor = me.Ask("EndFloorOfChallengeData", {{"modifiedFloorOfChallengeData", all}})["changeFloorOfChallengeData"];
  EXPECT_EQ(floor["changeData"]["treasure01"], 1);
  EXPECT_EQ(floor["changeData"]["treasure02"], 0);
}

// A missing price must lead to a refusal, not to a price of zero.
TEST_F(Cheats, NothingIsFreeBecauseItHasNoPrice) {
  me.Ask("ClearRevolutionRoad", {{"revolutionRoadType", 1}, {"clearIndex", 2}, {"cash", true}},
         E_ClearRevolutionRoad_CostCash);
  auto piece = Extension::ToID(Defines::ItemPieceType::Unit, 101);
  // He really has the four pieces he offers, so the refusal is about their kind and not their
  // number.
  player.Gain(*New<ResultData>(), piece, 4);
  me.Ask("FusionIgnitionWeapon", {{"material", Json::array({{{"ItemType", piece}}, {{"ItemType", piece}},
                                                            {{"ItemType", piece}}, {{"ItemType", piece}}})}},
         E_FusionIgnitionWeapon_NotIgnitionWeaponPiece);
}

TEST_F(Cheats, WhoGoesFromGuildToGuildIsRewardedOnceADay) {
  Visitor una{server};
  auto unas = una.SignIn("Una")->AccountID;
  auto guild = me.Ask("CreateGuild", {{"guildName", "Lanterns"}, {"joinType", int(Defines::GuildJoinType::Admission)}});
  int rewards = 0;
  // All three rounds fall on one day. Leaving and joining again must not make the guild's mission
  // rewards new, so the claim brings items in just one round.
  for (int i = 0; i < 3; ++i) {
    una.Ask("ApplyGuild", {{"guildUID", guild["guild"]["guildUID"]}});
    me.Ask("ApprovalGuildMember", {{"accountID", unas}});
    una.Ask("GetMyGuildInfo");
    auto claimed = una.Ask("GuildMissionRewardAll")["changeData"]["changeItems"];
    rewards += !claimed.empty();
    me.Ask("ExpulsionGuildMember", {{"accountID", unas}});
  }
  EXPECT_EQ(rewards, 1);
}

// Twenty collections and twenty starts are more than the two and five that the missions ask for,
// but the test moves no time on between them, so neither mission may count as done.
TEST_F(Cheats, TheTrainingsMissionsNeedTimeToPass) {
  constexpr int Collects = 1301, Wins = 939203;    // twice and five times, again and again
  player.data->afkTraningData->startTrade = Clock::Utc();
  for (int i = 0; i < 20; ++i) {
    me.Ask("RewardAFKTraning");
    // The point alternates between 1 and 2, so each start names another place than the one before.
    me.Ask("StartAFKTraning", {{"floor", 1}, {"currentPoint", 1 + i % 2}});
  }
  for (int mission : {Collects, Wins})
    me.Ask("ClearMission", {{"missionID", mission}}, E_ClearMission_NonRepeatCompleteCount);
}

TEST_F(Cheats, TheTowersGuardianIsMetInHisOwnRunAlone) {
  auto run = player.One<RicePotPlayData>();
  run->completeFloorID = 1;
  me.Ask("StartRicePot", {{"floor", 1}});
  // The same kill is reported both times and only the boss flag of the run differs, so that flag
  // alone decides whether the monster pays.
  auto kill = [&](bool guardian) {
    run->boss = guardian;
    // Put back to 0 so that the second report isn't measured against the kills of the first.
    run->killCount = 0;
    Json kills{{"dungeonArea", 1}, {"monsterID", 301}, {"killCount", 1}};
    return me.Ask("AddRicePotKillVerDecompositionCount", {{"killDatas", {kills}}})["baseReward"].size();
  };
  EXPECT_EQ(kill(false), 0u);
  EXPECT_GT(kill(true), 0u);
}

// On the day he joins there is nothing for him to collect, though he is in the guild; a day later
// there is.
TEST_F(Cheats, WhoJoinsAGuildHasNoPartInWhatItEarnedBefore) {
  auto open = me.Ask("GetRecommendedGuild")["guilds"][0]["guildUID"];
  me.Ask("JoinGuild", {{"guildUID", open}});
  EXPECT_TRUE(me.Ask("GetDataWorldRankReward")["dataWorldRewards"].empty());
  Clock::SetUtc(Clock::Utc() + TimeSpan::Days(1));
  EXPECT_FALSE(me.Ask("GetDataWorldRankReward")["dataWorldRewards"].empty());
}

}  // namespace
