/*
 * Answers questions about the player by matching table rows with his records, and changes nothing
 * itself.
 */
#include "state/conditions.hpp"

#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/dungeons/tower.hpp"
#include "state/shop/memberships.hpp"
#include "state/story/story.hpp"
#include "state/user_info.hpp"

namespace ZKUserInfo {

bool CheckAdPassMembership() {
  auto row = Tables().MonthlyMembershipPk.Find(
      [](auto& row) { return row.userEffect == Defines::MonthlyMembershipEffect::NoAD; });
  return row && GetRunningMembership(row->membershipType);
}

static bool Open(const CombackUserData& data) { return !Extension::IsTimeOver(data.closeTime); }
// Of several records with the same eventSubID an open one wins. A closed one comes back only when
// none is open, so a result doesn't mean that the event still runs.
Ref<CombackUserData> GetComeBackUserData(int eventSubID) {
  auto open = Find(my.listComebackUserData, &CombackUserData::eventSubID, eventSubID, Open);
  return open ? open : Find(my.listComebackUserData, &CombackUserData::eventSubID, eventSubID);
}
Ref<CombackUserData> GetFirstComeBackUserData() { return Find(my.listComebackUserData, Open); }

// Floors open one at a time: with completeFloorID 4, floor 5 passes once its story is cleared and
// floor 6 does not. A floor without a row stays shut.
bool CheckRicePotFloorOpenCondition(int floor) {
  auto row = Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor, floor);
  return row && IsClearDungeon(row->openStoryValue) && RicePotRecord()->completeFloorID + 1 >= floor;
}
// Needs this very floor completed, one more than the normal tower asks.
bool CheckRicePotHardOpenCondition(int floor) { return RicePotRecord()->completeFloorID >= floor; }
Ref<RicePotHardImmediatelyData> GetRicepotHardImmediatelyData(int areaGroup) {
  return Find(my.ricepotImmediatelyDataList, [=](auto& data) { return std::int64_t(data.areaGroup) == areaGroup; });
}

}  // namespace ZKUserInfo
