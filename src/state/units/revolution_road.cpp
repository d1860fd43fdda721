/*
 * Keeps the player's records of the revolution roads and answers how far a road or a unit has
 * come. Setters replace a record by its key, and the queries search those lists and compare them
 * with the mission tables. A member's state hangs on two things read together: the step reached,
 * and whether that step's dungeonClear says StepClear. The functions in DataManagerExtension build
 * on this and bring in the mission manager and the unit's own revolution and awake values.
 */
#include "state/units/revolution_road.hpp"

#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/rules/progress.hpp"
#include "state/pref_flag.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using ZKUserInfo::my;
using DataManagerExtension::GetMemeberRevolutionFinalStep;

MemberRevolutionRoadClientData& Roads() { return *ZKUserInfo::my.memberRevolutionRoadData; }

void UserRevolutionRoadClientData::SetRevolutionRoadClientData(const Ref<RevolutionRoadData>& road) {
  Replace(RevolutionRoadClientDatas, road, &RevolutionRoadData::revolutionRoadType);
}
RevolutionRoadClearType UserRevolutionRoadClientData::CheckClearRevolutionMission(int revolutionRoadType,
                                                                                  int clearIndex) const {
  auto road = Find(RevolutionRoadClientDatas, &RevolutionRoadData::revolutionRoadType, revolutionRoadType);
  // A road without a record counts as not cleared, so callers need no check of their own.
  return road ? ExtendedHelper::GetRevolutionRoadClearType(*road, clearIndex) : RevolutionRoadClearType::Not;
}
bool UserRevolutionRoadClientData::CheckAllClearRevolution(int revolutionRoadType, int revolutionRoadPage) const {
  auto missions = Tables().RevolutionRoadMissionInfo.All([&](auto& row) {
    return row.revolutionRoadType == revolutionRoadType && row.revolutionRoadPage == revolutionRoadPage;
  });
  // A page without missions in the table isn't cleared; the emptiness test is needed because a
  // search for an uncleared mission would find none there.
  return !missions.empty() && !Has(missions, [&](auto& mission) {
    return CheckClearRevolutionMission(revolutionRoadType, mission.clearIndex) != RevolutionRoadClearType::Clear;
  });
}

// Members ---------------------------------------------------------------------------------------

using SlotData = MemberRevolutionRoadSlotData;
using UnitStep = MemberRevolutionRoadUnitData;

void MemberRevolutionRoadClientData::SetMemberRevolutionRoadSlotData(const Ref<SlotData>& slot) {
  Replace(MemberRevolutionRoadSlotDatas, slot, &SlotData::revolutionRoadSlot);
}
void MemberRevolutionRoadClientData::SetMemberRevolutionRoadUnitData(const Ref<UnitStep>& unit) {
  // Unit and step form the key together, so a record for step 3 leaves that of step 2 in the list.
  // GetUnitData(unitID) relies on this history.
  Replace(MemberRevolutionRoadUnitDatas, unit, &UnitStep::unitID, &UnitStep::revolutionRoadStep);
}
Ref<SlotData> MemberRevolutionRoadClientData::GetSlotData(int slot) const {
  return Find(MemberRevolutionRoadSlotDatas, &SlotData::revolutionRoadSlot, slot);
}
Ref<UnitStep> MemberRevolutionRoadClientData::GetUnitData(int unitID, int step) const {
  return Find(MemberRevolutionRoadUnitDatas, &UnitStep::unitID, unitID, &UnitStep::revolutionRoadStep, step);
}
Ref<UnitStep> MemberRevolutionRoadClientData::GetUnitData(int unitID) const {
  int reached = 0;
  for (auto& step : FindAll(MemberRevolutionRoadUnitDatas, &UnitStep::unitID, unitID))
    reached = std::max(reached, step->revolutionRoadStep);
  // The cap keeps the result within the table: records up to step 4 on a road that ends at step 3
  // give the record of step 3. The exact lookup may still find nothing, so callers must expect
  // null.
  return GetUnitData(unitID, std::min(reached, GetMemeberRevolutionFinalStep(unitID)));
}
bool MemberRevolutionRoadClientData::CheckSelectedUnit(int unitID) const {
  return Has(MemberRevolutionRoadSlotDatas, &SlotData::unitID, unitID);
}
bool MemberRevolutionRoadClientData::CheckNoneSelectedUnit() const {
  // A slot may have a record and still be empty, so its unitID is tested and not the length of the
  // list.
  return !Has(MemberRevolutionRoadSlotDatas, [](auto& slot) { return slot.unitID > 0; });
}
bool MemberRevolutionRoadClientData::CheckCompleteUnit(int unitID) const {
  auto step = GetUnitData(unitID);
  return step && step->revolutionRoadStep == GetMemeberRevolutionFinalStep(unitID) &&
         step->dungeonClear == MemberRevolutionClearState::StepClear;
}

static PrefFlag Seen(int unitID) { return ZKUserInfo::MEMBER_REVOLUTION_UNIT_KEY + ("_" + std::to_string(unitID)); }
// The stored flag says that the unit was seen, so the alarm is its opposite.
bool MemberRevolutionRoadClientData::IsMemberRevolutionUnitAlarm(int unitID) { return !Seen(unitID); }
void MemberRevolutionRoadClientData::SetMemberRevolutionUnitAlarm(int unitID) { Seen(unitID) = true; }

namespace DataManagerExtension {

std::int32_t GetMemeberRevolutionFinalStep(std::int32_t unitID) {
  std::int32_t last = 0;
  for (auto& row : Tables().MemberRevolutionMissioInfo.All(&MemberRevolutionMissioInfoScript::unitID, unitID))
    last = std::max(last, row->revolutionRoadStep);
  return last;
}
// Asks more than CheckCompleteUnit: besides the last step being clear, the missions of the whole
// road must be cleared. A unit without a road has a last step of 0 and is refused at once.
bool CheckRevolutionComplete(std::int32_t unitID) {
  auto road = my.memberRevolutionRoadData->GetUnitData(unitID);
  auto last = GetMemeberRevolutionFinalStep(unitID);
  if (!road || !last || road->revolutionRoadStep < last || road->dungeonClear != MemberRevolutionClearState::StepClear)
    return false;
  auto missions = Tables().MemberRevolutionMissioInfo.All(&MemberRevolutionMissioInfoScript::unitID, unitID);
  return std::ranges::all_of(
      missions, [](auto& row) { return !row->missionID || Managers::Mission().IsClearMission(row->missionID); });
}
// The order of tests matters: a unit whose table row has no region is Ancient even if its
// revolution is 1 or more. Otherwise revolution 0 with awake 6 gives Able, and with awake 5 None.
Define::RevolutionState GetUnitRevolutionState(const Ref<UnitData>& unit) {
  auto row = unit ? DataManager::GetUnitInfo(unit->UnitID) : nullptr;
  if (!row) return Define::RevolutionState::None;
  if (row->regionType == UnitRegionType::None) return Define::RevolutionState::Ancient;
  if (unit->revolution >= 1) return Define::RevolutionState::Complete;
  return unit->awake > 5 ? Define::RevolutionState::Able : Define::RevolutionState::None;
}

}  // namespace DataManagerExtension
