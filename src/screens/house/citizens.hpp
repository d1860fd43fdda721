#pragma once
// Citizens in lists: by rarity, the rarest first, with the pieces that the player holds of them.
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/rarity_tabs.hpp"

class AgitCitizenItem final : public BaseScrollViewItem<Ref<ItemData>> {
 public:
  Link<Image> ignitionImage{this, "ignitionImage"}, ignitionBackImage{this, "ignitionBackImage"};
  Link<Node> infoObj{this, "infoObj"};  // there once the citizen is the player's
  Link<ZWTMPro> ignitionPieceText{this, "ignitionPieceText"};
  Link<Node> selectObj{this, "selectObj"};
  Link<Image> starOrigin{this, "starOrigin"};  // copied for each awakening

  Ref<ItemData> Info;
  Event<> clicked;
  void Init(const Ref<ItemData>& info, int index = 0) override;
  void UpdateUI();

 private:
  void Start() override;
  Copies<Image> stars_{starOrigin};
};

class AgitCitizenInventoryScrollView final : public BaseScrollView<AgitCitizenItem, Ref<ItemData>> {
  void InitFirstItem(AgitCitizenItem& item) override {
    item.clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

class AgitCitizenInventoryUI final : public Component {
 public:
  Link<RarityTabs> rarityTabs{this, "rarityTabs"};
  Link<Button> closeModfitBtn{this, "closeModfitBtn"}, releaseBtn{this, "releaseBtn"};
  Link<AgitCitizenInventoryScrollView> scrollView{this, "scrollView"};
  int currentCitizenID = -1;  // whose place is given away

  void SetCurCitizen(int citizenID);
  void UpdateScrollView();  // those who live in no room yet
};
