#pragma clang diagnostic ignored "-Wunused-private-field"  // until this is built
#include "battle/unit/unit.hpp"

Vec3 UnitLogic::NoticePosition() const { return Position() + Vec3{0, statSo->hpBarPosY, 0} + textPosition; }
void UnitLogic::Init(const UnitBaseData& data, std::int32_t formationSlot, DungeonPlayerInfo& side, UnitPlayType playType, std::int32_t lifeSeconds) { NotBuiltYet(); }
void UnitLogic::Entry(const std::vector<Ref<BuffInfo>>& listBattleBuff) { NotBuiltYet(); }
void UnitLogic::Alive() { NotBuiltYet(); }
void UnitLogic::UseStartUsableStat(EStatType type) { NotBuiltYet(); }
int UnitLogic::Team() const { NotBuiltYet(); }
bool UnitLogic::CheckSameTeam(const UnitLogic& other) const { NotBuiltYet(); }
UnitRegionType UnitLogic::GetUnitRegion() const { NotBuiltYet(); }
bool UnitLogic::IsDie() const {
  return hp <= 0 || (lifeTime != Unlimited && lifeTime <= 0) || state == EUNIT_STATE::DIE || state == EUNIT_STATE::DESTORY;
}
CcType UnitLogic::CurrentCc() const { NotBuiltYet(); }
float UnitLogic::GetHpRatio() const { NotBuiltYet(); }
float UnitLogic::GetHpLossRatio(float last) const { NotBuiltYet(); }
float UnitLogic::GetElementalShieldRatio() const { NotBuiltYet(); }
float UnitLogic::GetDotShieldRatio() const { NotBuiltYet(); }
float UnitLogic::GetHpShieldRatio() const { NotBuiltYet(); }
float UnitLogic::GetSpRatio() const { NotBuiltYet(); }
bool UnitLogic::CheckSpMax() const { NotBuiltYet(); }
float UnitLogic::RemainActiveSkillCooltime(int skill) const { NotBuiltYet(); }
float UnitLogic::RemainUltimateSkillCooltime() const { NotBuiltYet(); }
float UnitLogic::RemainUltimateSkillCooltimeRate() const { NotBuiltYet(); }
float UnitLogic::RemainFriendshipActiveSkillCoolTime(int skill) const { NotBuiltYet(); }
bool UnitLogic::IsLeft() const { return unitRenderer && unitRenderer->IsLeft(); }
float UnitLogic::NavMeshOffset() const { NotBuiltYet(); }
void UnitLogic::SetFlip(bool isLeft) { if (!ignoreFlip && unitRenderer) unitRenderer->SetFlip(isLeft); }
void UnitLogic::SetFlip(float directionX) { if (directionX != 0) SetFlip(directionX < 0); }
void UnitLogic::TakeBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState, EBUFF_CONDITION condition) { NotBuiltYet(); }
void UnitLogic::SetDirectBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState, EBUFF_CONDITION condition) { NotBuiltYet(); }
void UnitLogic::UsePassive(EPASSIVE_START_CONDITION action) { NotBuiltYet(); }
void UnitLogic::AddSp(int sp) { NotBuiltYet(); }
void UnitLogic::SetChangeStateDirect(EUNIT_STATE next) { NotBuiltYet(); }
