/*
 * Shows what a recipe consumes and lets the player pick the piece of equipment for it. A cell
 * draws either an equipment place or a countable material, depending on whether the entry carries
 * a recipe. A click on an equipment place goes to the list's Choose, which opens one of two popups
 * with the recipe's id, the earlier choice and a callback. The popup works out the fitting things
 * from that id itself, and the uid it confirms comes back through the callback as
 * OnEquipmentChosen. The list does not store the choice, so whoever listens has to hand it a new
 * entry. A separate popup shows the cost of each transmission step.
 */
#include "screens/items/craft_materials.hpp"

#include "model/popups/items.hpp"
#include "model/rules/item_numbers.hpp"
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

// With itemType set, slot and tier keep their defaults, so test itemType before reading those two.
// The rarity is filled in for both kinds, because the name's color and the awakening icons depend
// on it.
struct Wanted {
  std::int64_t itemType = 0;  // none: any of these
  ItemEquipType slot{};
  int rarity = 0, tier = 0;
  int enhance = 0, awake = 0;
};
// Reduces a recipe to what its equipment place accepts. A transmission is described by its result
// and leaves enhance and awake at 0, so Init shows neither of them for it.
Wanted WantedBy(const ItemCraftScript& recipe) {
  if (Recipes::IsTransmission(recipe)) {  // the like of what is made
    auto made = DataManager::GetItemInfoScriptData(recipe.resultType);
    if (!made) return {};
    return {.slot = ExtendedHelper::GetItemEquipType(made->ItemType),
            .rarity = int(made->rarity),
            .tier = int(made->itemTier)};
  }
  // Both remaining cases share these two minimums, while value 1 changes its meaning with the
  // condition type: for ItemType it is an item type, otherwise a rarity. A value 1 of 4 therefore
  // means rarity 4 unless the condition is ItemType.
  int enhance = int(recipe.materialEquipConditionValue2), awake = recipe.materialEquipAwake;
  if (auto item = recipe.materialEquipConditionValue1;
      recipe.materialEquipConditionType == MaterialEquipConditionType::ItemType)
    return {.itemType = item, .rarity = DataManager::GetItemRarity(item), .enhance = enhance, .awake = awake};
  return {.slot = ItemEquipType(recipe.materialEquipConditionValue3),
          .rarity = int(recipe.materialEquipConditionValue1),
          .tier = int(recipe.materialTier),
          .enhance = enhance,
          .awake = awake};
}
// A certain item goes by its own name. Otherwise the name is put together from a text with two
// places, rarity with tier first and the slot second.
std::string NameOf(const Wanted& wanted) {
  constexpr int RarityAndSlot = 39159;
  if (wanted.itemType) return Managers::String().GetString(DataManager::GetItemName(wanted.itemType));
  return Format(Managers::String().GetString(RarityAndSlot),
                GameTexts::GetEquipItemRarityToString(wanted.rarity, wanted.tier),
                GameTexts::GetEquipSlotString(wanted.slot));
}

}  // namespace

// Draws the place either filled or empty. If no item is found for chosenUID, the place counts as
// empty and describes what fits.
void ItemCraftEquipItemInfo::Init(const ItemCraftScript& recipe, std::int64_t chosenUID) {
  auto wanted = WantedBy(recipe);
  auto chosen = ZKUserInfo::GetItemInfo(chosenUID);
  itemNameText->SetPlain(chosen ? GameTexts::GetItemName(*chosen) : NameOf(wanted));
  // The color follows the recipe's rarity even when a chosen item gives the name.
  itemNameText->SetColor(GameTexts::GetEquipItemRarityToStringColor(wanted.rarity));
  chosenItem->node().SetActive(bool(chosen));
  equipIcon->node().SetActive(!chosen);
  // The player's things are searched only while the place is empty, since the left side already
  // settles it for a filled one.
  equipRedDot->SetActive(!chosen && !Recipes::UsableEquipment(recipe).empty());
  enhanceText->node().SetActive(!chosen && wanted.enhance > 0);
  enhanceText->SetText(wanted.enhance);
  // Cleared before the early return, or a place that has just been filled would keep the awakening
  // icons of its empty state.
  awakenings_.Clear();
  if (chosen) return chosenItem->Init(chosen);
  for (int i = 0; i < wanted.awake; ++i)
    Run(Icons::LoadWeaponGradeIconAsync(&awakenings_.Add(), wanted.rarity, Icons::GradeSize::M));
  if (wanted.itemType) Run(Icons::LoadResourceIconAsync(equipIcon, wanted.itemType, Icons::Scale::Medium));
  else Run(Icons::LoadEquipTypeIcon(equipIcon, wanted.slot));
}

// The list --------------------------------------------------------------------------------------

void ItemCraftMaterialScrollViewItem::Init(const CraftMaterial& material, int) {
  // Kept because the click handlers read it later, in TooltipOpen and in the list's Choose.
  info = material;
  bool equipment = bool(material.usesEquipment);
  itemCraftEquipItemInfo->node().SetActive(equipment);
  materialRewardUI->node().SetActive(!equipment);
  tooltip->node().SetActive(!equipment);
  if (equipment) itemCraftEquipItemInfo->Init(*material.usesEquipment, material.chosenUID);
  else materialRewardUI->Init(material.itemType, material.count);
}
// Relies on info.itemType, which is meant for countable materials. Init hides the button for
// equipment entries, so those do not get here.
void ItemCraftMaterialScrollViewItem::TooltipOpen() {
  auto tip = New<PBToolTipTouchOff>();
  tip->type = Define::ETOOLTIP_TYPE::PopupItemShortcutTooltip;
  tip->direction = Define::ETOOLTIP_TYPE_DIRECTION::DIRECTION_LEFT_CENTER;
  tip->itemType = info.itemType;
  ShowTipAt(tooltip->node(), tip);
}

// The handlers look at item.info when clicked, not when subscribed, so a cell that has since been
// given another material acts on the new one.
void ItemCraftMaterialScrollView::InitFirstItem(ItemCraftMaterialScrollViewItem& item) {
  item.tooltip->clicked.Subscribe(&item, [&item] { item.TooltipOpen(); });
  item.itemCraftEquipItemInfo->itemBtn->clicked.SubscribeFirst(0.5, &item, [this, &item] { Choose(item.info); });
}
// Needs an entry with usesEquipment set, as it is dereferenced without a test. The button that
// leads here belongs to the part that Init activates only for such entries.
void ItemCraftMaterialScrollView::Choose(const CraftMaterial& place) {
  // The two popups take different argument types with the same three fields, so a template lambda
  // fills in either of them.
  auto open = [&]<class Arg>(EPOPUP_TYPE popup, Ref<Arg> choice) {
    choice->craftID = place.usesEquipment->craftID;
    choice->currentSelectItemUID = place.chosenUID;
    // The popup may call back after this list is gone. The Handle is tested first, and the choice
    // is then dropped.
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

// Both popups differ only in their argument type. Because the base depends on Arg, its members
// have to be reached through this-> or a qualified name.
template <class Arg>
class ChooseCraftMaterial final : public PickOne<Arg> {
 public:
  Link<Node> emptyText{this, "emptyText"}, materialAddText{this, "materialAddText"};

 private:
  void Start() override {
    PickOne<Arg>::Start();
    auto recipe = Tables().ItemCraft.Find(&ItemCraftScript::craftID, this->arg->craftID);
    // An unknown craftID gives an empty list, so the popup opens with the empty text instead of
    // failing.
    auto usable = recipe ? GodInventoryInfo::SortItemPriority(Recipes::UsableEquipment(*recipe))
                         : List<Ref<ItemData>>();
    emptyText->SetActive(usable.empty());
    materialAddText->SetActive(!usable.empty());
    // Set before the things are offered, so that the earlier choice is already known by then.
    this->scrollView->pickedBefore = this->arg->currentSelectItemUID;
    this->Offer(usable);
  }
  // Hands back only the uid. For a popup opened by Choose, this ends in OnEquipmentChosen.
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

  // Can be called again for another row, as the old cost cells are cleared first. Gold is shown
  // like a material and comes first, but is left out at 0: some gold and two materials make three
  // cells, no gold makes two.
  void Init(const TransmissionMaterialScript& row) {
    constexpr std::int64_t Gold = Extension::ToID(ItemCoinType::Gold);
    enhanceText->SetText(row.enhance);
    costs_.Clear();
    auto cost = Recipes::CostOf(row);
    if (cost.gold > 0) costs_.Add().Init(Gold, cost.gold);
    for (auto [item, count] : cost.materials) costs_.Add().Init(item, count);
  }

 private:
  // Declared after origin, because members are initialized in the order of declaration and this
  // one is built from it.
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
    // The rows appear in the order of the argument's list, without sorting or filtering.
    for (auto& row : arg->materialList) rows_.Add().Init(*row);
  }
  Copies<TransmissionMaterialInfo> rows_{origin};
};

static const Registered<TransmissionMaterialInfo> step("TransmissionMaterialInfo");
// The example sets only the recipe. No action is given, which Confirm allows for.
static const RegisteredPopup<PopupItemCraftEquipItemSelect> choice(
    "PopupItemCraftEquipItemSelect",
    {.example = Examples::Of<PBItemCraftEquipItemSelect>([](auto& arg) { arg.craftID = 5; })});
static const RegisteredPopup<PopupCraftTransmissionMaterialSelect> transmitted(
    "PopupCraftTransmissionMaterialSelect",
    {.example = Examples::Of<PBCraftTransmissionMaterialSelect>([](auto& arg) { arg.craftID = 6; })});
static const RegisteredPopup<PopupTransmissionMaterialInfo> costs(
    "PopupTransmissionMaterialInfo", {.example = Examples::Of<PBTransmissionMaterialInfo>([](auto& arg) {
                                        for (auto& row : Tables().TransmissionMaterial) arg.materialList.push_back(row);
                                      })});

}  // namespace
