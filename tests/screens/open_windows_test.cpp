// A window that lacked something to pay with lies open while the player gets it.
#include "guest.hpp"
#include "model/rules/items.hpp"
#include "ui/popup/examples.hpp"

struct OpenWindows : Guest {
  void SetUp() override {
    world.server.game.rich = true;
    Guest::SetUp();
  }
};

TEST_F(OpenWindows, CountWhatIsBoughtOverThem) {
  using enum EPOPUP_TYPE;
  for (auto [type, button] : {std::pair(PopupEnhanceUnitAwake, "enhanceBtn"), {PopupRicePotUseAccelerator, "OkBtn"}}) {
    std::vector<std::pair<Ref<ItemData>, std::int64_t>> counts;
    for (auto& item : ZKUserInfo::my.Items)
      if (ExtendedHelper::CheckCountItem(*item))
        counts.emplace_back(item, std::exchange(item->ItemCount, 0));
    auto* example = PopupTraits::Of(type).example;
    Open(type, example ? example() : PopupArg::empty());
    EXPECT_FALSE(Part(button).IsInteractable()) << int(type);
    for (auto& [item, count] : counts) item->ItemCount = count;
    ZKUserInfo::my.OnChangeResult.Fire();
    Pass();
    EXPECT_TRUE(Part(button).IsInteractable()) << int(type);
    Stack().CloseAllPopupBox();
    Pass();
  }
}
