/*
 * Decides whether a party's card can be pressed and which line it shows. Init works from the list
 * of parties that have fought and the player's current line-ups; a press is passed on through the
 * chosen event.
 */
#include "screens/bosses/boss_party.hpp"

#include "state/party/party_skills.hpp"
#include "state/party/party_types.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"

using Defines::PartyType;

static bool AnybodyFree(const std::vector<PartyType>& fought) {  // those parties as they stand now
  // One unit for which IsZub holds and that is in none of the fought parties is enough.
  return std::ranges::any_of(ZKUserInfo::my.Units, [&](auto& unit) {
    return DataManager::IsZub(unit->UnitID) && std::ranges::none_of(fought, [&](auto party) {
             return ZKUserInfo::GetPartyZubUnitID(party) == unit->UnitID;
           });
  });
}

void BossPartyCard::Init(PartyType party, int number, const std::vector<PartyType>& fought) {
  constexpr int Fought = 31491, NobodyLeft = 31492, Empty = 31493, Ready = 31652;
  bool used = std::ranges::count(fought, party), locked = used || !AnybodyFree(fought);
  teamText->SetText(number);
  // The first match wins. An empty party changes only the text; its button stays usable.
  teamDescText->SetStringID(used                                        ? Fought
                            : locked                                    ? NobodyLeft
                            : DataManagerExtension::IsPartyEmpty(party) ? Empty
                                                                        : Ready);
  partyBtn->interactable = !locked;
}

static const Registered<BossPartyCard> registered("BossPartyCard");
