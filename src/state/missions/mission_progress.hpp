#pragma once
// Tells from the player state how far a mission has come: each kind of goal counts something else.
#include "core/missions.hpp"

class MissionProgress final : public MissionManager {
 public:
  bool ConfirmClearMission(const MissionData& mission) const override;
  bool ConfirmClearSummonMission(const MissionData& mission) const override;
  bool ConfirmClearLevelMission(const MissionData& mission, std::int64_t goal) const override;
  std::vector<std::int32_t> GetMissionPackageClearableMissionList(std::int32_t packageID) const override;
  std::vector<std::int32_t> GetMissionPackage2ClearableMissionList(std::int32_t packageID) const override;
  void MissionShortcut(Defines::ShortCut to, std::int64_t value) override;  // in mission_shortcuts.cpp
};
