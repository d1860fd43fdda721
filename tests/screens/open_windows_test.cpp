// A window that lacked something to pay with lies open while the player gets it.
#include "guest.hpp"
#include "engine/ui/scroll.hpp"
#include "model/rules/items.hpp"
#include "ui/popup/examples.hpp"

struct OpenWindows : Guest, testing::WithParamInterface<int> {
  void SetUp() override {
    world.server.game.rich = true;
    Guest::SetUp();
  }
  static constexpr int Parts = 8;             // of all windows, so that they can run beside each other

  struct Usable {                             // buttons
    std::vector<std::pair<Handle<Selectable>, std::string>> buttons;
    std::string names;
    explicit Usable(EPOPUP_TYPE type) {
      if (auto* window = Stack().GetActivePopupBox(type))
        for (auto* button : window->node().GetAllInChildren<Selectable>())
          if (button->ActiveAndEnabled() && button->IsInteractable())
            buttons.push_back({button, button->node().name}), names += button->node().name + "\n";
    }
    std::string Gone() const {                // a finger may lie on any of them
      std::string gone;
      for (auto& [button, name] : buttons) if (!button || !button->ActiveAndEnabled()) gone += name + "\n";
      return gone;
    }
  };
  static std::vector<Vec2> Places(EPOPUP_TYPE type, bool atEnd = false) {  // of what its lists show
    std::vector<Vec2> places;
    if (auto* window = Stack().GetActivePopupBox(type))
      for (auto* list : window->node().GetAllInChildren<ScrollView>()) {
        if (atEnd) list->SetNormalizedPosition({1, 0});
        places.push_back(list->content->AnchoredPosition());
      }
    return places;
  }
  static bool Opens(EPOPUP_TYPE type) {       // some go at once, as there is nothing to show
    auto* example = PopupTraits::Of(type).example;
    Managers::Popup().ShowPopupBox(type, example ? example() : PopupArg::empty());
    for (int frame = 0; frame < 100 && !IsOpen(type); ++frame, usleep(500)) Loop::Frame(0.05);
    Pass(1);
    return IsOpen(type);
  }
  // What has come of something is told as it was. One greets its first visitor, and the example of another is only its own.
  static bool Offers(std::string_view window) {
    for (auto* part : {"Result", "Success", "Complete", "Reward", "YsolaEvent"})
      if (window.find(part) != std::string_view::npos) return false;
    return window != "PopupArena";
  }
  static void CloseAll() {
    Stack().CloseAllPopupBox();
    Pass();
    Stack().CloseAllPopupBox();               // what the first ones led to
    Pass();
  }
};

TEST_P(OpenWindows, CountWhatIsBoughtOverThem) {
  int place = 0;
  for (auto& popup : NamesOf(EPOPUP_TYPE()).members) {
    if (!ComponentType::Find(popup.name) || !Offers(popup.name) || ++place % Parts != GetParam()) continue;
    auto type = EPOPUP_TYPE(popup.value);
    std::vector<std::pair<Ref<ItemData>, std::int64_t>> counts;
    for (auto& item : ZKUserInfo::my.Items)
      if (ExtendedHelper::CheckCountItem(*item) && ExtendedHelper::GetItemType(item->ItemType) != Defines::ItemType::Pet)
        counts.emplace_back(item, std::exchange(item->ItemCount, 0));
    bool opened = Opens(type);
    for (auto& [item, count] : counts) item->ItemCount = count;
    ZKUserInfo::my.OnChangeResource.Fire();
    ZKUserInfo::my.OnChangeResult.Fire();
    Pass(0.5);
    Usable open(type);
    auto places = Places(type, true);
    Pass();
    Usable seen(type);
    ZKUserInfo::my.OnChangeUnit.Fire(-1);     // the training goes on
    ZKUserInfo::my.OnChangeResult.Fire();
    Pass(0.5);
    EXPECT_EQ(places, Places(type)) << popup.name;
    EXPECT_EQ(seen.Gone(), "") << popup.name;
    CloseAll();
    if (opened && Opens(type)) EXPECT_EQ(open.names, Usable(type).names) << popup.name;
    CloseAll();
  }
}
INSTANTIATE_TEST_SUITE_P(, OpenWindows, testing::Range(0, OpenWindows::Parts));
