#pragma once
// The six slots of a party, counted from 0, its formation levels, and where a formation puts its units.
#include "client.hpp"
#include "model/rules/numbered.hpp"

namespace ExtendedHelper {

inline constexpr auto partySlots = NUMBERED(Party, CharacterType, 6);  // unit ids; 0 is an empty slot
inline constexpr auto waitSlots = NUMBERED(PartyWaitUnitData, waitUnit, 6);
inline constexpr auto formationLevels = NUMBERED(PartyFormationInfo, formationLevel, 10);

struct PartySlot {
  std::int32_t slot, unitID;
  bool operator==(const PartySlot&) const = default;
};

// -1 says that there is no such slot or unit.
std::int32_t GetUnitID(const Party& party, std::int32_t slot);
std::int32_t GetUnitID(const PartyWaitUnitData& party, std::int32_t slot);
std::int32_t GetPartySlot(const Party& party, std::int32_t unitID);
std::int32_t GetPartySlot(const PartyWaitUnitData& party, std::int32_t unitID);
inline std::int32_t GetPartyUnitIndex(const auto& party, std::int32_t unitID) { return GetPartySlot(party, unitID); }

std::vector<PartySlot> GetPartyUnitList(const Party& party);
std::vector<PartySlot> GetPartyWaitUnitList(const PartyWaitUnitData& party);
std::vector<PartySlot> GetPartyUnitListWithNone(const Party& party);
std::int32_t GetPartyUnitCount(const Party& party);
std::int32_t GetPartySlotCount(const Party& party);  // the empty ones

void RemovePartySlot(Party& party, std::int32_t unitID);
void RemovePartySlot(PartyWaitUnitData& party, std::int32_t unitID);
void ChangeParty(Party& party, std::int32_t slot, std::int32_t unitID);  // a unit stands in one slot only
void ChangeParty(PartyWaitUnitData& party, std::int32_t slot, std::int32_t unitID);
bool CompareParty(const Party& party, const Party& other);
std::vector<std::int32_t> CheckPartyChangeIndex(const Party& party, const Party& other);

std::int32_t GetPartyFormationLevel(const PartyFormationInfo& info, Defines::PartyFormation formation);
void AddPartyFormationLevel(PartyFormationInfo& info, Defines::PartyFormation formation, std::int32_t levels);
Defines::PartyType GetDailyDungeonPartyType(Defines::DailyDungeonType type);

// Where the units of the given slots stand, or those of the first slots. `offset` says how far the columns
// and the units in them are apart; `slanted` draws the columns as oblique lines.
using PartyPositions = std::map<std::int32_t, Vec2>;
PartyPositions GetPartyPositionList(const PartyFormation& formation, const std::vector<std::int32_t>& slots,
                                    Vec2 offset, bool slanted);
PartyPositions GetPartyPositionList(const PartyFormation& formation, std::int32_t slotCount, Vec2 offset, bool slanted);

}  // namespace ExtendedHelper
