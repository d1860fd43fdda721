#pragma once
// All ignition weapons there are, the player's own first.
#include "engine/event.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"

class IgnitionItem final : public BaseScrollViewItem<Ref<ItemInfoScript>> {
 public:
  Link<Image> ignitionImage{this, "ignitionImage"}, ignitionBackImage{this, "ignitionBackImage"},
      ignitionBorderImage{this, "ignitionBorderImage"};
  Link<Node> infoObj{this, "infoObj"};  // there once the weapon is the player's
  Link<ZWTMPro> enhanceText{this, "enhanceText"}, ignitionPieceText{this, "ignitionPieceText"};
  Link<Image> starOrigin{this, "starOrigin"};  // copied for each awakening
  Link<Image> limitIcon{this, "limitIcon"};    // whom it serves
  Link<Node> selectObj{this, "selectObj"};

  Ref<ItemInfoScript> Info;
  void Init(const Ref<ItemInfoScript>& weapon, int index) override;
  void UpdateUI();

 private:
  Copies<Image> stars_{starOrigin};
};

class IgnitionInventoryScrollView final : public BaseScrollView<IgnitionItem, Ref<ItemInfoScript>> {
 public:
  void SelectItem(std::int64_t itemType);  // as if it was touched, and scrolls there

 private:
  void InitFirstItem(IgnitionItem& item) override;
};

class IgnitionInventoryUI final : public Component {
 public:
  Link<IgnitionInventoryScrollView> scrollView{this, "scrollView"};
  Link<Node> emptyItemImage{this, "emptyItemImage"};
  Value<Ref<ItemInfoScript>> currentItem;

  void Fill(Defines::ItemRarity rarity);  // None: all. It begins with the first.
  void UpdateUI();                        // what is shown, as it is now
  void SelectItem(std::int64_t itemType) { scrollView->SelectItem(itemType); }

 private:
  void Awake() override;  // its screen chooses before it starts
  void Choose(IgnitionItem* chosen);
};
