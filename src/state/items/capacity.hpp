#pragma once
// How much room the player's things take. Reaching a limit exactly is allowed.
#include "client.hpp"

namespace ZKUserInfo {

std::int64_t CurEquipItemCount();  // equipment but for ignition weapons
std::int64_t GetMaxInventory();
std::int64_t CurJewelItemCount();
std::int64_t GetMaxJewelInventory();
std::int64_t CurAgitRelicItemCount();
std::int64_t GetMaxAgitRelicInventory();
inline bool CheckInventoryIsFull(std::int64_t added) { return CurEquipItemCount() + added > GetMaxInventory(); }
inline bool CheckJewelInventoryIsFull(std::int64_t added) {
  return CurJewelItemCount() + added > GetMaxJewelInventory();
}
// Room for what a fight may bring; the player is told which bag lacks it.
bool HasRoomForEquipment();
bool HasRoomForEquipmentAndJewels();

}  // namespace ZKUserInfo
