/*
 * Fills one line of a stat sheet: title, value and, in brackets, the buff. The sign of the buff
 * decides the colour of value and bracket, while the title's colour depends on the stat alone.
 */
#include "ui/items/buffed_stat.hpp"

#include "model/rules/one_of.hpp"
#include "model/rules/stats.hpp"
#include "ui/text/game_texts.hpp"

using Defines::EStatType;

void UnitDetailBuffStatUI::Init(EStatType stat, std::int64_t value, int index, std::int64_t buff) {
  constexpr Color Main{0, 1, 0, 1}, Other{1, 1, 1, 1}, Better{0, 1, 1, 1}, Worse{1, 0, 0, 1};
  constexpr std::int64_t PerCent = 10'000;
  bool main = IsOneOf(Define::EBuffStatInfoType(int(stat)), Define::EBuffStatInfoType::ATK,
                      Define::EBuffStatInfoType::LIFE, Define::EBuffStatInfoType::DEF);
  Color color = buff > 0 ? Better : buff < 0 ? Worse : main ? Main : Other;
  // Percentage stats come scaled by 10,000 while the buff is in whole per cents: 150,000 with a
  // buff of 5 becomes (15 + 5) * 10,000 = 200,000. The integer division drops fractions of a per
  // cent.
  if (buff > 0)
    value = ExtendedHelper::IsPercentageStat(stat) ? (value / PerCent + buff) * PerCent : value + buff;
  back->node().SetActive(index % 2 == 0);
  stat1TitleText->SetPlain(GameTexts::GetStatTypeString(stat));
  stat1TitleText->SetColor(main ? Main : Other);
  stat1ValueText->SetPlain(GameTexts::GetStatValueToString(stat, value));
  stat1ValueText->SetColor(color);
  stat1BuffValueText->node().SetActive(buff != 0);
  stat1BuffValueText->SetPlain(fmt::format("({}{})", buff < 0 ? "-" : "+", std::abs(buff)));
  stat1BuffValueText->SetColor(color);
}

static const Registered<UnitDetailBuffStatUI> registered("UnitDetailBuffStatUI");
