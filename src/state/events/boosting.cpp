/*
 * Works out whether the boost of a new channel still holds and finds the buffs that apply, both
 * that boost's and the week's. The first kind comes from a table and is gated by the days left,
 * counted in day seasons since the channel was created. The second is a list stored whole in the
 * player's data and searched on demand; until it is set, the searches find nothing.
 */
#include "state/events/boosting.hpp"

#include "model/lists.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace ZKUserInfo {

// Days that are left with today; none while the day isn't known.
static std::int64_t DaysLeft() {
  // Day seasons are subtracted, not dates. With a period of 14 and a channel created in season
  // 100, season 100 gives 14, season 113 gives 1 and season 114 gives 0, which ends the boost.
  auto day = GetSeasonData(SeasonType::Day);
  return day ? DataManager::GetConstValue(ConstDefType::BoostingServerPeriod) -
                   (day->seasonCount - my.createdChannelDaySeasonCount)
             : 0;
}
bool CheckBoostingServerIsAvailable() { return DaysLeft() > 0; }
// Today is taken off, so the last day gives 0, and the clamp keeps it there afterwards.
int GetRemainBoostingServerPeriod() { return int(std::max<std::int64_t>(0, DaysLeft() - 1)); }
// The fallback 1 leaves a multiplied amount unchanged; it also applies once the boost is over, as
// `GetBuffInfo` then finds nothing.
int GetBoostingBuffValue(ContentsType contents, int index) {
  auto buff = DataManager::GetBuffInfo(contents, index);
  return buff ? buff->buffValue : 1;
}

void SetWeeklyContentsBuffInfo(Ref<WeeklyContentsBuffInfo> info) { my.weeklyContentsBuffInfo = std::move(info); }
// The condition must match exactly here: 0 finds only a buff whose condition is 0, unlike in
// `HasWeeklyBuff`.
Ref<WeeklyContentsBuff> GetWeeklyBuff(int content, std::int64_t condition) {
  if (!my.weeklyContentsBuffInfo) return {};
  return Find(my.weeklyContentsBuffInfo->weeklyContentsBuffList,
              [&](auto& buff) { return int(buff.content) == content && buff.condition == condition; });
}
// Zero acts as a wildcard on either side. A buff with condition 3 answers to part 3 and to part 0,
// not to part 4; a buff with condition 0 answers to every part.
bool HasWeeklyBuff(ContentsType content, int part) {
  return my.weeklyContentsBuffInfo && Find(my.weeklyContentsBuffInfo->weeklyContentsBuffList, [&](auto& buff) {
    return buff.content == content && (!part || !buff.condition || buff.condition == part);
  });
}
Ref<WeeklyContentsBuff> GetWeeklyBuffOf(ContentsType content, std::int64_t item) {
  return my.weeklyContentsBuffInfo ? Find(my.weeklyContentsBuffInfo->weeklyContentsBuffList,
                                          &WeeklyContentsBuff::content, content, &WeeklyContentsBuff::itemType, item)
                                   : nullptr;
}

}  // namespace ZKUserInfo

namespace DataManager {

// Reads the table without asking whether the boost still holds; `GetBuffInfo` adds that check, the
// list below doesn't.
static Ref<BuffInfoScript> Buff(ContentsType contents, std::int32_t index) {
  return Tables().BuffInfo.Find(&BuffInfoScript::contentsType, contents, [=](auto& row) { return row.index == index; });
}
Ref<BuffInfoScript> GetBuffInfo(ContentsType contents, std::int32_t index) {
  return ZKUserInfo::CheckBoostingServerIsAvailable() ? Buff(contents, index) : nullptr;
}
List<Ref<BuffInfoScript>> GetBuffInfoListByContentsType(
    const std::vector<std::pair<ContentsType, std::int32_t>>& wanted) {
  auto buffs = List<Ref<BuffInfoScript>>::Empty();
  // Pairs without a row are skipped, so the result keeps the order asked for but may be shorter,
  // and positions needn't correspond.
  for (auto [contents, index] : wanted)
    if (auto buff = Buff(contents, index)) buffs.push_back(buff);
  return buffs;
}

}  // namespace DataManager
