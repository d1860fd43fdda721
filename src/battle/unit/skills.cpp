// Which skills a unit has, which one it uses next, and what their numbers are.
#include "battle/unit/operations.hpp"
#include "model/rules/stats.hpp"

#include "state/tables/indexes.hpp"

namespace {
constexpr std::pair<EUNIT_STATE, Defines::SkillType> SkillOfState[] = {
    {EUNIT_STATE::PASSIVE, Defines::SkillType::Passive},
    {EUNIT_STATE::NORMAL_ATTACK, Defines::SkillType::NormalAttack},
    {EUNIT_STATE::ACTIVE_SKILL, Defines::SkillType::GodsWarter1},
    {EUNIT_STATE::ACTIVE_SKILL2, Defines::SkillType::GodsWarter2},
    {EUNIT_STATE::METAMORPHOSIS_SKILL, Defines::SkillType::Metamorphosis},
    {EUNIT_STATE::ULTIMATE_SKILL, Defines::SkillType::UltimateSkill},
    {EUNIT_STATE::SPECIAL_NORMAL_ATTACK, Defines::SkillType::SpecialNormalAttack},
};
}  // namespace

std::int32_t UnitLogic::GetSkillID(EUNIT_STATE skillState) const {
  if (!listSkillList.Present()) return 0;
  int state = int(skillState);
  auto from = [&](EUNIT_STATE first, int count) {
    int place = state - int(first);
    return place >= 0 && place < count ? place : -1;
  };
  if (int skill = from(EUNIT_STATE::FRIENDSHIP_ACTIVE1, FriendshipSkills); skill >= 0)
    return friendShipActiveSkill[std::size_t(skill)] ? friendShipActiveSkill[std::size_t(skill)]->id : 0;
  if (int passive = from(EUNIT_STATE::FRIENDSHIP_PASSIVE1, 2); passive >= 0)
    return friendshipPassiveId[std::size_t(passive)];
  auto type = Defines::SkillType::None;
  for (auto& [ofState, skill] : SkillOfState) if (ofState == skillState) type = skill;
  // Equal numbers.
  if (from(EUNIT_STATE::BOSS_ATTACK1, 5) >= 0 || from(EUNIT_STATE::BOSS_SPECIAL_ATTACK1, 5) >= 0)
    type = Defines::SkillType(state);
  if (type != Defines::SkillType::None)
    for (auto& row : listSkillList) if (row && row->skillType == type) return row->skillID;
  return 0;
}

// The next skill ------------------------------------------------------------------------------------

namespace {

using Reserve = ESKILL_RESERVE_TYPE;

Reserve FriendshipSkill(std::size_t place) { return Reserve(int(Reserve::FRIENDSHIP_ACTIVE_1) + int(place)); }
bool HasDebuff(const UnitLogic& unit, EDEBUFF_TYPE type) {
  return std::ranges::any_of(unit.listDebuff, [&](auto& debuff) { return debuff->debuffType == type; });
}
bool OnlyStrikes(const UnitLogic& unit) {
  return unit.CurrentCc() == CcType::SILENCE || unit.CurrentCc() == CcType::TAUNT;
}
bool IsSteered(const UnitLogic& unit) {  // by the player
  auto& side = *unit.owner;
  auto* leader = side.GetLeader();
  return !side.IsMonster && &unit == (leader ? leader : side.GetRightPositionUnit());
}

}  // namespace

// Of equal priorities the later one wins.
UnitLogic::SkillChoice UnitLogic::GetUseAbleSkillType() const {
  auto& side = *owner;
  const UnitStatSO& so = statSo;
  if (CheckUsingMetamorphosisSkill()) return {so.specialAttackRange, Reserve::NORMAL_ATTACK};
  if (OnlyStrikes(*this)) return {so.normalAttackRange, Reserve::NORMAL_ATTACK};

  auto priority = so.normalAttackPriority;
  SkillChoice choice{so.normalAttackRange, Reserve::NORMAL_ATTACK};
  auto take = [&](auto& skill, Reserve type) {
    priority = skill.priority;
    choice = {skill.range, type};
  };
  constexpr struct { EDEBUFF_TYPE seal; Reserve type;
  } active[] = {{EDEBUFF_TYPE::DEBUFF_SEAL_ACTIVE_SKILL_1, Reserve::ACTIVE_SKILL1},
                {EDEBUFF_TYPE::DEBUFF_SEAL_ACTIVE_SKILL_2, Reserve::ACTIVE_SKILL2}};
  for (std::size_t i = 0; i < ActiveSkills; ++i)
    if (activeSkillTargetInRange[i] && so.activeSkill[i].priority >= priority && !HasDebuff(*this, active[i].seal) &&
        (isAutoUseActiveSkill[i] || !IsSteered(*this)))
      take(so.activeSkill[i], active[i].type);

  if (so.ultimateSkill.priority >= priority && ultimateSkillTargetInRange && side.autoData.isAutoMoveAndUltimateSkill) {
    take(so.ultimateSkill, Reserve::ULTIMATE_SKILL);
    if (isUseableMetamorphosisSkill && CheckSpMax() && !side.CheckOffMetamorphosisSkill(formationPosition) &&
        !HasDebuff(*this, EDEBUFF_TYPE::DEBUFF_SEAL_ULTIMATE_SKILL))
      choice.skill = Reserve::METAMORPHOSIS_SKILL;
  }

  if (priority == so.normalAttackPriority)
    for (std::size_t i = 0; i < FriendshipSkills; ++i)
      if (friendShipActiveSkill[i] && friendShipActiveTargetInRange[i] && side.autoData.isAutoFriendShipActiveSkill[i])
        return {friendShipActiveSkill[i]->range, FriendshipSkill(i)};
  return choice;
}

Errors UnitLogic::SetReserveSkill(ESKILL_RESERVE_TYPE skill) {
  if (skillReserv != Reserve::NORMAL_ATTACK || OnlyStrikes(*this)) return Errors::E_Client_Error_SetReserveSkillFalse;
  auto reserve = [&](float remaining, EUNIT_STATE itsState, bool inRange) {
    if (remaining > 0 || state == itsState) return Errors::E_Client_Error_SetReserveSkillFalse;
    if (!inRange) return Errors::E_Client_Error_SetReserveSkillNotTargetInRange;
    skillReserv = skill;
    return Errors::S_OK;
  };
  switch (skill) {
    case Reserve::NORMAL_ATTACK: return Errors::S_OK;
    case Reserve::ACTIVE_SKILL1:
      return reserve(RemainActiveSkillCooltime(0), EUNIT_STATE::ACTIVE_SKILL, activeSkillTargetInRange[0]);
    case Reserve::ACTIVE_SKILL2:
      return reserve(RemainActiveSkillCooltime(1), EUNIT_STATE::ACTIVE_SKILL2, activeSkillTargetInRange[1]);
    case Reserve::ULTIMATE_SKILL:
      return reserve(RemainUltimateSkillCooltime(), EUNIT_STATE::ULTIMATE_SKILL, ultimateSkillTargetInRange);
    default: break;
  }
  for (std::size_t i = 0; i < FriendshipSkills; ++i)
    if (skill == FriendshipSkill(i))
      return reserve(RemainFriendshipActiveSkillCoolTime(int(i)),
                     EUNIT_STATE(int(EUNIT_STATE::FRIENDSHIP_ACTIVE1) + int(i)), friendShipActiveTargetInRange[i]);
  throw std::out_of_range("_skillReserveType");
}

void UnitLogic::ChargeSkillCoolTime(ESKILL_RESERVE_TYPE skill) {
  switch (skill) {
    case Reserve::NONE: case Reserve::NORMAL_ATTACK: return;
    case Reserve::ACTIVE_SKILL1: activeSkillCurrentCoolTime[0] = statSo->activeSkill[0].coolTime; return;
    case Reserve::ACTIVE_SKILL2: activeSkillCurrentCoolTime[1] = statSo->activeSkill[1].coolTime; return;
    case Reserve::ULTIMATE_SKILL:
      ultimateSkillCurrentCoolTime = float(statSo->ultimateSkill.coolTime);
      owner->autoData.sp = statSo->ultimateSkill.gage;
      return;
    default: throw std::out_of_range("_skillType");
  }
}
void UnitLogic::ClearUseCount(EUNIT_STATE skillState) {
  switch (skillState) {
    case EUNIT_STATE::PASSIVE: for (auto& passive : passiveList) passive->passiveSkillUseCount = 0; return;
    case EUNIT_STATE::NORMAL_ATTACK: normalAttackUseCount = 0; return;
    case EUNIT_STATE::ACTIVE_SKILL: activeSkillUseCount[0] = 0; return;
    case EUNIT_STATE::ACTIVE_SKILL2: activeSkillUseCount[1] = 0; return;
    case EUNIT_STATE::ULTIMATE_SKILL: ultimateSkillUseCount = 0; return;
    case EUNIT_STATE::SPECIAL_NORMAL_ATTACK: specialNormalAttackUseCount = 0; return;
    default: throw std::out_of_range("state");
  }
}

bool UnitLogic::IsUseUltimateSkill() const {
  return !IsDie() && !CheckUsingMetamorphosisSkill() && RemainUltimateSkillCooltime() <= 0 &&
         state != EUNIT_STATE::METAMORPHOSIS_SKILL && state != EUNIT_STATE::ULTIMATE_SKILL &&
         ultimateSkillTargetInRange;
}
bool UnitLogic::IsUseMetamorphosisSkill() const {
  return isUseableMetamorphosisSkill && IsUseUltimateSkill() && CheckSpMax();
}
bool UnitLogic::IsUltimateSkillTargetInRange() const {
  return ultimateSkillTargetInRange || RemainUltimateSkillCooltime() > 0;
}
bool UnitLogic::IsChangeState(EUNIT_STATE next) const {
  switch (next) {
    case EUNIT_STATE::ULTIMATE_SKILL: return RemainUltimateSkillCooltime() <= 0 && CheckSpMax();
    case EUNIT_STATE::ACTIVE_SKILL: return RemainActiveSkillCooltime(0) <= 0;
    case EUNIT_STATE::ACTIVE_SKILL2: return RemainActiveSkillCooltime(1) <= 0;
    default: return true;
  }
}

// The other form comes with the ultimate skill's graph.
void UnitLogic::UseMetamorphosis() {
  if (std::exchange(isUsingMetamorphosis, true)) return;
  SetState(EUNIT_STATE::ULTIMATE_SKILL);
  AddSp(-statSo->ultimateSkill.gage);
}
void UnitLogic::SetChangeWeaponSkin(float seconds) {
  metamorphosisTime = seconds + float(stat.use_ignition_metamorphosis_add_time);
  looks.SetSpecialSkin(true);
}
float UnitLogic::GetNormalAttackRange() const {
  return CheckUsingMetamorphosisSkill() ? statSo->specialAttackRange : statSo->normalAttackRange;
}

bool UnitLogic::CheckInRangeTarget(const SkillUse& use) const {
  switch (use.useCheckType) {
    case ESKILL_USE_CHECK::NONE:
      return aggroTarget && std::abs(X() - aggroTarget->X()) < use.range - (navMesh ? float(navMesh->radius) : 0);
    case ESKILL_USE_CHECK::ME: return UnitLogicExtension::CompareSkillTargetType(*this, use.useTarget, use.targetValue);
    case ESKILL_USE_CHECK::PARTY: case ESKILL_USE_CHECK::ENEMY: {
      bool ally = use.useCheckType == ESKILL_USE_CHECK::PARTY;
      auto found = UnitLogicExtension::SearchUnitAround(*this, use.range);
      return std::ranges::any_of(found, [&](auto* unit) {
        return CheckSameTeam(*unit) == ally &&
               UnitLogicExtension::CompareSkillTargetType(*unit, use.useTarget, use.targetValue);
      });
    }
  }
  return true;
}

// The numbers of a skill ----------------------------------------------------------------------------

namespace {

// Rows from 100 on open with the stories of a friendship, the others with the awakening.
constexpr std::int32_t StoryRows = 100;
bool IsUnlocked(const UnitSkillArgScript& row, const UnitBaseData& unit) {
  if (row.additional < StoryRows) return unit.awake >= row.additional;
  return row.additional == StoryRows || unit.friendshipStoryClear >= row.additional - StoryRows;
}

std::int32_t BonusLevels(const UnitLogicStat& stat, EUNIT_STATE state) {
  auto levels = [&] {
    switch (state) {
      case EUNIT_STATE::ACTIVE_SKILL: return stat.skill_1_LevelUp;
      case EUNIT_STATE::ACTIVE_SKILL2: return stat.skill_2_LevelUp;
      case EUNIT_STATE::PASSIVE: return stat.passive_LevelUp;
      case EUNIT_STATE::ULTIMATE_SKILL: return stat.ultimate_skill_LevelUp;
      case EUNIT_STATE::METAMORPHOSIS_SKILL: case EUNIT_STATE::SPECIAL_NORMAL_ATTACK: return stat.tr_skill_LevelUp;
      default: return 0;
    }
  }();
  return std::clamp(levels, 0, 10);
}

}  // namespace

std::optional<std::int64_t> UnitLogic::TryGetSkillArg(
    EUNIT_STATE skillState, std::int32_t skillID, std::int32_t effectArg, ESKILL_EFFECT_TYPE kind) const {
  if (effectArg == -1) return 0;
  auto skill = std::ranges::find(listSkillArgScript, skillID, &UnitSkillInfo::skillID);
  if (skill == listSkillArgScript.end()) return {};
  const UnitSkillArgScript* best = nullptr;
  for (auto& row : skill->args)
    if (row && row->effectArg == effectArg && IsUnlocked(*row, unitBaseData) &&
        (!best || row->additional > best->additional))
      best = row.get();
  if (!best || int(best->effectType) != int(kind)) return {};
  return ExtendedHelper::GetSkillValue(
      *best, owner->GetSkillLevel(skillID, unitBaseData.skillLevel) + BonusLevels(stat, skillState));
}

// After the ultimate skill --------------------------------------------------------------------------

namespace {

struct IgnitionBuff {
  std::int64_t StatNumbers::*stat;
  BuffKey buff;
  float seconds;
  bool region = false;                       // for everybody of its region
};
constexpr IgnitionBuff ignitionBuffs[] = {
    {&StatNumbers::use_ignition_damage_up_3, {EBUFF_TYPE::DAMAGE_UP, 1}, 3},
    {&StatNumbers::use_ignition_damage_up_5, {EBUFF_TYPE::DAMAGE_UP, 2}, 5},
    {&StatNumbers::use_ignition_damage_up_8, {EBUFF_TYPE::DAMAGE_UP, 3}, 8},
    {&StatNumbers::use_ignition_damage_up_10, {EBUFF_TYPE::DAMAGE_UP, 4}, 10},
    {&StatNumbers::ultimate_skill_region_damage_up_7_sec, {EBUFF_TYPE::DAMAGE_UP, 5}, 7, true},
    {&StatNumbers::use_ignition_reduce_damage_5, {EBUFF_TYPE::DAMAGE_DOWN, 1}, 5},
    {&StatNumbers::use_ignition_reduce_damage_7, {EBUFF_TYPE::DAMAGE_DOWN, 2}, 7},
    {&StatNumbers::use_ignition_reduce_damage_10, {EBUFF_TYPE::DAMAGE_DOWN, 3}, 10},
    {&StatNumbers::use_ignition_reduce_damage_12, {EBUFF_TYPE::DAMAGE_DOWN, 4}, 12},
    {&StatNumbers::use_ignition_critical_up_5, {EBUFF_TYPE::CRITICAL_RATE_UP, 1}, 5},
    {&StatNumbers::use_ignition_critical_up_7, {EBUFF_TYPE::CRITICAL_RATE_UP, 2}, 7},
    {&StatNumbers::use_ignition_critical_up_10, {EBUFF_TYPE::CRITICAL_RATE_UP, 3}, 10},
    {&StatNumbers::use_ignition_critical_up_12, {EBUFF_TYPE::CRITICAL_RATE_UP, 4}, 12},
    {&StatNumbers::use_ignition_critical_damage_up_5, {EBUFF_TYPE::CRITICAL_DAMAGE_UP, 1}, 5},
    {&StatNumbers::use_ignition_critical_damage_up_7, {EBUFF_TYPE::CRITICAL_DAMAGE_UP, 2}, 7},
    {&StatNumbers::use_ignition_attack_speed_up_6, {EBUFF_TYPE::ATK_SPEED_UP, 1}, 6},
    {&StatNumbers::use_ignition_attack_speed_up_8, {EBUFF_TYPE::ATK_SPEED_UP, 2}, 8},
    {&StatNumbers::use_ignition_attack_speed_up_12, {EBUFF_TYPE::ATK_SPEED_UP, 3}, 12},
    {&StatNumbers::use_ignition_attack_speed_up_15, {EBUFF_TYPE::ATK_SPEED_UP, 4}, 15},
    {&StatNumbers::use_ignition_boss_damage_up_5, {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 1}, 5},
    {&StatNumbers::use_ignition_boss_damage_up_7, {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 2}, 7},
    {&StatNumbers::use_ignition_boss_damage_up_10, {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 3}, 10},
    {&StatNumbers::use_ignition_boss_damage_up_12, {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 4}, 12},
    {&StatNumbers::use_ignition_dot_damage_up_10_sec, {EBUFF_TYPE::FIX_DOT_DAMAGE_AND_DOT_DAMAGE_UP, 4}, 12},
};

}  // namespace

void UnitLogic::UseIgnitionWeaponStat() {
  for (auto& bonus : ignitionBuffs) {
    auto value = stat.*bonus.stat;
    if (value <= 0) continue;
    auto give = [&](UnitLogic& to) {
      to.TakeBuff(bonus.buff, float(value), bonus.seconds, this, EUNIT_STATE::ULTIMATE_SKILL,
                  EBUFF_CONDITION::IGNITION);
    };
    if (!bonus.region) give(*this);
    else
      for (auto& ally : UnitList(owner->listUnit))
        if (ally && !ally->IsDie() && ally->GetUnitRegion() == GetUnitRegion()) give(*ally);
  }
}
