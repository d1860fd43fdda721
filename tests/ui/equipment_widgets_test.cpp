/*
 * Checks what two equipment widgets show for given numbers: the bars of a slot's present and
 * coming level, and the marks that the god water adds. The widgets come from Bare and are
 * initialised again and again, so the tests also show that nothing stays from the time before.
 */
#include "../state/player.hpp"
#include "../tables/fill.hpp"
#include "bare.hpp"
#include "ui/items/class_item_ui.hpp"
#include "ui/items/equip_slot_enhance_info.hpp"

using Defines::ItemEquipType;

TEST_F(PlayerTest, ASlotShowsTheLevelThatItWouldReach) {
  Fill(Tables().AccessorySlotEnhance, "Level Exp\n 1 0\n 2 100\n 3 400");
  auto& slot = Bare<EquipSlotEnhanceInfoUI>("EquipSlotEnhanceInfoUI");
  // A share is the way from one level to the next, cut to two places. From 50 to 201 the slot
  // passes level 2 at 100, so the present bar is 0 and the coming one (201 - 100) / 300 = .33.
  // Reaching 400, the last level, gives 1 and 0.
  struct {
    ItemEquipType type;
    int now, then;
    float nowShare, thenShare;
    bool isLast;
  } cases[] = {{ItemEquipType::Ring, 20, 50, .2f, .5f, false},
               {ItemEquipType::Ring, 50, 201, 0, .33f, false},   // a level further
               {ItemEquipType::Ring, 150, 250, .16f, .5f, false},
               {ItemEquipType::Ring, 150, 400, 1, 0, true},
               {ItemEquipType::Helmet, 20, 50, 1, 0, true}};     // has no levels
  for (auto& given : cases) {
    slot.Init(ItemData(), given.type, given.now, given.then);
    EXPECT_FLOAT_EQ(slot.curExpBar->fillAmount, given.nowShare) << given.now << " " << given.then;
    EXPECT_FLOAT_EQ(slot.nextExpBar->fillAmount, given.thenShare) << given.now << " " << given.then;
    EXPECT_EQ(slot.maxLevelExp->ActiveSelf(), given.isLast) << given.now << " " << given.then;
  }
  slot.node().DestroyNow();
}

TEST_F(PlayerTest, TheGodWaterMarksOnlyTheEquipmentThatItRaises) {
  auto& slot = Bare<ClassItemUI>("ClassItemUI");
  auto marks = [&] {
    Loop::Frame(0.01);                         // removed ones go at its end
    int seen = 0;
    for (auto* image : slot.node().GetAllInChildren<Image>()) seen += image->node().Active();
    return seen;
  };
  auto water = Make<GodWaterData>([](auto& data) { data.godWaterlevel = 3; });
  slot.Init(water, ItemEquipType::Ring);
  // The widget has images of its own, so the marks are counted as the difference to a ring, which
  // gets none.
  int none = marks();
  slot.Init(water, ItemEquipType::Weapon);
  // Level 3 gives three marks; if the weapon's stayed, there would be more.
  slot.Init(water, ItemEquipType::Boots);
  EXPECT_EQ(marks() - none, 3);                // not those of the first time, too
  slot.Init(water, ItemEquipType::Ring);
  EXPECT_EQ(marks(), none);
  slot.node().DestroyNow();
}
