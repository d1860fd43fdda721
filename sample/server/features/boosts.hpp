#pragma once
// In their first days in a channel players earn more in some contents, and have missions of their own.
#include "../answer.hpp"

namespace sample {

inline bool IsBoosted(Visit& my) { return my.Today() - my->createdChannelDaySeasonCount < GetConstValue(ConstDefType::BoostingServerPeriod); }
inline int BoostOf(Visit& my, ContentsType contents, int index = 0) {
  auto row = IsBoosted(my) ? Tables().BuffInfo.Find(&BuffInfoScript::contentsType, contents, [=](auto& row) { return row.index == index; }) : nullptr;
  return row ? row->buffValue : 1;
}

}  // namespace sample
