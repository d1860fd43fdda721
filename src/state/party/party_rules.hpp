#pragma once
// What is special about the parties of each mode: whom one begins with, who must or may not stand in it, and
// what an edit of it comes to.
#include "client.hpp"

namespace ZKUserInfo {

// The way in for every screen that leads to a fight. The modes keep a dungeon's own units in some parties: for
// those, `dungeonID` is what the editor is opened with.
//
// Makes sure that the player has a party of that type. False: the server refused, which the player was told.
Task<bool> EnsureParty(Defines::PartyType type, std::int64_t dungeonID = -1);
// The same, and opens the editor.
Task<> EditParty(Defines::PartyType type, std::int64_t dungeonID = -1);

// Who may stand in it ----------------------------------------------------------------------------

// Whoever the player likes. Other parties are never filled automatically nor from a preset.
bool IsFreeParty(Defines::PartyType type);
std::vector<int> GetFixedUnits(Defines::PartyType type, std::int64_t dungeonID);
std::vector<int> GetBannedUnits(Defines::PartyType type);  // of the world ranker arena's chosen tier
std::vector<int> GetUsedUnits(Defines::PartyType type);    // in this season, where each may fight once

// Units that stand in other parties of the same mode, and in which: their numbers there.
struct TeamMember {
  int unitID, team, team2 = 0;
  bool operator==(const TeamMember&) const = default;
};
std::vector<TeamMember> GetOtherTeams(Defines::PartyType type);

int GetBoardSlots(Defines::PartyType type);  // how many the editor shows: 4 to 6
bool HasBackup(Defines::PartyType type);

// The region's floor that a party is for, with its limits. Floors of a region share a party; without one of them it
// is the first.
Ref<RegionFloorInfoScript> GetRegionFloor(Defines::PartyType type, std::int64_t dungeonID);

// Edits ------------------------------------------------------------------------------------------

// A party to be saved, or the text that says why it can't be.
struct PartyEdit {
  Ref<Party> party;
  int refusal = 0;
  bool overLimit = false;  // refused because the party has enough of that kind
};
// Where there is none yet: an empty one in that formation.
Ref<Party> CopyOfParty(Defines::PartyType type,
                       Defines::PartyFormation formation = Defines::PartyFormation::formationLevel1);
// Whoever stands there changes places with it.
PartyEdit PlaceUnit(Defines::PartyType type, int slot, int unitID,
                    Defines::PartyFormation formation = Defines::PartyFormation::formationLevel1,
                    std::int64_t dungeonID = -1);
PartyEdit RemoveUnit(Defines::PartyType type, int slot);
Ref<Party> FillParty(Defines::PartyType type, Defines::PartyFormation formation);  // with the strongest

// A protagonist without skills in that party takes those that he has in the story's.
Task<> CopyStorySkills(Defines::PartyType type);

}  // namespace ZKUserInfo
