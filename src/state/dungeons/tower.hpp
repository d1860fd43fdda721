#pragma once
// What a run through the tower costs, and what its screens ask of the player's record there.
#include "client.hpp"
#include "model/rules/item_numbers.hpp"

namespace ZKUserInfo {

inline constexpr auto RicePotTicket = Extension::ToID(Defines::ItemTicketType::RicePot);
inline constexpr auto RicePotAccelerator = Extension::ToID(Defines::ItemCoinType::RicePotAccelerator);

// The accelerator takes a coin of its own, and more tickets in hand than a run costs.
bool HasRicePotAccelerator();
bool CanAccelerateRicePot();

Ref<RicePotPlayData> RicePotRecord();      // an empty one for who was never there
bool IsNewRicePotFloor();                  // the last run is for a floor that isn't cleared yet

}  // namespace ZKUserInfo
