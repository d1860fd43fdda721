#pragma once
// The god inventory: items registered for account-wide stats.
#include "client.hpp"

struct GodInventoryFilterData : engine::Shared {  // what one tab of the screen shows
  Define::EGOD_INVENTORY_TAB type{};
  std::vector<Define::EGOD_INVENTORY_FILTER> filterList;
  std::vector<Defines::EStatType> statFilterList;
  bool bFirstStatFilterSave = false;              // until then every stat passes
};

struct GodInventoryInfo : engine::Shared {
  List<Ref<GodInventoryData>> GodInventoryList = List<Ref<GodInventoryData>>::Empty();
  List<Ref<GodInventoryEventData>> GodInventoryEventList = List<Ref<GodInventoryEventData>>::Empty();
  List<Ref<GodInventoryEnhanceData>> GodInventoryEnhanceDataList = List<Ref<GodInventoryEnhanceData>>::Empty();
  List<Ref<GodInventoryEnhanceItemData>> GodInventoryEnhanceItemDataList = List<Ref<GodInventoryEnhanceItemData>>::Empty();
  List<Ref<GodInventoryFilterData>> GodInventoryFilterList = List<Ref<GodInventoryFilterData>>::Empty();
};
