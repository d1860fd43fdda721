// Forging: stats that are drawn until they please, by hand or automatically.
#include "gear.hpp"
#include "state/equipment/forge.hpp"

namespace sample {
namespace {

// Slots and wishes count from 1, as every loop over these fields does.
constexpr auto forgeTypes = NUMBERED(EquipmentForgeData, statType, 3);
constexpr auto forgeValues = NUMBERED(EquipmentForgeData, statValue, 3);
constexpr auto wantedTypes = NUMBERED(ForgeOption, StatType, 10);
constexpr auto wantedGrades = NUMBERED(ForgeOption, forgeGrade, 10);
constexpr int LegendGrade = 3;

// Callers give only my and item; the other members are worked out from them in the order of
// declaration, so group has to stay before slots. stats refers to the player's own record, so what
// Roll writes also shows in an answer that holds the same reference.
struct Forging {
  Visit& my;
  Ref<ItemData> item;
  ItemEquipGroupType group = GetItemEquipGroupType(item);
  Ref<EquipmentForgeData> stats = my.Record(&EquipmentForgeData::equipItemUID, item->ItemUID);
  int slots = DataManager::GetEquipForgeSlotCount(
      group, GetItemRarityEnum(item->ItemType), DataManager::GetItemInfoScriptData(item->ItemType)->itemTier);

  // An item without forge slots never counts as full, which also bars it from
  // EquipmentSelectStatForge.
  bool IsFull() const {
    for (int slot = 1; slot <= slots; ++slot) if (!int(forgeTypes.Get(*stats, slot))) return false;
    return slots > 0;
  }
  void Roll(int slot) {
    auto rows = Tables().EquipForgeRandStat.All(
        &EquipForgeRandStatScript::equipGroup, group, [&](auto& row) { return row.statIndex == slot; });
    auto row =
        Need(my.Draw(rows, &EquipForgeRandStatScript::frequency), E_CheckEquipForgeOption_NoneForgeRandStatScript);
    // The fraction is cut off before multiplying. With values from 10 to 20, a luck of 0.57 and a
    // multiplier of 100, 5.7 becomes 5 and the stat 1500. The lower bound of 1 keeps the range
    // positive when both ends are equal.
    auto range = std::max<std::int64_t>(row->statValueMax - row->statValueMin, 1);
    *forgeTypes.Find(*stats, slot) = row->statType;
    *forgeValues.Find(*stats, slot) =
        (row->statValueMin + std::int64_t(my.Luck() * double(range))) * row->multiflyStatValue;
  }
  int Grade(int slot) const {
    return DataManager::GetEquipForgeStatGrade(group, forgeTypes.Get(*stats, slot), forgeValues.Get(*stats, slot));
  }
  Ref<ForgeOption> Hopes(int slot) const {       // none where nothing is hoped for
    // Hopes are stored by kind of equipment and slot, not by item, so all items of one kind share
    // them. An option whose StatType1 is 0 counts as none.
    auto option =
        Find(my->forgeOptions, &ForgeOption::equipType, GetItemEquipType(item), &ForgeOption::forgeIndex, slot);
    return option && int(option->StatType1) ? option : nullptr;
  }
  bool Fulfils(const ForgeOption& hopes, int slot) const {
    // One matching wish is enough, and its grade is a minimum. Wishes of type 0 are skipped, as
    // they would otherwise match a slot that has not been forged yet.
    for (int i = 1; i <= wantedTypes.size(); ++i)
      if (int(wantedTypes.Get(hopes, i)) && wantedTypes.Get(hopes, i) == forgeTypes.Get(*stats, slot) &&
          Grade(slot) >= wantedGrades.Get(hopes, i))
        return true;
    return false;
  }
  // What a run of the automatic forge ends with; S_OK: it goes on. What is kept was there before: only the other slots
  // count.
  Errors Reached(const List<std::int32_t>& kept = {}) const {
    int hoping = 0, fulfilled = 0, enough = 0;
    bool legend = false;
    for (int slot = 1; slot <= slots; ++slot) {
      if (std::ranges::count(kept, slot)) continue;
      // A legendary stat counts in any slot that is not kept, whether or not something is hoped
      // for there.
      legend |= Grade(slot) >= LegendGrade;
      if (auto hopes = Hopes(slot)) {
        ++hoping, fulfilled += Fulfils(*hopes, slot);
        // Each option carries its own optionCount; the largest one among the slots that count
        // decides.
        enough = std::max(enough, hopes->optionCount);
      }
    }
    // No more can be asked than there are slots with hopes. With an optionCount of 3 but one of
    // three such slots kept, 2 fulfilled ones suffice. Without hopes this is 0, and only a legend
    // ends the run.
    enough = std::min(enough, hoping);
    if (enough && fulfilled >= enough) return E_CheckEquipForgeOption_AchieveForgeGoal;
    return legend ? E_CheckEquipForgeOption_AchieveForgeLegend : S_OK;
  }
};
Ref<EquipForgeCostScript> ForgeCost(const Ref<ItemData>& item, std::int64_t stone, Errors otherwise) {
  return Need(Tables().EquipForgeCost.Find(&EquipForgeCostScript::materialItemType, stone, IsFor(*item)), otherwise);
}

ANSWER(EquipmentForge) {
  auto item = Gear(my, ask.itemUID, E_EquipmentForge_GetItemDataUID, ItemFunLock::Forge);
  auto cost =
      ForgeCost(item, Extension::ToID(ItemMaterialType::WeaponForgeStone), E_EquipmentForge_GetEquipForgeCostScript);
  Forging forging{my, item};
  say.forgeData = forging.stats;
  my.Tell(forging.stats);
  // If the present stats already meet the goal, the answer goes out before anything is paid or
  // redrawn.
  if (ask.autoForge && (my.code = forging.Reached()) != S_OK) return;  // the step before has done it
  my.Pay({{cost->materialItemType, cost->costMaterialVal}, {Tarnvel, cost->tarnvelCount}, {Gold, cost->gold}},
         E_EquipmentForge_CheckUsedCountItem);
  // Taken before the loop, because each Roll fills a slot and would change the result. With two of
  // three slots filled only the third is drawn; once all three are filled, the next forging
  // redraws them all.
  bool full = forging.IsFull();
  for (int slot = 1; slot <= forging.slots; ++slot)
    if (full || !int(forgeTypes.Get(*forging.stats, slot))) forging.Roll(slot);
  // Checked again after drawing, so the client learns from this same answer whether to go on.
  if (ask.autoForge) my.code = forging.Reached();
}
ANSWER(EquipmentSelectStatForge) {
  auto item = Gear(my, ask.itemUID, E_EquipmentSelectStatForge_GetItemDataUID, ItemFunLock::Forge);
  auto cost = ForgeCost(item, Extension::ToID(ItemMaterialType::ProtectForgeStone),
                        E_EquipmentSelectStatForge_GetEquipForgeCostScript);
  Forging forging{my, item};
  // Keeping stats requires that every slot has one; the first filling belongs to EquipmentForge.
  Need(forging.IsFull(), E_EquipmentSelectStatForge_equipmentForgeData);
  say.forgeData = forging.stats;
  my.Tell(forging.stats);
  auto& kept = ask.lockForgeIndexList;
  if (ask.autoForge && (my.code = forging.Reached(kept)) != S_OK) return;
  // The price rises with the number of kept slots: none or one costs it once, two cost it twice.
  auto times = std::max<std::int64_t>(std::int64_t(kept.size()), 1);
  my.Pay({{cost->materialItemType, cost->costMaterialVal * times},
          {Tarnvel, cost->tarnvelCount * times},
          {Gold, cost->gold * times}},
         E_EquipmentSelectStatForge_CheckUsedCountItem);
  for (int slot = 1; slot <= forging.slots; ++slot) if (!std::ranges::count(kept, slot)) forging.Roll(slot);
  if (ask.autoForge) my.code = forging.Reached(kept);
}
ANSWER(SetForgeOption) {
  for (auto& option : ask.changeOptions) {
    Need(option && IsKnown(option->equipType) && option->forgeIndex >= 0 && option->forgeIndex <= forgeTypes.size());
    // The copy keeps the request unchanged while the account is written in. Replace goes by
    // equipType and forgeIndex, the same pair by which Hopes looks an option up.
    auto own = New<ForgeOption>(*option);
    own->accountID = my.Id();
    Replace(my->forgeOptions, own, &ForgeOption::equipType, &ForgeOption::forgeIndex);
  }
}

}  // namespace
}  // namespace sample
