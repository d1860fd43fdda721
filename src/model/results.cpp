#include "model/results.hpp"

#include "model/rules/item_numbers.hpp"

namespace {

bool Brought(const ResultData& changes, const ItemData& drawn) {
  auto any = [](auto& list, auto&& same) { return std::any_of(list.begin(), list.end(), same); };
  switch (ExtendedHelper::GetItemType(drawn)) {
    case Defines::ItemType::Equipment:
      return any(changes.changeItems, [&](auto& change) { return change->changeData->ItemType == drawn.ItemType; });
    case Defines::ItemType::Unit:
      return any(changes.changeUnits,
                 [&](auto& change) { return change->changeData->UnitID == ExtendedHelper::GetItemType2ID(drawn); });
    default: return false;
  }
}

}  // namespace

Ref<GachaItemInfoGroup> NewGachaItemInfoGroup(
    const Ref<ResultData>& addData, const List<Ref<GachaResultData>>& gachaResult) {
  auto group = New<GachaItemInfoGroup>(List<Ref<GachaItemInfo>>::Empty());
  auto& entries = group->listGachaItemInfo;
  for (auto& result : gachaResult) {
    auto& drawn = result->gachaResult;
    bool repeated = std::any_of(entries.begin(), entries.end(),
                                [&](auto& entry) { return entry->itemData->ItemType == drawn->ItemType; });
    bool isNew = addData && !repeated && Brought(*addData, *drawn);
    entries.push_back(New<GachaItemInfo>(isNew, Random::Range(0, 99), drawn, result->rewardData));
  }
  return group;
}

Ref<ShopBuyData> NewShopBuyData(const List<Ref<UserPurchaseInfo>>& infos, const Ref<ResultData>& resultData) {
  auto gained = List<Ref<ChangeItemData>>::Empty();
  for (auto& change : resultData->changeItems) if (change->changeData->UsedCount <= 0) gained.push_back(change);
  return New<ShopBuyData>(infos, gained, resultData->changePost);
}

List<Ref<ItemData>> GetRewardItems(const ShopBuyData& purchase) {
  auto items = List<Ref<ItemData>>::Empty();
  for (auto& change : purchase.ChangeItems) items.push_back(change->changeData);
  return items;
}

bool CheckUnit(const ConditionStatData& stat, const UnitInfoScript& unitinfo, Defines::UnitRegionType regionType) {
  if (stat.val == 0) return false;
  if (int(stat.limitRegion) >= 1 && stat.limitRegion != regionType) return false;
  if (int(stat.limitUnitClass) >= 0 && int(stat.limitUnitClass) != int(unitinfo.classType) % 100) return false;
  return stat.limitUnitID < 1 || stat.limitUnitID == unitinfo.unitID;
}

void Set(MetamorphosisData& data, int index, bool off) {
  bool* const slots[] = {&data.TFOff1, &data.TFOff2, &data.TFOff3, &data.TFOff4, &data.TFOff5, &data.TFOff6};
  if (index >= 0 && index < int(std::size(slots))) *slots[index] = off;
}
