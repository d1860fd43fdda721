#pragma once
// The player's jewels: one is chosen for a socket, or four are fused.
#include "screens/pets/jewel_filter.hpp"
#include "ui/items/fusion_bench.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/pets/jewel_face.hpp"
#include "ui/widgets/reward_cell.hpp"

class PetJewelInventoryScrollViewItem final : public Component {
 public:
  Link<Button> itemBtn{this, "itemBtn"};
  Link<ResourceIconUI> jewelResourceIcon{this, "jewelResourceIcon"};
  Link<ZWTMPro> nameTxt{this, "nameTxt"};
  JewelFace face{this};
  Link<Node> equipedIcon{this, "equipedIcon"};                        // it is in a socket
  Link<Node> selectObj{this, "selectObj"}, lockObj{this, "lockObj"};  // lockObj: it can't be taken now
  Link<Button> lcokedBtn{this, "lcokedBtn"},
      unlcokedBtn{this, "unlcokedBtn"};  // whether it is kept from being used up

  Ref<ItemData> Info;
  Event<> OnLockChanged;
  void Init(const Ref<ItemData>& jewel);

 private:
  void Start() override;
  void ShowLock();
  Task<> ToggleLock();
  RequestGuard asked_{lcokedBtn, unlcokedBtn};
};

class PetJewelInventoryScrollView final
    : public BaseRecycleAbleScrollView<PetJewelInventoryScrollViewItem, Ref<ItemData>> {
 public:
  std::function<void(PetJewelInventoryScrollViewItem&)> Mark;
  Event<> OnLockChanged;
  void Redraw() {
    for (auto& cell : items)
      if (cell && cell->Info) Mark(*cell);
  }
  void GlideTo(std::int64_t jewelUID);  // unless it is seen

 private:
  void SetItem(PetJewelInventoryScrollViewItem& cell, int index) override;
  void CreatePoolItem(PetJewelInventoryScrollViewItem& cell) override;
};

class PetJewelFusionUI final : public FusionPanel {
 public:
  PetJewelFusionUI();
  Link<Node> legendWarning{this, "legendWarning"};  // legendary ones can't get any better
  Link<Node> fusionEffectObj{this, "fusionEffectObj"};
  Link<ResourceRewardUI> cost{this, "cost"};
  Setting<int> effectWaitTime{this, "effectWaitTime", 1100};  // milliseconds

  Event<> Changed;
  const FusionBench& Bench() const { return bench; }
  void Init(const List<Ref<ItemData>>& jewels);  // which may be fused; what lies here stays as long as it is one
  void Touch(const Ref<ItemData>& jewel);        // lays it down or takes it back
  bool Busy() const { return asked_.Waiting() || changes_; }

 private:
  Things Offered() override { return jewels_; }
  void Redraw() override;
  Task<> Fuse() override;
  Things jewels_;
  bool changes_ = false;  // which is shown for a moment
};

class PetJewelUI final : public Component {
 public:
  Link<PetJewelInventoryScrollView> inventory{this, "inventory"};
  Link<Node> inventoryNoneObj{this, "inventoryNoneObj"};
  Link<ZWTMPro> jewelCountTxt{this, "jewelCountTxt"};
  Link<Button> JewelFusionBtn{this, "JewelFusionBtn"}, JewelListBtn{this, "JewelListBtn"}, filterBtn{this, "filterBtn"};
  Link<PetJewelFusionUI> jewelFusionUI{this, "jewelFusionUI"};
  Link<PopupJewelFilter> filetPopup{this, "filetPopup"};

  Value<std::int64_t> selectJewelUID = 0;       // chosen for a socket; 0: none
  void Choose(std::int64_t jewelUID);           // and shows where it is
  void ShowUI(const Ref<ItemInfoScript>& pet);  // begins with the list
  void UpdateUI(const Ref<ItemInfoScript>& pet);  // from the start of the list
  bool TakesBackKey();  // closes what lies over the list

 private:
  enum class EInventoryState { Equip, Fusion };
  void Start() override;
  void UpdateUI() { UpdateUI(pet_); }
  void Refresh();  // as the player has them now, where he looks
  void ShowChosen();
  List<Ref<ItemData>> Free() const;
  std::vector<Ref<ItemData>> ForSockets() const;
  Value<EInventoryState> state_ = EInventoryState::Equip;
  Ref<ItemInfoScript> pet_;
};
