#pragma once
// A form of the event window shows one running event. The window hands it the event each time the player chooses it:
//
//   class EventPuzzle final : public BaseEventForm {
//     void SetEventForm(const Ref<UserTimeEvent>& event) override {
//       BaseEventForm::SetEventForm(event);                   // shows the form with title, banner and time left
//       UpdateUI();
//     }
//   };
//   static const Registered<EventPuzzle> puzzle("EventPuzzle");
//
// A line of PopupEvent.screen says for which kind of event: `eventForms EventPuzzle eventType=PuzzleEvent`. It is
// handed its event before it starts for the first time.
#include "engine/event.hpp"
#include "ui/text/zw_tmpro.hpp"

class BaseEventForm : public Component {
 public:
  Link<ZWTMPro> title{this, "title"}, subTitle{this, "subTitle"}, remaningTime{this, "remaningTime"};
  Link<Image> imgBanner{this, "imgBanner", Optional};
  Setting<Defines::TimeEventType> eventType{this, "eventType"};
  Setting<bool> dissolvePlay{this, "dissolvePlay", true};    // it fades in

  Value<bool> blockUI;                                       // while it is set the window neither closes nor changes

  virtual void SetEventForm(const Ref<UserTimeEvent>& event);
  virtual void UpdateUI(const Ref<EventInfoScript>& row);    // what all forms show of the event's row

  // Rows that belong to one kind of event: that of this number, and of the second number if it is asked for.
  static Ref<EventInfoScript> GetEventInfoScript(Defines::TimeEventType type, int eventSubID);
  static Ref<EventInfoScript> GetEventInfoScript(Defines::TimeEventType type, int eventSubID, int eventSubID2);

 protected:
  Ref<UserTimeEvent> Info;                                   // none before it was shown
};
