// Parties, units, their friends and what they wear.
#include "../../../state/make.hpp"
#include "../../../tables/fill.hpp"
#include "../trace.hpp"
#include "model/popups/units.hpp"
#include "state/local_data.hpp"

using Define::EPOPUP_TYPE;
using Steps = Trace::Steps;

TEST(GrowthReplies, RememberThePartyBeforeItsSave) {
  Trace trace;
  // A reference, so the checks below see the value after each reply.
  auto& before = ZKUserInfo::my.beforeUnitIDs;
  trace.Feed("SetPartyAck", R"({"party": {"PartyID": 3, "CharacterType1": 5, "CharacterType3": 6}})");
  EXPECT_TRUE(before.empty());                          // there was none
  EXPECT_EQ(trace.Feed("SetPartyAck", R"({"party": {"PartyID": 3, "CharacterType1": 8}, "addDatas": {}})"),
            (Steps{"state OnChangeResult", "event OnSetPartyAck Party{PartyID 3, CharacterType1 8}"}));
  // Slots 1 and 3 of the first party, with 0 for the empty ones among six. The copy has to be made
  // before the new party is stored, or slot 1 would read 8.
  EXPECT_EQ(before, (std::vector<int>{5, 0, 6, 0, 0, 0}));
}

TEST(GrowthReplies, RewardsOfASkillWaitForItsPopup) {
  Trace trace;
  auto skill = [&](int level, const char* items) {
    return trace.Feed(
        "UnitLearnNormalSkillTargetLevelAck",
        fmt::format(R"({{"skillData": {{"skillID": 4, "skillLevel": {}}}, "addDatas": {{"changeItems": [{}]}}}})",
                    level, items));
  };
  // Both replies give the same immediate steps; whether there is a reward shows only in later
  // frames.
  const Steps grown{"state OnChangeResult", "popup PopupUnitSkillGrowUpSuccess", "event OnUnitLearnNormalSkillAck"};
  EXPECT_EQ(skill(3, R"({"data": {}, "changeData": {"UsedCount": 5}})"), grown);  // only paid for it
  trace.open.insert(EPOPUP_TYPE::PopupUnitSkillGrowUpSuccess);
  EXPECT_EQ(trace.Frames(3), Steps{});

  // The popup must count as closed again, or the empty frames after the next reply would not prove
  // that the reward waits for it.
  trace.open.clear();
  EXPECT_EQ(skill(7, R"({"data": {}, "changeData": {"ItemType": 1001000, "ItemCount": 2}})"), grown);
  // Level 3 was stored by the first reply and is read before the second one replaces it with 7.
  EXPECT_EQ(Ref<PBUnitSkillGrowUpSuccess>(trace.arg)->preLevel, 3);
  EXPECT_EQ(trace.Frames(3), Steps{});
  trace.open.insert(EPOPUP_TYPE::PopupUnitSkillGrowUpSuccess);
  EXPECT_EQ(trace.Frames(), Steps{"popup PopupGetReward items 1"});
}

TEST(GrowthReplies, ANewRegionTakesOffItsWeapon) {
  Trace trace;
  Fill(Tables().IgnitionWeaponInfo, R"(
    itemType  targetType
    3009000   1
    3009100   2)");
  // The reply names weapons by UID only. The type comes from these items and the targetType from
  // the table: 51 leads to 1, 52 to 2.
  for (auto [uid, type] : {std::pair{51, 3009000}, {52, 3009100}})
    ZKUserInfo::my.Items.push_back(Make<ItemData>([=](auto& item) { item.ItemUID = uid, item.ItemType = type; }));
  // Only the weapon with targetType 2 brings a request, which names unit 6 and slot 9 but no item.
  // Unit 5 keeps its weapon, unit 7 wears none, and the closing event carries the last unit of the
  // list.
  EXPECT_EQ(trace.Feed("SelectUnitRegionTypeAck", R"({"resultData": {"changeUnits": [
      {"data": {"UnitID": 5, "ignitionWeapon": 51}}, {"data": {"UnitID": 6, "ignitionWeapon": 52}}, {"data": {"UnitID": 7}}]}})"),
            (Steps{"state OnChangeResult", "request UnitItemMountReq PUnitItemMountReq{unitID 6, equipSlot 9}",
                   "popup PopupPush #62416", "event OnSelectUnitRegionTypeAck 7"}));
  EXPECT_EQ(trace.Feed("SelectUnitRegionTypeAck", "{}", Errors(5)).back(), "event OnSelectUnitRegionTypeErrorAck");
}

TEST(GrowthReplies, WhoeverShowsAUnitHearsOfItsItemsBeforeTheChanges) {
  Trace trace;
  // The order matters to listeners: the event of unit 5 comes before the state change, while the
  // artifacts follow it with one event each, in the order of the reply.
  EXPECT_EQ(
      trace.Feed(
          "UnitItemMountAck",
          R"({"unitData": {"UnitID": 5}, "changeData": {"changeArtifactDatas": [{"itemUID": 8}, {"itemUID": 9}]}})"),
      (Steps{"event OnUnitItemMountAck 5", "state OnChangeResult", "event OnUnitItemMountAck_Artifact 8",
             "event OnUnitItemMountAck_Artifact 9"}));
}

TEST(GrowthReplies, AnAutomaticForgeEndsAtItsGoal) {
  Trace trace;
  // The two goal codes arrive as errors but are handled as results: the changes are applied and
  // the event passes the code on. Another error is reported alone, without a state change.
  struct { Errors error; Steps steps;
  } cases[] = {{Errors::S_OK, {"state OnChangeResult", "event OnEquipmentForgeAck 8"}},
               {Errors::E_CheckEquipForgeOption_AchieveForgeGoal,
                {"state OnChangeResult", "event OnAutoForgeResult 8 E_CheckEquipForgeOption_AchieveForgeGoal"}},
               {Errors::E_CheckEquipForgeOption_AchieveForgeLegend,
                {"state OnChangeResult", "event OnAutoForgeResult 8 E_CheckEquipForgeOption_AchieveForgeLegend"}},
               {Errors::E_Client_Unknown, {"error E_Client_Unknown"}}};
  for (auto& one : cases)
    for (auto* message : {"EquipmentForgeAck", "EquipmentSelectStatForgeAck"})
      EXPECT_EQ(trace.Feed(message, R"({"forgeData": {"equipItemUID": 8}, "changeDatas": {}})", one.error), one.steps)
          << message;
}

TEST(GrowthReplies, TheTowerTakesEquipmentApartQuietly) {
  Trace trace;
  auto take = [&] {
    return trace.Feed(
        "EquipDecompositionAck",
        R"({"addFixResultItem": [{"ItemUID": 1}], "addRatioResultItem": [{"ItemUID": 2}], "addDatas": {}})");
  };
  const Steps shown{"state OnChangeResult", "popup PopupGetRewardDecomposition", "event OnEquipDecompositionAck"};
  // The setting alone isn't enough; outside the RicePotLocalScene the popup still appears.
  LocalData::Set(LocalData::KeyType::RicePotAutoDecomposition, true);
  EXPECT_EQ(take(), shown);
  trace.scene = Define::Scene::RicePotLocalScene;
  // Both result lists arrive in one event, the fixed items before those by ratio.
  const Steps counted{"state OnChangeResult",
                      "event OnRealTimeCheckRewardAck [ItemData{ItemUID 1} ItemData{ItemUID 2}]"};
  EXPECT_EQ(take(), counted);
  trace.open.insert(EPOPUP_TYPE::PopupRicePotRewardUI);
  // With the reward popup open, the second step is a different event.
  EXPECT_EQ(take()[1], "event OnEquipAutoDecompositionAck");
  LocalData::Set(LocalData::KeyType::RicePotAutoDecomposition, false);
  // Scene and popup are still set, so turning the setting off is by itself enough to bring the
  // ordinary popup back.
  EXPECT_EQ(take(), shown);
}
