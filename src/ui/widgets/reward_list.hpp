#pragma once
// Lists of rewards: a slot for each record, in the order given. A slot wraps a reward cell with marks for
// selected, done, received and locked, and tells when the item expires.
//
//   rewards->SetItemList(items);
//   rewards->OnItemClick.Subscribe(this, [this](ResourceRewardScrollViewItem* slot) { ... });
#include "model/rules/records.hpp"
#include "ui/lists/base_dict_scroll_view.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/reward_cell.hpp"

// What the buffs of the week for the content of the popup do to the amounts of a list
enum class WeekBuffs {
  Raise,                                   // them: they are promised
  AreIn,                                   // them already: they were received, and their items are only marked
  LeaveAlone,
};

class RewardSlot : public BaseScrollViewItem<Ref<ItemData>> {
 public:
  RewardSlot();
  Link<Node> selectObj{this, "selectObj"}, completeObj{this, "completeObj"}, getObj{this, "getObj"},
      lockObj{this, "lockObj"};
  Link<ZWTMPro> levelText{this, "levelText"};
  Link<Image> regionIcon{this, "regionIcon"};                // of the unit that the item belongs to
  Link<ZWTMPro> eventTime{this, "eventTime"};
  Link<Node> eventTimeObj{this, "eventTimeObj"};             // holds the line that says when it expires
  Link<Image> darkTargetImage{this, "darkTargetImage"};
  Ref<ItemData> itemData;

  void Init(const Ref<ItemData>& info, int index) override;
  virtual RewardCell& Cell() const = 0;
  std::int64_t Key() const { return Cell().itemType; }
  const Ref<ItemData>& GetItemInfo() const { return itemData; }

  void Select() { Mark(selectObj, true); }
  void DeSelect() { Mark(selectObj, false); }
  void Complete() { Mark(completeObj, true); }
  void DeComplete() { Mark(completeObj, false); }
  void Get() { Mark(getObj, true); }
  void NotGet() { Mark(getObj, false); }
  void Lock() { Mark(lockObj, true); }
  void Open() { Mark(lockObj, false); }
  bool IsLock() const { return lockObj && lockObj->Active(); }
  void SetDark(bool dark);
  void UpdateTime();

 protected:
  virtual void FillCell() = 0;

 private:
  static void Mark(const Link<Node>& mark, bool shown) { if (mark) mark->SetActive(shown); }
  void ShowRegion();
  void ShowExpiry();
  bool expires_ = false, ticking_ = false;
};

template <class Reward>
class RewardSlotOf : public RewardSlot {
 public:
  Link<Reward> reward{this, "reward"};
  RewardCell& Cell() const override { return *reward; }

 protected:
  void FillCell() override;                                  // what is left of the stack
};
template <class Reward>
void RewardSlotOf<Reward>::FillCell() {
  reward->Init(itemData->ItemType, ExtendedHelper::GetAvailableCount(*itemData), 0, 0, -1);
}

class ResourceRewardScrollViewItem : public RewardSlotOf<ResourceRewardUI> {
 public:
  Link<Node> equipIgnitionObj{this, "equipIgnitionObj"};     // the unit of a profile picture carries a legendary weapon

 protected:
  void FillCell() override;
};

// A picture or background in the profile editor: what is in use, and which unit stands on a background.
class UserInfoProfileChangeScrollViewItem final : public ResourceRewardScrollViewItem {
 public:
  Link<Node> useCharacterObject{this, "useCharacterObject"}, equipObject{this, "equipObject"};
  Link<Image> useCharacterImg{this, "useCharacterImg"};
  void ClearUI();
  void UpdateCharacterImg(std::int64_t unitItem);
  void UpdateEquipObject() { if (equipObject) equipObject->SetActive(true); }

 protected:
  void FillCell() override;
};

class ResourceRewardAdvanceScrollViewItem final : public RewardSlotOf<ResourceRewardAdvanceUI> {};
class ResourceRecycleRewardScrollViewItem final : public RewardSlotOf<ResourceRecycleRewardUI> {};

// Boxes and pieces tell what can come of them.
class ResourceInfoRewardScrollViewItem final : public RewardSlotOf<ResourceRewardUI> {
 public:
  Link<Button> infoBtn{this, "infoBtn"};
  Link<Node> giftObj{this, "giftObj"};
  void SetFirstPurchased(bool first) { if (giftObj) giftObj->SetActive(first); }
  void OpenInfo();

 private:
  void FillCell() override;
  void Start() override;
};

template <class Slot>
class RewardList : public BaseScrollView<Slot, Ref<ItemData>> {
 public:
  Setting<bool> useSelect{this, "useSelect", false};         // a click selects a slot and reports it
  Value<std::int64_t> selectItem;                            // the item number of the selected slots

  void AllDeSelect() { Each(&RewardSlot::DeSelect); }
  void AllComplete() { Each(&RewardSlot::Complete); }
  void AllDeComplete() { Each(&RewardSlot::DeComplete); }
  void AllGet() { Each(&RewardSlot::Get); }
  void AllNotGet() { Each(&RewardSlot::NotGet); }
  void AllLock() { Each(&RewardSlot::Lock); }
  void AllOpen() { Each(&RewardSlot::Open); }
  void SetDarkForUnitResource() {                            // what the player doesn't own has a negative id
    for (auto& slot : this->GetItem()) slot->SetDark(slot->itemData->ItemUID < 0);
  }
  void SelectDefaultItem() { this->OnItemClick.Fire(this->GetFirstItem()); }
  Slot* GetSelectItem() const {
    for (auto& slot : this->GetItem()) if (slot->Key() == selectItem) return slot.get();
    return nullptr;
  }
  Ref<ItemData> GetSelectItemData() const { auto* slot = GetSelectItem(); return slot ? slot->itemData : nullptr; }

 protected:
  void Start() override {
    selectItem.Watch(this, [this](std::int64_t selected) {
      for (auto& slot : this->GetItem()) slot->Key() == selected ? slot->Select() : slot->DeSelect();
    });
  }
  void InitFirstItem(Slot& slot) override {
    if (!useSelect) return;
    slot.Cell().isToolTip = false;                           // which would take the touch
    slot.node().template GetOrAdd<Button>().clicked.Subscribe(this, [this, &slot] {
      selectItem.Set(slot.Key());
      this->OnItemClick.Fire(&slot);
    });
  }

 private:
  void Each(void (RewardSlot::*mark)()) {
    for (auto& slot : this->GetItem()) (*slot.*mark)();
  }
};

struct ShowsWeekBuffs {
  virtual ~ShowsWeekBuffs() = default;
  WeekBuffs weekBuffs = WeekBuffs::Raise;
};
class ResourceRewardScrollView : public RewardList<ResourceRewardScrollViewItem>, public ShowsWeekBuffs {};

// What a profile can show. The marks tell what is in use, by item numbers; 0 is an empty place of the profile.
class UserInfoProfileChangeScrollView final : public RewardList<UserInfoProfileChangeScrollViewItem> {
 public:
  void BackGrondLockSetting();                               // locks the backgrounds that the player lacks
  void UpdateBackGroundUserCharacterUI(std::int64_t character, std::int64_t background);
  void UpdateEquipObject(const std::vector<std::int64_t>& characters);
};
class ResourceRewardAdvanceScrollView final : public RewardList<ResourceRewardAdvanceScrollViewItem> {};
// In the cells of lists that use those again: a slot that shows something else drops the pictures under way.
class ResourceRecycleRewardScrollView final : public RewardList<ResourceRecycleRewardScrollViewItem> {};
class ResourceInfoRewardScrollView final : public RewardList<ResourceInfoRewardScrollViewItem> {};

// A long press opens the item's tooltip.
class ResourceSelectRewardScrollView final : public RewardList<ResourceRewardScrollViewItem> {
 public:
  Setting<float> maxPressTime{this, "maxPressTime", 0.5f};
  Value<std::int64_t> infoItem;                              // pressed last
  bool longPress = false;                                    // until the finger is lifted

 private:
  friend class SlotPress;
  void InitFirstItem(ResourceRewardScrollViewItem& slot) override;
  void Update() override;
  bool isPress_ = false;
  float pressTime_ = 0;
};

// For long lists: only as many slots as cover the view.
template <class Slot>
class RecycleRewardList : public BaseRecycleAbleScrollView<Slot, Ref<ItemData>> {
  void SetItem(Slot& slot, int index) override { slot.Init(this->itemDataList[std::size_t(index)], index); }
};
class RecycleResourceRewardScrollView final : public RecycleRewardList<ResourceRewardScrollViewItem>,
                                              public ShowsWeekBuffs {};
class RecycleResourceRewardAdvanceScrollView final : public RecycleRewardList<ResourceRewardAdvanceScrollViewItem> {};

// Running totals: a slot stays with its item and is only counted anew.
class ResourceDictScrollViewItem final : public BaseDictScrollViewItem<Ref<ItemData>> {
 public:
  Link<ResourceRewardAdvanceUI> rewardUI{this, "rewardUI"};
  void Init(const Ref<ItemData>& info) override;
  void UpdateData() override { rewardUI->UpdateUI(); }
  void UpdateData(const Ref<ItemData>& info) override { data = info; rewardUI->UpdateUI(info); }
};
class ResourceDictScrollView final
    : public BaseDictScrollView<std::int64_t, ResourceDictScrollViewItem, Ref<ItemData>> {};
class ResourceBindDictScrollView final : public BaseDictScrollView<std::pair<std::int64_t, Defines::ItemBindType>,
                                                                   ResourceDictScrollViewItem, Ref<ItemData>> {};

// One item that a box can hold.
class BoxItemRewardScrollViewItem final : public BaseScrollViewItem<Ref<ItemData>> {
 public:
  Link<Image> backgroundImg{this, "backgroundImg"};
  Link<ZWTMPro> itemNameText{this, "itemNameText"};
  Link<ResourceRewardUI> resourceReward{this, "resourceReward"};
  Link<Image> ralicIconImg{this, "ralicIconImg"}, itemIconImg{this, "itemIconImg"};  // relics have their own picture
  void Init(const Ref<ItemData>& info, int index) override;

 private:
  Task<> LoadResourceImage(Ref<ItemData> item);
};
class BoxItemRewardScrollView final : public BaseScrollView<BoxItemRewardScrollViewItem, Ref<ItemData>> {};

// Stands where a list is empty: a message with moving dots, and a picture that can be shaken.
class EmptyScrollViewUI final : public Component {
 public:
  Link<Node> img{this, "img"};
  Link<Label> descText{this, "descText"};
  void PlayEffect() { Shake({0, 45, 0}, 0.4f, 4, 0); }
  void PlayEffect2() { Shake({0, 0, -25}, 1, 10, 2); }

 private:
  void Start() override;
  void Shake(Vec3 degrees, float seconds, int vibrato, float elasticity);
  std::string text_;
  std::size_t dots_ = 0;
};
