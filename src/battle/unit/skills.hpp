#pragma once
// What a unit can do: its skills, how far each has cooled down, whether it finds a target, and which comes next.
//
// Skills that come in numbers are counted from 0 here: active[0] is "active skill 1".
#include "battle/unit/passive.hpp"
#include "battle/unit/settings.hpp"

struct UnitSkillInfo;  // state/tables/indexes.hpp

struct SkillProgress {
  float currentCoolTime = 1;  // since it was last used
  bool targetInRange = false;
  std::uint32_t useCount = 0;
};

class UnitSkills {
 public:
  static constexpr int Active = 2, Friendship = 5;
  struct ActiveSkill : SkillProgress {
    bool isAutoUse = true;
  };
  struct FriendshipSkill : SkillProgress {
    std::optional<FriendShipActiveSkillSO> so;  // of the one that is carried into this battle
  };
  struct FriendshipPassive {
    std::int32_t id = -1;
    Ref<StateGraph> node;
  };

  explicit UnitSkills(UnitLogic& unit) : unit_(unit) {}
  void Init(const UnitBaseData& data, const UnitInfoScript& unit, const DungeonPlayerInfo& side);
  void Reset();         // for a fight
  void StartCharged();  // the ultimate one, as far as the unit's numbers promise

  std::array<ActiveSkill, Active> active;
  SkillProgress ultimate;
  std::array<FriendshipSkill, Friendship> friendship;
  std::array<FriendshipPassive, 2> friendshipPassive;
  std::uint32_t normalAttackUseCount = 0, specialNormalAttackUseCount = 0, ancientSkillUseCount = 0;
  std::vector<Ref<UnitPassiveLogic>> passiveList;
  List<Ref<SkillinfoScript>> listSkillList;
  List<UnitSkillInfo> listSkillArgScript;
  ESKILL_RESERVE_TYPE skillReserv{};  // by the player; NORMAL_ATTACK: none

  // Each step
  void FrameMove(float delta);  // the passive ones run, and the others look for targets
  void CoolDown(float delta);

  // The next one
  struct SkillChoice {
    float range;
    ESKILL_RESERVE_TYPE skill;
  };
  SkillChoice GetUseAbleSkillType() const;  // what it would use now
  Errors SetReserveSkill(ESKILL_RESERVE_TYPE skill);
  bool IsChangeState(EUNIT_STATE skill) const;  // it has cooled down, and its side can pay for it
  bool IsUseUltimateSkill() const;
  bool IsUltimateSkillTargetInRange() const;
  bool CheckInRangeTarget(const SkillUse& use) const;
  float GetNormalAttackRange() const;
  float GetSpRatio() const;  // of what the ultimate skill costs its side; in whole per cent
  bool CheckSpMax() const;

  // Cool-downs
  float RemainActiveSkillCooltime(int skill) const;
  float RemainUltimateSkillCooltime() const;
  float RemainUltimateSkillCooltimeRate() const;  // the share that passed
  float RemainFriendshipActiveSkillCoolTime(int skill) const;
  void ChargeSkillCoolTime(ESKILL_RESERVE_TYPE skill);

  // The other form, which a weapon gives it for a while
  bool isEquipUniqueIgnitionWeapon = false, isUseableMetamorphosisSkill = false;
  bool isUsingMetamorphosis = false;  // about to take it
  float metamorphosisTime = 0;        // left of it
  bool CheckUsingMetamorphosisSkill() const { return metamorphosisTime > 0; }
  bool IsUseMetamorphosisSkill() const;
  void UseMetamorphosis();
  void SetChangeWeaponSkin(float seconds);

  // What they do
  std::int32_t GetSkillID(EUNIT_STATE skillState) const;  // 0: none
  // A number of a skill at this unit's level; none when it has no such row yet.
  std::optional<std::int64_t> TryGetSkillArg(EUNIT_STATE skillState, std::int32_t skillID, std::int32_t effectArg,
                                             ESKILL_EFFECT_TYPE kind) const;
  void UsePassive(EPASSIVE_START_CONDITION action);
  void UseIgnitionWeaponStat();  // after the ultimate skill
  void ClearUseCount(EUNIT_STATE skillState);

 private:
  void AddPassive(EUNIT_STATE state, Ref<StateGraph> graph);
  void CarryFriendshipSkills();
  UnitLogic& unit_;
};
