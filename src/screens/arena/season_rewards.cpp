// What the end of a season has brought, in both ranker wars; and the tables of the world's.
#include "model/lists.hpp"
#include "model/popups/arena.hpp"
#include "screens/arena/war_parts.hpp"
#include "state/icons.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/reward_show.hpp"
#include "ui/widgets/tab_panels.hpp"

using namespace Defines;

namespace {

// Presents what a finished ranker war season paid, and lists what the ranks of the world's war
// earn. The first popup lays out the rewards it is handed, adds the rank and, for the world's war,
// a trophy, then runs the show of its base; the caller hears of it on closing. The second offers
// two tables for two tiers each, as four tabs whose lists are built when chosen.
class PopupRankerWarSeasonReward final : public RewardShow<PBRankerWarSeasonReward> {
 public:
  Link<Image> trophyImage{this, "trophyImage"};
  Link<ZWTMPro> rankText{this, "rankText"};
  Link<Button> closeBtn{this, "closeBtn"};

  // The base finishes its own closing before the caller is told. The callback may be left empty.
  void OnClosePopup() override {
    RewardShow::OnClosePopup();
    if (arg->subjectYes) arg->subjectYes();
  }

 private:
  void Start() override {
    constexpr double LookFirst = 2;              // a tap meant for something else doesn't close it
    // Kept by value in the handler, which outlives Start. A tap after 1.5 seconds is ignored, one
    // after 2 closes.
    auto opened = Clock::Real();
    closeBtn->clicked.Subscribe(this, [this, opened] { if (Clock::Real() - opened >= LookFirst) PressBackButton(); });
    origin->node().SetActive(false);
    // The place rises only for items that exist, so an empty entry leaves no gap: the first and
    // third of three get places 0 and 1.
    for (int place = 0; auto& item : arg->resourceList)
      if (item) AddReward(*item, place++, -1);
    rankText->SetText(arg->preRank);
    ShowTrophy();
    Run(Show());
  }
  void ShowTrophy() {                            // only the world's ranks have one
    auto row = Wars::WorldRankOf(arg->preRank);
    // The row is used below only when has is true, which covers a rank without a row and a row
    // without a picture. A trophyImg of 3 asks for pvp_total_rankicon_3.
    bool has = arg->totalRankerwar && row && row->trophyImg > 0;
    trophyImage->node().SetActive(has);
    if (has) Run(Icons::Show(trophyImage, Icons::Named("ui/scene/pvp", "pvp_total_rankicon_{}", row->trophyImg)));
  }
};

class PopupTotalRankerwarSeasonRewardInfo final : public PopupBase {
 public:
  Link<Button> closeBtn{this, "closeBtn"};
  Link<Toggle> toggleSeason_tier1{this, "toggleSeason_tier1"}, toggleSeason_tier2{this, "toggleSeason_tier2"},
      toggleWar_tier1{this, "toggleWar_tier1"}, toggleWar_tier2{this, "toggleWar_tier2"};
  Link<RangeRewardList> weekScrollViewTier1{this, "weekScrollViewTier1"},
      weekScrollViewTier2{this, "weekScrollViewTier2"}, pointScrollViewTier1{this, "pointScrollViewTier1"},
      pointScrollViewTier2{this, "pointScrollViewTier2"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // The action holds the list by reference, which is sound because the list is a member that
    // lives as long as tabs_. The row function and the tier are copied, since they are gone when
    // this call returns.
    auto tab = [](Link<Toggle>& toggle, Link<RangeRewardList>& list, auto rows,
                  WorldRankArenaTier tier) -> TabPanels::Tab {
      return {toggle.get(), &list->node(), [&list, rows, tier] { list->SetItemList(rows(tier)); }};
    };
    using enum WorldRankArenaTier;
    tabs_.Set(this, {tab(toggleSeason_tier1, weekScrollViewTier1, SeasonRewards, Tier1),
                     tab(toggleSeason_tier2, weekScrollViewTier2, SeasonRewards, Tier2),
                     tab(toggleWar_tier1, pointScrollViewTier1, Points, Tier1),
                     tab(toggleWar_tier2, pointScrollViewTier2, Points, Tier2)});
    tabs_.Choose(0);
  }
  // A row of this table counts for one tier, so the ranges are taken from that tier's rows alone.
  static std::vector<RangeReward> SeasonRewards(WorldRankArenaTier tier) {
    auto rewards = RangesOf(Tables().Worldrankarena.All(&WorldrankarenaScript::rankTier, tier));
    for (auto& reward : rewards) reward.crowned = true;
    return rewards;
  }
  // These rows pay points and no items, so the ranges are filled by hand and sorted by their first
  // rank.
  static std::vector<RangeReward> Points(WorldRankArenaTier tier) {
    std::vector<RangeReward> points;
    for (auto& row : SortedByKey(Tables().Worldrankarenapoint.All(&WorldrankarenapointScript::rankTier, tier),
                                 [](auto& row) { return row.rankRangeStart; }))
      points.push_back({.from = row->rankRangeStart, .to = row->rankRangeEnd, .points = row->arenaPoint});
    return points;
  }
  TabPanels tabs_;
};

}  // namespace
static const RegisteredPopup<PopupRankerWarSeasonReward> season(
    "PopupRankerWarSeasonReward", {.example = Examples::Of<PBRankerWarSeasonReward>([](auto& arg) {
                                     // Set so that the example takes the trophy's path too, which
                                     // the war between guilds skips.
                                     arg.totalRankerwar = true;
                                     arg.preRank = 2;
                                     arg.resourceList = Examples::Rewards();
                                   })});
static const RegisteredPopup<PopupTotalRankerwarSeasonRewardInfo> tables("PopupTotalRankerwarSeasonRewardInfo");
