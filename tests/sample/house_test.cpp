// What the sample world's server does for a player's house.
#include "visitor.hpp"

namespace {

// The tests furnish the house, send units on expeditions and fuse relics, each on a fresh server
// with one signed-in player. Requests are sent through the visitor, and the outcome is read from
// both the answer and the player's records. Where time or chance decides, the test sets the end
// time or the draws itself.
struct HouseServer : testing::Test {
  sample::SampleServer server{{.rich = true}};
  Visitor me{server};
  Ref<LoginAccountData> data = me.SignIn("me");
  sample::Player& player = *server.players.Find(data->AccountID);

  static nlohmann::json Object(Defines::AgitObjectType type, std::int64_t what) {
    return {{"agitObjectType", int(type)}, {"objectUID", what}};
  }
  std::size_t Placed(int floor) {
    return FindAll(player.data->agitArrangements, &AgitArrangement::agitFloor, floor).size();
  }
};
constexpr std::int64_t Scout = 4101000, Baker = 26000103;

TEST_F(HouseServer, AFloorHoldsWhatThePlayerHasAndCanBeEmptied) {
  using enum Defines::AgitObjectType;
  // The list is the whole content of the floor and not an addition to it, which is why an empty
  // list clears it further down.
  me.Ask("ArrangeDecoAgitData", {{"floor", 1}, {"changeDeco", {Object(Unit, Scout), Object(Citizen, Baker)}}});
  EXPECT_EQ(Placed(1), 2u);
  me.Ask("ArrangeDecoAgitData", {{"floor", 2}, {"changeDeco", {Object(Unit, Scout)}}},
         Errors::E_ArrangeDecoAgitData_NoneUnit);  // he can't be in two rooms
  me.Ask("ArrangeDecoAgitData", {{"floor", 3}, {"changeDeco", {Object(Citizen, Baker)}}},
         Errors::E_ArrangeDecoAgitData_NoneRoomData);
  // Neither refused request may have moved anybody out of the first room.
  EXPECT_EQ(Placed(1), 2u);
  // An explicit empty array is needed, because empty braces would become null in this JSON
  // library.
  auto reply = me.Ask("ArrangeDecoAgitData", {{"floor", 1}, {"changeDeco", nlohmann::json::array()}});
  EXPECT_EQ(Placed(1), 0u);
  EXPECT_EQ(reply["changeData"]["changeAgitArrangements"][0]["agitFloor"],
            1);  // the client learns that nothing is left
}

TEST_F(HouseServer, AnExpeditionComesHomeOnceAndOffersAnother) {
  auto& offer = *player.data->agitExpeditionDatas[0];
  // Copied, because the server no longer knows this number after the completion, while the offer's
  // record lives on.
  int index = offer.expeditionIndex;
  me.Ask("StartAgitExpedition", {{"expeditionIndex", index}, {"unitID", {101, 104}}});
  EXPECT_GT(offer.expeditionStartPoint, 0);
  // The expedition is counted when it starts, not when it comes home.
  EXPECT_EQ(player.data->agitData->expeditionClearCount, 1);
  int other = player.data->agitExpeditionDatas[1]->expeditionIndex;
  // Refused because one is under way already, though both the offer and the unit are different.
  me.Ask("StartAgitExpedition", {{"expeditionIndex", other}, {"unitID", {105}}},
         Errors::E_StartAgitExpedition_MaxProgressExpeditionCount);
  me.Ask("CompleteAgitExpedition", {{"expeditionIndex", index}}, Errors::E_CompleteAgitExpedition_NotCompleteTime);
  // Moves the end to the present instead of moving the clock, after the early attempt has been
  // refused.
  offer.endTime = engine::Clock::Utc();
  server.game.luck = {0, 0};
  auto reply = me.Ask("CompleteAgitExpedition", {{"expeditionIndex", index}});
  EXPECT_EQ(reply["rewards"].size(), 4u);
  EXPECT_EQ(reply["bonusReward"].size(), 1u);
  EXPECT_EQ(offer.expeditionState, Defines::AgitExpeditionStateType::Normal);
  // The units are free again; their entries go with the completion.
  EXPECT_TRUE(player.data->agitExpditionUnitDatas.empty());
  me.Ask("CompleteAgitExpedition", {{"expeditionIndex", index}}, Errors::E_CompleteAgitExpedition_NoneExpeditionData);
}

TEST_F(HouseServer, FourRelicsMakeOneButNotThoseThatStandInTheHouse) {
  // Holds the requests' material entries, at most four, although the player may have more relics
  // of this type.
  std::vector<nlohmann::json> four;
  for (auto& item : player.data->items)
    if (item->ItemType == 21003004 && four.size() < 4) four.push_back({{"ItemUID", item->ItemUID}});
  // One mounted relic of the four is enough to have the whole fusion refused. After it is released
  // the same list is accepted.
  me.Ask("MountAgitRelic", {{"slotType", 1}, {"slotIndex", 3}, {"itemUID", four[0]["ItemUID"]}});
  me.Ask("FusionAgitRelic", {{"material", four}}, Errors::E_FusionAgitRelic_Equip);
  me.Ask("ReleseAgitRelic", {{"slotType", 1}, {"slotIndex", 3}});
  server.game.luck = {0, 0};
  auto reply = me.Ask("FusionAgitRelic", {{"material", four}});
  EXPECT_EQ(reply["result"].size(), 1u);
  EXPECT_EQ(reply["result"][0]["success"], true);
  // All four are used up for the single result.
  EXPECT_EQ(reply["changeData"]["removeItems"].size(), 4u);
}

}  // namespace
