/*
 * Translates a mission's kind of goal into the counters that measure it and into the count that it
 * must reach. TotalOfDeeds goes through a constant table, gets the value of each matching counter
 * from the caller's `counted` and adds them up. The Since that it returns with the sum tells
 * Total::Counts what to take off. GetMissionCompleteCount gives the other side of the comparison
 * and doesn't use the table. The player's counts come in only through the callback, so this code
 * holds no state.
 */
#include "state/missions/deeds.hpp"

#include "model/rules/one_of.hpp"
#include "tables/constants.hpp"

using Type = Defines::MissionClearType;
using Deeds = Defines::CollectionType;

namespace {

// Ties one kind of goal to one counter. A type may have several rows, but `since` is taken from
// the first of them, so the rows of one type have to agree on it.
struct Counter {
  Type type;
  // Start takes off what the counter showed when the mission began, and Reward also takes off what
  // earlier rewards used up. With a value of 18, a start of 10 and 5 rewarded, Start counts 8 and
  // Reward counts 3.
  Since since;
  Deeds deeds;
  // Counters are numbered from 1, which leaves 0 free as a mark. A CraftItem mission whose
  // condition is 3 reads counter 3 of the CraftItem record.
  int number;  // 0: the one that the mission names
};
// EnhanceFailAllCount has two rows, for the counters 3 and 4 that EnhanceFailCount and
// EnhanceBigFailCount read singly, so values of 5 and 2 make 7. One counter may also serve two
// types in different ways: UnitAwakenCount and AllAwaken both read number 2 of UnitCollection, the
// first since the last reward, the second since the start. A repeated row would count its deeds
// twice.
constexpr Counter counters[] = {  // those of one type are added up
    {Type::AFKstageClearCount, Since::Reward, Deeds::AFKRewardCollection, 1},
    {Type::AFKrewardCount, Since::Reward, Deeds::AFKRewardCollection, 2},
    {Type::UnitSkillUpCount, Since::Reward, Deeds::UnitCollection, 1},
    {Type::UnitAwakenCount, Since::Reward, Deeds::UnitCollection, 2},
    {Type::SetParty, Since::Reward, Deeds::UnitCollection, 4},
    {Type::GiftCount, Since::Reward, Deeds::UnitCollection, 5},
    {Type::SetZubEquipSkill, Since::Reward, Deeds::UnitCollection, 6},
    {Type::CountUnitAwake2, Since::Reward, Deeds::UnitCollection, 9},
    {Type::EquipEnhanceCount, Since::Reward, Deeds::EquipCollection, 1},
    {Type::EquipAwakenCount, Since::Reward, Deeds::EquipCollection, 2},
    {Type::EnhanceFailCount, Since::Reward, Deeds::EquipCollection, 3},
    {Type::EnhanceBigFailCount, Since::Reward, Deeds::EquipCollection, 4},
    {Type::AwakenFailCount, Since::Reward, Deeds::EquipCollection, 5},
    {Type::AwakenBigFailCount, Since::Reward, Deeds::EquipCollection, 6},
    {Type::EnhanceFailAllCount, Since::Reward, Deeds::EquipCollection, 3},
    {Type::EnhanceFailAllCount, Since::Reward, Deeds::EquipCollection, 4},
    {Type::AwakenFailAllCount, Since::Reward, Deeds::EquipCollection, 5},
    {Type::AwakenFailAllCount, Since::Reward, Deeds::EquipCollection, 6},
    {Type::IgnitionFusionCount, Since::Reward, Deeds::EquipCollection, 7},
    {Type::EquipDecompCount, Since::Reward, Deeds::EquipCollection, 8},
    {Type::AccessoryFusionCount, Since::Reward, Deeds::EquipCollection, 9},
    {Type::AccessoryEnhanceCount, Since::Reward, Deeds::EquipCollection, 10},
    {Type::EquipIgnitionEnhanceCount, Since::Reward, Deeds::EquipCollection2, 1},
    {Type::EquipIgnitionAwakenCount, Since::Reward, Deeds::EquipCollection2, 2},
    {Type::EquipBaseEnhanceCount, Since::Reward, Deeds::EquipCollection2, 3},
    {Type::EquipBaseAwakenCount, Since::Reward, Deeds::EquipCollection2, 4},
    {Type::ItemCraftCount, Since::Reward, Deeds::ItemCollection, 1},
    {Type::RankerWarPlayCount, Since::Reward, Deeds::ContentsPlayCollection, 1},
    {Type::RankerWarPlayCount, Since::Reward, Deeds::ContentsPlayCollection, 3},
    {Type::BossScoreClearCount, Since::Reward, Deeds::ContentsPlayCollection, 2},
    {Type::GuildDungeonCount, Since::Reward, Deeds::ContentsPlayCollection, 4},
    {Type::RicePotHardPlayCount, Since::Reward, Deeds::ContentsPlayCollection, 5},
    {Type::AncientEventDungeonClearCount, Since::Reward, Deeds::ContentsPlayCollection, 8},
    {Type::GachaCount, Since::Reward, Deeds::Gacha, 1},
    {Type::FriendshipSkillLearnCount, Since::Reward, Deeds::MissionCustomCollection1, 1},
    {Type::SendFriendGift, Since::Reward, Deeds::MissionCustomCollection1, 2},
    {Type::RicePotGuardianKill, Since::Reward, Deeds::RealtimeKillCount, 1},
    {Type::RicePotMonsterKill, Since::Reward, Deeds::RealtimeKillCount, 2},
    {Type::AgitRelicFusionCount, Since::Reward, Deeds::Agit, 1},
    {Type::WeeklyMissionCount, Since::Reward, Deeds::MissionClearCollection, 1},
    {Type::DailyMissionCount, Since::Reward, Deeds::MissionClearCollection, 2},
    {Type::WorldBossPoint, Since::Reward, Deeds::WorldBossCollection, 1},
    {Type::PlayWorldBoss, Since::Reward, Deeds::WorldBossCollection, 2},
    {Type::RankerArenaDailyReward, Since::Reward, Deeds::ArenaCollection, 1},
    {Type::PlayBossScoreDungeon, Since::Reward, Deeds::PlayBossScoreDungeon, 0},
    {Type::AcquirePet, Since::Reward, Deeds::Pet, 1},
    {Type::DecomposPet, Since::Reward, Deeds::Pet, 2},
    {Type::CraftItem, Since::Reward, Deeds::CraftItem, 0},
    {Type::AcquireLegendUnit, Since::Reward, Deeds::AcquireLegend, 1},
    {Type::AcquireLegendIgnitionWeapon, Since::Reward, Deeds::AcquireLegend, 2},
    {Type::AcquireRelic, Since::Reward, Deeds::Relic, 1},
    {Type::PlayDataWorld, Since::Reward, Deeds::DataWorld, 1},
    {Type::MaxLevelNewbie_PlayWaveDungeon, Since::Reward, Deeds::MaxLevelNewbie, 2},
    {Type::MaxLevelNewbie_ShopPurchaseCount, Since::Reward, Deeds::MaxLevelNewbie, 3},
    {Type::MaxLevelNewbie_PlayDungeonWithPet, Since::Reward, Deeds::MaxLevelNewbie, 4},
    {Type::MaxLevelNewbie_ClearDailyMissionCount, Since::Reward, Deeds::MaxLevelNewbie, 5},
    {Type::MaxLevelNewbie_PlayMinigame, Since::Reward, Deeds::MaxLevelNewbie, 6},
    {Type::MaxLevelNewbie_UpdateBestScoreMinigame, Since::Reward, Deeds::MaxLevelNewbie, 7},
    {Type::OtherScoreBossPlay, Since::Reward, Deeds::OtherScoreBossPlay, 1},
    {Type::RarityEquipEnhanceLevel, Since::Start, Deeds::EquipRarityEnhanceAchieved, 0},
    {Type::RarityEquipAwakenLevel, Since::Start, Deeds::EquipRarityAwakenAchieved, 0},
    {Type::GuildDonationCount, Since::Start, Deeds::UnitCollection, 7},
    {Type::GuildDailyMissionClearCount, Since::Start, Deeds::MissionClearCollection, 3},
    {Type::AFKrewardRecievedTime, Since::Start, Deeds::ConentsPlayAchieved, 1},
    {Type::AllAwaken, Since::Start, Deeds::UnitCollection, 2},
    {Type::IgnitionEnhanceSuccessCount, Since::Start, Deeds::EquipCollection2, 5},
    {Type::CraftSuccessCount, Since::Start, Deeds::ItemCollection, 3},
    {Type::CraftFailCount, Since::Start, Deeds::ItemCollection, 4},
    {Type::PetFusionCount, Since::Start, Deeds::ItemCollection, 5},
    {Type::PetJewelFusionCount, Since::Start, Deeds::ItemCollection, 6},
    {Type::RankerWarWinCount, Since::Start, Deeds::ContentsPlayCollection, 6},
    {Type::RankerWarWinCount, Since::Start, Deeds::ContentsPlayCollection, 7},
    {Type::GuildDonationPointCount, Since::Start, Deeds::MissionCustomCollection1, 4},
    {Type::RarityEquipEnhanceSuccessCount, Since::Start, Deeds::EquipRarityEnhanceSuccess, 0},
    {Type::RarityEquipAwakenSuccessCount, Since::Start, Deeds::EquipRarityAwaken, 0},
    {Type::RarityIgnitionFusionCount, Since::Start, Deeds::IgnitionFusionCollection, 0},
};

}  // namespace

// `condition` matters only for rows with number 0; for the others it is ignored. The callback runs
// once for each matching row, within this call, so it may safely refer to the caller's locals.
std::optional<Total> TotalOfDeeds(Type type, std::int64_t condition,
                                  const std::function<std::int64_t(Deeds, std::int64_t)>& counted) {
  // Stays empty until a row matches, which keeps "not a matter of deeds" apart from a total of 0,
  // where the goal is counted but nothing has been done yet.
  std::optional<Total> total;
  // The loop doesn't stop at the first match, since later rows of the same type still have to be
  // added.
  for (auto& counter : counters)
    if (counter.type == type) {
      // The first match creates the total and settles its `since`. This must come before the
      // addition, because an empty optional may not be dereferenced.
      if (!total) total = {counter.since, 0};
      // The condition is handed on without a range check, so `counted` has to cope with a number
      // that has no counter.
      total->value += counted(counter.deeds, counter.number ? counter.number : condition);
    }
  return total;
}

// `goal` is an amount for some types and names a thing for others, so it can't be compared with a
// count before it has gone through here.
std::int64_t GetMissionCompleteCount(Type type, std::int64_t goal) {
  using enum Type;
  // For these types the goal says what has to be met, not how often. A RicePotClear with goal 30
  // needs a count of 1, while a GachaCount with goal 30 needs 30. A new type of this sort belongs
  // in the list, or its goal would be taken for an amount.
  if (IsOneOf(type, RicePotClear, GodInventoryClear, GetUnit, ScenarioClear, AFKfloorClear, RevolutionDungeonClear,
              EventStoryClear, AwakenPartMission, IgnitionAwakenPartMission, AchievementGroupMission, Check))
    return 1;
  // The number of items on the page comes from the constants, so the mission's own goal is ignored
  // for this type.
  return type == VendingMachineGetAllRewardOnPage
             ? DataManager::GetConstValue(Defines::ConstDefType::VendingMachineItemCount)
             : goal;
}
