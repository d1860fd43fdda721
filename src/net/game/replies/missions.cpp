// Attendance, missions and achievements.
#include "battle/arrival.hpp"
#include "core/missions.hpp"
#include "core/tutorial.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "model/popups/shop.hpp"
#include "model/rules/item_numbers.hpp"
#include "net/game/replies/reply.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/events/attendance_10day.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/shop/shop.hpp"
#include "ui/popup/warnings.hpp"

using Define::EPOPUP_TYPE, Defines::ItemTicketType;

constexpr int CouponAccepted = 26346;

namespace {

// Daily tickets come without a word.
bool IsDailyTicket(const ItemData& item) {
  // Matches by the numeric ID of the ticket type. A type added to this list disappears from the
  // rewards that ShowAttendance shows, but is still applied with the change set.
  for (auto ticket :
       {ItemTicketType::EventDeungeonTicket, ItemTicketType::AncientEventDungeonFree, ItemTicketType::RicePotHardFree})
    if (item.ItemType == Extension::ToID(ticket)) return true;
  return false;
}

// The caller makes sure that membershipDPReward isn't empty. The popup gets those items and one
// row for each membership that still runs.
void ShowMembership(const ResultData& changes) {
  auto arg = New<PBGetMonthlyMembershipReward>();
  arg->resourceItemDataList = changes.membershipDPReward;
  arg->descStringID = 70162;
  for (auto& membership : ZKUserInfo::my.shopData->monthlyMembershipDatas) {
    int days = ShopData::GetMonthlyMembershipRemainDays(*membership);
    // Memberships with less than one day left get no row: 5, 0 and 12 days make two rows.
    if (days < 1) continue;
    auto shown = New<MembershipRewardData>();
    shown->goodsID = int(membership->goodsID);
    shown->membershipType = membership->membershipType;
    shown->remainDays = days;
    arg->membershipRewardDatas.push_back(shown);
  }
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGetMonthlyMembershipReward, arg);
}

// The ten days come first with all that is claimed there, then the membership, then the rest. Who has just signed
// in finds the ten days in the training hub, which opens them by itself unless a lesson begins there.
Task<> ShowAttendance(Ref<ResultData> changes) {
  // The coroutine goes on after CheckAttendanceAck has returned. That is why it takes changes by
  // value, and why it asks the visit after its long waits whether it should still show anything.
  auto visit = Managers::Server().Visit();
  auto greeted = [] { return ZKUserInfo::my.FirstMain || Managers::TutorialPlays(); };
  auto free = [] { return MayGreet() && !Managers::TutorialPlays(); };
  // True if the main screen has already been reached or a lesson is playing when the reply
  // arrives. Then the ten days are opened from here, without the wait below.
  bool opens = greeted();
  if (!opens) {
    co_await Until(greeted);
    auto& days = ZKUserInfo::my.BaseAttendanceData;
    // If FirstMain ended the wait, the training hub shows the ten days, and opening them here
    // would show them twice. If a lesson ended it, they open here as long as a day is unclaimed:
    // conDay 4 with conRewardDay 3 opens them, 4 with 4 does not.
    opens = !ZKUserInfo::my.FirstMain && days && days->conDay > days->conRewardDay;
  }
  if (opens) {
    // Holds the popup back until greeting is allowed and no lesson plays. A cancelled visit must
    // end the wait too, or the coroutine could wait for a moment that doesn't come.
    if (!free()) co_await Until([=] { return visit.Cancelled() || free(); });
    if (visit.Cancelled()) co_return;
    // Awaited, so the membership and the other rewards follow only when this task is done.
    co_await ZKUserInfo::ShowPopupAttendance_10day(New<PBAttendance>());
  }
  // The visit may have ended while the ten days were open, so it is asked once more. Without a
  // change set nothing is left to show.
  if (!changes || visit.Cancelled()) co_return;
  // Entries without changeData are dropped first, since IsDailyTicket needs the item itself.
  auto gained = FindAll(changes->changeItems,
                        [](auto& change) { return change.changeData && !IsDailyTicket(*change.changeData); });
  if (!changes->membershipDPReward.empty()) ShowMembership(*changes);
  if (!gained.empty()) ShowRewards(gained);
}

void ShowOpenRewards(const List<Ref<ItemData>>& rewards) {   // without what an event has locked
  if (rewards.empty()) return;
  // Locked items are left out of the popup only; the calling handlers still apply the whole change
  // set. They call this before Apply, so the locks are those from before the change.
  auto locked = ZKUserInfo::GetLockItemList();
  ShowRewards(FindAll(
      rewards, [&](auto& item) { return std::find(locked.begin(), locked.end(), item.ItemType) == locked.end(); }));
}

// Those of the ancient pass are collected with the pass.
bool IsAncientPassClear(const List<std::int32_t>& missions) {
  auto pass = ZKUserInfo::GetAncientSeasonPassEvent();
  // Without a running pass no mission can belong to it, and the caller shows the rewards as usual.
  if (!pass) return false;
  // One match is enough: if 5 and 9 were cleared and only 9 is a daily mission of the pass, the
  // answer is true for the whole list.
  for (auto& row : DataManager::GetAncientPassDailyMission(pass->eventSubID))
    for (auto mission : missions) if (row->missionID == mission) return true;
  return false;
}

}  // namespace

// Attendance ------------------------------------------------------------------------------------

void GameServerClient::CheckAttendanceAck(Errors error, const Ref<AttendanceData>& attendanceData,
                                          const Ref<BaseAttendanceData>& baseAttendanceData,
                                          const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Must be stored before ShowAttendance starts, which reads this record to see whether a day is
  // unclaimed.
  ZKUserInfo::my.BaseAttendanceData = baseAttendanceData;
  ZKUserInfo::my.AttendanceData = attendanceData;
  Apply(changes);
  // Comes after Apply, so the check counts what the change set brought.
  CheckPopupPushWhenInventoryIsAlmostFull();
  auto today = ZKUserInfo::GetSeasonData(Defines::SeasonType::Day);
  // False only if the attendance record is behind the running day: seasonCount 11 against 12 shows
  // no gifts, 12 against 12 does. Without a season or a record the day counts. The event below
  // fires in both cases.
  bool counted = !today || !attendanceData || attendanceData->seasonCount >= today->seasonCount;
  if (counted) Start(ShowAttendance(changes));   // the first fights of a newcomer come before the gifts
  OnCheckAttendanceAck.Fire();
}
void GameServerClient::GetAttendanceRewardAck(
    Errors error, const Ref<BaseAttendanceData>& baseAttendanceData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The popup is requested before the record and the change set are stored; the event waits for
  // both.
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
  ZKUserInfo::my.BaseAttendanceData = baseAttendanceData;
  Apply(changes);
  OnGetAttendanceRewardAck.Fire();
}
void GameServerClient::ResetBaseAttendanceDataAck(
    Errors error, const Ref<BaseAttendanceData>& baseAttendanceData, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The same steps as in GetAttendanceRewardAck, with an event of its own.
  if (!ItemsOf(changes).empty()) ShowRewards(ItemsOf(changes));
  ZKUserInfo::my.BaseAttendanceData = baseAttendanceData;
  Apply(changes);
  OnResetBaseAttendanceDataAck.Fire();
}
void GameServerClient::CheckEventAttendanceAck(
    Errors error, const List<Ref<EventAttendanceData>>&, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // The list of records in the reply is not read; state changes here through Apply alone.
  OnCheckEventAttendanceAck.Fire(1);
}
void GameServerClient::CheckAutoAttendanceMissionDataAck(
    Errors error, const List<Ref<EventAutoAttendanceMissionData>>& missions, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  // Replaces the whole list after Apply, so the reply's list is the one that listeners find.
  ZKUserInfo::my.eventAutoAttendanceMissionDataList = missions;
  OnCheckAutoAttendanceMissionDataAck.Fire();
}

// Missions; the change set brings their records -------------------------------------------------

void GameServerClient::MissionListAck(Errors error, const List<Ref<MissionData>>&,
                                      const List<std::int32_t>& clearMissions, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Replaced, not merged: an ID that the server no longer sends is no longer in the list.
  Managers::Mission().clearMissionIDs = clearMissions;
  Apply(changes);
  OnMissionListAck.Fire(clearMissions);
}
void GameServerClient::ClearMissionAck(Errors error, std::int32_t clearMissionID, const List<Ref<ItemData>>& reward,
                                       const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  ShowOpenRewards(reward);
  Apply(changes);
  OnClearMissionAck.Fire(clearMissionID);
  // A single clear fires the list event as well, so a screen that listens only to that one is also
  // brought up to date.
  OnClearMissionListAck.Fire(Errors::S_OK);
}
void GameServerClient::ClearMissionListAck(Errors error, const List<std::int32_t>& clearMissionIDs,
                                           const List<Ref<ItemData>>& reward, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Only the popup depends on the pass; the change set and the events below come in either case.
  if (!IsAncientPassClear(clearMissionIDs)) ShowOpenRewards(reward);
  Apply(changes);
  // One event per mission, then one for the list: IDs 5 and 9 make three events, an empty list
  // just the last.
  for (auto mission : clearMissionIDs) OnClearMissionAck.Fire(mission);
  OnClearMissionListAck.Fire(Errors::S_OK);
}
void GameServerClient::ClearAutoMissionAck(Errors error, const Ref<ResultData>& changes) {
  // Applied silently, with neither a popup nor an event.
  if (!Failed(error)) Apply(changes);
}
void GameServerClient::ClearAchievementListAck(
    Errors error, const List<std::int64_t>&, const List<Ref<ItemData>>& reward, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  if (!reward.empty()) ShowRewards(reward);
  Apply(changes);
  // The achievement IDs in the reply are not read, and the event carries a constant 0, so
  // listeners can't learn from it which ones were cleared.
  OnClearAchievementListAck.Fire(0);
}
void GameServerClient::GetAchievementAcyncDataAck(
    Errors error, const List<Ref<TotalBossScoreDungeonData>>& scores, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // The scores replace the old list as a whole, before Apply and the event.
  ZKUserInfo::my.bossScoreDungeonInfo->bossScoreDungeonDatas = scores;
  Apply(changes);
  OnGetAchievementAcyncDataAck.Fire();
}
void GameServerClient::ClearRepeatEventMissionAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnClearRepeatEventMissionAck.Fire();
}
void GameServerClient::ResetSpecialMissionAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnResetSpecialMissionAck.Fire();
}
void GameServerClient::ChangeYsolaSpecialMissionAck(
    Errors error, std::int32_t missionID, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  Apply(changes);
  OnChangeYsolaSpecialMissionAck.Fire(missionID);
}

void GameServerClient::CouponCodeAck(Errors error, const Ref<ResultData>& changes) {
  if (Failed(error)) return;
  // Only the acceptance is announced; what the coupon brought goes in through Apply without a
  // reward popup.
  ShowPush(CouponAccepted);
  Apply(changes);
}
void GameServerClient::CouponRewardAck(Errors, const Ref<ResultData>&) { NotHandled("CouponRewardAck"); }
