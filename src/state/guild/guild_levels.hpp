#pragma once
// Guild levels and missions, and the groups of the player market.
#include "client.hpp"
#include "tables/ordered_map.hpp"

namespace DataManager {

Ref<GuildLevelInfoScript> GetGuildLevelInfo(std::int64_t guildExp);
Ref<GuildLevelInfoScript> GetNextGuildLevelInfoScript(const GuildLevelInfoScript& row);
List<Ref<GuildEffectInfoScript>> GetGuildLevelEffectList(std::int32_t guildLevel);  // of that level alone
inline auto GetGuildLevelStat(std::int32_t guildLevel) { return GetGuildLevelEffectList(guildLevel); }

// Item numbers by category; none when nothing of it is traded.
using TradeCategories = OrderedMap<Defines::TradeItemCategory, std::vector<std::int64_t>>;
const TradeCategories* GetTradeGroup(Defines::TradeItemGroup group);
const std::vector<std::int64_t>* GetTradeCategory(Defines::TradeItemCategory category);

}  // namespace DataManager

namespace DataManagerExtension {

// A repeatable guild mission, by how often it was done
std::int64_t GetRewardCount(const GuildMissionScript& mission, std::int32_t repeatCount);
std::int64_t GetMissionClearableRequireValue(const GuildMissionScript& mission, std::int32_t repeatCount);
std::int64_t GetMissionClearableTotalCount(const GuildMissionScript& mission, std::int32_t repeatCount);

}  // namespace DataManagerExtension
