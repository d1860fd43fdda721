#pragma once
// What the lobbies of all boss modes are made of: who the boss is, how much of him is left, rankings, and lists of
// rewards.
#include "model/rules/rewards.hpp"
#include "state/icons.hpp"
#include "ui/lists/base_recycle_able_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/widgets/guild_mark.hpp"
#include "ui/widgets/rank_badge.hpp"
#include "ui/widgets/reward_list.hpp"
#include "ui/widgets/skill_icon.hpp"
#include "ui/widgets/unit_profile.hpp"

using ExtendedHelper::ItemsOf, ExtendedHelper::RewardsOf;

class BossProfile final : public Component {
 public:
  Link<ResourceProfileUI> profileImage{this, "profileImage"};
  Link<ZWTMPro> bossNameText{this, "bossNameText"}, bossLevelText{this, "bossLevelText"};
  Link<Image> elementIcon{this, "elementIcon"}, regionTypeIcon{this, "regionTypeIcon"};
  Link<SkillIconUI> skillIcon1{this, "skillIcon1"}, skillIcon2{this, "skillIcon2"}, skillIcon3{this, "skillIcon3"},
      skillIcon4{this, "skillIcon4"};

  void Init(int unitID, int level, int skillLevel, int nameID = 0);  // without a name his own
};

class BossHitPoints final : public Component {
 public:
  Link<ZWTMPro> hpText{this, "hpText"}, percentText{this, "percentText"};
  Link<Image> progress{this, "progress"};
  Link<Image> hpSectionDotObj{this, "hpSectionDotObj"};      // where the next reward lies

  void Show(std::int64_t left, std::int64_t most,
            const std::vector<float>& sections = {});        // these as shares that were taken
  void Init(const WorldBossInfoScript& boss);                // of a boss that all players fight

 private:
  Copies<Image> sections_{hpSectionDotObj};
};

class BossImmunity final : public Component {  // what does him no harm
 public:
  Link<Image> monsterImmune1{this, "monsterImmune1"}, monsterImmune2{this, "monsterImmune2"};

  void Show(int first, int second);          // 0: none
};

Task<> FadeAndClose(Handle<PopupBase> popup);

// Rankings ------------------------------------------------------------------------------------------

struct BossRank {                          // of a player, or of a guild
  static constexpr std::int64_t None = -1;
  int rank = 0;
  std::int64_t value = 0;                  // damage, score or points
  std::string name, guild;
  int picture = 0, border = 0;
  std::optional<int> channel;
  std::int64_t experience = 0;
  std::int64_t accountID = 0;
  Defines::PartyType party = Defines::PartyType::UNKNOWN;  // that others may look at
  bool artificial = false;                 // nobody plays him
  bool podium = false;                     // the first three stand out,
  bool crowned = false;                    // and more so where points decide a season
  int phase = 0;
  std::int64_t power = 0;                  // of the party that fought
  float share = 0;                         // of the boss's hit points, in percent
  std::string instead;                     // told in place of the rank
  List<Ref<ItemData>> rewards;             // that the rank brings
  struct Emblem { int logo, color; };
  std::optional<Emblem> emblem;            // of a guild

  static BossRank Of(int rank, std::int64_t value, const AccountSimpleData& player);
};

class BossRankRow final : public Component {
 public:
  Link<Image> rankBack{this, "rankBack"};
  Link<RankBadge> rank{this, "rank"};
  Link<ResourceSmallProfileUI> profile{this, "profile"};
  Link<GuildSmallMarkUIVer2> guildMark{this, "guildMark"};
  Link<Label> nameText{this, "nameText"}, guildNameText{this, "guildNameText"};
  Link<ZWTMPro> phaseText{this, "phaseText"}, battlePointText{this, "battlePointText"},
      damagePercentText{this, "damagePercentText"};
  Link<ZWTMPro> levelText{this, "levelText"}, valueText{this, "valueText"}, channelNameText{this, "channelNameText"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};
  Link<Button> userInfoBtn{this, "userInfoBtn"};

  void Init(const BossRank& place);

 private:
  void Start() override;
  BossRank place_;
};
class BossRankList final : public BaseRecycleAbleScrollView<BossRankRow, BossRank> {
 public:
  Setting<float> fadeTime{this, "fadeTime", 0};              // in which a row comes in

  void Show(const std::vector<BossRank>& places) { SetItemList(places); ReloadData(); }

 private:
  void SetItem(BossRankRow& row, int index) override;
  void CreatePoolItem(BossRankRow& row) override;
};

// Rewards -------------------------------------------------------------------------------------------

struct BossReward {
  std::string goal;                        // what they are for
  List<Ref<ItemData>> items;
  bool reached = false;
  int locked = 0;                          // so many of the last ones can't be had yet
  bool isNew = false;                      // reached just now
  int medal = 0;                           // of the first three places: it stands for the goal
  bool crowned = false;                    // the medal of who wins a season
  std::optional<Icons::Icon> mark;         // that stands before it and tells whether it is reached
};
BossReward RewardOf(const WorldBossSectionRewardScript& section, bool reached = false);
BossReward RankReward(int from, int to, List<Ref<ItemData>> items);

class BossRewardRow final : public BaseScrollViewItem<BossReward> {
 public:
  Link<ZWTMPro> goalText{this, "goalText"};
  Link<RankBadge> rank{this, "rank"};
  Link<Image> bossIcon{this, "bossIcon"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};
  Link<Node> reachedObj{this, "reachedObj"}, newObj{this, "newObj"};

  void Init(const BossReward& reward, int) override;
  void SetReached(bool reached, bool isNew);
  bool reached = false;
};

template <class Row, class Reward>
class RewardSteps : public BaseScrollView<Row, Reward> {     // the smallest first
 public:
  Task<> ScrollToLast() {                  // of those that are reached
    co_await EndOfFrame();                 // the rows have their places by then
    auto& rows = this->GetItem();
    auto last = std::ranges::find_if(rows.rbegin(), rows.rend(), [](auto& row) { return row && row->reached; });
    if (last != rows.rend()) this->View().ScrollTo(*(*last)->node().rect());
  }
};
class BossRewardList final : public RewardSteps<BossRewardRow, BossReward> {};

// What a score has newly reached: it counts up, then the rewards light up one after the other. A press shows all at
// once.
class BossRewardRoll final : public Component {
 public:
  Link<ZWTMPro> scoreText{this, "scoreText"};
  Link<BossRewardList> rewards{this, "rewards"};
  Link<Button> skipBack{this, "skipBack"};

  struct Goal { std::int64_t score; BossReward reward; };
  Task<> Play(std::vector<Goal> goals, std::int64_t before, std::int64_t after);

 private:
  void Start() override { skipBack->clicked.Subscribe(this, [this] { skips_ = true; }); }
  bool skips_ = false;
};
