#pragma once
// The player's missions and achievements as the server reports them: the ones that run, the ids of the
// cleared ones, and one record for each kind of achievement.
#include "core/managers.hpp"

class MissionManager {
 public:
  virtual ~MissionManager() = default;

  List<Ref<MissionData>> missionList = List<Ref<MissionData>>::Empty();
  List<std::int32_t> clearMissionIDs = List<std::int32_t>::Empty();
  List<Ref<AchievementData>> achievementList = List<Ref<AchievementData>>::Empty();
  Awaited listAsked;  // for events that bring missions; the answer tells of them, too, and must not ask again

  void AddMissionData(const Ref<MissionData>& mission);
  void AddClearMissionID(std::int32_t missionID);
  void RemoveClearMissionID(std::int32_t missionID);
  void RemoveMission(std::int32_t missionID);  // running or cleared
  void AddClearAchievementData(const Ref<AchievementData>& achievement);

  Ref<MissionData> GetMission(std::int32_t missionID) const;  // a running one
  bool IsClearMission(std::int32_t missionID) const;
  bool IsAllClearMission(const std::vector<std::int32_t>& missionIDs) const;  // also true for none
  Ref<AchievementData> GetAchievement(std::int64_t achievementType) const;
  static bool CheckMissionEvent(const List<Ref<UserTimeEvent>>& events);  // one of them brings missions

  // Whether the progress of a mission is enough to collect its reward. Nothing is as long as nobody counts
  // it.
  virtual bool ConfirmClearMission(const MissionData&) const { return false; }
  virtual bool ConfirmClearSummonMission(const MissionData&) const {
    return false;
  }  // whatever was collected before
  virtual bool ConfirmClearLevelMission(const MissionData&, std::int64_t) const {
    return false;
  }  // up to that value
  virtual std::vector<std::int32_t> GetMissionPackageClearableMissionList(std::int32_t) const { return {}; }
  virtual std::vector<std::int32_t> GetMissionPackage2ClearableMissionList(std::int32_t) const { return {}; }

  // Leads to where a mission is done. The value names the place there; -1: none.
  virtual void MissionShortcut(Defines::ShortCut, std::int64_t) {}
  virtual void MissionShortcut(Defines::MissionClearType, std::int64_t) {}  // by what it counts
  static bool CheckActivateShortcutBtn(Defines::MissionClearType type);     // some have no such place

  // Runs, was not collected yet, and can be.
  bool IsCollectable(std::int32_t missionID) const;
};

namespace Managers {
inline MissionManager& Mission() { return Get<MissionManager>(); }
}  // namespace Managers
