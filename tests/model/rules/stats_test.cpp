/*
 * Checks how stats are summed, which of them are percentages, and what they do to skills and
 * membership buffs. AddStatData and GetForgeStats gather values into one list, which
 * SkillLevelUPCount later reads. The type tests sweep whole number ranges, so a change to one
 * enumerator's class shows in the expected text.
 */
#include "model/rules/stats.hpp"

using namespace Defines;
using namespace ExtendedHelper;

namespace {
std::string Shown(const List<Ref<StatData>>& stats) {
  std::string text;
  for (auto& entry : stats) text += Format("{0} {1} ", entry->stat, entry->val);
  return text;
}
}  // namespace

TEST(Stats, AddUpInTheirFirstOrder) {
  List<Ref<StatData>> stats;
  AddStatData(stats, EStatType::ATK, 10);
  AddStatData(stats, EStatType::DEF, 4);
  AddStatData(stats, EStatType::ATK, 5);
  // Neither PASSIVE nor a value of 0 makes an entry, so both are missing from the shown text.
  AddStatData(stats, EStatType::PASSIVE, 5);
  AddStatData(stats, EStatType::LIFE, 0);
  EquipmentForgeData forge;
  // The forge value is cut to 32 bits: 5'000'000'000 less 4'294'967'296 is 705'032'704, and the 4
  // already there makes 705'032'708.
  forge.statType3 = EStatType::DEF, forge.statValue3 = 5'000'000'000;
  forge.statValue1 = 3;  // of no stat
  GetForgeStats(forge, stats);
  EXPECT_EQ(Shown(stats), "ATK 15 DEF 705032708 ");

  List<Ref<ConditionStatData>> conditions;
  // Entries are kept apart by unit: both additions for unit 1 join to 6 and unit 2 has its own.
  // The boss stat below adds no entry.
  for (int unit : {1, 2, 1}) AddConditionStatData(conditions, EStatType::AFFECTED_ENEMY_REDUCE_DAMAGE, 3, {}, {}, unit);
  AddConditionStatData(conditions, EStatType::ALWAYS_BOSS_DAMAGE_REDUCE, 3, {}, {}, 1);
  ASSERT_EQ(conditions.size(), 2u);
  EXPECT_EQ(conditions[0]->val, 6);
}

TEST(Stats, ArePercentagesByTheirType) {
  // Writes each run of passing numbers as first-last. A run still open at the end has no last
  // number, as in "258-". The check for 0 keeps it from asking about -1.
  auto numbers = [](auto test, auto type, int to) {
    std::string text;
    for (int i = 0; i <= to; ++i)
      if (test(decltype(type)(i)) && (i == 0 || !test(decltype(type)(i - 1)))) text += std::to_string(i) + "-";
      else if (!test(decltype(type)(i)) && i && test(decltype(type)(i - 1))) text += std::to_string(i - 1) + " ";
    return text;
  };
  EXPECT_EQ(numbers([](EStatType t) { return IsPercentageStat(t); }, EStatType(), 260),
            "0-0 2-2 9-20 24-24 27-27 33-33 36-36 42-42 45-45 51-51 54-54 60-60 63-63 66-68 71-90 161-190 "
            "193-197 199-234 236-236 246-251 254-256 258-");
  EXPECT_FALSE(IsPercentageStat(EStatType::AddMaxInventory));
  EXPECT_EQ(numbers([](Define::EBUFF_TYPE t) { return IsPercentageArg(t); }, Define::EBUFF_TYPE(), 74),
            "7-7 10-11 15-24 26-33 35-35 46-49 51-61 64-64 66-69 ");
  // The test is negated, so these runs are the types that use no argument.
  EXPECT_EQ(numbers([](Define::EBUFF_TYPE t) { return !IsUseArg(t); }, Define::EBUFF_TYPE(), 74),
            "0-5 8-9 25-25 72-72 ");
  EXPECT_EQ(numbers(IsSkillLevelUpStat, EStatType(), 260), "242-245 252-253 ");
}

TEST(Stats, RaiseSkillLevels) {
  List<Ref<StatData>> stats;
  AddStatData(stats, EStatType::ALL_SKILL_LEVELUP, 7);
  AddStatData(stats, EStatType::ACTIVE_SKILL1_LEVELUP, 6);
  AddStatData(stats, EStatType::TR_SKILL_LEVELUP, 2);
  // 7 for all skills and 6 for this one make 13, which is capped at 10. The special normal attack
  // gets only its own 2, without the 7.
  EXPECT_EQ(SkillLevelUPCount(stats, SkillType::GodsWarter1), 10);
  EXPECT_EQ(SkillLevelUPCount(stats, SkillType::Passive), 7);
  EXPECT_EQ(SkillLevelUPCount(stats, SkillType::SpecialNormalAttack), 2);
  EXPECT_EQ(SkillLevelUPCount(stats, SkillType::NormalAttack), 0);

  UnitSkillArgScript arg;
  arg.Lv1 = 100, arg.Lv30 = 130;
  EXPECT_EQ(GetSkillValue(arg, 30), 130);
  // Levels outside 1 to 30 fall back to the value of level 1.
  for (int level : {0, 1, 31}) EXPECT_EQ(GetSkillValue(arg, level), 100);
  EXPECT_EQ(Extension::SkillTypeOrder(SkillType::Metamorphosis), 6);
  EXPECT_EQ(Extension::SkillTypeOrder(SkillType::BossAttack1), 9);
}

// Rates come in millionths and are shown as percentages with one decimal: 2'500 is 0.25, a tie
// that goes to the even 0.2. A ticket count stays as it is.
TEST(Stats, MembershipBuffsRoundHalvesToEven) {
  struct {
    BuffType type;
    std::uint64_t value;
    double shown;
  } cases[] = {{BuffType::AddItemCountRate, 125'000, 12.5},
               {BuffType::AddItemDropChance, 2'500, 0.2},
               {BuffType::RicePotAddTicket, 3, 3}};
  for (auto& c : cases) {
    MembershipBuffScript buff;
    buff.buffType = c.type, buff.buffValue = c.value;
    EXPECT_EQ(GetMembershipBuffValue(buff), c.shown);
  }
}
