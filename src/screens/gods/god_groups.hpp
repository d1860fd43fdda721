/*
 * Declares the tile for one slot, the row for one group and the list that holds the rows. Links
 * name the nodes that a component works with, while Init supplies the data to show. Helpers built
 * from a link are declared after it, because C++ builds members in the order of their declaration.
 */
#pragma once
// The groups of the god inventory, and the slots in which the gods want to see things.
#include "core/request_guard.hpp"
#include "engine/ui/controls.hpp"
#include "state/icons.hpp"
#include "ui/items/stat_lines.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/awaken_marks.hpp"

class GodInventoryItemInfo final : public Component {
 public:
  Link<Image> rarityImage{this, "rarityImage"}, resourceIcon{this, "resourceIcon"};
  Link<Node> noneItemImage{this, "noneItemImage"};           // the player has nothing for it
  Link<Node> clearedItemImage{this, "clearedItemImage"};
  Link<Node> alarmImage{this, "alarmImage"};                 // he can fill it now
  Link<Image> transcendObj{this, "transcendObj"};            // copied for each awakening

  void Init(const Ref<GodInventoryItemScript>& slot, Defines::GodInventoryType type);

 private:
  void Start() override;
  void ShowMarks();
  void Open();
  // Null until Init has run.
  Ref<GodInventoryItemScript> slot_;
  // Goes along with slot_ into the check for a filled slot and into the popup.
  Defines::GodInventoryType type_{};
  // Built from transcendObj, so it must stay below it.
  AwakenMarks marks_{transcendObj, Icons::GradeSize::M};
};

class GodInventoryScrollViewItem final : public BaseScrollViewItem<Ref<GodInventoryInfoScript>> {
 public:
  Link<ZWTMPro> groupNameText{this, "groupNameText"}, groupProgressText{this, "groupProgressText"},
      groupClearText{this, "groupClearText"};
  Link<BaseStatDesc> stat1{this, "stat1"}, stat2{this, "stat2"};
  Link<ZWTMPro> eventTimeText{this, "eventTimeText"};
  Link<Button> bookMarkBtn{this, "bookMarkBtn"};
  Link<Node> bookMarkOnImage{this, "bookMarkOnImage"}, bookMarkOffImage{this, "bookMarkOffImage"};
  Link<GodInventoryItemInfo> originItem{this, "originItem"};  // copied for each slot

  // The index plays no part in what the row shows.
  void Init(const Ref<GodInventoryInfoScript>& group, int index) override;

 private:
  void Start() override;
  void ShowBookmark();
  void ShowEnd();
  // Null until the first Init, which is why the timer and the bookmark answer test it.
  Ref<GodInventoryInfoScript> group_;
  Copies<GodInventoryItemInfo> slots_{originItem};
  // Sends the bookmark requests; not to be confused with the marks_ of the tile, which draws
  // awakenings.
  RequestGuard marks_{bookMarkBtn};
};
// Adds nothing to its base but a type of its own, under which the list is registered.
class GodInventoryScrollView final : public BaseScrollView<GodInventoryScrollViewItem, Ref<GodInventoryInfoScript>> {};
