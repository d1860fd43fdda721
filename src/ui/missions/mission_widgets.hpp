#pragma once
// A single mission that a screen shows beside other things.
//
//   alwaysMission->Init(missionID);  // or a line of the template: AlwaysMission customMissionID=1301
#include "core/request_guard.hpp"
#include "state/missions/mission_progress.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/reward_cell.hpp"

class SingleMission : public Component {
 public:
  Link<ZWTMPro> missionTitle{this, "missionTitle"}, progressCountText{this, "progressCountText"};
  Link<Image> progressGauge{this, "progressGauge"};
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<Button> missionClearBtn{this, "missionClearBtn"};

  virtual void UpdateUI() = 0;

 protected:
  void Start() override;
  virtual int Mission() const = 0;
  void Show(const MissionInfoScript& mission);
  RequestGuard asked_{missionClearBtn};
};

// One that pays again and again. It is there as long as the mission runs.
class AlwaysMission final : public SingleMission {
 public:
  Setting<int> customMissionID{this, "customMissionID"};
  Link<ZWTMPro> descMissionText{this, "descMissionText"};    // how often its goal was reached
  int MissionID = 0;

  void Init(int missionID) { MissionID = missionID, UpdateUI(); }
  void UpdateUI() override;

 private:
  int Mission() const override { return MissionID ? MissionID : customMissionID.value; }
};

// One of the day. It asks for the new ones when the day has ended.
class DailyMission final : public SingleMission {
 public:
  Setting<int> MissionID{this, "MissionID", -1};
  Setting<bool> rewardBtnView{this, "rewardBtnView"};        // the button stays when there is nothing to take
  Link<Node> completeObj{this, "completeObj"};

  void UpdateUI() override;

 private:
  void Start() override;
  int Mission() const override { return MissionID; }
  void CheckDaySeason();
  Task<> Renew();
  bool renewing_ = false;
};
