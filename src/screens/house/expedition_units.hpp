/*
 * Declares the card for a unit, the list of such cards and the two panels built on them. A card
 * reports only that it was clicked; its list passes this on as OnItemClick with the card, so a
 * panel subscribes once to a list and reads the unit from the card. One panel gathers units before
 * it asks, the other sends a single one. Both keep the request from Init in info_, which their
 * click handlers need.
 */
#pragma once
// Who goes on an expedition. What the units are worth there makes the bonus likely.
#include "core/request_guard.hpp"
#include "screens/house/expedition_rows.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/widgets/animations.hpp"

class AgitExpeditionUnitSelectScrollViewItem final : public BaseScrollViewItem<Ref<UnitData>> {
 public:
  Link<Image> profileImage{this, "profileImage"}, transcendObj{this, "transcendObj"};
  Link<ZWTMPro> nameText{this, "nameText"}, pointText{this, "pointText"};
  Link<Node> recomeUnitEffect{this, "recomeUnitEffect"};  // it knows the way, and is worth more there
  Setting<Color> bonusScoreTextColor{this, "bonusScoreTextColor"}, basicScoreTextColor{this, "basicScoreTextColor"};
  Ref<UnitData> Info;
  // Worth on the current expedition, set by SetBonusScoreGroupID; 0 until then.
  std::int64_t points = 0;
  Event<> clicked;

  void Init(const Ref<UnitData>& unit, int index) override;
  void SetBonusScoreGroupID(int group);

 private:
  void Start() override;
  Copies<Image> stars_{transcendObj};
};
class AgitExpeditionUnitSelectScrollView final
    : public BaseScrollView<AgitExpeditionUnitSelectScrollViewItem, Ref<UnitData>> {
  void InitFirstItem(AgitExpeditionUnitSelectScrollViewItem& item) override {
    // The card is captured by reference, so it has to live as long as this subscription.
    item.clicked.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// One of those who live in the house, who goes alone.
class AgitExpeditionRoomSelectUI final : public Component {
 public:
  Link<AgitExpeditionUnitSelectScrollView> scrollView{this, "scrollView"};
  Link<Node> noneUnitObj{this, "noneUnitObj"};
  Link<Button> closeBtn{this, "closeBtn"};

  void Init(const Ref<Expeditions::Record>& request);

 private:
  void Start() override;
  Ref<Expeditions::Record> info_;
  RequestGuard asked_{this};
};

class AgitExpeditionUnitSelectUI final : public Component {
 public:
  Link<AgitExpeditionUnitSelectScrollView> waitingUnitListScrollView{this, "waitingUnitListScrollView"},
      selectedUnitListScrollView{this, "selectedUnitListScrollView"};
  Link<Node> noneWaitingListObj{this, "noneWaitingListObj"}, noneSelectedListObj{this, "noneSelectedListObj"};
  Link<ZWTMPro> selectUnitCountText{this, "selectUnitCountText"}, pointText{this, "pointText"},
      percentageText{this, "percentageText"};
  Link<Image> gaugeRect{this, "gaugeRect"};
  Link<Node> handleRect{this, "handleRect"};  // at its end
  Link<Button> autoSelectBtn{this, "autoSelectBtn"}, closeBtn{this, "closeBtn"}, startBtn{this, "startBtn"};
  Link<Node> recomeUnitParent{this, "recomeUnitParent"};
  Link<AgitExpeditionRecomUnitProfileUI> recomeUnitOrigin{this, "recomeUnitOrigin"};

  void Init(const Ref<Expeditions::Record>& request);

 private:
  using Units = std::vector<Ref<UnitData>>;
  void Start() override;
  void UpdateUI();
  bool Full() const;  // no more may go, or need to
  void Take(const Ref<UnitData>& unit);
  void TakeByHand(const Ref<UnitData>& unit);
  void Return(const Ref<UnitData>& unit);
  void AutoSelect();
  void Confirm();
  std::int64_t Points() const;
  bool Chosen(const UnitData& unit) const;

  Ref<Expeditions::Record> info_;
  // Init fills free_ with the units at home, best first. chosen_ is a part of it in the order of
  // taking, and its first unit is the leader.
  Units free_, chosen_;
  // How many units the request's grade allows; at 0 the choice counts as full.
  int most_ = 0;
  Copies<AgitExpeditionRecomUnitProfileUI> recommended_{recomeUnitOrigin};
  // Handles to the portraits in recommended_, refilled together with them by ShowRecommended, so
  // that UpdateUI can tick those chosen.
  std::vector<Handle<AgitExpeditionRecomUnitProfileUI>> portraits_;
  RequestGuard asked_{startBtn};
};
