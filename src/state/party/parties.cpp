/*
 * Reads the player's parties: who stands in which slot, who waits, what has changed and how strong
 * a party is. Most calls start from a PartyType, find the record in the shared user data, and fall
 * back to -1, 0, null or false when there is none. Unit IDs count from 1, so 0 or less in a slot
 * means that it is empty.
 */
#include "state/party/parties.hpp"

#include "model/lists.hpp"
#include "model/rules/parties.hpp"
#include "state/units/unit_power.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

using Defines::PartyType;

namespace ZKUserInfo {

Ref<Party> GetPartyInfo(PartyType party) { return Find(my.Partys, &Party::PartyID, party); }
int GetPartyUnitID(PartyType party, int slot) {
  auto found = GetPartyInfo(party);
  return found ? ExtendedHelper::GetUnitID(*found, slot) : -1;
}
Ref<UnitData> GetPartyUnitInfo(PartyType party, int slot) { return GetUnitInfo(GetPartyUnitID(party, slot)); }

// Works on a copy, so that emptying the slots doesn't touch the player's story party. What isn't
// reset below, such as its PartyID, is carried over from there.
Ref<Party> GetPartyInitData() {
  auto story = GetPartyInfo(PartyType::Story);
  auto party = story ? New<Party>(*story) : New<Party>();
  for (auto slot : ExtendedHelper::partySlots) (*party).*slot = 0;
  party->selFormation = Defines::PartyFormation::formationLevel1;
  party->PetID = 0;
  return party;
}

// Appends to unitIDs without clearing it. The result tells whether the party exists, so one with
// only empty slots gives true and adds nothing.
template <class PartyRecord>
static bool AddUnits(const Ref<PartyRecord>& party, const auto& slots, std::vector<int>& unitIDs) {
  if (!party) return false;
  for (auto slot : slots)
    if (int unit = (*party).*slot; unit > 0) unitIDs.push_back(unit);
  return true;
}
bool TryGetPartyUnitID(PartyType party, std::vector<int>& unitIDs) {
  return AddUnits(GetPartyInfo(party), ExtendedHelper::partySlots, unitIDs);
}
bool TryGetPartyWaitUnitID(PartyType party, std::vector<int>& unitIDs) {
  return AddUnits(GetPartyWaitUnitData(party), ExtendedHelper::waitSlots, unitIDs);
}

// Compares with beforeUnitIDs, slot by slot, and returns the first unit that is new or stands in a
// slot that was empty. From 1, 0, 3 to 1, 5, 3 it gives 5; from 1, 2, 3 to 2, 1, 3 it gives -1,
// since both were there before.
int GetChangedPartySlotUnitID(const Party& party) {
  auto& before = my.beforeUnitIDs;
  auto slots = ExtendedHelper::GetPartyUnitListWithNone(party);
  for (std::size_t i = 0; i < std::min(before.size(), slots.size()); ++i)
    if (int unit = slots[i].unitID; unit > 0 && (before[i] < 1 || std::ranges::find(before, unit) == before.end()))
      return unit;
  return -1;
}

std::int64_t GetPartyBattlePoint(PartyType party) {
  auto found = GetPartyInfo(party);
  return found ? GetPartyBattlePoint(*found) : 0;
}
std::int64_t GetPartyBattlePoint(const Party& party) {
  constexpr int formations = 6;
  auto row = Tables().OtherBattlePointInfo.Find(&OtherBattlePointInfoScript::battleType, formations);
  std::int64_t sum = 0;
  if (row && my.FormationInfo)
    sum = row->battlePoint * ExtendedHelper::GetPartyFormationLevel(*my.FormationInfo, party.selFormation);
  for (auto slot : ExtendedHelper::partySlots)
    if (auto unit = GetUnitInfo(party.*slot)) sum += DataManagerExtension::GetBattlePoint(*unit, party.PetID);
  return sum;
}

Ref<PartyWaitUnitData> GetPartyWaitUnitData(PartyType party) {
  return Find(my.partyWaitUnitDatas, &PartyWaitUnitData::PartyID, party);
}
int GetPartyWaitUnitID(PartyType party, int slot) {
  auto found = GetPartyWaitUnitData(party);
  return found ? ExtendedHelper::GetUnitID(*found, slot) : -1;
}
List<Ref<RegionPartyBuff>> GetRegionPartyBuff(PartyType party) {
  return FindAll(my.regionPartyBuffList, &RegionPartyBuff::partyType, party);
}

}  // namespace ZKUserInfo
