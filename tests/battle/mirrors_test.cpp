/*
 * Sends equipment, forge, pet and skill data through their mirrors and back, to show which fields
 * survive and what becomes of empty input. A field the mirror doesn't carry comes back as 0 in the
 * cases checked here.
 */
#include "battle/mirrors.hpp"

#include <gtest/gtest.h>

#include "../state/make.hpp"

TEST(Mirrors, KeepWhatAFightNeeds) {
  auto sword = Make<ItemData>([](auto& item) {
    item.ItemUID = 5, item.ItemType = 3001001, item.ItemCount = 9, item.awake = 2, item.enhance = 7;
  });
  auto back = Unmirrored(Mirrored<ItemDataMirror>(List<Ref<ItemData>>{sword}));
  ASSERT_EQ(back.size(), 1u);
  EXPECT_EQ(std::tuple(back[0]->ItemUID, back[0]->ItemType, back[0]->awake, back[0]->enhance, back[0]->ItemCount),
            std::tuple(5, 3001001, 2, 7, 0));
  // The type is set in place 2 and the value in place 3, so a mix-up of the numbered fields would
  // show.
  auto forge = Make<EquipmentForgeData>([](auto& data) {
    data.accountID = 7, data.equipItemUID = 5, data.statType2 = Defines::EStatType::ATK, data.statValue3 = 3;
  });
  auto forged = Unmirrored(Mirrored<EquipmentForgeMirror>(forge));
  EXPECT_EQ(std::tuple(forged->accountID, forged->equipItemUID, forged->statType2, forged->statValue3),
            std::tuple(0, 5, Defines::EStatType::ATK, 3));
  // No jewel data at all becomes a mirror with petID -1, and on the way back an object with that
  // number, not a null reference.
  auto nobodys = Mirrored<PetEquipJewelDataMirror>(Ref<PetEquipJewelData>());
  EXPECT_EQ(nobodys.petID, -1);
  EXPECT_EQ(Unmirrored(nobodys)->petID, -1);
  EXPECT_TRUE(Mirrored<SkillDataMirror>(List<Ref<SkillData>>()).empty());
  // Records with nothing set must not be taken for missing ones: each list of one comes back as
  // one.
  for (auto all :
       {Unmirrored(Mirrored<ZubEquipSkillMirror>(List<Ref<ZubEquipSkill>>{New<ZubEquipSkill>()})).size(),
        Unmirrored(Mirrored<AccountStatDataMirror>(List<Ref<AccountStatData>>{New<AccountStatData>()})).size(),
        Unmirrored(Mirrored<PetJewelDataMirror>(List<Ref<PetJewelData>>{New<PetJewelData>()})).size()})
    EXPECT_EQ(all, 1u);
}
