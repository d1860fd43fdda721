// The arena: a ladder of tiers that duels lead up and down. The lobby shows where the player stands; from its second
// page duels begin, one by one or as a series.
#include "core/game_connection.hpp"
#include "core/request_guard.hpp"
#include "model/popups/arena.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/arena/arena_parts.hpp"
#include "state/arena/series.hpp"
#include "state/chosen.hpp"
#include "state/items/items.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/seasons.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/party/party_view.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/count_picker.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

GameServerEvents& Events() { return Managers::Server().Events(); }
std::int64_t Tickets() { return ZKUserInfo::GetResourceValue(Extension::ToID(ItemTicketType::Arena)); }
int Buyable() { return int(DataManager::GetConstValue(ConstDefType::ArenaTicketBuyMaxCount)); }
// The price of one ticket in ItemCashType::Cash; both popups that begin duels with bought tickets
// reckon with it.
constexpr int TicketPrice = 50;

// The battle takes over when the server is ready for it.
Task<> BeginDuel(RequestGuard& asked) {
  auto answer = co_await asked.Send(StartArenaPlayReq());
  if (answer == Errors::S_OK) Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupConnectDedicated);
}

class ArenaRankerListScrollViewItem final : public BaseScrollViewItem<Ref<UserFullData>> {
 public:
  Link<RankBadge> rank{this, "rank"};
  Link<ResourceSmallProfileUI> profileIcon{this, "profileIcon"};
  Link<Label> nickname{this, "nickname"};
  Link<ZWTMPro> power{this, "power"};
  Link<PartyUnitProfileUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"}, slot4{this, "slot4"};

  void Init(const Ref<UserFullData>& player, int index) override {
    // The index counts from 0 and ranks from 1, so the first row shows rank 1.
    rank->SetRank(index + 1);
    profileIcon->Init(player->profileUnit, player->profileBorder);
    nickname->text = player->NickName.str();
    power->SetText(Extension::ValueToString(player->currentBattlePoint));
    for (auto* slot : {&slot1, &slot2, &slot3, &slot4}) (*slot)->Init(*player);
  }
};
class ArenaRankerListScrollView final : public BaseScrollView<ArenaRankerListScrollViewItem, Ref<UserFullData>> {};

// The first page: the player's standing, the season, the ladder and the best players. Init fills
// everything once; afterwards only the season and the party are drawn again, when their
// acknowledgements arrive. Score, coins and win rate keep the values they had at Init.
class ArenaMainUI final : public Component {
 public:
  Link<Button> rewardBtn{this, "rewardBtn"}, rewardInfoBtn{this, "rewardInfoBtn"}, battleReady{this, "battleReady"};
  Link<ArenaTierHeadUI> tier{this, "tier"};
  Link<ArenaTierInfoScrollView> tierScrollview{this, "tierScrollview"};
  Link<ArenaRankerListScrollView> rankerScrollview{this, "rankerScrollview"};
  Link<Node> rankersNoneObj{this, "rankersNoneObj"};
  Link<ResourceProfileUI> profileIcon{this, "profileIcon"};
  Link<Label> nickname{this, "nickname"};
  Link<ZWTMPro> power{this, "power"}, timerText{this, "timerText"}, nextScoreCount{this, "nextScoreCount"},
      coinGetCount{this, "coinGetCount"};
  Link<PartyUnitProfileUI> slot1{this, "slot1"}, slot2{this, "slot2"}, slot3{this, "slot3"}, slot4{this, "slot4"};
  Link<Image> seasonGague{this, "seasonGague"};
  Link<WinRateUI> winRate{this, "winRate"};

  // getReady turns to the second page. The page does not know its neighbour; PopupArena passes the
  // step in.
  void Init(std::function<void()> getReady) {
    rewardInfoBtn->clicked.Subscribe(this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArenaTierReward); });
    rewardBtn->clicked.Subscribe(this, [this] { Run(Claim()); });
    // The page does not turn while the claim of a reward is still waiting for its answer.
    battleReady->clicked.Subscribe(this, [this, getReady = std::move(getReady)] { if (!asked_.Waiting()) getReady(); });
    // Season data may arrive after the page is drawn, so the season part is redrawn on each
    // acknowledgement and Init need not wait for FollowSeason.
    Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) { UpdateSeasonText(); });
    Events().OnSetPartyAck.Subscribe(this, [this](auto&&...) { UpdateParty(); });
    Run(ZKUserInfo::FollowSeason(SeasonType::Arena, ZKUserInfo::EndOfSeason));
    tierScrollview->ShowLadder();
    Wars::ShowOr(rankerScrollview, rankersNoneObj, ZKUserInfo::my.arenaTopTire);
    // Active only while there is a season reward to claim; Claim tests the record again before it
    // sends.
    rewardBtn->interactable = bool(ZKUserInfo::my.arenaSeasonRewardData);
    nextScoreCount->SetText(ZKUserInfo::my.UpgradeTierScore);
    coinGetCount->SetText(ZKUserInfo::my.gameProgressInfo->arenaCoinDailyMax,
                          DataManager::GetConstValue(ConstDefType::ArenaCoinDailyMax));
    tier->InitMine();
    auto& play = ZKUserInfo::my.arenaPlayRankData;
    // Without a record of duels the win rate is hidden rather than shown as zero wins and losses.
    winRate->node().SetActive(bool(play));
    if (play) winRate->Init(play->arenaWin, play->arenaLose);
    UpdateSeasonText();
    UpdateParty();
  }

 private:
  // Called by Init, by each season acknowledgement and by the countdown itself when it runs out.
  // That last call finds the season over, hides the timer and gauge and stops the countdown. A
  // missing season takes the same path, and its endTime is never read.
  void UpdateSeasonText() {
    auto season = ZKUserInfo::GetSeasonData(SeasonType::Arena);
    bool runs = season && !Wars::IsOver(season->endTime);
    timerText->node().SetActive(runs);
    seasonGague->node().SetActive(runs);
    if (!runs) return seasonEnds_.Stop();
    // The full length is captured by value, so the countdown does not depend on the season record
    // staying alive. The gauge shows the share still left: 4 days of a 10-day season give 0.4. The
    // lower bound of one second keeps the divisor from being zero.
    auto whole = float((season->endTime - season->startTime).TotalSeconds());
    seasonEnds_.To(season->endTime, [this, whole](TimeSpan left) {
      timerText->SetPlain(ZKUserInfo::GetLeftTimeString(left));
      seasonGague->fillAmount = float(left.TotalSeconds()) / std::max(1.f, whole);
    }, [this] { UpdateSeasonText(); });
  }
  // Also runs after each party acknowledgement, so power and the four slots follow a change of the
  // arena party made while the lobby is open.
  void UpdateParty() {
    auto& account = *ZKUserInfo::my.accountInfo;
    nickname->text = account.NickName.str();
    profileIcon->Init(account.profileUnit);
    power->SetText(Extension::ValueToString(ZKUserInfo::GetPartyBattlePoint(PartyType::Arena)));
    for (auto* slot : {&slot1, &slot2, &slot3, &slot4}) (*slot)->MyUnitInit(PartyType::Arena);
  }
  // The answer takes the record away that its celebration shows.
  Task<> Claim() {
    // This copy of the reference keeps the record alive across the wait. With no record nothing is
    // sent, and after a failed request the button stays active for another try.
    auto reward = ZKUserInfo::my.arenaSeasonRewardData;
    if (!reward || co_await asked_.Send(WeekArenaRewardReq()) != Errors::S_OK) co_return;
    rewardBtn->interactable = false;
    // Set before the popup opens, since this is how the record is handed over.
    Chosen<Ref<ArenaSeasonRewardData>> = reward;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArenaGetSeasonReward);
  }
  Countdown seasonEnds_{this};
  RequestGuard asked_{rewardBtn};
};

// The second page, from which a single duel begins directly or a series is set up in
// PopupArenaRepeat. The ticket count is written once in Init.
class ArenaBattleReadyUI final : public Component {
 public:
  Link<Button> backBtn{this, "backBtn"}, repeatBtn{this, "repeatBtn"}, startBtn{this, "startBtn"};
  Link<PartyInfoViewUI> infoUI{this, "infoUI"};
  Link<ArenaTierHeadUI> tier{this, "tier"};
  Link<ArenaTierInfoScrollView> tierScrollview{this, "tierScrollview"};
  Link<ZWTMPro> nextScore{this, "nextScore"}, ticketCount{this, "ticketCount"};

  void Init(std::function<void()> goBack) {
    backBtn->clicked.Subscribe(this, std::move(goBack));
    startBtn->clicked.Subscribe(this, [this] { Begin(); });
    repeatBtn->clicked.Subscribe(this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArenaRepeat); });
    Events().OnSetPartyAck.Subscribe(this, [this](auto&&...) { infoUI->Init(PartyType::Arena, false); });
    infoUI->Init(PartyType::Arena);
    tierScrollview->ShowLadder();
    tier->InitMine();
    nextScore->SetText(ZKUserInfo::my.UpgradeTierScore);
    ticketCount->SetText(Tickets());
  }

 private:
  void Begin() {
    // With two or more tickets the duel starts at once. With one or none, PopupArenaCostStart
    // comes first, so the player agrees before the last ticket or any cash is at stake.
    constexpr int EnoughToAskNothing = 2;
    if (Tickets() < EnoughToAskNothing) {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupArenaCostStart);
      return;
    }
    Chosen<LocalTempArena>.reset();  // else an old series would go on
    Run(BeginDuel(asked_));
  }
  RequestGuard asked_{startBtn};
};

// Holds both pages and has one of them active at a time. The pages call back into Show to turn, so
// switching happens in one place.
class PopupArena final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ArenaMainUI> arenaMainObj{this, "arenaMainObj"};
  Link<ArenaBattleReadyUI> battleReadyObj{this, "battleReadyObj"};

  void PressBackButton() override {
    // When the arena is a scene of its own, going back means leaving that scene; opened over
    // another scene, the popup just closes.
    if (Managers::Scene().CurrentSceneType() == Define::Scene::Arena) Managers::Scene().ReturnAfkScene();
    else Close();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    Run(Open());
  }
  Task<> Open() {
    // The party must be there before the pages are set up, because both read the arena party in
    // Init. If it cannot be ensured, neither page is initialised and no button on them is
    // connected.
    if (!co_await ZKUserInfo::EnsureParty(PartyType::Arena)) co_return;
    arenaMainObj->Init([this] { Show(true); });
    battleReadyObj->Init([this] { Show(false); });
    Show(false);
  }
  // The page is made active before its tier head appears, so that Appear runs on a visible node.
  // The first call from Open also hides the second page.
  void Show(bool ready) {
    arenaMainObj->node().SetActive(!ready);
    battleReadyObj->node().SetActive(ready);
    (ready ? battleReadyObj->tier : arenaMainObj->tier)->Appear();
  }
};

// Beginnings ----------------------------------------------------------------------------------------

class PopupArenaCostStart final : public PopupBase {
 public:
  Link<ZWTMPro> buyAbleTicket{this, "buyAbleTicket"}, cashCost{this, "cashCost"};
  Link<ResourceIconUI> cash{this, "cash"};
  Link<Button> startBtn{this, "startBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    // Clears any earlier series, so that the duel begun here stands alone.
    Chosen<LocalTempArena>.reset();
    // One duel takes one ticket, so the offer is 1 out of the number that may be bought.
    buyAbleTicket->SetText(1, Buyable());
    cash->Init(Extension::ToID(ItemCashType::Cash));
    cashCost->SetText(TicketPrice);
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // Agreeing sends the start request directly; no separate purchase is sent from here.
    startBtn->clicked.Subscribe(this, [this] { Run(BeginDuel(asked_)); });
  }
  RequestGuard asked_{startBtn};
};

// Sets up a series of duels: how many, and what ends it early. The settings go into
// Chosen<LocalTempArena>, which is written only when the player starts.
class PopupArenaRepeat final : public PopupBase {
 public:
  CountPicker count{this, "repeatSlider", "plusBtn", "minusBtn"};
  Link<ZWTMPro> repeatCountText{this, "repeatCountText"}, haveticketText{this, "haveticketText"},
      buyAbleTicket{this, "buyAbleTicket"}, buyTicketCost{this, "buyTicketCost"};
  // What ends the series of duels
  Link<Toggle> gradeUp{this, "gradeUp"}, gradeDown{this, "gradeDown"}, maxOverMedal{this, "maxOverMedal"},
      lose{this, "lose"};
  Link<Button> startBtn{this, "startBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    // Dropped on opening, so closing the popup without starting leaves no old series behind.
    Chosen<LocalTempArena>.reset();
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    startBtn->clicked.Subscribe(this, [this] { Begin(); });
    // The range runs from 0 to the tickets in hand plus those that may be bought. The callback
    // refreshes all the texts together, so they agree with the count picked.
    count.Offer(0, [] { return Tickets() + Buyable(); }, [this](int duels) {
      // Only duels beyond the tickets in hand are paid for. With 3 tickets, 5 duels mean 2 bought
      // for 100, while 2 duels mean none, as the lower bound stops the difference of -1. Tickets
      // is 64-bit, hence the explicit type.
      auto bought = std::max<std::int64_t>(0, duels - Tickets());
      haveticketText->SetText(Tickets());
      repeatCountText->SetText(duels);
      buyAbleTicket->SetText(bought, Buyable());
      buyTicketCost->SetText(bought * TicketPrice);
      // A count of 0 can be picked, and is bound to be when there are no tickets and none can be
      // bought, so the start is blocked then.
      startBtn->interactable = duels > 0;
    });
  }
  // Stores the series before the request goes out, so it is in place when the battle opens. Rank
  // and points at the start are kept with it, as the duels will change the current ones. A failed
  // request leaves the series stored; the single-duel paths clear it before they begin.
  void Begin() {
    // A player without a record of duels starts from rank 0 and 0 points.
    auto& play = ZKUserInfo::my.arenaPlayRankData;
    Chosen<LocalTempArena> = {.arenaGradeUpEndCondition = gradeUp->isOn,
                              .arenaGradeDownEndCondition = gradeDown->isOn,
                              .arenaMaxOverMedalEndCondition = maxOverMedal->isOn,
                              .arenaLoseCondition = lose->isOn,
                              .arenaRepeatCount = count.Count(),
                              .arenaStartRank = play ? play->arenaRank : 0,
                              .arenaStartPoint = play ? play->arenaScore : 0};
    Run(BeginDuel(asked_));
  }
  RequestGuard asked_{startBtn};
};

// Writes sample values straight into the shared user state, because the lobby reads from there and
// not from its argument; the returned argument is therefore empty. An existing account is kept,
// but the duel record is replaced. gameProgressInfo must already exist, as it is used without a
// test.
Ref<PopupArg> ExampleArena() {
  if (!ZKUserInfo::my.accountInfo) ZKUserInfo::my.accountInfo = New<AccountInfo>();
  auto play = ZKUserInfo::my.arenaPlayRankData = New<ArenaPlayRankData>();
  play->arenaScore = 1430, play->arenaRank = 312, play->arenaWin = 17, play->arenaLose = 8;
  ZKUserInfo::my.gameProgressInfo->topArenaTier = 3;
  ZKUserInfo::my.UpgradeTierScore = 1600;
  return New<PopupArg>();
}

}  // namespace
static const Registered<ArenaRankerListScrollViewItem> ranker("ArenaRankerListScrollViewItem");
static const Registered<ArenaRankerListScrollView> rankers("ArenaRankerListScrollView");
static const Registered<ArenaMainUI> mainPage("ArenaMainUI");
static const Registered<ArenaBattleReadyUI> battle("ArenaBattleReadyUI");
static const RegisteredPopup<PopupArena> arena("PopupArena", {.example = ExampleArena});
static const RegisteredPopup<PopupArenaCostStart> single("PopupArenaCostStart");
static const RegisteredPopup<PopupArenaRepeat> series("PopupArenaRepeat");
