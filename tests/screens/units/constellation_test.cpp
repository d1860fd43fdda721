// The board of constellations, against the sample world's server.
#include "../guest.hpp"
#include "model/lists.hpp"

struct Constellations : Guest {
  Constellations() { world.server.game.rich = true; }
  static std::int64_t Won(Defines::EStatType stat) {
    using Stat = AccountStatData;
    auto won = ::Find(ZKUserInfo::my.accountStatData, &Stat::accountStatType, Defines::AccountStatType::Constellation,
                      &Stat::statType, stat);
    return won ? won->totalVal : 0;
  }
  int Claimable() {
    auto buttons = Find("selectItem")->GetAllInChildren<Button>();
    return int(std::ranges::count_if(buttons, [](auto* button) { return button->node().name == "rewardBtn"; }));
  }
};

TEST_F(Constellations, MakeThePlayerStrongerOnceForEachStep) {
  using enum Defines::EStatType;
  Open(EPOPUP_TYPE::PopupConstellation);
  Click("openGroupBtn");
  Click("scrollView/dropDownBtn");                           // the first one: two stars that he has, not awakened yet
  ASSERT_TRUE(Happens([&] { return Find("selectItem/rewardBtn"); }));
  EXPECT_EQ(Claimable(), 2);
  int grown = 0;
  auto heard = ZKUserInfo::my.OnChangeUnit.Subscribe([&](int) { grown += Won(LIFE) == 200; });
  auto& take = Part("selectItem/rewardBtn");
  take.Click();
  take.Click();                                              // is asked for once
  ASSERT_TRUE(Happens([&] { return Won(LIFE) == 200; }));
  EXPECT_TRUE(Happens([&] { return Claimable() == 1; }));
  EXPECT_EQ(grown, 1);                                       // the screens below show their power anew

  for (int step : {1, 3}) {                                  // taken, and not reached
    Managers::Server().Send(OpenRewardConstellationReq(1, step));
    Pass(1);
  }
  EXPECT_EQ(Won(LIFE), 200);
  EXPECT_EQ(Won(ATK), 0);
  EXPECT_EQ(Claimable(), 1);

  Stack().CloseAllPopupBox();
  Open(EPOPUP_TYPE::PopupConstellation);
  Click("openGroupBtn");
  auto& board = *popup->Get<PopupBase>();
  board.PressBackButton();                                   // only the list
  EXPECT_FALSE(Find("groupUI"));
  EXPECT_FALSE(board.Closing());
  board.PressBackButton();
  EXPECT_TRUE(board.Closing());
}
