#pragma once
// The relics of the house: nine places in three rows, and the list of those that stand nowhere.
#include "core/request_guard.hpp"
#include "state/user_info.hpp"
#include "ui/items/fusion_bench.hpp"
#include "ui/items/relic_card.hpp"
#include "ui/items/stat_lines.hpp"
#include "ui/lists/base_scroll_view.hpp"

// A place: its row counts as a set, its kind tells which relics fit.
class AgitRelicInfoSlot final : public Component {
 public:
  Link<Node> equipObj{this, "equipObj"}, emptyObj{this, "emptyObj"}, lockObj{this, "lockObj"},
      setEffectParent{this, "setEffectParent"};
  Link<ZWTMPro> relicName{this, "relicName"};
  Link<RelicIcon> relicIcon{this, "relicIcon"};
  Link<Button> removeBtn{this, "removeBtn"}, equipBtn{this, "equipBtn"};

  void Init(int row, int kind);
  void OnMount(std::int64_t uid, std::int64_t itemType);  // offers to take it, if it fits
  void OffMount() { OnMount(-1, 0); }
  void ShowSetEffect(const std::string& name);          // of its row's set; "": none
  Ref<ItemInfoScript> Relic() const { return relic_; }  // none: it is empty

 private:
  void Start() override;
  void Mount();
  Ref<AgitRelic> place_;
  Ref<ItemInfoScript> relic_;
  Task<> AddSetEffect(std::string name);
  std::int64_t offered_ = -1;
  bool locked_ = false;
  std::string setEffect_;
  Handle<Node> shining_;
  RequestGuard asked_{equipBtn, removeBtn};
};

class AgitRoomRelicSetTitle final : public Component {
 public:
  Link<Node> lockObj{this, "lockObj"}, emptySetText{this, "emptySetText"};
  Link<ZWTMPro> lockSet{this, "lockSet"}, setNameText{this, "setNameText"},
      setStatNameText{this, "setStatNameText"}, setStatValueText{this, "setStatValueText"};
  void Init(int row, const std::vector<AgitRelicInfoSlot*>& places);
};

class AgitRoomRelicEquipUI final : public Component {
 public:
  Links<AgitRelicInfoSlot> slots{this, "slots"};  // row by row
  Links<AgitRoomRelicSetTitle> relicSets{this, "relicSets"};
  void Init();
  void EquipItem(const ItemData& relic);
  void UnEquipItem();
};

class AgitRoomRelicScrollViewItem final : public BaseScrollViewItem<Ref<ItemData>> {
 public:
  RelicCard card{this};
  Link<Node> selectObj{this, "selectObj"};
  Link<Button> unSelectEquipBtn{this, "unSelectEquipBtn"};  // in what marks it
  Ref<ItemData> info;
  Event<> clicked;
  void Init(const Ref<ItemData>& item, int) override {
    info = item;
    card.Show(item->ItemType);
    selectObj->SetActive(false);
  }

 private:
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [this] { clicked.Fire(); });
  }
};
class AgitRoomRelicScrollView final : public BaseScrollView<AgitRoomRelicScrollViewItem, Ref<ItemData>> {
 public:
  void Mark(const std::vector<Ref<ItemData>>& chosen);
  Event<const Ref<ItemData>&> OnUnSelectEquip;

 private:
  void InitFirstItem(AgitRoomRelicScrollViewItem& item) override {
    item.clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
    item.unSelectEquipBtn->clicked.Subscribe(this, [this, &item] { OnUnSelectEquip.Fire(item.info); });
  }
};

// Four relics of one rarity make one. What is chosen goes to four places in turn.
class AgitRoomRelicCombineUI final : public Component {
 public:
  Links<FusionPlace> materialSlotList{this, "materialSlotList"};
  Link<ZWTMPro> combineCount{this, "combineCount"};
  Link<Button> combineBtn{this, "combineBtn"}, autoSelect{this, "autoSelect"};
  Event<> changed;
  std::vector<Ref<ItemData>> materials;

  void Init(const List<Ref<ItemData>>& relics);
  void Toggle(const Ref<ItemData>& relic);  // in or out; one of another rarity stays out
  bool IsFullMaterial() const { return materials.size() == 4; }  // they make just one
  void MaterialAllRemove();

 private:
  void Start() override;
  void AutoSelect();
  void Fuse();
  void Redraw();
  List<Ref<ItemData>> relics_;
  RequestGuard asked_{combineBtn};
};
