/*
 * Shows the player's pet jewels in two modes, one for choosing a jewel for a socket and one for
 * laying jewels on a fusion bench. PetJewelUI owns the mode, the pet and the chosen UID; it builds
 * the list that suits the mode, gives it to the scroll view and, while fusing, to the fusion panel
 * too. Cells store no selection: the Mark callback works it out from the chosen UID or the bench
 * whenever a cell is bound or redrawn. Changes to the player's items arrive through Refresh, which
 * rebuilds the lists and drops a choice that is gone.
 */
#include "screens/pets/pet_jewels.hpp"

#include "engine/ui/widget_tweens.hpp"
#include "model/lists.hpp"
#include "model/popups/pets.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/capacity.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "state/user_info.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

static bool IsJewel(const ItemData& item) { return ExtendedHelper::GetItemType(item) == ItemType::PetJewel; }

// A jewel ---------------------------------------------------------------------------------------

void PetJewelInventoryScrollViewItem::Start() {
  // Both buttons run the same request, since only one of them is visible at a time and it always
  // means "switch to the other state".
  for (auto* button : {&lcokedBtn, &unlcokedBtn})
    (*button)->clicked.SubscribeFirst(0.5, this, [this] { Run(ToggleLock()); });
}
void PetJewelInventoryScrollViewItem::Init(const Ref<ItemData>& jewel) {
  Info = jewel;
  jewelResourceIcon->Init(jewel->ItemType);
  nameTxt->SetPlain(GameTexts::GetItemName(*jewel));
  nameTxt->SetColor(GameTexts::GetEquipItemRarityToStringColor(DataManager::GetItemRarity(jewel->ItemType)));
  face.Show(*jewel);
  equipedIcon->SetActive(ZKUserInfo::CheakEquipedJewel(jewel->ItemUID));
  ShowLock();
}
void PetJewelInventoryScrollViewItem::ShowLock() {
  lcokedBtn->node().SetActive(Info->lockItem);
  unlcokedBtn->node().SetActive(!Info->lockItem);
}
// The request carries only the UID, not the wanted state. Info is read again after the wait, so a
// cell that was bound to another jewel meanwhile shows that jewel's lock. A refused request leaves
// the buttons as they were.
Task<> PetJewelInventoryScrollViewItem::ToggleLock() {
  if (co_await asked_.Send(SetLockItemDataReq(Info->ItemUID)) != Errors::S_OK) co_return;
  ShowLock();
  OnLockChanged.Fire();
}

void PetJewelInventoryScrollView::SetItem(PetJewelInventoryScrollViewItem& cell, int index) {
  cell.Init(itemDataList[std::size_t(index)]);
  // Cells are reused for other jewels, so the marks have to be worked out again at each binding.
  if (Mark) Mark(cell);
}
// Handlers are attached when a cell is made, not in SetItem, which runs for every binding and
// would pile them up. The click passes the cell, so the listener reads whichever jewel it holds at
// that moment.
void PetJewelInventoryScrollView::CreatePoolItem(PetJewelInventoryScrollViewItem& cell) {
  cell.itemBtn->clicked.Subscribe(&cell, [this, &cell] { OnItemClick.Fire(&cell); });
  cell.OnLockChanged.Subscribe(&cell, [this] { OnLockChanged.Fire(); });
}
void PetJewelInventoryScrollView::GlideTo(std::int64_t jewelUID) {
  constexpr float Seconds = 0.5f;
  auto& view = GetScrollRect();
  // A jewel that an active cell already holds needs no index: the view scrolls straight to that
  // cell's rectangle.
  for (auto& cell : items)
    if (cell && cell->node().Active() && cell->Info && cell->Info->ItemUID == jewelUID)
      return view.ScrollTo(*cell->node().rect(), Seconds);
  auto at = std::ranges::find(itemDataList, jewelUID, [](auto& jewel) { return jewel->ItemUID; });
  // A jewel that the filter or the mode has left out of the list moves nothing.
  if (at == itemDataList.end()) return;
  // The jump with ShowItem serves only to learn the target position. The old position is put back
  // at once, and the tween then runs from there to the target.
  auto from = view.NormalizedPosition();
  view.ShowItem(int(at - itemDataList.begin()));
  auto to = view.NormalizedPosition();
  view.SetNormalizedPosition(from);
  Tweens::Scroll(view, to, Seconds);
}

// Fusion ----------------------------------------------------------------------------------------

PetJewelFusionUI::PetJewelFusionUI() : FusionPanel({.most = ConstDefType::PetJewelFusionMaxCount}) {}
void PetJewelFusionUI::Init(const List<Ref<ItemData>>& jewels) {
  // The new offer is stored before the bench is tidied and redrawn, because Offered hands out
  // jewels_.
  jewels_.assign(jewels.begin(), jewels.end());
  // The loop runs over a copy, as TakeBack changes what is laid. A jewel that has been locked,
  // equipped or used up is missing from the new list and so leaves the bench.
  for (auto& jewel : Things(bench.Laid()))
    if (!Has(jewels, &ItemData::ItemUID, jewel->ItemUID)) bench.TakeBack(*jewel);
  Redraw();
}
void PetJewelFusionUI::Touch(const Ref<ItemData>& jewel) {
  // Taking back is tried first, so a second tap on a laid jewel removes it; Lay runs only if it
  // wasn't there. While a request or the effect runs, taps are ignored and the bench stays as it
  // was sent.
  if (!Busy() && (bench.TakeBack(*jewel) || bench.Lay(jewel))) Redraw();
}
void PetJewelFusionUI::Redraw() {
  constexpr std::int64_t Gold = Extension::ToID(ItemCoinType::Gold);
  FusionPanel::Redraw();
  legendWarning->SetActive(bench.Rarity() == ItemRarity::Legend);
  auto row = Tables().PetJewelFusion.Find(&PetJewelFusionScript::jewelRarity, bench.Rarity());
  // One price per fusion: with a GoldCost of 500 and two fusions it is 1000. Without a row for the
  // rarity it is 0 and the cost is hidden.
  auto price = row ? std::int64_t(row->GoldCost) * bench.Fusions() : 0;
  cost->node().SetActive(price > 0);
  if (price > 0) cost->Init(Gold, price);
  // The number of fusions is tested on its own, because an empty bench also has a price of 0.
  fusionBtn->interactable = bench.Fusions() > 0 && ZKUserInfo::CompareResourceValue(Gold, price);
  Changed.Fire();
}
Task<> PetJewelFusionUI::Fuse() {
  auto result = New<PBPetJewelFusionResult>();
  // The rarity is noted before the wait: once the jewels are used up, Init takes them off the
  // bench.
  result->rarity = bench.Rarity();
  auto answer = co_await asked_.Send(FusionPetJewelReq(bench.Fours()));
  if (answer != Errors::S_OK) co_return;
  result->fusionResultList = answer->resultData->petJewelData;
  // changes_ keeps Busy true after the answer, so taps and the back key stay blocked until the
  // effect ends.
  fusionEffectObj->SetActive(changes_ = true);
  // Dividing by 1000.0 keeps the fraction: 1100 gives 1.1 seconds, where whole numbers would give
  // 1.
  co_await Seconds(effectWaitTime / 1000.0);
  fusionEffectObj->SetActive(changes_ = false);
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupPetJewelFusionResult, result);
}

// The screen ------------------------------------------------------------------------------------

void PetJewelUI::Start() {
  // While fusing, a cell is selected if it lies on the bench and barred if it doesn't fit there.
  // In the socket list only the chosen UID is selected and nothing is barred.
  inventory->Mark = [this](PetJewelInventoryScrollViewItem& cell) {
    auto& bench = jewelFusionUI->Bench();
    bool fuses = state_ == EInventoryState::Fusion;
    cell.selectObj->SetActive(fuses ? bench.Holds(*cell.Info) : cell.Info->ItemUID == selectJewelUID);
    cell.lockObj->SetActive(fuses && !bench.Fits(*cell.Info));
  };
  inventory->OnItemClick.Subscribe(this, [this](auto* cell) {
    if (state_ == EInventoryState::Fusion) jewelFusionUI->Touch(cell->Info);
    else selectJewelUID.Set(cell->Info->ItemUID == selectJewelUID ? 0 : cell->Info->ItemUID);
  });
  inventory->OnLockChanged.Subscribe(this, [this] { Refresh(); });
  inventory->OnItemListReplace.Subscribe(this, [this](int) { ShowChosen(); });
  selectJewelUID.Changed().Subscribe(this, [this](auto) { inventory->Redraw(); });
  jewelFusionUI->Changed.Subscribe(this, [this] { inventory->Redraw(); });
  JewelFusionBtn->clicked.SubscribeFirst(0.5, this, [this] { state_.Set(EInventoryState::Fusion); });
  JewelListBtn->clicked.SubscribeFirst(0.5, this, [this] { state_.Set(EInventoryState::Equip); });
  filterBtn->clicked.SubscribeFirst(0.5, this, [this] { filetPopup->Open(); });
  filetPopup->Confirmed.Subscribe(this, [this] { UpdateUI(); });
  state_.Watch(this, [this](EInventoryState) { UpdateUI(); });
  ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { Refresh(); });
}
void PetJewelUI::Choose(std::int64_t jewelUID) {
  selectJewelUID.Set(jewelUID);
  ShowChosen();
}
void PetJewelUI::ShowChosen() {
  if (selectJewelUID > 0) inventory->GlideTo(selectJewelUID);
}
void PetJewelUI::ShowUI(const Ref<ItemInfoScript>& pet) {
  node().SetActive(bool(pet));
  filetPopup->Close();
  // The mode is set silently, as the watcher would call UpdateUI with the former pet before the
  // new one is passed on.
  state_.SetSilently(EInventoryState::Equip);
  UpdateUI(pet);
}
// True means the key is used up here. The order goes from the top layer down: a running fusion
// swallows it, then the filter closes, then fusion gives way to the list. False lets the caller
// act.
bool PetJewelUI::TakesBackKey() {
  if (jewelFusionUI->Busy()) return true;
  if (filetPopup->node().ActiveSelf()) return filetPopup->Close(), true;
  if (state_ == EInventoryState::Equip) return false;
  state_.Set(EInventoryState::Equip);
  return true;
}

void PetJewelUI::UpdateUI(const Ref<ItemInfoScript>& pet) {
  // Stored first, because Refresh and ForSockets read pet_.
  pet_ = pet;
  if (!pet_) return;
  bool fuses = state_ == EInventoryState::Fusion;
  jewelFusionUI->node().SetActive(fuses);
  for (auto* button : {&JewelFusionBtn, &filterBtn}) (*button)->node().SetActive(!fuses);
  JewelListBtn->node().SetActive(fuses);
  if (fuses) jewelFusionUI->Clear();
  Refresh();
  inventory->ReloadData();
}
void PetJewelUI::Refresh() {
  if (!ZKUserInfo::GetItemInfo(selectJewelUID)) selectJewelUID.Set(0);  // it was fused
  if (!pet_) return;
  if (state_ == EInventoryState::Fusion) {
    auto free = Free();
    inventory->SetItemList(free);
    jewelFusionUI->Init(free);
  } else inventory->SetItemList(ForSockets());
  inventory->GetScrollRect().Refresh();
  inventoryNoneObj->SetActive(inventory->GetItemDataList().empty());
  jewelCountTxt->SetText(ZKUserInfo::CurJewelItemCount(), ZKUserInfo::GetMaxJewelInventory());
}

static int RarityOf(const ItemData& jewel) { return DataManager::GetItemRarity(jewel.ItemType); }
// Only jewels that are neither locked nor worn may be used up. The negated rarity puts the highest
// first.
List<Ref<ItemData>> PetJewelUI::Free() const {
  auto free = FindAll(ZKUserInfo::my.Items, [](auto& item) {
    return IsJewel(item) && !item.lockItem && !ZKUserInfo::CheakEquipedJewel(item.ItemUID);
  });
  return SortedByKey(free, [](auto& jewel) { return -RarityOf(jewel); });
}
// Those that other pets wear are left out for one that has a socket.
std::vector<Ref<ItemData>> PetJewelUI::ForSockets() const {
  int petID = ExtendedHelper::GetItemType3ID(pet_->ItemType);
  bool owned = bool(ZKUserInfo::GetItemDataByItemType(pet_->ItemType));
  // A pet the player doesn't own counts as having no socket, so jewels worn by others stay in its
  // list.
  bool hasSocket = owned && (ZKUserInfo::IsSocketOpen(*pet_, ItemRarity::Hero) ||
                             ZKUserInfo::IsSocketOpen(*pet_, ItemRarity::Legend));
  std::vector<std::pair<std::pair<bool, int>, Ref<ItemData>>> sorted;
  for (auto& item : ZKUserInfo::my.Items) {
    if (!item || !IsJewel(*item)) continue;
    bool worn = ZKUserInfo::CheakEquipedJewel(item->ItemUID);
    if (hasSocket && worn && !ZKUserInfo::CheakEquipedJewel(item->ItemUID, petID)) continue;
    if (!filetPopup->Passes(*item)) continue;
    // False sorts before true, so worn jewels lead, then higher rarity: a worn one of rarity 3 has
    // {false, -3} and comes before a free one of rarity 5 with {true, -5}.
    sorted.push_back({{!worn, -RarityOf(*item)}, item});
  }
  // Only the key is compared, and equal keys keep the order of the player's items.
  std::ranges::stable_sort(sorted, {}, [](auto& one) { return one.first; });
  std::vector<Ref<ItemData>> jewels;
  for (auto& [place, jewel] : sorted) jewels.push_back(jewel);
  return jewels;
}

static const Registered<PetJewelInventoryScrollViewItem> cell("PetJewelInventoryScrollViewItem");
static const Registered<PetJewelInventoryScrollView> list("PetJewelInventoryScrollView");
static const Registered<PetJewelFusionUI> fusion("PetJewelFusionUI");
static const Registered<PetJewelUI> jewels("PetJewelUI");
