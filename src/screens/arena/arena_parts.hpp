#pragma once
// What the screens of the arena show of a player's tier. The first tier is the best.
#include "screens/arena/war_parts.hpp"
#include "ui/party/party_portraits.hpp"
#include "ui/widgets/score_animation.hpp"

namespace Arena {

Ref<ArenaTierInfoScript> MyTier();           // none before the arena is known
List<Ref<ArenaTierInfoScript>> Ladder();     // from the last tier to the best

}  // namespace Arena

// A tier with its emblem, and what it takes to be there
class ArenaTierHeadUI final : public Component {
 public:
  Link<Image> tierMarkImage{this, "tierMarkImage"}, tierNumImage{this, "tierNumImage"};
  Link<ZWTMPro> tierTitle{this, "tierTitle"}, rank{this, "rank"}, score{this, "score"};
  Link<Node> rankObj{this, "rankObj"};

  void Init(const ArenaTierInfoScript& tier, int number, int score, int rank);  // a negative rank isn't asked for
  void Init(const ArenaTierInfoScript& tier, int number) { Init(tier, number, tier.arenaScore, tier.rank); }
  void InitMine();                           // hidden before the player's place is known
  void Appear();
};

// A step of the ladder: how far the player is, and what is won there for the first time
class ArenaTierInfoScrollViewItem final : public BaseScrollViewItem<Ref<ArenaTierInfoScript>> {
 public:
  Link<ArenaTierHeadUI> head{this, "head"};
  Link<Node> pregagueback{this, "pregagueback"}, gagueArrow{this, "gagueArrow"};
  Link<Image> pregague{this, "pregague"};
  Link<Node> selectObj{this, "selectObj"};   // reached
  Link<ResourceRewardScrollView> rewards{this, "rewards"};

  void Init(const Ref<ArenaTierInfoScript>& tier, int index) override;
};
class ArenaTierInfoScrollView final : public BaseScrollView<ArenaTierInfoScrollViewItem, Ref<ArenaTierInfoScript>> {
 public:
  void ShowLadder();                         // from the player's tier on
};

// Won and lost duels
class WinRateUI final : public Component {
 public:
  Link<ZWTMPro> winloseCount{this, "winloseCount"};
  Link<ScoreAnimationUI> winningPerUI{this, "winningPerUI"};
  Link<Image> winningPerGauge{this, "winningPerGauge"};

  void Init(int won, int lost);              // nobody has lost yet: 100 %
};
