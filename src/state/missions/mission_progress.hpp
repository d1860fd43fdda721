#pragma once
// Tells from the player state how far a mission or an achievement has come: each kind of goal counts something else.
//
//   auto progress = ProgressOf(*mission);
//   countText->text = progress.Text();       // 12,345 / 20,000
//   gauge->fillAmount = progress.Share();    // 0 to 1
#include "core/missions.hpp"

struct Progress {
  std::int64_t count = 0, needed = 0;
  bool grouped = true;                    // its text has commas

  bool IsComplete() const { return count >= 1 && count >= needed; }
  float Share() const { return needed > 0 ? std::min(float(count) / float(needed), 1.0f) : 0; }
  std::string Text() const;               // "" when the tables don't know the mission
};

Progress ProgressOf(const MissionData& mission);                      // since its last reward
// To a goal from another table, whatever was rewarded.
Progress ProgressOf(const MissionData& mission, std::int64_t goal);
Progress SummonProgressOf(const MissionData& mission);                // whatever was rewarded
Progress ProgressOf(std::int32_t missionID);  // none while it is not ready, all once it is cleared
Progress ProgressInList(std::int32_t missionID);  // all once its reward was taken, whatever was done since

// Any goal. `condition` names what is counted; `start` is the total when the mission began.
struct MissionGoal {
  Defines::MissionClearType clearType;
  std::int64_t clearCondition, goal, clearCondition2 = 0;
};
Progress ProgressOf(const MissionGoal& goal, std::int64_t start, std::int64_t rewards = 0);

// What lists of missions show, and in which order
namespace EventMissions {
bool IsOpened(const MissionInfoScript& mission);             // runs, or its reward was taken
// The opened ones: unrewarded before rewarded, complete before others.
List<Ref<MissionInfoScript>> OpenFirst(const List<Ref<MissionInfoScript>>& missions);
}  // namespace EventMissions

// Where a mission of a list is done; for the story that is the stage that comes next, if there is one.
void LeadToMission(Defines::ShortCut to);

class MissionProgress final : public MissionManager {
 public:
  bool ConfirmClearMission(const MissionData& mission) const override;
  bool ConfirmClearSummonMission(const MissionData& mission) const override;
  bool ConfirmClearLevelMission(const MissionData& mission, std::int64_t goal) const override;
  std::vector<std::int32_t> GetMissionPackageClearableMissionList(std::int32_t packageID) const override;
  std::vector<std::int32_t> GetMissionPackage2ClearableMissionList(std::int32_t packageID) const override;

  // in mission_shortcuts.cpp
  void MissionShortcut(Defines::ShortCut to, std::int64_t value) override;
  void MissionShortcut(Defines::MissionClearType type, std::int64_t value) override;
};
