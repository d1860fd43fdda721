#pragma once
// The bosses of the week as cards to choose from. Each can be fought on some days, from a floor of the
// training on.
#include "screens/bosses/boss_scores.hpp"
#include "ui/widgets/content_red_dot.hpp"

class BossScoreDungeonListScrollViewItem final : public BaseScrollViewItem<Ref<BossScoreInfoScript>> {
 public:
  Link<Image> bossImage{this, "bossImage"}, bestScoreImage{this, "bestScoreImage"};
  Link<ZWTMPro> titleText{this, "titleText"}, descText{this, "descText"}, dayofWeekText{this, "dayofWeekText"};
  Link<ZWTMPro> bestScore{this, "bestScore"}, recommandPower{this, "recommandPower"};
  Link<ZWTMPro> lockText{this, "lockText"};  // the floor that opens it
  Link<ZWTMPro> remainOpenTimeText{this, "remainOpenTimeText"};
  Link<ResourceRewardScrollView> rewardScrollView{this, "rewardScrollView"};
  Link<Button> selectBtn{this, "selectBtn"};
  Link<ContentRedDot> redDot{this, "redDot"};
  Ref<BossScoreInfoScript> info;

  void Init(const Ref<BossScoreInfoScript>& boss, int) override;

 private:
  void Start() override { Run(Follow()); }
  Task<> Follow();
  void UpdateText();
};

class BossScoreDungeonListScrollView final
    : public BaseScrollView<BossScoreDungeonListScrollViewItem, Ref<BossScoreInfoScript>> {
  void InitFirstItem(BossScoreDungeonListScrollViewItem& card) override {
    card.selectBtn->clicked.Subscribe(this, [this, &card] { OnItemClick.Fire(&card); });
  }
};
