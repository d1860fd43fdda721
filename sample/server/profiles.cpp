/*
 * Gathers a player's data into one record for others to look at, and works out the strength of a
 * party. PartyOf picks the party for a mode, and ProfileOf fills the record around it, with the
 * sum from PowerOf. Units and worn items are looked up by number in the player's own lists, and
 * numbers that lead nowhere are passed over. The player must have his data loaded, as it is used
 * without a check.
 */
#include "profiles.hpp"

#include "model/lists.hpp"
#include "model/operations.hpp"
#include "model/rules/one_of.hpp"
#include "model/rules/parties.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/unit_power.hpp"

namespace sample {

namespace {

Ref<UnitData> UnitOf(Player& player, int unitID) { return Find(player.data->units, &UnitData::UnitID, unitID); }
// A uid that none of his items has is left out, so the list can be shorter than what the unit
// names.
List<Ref<ItemData>> WornBy(Player& player, const UnitData& unit) {
  auto worn = List<Ref<ItemData>>::Empty();
  for (auto uid : DataManagerExtension::GetUnitEquipItemList(unit))
    if (auto item = Find(player.data->items, &ItemData::ItemUID, uid)) worn.push_back(item);
  return worn;
}
// Who never had such a party comes with that of the story.
List<Ref<ZubEquipSkill>> SkillsWornIn(Player& player, Defines::PartyType type) {
  // Falls back just as PartyOf does. The two must agree, or a profile would show the story's party
  // without the skills that belong to it.
  if (!Has(player.data->partys, &Party::PartyID, type)) type = Defines::PartyType::Story;
  return FindAll(player.All<ZubEquipSkill>(), &ZubEquipSkill::partyType, type);
}

}  // namespace

// As the player's own screens count it, but for the pet.
std::int64_t PowerOf(Player& player, const Party& party) {
  constexpr int Formation = 6;                   // a kind of battle points
  auto& data = *player.data;
  auto formation = Tables().OtherBattlePointInfo.Find(&OtherBattlePointInfoScript::battleType, Formation);
  // Points of the table's row times the level of the chosen formation: 50 points at level 4 begin
  // the sum with 200. Without the row it begins at 0.
  std::int64_t sum =
      formation ? formation->battlePoint * ExtendedHelper::GetPartyFormationLevel(*data.formation, party.selFormation)
                : 0;
  for (auto& [slot, unitID] : ExtendedHelper::GetPartyUnitList(party)) {
    auto unit = UnitOf(player, unitID);
    auto row = DataManager::GetUnitInfo(unitID);
    // A slot whose unit he doesn't have, or that the tables don't know, adds nothing.
    if (!unit || !row) continue;
    UnitBuild build{.unitID = unitID,
                    .awake = unit->awake,
                    .revolution = unit->revolution,
                    .overcome = unit->overcome,
                    .region = row->regionType};
    // The level isn't read from the unit: it follows from the experience in gameProgressInfo,
    // which serves all units, and from this unit's awake and overcome.
    build.level = DataManagerExtension::GetUnitLevel(data.gameProgressInfo->unitLevelExp, unit->awake, unit->overcome);
    build.accountStats = data.accountStatData;
    build.accountUnitStats = data.accountUnitStatDataList;
    build.equips = WornBy(player, *unit);
    build.forges = data.equipmentForgeData;
    build.equipUnitStats = data.equipmentUnitStats;
    build.artifact = Find(data.artifactDatas, &ArtifactData::itemUID, unit->artifact);
    auto power = DataManagerExtension::GetUnitAllStatInfo(build, *row);
    // The skill levels come out of the stat calculation, so that has to run before the skills'
    // points can be added.
    sum += power.battlePoint + DataManagerExtension::GetSkillBattlePoint(unitID, data.skillDatas, power.skillLevels);
  }
  return sum;
}

// Works on a copy, so that setting PartyID below doesn't change the stored party. Who has neither
// the type asked for nor the story's gets a new, unfilled one.
Ref<Party> PartyOf(Player& player, Defines::PartyType type) {
  auto& parties = player.data->partys;
  auto own = Find(parties, &Party::PartyID, type);
  if (!own) own = Find(parties, &Party::PartyID, Defines::PartyType::Story);
  auto party = own ? CopyInstance(*own) : New<Party>();
  // The story's party then passes as one of the type asked for, and ProfileOf picks skills and
  // buffs by that type.
  party->PartyID = type;
  return party;
}

Ref<UserFullData> ProfileOf(Player& player, const Party& party) {
  auto& data = *player.data;
  auto full = New<UserFullData>();
  // The order matters: CopySame fills the fields that both records have, so where two sources
  // share one the later wins, and the assignments below have the last word.
  CopySame(*data.accountInfo, *full);
  CopySame(*data.gameProgressInfo, *full);
  full->AccountID = player.Id();
  full->lastPlayTime = data.accountInfo->LogoutTime;
  full->completeRicePotFloorID = player.One<RicePotPlayData>()->completeFloorID;
  // For a player without a guild these fields keep the values of a new record.
  if (player.guild) CopySame(*player.guild->guildInfo, *full);

  auto type = party.PartyID;
  full->partyData = New<Party>(party);
  full->partiPomationLevel = data.formation;
  full->currentBattlePoint = PowerOf(player, party);
  full->partyUnitInfo = List<Ref<PartyUnitData>>::Empty();
  full->equipItems = List<Ref<ItemData>>::Empty();
  for (auto& [slot, unitID] : ExtendedHelper::GetPartyUnitList(party)) {
    auto unit = UnitOf(player, unitID);
    if (!unit) continue;
    auto member = New<PartyUnitData>();
    CopySame(*unit, *member);
    member->AccountID = player.Id();
    member->partyType = type;
    // The place counts from one here: slot 0 becomes partyIndex 1.
    member->partyIndex = slot + 1;
    full->partyUnitInfo.push_back(member);
    // One flat list holds the items of all the party's units together.
    for (auto& item : WornBy(player, *unit)) full->equipItems.push_back(item);
  }
  full->zubEquipSkills = SkillsWornIn(player, type);
  // Looks at all units that he has, not just the party's, and keeps the highest type: units on
  // roads of type 1 and 3 give 3.
  for (auto& road : Tables().RevolutionRoadInfo)
    if (UnitOf(player, road->unitID))
      full->revolutionRoadType = std::max(full->revolutionRoadType, road->revolutionRoadType);
  full->skillDatas = player.All<SkillData>();
  full->accountStat = data.accountStatData;
  full->accountUnitStat = data.accountUnitStatDataList;
  full->equipmentForgeData = data.equipmentForgeData;
  full->equipmentUnitStat = data.equipmentUnitStats;
  full->artifactData = data.artifactDatas;
  full->partyBuffList = FindAll(data.regionPartyBuffList, &RegionPartyBuff::partyType, type);
  full->petJewelDatas = data.petJewelData;
  full->petEquipData = Find(data.petEquipJewelData, &PetEquipJewelData::petID, party.PetID);
  // Needs petEquipData from the line above. When there is none for the party's pet, the test fails
  // for each item and the list stays empty.
  full->petEquipJewelItems = FindAll(data.items, [&](auto& item) {
    return full->petEquipData && IsOneOf(item.ItemUID, full->petEquipData->heroSlot, full->petEquipData->legendSlot);
  });
  return full;
}

}  // namespace sample
