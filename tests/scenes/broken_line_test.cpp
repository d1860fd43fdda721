// A guest in the hub whose device still lacks something that he asks for.
#include <gtest/gtest.h>

#include "../screens/guest.hpp"
#include "core/notices.hpp"

namespace {

struct BrokenLine : Guest {
  bool broken = true;

  void SetUp() override {
    App().packageFolder = AppConfig().packageFolder;  // without what is fetched while playing
    world.server.sent = [this](auto& call, auto& answer) {
      if (broken && call.path == "/linux/popup/popupshop/root") answer = {.status = 500, .body = "no"};
    };
    Guest::SetUp();
  }
  void Answer(const char* button) {
    Node* panel = nullptr;
    ASSERT_TRUE(Happens([&] { return panel = Scene::Persistent().root().Child("FailurePanel"); }));
    Picture(button);
    panel->Find(button)->Get<Button>()->Click();
    Loop::Frames(2, 0.05);
  }
};

}  // namespace

TEST_F(BrokenLine, SaysSoAndLetsThePlayerTryAgain) {
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop);
  auto waits = Opened(EPOPUP_TYPE::PopupShop);
  Answer("Not now");
  EXPECT_TRUE(Happens([&] { return waits.Done(); }));  // nobody waits for what won't come
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupShop));

  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupShop);
  Happens([] { return Scene::Persistent().root().Child("FailurePanel"); });
  broken = false;
  Answer("Try again");
  EXPECT_TRUE(Sees(EPOPUP_TYPE::PopupShop));
}
