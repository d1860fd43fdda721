// What the season brings, against the sample world's server.
#include "guest.hpp"
#include "model/lists.hpp"
#include "state/change_set.hpp"
#include "state/events/time_events.hpp"
#include "state/records.hpp"

using namespace Defines;

namespace {

struct Season : Guest {};

}  // namespace

TEST_F(Season, TheWarLeadsToItsWavesAndWhatBelongsToIt) {
  Open(EPOPUP_TYPE::PopupTicketwar);
  EXPECT_FALSE(Find("LockObj"));
  Click("btn_attendance");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEvent));
  Stack().CloseAllPopupBox();
  Pass();
  Open(EPOPUP_TYPE::PopupTicketwar);
  Click("btn_dungeon");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupWaveDungeonEntryUI));
  ASSERT_TRUE(Happens([&] { return Part("startBtn").IsInteractable(); }));
  Click("startBtn");
  EXPECT_TRUE(Reaches("SeasonAfkTraining"));
}

TEST_F(Season, AWarWithoutEventsTellsWhenTheyBegin) {
  ZKUserInfo::my.userTimeEventList = {};
  Open(EPOPUP_TYPE::PopupTicketwar);
  Click("toggle_difHard");
  EXPECT_NE(Words("text_commingTime").find("7/13"), std::string::npos);
  Click("backBtn");
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupTicketwar));
}
