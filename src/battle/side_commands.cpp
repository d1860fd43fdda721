// What the player orders from the battle screen. An order that can't be carried out is answered with
// a short message.
#include "battle/hud.hpp"
#include "battle/side.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "state/user_info.hpp"

namespace {

constexpr int NobodyInRange = 22206;
// The member pointers stand in the order of the slots they fill in SetMetamorphosisOff.
constexpr auto switchedOff = NUMBERED(MetamorphosisData, TFOff, 6);

void Refuse() { ShowPush(NobodyInRange, 1, PushState::NORMAL); }
// While a push popup is active nothing more is shown, so an order repeated at once gets one
// answer.
void RefuseOnce() { if (!Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupPush)) Refuse(); }
bool NotInRange(Errors answer) { return answer == Errors::E_Client_Error_SetReserveSkillNotTargetInRange; }

}  // namespace

void DungeonPlayerInfo::UseActiveSkill(UnitLogic& unit) {
  // Only the answer about range reaches the player; other errors of SetReserveSkill pass without a
  // message.
  if (NotInRange(unit.skills.SetReserveSkill(ESKILL_RESERVE_TYPE::ACTIVE_SKILL1))) Refuse();
}
void DungeonPlayerInfo::UseActiveSkill2(UnitLogic& unit) {
  if (NotInRange(unit.skills.SetReserveSkill(ESKILL_RESERVE_TYPE::ACTIVE_SKILL2))) Refuse();
}
void DungeonPlayerInfo::UseUltimateSkill(UnitLogic& unit) {
  // The ultimate is entered as a state right away instead of being reserved. If it can't be used
  // although a target is in range, the order is dropped in silence.
  if (unit.skills.IsUseUltimateSkill()) unit.SetState(EUNIT_STATE::ULTIMATE_SKILL);
  else if (!unit.skills.IsUltimateSkillTargetInRange()) RefuseOnce();
}
void DungeonPlayerInfo::UseMetamorphosisSkill(UnitLogic& unit) {
  if (unit.skills.IsUseMetamorphosisSkill()) unit.skills.UseMetamorphosis();
  else Refuse();
}
void DungeonPlayerInfo::UseFriendShipActiveSkill(UnitLogic& unit, ESKILL_RESERVE_TYPE skill) {
  // The order of the tests matters: while the metamorphosis skill is in use, SetReserveSkill isn't
  // called at all, so nothing is reserved.
  if (!unit.skills.CheckUsingMetamorphosisSkill() && NotInRange(unit.skills.SetReserveSkill(skill))) RefuseOnce();
}

void DungeonPlayerInfo::SetMetamorphosisOff(Defines::PartyType party) {
  auto stored = Find(ZKUserInfo::my.metamorphosisDataList, &MetamorphosisData::PartyID, party);
  // With no stored entry for the party each slot becomes false, so no switch survives from the
  // party before.
  for (std::size_t slot = 0; auto field : switchedOff)
    autoData.isOffMetamorphosisSkillChar[slot++] = stored && (*stored).*field;
}
void DungeonPlayerInfo::SetMetamorphosisOff(std::int32_t slot, bool off) {
  // A slot outside the array is ignored here, and CheckOffMetamorphosisSkill reads it as not
  // switched off.
  if (slot >= 0 && std::size_t(slot) < autoData.isOffMetamorphosisSkillChar.size())
    autoData.isOffMetamorphosisSkillChar[std::size_t(slot)] = off;
}
void DungeonPlayerInfo::SetPetSetBoost() { if (ingamePet) ingamePet->SetBoost(PetBoostEnd()); }
