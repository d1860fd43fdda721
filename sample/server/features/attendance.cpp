// Coming back each day: ten days with a reward each, further ones for days in a row and for who has the pass.
#include "../answer.hpp"

namespace sample {
namespace {

constexpr int Cycle = 10, Version = 2;

Ref<ShopDayRewardPackageData> PassOf(Visit& my) {
  return Find(my.All<ShopDayRewardPackageData>(), &ShopDayRewardPackageData::goodsID,
              int(GetConstValue(ConstDefType::AttendancePremium)));
}
BaseAttendanceData& DaysOf(Visit& my) {
  my->baseAttendanceData->accountID = my.Id();
  my->baseAttendanceData->scriptVersion = Version;
  return *my->baseAttendanceData;
}
AT(SignIn) { DaysOf(my); }

ANSWER(CheckAttendance) {
  auto& total = *my->attendanceInfo;
  auto& days = DaysOf(my);
  if (my.hub.gifts && !my.IsNewcomer() && total.seasonCount < my.Today()) {
    bool inARow = total.seasonCount == my.Today() - 1;
    total.AccountID = my.Id();
    ++total.rewardAttendance;
    ++days.attendanceDay;
    days.conDay = inARow ? days.conDay + 1 : 1;
    if (!inARow) days.conRewardDay = 0;
    total.seasonCount = days.seasonCount = my.Today();
  }
  say.attendanceData = my->attendanceInfo;
  say.baseAttendanceData = my->baseAttendanceData;
}

// All days that weren't paid yet. A pass that begins pays for the days before it, too.
void PayDays(Visit& my) {
  auto& days = DaysOf(my);
  auto pass = PassOf(my);
  bool begins = pass && pass->useCount < pass->buyCount;
  if (begins) {
    pass->useCount = pass->buyCount;
    pass->shopDayRewardState = ShopDayRewardState::Progress;
    my.Tell(pass);
  }
  for (auto& row : Tables().BaseAttendance)
    if (row->version == days.scriptVersion && row->day > days.rewardDay && row->day <= days.attendanceDay)
      my.Gain(row->resultType, row->resultCount);
  if (pass && pass->shopDayRewardState == ShopDayRewardState::Progress)
    for (auto& row : Tables().BaseAttendanceReward)
      if (row->version == days.scriptVersion && (begins || row->dayCount > days.rewardDay) &&
          row->dayCount <= days.attendanceDay)
        my.Gain(row->rewardType, row->rewardCount);
  days.rewardDay = days.attendanceDay;
}

ANSWER(GetAttendanceReward) {
  auto& days = DaysOf(my);
  if (ask.rewardType != AttendanceRewardType::Normal) {
    for (auto& row : Tables().BaseConAttendance)
      if (row->version == days.scriptVersion && row->conDay > days.conRewardDay && row->conDay <= days.conDay)
        my.Gain(row->rewardType, row->rewardValue);
    days.conRewardDay = days.conDay;
  }
  if (ask.rewardType != AttendanceRewardType::Consecutive) PayDays(my);
  say.baseAttendanceData = my->baseAttendanceData;
}

// What the player hasn't taken comes with the new beginning.
ANSWER(ResetBaseAttendanceData) {
  auto& days = DaysOf(my);
  Need(days.attendanceDay > Cycle);
  PayDays(my);
  days.attendanceDay = 1;
  days.rewardDay = 0;
  if (auto pass = PassOf(my)) {
    pass->shopDayRewardState = ShopDayRewardState::BaseAttendance;
    my.Tell(pass);
  }
  say.baseAttendanceData = my->baseAttendanceData;
}

}  // namespace
}  // namespace sample
