#pragma once
// Slots for the materials of equipment: a tap on an empty one lets the player choose an item, a tap on a
// filled one empties it.
#include "ui/items/equip_item_ui.hpp"
#include "ui/items/material_counts.hpp"

class ResourceSelect final : public EquipItemUI {
 public:
  using Chosen = std::function<void(Ref<ItemData>, int)>;    // the item, or none, and the slot's index
  Link<Node> iconWhenEmpty{this, "iconWhenEmpty"};
  Setting<bool> showIconWhenEmpty{this, "showIconWhenEmpty", false},
      showEnhanceTextWhenEmpty{this, "showEnhanceTextWhenEmpty", false};
  int index = 0;

  void Init(int slot, Chosen chosen) { index = slot; chosen_ = std::move(chosen); }
  void Init(const Ref<ItemData>& item) override;
  void SetCurSelectItem(List<Ref<ItemData>> items) { items_ = std::move(items); }
  void SetSelectSlotInit(std::int64_t enhance, Defines::ItemRarity rarity) {
    emptyEnhance_ = enhance;
    emptyRarity_ = rarity;
  }
  void ClickButton();

 private:
  void Start() override;
  List<Ref<ItemData>> items_;                                // may be put in
  Chosen chosen_;
  std::int64_t emptyEnhance_ = -1;
  Defines::ItemRarity emptyRarity_{};
};

// The slot's frame, with what the player holds and what goes in.
class ResourceSelectUI final : public MaterialCounts {
 public:
  Link<ResourceSelect> rewardUI{this, "rewardUI"};
  int index = 0;
  Ref<ItemData> itemData;

  void Init() { Init(itemData, itemData ? itemData->ItemCount : 0, 0); }
  void Init(const Ref<ItemData>& item, std::int64_t used, std::int64_t needed);
  void Init(int slot, ResourceSelect::Chosen chosen) { index = slot; rewardUI->Init(slot, std::move(chosen)); }
  void SetSelectSlotInit(std::int64_t enhance, Defines::ItemRarity rarity) {
    rewardUI->SetSelectSlotInit(enhance, rarity);
  }
  void SetCurSelectItem(List<Ref<ItemData>> items) { rewardUI->SetCurSelectItem(std::move(items)); }
  void UpdateRarityImage(const ItemInfoScript& item) { ShowFrame(item); }
};
