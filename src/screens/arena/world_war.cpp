// The world ranker war: the lobby of one tier. Ranks earn points by the hour, and the points decide the season. Who
// doesn't fight there looks on.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/option.hpp"
#include "core/screen_covers.hpp"
#include "model/popups/arena.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/numbers.hpp"
#include "screens/arena/duel_lobby.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/rankings.hpp"
#include "state/guild/guild.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/seasons.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/widgets/resource_bars.hpp"
#include "ui/widgets/tab_choice.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Page = PopupTotalRankerwar_InnerUI;
using State = WorldRankerArenaSeasonState;

constexpr int NobodyFights = 29126, FindOpponents = 16690, NotInThisLeague = 29125, SeasonLabel = 29633,
              NextSeasonLabel = 29632, GoingOn = 29686, BetsClosed = 29655, RankingByPoints = 39167,
              RankingByDuels = 39168, PointsDecide = 39191, RankDecides = 39192, HighLeague = 39241, LowLeague = 39242;

namespace {

// Read anew at each call, so requests and texts follow the tier selected in the shared state at
// that moment, not the one the lobby was opened with.
WorldRankArenaTier Tier() { return War().selectRankTier; }
GameServerEvents& Events() { return Managers::Server().Events(); }
bool TakesPart() { return War().CheckTotalRankerwarUser(); }

// The main page. Buttons mostly send requests or open popups; the answers change the shared War()
// state and raise events, and the Show methods then redraw from that state. Nothing of the ranking
// is kept here except which of the two orders is chosen.
class TotalRankerWarMainUI final : public Component {
 public:
  Link<ZWTMPro> seasonTitleText{this, "seasonTitleText"}, remainSeasonText{this, "remainSeasonText"},
      remainCheerText{this, "remainCheerText"};
  Link<Toggle> pointToggle{this, "pointToggle"}, powerToggle{this, "powerToggle"};
  Link<ZWTMPro> tabTitleText{this, "tabTitleText"}, tabNoticeText{this, "tabNoticeText"};
  Link<Node> rankingNoneObj{this, "rankingNoneObj"};
  Link<BossRankList> scrollUserRanking{this, "scrollUserRanking"};
  Link<Node> prevTopNoneObj{this, "prevTopNoneObj"};
  Link<BossRankRow> prevTop{this, "prevTop"};
  Link<Toggle> enterPushToggle{this, "enterPushToggle"};     // the winner may be announced when he comes
  Link<Node> myInfoObj{this, "myInfoObj"};
  // pointText is the total earned so far, while getPointText is what the present duel rank brings.
  Link<ZWTMPro> pointRankText{this, "pointRankText"}, pointText{this, "pointText"},
      battleRankText{this, "battleRankText"}, getPointText{this, "getPointText"};
  Link<ZWTMPro> pointTimerText{this, "pointTimerText"};      // until ranks earn points
  Link<Button> refreshBtn{this, "refreshBtn"}, banInfoBtn{this, "banInfoBtn"}, cheerBtn{this, "cheerBtn"},
      rewardBtn{this, "rewardBtn"}, matchingBtn{this, "matchingBtn"};
  Link<ZWTMPro> matchingText{this, "matchingText"};

  void Init() {
    refreshBtn->clicked.SubscribeFirst(3, this, [this] { refreshed_.Send(RefreshWorldRankerArenaDataReq(Tier())); });
    banInfoBtn->clicked.SubscribeFirst(0.3, this, [this] { Run(ShowBans()); });
    cheerBtn->clicked.SubscribeFirst(0.3, this, [this] { Run(ShowBets()); });
    rewardBtn->clicked.SubscribeFirst(
        0.3, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTotalRankerwarSeasonRewardInfo); });
    matchingBtn->clicked.SubscribeFirst(0.3, this, [this] { OnMatching(); });
    Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) { ShowSeason(); });
    // Both answers lead to the same redraw. ShowMine gets no news here, so it shows the player's
    // own record alone; only the ranking check below hands it a change to merge.
    for (auto* came : {&Events().OnRefreshWorldRankerArenaDataAck, &Events().OnGetWorldRankerArenaPlayerDataAck})
      came->Subscribe(this, [this] {
        ShowRanking();
        ShowMine({});
      });
    Events().OnCheckWorldRankerArenaRankingAck.Subscribe(this, [this] { ShowMine(War().myRankChange); });
    // Runs every 60 seconds but does nothing while this page is hidden, for instance behind the
    // battle page.
    Every(60, this, [this] { if (node().Active()) War().CheckSendPacketTotalwarrankChange(); });
    FollowChoice<bool>(
        this, {{pointToggle, true}, {powerToggle, false}}, true, [this](bool byPoints) { Rank(byPoints); });
    ShowSeason();
    ShowMine({});
    ShowLastWinner();
  }

 private:
  // The button and the titles depend only on the season's state and on taking part, so they are
  // set before the season's data is required. Without that data the remaining times stay as they
  // were.
  void ShowSeason() {
    matchingBtn->interactable = Wars::IsWorldFought() && TakesPart();
    matchingText->SetStringID(!Wars::IsWorldFought() ? NobodyFights : TakesPart() ? FindOpponents : NotInThisLeague);
    seasonTitleText->SetStringID(Wars::IsWorldFought() ? SeasonLabel : NextSeasonLabel);
    auto season = Wars::WorldSeason();
    if (!season) return;
    // The earlier countdown is stopped first, as it would otherwise go on writing into a label
    // that may now get a fixed text.
    seasonEnds_.Stop();
    // During the war there is no countdown, only a fixed text. Between wars the time left until
    // endTime is shown under the label of the next season, and 29686, the same text as GoingOn,
    // replaces it at zero.
    if (Wars::IsWorldFought()) remainSeasonText->SetStringID(GoingOn);
    else Count(seasonEnds_, season->endTime, *remainSeasonText, 29686);
    betsEnd_.Stop();
    // Bets are open only in PlayAndLike, and stateTime ends that state. In Play the duels go on
    // but the bets are closed.
    if (Wars::WorldState() == State::PlayAndLike) Count(betsEnd_, season->stateTime, *remainCheerText, 29655);
    else remainCheerText->SetStringID(BetsClosed);
    ShowPointTime(*season);
  }
  // Both callbacks hold the label by reference, so it must live as long as the countdown. Here
  // both belong to the same component.
  static void Count(Countdown& countdown, DateTime end, ZWTMPro& text, int over) {
    countdown.To(
        end, [&text](TimeSpan left) { text.SetPlain(ZKUserInfo::GetLeftTimeString(left)); },
        [&text, over] { text.SetStringID(over); });
  }
  // Points start some minutes after the season does: with a start at 12:00 and a delay of 60, the
  // timer runs until 13:00. It is shown only in PlayAndLike; in any other state, or once the delay
  // has passed, the points per rank take its place.
  void ShowPointTime(const SeasonData& season) {
    auto begins = season.startTime +
                  TimeSpan::Minutes(double(DataManager::GetConstValue(ConstDefType::WorldRankerArenaPointDelayTime)));
    bool waits = Wars::WorldState() == State::PlayAndLike && !Wars::IsOver(begins);
    // The inner parameter hides the outer waits on purpose of use: the same lambda draws the
    // present state now and is copied into the countdown's end, where it is called with false.
    auto show = [this](bool waits) {
      pointTimerText->node().SetActive(waits);
      getPointText->node().SetActive(!waits);
    };
    show(waits);
    if (!waits) return pointsBegin_.Stop();
    pointsBegin_.To(begins, [this](TimeSpan left) {
      constexpr int Hours = 39874, Minutes = 39873;
      // Whole hours include days, so 1 day, 2 hours and 5 minutes give 26 and 5. Below one hour
      // the other string is chosen and gets minutes and seconds, such as 59 and 30.
      int hours = int(left.TotalHours());
      pointTimerText->SetStringID(hours > 0 ? Hours : Minutes);
      if (hours > 0) pointTimerText->SetText(hours, left.Minutes());
      else pointTimerText->SetText(left.Minutes(), left.Seconds());
    }, [show] { show(false); });
  }

  // What was heard since may be ahead of the player's own record.
  void ShowMine(const Ref<WorldRankerArenaRankingChange>& news) {
    auto& mine = War().totalRankerWarPlayData;
    myInfoObj->SetActive(bool(mine));
    if (!mine) return;
    pointRankText->SetText(std::max(mine->pointRanking, news ? news->ranking : 0));
    // Without news the 0 lets the record win. With 1200 points in the record and 1260 in the news,
    // 1260 is shown, and an older message can't lower the total.
    pointText->SetText(Extension::ValueToString(std::max(mine->Point, news ? news->point : 0)));
    battleRankText->SetText(std::max(mine->warRank, news ? news->warRank : 0));
    getPointText->SetText(DataManager::GetWorldrankarenapoint(mine->warRank, Tier()));
  }
  void ShowLastWinner() {
    auto& winner = War().preSeasonNumberOne;
    // A winner without player data counts as unknown, since both the row and the comparison of
    // accounts below read playData.
    bool known = winner && winner->playData;
    prevTopNoneObj->SetActive(!known);
    prevTop->node().SetActive(known);
    bool mine = known && winner->playData->accountID == ZKUserInfo::GetAccountID();
    enterPushToggle->node().SetActive(mine);
    if (known)
      prevTop->Init(Wars::RankOf(1, winner->arenaPoint, *winner->playData, winner->userType, PartyType::UNKNOWN));
    if (!mine) return;
    // The stored value is compared with On, which is 0, so it can't be used as a bool directly.
    // The toggle is set before its changes are followed, so this assignment doesn't start a save.
    enterPushToggle->isOn = Managers::Option().GetGamePlayOption(GamePlayOption::Push, EntryNotice) == On;
    enterPushToggle->isOn.Changed().Subscribe(this, [this](bool on) { Run(AnnounceMe(on)); });
  }
  // The option changes locally first, and nothing is sent if that left no modification. The mark
  // is cleared only after the server accepts, so after a failure the options still count as
  // modified and go out with the next change.
  Task<> AnnounceMe(bool on) {
    Managers::Option().SetModifyOption(GamePlayOption::Push, EntryNotice, on ? On : Off);
    if (!Managers::Option().IsModify()) co_return;
    if (co_await saved_.Send(SaveOptionDataReq(Managers::Option().All())) == Errors::S_OK)
      Managers::Option().ClearModify();
  }

  void Rank(bool byPoints) {
    // Must be stored before ShowRanking, which reads it to choose the list, the rank and the
    // points.
    byPoints_ = byPoints;
    tabTitleText->SetStringID(byPoints ? RankingByPoints : RankingByDuels);
    tabNoticeText->SetStringID(byPoints ? PointsDecide : RankDecides);
    ShowRanking();
  }
  void ShowRanking() {
    std::vector<BossRank> ranks;
    // Each order has its own list in the shared state. Entries without player data are skipped, so
    // an all-empty list also ends in the text for no ranking.
    for (auto& one : byPoints_ ? War().totalPointrankingData : War().totalRankerWarRankerDatas) {
      if (!one || !one->playData) continue;
      int place = byPoints_ ? one->pointRanking : one->warRank;
      // The points that one has so far, or those that his rank brings each hour.
      auto points = byPoints_ ? one->arenaPoint : DataManager::GetWorldrankarenapoint(one->warRank, Tier());
      auto& rank =
          ranks.emplace_back(Wars::RankOf(place, points, *one->playData, one->userType, PartyType::WordRankerArena));
      // Artificial players are shown without a channel.
      if (rank.artificial) rank.channel = {};
      rank.podium = true;
      // Crowns go with the order by points, which decides the season; battle power is filled in
      // only for the order by duels.
      rank.crowned = byPoints_;
      if (!byPoints_) rank.power = one->playData->pvpWorldBattlePoint;
    }
    rankingNoneObj->SetActive(ranks.empty());
    scrollUserRanking->node().SetActive(!ranks.empty());
    scrollUserRanking->Show(ranks);
  }

  // The opponents stay for a while, whoever looks at them again.
  void OnMatching() {
    // Within this time the stored opponents are used again by firing the answer's own event, so
    // the popup changes page and the list is drawn just as after a real answer. With a limit of 30
    // seconds, a press after 10 reuses them and one after 40 asks anew.
    auto fresh = TimeSpan::Seconds(double(DataManager::GetConstValue(ConstDefType::RankerWarRefreshMax)));
    if (War().totalRankerWarmatchUsers.Present() && Clock::Utc() - lastMatchingTime_ < fresh)
      return Events().OnGetWorldRankerArenaMatchingDataAckk.Fire();
    // Counts from the request, not from its answer. If the answer never came and no opponents are
    // stored, the check for their presence still lets the next press ask again.
    lastMatchingTime_ = Clock::Utc();
    matched_.Send(GetWorldRankerArenaMatchingDataReq(Tier()));
  }
  Task<> ShowBans() {
    constexpr int Nobody = 40957;
    InputBlock still;
    if (co_await bans_.Send(GetWorldRankerArenaBanInfoReq(Tier())) != Errors::S_OK) co_return;
    // A successful answer may still hold no bans for this tier; then a short message takes the
    // place of an empty popup.
    if (!War().TryGetBanInfo(Tier())) co_return ShowPush(Nobody);
    auto bans = New<PBTotalRankerWarBanInfo>();
    bans->worldRankArenaTier = Tier();
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTotalRankerwarBanInfo, bans);
  }
  Task<> ShowBets() {                                        // they close with the season's state
    InputBlock still;
    // The requests go one after the other: if the season's data fails, the second is never sent,
    // and the popup opens only when both succeed.
    if (co_await bets_.Send(GetSeasonDataReq()) != Errors::S_OK ||
        co_await bets_.Send(GetLikeWorldRankerArenaPlayerReq(Tier())) != Errors::S_OK)
      co_return;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTotalRankerwarBettingInfo);
  }

  static constexpr int EntryNotice = 5, On = 0, Off = 1;     // among the options of notices
  bool byPoints_ = true;
  // When opponents were last asked for, by the UTC clock that OnMatching compares it with.
  DateTime lastMatchingTime_;
  Countdown seasonEnds_{this}, betsEnd_{this}, pointsBegin_{this};
  RequestGuard refreshed_{refreshBtn}, matched_{matchingBtn}, bans_{banInfoBtn}, bets_{cheerBtn},
      saved_{enterPushToggle};
};

// The battle page. DuelLobby holds the common course of a duel lobby, and the overrides here
// supply the world war's data and requests. They convert the shared state afresh at each call, so
// the lists reflect the latest answer.
class TotalRankerWarBattleReadyUI final : public DuelLobby {
 public:
  TotalRankerWarBattleReadyUI()
      : DuelLobby({PartyType::WordRankerArena, PartyType::WorldRankerArenaDefence,
                   ConstDefType::TotalArenaDefenecePartyReSetTime, &GameProgressInfo::PvPWorldRankerBattlePoint,
                   ItemTicketType::WorldRankerArena}) {}
  Link<UserResourceStateBar> ticketBar{this, "ticketBar"};   // and when the next one comes
  Link<ZWTMPro> myServerText{this, "myServerText"};
  Link<Label> myGuildText{this, "myGuildText"};

  // Called once by the popup's Open, after the main page is set up. The events are subscribed
  // before the base's Init, so an answer to anything it asks for finds its listener.
  void Begin() {
    Events().OnGetWorldRankerArenaMatchingDataAckk.Subscribe(this, [this] { ShowOpponents(); });
    Events().OnRefrashWorldRankerArenaMatchingDataAck.Subscribe(this, [this] { OthersCame(); });
    // If the chosen opponent no longer matches the account at that place, the list is drawn again
    // instead of a duel starting.
    Events().OnWorldRankerArenaChallengeDataAck_NotMatchAccountID.Subscribe(this, [this](Errors) { ShowOpponents(); });
    Events().OnGetWorldRankerArenaLogAck.Subscribe(this, [this] { ShowPastDuels(); });
    Init();
    Wars::ShowChannel(*myServerText, ZKUserInfo::my.accountInfo->Channel);
    // The guild may be missing; then UID 0 and an empty name are passed, and ShowGuild hides the
    // label.
    auto& guild = ZKUserInfo::my.guildData->guildInfo;
    Wars::ShowGuild(*myGuildText, guild ? guild->guildUID : 0, guild ? guild->guildName.str() : "");
  }

 private:
  // Onlookers have rank 0. TakesPart is asked first, so the player's record is read only for those
  // who fight.
  int MyRank() const override { return TakesPart() ? ::War().totalRankerWarPlayData->warRank : 0; }
  std::vector<DuelOpponent> Opponents() const override {
    auto shield = TimeSpan::Seconds(double(DataManager::GetConstValue(ConstDefType::WorldRankerArenaProtectionTime)));
    std::vector<DuelOpponent> opponents;
    for (auto& one : ::War().totalRankerWarmatchUsers)
      if (one) opponents.push_back({one->matchIndex, one->matchRank, one->playData, one->rankChangeTime + shield});
    return opponents;
  }
  std::vector<PastDuel> PastDuels() const override {
    std::vector<PastDuel> duels;
    for (auto& log : ::War().totalRankWarLog)
      duels.push_back({{log->attackRank, log->attackAccountID, log->attackNickName},
                       {log->deffenceRank, log->deffenceAccountID, log->deffenceNickName},
                       log->attackerWin,
                       log->matchTime,
                       log->deffenceUserType,
                       PartyType::WordRankerArena});
    return duels;
  }
  Ref<ArenaDefenceData> Defence() const override { return ::War().totalRankerwarDefenceData; }
  bool IsFought() const override { return Wars::IsWorldFought(); }
  void ShowTickets() override { ticketBar->Init(Extension::ToID(ItemTicketType::WorldRankerArena)); }
  // The answer's result isn't examined here; the new opponents arrive through the event that calls
  // OthersCame.
  Task<> AskForOthers() override { co_await asked_.Send(RefrashWorldRankerArenaMatchingDataReq(Tier())); }
  void AskForPastDuels() override {
    SendUntilAnswered(GetWorldRankerArenaLogReq(Tier(), ZKUserInfo::GetAccountID()));
  }
  // The last duel's rank change is cleared before the request, so it can't be taken for the result
  // of this one. The account ID travels with the index, and the server can tell when the two no
  // longer belong together.
  Task<bool> Challenge(const DuelOpponent& opponent) override {
    ::War().InitTotalRankChangeInfo();
    co_return co_await challenged_.Send(
        WorldRankerArenaChallengeDataReq(Tier(), opponent.index, opponent.player->AccountID, 0)) == Errors::S_OK;
  }
};

// The lobby's frame, with at most one of its two pages visible. Start sets the look of the tier
// and hides both; Open then checks the parties, connects the pages and chooses the first. From
// there the matching event leads to the battle page and the back button returns.
class PopupTotalRankerwar final : public PopupOf<PBTotalRankerwar> {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, winnerListBtn{this, "winnerListBtn"};
  Link<ZWTMPro> closeText{this, "closeText"};
  Link<Node> tier1Back{this, "tier1Back"}, tier2Back{this, "tier2Back"};
  Link<TotalRankerWarMainUI> mainUI{this, "mainUI"};
  Link<TotalRankerWarBattleReadyUI> battleUI{this, "battleUI"};

  // Back leads from the battle page to the main page, but not while the defence is being changed.
  // From the main page it leaves the war's own scene if that is the current one, and otherwise
  // only closes the popup.
  void PressBackButton() override {
    if (page_ == Page::Battle) {
      if (!battleUI->ChangesDefence()) SelectUI(Page::Main);
    } else if (Managers::Scene().CurrentSceneType() == Define::Scene::WorldRankerWar)
      Managers::Scene().ReturnAfkScene();
    else Close();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    winnerListBtn->clicked.SubscribeFirst(
        1, this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupTotalRankerwarWinnerList); });
    closeText->SetStringID(Tier() == WorldRankArenaTier::Tier1 ? HighLeague : LowLeague);
    tier1Back->SetActive(Tier() == WorldRankArenaTier::Tier1);
    tier2Back->SetActive(Tier() == WorldRankArenaTier::Tier2);
    // Both pages stay hidden while Open waits for the parties, since neither has been set up yet.
    SelectUI(Page::None);
    Run(Open());
  }
  void SelectUI(Page page) {
    page_ = page;
    mainUI->node().SetActive(page == Page::Main);
    battleUI->node().SetActive(page == Page::Battle);
    // The page is active before its tab is chosen, and each entry begins at the first tab.
    if (page == Page::Battle) battleUI->ChooseTab(0);
  }

  Task<> Open() {
    // Onlookers need no parties. A fighter who can't get them stops here, before any event is
    // followed or page shown.
    if (TakesPart() && !co_await HasParties()) co_return;
    Events().OnGetWorldRankerArenaMatchingDataAckk.Subscribe(this, [this] { SelectUI(Page::Battle); });
    mainUI->Init();
    battleUI->Begin();
    SelectUI(arg->initUI == Page::None ? Page::Main : arg->initUI);
    // An answer may have been lost, and signing in tells nothing of the war.
    auto ask = [] { Managers::Server().Send(GetWorldRankerArenaDataReq(Tier())); };
    GameServerEvents::OnSignUserAck.Subscribe(this, ask);
    Events().OnGetSeasonDataAck.Subscribe(this, [this, ask](Errors) {  // its end brings the rewards
      if (seen_.IsOver() && Wars::WorldState() == State::ViewResult) ask();
    });
    // The count is noted before the season is followed and before CheckSeason listens, so the
    // first answer is compared with the season the lobby opened in.
    season_ = ZKUserInfo::SeasonCount(SeasonType::WorldRankerArena);
    Run(ZKUserInfo::FollowSeason(SeasonType::WorldRankerArena, ZKUserInfo::EndOfState));
    Events().OnGetSeasonDataAck.Subscribe(this, [this](Errors) { Run(CheckSeason()); });
  }
  // Makes sure of the attacking party first, because a player without a defence gets that same
  // party sent as his defence. Only a failure of this second step shows the error here.
  Task<bool> HasParties() {
    if (!co_await ZKUserInfo::EnsureParty(PartyType::WordRankerArena)) co_return false;
    if (War().totalRankerwarDefenceData) co_return true;
    bool ready = co_await SendUntilAnswered(
                     SetArenaDefencePartyReq(ZKUserInfo::GetPartyInfo(PartyType::WordRankerArena))) == Errors::S_OK;
    if (!ready) Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
    co_return ready;
  }
  Task<> CheckSeason() {
    constexpr int Closes = 29752, Unknown = -1;
    // The new count is stored at once, so one change of season is noticed once. From 7 to 8 the
    // lobby closes; from 7 to 7, or from an unknown -1 to 8, it stays open unless the state is
    // Wait, which closes it in any case.
    int now = ZKUserInfo::SeasonCount(SeasonType::WorldRankerArena), before = std::exchange(season_, now);
    if ((now == before || before == Unknown) && Wars::WorldState() != State::Wait) co_return;
    // Waits until this popup is the active one, so the message and the closing don't happen
    // beneath another popup.
    co_await Until([] { return Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupTotalRankerwar); });
    ShowPush(Closes);
    Managers::Get<PopupStack>().End(*this);
  }

  Page page_ = Page::None;
  int season_ = 0;
  ZKUserInfo::SeenSeason seen_{SeasonType::WorldRankerArena};
};

}  // namespace
// The names are plain strings, so renaming a class doesn't change the name it is registered under.
static const Registered<TotalRankerWarMainUI> mainPage("TotalRankerWarMainUI");
static const Registered<TotalRankerWarBattleReadyUI> battle("TotalRankerWarBattleReadyUI");
static const RegisteredPopup<PopupTotalRankerwar> lobby("PopupTotalRankerwar");
