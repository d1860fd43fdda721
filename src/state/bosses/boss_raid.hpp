#pragma once
// The rooms of the boss raid that several players fight together.
#include "client.hpp"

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
