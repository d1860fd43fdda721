#pragma once
// Slots for the materials of equipment: a tap on an empty one lets the player choose an item, a tap on a
// filled one empties it.
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

// A piece of equipment in a cell.
class EquipItemUI : public Component {
 public:
  Link<Image> rarityImage{this, "rarityImage"}, iconImage{this, "iconImage"};
  Link<Node> enhanceObj{this, "enhanceObj"}, acceImageObj{this, "acceImageObj"};
  Link<ZWTMPro> enhanceText{this, "enhanceText"};
  Ref<ItemData> info;                                        // none: an empty cell

  virtual void Init(const Ref<ItemData>& item);

 protected:
  void Reset();
  Task<> UpdateUI();
  static void Show(const Link<Node>& part, bool shown) { if (part) part->SetActive(shown); }
  void ShowFrame(Defines::ItemRarity rarity);
  int turn_ = 0;                                             // a late picture of an earlier item is dropped
};

class ResourceSelect final : public EquipItemUI {
 public:
  using Chosen = std::function<void(Ref<ItemData>, int)>;    // the item, or none, and the slot's index
  Link<Node> iconWhenEmpty{this, "iconWhenEmpty"};
  Setting<bool> showIconWhenEmpty{this, "showIconWhenEmpty", false}, showEnhanceTextWhenEmpty{this, "showEnhanceTextWhenEmpty", false};
  int index = 0;

  void Init(int slot, Chosen chosen) { index = slot; chosen_ = std::move(chosen); }
  void Init(const Ref<ItemData>& item) override;
  void SetCurSelectItem(List<Ref<ItemData>> items) { items_ = std::move(items); }
  void SetSelectSlotInit(std::int64_t enhance, Defines::ItemRarity rarity) { emptyEnhance_ = enhance; emptyRarity_ = rarity; }
  void ClickButton();

 private:
  void Start() override;
  List<Ref<ItemData>> items_;                                // may be put in
  Chosen chosen_;
  std::int64_t emptyEnhance_ = -1;
  Defines::ItemRarity emptyRarity_{};
};

// The slot's frame, with what the player holds and what goes in.
class ResourceSelectUI final : public Component {
 public:
  Link<Image> rarityImage{this, "rarityImage"}, useCountBack{this, "useCountBack"};
  Link<ResourceIconUI> iconImage{this, "iconImage"};
  Link<ResourceSelect> rewardUI{this, "rewardUI"};
  Link<ZWTMPro> useCountTxt{this, "useCountTxt"}, centerUseCountTxt{this, "centerUseCountTxt"}, curCountTxt{this, "curCountTxt"};
  Setting<bool> changeHaveCount{this, "changeHaveCount", false};  // the player chooses the amount; else one is needed
  Link<Button> clearBtn{this, "clearBtn"};
  std::int64_t HaveCount = 0, UseCount = 0, maxCount = 0;
  int index = 0;
  Ref<ItemData> itemData;

  void Init() { Init(itemData, itemData ? itemData->ItemCount : 0, 0); }
  void Init(const Ref<ItemData>& item, std::int64_t used, std::int64_t needed);
  void Init(int slot, ResourceSelect::Chosen chosen) { index = slot; rewardUI->Init(slot, std::move(chosen)); }
  void SetSelectSlotInit(std::int64_t enhance, Defines::ItemRarity rarity) { rewardUI->SetSelectSlotInit(enhance, rarity); }
  void SetCurSelectItem(List<Ref<ItemData>> items) { rewardUI->SetCurSelectItem(std::move(items)); }
  void UpdateUI();
  void UpdateRarityImage(const ItemInfoScript& item);
};
