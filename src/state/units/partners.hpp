#pragma once
// The partners of the protagonists, with whom they become friends: their stories and albums, and what waits for the
// player there.
#include "client.hpp"

namespace DataManager {

// Seasonal variants of a protagonist carry its id with a minus.
bool CheckFriendShipUnit(std::int32_t zubUnitID, std::int32_t partnerID, bool includeSeasonal);
bool CheckFriendShipUnit(std::int32_t partnerID);  // of any protagonist
bool GainsFriendship(std::int32_t unitID);         // such a partner, and no protagonist itself
bool CheckUnitMaster(std::int32_t unitID);

inline auto GetFriendShipAlbumInfoByUnitID(std::int32_t partnerID) {
  return Tables().FriendshipAlbum.All(&FriendshipAlbumScript::friendshipUnit, partnerID);
}
List<Ref<FriendShipStoryInfoScript>> GetFriendShipStoryInfoList(std::int32_t unitID);  // by stage

}  // namespace DataManager

namespace ZKUserInfo {

// Units that can be friends, owned or not.
enum class FriendOrder { Rarity, RarityReversed, HighestLevel, LowestLevel };
std::vector<Ref<UnitData>> GetFriends(FriendOrder order);

// A unit is new until it was looked at among the friends.
void MarkNewFriend(int unitID);
bool IsNewFriend(int unitID);
void SeeFriend(int unitID);
bool HasFriendshipStory(int unitID);  // one that can be told now
bool HasConstellationReward();
bool FriendshipWaits();  // for any of these

// Friendship stories
bool IsFriendShipUnitOwnZub(int friendUnitID);        // the player owns the protagonists of its story
bool CheckFriendShipSubStoryOpen(const FriendShipStoryInfoScript& story);
bool CheckFriendShipStoryAlarm(int unitID);

// The points of all partners of a protagonist, and the rewards claimed for them
std::int64_t GetFriendShipTotalPoint(int zubUnitID);
Ref<FriendshipTotalPointReward> GetFriendShipInfo(int zubUnitID);
void SetFriendshipTotalPointReward(const Ref<FriendshipTotalPointReward>& reward);

}  // namespace ZKUserInfo
