// Where a minigame of an event begins: what it is about, the game itself, and the missions and the shop that go with
// it.
#include "core/game_connection.hpp"
#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/popups/events.hpp"
#include "state/clock.hpp"
#include "state/events/events.hpp"
#include "state/events/time_events.hpp"
#include "state/icons.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "ui/lists/carousel.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/openers.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/time_left.hpp"
#include "ui/text/zw_tmpro.hpp"

using Define::EPOPUP_TYPE;
using Defines::TimeEventType;

namespace {

// Shows the entry window of a minigame: a carousel of numbered pictures, the title and time left,
// and buttons to the game, its missions and its shop. Start first settles which events these are:
// FindGroup takes missions and shop from the opened event's group, and ShowEvent takes the game
// from the events that run. The results stay in three sub ids, where -1 means that none was found,
// and the buttons and alarms work from them.
class WuskBanner final : public BaseScrollViewItem<int> {
 public:
  Link<Image> image{this, "image"};
  void Init(const int& picture, int) override {
    Run(Icons::Show(image, Icons::Named("ui/scene/event", "event_banner_{}", picture)));
  }
};
class WuskBanners final : public Carousel<WuskBanner, int> {};

class PopupWuskEventEntry final : public PopupOf<PBWuskEventEntry> {
 public:
  Link<Button> backBtn{this, "backBtn"}, prevButton{this, "prevButton"}, nextButton{this, "nextButton"};
  Link<WuskBanners> snap{this, "snap"};
  // The pictures are numbered from 1, so images event_banner_1 up to this number have to exist.
  Setting<int> bannerCount{this, "bannerCount", 3};
  Link<ZWTMPro> txtTitle{this, "txtTitle"}, txtRemainTime{this, "txtRemainTime"};
  Link<Button> btnEvent{this, "btnEvent"}, btnMission{this, "btnMission"}, btnShop{this, "btnShop"};
  Link<Node> missionAlarmObj{this, "missionAlarmObj"}, shopAlarmObj{this, "shopAlarmObj"};
  Setting<bool> ticketTimeCheck{this, "ticketTimeCheck"};    // time brings tickets: the server is asked for them

 private:
  void Start() override {
    backBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // Comes before the two lines below, which hide the buttons whose sub id is still -1.
    if (arg->userTimeEvent) FindGroup(*arg->userTimeEvent);
    btnMission->node().SetActive(missionSubID_ >= 0);
    btnShop->node().SetActive(shopSubID_ >= 0);
    // Looked up by type alone, so its sub id can differ from that of the event that was opened.
    auto event = arg->userTimeEvent ? ZKUserInfo::GetUserTimeEvent(arg->userTimeEvent->eventType) : nullptr;
    // Without an event the window stays up with only the back button wired.
    if (!event) return;
    ShowEvent(*event);
    ShowBanners();
    // The type is copied because event is a local; eventSubID_ is read at the press.
    btnEvent->clicked.SubscribeFirst(1, this,
                                     [this, type = event->eventType] { ShowIndependentPopupEvent(type, eventSubID_); });
    btnMission->clicked.SubscribeFirst(1, this, [this] { OpenForm(TimeEventType::mission, missionSubID_); });
    btnShop->clicked.SubscribeFirst(1, this, [this] { OpenForm(TimeEventType::EventShop, shopSubID_); });
    // A result from the server may make a mission collectable or collect it, so both alarms are
    // worked out anew.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowAlarms(); });
    if (ticketTimeCheck) Every(60, this, [] { Managers::Server().Send(TicketTimeCheckReq()); }, FirstTick::AtOnce);
    ShowAlarms();
  }
  // The missions and the shop are those of the event that was opened.
  void FindGroup(const UserTimeEvent& opened) {
    // Searched once per type below; the first row of a type is the one that counts.
    auto group = ZKUserInfo::GetGroupEventList(opened);
    auto subID = [&](TimeEventType type) {
      auto row = Find(group, &EventInfoScript::eventType, type);
      return row ? row->eventSubID : -1;
    };
    missionSubID_ = subID(TimeEventType::mission);
    shopSubID_ = subID(TimeEventType::EventShop);
  }
  // The game is that of the first event of its kind.
  void ShowEvent(const UserTimeEvent& event) {
    auto type = event.eventType;
    auto row = Tables().EventInfo.Find(&EventInfoScript::eventType, type,
                                       [&](auto& row) { return row.eventSubID == event.eventSubID; });
    txtTitle->SetStringID(row ? row->titleStr : 0);
    ShowTimeLeft(*txtRemainTime, event.endTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC));
    // eventSubID_ then stays -1, as the group can't be told without the row.
    if (!row) return;
    // Collects the events of this type that share the row's group. If the row has groupSubID 1 and
    // events 1, 2 and 3 all carry it, these three are the candidates, and if only event 2 of them
    // runs, eventSubID_ becomes 2.
    auto games = Tables().EventInfo.All(&EventInfoScript::eventType, type, [&](auto& game) {
      return game.groupType == type && game.groupSubID == row->groupSubID;
    });
    auto running = Find(ZKUserInfo::GetActiveUserTimeEvents(type),
                        [&](auto& one) { return Has(games, &EventInfoScript::eventSubID, one.eventSubID); });
    if (running) eventSubID_ = running->eventSubID;
  }
  // Fills the carousel and ties the two arrow buttons to its current page.
  void ShowBanners() {
    std::vector<int> pictures;
    for (int number = 1; number <= bannerCount; ++number) pictures.push_back(number);
    snap->Fill(pictures);
    // The lambdas below keep this reference, so the snapper has to live as long as the buttons can
    // call them.
    auto& pages = snap->Snapper();
    // Pages count from 0 while pictures count from 1: with 3 banners, pictures 1 to 3 lie on pages
    // 0 to 2.
    int last = bannerCount - 1;
    prevButton->clicked.Subscribe(this, [&pages] {
      if (pages.currentPage > 0) pages.LerpToPage(pages.currentPage - 1);
    });
    nextButton->clicked.Subscribe(this, [&pages, last] {
      if (pages.currentPage < last) pages.LerpToPage(pages.currentPage + 1);
    });
    // Each arrow disappears at its end of the row; with a single banner last is 0 and both are
    // hidden on page 0.
    pages.currentPage.Watch(this, [this, last](int page) {
      prevButton->node().SetActive(page > 0);
      nextButton->node().SetActive(page < last);
    });
  }
  static void OpenForm(TimeEventType type, int subID) {
    auto event = New<PBEvent>();
    event->select = true;
    event->selectEventType = type;
    event->subID = subID;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEvent, event);
  }
  // An alarm is lit if at least one mission of that event can be collected; the shop's event is
  // asked in the same way as the missions' event.
  void ShowAlarms() {
    auto waits = [](int subID) {
      // Leaves out -1, which means no event, and 0 as well.
      return subID > 0 && Has(DataManager::GetEventMission(subID),
                              [](auto& row) { return Managers::Mission().IsCollectable(row.missionID); });
    };
    missionAlarmObj->SetActive(waits(missionSubID_));
    shopAlarmObj->SetActive(waits(shopSubID_));
  }
  int missionSubID_ = -1, shopSubID_ = -1, eventSubID_ = -1;
};

const Registered<WuskBanner> banner("WuskBanner");
const Registered<WuskBanners> banners("WuskBanners");
const RegisteredPopup<PopupWuskEventEntry> popup(
    "PopupWuskEventEntry", {.example = Examples::Of<PBWuskEventEntry>([](auto& arg) {
                              arg.userTimeEvent = New<UserTimeEvent>();
                              arg.userTimeEvent->eventType = TimeEventType::BingoEvent;
                              arg.userTimeEvent->eventSubID = 1;
                            })});

}  // namespace
