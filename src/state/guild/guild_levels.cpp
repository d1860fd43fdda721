#include "state/guild/guild_levels.hpp"

#include "model/rules/numbered.hpp"
#include "state/tables/indexes.hpp"
#include "tables/thresholds.hpp"

using namespace Defines;

namespace DataManager {

Ref<GuildLevelInfoScript> GetGuildLevelInfo(std::int64_t guildExp) {
  return LastBeforeOrFirst(Tables().GuildLevelInfo, [&](auto& row) { return row.guildExp > guildExp; });
}
Ref<GuildLevelInfoScript> GetNextGuildLevelInfoScript(const GuildLevelInfoScript& row) {
  return Tables().GuildLevelInfo.Find(&GuildLevelInfoScript::guildLevel, row.guildLevel + 1);
}
List<Ref<GuildEffectInfoScript>> GetGuildLevelEffectList(std::int32_t guildLevel) {
  return Tables().GuildEffectInfo.All(&GuildEffectInfoScript::guildLevel, guildLevel);
}

const TradeCategories* GetTradeGroup(TradeItemGroup group) { return indexes.dicTradeGroup.Find(group); }
const std::vector<std::int64_t>* GetTradeCategory(TradeItemCategory category) {
  auto tab = Tables().TradeTapType.Find(&TradeTapTypeScript::tradeItemCategory, category);
  auto* group = tab ? GetTradeGroup(TradeItemGroup(tab->tapGroup)) : nullptr;
  return group ? group->Find(category) : nullptr;
}

}  // namespace DataManager

namespace DataManagerExtension {

std::int64_t GetRewardCount(const GuildMissionScript& mission, std::int32_t repeatCount) {
  return NUMBERED(GuildMissionScript, rewardCount, 5).Get(mission, repeatCount + 1);
}
std::int64_t GetMissionClearableRequireValue(const GuildMissionScript& mission, std::int32_t repeatCount) {
  return NUMBERED(GuildMissionScript, missionValue, 5).Get(mission, repeatCount + 1);
}
std::int64_t GetMissionClearableTotalCount(const GuildMissionScript& mission, std::int32_t repeatCount) {
  return GetMissionClearableRequireValue(mission, repeatCount);
}

}  // namespace DataManagerExtension
