#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

#include "tables/indexes.hpp"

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
  int state = int(skillState);
  auto from = [&](EUNIT_STATE first, int count) { int place = state - int(first); return place >= 0 && place < count ? place : -1; };
  if (int skill = from(EUNIT_STATE::FRIENDSHIP_ACTIVE1, FriendshipSkills); skill >= 0)
    return friendShipActiveSkill[std::size_t(skill)] ? friendShipActiveSkill[std::size_t(skill)]->id : 0;
  if (int passive = from(EUNIT_STATE::FRIENDSHIP_PASSIVE1, 2); passive >= 0) return firendshipPassiveId[std::size_t(passive)];
  auto type = Defines::SkillType::None;
  for (auto& [ofState, skill] : SkillOfState) if (ofState == skillState) type = skill;
  if (from(EUNIT_STATE::BOSS_ATTACK1, 5) >= 0 || from(EUNIT_STATE::BOSS_SPECIAL_ATTACK1, 5) >= 0) type = Defines::SkillType(state);  // equal numbers
  if (type != Defines::SkillType::None)
    for (auto& row : listSkillList) if (row && row->skillType == type) return row->skillID;
  return 0;
}
UnitLogic::SkillChoice UnitLogic::GetUseAbleSkillType() const { NotBuiltYet(); }
Errors UnitLogic::SetReserveSkill(ESKILL_RESERVE_TYPE skill) { NotBuiltYet(); }
void UnitLogic::ChargeSkillCoolTime(ESKILL_RESERVE_TYPE skill) { NotBuiltYet(); }
void UnitLogic::ClearUseCount(EUNIT_STATE skillState) { NotBuiltYet(); }
bool UnitLogic::IsUseUltimateSkill() const { NotBuiltYet(); }
bool UnitLogic::IsUseMetamorphosisSkill() const { NotBuiltYet(); }
bool UnitLogic::IsUltimateSkillTargetInRange() const { NotBuiltYet(); }
bool UnitLogic::IsChangeState(EUNIT_STATE next) const { NotBuiltYet(); }
void UnitLogic::UseMetamorphosis() { NotBuiltYet(); }
void UnitLogic::SetChangeWeaponSkin(float seconds) { NotBuiltYet(); }
float UnitLogic::GetNormalAttackRange() const { NotBuiltYet(); }
std::optional<std::int64_t> UnitLogic::TryGetSkillArg(EUNIT_STATE skillState, std::int32_t skillID, std::int32_t effectArg, ESKILL_EFFECT_TYPE kind) const { NotBuiltYet(); }
bool UnitLogic::CheckInRangeTarget(const SkillUse& use) const { NotBuiltYet(); }
void UnitLogic::UseIgnitionWeaponStat() { NotBuiltYet(); }
