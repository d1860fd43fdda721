// Leads from the event window to the events that have a popup of their own, one page each.
#include "state/clock.hpp"
#include "state/events/event_red_dots.hpp"
#include "state/events/events.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/lists/carousel.hpp"
#include "ui/text/time_left.hpp"

using namespace Defines;

namespace {

// One page of the carousel. Init fills it from an event and keeps that event, because the button
// and the red dot in Start ask by it later on.
class EventShortCutBanner final : public BaseScrollViewItem<Ref<UserTimeEvent>> {
 public:
  Link<Image> eventImg{this, "eventImg"};
  Link<ZWTMPro> titleTxt{this, "titleTxt"}, timeTxt{this, "timeTxt"};
  Link<Button> enterBtn{this, "enterBtn"};
  Link<Node> redDot{this, "redDot"};

  void Init(const Ref<UserTimeEvent>& event, int) override {
    event_ = event;
    auto left = event->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
    // The text turns white only while much time is left; below that it keeps the colour it has.
    // With a constant of 24, 30 hours left give white and 23.5 hours don't.
    if (left.TotalHours() >= double(DataManager::GetConstValue(ConstDefType::EventShortCutTextChangeTime)))
      timeTxt->SetColor({1, 1, 1, 1});
    ShowTimeLeft(*timeTxt, left);
    // Without a row in the table the title stays as it is.
    if (auto row = BaseEventForm::GetEventInfoScript(event->eventType, event->eventSubID))
      titleTxt->SetStringID(row->titleStr);
    Run(ZKUserInfo::GetShowEventUIImage(eventImg, ShowEventUIType::EVENTPOPUOP, event->eventType, event->eventSubID));
    redDot->SetActive(ZKUserInfo::GetEventRedDot(event));
  }

 private:
  void Start() override {
    enterBtn->clicked.Subscribe(this, [this] { ZKUserInfo::ShowEventPopup(event_); });
    // Reads event_ when it runs, not when it is subscribed, so the dot belongs to the event that
    // Init set last.
    auto update = [this](auto&&...) { redDot->SetActive(ZKUserInfo::GetEventRedDot(event_)); };
    Managers::Popup().OnClosePopupSubject.Subscribe(this, update);
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, update);  // what was done in the field may be told only now
  }
  Ref<UserTimeEvent> event_;
};
class EventShortCutBanners final : public Carousel<EventShortCutBanner, Ref<UserTimeEvent>> {};

class EventShortCut final : public BaseEventForm {
 public:
  Link<EventShortCutBanners> banners{this, "banners"};
  Link<Button> leftBtn{this, "leftBtn"}, rightBtn{this, "rightBtn"};

 private:
  void Start() override {
    auto events = ZKUserInfo::GetShowEventDataList(ShowEventUIType::EVENTPOPUOP);
    // With no events this is -1, so page < last is false even on page 0 and the right arrow stays
    // hidden. With three events it is 2, and the arrow goes on page 2.
    int last = int(events.size()) - 1;
    banners->Fill(events);
    auto& pages = banners->Snapper();
    // The bounds are tested here too, so that a press on the first page can't ask for page -1.
    leftBtn->clicked.Subscribe(this, [&pages] { if (pages.currentPage > 0) pages.LerpToPage(pages.currentPage - 1); });
    rightBtn->clicked.Subscribe(this, [&pages, last] {
      if (pages.currentPage < last) pages.LerpToPage(pages.currentPage + 1);
    });
    // The arrows follow from the page number alone, whichever way the page was changed.
    pages.currentPage.Watch(this, [this, last](int page) {
      leftBtn->node().SetActive(page > 0);
      rightBtn->node().SetActive(page < last);
    });
  }
};

const Registered<EventShortCutBanner> banner("EventShortCutBanner");
const Registered<EventShortCutBanners> banners("EventShortCutBanners");
const Registered<EventShortCut> form("EventShortCut");

}  // namespace
