/*
 * Declares a filter with five groups of toggles and the choice last confirmed for each. Owners
 * open it, wait for Confirmed and then ask Passes about each jewel.
 */
#pragma once
// What the player wants to see of his jewels. Nothing changes before he confirms it.
#include "engine/event.hpp"
#include "ui/widgets/unit_filter_toggles.hpp"

class PopupJewelFilter final : public Component {
 public:
  Link<Toggle> lockedAllBtn{this, "lockedAllBtn"}, lockedTrueBtn{this, "lockedTrueBtn"},
      lockedFalseBtn{this, "lockedFalseBtn"};
  Link<Toggle> rarityAllBtn{this, "rarityAllBtn"}, rarityNormalBtn{this, "rarityNormalBtn"},
      rarityHigherBtn{this, "rarityHigherBtn"}, rarityRareBtn{this, "rarityRareBtn"},
      rarityHeroBtn{this, "rarityHeroBtn"}, rarityLegendBtn{this, "rarityLegendBtn"};
  UnitKindToggles units{this};  // whom they serve
  Link<Toggle> jewelTypeAllBtn{this, "jewelTypeAllBtn"}, jewelTypeAttackBtn{this, "jewelTypeAttackBtn"},
      jewelTypeDffenseBtn{this, "jewelTypeDffenseBtn"}, jewelTypeUtilBtn{this, "jewelTypeUtilBtn"};
  Link<Button> confirmBtn{this, "confirmBtn"}, cancelmBtn{this, "cancelmBtn"};

  Event<> Confirmed;
  void Open();
  void Close();  // as it was before
  bool Passes(const ItemData& jewel) const;

 private:
  // These names index both groups_ and confirmed_, so their order must match the initialisers of
  // groups_.
  enum Group { Locked, Rarity, Region, Class, Kind };
  void Start() override;
  void Restore();
  using Choice = std::vector<int>;  // the values of a group; none: all
  // Built from the toggles and units above, so it must stay declared after them. The number beside
  // each toggle is what Passes compares with the jewel's own value: 1 for locked, 0 for unlocked.
  ToggleFilter groups_[5] = {
      {lockedAllBtn, {{&lockedTrueBtn, 1}, {&lockedFalseBtn, 0}}},
      {rarityAllBtn,
       {{&rarityNormalBtn, 1}, {&rarityHigherBtn, 2}, {&rarityRareBtn, 3}, {&rarityHeroBtn, 4}, {&rarityLegendBtn, 5}}},
      units.regions,
      units.classes,
      {jewelTypeAllBtn, {{&jewelTypeAttackBtn, 0}, {&jewelTypeDffenseBtn, 1}, {&jewelTypeUtilBtn, 2}}}};
  // Starts with empty lists, so every jewel passes until something is confirmed.
  std::array<Choice, 5> confirmed_;
};
