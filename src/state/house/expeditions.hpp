#pragma once
// Expeditions that the house offers and that are under way.
#include "client.hpp"
#include "model/rules/numbered.hpp"

namespace Expeditions {

using Record = AgitExpeditionImproveData;

inline constexpr Numbered rewardTypes{&Record::rewardItemType1, &Record::rewardItemType2,
                                      &Record::rewardItemType3, &Record::rewardItemType4};
inline constexpr Numbered rewardCounts{&Record::rewardItemCount1, &Record::rewardItemCount2,
                                       &Record::rewardItemCount3, &Record::rewardItemCount4};
List<Ref<ItemData>> Rewards(const Record& expedition);  // without the bonus
int RelicsIn(const Record& expedition);                 // with it: there must be room for all
bool HasRoomForRelics(const Record& expedition);  // the player is told when there is none
float BonusChance(std::int64_t points, std::int64_t most);  // 0 to 1

List<Ref<Record>> Offered();
List<Ref<Record>> UnderWay();                          // those that end first, first
Ref<UnitInfoScript> Leader(const Record& expedition);  // who is worth most on that way; none: nobody is on it
void SetExpeditionInfo(const Record& expedition);      // it is ended, and its leader says something
int Places();                                          // so many may be under way at once
bool HasPlace();                                       // for one more
bool MayStart();                                       // a free start is left today, or a ticket
std::int64_t PriceToFinish(const Record& expedition);  // at once; 0: it is as good as back

Ref<AgitExpeditionUpdateCostScript> RefreshCost();  // of other offers
bool AskedThisWeek();                               // the player wants no question before he pays it
void AskNoMoreThisWeek();

inline constexpr int FullyAwakened = 6;  // citizens

// Whether an expedition brings something that the player searches for.
bool Wanted(const Record& expedition, Define::AgitExpeditionFilterType filter);

}  // namespace Expeditions

namespace DataManager {

// Units that the bonus group recommends earn more.
bool CheckAgitExpeditionRecomUnit(std::int32_t unitID, std::int32_t bonusGroup);
std::int64_t GetAgitExpeditionUnitPoint(const UnitData& unit, std::int32_t bonusGroup);

}  // namespace DataManager
