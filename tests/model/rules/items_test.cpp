/*
 * Checks the rules built on item numbers and the helpers that turn table rows and records into
 * item lists. An item number holds a category, a second part and a third part, and most of the
 * helpers here decide by one or more of them. The tests go from making and reading numbers,
 * through equipment and unit slots, to changes of owned items and rewards. The number tests partly
 * run at compile time, so a broken rule there stops the build instead of failing a run.
 */
#include "model/rules/items.hpp"
#include "model/rules/records.hpp"
#include "model/rules/rewards.hpp"

using namespace Defines;
using namespace ExtendedHelper;

TEST(ItemNumbers, AreMadeAndTakenApart) {
  // The category counts millions and the second part thousands: 6, 34 and 2 give 6'034'002.
  constexpr auto stone = GetItemTypeNum(ItemType::Material, 34, 2);
  static_assert(stone == 6'034'002 && GetItemType(stone) == ItemType::Material &&
                GetItemType2ID(stone) == 34 && GetItemType3ID(stone) == 2);
  static_assert(Extension::ToID(ItemCoinType::Gold) == 1'001'000 &&
                Extension::ToID(UserPostType::Attendance) == 9'003'000);
  static_assert(GetItemCoinType(Extension::ToID(ItemTicketType::Arena)) == ItemCoinType::Max);
  // Unlike the coin lookup above, which answers Max for a ticket, this one answers RicePot for a
  // coin. The result alone therefore doesn't show that the number was no ticket.
  static_assert(GetItemTicketType(Extension::ToID(ItemCoinType::Gold)) == ItemTicketType::RicePot);
  // Only the last part follows the rarity; 29'017 stays as it was.
  static_assert(GetPetJewelResourceItemTypeNum(29'017'003, ItemRarity::Hero) == 29'017'004);

  auto item = New<ItemData>();
  item->ItemType = Extension::ToID(ItemEquipType::Ring, 12);
  EXPECT_EQ(GetItemEquipType(item), ItemEquipType::Ring);
  EXPECT_EQ(GetItemEquipType(*item), ItemEquipType::Ring);
  EXPECT_EQ(SetCountAdvance(2'001'000), Define::Notation::Percent);
  // The third part matters too: 6'026'064 has no notation, while 6'026'000 is shown as an amount.
  EXPECT_EQ(SetCountAdvance(6'026'064), Define::Notation::None);
  EXPECT_EQ(SetCountAdvance(6'026'000), Define::Notation::Amount);
}

// Being worn, being counted and having a group are separate answers: 3'009'001 has a group but is
// neither worn nor counted, and 3'011'001 is counted only. The step 3 becomes the last part of the
// material number, and a group without a material gives 6'000'003.
TEST(Items, EquipmentHasGroupsAndStones) {
  struct {
    std::int64_t item;
    bool worn, counted;
    ItemEquipGroupType group;
    std::int64_t enhance, awake;
  } cases[] = {{3'001'007, true, true, ItemEquipGroupType::EquipWeapon, 6'001'003, 6'005'003},
               {3'005'001, true, true, ItemEquipGroupType::EquipArmor, 6'002'003, 6'006'003},
               {3'009'001, false, false, ItemEquipGroupType::IngnitionWeapon, 6'004'003, 6'000'003},
               {3'010'001, true, true, ItemEquipGroupType::Artifact, 6'052'003, 6'000'003},
               {3'011'001, false, true, ItemEquipGroupType::None, 6'000'003, 6'000'003},
               {1'002'000, false, false, ItemEquipGroupType::None, 6'000'003, 6'000'003}};
  for (auto& c : cases) {
    EXPECT_EQ(IsEquipType(c.item), c.worn) << c.item;
    EXPECT_EQ(GetEquipCountItemType(c.item), c.counted) << c.item;
    EXPECT_EQ(GetItemEquipGroupType(c.item), c.group) << c.item;
    EXPECT_EQ(GetItemEnhanceMaterialType(c.group, 3), c.enhance) << c.item;
    EXPECT_EQ(GetItemAwakeMaterialType(c.group, 3), c.awake) << c.item;
  }
}

TEST(Items, CategoriesDecideWhatCanBeDone) {
  // Collects the category numbers from 0 to 41 that pass a test, so a category that is added or
  // lost shows up in the compared list.
  auto categories = [](bool (*test)(ItemType)) {
    std::vector<int> all;
    for (int category = 0; category <= 41; ++category)
      if (test(ItemType(category))) all.push_back(category);
    return all;
  };
  using Categories = std::vector<int>;
  EXPECT_EQ(categories(IsBoxTypeItem), (Categories{10, 11, 16, 17, 33}));
  EXPECT_EQ(categories(IsImmediatelyOpenBoxItem), (Categories{10, 11, 17}));
  EXPECT_EQ(categories(IsEtcTypeItem), (Categories{6, 10, 11, 14, 15, 16, 17, 18, 19, 20, 33, 39}));
  EXPECT_EQ(categories(CheckCountItem),
            (Categories{1, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 22, 27, 28, 39}));
}

TEST(Items, UnitsWearThemInSlots) {
  UnitData unit;
  SetUnitEquipItem(unit, ItemEquipType::Artifact, 77);
  // Max has no slot, so the 5 is stored nowhere, and the check below fails for Max even with uid
  // 0, which an empty helmet slot does match.
  SetUnitEquipItem(unit, ItemEquipType::Max, 5);
  EXPECT_EQ(unit.artifact, 77);
  EXPECT_EQ(GetEquipItemUID(unit, ItemEquipType::Artifact), 77);
  EXPECT_TRUE(CheckUnitEquipItem(unit, ItemEquipType::Helmet, 0));
  EXPECT_FALSE(CheckUnitEquipItem(unit, ItemEquipType::Max, 0));
  ItemData item;
  item.ItemUID = 77;
  item.ItemType = 3'010'001;
  EXPECT_TRUE(CheckUnitEquipItem(unit, item));
  // The uid still fits and so does the second part 010, but category 1 is no equipment.
  item.ItemType = 1'010'001;
  EXPECT_FALSE(CheckUnitEquipItem(unit, item));

  unit.UnitID = 25;
  unit.friendshipGrade = 3;
  // The party copy keeps the unit's number and equipment but leaves its friendship grade at 0.
  auto copy = GetPartyUniData(unit, PartyType::Arena, 2);
  EXPECT_EQ(copy->artifact, 77);
  EXPECT_EQ(copy->UnitID, 25);
  EXPECT_EQ(copy->friendshipGrade, 0);
  // 4'025'000 stands for UnitID 25, so the blank unit in front is passed over.
  EXPECT_EQ(GetUnitData({Ref<UnitData>(New<UnitData>()), CreateAddUnitData(unit)}, std::int64_t(4'025'000))->artifact,
            77);
}

TEST(Items, ChangesTakeOverTheirOwner) {
  auto original = New<ItemData>(), change = New<ItemData>();
  original->AccountID = 1, original->ItemUID = 2, original->ItemCount = 10, original->UsedCount = 4;
  change->AccountID = 8, change->ItemUID = 9, change->ItemCount = 3;
  // Of 10 items 4 are used, which leaves 6: asking for 6 passes and 7 fails.
  EXPECT_TRUE(CheckUsedCountItem(*original, 6));
  EXPECT_FALSE(CheckUsedCountItem(*original, 7));
  // The change itself is written to: its uid 9 becomes 2, while its count of 3 stays.
  auto pair = CreateChangeItemData(original, change);
  EXPECT_EQ(pair->data, original);
  EXPECT_EQ(pair->changeData, change);
  EXPECT_EQ(change->ItemUID, 2);
  EXPECT_EQ(change->ItemCount, 3);
  // Without a change the original serves as both halves of the pair.
  EXPECT_EQ(CreateChangeItemData(original, {})->changeData, original);

  List<Ref<ItemData>> items{original, change};  // the same uid twice
  // Only the first match goes, so the second record with uid 2 can still be found.
  RemoveItemData(items, 2);
  EXPECT_EQ(GetItemDataUID(items, 2), change);
}

TEST(Rewards, KeepFilledColumnsInOrder) {
  PostData mail;
  mail.itemType1 = 11, mail.count1 = 1;
  mail.itemType2 = 12;  // a type without a count is nothing
  // A count without a type is kept, with type 0. The entry follows column 1 directly, as the
  // dropped column 2 leaves no gap.
  mail.count3 = 3, mail.enhance3 = 4, mail.awake3 = 5;
  auto items = GetRewardItemDataList(mail, 99);
  ASSERT_EQ(items.size(), 2u);
  EXPECT_EQ(items[1]->ItemType, 0);
  EXPECT_EQ(items[1]->ItemCount, 3);
  EXPECT_EQ(items[1]->enhance, 4);
  EXPECT_EQ(items[1]->awake, 5);
  EXPECT_EQ(items[1]->AccountID, 99);

  FOCRewardScript floor;
  floor.floor01Type = 1, floor.floor01Count = 10, floor.floor05Type = 5, floor.floor05Count = 50,
  floor.treasure03Type = 3;
  EXPECT_EQ(ClearRewardList(floor), (std::vector<FloorReward>{{1, 10}, {5, 50}}));
  // A treasure needs only its type to be listed, here with a count of 0.
  EXPECT_EQ(TreasureRewardList(floor), (std::vector<FloorReward>{{3, 0}}));

  ItemCraftScript recipe;
  recipe.material1Type = 6'001'001, recipe.cost1Count = 2, recipe.material6Type = 6'002'001, recipe.cost6Count = 7;
  auto materials = GetMaterialList(recipe);
  ASSERT_EQ(materials.size(), 2u);
  // What a recipe costs goes into UsedCount and not into ItemCount, and the blank columns 2 to 5
  // are skipped.
  EXPECT_EQ(materials[1]->UsedCount, 7);
  EXPECT_EQ(materials[1]->ItemCount, 0);
}
