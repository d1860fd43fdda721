#pragma once
// A popup in which the player picks one of his things and confirms it. It begins with the first.
//
//   class PopupEquipPromoteSelect final : public PickOne<PBEquipPromoteSelect> {
//     void Start() override { PickOne::Start(), Offer(arg->itemList); }
//     void Confirm(const Ref<ItemData>& item) override { arg->selectItem(item, arg->index); }   // then it closes
//   };
#include "ui/items/equip_item_list.hpp"
#include "ui/popup/popup_base.hpp"

template <class Arg>
class PickOne : public PopupOf<Arg> {
 public:
  Link<EquipItemSelectScrollView> scrollView{this, "scrollView"};
  Link<Button> collectionBtn{this, "collectionBtn"}, cancelBtn{this, "cancelBtn"};  // this one; none

 protected:
  Ref<ItemData> picked;

  virtual bool Picks(const Ref<ItemData>&) { return true; }  // shows what it is; false: it can't be confirmed
  virtual void Confirm(const Ref<ItemData>& item) = 0;

  template <class Range>
  void Offer(const Range& items) { scrollView->SetItemList(items); }

  void Start() override {
    collectionBtn->interactable = false;
    cancelBtn->clicked.Subscribe(this, [this] { this->Close(); });
    scrollView->OnItemClick.Subscribe(this, [this](EquipItemScrollViewItem* chosen) {
      scrollView->Choose(chosen);
      picked = chosen->info;
      collectionBtn->interactable = Picks(picked);
    });
    collectionBtn->clicked.SubscribeFirst(0.5, this, [this] {
      if (!picked) return;
      Confirm(picked);
      this->Close();
    });
  }
};
