// After a run against the other bosses: how far it has come, and the player's choice whether it counts. It takes a
// ticket only if it does.
#include "battle/fight_end.hpp"
#include "core/notices.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbers.hpp"
#include "screens/bosses/boss_result.hpp"
#include "screens/bosses/trial_rewards.hpp"
#include "state/bosses/other_boss_score.hpp"
#include "state/chosen.hpp"
#include "state/party/parties.hpp"
#include "ui/popup/examples.hpp"
#include "ui/widgets/score_animation.hpp"

using namespace Defines;

namespace {

// Both popups take the run's numbers from this shared slot, so it has to be filled before either
// of them starts.
OtherScoreFight& Played() { return Chosen<OtherScoreFight>.value(); }

// What both results share. A derived class sets its numbers and savedText, then runs Show; confirm
// or back opens the choice. Close goes straight to Leave, while save goes through Save and Saved,
// and Leave follows from there.
template <class Arg>
class OtherScoreResult : public PopupOf<Arg, FoughtParty> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Button> confirmBtn{this, "confirmBtn"}, saveBtn{this, "saveBtn"}, closeBtn{this, "closeBtn"};
  Link<Node> selectObj{this, "selectObj"};                   // the choice

  // Back doesn't leave: it only opens the choice, so that a run can't be dropped by accident. Once
  // the player has chosen, it does nothing.
  void PressBackButton() override {
    if (!leaving_) selectObj->SetActive(true);
  }

 protected:
  Task<> Show(int titleID) {
    titleText->SetStringID(titleID);
    selectObj->SetActive(false);
    confirmBtn->clicked.Subscribe(this, [this] { selectObj->SetActive(true); });
    // Because the base class depends on Arg, the compiler looks its members up only through
    // `this->`.
    closeBtn->clicked.Subscribe(this, [this] { this->Component::Run(Leave()); });
    saveBtn->clicked.Subscribe(this, [this] { this->Component::Run(Save()); });
    co_await this->ShowParty(Played().partyType);
  }
  // Runs once the server has accepted the result. Here it leaves at once; the trial overrides it
  // to show new rewards first.
  virtual void Saved() { this->Component::Run(Leave(savedText)); }
  // The notice for a saved result; 0 means none. It is read only when Saved runs, so it can still
  // change until then.
  int savedText = 0;

  // The server tells how things stand now, which opens the lobby of the trials or of the last boss.
  Task<> Leave(int notice = 0) {
    // Needed for the way through closeBtn, which comes straight here. After Save it merely repeats
    // what is already set.
    Decide();
    // The first call sets left_ and goes on; a later one ends here, so the request goes out only
    // once even if back and a button both ask to leave.
    if (std::exchange(left_, true)) co_return;
    if (co_await ReportEnd(GetOtherBossScoreInfoReq()) != Errors::S_OK) co_return;
    if (notice) ShowPush(notice);
    this->Close();
  }

  // What Save sends. Each result fills in only its own part: the score popup leaves clearWave and
  // bossHp at 0, the trial leaves score at 0.
  int clearWave = 0;
  std::int64_t bossHp = 0, score = 0;

 private:
  // Runs before any request is sent, so that saving and leaving can't both be chosen while the
  // answer is on its way.
  void Decide() {
    leaving_ = true;
    for (auto* button : {&saveBtn, &closeBtn}) (*button)->interactable = false;
  }
  Task<> Save() {
    Decide();
    std::vector<int> units;
    ZKUserInfo::TryGetPartyUnitID(Played().partyType, units);
    auto end = OtherBossScoreEndReq(Played().bossType, Played().partyType, clearWave, bossHp, score, units,
                                    Played().weekSeasonCount);
    // Only an accepted result goes on. The call is virtual, so a trial lands in its own Saved.
    if (co_await ReportEnd(end) == Errors::S_OK) Saved();
  }
  // Two flags, because Save sets leaving_ long before it gets to Leave. With a single one, Leave
  // would take the saved run for one that has already left and would never close.
  bool leaving_ = false, left_ = false;                      // the choice was made, and what it says is done
};

// Shows the run's score counting up beside the earlier best. What is counted is also what Save
// sends.
class PopupOtherBossScoreDungeonResult final : public OtherScoreResult<PBOtherBossScoreDungeonResult> {
 public:
  Link<ScoreAnimationUI> curScore{this, "curScore"};
  Link<ZWTMPro> saveScore{this, "saveScore"}, scoreText{this, "scoreText"};
  Link<Node> curScoreEffectObj{this, "curScoreEffectObj"};
  Setting<Color> newColor{this, "newColor", Color{1, 0.84f, 0.35f, 1}};

 private:
  void Start() override {
    savedText = 77487;
    score = Played().lastestScore;
    saveScore->SetText(Extension::ValueToString(Played().preBestScore));
    scoreText->SetText(Extension::ValueToString(score));
    curScoreEffectObj->SetActive(false);
    // Holds the counter until Count releases it; otherwise it could run while the popup is still
    // fading in.
    curScore->stop = true;
    Component::Run(Count());
  }
  Task<> Count() {
    co_await Show(arg->titleID);
    // Show ends with the party in place, but the lower part still needs its fade, so the count
    // waits that long.
    co_await Seconds(bottomObj->fadeDuration);
    curScoreEffectObj->SetActive(true);
    // Effect and colour come with the count itself; the score isn't compared with preBestScore
    // here.
    curScore->node().Get<Label>()->color = newColor.value;
    curScore->stop = false;
    curScore->SetTargetScore(score);
  }
};

// Shows the waves reached in a trial. After saving, it lists the rewards of newly cleared waves
// before it leaves, or leaves at once if there are none.
class PopupOtherBossTrialDungeonResult final : public OtherScoreResult<PBOtherBossTrialDungeonResult> {
 public:
  void PressBackButton() override {                          // what was saved isn't asked about again
    if (rewardObj->ActiveSelf()) OtherScoreResult::Saved();
    else OtherScoreResult::PressBackButton();
  }

  Link<ZWTMPro> currentWaveText{this, "currentWaveText"}, confrimWaveText{this, "confrimWaveText"};
  Link<Node> rewardObj{this, "rewardObj"};                   // what the saved waves have newly brought
  Link<BossRewardList> rewards{this, "rewards"};
  Link<Button> rewardResultCloseBtn{this, "rewardResultCloseBtn"};

 private:
  void Start() override {
    savedText = 77488;
    // Standing in a wave means that the ones before it are done. With curWave 5 and clearWave 2
    // this gives 4; with curWave 3 and clearWave 2 both sides give 2.
    clearWave = std::max(Played().clearWave, Played().curWave - 1);
    bossHp = Played().bossHP;
    currentWaveText->SetText(clearWave);
    confrimWaveText->SetText(clearWave);
    rewardObj->SetActive(false);
    // The qualified call skips the override below, which would build the reward list again instead
    // of leaving.
    rewardResultCloseBtn->clicked.Subscribe(this, [this] { OtherScoreResult::Saved(); });
    Component::Run(Show(arg->titleID));
  }
  void Saved() override {
    if (OtherScores().CheckAllOtherBossTrialComplete()) savedText = 0;  // the last boss's lobby says more
    // The best before the run comes from the fight, the present one from the state after the
    // server's answer. With 2 and 4, waves 3 and 4 are new; with 4 and 4 there is nothing to show
    // and the popup leaves.
    int before = Played().preBestWave, now = OtherScores().GetClearWave(Played().bossType);
    if (before >= now) return OtherScoreResult::Saved();
    // The choice has to go, since the rewards take its place.
    selectObj->SetActive(false);
    rewardObj->SetActive(true);
    rewards->SetItemList(TrialRewards(Played().bossType, before, now));
    Component::Run(rewards->ScrollToLast());
  }
};

}  // namespace
static const RegisteredPopup<PopupOtherBossScoreDungeonResult> score(
    "PopupOtherBossScoreDungeonResult", {.example = Examples::Of<PBOtherBossScoreDungeonResult>([](auto& arg) {
                                           arg.titleID = 943215;
                                           // The example fills the slot itself, because Start
                                           // reads it at once.
                                           Chosen<OtherScoreFight> = {.bossType = OtherScoreBossType::LastBoss,
                                                                      .partyType = PartyType::Story,
                                                                      .lastestScore = 1'234'567,
                                                                      .preBestScore = 900'000};
                                         })});
static const RegisteredPopup<PopupOtherBossTrialDungeonResult> trial(
    "PopupOtherBossTrialDungeonResult",
    {.example = Examples::Of<PBOtherBossTrialDungeonResult>([](auto& arg) {
       arg.titleID = 943211;
       Chosen<OtherScoreFight> = {
           .bossType = OtherScoreBossType::Boss1, .partyType = PartyType::Story, .curWave = 3, .clearWave = 2};
     })});
