// Content that is still being fetched while one plays
#include "../engine/small_server.hpp"
#include "core/assets/asset.hpp"
#include "core/patch/asset_path.hpp"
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
  // Without the file the frame has to be fetched, and is still on its way when each icon changes
  // to gold.
  fs::remove(frames());
  std::vector<ResourceIconUI*> icons;
  for (auto earlier : {ExtendedHelper::GetItemTypeNum(Defines::ItemType::AgitRelic, 1, 1), PieceOfUnit}) {
    icons.push_back(&Scene::Active().AddRoot("icon").Add<ResourceIconUI>());
    icons.back()->Init(earlier);
    icons.back()->Init(Gold);
  }
  // Only once the frames have come does an icon without children prove anything.
  ASSERT_TRUE(Happens([=] { return !frames().empty(); }));
  Pass();
  for (auto* icon : icons) EXPECT_EQ(icon->node().ChildCount(), 0);
}

TEST_F(LateContent, KeepsNobodyInTheGuildForItsMark) {
  // The popup is loaded before the source is changed; what is fetched afterwards goes to a server
  // that keeps it waiting.
  auto screen = ZKAsset::LoadAssetBundle("popup/popupguild");
  ASSERT_TRUE(Happens([&] { return screen.Done(); }));
  std::atomic<bool> over = false;
  SmallServer silent([&](auto&) {
    while (!over) usleep(1000);
    return std::string();
  });
  // A shared_ptr calls its deleter even for null. Declared after the server, it goes first, so the
  // waiting handlers are let go before the server is taken down.
  std::shared_ptr<void> end(nullptr, [&](auto) { over = true; });  // however this ends
  ZKAssetPath::SetSourceAssetBundleURL(silent / "");
  Open(EPOPUP_TYPE::PopupGuild);
  Pass(2);
  Click("closeBtn");
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupGuild));
}
