#pragma once
// A list of a map: one item per key, in the map's order. A key keeps its item while it is given, so a
// changed amount updates its cell instead of building a new one. New items can appear one after another.
#include <algorithm>

#include "engine/event.hpp"
#include "engine/companions.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/widget_tweens.hpp"

template <class TData>
class BaseDictScrollViewItem : public Component {
 public:
  virtual void Init(const TData& info) = 0;        // takes the value into `data` and fills the item anew
  virtual void UpdateData() = 0;                   // shows `data` again: it may have changed in place
  virtual void UpdateData(const TData& info) = 0;  // another value of the same key

  TData data{};
  Link<CanvasGroup> canvas{this, "canvas", Optional};

 protected:
  void OnDestroy() override { if (canvas) Tween::Kill(*canvas); }
};

template <class TKey, class TObj, class TData>
class BaseDictScrollView : public Component, public HasCompanions {
 public:
  using Data = std::vector<std::pair<TKey, TData>>;  // each key once

  Link<TObj> origin{this, "origin"};
  Link<ScrollView> scrollRect{this, "scrollRect", Optional};  // the one on the same object when there is none
  Setting<bool> immediateRefresh{this, "immediateRefresh", true};
  Setting<bool> initiationAnime{this, "initiationAnime", false};  // only the first update is animated
  Setting<bool> useFade{this, "useFade", false};
  Setting<int> onceRenderItem{this, "onceRenderItem", 1};    // a pause after every so many; 0: only after the first
  Setting<int> delayInit{this, "delayInit", 50};             // milliseconds before the first item
  Setting<int> delayTime{this, "delayTime", 20};             // and of each pause
  Setting<float> fadeTime{this, "fadeTime", 0.3f};

  Event<const TKey&> OnItemClick, OnItemInit, OnItemUpdate;

  template <class Map>
  void UpdateData(const Map& map) {
    Data data(map.begin(), map.end());
    if (!ready_ && !SetUp()) return;
    if (immediateRefresh || animatedOnce_) return Arrange(data, true);
    animatedOnce_ = initiationAnime;
    reveal_.Cancel();
    Arrange(data, false);
    Run(Reveal(reveal_.Renew()));
  }
  void ReloadData() {
    for (auto& [key, item] : Entries(shown_)) if (item) item->UpdateData();
  }

 private:
  void AddCompanions() override { if (!scrollRect) node().template GetOrAdd<ScrollView>(); }
  using Entries = std::vector<std::pair<TKey, Handle<TObj>>>;

  bool SetUp() {
    if (!origin) {
      LogError("{0}의 origin이 Null입니다.", node().name);
      return false;
    }
    origin->node().SetActive(false);
    if (!scrollRect) scrollRect.Set(node().template Get<ScrollView>());
    return ready_ = true;
  }

  // Every key gets its own item, seen or as hidden as the pool's. Keys that are gone leave theirs to the new ones.
  void Arrange(const Data& data, bool seen) {
    ++arranged_;
    Entries next;
    for (auto& [key, value] : data) {
      auto found = Take(shown_, key);
      if (!found) found = Take(pool_, key);
      if (found) found->UpdateData(value);
      next.emplace_back(key, found);
    }
    pool_.insert(pool_.end(), shown_.begin(), shown_.end());
    shown_.clear();
    for (std::size_t i = 0; i < next.size(); ++i) {
      if (next[i].second) continue;
      next[i].second = PooledOrNew();
      next[i].second->Init(data[i].second);
    }
    for (std::size_t place = 0; auto& [key, item] : next) {
      if (!item) continue;                                   // destroyed by what it was told
      if (item->node().SiblingIndex() != place) item->node().SetSiblingIndex(place);
      item->node().SetActive(seen);
      shown_.emplace_back(key, item);
      ++place;
    }
    for (auto& [key, item] : pool_) if (item) item->node().SetActive(false);
  }

  Handle<TObj> Take(Entries& from, const TKey& key) {
    auto at = std::find_if(from.begin(), from.end(), [&](auto& entry) { return entry.first == key; });
    if (at == from.end()) return {};
    auto item = at->second;
    from.erase(at);
    return item;
  }
  Handle<TObj> PooledOrNew() {
    while (!pool_.empty()) {
      auto item = pool_.front().second;
      pool_.erase(pool_.begin());
      if (item) return item;
    }
    return origin->node().Copy(&scrollRect->content->node()).template Get<TObj>();
  }

  Task<> Reveal(CancelToken cancel) {
    co_await Seconds(delayInit / 1000.0);
    if (cancel.Cancelled()) co_return;
    auto items = shown_;
    int arranged = arranged_;
    for (int place = 0; auto& [key, item] : items) {
      if (!item) co_return;
      if (useFade) Fade(*item);
      item->node().SetActive(true);
      if (onceRenderItem > 0 ? place % onceRenderItem == 0 : place == 0) {
        co_await Seconds(delayTime / 1000.0);
        if (cancel.Cancelled() || arranged != arranged_) co_return;
      }
      ++place;
    }
  }
  void Fade(TObj& item) {
    if (!item.canvas) item.canvas.Set(&item.node().template GetOrAdd<CanvasGroup>());
    item.canvas->alpha = 0;
    Tweens::Fade(*item.canvas, 1, fadeTime);
  }

  Entries shown_, pool_;                                     // in the order of the map; hidden, under their last key
  CancelSource reveal_;
  int arranged_ = 0;                                         // how often: a reveal doesn't go on over other items
  bool ready_ = false, animatedOnce_ = false;
};
