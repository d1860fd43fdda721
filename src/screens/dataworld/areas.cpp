/*
 * Answers what the data world screens ask in common: the season and its day, an area's name, rank
 * and buff text, and whether a fight is left. The functions keep no state; they read ZKUserInfo,
 * DataManager and DataWorldInfo at the time of the call. IsHidden decides for both RankOf and
 * PlaceOf whether a rank or a substitute text comes out, and ShowBuff takes its text from
 * BuffText.
 */
#include "screens/dataworld/areas.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/bosses/data_world.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"

using namespace Defines;

namespace DataWorlds {

DataWorldInfo& World() { return *ZKUserInfo::my.dataWorldInfo; }
Ref<SeasonData> Season() { return ZKUserInfo::GetSeasonData(SeasonType::DataWorld); }
int Day() { return ZKUserInfo::SeasonState(SeasonType::DataWorld); }
bool IsResultDay() { return Day() == int(Defines::DataWorldSeasonState::ViewResult); }
bool IsDayOver() {
  // No season counts as over too, which makes callers ask for the seasons.
  auto season = Season();
  return !season || season->stateTime < Clock::Utc();
}

Area AreaOf(int index) { return DataManager::GetDataWorldAreaInfoListByDungeonID(index); }
std::string NameOf(int index) {
  auto area = AreaOf(index);
  return area ? Managers::String().GetString(area->areaNameStr) : "";
}
bool IsHidden(int index) { return DataWorldInfo::IsDataWorldBlind(index); }
std::string RankOf(int index, int rank) {
  constexpr int Hidden = 58787;
  return IsHidden(index) ? Managers::String().GetString(Hidden) : std::to_string(rank);
}
int BuffText(const DataWorldAreaInfoScript& area) {
  // A blessed area answers for its blessing alone; its ordinary buff is not a fallback.
  if (World().GetRandomBuffAreaByDungeonID(area.index)) return area.blessbuffType ? area.blessbuffDesc : 0;
  return area.buffType ? area.buffDesc : 0;
}
void ShowBuff(ZWTMPro& text, const DataWorldAreaInfoScript& area) {
  int what = BuffText(area);
  text.node().SetActive(what);
  if (what) text.SetStringID(what);
}
bool CanFight() {
  return DataWorldInfo::GetTicketCount() > 0 ||
         ZKUserInfo::GetResourceValue(Extension::ToID(ItemTicketType::DataWorld)) > 0;
}

BossRank PlaceOf(const DataWorldRankingInfo& entry, bool ofGuild) {
  BossRank place;
  if (ofGuild && entry.guildSimpleInfo) {
    auto& guild = *entry.guildSimpleInfo;
    place = {.value = entry.dealGuild, .name = guild.guildName, .emblem = {{guild.logo, guild.color}}};
  } else if (entry.simpleInfo) {
    place = BossRank::Of(0, entry.dealAccount, *entry.simpleInfo);
    place.channel = {};
    place.power = entry.totalPower;
    if (entry.guildUID <= 0) place.guild = "";
  }
  place.rank = entry.ranking;
  // Must come after the ranking is set, or the real rank would overwrite the 0.
  if (IsHidden(entry.dungeonIndex)) place.rank = 0, place.instead = RankOf(entry.dungeonIndex, 0);
  return place;
}

}  // namespace DataWorlds
