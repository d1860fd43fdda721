#pragma once
// The pages of the detail popup. All are about one unit, and each draws itself anew whenever the unit or its
// growth changes.
#include "engine/event.hpp"
#include "screens/units/page_content.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/text/zw_tmpro.hpp"

struct UnitSelection {
  Value<Ref<UnitData>> unit;            // one that the player doesn't own has account -1
  Value<int> skill = -1;                // the skill page's; with a minus for the one of an ancient unit
  Event<Define::GameVoiceType> Speaks;  // a line for the portrait
};
Ref<struct PBIgnitionInfo> IgnitionOf(
    const UnitData& unit);  // its ignition weapon, or the one that is made for it
inline bool IsOwned(const UnitData& unit) { return unit.AccountID != -1; }

class UnitPage : public Component {
 public:
  void Init(UnitSelection& screen) {
    screen_ = &screen;
    Wire();
    screen.unit.Watch(this, [this](auto&) { UpdateUI(); });
  }
  void UpdateUI() {
    if (!screen_ || !node().Active()) return;
    auto& unit = screen_->unit.Get();
    auto row = unit ? DataManager::GetUnitInfo(unit->UnitID) : nullptr;
    ShowContent(node(), row && Draw(unit, *row));
  }

 protected:
  virtual void Wire() = 0;  // once
  virtual bool Draw(const Ref<UnitData>& unit, const UnitInfoScript& row) = 0;  // whether there is anything to show
  const Ref<UnitData>& Unit() const { return screen_->unit.Get(); }
  UnitSelection* screen_ = nullptr;
};
