// The relics and the citizens of a house: where they stand, what four of them make, and who belongs together.
#include "../answer.hpp"
#include "account_stats.hpp"
#include "state/house/citizens.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/account_stats.hpp"

namespace sample {
namespace {

using DataManager::GetItemRarityEnum;

// Four of one rarity make one: of the next rarity with luck, else of the same.
struct Fused {
  // True if the result came from the next rarity; the answers send it as `success`.
  bool better = false;
  std::int64_t itemType = 0;
};
template <class Result>
Fused Fuse(Visit& my, ItemRarity from, std::uint64_t chance, ItemRarity Result::*rarity,
           std::int64_t Result::*itemType, const Table<Result>& results) {
  bool better = my.Chance(std::int64_t(chance));
  // The bool adds 1 or 0 to the rarity: from 3 the draw is among the results of 4 with luck, else
  // among those of 3. `frequency` weighs the rows, and having none to draw ends the request.
  auto row = Need(my.Draw(results.All(rarity, ItemRarity(int(from) + better)), &Result::frequency),
                  E_FusionAgitRelic_GetAgitRelicFusionResultScript);
  return {better, (*row).*itemType};
}
// The rarity that all of them have.
ItemRarity OneRarity(const Items& materials) {
  // Eight pass, six do not. The check for an empty list also has to come before `materials[0]`.
  Need(!materials.empty() && materials.size() % 4 == 0, E_FusionAgitRelic_Rarity);
  auto rarity = GetItemRarityEnum(materials[0]->ItemType);
  for (auto& item : materials) Need(GetItemRarityEnum(item->ItemType) == rarity, E_FusionAgitRelic_Rarity);
  return rarity;
}

// Relics ----------------------------------------------------------------------------------------

void SetRelicStats(Visit& my) {
  // Slots hold only the UID of a relic, so the items are needed as well. The list is built anew
  // from the present slots, which is why it runs after a change to them.
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetAgitRelicStat(my->agitRelic, my->items, stats);
  SetAccountStats(my, AccountStatType::AgitRelic, stats);
}
Ref<AgitRelic> OpenSlot(Visit& my, int row, int kind) {
  auto open = DataManager::GetAgitSlotInfo(my->agitData->agitLevel);
  // The level says how many rows are open: with `slot` at 2, rows 1 and 2 pass and row 3 is
  // refused. A level without a row opens none.
  Need(open && row <= open->slot, E_MountAgitRelic_CheckAgitRelicSlotOpenLevel);
  return Need(Find(my->agitRelic, &AgitRelic::slotType, row, &AgitRelic::slotIndex, kind),
              E_MountAgitRelic_NotSlotType);
}
bool Mounted(Visit& my, std::int64_t relic) { return Has(my->agitRelic, &AgitRelic::itemUID, relic); }

ANSWER(MountAgitRelic) {
  auto slot = OpenSlot(my, ask.slotType, ask.slotIndex);
  auto relic = Need(my.Item(ask.itemUID), E_MountAgitRelic_NoneAgitRelicItemData);
  Need(ExtendedHelper::GetItemType(relic) == ItemType::AgitRelic, E_MountAgitRelic_NotAgitRelic);
  // The column has to fit the kind of relic; the row is free to choose.
  Need(DataManager::GetRelicSlotType(relic->ItemType) == ask.slotIndex, E_MountAgitRelic_NotRelicIndexType);
  // One relic can sit in one slot only, else it would count twice. The slot itself need not be
  // empty: the new UID simply takes the old one's place, and the old relic stays among the items.
  Need(!Mounted(my, relic->ItemUID), E_MountAgitRelic_EquipAgitRelic);
  slot->itemUID = relic->ItemUID;
  SetRelicStats(my);
  say.relicData = slot;
}
ANSWER(ReleseAgitRelic) {
  say.relicData = OpenSlot(my, ask.slotType, ask.slotIndex);
  // 0 means an empty slot. This is the player's own record, not a copy for the reply, so the stats
  // below are already worked out without the relic.
  say.relicData->itemUID = 0;
  SetRelicStats(my);
}
ANSWER(FusionAgitRelic) {
  Items relics;
  for (auto& material : ask.material) {
    // Only the UID is taken from what was sent; rarity and the rest come from the player's own
    // item.
    auto relic = Need(my.Item(Need(material)->ItemUID), E_MountAgitRelic_NoneAgitRelicItemData);
    // Mounted relics are refused, as their slot would be left pointing at a used-up item. So is
    // one listed twice, which would pay for two.
    Need(!Mounted(my, relic->ItemUID) && !Has(relics, &ItemData::ItemUID, relic->ItemUID), E_FusionAgitRelic_Equip);
    relics.push_back(relic);
  }
  // Ten relics become eight, and the last two are kept. Three become none, which `OneRarity` then
  // refuses. As the cut comes first, the leftovers may be of another rarity.
  relics.Make().resize(relics.size() / 4 * 4);  // what is left over stays
  auto rarity = OneRarity(relics);
  auto odds = Need(Tables().AgitRelicFusionInfo.Find(&AgitRelicFusionInfoScript::relicRarity, rarity),
                   E_FusionAgitRelic_GetAgitRelicFusionInfoScript);
  // The materials go before the first draw, so no result can be counted among them.
  for (auto& relic : relics) my.UseUp(relic);
  for (std::size_t made = 0; made < relics.size() / 4; ++made) {
    auto fused = Fuse(my, rarity, odds->successRatio1000000, &AgitRelicFusionResultScript::relicRarity,
                      &AgitRelicFusionResultScript::relicID, Tables().AgitRelicFusionResult);
    auto result = New<AgitRelicFusionResult>();
    result->success = fused.better;
    result->resultItem = my.Gain(fused.itemType);
    say.result.push_back(result);
  }
  // Counts results, not relics: eight relics count as 2.
  my.Count(CollectionType::Agit, 1, std::int64_t(relics.size()) / 4);
}

// Citizens --------------------------------------------------------------------------------------

ANSWER(FusionCitizenCollection) {
  // Nothing is cut off here as it is for relics: a number of pieces that four does not divide is
  // refused.
  auto rarity = OneRarity(ask.material);
  auto odds = Need(Tables().CitizenFusionInfo.Find(&CitizenFusionInfoScript::citizenRarity, rarity));
  std::vector<Price> pieces;
  for (auto& piece : ask.material) {
    Need(ExtendedHelper::GetItemType(piece) == ItemType::CitizenPiece);
    // One entry stands for one piece, whatever count it carries. The same piece sent four times
    // becomes four prices of 1, paid in one call.
    pieces.push_back({piece->ItemType, 1});
  }
  my.Pay(pieces);
  for (std::size_t made = 0; made < ask.material.size() / 4; ++made) {
    auto fused = Fuse(my, rarity, odds->successRatio1000000, &CitizenFusionResultScript::citizenRarity,
                      &CitizenFusionResultScript::citizenItemType, Tables().CitizenFusionResult);
    auto result = New<FusionResult>();
    result->success = fused.better;
    my.Gain(fused.itemType);
    result->resultItem = ItemOf(fused.itemType, 1);
    say.result.push_back(result);
  }
}

ANSWER(ClearCitizenCollection) {
  auto row = Need(DataManager::GetCitizenCollectionInfoScript(ask.citizenCollectionID));
  // A collection can be cleared once; a second time would bring the reward below again.
  Need(!Has(my->agitCitizenCollection, &AgitCitizenCollectionData::citizenCollectionID, ask.citizenCollectionID));
  // Owning the citizen is not enough: it must be awakened at least as far as the collection asks,
  // so 3 serves where 2 is wanted.
  for (auto& citizen : ZKUserInfo::CitizensOf(*row))
    Need(Has(my->items, &ItemData::ItemType, citizen.itemType, [&](auto& own) { return own.awake >= citizen.awake; }));
  say.agitCollection = my.Record(&AgitCitizenCollectionData::citizenCollectionID, ask.citizenCollectionID);
  my.Tell(say.agitCollection);
  // Comes after `Record`, so that the new collection is part of the sum.
  auto stats = List<Ref<AccountStatData>>::Empty();
  AccountStats::GetAgitCitizenCollectionStat(my->agitCitizenCollection, stats);
  SetAccountStats(my, AccountStatType::AgitCitizenCollection, stats);
  // A value of 0 means that the collection has stats but no reward.
  if (row->completeRewardVal > 0) say.rewards = my.Gain({ItemOf(row->completeRewardType, row->completeRewardVal)});
}

}  // namespace
}  // namespace sample
