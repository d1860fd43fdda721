#pragma once
// What the server switches on and off for a time. Its events are in force until they end, even before
// they begin; a lock ends by itself.
#include "client.hpp"

namespace ZKUserInfo {

void SetServerEvent(List<Ref<TimeEvent>> events);

// All events of one kind that are in force
List<Ref<TimeEvent>> GetClientLockEvent(Defines::ServerEventType kind);
// The first of a kind with that value, or none.
Ref<TimeEvent> GetServerTimeEvent(int eventSubID, int eventSubID2);

bool CheckClientCustomTimeEvent(Define::ClientCustomTimeEventType type);
bool IsGuildDungeonEvent();  // the guild dungeon is open
bool IsOtherBossEvent();     // the other world's boss is open
bool GetClientLockSystemEvent(Defines::SystemEvent event);

// Switches of single contents
bool CheckServerOnOffEvent(Defines::ServerEventType content);  // it is on
// How its button shows that; None without a lock.
Define::ClientLockEventSubID GetClientLockEventSubID(Defines::ServerEventType lock);

// What lists leave out
std::vector<std::int64_t> GetLockItemList();  // item types
List<Ref<ItemData>> WithoutLocked(const List<Ref<ItemData>>& items);
std::vector<int> GetUnitLockList();
std::vector<int> GetFriendShipNodeLockList();  // units that the player doesn't own
std::vector<int> GetFriendShipSkillLockList();
std::vector<std::int64_t> GetIgnitionLockList();            // item types
std::vector<std::int64_t> GetIgnitionCollectionLockList();  // collection counts
std::vector<int> GetFriendShipBuffLockList();               // units
int GetGuildDungeonLevelLock();                             // the first level that is closed, or -1
bool IsUnitFriendShipBuffLock(int unitID);
std::vector<int> GetCitizenLockList();
bool IsCitizenLock(int citizenID);
std::vector<int> GetCitizenCollectionLockList();
bool IsCitizenCollectionLock(int collectionID);

}  // namespace ZKUserInfo
