// Content that is still being fetched while one plays
#include "core/patch/patcher.hpp"
#include "guest.hpp"
#include "model/rules/item_numbers.hpp"
#include "ui/widgets/item_icon.hpp"

struct LateContent : Guest {
  LateContent() : Guest(Content::Downloaded) { world.server.game.rich = true; }
};

TEST_F(LateContent, LeavesNoFrameOfAnEarlierItemOverAnIcon) {
  constexpr std::int64_t Gold = 1'001'000, PieceOfUnit = 5'005'102;
  auto frames = [] { return ZKPatcher::WholePlaceOf("common/equip/root"); };
  fs::remove(frames());
  std::vector<ResourceIconUI*> icons;
  for (auto earlier : {ExtendedHelper::GetItemTypeNum(Defines::ItemType::AgitRelic, 1, 1), PieceOfUnit}) {
    icons.push_back(&Scene::Active().AddRoot("icon").Add<ResourceIconUI>());
    icons.back()->Init(earlier);
    icons.back()->Init(Gold);
  }
  ASSERT_TRUE(Happens([=] { return !frames().empty(); }));
  Pass();
  for (auto* icon : icons) EXPECT_EQ(icon->node().ChildCount(), 0);
}
