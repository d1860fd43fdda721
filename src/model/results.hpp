#pragma once
// Records that the client makes from what a reply brought, and what a few others can do.
#include "client.hpp"

// What a gacha drew, in order. Equipment and units that the change set brought are marked as new where
// they first appear; without a change set nothing is.
Ref<GachaItemInfoGroup> NewGachaItemInfoGroup(
    const Ref<ResultData>& addData, const List<Ref<GachaResultData>>& gachaResult);

// A purchase: what it gained, without the items that were spent on it.
Ref<ShopBuyData> NewShopBuyData(const List<Ref<UserPurchaseInfo>>& infos, const Ref<ResultData>& resultData);
List<Ref<ItemData>> GetRewardItems(const ShopBuyData& purchase);

// Whether a conditional stat counts against this unit, which fights in this region.
bool CheckUnit(const ConditionStatData& stat, const UnitInfoScript& unitinfo, Defines::UnitRegionType regionType);

// Keeps the unit in a party's slot, 0 to 5, from transforming. Other slots are ignored.
void Set(MetamorphosisData& data, int index, bool off);
