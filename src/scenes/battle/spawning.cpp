/*
 * Turns records of units into live units on a side, and builds, describes and exchanges whole
 * parties. Party members get a record first, then TakeUnit reuses the side's own unit or has
 * SpawnUnit fetch one from the pool; the finished list goes to the side's Init. Loading suspends
 * these functions, and a side may vanish meanwhile, so they test their SideRef again after
 * awaiting. Account records are copied onto a player's side before its units are made.
 */
#include "scenes/battle/spawning.hpp"

#include "battle/mode.hpp"
#include "battle/pool_manager.hpp"
#include "battle/rules.hpp"
#include "battle/unit/operations.hpp"
#include "state/dungeons/monsters.hpp"
#include "state/party/parties.hpp"
#include "state/party/party_skills.hpp"
#include "state/pets/pets.hpp"
#include "state/story/lessons.hpp"
#include "state/units/level_curves.hpp"
#include "state/units/levels.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/units/units.hpp"
#include "state/user_info.hpp"

namespace {

constexpr int MonsterFormation = 100;

// Whoever plays the prologue's raid, again or for the first time, has its guests with him.
bool HasGuests() {
  auto scene = CurrentScene<IGameData>();
  // Guests are there until the prologue is passed, and afterwards only in the raid itself. The
  // scene may be none, or of a kind without game data, hence the test before its mode is read.
  return !ZKUserInfo::Passed(GameScene::Prologue) ||
         (scene && scene->Mode().content == ECONTENT_TYPE::TUTORIAL_BOSS_RAID);
}
// RecordOf and IsParty both go by this rule. If they differed, a party with a unit that can't
// fight would never match the side built from it.
bool CanFight(int unitID) { return ZKUserInfo::GetUnitInfo(unitID) || HasGuests(); }

// The guests of the prologue have the player's own level.
std::optional<UnitBaseData> RecordOf(int unitID) {
  // An owned unit comes with its real record even during the prologue; only one that isn't owned
  // falls through to the guest's.
  if (auto owned = ZKUserInfo::GetUnitInfo(unitID)) return UnitBaseData(*owned, ZKUserInfo::GetUnitLevel(*owned));
  if (!CanFight(unitID)) {
    LogWarning("unit {} of the party isn't the player's", unitID);
    return {};
  }
  UnitBaseData guest;
  guest.unitID = unitID;
  guest.level = ZKUserInfo::GetUserLevel();
  return guest;
}

// Signing in again replaces these records, so a running side takes them anew with its party.
void GiveAccountData(DungeonPlayerInfo& side, const Party& party) {
  auto& my = ZKUserInfo::my;
  side.accountStatData = my.accountStatData;
  side.accountUnitStatData = my.accountUnitStatData;
  side.equipItems = my.Items;
  side.forgeData = my.forgeData;
  side.equipUnitStatData = my.equipmentUnitStats;
  side.petEquipJewelData = ZKUserInfo::GetPetEquipData(party.PetID);
  side.petJewelData = my.petJewelData;
  // Looks up the items by the data stored two lines above, so it has to come after them.
  side.petEquipJewelItemData = ZKUserInfo::GetPetEquipItemData(side.petEquipJewelData);
  side.artifactData = my.artifactData;
}

DungeonPlayerInfo& NewSide(Component* scene, const char* name, Vec3 at) {
  auto& side = scene->node().scene()->AddRoot(name).Add<DungeonPlayerInfo>();
  // Set before the side is handed out, because BuildPlayerSide asks it for the mode at once.
  side.GameData = Face<IGameData>(scene);
  side.node().SetWorldPosition(at);
  return side;
}

}  // namespace

UnitBaseData GameScene::Monster(int unitID, int level, int skillLevel, int awake, int statGrade) {
  UnitBaseData monster;
  monster.unitID = unitID;
  monster.level = level;
  monster.skillLevel = skillLevel;
  monster.awake = awake;
  monster.monsterStat = DataManager::GetMonsterAccountScript(statGrade);
  return monster;
}

// Takes a waiting unit from the pool and creates one only when there is none. An empty result
// means an unknown id, a failed creation or a vanished side, so callers must test it.
Task<UnitRef> GameScene::SpawnUnit(SideRef side, Vec3 at, bool isLeft, UnitBaseData data, int slot) {
  auto row = DataManager::GetUnitInfo(data.unitID);
  if (!row) {
    LogWarning("there is no unit {}", data.unitID);
    co_return nullptr;
  }
  UnitRef unit = Managers::Pool().PopUnit(*row);
  if (!unit) unit = co_await Managers::Pool().CreateUnitPool(row);
  if (!unit) co_return nullptr;
  // The side may have gone while the unit was being created. The unit goes back to the pool then,
  // as nobody else holds it.
  if (!side) {
    Managers::Pool().PushUnit(*unit);
    co_return nullptr;
  }
  unit->node().SetParent(&side->node());
  unit->node().SetWorldPosition(at);
  unit->node().SetActive(true);
  unit->Init(data, slot, *side, UnitPlayType::UNIT, -1);
  unit->looks.SetFlip(isLeft);
  co_return unit;
}

Task<> GameScene::Reinforce(SideRef side, MonsterRows monsters, Vec3 place) {
  UnitList come;
  for (auto& monster : monsters) {
    // Tested on each turn, because the spawn of the monster before may have outlasted the side.
    if (!side) co_return;
    auto at = side->TryGetFormationPositionWithoutLeader(monster.slot, place, false);
    auto unit = co_await SpawnUnit(side, at, false, monster.unit, monster.slot);
    if (!unit) continue;
    // The fight may end during the spawn. The newcomer returns to the pool before it joins, and
    // the rest of the rows are dropped.
    if (side->battleInfo && side->battleInfo->IsBattleEnd()) co_return Managers::Pool().PushUnit(*unit);
    side->AddUnitObject(*unit);
    come.push_back(unit);
  }
  if (side) side->SetFormation(come, place, true);
}

void GameScene::Strengthen(const DungeonPlayerInfo& side, int buffType, int value) {
  if (buffType <= 0) return;
  // Walks over a copy of the list, so a buff that changes the side's units can't disturb the loop.
  // Empty entries are skipped.
  for (auto& unit : UnitList(side.listUnit))
    if (unit)
      unit->effects.SetDirectBuff({EBUFF_TYPE(buffType)}, float(value), Unlimited, nullptr, EUNIT_STATE::TEMP1,
                                  EBUFF_CONDITION::NORMAL);
}
// With most = 1000, a now of 1200 gives 1000 and one of -5 gives 0. The maximum must not be
// negative, since clamp needs its lower bound to be no greater than the upper.
void GameScene::SetHitPoints(UnitLogic& unit, std::int64_t most, std::int64_t now) {
  unit.stat.SetCustomStat(EStatType::LIFE, most);
  unit.hp = std::clamp<std::int64_t>(now, 0, most);
}

// Scatters the effect over the ground within the radius and keeps the height; grade 3 shows
// effect_item_3.
void GameScene::ShowDrop(Vec3 around, float radius, int grade, float delay) {
  auto [x, z] = Random::InUnitCircle() * radius;
  UnitLogicExtension::AddParticleAt(
      around + Vec3{x, 0, z},
      {.path = "player/scenario_effect/drop", .assetName = fmt::format("effect_item_{}", grade), .delay = delay});
}

// The side's own unit of that id, or a new one, which is hidden.
static Task<UnitRef> TakeUnit(SideRef side, Vec3 at, bool isLookLeft, UnitBaseData record, int slot) {
  // A unit that is already there keeps its place, direction and visibility; at and isLookLeft
  // count only for a new one.
  if (UnitRef unit = side ? side->GetUnitFromID(record.unitID) : nullptr) {
    unit->unitBaseData = record;
    unit->skills.Init(record, *unit->unitInfoScript, *side);  // it may have another weapon now
    unit->formationPosition = slot;
    co_return unit;
  }
  auto unit = co_await GameScene::SpawnUnit(side, at, isLookLeft, record, slot);
  if (unit) unit->node().SetActive(false);
  co_return unit;
}

// Only gathers the units; the caller passes them to Init. Members without a record and failed
// spawns are left out, so the list can be shorter than the party.
Task<UnitList> GameScene::ChangeParty(SideRef side, bool isLookLeft, Ref<Party> party) {
  UnitList units;
  for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(*party))
    if (auto record = RecordOf(unitID); record && side)
      if (auto unit = co_await TakeUnit(side, side->Position(), isLookLeft, *record, slot)) units.push_back(unit);
  co_return units;
}

Task<> GameScene::AddWaitChangeParty(Vec3 start, SideRef side, bool isLookLeft, Ref<PartyWaitUnitData> party) {
  int place = 0;                           // they stand side by side, whatever their slots
  for (auto [slot, unitID] : ExtendedHelper::GetPartyWaitUnitList(*party)) {
    auto record = RecordOf(unitID);
    if (!record || !side) continue;
    // Slots 2 and 5 stand at places 0 and 1 but keep their slots in the unit. A member without a
    // record takes up no place, since the count moves only here.
    auto at = side->TryGetFormationPositionWithoutLeader(place++, start, false);
    if (auto unit = co_await TakeUnit(side, at, isLookLeft, *record, slot)) side->AddWaitParty(*unit);
  }
}

Task<UnitList> GameScene::ChangeEnemyParty(SideRef side, bool isLookLeft, Ref<UserFullData> player) {
  UnitList units;
  for (auto& member : player->partyUnitInfo) {
    if (!member || !side) continue;
    // The level comes from the other player's own experience, not from this account. Their
    // partyIndex counts from 1 and slots from 0, so index 1 becomes slot 0.
    UnitBaseData record(*member,
                        DataManagerExtension::GetUnitLevel(player->unitLevelExp, member->awake, member->overcome));
    record.revolution = 0;                 // others never show theirs
    if (auto unit = co_await TakeUnit(side, side->Position(), isLookLeft, record, member->partyIndex - 1))
      units.push_back(unit);
  }
  co_return units;
}

// Clears the list first, so that it can be called again for a changed party. It lists the party as
// chosen, including members that couldn't be spawned, and takes the formation's level from the
// player's own account, so it suits only his parties.
void GameScene::Describe(DungeonPlayerInfo& side, const Party& party) {
  auto& data = side.playerData;
  data.partyData.clear();
  for (auto [slot, unitID] : ExtendedHelper::GetPartyUnitList(party)) data.partyData.push_back({slot, unitID});
  data.partyType = party.PartyID;
  data.partyFormation = int(party.selFormation);
  data.formationLevel = ExtendedHelper::GetPartyFormationLevel(*ZKUserInfo::my.FormationInfo, party.selFormation);
  data.petID = party.PetID;
}

Task<SideRef> GameScene::BuildPlayerSide(Component* scene, Ref<Party> party, Vec3 at, bool isLookLeft) {
  SideRef side = &NewSide(scene, "Player1", at);
  side->playerData.accountID = ZKUserInfo::GetAccountID();
  side->isLocaPlayer = true;
  if (side->GameData->Mode().accountHelps) {
    side->Reset(ZKUserInfo::GetZubEquipSkillsPartyType(party->PartyID), ZKUserInfo::my.SkillDatas);
    GiveAccountData(*side, *party);
    side->regionPartyBuffList = ZKUserInfo::GetRegionPartyBuff(party->PartyID);
  } else {
    side->Reset({}, ZKUserInfo::my.SkillDatas);
  }
  side->SetMetamorphosisOff(party->PartyID);
  auto units = co_await ChangeParty(side, isLookLeft, party);
  // The units took time to load; a side that vanished meanwhile is neither described nor started.
  if (!side) co_return nullptr;
  Describe(*side, *party);
  side->Init(units);
  co_return side;
}

// Needs no loading, so the side is ready at once and monsters can join later, as through
// Reinforce. WalkIn::Turn also reads IsMonster, to let a side without a goal look left.
DungeonPlayerInfo& GameScene::BuildMonsterSide(Component* scene, Vec3 at) {
  auto& side = NewSide(scene, "Enemy", at);
  side.IsMonster = true;
  side.playerData.accountID = -1;
  side.playerData.playerIndex = 1;
  side.playerData.partyFormation = MonsterFormation;
  side.playerData.formationLevel = 1;
  side.Init();
  return side;
}

bool GameScene::IsParty(const DungeonPlayerInfo& side, const Party& party) {
  auto slots = ExtendedHelper::GetPartyUnitList(party);
  std::erase_if(slots, [](auto& slot) { return !CanFight(slot.unitID); });
  // The count finds units too many, the test of slots finds wrong or moved ones. With a party of 1
  // and 2, a side of 1, 2 and 3 passes the second but fails the first. Summoned units belong to no
  // party and don't count.
  auto members = std::ranges::count_if(side.listUnit, [](auto& unit) { return unit && !unit->isSummoned; });
  return members == std::ssize(slots) && std::ranges::all_of(slots, [&](auto& slot) {
           auto* unit = side.GetUnitFromID(slot.unitID);
           return unit && unit->formationPosition == slot.slot;
         });
}

// The side must exist on entry. The guard lifts the lock on every way out, also when loading
// throws or a part of it fails, and leaves a vanished side alone.
Task<> GameScene::ChangePartyInPlace(SideRef side, Ref<Party> party, bool explores) {
  struct Lock {
    SideRef side;
    ~Lock() { if (side) side->SetReleaseLockFrame(); }
  } lock{side};
  side->SetLockFrameMove();
  GiveAccountData(*side, *party);
  auto units = co_await ChangeParty(side, false, party);
  if (!side) co_return;
  Describe(*side, *party);
  // Done before the old units are dropped and the new list is taken over.
  if (explores) side->node().SetWorldPosition(side->GetCenterPosition());
  // The list holds kept and new units alike, so whoever isn't in it is left over from the former
  // party.
  side->DieListNotContain(units);
  side->Init(units);
  side->Entry();
  for (auto& unit : units) {
    // Reads the record once more, since it may have changed while units were loading. A guest has
    // none and keeps the one from RecordOf.
    if (auto owned = ZKUserInfo::GetUnitInfo(unit->UnitID())) {
      unit->unitBaseData = UnitBaseData(*owned, ZKUserInfo::GetUnitLevel(*owned));
      unit->LevelUp(unit->unitBaseData.level);
    }
    if (explores) unit->Reset();
  }
  // Released before the event, so listeners find the side free to move. The guard releases it once
  // more at the end, so a second release has to stay harmless.
  side->SetReleaseLockFrame();
  OnChangedParty.Fire();
}
