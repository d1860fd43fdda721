/*
 * Fills a pet's card from its item row and keeps the boost countdown running. Show() looks up the
 * pet, the player's item and the rarity first, because the stat and affection lines are built from
 * these fields. The timer of KeepTime() works on the same fields, so it follows whichever pet was
 * shown last.
 */
#include "ui/pets/pet_card.hpp"

#include "engine/event.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/clock.hpp"
#include "state/items/items.hpp"
#include "state/pets/pets.hpp"
#include "tables/sorted.hpp"
#include "ui/text/game_texts.hpp"

bool PetCard::Show(const ItemInfoScript& row) {
  constexpr int NotOwned = 27375;
  petID = ExtendedHelper::GetItemType3ID(row.ItemType);
  pet = Tables().PetInfo.Find(&PetInfoScript::petID, petID);
  owned = ZKUserInfo::GetItemDataByItemType(row.ItemType);
  rarity_ = row.rarity;
  // The fields are already replaced here, so after a failed Show() the null pet also stops the
  // timer's work.
  if (!pet) return false;
  owner_->Run(Icons::LoadResourceIconAsync(petImage, row.ItemType, Icons::Scale::Medium));
  petImage->material = owned ? nullptr : Material::Gray();
  auto& strings = Managers::String();
  nameText->SetPlain(strings.GetString(row.nameID) + (owned ? "" : strings.GetString(NotOwned)));
  rarityText->SetText(GameTexts::GetEquipItemRarityToString(int(row.rarity), 0));
  statGroupText->SetStringID(GameTexts::GetPetStatTypeStringID(pet->petStatType));
  affectionLevelText->SetText(owned ? owned->enhance : 0);
  haveStat->Init(pet->AccountStatType, pet->AccountStatVal);
  ShowStats();
  ShowAffection();
  return true;
}

// While it is boosted the pet gives more.
Ref<PetEquipJewelData> PetCard::Boost() const {
  // Null stands both for a pet without jewel data and for a boost that has ended.
  auto data = ZKUserInfo::GetPetEquipJewelData(petID);
  return data && data->boostTime > ZKUserInfo::GetTime(Define::TimeType::ServerUTC) ? data : nullptr;
}
void PetCard::ShowStats() {
  bool boosted = bool(Boost());
  boostTimeParent->SetActive(boosted);
  if (boosted) ShowTimeLeft();
  stats_.Clear();
  for (auto& stat : DataManager::GetPetStatList(pet->statGroup))
    stats_.Add().Init(*stat, rarity_, owned ? owned->ItemUID : 0, boosted);
}
void PetCard::KeepTime() {
  Every(1, owner_, [this] {
    if (!pet || !boostTimeParent->ActiveSelf()) return;
    // When the boost ends, ShowStats() rebuilds the lines without it and hides the countdown, so
    // later ticks return early.
    Boost() ? ShowTimeLeft() : ShowStats();
  });
}
void PetCard::ShowTimeLeft() {
  auto left = std::max(Boost()->boostTime - ZKUserInfo::GetTime(Define::TimeType::ServerUTC), TimeSpan());
  // Hours aren't wrapped into days: 1 day, 2 hours and 5 minutes shows as 26, 5, 0.
  boostTimeTxt->SetText(int(left.TotalHours()), left.Minutes(), left.Seconds());
}
void PetCard::ShowAffection() {
  affection_.Clear();
  auto levels = Tables().PetaffectionStat.All(&PetaffectionStatScript::petID, petID);
  for (auto& level : DataManager::SortedBy(&PetaffectionStatScript::affectionLevel, levels))
    affection_.Add().Init(*level, owned ? owned->enhance : 0);
}
