// Notices in the chat. They come from other players, so one that is not as it should be is shown as it
// stands.
#include <charconv>

#include "engine/utf16.hpp"
#include "state/guild/guild.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

namespace {

constexpr int Separator = 62203;

std::string Say(int id) { return Managers::String().GetString(id); }
std::string Joined(std::initializer_list<std::string> parts) {
  std::string message;
  for (auto& part : parts) message += (&part == parts.begin() ? "" : Say(Separator)) + part;
  return message;
}
// An empty part between two separators is kept, so that later parts hold their places: a, two
// separators and b give three parts.
std::vector<std::string> Split(std::string_view message) {  // at every character of the separator
  // The search runs in UTF-16 units, as single UTF-8 bytes of a separator could also occur inside
  // other characters.
  auto units = ToUtf16(message), separators = ToUtf16(Say(Separator));
  std::vector<std::string> parts;
  for (std::size_t from = 0;;) {
    auto end = units.find_first_of(separators, from);
    // For the last part end is npos, and substr cuts the overlong count to what is left.
    parts.push_back(FromUtf16(units.substr(from, end - from)));
    if (end == units.npos) return parts;
    from = end + 1;
  }
}
std::optional<std::string> Worded(std::string_view number) {
  int id = 0;
  auto [stop, error] = std::from_chars(number.data(), number.data() + number.size(), id);
  // The whole part must be a number: 55371 is looked up, while 55371x or an empty part gives none.
  if (error != std::errc() || stop != number.data() + number.size()) return {};
  return Say(id);
}

}  // namespace

// Builds four parts that GetUserNoticeMsgRiceve takes apart again: the number of a pattern, then
// its three values. As the pattern travels as a number, readers see the notice in their own
// language. Other types give an empty string.
std::string GameTexts::GetUserNoticeMsgToSend(Defines::UserNoticeType type, int tier, int dungeonLevel,
                                              int bossNameID) {
  auto& player = ZKUserInfo::my;
  auto name = player.accountInfo ? player.accountInfo->NickName.str() : "";
  switch (type) {
    case Defines::UserNoticeType::WorldRankerArenaWinnerJoin: {
      auto guild = player.guildData->guildInfo ? player.guildData->guildInfo->guildName.str() : "";
      return Joined({std::to_string(tier == 0 ? 29684 : 39261), "1", guild.empty() ? "-" : guild, name});
    }
    case Defines::UserNoticeType::OtherWorldBossAll:
    case Defines::UserNoticeType::OtherWorldBossGuild:
    case Defines::UserNoticeType::OtherWorldBossFriend:
      return Joined({"55371", name, std::to_string(dungeonLevel), std::to_string(bossNameID)});
    default: return "";
  }
}

std::string GameTexts::GetUserNoticeMsgRiceve(const ChatMessageAccountInfo& message) {
  using enum Defines::ChatType;
  auto type = message.chatType;
  bool winner = type == WorldRankerArenaWinnerJoin,
       boss = type == OtherWorldBossAll || type == OtherWorldBossGuild || type == OtherWorldBossFriend;
  if (!winner && !boss) return message.message;
  auto parts = Split(message.message);
  auto pattern = parts.size() >= 4 ? Worded(parts[0]) : std::nullopt;
  // For a boss the fourth part is a text number too and is looked up; for an arena winner it is
  // the player's name and stays as sent.
  auto last = !pattern ? std::nullopt : boss ? Worded(parts[3]) : std::optional(parts[3]);
  return last ? Format(*pattern, parts[1], parts[2], *last) : message.message.str();
}
