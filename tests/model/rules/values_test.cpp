/*
 * Checks the small value helpers: numbers and names as text, times, store product ids, flags,
 * mission numbers and the timer. Most are plain functions of their arguments, and tables of cases
 * pin down their limits and roundings. The time test sets the shared Clock before it compares
 * moments. CustomTimer is the one object with state, driven here by Update calls instead of real
 * time.
 */
#include "core/custom_timer.hpp"
#include "model/rules/flags.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/progress.hpp"
#include "model/rules/texts.hpp"
#include "model/rules/times.hpp"

using namespace Extension;
using namespace ExtendedHelper;

TEST(Numbers, AreShownAsPlayersReadThem) {
  using enum Define::DECIMALROUND;
  using Define::Notation;
  EXPECT_EQ(ValueToString(1234567), "1,234,567");
  EXPECT_EQ(ValueToString(1234.5), "1,234.5");
  EXPECT_EQ(ValueToString(999'999, "K"), "999,999");
  // The rest is cut off and not rounded: 1,234.567 thousands become 1,234.
  EXPECT_EQ(ValueToString(1'234'567, "k"), "1,234 k");
  EXPECT_EQ(ValueToString(1'000'000, "M"), "1,000,000");
  // The limit is compared in the shortened unit: 1.5 thousands reach 1 but not 2, so the second
  // case stays "1,500".
  struct {
    std::int64_t value;
    Notation notation;
    int decimals;
    Define::DECIMALROUND rounding;
    std::int64_t limit;
    const char *format, *text;
  } cases[] = {{1500, Notation::ISUnits, 1, RoundDown, 1, "0.#", "1.5K"},
               {1500, Notation::ISUnits, 1, RoundDown, 2, "0.#", "1,500"},
               {2'340'000, Notation::ISUnits, 1, RoundUp, 1, "0.#", "2.4M"},
               {125'000, Notation::Percent, 2, Round, 1, "0.##", "12.5%"},
               {1500, Notation::Amount, 1, RoundDown, 1, "0.#", "1,500"}};
  for (auto& c : cases)
    EXPECT_EQ(ValueToString(c.value, c.notation, c.decimals, c.rounding, c.limit, c.format), c.text);
  EXPECT_EQ(DecimalRound(1.005, RoundUp, 2), 1.01);
  // Rounding down goes towards the smaller number, not towards zero. Plain Round sends ties to the
  // even digit, as 0.25 and 0.75 show.
  EXPECT_EQ(DecimalRound(-1.5, RoundDown, 0), -2);
  EXPECT_EQ(DecimalRound(0.25, Round, 1), 0.2);
  EXPECT_EQ(DecimalRound(0.75, Round, 1), 0.8);
  EXPECT_EQ(GetFrequency(2, 3), 66.67);
  // A list stands for its sum, so this is 1 of 3. A total of 0 gives 0 instead of a division.
  EXPECT_EQ(GetFrequency(1, std::vector<std::uint64_t>{1, 2}), 33.33);
  EXPECT_EQ(GetFrequency(1, 0), 0);
  // The sign isn't counted. INT32_MIN is here because its positive value doesn't fit an int, so
  // simply negating it would overflow.
  for (auto [number, digits] : {std::pair{0, 1}, {-450, 3}, {1000, 4}, {INT32_MIN, 10}})
    EXPECT_EQ(ToNumLength(number), digits);
  EXPECT_EQ(PPMToFloat(1'000'000), 1.0f);
}

TEST(Texts, NamesHaveALengthAndAllowedCharacters) {
  // Latin letters and digits count one; the other characters here count two, even the space and
  // the underscore, and the emoji counts four. A single Hangul consonant is allowed, a single
  // vowel is not.
  struct {
    const char* name;
    int length;
    bool allowed;
  } cases[] = {{"Ab1", 3, true}, {"홍길동", 6, true}, {"a b", 4, false}, {"", 0, true},  {"ㅎ가z", 5, true},
               {"ㅏ", 2, false}, {"a_", 3, false},    {"é", 2, false},   {"😀", 4, false}};
  for (auto& c : cases) {
    EXPECT_EQ(CountDbString(c.name), c.length) << c.name;
    EXPECT_EQ(CheckSpecialChar(c.name), c.allowed) << c.name;
  }
  EXPECT_TRUE(IsNullOrWhitespace(" \t\u3000\u2003"));
  EXPECT_FALSE(IsNullOrWhitespace(" 가"));
  EXPECT_EQ(GetHexarColor("#ff0000"), (Color{1, 0, 0, 1}));
  // In the short form each digit is doubled and the fourth is the alpha: F008 reads as ff000088.
  EXPECT_EQ(GetHexarColor("#F008"), Color::Hex(0xff000088));
  EXPECT_EQ(GetHexarColor("Yellow"), Color::Hex(0xffff00ff));
  for (auto wrong : {"", "#12345", "#gggggg", "ff0000"}) EXPECT_EQ(GetHexarColor(wrong), (Color{0, 0, 0, 0})) << wrong;
}

TEST(Times, SayWhatIsOverAndOpen) {
  auto now = DateTime::Of(2024, 5, 6);
  Clock::SetUtc(now);
  EXPECT_FALSE(IsTimeOver(Clock::Utc() + TimeSpan::Seconds(5)));
  EXPECT_TRUE(IsTimeOver(now - TimeSpan::Seconds(5)));
  // Five seconds late is still within the minute that this check allows.
  EXPECT_FALSE(IsTimeOverOneMinute(now - TimeSpan::Seconds(5)));
  ShopInfo goods;
  EXPECT_TRUE(CheckOpenTime(goods));
  goods.buyPeriod = Defines::BuyPeriod::Time;
  // A timed offer that has no times set is closed, while one without a period is open.
  EXPECT_FALSE(CheckOpenTime(goods));

  auto time = TimeSpan::Hours(1) + TimeSpan::Minutes(2) + TimeSpan::Seconds(3.456);
  // A record is a count of hundredths of a second: 2 minutes and 3.45 seconds are 12'345. The
  // whole hour and the last thousandths are lost, so the way back doesn't restore them.
  EXPECT_EQ(ToRecord(time), 12'345);
  EXPECT_EQ(ToTimeSpan(12'345), TimeSpan::Minutes(2) + TimeSpan::Seconds(3.45));
}

TEST(Times, AProductHasOneIdInEachStore) {
  GoodsProductSet product;
  product.productAOS = "a", product.productSamsungStore = "s";
  Text id;
  EXPECT_TRUE(GetProductID(product, id, Defines::MarketType::GALAXYSTORE));
  EXPECT_EQ(id, "s");
  EXPECT_FALSE(GetProductID(product, id, Defines::MarketType::ONESTORE));
  // With no id for iOS, this overload falls back to the Android one.
  EXPECT_EQ(GetProductID(product, Defines::MarketType::IOS), "a");
}

TEST(Flags, WrapAtTheEnd) {
  // Flags count from 1. Bit 41 must not show up as bit 9, which would happen if the 64-bit value
  // were shifted as 32 bits; a plain int does wrap, so flag 33 is flag 1.
  static_assert(CheckBitFlag(std::int64_t(1) << 40, 41) && !CheckBitFlag(std::int64_t(1) << 40, 9));
  static_assert(CheckBitFlag(1, 33) && SetBitFlag(std::int64_t(0), 64, true) == INT64_MIN &&
                SetBitFlag(7, 2, false) == 5);
  // 3'020'015 splits into type 302 and a rest of 15; the type's hundreds are the group 3 and its
  // last two digits the mission 2. Mission 0 marks the group's own mission.
  static_assert(GetAchievementType(3'020'015) == 302 && GetAchievementGroup(302) == 3 &&
                GetAchievementMission(3'020'015) == 2);
  static_assert(IsAchievementGroupMission(3'000'015) && !IsAchievementGroupMission(3'020'015));
  GuildInfo guild;
  guild.typeCnt3 = 9, guild.typeStartCnt3 = 4, guild.typeCnt10 = 5;
  EXPECT_EQ(GetMissionProgressCount(guild, Defines::GuildMissionClearType::RicePotClear), 5);
  EXPECT_EQ(GetMissionProgressCount(guild, Defines::GuildMissionClearType::GuildMissionClear), -1);
  EXPECT_EQ(GetClassType(Defines::GodWarterEnhanceType::WaveController), Defines::EUNIT_CLASS_TYPE::WAVE_CONTROLLER);
  EXPECT_EQ(GetClassType(Defines::GodWarterEnhanceType::Common), Defines::EUNIT_CLASS_TYPE::Max);
}

TEST(CustomTimer, CompletesOncePerPeriod) {
  int completed = 0;
  CustomTimer timer(1, [&] { ++completed; });
  // 1.2 seconds pass the period once. The surplus of 0.2 is dropped, and Reset alone doesn't make
  // a finished timer run again.
  for (int i = 0; i < 3; ++i) timer.Update(0.4f);
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(timer.currentTime, 0);
  timer.Reset();
  timer.Update(5);
  EXPECT_EQ(completed, 1);
  // The callback changes the timer that is calling it. Counting on from 1, it asks for a repeat at
  // 2 and refuses at 3, so the last updates do nothing.
  CustomTimer again(0, [&] { again.isRepeat = ++completed < 3; });
  for (int i = 0; i < 5; ++i) again.Update(0);
  EXPECT_EQ(completed, 3);
}
