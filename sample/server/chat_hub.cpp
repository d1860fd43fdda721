/*
 * Takes chat messages from connected clients and passes them on to those who may hear them.
 * Received decodes a packet and checks that it speaks for the caller's own account; Say then
 * builds one message with the sender's name, profile and guild and sends it to the callers. The
 * keys made by KeyOf tie a connection to an account, and OwnerOf finds the account again. They
 * live in memory only, as long as the hub.
 */
#include "chat_hub.hpp"

#include "engine/base64.hpp"
#include "model/codec.hpp"

namespace sample {
namespace {

// Text that isn't Base64 gives null, which the checks in Received take as nobody speaking.
template <class Packet>
Ref<Packet> Read(const std::string& text) {
  auto bytes = FromBase64(text);
  return bytes ? Decode<Packet>(*bytes) : Ref<Packet>();
}

// 0 stands for no guild, and must never count as a guild that two players share.
std::int64_t GuildOf(const Player& player) { return player.guild ? player.guild->guildInfo->guildUID : 0; }

// Any notice not named here goes out as a plain System message.
Defines::ChatType TypeOf(Defines::UserNoticeType notice) {
  using Defines::ChatType;
  switch (notice) {
    case Defines::UserNoticeType::WorldRankerArenaWinnerJoin: return ChatType::WorldRankerArenaWinnerJoin;
    case Defines::UserNoticeType::OtherWorldBossAll: return ChatType::OtherWorldBossAll;
    case Defines::UserNoticeType::OtherWorldBossGuild: return ChatType::OtherWorldBossGuild;
    case Defines::UserNoticeType::OtherWorldBossFriend: return ChatType::OtherWorldBossFriend;
    case Defines::UserNoticeType::GuildOtherWorldBossAll: return ChatType::GuildOtherWorldBossAll;
    default: return ChatType::System;
  }
}

constexpr std::size_t LongestText = 1000;        // in bytes; the client lets nobody write so much

// News come as numbers of texts and the names of who has them, which each client puts into words. Anything else
// would be shown as if the game itself had said it.
bool IsNews(std::string_view text, const Player& from) {
  std::string name = from.data->accountInfo->NickName, guild = from.guild ? from.guild->guildInfo->guildName : "-";
  // Every part between bars has to be digits, the sender's name or his guild's: "12|Ann|-" passes
  // for Ann without a guild, "12|hello" doesn't. An empty part passes, too, and the last part ends
  // the loop.
  while (true) {
    auto part = text.substr(0, text.find('|'));
    if (part != name && part != guild && part.find_first_not_of("0123456789") != part.npos) return false;
    if (part.size() == text.size()) return true;
    text.remove_prefix(part.size() + 1);
  }
}

}  // namespace

// The first call makes the key, later ones return the same.
const std::string& ChatHub::KeyOf(std::int64_t accountID) {
  auto& key = keys_[accountID];
  if (key.empty()) key = Random::NewGuid();
  return key;
}
std::int64_t ChatHub::OwnerOf(const std::string& key) const {
  auto found = std::ranges::find(keys_, key, &std::pair<const std::int64_t, std::string>::second);
  return found == keys_.end() ? 0 : found->first;
}

void ChatHub::Received(Caller& caller, const std::string& message, const std::string& text) {
  // Gives the player only if the packet could be read, names the account this connection belongs
  // to, and fits a known userUID. Otherwise null, and the message is dropped.
  auto known = [&](const auto& packet) {
    bool own = packet && packet->accountID == caller.account;
    return own ? players_.Find(packet->userUID, packet->accountID) : nullptr;
  };
  auto say = [&](const auto& packet, Defines::ChatType type) {
    if (auto* player = known(packet); player && packet->message.size() <= LongestText)
      Say(type, packet->message, player);
  };
  if (message == "RegistChatServerReq") {
    // Only registering is answered, whether it worked or not; chat that is refused vanishes
    // without a word.
    caller.Send(
        "RegistChatServerAck",
        known(Read<PRegistChatServerReq>(text)) ? Errors::S_OK : Errors::E_RegistChatServerReq_SelectAccountInfo,
        nullptr);
  } else if (message == "ChannelChatReq") {
    say(Read<PChannelChatReq>(text), Defines::ChatType::Normal);
  } else if (message == "GuildChatReq") {
    say(Read<PGuildChatReq>(text), Defines::ChatType::Guild);
  } else if (message == "UserNoticeReq") {
    auto packet = Read<PUserNoticeReq>(text);
    if (auto* player = known(packet); player && IsNews(packet->message, *player))
      say(packet, TypeOf(packet->noticeType));
  }
}

void ChatHub::Say(Defines::ChatType type, const std::string& text, const Player* who) {
  auto said = New<ChatMessageAccountInfo>();
  said->chatType = type;
  said->message = text;
  said->chatTime = Clock::Utc();
  said->channelGroup = 1;
  said->contentsGroup = -1;
  if (who) {
    auto& account = *who->data->accountInfo;
    said->sendAccountID = who->Id();
    said->NickName = account.NickName;
    said->profileUnit = account.profileUnit;
    said->profileBorder = account.profileBorder;
    said->guildUID = GuildOf(*who);
  }
  // Guild talk reaches only callers whose player is in the sender's guild. With a guildUID of 0
  // nobody hears it, not even the sender.
  auto hears = [&](const Caller& caller) {
    auto* listener = type == Defines::ChatType::Guild ? players_.Find(caller.account) : nullptr;
    return type != Defines::ChatType::Guild || (said->guildUID && listener && GuildOf(*listener) == said->guildUID);
  };
  auto tell = [&](const char* message, auto packet) {
    packet.chatMessageAccountInfo = said;
    for (auto& caller : Callers()) if (hears(*caller)) caller->Send(message, Errors::S_OK, &packet);
  };
  // Guild and normal talk have packets of their own; for the other types it depends on whether a
  // player or the server speaks.
  if (type == Defines::ChatType::Guild) tell("GuildChatNot", PGuildChatNot());
  else if (type == Defines::ChatType::Normal) tell("ChannelChatNot", PChannelChatNot());
  else if (who) tell("UserNoticeNotice", PUserNoticeNotice());
  else tell("NoticeMessage", PNoticeMessage());
}

}  // namespace sample
