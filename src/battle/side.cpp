// A side's step, who joins and leaves it, and what all its units do at once.
#include "battle/side.hpp"

#include "battle/effects/hit_area.hpp"
#include "battle/pools.hpp"
#include "battle/rules.hpp"
#include "state/party/party_types.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/level_curves.hpp"

namespace {

constexpr std::int32_t NineSlotFormation = 100;
constexpr float JoinImmunity = 3;  // seconds

// Tolerates a list that grows during the walk, and skips empty handles.
void Each(const UnitList& units, auto&& act) {
  for (std::size_t i = 0; i < units.size(); ++i) if (auto* unit = units[i].get()) act(*unit);
}
void PushUnit(UnitLogic& unit) { Managers::Get<BattlePools>().PushUnit(unit); }

// The nine-slot formation has its own count; the others take theirs from the party type. Without a
// formation the list is empty, and PlaceOf then answers with the centre for each slot.
ExtendedHelper::PartyPositions PlacesOf(const Ref<PartyFormation>& formation, Defines::PartyType party) {
  if (!formation) return {};
  auto slots = formation->FormationID == NineSlotFormation ? 9 : DataManager::GetPartyMaxCount(party);
  return ExtendedHelper::GetPartyPositionList(*formation, slots, {1, 1}, false);
}

}  // namespace

// Setting up ----------------------------------------------------------------------------------------

Event<DungeonPlayerInfo&>& DungeonPlayerInfo::OnInitPlayer() {
  static Event<DungeonPlayerInfo&> event;
  return event;
}

void DungeonPlayerInfo::Reset(const Records<ZubEquipSkill>& equipSkills, const Records<SkillData>& skills) {
  listZubEquipSkill = equipSkills;
  // Makes an empty map even if there are no skills, which tells "no skills" from "not Reset yet".
  // If a skill comes twice, the first level stays, as emplace doesn't overwrite.
  dicSkillData.emplace();
  for (auto& skill : skills) if (skill) dicSkillData->emplace(skill->skillID, skill->skillLevel);
  InitSpeedorigin();
}
void DungeonPlayerInfo::InitSpeedorigin() {
  Each(listUnit, [](auto& unit) { unit.speedorigin = unit.speedoriginImmortal = false; });
}

// Replaces the whole line-up. The list comes by value, so a caller may even pass listUnit itself.
// Pending removals are dropped first, as they concern the old units.
void DungeonPlayerInfo::Init(UnitList units) {
  removeUnit.clear();
  // Those still queued go back to the pool unless the new list has them too; pooling these would
  // take away a unit that is about to fight.
  Each(std::exchange(addUnit, {}), [&](auto& unit) {  // who was to join the old ones
    if (!std::ranges::count(units, UnitRef(&unit))) PushUnit(unit);
  });
  listUnit.clear();
  Each(units, [](auto& unit) {
    unit.Reset();
    unit.node().SetActive(true);
  });
  listUnit = std::move(units);
  InitPet();
  formation = Tables().PartyFormation.Find(&PartyFormation::FormationID, playerData.partyFormation);
  partyPosition = PlacesOf(formation, playerData.partyType);
  // The events come last, so that listeners find units, pet and places already set.
  OnChangeParty.Fire();
  OnInitPlayer().Fire(*this);
}
void DungeonPlayerInfo::InitPet() {
  if (playerData.petID <= 0) {
    // The pet is only put away, so a later Init with a valid petID can use it again instead of
    // creating another.
    if (ingamePet) ingamePet->Deactive();
    return;
  }
  if (!ingamePet)
    if (auto pet = GameData->BasePet())
      ingamePet = pet->Create(&node()).GetInChildren<IIngamePetSpine>(Hidden::Include);
  // The base graph may not be loaded yet; then the side goes on without a pet until InitPet runs
  // again.
  if (!ingamePet) return;
  ingamePet->node().SetActive(true);
  ingamePet->Init(*this, playerData.petID, PetBoostEnd());
  ingamePet->node().SetWorldPosition(ingamePet->GetPrevPosition());
}
DateTime DungeonPlayerInfo::PetBoostEnd() const {
  return petEquipJewelData ? petEquipJewelData->boostTime : DateTime();
}

void DungeonPlayerInfo::Entry() {
  partyPosition = PlacesOf(formation, playerData.partyType);
  Each(listUnit, [this](auto& unit) {
    Vec2 offset = PlaceOf(unit.formationPosition);
    // Sides facing left are mirrored across x. With the side at x 10 and an offset of 2 across, a
    // unit facing right stands at 12, one facing left at 8; the depth is the same for both.
    unit.place.SetUnitPosition(Position() +
                               Vec3{unit.looks.IsLeft() ? -offset.x : offset.x, UnitPlace::baseOffset, offset.y});
    unit.Entry(listBattleBuff);
    // After Entry, so that nothing logged while entering counts for the battle.
    unit.ClearLog();
  });
}

// The step ------------------------------------------------------------------------------------------

void DungeonPlayerInfo::FrameMove(float delta, bool orderUnit) {
  // A locked side stands still entirely: its queues, areas and pet wait as well.
  if (isLockFrame) return;
  RecoverSpeed(delta);
  Each(listUnit, [&](auto& unit) {
    if (!unit.node().Active()) return;
    // Another side's RecoverSpeed may have pushed the speed past 1, so it is cut back here. At
    // full speed the exemptions from slow-down have no more use and are cleared.
    if (gameSpeed >= 1) {
      gameSpeed = 1;
      unit.speedorigin = unit.speedoriginImmortal = false;
    }
    if (!orderUnit) MoveUnit(unit, delta);
    if (!IsMonster && !unit.isSummoned) KeepLog(unit);  // that goes by unit id, which a summoned one shares
  });
  // The reserve gets the plain delta, so a slow-down of the battle doesn't touch it.
  Each(listWaitUnit, [&](auto& unit) { if (unit.node().Active()) unit.FrameMoveWait(delta); });
  JoinUnits();
  RemoveUnits();
  MoveAreas(delta);
  if (ingamePet && ingamePet->petInit()) ingamePet->FrameMove(delta);
}

// After its time a slow-down fades: every side's step brings all of them nearer to full speed.
void DungeonPlayerInfo::RecoverSpeed(float delta) {
  if (gameSpeed < 1) currentTime += delta;
  if (currentTime < gameSpeedDuration) return;
  // SetSpeed reaches all sides, and each side past its time adds its own delta. With two sides and
  // steps of 0.02, the speed gains 0.04 a step and climbs from 0.4 to 1 in about 15 steps.
  SetSpeed(gameSpeed + delta, 1);
  if (gameSpeed < 1) return;
  currentTime = 0;
  gameSpeed = 1;
}
void DungeonPlayerInfo::MoveUnit(UnitLogic& unit, float delta) {
  // A unit with speedorigin keeps its own time: at gameSpeed 0.5, a delta of 0.02 becomes 0.01 for
  // the others and stays 0.02 for it.
  if (!unit.speedorigin) delta *= gameSpeed;
  if (IsMonster) unit.FrameMove(delta, {}, false);
  else unit.FrameMove(delta, autoData.battle ? Vec2() : MoveDirection, unit.IsLeader());
}
void DungeonPlayerInfo::KeepLog(const UnitLogic& unit) {
  auto& log = autoData.damageLog;
  auto entry = std::ranges::find(log, unit.UnitID(), &DamageLog::unitID);
  if (entry == log.end()) log.push_back({unit.UnitID(), unit.damageLog});
  else entry->damage = unit.damageLog;
}

void DungeonPlayerInfo::JoinUnits() {
  auto join = [this](UnitList& queue, auto&& welcome) {
    if (queue.empty()) return;
    // The queue is emptied before anybody enters, so a unit queued again from within Entry waits
    // for a later pass and doesn't disturb this walk.
    auto joining = std::exchange(queue, {});
    Each(joining, [&](auto& unit) {
      unit.Entry(listBattleBuff);
      welcome(unit);
    });
    listUnit.insert(listUnit.end(), joining.begin(), joining.end());
    OnChangeParty.Fire();
  };
  join(addUnit, [](auto&) {});
  // Those from the reserve walk into a running fight, so they ignore damage for the first three
  // seconds.
  join(addWaitUnit, [](auto& unit) {
    unit.effects.SetDirectBuff({EBUFF_TYPE::IGNORE_DAMAGE, 1}, 1, JoinImmunity, &unit, EUNIT_STATE::ENTRY,
                               EBUFF_CONDITION::NORMAL);
  });
}
void DungeonPlayerInfo::RemoveUnitObject(UnitLogic& unit) {
  // Keeps a unit from being queued twice, which would log it and hand it to the pool twice.
  if (std::ranges::find(removeUnit, UnitRef(&unit)) == removeUnit.end()) removeUnit.push_back(&unit);
}
void DungeonPlayerInfo::RemoveUnits() {
  for (auto& unit : std::exchange(removeUnit, {})) {
    if (!unit || unit->state != EUNIT_STATE::DESTORY) continue;  // he rose again in this very step
    std::erase(listUnit, unit);
    // Read before the unit goes to the pool. Summoned ones are left out, since they share their
    // master's id and would be logged under it.
    if (!unit->isSummoned)
      listLog.push_back({unit->UnitID(), unit->damageLog, unit->defenseLog, unit->healLog, 0});
    PushUnit(*unit);
  }
}
void DungeonPlayerInfo::MoveAreas(float delta) {
  for (std::size_t i = 0; i < listLogicObject.size(); ++i) {
    auto* area = listLogicObject[i].get();
    if (!area) continue;
    // Areas follow the unit that made them: if it is exempt from the slow-down, so are they.
    bool ownSpeed = area->parentUnit && area->parentUnit->speedorigin;
    area->FrameMove(ownSpeed ? delta : delta * gameSpeed);
  }
  // New areas join after the walk and move from the next step on. They join before the removals,
  // so one added and removed in the same step is still found and leaves.
  listLogicObject.insert(listLogicObject.end(), addLogicObject.begin(), addLogicObject.end());
  addLogicObject.clear();
  for (auto& area : std::exchange(removeLogicObject, {})) {
    if (!area) continue;
    std::erase(listLogicObject, area);
    Managers::Get<BattlePools>().PushCollider(*area);
  }
}
void DungeonPlayerInfo::AddObject(ProjectileLogic& area) { addLogicObject.push_back(&area); }
void DungeonPlayerInfo::RemoveObject(ProjectileLogic& area) { removeLogicObject.push_back(&area); }
void DungeonPlayerInfo::ClearProjectilePool() {
  for (auto& area : std::exchange(listLogicObject, {})) if (area) Managers::Get<BattlePools>().PushCollider(*area);
  // Areas waiting for removal may be among those just pooled; left here, they would be pooled
  // again by the next MoveAreas.
  removeLogicObject.clear();
  Managers::Get<BattlePools>().ForgetHidden();
}

// The reserve ---------------------------------------------------------------------------------------

void DungeonPlayerInfo::AddWaitParty(UnitLogic& unit) {
  unit.SetChangeStateDirect(EUNIT_STATE::WAIT);
  listWaitUnit.push_back(&unit);
}
void DungeonPlayerInfo::JoinWaitUnit() { if (!listWaitUnit.empty()) JoinWaitUnit(*listWaitUnit.front()); }
void DungeonPlayerInfo::JoinWaitUnit(UnitLogic& unit) {
  addWaitUnit.push_back(&unit);
  std::erase(listWaitUnit, UnitRef(&unit));
  Vec2 offset = PlaceOf(unit.formationPosition);
  unit.place.SetTargetPosition(Position() + Vec3{offset.x, 0, offset.y});
  // Sends him to his place without being found by SearchUnit; ReleaseArrived lifts this once he
  // stands there.
  unit.place.forcedMove = true;

  // Built anew from those in the battle. He isn't in listUnit until JoinUnits runs, so he is added
  // by hand below. Summoned units hold no party slot.
  std::vector<PartySlotData> party;
  Each(listUnit, [&](auto& one) { if (!one.isSummoned) party.push_back({one.formationPosition, one.UnitID()}); });
  // With slots 0, 1 and 3 taken he gets 2; with 0, 1 and 2 taken, 3.
  std::int32_t slot = 0;  // the first free one
  while (std::ranges::find(party, slot, &PartySlotData::slot) != party.end()) ++slot;
  unit.formationPosition = slot;
  // The switch belongs to the slot, not to the unit, so he must not inherit what the last holder
  // set.
  SetMetamorphosisOff(slot, false);
  party.push_back({slot, unit.UnitID()});
  playerData.partyData = std::move(party);
  updatePlayerdata = true;
}

// Everybody -----------------------------------------------------------------------------------------

void DungeonPlayerInfo::UnitDie(UnitLogic& unit) {
  // Only counts and tells; the unit stays in listUnit until RemoveUnits takes it out.
  ++dieCount;
  OnMonsterKill.Fire(unit);
}
void DungeonPlayerInfo::ReleaseArrived() {
  Each(listUnit, [](auto& unit) {
    if (unit.place.IsStopAutoMove()) unit.place.forcedMove = false;
  });
}
// The units stay listed and visible with no hp, unlike in RemoveAll, which hides and drops them at
// once without a log entry.
void DungeonPlayerInfo::SetDie() {
  Each(listUnit, [](auto& unit) { unit.hp = 0; });
}
void DungeonPlayerInfo::RemoveAll() {
  Each(listUnit, [](auto& unit) {
    unit.hp = 0;
    unit.node().SetActive(false);
  });
  listUnit.clear();
}
// Hides those who are also in the given list and pools the rest. It works on the present listUnit,
// so it has to come before an Init that replaces it.
void DungeonPlayerInfo::DieListNotContain(const UnitList& units) {
  Each(listUnit, [&](auto& unit) {
    if (std::ranges::count(units, UnitRef(&unit))) unit.node().SetActive(false);
    else PushUnit(unit);
  });
}
void DungeonPlayerInfo::SearchTargetNotify(UnitLogic& target) {
  Each(listUnit, [&](auto& unit) { unit.aggro.SetBroadcastMoveTarget(target); });
}
void DungeonPlayerInfo::SetIdle() {
  Each(listUnit, [](auto& unit) {
    // Clears the old goal, or the unit could still be on its way to it.
    unit.place.SetTargetPosition(Nowhere);
    unit.SetState(EUNIT_STATE::IDLE);
  });
}
void DungeonPlayerInfo::LevelUp(std::int64_t experience) {
  Each(listUnit, [&](auto& unit) {
    // All share one experience, but awake and overcome differ by unit, so the level is worked out
    // for each.
    unit.LevelUp(DataManagerExtension::GetUnitLevel(experience, unit.unitBaseData.awake, unit.unitBaseData.overcome));
  });
}

// Needs a battle: call it only after the side has joined one, as battleInfo isn't tested here.
void DungeonPlayerInfo::SetSpeed(float speed, float duration) { battleInfo->SetGameSpeed(speed, duration); }
float DungeonPlayerInfo::GetSpeed() const { return battleInfo->GetSpeed(); }
void DungeonPlayerInfo::AddSP(std::int32_t amount) {
  auto most = DataManager::damage.MaxSP;
  // Added in 64 bits, so a huge amount can't overflow before the clamp. If the most were 100, 90 +
  // 20 would give 100, and 10 - 30 would give 0.
  autoData.sp = std::int32_t(std::clamp<std::int64_t>(std::int64_t(autoData.sp) + amount, 0, most));
  if (battleInfo && battleInfo->testSpFull) autoData.sp = most;
}
