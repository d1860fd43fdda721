// The strip with the events that run: its pages turn by themselves, and a tap opens the event.
#include "state/events/event_red_dots.hpp"
#include "state/events/events.hpp"
#include "state/user_info.hpp"
#include "ui/lists/carousel.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace {

// One page of the strip. Init hands it an event and Start hooks up the updates and the tap; as
// event_ is tested before use there, an update or a tap that comes before Init does nothing.
class IngameMainMenuEventBanner final : public BaseScrollViewItem<Ref<UserTimeEvent>>, public DragHandler {
 public:
  Link<Node> redDot{this, "redDot"};
  Link<Image> banngeImg{this, "banngeImg"};
  Link<Button> eventBannerBtn{this, "eventBannerBtn"};
  Link<ZWTMPro> titleTxt{this, "titleTxt"};

  void Init(const Ref<UserTimeEvent>& event, int) override {
    // Kept before anything else, since ShowRedDot at the end reads it.
    event_ = event;
    Run(ZKUserInfo::GetShowEventUIImage(banngeImg, Defines::ShowEventUIType::BANNER, event->eventType,
                                        event->eventSubID));
    // An event is known by its type and sub ID together, as several events can share a type.
    // Without a row the title stays as it was.
    auto row = Tables().EventInfo.Find(&EventInfoScript::eventType, event->eventType,
                                       [&](auto& row) { return row.eventSubID == event->eventSubID; });
    if (row) titleTxt->SetStringID(row->titleStr);
    ShowRedDot();
  }

 private:
  void Start() override {
    // Takes any arguments and ignores them, so that one function serves both subscriptions.
    auto update = [this](auto&&...) { if (event_) ShowRedDot(); };
    Managers::Popup().OnClosePopupSubject.Subscribe(this, update);
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, update);  // a mission may have been done in the field
    // A drag that ends over the button must not open the event, so taps are ignored while
    // dragging_ is set.
    eventBannerBtn->clicked.SubscribeFirst(0.5, this, [this] {
      if (event_ && !dragging_) ZKUserInfo::ShowEventPopup(event_);
    });
  }
  void ShowRedDot() { redDot->SetActive(ZKUserInfo::GetEventRedDot(event_)); }

  // The strip can be dragged from here, too.
  void OnBeginDrag(PointerEvent& event) override { dragging_ = true, Forward(&DragHandler::OnBeginDrag, event); }
  void OnDrag(PointerEvent& event) override { Forward(&DragHandler::OnDrag, event); }
  // The flag falls only after the strip has been told, so it covers the whole drag.
  void OnEndDrag(PointerEvent& event) override { Forward(&DragHandler::OnEndDrag, event), dragging_ = false; }
  // The page takes the drag events itself, so it passes them on to the nearest PageSnapper above
  // it. Without one they are dropped.
  void Forward(void (DragHandler::*call)(PointerEvent&), PointerEvent& event) {
    if (auto* strip = node().GetInParents<PageSnapper>()) Pointers::Send(strip->node(), call, event);
  }
  Ref<UserTimeEvent> event_;
  bool dragging_ = false;
};

class SeasonEventBanner final : public Carousel<IngameMainMenuEventBanner, Ref<UserTimeEvent>> {
  void Start() override {
    // This Start replaces the carousel's, which therefore has to be called by hand.
    Carousel::Start();
    using Events = std::vector<Ref<UserTimeEvent>>;
    WatchPolled(                                 // they begin and end while it is seen
        this, []() -> Events { return ZKUserInfo::GetShowEventDataList(Defines::ShowEventUIType::BANNER); },
        [this](const Events& events) {
          // With no events left the whole strip is hidden, and it comes back with the next list
          // that has some.
          node().SetActive(!events.empty());
          Fill(events);
        });
  }
};

const Registered<IngameMainMenuEventBanner> banner("IngameMainMenuEventBanner");
const Registered<SeasonEventBanner> strip("SeasonEventBanner");

}  // namespace
