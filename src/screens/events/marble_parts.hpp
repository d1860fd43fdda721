#pragma once
// What a dice board consists of: its cells, its die, and the rewards for each round.
#include "core/request_guard.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/reward_list.hpp"

class MarblePointUI final : public Component {               // a cell
 public:
  Setting<int> point{this, "point"};
  Link<ResourceRewardUI> rewardUI{this, "rewardUI"};
  Link<Node> oneMoreObj{this, "oneMoreObj"};                 // who stops here rolls again,
  Link<ZWTMPro> nextText{this, "nextText"}, backText{this, "backText"};  // or goes on, or back

  void Init(const Ref<EventMarblePointInfoScript>& row);
  int NextPoint() const { return row_ ? row_->nextPoint : 1; }

 private:
  Ref<EventMarblePointInfoScript> row_;
};

class DiceRollAnimation final : public Component {
 public:
  Link<Label> resultDice{this, "resultDice"};
  Setting<Ref<AudioClip>> diceRollClip{this, "diceRollClip"}, diceRoollResultClip{this, "diceRoollResultClip"};
  Task<> Roll(int roll);                                     // shows faces until the die lies still
};

// The reward for so many rounds; a tap takes it.
class EventMarbleCompleteRewardScrollViewItem final : public BaseScrollViewItem<Ref<EventMarbleCompleteInfoScript>> {
 public:
  Link<ZWTMPro> txtTitle{this, "txtTitle"};
  Link<ResourceRewardScrollViewItem> reward01{this, "reward01"};
  Link<Button> takeBtn{this, "takeBtn"};

  void Init(const Ref<EventMarbleCompleteInfoScript>& row, int index = 0) override;
  int Rounds() const { return Info->completeCount; }

 private:
  void Start() override;
  void UpdateUI();
  bool IsReady() const;
  Ref<EventMarbleCompleteInfoScript> Info;
  RequestGuard asked_{takeBtn};
};

class EventMarbleCompleteRewardScrollView final
    : public BaseScrollView<EventMarbleCompleteRewardScrollViewItem, Ref<EventMarbleCompleteInfoScript>> {
 public:
  void ShowNext(int rewardCycle) { Run(ScrollTo(rewardCycle)); }  // glides to the first reward that wasn't taken yet

 private:
  Task<> ScrollTo(int rewardCycle);
};
