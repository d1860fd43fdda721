#pragma once
// The face of the mission manager, for rules that ask how far the player's missions are.
#include "core/managers.hpp"

class MissionManager {
 public:
  virtual const List<Ref<MissionData>>& missionList() const = 0;               // the ones that run
  virtual Ref<MissionData> GetMission(std::int32_t missionID) const = 0;       // of them
  virtual bool IsClearMission(std::int32_t missionID) const = 0;
  virtual bool IsAllClearMission(const std::vector<std::int32_t>& missionIDs) const = 0;  // also true for none
  virtual bool ConfirmClearLevelMission(const MissionData& mission, std::int64_t clearValue) const = 0;  // its progress reaches that value

 protected:
  ~MissionManager() = default;
};

namespace Managers {
inline MissionManager& Mission() { return Get<MissionManager>(); }
}  // namespace Managers
