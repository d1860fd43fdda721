/*
 * Adds a berserk clock, a phase and a list of timed skills to the common unit. The settings hold
 * the limits, while currentBerserkTime, phase and the running cool times change during the fight
 * and are cleared by Reset. The overrides keep the clocks going and let the base class do the
 * rest, except for SetState, which stands on its own.
 */
#pragma once
// The boss of a fight that is scored by damage: nothing kills it, and after a while it goes berserk.
#include "battle/unit/unit.hpp"

// Ready once currentCoolTime has counted up to skillCoolTime plus skillCoolAdd.
struct SkillPeriodInfo {
  EUNIT_STATE state{};
  std::int32_t period = 1;                   // below -1: never offered
  float skillCoolTime = 0, skillCoolAdd = 0, currentCoolTime = 0;
  template <class V>
  void Fields(V& v) {
    // The running currentCoolTime is left out of the fields, as it belongs to the fight and not to
    // the settings.
    v("state", state);
    v("period", period);
    v("skillCoolTime", skillCoolTime);
    v("skillCoolAdd", skillCoolAdd);
  }
};

class BossUnitLogic final : public UnitLogic {
 public:
  BossUnitLogic() { effects.onlyGroggy = true; }

  Setting<float> berserkDaamageRate{this, "berserkDaamageRate", 1}, berserkSpeedRate{this, "berserkSpeedRate", 1};
  Setting<float> berserkTime{this, "berserkTime", 3000};
  Setting<Ref<StateManagerGraph>> bossStateManager{this, "bossStateManager"};
  Setting<std::vector<SkillPeriodInfo>> skillPeriod{this, "skillPeriod"};
  Link<Node> rootBone{this, "rootBone"};
  float currentBerserkTime = 0;
  std::int32_t phase = 0;

  bool IsBerserk() const { return currentBerserkTime >= berserkTime; }
  bool IsSpecialAttack() const;
  float SpecialAttackCastingRatio() const { return 0; }
  EUNIT_STATE GetUseableSkill() const;
  void ChangeCooldown(EUNIT_STATE skillState, float time);
  // Only notes the phase; the levels change through SetLevelByPhase, which has to be called
  // separately.
  void BossPhaseUp(std::int32_t next) { phase = next; }
  void BossSkillLevel(std::int32_t level) { unitBaseData.skillLevel = level; }
  void SetLevelByPhase(std::int32_t ofPhase);
  std::optional<Vec3> BonePosition(const std::string& name) const;  // none when it has no such bone

  void Init(const UnitBaseData& data, std::int32_t formationSlot, DungeonPlayerInfo& side, UnitPlayType playType,
            std::int32_t lifeSeconds) override;
  std::int64_t AddHp(UnitLogic* effector, std::int64_t change) override;
  void SetState(EUNIT_STATE next) override;
  void FrameMove(float delta, Vec2 moveDirection, bool leader) override;
  void Reset() override;

 private:
  void Awake() override;
  // Called by SetState while state still holds the old value, and only for a boss that isn't dead.
  void Enter(EUNIT_STATE next);
};
