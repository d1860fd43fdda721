#pragma once
// Tabs and their pages, each copied from an original of a template; one page is seen at a time.
// For as many as the data brings; where tabs and panels stand in the layout, take TabPanels.
//
//   TabPages<BasePackageShop> pages_{tabOrigin};
//   pages_.Add(*levelPackageOrigin, row->title)->Init(goods);
//   pages_.Select(0);
#include "engine/ui/controls.hpp"
#include "ui/text/zw_tmpro.hpp"

class TabButton : public Component {
 public:
  Link<Toggle> tabToggle{this, "tabToggle"};
  Link<ZWTMPro> tabText{this, "tabText"};
  Link<Node> newIcon{this, "newIcon", Optional};
};

template <class Page>
class TabPages {
 public:
  explicit TabPages(const Link<TabButton>& tab) : original_(tab) {}

  // The page is hidden until its tab is chosen, and fills itself before.
  template <class Made>
  Made* Add(Made& original, int titleID) {
    original_->node().SetActive(false);
    original.node().SetActive(false);
    auto* tab = original_->node().Copy(original_->node().Parent()).template Get<TabButton>();
    auto* page = original.node().Copy(original.node().Parent()).template Get<Made>();
    int place = int(pages_.size());
    tab->tabText->SetStringID(titleID);
    tab->node().SetActive(true);
    tab->tabToggle->isOn.Changed().Subscribe(tab, [this, place](bool on) { if (on) Show(place); });
    tabs_.push_back(tab);
    pages_.push_back(page);
    return page;
  }
  void Select(int place) {
    original_->node().SetActive(false);
    if (place < 0 || place >= int(pages_.size())) return;
    tabs_[std::size_t(place)]->tabToggle->isOn.Set(true);
    Show(place);
  }
  std::size_t size() const { return pages_.size(); }
  TabButton& Tab(std::size_t place) { return *tabs_[place]; }
  Page& operator[](std::size_t place) { return *pages_[place]; }

 private:
  void Show(int place) {
    for (int i = 0; i < int(pages_.size()); ++i)
      if (pages_[std::size_t(i)]) pages_[std::size_t(i)]->node().SetActive(i == place);
  }
  const Link<TabButton>& original_;
  std::vector<Handle<TabButton>> tabs_;
  std::vector<Handle<Page>> pages_;
};
