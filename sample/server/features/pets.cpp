// Pets, their affection and their jewels.
#include "../answer.hpp"
#include "account_stats.hpp"
#include "model/rules/stats.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/pets/pets.hpp"
#include "state/units/account_stats.hpp"

namespace sample {
namespace {

// The base number of the pet kind plus the pet's ID is the number under which a pet lies among the
// items. Costs, ownership checks and the affection request go through here, while the script
// tables want the bare petID.
std::int64_t PetOf(int petID) { return ExtendedHelper::GetItemTypeNum(ItemType::Pet, 0, 0) + petID; }
// A petID without a row ends the request with the error given here, so callers use the row without
// a test of their own.
Ref<PetInfoScript> Row(int petID) {
  return Need(Tables().PetInfo.Find(&PetInfoScript::petID, petID), E_FusionPet_NonePetInfoScript);
}

// Each kind of pet strengthens the account, and more with every level of its affection.
void SetPetStats(Visit& my) {
  // The whole sum is built anew from the items at each call, not adjusted by a difference. Pets
  // are picked by kind alone; their ItemCount plays no part.
  auto pets = FindAll(my->items, [](auto& item) { return ExtendedHelper::GetItemType(item) == ItemType::Pet; });
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetPetAccountStat(pets, stats);
  // enhance is the affection level, and the rows add up: a pet at level 3 gets the rows of levels
  // 1, 2 and 3, not just the third.
  for (auto& pet : pets)
    for (auto& level :
         Tables().PetaffectionStat.All(&PetaffectionStatScript::petID, ExtendedHelper::GetItemType3ID(*pet)))
      if (level->affectionLevel <= pet->enhance)
        ExtendedHelper::AddAccountStatData(stats, AccountStatType::Pet, level->statType, level->statVal);
  SetAccountStats(my, AccountStatType::Pet, stats);
}

// Looking at the changes of a finished answer catches new pets from whatever feature gave them.
// Pets that were spent have a count of zero or less and are passed over. A higher affection level
// is no new pet, so PetAffectionLevelUp sets the stats itself.
AT(AfterAnswer) {
  for (auto& change : my.changes->changeItems) {
    if (ExtendedHelper::GetItemType(change->data) != ItemType::Pet || change->changeData->ItemCount <= 0) continue;
    // Under 1 go the pets gained; TakeApart counts those it breaks up under 2.
    my.Count(CollectionType::Pet, 1, change->changeData->ItemCount);
    SetPetStats(my);
  }
}

// The price has two parts: copies of the pet itself, their number being the value of
// PetFusionUIType::Fusion, and the material of the row. A pet without a FusionResult cannot be
// fused and is refused before anything is paid.
std::vector<Price> CostOfFusing(int petID) {
  auto row = Row(petID);
  Need(row->FusionResult, E_FusionPet_FusionResult);
  return {{PetOf(petID), int(PetFusionUIType::Fusion)}, {row->FusionMaterialType, row->FusionMaterialValue}};
}
// Pays first, then gains. The item returned only describes the result for the answer; the gain
// itself is made by my.Gain.
Ref<ItemData> Fuse(Visit& my, int petID) {
  my.Pay(CostOfFusing(petID), E_FusionPet_NotEnoughtPet);
  my.Count(CollectionType::ItemCollection, 5);
  my.Gain(Row(petID)->FusionResult);
  return ItemOf(Row(petID)->FusionResult, 1);
}
ANSWER(FusionPet) { say.fusionResult = Fuse(my, ask.petID); }
ANSWER(FusionPets) {
  Need(!ask.petIDs.empty(), E_FusionPet_NotEnoughtPet);
  std::vector<Price> all;
  for (auto id : ask.petIDs) std::ranges::copy(CostOfFusing(id), std::back_inserter(all));
  // The costs of all fusions are tested as one list before the first is paid, so a shortage at the
  // third pet shows while the first two are still untouched.
  Need(my.CanPay(all), E_FusionPet_NotEnoughtPet);
  for (auto id : ask.petIDs) say.fusionResults.push_back(Fuse(my, id));
}

ANSWER(PetStatBoost) {
  auto row = Row(ask.petID);
  auto record = my.Record(&PetEquipJewelData::petID, ask.petID);
  // A boost that still runs is lengthened, one that has run out starts from now. With 20 minutes
  // left and 30 to add, the new end is 50 minutes away; under a maximum of 60 that passes, while
  // 40 left would make 70 and be refused.
  auto until = std::max(record->boostTime, Clock::Utc()) + TimeSpan::Minutes(row->enhanceMinuteTime);
  Need(until < Clock::Utc() + TimeSpan::Minutes(double(GetConstValue(ConstDefType::MaxPetStatBoostMinute))),
       E_PetAccountStatBoost_MaxOverBoostTime);
  // Paid only after the limit was tested, so a boost refused for its length costs nothing.
  my.Pay(row->StatBoostItemType, row->StatBoostItemValue, E_PetAccountStatBoost_NotEnoughtPetAccountStatBoostMaterial);
  record->boostTime = until;
  say.petData = record;
  my.Tell(record);
}
ANSWER(PetAffectionLevelUp) {
  auto pet = Need(Find(my->items, &ItemData::ItemType, PetOf(ask.petID)), E_PetAffectionLevelUp_NonePetAffectionScript);
  // The row of the next level holds the price of reaching it. At the highest level there is no
  // such row, and the request ends here.
  auto row = Need(Tables().PetaffectionStat.Find(&PetaffectionStatScript::petID, ask.petID,
                                                 [&](auto& row) { return row.affectionLevel == pet->enhance + 1; }),
                  E_PetAffectionLevelUp_NonePetAffectionScript);
  my.Pay(row->LevelUpMaterialType, row->LevelUpMaterialValue,
         E_PetAffectionLevelUp_NotEnoughtPetAffectionLevelUpMaterial);
  // Must come before SetPetStats, which reads enhance to decide which rows count.
  ++pet->enhance;
  say.petData = pet;
  my.Tell(pet);
  SetPetStats(my);
}

// Serves the request for one pet and the one for several. It goes through the whole list first,
// filling rewards and the price together, then pays, and gains last.
void TakeApart(Visit& my, const List<Ref<PairInt64>>& pets, Items& rewards) {
  std::vector<Price> all;
  for (auto& some : pets) {
    // A count of zero or below would turn price and reward around, so it is refused before either
    // is worked out.
    Need(Need(some)->value > 0, E_PetDecomposition_NotEnoughtPetCount);
    auto rows = Tables().PetDecomposition.All(&PetDecompositionScript::petID, int(some->key));
    Need(!rows.empty(), E_PetDecomposition_EmptyPetDecompositionTable);
    // Rewards are per pet: a row that gives 5 pieces yields 15 for three pets.
    for (auto& row : rows) rewards.push_back(ItemOf(row->itemType, row->itemCount * some->value));
    all.push_back({PetOf(int(some->key)), some->value});
  }
  my.Pay(all, E_PetDecomposition_NotEnoughtPetCount);
  for (auto& some : pets) my.Count(CollectionType::Pet, 2, some->value);
  my.Gain(rewards);
}
ANSWER(PetDecomposition) {
  auto pets = New<PairInt64>();
  pets->key = ask.petID, pets->value = ask.count;
  TakeApart(my, {pets}, say.rewards);
}
ANSWER(PetsDecomposition) { TakeApart(my, ask.petsIDandCount, say.rewards); }

// Jewels ----------------------------------------------------------------------------------------

bool IsSet(Visit& my, std::int64_t jewel) {
  // Looks through both slots of every pet. An empty slot holds 0, so ask only with the UID of a
  // real jewel.
  return Has(my->petEquipJewelData, [&](auto& pet) { return pet.heroSlot == jewel || pet.legendSlot == jewel; });
}
ItemRarity RarityOf(const ItemData& jewel) { return DataManager::GetItemRarityEnum(jewel.ItemType); }

// Four of one rarity make one of it, or of the next.
ANSWER(FusionPetJewel) {
  // The constant limits fusions, not jewels: if it were 10, up to 40 jewels could be sent, in
  // steps of four.
  Need(!ask.material.empty() && ask.material.size() % 4 == 0 &&
           std::int64_t(ask.material.size()) <= 4 * GetConstValue(ConstDefType::PetJewelFusionMaxCount),
       E_FusionPetJewel_MaterialCount);
  Items jewels;
  std::set<std::int64_t> seen;
  for (auto& material : ask.material) {
    auto jewel = Need(my.Item(Need(material)->ItemUID), E_FusionPetJewel_NoneItems);
    // insert tells whether the UID is new, so one jewel named twice cannot stand for two of the
    // four.
    Need(ExtendedHelper::GetItemType(jewel) == ItemType::PetJewel && seen.insert(jewel->ItemUID).second,
         E_FusionPetJewel_NotPetJewel);
    Need(!jewel->lockItem, E_FusionPetJewel_LockItem);
    Need(!IsSet(my, jewel->ItemUID), E_FusionPetJewel_Equip);
    // Each jewel is compared with the first, which therefore settles the rarity, the price and the
    // result for all of them.
    Need(jewels.empty() || RarityOf(*jewel) == RarityOf(*jewels[0]), E_FusionPetJewel_Rarity);
    jewels.push_back(jewel);
  }
  auto rarity = RarityOf(*jewels[0]);
  auto price = Need(Tables().PetJewelFusion.Find(&PetJewelFusionScript::jewelRarity, rarity),
                    E_FusionPetJewel_GetFusionInfoScript);
  // Eight jewels make two, and the gold is paid for each one made.
  auto makes = std::int64_t(jewels.size()) / 4;
  my.Pay(Gold, price->GoldCost * makes, E_FusionPetJewel_MaterialCount);
  for (auto& jewel : jewels) my.UseUp(jewel);
  for (int i = 0; i < makes; ++i) {
    // Drawn anew for each jewel made, so one request can bring both rarities. The cap keeps a
    // lucky draw from going beyond Legend.
    auto wanted = my.Chance(300'000) ? std::min(int(rarity) + 1, int(ItemRarity::Legend)) : int(rarity);
    auto rows = Tables().PetJewel.All(
        [&](auto& row) { return int(DataManager::GetItemRarityEnum(row.jewelItemType)) == wanted; });
    // If no jewel of the higher rarity is in the table, the draw falls back to the rarity of the
    // material.
    if (rows.empty())
      rows =
          Tables().PetJewel.All([&](auto& row) { return DataManager::GetItemRarityEnum(row.jewelItemType) == rarity; });
    Need(!rows.empty(), E_FusionPetJewel_ResultEmpty);
    my.Gain(rows[std::size_t(my.Draw(0, int(rows.size()) - 1))]->jewelItemType);
  }
  my.Count(CollectionType::ItemCollection, 6, makes);
}

ANSWER(SetPetEquipJewel) {
  // Held counts copies, while the second test asks only for an entry among the items; either is
  // enough.
  Need(my.Held(PetOf(ask.petID)) || Has(my->items, &ItemData::ItemType, PetOf(ask.petID)),
       E_SetPetEquipJewel_GetPetInfoScript);
  Need(ask.raritySlot == ItemRarity::Hero || ask.raritySlot == ItemRarity::Legend, E_SetPetEquipJewel_ItemTypeNotJewel);
  Need(ZKUserInfo::IsSocketOpen(*Need(DataManager::GetItemInfoScriptData(PetOf(ask.petID))), ask.raritySlot),
       E_SetPetEquipJewel_GetPetStatJewelNotOpen);
  // A jewelUid of 0 empties the slot, so there is no jewel to test.
  if (ask.jewelUid) {
    auto jewel = Need(my.Item(ask.jewelUid), E_SetPetEquipJewel_ItemTypeNotJewel);
    Need(ExtendedHelper::GetItemType(jewel) == ItemType::PetJewel, E_SetPetEquipJewel_ItemTypeNotJewel);
    Need(!IsSet(my, ask.jewelUid), E_SetPetEquipJewel_AlreadyEquipAnotherPet);
  }
  auto record = my.Record(&PetEquipJewelData::petID, ask.petID);
  // A reference, so that the assignment below changes the record itself.
  auto& slot = ask.raritySlot == ItemRarity::Hero ? record->heroSlot : record->legendSlot;
  // Gold is due for taking out the old jewel, by its rarity, whether another follows or not.
  // Without a row for that rarity it is free.
  if (auto old = my.Item(slot))
    if (auto price = Tables().PetJewelUnEquipCost.Find(&PetJewelUnEquipCostScript::rarity, RarityOf(*old)))
      my.Pay(Gold, price->GoldCost);
  slot = ask.jewelUid;
  my.Tell(record);
}

}  // namespace
}  // namespace sample
