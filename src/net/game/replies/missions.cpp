// Attendance and missions.
#include "net/game/replies/reply.hpp"

void GameServerClient::CheckAttendanceAck(Errors error, const Ref<AttendanceData>& attendanceData,
                                          const Ref<BaseAttendanceData>& baseAttendanceData,
                                          const Ref<ResultData>& addDatas) {
  NotHandled("CheckAttendanceAck");
}
void GameServerClient::MissionListAck(Errors error, const List<Ref<MissionData>>& goinMissions,
                                      const List<std::int32_t>& clearMissions,
                                      const Ref<ResultData>& changeDatas) {
  NotHandled("MissionListAck");
}
void GameServerClient::ClearMissionAck(Errors error, std::int32_t clearMissionID,
                                       const List<Ref<ItemData>>& reward, const Ref<ResultData>& addDatas) {
  NotHandled("ClearMissionAck");
}
void GameServerClient::ClearMissionListAck(Errors error, const List<std::int32_t>& clearMissionIDs,
                                           const List<Ref<ItemData>>& reward,
                                           const Ref<ResultData>& addDatas) {
  NotHandled("ClearMissionListAck");
}
void GameServerClient::CouponCodeAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("CouponCodeAck");
}
void GameServerClient::CouponRewardAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("CouponRewardAck");
}
void GameServerClient::CheckEventAttendanceAck(Errors error, const List<Ref<EventAttendanceData>>& attendance,
                                               const Ref<ResultData>& addDatas) {
  NotHandled("CheckEventAttendanceAck");
}
void GameServerClient::ClearRepeatEventMissionAck(Errors error, const Ref<ResultData>& addDatas) {
  NotHandled("ClearRepeatEventMissionAck");
}
void GameServerClient::ChangeYsolaSpecialMissionAck(Errors error, std::int32_t missionID,
                                                    const Ref<ResultData>& addDatas) {
  NotHandled("ChangeYsolaSpecialMissionAck");
}
void GameServerClient::ResetSpecialMissionAck(Errors error, const Ref<ResultData>& changeData) {
  NotHandled("ResetSpecialMissionAck");
}
void GameServerClient::ClearAchievementListAck(Errors error, const List<std::int64_t>& clearAchievementIDs,
                                               const List<Ref<ItemData>>& reward,
                                               const Ref<ResultData>& addDatas) {
  NotHandled("ClearAchievementListAck");
}
void GameServerClient::GetAchievementAcyncDataAck(
    Errors error, const List<Ref<TotalBossScoreDungeonData>>& bossRaidScoreData,
    const Ref<ResultData>& changeDatas) {
  NotHandled("GetAchievementAcyncDataAck");
}
void GameServerClient::ClearAutoMissionAck(Errors error, const Ref<ResultData>& changeDatas) {
  NotHandled("ClearAutoMissionAck");
}
void GameServerClient::CheckAutoAttendanceMissionDataAck(
    Errors error, const List<Ref<EventAutoAttendanceMissionData>>& autoAttendanceMissionDataList,
    const Ref<ResultData>& resultData) {
  NotHandled("CheckAutoAttendanceMissionDataAck");
}
void GameServerClient::GetAttendanceRewardAck(Errors error, const Ref<BaseAttendanceData>& baseAttendanceData,
                                              const Ref<ResultData>& resultData) {
  NotHandled("GetAttendanceRewardAck");
}
void GameServerClient::ResetBaseAttendanceDataAck(Errors error,
                                                  const Ref<BaseAttendanceData>& baseAttendanceData,
                                                  const Ref<ResultData>& resultData) {
  NotHandled("ResetBaseAttendanceDataAck");
}
