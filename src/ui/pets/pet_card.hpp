#pragma once
// A pet with all that it gives, owned or not: its stats, those of its affection, and how long it is boosted.
// It is a part of a panel's class:
//
//   PetCard card{this};
//   void Start() override { card.KeepTime(); }
//   if (card.Show(*row)) ...                                false: there is no such pet
#include "ui/items/pet_lines.hpp"

class PetCard {
 public:
  explicit PetCard(Component* owner) : owner_(owner) {}

 private:
  Component* owner_;

 public:
  Link<Image> petImage{owner_, "petImage"};
  Link<ZWTMPro> nameText{owner_, "nameText"}, rarityText{owner_, "rarityText"}, statGroupText{owner_, "statGroupText"};
  Link<ZWTMPro> affectionLevelText{owner_, "affectionLevelText"};
  Link<PetStatDescUI> statOrigin{owner_, "statOrigin"};
  Link<BaseStatDesc> haveStat{owner_, "haveStat"};  // for everybody who owns the pet
  Link<PetAffectionStat> affectionStateOrigin{owner_, "affectionStateOrigin"};
  Link<Node> boostTimeParent{owner_, "boostTimeParent"};
  Link<ZWTMPro> boostTimeTxt{owner_, "boostTimeTxt"};

  int petID = 0;
  Ref<PetInfoScript> pet;
  Ref<ItemData> owned;  // also when none is left of it

  bool Show(const ItemInfoScript& row);
  void KeepTime();  // from now on

 private:
  Ref<PetEquipJewelData> Boost() const;
  void ShowStats();
  void ShowTimeLeft();
  void ShowAffection();
  Defines::ItemRarity rarity_{};
  Copies<PetStatDescUI> stats_{statOrigin};
  Copies<PetAffectionStat> affection_{affectionStateOrigin};
};
