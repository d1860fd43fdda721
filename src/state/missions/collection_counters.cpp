/*
 * Reads how often the player has done something from the records in
 * ZKUserInfo::my.CollectionDatas. The expedition and summon methods turn a grade, a rarity or a
 * fixed kind into a counter number and all end in GetCollectionValue, so a missing record reads as
 * 0 in each of them. Nothing is stored here; every call looks the record up again.
 */
#include "state/missions/collection_counters.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "state/user_info.hpp"

using namespace Defines;

std::int64_t CollectionCounters::GetCollectionValue(CollectionType type, int counter) const {
  // A deed is found by two keys, the type of the record and the number of the counter in it. The
  // null test has to come before the dereference, as a type may have no record.
  auto counted = Find(ZKUserInfo::my.CollectionDatas, &CollectionData::collectionType, type);
  return counted ? NUMBERED(CollectionData, collectionValue, 10).Get(*counted, counter) : 0;
}

// Expeditions -----------------------------------------------------------------------------------

std::int64_t CollectionCounters::GetCollectionExpeditionAllCompleteCount() const {
  std::int64_t sum = 0;
  // The grades serve as counter numbers, so the sum relies on those from Normal to Legend
  // following each other without gaps.
  for (int grade = int(ExpeditionGradeType::Normal); grade <= int(ExpeditionGradeType::Legend); ++grade)
    sum += GetCollectionValue(CollectionType::ExpeditionCompleteCount, grade);
  return sum;
}
std::int64_t CollectionCounters::GetCollectionExpeditionCompleteCount(ExpeditionGradeType grade) const {
  // All has no counter of its own, so it is taken out before the grade is used as a number.
  if (grade == ExpeditionGradeType::All) return GetCollectionExpeditionAllCompleteCount();
  if (grade > ExpeditionGradeType::Legend) return 0;
  return GetCollectionValue(CollectionType::ExpeditionCompleteCount, int(grade));
}

// Summons ---------------------------------------------------------------------------------------

std::int64_t CollectionCounters::Summons(GachaCollectionType kind) const {
  return GetCollectionValue(CollectionType::Gacha, int(kind));
}
std::int64_t CollectionCounters::GetCollectionGachaTotalCount() const { return Summons(GachaCollectionType::Count); }
std::int64_t CollectionCounters::GetCollectionSummonUnitGachaByRarity(ItemRarity rarity) const {
  // A rarity without a counter gives 0, the same as one that was never drawn.
  switch (rarity) {
    case ItemRarity::Hero: return Summons(GachaCollectionType::UnitSummonHero);
    case ItemRarity::Legend: return Summons(GachaCollectionType::UnitSummonLegend);
    case ItemRarity::Ancient: return Summons(GachaCollectionType::UnitSummonAncient);
    default: return 0;
  }
}
std::int64_t CollectionCounters::GetCollectionSummonIgnitionGachaByRarity(ItemRarity rarity) const {
  switch (rarity) {
    case ItemRarity::Normal: return Summons(GachaCollectionType::IgnitionWeaponNormal);
    case ItemRarity::Higher: return Summons(GachaCollectionType::IgnitionWeaponHigher);
    case ItemRarity::Rare: return Summons(GachaCollectionType::IgnitionWeaponRare);
    case ItemRarity::Hero: return Summons(GachaCollectionType::IgnitionWeaponHero);
    case ItemRarity::Legend: return Summons(GachaCollectionType::IgnitionWeaponLegend);
    case ItemRarity::Ancient: return Summons(GachaCollectionType::IgnitionWeaponAncient);
    default: return 0;
  }
}
