#pragma once
// The board of a stamp rally: a row of days after the other. Some days have a second reward, for who holds the album.
#include "screens/minigames/game_parts.hpp"

class SummerEventStampRallyItemUI final : public Component {
 public:
  Link<ResourceIconUI> resourceUI{this, "resourceUI"};
  Link<ZWTMPro> itemCountText{this, "itemCountText"}, dayText{this, "dayText"};
  Link<Node> possibleObj{this, "possibleObj"}, lockObj{this, "lockObj"};  // it can be had; only with the album
  Link<StampImage> stampEffect{this, "stampEffect"};

  void Init(const Ref<EventStampRewardScript>& reward);
  void UpdateUI();                                           // as the player's record says
  bool IsLocked() const;
  Task<> Stamp();
  Ref<EventStampRewardScript> info;
};

class SummerEventStampRallyScrollViewItem final : public BaseScrollViewItem<List<Ref<EventStampRewardScript>>> {
 public:
  Link<SummerEventStampRallyItemUI> normalOrigin{this, "normalOrigin"}, premiumOrigin{this, "premiumOrigin"};

  void Init(const List<Ref<EventStampRewardScript>>& days, int) override;
  std::vector<SummerEventStampRallyItemUI*> items;           // by day, the album's after the other one

 private:
  Copies<SummerEventStampRallyItemUI> normal_{normalOrigin}, premium_{premiumOrigin};
};

class SummerEventStampRallyScrollView final
    : public BaseScrollView<SummerEventStampRallyScrollViewItem, List<Ref<EventStampRewardScript>>> {
 public:
  void Show(int stampID);
  void SetPremiumIndexs(std::vector<int> days) { premiumIndexs_ = std::move(days); }  // before it is shown
  void UpdateItemUI();
  std::vector<SummerEventStampRallyItemUI*> GetItemsByDay(int day) const;
  void ShowDay(int day) { Run(GlideTo(day)); }

 private:
  Task<> GlideTo(int day);
  std::optional<std::vector<int>> premiumIndexs_;  // only these days show the album's reward; none: all that have one
};
