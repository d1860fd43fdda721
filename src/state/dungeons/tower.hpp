#pragma once
// What a run through the tower costs, and what its screens ask of the player's record there.
#include "client.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/chosen.hpp"
#include "state/tables/indexes.hpp"

// A visit to the tower, from the lobby through all the floors that follow
struct TowerRun {
  bool accelerated = false;  // as long as there are coins and tickets for it
  bool locked = false;       // the power-saving screen showed when it began, and comes back
  // What it has brought
  float seconds = 0;
  int monsterKills = 0, guardianKills = 0;
  std::map<std::pair<std::int64_t, Defines::ItemBindType>, Ref<ItemData>> loot;
  std::map<std::int64_t, Ref<ItemData>> decomposed;  // by item type

  bool AddLoot(const ItemData& item);  // whether it is the first of its kind
  void AddDecomposed(const ItemData& item);
};

namespace DataManager {

List<Ref<ItemData>> GetRicePotClearRewards(const RicepotFloorInfoScript& floor);  // once, the special one first
List<Ref<ItemData>> GetRicePotDrops(const RicepotFloorInfoScript& floor);         // that the lobby names
Ref<RicePotMonsterInfo> TryGetRicepotMonsterInfo(std::int32_t floor);

inline bool RicepotExistFloor(std::int32_t floor) {
  return bool(Tables().RicepotFloorInfo.Find(&RicepotFloorInfoScript::floor, floor));
}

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
// Begins a run on a won floor, which is paid once: with its guardian, also when the answer is lost.
void StartRicePot(int floor, bool accelerated);
// Begins the next run on this floor: one, also when the answer is lost.
Task<Errors> ContinueRicePot(int floor);

bool CheckRicePotFloorOpenCondition(int floor);  // the story and the floor before it are cleared

}  // namespace ZKUserInfo
