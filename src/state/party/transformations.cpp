/*
 * Reads and flips six switches per party in my.metamorphosisDataList, and writes the list to the
 * device's local data after a change. The calls by unit look up the unit's slot in the party as it
 * now stands, then go on as the calls by slot. Slots count from 0, the record's numbered fields
 * from 1.
 */
#include "state/party/transformations.hpp"

#include "model/lists.hpp"
#include "model/rules/numbered.hpp"
#include "model/rules/parties.hpp"
#include "state/local_data.hpp"
#include "state/party/parties.hpp"
#include "state/user_info.hpp"

using Defines::PartyType;

namespace ZKUserInfo {

static constexpr auto switchedOff = NUMBERED(MetamorphosisData, TFOff, 6);

static void Save() { LocalData::Set(LocalData::KeyType::MetamorphosisData, my.metamorphosisDataList); }
static Ref<MetamorphosisData> Stored(PartyType party) {
  return Find(my.metamorphosisDataList, &MetamorphosisData::PartyID, party);
}
static int SlotOf(PartyType party, int unitID) {
  auto found = GetPartyInfo(party);
  return found ? ExtendedHelper::GetPartyUnitIndex(*found, unitID) : -1;
}

void SetMetamorphosisData(const Ref<MetamorphosisData>& data) {
  Replace(my.metamorphosisDataList, data, &MetamorphosisData::PartyID);
  Save();
}
void SetMetamorphosisDataByIndex(PartyType party, int slot, bool off) {
  auto data = Stored(party);
  bool* flag = data ? switchedOff.Find(*data, slot + 1) : nullptr;
  // Without a record or a matching field the pointer is null; an unchanged flag saves the write.
  if (!flag || *flag == off) return;
  *flag = off;
  Save();
}
void SetMetamorphosisDataByUnit(PartyType party, int unitID, bool off) {
  SetMetamorphosisDataByIndex(party, SlotOf(party, unitID), off);
}

Ref<MetamorphosisData> GetMetamorphosisData(PartyType party) {
  if (auto stored = Stored(party)) return stored;
  // The new record isn't put into the list; it lasts only if handed to SetMetamorphosisData.
  auto none = New<MetamorphosisData>();
  none->PartyID = party;
  return none;
}
bool GetMetamorphosisData(PartyType party, int slot) { return switchedOff.Get(*GetMetamorphosisData(party), slot + 1); }
bool GetMetamorphosisDataByUnit(PartyType party, int unitID) {
  return GetMetamorphosisData(party, SlotOf(party, unitID));
}

}  // namespace ZKUserInfo
