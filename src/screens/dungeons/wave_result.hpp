/*
 * Plays the result of a run through waves in timed steps, as a base for popups that supply the run
 * and the way out. A derived popup builds a WaveOutcome, with GoalsOf turning its reward rows into
 * goals, and passes it to Show. Show wires the buttons and starts Reveal, which lets the count
 * rise and runs WatchRecord beside it. Until Reveal clears revealing_, the back button does
 * nothing; afterwards it closes the day's rewards if they are open, and otherwise closes the popup
 * and calls Leave.
 */
#pragma once
// What a run through waves has brought: the count rises to the wave that was reached, past the record if it can, and
// new rewards of the day light up.
#include "model/rules/numbers.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "state/dungeons/waves.hpp"
#include "ui/party/fighters.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/animations.hpp"
#include "ui/widgets/score_animation.hpp"

struct WaveOutcome {
  Defines::PartyType party{};
  WavesFought waves;
  std::vector<BossRewardRoll::Goal> goals;
};
template <class Rows>
std::vector<BossRewardRoll::Goal> GoalsOf(const Rows& rows) {
  // A row's wave serves both as the score to reach and as the label: wave 10 becomes a goal at 10
  // that reads "10". The order of the rows is kept.
  std::vector<BossRewardRoll::Goal> goals;
  for (auto& row : rows) goals.push_back({row->Wave, {std::to_string(row->Wave), RewardsOf(*row)}});
  return goals;
}

template <class Arg>
class WaveResult : public PopupOf<Arg> {
 public:
  // The last two are optional, so a layout with only four portraits works as well.
  Link<ResourceProfileUI> profileImage1{this, "profileImage1"}, profileImage2{this, "profileImage2"},
      profileImage3{this, "profileImage3"}, profileImage4{this, "profileImage4"},
      profileImage5{this, "profileImage5", Optional}, profileImage6{this, "profileImage6", Optional};
  Link<ZWTMPro> titleText{this, "titleText"}, bestScore{this, "bestScore"};
  Link<UIOpenAni> bottumObj{this, "bottumObj"};
  Link<ScoreAnimationUI> curScore{this, "curScore"};
  Link<Node> bestScoreEffectObj{this, "bestScoreEffectObj"}, newRecordObj{this, "newRecordObj"};  // beside the best one
  Link<Node> dayRewardObj{this, "dayRewardObj"};
  Link<BossRewardRoll> dayRewards{this, "dayRewards"};
  Link<Button> dayRewardCloseBtn{this, "dayRewardCloseBtn"}, closeBtn{this, "closeBtn"};

  void PressBackButton() override {
    if (revealing_) return;
    if (dayRewardObj->ActiveSelf()) return dayRewardObj->SetActive(false);
    this->Close();
    Leave();
  }

 protected:
  virtual void Leave() = 0;
  virtual void Revealed() {}               // what else it has brought is shown over this, before the player can leave

  void Show(WaveOutcome run) {
    closeBtn->clicked.SubscribeFirst(3, this, [this] { PressBackButton(); });
    dayRewardCloseBtn->clicked.Subscribe(this, [this] { dayRewardObj->SetActive(false); });
    dayRewardObj->SetActive(false);
    newRecordObj->SetActive(false);
    bestScore->SetText(Extension::ValueToString(run.waves.record));
    // The count is held while the panel opens. Reveal sets its start and target first and then
    // lets it go.
    curScore->stop = true;
    this->Run(Reveal(std::move(run)));
  }

 private:
  // The run is taken by value because the coroutine goes on after Show has returned; a reference
  // to Show's parameter would dangle after the first wait.
  Task<> Reveal(WaveOutcome run) {
    ShowFighters({&profileImage1, &profileImage2, &profileImage3, &profileImage4, &profileImage5, &profileImage6},
                 run.party, {});
    co_await Seconds(1.3);
    bottumObj->StartPlay();
    // Begins at today's earlier wave only if this run went further. With 3 today and 7 reached it
    // starts from 3; with 7 today and 5 reached the start is left alone, since it would lie above
    // the target.
    if (run.waves.today < run.waves.reached) curScore->SetCurrentScore(run.waves.today);
    curScore->SetTargetScore(run.waves.reached);
    co_await Seconds(bottumObj->fadeDuration);
    curScore->stop = false;
    // Not awaited, so the rewards below appear after their own delay while the count may still be
    // rising.
    this->Run(WatchRecord(run.waves.record, run.waves.reached));
    co_await Seconds(0.7);
    // A goal is new if it lies above today's earlier wave and not above the one reached. With 3
    // and 7, goals at 5 and 7 count, but those at 3 and 8 do not.
    bool earns = std::ranges::any_of(
        run.goals, [&](auto& goal) { return goal.score > run.waves.today && goal.score <= run.waves.reached; });
    dayRewardObj->SetActive(earns);
    Revealed();
    // Must come before the return below, or a run without new rewards could never be left.
    revealing_ = false;
    if (!earns) co_return;
    dayRewardCloseBtn->interactable = false;
    co_await dayRewards->Play(run.goals, run.waves.today, run.waves.reached);
    dayRewardCloseBtn->interactable = true;
  }
  Task<> WatchRecord(int record, int reached) {
    constexpr Color New{1, 0.93f, 0.65f, 1};
    // Equalling the record is not a new one. The return is also needed because the count is sent
    // only as far as reached, so the loop below would wait for a value that never comes.
    if (reached <= record) co_return;
    while (curScore->CurrentScore() <= record) co_await NextFrame();
    // Happens as soon as the count passes the old record, not at its end: with a record of 5 and 7
    // reached, when it goes beyond 5.
    curScore->node().template Get<Label>()->color = New;
    newRecordObj->SetActive(true);
    bestScoreEffectObj->SetActive(false);
  }
  bool revealing_ = true;
};
