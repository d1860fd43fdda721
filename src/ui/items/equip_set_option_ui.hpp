#pragma once
// The bonuses of a piece's set: for how many pieces, how many the unit wears, and what the next rarity would add.
#include "ui/items/set_bonuses.hpp"

class EquipSetOptionUI final : public Component {
 public:
  Link<ZWTMPro> setOptionText{this, "setOptionText"};
  Link<SetStatDescUI> setOptionOrigin{this, "setOptionOrigin"};
  Setting<bool> useIncreaseText{this, "useIncreaseText"};
  void UpdateUI(const ItemData& item, const Ref<UnitData>& wearer);  // hidden when it belongs to none

 private:
  SetBonuses bonuses_{setOptionText, setOptionOrigin};
};
