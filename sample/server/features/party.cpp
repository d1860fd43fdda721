// Parties and formations.
#include "../answer.hpp"
#include "../profiles.hpp"
#include "model/rules/parties.hpp"
#include "odds.hpp"
#include "region_buffs.hpp"
#include "state/units/unit_catalogue.hpp"
#include "tables/thresholds.hpp"
#include "wars.hpp"

namespace sample {
namespace {

// Lets the code below walk the six unit places of a party as a list. The order is that of the
// places, which NewPlayer relies on when it pairs place i with unit i.
constexpr Numbered places{&Party::CharacterType1, &Party::CharacterType2, &Party::CharacterType3,
                          &Party::CharacterType4, &Party::CharacterType5, &Party::CharacterType6};

// The first units fight wherever anybody may: the client itself would send the hero alone. What is left out copies the
// story's party, or is the player's own choice.
constexpr PartyType firstParties[] = {
    PartyType::Story,           PartyType::AFKTraning,         PartyType::SeasonEventAFKTraning,
    PartyType::RicePotHard,     PartyType::WorldBossMiddleDungeon, PartyType::eventRepeatDungeon,
    PartyType::SummerEventDungeon, PartyType::BossScoreDungeon4, PartyType::EventScoreDungeon1,
    PartyType::EventScoreDungeon2, PartyType::EventScoreDungeon3, PartyType::EventScoreDungeon4,
    PartyType::WordRankerArena};

// The start units must be gained first, as the parties are filled from my->units. With three
// units, places 0 to 2 are set and the other three stay as Record made them.
AT(NewPlayer) {
  for (auto& row : Tables().StartParty) my.Gain(ExtendedHelper::GetItemTypeNum(ItemType::Unit, row->unitID));
  for (auto type : firstParties) {
    auto party = my.Record(&Party::PartyID, type);
    party->selFormation = Defines::PartyFormation(1);
    for (std::size_t i = 0; i < places.size() && i < my->units.size(); ++i)
      (*party).*places.fields[i] = my->units[i]->UnitID;
  }
  my->formation->formationLevel1 = 1;
}

void Measure(Visit& my) {                        // what others see of his strength
  // Needs the AFKTraning party to exist. NewPlayer creates it, since that type is in firstParties.
  my->gameProgressInfo->TotalBattlePoint = PowerOf(*my.player, *PartyOf(*my.player, PartyType::AFKTraning));
}
AT(SignIn) { Measure(my); }
AT(AfterAnswer) { Measure(my); }

// Who trains goes along to where the player has chosen nobody else, or the first units would fight there for ever. In
// the world's war not everybody may fight.
void LeadElsewhere(Visit& my, const Party& chosen) {
  // This must still be the stored training party, so SetParty calls this method before Replace.
  // Afterwards the old line-up would be gone and nothing could be compared with it.
  auto training = Find(my->partys, &Party::PartyID, chosen.PartyID);
  for (auto type : firstParties) {
    auto party = Find(my->partys, &Party::PartyID, type);
    // Dereferences both parties, so it may run only after the null check below.
    auto isSame = [&](auto place) { return (*party).*place == (*training).*place; };
    if (!party || !training || party == training || type == PartyType::WordRankerArena) continue;
    if (!std::ranges::all_of(places, isSame)) continue;
    for (auto place : places) (*party).*place = chosen.*place;
    my.Tell(party);
  }
}

// Checks the whole request before anything is stored, then replaces the party and refreshes what
// is derived from it: the war measures and the region buffs.
ANSWER(SetParty) {
  Need(ask.party && IsKnown(ask.party->PartyID), E_SetParty_NotPartyUnit);
  auto formation = ask.party->selFormation;
  // Formation 0 means none and needs no level. Another one must have been raised above level 0.
  Need(!int(formation) || ExtendedHelper::GetPartyFormationLevel(*my->formation, formation) > 0,
       E_PartyFormationEnhance_LevelScript);
  auto party = New<Party>(*ask.party);
  std::set<int> units;
  // Zero or less is an empty place and may occur often. Other units must be found through my.Unit
  // and stand in one place only: 5, 0, 5 is refused because the second insert of 5 fails.
  for (auto place : places)
    if (auto unit = (*party).*place; unit > 0) Need(my.Unit(unit) && units.insert(unit).second, E_SetParty_NotUnit);
  // Overwrites whatever account the request named.
  party->AccountID = my.Id();
  if (party->PartyID == PartyType::AFKTraning) LeadElsewhere(my, *party);
  Replace(my->partys, party, &Party::PartyID);
  say.party = party;
  // Comes after Replace, because MeasureParty is handed the player and not the new party.
  for (auto* war : {&guildWar, &worldWar}) if (party->PartyID == war->attack) MeasureParty(*my.player, *war);
  CountRegions(my);
  my.Count(CollectionType::UnitCollection, 4);
}

ANSWER(SetPartyWaitUnit) {
  Need(ask.waitUnit && IsKnown(ask.waitUnit->PartyID));
  auto wait = New<PartyWaitUnitData>(*ask.waitUnit);
  wait->accountID = my.Id();
  Replace(my->partyWaitUnitData, wait, &PartyWaitUnitData::PartyID);
  say.waitUnit = wait;
}

ANSWER(PartyFormationEnhance) {
  // A reference into the player's formation, so the assignment after the draw changes the stored
  // level itself.
  auto& level = *Need(ExtendedHelper::formationLevels.Find(*my->formation, int(ask.type)),
                      E_PartyFormationEnhance_LevelScript);
  // The cost row is chosen by the present level. A level without a row is refused here, before
  // anything is paid.
  auto row = Need(Tables().FormationLvCost.Find(&FormationLvCostScript::formationType, ask.type,
                                                [&](auto& row) { return row.Level == level; }),
                  E_PartyFormationEnhance_LevelScript);
  // Paid before the draw, so the price doesn't depend on how the try ends.
  my.Pay({{row->ItemType, row->Count}, {Gold, row->Gold}, {Tarnvel, row->tarnvelCount}},
         E_PartyFormationEnhance_NoneCostMaterial);
  say.resultState = Try<EnhanceState>(my, row->successRatio1000000, row->DeclineRatio1000000);
  level = Step(level, say.resultState);
  say.formation = my->formation;
}

// Picks the highest step the count reaches, which needs the rows of a region in rising order. With
// steps at 2 and 4, five units get the row for 4, and one unit gets null. The buff still records
// the true count, five.
Ref<RegionPartyBuff> BuffFor(PartyType party, UnitRegionType region, int units) {
  auto row = DataManager::LastBefore(Tables().PartyRegionBuff.All(&PartyRegionBuffScript::RegionType, region),
                                     [&](auto& row) { return row.PartyRegionCount > units; });
  if (!row) return nullptr;
  auto buff = New<RegionPartyBuff>();
  buff->partyType = party;
  buff->regionType = region;
  buff->regionUnitCount = units;
  buff->statType1 = row->StatType1, buff->statVal1 = row->StatValue1;
  buff->statType2 = row->StatType2, buff->statVal2 = row->StatValue2;
  buff->statType3 = row->StatType3, buff->statVal3 = row->StatValue3;
  return buff;
}

}  // namespace

// Builds the list anew from all parties, so it must run after a party has been replaced.
void CountRegions(Visit& my) {
  auto buffs = List<Ref<RegionPartyBuff>>::Empty();
  for (auto& party : my->partys) {
    std::map<UnitRegionType, int> units;
    for (auto place : places) {
      auto unit = my.Unit((*party).*place);
      auto row = unit && !DataManager::IsZub(unit->UnitID) ? DataManager::GetUnitInfo(unit->UnitID) : nullptr;
      // The table's region wins. The unit's own is used only where the table says None.
      if (row) ++units[row->regionType == UnitRegionType::None ? unit->regionType : row->regionType];
    }
    for (auto [region, count] : units)
      if (auto buff = BuffFor(party->PartyID, region, count)) buffs.push_back(buff);
  }
  // Set even when the list is empty, or buffs of an earlier line-up would stay.
  my->regionPartyBuffList = my.changes->regionPartyBuffList = buffs;
}

}  // namespace sample
