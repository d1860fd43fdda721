// The event window, against the sample world's server.
#include "guest.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "state/events/attendance.hpp"
#include "state/items/items.hpp"
#include "state/records.hpp"
#include "ui/events/base_event_form.hpp"

using namespace Defines;

namespace {

struct EventScreens : Guest {
  void OpenEvent(TimeEventType type) {
    auto event = New<PBEvent>();
    event->select = true;
    event->selectEventType = type;
    Open(EPOPUP_TYPE::PopupEvent, event);
  }
  BaseEventForm& Form() {                                    // the one that is seen
    auto forms = popup->GetAllInChildren<BaseEventForm>();
    return **std::ranges::find_if(forms, [](auto* form) { return form->node().Active(); });
  }
};

}  // namespace

TEST_F(EventScreens, EachDayPaysOnceAndMovesTheMark) {
  auto days = [] { return ZKUserInfo::GetListEventAttendanceData(1)->rewardAttendance; };
  OpenEvent(TimeEventType::Attendence);
  ASSERT_TRUE(Happens([&] { return days() == 1; }));
  OpenEvent(TimeEventType::Attendence);
  Pass(1);
  EXPECT_EQ(days(), 1);
  EXPECT_NE(Find("objDailyReceivedReward"), nullptr);
}

TEST_F(EventScreens, TheWindowStaysWhileAFormIsBusy) {
  OpenEvent(TimeEventType::mission);
  auto& form = Form();
  EXPECT_EQ(form.eventType, TimeEventType::mission);
  form.blockUI.Set(true);
  Click("closeBtn");
  EXPECT_TRUE(IsOpen(EPOPUP_TYPE::PopupEvent));
  form.blockUI.Set(false);
  Click("closeBtn");
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupEvent));
}

TEST_F(EventScreens, ARightAnswerTakesAPieceAwayAndAWrongOneDoesNot) {
  auto answered = [] { return ZKUserInfo::GetEventQuizPuzzle(1)->answerCount; };
  OpenEvent(TimeEventType::PuzzleEvent);
  for (auto* answer : {"8", "7"}) {
    Click("scrollView/completeBtn");
    ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupEventQuiz));
    Part<InputField>("inpuField").text = answer;
    Click("confirmBtn");
    Pass(3);
    popup = &Stack().GetActivePopupBox(EPOPUP_TYPE::PopupEvent)->node();
    EXPECT_EQ(answered(), *answer == '7');
  }
  EXPECT_EQ(ZKUserInfo::GetResourceValue(1'013'000), 10);
}
