#pragma once
// The week's ranking at a boss, and what its places earn. Of the third boss the guilds are ranked, too.
#include "screens/bosses/boss_scores.hpp"

class BossScoreDungeonWeekRankUI final : public Component {
 public:
  Link<Toggle> toggleRank{this, "toggleRank"}, toggleReward{this, "toggleReward"};
  Link<Node> subTabObj{this, "subTabObj"};
  Link<Toggle> playerRankToggle{this, "playerRankToggle"}, totalGuildRankToggle{this, "totalGuildRankToggle"};
  Link<BossRankList> rankScrollView{this, "rankScrollView"};
  Link<BossRewardList> rankRewardScrollView{this, "rankRewardScrollView"};
  Link<Node> rankNoneOnj{this, "rankNoneOnj"};
  Link<Button> closeBtn{this, "closeBtn"};

  void Init(BossScores::Boss boss);

 private:
  void Start() override;
  void OnEnable() override { Show(); }
  void Show();
  std::vector<BossRank> Places() const;
  bool OfGuilds() const { return subTabObj->ActiveSelf() && totalGuildRankToggle->isOn; }

  BossScores::Boss boss_{};
};

std::vector<BossRank> BossScoreRankers(BossScores::Boss boss);  // of this week, the first one first
