/*
 * Declares the exchange panel, its list and the rows of that list. A row carries its own offer,
 * the list passes on which row was clicked, and the panel keeps the chosen offer and sends the
 * request. The panel starts afresh whenever it is enabled, so its owner only has to switch its
 * node on and off.
 */
#pragma once
// Turns materials into the points that strengthen a category of the god inventory.
#include "core/request_guard.hpp"
#include "scenes/tutorial/check_popup_tutorial.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/count_picker.hpp"
#include "ui/widgets/item_icon.hpp"

class GodInventoryEnhanceScrollViewItem final : public BaseScrollViewItem<Ref<ExchangeItemInfoScript>> {
 public:
  Link<ResourceIconUI> materialIcon{this, "materialIcon"};
  Link<ZWTMPro> nameText{this, "nameText"}, itemCountUI{this, "itemCountUI"};
  Link<ZWTMPro> materialPointUI{this, "materialPointUI"};    // how many give how many points
  Link<Node> selectObj{this, "selectObj"};
  // Set by Init and compared by the panel to find the chosen row again after a redraw.
  Ref<ExchangeItemInfoScript> offer;
  void Init(const Ref<ExchangeItemInfoScript>& info, int index) override;
};
// Passes clicks on its rows on as one event, so the panel subscribes once and not to each row.
class GodInventoryEnhanceScrollView final
    : public BaseScrollView<GodInventoryEnhanceScrollViewItem, Ref<ExchangeItemInfoScript>> {
  void InitFirstItem(GodInventoryEnhanceScrollViewItem& item) override;
};

class GodInventoryEnhanceInfoUI final : public Component {
 public:
  Link<GodInventoryEnhanceScrollView> scrollView{this, "scrollView"};
  Link<Node> noneObj{this, "noneObj"}, exchangeObj{this, "exchangeObj"};  // before and after an offer is chosen
  Link<ResourceIconUI> materialIconUI{this, "materialIconUI"};
  Link<ZWTMPro> materialNameUI{this, "materialNameUI"}, materialPointUI{this, "materialPointUI"};
  CountPicker count{this, "materialUserSlider", "plusBtn", "minusBtn"};
  Link<ZWTMPro> materialEnhanceCountUI{this, "materialEnhanceCountUI"},
      materialTotalPointUI{this, "materialTotalPointUI"};
  // closeBtn is wired by the popup that holds the panel, since closing also brings the popup's
  // list back.
  Link<Button> PointExchangeBtn{this, "PointExchangeBtn"}, closeBtn{this, "closeBtn"};
  Link<CheckPopupTutorial> tutorial{this, "tutorial"};

  // The tutorial starts at most once in the life of this panel, however often it is opened; the
  // flag is set before the start.
  void Teach() { if (!std::exchange(taught_, true)) tutorial->StartTutorial(); }

 private:
  void Start() override;
  // Each opening reloads the offers and forgets the earlier choice.
  void OnEnable() override { UpdateUI(); }
  void UpdateUI();
  void Recount();                                            // the player has more or less; his choice stays
  void Choose(GodInventoryEnhanceScrollViewItem* item);
  Task<> Exchange();
  // Null while nothing is chosen; Choose is the one place that sets it.
  Ref<ExchangeItemInfoScript> offer_;
  bool taught_ = false;
  // Built from PointExchangeBtn, so it must stay below it.
  RequestGuard exchanges_{PointExchangeBtn};
};
