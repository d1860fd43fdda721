/*
 * Shows one jewel's stat and, where the stat is limited to some units, a mark for its region,
 * class or unit. The jewel's type leads to its table row and its UID to the limits.
 */
#include "ui/pets/jewel_face.hpp"

#include "model/rules/stats.hpp"
#include "state/pets/pets.hpp"
#include "ui/text/game_texts.hpp"

// The stat may hold only for a region, a class or one unit; some stats tell that in their name.
void JewelFace::Show(const ItemData& jewel) {
  auto row = Tables().PetJewel.Find(&PetJewelScript::jewelItemType, jewel.ItemType);
  auto region = ZKUserInfo::GetJewelRegionType(jewel.ItemUID);
  auto unitClass = ZKUserInfo::GetJewelClassType(jewel.ItemUID);
  int unit = ZKUserInfo::GetJewelLimitedUnitType(jewel.ItemUID);
  // A conditional stat gets no marks at all. Otherwise a class of 0 already counts as a limit,
  // while a region or unit has to be above 0.
  bool marks = !row || !ExtendedHelper::IsConditionStat(row->AccountStatType), ofRegion = marks && int(region) > 0,
       ofClass = marks && int(unitClass) >= 0, ofUnit = marks && unit > 0;
  regionImage->node().SetActive(ofRegion);
  classImage->node().SetActive(ofClass);
  unitIconObj->SetActive(ofUnit);
  if (ofRegion) owner_->Run(Icons::LoadRegionTypeAsync(regionImage, region, "a"));
  if (ofClass) owner_->Run(Icons::LoadClassTypeIconAsync(classImage, unitClass, "a"));
  if (ofUnit) owner_->Run(Icons::GetBattleSkillIconImage(unitImage, unit, Defines::SkillType::FriendShip, "_b"));
  // Without a row or jewel data the text stays as it was.
  if (row && ZKUserInfo::GetPetJewelData(jewel.ItemUID))
    statTxt->SetText(GameTexts::GetStatTypeString(row->AccountStatType, int(region), int(unitClass), unit),
                     GameTexts::GetStatValueToString(row->AccountStatType, row->AccountStatVal));
}
