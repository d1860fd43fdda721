/*
 * Sorts incoming chat messages into the player's lists and holds each list to a length set in the
 * tables. AddChat asks ListFor where a message belongs; that choice rests on the chat type and,
 * for some types, on whether the sender or the group concerns the player. Messages that belong
 * nowhere are dropped before anything else happens. A boss message from somebody else also makes
 * the client fetch the bosses of other players.
 */
#include "state/social/chat.hpp"

#include "core/game_connection.hpp"
#include "model/lists.hpp"
#include "model/rules/one_of.hpp"
#include "state/guild/guild.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Messages = List<Ref<CustomChatMessageAccountInfo>>;

namespace ZKUserInfo {

bool IsRealFriend(std::int64_t accountID) {
  return Has(my.friendList, &FriendAccountData::FriendID, accountID, &FriendAccountData::FriendState,
             FriendStateType::Friend);
}
Ref<ServerGroupInfo> GetServerGroupInfo(ServerGroup group) {
  return Find(my.serverGroupInfo, &ServerGroupInfo::group, group);
}

static bool FromMe(const ChatMessageAccountInfo& message) { return message.sendAccountID == GetAccountID(); }
bool OfMyGuild(const ChatMessageAccountInfo& message) {
  auto& member = my.guildData->myGuilmemberInfo;
  // The test for a nonzero guildUID matters: without it, a player with no guild would match
  // messages that carry 0.
  return member && member->guildUID && message.guildUID == member->guildUID;
}
static bool OfMyContentsGroup(const ChatMessageAccountInfo& message) {
  auto group = GetServerGroupInfo(ServerGroup::Contents2Group);
  return group && message.contentsGroup == group->index;
}

// Null for a message that is not kept.
static Messages* ListFor(const ChatMessageAccountInfo& m) {
  auto keep = [](Messages& list, bool concernsMe) { return concernsMe ? &list : nullptr; };
  switch (m.chatType) {
    case ChatType::Normal: return &my.worldCustomChatList;
    case ChatType::System: return &my.systenCustomChatList;
    case ChatType::Party: return &my.partyCustomChatList;
    // Shares the world list, but only winners from the player's own contents group get in.
    case ChatType::WorldRankerArenaWinnerJoin: return keep(my.worldCustomChatList, OfMyContentsGroup(m));
    case ChatType::Guild: return keep(my.guildCustomChatList, OfMyGuild(m));
    case ChatType::OtherWorldBossAll:
      return keep(my.systenCustomChatList, FromMe(m) || IsRealFriend(m.sendAccountID) || OfMyGuild(m));
    case ChatType::OtherWorldBossGuild: return keep(my.systenCustomChatList, FromMe(m) || OfMyGuild(m));
    case ChatType::OtherWorldBossFriend:
      return keep(my.systenCustomChatList, FromMe(m) || IsRealFriend(m.sendAccountID));
    default: return nullptr;
  }
}

void AddChat(const ChatMessageAccountInfo& message) {
  auto* list = ListFor(message);
  if (!list) return;
  auto limit = DataManager::GetConstValue(ConstDefType::MaxChatRemainCount);
  // Makes room before adding: with a limit of 50 and 50 messages held, the oldest goes and the new
  // one makes 50 again. The test for an empty list protects the erase when the limit is 0.
  if (!list->empty() && std::int64_t(list->size()) >= limit) list->Make().erase(list->Make().begin());
  auto kept = New<CustomChatMessageAccountInfo>();
  // Copies only the base part into a new record, so the fields that the custom type adds keep
  // their initial values.
  static_cast<ChatMessageAccountInfo&>(*kept) = message;
  list->push_back(kept);

  using enum ChatType;
  if (!FromMe(message) && IsOneOf(message.chatType, OtherWorldBossAll, OtherWorldBossGuild, OtherWorldBossFriend))
    Managers::Server().Send(GetOtherWorldBossUserDataReq());  // somebody opened a boss
}

bool IsAlreadyBlockChatAccount(std::int64_t accountID) { return my.chatBlockAccountIDs.contains(accountID); }
void RemoveBlockList(std::int64_t accountID) { my.chatBlockAccountIDs.erase(accountID); }

}  // namespace ZKUserInfo
