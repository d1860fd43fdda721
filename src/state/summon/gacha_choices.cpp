/*
 * Looks up the picks that the server data in my holds for choice and multi-select banners. Choice
 * banners keep one item per event, multi-select ones a row of numbered picks per account, gacha
 * type and item category.
 */
#include "state/summon/gacha_choices.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "state/events/time_events.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace ZKUserInfo {

bool IsChoiceGacha(int gachaType) { return bool(GetUserTimeEvent(TimeEventType::ChoiceGacha, gachaType)); }
std::int64_t GetChoiceGachaSelectedItem(int gachaType) {
  auto banner = GetUserTimeEvent(TimeEventType::ChoiceGacha, gachaType);
  // Choices are stored under the UUID of the event, so the event has to be found first; without
  // one the result is 0.
  auto choice = banner ? Find(my.choiceGachaData, &ChoiceGachaData::eventUID, banner->UUID) : nullptr;
  return choice ? choice->selectedItemType : 0;
}

Ref<MultiSelectGachaData> GetMultiSelectGachaDataByGachaType(std::int64_t gachaType, ItemType category) {
  return Find(my.multiSelectGachaData, &MultiSelectGachaData::accountID, GetAccountID(),
              &MultiSelectGachaData::eventSubID, gachaType,
              [=](auto& data) { return ExtendedHelper::GetItemType(data.itemType1) == category; });
}
std::int64_t GetItemTypeInGachaData(const MultiSelectGachaData& data, int index) {
  // Indexes count from 0, the fields from 1: index 0 reads itemType1, index 9 itemType10.
  return NUMBERED(MultiSelectGachaData, itemType, 10).Get(data, index + 1);
}
std::vector<std::int64_t> GetItemListFromMultiSelectGachaData(std::int64_t gachaType, ItemType category) {
  std::vector<std::int64_t> picks;
  if (auto data = GetMultiSelectGachaDataByGachaType(gachaType, category))
    for (int i = 0; i < DataManager::GetConstValue(ConstDefType::MultiSelectGachaMaxCount); ++i)
      picks.push_back(GetItemTypeInGachaData(*data, i));
  return picks;
}

}  // namespace ZKUserInfo
