#pragma once
// The stories of an event: which can be played, what they bring, and the way in. The event's screen fills the list with
// its rows of EventDungeonInfo.
#include "ui/widgets/reward_list.hpp"

class EventScenarioScrollViewItem : public BaseScrollViewItem<Ref<EventDungeonInfoScript>> {
 public:
  enum class E_STATE { NORMAL, COMPLETE, LOCK };
  Links<Node> bxObj{this, "bxObj", Optional}, iconObj{this, "iconObj", Optional};  // frame and icon, by state
  Link<Node> currentEffect{this, "currentEffect"};           // it can be played
  // The scenario's title, one for each state.
  Link<ZWTMPro> nonClearText{this, "nonClearText"}, clearText{this, "clearText"}, lockText{this, "lockText"};
  Link<Button> btnPlay{this, "btnPlay"}, btnRetry{this, "btnRetry"}, btnLock{this, "btnLock"};
  Link<ResourceRewardScrollView> rewardList{this, "rewardList"};
  Link<Image> backGround{this, "backGround"};                // for stories that have a picture
  Ref<EventDungeonInfoScript> info;

  void Init(const Ref<EventDungeonInfoScript>& story, int index) override;
  E_STATE GetScenarioState() const;

 protected:
  void Start() override;
  virtual std::string WhyLocked() const;     // while the event runs

 private:
  void Enter();
  void NotOpenScenario() const;
  bool IsRunning() const;                    // the event is
};

// One that unfolds its rewards while it is selected, for templates that want it: no screen uses it yet.
class TicketWarScenarioScrollViewItem final : public EventScenarioScrollViewItem {
 public:
  // Frames and icons; others take their place when selected.
  Link<Node> bxParent{this, "bxParent"}, iconParent{this, "iconParent"};
  Link<Node> bxSelectObj{this, "bxSelectObj"}, iconSelectObj{this, "iconSelectObj"},
      glowSelectObj{this, "glowSelectObj"};
  Link<RectTransform> rewardRt{this, "rewardRt"};
  Setting<Define::EventDungeonDifficult> minDif{this, "minDif"};  // the one that the event begins with

  void Select() { Mark(true); }
  void Deselect() { Mark(false); }

 private:
  void Awake() override;
  std::string WhyLocked() const override;
  void Mark(bool selected);
  Vec2 folded_;
};

class EventScenarioScrollView final
    : public BaseRemindScrollView<EventScenarioScrollViewItem, Ref<EventDungeonInfoScript>> {
 public:
  EventScenarioScrollViewItem* GetDungeonScrollViewItem(std::int64_t dungeonID) const;
};
