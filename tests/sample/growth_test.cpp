// What the sample world's server does when a player makes his things and units stronger.
#include "model/rules/records.hpp"
#include "visitor.hpp"

namespace {

// Each test gets a fresh server, signs one visitor in, and then checks the answers to his requests
// against the player's own records on that server. Requests go through Ask, whose optional last
// argument names the error that the test expects. The player is reached directly too, to read what
// he holds or to set up a state that would take long to play for. The members depend on one
// another in the order in which they are declared: the server, the visitor, the sign-in, the
// player's record.
struct Growth : testing::Test {
  sample::SampleServer server{{.rich = true}};
  Visitor me{server};
  Ref<LoginAccountData> data = me.SignIn("me");
  sample::Player& player = *server.players.Find(data->AccountID);

  // The player must have a thing of this type, since the result of Find is used without a check.
  std::int64_t Item(std::int64_t itemType) { return Find(player.data->items, &ItemData::ItemType, itemType)->ItemUID; }
  std::int64_t Held(std::int64_t itemType) { return player.Held(itemType); }
  // The member pointer picks which counter of the record is read. A kind of deeds without a record
  // yet counts as 0, so a test can ask before anything was done.
  std::int64_t Counted(Defines::CollectionType deeds, std::int64_t CollectionData::*slot) {
    auto record = Find(player.data->collections, &CollectionData::collectionType, deeds);
    return record ? (*record).*slot : 0;
  }
};

TEST_F(Growth, AStepIsPaidForAndItsOddsDecide) {
  auto weapon = Item(3001005);
  auto gold = Held(1001000);
  // The server takes its chances from this list, so the outcome is fixed: a draw of 0 makes the
  // step succeed.
  server.game.luck = {0};
  auto reply = me.Ask("EquipEnhance", {{"itemUID", weapon}});
  EXPECT_EQ(reply["success"], int(Defines::EquipEnhanceState::Success));
  EXPECT_EQ(reply["resultItem"]["enhance"], 1);
  // One step costs 100 gold, and it is also counted among the player's deeds.
  EXPECT_EQ(Held(1001000), gold - 100);
  EXPECT_EQ(Counted(Defines::CollectionType::EquipCollection, &CollectionData::collectionValue1), 1);
  me.Ask("EquipFixEnhance", {{"targetItemUID", weapon}, {"materialItemType", 6034001}});  // to the tenth at once
  // One draw for each of the two attempts that follow. A failed step can leave the weapon where it
  // is, at 10, or take it down by one, to 9.
  server.game.luck = {.95, .75};
  EXPECT_EQ(me.Ask("EquipEnhance", {{"itemUID", weapon}})["resultItem"]["enhance"], 10);
  EXPECT_EQ(me.Ask("EquipEnhance", {{"itemUID", weapon}})["resultItem"]["enhance"], 9);
  EXPECT_EQ(me.Ask("EquipAwaken", {{"itemUID", weapon}, {"awakeGoalLevel", 3}})["resultItem"]["awake"], 3);
  // The same weapon at 9 was just awakened to 3, so it is the higher goal that the enhancement is
  // too low for.
  me.Ask("EquipAwaken", {{"itemUID", weapon}, {"awakeGoalLevel", 6}}, Errors::E_EquipAwaken_EnhanceCondition);
}

TEST_F(Growth, WhatIsUsedUpIsGoneAndNobodyWearsIt) {
  auto weapon = Item(3001005);
  me.Ask("UnitItemMount", {{"unitID", 101}, {"equipSlot", 1}, {"itemUID", weapon}});
  // A weapon that is worn is refused, and it has to be taken off first. The same request goes
  // through below.
  me.Ask("EquipDecomposition", {{"decompositionItem", {weapon}}}, Errors::E_ItemDecomposition_Equip);
  me.Ask("EquipReleaseAll", {{"equipUID", weapon}});
  // Read after the weapon was taken off, so that the difference of 5 comes from the decomposition
  // alone.
  auto stones = Held(6001001);
  auto reply = me.Ask("EquipDecomposition", {{"decompositionItem", {weapon}}});
  EXPECT_EQ(reply["addDatas"]["removeItems"][0], weapon);
  EXPECT_EQ(Held(6001001), stones + 5);
  // The number of a thing that was used up is no longer known, so a late request for it ends in an
  // error.
  me.Ask("EquipEnhance", {{"itemUID", weapon}}, Errors::E_EquipEnhance_GetItemDataUID);
}

TEST_F(Growth, MostOfWhatGrowthTookComesBackAndNothingThatItDidNotTake) {
  auto weapon = Item(3001005);
  // Two draws of 0 let both steps succeed, so the weapon reaches 2 and what was paid for it is
  // known exactly.
  server.game.luck = {0, 0};
  for (int step : {1, 2}) EXPECT_EQ(me.Ask("EquipEnhance", {{"itemUID", weapon}})["resultItem"]["enhance"], step);
  me.Ask("EquipAwaken", {{"itemUID", weapon}, {"awakeGoalLevel", 2}});
  auto reply = me.Ask("EquipDecomposition", {{"decompositionItem", {weapon}}});
  // Comparing the whole map also shows that nothing else comes back: an entry for gold, say, would
  // make it differ.
  std::map<int, int> returned;
  for (auto& item : reply["addFixResultItem"]) returned[item["ItemType"]] = item["ItemCount"];
  // The first number of each sum is what the weapon gives by itself, the 5 stones being those of
  // the test before. The second is the share of what growth took: 3 of the 4 stones for two steps,
  // and 2 of the 3 for awakening.
  EXPECT_EQ(returned, (std::map<int, int>{{6001001, 5 + 3}, {6005000, 4 + 2}}));  // of 4 and of 3
}

TEST_F(Growth, AUnitThatComesAgainBringsThePiecesThatItNeedsNext) {
  constexpr int Mir = 101;
  auto unit = Find(player.data->units, &UnitData::UnitID, Mir);
  // Which pieces come depends on how far the unit is awakened when it comes again: at 5 it is one
  // kind, at 6 another.
  for (auto [awake, pieces] : {std::pair(5, 5'001'101), {6, 5'005'101}}) {
    // Set directly in the player's record, so that no awakening has to be paid for and the number
    // of pieces changes only through Gain.
    unit->awake = awake;
    auto held = Held(pieces);
    ResultData changes;
    player.Gain(changes, 4'101'000, 1);
    EXPECT_GT(Held(pieces), held) << awake;
  }
}

TEST_F(Growth, AnArtifactHasOneWearerAndKeepsItsOptions) {
  auto artifact = Item(3010001);
  // Mounting it a second time on the unit that wears it already is no error, and that unit stays
  // its wearer.
  for (auto unit : {111, 111}) me.Ask("UnitItemMount", {{"unitID", unit}, {"equipSlot", 10}, {"itemUID", artifact}});
  // The refused request must not move the artifact either: the wearer read after the enhancement
  // is still 111.
  me.Ask("UnitItemMount", {{"unitID", 101}, {"equipSlot", 10}, {"itemUID", artifact}}, Errors::E_Equip_RelicUnitRarity);
  auto options = me.Ask("ArtifactEnhance", {{"targetItemUID", artifact},
                                            {"enhanceGoalLevel", 15}})["changeData"]["changeArtifactDatas"][0];
  EXPECT_EQ(options["equipUnitID"], 111);
  // At level 15 the fourth option has a value, which the request to change option 4 needs as its
  // starting point.
  EXPECT_NE(options["statValue4"], 0);
  auto changed = me.Ask("ChangeArtifactAttributes",
                        {{"itemUID", artifact}, {"optionIndex", {4}}})["changeDatas"]["changeArtifactDatas"][0];
  // Only option 4 was named, so the first one must come back with the same value.
  EXPECT_EQ(changed["statValue1"], options["statValue1"]);
}

TEST_F(Growth, AReachedForgeGoalComesWithItsContent) {
  server.game.luck = std::deque<double>(20, 0);    // nothing legendary
  auto weapon = Item(3001005);
  auto forge = me.Ask("EquipmentForge", {{"itemUID", weapon}, {"autoForge", false}})["forgeData"];
  // The goal below is built from this stat, so without one the rest of the test would mean
  // nothing.
  ASSERT_NE(forge["statType1"], 0);
  // The goal asks for the very stat that the weapon has just got, so it is reached before the
  // automatic forging begins.
  me.Ask("SetForgeOption",
         {{"changeOptions",
           {{{"equipType", 1}, {"forgeIndex", 1}, {"StatType1", forge["statType1"]}, {"optionCount", 1}}}}});
  auto gold = Held(1001000);
  // This error comes with content: the answer still carries the forge data, unchanged, and no gold
  // is taken. A server that sent the bare error would fail the comparison below.
  auto again = me.Ask("EquipmentForge", {{"itemUID", weapon}, {"autoForge", true}},
                      Errors::E_CheckEquipForgeOption_AchieveForgeGoal);
  EXPECT_EQ(again["forgeData"], forge);
  EXPECT_EQ(Held(1001000), gold);
  // With the first stat locked the same goal no longer stops the forging, and this time it costs
  // gold.
  me.Ask("EquipmentSelectStatForge", {{"itemUID", weapon}, {"lockForgeIndexList", {1}}, {"autoForge", true}});  // it is kept
  EXPECT_LT(Held(1001000), gold);
}

TEST_F(Growth, AThingThatIsChangedKeepsWhatWasDoneForIt) {
  constexpr int IntoADawnSword = 6;
  auto old = Item(3001005);
  // Set by hand before the change, to see that the new thing takes over the binding of the old
  // one.
  Find(player.data->items, &ItemData::ItemUID, old)->bindType = Defines::ItemBindType::Bind;
  me.Ask("EquipFixEnhance", {{"targetItemUID", old}, {"materialItemType", 6034001}});
  me.Ask("EquipAwaken", {{"itemUID", old}, {"awakeGoalLevel", 2}});
  // The stat is remembered as a number before the old sword is given away for the new one.
  auto forged = me.Ask("EquipmentForge", {{"itemUID", old}, {"autoForge", false}})["forgeData"]["statType1"];
  auto made = me.Ask("ItemTransmissionEquipCondition",
                     {{"craftID", IntoADawnSword}, {"itemUID", old}})["craftResult"][0]["craftItem"];
  EXPECT_EQ(made["enhance"], 10);
  EXPECT_EQ(made["awake"], 2);
  // The new sword is looked up by the number in the answer, so the checks below read what the
  // server keeps and not only what it sent.
  auto uid = made["ItemUID"].get<std::int64_t>();
  // It can't be sold now either.
  EXPECT_EQ(Find(player.data->items, &ItemData::ItemUID, uid)->bindType, Defines::ItemBindType::Bind);
  // Forged stats lie in a list of their own, tied to a thing by its number. They have to be
  // carried over to the new number, or the new sword would have none.
  auto stats = Find(player.data->equipmentForgeData, &EquipmentForgeData::equipItemUID, uid);
  ASSERT_TRUE(stats);
  EXPECT_EQ(int(stats->statType1), forged);
}

TEST_F(Growth, UnitsAwakenLearnAndMakeFriends) {
  EXPECT_EQ(me.Ask("UnitAwake", {{"unitID", 101}})["unitData"]["awake"], 1);
  me.Ask("UnitAwake", {{"unitID", 999}}, Errors::E_UnitAwake_NoneUnit);
  auto skill = Find(player.data->skillDatas, &SkillData::skillID, 201);
  ASSERT_TRUE(skill);
  // One request may climb several levels at once; the goal is named, not the number of steps.
  EXPECT_EQ(
      me.Ask("UnitLearnNormalSkillTargetLevel", {{"skillID", 201}, {"skillTargetLevel", 4}})["skillData"]["skillLevel"],
      4);
  // Only two requests have succeeded so far, yet the count is 3, so a climb over several levels
  // counts for more than one deed.
  EXPECT_EQ(Counted(Defines::CollectionType::UnitCollection, &CollectionData::collectionValue1), 3);
  EXPECT_FALSE(me.Ask("InitSkillLevel", {{"skillID", 201}})["rewards"].empty());
  // The gifts are given before the grade is raised, and they already change the stats of the
  // account.
  auto friendly =
      me.Ask("UnitFriendshipGift", {{"unitID", 101}, {"giftList", {{{"ItemType", 22001002}, {"UsedCount", 100}}}}});
  EXPECT_FALSE(friendly["addDatas"]["changeAccountUnitStatDataList"].empty());
  EXPECT_EQ(me.Ask("UnitFriendshipGradeUp", {{"unitID", 101}})["unitData"]["friendshipGrade"], 2);
}

TEST_F(Growth, TheRewardsOfAllReachedLevelsComeTogether) {
  auto crystals = Held(1002000);
  EXPECT_EQ(me.Ask("LevelUpReward")["gameRewardProgressInfo"]["levelReward"], 60);
  // Six rewards are paid by one request, 330 crystals in all, and the answer names 60 as the level
  // up to which they were fetched. A second request finds nothing left.
  EXPECT_EQ(Held(1002000), crystals + 30 + 40 + 50 + 60 + 70 + 80);
  me.Ask("LevelUpReward", {}, Errors::E_LevelUpReward_CompleteReward);
}

TEST_F(Growth, BoxesRecipesPetsAndGodsGiveWhatTheyPromise) {
  // Each entry names the request, its packet, and the field of the answer in which the changed
  // items stand, since that field differs between requests.
  for (auto& [request, packet, list] : std::vector<std::tuple<const char*, Json, const char*>>{
           {"OpenPackageBox", {{"itemType", 11001001}, {"count", 2}}, "changeData"},
           {"ItemCraft", {{"craftID", 1}, {"createCount", 3}}, "addDatas"},
           {"PetDecomposition", {{"petID", 1}, {"count", 2}}, "changeData"},
           {"ExchangeItems", {{"exchangeItemIndex", 1}, {"exchangeCount", 5}}, "resultData"}})
    EXPECT_GE(me.Ask(request, packet)[list]["changeItems"].size(), 2u) << request;  // the price and the gain
  EXPECT_FALSE(me.Ask("PetAffectionLevelUp", {{"petID", 1}})["changeData"]["changeStatData"].empty());
  EXPECT_EQ(me.Ask("GodWaterLevelUp", {{"enhanceType", 2}})["godWater"]["godWaterlevel"], 1);
  // The three things are put in one after the other. The first two answers must have no changed
  // stats and the third must have some.
  for (auto item : {3001001, 3002001, 3003001}) {
    auto changes = me.Ask("CollectionGodInventory", {{"godInventoryID", 1}, {"itemUID", Item(item)}})["changeData"];
    EXPECT_EQ(changes["changeStatData"].empty(), item != 3003001);  // only a whole group gives stats
  }
}

TEST_F(Growth, AFullBagTakesNoMoreEquipment) {
  auto gold = Held(1001000);
  // Put straight into the player's list, past the server's own check for room, which would
  // otherwise stop the filling.
  for (int i = 0; i < 300; ++i) player.data->items.push_back(ExtendedHelper::ItemOf(3001001, 1));
  me.Ask("ItemCraft", {{"craftID", 2}, {"createCount", 1}}, Errors::E_ItemCraft_CheckFullInventory);
  me.Ask("OpenRandPackageBox", {{"itemType", 10001001}, {"count", 1}}, Errors::E_OpenRandPackageBox_CheckFullInventory);
  // Both refusals come before payment: the gold is the same as at the start.
  EXPECT_EQ(Held(1001000), gold);
  me.Ask("ItemCraft", {{"craftID", 1}, {"createCount", 1}});     // stones take no room
  // Takes a thing that it changes.
  me.Ask("ItemCraft", {{"craftID", 6}, {"createCount", 1}}, Errors::E_ItemCraft_NoneScript);
}

TEST_F(Growth, PlacesInTheChannelsRankingsMakeAllUnitsStronger) {
  // Adds up only the stats that come from ranks. It goes through the player each time, so it sees
  // what a later sign-in has changed.
  auto strength = [&] {
    std::int64_t sum = 0;
    for (auto& stat : player.data->accountStatData)
      if (stat->accountStatType == Defines::AccountStatType::RankLevel) sum += stat->totalVal;
    return sum;
  };
  // The stats must be there from the sign-in on, not only after the first look at a ranking.
  auto first = strength();                                   // before he has looked at any
  EXPECT_GT(first, 0);
  Post(me.hub, GetRangkingReq(Defines::RankPageType::Level, Defines::RankPageChannelType::All));
  EXPECT_GT(me.Take<PGetRangkingAccountAck>()->myRanker->unitLevelExpRanking, 0);
  // A second sign-in to the same account must not add the same stats once more.
  Visitor(server).SignIn("me");
  EXPECT_EQ(strength(), first);
}

TEST(OwnWeapon, ComesWithTheFirstFloorToWhoMissedItsLesson) {
  sample::SampleServer server{{}};
  Visitor me{server};
  auto& player = *server.players.Find(me.SignIn("me")->AccountID);
  auto hero = Find(player.data->units, &UnitData::UnitID, 2);
  // The hero begins without a weapon of his own; otherwise the check after the training would
  // prove nothing.
  ASSERT_EQ(hero->ignitionWeapon, 0);
  auto rewards = me.Ask("StartAFKTraning", {{"floor", 2}, {"currentPoint", 1}})["timeRewards"];
  // The hero holds the number of an item, so the weapon must also lie among the player's things.
  auto weapon = Find(player.data->items, &ItemData::ItemUID, hero->ignitionWeapon);
  ASSERT_TRUE(weapon);
  EXPECT_EQ(rewards.back()["ItemType"], weapon->ItemType);  // so he reads of it
}

TEST(TowersGuardian, WaitsForWhoWasCutOffBeforeHeCouldBeatHim) {
  sample::SampleServer server;
  Visitor me(server);
  auto run = server.players.Find(me.SignIn("me")->AccountID)->One<RicePotPlayData>();
  run->completeFloorID = run->lastFloorID = 1;
  // The state in which the guardian appears is written directly into the run instead of being
  // played for.
  run->bossMileage = 1'000'000;
  // Starting twice shows that the start alone doesn't use the guardian up: who is cut off meets
  // him again.
  for (int begun = 0; begun < 2; ++begun) EXPECT_TRUE(me.Ask("StartRicePot", {{"floor", 1}})["playData"]["boss"]);
  // Once a kill is recorded for the run, the same request starts the floor without him.
  run->killCount = 1;
  EXPECT_FALSE(me.Ask("StartRicePot", {{"floor", 1}})["playData"]["boss"]);
}

TEST(FirstParties, FollowWhoTrainsUntilThePlayerChoosesAnother) {
  using Defines::PartyType;
  sample::SampleServer server;
  Visitor me(server);
  auto& player = *server.players.Find(me.SignIn("me")->AccountID);
  // The first place is always unit 2; only the second changes, so that alone tells the parties
  // apart.
  auto choose = [&](PartyType type, int second) {
    me.Ask("SetParty", {{"party", {{"PartyID", int(type)}, {"CharacterType1", 2}, {"CharacterType2", second}}}});
  };
  auto second = [&](PartyType type) { return Find(player.data->partys, &Party::PartyID, type)->CharacterType2; };
  // This party is chosen before the training one, so that the later choice has a chance to
  // overwrite it and must not.
  choose(PartyType::RicePotHard, 109);
  choose(PartyType::AFKTraning, 107);
  // The story's party was never set here, so it follows the training party from 109's rival choice
  // to 107.
  EXPECT_EQ(second(PartyType::Story), 107);
  EXPECT_EQ(second(PartyType::RicePotHard), 109);
}

}  // namespace
