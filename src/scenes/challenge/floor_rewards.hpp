#pragma once
// What a challenge floor brings: for clearing it, and as treasures on the way.
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/reward_cell.hpp"

class IngameChallengeMissionInfoUI final : public Component {
 public:
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<ZWTMPro> treasureText{this, "treasureText"};
  void Init(int floorNumber);

 private:
  Copies<ResourceRewardUI> rewards_{rewardUI};
};
