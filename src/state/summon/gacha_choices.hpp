#pragma once
// What the player picked in advance for draws that leave him a choice.
#include "client.hpp"

namespace ZKUserInfo {

bool IsChoiceGacha(int gachaType);                       // such a banner runs
std::int64_t GetChoiceGachaSelectedItem(int gachaType);  // 0: nothing picked

Ref<MultiSelectGachaData> GetMultiSelectGachaDataByGachaType(std::int64_t gachaType, Defines::ItemType category);
std::int64_t GetItemTypeInGachaData(const MultiSelectGachaData& data, int index);  // picks 0 to 9
// As many as the player may pick, 0 for open ones; empty before the first pick.
std::vector<std::int64_t> GetItemListFromMultiSelectGachaData(std::int64_t gachaType, Defines::ItemType category);

}  // namespace ZKUserInfo
