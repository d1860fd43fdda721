// The usual tooltip of an item.
#include "core/device_manager.hpp"
#include "core/notices.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbers.hpp"
#include "state/clock.hpp"
#include "state/items.hpp"
#include "state/story.hpp"
#include "state/time_texts.hpp"
#include "ui/popup/item_panel.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/text/game_texts.hpp"

using Define::EPOPUP_TYPE;

namespace {

// IDs of texts in the string tables, not the texts themselves; which language they come out in is
// settled at lookup.
constexpr int AfterPrologue = 41400, CraftResultOpen = 70877, TimeIsOver = 25754;

// Test and notice in one: a refusal opens a push popup before false comes back. Init therefore
// hands this function over as a callback rather than calling it while the panel is being filled.
bool PrologueCleared() {
  if (ZKUserInfo::IsPrologueCleared()) return true;
  auto push = New<PBPush>();
  push->strDesc = Managers::String().GetString(AfterPrologue);
  push->pushTime = 1;
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupPush, push);
  return false;
}
// The prologue is tested first, so a player who fails both tests gets one notice and not two.
bool CraftAllowed() {
  if (!PrologueCleared()) return false;
  if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupItemCraftResult)) return true;
  ShowPush(CraftResultOpen);
  return false;
}

}  // namespace

class PopupToolTipCommon final : public TooltipPanel {
 public:
  ItemPanel panel{this};
  Link<Label> textDesc{this, "textDesc"};
  Link<Node> countObj{this, "countObj"};
  Link<ZWTMPro> remainCount{this, "remainCount"};
  Link<Button> boxItemRewardListBtn{this, "boxItemRewardListBtn"};

  // An item type without a row ends the filling here, and everything below keeps the state it had.
  // The later steps rely on the row or on what panel.Show has already set up.
  void Init(const PBToolTipTouchOff& arg) override {
    auto itemType = arg.itemType;
    auto row = panel.Show(itemType);
    if (!row) return;
    textDesc->text = Managers::String().GetString(row->descID);
    ShowCount(*row, arg.isNotCounting);

    // A bare record with nothing but the type set. The collection part and the box contents button
    // share it.
    auto item = New<ItemData>();
    item->ItemType = itemType;
    panel.ShowCollection(item);
    // These have to follow ShowCollection, so that they have the last word on whether the three
    // are visible.
    panel.notExistCollectionObj->SetActive(false);
    panel.allClearedColletionObj->SetActive(false);
    panel.progressCollectionBtn->node().SetActive(false);

    panel.ShowCraft(itemType, CraftAllowed, arg.actionContainor);
    panel.tradeBtn->node().SetActive(row->tradeItemCategory != Defines::TradeItemCategory::NotTrade);
    panel.ShowTrade(itemType, PrologueCleared);
    ShowBoxContents(item);
    panel.ShowSources(itemType, arg.activeDropBtn, arg.actionContainor);
    ShowLimit(*row);
  }

 private:
  void Start() override {
    panel.closeBtn->clicked.Subscribe(
        this, [] { Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupToolTipTouchOff); });
  }

  // Either the count is shown or the title takes the colour of the item's rarity. A countable item
  // opened with isNotCounting set goes the second way too.
  void ShowCount(const ItemInfoScript& row, bool hidden) {
    bool counts = ExtendedHelper::CheckCountItem(ExtendedHelper::GetItemType(row.ItemType)) && !hidden;
    countObj->SetActive(counts);
    if (counts) remainCount->SetText(Extension::ValueToString(ZKUserInfo::GetResourceValue(row.ItemType)));
    else panel.textTitle->color = GameTexts::GetEquipItemRarityToStringColor(int(row.rarity));
  }
  void ShowBoxContents(const Ref<ItemData>& item) {
    boxItemRewardListBtn->node().SetActive(
        ExtendedHelper::IsInfoBoxItem(ExtendedHelper::GetItemType(item->ItemType)));
    // The lambda holds its own reference to the item, so the record outlives Init for as long as
    // the button may be clicked.
    boxItemRewardListBtn->clicked.SubscribeFirst(ItemPanel::Window, this, [item] {
      auto box = New<PBBoxItemInfo>();
      box->itemData = item;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBoxItemRewardList, box);
    });
  }
  // An item without a time limit shows its level limit and is done. A limited one shows the time
  // left of the copy the player holds, and without such a copy the time display is hidden.
  void ShowLimit(const ItemInfoScript& row) {
    if (row.limitedTimeItem == Defines::LimitedTimeItemType::Not) {
      panel.ShowLevelLimit(row);
      return;
    }
    auto held = ZKUserInfo::GetItemInfoByItemType(row.ItemType);
    panel.eventTimeObj->SetActive(bool(held));
    if (!held) return;
    auto left = held->limitedTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
    // Only a negative rest counts as over; with exactly zero ticks left the remaining time is
    // still written out.
    if (left.ticks < 0) panel.eventTime->SetStringID(TimeIsOver);
    else panel.eventTime->SetText(ZKUserInfo::GetTimeOverStringVer2(left));
  }
};

static const Registered<PopupToolTipCommon> registered("PopupToolTipCommon");
