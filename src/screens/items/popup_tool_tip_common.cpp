// The usual tooltip of an item.
#include "model/popups/common.hpp"
#include "model/popups/items.hpp"
#include "model/rules/items.hpp"
#include "model/rules/numbers.hpp"
#include "state/items/items.hpp"
#include "ui/items/item_panel.hpp"
#include "ui/popup/tooltip_panel.hpp"
#include "ui/text/game_texts.hpp"

using Define::EPOPUP_TYPE;

class PopupToolTipCommon final : public TooltipPanel {
 public:
  ItemPanel panel{this};
  Link<Label> textDesc{this, "textDesc"};
  Link<Node> countObj{this, "countObj"};
  Link<ZWTMPro> remainCount{this, "remainCount"};
  Link<Button> boxItemRewardListBtn{this, "boxItemRewardListBtn"};

  void Init(const PBToolTipTouchOff& arg) override {
    panel.careful = true;
    panel.actionContainor = arg.actionContainor;
    // Carries nothing but the type, since the tooltip describes a kind of item and not a certain
    // piece that the player holds.
    auto item = New<ItemData>();
    item->ItemType = arg.itemType;
    auto row = panel.Show(item);
    // The description, the count, the trade mark and the limit below are taken from the row, so
    // without one there is nothing more to fill in.
    if (!row) return;
    textDesc->text = Managers::String().GetString(row->descID);
    ShowCount(*row, arg.isNotCounting);
    // The tooltip has no use for the collection parts of the shared panel, so they are switched
    // off once Show has run.
    panel.notExistCollectionObj->SetActive(false);
    panel.allClearedColletionObj->SetActive(false);
    panel.progressCollectionBtn->node().SetActive(false);
    panel.ShowCraft();
    panel.ShowTrade(row->tradeItemCategory != Defines::TradeItemCategory::NotTrade);
    ShowBoxContents(item);
    panel.ShowSources(arg.activeDropBtn);
    panel.ShowLimit(*row);
  }

 private:
  void Start() override {
    // Closes by the popup type PopupToolTipTouchOff, not by the name of this class.
    panel.closeBtn->clicked.Subscribe(this, [] { Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupToolTipTouchOff); });
  }

  // The title takes the colour of the rarity only when no count is shown. The caller can hide the
  // count with isNotCounting even for an item that is normally counted.
  void ShowCount(const ItemInfoScript& row, bool hidden) {
    bool counts = ExtendedHelper::CheckCountItem(ExtendedHelper::GetItemType(row.ItemType)) && !hidden;
    countObj->SetActive(counts);
    if (counts) remainCount->SetText(Extension::ValueToString(ZKUserInfo::GetResourceValue(row.ItemType)));
    else panel.textTitle->color = GameTexts::GetEquipItemRarityToStringColor(int(row.rarity));
  }
  // The button is wired for each item but visible only for boxes whose contents can be shown. The
  // handler keeps its own reference to the item, so it still has it after Init has returned.
  void ShowBoxContents(const Ref<ItemData>& item) {
    boxItemRewardListBtn->node().SetActive(ExtendedHelper::IsInfoBoxItem(ExtendedHelper::GetItemType(item->ItemType)));
    boxItemRewardListBtn->clicked.SubscribeFirst(ItemPanel::Window, this, [item] {
      auto box = New<PBBoxItemInfo>();
      box->itemData = item;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupBoxItemRewardList, box);
    });
  }
};

static const Registered<PopupToolTipCommon> registered("PopupToolTipCommon");
