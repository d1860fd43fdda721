// What the world bosses pay: for ranks, for hit points that everybody took from them, for one's own damage; and what a
// season has brought the player.
#include "model/lists.hpp"
#include "model/popups/bosses.hpp"
#include "model/rules/numbers.hpp"
#include "screens/bosses/boss_parts.hpp"
#include "state/bosses/world_boss.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/rewards/reward_show.hpp"
#include "ui/text/ranks.hpp"
#include "ui/widgets/tab_choice.hpp"

using Defines::WorldBossDungeonType;

// Builds reward lists from the boss tables and shows what a season has paid out. In the first
// popup each tab makes its rows anew from arg->bossType and hands them to one shared list; the
// second lists how often each rank band may buy some goods. The three season popups share
// SeasonReward: they write the title and, where there is one, the rank, then call Begin, which
// starts the closing delay, adds the items and runs the show.
constexpr int MainBossRewards = 44079, BossRewards = 44078, UpToAtRank = 941019, FinalRank = 44486, RankLine = 44485,
              RankOfRow = 44484, PlainNumber = 61372;

namespace {

using DataManager::MainWorldBoss, DataManager::GetWorldBossInfoScript;

class PopupWorldBossDungeonRewardInfo final : public PopupOf<PBWorldBossDungeonRewardInfo> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"};
  Link<Toggle> toggleRanking{this, "toggleRanking"}, toggleDieTime{this, "toggleDieTime"},
      toggleScoreReward{this, "toggleScoreReward"}, toggleMainBossDieReward{this, "toggleMainBossDieReward"};
  Link<BossRewardList> rewards{this, "rewards"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    bool main = arg->bossType == MainWorldBoss;
    titleText->SetStringID(main ? MainBossRewards : BossRewards);
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    // The main boss has tabs for damage goals and for its defeat, the other bosses have one for
    // hit points; the ranking tab is there for both. The hidden tabs' callbacks can therefore
    // count on the right kind of boss.
    toggleDieTime->node().SetActive(!main);
    toggleScoreReward->node().SetActive(main);
    toggleMainBossDieReward->node().SetActive(main);
    FollowTabs(this, {{toggleRanking, [this] { rewards->SetItemList(OfRanks()); }},
                      {toggleDieTime, [this] { rewards->SetItemList(OfHitPoints()); }},
                      {toggleScoreReward, [this] { rewards->SetItemList(OfDamage()); }},
                      {toggleMainBossDieReward, [this] { rewards->SetItemList(OfDefeat()); }}});
  }
  using Rows = std::vector<BossReward>;

  Rows OfRanks() const {
    auto bands = Tables().WorldBossRankingReward.All(&WorldBossRankingRewardScript::BossType, arg->bossType);
    // Sorted by the start of each band, so the best ranks come first whatever order the table has.
    std::ranges::stable_sort(bands, {}, [](auto& band) { return band->rankStart; });
    Rows rows;
    for (auto& band : bands)
      rows.emplace_back(RankReward(band->rankStart, band->rankEnd, RewardsOf(*band))).crowned = true;
    return rows;
  }
  Rows OfHitPoints() const {
    Rows rows;
    // Not sorted here: the rows keep the order in which GetWorldBossSections gives them.
    for (auto& section : DataManager::GetWorldBossSections(arg->bossType)) rows.push_back(RewardOf(*section));
    return rows;
  }
  Rows OfDamage() const {
    // The player's own damage to the main boss, which is also the boss whose goals are listed, as
    // this tab is visible for no other.
    auto dealt = ZKUserInfo::my.worldBossDungeonInfo->GetWorldBossDungeonUserDeal(MainWorldBoss);
    auto goals = Tables().WorldBossScoreReward.All(&WorldBossScoreRewardScript::BossType, arg->bossType);
    std::ranges::stable_sort(goals, {}, [](auto& goal) { return goal->TotalDamage; });
    Rows rows;
    bool beaten = DataManagerExtension::IsMainWorldBossDie(*GetWorldBossInfoScript(MainWorldBoss));
    for (auto& goal : goals) {
      auto items = RewardsOf(*goal);
      // Becomes 1 when the boss still lives and the goal has a second item, otherwise 0. With two
      // items and a living boss it is 1; with one item it is 0. Both items stay in the row, unlike
      // in the result popup's roll, which drops the second.
      int locked = !beaten && items.size() > 1;              // the second comes with the boss's defeat
      // A goal counts as reached from its exact value on: 5000 dealt meets a goal of 5000. The
      // test for dealt > 0 keeps a goal of 0 from being marked for a player who has done no
      // damage.
      rows.push_back(
          {Extension::ValueToString(goal->TotalDamage), items, dealt > 0 && dealt >= goal->TotalDamage, locked});
    }
    return rows;
  }
  Rows OfDefeat() const {
    // The defeat reward is the main boss's section row whose sectionHP is 1. If there is none, the
    // tab shows an empty list.
    auto whole = Tables().WorldBossSectionReward.Find(
        &WorldBossSectionRewardScript::BossType, MainWorldBoss, [](auto& row) { return row.sectionHP == 1; });
    return whole ? Rows{{Managers::String().GetString(GetWorldBossInfoScript(MainWorldBoss)->bossNameID),
                         RewardsOf(*whole)}}
                 : Rows();
  }
};

// How often a rank may buy some goods
class PopupWorldBossRankingRewardList final : public PopupOf<PBWorldBossRankingRewardList> {
 public:
  Link<BossRewardList> scroll{this, "scroll"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Close(); });
    std::vector<BossReward> rows;
    // Missing shop info leaves rows empty, just as goods without any rank band do, and both cases
    // end in the Close below.
    if (arg->info)
      for (auto& band : Tables().WorldbossRanking.All(&WorldbossRankingScript::goodsID, arg->info->goodsID))
        rows.push_back({Format(Managers::String().GetString(UpToAtRank), RankBand(band->startRank, band->endRank),
                               band->buyCount)});
    // Closes itself before the list is filled, so an empty popup never stays open.
    if (rows.empty()) return Close();
    scroll->SetItemList(rows);
  }
};

// What a season has brought -------------------------------------------------------------------------

// It stays a moment before it can be closed.
template <class Arg>
class SeasonReward : public RewardShow<Arg> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, rankText{this, "rankText"};
  Link<Button> closeBtn{this, "closeBtn"};

  // Both the back button and closeBtn come through here, so neither can close the popup before the
  // time set in Begin has passed.
  void PressBackButton() override { if (Clock::Real() >= closes_) this->Close(); }
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    // Decided at compile time: only an Arg with a subjectYes member gets this call, so the other
    // argument types need no such field. Even then the callback may be empty and is tested first.
    if constexpr (requires { this->arg->subjectYes; }) if (this->arg->subjectYes) this->arg->subjectYes();
  }

 protected:
  // The rank only decides whether rankText is visible; its words come from TellRank. stays is in
  // the unit of Clock::Real and counts from this call.
  void Begin(const List<Ref<ItemData>>& items, int rank, float stays) {
    closes_ = Clock::Real() + stays;
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    rankText->node().SetActive(rank > 0);
    int place = 0;
    // Empty entries are skipped without using up a place: from A, nothing, B come A at 0 and B at
    // 1.
    for (auto& item : items) if (item) this->AddReward(*item, place++, -1);
    this->Run(this->Show());
  }
  void TellRank(WorldBossDungeonType boss, int rank) {
    // The string has to be chosen before SetText below puts the rank into it. The main boss and
    // VivAzoHard have their own wording, and every other boss shares RankOfRow.
    rankText->SetStringID(boss == MainWorldBoss                      ? FinalRank
                          : boss == WorldBossDungeonType::VivAzoHard ? RankLine
                                                                     : RankOfRow);
    rankText->SetText(rank);
  }
  void TellBoss(WorldBossDungeonType boss, bool beaten) {
    auto row = GetWorldBossInfoScript(boss);
    // Without a row the title stays as it is.
    if (!row) return;
    // For a beaten boss titleText keeps the string it already has, and only the name is filled in.
    // Otherwise the string is swapped first.
    if (!beaten) titleText->SetStringID(PlainNumber);
    titleText->SetText(Managers::String().GetString(row->bossNameID));
  }

 private:
  double closes_ = 0;
};

class PopupWorldBossDungeonClear final : public SeasonReward<PBWorldBossDungeonClear> {
  void Start() override {
    auto row = GetWorldBossInfoScript(arg->bossType);
    // A missing row counts as not beaten; TellBoss finds no row either then and changes nothing.
    TellBoss(arg->bossType, row && DataManagerExtension::IsWorldBossDie(*row));
    TellRank(arg->bossType, arg->preRank);
    // A preRank of 0 hides the line that TellRank has just written.
    Begin(arg->resourceItemDataList, arg->preRank, 1);
    Tweens::FadeIn(node(), 1);
  }
};
class PopupWorldBossMainBossKillReward final : public SeasonReward<PBWorldBossMainBossKillReward> {
  void Start() override {
    TellBoss(arg->bossType, true);
    // Rank 0 hides rankText, as this reward has no rank to tell.
    Begin(arg->resourceItemDataList, 0, 1);
    Tweens::FadeIn(node(), 1);
  }
};
class PopupWorldBossRankReward final : public SeasonReward<PBWorldBossRankReward> {
  void Start() override {
    TellBoss(arg->bossType, false);
    TellRank(arg->bossType, arg->preRank);
    // The maximum only keeps the rank line visible; the number in it is the real preRank, already
    // written by TellRank. This popup also holds for 2 where the other two hold for 1.
    Begin(arg->resourceList, std::max(1, arg->preRank), 2);
  }
};

}  // namespace
static const RegisteredPopup<PopupWorldBossDungeonRewardInfo> info(
    "PopupWorldBossDungeonRewardInfo",
    {.example = Examples::Of<PBWorldBossDungeonRewardInfo>([](auto& arg) { arg.bossType = MainWorldBoss; })});
static const RegisteredPopup<PopupWorldBossRankingRewardList> purchases(
    "PopupWorldBossRankingRewardList", {.example = Examples::Of<PBWorldBossRankingRewardList>([](auto& arg) {
                                          arg.info = New<ShopInfo>();
                                          // Taken from the first row of the ranking table, so the
                                          // example finds at least one band and doesn't close at
                                          // once.
                                          arg.info->goodsID = Tables().WorldbossRanking.Rows()[0]->goodsID;
                                        })});
static const RegisteredPopup<PopupWorldBossDungeonClear> clear(
    "PopupWorldBossDungeonClear", {.example = Examples::Of<PBWorldBossDungeonClear>([](auto& arg) {
                                     arg.bossType = WorldBossDungeonType::VivAzo;
                                     arg.preRank = 2;
                                     arg.resourceItemDataList = Examples::Rewards();
                                   })});
static const RegisteredPopup<PopupWorldBossMainBossKillReward> kill("PopupWorldBossMainBossKillReward", {
    .example = Examples::Of<PBWorldBossMainBossKillReward>([](auto& arg) {
      arg.bossType = MainWorldBoss;
      arg.resourceItemDataList = Examples::Rewards();
    })});
static const RegisteredPopup<PopupWorldBossRankReward> ranked("PopupWorldBossRankReward", {
    .example = Examples::Of<PBWorldBossRankReward>([](auto& arg) {
      arg.bossType = MainWorldBoss;
      arg.preRank = 3;
      arg.resourceList = Examples::Rewards();
    })});
