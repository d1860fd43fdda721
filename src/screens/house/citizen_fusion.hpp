/*
 * Declares the fusion panel for citizen pieces, its list and the list's cell. A tap travels from
 * the cell's button through clicked to the list's OnItemClick, where the panel picks it up, and
 * the changed bench comes back to the cells through Show.
 */
#pragma once
// Four letters of one rarity bring a citizen.
#include "ui/items/fusion_bench.hpp"
#include "ui/lists/base_scroll_view.hpp"

class AgitCitizenPieceItem final : public BaseScrollViewItem<Ref<ItemData>> {
 public:
  Link<ResourceIconUI> icon{this, "icon"};
  Link<ZWTMPro> countText{this, "countText"};
  Link<Node> lockObj{this, "lockObj"};        // of another rarity than those chosen
  Link<Node> notHaveObj{this, "notHaveObj"};  // the citizen doesn't live here yet
  Ref<ItemData> Info;
  Event<> clicked;
  void Init(const Ref<ItemData>& piece, int index) override;
  void Show(const FusionBench& bench);

 private:
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [this] { clicked.Fire(); });
  }
};
class AgitCitizenFusionScrollView final : public BaseScrollView<AgitCitizenPieceItem, Ref<ItemData>> {
  // The cell itself goes along with the event, so the receiver reads its Info at the time of the
  // tap, whichever piece it shows by then.
  void InitFirstItem(AgitCitizenPieceItem& item) override {
    item.clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

class AgitCitizenFusionUI final : public FusionPanel {
 public:
  AgitCitizenFusionUI();
  Link<AgitCitizenFusionScrollView> scrollView{this, "scrollView"};
  Link<Node> none{this, "none"};
  Link<Button> clearBtn{this, "clearBtn"};

  void Init();

 private:
  void Start() override;
  Things Offered() override { return letters_; }
  void Redraw() override;
  Task<> Fuse() override;
  Things letters_;
};
