/*
 * Decides which reminders the house raises, reading the house data, the clock and the tables
 * afresh on each call. Daily rewards compare a stored day number with the current one, and the
 * claiming code uses the same two helpers, so reminder and claim agree. The remaining checks
 * compare placed residents with capacity, or resources with the cost of a level.
 */
#include "state/house/house_alarms.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/clock.hpp"
#include "state/house/agit.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/units/partners.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace HouseAlarms {

// Days are running season numbers: a reward stored with 412 is claimed while the day is 412 and
// open again at 413.
bool ClaimedToday(int day) { return day >= ZKUserInfo::SeasonCount(SeasonType::Day); }
bool FriendLivesHere() {
  return Has(House().Placed(AgitObjectType::Unit),
             [](auto& unit) { return DataManager::GainsFriendship(ExtendedHelper::GetItemType2ID(unit.objectUID)); });
}
bool UnitReward() { return !ClaimedToday(House().agitData->unitRewardDaySeason) && FriendLivesHere(); }
bool CitizenReward() {
  return !ClaimedToday(House().agitData->citizenRewardDaySeason) && !House().Placed(AgitObjectType::Citizen).empty();
}
bool GuardianReward() {
  return Has(House().agitSeafishs, [](auto& guardian) { return !ClaimedToday(guardian.rewardDaySeason); });
}
// The state must still be Doing, because the end time alone would also match records in other
// states.
bool ExpeditionBack() {
  return Has(House().agitExpeditionDatas, [](auto& expedition) {
    return expedition.expeditionState == AgitExpeditionStateType::Doing &&
           expedition.endTime <= ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  });
}
bool RoomForCitizen() {
  return int(House().Placed(AgitObjectType::Citizen).size()) <
         DataManager::GetAgitCitizenCount(House().agitData->agitLevel);
}
bool RoomForUnit() {
  return int(House().Placed(AgitObjectType::Unit).size()) < DataManager::GetAgitUnitCount(House().agitData->agitLevel);
}

// The cost stands in the row of the current level: at level 7, row 7 names the price and row 8
// only has to exist. At the top level there is no next row, so this is false.
bool LevelUp() {
  int level = House().agitData->agitLevel;
  auto row = DataManager::GetAgitLevelUpScript(level);
  return row && DataManager::GetAgitLevelUpScript(level + 1) &&
         ZKUserInfo::GetResourceValue(row->costType) >= row->costVal;
}
// The same rule for each guardian with its own level; one that can rise is enough.
bool GuardianLevelUp() {
  return Has(House().agitSeafishs, [](auto& guardian) {
    auto row = DataManager::GetSeafishLevelInfo(guardian.seafishID, guardian.seafishLevel);
    return row && DataManager::GetSeafishLevelInfo(guardian.seafishID, guardian.seafishLevel + 1) &&
           ZKUserInfo::GetResourceValue(row->levelupMaterialType) >= row->levelupMaterialVal;
  });
}

}  // namespace HouseAlarms
