#pragma once
// Four letters of one rarity bring a citizen.
#include "core/request_guard.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

class AgitCitizenPieceItem final : public BaseScrollViewItem<Ref<ItemData>> {
 public:
  Link<ResourceIconUI> icon{this, "icon"};
  Link<ZWTMPro> countText{this, "countText"};
  Link<Node> lockObj{this, "lockObj"};        // of another rarity than those chosen
  Link<Node> notHaveObj{this, "notHaveObj"};  // the citizen doesn't live here yet
  Ref<ItemData> Info;
  Event<> clicked;
  void Init(const Ref<ItemData>& piece, int index) override;
  void Show(std::int64_t left, bool locked);

 private:
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [this] { clicked.Fire(); });
  }
};
class AgitCitizenFusionScrollView final : public BaseScrollView<AgitCitizenPieceItem, Ref<ItemData>> {
  void InitFirstItem(AgitCitizenPieceItem& item) override {
    item.clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

class AgitCitizenFusionUI final : public Component {
 public:
  Link<AgitCitizenFusionScrollView> scrollView{this, "scrollView"};
  Link<Node> none{this, "none"};
  Link<ResourceIconUI> slotOrigin{this, "slotOrigin"};  // copied for each letter that was chosen
  Link<ZWTMPro> fusionCountText{this, "fusionCountText"};
  Link<Button> fusionBtn{this, "fusionBtn"}, autoSelectBtn{this, "autoSelectBtn"}, clearBtn{this, "clearBtn"};

  void Init();

 private:
  void Start() override;
  void UpdateUI();
  void Choose(const Ref<ItemData>& piece);
  void AutoSelect();
  Task<> Fuse();
  std::int64_t Left(const ItemData& piece) const;
  std::vector<Ref<ItemData>> chosen_;  // one entry a letter
  Copies<ResourceIconUI> slots_{slotOrigin};
  RequestGuard asked_{fusionBtn};
};
