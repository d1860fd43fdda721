#pragma once
// The levels of guilds, and what each of them gives the members.
#include "client.hpp"

namespace DataManager {

Ref<GuildLevelInfoScript> GetGuildLevelInfo(std::int64_t guildExp);
Ref<GuildLevelInfoScript> GetNextGuildLevelInfoScript(const GuildLevelInfoScript& row);
List<Ref<GuildEffectInfoScript>> GetGuildLevelEffectList(std::int32_t guildLevel);  // of that level alone
inline auto GetGuildLevelStat(std::int32_t guildLevel) { return GetGuildLevelEffectList(guildLevel); }

}  // namespace DataManager

