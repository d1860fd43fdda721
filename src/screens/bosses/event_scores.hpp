#pragma once
// The bosses of the newcomers' event pay for two scores each: that of every fight, and that of fights with
// the event's companion in the party. A row shows what both earn at one score.
#include "screens/bosses/boss_parts.hpp"

struct EventScoreReward {
  struct Part {
    List<Ref<ItemData>> items;
    bool reached = false, isNew = false;
  };
  std::int64_t score = 0;
  Part basic, special;
};

class EventScoreRewardScrollViewItem final : public BaseScrollViewItem<EventScoreReward> {
 public:
  Link<ZWTMPro> scoreText{this, "scoreText"};
  Link<ResourceRewardScrollView> normalRewardScrollView{this, "normalRewardScrollView"},
      specialRewardScrollView{this, "specialRewardScrollView"};
  Link<Node> normalNewObj{this, "normalNewObj"}, specialNewObj{this, "specialNewObj"};
  Link<Node> completeEffectObj{this, "completeEffectObj", Optional};  // both are new

  void Init(const EventScoreReward& reward, int) override;
  bool reached = false;
};
class EventScoreRewardScrollView final : public RewardSteps<EventScoreRewardScrollViewItem, EventScoreReward> {};
