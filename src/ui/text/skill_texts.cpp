// Texts of skills, whose places stand for values that grow with the skill's level.
#include <charconv>

#include "model/rules/stats.hpp"
#include "state/units/skills.hpp"
#include "state/units/units.hpp"
#include "ui/text/game_texts.hpp"

namespace {

// Puts a value in each place <ARG=n>; a place whose number can't be read vanishes.
template <class F>
std::string FillArgs(std::string_view text, F&& valueOf) {
  constexpr std::string_view Mark = "ARG=";
  std::string filled;
  for (std::size_t at = 0; at < text.size();) {
    // A place must close before another opening bracket or a bar comes. Where two opening brackets
    // follow each other, the first is copied as text and the second may begin the place.
    auto end = text[at] == '<' ? text.find_first_of("<|>", at + 1) : text.npos;
    auto place = end == text.npos || text[end] != '>' ? std::string_view() : text.substr(at, end + 1 - at);
    if (place.find(Mark) == place.npos) {
      filled += text[at++];
      continue;
    }
    int number = 0;
    // Five characters stand before the digits and one behind them, so a place of 7 characters has
    // its one digit at index 5. The mark found above ensures at least 6, so the length can't fall
    // below zero.
    auto digits = place.substr(5, place.size() - 6);
    auto [stop, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (error == std::errc() && stop == digits.data() + digits.size()) filled += valueOf(number);
    at = end + 1;
  }
  return filled;
}

// Fixed kinds show the value as it is. ACCOUNT_RATE counts millionths, so 1500000 shows 1.5; the
// rest count ten-thousandths of a percent, so 125000 shows 12.5%.
std::string ArgValue(const UnitSkillArgScript& arg, int level, std::string_view color) {
  using enum Define::ESKILL_EFFECT_TYPE;
  auto value = ExtendedHelper::GetSkillValue(arg, level);
  std::string text;
  switch (Define::ESKILL_EFFECT_TYPE(arg.effectType)) {
    case FIXED:
    case BUFF_FIXED:
    case DEBUFF_FIXED: text = std::to_string(value); break;
    case ACCOUNT_RATE: text = Format("{0}", double(value) / 1'000'000); break;
    default: text = Format("{0:0.##}%", double(value) / 10'000);
  }
  // color is the whole inside of the opening tag, for only the brackets are added here.
  return color.empty() ? text : fmt::format("<{}>{}</color>", color, text);
}

}  // namespace

std::string GameTexts::GetSkillDesc(int stringID, const List<Ref<UnitSkillArgScript>>& args, int level,
                                    int additional, std::string_view color) {
  return FillArgs(Managers::String().GetString(stringID), [&](int number) -> std::string {
    // The first arg whose additional and effectArg both match fills the place; with none it
    // vanishes.
    for (auto& arg : args)
      if (arg->additional == additional && arg->effectArg == number) return ArgValue(*arg, level, color);
    return "";
  });
}

// The place numbers are fixed here: 0 is duration, 1 value, 2 ratio. Percentages come in ready to
// show, so 12.5 gives 12.5%.
std::string GameTexts::GetSkillBuffDesc(int stringID, double duration, double value, std::int64_t ratio,
                                        bool valuePer) {
  return FillArgs(Managers::String().GetString(stringID), [&](int number) -> std::string {
    switch (number) {
      case 0: return Format("{0}", duration);
      case 1: return Format(valuePer ? "{0:0.##}%" : "{0}", value);
      case 2: return Format("{0:0.##}%", ratio);
      default: return "";
    }
  });
}

// Only the first entry of the skill's type counts. With additional values 0, 103 and 101 it
// describes those of 101; without data on the skill it uses level 0.
std::string GameTexts::GetSkillValueString(int unitID, const SkillinfoScript& skill) {
  constexpr int FirstShared = 100;  // additional values above it are those of the whole unit
  auto known = ZKUserInfo::GetSkillDataInfo(skill.skillID);
  for (auto& owned : DataManager::GetSkillArg(unitID)) {
    if (owned.skillType != skill.skillType) continue;
    int smallest = INT_MAX;
    for (auto& arg : owned.args)
      if (arg->additional > FirstShared) smallest = std::min(smallest, arg->additional);
    return smallest == INT_MAX ? ""
                               : GetSkillDesc(skill.addDescID3, owned.args, known ? known->skillLevel : 0, smallest);
  }
  return "";
}
