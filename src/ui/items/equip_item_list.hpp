#pragma once
// The player's things as a list of cards of which one is chosen, or many to be taken apart. Who owns it fills it:
//
//   list->SetItemList(ZKUserInfo::GetBag(tab, mode)), list->ReloadData();
//   list->selectItem.Changed().Subscribe(this, [this](std::int64_t uid) { ... });
#include "engine/event.hpp"
#include "state/equipment/bag.hpp"
#include "ui/items/equip_item_ui.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/lists/base_scroll_view.hpp"

class EquipItemScrollViewItem final : public BaseScrollViewItem<Ref<ItemData>> {
 public:
  Link<EquipItemUI> equipItem{this, "equipItem"};
  Link<Node> selectObj{this, "selectObj"};
  Link<Node> equippedObj{this, "equippedObj", Optional};     // the chosen unit wears it
  Link<Node> LockIconObj{this, "LockIconObj", Optional};
  Link<Node> bonusObj{this, "bonusObj", Optional};           // a gift that somebody likes better
  Link<ZWTMPro> bonusPer{this, "bonusPer", Optional};
  Link<Image> bonusIcon{this, "bonusIcon", Optional};
  Ref<ItemData> info;

  void Init(const Ref<ItemData>& item, int index) override;
  void Mark(bool selected) { selectObj->SetActive(selected); }
  void EquippedOnOff(bool worn);
  void SetLocked();
  void SetBonusItem(bool applies);

 private:
  void SetBonusInfo();
};

class EquipItemScrollView final : public BaseRecycleAbleScrollView<EquipItemScrollViewItem, Ref<ItemData>> {
 public:
  Link<Node> noHaveNotice{this, "noHaveNotice", Optional};

  Value<std::int64_t> selectItem;                            // 0: none. A click tells it again.
  std::vector<std::int64_t> selectMaterialItems;             // chosen together, in that order
  bool selectsMany = false;                                  // a click adds to them
  Ref<UnitData> unit;                                        // whose things are marked
  Ref<UnitInfoScript> friendOfGifts;                         // who would get them

  template <class Range>
  void Fill(const Range& items) {
    SetItemList(items);
    if (noHaveNotice) noHaveNotice->SetActive(itemDataList.empty());
    ReloadData();
  }
  void Redraw() { for (auto& cell : items) if (cell && cell->info) Draw(*cell); }

  bool GetSelected(std::int64_t uid) const {
    return std::ranges::find(selectMaterialItems, uid) != selectMaterialItems.end();
  }
  bool SelectMaterial(std::int64_t uid);  // false when there are as many as can be taken apart at once
  void CancelMaterial(std::int64_t uid);
  void ClearMaterials();
  List<Ref<ItemData>> SelectAllOf(Defines::ItemRarity rarity);  // those that have not grown; gives the new ones
  void ShowSelected();                                       // scrolls there

 private:
  void Start() override;
  void SetItem(EquipItemScrollViewItem& cell, int index) override;
  void CreatePoolItem(EquipItemScrollViewItem& cell) override;
  void Draw(EquipItemScrollViewItem& cell);
  std::size_t Most() const;
};

// For popups that let the player pick one: it begins with the one that was picked before, or the first.
class EquipItemSelectScrollView final : public BaseScrollView<EquipItemScrollViewItem, Ref<ItemData>> {
 public:
  std::int64_t pickedBefore = 0;                             // its uid
  bool beginsWithFirst = true;                               // false: the player has to pick himself
  void Choose(EquipItemScrollViewItem* chosen) { for (auto& item : GetItem()) item->Mark(item.get() == chosen); }

 private:
  void Start() override;
  void InitFirstItem(EquipItemScrollViewItem& item) override;
};
