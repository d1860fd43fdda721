#pragma once
// A list of any length: only as many cells as cover its view, filled again as they come into it.
//
//   class RankingList : public BaseRecycleAbleScrollView<RankingCell, Ref<RankData>> {
//     void SetItem(RankingCell& cell, int index) override { cell.Init(itemDataList[index], index); }
//   };
//
//   list.SetItemList(ranks);
//   list.ReloadData();
#include "engine/event.hpp"
#include "engine/companions.hpp"
#include "engine/ui/scroll.hpp"

template <class T, class TInfo>
class BaseRecycleAbleScrollView : public Component, public HasCompanions, private RecyclingView::Source {
 public:
  Link<T> Origin{this, "Origin", Optional};                  // the cell, if the view doesn't name it
  Setting<bool> SelfInitialize{this, "SelfInitialize", true};

  Event<T*> OnItemClick;                                     // fired by the lists that have clicks
  Event<int> OnItemListReplace;                              // the cells were made anew

  template <class Range>
  void SetItemList(const Range& values) {
    itemDataList.assign(std::begin(values), std::end(values));
  }  // seen after ReloadData
  void Initialize() { built_ = true; Rebuild(); }
  void ReloadData() { if (built_) Rebuild(); }               // from the start of the list
  void VerticleRecycleTopToBottom() { if (built_) GetScrollRect().Move({0, 1}); }  // the content was moved by code

  const std::vector<TInfo>& GetItemDataList() const { return itemDataList; }
  RecyclingView& GetScrollRect() const { return *view_; }

 protected:
  virtual void SetItem(T& cell, int index) = 0;
  virtual void CreatePoolItem(T&) {}                         // once for each new cell: wire its button
  void AddCompanions() override { node().template GetOrAdd<RecyclingView>(); }
  void Awake() override {
    view_ = node().template Get<RecyclingView>();
    if (Origin && view_ && !view_->cell) view_->cell.Set(&Origin->node());
  }
  void Start() override { if (SelfInitialize) Initialize(); }
  void OnEnable() override { if (unmade_) RunWhileActive(MakeNow()); }
  int GetItemCount() override { return int(itemDataList.size()); }

  std::vector<TInfo> itemDataList;
  std::vector<Handle<T>> items;                              // the live cells

 private:
  void Rebuild() {
    unmade_ = ++builds_;
    GetScrollRect().Initialise(*this, [this] {
      unmade_ = 0;
      OnItemListReplace.Fire(0);
    });
  }
  Task<> MakeNow() {
    auto build = unmade_;
    co_await NextFrame();
    if (unmade_ == build) Rebuild();                         // unless it is being made already
  }
  void SetItem(Node& cell, int index) final { SetItem(*cell.template Get<T>(), index); }
  void CreatePoolItem(Node& cell) final { CreatePoolItem(*cell.template Get<T>()); }
  void GetItems(const std::vector<Handle<Node>>& cells) final {
    items.clear();
    for (auto& cell : cells) items.push_back(cell->template Get<T>());
  }

  Handle<RecyclingView> view_;
  bool built_ = false;
  int builds_ = 0, unmade_ = 0;                              // one that was hidden before its cells were made
};
