/*
 * Lets the player lay pieces of ignition weapons on a bench and fuse them. Init gathers the stacks
 * that belong to held weapons of the chosen rarity, fills the list with them and clears the bench.
 * A click lays a stack down, and Redraw then refreshes the count and lock of the listed items from
 * the bench. Fuse sends what was laid, opens the result and runs Init again, because the stacks
 * have changed.
 */
#include "screens/equipment/ignition_fusion.hpp"

#include "model/popups/equipment.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/records.hpp"
#include "state/equipment/ignition.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"

using Defines::ConstDefType, Defines::ItemRarity;

// Sets only what depends on the kind of piece. The count and the lock depend on the bench and come
// from Show, which needs Info to be set first.
void IgnitionPieceItem::Init(const Ref<ItemData>& pieces, int) {
  Info = pieces;
  Run(Icons::LoadResourceIconAsync(pieceImage, pieces->ItemType, Icons::Scale::Medium));
  Run(Icons::LoadIgnitionGradeImage(ignitionBackImage, DataManager::GetItemRarity(pieces->ItemType)));
}
void IgnitionPieceItem::Show(const FusionBench& bench) {
  ignitionPieceText->SetText(Extension::ValueToString(bench.Left(*Info)));
  lockImage->SetActive(!bench.Fits(*Info));
}
void IgnitionFusionScrollView::InitFirstItem(IgnitionPieceItem& item) {
  // The item is passed on rather than its stack, so Info is read at the moment of the click.
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}

IgnitionFusionUI::IgnitionFusionUI()
    : FusionPanel({.most = ConstDefType::ignitionWeaponFusionMaxCount,
                   .highestRarity = ConstDefType::ignitionFusionMaterialMaxRarity,
                   .tooRare = 25961}) {}

void IgnitionFusionUI::Start() {
  FusionPanel::Start();
  fusionScrollView->OnItemClick.Subscribe(this, [this](auto* item) {
    // Clicks are ignored while an answer is awaited, so they can't change the bench that was sent.
    // If Lay refuses the stack, there is nothing to redraw.
    if (!asked_.Waiting() && bench.Lay(item->Info)) Redraw();
  });
}
void IgnitionFusionUI::Init(ItemRarity rarity) {
  rarity_ = rarity;
  auto pieces = List<Ref<ItemData>>::Empty();
  for (auto& weapon : ZKUserInfo::GetIgnitionItemByRarity(rarity)) {
    auto stack = ZKUserInfo::GetItemInfoByItemType(DataManager::PieceOfIgnitionWeapon(weapon->ItemType));
    // Leaves out weapons whose pieces were never stored as an item as well as stacks with none
    // available.
    if (stack && ExtendedHelper::GetAvailableCount(*stack) > 0) pieces.push_back(stack);
  }
  auto sorted = DataManager::IgnitionIPeaceListSort(pieces);
  pieces_.assign(sorted.begin(), sorted.end());
  emptyItemImage->SetActive(pieces_.empty());
  fusionScrollView->SetItemList(pieces_);
  Clear();
}
void IgnitionFusionUI::Redraw() {
  FusionPanel::Redraw();
  for (auto& item : fusionScrollView->GetItem()) item->Show(bench);
}

Task<> IgnitionFusionUI::Fuse() {
  auto result = New<PBIgnitionFusionResult>();
  // Taken before the request, while the bench still holds the pieces; after it, Init ends with
  // Clear.
  result->rarity = bench.Rarity();
  auto answer = co_await asked_.Send(FusionIgnitionWeaponReq(bench.Fours()));
  // After a failure no result opens and Init doesn't run, so the list and the bench aren't reset
  // here.
  if (answer != Errors::S_OK) co_return;
  result->fusionResultList = answer->result;
  Managers::Popup().ShowPopupBox(Define::EPOPUP_TYPE::PopupIgnitionFusionResult, result);
  Init(rarity_);
}

static const Registered<IgnitionPieceItem> item("IgnitionPieceItem");
static const Registered<IgnitionFusionScrollView> list("IgnitionFusionScrollView");
static const Registered<IgnitionFusionUI> fusion("IgnitionFusionUI");
