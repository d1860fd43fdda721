/*
 * Answers questions about one list of timed events, which SetServerEvent replaces as a whole. In
 * each event eventSubID holds the kind and eventSubID2 a value that depends on it: 0 for a plain
 * switch, otherwise for instance the id of what is locked. Each lookup applies InForce anew, so
 * events that have ended drop out of the answers though they stay in the list.
 */
#include "state/server_events.hpp"

#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using Defines::ServerEventType;

namespace ZKUserInfo {

static bool InForce(const TimeEvent& event) { return !Extension::IsTimeOver(event.endTime); }

void SetServerEvent(List<Ref<TimeEvent>> events) { my.serverEvents = std::move(events); }

List<Ref<TimeEvent>> GetClientLockEvent(ServerEventType kind) {
  return FindAll(my.serverEvents, &TimeEvent::eventSubID, int(kind), InForce);
}
Ref<TimeEvent> GetServerTimeEvent(int eventSubID, int eventSubID2) {
  return Find(my.serverEvents, &TimeEvent::eventSubID, eventSubID, &TimeEvent::eventSubID2, eventSubID2, InForce);
}

bool CheckClientCustomTimeEvent(Define::ClientCustomTimeEventType type) {
  return bool(GetServerTimeEvent(int(ServerEventType::ClientCustom), int(type)));
}
// True when no such event is found, since the event is what closes the dungeon; see
// CheckServerOnOffEvent.
bool IsGuildDungeonEvent() { return CheckServerOnOffEvent(ServerEventType::GuildDungeon); }
bool IsOtherBossEvent() { return CheckServerOnOffEvent(ServerEventType::OtherBoss); }
bool GetClientLockSystemEvent(Defines::SystemEvent event) {
  return bool(GetServerTimeEvent(int(ServerEventType::SystemEventLock), int(event)));
}

// Turned round: an event in force with value 0 switches the content off, and without one it is on.
// An event of the same kind with another value, say 5, changes nothing here.
bool CheckServerOnOffEvent(ServerEventType content) { return !GetServerTimeEvent(int(content), 0); }
// Takes the first event of the kind whatever its value, where CheckServerOnOffEvent wants exactly
// 0.
Define::ClientLockEventSubID GetClientLockEventSubID(ServerEventType lock) {
  auto event = Find(my.serverEvents, &TimeEvent::eventSubID, int(lock), InForce);
  return event ? Define::ClientLockEventSubID(event->eventSubID2) : Define::ClientLockEventSubID::None;
}

// Collects the values of one kind as the type the caller compares them with, 64-bit for item
// types. Duplicates stay in.
template <class T>
static std::vector<T> Locked(ServerEventType kind) {
  std::vector<T> values;
  for (auto& event : GetClientLockEvent(kind)) values.push_back(event->eventSubID2);
  return values;
}
std::vector<std::int64_t> GetLockItemList() { return Locked<std::int64_t>(ServerEventType::ItemTypeLock); }
List<Ref<ItemData>> WithoutLocked(const List<Ref<ItemData>>& items) {
  // Fetched once before the filter, so the events aren't searched again for each item.
  auto locked = GetLockItemList();
  return FindAll(items, [&](auto& item) { return !std::ranges::count(locked, item.ItemType); });
}
std::vector<int> GetUnitLockList() { return Locked<int>(ServerEventType::UnitListLock); }
std::vector<int> GetFriendShipNodeLockList() {
  auto units = Locked<int>(ServerEventType::FriendShipNodeLock);
  // A unit the player already owns is taken out, so the lock doesn't hide it from him.
  std::erase_if(units, CheckOwnUnit);
  return units;
}
std::vector<int> GetFriendShipSkillLockList() { return Locked<int>(ServerEventType::FriendShipSkillLock); }
std::vector<std::int64_t> GetIgnitionLockList() { return Locked<std::int64_t>(ServerEventType::IgnitionListLock); }
std::vector<std::int64_t> GetIgnitionCollectionLockList() {
  return Locked<std::int64_t>(ServerEventType::IgnitionCollectionLock);
}
std::vector<int> GetFriendShipBuffLockList() { return Locked<int>(ServerEventType::FriendShipBuffLock); }
// Takes the first event as listed and doesn't look for the lowest level: 30 followed by 20 gives
// 30.
int GetGuildDungeonLevelLock() {
  auto levels = Locked<int>(ServerEventType::GuildDungeonLevelLock);
  return levels.empty() ? -1 : levels.front();
}
// Asks for the one unit directly instead of building the whole list.
bool IsUnitFriendShipBuffLock(int unitID) {
  return bool(GetServerTimeEvent(int(ServerEventType::FriendShipBuffLock), unitID));
}
std::vector<int> GetCitizenLockList() { return Locked<int>(ServerEventType::CitizenLock); }
bool IsCitizenLock(int citizenID) { return bool(GetServerTimeEvent(int(ServerEventType::CitizenLock), citizenID)); }
std::vector<int> GetCitizenCollectionLockList() { return Locked<int>(ServerEventType::CitizenCollectionLock); }
bool IsCitizenCollectionLock(int collectionID) {
  return bool(GetServerTimeEvent(int(ServerEventType::CitizenCollectionLock), collectionID));
}

}  // namespace ZKUserInfo
