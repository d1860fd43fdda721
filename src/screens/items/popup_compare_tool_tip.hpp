#pragma once
// Beside an item's tooltip: what a unit wears in the same place.
#include "ui/items/equipment_panel.hpp"

class PopupCompareToolTip final : public Component {
 public:
  EquipmentPanel panel{this};
  Event<> subjectEnd;  // the player closed it
  void Init(std::int64_t originItemType, const UnitData& selectUnit);

 private:
  void Start() override;
};
