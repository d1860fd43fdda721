/*
 * Checks that counts of deeds are read from the player's collection rows by kind and value slot.
 * The test stores one row per kind in ZKUserInfo::my, and the getters pick a slot by grade or
 * rarity.
 */
#include "state/missions/collection_counters.hpp"

#include "recorders.hpp"

using namespace Defines;

struct CollectionCountersTest : PlayerTest {
  CollectionCounters counters;
};

TEST_F(CollectionCountersTest, EachKindOfDeedHasItsOwnCounter) {
  EXPECT_EQ(counters.GetCollectionExpeditionAllCompleteCount(), 0);  // nothing counted yet

  auto expeditions = New<CollectionData>();
  expeditions->collectionType = CollectionType::ExpeditionCompleteCount;
  expeditions->collectionValue1 = 1;
  expeditions->collectionValue5 = 20;
  expeditions->collectionValue6 = 300;  // of no grade
  auto summons = New<CollectionData>();
  summons->collectionType = CollectionType::Gacha;
  summons->collectionValue1 = 50;
  summons->collectionValue2 = 7;
  summons->collectionValue8 = 3;
  ZKUserInfo::my.CollectionDatas = {expeditions, summons};

  EXPECT_EQ(counters.GetCollectionExpeditionCompleteCount(ExpeditionGradeType::Legend), 20);
  // The total adds the graded slots, 1 + 20 = 21; the 300 in slot 6 must stay out of it.
  EXPECT_EQ(counters.GetCollectionExpeditionCompleteCount(ExpeditionGradeType::All), 21);
  EXPECT_EQ(counters.GetCollectionGachaTotalCount(), 50);
  EXPECT_EQ(counters.GetCollectionSummonUnitGachaByRarity(ItemRarity::Hero), 7);
  EXPECT_EQ(counters.GetCollectionSummonUnitGachaByRarity(ItemRarity::Rare), 0);
  EXPECT_EQ(counters.GetCollectionSummonIgnitionGachaByRarity(ItemRarity::Legend), 3);
  // A slot that was given no value reads as 0, even though the row exists.
  EXPECT_EQ(counters.GetCollectionValue(CollectionType::Gacha, 11), 0);
}
