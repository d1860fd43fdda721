#pragma once
// Which units of a party don't transform in battle. The device keeps that, not the server.
#include "client.hpp"

namespace ZKUserInfo {

void SetMetamorphosisData(const Ref<MetamorphosisData>& data);
// These change nothing where the party has no record.
void SetMetamorphosisDataByIndex(Defines::PartyType party, int slot, bool off);
void SetMetamorphosisDataByUnit(Defines::PartyType party, int unitID, bool off);
Ref<MetamorphosisData> GetMetamorphosisData(Defines::PartyType party);  // a new one where there is none
bool GetMetamorphosisData(Defines::PartyType party, int slot);
bool GetMetamorphosisDataByUnit(Defines::PartyType party, int unitID);

}  // namespace ZKUserInfo
