#pragma once
// The raid of the prologue: the party walks to a portal, behind it a boss waits, and friends come to help.
#include "battle/rules.hpp"
#include "scenes/battle/walk_in.hpp"

class BossUnitLogic;
class ReadyPortalTrigger;

class TutorialBossRaidRuleInfo final : public DungeonBattleInfo {
 public:
  static constexpr int Mirelo = 17, Dasko = 94;  // who come

  // The map may say otherwise when what happens: in the order of the moments below, and the end last.
  void SetTimes(const std::vector<int>& seconds);
  void Begin(DungeonPlayerInfo& enemies);
  void FrameMove(float delta) override;
  bool IsEndCondition() const override;
  BaseTrigger* GetNextTrigger() const override;
  float RemainTime() const { return std::max(0.f, endtime_ - time_); }

 private:
  enum class Phase { Walk, Boss, WalkIn, Fight };
  struct Moment {                            // of the fight
    float at;
    void (TutorialBossRaidRuleInfo::*happens)();
    bool done = false;
  };

  void GoThrough();
  Task<> SpawnBoss();
  void Fight(float delta);
  void CallFriend();
  void ChangeLeader();
  void ChangeFriend();

  Phase phase_ = Phase::Walk;
  std::array<Moment, 4> moments_{{{12, &TutorialBossRaidRuleInfo::CallFriend},
                                  {18, &TutorialBossRaidRuleInfo::CallFriend},
                                  {14, &TutorialBossRaidRuleInfo::ChangeLeader},
                                  {16, &TutorialBossRaidRuleInfo::ChangeFriend}}};
  float time_ = 0, endtime_ = 40;
  SideRef enemies_;
  Handle<BossUnitLogic> boss_;
  Handle<ReadyPortalTrigger> portal_;
  WalkIn walkIn_;
};
