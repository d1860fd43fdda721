// What a fight against a boss of the week has brought, what the day's best earns without a fight, and last
// week's place.
#include "battle/fight_end.hpp"
#include "core/zelv_setting.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbers.hpp"
#include "screens/bosses/boss_scores.hpp"
#include "screens/bosses/score_result.hpp"
#include "state/arena/rankings.hpp"
#include "state/party/party_types.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/reward_show.hpp"

using BossScores::Best;
using Define::EPOPUP_TYPE;

namespace {

// The fight's result beside the bests of day and week. It must have been set before a popup that
// reads it starts; the examples below do so through AfterAFight.
BossScoreFight& Fought() { return Chosen<BossScoreFight>.value(); }

// Runs in a fixed order: Start fills the texts and dresses the popup, Reveal shows the score and
// then the new rewards, and Leave reports to the server before the lobby returns.
class BossScoreResult : public PopupOf<PBBossScoreDungeonResult, ScoreResult> {
 public:
  Link<Image> back{this, "back"};
  Link<ZWTMPro> bossName{this, "bossName"}, bestScorePhaseText{this, "bestScorePhaseText"},
      currentScorePhaseText{this, "currentScorePhaseText"};
  // The captions and what lies behind the scores and rewards: each boss but the first has his own.
  Link<ZWTMPro> bestScoreText{this, "bestScoreText"}, currentScoreText{this, "currentScoreText"};
  Link<Image> bottomImage{this, "bottomImage"}, bestScoreImage{this, "bestScoreImage"},
      curScoreImage{this, "curScoreImage"}, dayRewardBoxImage{this, "dayRewardBoxImage"};
  Link<Node> dayRewardScrollViewObj{this, "dayRewardScrollViewObj"};
  Link<ZWTMPro> myDayScoreText{this, "myDayScoreText"}, myDayPhase{this, "myDayPhase"};
  Link<BossRewardList> dayRewardRecycleScrollView{this, "dayRewardRecycleScrollView"};
  Link<Button> rewardResultCloseBtn{this, "rewardResultCloseBtn", Optional};  // of rewards that cover the rest

 private:
  void Start() override {
    // Hidden until Reveal knows that the fight has earned something new.
    dayRewardScrollViewObj->SetActive(false);
    Run(Icons::Show(back, BossScores::ArtOf("boss", arg->bossType)));
    if (auto row = BossScores::RowOf(arg->bossType)) bossName->SetStringID(row->titleID);
    myDayScoreText->SetColor(BossScores::InkOf(arg->bossType));
    myDayScoreText->SetText(Extension::ValueToString(BossScores::Today(arg->bossType).score));
    myDayPhase->SetText(Fought().fought.phase + 1);
    bestScorePhaseText->SetText(Fought().week.phase + 1);
    currentScorePhaseText->SetText(Fought().fought.phase + 1);
    if (rewardResultCloseBtn) rewardResultCloseBtn->clicked.Subscribe(this, [this] { CloseRewards(); });
    DressForBoss();
    Run(Reveal());
  }
  void DressForBoss() {
    using enum BossScores::Boss;
    // The first boss keeps the look the popup comes with.
    if (arg->bossType == ZararAruvOve) return;
    for (auto* image : {&bottomImage, &bestScoreImage, &curScoreImage, &dayRewardBoxImage}) {
      (*image)->node().SetActive(true);
      // The pointer tells which image it is: the bottom one takes picture 2, the other three take
      // picture 3.
      Run(Icons::Show(*image, BossScores::ArtOf("bx", arg->bossType, image == &bottomImage ? 2 : 3)));
    }
    auto write = [this](Color best, Color current) {
      bestScoreText->SetColor(best), currentScoreText->SetColor(current);
    };
    auto& colors = ZelvSetting::Instance();
    // A boss who is neither of these two gets his pictures but keeps the caption colours as they
    // are.
    if (arg->bossType == RodUzorAri) write(colors.bestScoreBossType2, colors.currentScoreBossType2);
    if (arg->bossType == VodizezuRezidudu) write(colors.bestScoreBossType3, colors.currentScoreBossType3);
  }
  // Settles where the count starts. From 2,000 before to 61,234 now it starts at 2,000. If the
  // score is lower but the phase higher, it starts at the new score itself. If neither has risen,
  // from stays empty.
  Task<> Reveal() {
    auto before = Fought().day, now = Fought().fought;
    std::optional<std::int64_t> from;
    if (before.score < now.score) from = before.score;
    else if (before.phase < now.phase) from = now.score;  // the phase alone is new: nothing to count
    co_await Show({.party = DataManagerExtension::GetBossScorePartyType(arg->bossType),
                   .score = now.score,
                   .toBeat = Fought().week.score,
                   .from = from});
    // The rewards wait until the score has been shown, and the lock comes off after both.
    if (EarnsMore(before, now)) {
      dayRewardScrollViewObj->SetActive(true);
      dayRewardRecycleScrollView->SetItemList(BossScores::DailyRewards(arg->bossType, now, before));
      co_await dayRewardRecycleScrollView->ScrollToLast();
    }
    lockObj->SetActive(false);
  }
  // Compares the reward steps reached, not the scores: a better score within the same step earns
  // nothing. The phase weighs first and the damage decides between equal phases, so a step in
  // phase 1 beats any in phase 0. If either side has no step, the answer is no.
  bool EarnsMore(const Best& before, const Best& now) const {
    auto goal = [&](const Best& best) {
      return DataManager::GetBossScoreGetDayReward(best.score, best.phase, arg->bossType);
    };
    auto old = goal(before), reached = goal(now);
    if (!old || !reached) return false;
    return std::pair(old->Phase, old->TotalDamage) < std::pair(reached->Phase, reached->TotalDamage);
  }
  void CloseRewards() {
    dayRewardScrollViewObj->SetActive(false);
    Finish();
  }

  // While rewards cover the rest, leaving closes them first. A popup without that close button
  // goes straight to the lobby.
  void Leave() override {
    if (rewardResultCloseBtn && dayRewardScrollViewObj->ActiveSelf()) CloseRewards();
    else Run(BackToLobby());
  }
  Task<> BackToLobby() {  // which wants to know what the score has changed
    // exchange sets the flag and returns its old value, so a second press ends here without
    // another report. The lobby opens after the report has succeeded, as it draws on the data that
    // comes with it.
    if (std::exchange(left_, true) || co_await ReportEnd(GetTotalBossScoreDungeonDataReq()) != Errors::S_OK) co_return;
    co_await BackTo(EPOPUP_TYPE::PopupBossScoreDungeon, PopupArg::empty());
  }

  bool left_ = false;
};

// Two types without a body of their own, so that each can be registered under its popup's name.
class PopupBossScoreDungeonResult final : public BossScoreResult {};
class PopupBossScoreDungeonPlusResult final : public BossScoreResult {};  // of all bosses but the first

// The week's best has counted for today.
class PopupBossScoreResultRewards final : public PopupOf<PBBossScoreResultRewards> {
 public:
  Link<ZWTMPro> dayScoreText{this, "dayScoreText"}, myDayPhase{this, "myDayPhase"};
  Link<BossRewardList> dayRewardRecycleScrollView{this, "dayRewardRecycleScrollView"};
  Link<Button> closeBtn{this, "closeBtn"};

  void OnClosePopup() override {  // the lobby below shows what the server then tells
    PopupBase::OnClosePopup();
    // The lobby listens for this answer, refills its list and goes back to the choice.
    SendUntilAnswered(GetTotalBossScoreDungeonDataReq());
  }

 private:
  void Start() override {
    closeBtn->clicked.SubscribeFirst(0.5, this, [this] { PressBackButton(); });
    auto now = BossScores::Today(arg->bossType);
    dayScoreText->SetText(Extension::ValueToString(now.score));
    myDayPhase->SetText(now.phase + 1);
    dayRewardRecycleScrollView->SetItemList(BossScores::DailyRewards(arg->bossType, now, Fought().day));
    Run(dayRewardRecycleScrollView->ScrollToLast());
  }
};

// Last week's place at a boss. It stays a moment before it can be closed.
class PopupBossScoreDungeonReward final : public RewardShow<PBBossScoreDungeonReward> {
 public:
  Link<Image> trophyImage{this, "trophyImage"}, wingImage{this, "wingImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, rankText{this, "rankText"};
  Link<Button> closeBtn{this, "closeBtn"};

  // Too early a press is dropped, not kept for later: opened at 100.0 seconds, the popup ignores
  // one at 101.5 and closes on one from 102.0 on.
  void PressBackButton() override {
    if (Clock::Real() >= closes_) Close();
  }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // The callback is optional and runs after the base class has done its closing.
    if (arg->subjectYes) arg->subjectYes();
  }

 private:
  void Start() override {
    constexpr int Unranked = 6;
    closes_ = Clock::Real() + 2;
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    if (auto boss = BossScores::RowOf(arg->raidBossType)) titleText->SetStringID(boss->titleID);
    // Without data of last week the rank is 0. Where the table has no row for a rank, the trophy
    // takes the picture Unranked.
    int rank = arg->preWeekData ? arg->preWeekData->rank : 0;
    auto row = DataManager::GetBossRankingWeekGetReward(rank);
    rankText->SetText(rank);
    Run(Icons::Show(trophyImage, BossScores::ArtOf("trophy", arg->raidBossType, row ? row->trophyImg : Unranked)));
    Run(Icons::Show(wingImage, BossScores::ArtOf("bx", arg->raidBossType, 4)));
    // Counts the rewards really added, so a missing entry leaves no gap.
    int place = 0;
    for (auto& item : arg->resourceList)
      if (item) AddReward(*item, place++, -1);
    Run(Show());
  }
  double closes_ = 0;
};

constexpr auto FirstBoss = BossScores::Boss::ZararAruvOve;
// Made to beat both bests, in score and in phase, so the example counts up from 2,000 and passes
// the week's 30,000 on the way to 61,234.
void AfterAFight() { Chosen<BossScoreFight> = {.fought = {61'234, 2}, .day = {2000, 0}, .week = {30'000, 1}}; }

}  // namespace
static const RegisteredPopup<PopupBossScoreDungeonResult> result(
    "PopupBossScoreDungeonResult", {.example = Examples::Of<PBBossScoreDungeonResult>([](auto& arg) {
                                      // Must come along with the argument, as the popup reads the
                                      // fight as soon as it starts.
                                      AfterAFight();
                                      arg.bossType = FirstBoss;
                                    })});
static const RegisteredPopup<PopupBossScoreDungeonPlusResult> plus(
    "PopupBossScoreDungeonPlusResult", {.example = Examples::Of<PBBossScoreDungeonResult>([](auto& arg) {
                                          AfterAFight();
                                          // Not the first boss, so that DressForBoss has something
                                          // to do.
                                          arg.bossType = BossScores::Boss::Voriruve;
                                        })});
static const RegisteredPopup<PopupBossScoreResultRewards> rewards(
    "PopupBossScoreResultRewards", {.example = Examples::Of<PBBossScoreResultRewards>([](auto& arg) {
                                      AfterAFight();
                                      arg.bossType = FirstBoss;
                                    })});
static const RegisteredPopup<PopupBossScoreDungeonReward> ranked(
    "PopupBossScoreDungeonReward", {.example = Examples::Of<PBBossScoreDungeonReward>([](auto& arg) {
                                      // Needs no fight: this popup draws on its argument alone.
                                      // Rank 2 stands for a place that was won.
                                      arg.raidBossType = FirstBoss;
                                      arg.preWeekData = New<BossRaidWeekScoreData>();
                                      arg.preWeekData->rank = 2;
                                      arg.resourceList = Examples::Rewards();
                                    })});
