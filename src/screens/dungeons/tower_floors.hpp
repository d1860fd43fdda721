#pragma once
// The tower from its top to its ground. Who presses a floor chooses it.
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/text/zw_tmpro.hpp"

class RicePotFloorScrollViewItem final : public Component {
 public:
  Link<Button> button{this, "button"};
  Link<Image> image{this, "image"};  // its plate: closed, open or the next one
  Link<ZWTMPro> difficultTxt{this, "difficultTxt"}, difficultBicTxt{this, "difficultBicTxt"};  // larger when chosen
  Link<Node> selectObj{this, "selectObj"}, nextObj{this, "nextObj"};      // the next one to be won
  Link<Image> specialRewardImage{this, "specialRewardImage"};             // that winning it brings
  Ref<RicepotFloorInfoScript> info;

  void Init(Ref<RicepotFloorInfoScript> floor, bool selected);
};

class RicePotFloorScrollView final
    : public BaseRecycleAbleScrollView<RicePotFloorScrollViewItem, Ref<RicepotFloorInfoScript>> {
 public:
  Value<int> selectFloor{-1};

  void Select(int floor);                  // and shows it

 private:
  void Awake() override;
  void CreatePoolItem(RicePotFloorScrollViewItem& row) override;
  void SetItem(RicePotFloorScrollViewItem& row, int index) override;
};
