// Parties and formations.
#include "../answer.hpp"

namespace sample {
namespace {

constexpr Numbered places{&Party::CharacterType1, &Party::CharacterType2, &Party::CharacterType3,
                          &Party::CharacterType4, &Party::CharacterType5, &Party::CharacterType6};

AT(NewPlayer) {
  for (auto& row : Tables().StartParty) my.Gain(ExtendedHelper::GetItemTypeNum(ItemType::Unit, row->unitID));
  if (!my->units.empty()) my->accountInfo->profileUnit = my->units[0]->UnitID;
  for (auto& row : Tables().PartyConfig) {
    auto party = my.Record(&Party::PartyID, row->partyType);
    party->selFormation = Defines::PartyFormation(1);
    for (std::size_t i = 0; i < places.size() && i < my->units.size(); ++i) (*party).*places.fields[i] = my->units[i]->UnitID;
  }
  for (auto& row : Tables().IgnitionWeaponInfo) {  // who starts with the weapon made for him wears it
    auto weapon = Find(my->items, &ItemData::ItemType, row->itemType);
    auto unit = row->targetType == EquipLimitTargetType::UnitID ? my.Unit(row->targetID) : nullptr;
    if (weapon && unit) unit->ignitionWeapon = weapon->ItemUID;
  }
}

ANSWER(SetParty) {
  Need(ask.party, E_SetParty_NotPartyUnit);
  auto party = New<Party>(*ask.party);
  for (auto place : places) if (auto unit = (*party).*place) Need(my.Unit(unit), E_SetParty_NotUnit);
  party->AccountID = my.Id();
  Replace(my->partys, party, &Party::PartyID);
  say.party = party;
  my.Count(CollectionType::UnitCollection, 4);
}

}  // namespace
}  // namespace sample
