#pragma once
// What the screens of the markets share: pages that take turns, and how a thing on sale is shown.
#include "core/request_guard.hpp"
#include "ui/items/equip_item_ui.hpp"
#include "ui/items/item_farming_ui.hpp"
#include "ui/items/stat_desc_basic_ui.hpp"

// A page of a market. It is there all the time and hidden while another one is seen.
class TradeUI : public Component {
 public:
  virtual void Init() {}                             // once, before it is first seen
  virtual void Show() { node().SetActive(true); }
  virtual void Close() { node().SetActive(false); }
  virtual bool Back() { return false; }              // true: it closed something of its own
};

// The card of what is on sale, with the tooltip of exactly that piece
class TradeItemUI final : public EquipItemUI {
 public:
  Link<Button> uiBtn{this, "uiBtn", Optional};
  using EquipItemUI::Init;
  void Init(const Ref<TradeItemData>& listing);
  void SetEnableButton(bool on) { if (uiBtn) uiBtn->interactable = on; }

 private:
  void Start() override;
  void OnTooltip();
  Ref<TradeItemData> data_;
  int toolTipPopupUid_ = -1;
};

// Card, name and main stat: how every list of the market begins its rows
class TradeItemLine final : public Component {
 public:
  Link<TradeItemUI> tradeItemUI{this, "tradeItemUI"};
  Link<ZWTMPro> nameText{this, "nameText"}, statNameText{this, "statNameText"}, statValueText{this, "statValueText"};
  Link<Node> statObj{this, "statObj"};
  void Init(const Ref<TradeItemData>& listing);
};

// The panel in which one listing is bought
class TradePurchaseItemUI final : public TradeUI {
 public:
  Link<Node> panelInfo{this, "panelInfo"};           // hidden until the prices are known
  Link<Button> closeBtn{this, "closeBtn"}, purchaseBtn{this, "purchaseBtn"};
  Link<TradeItemUI> tradeItemUI{this, "tradeItemUI"};
  Link<ZWTMPro> itemNameText{this, "itemNameText"}, itemRarityText{this, "itemRarityText"};
  Link<Node> statInfoObj{this, "statInfoObj"};
  Link<StatDescBasicUI> statUI{this, "statUI"};
  Link<EquipItemForgeOptionUI> forgeOptionUI{this, "forgeOptionUI"};
  Link<Node> forgeEndLine{this, "forgeEndLine"}, farmingObj{this, "farmingObj"};
  Link<ItemFarmingUI> farmingOrigin{this, "farmingOrigin"};
  Link<ZWTMPro> minimumPriceText{this, "minimumPriceText"}, weeklyAvgPriceText{this, "weeklyAvgPriceText"};
  Link<ZWTMPro> yesterdayAvgPriceText{this, "yesterdayAvgPriceText"}, priceText{this, "priceText"};

  void Init() override;
  void SetItem(const Ref<TradeItemData>& listing);

 private:
  Task<> Open();
  void Draw(const TradeItemQuote& quote);
  Task<> Purchase();
  Ref<TradeItemData> data_;
  Copies<ItemFarmingUI> farmingList_{farmingOrigin};
  RequestGuard buying_{purchaseBtn};
};

namespace Trade {

constexpr auto Coin = 1'011'000;                     // what things are paid with here
Ref<ItemData> ItemOf(const TradeItemData& listing);
void CopyStats(const auto& from, TradeItemData& to) {  // what forging gave the piece
  to.statType1 = from.statType1, to.statValue1 = from.statValue1;
  to.statType2 = from.statType2, to.statValue2 = from.statValue2;
  to.statType3 = from.statType3, to.statValue3 = from.statValue3;
}
void ShowName(ZWTMPro& text, std::int64_t itemType);  // in the colour of its rarity
double UnitPrice(const TradeItemData& listing);
std::int64_t Proceeds(std::int64_t price);           // what the market leaves of it

// Whether the player can pay for things and has room for them; tells him why not.
bool CanTake(std::int64_t price, int jewels, int others);

}  // namespace Trade
