#include "ui/widgets/awaken_marks.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "tables/constants.hpp"

void AwakenMarks::Show(int unitID, int awake) {
  marks_.Clear();
  auto unit = DataManager::GetItemInfoScriptData(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unitID));
  if (!unit) return;
  int most = int(DataManager::GetConstValue(Defines::ConstDefType::UnitMaxAwaken));
  for (int i = 1; i <= std::min(most, awake); ++i)
    Start(Icons::LoadWeaponGradeIconAsync(&marks_.Add(), int(unit->rarity), size_, awake >= i + most));
}
void AwakenMarks::ShowItem(const ItemData& item) {
  marks_.Clear();
  int rarity = DataManager::GetItemRarity(item.ItemType);
  for (int i = 0; i < item.awake; ++i) Start(Icons::LoadWeaponGradeIconAsync(&marks_.Add(), rarity, size_));
}
