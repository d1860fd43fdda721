#pragma once
// What a recipe takes: the piece of equipment that it uses up, chosen by the player, and countable materials.
#include "ui/items/equip_item_ui.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/reward_cell.hpp"

struct CraftMaterial {
  std::int64_t itemType = 0, count = 0;  // of a countable one
  Ref<ItemCraftScript> usesEquipment;    // the recipe, in the place for its piece of equipment,
  std::int64_t chosenUID = 0;            // and what was chosen for it
  bool operator==(const CraftMaterial&) const = default;
};

// The place for the piece of equipment. Empty, it says what fits, and is marked if the player has such a
// thing.
class ItemCraftEquipItemInfo final : public Component {
 public:
  Link<EquipItemUI> chosenItem{this, "chosenItem"};
  Link<Image> equipIcon{this, "equipIcon"};
  Link<Node> equipRedDot{this, "equipRedDot"};
  Link<ZWTMPro> enhanceText{this, "enhanceText"};  // at least that far
  Link<Image> transcendObj{this, "transcendObj"};  // copied for each awakening
  Link<ZWTMPro> itemNameText{this, "itemNameText"};
  Link<Button> itemBtn{this, "itemBtn"};

  void Init(const ItemCraftScript& recipe, std::int64_t chosenUID);

 private:
  Copies<Image> awakenings_{transcendObj};
};

class ItemCraftMaterialScrollViewItem final : public BaseScrollViewItem<CraftMaterial> {
 public:
  Link<ResourceRewardUI> materialRewardUI{this, "materialRewardUI"};
  Link<ItemCraftEquipItemInfo> itemCraftEquipItemInfo{this, "itemCraftEquipItemInfo"};
  Link<Button> tooltip{this, "tooltip"};  // where the material is found
  CraftMaterial info;

  void Init(const CraftMaterial& material, int index) override;
  void TooltipOpen();
};

class ItemCraftMaterialScrollView final : public BaseScrollView<ItemCraftMaterialScrollViewItem, CraftMaterial> {
 public:
  Event<std::int64_t> OnEquipmentChosen;  // its uid

 private:
  void InitFirstItem(ItemCraftMaterialScrollViewItem& item) override;
  void Choose(const CraftMaterial& place);
};
