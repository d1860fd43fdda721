// What units and skills need to grow, and how far the player's things reach.
#include "state/units/friendship_gifts.hpp"
#include "state/units/friendship_progress.hpp"
#include "state/units/unit_growth.hpp"
#include "model/rules/item_numbers.hpp"
#include "player.hpp"
#include "state/units/skill_growth.hpp"
#include "state/units/unit_catalogue.hpp"

using namespace Defines;
using namespace DataManager;

namespace {

constexpr std::int64_t Stone = 6'001'001, Ore = 6'001'002, Gold = 1'001'000;

// The map is captured by value, so the returned function stays valid after the argument is gone.
// An item that isn't in it counts as 0 held.
LevelPlan::Held Holding(std::map<std::int64_t, std::int64_t> held) {
  return [held](std::int64_t item) { return held.contains(item) ? held.at(item) : 0; };
}
// Adds up prices of the same item, so a charge can be compared without regard to its order or to
// how it was split.
std::map<std::int64_t, std::int64_t> Sum(const StepCost& cost) {
  std::map<std::int64_t, std::int64_t> sum;
  for (auto& price : cost.All()) sum[price.itemType] += price.count;
  return sum;
}

}  // namespace

TEST(LevelPlan, StepsEndWhereTheFirstThingRunsOut) {
  LevelPlan plan;
  // Steps 1 and 2 cost 1 and 2 Stone, steps 3 and 4 cost 3 and 4 Ore, with 100 to 400 gold: 3
  // Stone, 7 Ore and 1000 gold for all four.
  for (int i = 1; i <= 4; ++i) plan.Add({{{i < 3 ? Stone : Ore, i}}, 100 * i});
  struct {
    std::int64_t stones, ores, gold;
    // Payable compares running totals with what is held. Two stones pay step 1 but not step 2,
    // which brings the total to 3, and the ore can't be used past that gap. With 999 gold three
    // steps fit at 600, while the fourth would reach 1000.
    int steps;
  } cases[] = {{3, 7, 1000, 4}, {3, 7, 999, 3}, {3, 6, 1000, 3}, {2, 7, 1000, 1}, {0, 7, 1000, 0}};
  for (auto& given : cases)
    EXPECT_EQ(plan.Payable(Holding({{Stone, given.stones}, {Ore, given.ores}, {Gold, given.gold}})), given.steps)
        << given.stones << " " << given.gold;
  EXPECT_EQ(plan.Cost(3), (StepCost{{{Stone, 3}, {Ore, 3}}, 600}));  // one price for each item
  // Asking for more steps than the plan has costs the same as the whole plan.
  EXPECT_EQ(plan.Cost(9), plan.Cost(4));

  LevelPlan waiting;  // nothing leads past a step that isn't open yet
  for (bool open : {true, false, true}) waiting.Add({.gold = 1}, open);
  EXPECT_EQ(waiting.Payable(Holding({{Gold, 9}})), 1);
  // Cost doesn't ask whether a step is open: three steps at 1 gold make 3.
  EXPECT_EQ(waiting.Cost(3).gold, 3);
}

TEST_F(PlayerTest, LegendsAwakenWithPiecesThatStandInForTheirOwn) {
  SetConst({{ConstDefType::UnitMaxAwaken, 6}, {ConstDefType::UnitMaxAwaken2, 10}});
  SetRarities({{101, ItemRarity::Legend}, {102, ItemRarity::Legend}, {103, ItemRarity::Hero}});
  Fill(Tables().UnitInfo, "unitID useLegendUnitPiece\n 101 1\n 102 0\n 103 1");
  // A row is named after the stage being left, so step 1 reads row 0 and step 7 reads row 6. No
  // row serves step 3, which is why the last case can't be paid and shows no counters.
  Fill(Tables().UnitAwakeInfo,
       "awaken heroMaterialCount heroGold legendMaterialCount legendGold heroItemType1 heroItemVal1\n 0 5 50 "
       "10 100 6001001 2\n 6 5 50 10 100 0 0");
  constexpr std::int64_t standIn = Extension::ToID(ItemMaterialType::LegendUnitPiece);
  struct {
    int unit, step;
    std::int64_t own, others;
    bool payable;
    std::int64_t standIns;
    // Stone is priced in the hero columns of row 0 only, so unit 103 shows two counters at step 1
    // and one at step 7.
    std::size_t counters;
  } cases[] = {{101, 1, 10, 0, true, 0, 1},  {101, 1, 4, 9, false, 6, 1},  // usual steps want all of them
               {101, 1, 4, 10, true, 6, 1},  {101, 1, 4, 5, false, 0, 1}, {102, 1, 4, 10, false, 0, 1},
               {101, 7, 4, 6, true, 6, 2},   {103, 1, 5, 0, true, 0, 2},  {103, 7, 5, 0, true, 0, 1},
               {101, 3, 99, 99, false, 0, 0}};
  for (auto& given : cases) {
    // Gold and Stone are held at the highest amounts any row asks for, which leaves the pieces to
    // decide the outcome.
    auto step = GetAwakeStep(
        given.unit, given.step,
        Holding(
            {{GetAwakePieces(given.unit, given.step), given.own}, {standIn, given.others}, {Gold, 100}, {Stone, 2}}));
    EXPECT_EQ(step.payable, given.payable)
        << given.unit << " " << given.step << " " << given.own << " " << given.others;
    EXPECT_EQ(step.standIns, given.standIns);
    EXPECT_EQ(step.shown.size(), given.counters);
  }
  auto step = GetAwakeStep(101, 1, Holding({{5'001'101, 4}, {standIn, 10}, {Gold, 100}}));
  EXPECT_EQ(Sum(step.charge), (std::map<std::int64_t, std::int64_t>{{5'001'101, 4}, {standIn, 6}, {Gold, 100}}));
}

TEST_F(PlayerTest, OvercomingNeedsAllItsRowsAndGivesItsMaterialBack) {
  // Row n prices the step from n to n + 1, and that next row must exist too. A hero therefore has
  // two steps, costing 1 + 2 materials and 10 + 20 gold, and row 2 only marks the end. The rows
  // are out of order, so the plan can't rely on their position.
  Fill(Tables().UnitOvercomeInfo,
       "unitRarity overcome materialCount gold\n 4 2 0 0\n 4 0 1 10\n 4 1 2 20\n 5 0 1 10\n 5 2 1 10");
  auto material = Extension::ToID(ItemMaterialType::UnitOvercome, 4);
  EXPECT_EQ(GetOvercomePlan(ItemRarity::Hero, 0).Cost(9), (StepCost{{{material, 3}}, 30}));
  EXPECT_EQ(GetOvercomePlan(ItemRarity::Hero, 1).Steps(), 1);
  EXPECT_EQ(GetOvercomePlan(ItemRarity::Hero, 2).Steps(), 0);
  EXPECT_EQ(GetOvercomePlan(ItemRarity::Legend, 0).Steps(), 0);  // level 1 is missing
  // The refund adds the materials of both steps passed, 1 + 2, and leaves the gold out.
  EXPECT_EQ(GetOvercomeRefund(ItemRarity::Hero, 2), (StepCost{{{material, 3}}, 0}));
}

TEST_F(GrowingPlayer, SkillsNeedMaterialGoldAndALevel) {
  SetConst({{ConstDefType::SkillMaxLevel, 3}, {ConstDefType::IgnitionSkillMax, 3}, {ConstDefType::UnitMaxLevel, 13}});
  Fill(Tables().ItemInfo, "ItemType rarity\n 14000201 4\n 14000206 4");
  Fill(Tables().UnitInfo, "unitID regionType\n 2 1");
  Fill(Tables().UnitSkill, "unitID skillID\n 2 201\n 2 206");
  Fill(Tables().Skillinfo, "skillID skillType\n 201 1\n 206 9");
  Fill(Tables().UnitLearnSkill,
       "unitRarity skillLevel UnitLevelConditionGodsWarterSkill1 materialRarity materialCount costGold "
       "ignitionSkillMaterialCount\n"
       " 4 1 9 2 5 100 3\n 4 2 99 2 5 100 3");
  auto unit = Own(2);
  auto strike = Tables().Skillinfo.Find(&SkillinfoScript::skillID, 201),
       change = Tables().Skillinfo.Find(&SkillinfoScript::skillID, 206);
  // Both skills stand at level 1 of at most 3, so a plan can hold two steps.
  for (int skill : {201, 206})
    ZKUserInfo::my.SkillDatas.push_back(
        Make<SkillData>([=](auto& data) { data.skillID = skill, data.skillLevel = 1; }));
  auto check = [&](auto& skill, int level = 1) {
    return ZKUserInfo::CheckSkillGrowth(*skill, *unit, level, ZKUserInfo::SkillStep::One);
  };
  auto material = Extension::ToID(ItemMaterialType::SkillRegular, 2);

  // Missing things are reported one at a time, material before gold, so each Hold below uncovers
  // the next error.
  EXPECT_EQ(check(strike), Errors::E_Client_UnitLearnNormalSkill_CostMaterial);
  Hold(material, 50);
  EXPECT_EQ(check(strike), Errors::E_Client_UnitLearnNormalSkill_CostGold);
  Hold(Gold, 1000);
  EXPECT_EQ(check(strike), Errors::S_OK);
  EXPECT_EQ(check(strike, 2), Errors::E_Client_UnitLearnNormalSkill_UnitLevel);
  // Level 0 has no row in UnitLearnSkill, which is reported as a missing skill book.
  EXPECT_EQ(check(strike, 0), Errors::E_Client_UnitLearnNormalSkill_NoneSkillBook);
  EXPECT_EQ(check(change), Errors::E_Client_UnitLearnIgnitionSkill_NoneIgnitionMaterial);
  EXPECT_EQ(ZKUserInfo::GetSkillPlan(*strike, *unit).Steps(), 1);  // the next one wants a higher level
  // The unit level that stops the other skill, 99 in the second row, comes from a column that
  // doesn't bind this one, so both steps are open.
  EXPECT_EQ(ZKUserInfo::GetSkillPlan(*change, *unit).Steps(), 2);
  // Growing from 1 to 3 used two rows: 5 + 5 of the regular material and 3 + 3 of the ignition
  // one. Gold isn't returned.
  EXPECT_EQ(GetSkillRefund(*change, 3),
            (StepCost{{{material, 10}, {Extension::ToID(ItemMaterialType::SkillIgnition), 6}}, 0}));
}

TEST_F(PlayerTest, AGradeOfFriendshipFillsItsGaugeLevelByLevel) {
  SetConst({{ConstDefType::FriendshipMaxGrade, 2},
            {ConstDefType::GiftPointBonusResion, 100},
            {ConstDefType::GiftPointBonusUnit, 500}});
  SetRarities({{101, ItemRarity::Hero}});
  // Grade 1 ends at level 2 and grade 2 at level 4, so a unit of grade 2 fills its gauge from 100
  // to 1000 points.
  Fill(Tables().FriendshipGrade, "friendshipGrade friendshipLevel\n 1 2\n 2 4");
  Fill(Tables().FriendshipLevel, "unitRarity friendshipLevel friendshipPoint\n 4 1 0\n 4 2 100\n 4 3 300\n 4 4 1000");
  auto unit = Own(101, 0, 0, 2);
  unit->friendshipPoint = 900;
  FriendshipProgress progress(*unit);
  EXPECT_EQ(progress.before, 2);
  EXPECT_EQ(progress.end, 1000);
  struct {
    std::int64_t points;
    // Each level is worth 0.2 of the gauge however many points it takes. 650 lies halfway between
    // 300 and 1000, which gives 0.2 + 0.1; points past the end add nothing.
    float share;
  } shares[] = {{100, 0}, {300, 0.2f}, {650, 0.3f}, {1000, 0.4f}, {5000, 0.4f}};
  for (auto& given : shares) EXPECT_FLOAT_EQ(progress.Share(given.points), given.share) << given.points;
  EXPECT_EQ(progress.Fitting(1, 30, 30), 4);  // one is chosen, and three more fill the rest
  // The unit lacks 100 points. Three gifts of 30 would fall short at 90, so a fourth fits even
  // though it overshoots.
  EXPECT_EQ(progress.Fitting(4, 30, 120), 4);
  unit->friendshipPoint = 1000;
  EXPECT_EQ(FriendshipProgress(*unit).Fitting(0, 30, 0), 0);

  Fill(Tables().FriendshipGiftItemPoint, "rarity giftPoint\n 1 5\n 2 45\n 3 3");
  Fill(Tables().ItemInfo, "ItemType rarity\n 22000001 1\n 22000002 2\n 22000003 3");
  Fill(Tables().FriendshipGiftBonusInfo, "giftID bonusResionType unitID\n 1 0 101\n 2 1 0\n 3 0 101");
  Fill(Tables().UnitInfo, "unitID regionType\n 101 1");
  struct {
    // The bonus is rounded by itself before it is added: 5 + 2.5 becomes 5 + 2, 45 + 4.5 becomes
    // 45 + 4, and 3 + 1.5 becomes 3 + 2. Rounding the whole sum would give other results.
    std::int64_t gift, points;
  } gifts[] = {{22'000'001, 7},
               {22'000'002, 49},
               {22'000'003, 5}};  // halves go to the even number, in single precision
  for (auto& given : gifts)
    EXPECT_EQ(DataManager::GetGiftPoint(*Item(given.gift), *DataManager::GetUnitInfo(101)), given.points) << given.gift;
}
