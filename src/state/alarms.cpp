// Red dots in the event popup and on packages of the shop.
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "state/events/attendance.hpp"
#include "state/events/event_records.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/season_pass.hpp"
#include "state/events/time_events.hpp"
#include "state/items/items.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/missions/package_missions.hpp"
#include "state/missions/ysola_missions.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/shop/goods.hpp"
#include "state/shop/shop.hpp"
#include "state/units/levels.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace ZKUserInfo {

// Events ----------------------------------------------------------------------------------------

static bool AttendanceWaits(const UserTimeEvent& event, int today) {
  auto attended = GetListEventAttendanceData(event.eventSubID);
  // A daySeasonCount equal to today means that today's attendance is already recorded. Otherwise
  // the dot needs a reward row for a later day than the last one paid: with rewardAttendance 7 and
  // rows up to day 7, nothing waits.
  if (event.UUID == std::int64_t(SystemEvent::Attendance_1001Gacha) || !attended || attended->daySeasonCount == today)
    return false;
  return bool(Tables().EventAttendance.Find(
      [&](auto& row) { return row.eventSubID == event.eventSubID && row.day > attended->rewardAttendance; }));
}

// One collectable mission is enough. Those the manager doesn't know or has already cleared are
// skipped, and repeat missions are confirmed by their summon check.
bool IsAlarm(const List<Ref<MissionInfoScript>>& missions) {
  auto& manager = Managers::Mission();
  return Has(missions, [&](auto& row) {
    auto mission = manager.GetMission(row.missionID);
    if (!mission || manager.IsClearMission(row.missionID)) return false;
    return row.missionType == MissionType::AllRepeatMission ? manager.ConfirmClearSummonMission(*mission)
                                                            : manager.ConfirmClearMission(*mission);
  });
}

static bool PuzzleWaits(const UserTimeEvent& event, int today) {
  auto puzzle = GetEventQuizPuzzle(event.eventSubID);
  // eventSubID2 serves as the day on which the first answer opens. If it is 100 and 2 answers are
  // given, the next one waits from day 102. Once answerCount reaches 7 the dot stays off.
  return puzzle && puzzle->answerCount <= 6 &&
         today >= puzzle->answerCount + event.eventSubID2;  // one answer a day
}

static bool MarbleWaits(const UserTimeEvent& event) {
  auto board = GetEventMarble(event.eventSubID);
  auto row = Tables().EventMarbleInfo.Find(&EventMarbleInfoScript::subEventType, event.eventSubID);
  if (!board || !row) return false;
  // A roll needs enough dice and also room for the stamina it adds up: with a maximum of 100, a
  // stamina of 95 and a step of 10, only 5 are free, so a charge item must be at hand.
  bool rolls = GetResourceValue(row->diceItemType) >= row->diceCostCount &&
               (row->staminaMax - board->stamina >= row->staminaReduceCount ||
                GetResourceValue(row->staminaChargeItemType) > 0);
  // Even without a roll, an unpaid cycle reward lights the dot. With 5 cycles completed and 3
  // paid, rows for 4 or 5 count; a row for 3 doesn't.
  return rolls || Tables().EventMarbleCompleteInfo.Find([&](auto& reward) {
           return reward.subEventType == event.eventSubID && reward.completeCount <= board->completeCycle &&
                  reward.completeCount > board->rewardCycle;
         });
}

bool IsAlarm(const UserTimeEvent& event) {
  auto day = GetSeasonData(SeasonType::Day);
  // The day counter is today's date for the checks below, and without it no event shows a dot,
  // whatever its type.
  if (!day) return false;
  switch (event.eventType) {
    case TimeEventType::Attendence: return AttendanceWaits(event, day->seasonCount);
    case TimeEventType::mission: return IsAlarm(DataManager::GetEventMission(event.eventSubID));
    case TimeEventType::AllRepeatMission:
      return !GetClientLockSystemEvent(SystemEvent::Mission_MemberSummon) &&
             IsAlarm(DataManager::GetEventMission(event.eventSubID));
    case TimeEventType::SeasonPass:
      // The pass must also be listed in EventInfo; a reward alone doesn't light the dot.
      return Tables().EventInfo.Find([&](auto& row) {
        return row.eventType == TimeEventType::SeasonPass && row.eventSubID == event.eventSubID;
      }) && isAncientSeasonPassReward(event.eventSubID);
    case TimeEventType::PuzzleEvent: return PuzzleWaits(event, day->seasonCount);
    case TimeEventType::MarbleEvent: return MarbleWaits(event);
    case TimeEventType::AutoAttendanceMission:
      return IsLevelEvent(event) && Has(DataManager::GetLevelEventMissionList(event.eventSubID),
                                        [](auto& row) { return Managers::Mission().IsCollectable(row.missionID); });
    default: return false;
  }
}

// Shop ------------------------------------------------------------------------------------------

static bool MissionPackageWaits(int goodsID) {
  auto type = DataManager::GetMissionPackageMissionType(goodsID);
  if (type != MissionType::MissionPackage && type != MissionType::MissionPackage2) return false;
  auto package = DataManager::GetCurrentOpenMissionPackageInfo(type);
  // Only the package now open for its mission type can show a dot, so other goods of the same type
  // stay dark even while that one has missions to collect.
  if (!package || package->goodsID != goodsID) return false;
  auto& missions = Managers::Mission();
  return !(type == MissionType::MissionPackage ? missions.GetMissionPackageClearableMissionList(package->packageID)
                                               : missions.GetMissionPackage2ClearableMissionList(package->packageID))
              .empty();
}

// The next level that pays is the lowest one above the last that was paid.
static bool LevelPackageWaits(int goodsID) {
  auto bought = my.shopData->GetShopLevelUpRewardPackageDataByGoodID(goodsID);
  if (!bought) return false;
  // Taking the minimum makes the order of the rows irrelevant. With level 10 paid and rewards at
  // 30, 10 and 20, next is 20, and a player of level 25 sees the dot. It stays empty once all are
  // paid, which keeps the dot off.
  std::optional<int> next;
  for (auto& reward : DataManager::GetLevelUpPackageByGoodID(goodsID))
    if (reward->level > bought->rewardLevel) next = std::min(next.value_or(reward->level), int(reward->level));
  return next && GetUserLevel() >= *next;
}

bool IsAlarm(const ShopInfo& goods) {
  // Tested before shopType, so season pass goods never reach the switch: their dot is that of the
  // event they belong to, and only while it is open.
  if (goods.buyInitType == BuyInitType::SeasonPass) {
    auto event = GetUserTimeEventSeasonPassByGoodsID(goods.goodsID);
    return CheckOpenUserTimeEvent(event) && IsAlarm(*event);
  }
  switch (goods.shopType) {
    case ShopType::StoryMissionPackage: return MissionPackageWaits(goods.goodsID);
    case ShopType::LevelUp: return LevelPackageWaits(goods.goodsID);
    case ShopType::DayReward: {
      auto bought = my.shopData->GetShopDayRewardPackageDataByGoodID(goods.goodsID);
      // Lit while fewer daily rewards are taken than the package holds, such as 3 of 30; goods not
      // bought have no record and no dot.
      return bought && bought->rewardCount < bought->dayRewardCount;
    }
    default: return false;
  }
}

// Ysola -----------------------------------------------------------------------------------------

bool CheckYsolaEvent() {
  return GetUserTimeEvent(TimeEventType::YsolaMissionAchieve) || GetUserTimeEvent(TimeEventType::YsolaMissionSpecial);
}
bool IsOpenYsolaMissionEvent() {
  // Any one source will do: a daily mission, a weekly mission or one of the two Ysola events.
  return !DataManager::GetYsolaMission(MissionType::YsolaMissionDay).empty() ||
         !DataManager::GetYsolaMission(MissionType::YsolaMissionWeek).empty() || CheckYsolaEvent();
}

}  // namespace ZKUserInfo
