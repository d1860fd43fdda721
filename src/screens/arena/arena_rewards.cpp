// What the arena pays: the end of a season, and a tier that was reached for the first time.
#include "model/popups/arena.hpp"
#include "screens/arena/arena_parts.hpp"
#include "state/arena/rankings.hpp"
#include "state/chosen.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"

namespace {

// The popups of this file that show season rewards all take them from here, so they agree on which
// columns of the tier are paid.
List<Ref<ItemData>> SeasonItems(const ArenaTierInfoScript& tier) {
  return ItemsOf({{tier.seasonReward1Type, tier.seasonReward1Count},
                  {tier.seasonReward2Type, tier.seasonReward2Count},
                  {tier.seasonReward3Type, tier.seasonReward3Count}});
}

class PopupArenaGetSeasonReward final : public PopupBase {
 public:
  Link<ArenaTierHeadUI> tier{this, "tier"};
  Link<WinRateUI> winRate{this, "winRate"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // Takes the claimed reward out and leaves the slot empty, so a later opening can't show the
    // same one again. An unset slot and a null reward both end up as null here.
    auto claimed = std::exchange(Chosen<Ref<ArenaSeasonRewardData>>, {}).value_or(nullptr);
    // The tier comes from the score and rank in the claimed data, not from the player's present
    // place, which MyTier would use.
    auto row = claimed ? DataManager::TryGetArenaTierInfo(claimed->arenaScore, claimed->arenaRank) : nullptr;
    // Nothing claimed and no matching tier end the same way: the popup closes before a row is
    // read.
    if (!row) return Close();
    tier->Init(*row, row->tier, claimed->arenaScore, claimed->arenaRank);
    rewards->SetItemList(SeasonItems(*row));
    // The wins and losses come from the current play data rather than from the claimed reward, so
    // they are left out when that data isn't there.
    if (auto& play = ZKUserInfo::my.arenaPlayRankData) winRate->Init(play->arenaWin, play->arenaLose);
  }
};

// The same at a glance, before it is claimed: what the tier asked for, and what it earns.
class PopupArenaSeasonReward final : public PopupBase {
 public:
  Link<ArenaTierHeadUI> tier{this, "tier"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // Read in place and not cleared, unlike the claimed reward above, so this popup can be opened
    // again with the same data.
    auto& season = ZKUserInfo::my.arenaSeasonRewardData;
    auto row = season ? DataManager::TryGetArenaTierInfo(season->arenaScore, season->arenaRank) : nullptr;
    if (!row) return Close();
    // The short Init shows the score and rank that the tier asks for; the player's own season
    // score serves only to find the row.
    tier->Init(*row, row->tier);
    rewards->SetItemList(SeasonItems(*row));
  }
};

class ArenaTierRewardScrollViewItem final : public BaseScrollViewItem<Ref<ArenaTierInfoScript>> {
 public:
  Link<ArenaTierHeadUI> head{this, "head"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};

  // A row doesn't depend on the player, so the list can be shown before their place in the arena
  // is known.
  void Init(const Ref<ArenaTierInfoScript>& tier, int) override {
    head->Init(*tier, tier->tier);
    rewards->SetItemList(SeasonItems(*tier));
  }
};
class ArenaTierRewardScrollView final : public BaseScrollView<ArenaTierRewardScrollViewItem, Ref<ArenaTierInfoScript>> {
};

class PopupArenaTierReward final : public PopupBase {
 public:
  Link<ArenaTierRewardScrollView> tiers{this, "tiers"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // The whole ladder in its usual order, from the last tier to the best, without scrolling to
    // the player's own.
    tiers->SetItemList(Arena::Ladder());
  }
};

// The argument only tells the direction of the change and what to do afterwards. The tier itself
// is the one the player holds when the popup starts, so their score and rank must be up to date by
// then.
class PopupArenaTierUp final : public PopupOf<PBArenaTierUp> {
 public:
  Link<ZWTMPro> tierUpTitle{this, "tierUpTitle"};
  Link<ArenaTierHeadUI> tier{this, "tier"};
  Link<ResourceRewardScrollView> rewards{this, "rewards"};
  Link<Button> closeBtn{this, "closeBtn"};

  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // The callback runs after the base has done its part of the closing. It may be empty, hence
    // the check.
    if (arg->subject) arg->subject();
  }

 private:
  void Start() override {
    constexpr int RankRose = 14054, RankFell = 14053;
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    auto mine = Arena::MyTier();
    // Without a tier there is nothing to show, and the lines below would read through null.
    if (!mine) return Close();
    tierUpTitle->SetStringID(arg->TierUp ? RankRose : RankFell);
    tier->Init(*mine, mine->tier);
    rewards->SetItemList(ItemsOf(
        {{mine->achiveReward1Type, mine->achiveReward1count}, {mine->achiveReward2Type, mine->achiveReward2count}}));
  }
};

// Shared by the examples that need a player with a place in the arena. 17 won and 8 lost make a
// rate of 68 %.
void ExamplePlayer() {
  auto play = ZKUserInfo::my.arenaPlayRankData = New<ArenaPlayRankData>();
  play->arenaScore = 1430, play->arenaRank = 312, play->arenaWin = 17, play->arenaLose = 8;
}

}  // namespace
static const Registered<ArenaTierRewardScrollViewItem> row("ArenaTierRewardScrollViewItem");
static const Registered<ArenaTierRewardScrollView> rows("ArenaTierRewardScrollView");
static const RegisteredPopup<PopupArenaGetSeasonReward> season("PopupArenaGetSeasonReward", {.example = [] {
  // The claimed reward goes through Chosen, because Start reads it from there and not from the
  // argument. Its score of 1650 differs from the player's 1430, which shows that the two are kept
  // apart.
  ExamplePlayer();
  auto claimed = New<ArenaSeasonRewardData>();
  claimed->arenaScore = 1650, claimed->arenaRank = 120;
  Chosen<Ref<ArenaSeasonRewardData>> = claimed;
  return New<PopupArg>();
}});
static const RegisteredPopup<PopupArenaSeasonReward> glance("PopupArenaSeasonReward", {.example = [] {
  // Start reads this record from the user info, so the argument can stay empty.
  ZKUserInfo::my.arenaSeasonRewardData = New<ArenaSeasonRewardData>();
  ZKUserInfo::my.arenaSeasonRewardData->arenaScore = 1650, ZKUserInfo::my.arenaSeasonRewardData->arenaRank = 120;
  return New<PopupArg>();
}});
static const RegisteredPopup<PopupArenaTierReward> tiers("PopupArenaTierReward");
static const RegisteredPopup<PopupArenaTierUp> change(
    "PopupArenaTierUp", {.example = Examples::Of<PBArenaTierUp>([](auto&) { ExamplePlayer(); })});
