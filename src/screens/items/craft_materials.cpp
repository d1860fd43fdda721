#include "screens/items/craft_materials.hpp"

#include "model/popups/items.hpp"
#include "model/rules/items.hpp"
#include "state/gods/god_inventory.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/items/recipes.hpp"
#include "ui/items/pick_one.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/tip_at.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// What fits: a certain thing, or any of a slot, rarity and tier -----------------------------------

namespace {

struct Wanted {
  std::int64_t itemType = 0;
  ItemEquipType slot{};
  int rarity = 0;
  std::string name;
};
Wanted WantedBy(const ItemCraftScript& recipe) {
  constexpr int RarityAndSlot = 39159;
  Wanted wanted;
  if (recipe.materialEquipConditionType == MaterialEquipConditionType::ItemType &&
      !Recipes::IsTransmission(recipe)) {
    wanted.itemType = recipe.materialEquipConditionValue1;
    wanted.slot = ExtendedHelper::GetItemEquipType(wanted.itemType);
    wanted.rarity = DataManager::GetItemRarity(wanted.itemType);
    wanted.name = Managers::String().GetString(DataManager::GetItemName(wanted.itemType));
    return wanted;
  }
  bool same = Recipes::IsTransmission(recipe);  // as what is made
  wanted.slot = same ? ExtendedHelper::GetItemEquipType(recipe.resultType)
                     : ItemEquipType(recipe.materialEquipConditionValue3);
  wanted.rarity =
      same ? DataManager::GetItemRarity(recipe.resultType) : int(recipe.materialEquipConditionValue1);
  wanted.name = Format(Managers::String().GetString(RarityAndSlot),
                       GameTexts::GetEquipItemRarityToString(wanted.rarity, int(recipe.materialTier)),
                       GameTexts::GetEquipSlotString(wanted.slot));
  return wanted;
}

}  // namespace

void ItemCraftEquipItemInfo::Init(const ItemCraftScript& recipe, std::int64_t chosenUID) {
  auto wanted = WantedBy(recipe);
  auto chosen = ZKUserInfo::GetItemInfo(chosenUID);
  itemNameText->SetPlain(chosen ? GameTexts::GetItemName(*chosen) : wanted.name);
  itemNameText->SetColor(GameTexts::GetEquipItemRarityToStringColor(wanted.rarity));
  chosenItem->node().SetActive(bool(chosen));
  equipIcon->node().SetActive(!chosen);
  equipRedDot->SetActive(!chosen && !Recipes::UsableEquipment(recipe).empty());
  if (chosen) chosenItem->Init(chosen);
  else if (wanted.itemType)
    Run(Icons::LoadResourceIconAsync(equipIcon, wanted.itemType, Icons::Scale::Medium));
  else Run(Icons::LoadEquipTypeIcon(equipIcon, wanted.slot));
}

// The list --------------------------------------------------------------------------------------

void ItemCraftMaterialScrollViewItem::Init(const CraftMaterial& material, int) {
  info = material;
  bool equipment = bool(material.usesEquipment);
  itemCraftEquipItemInfo->node().SetActive(equipment);
  materialRewardUI->node().SetActive(!equipment);
  tooltip->node().SetActive(!equipment);
  if (equipment) itemCraftEquipItemInfo->Init(*material.usesEquipment, material.chosenUID);
  else materialRewardUI->Init(material.itemType, material.count);
}
void ItemCraftMaterialScrollViewItem::TooltipOpen() {
  auto tip = New<PBToolTipTouchOff>();
  tip->type = Define::ETOOLTIP_TYPE::PopupItemShortcutTooltip;
  tip->direction = Define::ETOOLTIP_TYPE_DIRECTION::DIRECTION_LEFT_CENTER;
  tip->itemType = info.itemType;
  ShowTipAt(tooltip->node(), tip);
}

void ItemCraftMaterialScrollView::InitFirstItem(ItemCraftMaterialScrollViewItem& item) {
  item.tooltip->clicked.Subscribe(&item, [&item] { item.TooltipOpen(); });
  item.itemCraftEquipItemInfo->itemBtn->clicked.SubscribeFirst(0.5, &item,
                                                               [this, &item] { Choose(item.info); });
}
void ItemCraftMaterialScrollView::Choose(const CraftMaterial& place) {
  auto open = [&]<class Arg>(EPOPUP_TYPE popup, Ref<Arg> choice) {
    choice->craftID = place.usesEquipment->craftID;
    choice->currentSelectItemUID = place.chosenUID;
    choice->action = [self = Handle<ItemCraftMaterialScrollView>(this)](std::int64_t uid) {
      if (self) self->OnEquipmentChosen.Fire(uid);
    };
    Managers::Popup().ShowPopupBox(popup, choice);
  };
  if (Recipes::IsTransmission(*place.usesEquipment))
    open(EPOPUP_TYPE::PopupCraftTransmissionMaterialSelect, New<PBCraftTransmissionMaterialSelect>());
  else open(EPOPUP_TYPE::PopupItemCraftEquipItemSelect, New<PBItemCraftEquipItemSelect>());
}

static const Registered<ItemCraftEquipItemInfo> place("ItemCraftEquipItemInfo");
static const Registered<ItemCraftMaterialScrollViewItem> cell("ItemCraftMaterialScrollViewItem");
static const Registered<ItemCraftMaterialScrollView> list("ItemCraftMaterialScrollView");

// Which of the player's things is used up ---------------------------------------------------------

namespace {

template <class Arg>
class ChooseCraftMaterial final : public PickOne<Arg> {
 public:
  Link<Node> emptyText{this, "emptyText"}, materialAddText{this, "materialAddText"};

 private:
  void Start() override {
    PickOne<Arg>::Start();
    auto recipe = Tables().ItemCraft.Find(&ItemCraftScript::craftID, this->arg->craftID);
    auto usable = recipe ? GodInventoryInfo::SortItemPriority(Recipes::UsableEquipment(*recipe))
                         : List<Ref<ItemData>>();
    emptyText->SetActive(usable.empty());
    materialAddText->SetActive(!usable.empty());
    this->scrollView->pickedBefore = this->arg->currentSelectItemUID;
    this->Offer(usable);
  }
  void Confirm(const Ref<ItemData>& item) override {
    if (this->arg->action) this->arg->action(item->ItemUID);
  }
};
using PopupItemCraftEquipItemSelect = ChooseCraftMaterial<PBItemCraftEquipItemSelect>;
using PopupCraftTransmissionMaterialSelect = ChooseCraftMaterial<PBCraftTransmissionMaterialSelect>;

// What a transmission costs, by how far the thing was enhanced ---------------------------------------

class TransmissionMaterialInfo final : public Component {
 public:
  Link<ZWTMPro> enhanceText{this, "enhanceText"};
  Link<ResourceRewardUI> origin{this, "origin"};  // copied for each material

  void Init(const TransmissionMaterialScript& row) {
    constexpr std::int64_t Gold = Extension::ToID(ItemCoinType::Gold);
    enhanceText->SetText(row.enhance);
    costs_.Clear();
    if (row.costGold > 0) costs_.Add().Init(Gold, row.costGold);
    for (auto [item, count] : {std::pair(row.material1Type, row.cost1Count),
                               {row.material2Type, row.cost2Count},
                               {row.material3Type, row.cost3Count},
                               {row.material4Type, row.cost4Count}})
      if (item > 0) costs_.Add().Init(item, count);
  }

 private:
  Copies<ResourceRewardUI> costs_{origin};
};

class PopupTransmissionMaterialInfo final : public PopupOf<PBTransmissionMaterialInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<TransmissionMaterialInfo> origin{this, "origin"};  // copied for each step

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    rows_.Clear();
    for (auto& row : arg->materialList) rows_.Add().Init(*row);
  }
  Copies<TransmissionMaterialInfo> rows_{origin};
};

static const Registered<TransmissionMaterialInfo> step("TransmissionMaterialInfo");
static const RegisteredPopup<PopupItemCraftEquipItemSelect> choice(
    "PopupItemCraftEquipItemSelect",
    {.example = Examples::Of<PBItemCraftEquipItemSelect>([](auto& arg) { arg.craftID = 5; })});
static const RegisteredPopup<PopupCraftTransmissionMaterialSelect> transmitted(
    "PopupCraftTransmissionMaterialSelect",
    {.example = Examples::Of<PBCraftTransmissionMaterialSelect>([](auto& arg) { arg.craftID = 6; })});
static const RegisteredPopup<PopupTransmissionMaterialInfo> costs(
    "PopupTransmissionMaterialInfo", {.example = Examples::Of<PBTransmissionMaterialInfo>([](auto& arg) {
                                        for (auto& row : Tables().TransmissionMaterial)
                                          arg.materialList.push_back(row);
                                      })});

}  // namespace
