/*
 * Shows a timed event with its titles, time left and banner. SetEventForm stores the event, turns
 * the node on and looks up the row that UpdateUI draws. UpdateUI also reads Info, so the event has
 * to be stored first.
 */
#include "ui/events/base_event_form.hpp"

#include "state/clock.hpp"
#include "state/icons.hpp"
#include "ui/text/time_left.hpp"

using Defines::TimeEventType;

void BaseEventForm::SetEventForm(const Ref<UserTimeEvent>& event) {
  Info = event;
  node().SetActive(true);
  // Without a row the node is still active, but its contents stay as they were.
  if (auto row = GetEventInfoScript(event->eventType, event->eventSubID)) UpdateUI(row);
}

void BaseEventForm::UpdateUI(const Ref<EventInfoScript>& row) {
  constexpr float FadeSeconds = 0.3f;
  title->SetStringID(row->titleStr);
  subTitle->SetStringID(row->descStr);
  // An event that ends at 12:00 UTC has two hours left at 10:00 UTC.
  ShowTimeLeft(*remaningTime, Info->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC));
  if (imgBanner)
    Run(Icons::Show(imgBanner, Icons::Named("ui/scene/event", "event_banner_{}", row->banner), Icons::IfMissing::Keep));
  if (dissolvePlay) Tweens::FadeIn(node(), FadeSeconds);
}

Ref<EventInfoScript> BaseEventForm::GetEventInfoScript(TimeEventType type, int eventSubID) {
  // The index narrows the search to the event type; among those rows the first with this sub id
  // wins.
  return Tables().EventInfo.Find(&EventInfoScript::eventType, type,
                                 [=](auto& row) { return row.eventSubID == eventSubID; });
}
Ref<EventInfoScript> BaseEventForm::GetEventInfoScript(TimeEventType type, int eventSubID, int eventSubID2) {
  return Tables().EventInfo.Find(&EventInfoScript::eventType, type, [=](auto& row) {
    return row.eventSubID == eventSubID && row.eventSubID2 == eventSubID2;
  });
}

static const Registered<BaseEventForm> form("BaseEventForm");
