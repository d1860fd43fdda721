#pragma once
// What boosts the player for a time: the first days of a new channel, and the week's buffs.
#include "model/operations.hpp"

namespace DataManager {

// Buffs of the boosting server, as long as it boosts the player
Ref<BuffInfoScript> GetBuffInfo(Defines::ContentsType contents, std::int32_t index);
// Those of the table, whether they hold now or not
List<Ref<BuffInfoScript>> GetBuffInfoListByContentsType(
    const std::vector<std::pair<Defines::ContentsType, std::int32_t>>& wanted);

}  // namespace DataManager

namespace ZKUserInfo {

bool CheckBoostingServerIsAvailable();
int GetRemainBoostingServerPeriod();                                  // days after today
int GetBoostingBuffValue(Defines::ContentsType contents, int index);  // 1 without a buff

void SetWeeklyContentsBuffInfo(Ref<WeeklyContentsBuffInfo> info);
Ref<WeeklyContentsBuff> GetWeeklyBuff(int content, std::int64_t condition);
bool HasWeeklyBuff(Defines::ContentsType content, int part = 0);      // the whole content, or that part of it; 0: any
Ref<WeeklyContentsBuff> GetWeeklyBuffOf(Defines::ContentsType content, std::int64_t item);  // of what the content gives

// Rewards as the buff of the region floors raises them: copies that `boost(row, factor)` changes. Without
// the buff the very rows.
template <class Row, class Boost>
List<Ref<Row>> GetItemListWithBoostingBuff(const List<Ref<Row>>& rows, Boost boost) {
  auto buff = DataManager::GetBuffInfo(Defines::ContentsType::RegionFloor, 0);
  if (!buff) return rows;
  auto boosted = List<Ref<Row>>::Empty();
  for (auto& row : rows) {
    boosted.push_back(CopyInstance(*row));
    boost(*boosted.back(), buff->buffValue);
  }
  return boosted;
}

}  // namespace ZKUserInfo
