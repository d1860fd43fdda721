#pragma once
// The limits and rates that the rules are tuned with: DataManager::GetConstValue(ConstDefType::MaxFriends).
#include "client.hpp"

namespace DataManager {

std::int64_t GetConstValue(Defines::ConstDefType type);  // 0 when there is none

}  // namespace DataManager
