/*
 * Checks where a carried item lands in a grid of 5 by 5 slots, and when it is placed, exchanged or
 * refused. The tests play the pointer's part with Enter, Release and Leave. The item in hand is
 * the static ItemScript::selectedItem, which Carry fills and a successful drop empties or
 * replaces.
 */
#include "ui/widgets/grid_inventory.hpp"

#include <gtest/gtest.h>

namespace {

struct Bag : testing::Test {
  using Fit = InvenGridManager::Fit;
  Handle<InvenGridManager> bag;
  Handle<Node> root, panel;

  Bag() {
    root = &Scene::Active().AddRoot("canvas");
    root->Add<Canvas>();
    auto& drag = root->AddChild("DragParent");
    drag.Add<RectTransform>();
    panel = &root->AddChild("bag");
    // The panel stays off until the prefab, the size and the drop parent are set, so its scripts
    // don't start without them.
    panel->SetActive(false);
    panel->Add<RectTransform>();
    auto& slot = root->AddChild("slot");
    slot.Add<Image>();
    slot.Add<SlotScript>();
    slot.SetActive(false);
    auto& grid = panel->Add<InvenGridScript>();
    grid.slotPrefab.Set(&slot);
    grid.gridSize.value = {5, 5};
    auto& manager = panel->Add<InvenGridManager>();
    manager.dropParent.Set(&root->AddChild("dropped"));
    bag = &manager;
    panel->SetActive(true);
  }
  // The selection is static and would otherwise carry over into the next test.
  ~Bag() { ItemScript::selectedItem = nullptr; }

  // Slots stand row by row, five to a row: (1, 2) is child 11.
  SlotScript& Slot(int x, int y) { return *panel->ChildAt(std::size_t(y * 5 + x)).Get<SlotScript>(); }
  ItemScript& Carry(int width, int height) {
    auto& item = root->AddChild("item").Add<ItemScript>();
    item.item.size = {width, height};
    item.PickUp();
    return item;
  }
  void Drop(int x, int y, int quarter = 1) {
    bag->Enter(Slot(x, y), quarter);
    bag->Release();
    bag->Leave();
  }
};

}  // namespace

TEST_F(Bag, AnItemLiesAroundThePointer) {
  // An even size has no middle slot, so the quarter of the slot under the pointer decides: at (3,
  // 3), quarter 4 starts a 2 by 2 item at (3, 2), quarter 1 at (2, 3). An item over the edge is
  // blocked and its area is cut to the grid.
  struct Case { Cells item, slot; int quarter; Fit fit; Cells at, covered; };
  for (auto& one :
       {Case{{2, 2}, {3, 3}, 4, Fit::Free, {3, 2}, {2, 2}}, Case{{2, 2}, {3, 3}, 1, Fit::Free, {2, 3}, {2, 2}},
        Case{{3, 1}, {0, 2}, 1, Fit::Blocked, {0, 2}, {2, 1}}, Case{{1, 3}, {4, 4}, 1, Fit::Blocked, {4, 3}, {1, 2}},
        Case{{1, 1}, {0, 0}, 3, Fit::Free, {0, 0}, {1, 1}}}) {
    bag->Enter(Slot(one.slot.x, one.slot.y), one.quarter);
    auto found = bag->Check(one.item);
    EXPECT_EQ(found.fit, one.fit);
    EXPECT_EQ(found.area.at, one.at);
    EXPECT_EQ(found.area.size, one.covered);
    bag->Leave();
  }
}

TEST_F(Bag, OneItemIsExchangedAndTwoBlock) {
  auto& sword = Carry(1, 3);
  Drop(1, 1);
  EXPECT_FALSE(ItemScript::selectedItem);
  EXPECT_EQ(Slot(1, 2).storedItem.get(), &sword);

  auto& shield = Carry(2, 2);
  Drop(1, 1, 1);                               // covers a part of the sword
  EXPECT_EQ(ItemScript::selectedItem.get(), &sword);
  EXPECT_EQ(Slot(0, 1).storedItem.get(), &shield);
  EXPECT_FALSE(Slot(1, 0).storedItem);         // the sword's other slots are free
  Drop(3, 1);
  EXPECT_EQ(Slot(3, 0).storedItem.get(), &sword);

  auto& belt = Carry(5, 1);
  // The belt covers x 0 to 4 in row 1 and so meets two items. It stays in hand and nothing moves.
  Drop(2, 1);                                  // over both
  EXPECT_EQ(ItemScript::selectedItem.get(), &belt);
  EXPECT_EQ(Slot(3, 1).storedItem.get(), &sword);
}
