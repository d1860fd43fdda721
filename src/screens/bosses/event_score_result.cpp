// What a fight against a boss of the newcomers' event has brought, and what its scores newly earn.
#include "model/popups/bosses.hpp"
#include "model/rules/numbers.hpp"
#include "screens/bosses/event_scores.hpp"
#include "screens/bosses/score_result.hpp"
#include "state/bosses/event_score.hpp"
#include "state/chosen.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"

using Define::EPOPUP_TYPE, Defines::EventScoreRewardType;

// The basic track alone decides whether the row as a whole counts as reached, and with it the
// colour of the score. The special track shows its state only in its own list.
void EventScoreRewardScrollViewItem::Init(const EventScoreReward& reward, int) {
  scoreText->SetPlain(Extension::ValueToString(reward.score));
  reached = reward.basic.reached;
  scoreText->SetColor(reached ? Color{1, 0.93f, 0.65f, 1} : Color{1, 1, 1, 1});
  // Used for both tracks, so they can't drift apart. The items are set before they are ticked off
  // or not, as the ticks go on the items of the list.
  auto show = [](ResourceRewardScrollView& list, Node& mark, const EventScoreReward::Part& part) {
    list.SetItemList(part.items);
    part.reached ? list.AllComplete() : list.AllDeComplete();
    // A part without items gets no mark, even where its score is newly reached.
    mark.SetActive(part.isNew && !part.items.empty());
  };
  show(*normalRewardScrollView, *normalNewObj, reward.basic);
  show(*specialRewardScrollView, *specialNewObj, reward.special);
  // The link is optional, hence the test. Unlike the marks above, the effect doesn't ask whether
  // the parts have items.
  if (completeEffectObj) completeEffectObj->SetActive(reward.basic.isNew && reward.special.isNew);
}

namespace {

// Must have been filled before: Fight in the lobby does so for a real fight, AfterAFight for the
// examples.
EventScoreFight& Fought() { return Chosen<EventScoreFight>.value(); }
// The basic track's best of the day, or 0 where there is no data for the dungeon yet.
std::int64_t TodaysBest(std::int64_t dungeon) {
  auto score = ZKUserInfo::my.eventScoreDungeonInfo->GetEventScoreDungeonData(dungeon, EventScoreRewardType::Basic);
  return score ? score->dayBestScore : 0;
}

// Shows the score first. If it earns something new, the popup of rewards opens on top, and closing
// that one lets this one finish; otherwise it finishes without it. Leaving goes back to the lobby.
class PopupEventScoreDungeonResult final : public PopupOf<PBEventScoreDungeonResult, ScoreResult> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};

 private:
  void Start() override {
    titleText->SetStringID(arg->titleID);
    Run(Reveal());
  }
  Task<> Reveal() {
    // A copy, so what is shown and compared stays the same fight across the wait below.
    auto run = Fought();
    std::optional<std::int64_t> from;
    // Given only when the old best is beaten: 61,234 after 2,000 starts from 2,000, while a score
    // equal to the old best leaves it empty.
    if (run.eventScorePrebestScore < run.lastestEventScore) from = run.eventScorePrebestScore;
    co_await Show({.party = run.partyType,
                   .score = run.lastestEventScore,
                   .toBeat = run.eventScorePrebestScore,
                   .best = TodaysBest(run.dungeonID),
                   .from = from});
    // With nothing new to show, lockObj goes at once. Otherwise the last step is left to
    // subjectClose, so Finish doesn't come before the rewards have been seen.
    if (!EarnsMore(run)) co_return lockObj->SetActive(false);
    auto rewards = New<PBEventScoreDungeonResultRewards>();
    rewards->dungeonID = run.dungeonID;
    rewards->specialName = arg->specialName;
    rewards->targetScore = run.lastestEventScore;
    // The popup of rewards keeps this callback, so it holds a handle and tests it in case the
    // result has gone first.
    rewards->subjectClose = [self = Handle(this)] {
      if (self) self->Finish();
    };
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEventScoreDungeonResultRewards, rewards);
  }
  // Compares reward steps, not bare scores: a new best that still falls on the same step as the
  // old one earns nothing more. A rise on either track is enough.
  static bool EarnsMore(const EventScoreFight& run) {
    auto rises = [&](EventScoreRewardType track, std::int64_t before, std::int64_t now) {
      auto old = DataManager::GetEventScoreReward(int(run.dungeonID), track, before),
           reached = DataManager::GetEventScoreReward(int(run.dungeonID), track, now);
      return old && reached && old->score < reached->score;
    };
    // The bonus scores are held against the special track and the others against the basic one;
    // mixing them would compare scores with the wrong steps.
    return rises(EventScoreRewardType::Basic, run.eventScorePrebestScore, run.lastestEventScore) ||
           rises(EventScoreRewardType::Special, run.eventScorePrebestBonusScore, run.lastestEventBonusScore);
  }
  // The exchange lets just the first call through, so a second press doesn't start another way
  // back while the first is under way.
  void Leave() override {
    if (std::exchange(left_, true)) return;
    auto lobby = New<PBEventScoreDungeon>();
    lobby->dungeonType = Fought().dungeonType;
    Run(BackTo(EPOPUP_TYPE::PopupEventScoreDungeon, lobby));
  }
  bool left_ = false;
};

// Lists the reward steps of the fought dungeon with the newly reached ones marked. The scores come
// from the chosen fight, the steps from the table.
class PopupEventScoreDungeonResultRewards final : public PopupOf<PBEventScoreDungeonResultRewards> {
 public:
  Link<ZWTMPro> dayScoreText{this, "dayScoreText"}, specialText{this, "specialText"};
  Link<EventScoreRewardScrollView> scrollView{this, "scrollView"};
  Link<Button> closeBtn{this, "closeBtn"};

  // Reveal sets this callback to finish the result beneath, so it has to run however the popup is
  // closed.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (arg->subjectClose) arg->subjectClose();
  }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { Close(); });
    dayScoreText->SetText(Extension::ValueToString(TodaysBest(arg->dungeonID)));
    specialText->node().SetActive(!arg->specialName.empty());
    specialText->SetText(arg->specialName);
    scrollView->SetItemList(Rows());
    // The list must have its rows before it can scroll to one.
    Run(scrollView->ScrollToLast());
  }
  // The tracks side by side, as far as both go
  std::vector<EventScoreReward> Rows() const {
    auto track = [&](EventScoreRewardType type) {
      return Tables().EventScoreDungeonReward.All(&EventScoreDungeonRewardScript::dungeonID, arg->dungeonID,
                                                  [=](auto& row) { return row.rewardType == type; });
    };
    // With 2,000 before and 61,234 now, a step at 2,000 was held already and isn't new, one at
    // 50,000 is reached and new, and one at 70,000 is neither.
    auto part = [](const EventScoreDungeonRewardScript& row, std::int64_t before, std::int64_t now) {
      bool held = before >= row.score, reached = held || now >= row.score;
      return EventScoreReward::Part{RewardsOf(row), reached, reached && !held};
    };
    auto& run = Fought();
    auto basic = track(EventScoreRewardType::Basic), special = track(EventScoreRewardType::Special);
    std::vector<EventScoreReward> rows;
    // Rows are paired by position and show the basic score, so the table has to list both tracks
    // in the same order. The reward list in the lobby pairs them by equal score instead.
    for (std::size_t i = 0; i < std::min(basic.size(), special.size()); ++i)
      rows.push_back({basic[i]->score, part(*basic[i], run.eventScorePrebestScore, run.lastestEventScore),
                      part(*special[i], run.eventScorePrebestBonusScore, run.lastestEventBonusScore)});
    return rows;
  }
};

// Stands in for a fight in the examples. The old bests are far below the new scores, so there are
// steps to show as new.
void AfterAFight() {
  Chosen<EventScoreFight> = {.dungeonType = Defines::EventScoreDungeon::MaxLevelNewbie,
                             .partyType = Defines::PartyType::Story,
                             .dungeonID = 1,
                             .lastestEventScore = 61'234,
                             .eventScorePrebestScore = 2000,
                             .lastestEventBonusScore = 12'000};
}

}  // namespace
static const Registered<EventScoreRewardScrollViewItem> row("EventScoreRewardScrollViewItem");
static const Registered<EventScoreRewardScrollView> rows("EventScoreRewardScrollView");
// AfterAFight must run before the popup starts, because Reveal and Leave both read the chosen
// fight.
static const RegisteredPopup<PopupEventScoreDungeonResult> result(
    "PopupEventScoreDungeonResult", {.example = Examples::Of<PBEventScoreDungeonResult>([](auto& arg) {
                                       AfterAFight();
                                       arg.titleID = 936041;
                                     })});
// The dungeon is the one that AfterAFight chooses, so rows and scores belong together. A name is
// given because specialText is hidden without one.
static const RegisteredPopup<PopupEventScoreDungeonResultRewards> rewards(
    "PopupEventScoreDungeonResultRewards", {.example = Examples::Of<PBEventScoreDungeonResultRewards>([](auto& arg) {
                                              AfterAFight();
                                              arg.dungeonID = 1;
                                              arg.specialName = "Mir";
                                            })});
