/*
 * Lists a player's gear for the bag's tabs and picks the best weapon for a unit. The fixture fills
 * the item table, Own puts items into the player's records, and Listed turns a bag into item
 * numbers so that content and order can be compared at once. What a unit wears is known to the bag
 * only after SetItemEquipInfo has indexed it.
 */
#include "state/equipment/bag.hpp"

#include "model/rules/items.hpp"
#include "player.hpp"
#include "state/record_setters.hpp"

using namespace Defines;

struct PlayersBag : PlayerTest {
  void SetUp() override {
    PlayerTest::SetUp();
    Fill(Tables().ItemInfo, R"(
      ItemType  rarity  setID  itemFunLock
      3001001   1       0      0
      3001002   1       0      0
      3001003   1       0      1
      3007001   1       0      0
      6001001   5       0      0
      10001001  1       0      0)");
  }
  // The item goes into the player's list and is also returned, so that a test can still set a lock
  // or a use on it.
  static Ref<ItemData> Own(std::int64_t uid, std::int64_t itemType, int enhance = 0) {
    auto item = New<ItemData>();
    item->ItemUID = uid, item->ItemType = itemType, item->enhance = enhance, item->ItemCount = 1;
    ZKUserInfo::my.Items.push_back(item);
    return item;
  }
  static std::vector<std::int64_t> Listed(EquipTab tab, EquipMode mode) {
    std::vector<std::int64_t> uids;
    for (auto& item : ZKUserInfo::GetBag(tab, mode)) uids.push_back(item->ItemUID);
    return uids;
  }
  using Uids = std::vector<std::int64_t>;
};

TEST_F(PlayersBag, ListsWhatCanTakePartTheBestFirst) {
  // Items 2 and 3 are of one type and differ in enhancement. Item 4 is of the type with
  // itemFunLock, and 5 is an accessory, which the tab EQUIP leaves out.
  Own(1, 3'001'002), Own(2, 3'001'001), Own(3, 3'001'001, 2), Own(4, 3'001'003), Own(5, 3'007'001);
  Own(6, 6'001'001), Own(7, 10'001'001), Own(8, 3'001'001)->lockItem = true, Own(9, 3'001'001)->UsedCount = 1;
  auto unit = New<UnitData>();
  unit->UnitID = 10, unit->weapon = 3;
  ZKUserInfo::my.Units = {unit};
  // Has to follow the change of Units, or weapon 3 would not count as worn and would be offered
  // for decomposition.
  ZKUserInfo::SetItemEquipInfo(unit);
  // Enhancement comes first, then the lower item type. Worn and locked items stay in this list,
  // but 9 is gone because it has been used.
  EXPECT_EQ(Listed(EquipTab::EQUIP, EquipMode::DEFAULT), (Uids{3, 2, 8, 1, 4}));
  EXPECT_EQ(Listed(EquipTab::EQUIP, EquipMode::DECOMPOSITION), (Uids{2, 1}));  // none that is worn, locked or forbidden
  EXPECT_EQ(Listed(EquipTab::ETC, EquipMode::DEFAULT), (Uids{7, 6}));          // boxes before the rarest material

  EXPECT_FALSE(ZKUserInfo::CheckAbleToEquip(*unit, EquipTab::EQUIP));          // its only kind of gear is a weapon
  // Ring 5 is free and the unit wears no accessory yet.
  EXPECT_TRUE(ZKUserInfo::CheckAbleToEquip(*unit, EquipTab::ACCESSORY));
  EXPECT_FALSE(ZKUserInfo::CheckAbleToEquip(*unit, EquipTab::ETC));
}

TEST_F(PlayersBag, TheBestWeaponServesTheUnitsKindOfDamage) {
  constexpr int Physical = 71, Magical = 73;
  // Weapon 1 has by far the best main stat, so picking 2 for a unit can only come from the kind of
  // damage.
  Fill(Tables().EquipMainStat, "itemType statType value\n 3001001 1 50\n 3001002 1 10\n 3001003 1 10");
  Fill(Tables().EquipSubStat,
       fmt::format("equipID statType value\n 3001001 {} 1\n 3001002 {} 1\n 3001003 {} 1", Physical, Magical, Magical));
  Fill(Tables().EquipSubAddStat, fmt::format("rarity equipgroupType statType\n 1 1 {}\n 1 1 {}", Physical, Magical));
  Fill(Tables().StatBattlePointInfo, "statType battlePoint devideVal\n 1 10 1");
  // Unit 10 does physical damage and 11 magical, which the sub stats of the weapons are matched
  // against.
  Fill(Tables().UnitInfo, "unitID DamageType\n 10 0\n 11 1\n 12 1");
  Own(1, 3'001'001), Own(2, 3'001'002), Own(3, 3'001'003);
  auto best = [](int unitID) {
    UnitData unit;
    // Ring 9 is not among the player's items, so the place must come back empty instead of keeping
    // the old number.
    unit.UnitID = unitID, unit.ring = 9;
    auto equipped = ZKUserInfo::AutoEquipped(unit);
    EXPECT_EQ(equipped->ring, 0);                              // nothing is there for it
    return equipped->weapon;
  };
  EXPECT_EQ(best(10), 1);
  EXPECT_EQ(best(11), 2);                                      // the weaker one; of two alike the first
}
