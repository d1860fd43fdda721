/*
 * Turns enums, rarities, stats and clear conditions into numbers of texts, and those into words
 * through the string manager. For most enums, Pick searches a short list of pairs and gives a
 * fallback for a value that isn't listed; Say then fetches the text where words are wanted. Names
 * of units and stats come from tables, and the stat functions put brackets before them or into
 * them. Nothing is kept between calls. Unknown input mostly ends in a fallback text, but a few
 * functions throw, so callers have to know which.
 */
#include "ui/text/game_texts.hpp"

#include "core/device_manager.hpp"
#include "core/zelv_setting.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/text/zw_tmpro.hpp"

using namespace Defines;

namespace {

// Written ::None below, because `using enum` and the enums themselves may bring in a None of their
// own.
constexpr int None = -1, Neutral = 22, UnknownStat = 16541, Normal = 16495;

std::string Say(int id) { return Managers::String().GetString(id); }
std::string Bracketed(const std::string& text) { return "[" + text + "]"; }

template <class E>
struct Named {
  E value;
  int id;
};
// The first match wins. type_identity_t keeps the list out of type deduction, so E comes from
// `value` alone and the pairs can be written as plain braces.
template <class E>
int Pick(E value, std::initializer_list<Named<std::type_identity_t<E>>> names, int otherwise) {
  for (auto& name : names)
    if (name.value == value) return name.id;
  return otherwise;
}

// An unknown unit gives an empty name, not an error.
std::string UnitName(int unitID) {
  auto unit = Tables().UnitInfo.Find(&UnitInfoScript::unitID, unitID);
  return unit ? Say(unit->nameID) : "";
}
// Empty when the table lacks the stat, so that callers can show the text for an unknown stat
// instead.
std::optional<std::string> StatName(EStatType type) {
  auto row = Tables().StatOrderInfo.Find(&StatOrderInfoScript::statEnum, int(type));
  return row ? std::optional(Say(row->statName)) : std::nullopt;
}

}  // namespace

namespace GameTexts {

// Words -------------------------------------------------------------------------------------------

std::string GetRegionTypeString(UnitRegionType region) {
  using enum UnitRegionType;
  return Say(Pick(region, {{UnitRegionType::None, 62368}, {Regular, 820}, {Family, 16372}, {VORN, 822}, {Freedom, 821}},
                  ::None));
}
std::string GetUnitClassString(EUNIT_CLASS_TYPE unitClass) {
  using enum EUNIT_CLASS_TYPE;
  return Say(Pick(unitClass,
                  {{REVAVOVEZ, 814}, {SPEAR_BEARER, 815}, {LIGHT_BEARER, 816}, {SCOUT, 817}, {WAVE_CONTROLLER, 818}},
                  ::None));
}
std::string GetRoleString(UnitRole role) {
  return Say(Pick(role, {{UnitRole::Dealer, 67145}, {UnitRole::Tanker, 67146}, {UnitRole::Supporter, 67147}}, ::None));
}
std::string GetEquipSlotString(ItemEquipType slot) {
  using enum ItemEquipType;
  return Say(Pick(slot,
                  {{Weapon, 1006},
                   {Helmet, 1007},
                   {Armor, 1008},
                   {Gloves, 1009},
                   {Boots, 1010},
                   {Necklace, 1011},
                   {Ring, 1012},
                   {Earring, 1013},
                   {IgnitionWeapon, 1015},
                   {Artifact, 63282}},
                  ::None));
}
std::string GetStatTypeEnglishColorString(EStatType type) {
  int id = Pick(type, {{EStatType::ATK, 18884}, {EStatType::LIFE, 18886}, {EStatType::DEF, 18885}}, ::None);
  // Any other stat throws here, where the functions above pass their fallback number to Say.
  return id == ::None ? throw std::invalid_argument("type") : Say(id);
}
// Sets 1 to 5 take the texts 16495 to 16499, so set 3 gives 16497. Any other number gets the text
// of set 1.
std::string GetRelicSetToString(int setID) { return Say(setID >= 1 && setID <= 5 ? 16494 + setID : Normal); }
std::string GetExpeditionGradeToString(CheckCompleteExpeditionGradeType grade) {
  using enum CheckCompleteExpeditionGradeType;
  return Say(Pick(grade,
                  {{All, 25752},
                   {GradeNormal, 16495},
                   {GradeHigher, 16496},
                   {GradeRare, 16497},
                   {GradeHero, 16498},
                   {GradeLegend, 16499}},
                  Normal));
}

std::string GetDayOfWeekString(DayOfWeek day) {
  // Counts on the days having consecutive values from Monday to Sunday, with their texts numbered
  // in the same order.
  return Say(day >= DayOfWeek::Monday && day <= DayOfWeek::Sunday ? 50756 + int(day) : Neutral);
}
std::string GetDayOfWeekString(DayOfWeek first, DayOfWeek second, DayOfWeek third) {
  bool two = second != DayOfWeek::None, three = third != DayOfWeek::None;
  // Days must be filled from the first on. Monday with nothing after it is fine, but Monday and a
  // third day without a second give the neutral text.
  if (first == DayOfWeek::None || (three && !two)) return Say(Neutral);
  if (three)
    return Format(Say(50755), GetDayOfWeekString(first), GetDayOfWeekString(second), GetDayOfWeekString(third));
  if (two) return Format(Say(51280), GetDayOfWeekString(first), GetDayOfWeekString(second));
  return GetDayOfWeekString(first);
}

std::string GetItemName(const ItemData& item) {
  constexpr int Bound = 27374;
  auto row = DataManager::GetItemInfoScriptData(item.ItemType);
  if (!row) return "";
  // The word for a bound item is added only in builds that aren't global.
  bool marked = item.bindType == ItemBindType::Bind && !Managers::Device().CheckGlobalBuild();
  return Say(row->nameID) + (marked ? Say(Bound) : "");
}
std::string GetEquipItemRarityToString(int rarity, int tier) { return Say(GetEquipItemRarityStringID(rarity, tier)); }
int GetEquipItemRarityStringID(int rarity, int tier) {
  switch (rarity) {
    case 2: return 16496;
    case 3: return 16497;
    // Tiers 1 to 3 have names of their own: tier 2 gives 50957, while tier 0 or 4 falls back to
    // 16498.
    case 4: return tier >= 1 && tier <= 3 ? 50955 + tier : 16498;
    // Listed one by one because the third number, 71709, doesn't follow the other two.
    case 5: return Pick(tier, {{1, 50959}, {2, 50960}, {3, 71709}}, 16499);
    case 6: return 62459;
    default: return Normal;
  }
}
Color GetEquipItemRarityToStringColor(int rarity) {
  auto& colors = ZelvSetting::Instance();
  const Color of[] = {colors.ITEM_RARITY1, colors.ITEM_RARITY2, colors.ITEM_RARITY3,
                      colors.ITEM_RARITY4, colors.ITEM_RARITY5, colors.ITEM_RARITY6};
  // Rarity 5 reads index 4, which is ITEM_RARITY5. Anything outside 2 to 6 takes the first colour,
  // which keeps the index within the array.
  return of[rarity >= 2 && rarity <= 6 ? rarity - 1 : 0];
}
Color GetNameColor(ItemRarity rarity) {
  // A normal item gets the default colour and not ITEM_RARITY1, which the function above would
  // give.
  return rarity == ItemRarity::Normal ? Color() : GetEquipItemRarityToStringColor(int(rarity));
}
Color GetRelicSetColor(int setID) { return ZelvSetting::Instance().GetRelicColor(setID); }

// Numbers of texts --------------------------------------------------------------------------------

int GetStringIDSignInAuth(AuthType provider, bool isSignIn) {
  using enum AuthType;
  // The fallback 1 marks a provider without a text; callers that use the number directly have to
  // check for it.
  return isSignIn
             ? Pick(provider,
                    {{GoogleAuth, 23882}, {AppleAuth, 23880}, {GameCenterAuth, 23881}, {GooglePlayAuth, 23883}}, 1)
             : Pick(provider,
                    {{GoogleAuth, 22241}, {AppleAuth, 22229}, {GameCenterAuth, 22242}, {GooglePlayAuth, 22280}}, 1);
}
std::string GetStringSignInAuth(AuthType provider, bool isSignIn) {
  int id = GetStringIDSignInAuth(provider, isSignIn);
  // Catches the mark for a missing text, so that text number 1 is never shown.
  return id == 1 ? "" : Say(id);
}
int GetGodInventoryGroupTitleName(GodInventoryCategory category) {
  using enum GodInventoryCategory;
  return Pick(category, {{Pocket, 26519}, {Morwith, 26518}, {Zeviv, 26516}, {Featherbough, 26517}}, 25906);
}
int GetPetStatTypeStringID(EPetStatType type) {
  return Pick(type, {{EPetStatType::NORMAL, 40833}, {EPetStatType::BOSS, 40832}, {EPetStatType::PVP, 40831}}, Neutral);
}
int GetSystemBuffString(Define::EBUFF_TYPE buff) {
  using enum Define::EBUFF_TYPE;
  return Pick(buff,
              {{SYSTEM_DAMAGE_UP_DOWN, 61777},
               {SYSTEM_CC_DURATION_DOWN, 61778},
               {SYSTEM_HEAL_DOWN, 61779},
               {SYSTEM_DEBUFF_DURATION_DOWN, 61780}},
              Neutral);
}
int GetConstellationOpenString(ConstellationOpenType type) {
  using enum ConstellationOpenType;
  // Here an unlisted type gives 0, not the neutral text used by the functions above.
  return Pick(type,
              {{MyCharacterCount, 75087},
               {TotalTranscendentLevels, 75089},
               {TotalAwakeningLevels, 75088},
               {TotalRevolutionsLevels, 75090}},
              0);
}

// Stats -------------------------------------------------------------------------------------------

std::string GetStatTypeString(EStatType type, int region, int unitClass, int unitID) {
  constexpr int Everybody = 50885;
  auto name = StatName(type);
  if (!name) return Say(UnknownStat);
  // The name of such a stat holds a place for its conditions, which are strung together: a region
  // and a class give "[region][class]". Region 0 and class -1 mean no condition, so class 0 is a
  // real class. If none applies, the place is filled with nothing.
  if (ExtendedHelper::IsConditionStat(type)) {
    std::string condition;
    if (region > 0) condition += Bracketed(GetRegionTypeString(UnitRegionType(region)));
    if (unitClass >= 0) condition += Bracketed(GetUnitClassString(EUNIT_CLASS_TYPE(unitClass)));
    // The unit is looked up first, because an unknown one would leave an empty pair of brackets.
    if (unitID > 0 && Tables().UnitInfo.Find(&UnitInfoScript::unitID, unitID)) condition += Bracketed(UnitName(unitID));
    return Format(*name, condition);
  }
  // Reached only by stats without conditions; for the others -1 adds nothing.
  if (unitID == -1) return Bracketed(Say(Everybody)) + *name;
  return unitID > 0 ? Bracketed(UnitName(unitID)) + " " + *name : *name;
}
std::string GetStatTypeUnitStatString(EStatType type, int unitID) {
  constexpr int AllCompanions = 51394;
  auto name = StatName(type);
  if (!name) return Say(UnknownStat);
  // Every id below 1 means all companions, so 0 and -1 read alike here, unlike in
  // GetStatTypeString.
  return Bracketed(unitID < 1 ? Say(AllCompanions) : UnitName(unitID)) + " " + *name;
}
std::string GetStatValueToString(EStatType type, std::int64_t value) {
  // Percentages are kept in ten-thousandths of a percent: 125'000 is shown as 12.5%. At most two
  // decimals appear, and zeros at the end are dropped.
  return ExtendedHelper::IsPercentageStat(type) ? Format("{0:0.##}%", double(value) / 10'000)
                                                : Extension::ValueToString(value);
}
std::string GetStatValueToString(EStatType type, std::int64_t from, std::int64_t to) {
  // One percent sign serves both ends: 50'000 and 125'000 give "5 ~ 12.5%". Other stats format
  // each end through the function above.
  if (ExtendedHelper::IsPercentageStat(type))
    return Format("{0:0.##} ~ {1:0.##}%\n", double(from) / 10'000, double(to) / 10'000);
  return GetStatValueToString(type, from) + " ~ " + GetStatValueToString(type, to) + "\n";
}

// Others ------------------------------------------------------------------------------------------

std::string GetTitleString(const HardStoryClearConditionScript& condition) {
  using enum STORY_HARD_CLEAR_BIT_FLAG;
  // What the first value means depends on the clear type: a plain number, a region or a class. The
  // two lambdas convert it only in the cases that ask for it.
  int first = condition.ClearValue1, second = condition.ClearValue2;
  auto region = [&] { return GetRegionTypeString(UnitRegionType(first)); };
  auto unitClass = [&] { return GetUnitClassString(EUNIT_CLASS_TYPE(first)); };
  switch (condition.ClearType) {
    case DIE_ALL_MONSTER: return Format(Say(39243), first);
    case TIME_OUT: return Format(Say(39244), first);
    case LIMIT_PARTY_COUNT: return Format(Say(39245), first);
    // The name goes in first and the number second; the texts have to hold their places in that
    // order.
    case LESS_THAN_REGION_PARTY: return Format(Say(41252), region(), second);
    case GRATER_THAN_REGION_PARTY: return Format(Say(41253), region(), second);
    case LIMIT_REGION_PARTY: return Format(Say(41254), region());
    case LESS_THAN_CLASS_PARTY: return Format(Say(41255), unitClass(), second);
    case GRATER_THAN_CLASS_PARTY: return Format(Say(41256), unitClass(), second);
    case LIMIT_CLASS_PARTY: return Format(Say(41257), unitClass());
    // The whole value is compared, so a new clear type needs a case of its own or it ends here.
    default: throw std::invalid_argument("Invalid flag type");
  }
}

void SetServerNameWithLimit(ZWTMPro& label, const ChannelInfo& channel) {
  constexpr int Full = 28726;
  label.SetText(channel.channelName + (channel.fullUser ? Say(Full) : ""));
}

}  // namespace GameTexts
