/*
 * Runs the screen on which citizen pieces are laid on a bench and fused. Init sorts the pieces
 * held by rarity, fills the list and clears the bench. A tap lays a piece on the bench, and Redraw
 * then hands the bench to the cells so that counts and locks follow it. Fuse sends what lies
 * there, rebuilds the list and shows the result before it checks for awakenings.
 */
#include "screens/house/citizen_fusion.hpp"

#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"

using Define::EPOPUP_TYPE;
using Defines::ConstDefType, Defines::ItemType;

void AgitCitizenPieceItem::Init(const Ref<ItemData>& piece, int) {
  Info = piece;
  icon->Init(piece->ItemType);
  // A piece and its citizen share the third part of their item numbers, so the citizen's number is
  // built from it and looked up.
  notHaveObj->SetActive(!ZKUserInfo::GetItemInfoByItemType(
      ExtendedHelper::GetItemTypeNum(ItemType::Citizen, 0, ExtendedHelper::GetItemType3ID(piece->ItemType))));
}
void AgitCitizenPieceItem::Show(const FusionBench& bench) {
  countText->SetText(bench.Left(*Info));
  lockObj->SetActive(!bench.Fits(*Info));
}

AgitCitizenFusionUI::AgitCitizenFusionUI()
    : FusionPanel({.most = ConstDefType::CitizenFusionMax,
                   .highestRarity = ConstDefType::CitizenFusionMaterialMaxRarity,
                   .tooRare = 34504}) {}

void AgitCitizenFusionUI::Start() {
  FusionPanel::Start();
  scrollView->OnItemClick.Subscribe(this, [this](auto* item) {
    // A tap is dropped while a fusion request waits for its answer, and one that the bench refuses
    // redraws nothing.
    if (!asked_.Waiting() && bench.Lay(item->Info)) Redraw();
  });
  clearBtn->clicked.Subscribe(this, [this] { Clear(); });
}
void AgitCitizenFusionUI::Init() {
  auto letters = SortedByKey(ZKUserInfo::GetAgitCitizenPieceItem(),
                             [](auto& letter) { return DataManager::GetItemRarity(letter.ItemType); });
  letters_.assign(letters.begin(), letters.end());
  scrollView->SetItemList(letters_);
  none->SetActive(letters_.empty());
  Clear();
}
void AgitCitizenFusionUI::Redraw() {
  FusionPanel::Redraw();
  for (auto& item : scrollView->GetItem()) item->Show(bench);
}

Task<> AgitCitizenFusionUI::Fuse() {
  auto shown = New<PBAgitCitizenFusionResult>();
  // Read now, because Init clears the bench before the popup gets to show this.
  shown->rarity = bench.Rarity();
  auto answer = co_await asked_.Send(FusionCitizenCollectionReq(bench.Fours()));
  if (answer != Errors::S_OK) co_return;
  shown->fusionResultList = answer->result;
  auto changes = answer->changeData->changeItems;
  Init();
  if (!co_await OpenPopup(EPOPUP_TYPE::PopupAgitCitizenFusionResult, shown)) co_return;
  // The awakening check has to wait until the player has closed the result.
  co_await Until([] { return !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupAgitCitizenFusionResult); });
  UserAgitData::CheckAgitCitizenAwake(changes);
}

static const Registered<AgitCitizenPieceItem> item("AgitCitizenPieceItem");
static const Registered<AgitCitizenFusionScrollView> list("AgitCitizenFusionScrollView");
static const Registered<AgitCitizenFusionUI> fusion("AgitCitizenFusionUI");
