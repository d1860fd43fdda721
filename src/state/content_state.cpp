/*
 * Derives the player's standing with bosses, revolutions and event presents from his records and
 * the rows of the tables. The functions store nothing, so an answer is only as fresh as those
 * records. The boss checks compare the damage dealt with maxHP, and the check for a complete
 * revolution builds on the highest step that the table lists for the unit.
 */
#include "state/content_state.hpp"

#include "core/managers.hpp"
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/rules/flags.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/records.hpp"
#include "model/rules/times.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/guild/guild.hpp"
#include "state/seasons.hpp"
#include "state/units/revolution_road.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

using namespace Defines;
using ZKUserInfo::my;

constexpr int SeasonOfCapital = 32207, MondayName = 58789;

namespace DataManagerExtension {

// Bosses ----------------------------------------------------------------------------------------

bool IsGuildBossDie(const GuildDungeonBossInfoScript& boss) {
  // Damage equal to maxHP already counts as a kill. Once all is clear, the boss's own damage no
  // longer matters.
  return my.guildData->IsAllClear() || boss.maxHP <= my.guildData->GetGuildDungeonBossDeal(boss.bossPosition);
}
bool IsWorldBossDie(const WorldBossInfoScript& boss) {
  return boss.maxHP <= my.worldBossDungeonInfo->GetWorldBossDungeonDeal(boss.BossType);
}
bool IsMainWorldBossCurrentSeason(const WorldBossInfoScript& boss) {
  return boss.maxHP <= my.worldBossDungeonInfo->periodBossData->totalBossDeal;
}
bool IsMainWorldBossDie(const WorldBossInfoScript& boss) {
  // Used-up hit points are not enough: with endSeasonCount 3 the boss counts as dead from season
  // count 4 on, not while it is still 3.
  return IsMainWorldBossCurrentSeason(boss) && my.worldBossDungeonInfo->periodBossData->endSeasonCount <
                                                   ZKUserInfo::SeasonCount(SeasonType::WorldBossDungeon);
}
bool IsWorldSubBossEnd() {
  auto season = ZKUserInfo::GetSeasonData(SeasonType::WorldBossDungeon);
  if (!season) return false;
  auto state = WorldBossDungeonSeasonState(season->seasonState);
  // Relies on the order of the enum's values. A Play state whose stateTime has run out counts as
  // ended too, without waiting for the record to change.
  return state >= WorldBossDungeonSeasonState::PlayMainBoss ||
         (state == WorldBossDungeonSeasonState::Play && Extension::IsTimeOver(season->stateTime));
}
Ref<ItemData> GuildDungeonRewardConvert(const GuildDungeonRewardScript& reward) {
  return ExtendedHelper::ItemOf(reward.rewardType, reward.rewardValue);
}
std::string GetStringGuildDungeonSeason(GuildDungeonType type) {
  bool known = type >= GuildDungeonType::Regular && type <= GuildDungeonType::Freedom;
  // The names are found by adding the type's number to 32207; a type out of range asks for text 0.
  return Managers::String().GetString(known ? SeasonOfCapital + int(type) : 0);
}
std::string GetOpenStateDayString(const DataWorldAreaInfoScript& area) {
  // The seven texts lie in a row, so 2 gives 58791; other values give an empty string.
  return area.dungeonOpenState >= 0 && area.dungeonOpenState <= 6
             ? Managers::String().GetString(MondayName + area.dungeonOpenState)
             : "";
}

// Revolutions -----------------------------------------------------------------------------------

std::int32_t GetMemeberRevolutionFinalStep(std::int32_t unitID) {
  std::int32_t last = 0;
  for (auto& row : Tables().MemberRevolutionMissioInfo.All(&MemberRevolutionMissioInfoScript::unitID, unitID))
    last = std::max(last, row->revolutionRoadStep);
  return last;
}
bool CheckRevolutionComplete(std::int32_t unitID) {
  auto road = my.memberRevolutionRoadData->GetUnitData(unitID);
  auto last = GetMemeberRevolutionFinalStep(unitID);
  // A unit without rows has last 0 and is never complete. With last 5, the road must have reached
  // step 5 and be marked as cleared.
  if (!road || !last || road->revolutionRoadStep < last || road->dungeonClear != MemberRevolutionClearState::StepClear)
    return false;
  auto missions = Tables().MemberRevolutionMissioInfo.All(&MemberRevolutionMissioInfoScript::unitID, unitID);
  // Rows without a mission pass; the missions of all the others must be cleared, those of earlier
  // steps included.
  return std::ranges::all_of(
      missions, [](auto& row) { return !row->missionID || Managers::Mission().IsClearMission(row->missionID); });
}
Define::RevolutionState GetUnitRevolutionState(const Ref<UnitData>& unit) {
  auto row = unit ? DataManager::GetUnitInfo(unit->UnitID) : nullptr;
  if (!row) return Define::RevolutionState::None;
  // Asked before the rest, so such a unit is Ancient whatever its revolution or awake.
  if (row->regionType == UnitRegionType::None) return Define::RevolutionState::Ancient;
  if (unit->revolution >= 1) return Define::RevolutionState::Complete;
  return unit->awake > 5 ? Define::RevolutionState::Able : Define::RevolutionState::None;
}

// Presents --------------------------------------------------------------------------------------

// A present that doesn't exist counts as delivered.
bool IsAlreadyData(const EventCookiePresentData& data, std::int32_t present, std::int32_t item) {
  // The fallback -1 has every bit set, so a present outside the numbered ones passes for any item.
  return ExtendedHelper::CheckBitFlag(NUMBERED(EventCookiePresentData, present, 7).Get(data, present, -1), item);
}
PresentProgress GetPresentProgress(const EventCookiePresentData& data, std::int32_t present,
                                   const EventCookiePresentScript& row) {
  std::int32_t needed = (row.Present1Value > 0) + (row.Present2Value > 0);
  // A row with a condition or without items counts as done, 1 of 1. Otherwise two items with only
  // the first delivered give 1 of 2.
  if (row.ConditionGroup || !needed) return {1, 1};
  return {IsAlreadyData(data, present, 1) + IsAlreadyData(data, present, 2), needed};
}

List<Ref<ChangeItemData>> GetChangeDataListByItemType(const List<Ref<ChangeItemData>>& changes, ItemType category) {
  return FindAll(changes,
                 [&](auto& change) { return change.data && ExtendedHelper::GetItemType(change.data) == category; });
}
Ref<SkillinfoScript> AncientSkillinfoConvert(const AncientSkillinfoScript& skill, bool skillIDNegative) {
  auto row = New<SkillinfoScript>();
  // The minus sign sets the ID apart from positive ones: 120 becomes -120. Fields not copied here
  // keep their defaults.
  row->skillID = skillIDNegative ? -skill.skillID : skill.skillID;
  row->skillType = skill.skillType;
  row->nameID = skill.nameID;
  row->descID = skill.descID;
  row->addDescID = skill.addDescID;
  row->addDescID2 = skill.addDescID2;
  row->addDescID3 = skill.addDescID3;
  return row;
}

}  // namespace DataManagerExtension
