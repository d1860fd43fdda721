#pragma once
// Pages side by side that snap into place, with a mark for each: banners and offers. One at a time is seen, and they
// turn by themselves when they are told how often.
//
//   class Offers : public Carousel<OfferPage, Ref<ShopInfo>> {};   // OfferPage is a BaseScrollViewItem
//   offers->Fill(goods);
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/display.hpp"

template <class Page, class TInfo>
class Carousel : public BaseScrollView<Page, TInfo> {
 public:
  Link<HorizontalScrollSnapRectNavigation> orderIcons{this, "orderIcons", Optional};  // the marks
  Setting<float> nextPageTime{this, "nextPageTime", 0};      // seconds until they turn; 0: only the player turns them

  template <class Range>
  void Fill(const Range& pages) {
    this->SetItemList(pages);
    Snapper().Init(0);
  }
  PageSnapper& Snapper() { return *this->node().template Get<PageSnapper>(); }

 protected:
  void AddCompanions() override {
    BaseScrollView<Page, TInfo>::AddCompanions();
    this->node().template GetOrAdd<PageSnapper>();
  }
  void Awake() override {
    BaseScrollView<Page, TInfo>::Awake();
    if (!orderIcons) return;
    orderIcons->snapRect.Set(&Snapper());
    Snapper().pageCount.Watch(this, [this](int pages) { orderIcons->node().SetActive(pages > 1); });
  }
  void Start() override {
    Snapper().currentPage.Changed().Subscribe(this, [this](int) { shownFor_ = 0; });
  }
  void Update() override {
    auto& pages = Snapper();
    if (pages.dragable) shownFor_ = 0;           // the player turns them himself
    if (nextPageTime <= 0 || pages.pageCount < 2 || (shownFor_ += Clock::Delta()) <= nextPageTime) return;
    pages.IsLastPage() ? pages.LerpToPage(0) : pages.NextItem();
  }

 private:
  float shownFor_ = 0;
};
