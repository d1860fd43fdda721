// What units wear grows: by enhancing and awakening, of what others are taken apart for, or several are made into.
#include "account_stats.hpp"
#include "gear.hpp"
#include "odds.hpp"
#include "state/equipment/growth_costs.hpp"
#include "state/equipment/ignition.hpp"
#include "state/units/account_stats.hpp"

namespace sample {
namespace {

// Enhancing -------------------------------------------------------------------------------------

// The rows from the present step up to the goal, none of them missing.
List<Ref<EquipEnhanceInfoScript>> StepsTo(const ItemData& item, int goal, Errors otherwise) {
  // The goal must lie above the present step and within the item's maximum, so the list returned
  // is never empty.
  Need(goal > item.enhance && goal <= DataManager::GetEquipMaxEnhance(item), otherwise);
  // A row describes the step that starts at its level. From 3 to 6 these are rows 3, 4 and 5, and
  // their number must equal 6 - 3; a gap in the table fails instead of making a step free.
  auto steps = FindAll(DataManager::GetAllEnhanceScriptInfo(item),
                       [&](auto& row) { return row.enhance >= item.enhance && row.enhance < goal; });
  Need(int(steps.size()) == goal - item.enhance, otherwise);
  return steps;
}

// Only the item's group and rarity are read, so it makes no difference whether this runs before or
// after the level changes. Every try is counted by group, a failure and a decline each have a
// count of their own, and the counts by rarity are reached by successes alone.
void CountEnhancing(Visit& my, const ItemData& item, EquipEnhanceState result) {
  auto group = GetItemEquipGroupType(item);
  auto rarity = int(GetItemRarityEnum(item.ItemType));
  bool success = result == EquipEnhanceState::Success;
  if (group == ItemEquipGroupType::Accessory) my.Count(CollectionType::EquipCollection, 10);
  else my.Count(CollectionType::EquipCollection, 1);
  if (result == EquipEnhanceState::Fail) my.Count(CollectionType::EquipCollection, 3);
  if (result == EquipEnhanceState::Decline) my.Count(CollectionType::EquipCollection, 4);
  my.Count(CollectionType::EquipCollection2, group == ItemEquipGroupType::IngnitionWeapon ? 1 : 3);
  if (!success) return;
  if (group == ItemEquipGroupType::IngnitionWeapon) my.Count(CollectionType::EquipCollection2, 5);
  my.Count(CollectionType::EquipRarityEnhanceSuccess, rarity);
  my.Count(CollectionType::EquipRarityEnhanceAchieved, rarity);
}

ANSWER(EquipEnhance) {
  auto item = Gear(my, ask.itemUID, E_EquipEnhance_GetItemDataUID, ItemFunLock::Enhance);
  Need(!DataManager::IsMaxEquipEnhance(item), E_EquipEnhance_MaxEnhance);
  auto row = Need(DataManager::GetEnhanceScriptInfo(*item), E_EquipEnhance_MaxEnhance);
  // Paid before the draw, so a failed try costs as much as a successful one.
  my.Pay(DataManager::GetEnhanceCost(*row).All(), E_EquipEnhance_CheckMaterialCount);
  auto odds = row->successRatio1000000;
  if (row->material2Type) {                      // each failure makes the next try more likely
    auto record = my.Record(&EquipCellingEnhanceFailCount::itemUID, ask.itemUID);
    // The last rung reached in table order wins, so the rungs have to be sorted by rising count.
    // With rungs at 5 and 10, a failCount of 7 takes the ratio of the first; below 5 the row's own
    // ratio stays.
    for (auto& rung : Tables().EquipEnhanceCellingRatio)
      if (rung->count <= record->failCount) odds = rung->ratio1000000;
  }
  say.success = Try<EquipEnhanceState>(my, odds, row->declineRatio1000000);
  item->enhance = Step(item->enhance, say.success);
  // row still describes the step that was tried, although the level may have changed just above. A
  // success sets the count back to 0, while a decline adds to it like a failure.
  if (row->material2Type) {
    auto record = my.Record(&EquipCellingEnhanceFailCount::itemUID, ask.itemUID);
    record->failCount = say.success == EquipEnhanceState::Success ? 0 : record->failCount + 1;
    my.Tell(record);
  }
  // Both a failure and a decline pay some Tarnvel back.
  if (say.success != EquipEnhanceState::Success) my.Gain(Tarnvel, row->failRewardCount);
  CountEnhancing(my, *item, say.success);
  say.resultItem = item;
  my.Tell(item);
}
ANSWER(AccessoryEnhance) {
  auto item = Gear(my, ask.targetItemUID, E_AccessoryEnhance_NoneAccessory, ItemFunLock::Enhance);
  auto steps = StepsTo(*item, ask.enhanceGoalLevel, E_AccessoryEnhance_MaxEnhance);
  StepCost all;
  for (auto& row : steps) {
    // Ratios are in millionths, so 1,000,000 is certain. Going straight to a goal is allowed only
    // where no step can fail, which is why nothing is drawn here.
    Need(row->successRatio1000000 >= 1'000'000, E_AccessoryEnhance_DontEnhance);
    all.Add(DataManager::GetEnhanceCost(*row));
  }
  // The steps are summed up and paid at once, so the player either affords the whole way or stays
  // where he is.
  my.Pay(all.All(), E_AccessoryEnhance_DontEnhance);
  item->enhance = ask.enhanceGoalLevel;
  // Each step counts as an enhancement of its own: from 3 to 6 there are three.
  for ([[maybe_unused]] auto& row : steps) CountEnhancing(my, *item, EquipEnhanceState::Success);
  say.resultAccessory = item;
  my.Tell(item);
}
ANSWER(EquipFixEnhance) {
  auto item = Gear(my, ask.targetItemUID, E_EquipFixEnhance_GetItemDataUID, ItemFunLock::Enhance);
  auto row = Need(Tables().EquipfixEnhanceInfo.Find(&EquipfixEnhanceInfoScript::materialItemType, ask.materialItemType,
                                                    IsFor(*item)),
                  E_EquipFixEnhance_GetEquipfixEnhanceInfoScript);
  // The material sets a fixed level instead of adding to it. An item already at that level or
  // above is refused before the material is spent.
  Need(row->fixLevel > item->enhance, E_EquipFixEnhance_Enhance);
  my.Pay(ask.materialItemType, 1, E_EquipFixEnhance_CheckUsedCountItem);
  item->enhance = row->fixLevel;
  say.resultEquip = item;
  my.Tell(item);
}

// Awakening -------------------------------------------------------------------------------------

void CountAwakening(Visit& my, const ItemData& item, int steps) {
  my.Count(CollectionType::EquipCollection, 2, steps);
  my.Count(CollectionType::EquipCollection2, GetItemEquipGroupType(item) == ItemEquipGroupType::IngnitionWeapon ? 2 : 4,
           steps);
  my.Count(CollectionType::EquipRarityAwaken, int(GetItemRarityEnum(item.ItemType)), steps);
  my.Count(CollectionType::EquipRarityAwakenAchieved, int(GetItemRarityEnum(item.ItemType)), steps);
}

// The row is that of the step leaving the given awake level. It is null when there is none, so
// callers wrap it in Need.
Ref<EquipAwakeInfoScript> AwakeRow(const ItemData& item, int awake) {
  return Tables().EquipAwakeInfo.Find(&EquipAwakeInfoScript::awake, awake, IsFor(item));
}
ANSWER(EquipAwaken) {
  auto item = Gear(my, ask.itemUID, E_EquipAwaken_GetItemDataUID, ItemFunLock::Awake);
  auto tier = Need(DataManager::GetItemInfoScriptData(item->ItemType))->itemTier;
  Need(ask.awakeGoalLevel > item->awake, E_EquipAwaken_MaxAwaken);
  StepCost all;
  // Every step is checked before anything is paid. From 2 to 4 this reads rows 2 and 3; each must
  // exist, and the item must be enhanced far enough for each.
  for (int awake = item->awake; awake < ask.awakeGoalLevel; ++awake) {
    auto row = Need(AwakeRow(*item, awake), E_EquipAwaken_MaxAwaken);
    Need(item->enhance >= row->enhanceCondition, E_EquipAwaken_EnhanceCondition);
    // The cost of a step depends on the item's tier as well as on the row.
    all.Add(DataManager::GetAwakenCost(*row, tier));
  }
  my.Pay(all.All(), E_EquipAwaken_MaterialCount);
  // This has to come before awake is overwritten, since the number of steps is taken from the old
  // level: from 2 to 4 counts 2.
  CountAwakening(my, *item, ask.awakeGoalLevel - item->awake);
  item->awake = ask.awakeGoalLevel;
  say.success = EquipAwakenState::Success;
  say.resultItem = item;
  my.Tell(item);
}
ANSWER(EquipFixAwaken) {
  auto item = Gear(my, ask.targetItemUID, E_EquipFixAwaken_GetItemDataUID, ItemFunLock::Awake);
  auto row = Need(
      Tables().EquipFixAwakenInfo.Find(&EquipFixAwakenInfoScript::materialItemType, ask.materialItemType, IsFor(*item)),
      E_EquipFixAwaken_GetEquipfixAwakenInfoScript);
  Need(row->fixAwakeLevel > item->awake, E_EquipFixAwaken_Awaken);
  // The row before the fixed level is its last step: for a fixAwakeLevel of 3 that is row 2. Only
  // the enhancement asked by that step is checked, not that of the ones skipped.
  Need(item->enhance >=
           Need(AwakeRow(*item, row->fixAwakeLevel - 1), E_EquipFixAwaken_GetEquipAwakeInfo)->enhanceCondition,
       E_EquipFixAwaken_EnhanceCondition);
  my.Pay(ask.materialItemType, 1, E_EquipFixAwaken_CheckUsedCountItem);
  item->awake = row->fixAwakeLevel;
  say.resultEquip = item;
  my.Tell(item);
}

// Ignition weapons grow by pieces of their own; a legend without any takes those for all.
ANSWER(EquipIgnitionWeaponAwaken) {
  auto item = Gear(my, ask.itemUID, E_EquipIgnitionWeaponAwaken_GetItemDataUID, ItemFunLock::Awake);
  // No row for the present level means that the weapon cannot be awakened further.
  auto row = Need(DataManager::GetIgnitionAwakeInfo(GetItemRarityEnum(item->ItemType), item->awake),
                  E_EquipIgnitionWeaponAwaken_MaxAwaken);
  Need(item->enhance >= row->enhanceCondition, E_EquipIgnitionWeaponAwaken_EnhanceCondition);
  // A weapon and its piece share the third part of their ids, so the piece follows from the
  // weapon.
  auto piece = Extension::ToID(ItemPieceType::IgnitionWeapon, ExtendedHelper::GetItemType3ID(item));
  // The common piece steps in only when none of the weapon's own are held, and the two are never
  // mixed. With one own piece where three are needed, the own piece stays chosen and the payment
  // fails. Collaboration weapons are excluded.
  if (!my.Held(piece) && row->useLegendIngnitionWeaponPiece &&
      GetItemRarityEnum(item->ItemType) == ItemRarity::Legend && !DataManager::IsCollaboIgnitionWeapon(item->ItemType))
    piece = Extension::ToID(ItemMaterialType::LegendIgnitionWeaponPiece);
  my.Pay({{piece, row->ingnitionMaterialCount}, {Tarnvel, row->tarnvelCount}, {Gold, row->gold}},
         E_EquipIgnitionWeaponAwaken_MaterialCount);
  ++item->awake;
  CountAwakening(my, *item, 1);
  say.resultItem = item;
  my.Tell(item);
}

// Taking apart, and making one of several -------------------------------------------------------

ANSWER(EquipDecomposition) {
  Items items;
  // The set drops repeated uids, so an item named twice is taken apart and rewarded once.
  for (auto uid : std::set<std::int64_t>(ask.decompositionItem.begin(), ask.decompositionItem.end())) {
    auto item = Gear(my, uid, E_EquipDecomposition_ItemFunLock, ItemFunLock::Decomposion);
    // All items pass the checks for lock and wearer before the first is used up; one that is
    // locked or worn refuses the whole request.
    Need(!item->lockItem, E_EquipDecomposition_LockItem);
    Need(!IsWorn(my, uid), E_ItemDecomposition_Equip);
    items.push_back(item);
  }
  Need(!items.empty(), E_EquipDecomposition_NoneEquip);
  say.addFixResultItem = DataManager::GetDecompositionReturns(items);
  std::map<std::int64_t, std::int64_t> lucky;
  for (auto& item : items) {
    // Each matching row is drawn on its own, so one item may win several rewards or none. The map
    // adds up equal types, and the answer gets a single entry for each.
    for (auto& row : Tables().EquipDecompRatioReward)
      if (row->equipGroup == GetItemEquipGroupType(item) && row->equipRarity == GetItemRarityEnum(item->ItemType) &&
          my.Chance(row->ratio1000000))
        lucky[row->rewardType] += row->rewardCount;
    my.UseUp(item);
  }
  for (auto [itemType, count] : lucky) say.addRatioResultItem.push_back(ItemOf(itemType, count));
  my.Gain(say.addFixResultItem);
  my.Gain(say.addRatioResultItem);
  my.Count(CollectionType::EquipCollection, 8, std::int64_t(items.size()));
}

ANSWER(AccessoryFusion) {
  auto item = Gear(my, ask.targetItemUID, E_AccessoryFusion_NoneAccessory);
  // Only a fully enhanced accessory below the highest rarity can be fused. No second accessory is
  // needed; the price consists of materials and gold.
  Need(item->enhance >= DataManager::GetEquipMaxEnhance(*item), E_AccessoryFusion_MaterialEnhance);
  Need(int(GetItemRarityEnum(item->ItemType)) < GetConstValue(ConstDefType::AccRarityMax),
       E_AccessoryFusion_MaterialItemRarity);
  auto set = Need(DataManager::GetItemInfoScriptData(item->ItemType))->setID;
  auto price = Need(Tables().AccessoryFusionMaterial.Find(&AccessoryFusionMaterialScript::accessorySetID, set),
                    E_AccessoryFusion_GetAccessoryFusionMaterialScript);
  // The result is looked up before paying, so an accessory without a successor costs nothing.
  auto result =
      Need(Tables().AccessoryFusionResult.Find(&AccessoryFusionResultScript::accessoryItemType, item->ItemType),
           E_AccessoryFusion_GetAccessoryFusionResultScript);
  my.Pay(
      {{price->materialType, price->materialCount}, {price->materialType2, price->materialCount2}, {Gold, price->gold}},
      E_AccessoryFusion_Cost);
  // The item itself changes its type and keeps its ItemUID, so units that refer to it by uid go on
  // wearing it. Its enhance and awake values are not touched here.
  item->ItemType = result->resultAccessoryItemType;
  my.Count(CollectionType::EquipCollection, 9);
  say.resultAccessory = item;
  my.Tell(item);
}

// Pieces of four weapons of one rarity make another weapon. One that the player has comes as a piece of it.
AT(AfterAnswer) {                                // a collection of ignition weapons strengthens the account
  auto ignition = [](auto& item) { return GetItemEquipType(item) == ItemEquipType::IgnitionWeapon; };
  // Runs after every answer, so it stops early unless an ignition weapon is among the changed
  // items. The stats are then worked out anew from all weapons held, not added to the earlier
  // ones.
  if (std::ranges::none_of(my.changes->changeItems, [&](auto& change) { return ignition(*change->data); })) return;
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetIgnitionWeaponAccountStat(FindAll(my->items, ignition), stats);
  SetAccountStats(my, AccountStatType::IgnitionWeaponCollection, stats);
}
ANSWER(FusionIgnitionWeapon) {
  // Four pieces make one weapon, so the list must divide by four. With a maximum of 10 fusions, up
  // to 40 pieces are accepted.
  Need(!ask.material.empty() && ask.material.size() % 4 == 0 &&
           std::int64_t(ask.material.size()) <= 4 * GetConstValue(ConstDefType::ignitionWeaponFusionMaxCount),
       E_FusionIgnitionWeapon_MaterialCount);
  // Rarity is read from the weapon a piece belongs to, whose id is built from the part they share.
  auto weaponOf = [](ItemNumber piece) {
    return Extension::ToID(ItemEquipType::IgnitionWeapon, ExtendedHelper::GetItemType3ID(piece));
  };
  // The first piece sets the rarity, and each of the others must match it.
  auto rarity = GetItemRarityEnum(weaponOf(Need(ask.material[0])));
  Need(int(rarity) <= GetConstValue(ConstDefType::ignitionFusionMaterialMaxRarity), E_FusionIgnitionWeapon_Rarity);
  std::vector<Price> pieces;
  for (auto& piece : ask.material) {
    // Building the piece id anew from its third part and comparing shows that the item really is a
    // weapon piece and not something else with the same ending.
    Need(piece->ItemType == Extension::ToID(ItemPieceType::IgnitionWeapon, ExtendedHelper::GetItemType3ID(piece)),
         E_FusionIgnitionWeapon_NotIgnitionWeaponPiece);
    Need(GetItemRarityEnum(weaponOf(piece)) == rarity, E_FusionIgnitionWeapon_Rarity);
    // Every entry stands for one piece, whatever count it carries. To use four of the same kind,
    // the client lists it four times.
    pieces.push_back({piece->ItemType, 1});
  }
  // Both tables are checked before paying, so a rarity without odds or results fails while the
  // pieces are still there.
  auto odds = Need(Tables().IgnitionFusionInfo.Find(&IgnitionFusionInfoScript::ignitionRarity, rarity),
                   E_FusionIgnitionWeapon_GetIgnitionFusionInfoScript);
  Need(Tables().IgnitionFusionResult.Find(&IgnitionFusionResultScript::ignitionRarity, rarity),
       E_FusionIgnitionWeapon_GetIgnitionFusionResultScript);
  my.Pay(pieces, E_FusionIgnitionWeapon_MaterialCount);
  for (std::size_t i = 0; i < pieces.size(); i += 4) {
    auto result = New<FusionResult>();
    // A success draws from the next rarity up. Where that has no rows, the fusion cannot succeed
    // and no chance is drawn.
    auto better = Tables().IgnitionFusionResult.All(&IgnitionFusionResultScript::ignitionRarity, int(rarity) + 1);
    result->success = !better.empty() && my.Chance(std::int64_t(odds->successRatio1000000));
    // A fusion that does not succeed still yields a weapon, drawn from the rarity of its pieces.
    auto drawn = my.Draw(result->success
                             ? better
                             : Tables().IgnitionFusionResult.All(&IgnitionFusionResultScript::ignitionRarity, rarity),
                         &IgnitionFusionResultScript::frequency);
    result->resultItem = my.Gain(drawn->ignitionWeaponID);
    say.result.push_back(result);
    my.Count(CollectionType::EquipCollection, 7);
    my.Count(CollectionType::IgnitionFusionCollection, int(rarity));
  }
}

}  // namespace
}  // namespace sample
