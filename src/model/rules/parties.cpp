/*
 * Reads and edits the slots of the two party records, and places the units of a formation. Both
 * records go through the same templates, which get the matching field table from SlotsOf. Slots
 * count from 0 and table fields from 1, so a lookup by slot adds 1. Edits change the record passed
 * in. Placing works in passes: count the units of each column, set where each column starts, then
 * step along it slot by slot.
 */
#include "model/rules/parties.hpp"

#include <numeric>

namespace ExtendedHelper {
namespace {

// The two tables have different types, so the choice has to fall at compile time for the return
// type to be deduced.
template <class P>
constexpr auto& SlotsOf(const P&) {
  if constexpr (std::is_same_v<P, Party>) return partySlots;
  else return waitSlots;
}
// Gives the first match, counted from 0. Asking for unit 0 finds the first empty slot.
template <class P>
std::int32_t SlotOf(const P& party, std::int32_t unitID) {
  auto& slots = SlotsOf(party);
  auto found = std::find_if(slots.begin(), slots.end(), [&](auto slot) { return party.*slot == unitID; });
  return found == slots.end() ? -1 : std::int32_t(found - slots.begin());
}
template <class P>
void Remove(P& party, std::int32_t unitID) {
  for (auto slot : SlotsOf(party))
    if (party.*slot == unitID) party.*slot = 0;
}
template <class P>
void Change(P& party, std::int32_t slot, std::int32_t unitID) {
  // The unit leaves its old slot before it is placed; the other way round, Remove would clear the
  // new slot as well. This is no swap: with units 5 and 7 in slots 0 and 1, putting 7 into slot 0
  // leaves 7 and 0. If the slot doesn't exist, the unit is still removed.
  Remove(party, unitID);
  if (auto* place = SlotsOf(party).Find(party, slot + 1)) *place = unitID;
}
template <class P>
std::vector<PartySlot> Units(const P& party, bool withEmpty = false) {
  std::vector<PartySlot> units;
  for (std::int32_t slot = 0; slot < SlotsOf(party).size(); ++slot)
    if (auto unit = GetUnitID(party, slot); unit || withEmpty) units.push_back({slot, unit});
  return units;
}

}  // namespace

std::int32_t GetUnitID(const Party& party, std::int32_t slot) { return partySlots.Get(party, slot + 1, -1); }
std::int32_t GetUnitID(const PartyWaitUnitData& party, std::int32_t slot) { return waitSlots.Get(party, slot + 1, -1); }
std::int32_t GetPartySlot(const Party& party, std::int32_t unitID) { return SlotOf(party, unitID); }
std::int32_t GetPartySlot(const PartyWaitUnitData& party, std::int32_t unitID) { return SlotOf(party, unitID); }

std::vector<PartySlot> GetPartyUnitList(const Party& party) { return Units(party); }
std::vector<PartySlot> GetPartyWaitUnitList(const PartyWaitUnitData& party) { return Units(party); }
std::vector<PartySlot> GetPartyUnitListWithNone(const Party& party) { return Units(party, true); }
std::int32_t GetPartyUnitCount(const Party& party) {
  // Only positive ids count as units here, while GetPartyUnitList takes whatever isn't 0.
  return std::int32_t(std::count_if(partySlots.begin(), partySlots.end(), [&](auto slot) { return party.*slot > 0; }));
}
std::int32_t GetPartySlotCount(const Party& party) {
  return std::int32_t(std::count_if(partySlots.begin(), partySlots.end(), [&](auto slot) { return party.*slot == 0; }));
}

void RemovePartySlot(Party& party, std::int32_t unitID) { Remove(party, unitID); }
void RemovePartySlot(PartyWaitUnitData& party, std::int32_t unitID) { Remove(party, unitID); }
void ChangeParty(Party& party, std::int32_t slot, std::int32_t unitID) { Change(party, slot, unitID); }
void ChangeParty(PartyWaitUnitData& party, std::int32_t slot, std::int32_t unitID) { Change(party, slot, unitID); }
// Compares slot by slot, so the same units in another order are a different party.
bool CompareParty(const Party& party, const Party& other) { return CheckPartyChangeIndex(party, other).empty(); }
std::vector<std::int32_t> CheckPartyChangeIndex(const Party& party, const Party& other) {
  std::vector<std::int32_t> changed;
  for (std::int32_t slot = 0; slot < partySlots.size(); ++slot)
    if (GetUnitID(party, slot) != GetUnitID(other, slot)) changed.push_back(slot);
  return changed;
}

std::int32_t GetPartyFormationLevel(const PartyFormationInfo& info, Defines::PartyFormation formation) {
  return formationLevels.Get(info, int(formation));
}
// Adds to the level instead of setting it; a formation outside 1 to 10 changes nothing.
void AddPartyFormationLevel(PartyFormationInfo& info, Defines::PartyFormation formation, std::int32_t levels) {
  if (auto* level = formationLevels.Find(info, int(formation))) *level += levels;
}
Defines::PartyType GetDailyDungeonPartyType(Defines::DailyDungeonType type) {
  switch (type) {
    case Defines::DailyDungeonType::PelinrasFlower: return Defines::PartyType::DailyDungeon2;
    case Defines::DailyDungeonType::AttackDeffence: return Defines::PartyType::DailyDungeon3;
    default: return Defines::PartyType::DailyDungeon1;
  }
}

// Slots whose formation entry has a position outside the three columns are left out of the result.
// Every slot passed in must be a valid index into listIndex.
PartyPositions GetPartyPositionList(const PartyFormation& formation, const std::vector<std::int32_t>& slots,
                                    Vec2 offset, bool slanted) {
  // Front, centre and back; each column is centred on 0.
  struct Column {
    float x;
    float raised;
    int count = 0;
    Vec2 next;
  };
  // Indexed by the Position value, so the order here has to follow Define::EPARTY_FORMATION from
  // FOWARD to BACKWARD.
  Column all[] = {{offset.x, 0}, {0, 0.5f * offset.y}, {-offset.x, offset.y}};
  auto columnOf = [&](std::int32_t slot) -> Column* {
    auto column = formation.listIndex[std::size_t(slot)]->Position;
    return column >= Define::EPARTY_FORMATION::FOWARD && column <= Define::EPARTY_FORMATION::BACKWARD
               ? &all[int(column)]
               : nullptr;
  };
  for (auto slot : slots)
    if (auto* column = columnOf(slot)) ++column->count;
  for (auto& column : all) {
    // An empty column has no start to work out, and its count of 0 would be a divisor below.
    if (!column.count) continue;
    // Centres the column on 0: three units with offset.y 2 start at -2 and go on to 0 and 2.
    column.next = {column.x, -0.5f * offset.y * float(column.count - 1)};
    if (!slanted) continue;
    // Moves the start back to make up for the steps in x below. Two units with offset.x 3 start
    // 0.75 back and step 1.5, ending 0.75 ahead; a single unit doesn't move.
    column.next.x -= offset.x * (0.5f / float(column.count)) * float(column.count - 1);
    column.next.y += column.raised;
  }

  PartyPositions positions;
  for (auto slot : slots) {
    auto* column = columnOf(slot);
    // A slot that is listed twice keeps its first position and doesn't advance the column again.
    if (!column || !positions.try_emplace(slot, column->next).second) continue;
    column->next.y += offset.y;
    if (slanted && column->count > 1) column->next.x += 0.5f * offset.x;
  }
  return positions;
}
PartyPositions GetPartyPositionList(const PartyFormation& formation, std::int32_t slotCount, Vec2 offset,
                                    bool slanted) {
  // A negative count becomes 0 and one beyond the formation becomes its size, so the slots 0, 1,
  // 2... stay valid for listIndex.
  std::vector<std::int32_t> slots(std::size_t(std::clamp(slotCount, 0, int(formation.listIndex.size()))));
  std::iota(slots.begin(), slots.end(), 0);
  return GetPartyPositionList(formation, slots, offset, slanted);
}

}  // namespace ExtendedHelper
