// What the ranker war between guilds pays: each day for one's rank, once for the best rank ever, and at the end of a
// season. And how its duels change those who fight.
#include "core/game_connection.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/tutorial_lock.hpp"
#include "model/lists.hpp"
#include "model/popups/arena.hpp"
#include "model/rules/item_numbers.hpp"
#include "screens/arena/war_parts.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/arena/rankings.hpp"
#include "state/guild/guild.hpp"
#include "state/seasons.hpp"
#include "state/server_events.hpp"
#include "state/story/lessons.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/warnings.hpp"
#include "ui/text/ranks.hpp"
#include "ui/widgets/buttons.hpp"
#include "ui/widgets/tab_panels.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

// Shows what the ranks of a ranker war earn and lets the player claim it. The main popup keeps its
// open tab in tab_, and Show draws that tab, the claim button and both red dots from War() and the
// player's progress. Claim sends a request without touching the page; the server events subscribed
// in Start bring the redraw. The smaller popups read the same war state or their own argument and
// the game's tables: the daily ranges, the buffs by rank and the way to buy a ticket.
constexpr int RankToday = 16708, RankPaidLast = 17084, EarnsNow = 16709, MoreTomorrow = 17085, TakePartFirst = 22323,
              AlreadyPaid = 17083;

namespace {

// The reward of the present rank, or else the one that was paid last
class RankerWarDailyRewardUI final : public Component {
 public:
  Link<Label> nickname{this, "nickname"};
  Link<ZWTMPro> rank{this, "rank"}, rankText1{this, "rankText1"}, rankText2{this, "rankText2"},
      guildRankPoint{this, "guildRankPoint"};
  Link<ZWTMPro> rankNormal{this, "rankNormal"};  // all ranks that earn the same
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Node> guildRankObj{this, "guildRankObj"}, guildRankPointBanObj{this, "guildRankPointBanObj"};

  // Without account data the whole panel is hidden. With a reward due it shows the present rank,
  // otherwise the rank that was paid last: with warRank 5 and rewardRank 8 it says 5 while the
  // reward waits and 8 once it is taken. Both texts beside the number switch together with it.
  void UpdateUI() {
    auto& account = War().rankWarAccountData;
    auto& place = War().rankerWarPlayData;
    if (!account) return node().SetActive(false);
    // The place belongs to the condition because the next line reads warRank from it. With a
    // reward but no place, the last paid rank is shown.
    bool due = War().HasDailyReward() && place;
    int shown = due ? place->warRank : account->rewardRank;
    nickname->text = ZKUserInfo::my.accountInfo->NickName.str();
    rankText1->SetStringID(due ? RankToday : RankPaidLast);
    rankText2->SetStringID(due ? EarnsNow : MoreTomorrow);
    rank->SetText(shown);
    auto row = DataManager::GetRankerWarDailyRewardScript(shown);
    // A rank that the table doesn't cover has no row: the band is hidden and the list gets an
    // empty set, so rewards of an earlier call don't stay on.
    rankNormal->node().SetActive(bool(row));
    if (row) rankNormal->SetPlain(RankBand(row->rankRangeStart, row->rankRangeEnd));
    rewards->SetItemList(row ? ZKUserInfo::WithoutLocked(RewardsOf(*row)) : List<Ref<ItemData>>::Empty());
    ShowGuild(shown);
  }

 private:
  void ShowGuild(int shown) {                    // who came to it today earns it no points yet
    auto& guild = *ZKUserInfo::my.guildData;
    bool member = guild.guildInfo && guild.guildInfo->guildUID > 0;
    // The day of joining is kept as a day count, not as a time. Who joined on day 120 is fresh
    // while the count is 120, and from 121 on the points appear. Fresh needs member, so the two
    // nodes below are never on together, and without a guild both are off.
    bool fresh = member && guild.myGuilmemberInfo &&
                 guild.myGuilmemberInfo->joinGuildDaySeason == ZKUserInfo::SeasonCount(SeasonType::Day);
    auto row = DataManager::GetRankerWarPointScript(shown);
    guildRankObj->SetActive(member && !fresh);
    guildRankPointBanObj->SetActive(fresh);
    guildRankPoint->SetText(row ? row->AdminstratorWarPoint : 0);
  }
};

class PopupRankerwarGetreward final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"}, rewardGetBtn{this, "rewardGetBtn"},
      rewardListInfoBtn{this, "rewardListInfoBtn"};
  Link<Button> toggleDailyLockBtn{this, "toggleDailyLockBtn"};  // over the tab of who hasn't fought yet
  Link<Toggle> toggleDaily{this, "toggleDaily"}, toggleAchieve{this, "toggleAchieve"},
      toggleSeason{this, "toggleSeason"};
  Link<RankerWarDailyRewardUI> dailyRewardUI{this, "dailyRewardUI"};
  Link<RangeRewardList> achieveScrollView{this, "achieveScrollView"}, weekScrollView{this, "weekScrollView"};
  Link<Node> rewardDailyRedDotObj{this, "rewardDailyRedDotObj"}, rewardFirstRedDotObj{this, "rewardFirstRedDotObj"};

  // The close button comes through here too, so the tutorial lock holds back both ways out.
  void PressBackButton() override { if (!lock_.Holds()) Close(); }

 private:
  // The order must match the tabs handed to tabs_.Set in Start, since these values also serve as
  // the index for Choose.
  enum Tab { Daily, Achieve, Season };

  void Start() override {
    auto season = ZKUserInfo::SeasonCount(SeasonType::RankSwapArena);
    // Play data left from an earlier season doesn't count as taking part; the season number must
    // be the present one.
    bool takesPart = War().rankerWarPlayData && War().rankerWarPlayData->seasonCount == season;
    lock_.Hold(this, ZKUserInfo::RankerWars, TutorialEventType::TutorialRankerWar);
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    rewardGetBtn->clicked.Subscribe(this, [this] { Claim(); });
    rewardListInfoBtn->clicked.Subscribe(
        this, [] { Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupRankerWarDailyRewardInfo); });
    toggleDailyLockBtn->node().SetActive(!takesPart);
    toggleDailyLockBtn->clicked.Subscribe(this, [] { ShowPush(TakePartFirst, PushState::NORMAL); });
    auto& events = Managers::Server().Events();
    // Either answer leads to the Daily tab, whose action is Show(Daily).
    for (auto* paid : {&events.OnCheckRankerWarPointDataAck, &events.OnCheckRankerWarPointDataAck_ChangeCurrentRank})
      paid->Subscribe(this, [this] { tabs_.Choose(Daily); });
    // Redraws whichever tab is open, so the button and the dots are read anew from the state.
    events.OnRankerWarRewardAck.Subscribe(this, [this] { Show(tab_); });
    events.OnGetSeasonDataAck.Subscribe(this, [this](Errors) { Show(tab_); });  // a new day has its reward
    // Filled once, because these rows come from a table and don't depend on the player. That is
    // why Show has no step for the Season tab.
    weekScrollView->SetItemList(WeekRewards());
    tabs_.Set(this, {{toggleDaily.get(), &dailyRewardUI->node(), [this] { Show(Daily); }},
                     {toggleAchieve.get(), &achieveScrollView->node(), [this] { Show(Achieve); }},
                     {toggleSeason.get(), &weekScrollView->node(), [this] { Show(Season); }}});
    // Who hasn't fought this season starts on Achieve, since the Daily tab is covered by the lock
    // button.
    tabs_.Choose(takesPart ? Daily : Achieve);
  }

  // The tab is stored first because Claim and the later redraws go by it. Both red dots are set on
  // every call, whichever tab is open, so each tab tells about the other's reward.
  void Show(Tab tab) {
    tab_ = tab;
    if (tab == Daily) dailyRewardUI->UpdateUI();
    if (tab == Achieve) achieveScrollView->SetItemList(AchieveRewards());
    bool daily = War().HasDailyReward(), best = UserRankerWar::HasBestRankReward();
    rewardGetBtn->node().SetActive(tab != Season);
    // On Season this takes the value of the best rank, which doesn't matter there, as the line
    // above has hidden the button.
    rewardGetBtn->interactable = tab == Daily ? daily : best;
    TellWhyOff(*rewardGetBtn, tab == Daily ? AlreadyPaid : 0);
    rewardDailyRedDotObj->SetActive(daily);
    rewardFirstRedDotObj->SetActive(best);
  }
  // Each of the two claimable tabs has its own request, and on Season nothing is sent. The daily
  // claim names the rank it is for.
  void Claim() {
    if (tab_ == Achieve) asked_.Send(RankerWarRewardReq());
    if (tab_ == Daily) asked_.Send(CheckRankerWarPointDataReq(War().rankerWarPlayData->warRank));
  }

  // Lower numbers are better ranks, so a range is reached when its last rank is no better than the
  // player's. With paid 50 and best 8, the ranges ending at 100 and 50 are Received, the one
  // ending at 10 is Ready, and one ending at 5 keeps its default state. Zero in either number
  // means there is no such rank yet.
  static std::vector<RangeReward> AchieveRewards() {
    auto& progress = *ZKUserInfo::my.gameProgressInfo;
    int best = progress.bestRankerWarRanking, paid = progress.rewardRankerWarRanking;
    auto rewards = RangesOf(Tables().AdminWarAchieveReward);
    for (auto& reward : rewards) {
      reward.trophies = 1;
      // Paid has to be tested first: a best rank at least as good as the paid one reaches the same
      // ranges, and they would show as Ready again.
      if (paid > 0 && reward.to >= paid) reward.state = RangeReward::Received;
      else if (best > 0 && reward.to >= best) reward.state = RangeReward::Ready;
    }
    return rewards;
  }
  static std::vector<RangeReward> WeekRewards() {
    auto rewards = RangesOf(Tables().AdminWarWeeklyReward);
    for (auto& reward : rewards) reward.trophies = 1, reward.crowned = true;
    return rewards;
  }

  RequestGuard asked_{rewardGetBtn};
  TutorialLock lock_;
  TabPanels tabs_;
  Tab tab_ = Daily;
};

class PopupRankerWarDailyRewardInfo final : public PopupBase {
 public:
  Link<Button> confirmBtn{this, "confirmBtn"};
  Link<RangeRewardList> rewards{this, "rewards"};

 private:
  void Start() override {
    confirmBtn->clicked.Subscribe(this, [this] { Close(); });
    auto& account = War().rankWarAccountData;
    // Without account data -1 stands in, which lies below the ranks of the table, so no row is
    // marked as the player's.
    int mine = account ? account->rewardRank : -1;
    auto rows = RangesOf(Tables().AdminWarDailyReward);
    for (auto& row : rows) {
      row.items = ZKUserInfo::WithoutLocked(row.items);
      row.toAll = "100%";
      // A trophy is for a range of one single rank: 3 to 3 gives 3, while 4 to 10 gives 0.
      row.trophies = row.from == row.to ? row.from : 0;
      // An end below 1 means the range is open downwards. Rank 700 matches a row from 501 to 0,
      // and rank 5 matches one from 4 to 10.
      row.mine = row.from <= mine && (mine <= row.to || row.to < 1);
    }
    rewards->SetItemList(rows);
  }
};

class PopupRankerwarSystemBuffInfo final : public PopupOf<PBRankerwarSystemBuffInfo> {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Toggle> toggleCurrentInfo{this, "toggleCurrentInfo"}, toggleAllInfo{this, "toggleAllInfo"};
  Link<Node> currentInfoObj{this, "currentInfoObj"}, allInfoObj{this, "allInfoObj"};
  Link<Label> nickname{this, "nickname"};
  Link<ZWTMPro> rank{this, "rank"};
  // infoOrigin is the pattern from which all_ makes its copies, one for each range of ranks; curUI
  // shows the player's own.
  Link<RankerwarSystemCurrentInfoUI> curUI{this, "curUI"}, infoOrigin{this, "infoOrigin"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    nickname->text = ZKUserInfo::my.accountInfo->NickName.str();
    rank->SetText(arg->rank);
    // Each tab is filled by its action when it is chosen, not in advance.
    tabs_.Set(this,
              {{toggleCurrentInfo.get(), currentInfoObj.get(), [this] { curUI->Init(arg->rank, arg->rankerWarType); }},
               {toggleAllInfo.get(), allInfoObj.get(), [this] { ShowAll(); }}});
    tabs_.Choose(0);
  }
  // Runs whenever the tab is chosen, so the old copies have to go first or the list would grow
  // with each visit.
  void ShowAll() {
    all_.Clear();
    // Keeps the rows of phase 0, so that the other phases of a range don't add entries of their
    // own. The copies are then set up by the first rank of each range, in rising order.
    auto first = Tables().ArenaInfo.All(&ArenaInfoScript::rankerwarType, arg->rankerWarType,
                                        [](auto& row) { return row.phase == 0; });
    for (auto& row : SortedByKey(first, [](auto& row) { return row.startRank; }))
      all_.Add().Init(row->startRank, arg->rankerWarType);
  }
  TabPanels tabs_;
  Copies<RankerwarSystemCurrentInfoUI> all_{infoOrigin};
};

class PopupRankerWarBuyTicket final : public PopupBase {
 public:
  Link<ResourceRewardUI> cash{this, "cash"};
  Link<Button> buyBtn{this, "buyBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    cash->Init(Extension::ToID(ItemCoinType::Gold), 1, 0, 0, -1);
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    buyBtn->clicked.SubscribeFirst(0.3, this,
                                   [] { ShowResourcePurchasePopup(Extension::ToID(ItemTicketType::RankerWar)); });
  }
};

// Writes into the shared war state, because the popups read that and not their argument. Account
// info is made if it is missing, while the war data is replaced each time.
Ref<PopupArg> ExampleRank() {
  if (!ZKUserInfo::my.accountInfo) ZKUserInfo::my.accountInfo = New<AccountInfo>();
  War().rankWarAccountData = New<RankerWarAccountData>();
  War().rankWarAccountData->rewardRank = 5;
  War().rankerWarPlayData = New<RankerWarPlayData>();
  War().rankerWarPlayData->warRank = 5;
  // The present season makes takesPart true, so the example opens on the Daily tab.
  War().rankerWarPlayData->seasonCount = ZKUserInfo::SeasonCount(SeasonType::RankSwapArena);
  ZKUserInfo::my.gameProgressInfo->bestRankerWarRanking = 5;
  return New<PopupArg>();
}

}  // namespace
static const Registered<RankerWarDailyRewardUI> daily("RankerWarDailyRewardUI");
static const RegisteredPopup<PopupRankerwarGetreward> rewards("PopupRankerwarGetreward", {.example = ExampleRank});
static const RegisteredPopup<PopupRankerWarDailyRewardInfo> dailyRewards(
    "PopupRankerWarDailyRewardInfo", {.example = ExampleRank});
// ExampleRank is called here for what it leaves in the shared state; its returned argument is
// dropped, and the rank goes into the popup's own.
static const RegisteredPopup<PopupRankerwarSystemBuffInfo> buffs(
    "PopupRankerwarSystemBuffInfo",
    {.example = Examples::Of<PBRankerwarSystemBuffInfo>([](auto& arg) { ExampleRank(), arg.rank = 5; })});
static const RegisteredPopup<PopupRankerWarBuyTicket> ticket("PopupRankerWarBuyTicket");
