// Hours of training at once: for nothing, for a price, for an advert.
#include "../guest.hpp"
#include "state/items/items.hpp"

struct TrainingHours : Guest {
  TrainingHours() { world.server.game.rich = true; }
  static std::int64_t Own(std::int64_t item) { return ZKUserInfo::GetResourceValue(item); }
  bool Pays(bool advert) {
    constexpr std::int64_t Gold = 1001000;
    auto before = Own(Gold);
    Managers::Server().Send(ImmediateRewardAFKTraningReq(advert));
    Pass(1);
    Stack().CloseAllPopupBox();
    return Own(Gold) > before;
  }
};

TEST_F(TrainingHours, EachWayToThemEndsWithTheDay) {
  constexpr std::int64_t Diamonds = 12003000;
  auto before = Own(Diamonds);
  EXPECT_TRUE(Pays(true) && Pays(true) && Pays(true));
  EXPECT_FALSE(Pays(true));                                  // no more adverts today
  EXPECT_TRUE(Pays(false));                                  // the first one is free
  EXPECT_EQ(Own(Diamonds), before);
  EXPECT_TRUE(Pays(false));
  EXPECT_EQ(Own(Diamonds), before - 50);
  EXPECT_TRUE(Pays(false));
  EXPECT_EQ(Own(Diamonds), before - 150);
  EXPECT_FALSE(Pays(false));
}
