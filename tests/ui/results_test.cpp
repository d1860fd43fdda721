// Popups that show what came of something, and go on from there.
#include "engine/ui/scroll.hpp"
#include "model/popups/common.hpp"
#include "model/popups/equipment.hpp"
#include "model/popups/story.hpp"
#include "model/popups/summon.hpp"
#include "open_popups.hpp"
#include "ui/popup/examples.hpp"

namespace {

int closed = 0;
// Takes the callback as a pointer to member, since the argument types name it differently. It also
// sets the count to zero, so a test that calls it twice counts afresh. The counter is global to
// the file, so the callback stays valid however late a popup calls it.
template <class Arg>
Ref<Arg> Counting(std::function<void()> Arg::* onClose) {
  auto arg = New<Arg>();
  closed = 0;
  (*arg).*onClose = [] { ++closed; };
  return arg;
}

}  // namespace

TEST_F(OpenPopups, NewUnitsAreSeenOneByOne) {
  auto units = Counting(&PBGetNewUnit::onClose);
  units->newUnitList = {2, 101};
  auto* popup = Show(EPOPUP_TYPE::PopupGetNewUnit, units);
  auto name = Words(popup, "unitNameText");
  Click(popup, "closeBtn");                                  // too early
  // Neither the click nor the key may skip a unit before it was seen: after 3.2 s the first name
  // is still there.
  BackKey::Press();
  Pass(3.2);
  EXPECT_EQ(Words(popup, "unitNameText"), name);
  Click(popup, "closeBtn");
  Pass();
  EXPECT_NE(Words(popup, "unitNameText"), name);
  // The wait starts again with the second unit, so this click is lost and the popup stays until
  // the one after the pause.
  Click(popup, "closeBtn");                                  // too early again
  Pass(3.2);
  EXPECT_EQ(closed, 0);
  Click(popup, "closeBtn");
  Pass();
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(stack.IsShowPopup());

  // The counter restarts at zero, so the 1 below comes from this popup and not from the one
  // before.
  Show(EPOPUP_TYPE::PopupGetNewWeapon, Counting(&PBGetNewWeapon::onClose));  // without any it goes at once
  Pass();
  EXPECT_EQ(closed, 1);
}

TEST_F(OpenPopups, AFightsResultTellsTheRestAfterItsBanner) {
  for (auto type : {EPOPUP_TYPE::PopupChallengeResult, EPOPUP_TYPE::PopupRankerWarResult}) {
    auto& rest = *Part(*Show(type, PopupTraits::Of(type).example()), "rightUI").Get<CanvasGroup>();
    // The rest is still invisible after 1 s and fully there after 3 s in all.
    Pass(1);
    EXPECT_EQ(rest.alpha, 0) << EnumName(type);
    Pass(2);
    EXPECT_EQ(rest.alpha, 1) << EnumName(type);
    // Clears at once, so the second type starts on an empty screen.
    stack.ClearPopupBox();
  }
}

TEST_F(OpenPopups, AResultCanBeLeftOnceAllOfItWasSeen) {
  auto result = Counting(&PBEquipItemResult::TriggerWhenClosePopup);
  result->resultItem = New<ItemData>();
  result->resultItem->ItemType = 3'001'005;
  result->isSuccess = false;
  auto* popup = Show(EPOPUP_TYPE::PopupEquipItemResult, result);
  // The text for a failure, chosen by isSuccess.
  EXPECT_EQ(Words(popup, "textDesc"), Managers::String().GetString(51008));
  BackKey::Press();
  Pass(1);
  // The key came at once and must have no effect, not even later. After 2.5 s in all the button
  // works.
  EXPECT_EQ(closed, 0);
  Pass(1.5);
  Click(popup, "OkBtn");
  Pass();
  EXPECT_EQ(closed, 1);
}

TEST_F(OpenPopups, FusedWeaponsAreTurnedBeforeThePopupGoes) {
  auto fused = New<PBIgnitionFusionResult>();
  for (auto weapon : {3'009'002, 3'009'003, 3'009'004}) {
    auto result = New<FusionResult>();
    result->resultItem = New<ItemData>();
    result->resultItem->ItemType = weapon;
    fused->fusionResultList.push_back(result);
  }
  auto* popup = Show(EPOPUP_TYPE::PopupIgnitionFusionResult, fused);
  // Starts turning all three. After 0.6 s they are still at it, and the back key must not close
  // the popup over results that nobody has seen.
  Click(popup, "resultAllBtn");
  Pass(0.6);
  BackKey::Press();
  Pass();
  EXPECT_TRUE(stack.IsPopupActive(EPOPUP_TYPE::PopupIgnitionFusionResult));
  // Skipping ends the turning at once, so the confirm button works without another wait.
  Click(popup, "resultSkip");
  Click(popup, "confirmBtn");
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
  // An empty list leaves nothing to turn, so the back key may close it right away.
  Show(EPOPUP_TYPE::PopupIgnitionFusionResult, New<PBIgnitionFusionResult>());  // of nothing
  BackKey::Press();
  Pass();
  EXPECT_FALSE(stack.IsShowPopup());
}

TEST_F(OpenPopups, WhatFollowsAPopupComesEvenWhereItHasNoClassYet) {
  // The end must be reported even so, or what waits for the effect would stand still.
  Show(EPOPUP_TYPE::PopupSubStoryClearEffect, Counting(&PBSubStoryClear::subjectEnd));
  stack.CloseAllPopupBox();
  Pass();
  EXPECT_EQ(closed, 1);
}

TEST_F(OpenPopups, APictureThatArrivesLeavesRewardsOnTheirWay) {
  auto won = New<PBGetReward>();
  won->resourceItemDataList = Examples::Rewards();
  auto& row = Part(*Show(EPOPUP_TYPE::PopupGetReward, won), "materialLayout");
  auto& last = row.ChildAt(row.ChildCount() - 1);
  auto home = last.WorldPosition();
  // The rewards set out one after the other, 0.05 s apart: with 4 of them this waits 0.25 + 0.2 =
  // 0.45 s, and the last one is then still moving.
  Pass(0.25 + 0.05 * double(row.ChildCount()));
  // Reports a layout change on the next frame, as a picture that finishes loading does. That must
  // not put the reward at its final place early: it is still more than 1 below it afterwards and
  // arrives within the next half second.
  Start([](Node& reward) -> Task<> {
    co_await NextFrame();
    Layout::Changed(reward);
  }(last));
  Pass(0.02);
  EXPECT_LT(last.WorldPosition().y, home.y - 1);
  Pass(0.5);
  EXPECT_NEAR(last.WorldPosition().y, home.y, 0.1);
}

TEST_F(OpenPopups, ManyRewardsStayInTheirBox) {
  auto won = New<PBGetReward>();
  // 60 are more than the box can show, so the list has to scroll.
  for (int i = 0; i < 60; ++i) won->resourceItemDataList.push_back(Examples::Rewards()[0]);
  auto& view = *Part(*Show(EPOPUP_TYPE::PopupGetReward, won), "scrollRect").Get<ScrollView>();
  // Long enough for the rewards to come in one by one and for the list to follow them down; a
  // vertical position of 0 is the lower end.
  Pass(8);
  EXPECT_GT(view.content->Height(), view.rect().Height());
  EXPECT_TRUE(view.node().Get<RectMask>()->Enabled());       // not over the button and the screen's edge
  EXPECT_EQ(view.NormalizedPosition().y, 0);                 // the newest are seen
}
