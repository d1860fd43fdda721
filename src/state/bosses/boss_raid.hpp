#pragma once
// The boss raids that several players fight together: their rooms, and what the tables tell of them.
#include "client.hpp"
#include "tables/ordered_map.hpp"

struct BossRaidInfo : engine::Shared {
  enum class UI_STATE { CREATE, JOIN, UPDATE, CHANGE, DESTROY, ENABLE };  // of the raid's display

  List<Ref<MultiRaidRoomClientData>> RoomInfoList;
  Ref<MultiRaidRoomClientData> CurrentRoomInfo;
  Ref<MultiRaidResultData> ResultData;
  List<Ref<ItemData>> RewardItemList = List<Ref<ItemData>>::Empty();

  Ref<MultiRaidUserClientData> GetMyInfo() const;  // of the current room, like the next two
  Ref<MultiRaidUserClientData> GetMasterInfo() const;
  Ref<MultiRaidUserClientData> GetPlayerInfoByIndex(int index) const;
  static Ref<Party> PartyAutoSetting(int slotCount);                // the player's strongest units
  Errors RoomAutoEntrance(int level, std::int64_t& roomUid) const;  // the fullest room of that level

  Event<UI_STATE> OnBossRaidEvent;
  Event<int> OnBossRaidChangeParty;              // a slot
  Event<std::int64_t, int> OnUnitChangeRequest;  // who asks, for what
};

namespace DataManager {

List<Ref<MultiBossInfoScript>> GetMultiBossRaidInfoList();  // one row for each raid
Ref<MultiBossInfoScript> GetMultiBossRaidInfo(Defines::MultiRaidDungeonType raid, std::int32_t difficulty);
Ref<MultiBossInfoScript> GetMultiBossRaidInfoByIndex(std::int32_t raid);
List<Ref<MultiBossBaseRewardScript>> GetMultiBossRaidBaseReward(Defines::MultiRaidDungeonType raid,
                                                                std::int32_t difficulty);
List<Ref<MultiBossRandomGroupScript>> GetMultiBossRaidRandomGroup(Defines::MultiRaidDungeonType raid,
                                                                  std::int32_t difficulty);
List<Ref<MultiBossRandomRewardScript>> GetMultiBossRaidRandomReward(std::int32_t group);
// The roles that a raid asks for, with the strings that name them
OrderedMap<std::int32_t, std::int32_t> GetMultiBossRaidRoleInfo(Defines::MultiRaidDungeonType raid,
                                                              std::int32_t difficulty);

}  // namespace DataManager

namespace ZKUserInfo {

Errors IsBossRaidParty();  // an error while the player is in a raid room

}  // namespace ZKUserInfo
