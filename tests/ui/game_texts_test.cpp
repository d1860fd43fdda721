/*
 * Checks how game values become words: rarities, days, stats, skills, notices between players, and
 * the lines that show effects and buffs. A substitute string manager answers with the number it
 * was asked for, so an expected text such as "16498" tells which string was chosen. The fixture
 * registers it and resets the global player before a test, and tests add their own patterns and
 * table rows before they call the code.
 */
#include <gtest/gtest.h>

#include "../tables/fill.hpp"
#include "bare.hpp"
#include "state/user_info.hpp"
#include "ui/items/buffed_stat.hpp"
#include "ui/items/effect_line.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

namespace {

struct Strings final : StringManager {  // a text is its number, unless it is a pattern
  // Tests can add to these patterns. 55371 names {2} before {1}, which shows that values are
  // placed by index and not in the order they are passed.
  std::map<int, std::string> patterns{
      {50755, "{0} {1} {2}"},  {51280, "{0}+{1}"},    {62203, "|"}, {55371, "{0} met {2} on {1}"},
      {29684, "{0}. {1} {2}"}, {7, "{0}less damage"}, {-1, ""}};
  std::string GetString(int id) const override {
    auto found = patterns.find(id);
    return found == patterns.end() ? std::to_string(id) : found->second;
  }
  std::string GetErrorString(int) const override { return ""; }
  void SetExchangeString(const List<Ref<StringInfo>>&) override {}
};

struct GameTextsTest : testing::Test {
  // A fresh fixture is made for each test, so patterns added in one test are gone in the next. The
  // manager is registered by address and must live as long as the texts are asked for.
  Strings strings;
  GameTextsTest() {
    Managers::Set<StringManager>(&strings);
    ZKUserInfo::my = {};
  }
};

}  // namespace

TEST_F(GameTextsTest, WordsOfValues) {
  using namespace GameTexts;
  EXPECT_EQ(GetEquipItemRarityToString(4, 0), "16498");
  EXPECT_EQ(GetEquipItemRarityToString(4, 2), "50957");
  EXPECT_EQ(GetEquipItemRarityToString(5, 3), "71709");
  EXPECT_EQ(GetEquipItemRarityToString(7, 1), "16495");
  // Sets 0 and 1 share one text.
  EXPECT_EQ(GetRelicSetToString(0), GetRelicSetToString(1));
  EXPECT_EQ(GetRegionTypeString(UnitRegionType::Freedom), "821");
  EXPECT_EQ(GetRegionTypeString(UnitRegionType(99)), "");
  EXPECT_EQ(GetStringSignInAuth(AuthType::GuestAuth, true), "");
  EXPECT_EQ(GetStringIDSignInAuth(AuthType::AppleAuth, false), 22229);
  // A stat outside the enum is an error here, not an empty text.
  EXPECT_THROW(GetStatTypeEnglishColorString(EStatType(99)), std::invalid_argument);
  // Minus one stands for no day. Day 0 is string 50756 and day 6 is 50762. Three days go through
  // pattern 50755, two through 51280, and a single day stands alone. A gap in the middle, as in
  // (0, -1, 3), gives string 22 instead.
  auto day = [](int first, int second, int third) {
    return GetDayOfWeekString(DayOfWeek(first), DayOfWeek(second), DayOfWeek(third));
  };
  EXPECT_EQ(day(0, 1, 6), "50756 50757 50762");
  EXPECT_EQ(day(0, 1, -1), "50756+50757");
  EXPECT_EQ(day(6, -1, -1), "50762");
  EXPECT_EQ(day(0, -1, 3), "22");
}

TEST_F(GameTextsTest, StatsSayWhomTheyHoldFor) {
  using namespace GameTexts;
  // ATK gets a plain name and the other stat a name with a placeholder, so both ways of adding the
  // owner's prefix are covered. DEF has no row and falls back to string 16541.
  Fill(Tables().StatOrderInfo, fmt::format("statEnum statName\n{} 5\n{} 7", int(EStatType::ATK),
                                           int(EStatType::AFFECTED_ENEMY_REDUCE_DAMAGE)));
  Fill(Tables().UnitInfo, "unitID nameID\n3 33");
  EXPECT_EQ(GetStatTypeString(EStatType::ATK, 0, -1, -1), "[50885]5");
  EXPECT_EQ(GetStatTypeString(EStatType::ATK, 0, -1, 3), "[33] 5");
  EXPECT_EQ(GetStatTypeString(EStatType::ATK), "5");
  EXPECT_EQ(GetStatTypeString(EStatType::DEF), "16541");
  // The prefixes go where the pattern has {0}, ending with the name of unit 3, which is 33. When
  // no owner is given the placeholder vanishes.
  EXPECT_EQ(GetStatTypeString(EStatType::AFFECTED_ENEMY_REDUCE_DAMAGE, 1, 0, 3), "[820][814][33]less damage");
  EXPECT_EQ(GetStatTypeString(EStatType::AFFECTED_ENEMY_REDUCE_DAMAGE), "less damage");
  EXPECT_EQ(GetStatTypeUnitStatString(EStatType::ATK, 0), "[51394] 5");
}

TEST_F(GameTextsTest, SkillTextsHoldValues) {
  using namespace GameTexts;
  // Only tags with a numbered argument are values. The <b> tag has to survive, while <ARG=x> and a
  // number without a row leave nothing behind.
  strings.patterns[9] = "hits for <ARG=1>, <b>then</b> <ARG=2><ARG=x>.";
  auto arg = [](int number, Define::ESKILL_EFFECT_TYPE type, std::int64_t value) {
    auto row = New<UnitSkillArgScript>();
    row->effectArg = number;
    row->effectType = int(type);
    row->Lv1 = value;
    return row;
  };
  // The effect type sets the scale. DAMAGE is divided by 10,000 and rounded to two places, so
  // 1,234,567 becomes 123.46%. FIXED stays as it is, and ACCOUNT_RATE turns 1,500,000 into 1.5.
  List<Ref<UnitSkillArgScript>> args{arg(1, Define::ESKILL_EFFECT_TYPE::DAMAGE, 1'234'567)};
  EXPECT_EQ(GetSkillDesc(9, args, 1, 0), "hits for 123.46%, <b>then</b> .");
  args = {arg(1, Define::ESKILL_EFFECT_TYPE::FIXED, 12), arg(2, Define::ESKILL_EFFECT_TYPE::ACCOUNT_RATE, 1'500'000)};
  EXPECT_EQ(GetSkillDesc(9, args, 0, 0, "#539D6F"), "hits for <#539D6F>12</color>, <b>then</b> <#539D6F>1.5</color>.");
  // The tags are out of order on purpose: 0 takes the seconds, 1 and 2 the two values, wherever
  // they stand in the text.
  strings.patterns[10] = "<ARG=1> for <ARG=0> s, <ARG=2>";
  EXPECT_EQ(GetSkillBuffDesc(10, 2.5, 12.345, 30, true), "12.35% for 2.5 s, 30%");
}

TEST_F(GameTextsTest, NoticesOfOtherPlayersAreWordedHere) {
  using namespace GameTexts;
  ZKUserInfo::my.accountInfo = New<AccountInfo>();
  ZKUserInfo::my.accountInfo->NickName = "Mira";
  ChatMessageAccountInfo message;
  message.chatType = ChatType::OtherWorldBossGuild;
  // The sender's message holds the string number, the nickname and two values, split by bars. The
  // receiver looks up the pattern by that number and fills it in, so the words come from the
  // reader's own strings.
  message.message = GetUserNoticeMsgToSend(UserNoticeType::OtherWorldBossGuild, 0, 4, 612);
  EXPECT_EQ(message.message, "55371|Mira|4|612");
  EXPECT_EQ(GetUserNoticeMsgRiceve(message), "Mira met 612 on 4");
  message.chatType = ChatType::WorldRankerArenaWinnerJoin;
  message.message = GetUserNoticeMsgToSend(UserNoticeType::WorldRankerArenaWinnerJoin, 0, 0, 0);
  EXPECT_EQ(GetUserNoticeMsgRiceve(message), "1. - Mira");
  // Messages that can't be read come back unchanged instead of throwing: too few fields, a string
  // number that isn't one, or one too large for an int.
  for (auto* broken : {"", "55371|Mira", "x|a|b|c", "99999999999|a|b|1"}) {
    message.message = broken;
    EXPECT_EQ(GetUserNoticeMsgRiceve(message), broken);
  }
}

TEST_F(GameTextsTest, AnEffectTellsWhatItDoesAndIsHiddenWithoutWords) {
  // Number 7 exists under two utilTypes, so the enum's type has to choose the row: the unit effect
  // finds name 50. Both rows share description 10, but the passive effect shows its first value
  // without a percent sign.
  Fill(Tables().UtilInfo, "utilType enumType nameStr DescStr\n 5 7 50 10\n 3 7 51 10");
  strings.patterns[10] = "<ARG=1> for <ARG=0> s, <ARG=2>";
  auto& line = Bare<UnitBuffDesc>("UnitBuffDesc");
  line.Init(Define::EUNIT_EFFECT_TYPE(7), 2.5f, 12, 30);
  EXPECT_EQ(line.buffName->text()->text, "50");
  EXPECT_EQ(line.buffText->text()->text, "12% for 2.5 s, 30%");
  line.Init(Define::EPASSIVE_EFFECT(7), 2.5f, 12, 30);
  EXPECT_EQ(line.buffText->text()->text, "12 for 2.5 s, 30%");
  // There is no row for passive effect 8, so the whole line is hidden.
  line.Init(Define::EPASSIVE_EFFECT(8), 2.5f, 12, 30);
  EXPECT_FALSE(line.node().ActiveSelf());
}

TEST_F(GameTextsTest, ABuffedStatTellsWhatTheBuffDoes) {
  auto& line = Bare<UnitDetailBuffStatUI>("UnitDetailBuffStatUI");
  // The bonus is added to the text only while its node is active, so a stale bonus that is merely
  // hidden doesn't count as shown.
  auto shown = [&](EStatType stat, std::int64_t value, std::int64_t buff) {
    line.Init(stat, value, 0, buff);
    auto& bonus = *line.stat1BuffValueText;
    std::string text = line.stat1ValueText->text()->text;
    return bonus.node().ActiveSelf() ? text + std::string(bonus.text()->text) : text;
  };
  EXPECT_EQ(shown(EStatType::ATK, 100, 0), "100");
  // A positive buff is added to the number, 100 + 20 = 120. A negative one leaves the number and
  // appears in the brackets alone.
  EXPECT_EQ(shown(EStatType::ATK, 100, 20), "120(+20)");
  EXPECT_EQ(shown(EStatType::ATK, 100, -20), "100(-20)");
  // The value is in ten-thousandths of a percent and the buff in whole percent: 12.5 and 3 are
  // shown as 15%, without the fraction.
  EXPECT_EQ(shown(EStatType::ATK_ENHANCE, 125'000, 3), "15%(+3)");
}
