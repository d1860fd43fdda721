/*
 * Finds a guild's level from its experience, the level after it, and the effects listed for a
 * level.
 */
#include "state/guild/guild_levels.hpp"

#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

Ref<GuildLevelInfoScript> GetGuildLevelInfo(std::int64_t guildExp) {
  // A threshold counts once it is met: with rows at 0, 100 and 300, both 100 and 150 give the
  // second row.
  return LastBeforeOrFirst(Tables().GuildLevelInfo, [&](auto& row) { return row.guildExp > guildExp; });
}
Ref<GuildLevelInfoScript> GetNextGuildLevelInfoScript(const GuildLevelInfoScript& row) {
  // Null at the highest level.
  return Tables().GuildLevelInfo.Find(&GuildLevelInfoScript::guildLevel, row.guildLevel + 1);
}
List<Ref<GuildEffectInfoScript>> GetGuildLevelEffectList(std::int32_t guildLevel) {
  return Tables().GuildEffectInfo.All(&GuildEffectInfoScript::guildLevel, guildLevel);
}

}  // namespace DataManager
