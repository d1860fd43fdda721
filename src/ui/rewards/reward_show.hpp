#pragma once
// Popups that show what the player has just received: a row of rewards that fly in one after another.
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/canvas_fit.hpp"
#include "ui/widgets/reward_marks.hpp"

struct RowPace {                                             // in seconds
  float start = 0.2f, fade = 0.3f, step = 0.05f;
  float rest = 0.3f;                                         // for all that don't fly in
};

template <class Arg>
class RewardShow : public PopupOf<Arg> {
 public:
  Link<Node> materialLayout{this, "materialLayout"};         // holds the row
  Link<Node> flyPosition{this, "flyPosition"};               // the first ones come from there
  Link<ScrollView> scrollRect{this, "scrollRect"};
  Link<ResourceRewardUI> origin{this, "origin"};
  Setting<int> firstViewCount{this, "firstViewCount", 8};    // so many fly in, the others are revealed one by one

 protected:
  ResourceRewardUI& AddReward(const ItemData& item, int place, std::int64_t uid) {
    auto& cell = AddCell(origin->node(), place);
    auto& reward = *cell.template Get<ResourceRewardUI>();
    reward.Init(item.ItemType, item.ItemCount, item.enhance, item.awake, uid);
    return reward;
  }
  Node& AddCell(const Node& original, int place);            // transparent until the show brings it
  // The effect of a cell comes with it instead of after its pause.
  Task<> Show(bool effectFirst = false, RowPace pace = {});
  void OnClosePopup() override {                             // maybe by itself, while a tooltip explains a reward
    Managers::Popup().ClosePopupBox(Define::EPOPUP_TYPE::PopupToolTipTouchOff);
    PopupOf<Arg>::OnClosePopup();
  }
};

Node& AddHiddenCell(const Node& original, Node& row, bool active);
Task<> ShowRewardRow(Handle<Node> row, Handle<Node> from, Handle<ScrollView> view, int flying, bool effectFirst,
                     RowPace pace);

template <class Arg>
Node& RewardShow<Arg>::AddCell(const Node& original, int place) {
  return AddHiddenCell(original, *materialLayout, place < firstViewCount);
}
template <class Arg>
Task<> RewardShow<Arg>::Show(bool effectFirst, RowPace pace) {
  return ShowRewardRow(materialLayout, flyPosition, scrollRect, firstViewCount, effectFirst, pace);
}

inline constexpr std::int64_t UnitExpItem = 2'001'000;       // shown as a line of text, not as a reward
