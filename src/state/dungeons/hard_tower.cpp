/*
 * Looks up the hard tower's rows by dungeon and monster, tells which floors are open, and starts a
 * run through PayRun, which deals with a lost connection.
 */
#include "state/dungeons/hard_tower.hpp"

#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "state/dungeons/paid_run.hpp"
#include "state/dungeons/tower.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataManager {

// Goes by way of the dungeon's row to its group, and gives null without such a dungeon.
Ref<RicepotHardGroupScript> GetRicepotHardGroupInfoByDungeonID(std::int32_t dungeonID) {
  auto dungeon = GetRicepotHardDungeonInfoByDungeonID(dungeonID);
  return dungeon ? Tables().RicepotHardGroup.Find(&RicepotHardGroupScript::Group, dungeon->Group) : nullptr;
}
Ref<RicepotHardMonsterScript> GetRicepotHardDungeonMonsterInfo(std::int32_t dungeonID, std::int32_t monsterID,
                                                               std::int32_t monsterLevel) {
  return Tables().RicepotHardMonster.Find(&RicepotHardMonsterScript::DungeonID, dungeonID, [=](auto& row) {
    return row.bossMonsterID == monsterID && row.bossMosnterLevel == monsterLevel;
  });
}

}  // namespace DataManager

namespace ZKUserInfo {

bool CheckRicePotHardOpenCondition(int floor) { return RicePotRecord()->completeFloorID >= floor; }
Ref<RicePotHardImmediatelyData> GetRicepotHardImmediatelyData(int areaGroup) {
  return Find(my.ricepotImmediatelyDataList, [=](auto& data) { return std::int64_t(data.areaGroup) == areaGroup; });
}
Task<Errors> StartHardTower(int dungeonID) {
  // The ticket count lets PayRun see after a lost connection whether the run was paid for.
  return PayRun(RicePotHardDungeonStartReq(dungeonID), GetRicepotHardTicket, [=] {
    // Set before the event fires, so that its listeners find the dungeon. The other fields of a
    // run already chosen stay as they are.
    EnsureChosen<HardTowerRun>().dungeonId = dungeonID;
    Managers::Server().Events().OnRicePotHardDungeonStartAck.Fire();
  });
}

}  // namespace ZKUserInfo
