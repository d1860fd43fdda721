// The event of those who are new here: a hub that leads to its story, missions, shop, games and fights.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "model/popups/bosses.hpp"
#include "model/popups/events.hpp"
#include "scenes/tutorial/check_popup_tutorial.hpp"
#include "state/bosses/event_score.hpp"
#include "state/clock.hpp"
#include "state/events/events.hpp"
#include "state/events/newbie_event.hpp"
#include "state/events/time_events.hpp"
#include "state/local_data.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/text/zw_tmpro.hpp"

using Define::EPOPUP_TYPE;
using Defines::TimeEventType;

namespace {

// Looked up anew at each call and empty once the event is gone. EndWithEvent relies on that, and
// the others test it before use.
Ref<UserTimeEvent> Event() { return ZKUserInfo::GetUserTimeEvent(TimeEventType::EventNewbie); }

// Returns when no popup of this type is active any more, or at once if it couldn't be opened, so a
// chain of these goes on to its next step either way.
Task<> ShowAndWait(EPOPUP_TYPE type, Ref<PopupArg> arg) {
  if (co_await OpenPopup(type, arg)) co_await Until([type] { return !Managers::Popup().IsPopupActive(type); });
}

class PopupNewbieEventMain final : public PopupOf<PBNewbieEventMain> {
 public:
  Link<Image> eventImg{this, "eventImg"};
  Link<ZWTMPro> eventEndTimeText{this, "eventEndTimeText"};
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Button> storyBtn{this, "storyBtn"}, missionBtn{this, "missionBtn"}, shopBtn{this, "shopBtn"},
      miniGameBtn{this, "miniGameBtn"};
  Link<Button> outBreakBtn{this, "outBreakBtn"}, gachaBtn{this, "gachaBtn"}, prologBtn{this, "prologBtn"},
      pvBtn{this, "pvBtn"};
  Link<Node> storyRedDot{this, "storyRedDot"}, missionRedDot{this, "missionRedDot"}, shopRedDot{this, "shopRedDot"};
  Link<Node> miniGameRedDot{this, "miniGameRedDot"}, scoreDungeonRedDot{this, "scoreDungeonRedDot"};
  Link<CanvasGroup> canvasGroup{this, "canvasGroup"};
  Link<CheckPopupTutorial> checkPopupTutorial{this, "checkPopupTutorial"};
  // Also the longest time the hub may outlast its event: with 15 it closes up to 15 seconds late.
  Setting<int> checkTime{this, "checkTime", 15};             // seconds

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    WireWays();
    Run(ZKUserInfo::GetShowEventUIImage(eventImg, Defines::ShowEventUIType::EVENTPOPUOP, TimeEventType::EventNewbie,
                                        0));
    // A popup opened from here may have changed what waits, such as a mission that was collected,
    // so the dots are asked again when one closes.
    Managers::Popup().OnClosePopupSubject.Subscribe(this, [this](bool) { ShowRedDots(); });
    ZKUserInfo::my.OnChangeResult.SubscribeMerged(this, [this] { ShowRedDots(); });  // the field may tell late
    Managers::Server().Events().OnCheckAttendanceAck.Subscribe(this, [this](auto&&...) { UpdateUI(); });
    UpdateUI();
    Run(EndWithEvent());
    if (!LocalData::Get(LocalData::KeyType::ShowNewbieIntro)) {
      LocalData::Set(LocalData::KeyType::ShowNewbieIntro, 1);  // once, even if it is broken off
      Run(Introduce());
    }
    // Set when the player should land in the story instead of the hub; 0 means an ordinary visit.
    if (arg->directDungeonEventSubID) Run(ReturnToStory());
  }
  // Most ways just open a popup. The mini game is wired apart from them because it needs its data
  // from the server first.
  void WireWays() {
    auto opens = [this](const Link<Button>& button, auto open) { button->clicked.Subscribe(this, open); };
    opens(storyBtn, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNewbieStory, New<PBNewbieStory>()); });
    opens(missionBtn, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNewbieMission); });
    opens(shopBtn, [] {
      // Puts out the shop's red dot, which ShowRedDots draws from this flag alone. The flag lives
      // in ZKUserInfo and not in this popup, so it is still set when the hub is opened again.
      ZKUserInfo::NewbieShop[0] = true;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNewbieEventShop);
    });
    opens(outBreakBtn, [] {
      auto fights = New<PBEventScoreDungeon>();
      // The popup for these fights serves several kinds, and this picks the one whose red dot the
      // hub shows.
      fights->dungeonType = Defines::EventScoreDungeon::MaxLevelNewbie;
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventScoreDungeon, fights);
    });
    opens(gachaBtn, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupGacha); });
    opens(prologBtn, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupDialogueEvent, Prologue()); });
    opens(pvBtn, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupMovie, Movie()); });
    miniGameBtn->clicked.SubscribeFirst(0.5, this, [this] { Run(OpenGame()); });
  }
  // Used by the button and by the introduction, so both show the same scene.
  static Ref<PopupArg> Prologue() {
    auto prologue = New<PBDialogueEvent>();
    prologue->eventTpye = TimeEventType::EventNewbie;
    prologue->bundle = 1;
    prologue->skip = true;
    return prologue;
  }
  static Ref<PopupArg> Movie() {
    auto movie = New<PBMovie>();
    movie->path = "event/summer.mp4";
    movie->isLetterBox = false;
    return movie;
  }

  // Each step waits until the popup before it is closed, so movie, prologue and tutorial come one
  // after another and don't lie on top of each other.
  Task<> Introduce() {
    co_await NextFrame();
    co_await ShowAndWait(EPOPUP_TYPE::PopupMovie, Movie());
    co_await ShowAndWait(EPOPUP_TYPE::PopupDialogueEvent, Prologue());
    checkPopupTutorial->StartTutorial();
  }
  // The hub isn't seen before the story stands over it.
  Task<> ReturnToStory() {
    co_await NextFrame();
    canvasGroup->alpha = 0;
    auto story = New<PBNewbieStory>();
    // The exchange sets the value in the arg to 0, so the same arg can't send the player to the
    // story a second time.
    story->directDungeonEventSubID = std::exchange(arg->directDungeonEventSubID, 0);
    co_await OpenPopup(EPOPUP_TYPE::PopupNewbieStory, story);
    // Set whether or not the story could be opened, otherwise the hub would stay invisible.
    canvasGroup->alpha = 1;
  }
  Task<> OpenGame() {
    // Holds until the coroutine ends, so the early co_return lifts it as well.
    InputBlock still;
    // The popup is looked for only after the answer, since it may have been opened during the
    // wait. A failed request opens nothing.
    if (co_await asked_.Send(GetNewbieMatchingGameDataReq()) != Errors::S_OK ||
        Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupNewbieMinigame))
      co_return;
    auto game = New<PBNewbieMinigame>();
    // Read after the answer has come, not before the request, so that the game starts with what
    // the server sent. The number of the week chooses the data.
    game->matchingData = ZKUserInfo::GetNewbieMatchingGameData(ZKUserInfo::SeasonCount(Defines::SeasonType::Week));
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupNewbieMinigame, game);
  }

  // Runs at the start and after an attendance answer, so the time isn't a running countdown. With
  // 53 hours and 30 minutes left it gets 2, 5 and 30. Without the event the old text stays.
  void UpdateUI() {
    if (auto event = Event()) {
      auto left = event->endTime - ZKUserInfo::GetTime(Define::TimeType::UTC);
      eventEndTimeText->SetText(left.Days(), left.Hours(), left.Minutes());
    }
    ShowRedDots();
  }
  void ShowRedDots() {
    auto event = Event();
    // The checks below need the event, so without it the dots keep their last state until
    // EndWithEvent closes the hub.
    if (!event) return;
    missionRedDot->SetActive(ZKUserInfo::CheckNewbieMissionRedDot(event));
    miniGameRedDot->SetActive(ZKUserInfo::CheckNewbieMiniGameRedDot(event));
    scoreDungeonRedDot->SetActive(
        ZKUserInfo::my.eventScoreDungeonInfo->CheckScoreDungeonRedDot(Defines::EventScoreDungeon::MaxLevelNewbie));
    storyRedDot->SetActive(ZKUserInfo::CheckNewbieStoryRedDot(event));
    shopRedDot->SetActive(!ZKUserInfo::NewbieShop[0]);
  }

  // Looks for the event at intervals and closes the hub through the popup stack once it is gone,
  // handing over the text that says so.
  Task<> EndWithEvent() {
    constexpr int Over = 58803;
    while (Event()) co_await Seconds(checkTime);
    co_await Managers::Get<PopupStack>().End(this, Over);
  }
  // Built from miniGameBtn, so it has to be declared after it.
  RequestGuard asked_{miniGameBtn};
};

const RegisteredPopup<PopupNewbieEventMain> popup("PopupNewbieEventMain");

}  // namespace
