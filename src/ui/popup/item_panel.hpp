#pragma once
// What both tooltips of items have: picture and name, the ways to get the item, and the shortcuts to
// where it is collected, crafted and traded. It is a member of the tooltip's component.
#include "ui/popup/item_views.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/item_icon.hpp"

class ItemPanel {
 public:
  explicit ItemPanel(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<Label> textTitle{owner_, "textTitle"};
  Link<ResourceIconUI> resourceIcon{owner_, "resourceIcon"};
  Link<ZWTMPro> eventTime{owner_, "eventTime"};
  Link<Node> eventTimeObj{owner_, "eventTimeObj"};
  Link<Node> notExistCollectionObj{owner_, "notExistCollectionObj"};       // no collection takes it,
  Link<Node> allClearedColletionObj{owner_, "allClearedColletionObj"};     // all have it,
  Link<Button> progressCollectionBtn{owner_, "progressCollectionBtn"};     // or so many still ask for it
  Link<ZWTMPro> progressCollectionCountText{owner_, "progressCollectionCountText"};
  Link<ItemSourceView> farmingOrigin{owner_, "farmingOrigin"};             // copied for each source
  Link<Button> craftBtn{owner_, "craftBtn"};
  Link<Button> tradeBtn{owner_, "tradeBtn"};
  Link<Button> closeBtn{owner_, "closeBtn"};

  Ref<ItemInfoScript> Show(std::int64_t itemType);                         // picture and name; none for an unknown item
  int ShowCollection(Ref<ItemData> item);                                  // how many still ask for it; -1: none ever did
  void ShowCraft(std::int64_t itemType, std::function<bool()> allowed = {}, std::function<void()> action = {});
  void ShowTrade(std::int64_t itemType, std::function<bool()> allowed = {});
  bool ShowSources(std::int64_t itemType, bool activeGoButton = true, std::function<void()> action = {});  // false: there are none
  bool ShowLevelLimit(const ItemInfoScript& row);

  static constexpr double Window = 3;                                      // seconds in which a shortcut is taken once
  static List<Ref<ItemDropInfo>> Sources(std::int64_t itemType);           // those that a tooltip lists

 private:
  std::vector<Handle<Node>> farmingList_;
};
