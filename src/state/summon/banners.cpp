/*
 * Works out what the summon screen offers and how a draw is announced. GetRunningBanners gathers
 * rows of GachaInfo from two sources, those that need no event and those that an open time event
 * names, and sorts them into three tabs. MovieOf boils a finished draw down to one kind and one
 * rarity, and shows an ancient as a legend where IsDisguised says so. Nothing is stored here, so a
 * caller gets the state of the moment.
 */
#include "state/summon/banners.hpp"

#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "state/events/time_events.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/server_events.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using DataManager::GetConstValue;

namespace ZKUserInfo {

bool IsPickBanner(const GachaInfoScript& banner) { return banner.gachaEventType == GachaEventType::MultiSelect; }
bool PicksUnits(const GachaInfoScript& banner) {
  return banner.gachaMileageGropup == int(GachaMileageType::MultiSelectUnit);
}

const RunningBanners::Banners& RunningBanners::Of(Define::ToggleType tab) const {
  return tab == Define::ToggleType::Unit ? units : tab == Define::ToggleType::IgnitionWeapon ? weapons : always;
}

RunningBanners GetRunningBanners() {
  auto free = GetConstValue(ConstDefType::FreeGachaCostType);
  RunningBanners running;
  auto tabOf = [&](const GachaInfoScript& banner) -> RunningBanners::Banners* {
    // Pick banners are told by their mileage group, before the result type is looked at.
    if (IsPickBanner(banner)) return PicksUnits(banner) ? &running.units : &running.weapons;
    switch (banner.gachaResultType) {
      case GachaResultItemType::Unit: return &running.units;
      case GachaResultItemType::IgnitionWeapon: return &running.weapons;
      // An event has a screen of its own.
      case GachaResultItemType::None: return banner.costType == free ? nullptr : &running.always;
      default: return nullptr;
    }
  };
  auto add = [&](const Ref<GachaInfoScript>& banner) {
    // The row may be null when an event names a gacha that the table lacks. A banner reached by
    // both sources, or by two events, is added once.
    auto* tab = banner ? tabOf(*banner) : nullptr;
    if (tab && std::ranges::find(*tab, banner) == tab->end()) tab->push_back(banner);
  };

  for (auto& banner : DataManager::GetListGachaResultItemType(GachaResultItemType::None)) {  // these need no event
    // Pick banners are left out here, since they run only with an event and come in through the
    // loop below.
    bool shown = banner->gachaEventType != GachaEventType::Selection || PicksSummon();
    if (!IsPickBanner(*banner) && shown) add(banner);
  }
  for (auto type : {TimeEventType::GachaEvent, TimeEventType::ChoiceGacha})
    for (auto& event : GetListUserTimeEvent(type))
      if (CheckOpenUserTimeEvent(event)) add(Tables().GachaInfo.Find(&GachaInfoScript::gachaType, event->eventSubID));
  // Banners of equal orderIndex stay as they were added: those without an event first, then
  // GachaEvent, then ChoiceGacha.
  for (auto* tab : {&running.units, &running.weapons, &running.always})
    std::ranges::stable_sort(*tab, {}, [](auto& banner) { return banner->orderIndex; });
  return running;
}

bool PicksSummon() {
  if (!GetClientLockEvent(ServerEventType::SelectionGachaLock).empty()) return false;
  Ref<GachaInfoScript> latest;
  // Only the Selection banner with the highest gachaType counts; of equal ones the later row wins.
  // Without such a row the answer is false.
  for (auto& row : Tables().GachaInfo)
    if (row->gachaEventType == GachaEventType::Selection && (!latest || row->gachaType >= latest->gachaType))
      latest = row;
  // Holding the mileage item of that banner's group is the sign that the pair was taken.
  return latest && !GetItemInfoByItemType(
                       ExtendedHelper::GetGachaMileageTypeNum(GachaMileageType::Selection, latest->gachaMileageGropup));
}

std::int64_t GetSummonMileage(int mileageGroup) {
  auto item = GetItemInfoByItemType(ExtendedHelper::GetGachaMileageTypeNum(GachaMileageType::Legend, mileageGroup));
  return item ? ExtendedHelper::GetAvailableCount(*item) : 0;
}
std::int64_t GetSummonCeiling(const GachaInfoScript& banner) {
  return banner.gachaEventType == GachaEventType::Fixed ? banner.GachaCeiling
                                                        : GetConstValue(ConstDefType::GachaCeiling);
}
std::int64_t SummonPrice(const GachaInfoScript& banner, bool isSingle) {
  return isSingle ? banner.cost1Count : banner.cost10Count;
}
float SummonDiscount(const GachaInfoScript& banner) {
  // With 300 for one draw and 2700 for ten, full is 3000 and the discount 300 * 100 / 3000 = 10.
  // Ten draws that cost as much as ten single ones, or more, give 0.
  auto full = std::int64_t(banner.cost1Count) * 10;
  return full > banner.cost10Count ? float(full - banner.cost10Count) * 100 / float(full) : 0;
}

bool IsDisguised(const GachaItemInfo& drawn) {
  return GetConstValue(ConstDefType::AncientGachaResultUpRate) >= drawn.ancientHidedValue;
}

SummonMovie MovieOf(const GachaItemInfoGroup& drawn) {
  std::map<ItemType, ItemRarity> best;
  auto chosen = GachaResultItemType::None;                   // of a ticket of legend rarity
  for (auto& one : drawn.listGachaItemInfo) {
    auto row = DataManager::GetItemInfoScriptData(one->itemData->ItemType);
    if (!row) continue;
    auto kind = ExtendedHelper::GetItemType(row);
    auto rarity = row->rarity == ItemRarity::Ancient && IsDisguised(*one) ? ItemRarity::Legend : row->rarity;
    if (kind == ItemType::MultiSelectGacha && rarity == ItemRarity::Legend)
      chosen = GachaResultItemType(ExtendedHelper::GetItemType2ID(row));
    // A kind seen for the first time starts at the lowest value. The comparison relies on
    // ItemRarity ascending with worth.
    best[kind] = std::max(best[kind], rarity);
  }
  // A ticket goes before any unit or weapon that came with it. Unless a legend ticket stands for
  // an ignition weapon, it is announced as a unit.
  if (auto ticket = best.find(ItemType::MultiSelectGacha); ticket != best.end())
    return {chosen == GachaResultItemType::SelectIgnitionWeapon ? ItemType::Equipment : ItemType::Unit, ticket->second};
  auto unit = best.find(ItemType::Unit), weapon = best.find(ItemType::Equipment);
  // At equal rarity the unit wins over the weapon.
  if (unit != best.end() && (weapon == best.end() || unit->second >= weapon->second))
    return {ItemType::Unit, unit->second};
  // When neither came, the kind is still Equipment, and the rarity None tells the caller so.
  return {ItemType::Equipment, weapon == best.end() ? ItemRarity::None : weapon->second};
}

}  // namespace ZKUserInfo
