#pragma once
// The god inventory: items registered for account-wide stats. Groups have an id, their items a position
// counted from 1.
#include "client.hpp"

struct GodInventoryFilterData : engine::Shared {  // what one tab of the screen shows
  Define::EGOD_INVENTORY_TAB type{};
  std::vector<Define::EGOD_INVENTORY_FILTER> filterList;
  std::vector<Defines::EStatType> statFilterList;
  bool bFirstStatFilterSave = false;  // until then every stat passes

  void InitFilterData(Define::EGOD_INVENTORY_TAB tab);  // everything switched on
};

struct GodInventoryInfo : engine::Shared {
  using Items = List<Ref<ItemData>>;

  List<Ref<GodInventoryData>> GodInventoryList = List<Ref<GodInventoryData>>::Empty();
  List<Ref<GodInventoryEventData>> GodInventoryEventList = List<Ref<GodInventoryEventData>>::Empty();
  List<Ref<GodInventoryEnhanceData>> GodInventoryEnhanceDataList = List<Ref<GodInventoryEnhanceData>>::Empty();
  List<Ref<GodInventoryEnhanceItemData>> GodInventoryEnhanceItemDataList =
      List<Ref<GodInventoryEnhanceItemData>>::Empty();
  List<Ref<GodInventoryFilterData>> GodInventoryFilterList = List<Ref<GodInventoryFilterData>>::Empty();

  // Filters of the tabs
  void InitFilterData();
  void InitFilterData(Define::EGOD_INVENTORY_TAB tab);
  Ref<GodInventoryFilterData> GetFilterData(Define::EGOD_INVENTORY_TAB tab) const;
  void SetFilterData(const Ref<GodInventoryFilterData>& data);
  bool CheckStatFilter(Define::EGOD_INVENTORY_TAB tab, Defines::EStatType stat) const;

  // Records from the server take the place of the old ones
  void SetGodInventoryData(const Ref<GodInventoryData>& data);
  void SetGodInventoryData(const List<Ref<GodInventoryData>>& datas);
  void SetGodInventoryEventData(const Ref<GodInventoryEventData>& data);
  void SetGodInventoryEventData(const List<Ref<GodInventoryEventData>>& datas);
  void RemoveGodIventoryEventData(int godInventoryEventID);
  void SetGodInventoryEnhanceData(const Ref<GodInventoryEnhanceData>& data);
  void SetGodInventoryEnhanceData(const List<Ref<GodInventoryEnhanceData>>& datas);
  void SetGodInventoryEnhanceItemData(const Ref<GodInventoryEnhanceItemData>& data);
  void SetGodInventoryEnhanceItemData(const List<Ref<GodInventoryEnhanceItemData>>& datas);
  Ref<GodInventoryEnhanceData> GetGodInventoryEnhanceData(Defines::GodInventoryCategory category) const;
  Ref<GodInventoryEnhanceItemData> GetGodInventoryEnhanceItemData(Defines::GodInventoryCategory category) const;

  // What is registered
  Ref<GodInventoryData> GetCollectionData(int index) const;
  Ref<GodInventoryEventData> GetCollectionEventData(int id) const;
  static Defines::GodInventoryType GetGodInventoryType(Defines::GodInventoryCategory category);
  bool CheckClearedCollectionItem(Defines::GodInventoryType type, int id, int position) const;
  // Whether all of it is; counts what is.
  bool CheckClearedCollectionGroup(Defines::GodInventoryType type, int id, int& clearCount) const;

  // The player's items that can be given away: not locked, not worn
  static Items GetFindItemList(std::int64_t itemType);
  // Awakened at most so far; without isSameAwake less.
  static Items GetFindItemList(std::int64_t itemType, int awake, bool isSameAwake = true);
  // Those of that kind that are awakened exactly so far
  static Items GetEquipItemList(const Items& items, std::int64_t itemType, int awake);
  static Items FindBindItem(const Items& items, Defines::ItemBindType type);
  static Items SortItemPriority(const Items& items);  // the least valuable first
  static Items ItemEnhanceOrderByDesc(const Items& items);
};
