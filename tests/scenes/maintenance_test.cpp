/*
 * Checks when maintenance shuts the player out and how its two notices count down. The fixture
 * hands both managers to the game and keeps one state object inside the service info, so moving
 * its end through Until changes what the code under test reads.
 */
#include <gtest/gtest.h>

#include "../ui/bare.hpp"
#include "core/device_manager.hpp"
#include "core/service_info.hpp"
#include "scenes/boot/maintenance.hpp"

using Defines::ServiceStateType;

namespace {

struct Maintenance : testing::Test {
  DeviceManager device;
  ServiceInfoManager info;
  Ref<TotalServiceStateInfo> state = New<TotalServiceStateInfo>();
  Maintenance() {
    Managers::Set<DeviceManager>(&device);
    Managers::Set<ServiceInfoManager>(&info);
    Clock::SetUtc(DateTime::Of(2024, 5, 1, 12));
    info.service = New<AGameService>();
    info.service->serviceState = state;
    // Both texts are bare patterns, so a test sees exactly which hours, minutes and seconds are
    // put in.
    for (int timeLeft : {25328, 27752}) {
      auto text = New<StringJsonData>();
      text->stringID = timeLeft;
      text->languegeType = info.Language();
      text->stringData = "{0}:{1}:{2}";
      info.service->serviceStringTable.push_back(text);
    }
  }
  void Until(TimeSpan left) { state->EndMaintenance = Clock::Utc() + left; }
};

}  // namespace

TEST_F(Maintenance, ClosesTheGameOnlyBetweenItsBeginningAndItsEnd) {
  auto closed = [&](ServiceStateType type, double begins, double ends) {
    state->ServiceState = type;
    state->StartMaintenance = Clock::Utc() + TimeSpan::Hours(begins);
    Until(TimeSpan::Hours(ends));
    return CloseNoticeUI::CheckCloseServer();
  };
  EXPECT_TRUE(closed(ServiceStateType::Maintenance, -1, 1));
  EXPECT_FALSE(closed(ServiceStateType::Maintenance, 1, 2));
  EXPECT_FALSE(closed(ServiceStateType::Maintenance, -2, -1));
  EXPECT_FALSE(closed(ServiceStateType::Service, -1, 1));
  // Without any service info the game counts as closed.
  info.service = nullptr;
  EXPECT_TRUE(CloseNoticeUI::CheckCloseServer());
}

TEST_F(Maintenance, CountsDownAndCallsBackOnce) {
  auto* box = &Bare<PopupMaintenanceBox>("PopupMaintenanceBox");
  int calls = 0;
  auto callsAfter = [&](double seconds) {
    Loop::Frames(int(seconds * 10), 0.1);
    return calls;
  };
  Until(TimeSpan::Seconds(25 * 3600 + 61.5));
  box->Show(*state, {});
  // 25 h and 61.5 s are 25:01:01; the half second is dropped, and hours don't roll over into days.
  EXPECT_EQ(box->noticeText->text, "25:01:01");
  Until(TimeSpan::Seconds(3));
  box->Show(*state, [&] { ++calls; });
  EXPECT_EQ(callsAfter(2.5), 0);
  EXPECT_EQ(callsAfter(1.5), 1);
  EXPECT_FALSE(box->node().ActiveSelf());
  // Closing it afterwards must not call back a second time.
  box->Close();
  EXPECT_EQ(calls, 1);
  Until(TimeSpan::Seconds(-60));  // overdue: the server is asked again, but not at once
  box->Show(*state, [&] { ++calls; });
  EXPECT_EQ(callsAfter(5), 1);
  EXPECT_EQ(callsAfter(8), 2);
}

TEST_F(Maintenance, OfMoreThanADayTellsAllItsHours) {
  Until(TimeSpan::Seconds(25 * 3600 + 61.5));
  auto& notice = Bare<CloseNoticeUI>("CloseNoticeUI");
  // The notice is given no state here; a frame lets it write its text, without padding the
  // numbers.
  Loop::Frame(0.1);
  EXPECT_EQ(notice.timeDesc->text, "25:1:1");
}
