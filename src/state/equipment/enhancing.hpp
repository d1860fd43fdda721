#pragma once
// How far a piece of equipment can be enhanced and awakened, and what its decomposition gives.
#include "client.hpp"
#include "state/items/item_catalogue.hpp"

namespace DataManager {

// Enhancing
Ref<EquipEnhanceInfoScript> GetEnhanceScriptInfo(const ItemData& item);  // of its present step
List<Ref<EquipEnhanceInfoScript>> GetAllEnhanceScriptInfo(const ItemData& item);
// Of a million. Where a failure makes the next try more likely, they go by the failures so far.
std::int64_t GetEnhanceOdds(const EquipEnhanceInfoScript& step, std::int64_t itemUID);
std::int32_t GetEquipMaxLevel();
std::int64_t GetEquipMaxEnhance(Defines::ItemEquipGroupType group, RarityTier item);
std::int64_t GetEquipMaxEnhance(const ItemData& item);
bool IsMaxEquipLevel(const ItemData& item);
bool IsMaxEquipEnhance(const Ref<ItemData>& item);

// Every piece counts as transcended and overcome to the end.
inline bool GetEquipItemMaxTranscend(const ItemData&) { return true; }
inline bool IsOvercomeItem(const ItemData&) { return true; }
inline Ref<ItemInfoScript> GetNextOvercomeItemInfoScript(const ItemData&) { return nullptr; }

// Awakening
std::int32_t GetEquipMaxAwake(const ItemInfoScript& row);
bool IsMaxEquipAwake(const Ref<ItemData>& item);
bool IsAbleToAwake(const Ref<ItemData>& item, std::int32_t awake);
bool IsAbleToAwake(const Ref<ItemData>& item);

// Rarity and locks
Defines::ItemRarity GetHighestItemAccRarity();
bool IsHighestItemAccRarity(const Ref<ItemData>& item);
std::int32_t IsItemFunLock(const Ref<ItemData>& item);  // a bit for each ItemFunLock
bool IsItemFunLock(const Ref<ItemData>& item, Defines::ItemFunLock function);

// Decomposition
void GetDecompositionResultItem(const ItemData& item, List<Ref<ItemData>>& results);  // adds what is certain
// All that is: these, and the materials that went into the items, less what is lost
List<Ref<ItemData>> GetDecompositionReturns(const List<Ref<ItemData>>& items);
// What is possible, the rarest first.
List<Ref<ItemData>> GetDecompositionRatioResultItem(const List<Ref<ItemData>>& items);

// The texts of an ignition weapon's skills and the options of its transcendence.
struct IgnitionSkillDesc {
  std::int32_t passive = 0, active = 0;  // string ids
  List<Ref<IgnitionWeaponTranscendScript>> options;
};
IgnitionSkillDesc GetIgnitionSkillDesc(const ItemData& weapon);

}  // namespace DataManager

namespace ZKUserInfo {

int GetEquipCellingEnhanceFailCount(std::int64_t itemUID);

}  // namespace ZKUserInfo
