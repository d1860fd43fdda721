#pragma once
// The panels that let the chosen piece of equipment grow: what it is, what the next step costs, one button. They differ
// in the step and in what they show of it.
#include "core/request_guard.hpp"
#include "screens/equipment/selection.hpp"
#include "ui/items/cost_view.hpp"
#include "ui/items/equip_item_ui.hpp"
#include "ui/lists/base_delay_ui.hpp"

// An item's picture, name, rarity and kind
class ItemHead {
 public:
  explicit ItemHead(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<EquipItemUI> itemCard{owner_, "itemCard"};
  Link<ZWTMPro> nameText{owner_, "nameText"}, rarityText{owner_, "rarityText"}, typeText{owner_, "typeText"};
  Ref<ItemInfoScript> Show(const Ref<ItemData>& item);  // none for an unknown one: then nothing can be done with it
};

// An item's main stat, and what another level makes of it
class MainStatChange {
 public:
  explicit MainStatChange(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<ZWTMPro> stat1TitleText{owner_, "stat1TitleText"}, stat1ValueText{owner_, "stat1ValueText"},
      stat1OffsetText{owner_, "stat1OffsetText"};
  void Show(const ItemData& item, int enhance);
};

// What became of a try, for the popup that tells it
Ref<struct PBEquipItemResult> ResultOf(const Ref<ItemData>& item, const Ref<ResultData>& changes,
                                       Define::EEQUIP_RESULT_TYPE type, int notice, int notice2 = -1);

class GrowthPanel : public BaseDelayUI {
 public:
  static std::string Percent(std::int64_t perMillion);       // 12.5
  ItemHead head{this};
  CostView cost{this};

  void Init(EquipSelection& screen);
  void UpdateUI() override;

 protected:
  virtual void Draw(const Ref<ItemData>& item, const ItemInfoScript& row) = 0;
  virtual Task<> Grow(Ref<ItemData> item) = 0;               // asks, then ends with ShowResult or ReactiveUI

  void ActionAfterClickButton() override;
  void ReactiveUI() override;
  bool CheckErrorWhenPressButton() override { return !item_; }
  Task<> ShowResult(Ref<struct PBEquipItemResult> result);   // after the effect; the screen follows when it closes
  void Leave() { screen_->state.Set(EquipMode::DEFAULT); }   // nothing is left to do here

  EquipSelection* screen_ = nullptr;
  Ref<ItemData> item_;
  RequestGuard asked_{delayButton};
};
