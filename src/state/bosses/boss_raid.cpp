/*
 * Answers questions about a co-operative raid from two sources: the room lists held in
 * BossRaidInfo and the raid tables. The lookups of members all start from CurrentRoomInfo, which
 * also decides whether IsBossRaidParty reports an error, so setting or clearing that one field
 * changes them together. Automatic entry reads RoomInfoList instead, and the automatic party is
 * built from the player's own units. The table functions keep no state and select rows by raid, by
 * raid and difficulty, or by reward group.
 */
#include "state/bosses/boss_raid.hpp"

#include "model/lists.hpp"
#include "model/rules/parties.hpp"
#include "state/units/unit_power.hpp"
#include "state/user_info.hpp"

using User = MultiRaidUserClientData;
using Defines::MultiRaidDungeonType;

// Passes the field and the wanted value on to Find, and yields null when there is no room, so the
// three getters below can be called outside a room. Their callers must check the result.
template <class... Key>
static Ref<User> Member(const Ref<MultiRaidRoomClientData>& room, const Key&... key) {
  return room ? Find(room->users, key...) : nullptr;
}
Ref<User> BossRaidInfo::GetMyInfo() const {
  return Member(CurrentRoomInfo, &User::accountID, ZKUserInfo::GetAccountID());
}
Ref<User> BossRaidInfo::GetMasterInfo() const {
  return Member(CurrentRoomInfo, &User::roomUserType, Defines::MultiRoomUserType::Master);
}
Ref<User> BossRaidInfo::GetPlayerInfoByIndex(int index) const {
  return Member(CurrentRoomInfo, &User::partyIndex, index);
}

// On either error roomUid stays -1. An empty list and a list without a suitable room give
// different errors.
Errors BossRaidInfo::RoomAutoEntrance(int level, std::int64_t& roomUid) const {
  roomUid = -1;
  if (RoomInfoList.empty()) return Errors::E_Client_Error_MultiRaidEmptyRoomList;
  std::size_t most = 0;
  // Because most starts at 0 and the comparison is strict, a room without users is never picked,
  // and among equally full rooms the first one wins. With 2, 3 and 3 users the second room is
  // taken.
  for (auto& room : FindAll(RoomInfoList, &MultiRaidRoomClientData::contentsLevel, level))
    if (room->users.size() > most) {
      most = room->users.size();
      roomUid = room->roomUID;
    }
  return most ? Errors::S_OK : Errors::E_Client_Error_MultiRaidNotConditionRoom;
}

Ref<Party> BossRaidInfo::PartyAutoSetting(int slotCount) {
  auto party = New<Party>();
  party->AccountID = ZKUserInfo::GetAccountID();
  party->PartyID = Defines::PartyType::MultiRaid;
  int slot = 0;
  // Negating the battle point puts the strongest first: 900 and 700 sort as -900 and -700. The
  // slots fill from 0, and with fewer units than slotCount the remaining slots are not touched.
  for (auto& unit : SortedByKey(ZKUserInfo::my.Units,
                                [](auto& unit) { return -DataManagerExtension::GetBattlePoint(unit); }))
    if (slot < slotCount) ExtendedHelper::ChangeParty(*party, slot++, unit->UnitID);
  return party;
}

namespace DataManager {

template <class Row>
static List<Ref<Row>> OfRaid(const Table<Row>& table, MultiRaidDungeonType raid, std::int32_t difficulty) {
  return table.All([&](auto& row) { return row.raidType == raid && row.difficulty == difficulty; });
}
List<Ref<MultiBossInfoScript>> GetMultiBossRaidInfoList() {
  OrderedMap<MultiRaidDungeonType, Ref<MultiBossInfoScript>> firsts;
  // Indexing the map creates a null entry for a raid not met before, and the row fills it. Later
  // rows of that raid find the entry taken, so the first row in table order represents the raid.
  for (auto& row : Tables().MultiBossInfo)
    if (auto& first = firsts[row->raidType]; !first) first = row;
  auto raids = List<Ref<MultiBossInfoScript>>::Empty();
  for (auto& [raid, row] : firsts) raids.push_back(row);
  return raids;
}
Ref<MultiBossInfoScript> GetMultiBossRaidInfo(MultiRaidDungeonType raid, std::int32_t difficulty) {
  return Tables().MultiBossInfo.Find([&](auto& row) { return row.raidType == raid && row.difficulty == difficulty; });
}
// Matches the raid alone, so the caller has no say in the difficulty of the row it gets.
Ref<MultiBossInfoScript> GetMultiBossRaidInfoByIndex(std::int32_t raid) {
  return Tables().MultiBossInfo.Find(&MultiBossInfoScript::raidType, raid);
}
List<Ref<MultiBossBaseRewardScript>> GetMultiBossRaidBaseReward(MultiRaidDungeonType raid, std::int32_t difficulty) {
  return OfRaid(Tables().MultiBossBaseReward, raid, difficulty);
}
List<Ref<MultiBossRandomGroupScript>> GetMultiBossRaidRandomGroup(MultiRaidDungeonType raid, std::int32_t difficulty) {
  return OfRaid(Tables().MultiBossRandomGroup, raid, difficulty);
}
List<Ref<MultiBossRandomRewardScript>> GetMultiBossRaidRandomReward(std::int32_t group) {
  return Tables().MultiBossRandomReward.All(&MultiBossRandomRewardScript::resultGroupUID, group);
}
OrderedMap<std::int32_t, std::int32_t> GetMultiBossRaidRoleInfo(MultiRaidDungeonType raid, std::int32_t difficulty) {
  OrderedMap<std::int32_t, std::int32_t> roles;
  // Keyed by role: if two rows share a role, the later descID replaces the earlier one.
  for (auto& row : OfRaid(Tables().MultiBossRoleList, raid, difficulty)) roles[row->role] = row->descID;
  return roles;
}

}  // namespace DataManager

namespace ZKUserInfo {

Errors IsBossRaidParty() {
  return my.bossRaidInfo->CurrentRoomInfo ? Errors::E_Client_Error_MultiRaidAlreadyJoinParty : Errors::S_OK;
}

}  // namespace ZKUserInfo
