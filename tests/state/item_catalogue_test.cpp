/*
 * Checks look-ups by item type: constants, the next better piece of equipment, the contents of
 * boxes and the places where items drop. Several of them read the number of the type itself, whose
 * leading part tells the kind of item and whose last digits can name a row in another table. What
 * has no row mostly gives 0, an empty result or a default value, though one look-up throws.
 */
#include "player.hpp"
#include "state/items/boxes.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/item_drops.hpp"
#include "state/units/unit_stats.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using namespace DataManager;

TEST_F(PlayerTest, CatalogueAndConstants) {
  Fill(Tables().ConstValue, "type value\n 7 100\n 7 200\n 96 1000");
  EXPECT_EQ(GetConstValue(ConstDefType::UnitMaxLevel), 100);  // the first row counts
  EXPECT_EQ(GetConstValue(ConstDefType::MaxFriends), 0);
  Fill(Tables().ItemInfo, R"(
    ItemType  nameID  rarity  itemTier  setID
    3002001   11      4       1         7
    6034001   12      5       0         7
    3003002   13      5       1         7
    3002002   14      5       2         7)");
  // A slot and a rarity further, not the material nor the armour.
  EXPECT_EQ(GetOvercomeEquipItem(3002001), 3002002);
  // Nothing in the table is better than this one, and 0 says so.
  EXPECT_EQ(GetOvercomeEquipItem(3002002), 0);
  EXPECT_EQ(GetItemRarityEnum(3002009), ItemRarity::None);
  EXPECT_EQ(GetRarityTier(Item(3002002)), (RarityTier{ItemRarity::Legend, ItemTier::Tier2}));
  EXPECT_EQ(GetRarityTier({}), RarityTier());

  Fill(Tables().EquipfixEnhanceInfo, "materialItemType fixLevel\n 6034001 5\n 3002001 9");
  EXPECT_EQ(TryGetFixEnhanceInfo(*Item(6034001))->fixLevel, 5);
  EXPECT_FALSE(TryGetFixEnhanceInfo(*Item(3002001)));  // no such material, whatever the table says

  // The share grows with the tax and is rounded down: 999 * 5 / 1000 = 4.995 gives 4. From 1000 on
  // it stays at the row's 5.
  Fill(Tables().AdminWarRankingInfo, "ranking tarnvelTaxMax rewardItemType\n 1 5 1001000");
  for (auto [tax, share] : {std::pair{0, 0}, {999, 4}, {1000, 5}, {2000, 5}})
    EXPECT_EQ(GetCurrentRankerWarRewardDatas(tax)[0]->Tarnvel->ItemCount, share) << tax;
}

TEST_F(PlayerTest, BoxesTellWhatIsInThem) {
  // Box 5 names group 7 in two rows, so the contents of that group are listed twice.
  Fill(Tables().RandPackageBoxList, "randPackageBoxID rewardGroupID openExpValue\n 5 7 300\n 5 7 0\n 6 9 0");
  Fill(Tables().RandBoxResult, "rewardGroupID itemType count\n 7 101 1\n 8 102 1\n 7 103 2");
  // The last digits name the box: 10'002'005 and 10'000'005 both mean box 5. Box 6 exists, but its
  // group 9 has no results, so its list is empty.
  EXPECT_EQ(Column(GetBoxItemRewardList(10'002'005), &ItemData::ItemType),
            (std::vector<std::int64_t>{101, 103, 101, 103}));
  EXPECT_TRUE(GetBoxItemRewardList(10'000'006).empty());
  EXPECT_EQ(GetBoxItemOpenExpValue(10'000'005), 300);
  Fill(Tables().SelectBoxItemList,
       "selectBoxID itemType count awake bindType openExpValue\n 5 104 3 2 1 0\n 5 105 1 0 0 500");
  auto choices = GetBoxItemRewardList(16'000'005);
  // The count of 3 and the awake value of 2 are both taken over from the row.
  EXPECT_EQ(choices[0]->ItemCount + choices[0]->awake, 5);
  EXPECT_EQ(choices[0]->bindType, ItemBindType::Bind);
  EXPECT_EQ(GetBoxItemOpenExpValue(16'000'005), 0);  // the first row counts
  // This type ends in 5 as well, but its leading part isn't that of a box.
  EXPECT_TRUE(GetBoxItemRewardList(3'000'005).empty());
}

TEST_F(PlayerTest, SourcesOfItems) {
  Fill(Tables().ItemDropInfo, "itemType dropType arg1 arg2\n 101 15 7 0\n 101 0 3 12\n 102 15 7 0\n 103 1 0 0");
  EXPECT_EQ(GetItemDropInfo(101).size(), 2u);
  EXPECT_FALSE(GetItemDropInfo(999).Present());
  // The search goes the other way here, from the place to its items: both rows with dropType 15
  // and arg1 7 are found.
  EXPECT_EQ(Column(GetRicePotItemDropInfo(7), &ItemDropInfo::itemType), (std::vector<std::int64_t>{101, 102}));
  EXPECT_FALSE(GetRicePotHardItemDropInfo(7).Present());
  // Rarity and number come from the arguments of the second row, 3 for Rare and 12.
  EXPECT_EQ(GetDropDesc(*GetItemDropInfo(101)[1]), "필드Rare12");
  EXPECT_TRUE(IsDropType(*GetItemDropInfo(101)[0]));
  EXPECT_FALSE(IsGetType(*GetItemDropInfo(103)[0]));
  // There is no name for dropType 1, so the look-up throws instead of giving an empty text.
  EXPECT_THROW(GetFarmingName(*GetItemDropInfo(103)[0]), std::out_of_range);
}
