/*
 * Works out what an expedition brings, who leads it, whether another may start, and what finishing
 * it early or refreshing the offers costs. The records come from the house data, where their state
 * separates offers from those under way. Points per unit, computed at the end from rarity,
 * awakening and recommendation, decide the leader. The search filter and the relic count both look
 * at the bonus reward as well as the numbered rewards, while the reward list leaves the bonus out.
 */
#include "state/house/expeditions.hpp"

#include <cmath>

#include "core/managers.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "state/clock.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/capacity.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_stats.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Filter = Define::AgitExpeditionFilterType;

namespace Expeditions {

// Holds the number of the week in which the player declined further questions.
static constexpr const char* AskedWeek = "agitExpeditionRefresh_week_key";

List<Ref<ItemData>> Rewards(const Record& expedition) {
  auto rewards = List<Ref<ItemData>>::Empty();
  // The numbered fields count from 1, and the same index pairs a reward's type with its count.
  for (int i = 1; i <= rewardTypes.size(); ++i)
    rewards.push_back(ExtendedHelper::ItemOf(rewardTypes.Get(expedition, i), rewardCounts.Get(expedition, i)));
  return rewards;
}
// Each reward field counts as one relic whatever its count says: a relic as bonus and two among
// the four rewards make 3.
int RelicsIn(const Record& expedition) {
  int count = ExtendedHelper::GetItemType(expedition.bonusRewardItemType) == ItemType::AgitRelic;
  for (auto type : rewardTypes) count += ExtendedHelper::GetItemType(expedition.*type) == ItemType::AgitRelic;
  return count;
}
// Exactly enough room is enough. This shows a message when it fails, so it belongs where the
// player acts, not in a check that runs repeatedly.
bool HasRoomForRelics(const Record& expedition) {
  constexpr int RelicBagFull = 60347;
  auto room = ZKUserInfo::GetMaxAgitRelicInventory() - ZKUserInfo::CurAgitRelicItemCount();
  if (room >= RelicsIn(expedition)) return true;
  Managers::Popup().ShowMiniPushPopup(Managers::String().GetString(RelicBagFull));
  return false;
}
// 30 of 120 points give 0.25, and 150 of 120 are capped at 1. The test of the maximum also keeps
// the division from meeting zero.
float BonusChance(std::int64_t points, std::int64_t most) {
  return points < 1 || most < 1 ? 0 : std::min(float(points) / float(most), 1.0f);
}

List<Ref<Record>> Offered() {
  return FindAll(House().agitExpeditionDatas, &Record::expeditionState, AgitExpeditionStateType::Normal);
}
// An expedition whose time has run out stays in this list, and keeps its place, until its state is
// no longer Doing.
List<Ref<Record>> UnderWay() {
  return SortedByKey(FindAll(House().agitExpeditionDatas, &Record::expeditionState, AgitExpeditionStateType::Doing),
                     [](auto& expedition) { return expedition.endTime.ticks; });
}
Ref<UnitInfoScript> Leader(const Record& expedition) {
  int leader = 0;
  // Starting below zero lets a unit worth 0 points lead when nobody is better. Only a strictly
  // higher value replaces the leader, so with 40, 70 and 70 the second unit leads.
  std::int64_t most = -1;
  for (int id : House().GetAgitExpeditionUnitIdList(expedition.expeditionIndex)) {
    auto unit = ZKUserInfo::GetUnitInfo(id);
    auto points = unit ? DataManager::GetAgitExpeditionUnitPoint(*unit, expedition.recommendUnitGroupID) : 0;
    if (points > most) leader = id, most = points;
  }
  return DataManager::GetUnitInfo(leader);
}
// With no leader to be found, the one remembered from an earlier expedition stays.
void SetExpeditionInfo(const Record& expedition) {
  if (auto leader = Leader(expedition)) House().currentAgitExpeditionUnitInfo = leader;
}
// A house level without a table row gives 0 places, so HasPlace is then false.
int Places() {
  auto level = DataManager::GetAgitLevelUpScript(House().agitData->agitLevel);
  return level ? level->expeditionProgressMaxCount : 0;
}
bool HasPlace() { return int(UnderWay().size()) < Places(); }
// Looks only at what a start costs; whether a place is free is for HasPlace to say.
bool MayStart() { return House().CheckEnoughFreeTicket() || UserAgitData::CheckEnoughTicket(); }

std::int64_t PriceToFinish(const Record& expedition) {
  auto left = expedition.endTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  if (left.TotalSeconds() <= 1) return 0;
  // Both divisions drop the remainder and 1 is added, so a started block is paid in full. With a
  // constant of 10 minutes, 1500 seconds are 25 minutes, 2 whole blocks, and cost 3; 30 seconds
  // cost 1. The lower limit of 1 prevents a division by zero.
  return std::int64_t(left.TotalSeconds()) / 60 /
             std::max<std::int64_t>(DataManager::GetConstValue(ConstDefType::AgitExpeditionCompleteMinute), 1) +
         1;
}

// The price rises with each time; from the last row on it stays.
Ref<AgitExpeditionUpdateCostScript> RefreshCost() {
  // The highest count is searched for, so the rows may stand in any order. If it is 5, an eighth
  // refresh still uses the row for 5.
  int most = 0;
  for (auto& row : Tables().AgitExpeditionUpdateCost) most = std::max(most, row->updateCount);
  return Tables().AgitExpeditionUpdateCost.Find(&AgitExpeditionUpdateCostScript::updateCount,
                                                std::min(most, House().agitData->expeditionUpdateCount));
}
// The end time matters when the stored season data is still that of a week already over: the old
// answer then no longer holds, even though the numbers agree.
bool AskedThisWeek() {
  auto week = ZKUserInfo::GetSeasonData(SeasonType::Week);
  return week && week->endTime > ZKUserInfo::GetTime(Define::TimeType::ServerUTC) &&
         Prefs::GetInt(AskedWeek) == week->seasonCount;
}
void AskNoMoreThisWeek() { Prefs::SetInt(AskedWeek, ZKUserInfo::SeasonCount(SeasonType::Week)); }

// What is searched for --------------------------------------------------------------------------

static bool Is(std::int64_t item, ItemType kind, ItemRarity rarity) {
  return ExtendedHelper::GetItemType(item) == kind && DataManager::GetItemRarityEnum(item) == rarity;
}
// The filter is a set of bits. A relic needs only the bit of its rarity, but a citizen needs two:
// one for its rarity and one for its awakening. HeroCitizen alone therefore finds nothing.
static bool Wanted(std::int64_t item, Filter filter) {
  auto wants = [=](Filter what) { return (int(filter) & int(what)) != 0; };
  if (wants(Filter::HeroRelic) && Is(item, ItemType::AgitRelic, ItemRarity::Hero)) return true;
  if (wants(Filter::RareRelic) && Is(item, ItemType::AgitRelic, ItemRarity::Rare)) return true;
  bool citizen = (wants(Filter::HeroCitizen) && Is(item, ItemType::Citizen, ItemRarity::Hero)) ||
                 (wants(Filter::RareCitizen) && Is(item, ItemType::Citizen, ItemRarity::Rare));
  if (!citizen) return false;
  auto own = ZKUserInfo::GetItemDataByItemType(item);
  // A citizen the player does not own counts as not transcended, like one awakened less than 6
  // times.
  return wants(own && own->awake >= FullyAwakened ? Filter::TranscendedCitizen : Filter::UnTranscendedCitizen);
}
bool Wanted(const Record& expedition, Filter filter) {
  return Wanted(expedition.bonusRewardItemType, filter) ||
         std::ranges::any_of(rewardTypes, [&](auto type) { return Wanted(expedition.*type, filter); });
}

}  // namespace Expeditions

namespace DataManager {

// The group's row names up to six units in numbered columns. An unknown group recommends nobody.
bool CheckAgitExpeditionRecomUnit(std::int32_t unitID, std::int32_t bonusGroup) {
  auto group = Tables().ExpeditionRecomUnitList.Find(&ExpeditionRecomUnitListScript::groupID, bonusGroup);
  if (!group) return false;
  static constexpr auto units = NUMBERED(ExpeditionRecomUnitListScript, unitID, 6);
  return std::any_of(units.begin(), units.end(), [&](auto field) { return (*group).*field == unitID; });
}
std::int64_t GetAgitExpeditionUnitPoint(const UnitData& unit, std::int32_t bonusGroup) {
  auto row =
      Tables().AgitExpeditionUnitPoint.Find(&AgitExpeditionUnitPointScript::unitRarity, GetUnitRarity(unit.UnitID));
  if (!row) return 0;
  std::int64_t points = row->basePoint;
  static constexpr auto steps = NUMBERED(AgitExpeditionUnitPointScript, awake, 6);
  // Each awakening adds its own step to the base: with a base of 10 and steps of 5, two awakenings
  // give 20. The limit keeps the index within the six columns. For a recommended unit the rate
  // below is the whole percentage, not an extra: at 150 those 20 points become 30.
  for (int awake = 1; awake <= std::min(unit.awake, steps.size()); ++awake) points += steps.Get(*row, awake);
  if (!CheckAgitExpeditionRecomUnit(unit.UnitID, bonusGroup)) return points;
  // Halves are rounded to the even neighbour.
  return std::llrint(float(points * GetConstValue(ConstDefType::AgiExpeditionBonusPointRate)) * 0.01f);
}

}  // namespace DataManager
