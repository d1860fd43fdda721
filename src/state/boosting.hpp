#pragma once
// What boosts the player for a time: the first days of a new channel, and the week's buffs.
#include "client.hpp"

namespace ZKUserInfo {

bool CheckBoostingServerIsAvailable();
int GetRemainBoostingServerPeriod();                                  // days after today
int GetBoostingBuffValue(Defines::ContentsType contents, int index);  // 1 without a buff

void SetWeeklyContentsBuffInfo(Ref<WeeklyContentsBuffInfo> info);
Ref<WeeklyContentsBuff> GetWeeklyBuff(int content, std::int64_t condition);

}  // namespace ZKUserInfo
