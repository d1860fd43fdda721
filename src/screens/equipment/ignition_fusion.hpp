#pragma once
// Four pieces of ignition weapons of one rarity bring a weapon, with luck a rarer one.
#include "state/icons.hpp"
#include "ui/items/fusion_bench.hpp"
#include "ui/lists/base_scroll_view.hpp"

class IgnitionPieceItem final : public BaseScrollViewItem<Ref<ItemData>> {
 public:
  Link<Image> pieceImage{this, "pieceImage"}, ignitionBackImage{this, "ignitionBackImage"};
  Link<ZWTMPro> ignitionPieceText{this, "ignitionPieceText"};
  Link<Node> lockImage{this, "lockImage"};  // of another rarity than those on the bench
  Ref<ItemData> Info;

  void Init(const Ref<ItemData>& pieces, int index) override;
  void Show(const FusionBench& bench);
};
class IgnitionFusionScrollView final : public BaseScrollView<IgnitionPieceItem, Ref<ItemData>> {
  void InitFirstItem(IgnitionPieceItem& item) override;
};

class IgnitionFusionUI final : public FusionPanel {
 public:
  IgnitionFusionUI();
  Link<IgnitionFusionScrollView> fusionScrollView{this, "fusionScrollView"};
  Link<Node> emptyItemImage{this, "emptyItemImage"};

  void Init(Defines::ItemRarity rarity);  // the pieces of held weapons; None: of all

 private:
  void Start() override;
  Things Offered() override { return pieces_; }
  Defines::ItemRarity FillsWith() override { return rarity_; }
  void Redraw() override;
  Task<> Fuse() override;
  Defines::ItemRarity rarity_{};
  Things pieces_;
};
