#pragma once
// The player's parties, and the units that wait to take a place in one. Slots count from 0.
#include "client.hpp"

namespace ZKUserInfo {

Ref<Party> GetPartyInfo(Defines::PartyType party);
int GetPartyUnitID(Defines::PartyType party, int slot);  // -1: no such party or slot
Ref<UnitData> GetPartyUnitInfo(Defines::PartyType party, int slot);
Ref<Party> GetPartyInitData();  // an empty party, made after the story's

int GetChangedPartySlotUnitID(const Party& party);  // who came with its last change; -1: nobody

// Adds the ids of the units; false when there is no such party.
bool TryGetPartyUnitID(Defines::PartyType party, std::vector<int>& unitIDs);
bool TryGetPartyWaitUnitID(Defines::PartyType party, std::vector<int>& unitIDs);

std::int64_t GetPartyBattlePoint(Defines::PartyType party);
std::int64_t GetPartyBattlePoint(const Party& party);

Ref<PartyWaitUnitData> GetPartyWaitUnitData(Defines::PartyType party);
int GetPartyWaitUnitID(Defines::PartyType party, int slot);
List<Ref<RegionPartyBuff>> GetRegionPartyBuff(Defines::PartyType party);

}  // namespace ZKUserInfo
