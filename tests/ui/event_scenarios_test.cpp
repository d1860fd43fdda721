/*
 * Selects and deselects one scenario cell and checks that it grows by its rewards and shrinks
 * back.
 */
#include "ui/events/event_scenarios.hpp"

#include "../state/recorders.hpp"

using EventScenarios = PlayerTest;

TEST_F(EventScenarios, UnfoldTheRewardsOfTheOneThatIsSelected) {
  auto& node = Scene::Active().AddRoot("canvas");
  node.Add<Canvas>();
  auto& cell = node.AddChild("cell");
  cell.Add<RectTransform>().SetSize({400, 100});
  auto& rewards = cell.AddChild("rewards").Add<RectTransform>();
  rewards.SetSize({400, 80});
  auto& item = cell.Add<TicketWarScenarioScrollViewItem>();
  // The cell is built without a prefab, so the parts that Select and Deselect switch are set by
  // hand.
  item.rewardRt.Set(&rewards);
  for (auto* part : {&item.bxParent, &item.iconParent, &item.bxSelectObj, &item.iconSelectObj, &item.glowSelectObj})
    part->Set(&cell.AddChild("part"));
  item.Select();
  Loop::Frames(10, 0.05);
  // After half a second the cell has its own 100 and the 80 of the rewards.
  EXPECT_EQ(cell.rect()->Height(), 180);
  EXPECT_FALSE(item.bxParent->ActiveSelf());
  item.Deselect();
  Loop::Frames(10, 0.05);
  EXPECT_EQ(cell.rect()->Height(), 100);
  EXPECT_FALSE(rewards.node().ActiveSelf());
}
