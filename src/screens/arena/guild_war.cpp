// The ranker war between guilds. Its first page tells how the season stands; others show the player's guild, the hall
// of fame, and the duels.
#include "core/game_connection.hpp"
#include "core/tutorial_lock.hpp"
#include "model/lists.hpp"
#include "model/popups/arena.hpp"
#include "model/rules/numbers.hpp"
#include "model/rules/stats.hpp"
#include "screens/arena/duel_lobby.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/guild/guild_levels.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_rules.hpp"
#include "state/seasons.hpp"
#include "state/story/lessons.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/widgets/tab_panels.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Page = PopupRankerWar_InnerUI;

namespace {

// May be empty, so each caller below tests it before reading a time or a state.
Ref<SeasonData> Season() { return ZKUserInfo::GetSeasonData(SeasonType::RankSwapArena); }
GameServerEvents& Events() { return Managers::Server().Events(); }

// What a page can ask of the lobby
class RankerWarPages {
 public:
  // What tab means depends on the page: a panel for the main page, the hall of fame and the duels,
  // but the order of sorting for the guild's members.
  virtual void SelectUI(Page page, int tab) = 0;

 protected:
  // Protected and not virtual: a page may call the lobby through this interface but cannot delete
  // it.
  ~RankerWarPages() = default;
};

// Guilds --------------------------------------------------------------------------------------------

using Guilds = List<Ref<RankerWarGuildData>>;
// Looks for the rank by value, not by position, and passes over entries without guildData. Whoever
// gets a guild from here may therefore read its guildData untested.
Ref<RankerWarGuildData> GuildAt(const Guilds& guilds, int rank) {
  return Find(guilds, &RankerWarGuildData::warRank, rank, [](auto& one) { return bool(one.guildData); });
}

// One row serves the lists of guilds, the player's own guild and the first guild of the last
// season.
class RankerWarGuildRankingScrollViewItem final : public BaseScrollViewItem<Ref<RankerWarGuildData>> {
 public:
  Link<RankBadge> rank{this, "rank"};
  Link<GuildSmallMarkUIVer2> guildIcon{this, "guildIcon"};
  Link<Label> nameText{this, "nameText"};
  Link<ZWTMPro> levelText{this, "levelText"}, scoreText{this, "scoreText"};

  // The index goes unused because the rank comes with the data; a rank of 0 hides the badge.
  void Init(const Ref<RankerWarGuildData>& guild, int) override {
    rank->node().SetActive(guild->warRank > 0);  // it may have no points yet
    rank->SetRank(guild->warRank);
    scoreText->SetText(Extension::ValueToString(guild->totalPoint));
    // Rank and points are set by now. Without guildData the mark, name and level stay as they
    // were.
    if (!guild->guildData) return;
    guildIcon->SetInfo(guild->guildData->logo, guild->guildData->color);
    nameText->text = guild->guildData->guildName.str();
    auto row = DataManager::GetGuildLevelInfo(guild->guildData->guildExp);
    // A guild whose experience finds no row in the level table is shown at level 1.
    levelText->SetText(row ? row->guildLevel : 1);
  }
};
class RankerWarGuildRankingScrollView final
    : public BaseScrollView<RankerWarGuildRankingScrollViewItem, Ref<RankerWarGuildData>> {};

// The first page ------------------------------------------------------------------------------------

class RankerWarMainUI final : public Component {
 public:
  Link<ZWTMPro> remainSeasonTimeText{this, "remainSeasonTimeText"}, rewardCountText{this, "rewardCountText"};
  Link<Toggle> userToggle{this, "userToggle"}, guildToggle{this, "guildToggle"};
  Link<Node> userPanel{this, "userPanel"}, guildPanel{this, "guildPanel"};
  Link<Node> userRankingNoneObj{this, "userRankingNoneObj"}, guildRankingNoneObj{this, "guildRankingNoneObj"};
  Link<BossRankList> scrollUserRanking{this, "scrollUserRanking"};
  Link<RankerWarGuildRankingScrollView> scrollGuildRanking{this, "scrollGuildRanking"};
  Link<BossRankRow> myRank{this, "myRank"};
  Link<Node> myGuildNoneObj{this, "myGuildNoneObj"};
  Link<RankerWarGuildRankingScrollViewItem> myGuild{this, "myGuild"}, prevTopGuild{this, "prevTopGuild"};
  Link<Node> prevTopGuildNoneObj{this, "prevTopGuildNoneObj"};
  Link<Button> myGuildInfoBtn{this, "myGuildInfoBtn"}, prevSeasonInfo{this, "prevSeasonInfo"},
      rewardInfoBtn{this, "rewardInfoBtn"}, rewardBtn{this, "rewardBtn"}, matchingBtn{this, "matchingBtn"};
  Link<Node> rewardRedDotObj{this, "rewardRedDotObj"}, matchingRedDotObj{this, "matchingRedDotObj"};

  // The handlers keep pages by reference, so it must outlive this page's buttons; the lobby passes
  // itself. Needs to run before InitSetTab, because the tabs get their panels here.
  void Init(RankerWarPages& pages) {
    prevSeasonInfo->clicked.SubscribeFirst(0.3, this, [&pages] { pages.SelectUI(Page::HallOfFame, 0); });
    rewardInfoBtn->clicked.SubscribeFirst(0.3, this, [&pages] { pages.SelectUI(Page::HallOfFame, 1); });
    // The click merely asks. The lobby turns the page when the members' data has come, so that
    // page does not open on old or empty data.
    myGuildInfoBtn->clicked.SubscribeFirst(0.3, this, [this] { asked_.Send(RankerWarGuildMemeberDataReq()); });
    rewardBtn->clicked.SubscribeFirst(0.3, this, [] {
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRankerwarGetreward, New<PBRankerwarGetreward>());
    });
    matchingBtn->clicked.SubscribeFirst(0.3, this, [this] { OnMatching(); });
    Events().OnGetRankerWarDataAck.Subscribe(this, [this] { SetRefreshAll(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowRedDots(); });
    // After either answer the page does not correct its own figures. It asks for the war's data
    // anew, and that answer leads to SetRefreshAll through the subscription above.
    for (auto* paid : {&Events().OnCheckRankerWarPointDataAck, &Events().OnRankerWarRewardAck})
      paid->Subscribe(this, [] { SendUntilAnswered(GetRankerWarDataReq()); });
    tabs_.Set(this, {{userToggle.get(), userPanel.get(), [this] { SetUserRanking(); }},
                     {guildToggle.get(), guildPanel.get(), [this] { SetGuildRanking(); }}});
    // Without a season the remaining time keeps the text it has.
    if (auto season = Season())
      seasonEnds_.To(season->endTime,
                     [this](TimeSpan left) { remainSeasonTimeText->SetPlain(ZKUserInfo::GetLeftTimeString(left)); });
    SetRefreshAll();
  }
  void InitSetTab(int tab) { tabs_.Choose(tab); }

 private:
  // The opponents stay for a while, whoever looks at them again.
  void OnMatching() {
    auto fresh = TimeSpan::Seconds(double(DataManager::GetConstValue(ConstDefType::RankerWarRefreshMax)));
    // Firing the event here stands in for an answer from the server: the lobby opens the duels and
    // the duel page shows the opponents already held, just as after a real request.
    if (War().rankerWarmatchUsers.Present() && Clock::Utc() - lastMatchingTime_ < fresh)
      return Events().OnGetRankerWarMatchingDataAck.Fire();
    // Counted from the request, not from its answer.
    lastMatchingTime_ = Clock::Utc();
    asked_.Send(GetRankerWarMatchingDataReq());
  }

  // Fills both rankings, also the one whose panel is hidden, so that neither shows older data than
  // the other after an answer.
  void SetRefreshAll() {
    SetGuildRanking();
    SetUserRanking();
    // The list of the last season may have no guild at rank 1; then a note takes the row's place,
    // and Init, which reads the guild, is not called.
    auto top = GuildAt(War().rankerWarPreSeasonGuildDatas, 1);
    prevTopGuildNoneObj->SetActive(!top);
    prevTopGuild->node().SetActive(bool(top));
    if (top) prevTopGuild->Init(top, 0);
    rewardCountText->SetText(Extension::ValueToString(War().ricepotTaxData));
    ShowRedDots();
  }
  void ShowRedDots() {
    // Either reward is enough for the dot. This also runs when the player's own data changes, not
    // just with the war's data.
    rewardRedDotObj->SetActive(War().HasDailyReward() || UserRankerWar::HasBestRankReward());
    // Free tickets light this dot; held ones do not count here, although they too allow a duel.
    matchingRedDotObj->SetActive(UserRankerWar::FreeTickets() > 0);
  }
  void SetGuildRanking() {
    Wars::ShowOr(scrollGuildRanking, guildRankingNoneObj, War().rankerWarcurrentSeasonDataGuildDatas);
    auto& mine = War().rankerWarMyGuildData;
    // A guild record may exist with a guildUID of 0, which counts as no guild. The tests stand in
    // this order so that nothing empty is read.
    bool member = mine && mine->guildData && mine->guildData->guildUID > 0;
    myGuildNoneObj->SetActive(!member);
    myGuild->node().SetActive(member);
    myGuildInfoBtn->node().SetActive(member);
    if (member) myGuild->Init(mine, 0);
  }
  void SetUserRanking() {
    std::vector<BossRank> ranks;
    for (auto& one : War().rankerWarPlayAccountDatas) {
      // Both levels may be empty, and the row below reads playData directly.
      if (!one || !one->playData) continue;
      auto& rank = ranks.emplace_back(
          Wars::RankOf(one->warRank, BossRank::None, *one->playData, one->userType, PartyType::RankerWar));
      // The power comes from the war's own record and is put in after RankOf has built the rest of
      // the row.
      rank.power = one->playData->pvpBattlePoint;
    }
    // Asks the built rows, not the source list: if each entry was passed over above, the note
    // appears as well.
    userRankingNoneObj->SetActive(ranks.empty());
    scrollUserRanking->Show(ranks);
    // The player's own row is put together from the account and its progress, not searched for in
    // the ranking, so it is there even for a player who is not listed. Both must be loaded by now,
    // as neither is tested.
    auto& account = *ZKUserInfo::my.accountInfo;
    auto& progress = *ZKUserInfo::my.gameProgressInfo;
    auto& place = War().rankerWarPlayData;
    auto& guild = War().rankerWarMyGuildData;
    // Without a place in the war the rank is 0 and a dash stands instead; without a guild its name
    // is empty.
    myRank->Init({.rank = place ? place->warRank : 0,
                  .value = BossRank::None,
                  .name = account.NickName,
                  .guild = guild && guild->guildData ? guild->guildData->guildName.str() : "",
                  .picture = account.profileUnit,
                  .border = account.profileBorder,
                  .experience = progress.unitLevelExp,
                  .accountID = ZKUserInfo::GetAccountID(),
                  .power = progress.PvPPartyBattlePoint,
                  .instead = place ? "" : "-"});
  }

  TabPanels tabs_;
  Countdown seasonEnds_{this};
  DateTime lastMatchingTime_;
  // One guard serves both buttons, so the members' request and the opponents' request share it.
  RequestGuard asked_{myGuildInfoBtn, matchingBtn};
};

// What the members of the player's guild have earned ------------------------------------------------

class RankerWarGuildMemberScrollViewItem final : public BaseScrollViewItem<Ref<RankerWarGuildAccountData>> {
 public:
  Link<ZWTMPro> rankText{this, "rankText"}, levelText{this, "levelText"}, powerText{this, "powerText"},
      dayScoreText{this, "dayScoreText"}, weeklyScoreText{this, "weeklyScoreText"};
  Link<ResourceSmallProfileUI> profileIcon{this, "profileIcon"};
  Link<Label> nameText{this, "nameText"};
  Link<Button> detailInfoBtn{this, "detailInfoBtn"};

  // The number shown is the row's position in the present order, index + 1, not a rank from the
  // server; it changes when the list is sorted another way. guildMember is read untested because
  // Sorting has left out entries without it.
  void Init(const Ref<RankerWarGuildAccountData>& member, int index) override {
    constexpr Color Mine{1, 0.8862f, 0.4588f, 1}, Others{1, 1, 1, 1};
    auto& account = *member->guildMember;
    // Kept for the details button, whose handler is set once in Start and reads the ID at the
    // click.
    accountID_ = account.AccountID;
    bool mine = accountID_ == ZKUserInfo::GetAccountID();
    rankText->SetText(index + 1);
    profileIcon->Init(account.profileUnit, account.profileBorder);
    levelText->SetText(Wars::LevelOf(account.unitLevelExp));
    nameText->text = account.NickName.str();
    powerText->SetText(Extension::ValueToString(account.PvPPartyBattlePoint));
    nameText->color = mine ? Mine : Others;
    powerText->SetColor(mine ? Mine : Others);
    rankText->SetColor(mine ? Mine : Others);
    // The player's own row offers no details.
    detailInfoBtn->node().SetActive(!mine);
    auto& earned = member->rankwarAccountData;
    constexpr int Points = 933058, Today = 933067;
    // Points count while their season is the present one. A record from season 7 shows the words
    // for none in season 8, whatever its total; a total of -5 in the present season shows 0. The
    // value is worked out even when it is not shown, hence the second test of earned.
    Tell(*weeklyScoreText, Points, earned && earned->seasonCount == ZKUserInfo::SeasonCount(SeasonType::RankSwapArena),
         earned ? std::max(0, earned->weekTotalPoint) : 0);
    // The day is counted like a season, so yesterday's points vanish once the day's count has
    // moved on. The lobby follows that count while it is open.
    Tell(*dayScoreText, Today, earned && earned->lastUpdateSeasonCount == ZKUserInfo::SeasonCount(SeasonType::Day),
         earned ? earned->todayPoint : 0);
  }

 private:
  void Start() override {
    // The span of 3 is ten times that of the other buttons here, for looking at another player.
    detailInfoBtn->clicked.SubscribeFirst(
        3, this, [this] { Wars::LookAt(UserDataType::Player, accountID_, PartyType::RankerWar); });
  }
  // Chooses the words first and then gives them their number; the words for none take no number.
  static void Tell(ZWTMPro& text, int words, bool known, int points) {
    constexpr int None = 18020;
    text.SetStringID(known ? words : None);
    if (known) text.SetText(points);
  }
  std::int64_t accountID_ = 0;
};
class RankerWarGuildMemberScrollView final
    : public BaseScrollView<RankerWarGuildMemberScrollViewItem, Ref<RankerWarGuildAccountData>> {};

class RankerWarGuildMemberUI final : public Component {
 public:
  Link<RankerWarGuildMemberScrollView> scrollGuildMember{this, "scrollGuildMember"};
  Link<Button> sortPtBtn{this, "sortPtBtn"}, sortInfoBtn{this, "sortInfoBtn"}, sortBPBtn{this, "sortBPBtn"};

  void Init() {
    // Each handler copies its own number before the count goes on: 0 sorts by points, 1 by
    // experience, 2 by power. The order of the buttons in this list therefore has to match
    // Sorting.
    for (int by = 0; auto* button : {&sortPtBtn, &sortInfoBtn, &sortBPBtn})
      (*button)->clicked.SubscribeFirst(0.3, this, [this, by = by++] { Sorting(by); });
  }
  void Sorting(int by) {                         // the best first; who has earned nothing comes last
    // Members without guildMember are dropped here, since both the keys below and the rows read
    // it.
    scrollGuildMember->SetItemList(
        SortedByKey(FindAll(War().rankWarGuildMembers, [](auto& one) { return bool(one.guildMember); }),
                    [=](auto& one) -> std::int64_t {
                      // The keys are negated so that the larger value comes first: 50 and 20
                      // points become -50 and -20. A member with 0 points gives 0 and one without
                      // a record gives 1, so the latter stands behind.
                      if (by == 1) return -one.guildMember->unitLevelExp;
                      if (by == 2) return -one.guildMember->PvPPartyBattlePoint;
                      return one.rankwarAccountData ? -one.rankwarAccountData->weekTotalPoint : 1;
                    }));
  }
};

// The hall of fame ----------------------------------------------------------------------------------

class PodiumGuildUI final : public Component {
 public:
  // Each place on the podium is told its rank from outside; 1 is just the default.
  Setting<int> fixedRank{this, "fixedRank", 1};
  Link<Node> infoObj{this, "infoObj"}, noneObj{this, "noneObj"};
  Link<GuildSmallMarkUIVer2> mark{this, "mark"};
  Link<Label> nameText{this, "nameText"};

  // A rank that no guild holds leaves its place empty, and the guilds behind it do not move up.
  void Set(const Guilds& guilds) {
    auto guild = GuildAt(guilds, fixedRank);
    infoObj->SetActive(bool(guild));
    noneObj->SetActive(!guild);
    if (!guild) return;
    mark->SetInfo(guild->guildData->logo, guild->guildData->color);
    nameText->text = guild->guildData->guildName.str();
  }
};

// What a guild's rank earns its members. The decoration strengthens who owns it.
class RankerWarGuildRankingRewardScrollViewItem final : public BaseScrollViewItem<Ref<RankerWarRewardData>> {
 public:
  Link<RankBadge> rank{this, "rank"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<ZWTMPro> buffOrigin{this, "buffOrigin"};
  Link<Node> buffNoneObj{this, "buffNoneObj"};

  // The first two rewards come with the data, a third from the table row for the same rank. That
  // row may be missing, and a reward2ItemType of 0 means there is no third reward.
  void Init(const Ref<RankerWarRewardData>& reward, int) override {
    rank->SetRank(reward->Rank);
    auto row = Tables().AdminWarRankingInfo.Find(&AdminWarRankingInfoScript::ranking, reward->Rank);
    auto items = ItemsOf({{reward->Tarnvel->ItemType, reward->Tarnvel->ItemCount},
                          {reward->RewardItem->ItemType, reward->RewardItem->ItemCount}});
    if (row && row->reward2ItemType > 0) items.push_back(ItemsOf({{row->reward2ItemType, row->reward2ItemVal}})[0]);
    rewards->SetItemList(items);
    // Cleared before the early return below, so that a reward without a decoration does not keep
    // the lines of the one shown before.
    buffs_.Clear();
    // RewardItem is the decoration: its type finds the stats that it gives.
    auto collection =
        Tables().AgitCollectionStat.Find(&AgitCollectionStatScript::collectionItemID, reward->RewardItem->ItemType);
    buffNoneObj->SetActive(!collection);
    if (!collection) return;
    // A stat of the default type is an unused place in the table row and gets no line.
    for (auto [type, value] : ExtendedHelper::GetCollectionStatList(*collection))
      if (type != EStatType())
        buffs_.Add().SetText(GameTexts::GetStatTypeString(type), GameTexts::GetStatValueToString(type, value));
  }

 private:
  Copies<ZWTMPro> buffs_{buffOrigin};
};
class RankerWarGuildRankingRewardScrollView final
    : public BaseScrollView<RankerWarGuildRankingRewardScrollViewItem, Ref<RankerWarRewardData>> {};

class RankerWarHallOfFameUI final : public Component {
 public:
  Link<Toggle> guildToggle{this, "guildToggle"}, rewardToggle{this, "rewardToggle"};
  Link<Node> guildPanel{this, "guildPanel"}, rewardPanel{this, "rewardPanel"},
      guildRankingNoneObj{this, "guildRankingNoneObj"};
  Link<ZWTMPro> prevSeasonText{this, "prevSeasonText"}, curSeasonText{this, "curSeasonText"};
  Link<RankerWarGuildRankingScrollView> scrollGuildRanking{this, "scrollGuildRanking"};
  Link<RankerWarGuildRankingRewardScrollView> scrollGuildRankingReward{this, "scrollGuildRankingReward"};
  Link<PodiumGuildUI> topGuild1{this, "topGuild1"}, topGuild2{this, "topGuild2"}, topGuild3{this, "topGuild3"};
  Link<PodiumGuildUI> topReward1{this, "topReward1"}, topReward2{this, "topReward2"}, topReward3{this, "topReward3"};

  void Init() {
    tabs_.Set(this, {{guildToggle.get(), guildPanel.get(), [this] { SetPrevSeasonGuildRanking(); }},
                     {rewardToggle.get(), rewardPanel.get(), [this] { SetCurrentSeasonReward(); }}});
  }
  // Init must have run, as it gives the tabs their panels: 0 is the last season's guilds, 1 the
  // present rewards.
  void InitSetTab(int tab) { tabs_.Choose(tab); }

 private:
  void SetPrevSeasonGuildRanking() {
    auto& guilds = War().rankerWarPreSeasonGuildDatas;
    // The last season's dates are not stored; they are taken as the present ones moved back by
    // seven days.
    ShowPeriod(*prevSeasonText, TimeSpan::Days(7));
    Wars::ShowOr(scrollGuildRanking, guildRankingNoneObj, guilds);
    for (auto* place : {&topGuild1, &topGuild2, &topGuild3}) (*place)->Set(guilds);
  }
  void SetCurrentSeasonReward() {
    ShowPeriod(*curSeasonText, {});
    // The rewards are worked out anew from ricepotTaxData each time this fills the panel, from the
    // same figure that the first page shows.
    scrollGuildRankingReward->SetItemList(DataManager::GetCurrentRankerWarRewardDatas(War().ricepotTaxData));
    // The places beside the rewards show this season's guilds, unlike those of the other tab.
    for (auto* place : {&topReward1, &topReward2, &topReward3})
      (*place)->Set(War().rankerWarcurrentSeasonDataGuildDatas);
  }
  // Moves both ends back by the given span and only then turns them into local time. A season from
  // the 8th to the 15th, moved by 7 days, shows the 1st to the 8th; an empty span leaves it as it
  // is. Without a season the text stays unchanged.
  static void ShowPeriod(ZWTMPro& text, TimeSpan before) {
    auto season = Season();
    if (!season) return;
    auto from = Clock::Local(season->startTime - before), to = Clock::Local(season->endTime - before);
    text.SetText(from.Year(), from.Month(), from.Day(), to.Year(), to.Month(), to.Day());
  }
  TabPanels tabs_;
};

// Duels ---------------------------------------------------------------------------------------------

class RankerWarBattleReadyUI final : public DuelLobby {
 public:
  // The values follow the order of Rules: the attacking party, the defending one, the constant for
  // changing the defence, the member that holds the attacker's power, and the ticket. The last two
  // must fit this war, as the shared lobby reads them blindly.
  RankerWarBattleReadyUI()
      : DuelLobby({PartyType::RankerWar, PartyType::RankerWarDefence, ConstDefType::ArenaDefenecePartyReSetTime,
                   &GameProgressInfo::PvPPartyBattlePoint, ItemTicketType::RankerWar}) {}
  Link<Button> buffInfoBtn{this, "buffInfoBtn"};
  Link<ZWTMPro> freeTicketCountText{this, "freeTicketCountText"};

  // Sets the war's own handlers before the shared Init, so that an answer to anything asked from
  // there finds them in place. The lobby calls it once, after the parties are known.
  void Begin() {
    Events().OnGetRankerWarMatchingDataAck.Subscribe(this, [this] { ShowOpponents(); });
    // Other opponents asked for by the player go through OthersCame, which also starts the wait
    // before the next request; the first list and a failed match just redraw.
    Events().OnRefrashRankerWarMatchingDataAck.Subscribe(this, [this] { OthersCame(); });
    Events().OnRankerWarChallengeDataAck_NotMatchAccountID.Subscribe(this, [this](Errors) { ShowOpponents(); });
    Events().OnGetRankerWarLogAck.Subscribe(this, [this] { ShowPastDuels(); });
    buffInfoBtn->clicked.SubscribeFirst(0.3, this, [this] {
      // Made at each click, so the popup gets the rank as it is then.
      auto rules = New<PBRankerwarSystemBuffInfo>();
      rules->rank = MyRank();
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRankerwarSystemBuffInfo, rules);
    });
    Init();
  }

 private:
  // A player without a place in the war has rank 0.
  int MyRank() const override { return War().rankerWarPlayData ? War().rankerWarPlayData->warRank : 0; }
  std::vector<DuelOpponent> Opponents() const override {
    std::vector<DuelOpponent> opponents;
    // Empty entries are left out, but one without playData stays: it becomes an opponent without a
    // player, a place where nobody stands. The shield keeps its default, as this war passes none.
    for (auto& one : War().rankerWarmatchUsers)
      if (one) opponents.push_back({one->matchIndex, one->matchRank, one->playData});
    return opponents;
  }
  std::vector<PastDuel> PastDuels() const override {
    std::vector<PastDuel> duels;
    // The log names attacker and defender, not the player and the other, so the two sides are
    // passed on in that order and attackerWin belongs to the first.
    for (auto& log : War().rankWarLog)
      duels.push_back({{log->warRankAttackRank, log->warRankAttackAccountID, log->warRankAttackNickName},
                       {log->warRankDeffenceRank, log->warRankDeffenceAccountID, log->warRankDeffenceNickName},
                       log->attackerWin, log->matchTime, log->warRankDeffenceUserType, PartyType::RankerWar});
    return duels;
  }
  Ref<ArenaDefenceData> Defence() const override { return War().rankerwarDefenceData; }
  bool IsFought() const override { return Season() && Season()->seasonState == int(RankSwapArenaState::Play); }
  // The shared lobby counts held tickets alone; here a free one is enough.
  bool HasTicket() const override { return UserRankerWar::FreeTickets() > 0 || HeldTickets() > 0; }
  void ShowTickets() override {
    int free = UserRankerWar::FreeTickets();
    freeTicketCountText->SetText(free, DataManager::GetConstValue(ConstDefType::RankerWarRefreshMax));
    // Tickets are offered for sale once both kinds are used up; a single free or held one hides
    // the button.
    tickeyBuyBtn->node().SetActive(free == 0 && HeldTickets() == 0);
  }
  // Nothing is shown from here: the answer's event leads to OthersCame.
  Task<> AskForOthers() override { co_await asked_.Send(RefrashRankerWarMatchingDataReq()); }
  void AskForPastDuels() override { SendUntilAnswered(GetRankerWarLogReq()); }
  // Reads opponent.player untested, so a place where nobody stands must not get this far. Any
  // answer but S_OK gives false, and the caller must not begin the duel then.
  Task<bool> Challenge(const DuelOpponent& opponent) override {
    co_return co_await challenged_.Send(RankerWarChallengeDataReq(opponent.index, opponent.player->AccountID, 0)) ==
        Errors::S_OK;
  }
};

// The lobby -----------------------------------------------------------------------------------------

class PopupRankerWar final : public PopupOf<PBRankerWarArg>, public RankerWarPages {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<ZWTMPro> closeText{this, "closeText"};
  Link<RankerWarMainUI> mainUI{this, "mainUI"};
  Link<RankerWarGuildMemberUI> guildMemberUI{this, "guildMemberUI"};
  Link<RankerWarHallOfFameUI> hallOfFameUI{this, "hallOfFameUI"};
  Link<RankerWarBattleReadyUI> battleUI{this, "battleUI"};

  void SelectUI(Page page, int tab) override {
    // Asking for the page that is open changes nothing, not even its tab. So when opponents arrive
    // while the past duels are being read, the player stays there.
    if (page == page_) return;
    page_ = page;
    ShowPage();
    if (page == Page::Main) mainUI->InitSetTab(tab);
    // Here the number is the order of sorting, 0 for points, not a panel.
    if (page == Page::MyGuildInfo) guildMemberUI->Sorting(tab);
    if (page == Page::HallOfFame) hallOfFameUI->InitSetTab(tab);
    if (page == Page::Battle) battleUI->ChooseTab(tab);
  }
  void PressBackButton() override {
    // Back is swallowed while the defence is being changed, so the page is not left in the middle
    // of it.
    if (page_ == Page::Battle && battleUI->ChangesDefence()) return;
    // The other pages lead back to the main one. None means that Open has not filled the pages
    // yet, so there is no main page to return to and back leaves the lobby instead.
    if (page_ != Page::Main && page_ != Page::None) return SelectUI(Page::Main, 0);
    if (Managers::Scene().CurrentSceneType() != Define::Scene::AFKTrainingScene)
      return Managers::Scene().ReturnAfkScene();
    // Reached in the training scene alone, where the popup simply closes, unless the tutorial
    // holds the player here.
    if (!lock_.Holds()) Close();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    lock_.Hold(this, ZKUserInfo::RankerWars, TutorialEventType::TutorialRankerWar);
    // With page_ still None this hides all four pages and sets the title, so nothing unfilled is
    // seen while Open waits for the server.
    ShowPage();
    Run(Open());
  }
  void ShowPage() {
    constexpr int Title = 16681, GuildTitle = 16749;
    closeText->SetStringID(page_ == Page::MyGuildInfo ? GuildTitle : Title);
    mainUI->node().SetActive(page_ == Page::Main);
    guildMemberUI->node().SetActive(page_ == Page::MyGuildInfo);
    hallOfFameUI->node().SetActive(page_ == Page::HallOfFame);
    battleUI->node().SetActive(page_ == Page::Battle);
  }

  // Nobody fights without a party, nor without a defence.
  Task<> Open() {
    if (!co_await HasParties()) co_return;
    // These two turn answers into pages: the members and the opponents open when their data comes,
    // whoever asked for it. They are set after the parties are known, since no page may open
    // before.
    Events().OnRankerWarGuildMemeberDataAck.Subscribe(this, [this] { SelectUI(Page::MyGuildInfo, 0); });
    Events().OnGetRankerWarMatchingDataAck.Subscribe(this, [this] { SelectUI(Page::Battle, 0); });
    // Each page gets its tabs and handlers here, before SelectUI below chooses a tab and so has it
    // filled.
    mainUI->Init(*this);
    guildMemberUI->Init();
    hallOfFameUI->Init();
    battleUI->Begin();
    // An answer may have been lost, and signing in tells nothing of the war.
    GameServerEvents::OnSignUserAck.Subscribe(this, [] { Managers::Server().Send(GetRankerWarDataReq()); });
    constexpr int Over = 25857;
    Run(ZKUserInfo::FollowSeason(SeasonType::RankSwapArena, ZKUserInfo::EndOfState));
    Run(ZKUserInfo::FollowSeason(SeasonType::Day, ZKUserInfo::EndOfSeason));  // for who has fought today
    // An opener that names no page gets the main page; its initTab is ignored then.
    if (arg->initUI == Page::None) SelectUI(Page::Main, 0);
    else SelectUI(arg->initUI, arg->initTab);
    // The countdown is set for a season still running. Its ticks do nothing, as the main page
    // shows the time itself; at the end the popup is closed with a message.
    if (auto season = Season(); season && !Wars::IsOver(season->endTime))
      seasonEnds_.To(
          season->endTime, [](TimeSpan) {}, [this] { Run(Managers::Get<PopupStack>().End(this, Over)); });
  }
  // Makes sure of the attacking party first, then the war's data, then a defence. Each step needs
  // the one before, and false keeps Open from filling any page.
  Task<bool> HasParties() {
    // Must be read before EnsureParty, which may bring about the party. A party that was there
    // already skips the request for the war's data; a new one needs it.
    bool had = bool(ZKUserInfo::GetPartyInfo(PartyType::RankerWar));
    if (!co_await ZKUserInfo::EnsureParty(PartyType::RankerWar)) co_return false;
    bool ready = had || co_await SendUntilAnswered(GetRankerWarDataReq()) == Errors::S_OK;
    // A player without a defence gets the attacking party as the first one, so the duel page has
    // something to show.
    if (ready && !War().rankerwarDefenceData)
      ready = co_await SendUntilAnswered(
                  SetArenaDefencePartyReq(ZKUserInfo::GetPartyInfo(PartyType::RankerWar))) == Errors::S_OK;
    // Tells of a failed request. If EnsureParty fails, the function has returned above without
    // this message.
    if (!ready) Managers::Popup().ShowClientError(Errors::E_Client_Unknown, true);
    co_return ready;
  }

  Page page_ = Page::None;
  TutorialLock lock_;
  Countdown seasonEnds_{this};
};

}  // namespace
// The string is the name a component is registered under, apart from the class name, so renaming a
// class must not change it by accident.
static const Registered<RankerWarGuildRankingScrollViewItem> guildRow("RankerWarGuildRankingScrollViewItem");
static const Registered<RankerWarGuildRankingScrollView> guildRows("RankerWarGuildRankingScrollView");
static const Registered<RankerWarMainUI> mainPage("RankerWarMainUI");
static const Registered<RankerWarGuildMemberScrollViewItem> member("RankerWarGuildMemberScrollViewItem");
static const Registered<RankerWarGuildMemberScrollView> members("RankerWarGuildMemberScrollView");
static const Registered<RankerWarGuildMemberUI> guildPage("RankerWarGuildMemberUI");
static const Registered<PodiumGuildUI> podium("PodiumGuildUI");
static const Registered<RankerWarGuildRankingRewardScrollViewItem> reward("RankerWarGuildRankingRewardScrollViewItem");
static const Registered<RankerWarGuildRankingRewardScrollView> rewards("RankerWarGuildRankingRewardScrollView");
static const Registered<RankerWarHallOfFameUI> fame("RankerWarHallOfFameUI");
static const Registered<RankerWarBattleReadyUI> battle("RankerWarBattleReadyUI");
// The registered name has a small w, unlike the class: PopupRankerwar, not PopupRankerWar. Whoever
// looks it up by name needs this spelling.
static const RegisteredPopup<PopupRankerWar> lobby("PopupRankerwar", {.content = ContentsOpenType::RankerWar});
