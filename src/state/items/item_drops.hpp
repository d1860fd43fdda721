#pragma once
// Where items come from.
#include "client.hpp"

namespace DataManager {

// Absent when there is nothing
List<Ref<ItemDropInfo>> GetItemDropInfo(std::int64_t itemType);
List<Ref<ItemDropInfo>> GetRicePotItemDropInfo(std::int64_t floor);
List<Ref<ItemDropInfo>> GetRicePotHardItemDropInfo(std::int64_t dungeonID);

bool IsDropType(const ItemDropInfo& source);             // it is fought for
bool IsGetType(const ItemDropInfo& source);              // screens list it
std::string GetFarmingName(const ItemDropInfo& source);  // throws for a source that screens don't list
std::string GetDropDesc(const ItemDropInfo& source);     // for developers; throws for most

}  // namespace DataManager
