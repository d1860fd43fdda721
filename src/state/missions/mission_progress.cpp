/*
 * Works out how far a goal has come by reading the player's state and comparing it with the
 * mission's table row. Count asks one group of goal kinds after another, and the first group that
 * knows the kind answers with a Total: a value and the moment from which it counts. The mission's
 * start and the amount already rewarded are then applied to that Total. The ProgressOf overloads
 * differ in the goal and the number of rewards they pass down, and the methods of MissionProgress
 * ask the result whether it is complete. Nothing is stored here, so a result holds for the moment
 * of the call.
 */
#include "state/missions/mission_progress.hpp"

#include "core/collection_counts.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/numbers.hpp"
#include "state/bosses/boss_score.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/dungeons/hard_tower.hpp"
#include "state/dungeons/region_dungeons.hpp"
#include "state/equipment/ignition.hpp"
#include "state/events/event_records.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/gods/god_levels.hpp"
#include "state/guild/guild.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/items/items.hpp"
#include "state/minigames/vending_machine.hpp"
#include "state/missions/achievements.hpp"
#include "state/missions/deeds.hpp"
#include "state/missions/mission_face.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/party/parties.hpp"
#include "state/pets/pets.hpp"
#include "state/story/story.hpp"
#include "state/units/friendship_levels.hpp"
#include "state/units/levels.hpp"
#include "state/units/road_progress.hpp"
#include "state/units/skills.hpp"
#include "state/units/stats.hpp"
#include "state/units/unit_lists.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using namespace ZKUserInfo;
using Type = MissionClearType;
using Deeds = CollectionType;

namespace {

// Handed to TotalOfDeeds as the way to read a counter, and also used directly for kinds that add
// up or divide counters.
std::int64_t Counted(Deeds deeds, std::int64_t number) {
  return Managers::Collection().GetCollectionValue(deeds, int(number));
}

// What the player is and has ------------------------------------------------------------------------

Total Now(std::int64_t value) { return {Since::Ever, value}; }
// Only tags the value. Count passes the mission's start and the rewarded amount to Total::Counts,
// which settles what the tag means for the result.
Total SinceStart(std::int64_t value) { return {Since::Start, value}; }
Total SinceReward(std::int64_t value) { return {Since::Reward, value}; }

// A skill without player data counts as level 0, so callers need no check of their own.
int SkillLevel(int skillID) {
  auto skill = GetSkillDataInfo(skillID);
  return skill ? skill->skillLevel : 0;
}
// Takes the first skill of that type in the unit's list and looks its level up by ID. A unit
// without such a skill gives 0, the same as a skill not yet owned.
int SkillLevel(int unitID, int skillType) {
  auto row = Find(DataManager::GetSkillList(unitID), [=](auto& skill) { return int(skill.skillType) == skillType; });
  return row ? SkillLevel(row->skillID) : 0;
}
// Builds an item number from kind and ID and reads the amount held under it. Units ask with the
// kinds 1 and 5, ignition weapons with 2.
std::int64_t Pieces(int kind, int id) {
  return GetResourceValue(ExtendedHelper::GetItemTypeNum(ItemType::Piece, kind, id));
}

// An empty result means "not my kind" and lets Count ask the next group, so a known kind must
// answer even when its value is 0. The unit is looked up before the kind is known; the condition
// may be a skill or a rarity instead, and the unit may be null.
std::optional<Total> OfUnits(Type type, std::int64_t condition) {
  int id = int(condition);
  auto unit = GetUnitInfo(id);
  switch (type) {
    case Type::FriendShipGrade: return Now(GetFriendShipGrade(id));
    case Type::CharacterFriendShipLevel: return Now(GetFriendShipLevel(id));
    case Type::UnitIDAwakenCount:
    case Type::CharacterAwaken: return Now(unit ? unit->awake : 0);
    case Type::AchievedUnitAwakenLevel:
    // Without the unit the answer is a plain 0 that does not refer to the mission's start.
    case Type::AchiveUnitAwake2: return unit ? SinceStart(unit->awake) : Now(0);
    // The 1 stands for the unit itself. Awakened twice, with 3 pieces of one kind and 4 of the
    // other, it gives 2 + 1 + 3 + 4 = 10. Pieces of a unit that is not owned count nothing.
    case Type::AcquireCharacter: return Now(unit ? unit->awake + 1 + Pieces(1, id) + Pieces(5, id) : 0);
    // The condition is the ID of a skill here, while the three kinds below take a unit and choose
    // the skill by its type.
    case Type::AchievedUnitSkillLevel: return GetSkillDataInfo(id) ? SinceStart(SkillLevel(id)) : Now(0);
    case Type::Character1SkillLevel: return Now(SkillLevel(id, 1));
    case Type::Character2SkillLevel: return Now(SkillLevel(id, 2));
    case Type::CharacterPassiveSkillLevel: return Now(SkillLevel(id, 3));
    case Type::UnitCount: return SinceStart(std::int64_t(my.Units.size()));
    case Type::TotalPower: return SinceStart(GetPartyBattlePoint(PartyType::AFKTraning));
    case Type::UnirRarityAwaken: {
      std::int64_t sum = 0, most = DataManager::GetConstValue(ConstDefType::UnitMaxAwaken);
      // Each unit adds no more than the most it can be awakened: with a limit of 5, units at 7 and
      // 3 add 5 + 3 = 8. The condition is the rarity.
      for (auto& one : GetRarityUnits(id)) sum += std::min<std::int64_t>(one->awake, most);
      return Now(sum);
    }
    default: return {};
  }
}

// The member pointer lets one loop serve both enhancement and awakening. An empty list gives a
// plain 0, as a missing unit does above, and otherwise the best single item counts, not the sum.
Total Highest(const List<Ref<ItemData>>& items, std::int32_t ItemData::*level) {
  if (items.empty()) return Now(0);
  std::int64_t highest = 0;
  for (auto& item : items) highest = std::max<std::int64_t>(highest, (*item).*level);
  return SinceStart(highest);
}
// For some kinds the condition is an item number, for others a rarity, a pet or a level. The two
// lookups at the top matter only to the kinds that use them, and the item may be null.
std::optional<Total> OfItems(Type type, std::int64_t condition, std::int64_t condition2) {
  auto item = GetItemDataByItemType(condition);
  bool isIgnition = ExtendedHelper::GetItemEquipType(condition) == ItemEquipType::IgnitionWeapon;
  switch (type) {
    case Type::ItemCoin: return SinceReward(GetItemUseCount(condition));
    case Type::ItemCoinCollect:
    case Type::GetCountItem: return SinceReward(GetItemTotalCount(condition));
    case Type::RarityIngnitionEnhanceLevel:
      return Highest(GetIgnitionItemByRarity(ItemRarity(condition)), &ItemData::enhance);
    case Type::RarityIngnitionAwakenLevel:
      return Highest(GetIgnitionItemByRarity(ItemRarity(condition)), &ItemData::awake);
    // The roles change here: the condition is the awakening to reach and condition2 the rarity.
    // With a condition of 3, weapons at 1, 3 and 5 count as 2.
    case Type::RarityIngnitionAwakenLevelCount:
      return SinceStart(CountOf(GetIgnitionItemByRarity(ItemRarity(condition2)),
                                [=](auto& weapon) { return weapon.awake >= condition; }));
    // Equipment of another type gives 0 even when the player owns it.
    case Type::CharacterIgnitionWeaponLevel: return Now(item && isIgnition ? item->enhance : 0);
    case Type::CharacterIgnitionWeaponAwaken: return Now(item && isIgnition ? item->awake : 0);
    case Type::AcquireIgnitionWeapon:
      // Counted like AcquireCharacter: the weapon itself, its awakenings and its pieces. The
      // piece's ID is the third part of the weapon's item number.
      return Now(item ? item->awake + 1 + Pieces(2, ExtendedHelper::GetItemType3ID(condition)) : 0);
    case Type::PetRarityPossession: return SinceStart(std::int64_t(GetRarityPetItem(ItemRarity(condition)).size()));
    case Type::AcquirePet2:
      return Now(GetResourceValue(ExtendedHelper::GetItemTypeNum(ItemType::Pet, 0, int(condition))));
    case Type::EquipEnhanceSuccessCount: {
      std::int64_t sum = 0;
      // The counters are kept per rarity, so the total is the sum of those for 1 to 6. A rarity
      // above 6 would need a higher bound here.
      for (int rarity = 1; rarity <= 6; ++rarity) sum += Counted(Deeds::EquipRarityEnhanceSuccess, rarity);
      return SinceStart(sum);
    }
    default: return {};
  }
}

// Groups of the god inventory that are complete; of all categories, or of one.
int CompleteGroups(std::optional<GodInventoryCategory> category = {}) {
  // `items` is there because the check takes it as an argument; its value is not used here.
  int count = 0, items = 0;
  for (auto& row : Tables().GodInventoryInfo)
    if (!category || row->godInventoryCategory == *category)
      count += my.godInventoryInfo->CheckClearedCollectionGroup(GodInventoryType::Normal, row->godInventoryID, items);
  return count;
}
std::optional<Total> OfCollections(Type type, std::int64_t condition, std::int64_t goal) {
  int id = int(condition), items = 0;
  auto category = GodInventoryCategory(id);
  switch (type) {
    case Type::GodInventoryCount: return SinceReward(CompleteGroups());
    case Type::GodInventoryCategoryCount: return SinceReward(CompleteGroups(category));
    // The goal is the ID of a group, not an amount, so the answer is 1 or 0. The table is asked
    // first, and an ID without a row never reaches the check.
    case Type::GodInventoryClear:
      return Now(Tables().GodInventoryInfo.Find([=](auto& row) { return row.godInventoryID == goal; }) &&
                 my.godInventoryInfo->CheckClearedCollectionGroup(GodInventoryType::Normal, int(goal), items));
    case Type::AchiveGodInventoryLevel:
      // The level follows from the number of complete groups in the category, so it is computed
      // anew with each call.
      return Now(DataManager::GetGodInventoryGroupLevel(category, CompleteGroups(category)));
    case Type::GodInventoryEnhanceLevel: {
      auto enhanced = my.godInventoryInfo->GetGodInventoryEnhanceData(category);
      return Now(enhanced ? enhanced->enhanceLevel : 0);
    }
    case Type::GodwaterEnhanceLevel: {
      auto water = GetGodWaterData(GodWarterEnhanceType(id));
      return Now(water ? water->godWaterlevel : 0);
    }
    case Type::AgitRequestClearCount:
      return SinceReward(Managers::Collection().GetCollectionExpeditionCompleteCount(ExpeditionGradeType(id)));
    // The inner agitData may be null, which counts as level 0. The outer one must exist.
    case Type::AgitLevel: return Now(my.agitData->agitData ? my.agitData->agitData->agitLevel : 0);
    case Type::SeafishLevel: {
      auto fish = GetAgitSeafishData(id);
      return Now(fish ? fish->seafishLevel : 0);
    }
    case Type::CitizenCollectionCount: return Now(GetCountOfCitizenColletionWitchAllOwn(CitizenCollectionCategory(id)));
    case Type::CitizenTabCollectionCount: return Now(std::int64_t(my.agitData->agitCitizenCollection.size()));
    // A relic place counts once it holds an item; an itemUID below 1 means that it is empty.
    case Type::MountRelic: return Now(CountOf(my.agitData->agitRelic, [](auto& relic) { return relic.itemUID >= 1; }));
    default: return {};
  }
}

// What the player has reached ------------------------------------------------------------------------

std::optional<Total> OfDungeons(Type type, std::int64_t condition, std::int64_t goal) {
  int id = int(condition);
  // Gives access to the four wave counters by a number from 1 to 4.
  static constexpr auto waves = NUMBERED(OtherBossScoreData, bestClearWaveTrialBoss, 4);
  switch (type) {
    // For this kind and the next two the goal says which floor or dungeon must be cleared, so the
    // count is a yes or no and not the floor reached.
    case Type::RicePotClear: return Now(CheckRicePotHardOpenCondition(int(goal)));
    case Type::ScenarioClear: return Now(IsClearDungeon(goal));
    case Type::AFKfloorClear: return Now(IsClearAFKTraingFloor(int(goal)));
    case Type::RevolutionDungeonClear: {
      auto road = GetRoad(id);
      // Being past the goal is enough: with 12 cleared, a goal of 10 is met. A road without data
      // gives 0.
      return Now(road && road->dungeonClear >= goal);
    }
    case Type::RevolutionStepClear: return Now(GetRevolutionRoadClearPage(id));
    case Type::EventDungeonWaveComplete: {
      auto dungeon = GetEventWaveDungeonDataByDungeon(condition);
      return Now(dungeon ? dungeon->bestWaveCount : 0);
    }
    case Type::EventStoryClear: {
      auto story = GetEventDungeonData(id);
      return Now(story && story->clearDungeonID >= goal);
    }
    case Type::RegionFloorWaveFirstClear: return Now(GetMaxRegionDungeonWave(id));
    case Type::RegionFloorWaveClear: return Now(GetMaxWaveFromCurrentWeeklyRegion(DUNGEON_DIFFICULT(id)));
    case Type::RegionFloorWaveBestClear: {
      auto region = GetRegionTypeDungeonData(UnitRegionType(id), DUNGEON_DIFFICULT::HARD);
      return region ? SinceStart(region->savePoint) : Now(0);
    }
    // The counters are numbered one higher than the conditions, so condition 0 reads counter 1.
    case Type::BossScoreAchieved: return SinceStart(Counted(Deeds::ConentsPlayAchieved, condition + 1));
    case Type::AchiveScoreBossScoreDungeon: {
      auto boss = my.bossScoreDungeonInfo->GetBossScoreDungeonDatas(BossScoreDungeonType(id));
      return Now(boss && boss->dayData ? boss->dayData->bestScore : 0);
    }
    case Type::OtherScoreBoss1ClearWave:
    case Type::OtherScoreBoss2ClearWave:
    case Type::OtherScoreBoss3ClearWave:
    case Type::OtherScoreBoss4ClearWave:
      if (auto& score = my.otherBossScoreInfo->otherBossScoreData)
        return Now(waves.Get(*score, int(type) - int(Type::OtherScoreBoss1ClearWave) + 1));
      return Now(0);
    case Type::MaxLevelNewbie_ClearScenarioDungeon:
      // Whole steps count, as the division drops the rest: a counter of 25 with a condition of 10
      // gives 2. A condition of 0 gives 0 instead of a division by zero.
      return SinceReward(condition ? Counted(Deeds::MaxLevelNewbie, 1) / condition : 0);
    default: return {};
  }
}

// Looks for a row of this part that is not cleared yet. A row with openConditionType 0 belongs to
// every `what`, and a part without rows counts as cleared.
bool AllCleared(const List<Ref<MissionInfoScript>>& missions, std::int64_t what, std::int64_t part) {
  return !Has(missions, [=](auto& row) {
    return row.openValue == part && (row.openConditionType == 0 || row.openConditionType == what) &&
           !Managers::Mission().IsClearMission(row.missionID);
  });
}
std::optional<Total> OfOthers(Type type, std::int64_t condition, std::int64_t goal, std::int64_t condition2) {
  int id = int(condition);
  switch (type) {
    // Complete as soon as it is looked at, whenever 1 is all that is needed.
    case Type::Check: return Now(1);
    case Type::AccountLevel: return Now(GetUserLevel());
    case Type::GetUnit: return Now(CheckOwnUnit(int(goal)));
    case Type::Attendance: return SinceReward(my.AttendanceData ? my.AttendanceData->rewardAttendance : 0);
    case Type::ClientPass: return Now(condition == 1 && my.userEnterToRevolution);
    case Type::GuildJoin: {
      auto& guild = *my.guildData;
      // The pointers are tested before they are read, so this order must stay. Member data alone
      // is not enough: it must belong to this account, and the guild must have a UID.
      return Now(guild.myGuilmemberInfo && guild.myGuilmemberInfo->AccountID == GetAccountID() &&
                 guild.guildInfo && guild.guildInfo->guildUID != 0);
    }
    case Type::VendingMachineGetAllRewardOnPage: {
      auto play = GetVendingMachinePlayData(id);
      return Now(play ? DataManagerExtension::CheckGetRewardCountVendingMachinePage(*play, int(goal)) : 0);
    }
    case Type::VendingMachineOpenPage:
      return Now(GetVendingMachinePlayData(id) ? DataManagerExtension::CheckLastOpenVendingMachinePage(id) : 0);
    case Type::MissionAllClear:
      // Counts the parts already cleared, so the mission shows a partial count while some are
      // still open.
      return Now(CountOf(Tables().MissionAllClear.All(&MissionAllClearScript::missionID, id),
                         [](auto& row) { return Managers::Mission().IsClearMission(row.clearMissionID); }));
    case Type::AchievementGroupMission: {
      // Two keys are needed, since a group has a row for each level; condition2 is the level.
      auto group = Find(DataManager::GetAchievementGroupList(), &AchievementInfoScript::group, id,
                        &AchievementInfoScript::level, int(condition2));
      return Now(group && IsAchievementGroupClearble(*group));
    }
    case Type::AwakenPartMission: return Now(AllCleared(DataManager::GetAwakenEventMissionList(), condition, goal));
    case Type::IgnitionAwakenPartMission:
      return Now(AllCleared(DataManager::GetIgnitionAwakenEventMissionList(), condition, goal));
    default: return {};
  }
}

// The members' road counts for each unit; its goals stand in the order of the counters, in two runs.
std::optional<Total> OfMembersRoad(Type type, std::int64_t unitID) {
  // Stays 0 for kinds outside both runs. The first run starts at counter 1, the second at 10, and
  // a kind put inside a run would shift the counters of those after it.
  int number = 0;
  if (type >= Type::MemberRevolutionAgitDayReward && type <= Type::MemberRevolutionRegionDailyDungeonWave1)
    number = int(type) - int(Type::MemberRevolutionAgitDayReward) + 1;
  if (type >= Type::MemberRevolutionRegionDailyDungeonWave5 && type <= Type::MemberRevolutionRegionDailyDungeonWave10)
    number = int(type) - int(Type::MemberRevolutionRegionDailyDungeonWave5) + 10;
  if (!number) return {};
  using Road = MemberRevolutionRoadCollectionData;
  auto road = Find(my.MemberRevolutionRoadCollectionDatas, &Road::unitID, int(unitID));
  return SinceStart(road ? NUMBERED(Road, collectionVal, 20).Get(*road, number) : 0);
}

// Completion ---------------------------------------------------------------------------------------

std::int64_t Count(const MissionGoal& of, std::int64_t start, std::int64_t rewards) {
  // The names follow the order of the fields in MissionGoal, so a change there must be repeated
  // here.
  auto [type, condition, goal, condition2] = of;
  auto total = TotalOfDeeds(type, condition, Counted);
  if (!total) total = OfUnits(type, condition);
  if (!total) total = OfItems(type, condition, condition2);
  if (!total) total = OfCollections(type, condition, goal);
  if (!total) total = OfDungeons(type, condition, goal);
  if (!total) total = OfMembersRoad(type, condition);
  if (!total) total = OfOthers(type, condition, goal, condition2);
  // No group knows the kind. The count of 0 also keeps such a mission from being complete, because
  // IsComplete wants at least 1.
  if (!total) return 0;
  // After 3 rewards with a goal of 20, an amount of 60 is passed on as already rewarded.
  return total->Counts(start, rewards * goal);
}
Progress Towards(const MissionData& mission, std::optional<std::int64_t> goal, std::int64_t rewards) {
  auto row = DataManager::GetMissionInfoScript(mission.missionID);
  // Without a row both numbers stay 0, which gives an empty text, an empty gauge and a mission
  // that is not complete.
  if (!row) return {};
  return ProgressOf(MissionGoal{row->clearType, row->clearCondition, goal.value_or(row->ClearVal)},
                    mission.startMissionCount, rewards);
}

}  // namespace

std::string Progress::Text() const {
  if (needed <= 0) return "";
  constexpr int CountOfNeeded = 26531;
  auto number = [&](std::int64_t n) { return grouped ? Extension::ValueToString(n) : std::to_string(n); };
  return Format(Managers::String().GetString(CountOfNeeded), number(count), number(needed));
}

Progress ProgressOf(const MissionGoal& goal, std::int64_t start, std::int64_t rewards) {
  // The needed number is not always the goal itself, because some goals name a dungeon or a group;
  // it is derived from the kind and the goal.
  return {Count(goal, start, rewards), GetMissionCompleteCount(goal.clearType, goal.goal)};
}
Progress ProgressOf(const MissionData& mission) {
  auto row = DataManager::GetMissionInfoScript(mission.missionID);
  // Such a mission takes no account of earlier rewards. Others pass on their rewardClearCount, so
  // that a new round does not count what was already paid for.
  bool beginsAnew = row && row->missionType == MissionType::AllRepeatMission;  // with each reward
  return Towards(mission, {}, beginsAnew ? 0 : mission.rewardClearCount);
}
Progress ProgressOf(const MissionData& mission, std::int64_t goal) { return Towards(mission, goal, 0); }
Progress SummonProgressOf(const MissionData& mission) { return Towards(mission, {}, 0); }
Progress ProgressOf(std::int32_t missionID) {
  auto row = DataManager::GetMissionInfoScript(missionID);
  if (!row) return {};
  auto mission = Managers::Mission().GetMission(missionID);
  auto needed = GetMissionCompleteCount(row->clearType, row->ClearVal);
  // The order of these checks matters. A mission in this state shows 0 before anything is counted,
  // and one that is cleared and no longer held shows the full number. Only a mission still held is
  // really counted.
  if (mission && mission->clearState == MissionClearStateType::Ready) return {0, needed, false};
  if (!mission && Managers::Mission().IsClearMission(missionID)) return {needed, needed, false};
  return mission ? ProgressOf(*mission) : Progress{0, needed};
}

Progress ProgressInList(std::int32_t missionID) {
  auto progress = ProgressOf(missionID);
  auto mission = Managers::Mission().GetMission(missionID);
  // A mission can be cleared from an earlier round and wait for its next one; it then keeps its 0
  // instead of being shown as full.
  bool begunAnew = mission && mission->clearState == MissionClearStateType::Ready;
  if (Managers::Mission().IsClearMission(missionID) && !begunAnew) progress.count = progress.needed;
  return progress;
}

namespace EventMissions {
bool IsOpened(const MissionInfoScript& mission) {
  return Managers::Mission().GetMission(mission.missionID) || Managers::Mission().IsClearMission(mission.missionID);
}
List<Ref<MissionInfoScript>> OpenFirst(const List<Ref<MissionInfoScript>>& missions) {
  return SortedByKey(FindAll(missions, IsOpened), [](auto& row) {
    // False sorts before true, so both halves of the key name what should come later: first
    // whether the reward was taken, then whether the mission is not ready.
    return std::pair(Managers::Mission().IsClearMission(row.missionID), !FaceOf(row).ready);
  });
}
}  // namespace EventMissions

// Also decides in GetMissionPackage2ClearableMissionList whether an unfinished part holds up the
// missions behind it.
bool MissionProgress::ConfirmClearMission(const MissionData& mission) const { return ProgressOf(mission).IsComplete(); }
bool MissionProgress::ConfirmClearSummonMission(const MissionData& mission) const {
  return SummonProgressOf(mission).IsComplete();
}
bool MissionProgress::ConfirmClearLevelMission(const MissionData& mission, std::int64_t goal) const {
  return ProgressOf(mission, goal).IsComplete();
}
