#pragma once
// The revolution roads: one of each unit type, and one of the members.
#include "client.hpp"

struct UserRevolutionRoadClientData : engine::Shared {
  List<Ref<RevolutionRoadData>> RevolutionRoadClientDatas;

  void SetRevolutionRoadClientData(const Ref<RevolutionRoadData>& road);
  Defines::RevolutionRoadClearType CheckClearRevolutionMission(int revolutionRoadType, int clearIndex) const;
  // Every mission of that page is cleared.
  bool CheckAllClearRevolution(int revolutionRoadType, int revolutionRoadPage) const;
};

struct MemberRevolutionRoadClientData : engine::Shared {
  List<Ref<MemberRevolutionRoadSlotData>> MemberRevolutionRoadSlotDatas;
  List<Ref<MemberRevolutionRoadUnitData>> MemberRevolutionRoadUnitDatas;  // one for each unit and step

  void SetMemberRevolutionRoadSlotData(const Ref<MemberRevolutionRoadSlotData>& slot);
  void SetMemberRevolutionRoadUnitData(const Ref<MemberRevolutionRoadUnitData>& unit);
  Ref<MemberRevolutionRoadSlotData> GetSlotData(int slot) const;    // none when the slot has no record
  Ref<MemberRevolutionRoadUnitData> GetUnitData(int unitID) const;  // the step that it has reached, or none
  Ref<MemberRevolutionRoadUnitData> GetUnitData(int unitID, int step) const;
  bool CheckSelectedUnit(int unitID) const;
  bool CheckNoneSelectedUnit() const;  // all slots are empty
  bool CheckCompleteUnit(int unitID) const;

  // A unit shows a red dot until the player has looked at it, whoever signs in on this device.
  static bool IsMemberRevolutionUnitAlarm(int unitID);
  static void SetMemberRevolutionUnitAlarm(int unitID);
};
MemberRevolutionRoadClientData& Roads();  // of the player's members

namespace DataManagerExtension {

std::int32_t GetMemeberRevolutionFinalStep(std::int32_t unitID);  // 0: the unit has no road
bool CheckRevolutionComplete(std::int32_t unitID);
Define::RevolutionState GetUnitRevolutionState(const Ref<UnitData>& unit);

}  // namespace DataManagerExtension
