/*
 * Draws the player's items as cards and keeps track of the chosen ones. In the recycled list, a
 * click forces the card's uid into selectItem, whose watcher redraws the cards; the owner can
 * listen to the same value and call SelectMaterial or CancelMaterial when several are wanted. Draw
 * marks a card from selectMaterialItems or from selectItem, as selectsMany says. The simpler list
 * for popups keeps no current choice: it fires OnItemClick, once by itself if it has a card to
 * begin with, and then for clicks.
 */
#include "ui/items/equip_item_list.hpp"

#include "core/zelv_setting.hpp"
#include "model/rules/items.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/friendship_gifts.hpp"
#include "state/units/units.hpp"
#include "tables/constants.hpp"

using namespace Defines;

// A card ----------------------------------------------------------------------------------------

void EquipItemScrollViewItem::Init(const Ref<ItemData>& item, int) {
  info = item;
  equipItem->node().SetActive(bool(item));
  equipItem->Init(item);
  SetBonusInfo();
  SetLocked();
}
void EquipItemScrollViewItem::SetLocked() {
  if (LockIconObj) LockIconObj->SetActive(info && ExtendedHelper::IsEquipItem(info) && info->lockItem);
}
void EquipItemScrollViewItem::EquippedOnOff(bool worn) {  // an artifact shows who wears it
  bool artifact = ExtendedHelper::GetItemEquipGroupType(info->ItemType) == ItemEquipGroupType::Artifact;
  if (equippedObj) equippedObj->SetActive(worn && !artifact);
}

void EquipItemScrollViewItem::SetBonusInfo() {
  if (!bonusPer || !bonusIcon || !info) return;
  // The last three digits of the item type are the gift's id: 5042 gives 42.
  auto row = Tables().FriendshipGiftBonusInfo.Find(&FriendshipGiftBonusInfoScript::giftID, info->ItemType % 1000);
  if (!row) return;
  bool region = int(row->bonusResionType) > 0;
  if (!region && row->unitID < 1) return bonusObj->SetActive(false);
  // A region takes precedence: a row with both a region and a unit shows the region's bonus.
  bonusPer->SetText(
      DataManager::GetConstValue(region ? ConstDefType::GiftPointBonusResion : ConstDefType::GiftPointBonusUnit));
  if (region) Run(Icons::LoadRegionTypeAsync(bonusIcon, int(row->bonusResionType), "a"));
  else
    Run(Icons::Show(
        bonusIcon, Icons::Named("ui/scene/4", "resource_m_{}", EnumName(ExtendedHelper::GetItemType(info->ItemType)))));
}
void EquipItemScrollViewItem::SetBonusItem(bool applies) {
  if (!bonusObj || !bonusPer || !bonusIcon || !bonusObj->Active()) return;
  bonusIcon->material = applies ? nullptr : Material::Gray();
  bonusPer->SetColor(applies ? Color{0.5f, 0.5f, 0.5f, 1} : ZelvSetting::Instance().YELLOW);
}

// The list --------------------------------------------------------------------------------------

void EquipItemScrollView::Start() {
  BaseRecycleAbleScrollView::Start();
  selectItem.Watch(this, [this](std::int64_t) { Redraw(); });
}
void EquipItemScrollView::CreatePoolItem(EquipItemScrollViewItem& cell) {
  cell.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &cell] {
    if (cell.info) selectItem.Force(cell.info->ItemUID);
  });
}
void EquipItemScrollView::SetItem(EquipItemScrollViewItem& cell, int index) {
  // Init comes first, since Draw reads the card's info without a check; the list must therefore
  // hold no null items.
  cell.Init(itemDataList[std::size_t(index)], index);
  Draw(cell);
}
void EquipItemScrollView::Draw(EquipItemScrollViewItem& cell) {
  auto uid = cell.info->ItemUID;
  cell.Mark(selectsMany ? GetSelected(uid) : uid == selectItem);
  // The player's unit is looked up by id on each draw; when it isn't found, no card is marked as
  // worn.
  auto wearer = unit ? ZKUserInfo::GetUnitInfo(unit->UnitID) : nullptr;
  cell.EquippedOnOff(wearer && ExtendedHelper::CheckUnitEquipItem(*wearer, *cell.info));
  if (friendOfGifts) cell.SetBonusItem(DataManager::CheckFriendShipGiftBonus(*cell.info, friendOfGifts));
}

std::size_t EquipItemScrollView::Most() const {
  return std::size_t(DataManager::GetConstValue(ConstDefType::EquipItemDecomposeMax));
}
bool EquipItemScrollView::SelectMaterial(std::int64_t uid) {
  if (selectMaterialItems.size() >= Most()) return false;
  if (GetSelected(uid)) return true;
  selectMaterialItems.push_back(uid);
  Redraw();
  return true;
}
void EquipItemScrollView::CancelMaterial(std::int64_t uid) {
  std::erase(selectMaterialItems, uid);
  // Set without telling the watchers, so that it doesn't pass for a new choice; the redraw is
  // therefore called by hand.
  selectItem.SetSilently(0);
  Redraw();
}
void EquipItemScrollView::ClearMaterials() {
  selectMaterialItems.clear();
  Redraw();
}
List<Ref<ItemData>> EquipItemScrollView::SelectAllOf(ItemRarity rarity) {
  auto added = List<Ref<ItemData>>::Empty();
  for (auto& item : itemDataList) {
    // Stops at the limit: with 18 chosen of at most 20, two more are added however many match.
    if (selectMaterialItems.size() >= Most()) break;
    // Items that were enhanced or awakened are passed over, so that a bulk choice can't take them;
    // those already chosen would otherwise be in the list twice.
    if (DataManager::GetItemRarityEnum(item->ItemType) != rarity || item->enhance > 0 || item->awake > 0 ||
        GetSelected(item->ItemUID))
      continue;
    selectMaterialItems.push_back(item->ItemUID);
    added.push_back(item);
  }
  Redraw();
  return added;
}
void EquipItemScrollView::ShowSelected() {
  // A selection that isn't in the list leaves the scroll position as it is.
  auto at = std::ranges::find_if(itemDataList, [this](auto& item) { return item->ItemUID == selectItem; });
  if (at != itemDataList.end()) GetScrollRect().ShowItem(int(at - itemDataList.begin()));
}

void EquipItemSelectScrollView::Start() {
  NextUpdate(this, [this] {                // its screen has filled it by then, and listens
    auto* begin = beginsWithFirst ? GetFirstItem() : nullptr;
    // The item picked before wins over the first card; with neither, nothing is fired and the
    // player starts without a choice.
    for (auto& item : GetItem()) if (pickedBefore && item->info->ItemUID == pickedBefore) begin = item.get();
    if (begin) OnItemClick.Fire(begin);
  });
}
void EquipItemSelectScrollView::InitFirstItem(EquipItemScrollViewItem& item) {
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}

static const Registered<EquipItemScrollViewItem> card("EquipItemScrollViewItem");
static const Registered<EquipItemScrollView> list("EquipItemScrollView");
static const Registered<EquipItemSelectScrollView> choice("EquipItemSelectScrollView");
