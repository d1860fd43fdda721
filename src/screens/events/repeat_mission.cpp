// Missions that are done round by round: when each has paid once more, a round is done, and the event has only so many.
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/rules/times.hpp"
#include "state/missions/mission_lists.hpp"
#include "ui/events/base_event_form.hpp"
#include "ui/events/event_missions.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"

namespace {

// Shows an event whose missions are done in rounds, with the number of rounds done and a mark once
// all is complete. SetEventForm loads the missions and notes the rounds already done in told_;
// after each cleared mission ShowMissions draws the list again and announces a round that is new.
// Beside this a task started in Start checks the end time and closes the window when the event is
// over.
class EventRepeatMission final : public BaseEventForm {
 public:
  Link<EventMissionScrollView> scrollView{this, "scrollView"};
  Link<ZWTMPro> repeatCountText{this, "repeatCountText"};    // rounds that are done, of those that there are
  Link<Node> completeObj{this, "completeObj"};
  Link<Node> guideObj{this, "guideObj"};
  Link<Button> guideOpenBtn{this, "guideOpenBtn"}, guideCloseBtn{this, "guideCloseBtn"};
  Setting<int> checkTime{this, "checkTime", 15};             // seconds

  void SetEventForm(const Ref<UserTimeEvent>& event) override {
    BaseEventForm::SetEventForm(event);
    missions_ = DataManager::GetEventMission(event->eventSubID);
    // Noted before the first drawing, so that rounds from earlier visits aren't announced as new.
    told_ = Rounds();
    ShowMissions();
  }

 private:
  void Start() override {
    guideObj->SetActive(false);
    guideOpenBtn->clicked.SubscribeFirst(0.5, this, [this] { guideObj->SetActive(true); });
    guideCloseBtn->clicked.SubscribeFirst(0.5, this, [this] { guideObj->SetActive(false); });
    Managers::Server().Events().OnClearMissionAck.SubscribeMerged(this, [this](int) {
      // An answer can come before the form has been given its event, and Rounds needs it.
      if (!Info) return;
      ShowMissions();
      scrollView->SetContentPos();
    });
    Run(EndWithEvent());
  }
  int MostRounds() const { return Info->eventSubID2; }
  // A round is done when the slowest mission has paid for it, so the smallest rewardClearCount
  // counts: 3, 2 and 4 make 2 rounds. Missions without live data are left out of the minimum. If
  // all are cleared for good the full number is returned, and an empty list gives 0.
  int Rounds() const {
    std::optional<std::int64_t> least;
    bool cleared = !missions_.empty();
    for (auto& row : missions_) {
      cleared = cleared && Managers::Mission().IsClearMission(row->missionID);
      if (auto live = Managers::Mission().GetMission(row->missionID))
        least = std::min<std::int64_t>(least.value_or(live->rewardClearCount), live->rewardClearCount);
    }
    return cleared ? MostRounds() : int(least.value_or(0));
  }
  void ShowMissions() {
    constexpr int RoundDone = 69652, AllDone = 69794;
    auto shown = EventMissions::OpenFirst(missions_);
    scrollView->SetItemList(shown);
    // told_ only rises here, so each count is announced once and a lower one changes nothing.
    if (int rounds = Rounds(); rounds > told_) {
      told_ = rounds;
      ShowPush(rounds == MostRounds() ? Managers::String().GetString(AllDone)
                                      : Format(Managers::String().GetString(RoundDone), rounds));
    }
    // Capped, so that 6 rounds of 5 still read as 5 of 5.
    repeatCountText->SetText(std::min(told_, MostRounds()), MostRounds());
    // Reaching the last round isn't enough: no listed mission may be left uncleared either.
    completeObj->SetActive(told_ >= MostRounds() &&
                           !Has(shown, [](auto& row) { return !Managers::Mission().IsClearMission(row.missionID); }));
  }
  // The window closes with the event that it shows.
  Task<> EndWithEvent() {
    constexpr int EventOver = 70240;
    if (!Info) co_await Until([this] { return bool(Info); });  // the window may give it later
    while (!Extension::IsTimeOver(Info->endTime)) co_await Seconds(checkTime);
    co_await Managers::Get<PopupStack>().End(node().GetInParents<PopupBase>(), EventOver);
  }

  List<Ref<MissionInfoScript>> missions_ = List<Ref<MissionInfoScript>>::Empty();
  int told_ = 0;
};
const Registered<EventRepeatMission> form("EventRepeatMission");

}  // namespace
