#pragma once
// What the tooltips of a piece of equipment show beyond those of other items: how far it has grown, its stats, whom
// it serves and how often it can still be traded.
#include "ui/items/item_panel.hpp"
#include "ui/items/stat_desc_basic_ui.hpp"
#include "ui/widgets/awaken_marks.hpp"

class EquipmentPanel : public ItemPanel {
 public:
  using ItemPanel::ItemPanel;

  Link<ZWTMPro> rarityText{owner_, "rarityText"};
  Link<ZWTMPro> enhanceText{owner_, "enhanceText"};
  Link<Image> transcendObj{owner_, "transcendObj"};  // copied for each awakening
  Link<StatDescBasicUI> statUI{owner_, "statUI"};
  Link<Node> unitObj{owner_, "unitObj"};  // whom an ignition weapon serves
  Link<Image> unitIcon{owner_, "unitIcon"};
  Link<ZWTMPro> unitNameText{owner_, "unitNameText"};
  Link<Node> tradeCountObj{owner_, "tradeCountObj"};
  Link<ZWTMPro> tradeCountText{owner_, "tradeCountText"};
  Link<Node> farmingTitle{owner_, "farmingTitle"};

  // None for an unknown item. Only what somebody owns has a number of trades left.
  Ref<ItemInfoScript> Show(const Ref<ItemData>& item, bool owned, const Ref<UnitData>& wearer = nullptr);

 private:
  void ShowGrowth(const ItemData& item);
  void ShowTitle(const ItemData& item, const ItemInfoScript& row);
  void ShowOwner(std::int64_t itemType);
  void ShowTradeCount(const ItemData& item, bool owned);
  AwakenMarks transcendList_{transcendObj, Icons::GradeSize::M};
};
