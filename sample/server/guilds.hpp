#pragma once
// What a guild's features have in common: who is in it, and what its board tells.
#include "visit.hpp"

namespace sample {

using Member = Ref<GuildMemberAccountInfo>;
Member CardOf(const GameHub& hub, const Player& player);  // as the others of his guild see him

// The visitor's own membership, or a refusal
GuildLoginData& OwnGuild(Visit& my, Errors otherwise = Errors::E_GetMyGuildInfo_WithdrawalGuildMember);
GuildLoginData& OwnGuildAsManager(Visit& my, Errors otherwise);
GuildLoginData& OwnGuildAsMaster(Visit& my, Errors otherwise);

// Whether he belonged to his guild then already: who comes later has no part in what it earned.
bool WasMember(const Player& player, DateTime then);

// The residents have two guilds: one is open to all, the other looks at who comes.
void FoundGuildsOfResidents(Visit& my);

// The board: a line of a member, or of the guild itself about somebody
void WriteOnBoard(Visit& my, const GuildInfo& guild, Defines::GuildBoardType type, const std::string& text,
                  const Player* by = nullptr);  // none: the visitor
List<Ref<GuildBoardInfo>> BoardSince(Visit& my, const GuildInfo& guild, std::int64_t lastPost);

// The first visit of the guild's or the member's day: new donations and missions, and who comes is counted.
void BeginGuildDay(Visit& my);
void RewardAttendance(Visit& my);  // once a day, when he looks at his guild
// Something that a guild mission counts was done.
void HelpGuild(Visit& my, Defines::GuildMissionClearType mission, int by = 1);

}  // namespace sample
