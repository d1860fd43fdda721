// Who comes to these screens for the first time is led through them, and can't leave before the end.
#include "core/tutorial.hpp"
#include "guest.hpp"
#include "state/user_info.hpp"

namespace {
struct FirstVisits : Guest {
  FirstVisits() { world.server.game.rich = true; }  // everything is open, and was seen before
  static Button* Next() {                           // it stands over all popups
    Button* next = nullptr;
    Stack().TutorialCanvas().node().Walk(Hidden::Skip, [&](Node& node) {
      if (node.name == "nexStepBtn") next = node.Get<Button>();
      return !next;
    });
    return next;
  }
};
}  // namespace

TEST_F(FirstVisits, AreLedThroughTheScreen) {
  ZKUserInfo::my.popupTutorialClearList = {};
  for (auto [screen, steps] : {std::pair(EPOPUP_TYPE::PopupItemCraft, 3),
                               {EPOPUP_TYPE::PopupPetInfo, 3},
                               {EPOPUP_TYPE::PopupIgnitionInfo, 5}}) {
    Open(screen);
    for (int step = 0; step < steps; ++step) {
      ASSERT_TRUE(Happens([] { return Next(); }));
      Pass(0.5);
      Picture(("guide" + std::to_string(int(screen)) + std::to_string(step)).c_str());
      if (screen != EPOPUP_TYPE::PopupIgnitionInfo) Click("closeBtn");
      ASSERT_TRUE(IsOpen(screen));
      Next()->Click();
      Pass();
    }
    ASSERT_TRUE(Happens([] { return !Managers::TutorialPlays(); }));
    Click("closeBtn");
    if (screen == EPOPUP_TYPE::PopupPetInfo) Click("closeBtn");  // from its jewels to the pet first
    ASSERT_TRUE(Happens([=] { return !IsOpen(screen); }));
    Open(screen);
    Pass();
    EXPECT_FALSE(Managers::TutorialPlays());
    Stack().CloseAllPopupBox();
    Pass();
  }
}
