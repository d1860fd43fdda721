#pragma once
// What the tooltips of items have in common: picture and name, the ways to get the item, and the shortcuts to
// where it is collected, crafted and traded. It is a member of the tooltip's component.
#include "ui/items/item_farming_ui.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/item_icon.hpp"

class ItemPanel {
 public:
  explicit ItemPanel(Component* owner) : owner_(owner) {}

 protected:
  Component* owner_;

 public:
  Link<Label> textTitle{owner_, "textTitle"};
  Link<ResourceIconUI> resourceIcon{owner_, "resourceIcon"};
  Link<ZWTMPro> eventTime{owner_, "eventTime"};
  Link<Node> eventTimeObj{owner_, "eventTimeObj"};
  Link<Node> notExistCollectionObj{owner_, "notExistCollectionObj"};    // no collection takes it,
  Link<Node> allClearedColletionObj{owner_, "allClearedColletionObj"};  // all have it,
  Link<Button> progressCollectionBtn{owner_, "progressCollectionBtn"};  // or so many still ask for it
  Link<ZWTMPro> progressCollectionCountText{owner_, "progressCollectionCountText"};
  Link<ItemFarmingUI> farmingOrigin{owner_, "farmingOrigin"};  // copied for each source
  Link<Button> craftBtn{owner_, "craftBtn"};
  Link<Button> tradeBtn{owner_, "tradeBtn"};
  Link<Button> closeBtn{owner_, "closeBtn"};

  // Shortcuts lead to the item that is shown when they are pressed.
  Define::EPOPUP_TYPE host = Define::EPOPUP_TYPE::PopupToolTipTouchOff;  // closes when collections or market open
  bool careful = false;  // not in the prologue, nor away from a craft result
  std::function<void()> actionContainor;                                 // runs when the workshop closes

  Ref<ItemInfoScript> Show(const Ref<ItemData>& shown);  // picture and name; none for an unknown item
  void ShowCollection();
  void HideCollection() {
    for (auto* part : {notExistCollectionObj.get(), allClearedColletionObj.get(), &progressCollectionBtn->node()})
      part->SetActive(false);
  }
  void ShowCraft();
  void ShowTrade(bool tradable = true);
  bool ShowSources(bool activeGoButton = true);  // false: there are none
  void ShowLevelLimit(const ItemInfoScript& row);
  void ShowLimit(const ItemInfoScript& row);  // of its time, or of the level

  static constexpr double Window = 3;                             // seconds in which a shortcut is taken once
  static List<Ref<ItemDropInfo>> Sources(std::int64_t itemType);  // those that a tooltip lists

 private:
  void WireShortcuts();
  bool MayLeave() const;
  Ref<ItemData> item_;
  std::int64_t sourcesOf_ = 0;
  int timeLeftText_ = -1;  // what the template has eventTime say
  Copies<ItemFarmingUI> farmingList_{farmingOrigin};
};
