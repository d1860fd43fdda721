/*
 * Builds the chain of parts for a chosen unit or weapon and derives from it the missions, the red
 * dot and what choosing would bring. `GetAwakenParts` turns either table into the same
 * `AwakenPart` form, sorted and linked, so that the later steps needn't know which event they
 * serve. The red dot then compares these parts with the player's missions and items. The gains are
 * pure arithmetic on table constants and the counts that the caller's `held` returns.
 */
#include "state/events/awakening.hpp"

#include "core/missions.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/records.hpp"
#include "state/items/items.hpp"
#include "state/missions/mission_lists.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"

using namespace Defines;
using Extension::ToID;

bool AwakenPart::IsReached() const { return !previousMission || Managers::Mission().IsClearMission(previousMission); }

// `openValue` holds the part's number. An `openConditionType` of 0 makes a mission valid for any
// choice; otherwise it must equal the chosen unit or item.
List<Ref<MissionInfoScript>> AwakenPart::Missions() const {
  auto all = event == Awakening::Unit ? DataManager::GetAwakenEventMissionList()
                                      : DataManager::GetIgnitionAwakenEventMissionList();
  return FindAll(all, [this](auto& row) {
    return row.openValue == number && (row.openConditionType == 0 || row.openConditionType == chosen);
  });
}

namespace ZKUserInfo {

// The two tables keep the choice in differently named columns; these overloads let `PartsOf` read
// both.
static std::int64_t ChosenFor(const AwakenPartMissionInfoScript& part) { return part.unitID; }
static std::int64_t ChosenFor(const IGAwakenPartMissionInfoScript& part) { return part.itemType; }

template <class Row>
static std::vector<AwakenPart> PartsOf(const Table<Row>& table, Awakening event, std::int64_t chosen) {
  std::vector<AwakenPart> parts;
  for (auto& row : table)
    if (ChosenFor(*row) == chosen)
      parts.push_back({event, chosen, row->partNumber, row->partMissionID, row->partStringID, row->requireItemType,
                       row->requireItemCount});
  // Sorting must come before linking, since each part takes its predecessor's mission from its
  // neighbour. Parts 3, 1, 2 with missions 30, 10, 20 become 1, 2, 3, whose previous missions are
  // 0, 10 and 20.
  std::ranges::stable_sort(parts, {}, &AwakenPart::number);
  for (std::size_t i = 1; i < parts.size(); ++i) parts[i].previousMission = parts[i - 1].missionID;
  return parts;
}
std::vector<AwakenPart> GetAwakenParts(Awakening event, std::int64_t chosen) {
  return event == Awakening::Unit ? PartsOf(Tables().AwakenPartMissionInfo, event, chosen)
                                  : PartsOf(Tables().IGAwakenPartMissionInfo, event, chosen);
}

// A part goes through three states. Cleared, it needs nothing. Without a mission yet, it waits if
// the part before was cleared and the items suffice. With one, it waits if its own mission or one
// of those beside it can be collected.
static bool Waits(const AwakenPart& part) {
  auto& missions = Managers::Mission();
  if (missions.IsClearMission(part.missionID)) return false;
  if (!missions.GetMission(part.missionID))
    return part.IsReached() && GetItemTotalCount(part.requireItemType) >= part.requireItemCount;
  return missions.IsCollectable(part.missionID) ||
         Has(part.Missions(), [&](auto& row) { return missions.IsCollectable(row.missionID); });
}
bool CheckAwakenEventRedDot(const std::vector<AwakenPart>& parts) { return std::ranges::any_of(parts, Waits); }
bool CheckAwakenEventRedDot(const UserTimeEvent& event) {
  auto choice = GetChoiceAwakenData(event);
  auto kind = event.eventType == TimeEventType::AwakenEvent ? Awakening::Unit : Awakening::Weapon;
  // A missing choice answers first, which also keeps the null from being read. In the weapon event
  // `selectedUnitID` carries the item type, as `PartsOf` compares it with that column.
  return !choice || CheckAwakenEventRedDot(GetAwakenParts(kind, choice->selectedUnitID));
}

// As many copies as it can still be awakened, soul stones for the rest, and pieces for what comes after that.
static List<Ref<ItemData>> GainsOfUnit(int unitID, int awake, const HeldItems& held) {
  // Pieces held count as awakenings already owned. With a maximum of 5, 2 pieces and 1 awakening,
  // `own` is 3: the player gets 2 copies and 4 stones. With `own` at 7 there are no copies and 6
  // stones, because the stones are capped at the maximum plus 1.
  auto most = DataManager::GetConstValue(ConstDefType::UnitMaxAwaken);
  auto own = held(ToID(ItemPieceType::Unit, unitID)) + awake;
  auto gains = List<Ref<ItemData>>::Empty();
  if (most > own)
    gains.push_back(ExtendedHelper::ItemOf(ExtendedHelper::GetItemTypeNum(ItemType::Unit, unitID), most - own));
  auto stones = std::min(own, most) + 1;
  gains.push_back(ExtendedHelper::ItemOf(ToID(ItemCoinType::LegendSoulStone), stones));
  auto piece = ToID(ItemPieceType::Awake2, unitID);
  // Sums the material from the current awakening upwards, the current row included. Pieces then
  // make up what is missing, but no more than there are stones: with 4 stones, 10 needed and 8
  // held, 2 are given; with 10 held, none.
  auto needed = SumOf(&UnitAwakeInfoScript::legendMaterialCount,
                      Tables().UnitAwakeInfo.All([&](auto& row) { return row.awaken >= awake; }));
  if (auto pieces = std::min<std::int64_t>(stones, needed - held(piece)); pieces > 0)
    gains.push_back(ExtendedHelper::ItemOf(piece, pieces));
  return gains;
}
static List<Ref<ItemData>> GainsOfWeapon(std::int64_t weapon, int awake, const HeldItems& held) {
  auto pieces = held(ToID(ItemPieceType::IgnitionWeapon, ExtendedHelper::GetItemType3ID(weapon)));
  // Clamped at 0, so that owning more than the maximum can't give a negative count, which would
  // also raise the stones below. If both constants are 5, 1 piece and 2 awakenings give 2 copies
  // and 4 stones.
  auto copies = std::max<std::int64_t>(0, DataManager::GetConstValue(ConstDefType::EquipMaxGrade) - pieces - awake);
  auto gains = List<Ref<ItemData>>::Empty();
  if (copies) gains.push_back(ExtendedHelper::ItemOf(weapon, copies));
  gains.push_back(ExtendedHelper::ItemOf(ToID(ItemCoinType::IgnitionSoulStone),
                                         DataManager::GetConstValue(ConstDefType::UnitMaxAwaken) - copies + 1));
  return gains;
}
List<Ref<ItemData>> GetAwakenGains(Awakening event, std::int64_t chosen, int awake, const HeldItems& held) {
  return event == Awakening::Unit ? GainsOfUnit(int(chosen), awake, held) : GainsOfWeapon(chosen, awake, held);
}

// Absent until the player has chosen; the red dot relies on that.
Ref<ChoiceAwakenEventData> GetChoiceAwakenData(const UserTimeEvent& event) {
  return Find(my.awakenEventData, &ChoiceAwakenEventData::eventUID, event.UUID);
}

}  // namespace ZKUserInfo
