#pragma once
// What a run through the tower costs, and what its screens ask of the player's record there.
#include "client.hpp"
#include "model/rules/item_numbers.hpp"

namespace DataManager {

List<Ref<ItemData>> GetRicePotClearRewards(const RicepotFloorInfoScript& floor);  // once, the special one first
List<Ref<ItemData>> GetRicePotDrops(const RicepotFloorInfoScript& floor);         // that the lobby names

}  // namespace DataManager

namespace ZKUserInfo {

inline constexpr auto RicePotTicket = Extension::ToID(Defines::ItemTicketType::RicePot);
inline constexpr auto RicePotAccelerator = Extension::ToID(Defines::ItemCoinType::RicePotAccelerator);

// The accelerator takes a coin of its own, and more tickets in hand than a run costs.
bool HasAcceleratorTickets();
bool CanAccelerateRicePot();
std::int64_t GetRicePotSweeps();           // left of this day's membership

Ref<RicePotPlayData> RicePotRecord();      // an empty one for who was never there
bool IsNewRicePotFloor();                  // the last run is for a floor that isn't cleared yet
// Begins the next run on this floor: one, also when the answer is lost.
Task<Errors> ContinueRicePot(int floor);

}  // namespace ZKUserInfo
