/*
 * Runs the panel where the player trades materials for enhancement points. A click on a row
 * travels through the list's OnItemClick to Choose, which shows the offer and sets the range of
 * the count picker; the exchange button then sends the offer with the picked count. offer_ holds
 * the current choice and is null when there is none. When the player's holdings change, Recount
 * redraws the rows and puts the choice back, while UpdateUI starts over without one.
 */
#include "screens/gods/point_exchange.hpp"

#include "core/notices.hpp"
#include "model/rules/numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"

void GodInventoryEnhanceScrollViewItem::Init(const Ref<ExchangeItemInfoScript>& info, int) {
  offer = info;
  // Binding a row also takes its selection mark away, so whoever calls Init on a chosen row must
  // call Choose afterwards.
  selectObj->SetActive(false);
  materialIcon->Init(info->resourceItemType);
  nameText->SetStringID(DataManager::GetItemName(info->resourceItemType));
  itemCountUI->SetText(Extension::ValueToString(ZKUserInfo::GetResourceValue(info->resourceItemType)));
  materialPointUI->SetText(Extension::ValueToString(info->resourceItemVal),
                           Extension::ValueToString(info->resultItemVal));
}
void GodInventoryEnhanceScrollView::InitFirstItem(GodInventoryEnhanceScrollViewItem& item) {
  // The click is wired here and not in Init, because Recount calls Init again and would add a
  // further subscription each time.
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
}

void GodInventoryEnhanceInfoUI::Start() {
  scrollView->OnItemClick.Subscribe(this, [this](GodInventoryEnhanceScrollViewItem* item) { Choose(item); });
  PointExchangeBtn->clicked.Subscribe(this, [this] { Run(Exchange()); });
  ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { Recount(); });
}
void GodInventoryEnhanceInfoUI::UpdateUI() {
  scrollView->SetItemList(Tables().ExchangeItemInfo.All());
  Choose(nullptr);
}
void GodInventoryEnhanceInfoUI::Recount() {
  // Read before Choose, which offers the picker a new range.
  int times = count.Count();
  GodInventoryEnhanceScrollViewItem* chosen = nullptr;
  for (auto& item : scrollView->GetItem()) {
    item->Init(item->offer, 0);
    // The choice is found again by the offer it holds, not by its place in the list.
    if (item->offer == offer_) chosen = item.get();
  }
  Choose(chosen);
  // With 3 picked, the same offer is chosen anew and 3 is put back. If the offer is no longer
  // among the rows, chosen is null and the panel goes back to its empty state.
  if (chosen && times > 1) count.Set(times);
}
void GodInventoryEnhanceInfoUI::Choose(GodInventoryEnhanceScrollViewItem* item) {
  offer_ = item ? item->offer : nullptr;
  // Also clears the earlier mark; with a null item no row matches and all marks go out.
  for (auto& other : scrollView->GetItem()) other->selectObj->SetActive(other.get() == item);
  noneObj->SetActive(!offer_);
  exchangeObj->SetActive(bool(offer_));
  if (!offer_) return;
  materialIconUI->Init(offer_->resourceItemType);
  materialNameUI->SetStringID(DataManager::GetItemName(offer_->resourceItemType));
  materialPointUI->SetText(Extension::ValueToString(offer_->resourceItemVal),
                           Extension::ValueToString(offer_->resultItemVal));
  auto held = ZKUserInfo::GetResourceValue(offer_->resourceItemType);
  // Only whole exchanges count: 25 held at 10 apiece allow 2. A price of 0 gives 0, which avoids a
  // division by zero and leaves the button off.
  auto most = offer_->resourceItemVal > 0 ? held / offer_->resourceItemVal : 0;
  PointExchangeBtn->interactable = most > 0;
  // held is copied into the callback, so the figure is right only until the holdings change;
  // Recount then calls Choose, which hands over a fresh one. With a price of 10, a yield of 4 and
  // 45 held, a count of 3 shows 30 against 45 and a total of 12.
  count.Offer(most > 0, most, [this, held](int times) {
    if (!offer_) return;
    materialEnhanceCountUI->SetText(Extension::ValueToString(offer_->resourceItemVal * times),
                                    Extension::ValueToString(held));
    materialTotalPointUI->SetText(Extension::ValueToString(offer_->resultItemVal * times));
  });
}
Task<> GodInventoryEnhanceInfoUI::Exchange() {
  constexpr int Exchanged = 75267;
  if (!offer_ || !count.Count()) co_return;
  // The request takes its offer and count before the wait begins, so a later change of choice does
  // not alter it. On any result but S_OK the panel stays as it is.
  if (co_await exchanges_.Send(ExchangeItemsReq(offer_->exchangeItemIndex, count.Count())) != Errors::S_OK) co_return;
  ShowPush(Exchanged, 1);
  // Drops the choice after a success, so the next exchange starts with picking an offer.
  UpdateUI();
}

static const Registered<GodInventoryEnhanceScrollViewItem> item("GodInventoryEnhanceScrollViewItem");
static const Registered<GodInventoryEnhanceScrollView> list("GodInventoryEnhanceScrollView");
static const Registered<GodInventoryEnhanceInfoUI> panel("GodInventoryEnhanceInfoUI");

namespace {

struct GodInventoryEnhanceFrequencyUI final : Component {
  Link<ZWTMPro> nameText{this, "nameText"}, countText{this, "countText"}, expText{this, "expText"},
      frequencyText{this, "frequencyText"};

  void Init(int nameID, int itemCount, std::int64_t exp, double frequency) {
    nameText->SetStringID(nameID);
    countText->SetText(itemCount);
    expText->SetText(exp);
    frequencyText->SetText(frequency);
  }
};
const Registered<GodInventoryEnhanceFrequencyUI> frequency("GodInventoryEnhanceFrequencyUI");

// How often each outcome comes: made for the rows that a server publishes.
struct PopupGodInventoryEnhanceFrequencyInfo final : PopupBase {
  Link<Button> closeBtn{this, "closeBtn"};
  Link<GodInventoryEnhanceFrequencyUI> origin{this, "origin"};  // the row that others are copied from

  void Start() override {
    // The origin serves as a pattern for copies and is not itself a row to show.
    origin->node().SetActive(false);
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
  }
};
const RegisteredPopup<PopupGodInventoryEnhanceFrequencyInfo> frequencies("PopupGodInventoryEnhanceFrequencyInfo");

}  // namespace
