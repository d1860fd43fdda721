#pragma once
// The revolution roads: one of each unit type, and one of the members.
#include "client.hpp"

struct UserRevolutionRoadClientData : engine::Shared {
  List<Ref<RevolutionRoadData>> RevolutionRoadClientDatas;
};

struct MemberRevolutionRoadClientData : engine::Shared {
  List<Ref<MemberRevolutionRoadSlotData>> MemberRevolutionRoadSlotDatas;
  List<Ref<MemberRevolutionRoadUnitData>> MemberRevolutionRoadUnitDatas;  // one for each unit and step
};
