// After a duel in the arena. A series goes on by itself, until what the player has asked for ends it.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/popups/arena.hpp"
#include "screens/arena/arena_parts.hpp"
#include "screens/arena/duel_result.hpp"
#include "state/arena/series.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// Start draws the result and the state of the series, then Tell plays the reveal. While the series
// goes on, Update counts down to Next, which asks the server for the following duel. The series
// itself is kept in Duel(), not in this popup, so its counts carry over from one result to the
// next.
class PopupArenaResult final : public DuelResult {
 public:
  Link<ArenaTierHeadUI> tier{this, "tier"};
  Link<ZWTMPro> scorePlusText{this, "scorePlusText"}, nextScoreText{this, "nextScoreText"},
      coinGetCount{this, "coinGetCount"};
  Link<UIOpenAni> repeatObj{this, "repeatObj"};
  Link<ZWTMPro> repeatCount{this, "repeatCount"}, winloseCount{this, "winloseCount"},
      scoreChangeCount{this, "scoreChangeCount"}, useTicketCount{this, "useTicketCount"},
      useJemCount{this, "useJemCount"}, remainCountText{this, "remainCountText"};
  Link<Node> repeatOffObj{this, "repeatOffObj"};
  Link<Button> repeatStopBtn{this, "repeatStopBtn"}, quickStartBtn{this, "quickStartBtn"};
  Setting<float> count{this, "count", 7};                    // seconds until the next duel

  void InitPopupbox(Ref<PopupArg> given) override { arg_ = ArgOf<PBArenaResult>(given); }
  void PressBackButton() override {
    Close();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArena);
  }

 private:
  // The tier is checked first, because ShowTier and ShowSeries read arenaPlayRankData without a
  // check of their own.
  void Start() override {
    auto mine = Arena::MyTier();
    if (!mine) return Managers::Scene().ReturnAfkScene();    // nobody stays in an ended fight
    // Closing and stopping the series do the same: both lead back to the arena popup.
    for (auto* button : {&closeBtn, &repeatStopBtn}) (*button)->clicked.Subscribe(this, [this] { PressBackButton(); });
    quickStartBtn->clicked.Subscribe(this, [this] { Next(); });
    DuelResult::Show(PartyType::Arena);
    ShowTier(*mine);
    ShowSeries();
    Run(Tell());
  }
  // The lock is lifted only after Reveal has finished, and the panel of the series opens after
  // that, if a number of repeats was asked for.
  Task<> Tell() {
    co_await Reveal();
    lockObj->SetActive(false);
    if (Duel().arenaRepeatCount > 0) repeatObj->StartPlay();
  }

  void ShowTier(const ArenaTierInfoScript& mine) {
    auto& play = *ZKUserInfo::my.arenaPlayRankData;
    tier->Init(mine, mine.tierNumber, play.arenaScore, play.arenaRank);
    Change(*scorePlusText, arg_->changeScore);
    scorePlusText->SetColor(arg_->changeScore >= 1 ? Color::Hex(0x5aa9e6ff) : Color::Hex(0xe4674fff));
    nextScoreText->SetText(ZKUserInfo::my.UpgradeTierScore);
    coinGetCount->SetText(ZKUserInfo::my.gameProgressInfo->arenaCoinDailyMax,
                          DataManager::GetConstValue(ConstDefType::ArenaCoinDailyMax));
  }
  // A gain and anything else use different texts: 15 takes Risen, while 0 and -12 take Plain.
  static void Change(ZWTMPro& text, int score) {
    constexpr int Plain = 1, Risen = 13954;
    text.SetStringID(score >= 1 ? Risen : Plain);
    text.SetText(score);
  }

  void ShowSeries() {
    auto& series = Duel();
    // Three cases follow from this. REPEAT_ING shows the countdown with its start and stop buttons
    // and hides the close button; REPEAT_NONE hides the whole panel; any other condition keeps the
    // panel, but with repeatOffObj and the close button.
    auto stop = ArenaSeries::Stop(series, isWin);
    goesOn_ = stop == ArenaSeries::Condition::REPEAT_ING;
    bool single = stop == ArenaSeries::Condition::REPEAT_NONE;
    repeatObj->node().SetActive(!single);
    closeBtn->node().SetActive(!goesOn_);
    repeatOffObj->SetActive(!single && !goesOn_);
    for (Node* part : {&quickStartBtn->node(), &remainCountText->node(), &repeatStopBtn->node()})
      part->SetActive(goesOn_);
    repeatCount->SetText(series.arenaCurrentRepeatCount, series.arenaRepeatCount);
    winloseCount->SetText(series.arenaWin, series.arenaLose);
    // The change over the whole series, not over this duel: from 1400 at the start to 1430 now
    // gives 30.
    Change(*scoreChangeCount, ZKUserInfo::my.arenaPlayRankData->arenaScore - series.arenaStartPoint);
    useTicketCount->SetText(series.arenaUseTicket);
    useJemCount->SetText(series.arenaUseCash);
  }
  void Update() override {
    if (!goesOn_ || isReady_) return;
    // Held at 0, so that a long frame can't show a negative count.
    count = std::max(0.f, count - Clock::Delta());
    // Rounded up, so 6.2 seconds left shows 7, and 0 appears only when the time has run out.
    remainCountText->SetText(int(std::ceil(count)));
    if (count <= 0) Next();
  }
  void Next() {                                              // once; it leads into the fight also when this has closed
    // The button and the countdown both come here. Whichever is first sets the flag, which also
    // stops Update, so one popup sends one request.
    if (std::exchange(isReady_, true)) return;
    ::Start([]() -> Task<> {
      // The lambda captures nothing, so it can go on after the popup is gone. Keep members of the
      // popup out of it.
      if (co_await Managers::Server().Send(StartArenaPlayReq()) == Errors::S_OK)
        Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConnectDedicated);
      else Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
    }());
  }

  Ref<PBArenaResult> arg_ = New<PBArenaResult>();
  // Update does nothing until ShowSeries has set goesOn_.
  bool goesOn_ = false, isReady_ = false;
};

Ref<PopupArg> ExampleResult() {
  auto play = ZKUserInfo::my.arenaPlayRankData = New<ArenaPlayRankData>();
  play->arenaScore = 1430, play->arenaRank = 312;
  ZKUserInfo::my.UpgradeTierScore = 1600;
  auto& duel = EnsureChosen<LocalTempArena>();
  // Starting from 1400, the example shows 30 for the series beside 15 for the last duel.
  duel.arenaRepeatCount = 5, duel.arenaCurrentRepeatCount = 2, duel.arenaWin = 2, duel.arenaStartPoint = 1400;
  duel.listBattleLog = {
      {ZKUserInfo::GetAccountID(), "Wanderer", true, {{2, 0.6f, 0.5f, 0.3f, 0}, {101, 0.2f, 0.5f, 0.7f, 0}}},
      {77, "Arla", false, {{2, 0, 0.6f, 0.4f, 0}, {107, 0, 0.4f, 0.6f, 0}}}};
  auto arg = New<PBArenaResult>();
  arg->changeScore = 15;
  return arg;
}

}  // namespace
static const RegisteredPopup<PopupArenaResult> result("PopupArenaResult", {.example = ExampleResult});
