/*
 * Answers questions about items from the tables, and works out rewards of the ranker war. Most
 * lookups go through GetItemInfoScriptData, and a missing row turns into a neutral value: None, 0,
 * false or an empty reference. Callers can therefore ask about unknown items without testing
 * first.
 */
#include "state/items/item_catalogue.hpp"

#include "model/rules/items.hpp"
#include "model/rules/records.hpp"
#include "tables/constants.hpp"

using namespace Defines;

namespace DataManager {

Ref<ItemInfoScript> GetItemInfoScriptData(std::int64_t itemType) {
  return Tables().ItemInfo.Find(&ItemInfoScript::ItemType, itemType);
}
Ref<EquipMainStatScript> GetMainStat(std::int64_t itemType) {
  return Tables().EquipMainStat.Find(&EquipMainStatScript::itemType, itemType);
}

ItemRarity GetItemRarityEnum(std::int64_t itemType) {
  auto row = GetItemInfoScriptData(itemType);
  return row ? row->rarity : ItemRarity::None;
}
std::int32_t GetItemRarity(std::int64_t itemType) { return std::int32_t(GetItemRarityEnum(itemType)); }
// An unknown item matches no grade, not even 0, although GetItemRarity reports 0 for it.
bool CheckItemGrade(std::int64_t itemType, std::int32_t grade) {
  auto row = GetItemInfoScriptData(itemType);
  return row && std::int32_t(row->rarity) == grade;
}
std::int32_t GetItemName(std::int64_t itemType) {
  auto row = GetItemInfoScriptData(itemType);
  return row ? row->nameID : 0;
}
// Units are in the item catalogue too, so the unit id is first made into an item number of kind
// Unit.
std::int32_t GetUnitGrade(std::int32_t unitID) {
  return GetItemRarity(ExtendedHelper::GetItemTypeNum(ItemType::Unit, unitID));
}

ItemRarity GetRarity(const Ref<ItemData>& item) { return GetRarityTier(item).rarity; }
// An empty item and one without a row both give the default pair, so the two compare equal.
RarityTier GetRarityTier(const Ref<ItemData>& item) {
  auto row = item ? GetItemInfoScriptData(item->ItemType) : nullptr;
  return row ? RarityTier{row->rarity, row->itemTier} : RarityTier();
}

std::int64_t GetOvercomeEquipItem(std::int64_t itemType) {
  auto base = GetItemInfoScriptData(itemType);
  if (!base) return 0;
  // The same set holds several slots and rarities, so all three must fit: from a rarity 3 item of
  // set 20, the result is the rarity 4 item of set 20 with the same equip type. At the top rarity
  // nothing fits and the result is 0.
  auto next = Tables().ItemInfo.Find(&ItemInfoScript::setID, base->setID, [&](auto& row) {
    return std::int32_t(row.rarity) == std::int32_t(base->rarity) + 1 && ExtendedHelper::IsEquipItem(row) &&
           ExtendedHelper::GetItemEquipType(row) == ExtendedHelper::GetItemEquipType(base);
  });
  return next ? next->ItemType : 0;
}

Ref<EquipfixEnhanceInfoScript> TryGetFixEnhanceInfo(const ItemData& material) {
  // Other materials are turned away before the table is searched.
  if (!ExtendedHelper::IsFixEnhanceItem(material)) return {};
  return Tables().EquipfixEnhanceInfo.Find(&EquipfixEnhanceInfoScript::materialItemType, material.ItemType);
}
Ref<EquipFixAwakenInfoScript> TryGetFixAwakenInfo(const ItemData& material) {
  if (!ExtendedHelper::IsFixAwakenItem(material)) return {};
  return Tables().EquipFixAwakenInfo.Find(&EquipFixAwakenInfoScript::materialItemType, material.ItemType);
}

template <class Row>
static List<Ref<Row>> Parts(const Table<Row>& table, std::int32_t rarity, ItemEquipType slot) {
  // The tables are kept by group, not by slot, so slots of one group decompose into the same
  // parts.
  auto group = ExtendedHelper::GetItemEquipGroupType(slot);
  return table.All([&](auto& row) { return std::int32_t(row.equipRarity) == rarity && row.equipGroup == group; });
}
List<Ref<EquipDecompFixRewardScript>> TryGetDecompositionInfo(std::int32_t rarity, ItemEquipType slot) {
  return Parts(Tables().EquipDecompFixReward, rarity, slot);
}
List<Ref<EquipDecompRatioRewardScript>> TryGetDecompositionRarioRewardInfo(std::int32_t rarity, ItemEquipType slot) {
  return Parts(Tables().EquipDecompRatioReward, rarity, slot);
}

List<Ref<GachaInfoScript>> GetListGachaResultItemType(GachaResultItemType type) {
  return Tables().GachaInfo.All(&GachaInfoScript::gachaResultType, type);
}

List<Ref<RankerWarRewardData>> GetCurrentRankerWarRewardDatas(std::int64_t currentTax) {
  auto rewards = List<Ref<RankerWarRewardData>>::Empty();
  auto fullTax = GetConstValue(ConstDefType::RicepotTarnvelMax);
  for (auto& rank : Tables().AdminWarRankingInfo) {
    auto reward = New<RankerWarRewardData>();
    reward->Rank = rank->ranking;
    // The share grows with the tax up to its maximum: with a full tax of 1000 and a maximum of
    // 300, a tax of 250 gives 75. Multiplying comes first because 250 / 1000 would be 0 in whole
    // numbers. A full tax of 0 or less pays the maximum and avoids the division.
    auto share = currentTax >= fullTax || fullTax <= 0 ? rank->tarnvelTaxMax
                                                       : currentTax * rank->tarnvelTaxMax / fullTax;
    reward->Tarnvel = ExtendedHelper::ItemOf(Extension::ToID(ItemMaterialType::Tarnvel), share);
    // This part is fixed by rank and does not depend on the tax.
    reward->RewardItem = ExtendedHelper::ItemOf(rank->rewardItemType, rank->rewardItemVal);
    rewards.push_back(reward);
  }
  return rewards;
}

}  // namespace DataManager
