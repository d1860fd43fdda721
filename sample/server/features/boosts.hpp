#pragma once
// What gives more than usual: some contents in a player's first days in his channel, and others each week.
#include "../answer.hpp"

namespace sample {

inline bool IsBoosted(Visit& my) {
  return my.Today() - my->createdChannelDaySeasonCount < GetConstValue(ConstDefType::BoostingServerPeriod);
}
inline int BoostOf(Visit& my, ContentsType contents, int index = 0) {
  auto row = IsBoosted(my) ? Tables().BuffInfo.Find(
                                 &BuffInfoScript::contentsType, contents, [=](auto& row) { return row.index == index; })
                           : nullptr;
  return row ? row->buffValue : 1;
}

// The buffs of the week: of each group in turn.
inline int BuffGroupOf(int week) {
  int groups = 0;
  for (auto& row : Tables().WeeklyContentsBuff) groups = std::max(groups, row->buffGroup);
  return groups ? week % groups + 1 : 0;
}
inline std::int64_t WeeklyTimes(Visit& my, ContentsType content, std::int64_t item) {
  auto row =
      Tables().WeeklyContentsBuff.Find(&WeeklyContentsBuffScript::buffGroup, BuffGroupOf(my.Week()),
                                       [&](auto& row) { return row.content == content && row.itemType == item; });
  return row ? 1 + std::int64_t(row->buffValue) / 1'000'000 : 1;
}

}  // namespace sample
