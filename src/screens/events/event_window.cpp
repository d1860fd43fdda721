// The event window: a button for each event that runs, and its form beside them. Players who come back after a long
// time have a window of their own.
#include "core/game_server_events.hpp"
#include "model/popups/events.hpp"
#include "model/rules/one_of.hpp"
#include "state/events/event_records.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/events.hpp"
#include "state/events/popup_events.hpp"
#include "state/events/returning_players.hpp"
#include "state/events/time_events.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/menu/menu_button.hpp"
#include "ui/popup/popup_base.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using TimedEvent = Ref<UserTimeEvent>;

namespace {

// The events of the window, in its order ------------------------------------------------------------

Ref<EventInfoScript> RowOf(const UserTimeEvent& event) {
  // Attendance events are told apart by a second sub ID as well, so all three values are needed to
  // find their row. The result may be empty; those who call this test it.
  return event.eventType == TimeEventType::AutoAttendanceMission
             ? BaseEventForm::GetEventInfoScript(event.eventType, event.eventSubID, event.eventSubID2)
             : BaseEventForm::GetEventInfoScript(event.eventType, event.eventSubID);
}
// Takes the active events of one kind of window, drops those it can't show, then puts the favoured
// types in front. EventWindow::Start makes its pages in the order returned here.
std::vector<TimedEvent> EventsToShow(bool comeback) {
  std::vector<TimedEvent> shown;
  for (auto& event :
       comeback ? ZKUserInfo::GetReturnUserActiveEventList() : ZKUserInfo::GetAllPopupEventActiveEventList()) {
    auto row = RowOf(*event);
    // The comparison keeps both windows apart: rows of the group CombackUser pass only when
    // comeback is true, and rows of other groups only when it is false. An event without a row has
    // no title and is left out.
    if (!row || (row->groupType == TimeEventType::CombackUser) != comeback) continue;
    // A level event is listed only when there is attendance data for both of its sub IDs.
    if (ZKUserInfo::IsLevelEvent(*event) &&
        !ZKUserInfo::GetEventAutoAttendanceMissionData(event->eventSubID, event->eventSubID2))
      continue;
    shown.push_back(event);
  }
  // Moves one type to the front and keeps the order within that type and among the rest, which a
  // plain partition wouldn't do.
  auto first = [&](TimeEventType type) {
    std::ranges::stable_partition(shown, [=](auto& event) { return event->eventType == type; });
  };
  if (comeback) return shown;
  if (std::ranges::any_of(shown, [](auto& event) { return ZKUserInfo::IsLevelEvent(*event); }))
    first(TimeEventType::AutoAttendanceMission);
  // The later call wins the front, so the order of the two calls matters. With a level event among
  // them, mission, attendance, repeat becomes attendance, mission, repeat, and then repeat,
  // attendance, mission.
  first(TimeEventType::AllRepeatMission);
  return shown;
}

// Something can be collected or done. An event without missions of its own may show those of a pass.
bool Waits(const UserTimeEvent& event) {
  bool missions = IsOneOf(event.eventType, TimeEventType::mission, TimeEventType::AllRepeatMission);
  // Only the two mission types can fall back to a pass, and only when the table has no missions
  // for their sub ID; the pass is then looked up under that same sub ID. Other types are asked
  // directly.
  return missions && DataManager::GetEventMission(event.eventSubID).empty()
             ? ZKUserInfo::IsAlarm(DataManager::GetSeasonPassMission(event.eventSubID))
             : ZKUserInfo::IsAlarm(event);
}

// Their buttons -------------------------------------------------------------------------------------

class EventSideButtonScrollViewItem final : public BaseScrollViewItem<TimedEvent> {
 public:
  Link<Toggle> toggle{this, "toggle"};
  Link<ZWTMPro> textTitle{this, "textTitle"};
  Link<Node> objNew{this, "objNew"};

  // Open to the window, which finds the page of a button by comparing this with the event of the
  // page.
  TimedEvent info;
  void Init(const TimedEvent& event, int) override {
    info = event;
    // An event without a UUID doesn't count as new, since it couldn't be saved as seen.
    isNew_ = event->UUID && ZKUserInfo::GetCheckNewPopupEvent(*event);
    if (auto row = RowOf(*event)) textTitle->SetStringID(row->titleStr);
    ShowBadge();
  }
  void SelectItem() {
    // The exchange clears the mark as it reads it, so the UUID is saved at the first choice and
    // not again at later ones. The badge may still stay on afterwards, if Waits says so.
    if (std::exchange(isNew_, false)) ZKUserInfo::SavePopupEventUUID(*info);
    ShowBadge();
  }

 private:
  // What can be collected changes with the answers of the server, so the badge is worked out anew
  // after each change. It reads info, which Init has to set first.
  void Start() override { ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowBadge(); }); }
  void ShowBadge() { objNew->SetActive(isNew_ || Waits(*info)); }
  bool isNew_ = false;
};
class EventSideButtonScrollView final : public BaseScrollView<EventSideButtonScrollViewItem, TimedEvent> {
  void InitFirstItem(EventSideButtonScrollViewItem& item) override {
    // All items share the one group on the list's node, so that switching one toggle on switches
    // the others off.
    item.toggle->SetGroup(&node().GetOrAdd<ToggleGroup>());
    // Only switching on counts as a click. The toggle that goes off in exchange reports a change
    // too, and would otherwise show its own page again.
    item.toggle->isOn.Changed().Subscribe(&item, [this, &item](bool on) { if (on) OnItemClick.Fire(&item); });
  }
};

// The window ----------------------------------------------------------------------------------------

class EventWindow : public PopupOf<PBEvent> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<EventSideButtonScrollView> popupScrollView{this, "popupScrollView"};
  Links<BaseEventForm> eventForms{this, "eventForms"};       // each is copied for the events of its kind
  Link<BaseEventForm> shortCutForm{this, "shortCutForm", Optional};  // the way to events with a popup of their own

  // The close button comes through here as well, so neither way leaves the window while a form
  // blocks it.
  void PressBackButton() override { if (!Blocked()) Close(); }

 protected:
  // Chooses the list that EventsToShow takes. It is asked in Start and not in a constructor, so
  // the override of the derived window is the one that answers.
  virtual bool Comeback() const { return false; }

 private:
  // An event and the form that belongs to it alone. The event serves as the key between the button
  // and the form.
  struct Page {
    TimedEvent event;
    Handle<BaseEventForm> form;
  };

  void Awake() override {                        // a form without its event never starts
    for (auto& form : eventForms) form->node().SetActive(false);
    if (shortCutForm) shortCutForm->node().SetActive(false);
  }
  // The order matters: pages first, as the list is made from them, then the click handler, and the
  // first choice last, so that it already finds its handler and its page.
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // The shortcut has no event of its own, so it gets an empty one made here, by which Show can
    // find its page. It is added before the others and so stands first in the list.
    if (shortCutForm && !ZKUserInfo::GetShowEventDataList(ShowEventUIType::EVENTPOPUOP).empty())
      pages_.push_back({New<UserTimeEvent>(), shortCutForm.get()});
    for (auto& event : EventsToShow(Comeback())) AddPage(event);

    std::vector<TimedEvent> events;
    for (auto& page : pages_) {
      events.push_back(page.event);
      page.form->blockUI.Changed().Subscribe(this, [this](bool) { BlockButtons(); });
    }
    popupScrollView->OnItemClick.Subscribe(this, [this](auto* item) { Show(*item); });
    popupScrollView->SetItemList(events);
    // Setting a toggle that is on already brings no change and so no click, which is why its page
    // is shown directly. Otherwise switching it on leads through OnItemClick to Show. An empty
    // list gives no item, and nothing is shown.
    if (auto* first = FirstToShow()) first->toggle->isOn ? Show(*first) : first->toggle->isOn.Set(true);
  }
  void AddPage(const TimedEvent& event) {                         // an event without a form isn't listed
    auto original = std::ranges::find(eventForms, event->eventType, [](auto& form) { return form->eventType.value; });
    if (original == eventForms.end()) return;
    // Two events of the same type need a form each, since a form holds the state of its event. The
    // copy is put beside its original, under the same parent.
    auto& copy = (*original)->node().Copy((*original)->node().Parent());
    pages_.push_back({event, copy.Get<BaseEventForm>()});
  }

  // Looks for the event that the caller asked for and falls back to the first item. A subID below
  // 0 fits any event of the type: -1 takes the first of that type in the list, while 3 takes only
  // the one with sub ID 3.
  EventSideButtonScrollViewItem* FirstToShow() const {
    for (auto& item : popupScrollView->GetItem())
      if (arg->select && item->info->eventType == arg->selectEventType &&
          (arg->subID < 0 || item->info->eventSubID == arg->subID))
        return item.get();
    return popupScrollView->GetFirstItem();
  }
  void Show(EventSideButtonScrollViewItem& item) {
    // Stands before SelectItem, so that a refused click doesn't use up the mark of a new event.
    if (Blocked()) return;
    item.SelectItem();
    // All forms are switched off before the chosen one is set. Nothing here switches a form on;
    // that is left to its SetEventForm, which therefore runs at every choice and must bear being
    // called again.
    for (auto& page : pages_) page.form->node().SetActive(false);
    for (auto& page : pages_) if (page.event == item.info) page.form->SetEventForm(page.event);
  }

  // One blocking form is enough to hold the whole window: closing, changing the page and scrolling
  // all depend on this.
  bool Blocked() const {
    return std::ranges::any_of(pages_, [](auto& page) { return page.form && page.form->blockUI; });
  }
  // Runs when the blockUI of any page changes, but asks all pages again, so one form that is done
  // doesn't free the buttons while another still blocks.
  void BlockButtons() {
    for (auto& item : popupScrollView->GetItem()) item->toggle->interactable = !Blocked();
    popupScrollView->node().Get<ScrollView>()->vertical = !Blocked();
  }
  std::vector<Page> pages_;
};

class PopupEvent final : public EventWindow {};
class PopupComebackUserEvent final : public EventWindow {
  bool Comeback() const override { return true; }
};

// The way in for who has come back, as long as his welcome lasts
bool IsWelcome() { return bool(ZKUserInfo::GetFirstComeBackUserData()); }
// Asks the active events directly, without the pages of the window, so the mark works while the
// window is closed.
bool WelcomeWaits() {
  return std::ranges::any_of(ZKUserInfo::GetReturnUserActiveEventList(),
                             [](auto& event) { return ZKUserInfo::IsAlarm(*event); });
}
// The button refreshes itself every second, so that it can come and go without an answer from the
// server. The timer is bound to the button.
const MenuRow entrance("ReturnUserEventUI",
                       {.menu = Menu::Offers,
                        .place = 25,
                        .text = 930148,
                        .icon = "♥",
                        .press = Opens<PBEvent>(EPOPUP_TYPE::PopupComebackUserEvent),
                        .shown = IsWelcome,
                        .marked = WelcomeWaits,
                        .start = [](MenuButton& button) { Every(1, &button, [&button] { button.UpdateUI(); }); }});

const Registered<EventSideButtonScrollViewItem> item("EventSideButtonScrollViewItem");
const Registered<EventSideButtonScrollView> list("EventSideButtonScrollView");
const RegisteredPopup<PopupEvent> window("PopupEvent");
const RegisteredPopup<PopupComebackUserEvent> comebackWindow("PopupComebackUserEvent");

}  // namespace
