#pragma once
// A list that shows each of its values with an item of its own. A list says only what is special to it:
//
//   class FriendItem : public BaseScrollViewItem<Ref<FriendData>> {
//     void Init(const Ref<FriendData>& info, int index) override;
//   };
//   class FriendList : public BaseScrollView<FriendItem, Ref<FriendData>> {
//     void InitFirstItem(FriendItem& item) override;                      // a new item: wire its button
//   };
//
// What is still listed when the list is filled again keeps its item: a finger that lies on a button there doesn't lose
// its tap.
//
// For long lists there is BaseRecycleAbleScrollView, for maps BaseDictScrollView.
#include <deque>

#include "engine/event.hpp"
#include "engine/companions.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/operations.hpp"

template <class TInfo>
class BaseScrollViewItem : public Component {
 public:
  virtual void Init(const TInfo& info, int index) = 0;
  std::optional<TInfo> listed;                               // what its list has filled it with
};

// Whether both stand for the same thing; one of them may be a newer record of it.
template <class T>
bool IsSame(const T& a, const T& b) {
  if constexpr (requires { CompareKey(*a, *b); }) return a == b || (a && b && CompareKey(*a, *b));
  else if constexpr (std::equality_comparable<T>) return a == b;
  else return false;
}

// Makes a canvas group transparent or opaque at once, whatever faded it.
void SetOpacity(CanvasGroup& group, float alpha);

// What all lists do alike, whatever their items are: compiled once.
class ScrollViewOfItems : public Component, public HasCompanions {
 public:
  Link<ScrollView> scrollRect{this, "scrollRect", Optional};  // the one on the same object when there is none
  Setting<bool> ImmediateRefresh{this, "ImmediateRefresh", true};  // else items come one a frame, or fade in:
  Setting<bool> itemFadeAni{this, "itemFadeAni", false};
  Setting<float> fadeTime{this, "fadeTime", 0.3f};
  Setting<int> onceRenderItem{this, "onceRenderItem", 1};    // so many start to fade together; 0: all
  Setting<float> delayTime{this, "delayTime", 0};            // seconds between them; 0: until the next fixed step

  Event<int> OnItemListReplace;                              // a refresh ended: the number of items

  void PlayRefreshAni();
  void SkipRefreshAni();                                     // before an item is selected by code: all are seen now
  void ReLoadRefreshAni();                                   // the filled list is shown again

 protected:
  using Nodes = std::vector<Handle<Node>>;
  ScrollViewOfItems();
  ~ScrollViewOfItems() override;

  void AddCompanions() override;
  void OnDisable() override;
  ScrollView& View();

  virtual Nodes ItemNodes() const = 0;                       // of the items that are shown
  Task<> ShowOneByOne(int count, std::function<void(int)> show, CancelToken cancel);
  void Appear(Component& item);                              // transparent at first where items fade in
  void Pool(Component& item);
  Component* Pooled();                                       // put last; none when there is none left
  CancelSource refresh_;

 private:
  Task<> RefreshAni(CancelToken cancel);
  void SetOpacities(float alpha);

  std::deque<Handle<Component>> pool_;                       // hidden, the longest hidden one first
  CancelSource fading_;
};

template <class T, class TInfo>
class BaseScrollView : public ScrollViewOfItems {
 public:
  using Info = TInfo;
  using Items = std::vector<Handle<T>>;

  Link<T> Origin{this, "Origin"};                            // copied for each item
  Event<T*> OnItemClick;                                     // fired by the lists that have clicks
  Event<T*> OnItemInit;                                      // an item was filled

  // Shows exactly these values, in this order, from the start of the list.
  template <class Range>
  void SetItemList(const Range& values) {
    std::vector<TInfo> list(std::begin(values), std::end(values));
    refresh_.Cancel();
    if (ImmediateRefresh) return Refresh(list);
    PoolAll(std::exchange(item_, {}));
    int count = int(list.size());
    auto show = [this, list = std::move(list)](int index) {
      T& item = PooledOrNew(list[index]);
      Appear(item);
      Show(item, list[index], index);
    };
    Run(ShowOneByOne(count, std::move(show), refresh_.Renew()));
  }
  void SetItemList(std::nullptr_t) { SetItemList(std::vector<TInfo>()); }

  // Shows one more value at the end. From `limit` items on, the first one goes there for it.
  void AppendItem(const TInfo& info, int limit) {
    T* item = GetItemCount() >= limit ? GetFirstItem() : nullptr;
    if (item) {
      item_.erase(item_.begin());
      item->node().SetAsLastSibling();
    } else {
      item = &PooledOrNew(info);
      item->node().SetActive(true);
    }
    Show(*item, info, GetItemCount());
  }

  // Takes the items of these values away, as far as RecycleItem finds them.
  template <class Range>
  void DeleteItem(const Range& values) {
    int asked = 0;
    for (auto candidates = item_; const TInfo& info : values) {
      ++asked;
      T* found = RecycleItem(candidates, info);
      if (!found) continue;
      std::erase(item_, Handle<T>(found));
      found->node().SetAsLastSibling();
      found->node().SetActive(false);
    }
    OnItemListReplace.Fire(asked);
  }
  void ClearItem() {
    refresh_.Cancel();
    for (auto& item : std::exchange(item_, {})) if (item) item->node().Destroy();
  }

  T* GetFirstItem() const { return item_.empty() ? nullptr : item_.front().get(); }
  int GetItemCount() const { return int(item_.size()); }
  const Items& GetItem() const { return item_; }

 protected:
  virtual T* CreateItemAsset(const TInfo&) { return Origin.get(); }     // what is copied for this value
  virtual void InitFirstItem(T&) {}                                     // once for each new item
  virtual T* RecycleItem(Items& items, const TInfo& info) {             // the one that shows the same thing already
    for (auto& item : items) if (item && item->listed && IsSame(*item->listed, info)) return item.get();
    return nullptr;
  }
  virtual void InitItem(T& item, const TInfo& info, int index) { item.Init(info, index); }

  void Awake() override { if (Origin) Origin->node().SetActive(false); }

 private:
  void Refresh(const std::vector<TInfo>& list) {
    View().content->SetAnchoredPosition({});
    auto candidates = std::exchange(item_, {});
    int index = 0;
    for (auto& info : list) {
      T* item = RecycleItem(candidates, info);
      if (item) {
        std::erase(candidates, Handle<T>(item));
        item->node().SetAsLastSibling();
      } else {
        item = &PooledOrNew(info);
      }
      item->node().SetActive(true);
      Show(*item, info, index++);
    }
    PoolAll(candidates);
    OnItemListReplace.Fire(index);
  }

  void Show(T& item, const TInfo& info, int index) {
    item.listed = info;
    InitItem(item, info, index);
    item_.push_back(&item);
    OnItemInit.Fire(&item);
  }
  T& PooledOrNew(const TInfo& info) {
    if (auto* pooled = Pooled()) return static_cast<T&>(*pooled);
    auto* original = CreateItemAsset(info);
    if (!original) throw Absent();
    auto& made = original->node().Copy(&View().content->node());
    made.SetActive(true);
    T& item = *made.template Get<T>();
    InitFirstItem(item);
    return item;
  }
  void PoolAll(const Items& items) {
    for (auto& item : items) if (item) Pool(*item);
  }
  Nodes ItemNodes() const override {
    Nodes nodes;
    for (auto& item : item_) nodes.push_back(item ? &item->node() : nullptr);
    return nodes;
  }

  Items item_;                                               // shown, in the order of their values
};

// Keeps its place when it is filled again: SetItemList, then SetContentPos in the same frame.
template <class T, class TInfo>
class BaseRemindScrollView : public BaseScrollView<T, TInfo> {
 public:
  void SetContentPos() {
    if (contentPosition_) this->View().content->SetAnchoredPosition(*contentPosition_);  // none before it was seen
  }

 protected:
  void Start() override {
    this->View().valueChanged.Subscribe(
        this, [this](Vec2) { contentPosition_ = this->View().content->AnchoredPosition(); });
  }

 private:
  std::optional<Vec2> contentPosition_;      // in the view, which moves with what is above it
};
