// Ysola's bubble in the corner of the field: she tells of what waits for the player, one thing after the other.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/one_of.hpp"
#include "state/arena/ranker_war.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/clock.hpp"
#include "state/content_open.hpp"
#include "state/items/items.hpp"
#include "state/missions/ysola_missions.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/widgets/bubble.hpp"

using namespace Defines;

// The finders put rows of the notice table at the end of a queue, and Tell takes them from its
// front for as long as the bubble lives. Neither side calls the other; they share only
// noticeList_.
class NoticeUI final : public Bubble {
 public:
  Setting<float> defaultwaitTime{this, "defaultwaitTime", 1};  // between two looks at an empty queue
  Setting<int> rankChangePacketSendTime{this, "rankChangePacketSendTime", 5};  // minutes

 private:
  using Notice = Ref<YsolaNoticeScript>;
  static auto Rows(YsolaNotice kind) { return Tables().YsolaNotice.All(&YsolaNoticeScript::noticeType, kind); }
  // Null when the table has no such row, which the callers use to see whether a notice is wanted
  // at all.
  static Notice First(YsolaNotice kind) { return Tables().YsolaNotice.Find(&YsolaNoticeScript::noticeType, kind); }

  // Queues the first row of its kind as often as the table asks: a viewCount of 3 gives three
  // entries, 500 gives 100, and 0 or a missing row gives none.
  void Add(YsolaNotice kind) {
    constexpr int Most = 100;                    // whatever the table says
    auto notice = First(kind);
    for (int i = 0; notice && i < std::min(notice->viewCount, Most); ++i) noticeList_.push_back(notice);
  }
  Task<> Tell() {
    for (;;) {
      float wait = defaultwaitTime;
      if (!noticeList_.empty()) {
        auto notice = noticeList_.front();
        // Taken out before the wait, so what is added meanwhile simply queues up behind.
        noticeList_.pop_front();
        Say(notice->stringID, float(notice->viewtimer));
        // The pause covers the bubble's duration, the time it is shown and the gap after it: 0.5,
        // 4 and 2 make 6.5 seconds. Without it the next notice would replace this one too soon.
        wait = duration + float(notice->viewtimer + notice->secondInterval);
      }
      co_await Seconds(wait);
    }
  }

  void Start() override {
    Run(Tell());
    FindLimitedCoins();
    FindBoxes();
    // Has to ask the server, so it runs beside the rest and its notices may join the queue later.
    Run(FindWorldBoss());
    if (CheckYsolaDailyMissionNoticeAlaram()) Add(YsolaNotice::YsolaDailyNotice);
    Managers::Server().Events().OnCheckWorldRankerArenaRankingAck.Subscribe(
        this, [this](auto&&...) { FindRankChange(); });
    // The setting is in minutes and Every counts seconds: 5 becomes 300.
    Every(
        double(rankChangePacketSendTime) * 60, this,
        [] {
          // No check is sent while the ranking's own popup is open.
          if (!Managers::Popup().IsPopupActive(Define::EPOPUP_TYPE::PopupTotalRankerwar))
            ZKUserInfo::my.rankWarData->CheckSendPacketTotalwarrankChange();
        },
        FirstTick::AtOnce);
  }

  void FindLimitedCoins() {                // that are gone in less than a day
    for (auto& row : Rows(YsolaNotice::WorldBossCoin)) {
      auto coin = ZKUserInfo::GetItemDataByItemType(row->value);
      // Pushed directly and not through Add, so each coin's own row is told, and just once.
      if (coin && coin->limitedTime - Clock::Utc() < TimeSpan::Days(1)) noticeList_.push_back(row);
    }
  }
  void FindBoxes() {                       // that the player has grown up for
    for (auto& row : Rows(YsolaNotice::ItemOpenAbleNotice)) {
      if (!ZKUserInfo::GetItemInfoByItemType(row->value)) continue;
      auto box = Tables().PackageBoxItemList.Find(
          &PackageBoxItemListScript::packageBoxID, ExtendedHelper::GetItemType3ID(row->value));
      // One box is enough: the return ends the search, so several ready boxes don't queue the
      // notice again.
      if (box && ZKUserInfo::my.gameProgressInfo->unitLevelExp >= box->openExpValue)
        return Add(YsolaNotice::ItemOpenAbleNotice);
    }
  }
  void FindRankChange() {
    using State = WorldRankerArenaSeasonState;
    auto& change = ZKUserInfo::my.rankWarData->myRankChange;
    bool played =
        IsOneOf(ZKUserInfo::SeasonState(SeasonType::WorldRankerArena), int(State::Play), int(State::PlayAndLike));
    // A smaller rank is the better one: from 15 to 12 is told, from 12 to 15 isn't. Ranks below 1
    // and the tier None don't count as a place.
    if (played && change && change->rankTier != WorldRankArenaTier::None && change->attackWarRank >= 1 &&
        change->attackWarRank < change->warRank)
      Add(YsolaNotice::RankChange);
  }

  // Bosses who can be fought today, and coins that can be traded once the season is over
  Task<> FindWorldBoss() {
    auto season = ZKUserInfo::GetSeasonData(SeasonType::WorldBossDungeon);
    if (!season || !ZKUserInfo::CheckContentOpen(ContentsOpenType::WorldBoss)) co_return;
    // Taken before the request, so all decisions below rest on the season as it was when the
    // search began.
    auto state = WorldBossDungeonSeasonState(season->seasonState);
    // The request is spared when the table has none of the three boss notices.
    if (First(YsolaNotice::WorldBossSub1) || First(YsolaNotice::WorldBossSub2) || First(YsolaNotice::WorldBossMain)) {
      co_await Managers::Server().Send(GetWorldBossDugeonDataReq());
      auto& bosses = *ZKUserInfo::my.worldBossDungeonInfo;
      // Ends the whole search, the look at the trade coins included.
      if (bosses.userDataList.empty()) co_return;
      if (state == WorldBossDungeonSeasonState::Play)
        for (auto& boss : Tables().WorldBossInfo) FindSubBoss(*boss);
      if (state == WorldBossDungeonSeasonState::PlayMainBoss && !bosses.GetMainWorldBossDungeonPlayCount())
        Add(YsolaNotice::WorldBossMain);
    }
    auto trade = First(YsolaNotice::WorldBossTrade);
    // Having exactly the row's value is enough.
    if (trade && state == WorldBossDungeonSeasonState::ResultAndTrade &&
        ZKUserInfo::GetResourceValue(ExtendedHelper::GetItemCoinTypeNum(ItemCoinType::WorldBossTradeCoin)) >=
            trade->value)
      Add(YsolaNotice::WorldBossTrade);
  }
  void FindSubBoss(const WorldBossInfoScript& boss) {
    // These hide the static First within this function.
    constexpr int First = 1, Second = 2;
    auto& bosses = *ZKUserInfo::my.worldBossDungeonInfo;
    auto today = ZKUserInfo::GetSeasonData(SeasonType::Day);
    int kind = int(boss.BossType), opens = bosses.GetWorldBossDungeonOpenSeason(boss.BossType);
    // The boss must have a play left today and an opening day between 1 and the current one: on
    // day 3, a boss of day 4 is passed over.
    if (!today || (kind != First && kind != Second) || bosses.GetSubBossDayPlayAbleCount(boss.BossType) < 1 ||
        opens < 1 || opens > today->seasonCount)
      return;
    // Only on the opening day itself does the hour matter. With an openTime of 600 the boss counts
    // once more than ten hours have passed since the day's start; one opened on an earlier day
    // skips this test.
    if (opens == today->seasonCount &&
        today->startTime + TimeSpan::Minutes(boss.openTime) >= ZKUserInfo::GetTime(Define::TimeType::ServerUTC))
      return;
    Add(kind == Second ? YsolaNotice::WorldBossSub2 : YsolaNotice::WorldBossSub1);
  }

  // A notice told several times stands here once for each time.
  std::deque<Notice> noticeList_;
};

static const Registered<NoticeUI> registered("NoticeUI");
