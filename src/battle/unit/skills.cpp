/*
 * Keeps one unit's skills through a battle: how far each has cooled down, whether it finds a
 * target, and which comes next. Init takes what the unit and its side bring, and Reset prepares a
 * fight. StartCharged has to come after Reset, which empties the ultimate skill's charge. In each
 * step FrameMove works out the targetInRange flags from the cool-downs, and the choosing and
 * reserving methods only read them, so their answers are as old as the last FrameMove. Cool times
 * count upwards, and the Remain methods turn them into what is left. The sp belongs to the side,
 * not to the unit.
 */
#include "battle/unit/skills.hpp"

#include "battle/unit/operations.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/equipment/ignition.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/tables/indexes.hpp"
#include "state/units/skills.hpp"

using Reserve = ESKILL_RESERVE_TYPE;

// Setting up ----------------------------------------------------------------------------------------

namespace {

constexpr float MostStartCharge = 0.9f;
// Pointers to the numbered members of the record, so that CarryFriendshipSkills can go through
// them by index. The counts 5 and 2 must not be smaller than the sizes of friendship and
// friendshipPassive.
constexpr auto skillIDs = NUMBERED(ZubEquipSkill, skillID, 5);
constexpr auto passiveIDs = NUMBERED(ZubEquipSkill, passiveID, 2);

// An ignition weapon gives a unit its other form when both are of a high enough rarity.
bool CanChangeForm(const UnitBaseData& unit, const DungeonPlayerInfo& side) {
  // The unit's rarity stands in its row as an item, under a number made from its unit ID.
  auto unitRow =
      DataManager::GetItemInfoScriptData(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, unit.unitID));
  if (!unitRow || unit.ignitionWeapon <= 0) return false;
  for (auto& item : side.equipItems)
    if (item && item->ItemUID == unit.ignitionWeapon) {
      auto weapon = DataManager::GetItemInfoScriptData(item->ItemType);
      // The two bounds differ: the weapon may be exactly Legend, but the unit has to be above
      // Hero. The first item with the right UID decides, and a weapon without a row counts as too
      // low.
      return weapon && weapon->rarity >= Defines::ItemRarity::Legend && unitRow->rarity > Defines::ItemRarity::Hero;
    }
  return false;
}

// The result points into the given list, so it holds only while that list stays unchanged. An ID
// that the list doesn't have gives null, which is how an empty slot of the record falls through.
template <class Skill>
const Skill* Known(const std::vector<Skill>& skills, std::int32_t id) {
  auto found = std::ranges::find(skills, id, &Skill::id);
  return found == skills.end() ? nullptr : &*found;
}

// Relies on the numbered states following each other without gaps in EUNIT_STATE, in the order of
// the skills.
EUNIT_STATE After(EUNIT_STATE first, std::size_t place) { return EUNIT_STATE(int(first) + int(place)); }

// In parts per million: what every unit gets plus the share for the unit's own region. A unit
// without a region gets the common part alone.
std::int64_t StartCharge(const UnitLogic& unit) {
  auto& stat = unit.stat;
  auto all = stat.battle_start_ultimateSkillCharge;
  switch (unit.GetUnitRegion()) {
    case UnitRegionType::None: return all;
    case UnitRegionType::Regular: return all + stat.battle_start_region_regular_ultimateSkillCharge;
    case UnitRegionType::Family: return all + stat.battle_start_region_family_ultimateSkillCharge;
    case UnitRegionType::VORN: return all + stat.battle_start_region_vorn_ultimateSkillCharge;
    case UnitRegionType::Freedom: return all + stat.battle_start_region_freedum_ultimateSkillCharge;
  }
  throw std::out_of_range("no such region");
}

}  // namespace

// The reservation goes back to NORMAL_ATTACK, which stands for none. SetReserveSkill refuses
// everything while another value is in place.
void UnitSkills::Init(const UnitBaseData& data, const UnitInfoScript& unit, const DungeonPlayerInfo& side) {
  skillReserv = ESKILL_RESERVE_TYPE::NORMAL_ATTACK;
  isEquipUniqueIgnitionWeapon = DataManager::IsEquipUniqueIgnitionWeapon(unit, data.ignitionWeapon);
  isUseableMetamorphosisSkill = CanChangeForm(data, side);
  listSkillArgScript = DataManager::GetSkillArg(data.unitID);
  listSkillList = DataManager::GetSkillList(data.unitID);
  metamorphosisTime = 0;
}

// Makes the unit ready for a new fight. The passive list and the friendship slots are emptied
// before they are filled again, because CarryFriendshipSkills only writes the slots it finds a
// skill for and would otherwise leave old ones behind.
void UnitSkills::Reset() {
  isUsingMetamorphosis = false;
  for (std::size_t i = 0; i < Active; ++i) {
    // Starting at the full cool time makes the active skills ready at once, whereas the ultimate
    // skill below starts from 0.
    active[i].currentCoolTime = unit_.statSo->activeSkill[i].coolTime;
    active[i].useCount = 0;
  }
  ultimate.currentCoolTime = 0;
  normalAttackUseCount = specialNormalAttackUseCount = ultimate.useCount = ancientSkillUseCount = 0;

  passiveList.clear();
  if (auto* passive = unit_.nodeGraph->GetGraph(EUNIT_STATE::PASSIVE)) AddPassive(EUNIT_STATE::PASSIVE, passive);
  for (auto& skill : friendship) skill.so = {};
  friendshipPassive = {};
  CarryFriendshipSkills();
  for (std::size_t i = 0; i < Friendship; ++i) {
    auto& skill = friendship[i].so;
    // The state's graph is replaced only when the carried skill brings one of its own.
    if (skill && skill->graphNode)
      unit_.nodeGraph->ReplaceStateGraph(After(EUNIT_STATE::FRIENDSHIP_ACTIVE1, i), *skill->graphNode);
    // A carried skill starts ready, like the active ones.
    friendship[i].currentCoolTime = skill ? skill->cooltime : 0;
  }
}
void UnitSkills::StartCharged() {
  metamorphosisTime = 0;
  // With 250000 ppm and a cool time of 40, the charge is 0.25 and the skill starts with 10 of its
  // 40 already passed.
  float charge = Extension::PPMToFloat(StartCharge(unit_));
  ultimate.currentCoolTime = std::min(charge, MostStartCharge) * float(unit_.statSo->ultimateSkill.coolTime);
}

// The friendship skills that the player gave it for this party
void UnitSkills::CarryFriendshipSkills() {
  Ref<ZubEquipSkill> record;
  // Takes the first record for this unit and passes over later ones. Without a record the unit
  // carries no friendship skills.
  for (auto& one : unit_.owner->listZubEquipSkill)
    if (!record && one && one->unitID == unit_.UnitID()) record = one;
  if (!record) return;
  for (std::size_t i = 0; i < Friendship; ++i)
    if (auto* skill = Known(unit_.statSo->listFriendshipSkill, (*record).*skillIDs.fields[i]))
      friendship[i].so = *skill;
  for (std::size_t i = 0; i < friendshipPassive.size(); ++i) {
    auto* passive = Known(unit_.statSo->listFriendshipPassiveSkill, (*record).*passiveIDs.fields[i]);
    if (!passive || !passive->graphNode) continue;
    // The unit runs a copy of the graph, not the one in the shared stat object, and the same copy
    // goes to the passive's runner.
    friendshipPassive[i] = {passive->id, passive->graphNode->Copy()};
    AddPassive(After(EUNIT_STATE::FRIENDSHIP_PASSIVE1, i), friendshipPassive[i].node);
  }
}
void UnitSkills::AddPassive(EUNIT_STATE state, Ref<StateGraph> graph) {
  auto runner = New<UnitPassiveLogic>();
  runner->Init(state, std::move(graph), unit_);
  passiveList.push_back(runner);
}

// Each step -----------------------------------------------------------------------------------------

void UnitSkills::FrameMove(float delta) {
  // The loop goes by index and holds its own reference to each runner, because a passive may
  // change the list or drop a runner while it runs.
  if (unit_.owner->autoData.battle)
    for (std::size_t i = 0; i < passiveList.size(); ++i) Ref(passiveList[i])->FrameMove(delta);
  // Read again after the passives. When the battle is over, every flag below becomes false.
  bool fights = unit_.owner->autoData.battle;  // they may end it
  const UnitStatSO& so = unit_.statSo;
  // The cool-down is tested first, so the search for targets is spared while a skill can't be used
  // anyway.
  for (std::size_t i = 0; i < Active; ++i)
    active[i].targetInRange = fights && RemainActiveSkillCooltime(int(i)) <= 0 && CheckInRangeTarget(so.activeSkill[i]);
  ultimate.targetInRange = fights && RemainUltimateSkillCooltime() <= 0 && CheckInRangeTarget(so.ultimateSkill);
  for (std::size_t i = 0; i < Friendship; ++i)
    friendship[i].targetInRange = fights && friendship[i].so && RemainFriendshipActiveSkillCoolTime(int(i)) <= 0 &&
                                  CheckInRangeTarget(*friendship[i].so);
}
void UnitSkills::CoolDown(float delta) {
  // A speed of 0.5 makes a step of 0.1 count as 0.15. A speed below -1 would turn the gain
  // negative, so it stops at 0 and cool-downs stand still instead of running backwards.
  float gain = std::max(0.f, unit_.numbers.GetSkillCooltimeSpeed() * delta + delta);
  for (auto& skill : active) skill.currentCoolTime += gain;
  for (auto& skill : friendship) skill.currentCoolTime += gain;
  // The ultimate skill doesn't recharge while the unit has its other form.
  if (!CheckUsingMetamorphosisSkill()) ultimate.currentCoolTime += gain;
}
void UnitSkills::UsePassive(EPASSIVE_START_CONDITION action) {
  for (std::size_t i = 0; i < passiveList.size(); ++i) Ref(passiveList[i])->UseSkill(action);
}

// Cool-downs ----------------------------------------------------------------------------------------

static float Reduced(float coolTime, std::int64_t ppm) { return coolTime * (1 - Extension::PPMToFloat(ppm)); }

// With a cool time of 10, 200000 ppm, 5 already passed and a bonus of 1, what is left is 8 - 5 - 1
// = 2. The index must be 0 or 1, as it isn't checked.
float UnitSkills::RemainActiveSkillCooltime(int skill) const {
  auto at = std::size_t(skill);
  float bonus = skill == 0 ? unit_.buff.cooldown_reduce_active_skill_1 : unit_.buff.cooldown_reduce_active_skill_2;
  return std::max(0.f, Reduced(unit_.statSo->activeSkill[at].coolTime, unit_.stat.godWaterSkillCooldownPPM) -
                           active[at].currentCoolTime - bonus);
}
float UnitSkills::RemainUltimateSkillCooltime() const {
  return std::max(0.f, Reduced(float(unit_.statSo->ultimateSkill.coolTime), unit_.stat.ultimateSkillCooldownPPM) -
                           ultimate.currentCoolTime);
}
float UnitSkills::RemainUltimateSkillCooltimeRate() const {
  float whole = Reduced(float(unit_.statSo->ultimateSkill.coolTime), unit_.stat.ultimateSkillCooldownPPM);
  // Without a cool time there is nothing to divide by, and the skill counts as fully charged. The
  // share isn't capped at 1, because the time goes on counting after the skill is ready.
  return whole ? std::max(0.f, ultimate.currentCoolTime * 100 / whole * 0.01f) : 1;
}
float UnitSkills::RemainFriendshipActiveSkillCoolTime(int skill) const {
  auto& carried = friendship[std::size_t(skill)];
  // An empty slot answers 0, as if ready, so callers also have to look at so or targetInRange.
  return carried.so ? std::max(0.f, carried.so->cooltime - carried.currentCoolTime) : 0;
}
// Makes a skill ready at once by setting its passed time to the full cool time. Friendship skills
// and the other form aren't handled and throw.
void UnitSkills::ChargeSkillCoolTime(ESKILL_RESERVE_TYPE skill) {
  switch (skill) {
    case Reserve::NONE:
    case Reserve::NORMAL_ATTACK: return;
    case Reserve::ACTIVE_SKILL1: active[0].currentCoolTime = unit_.statSo->activeSkill[0].coolTime; return;
    case Reserve::ACTIVE_SKILL2: active[1].currentCoolTime = unit_.statSo->activeSkill[1].coolTime; return;
    case Reserve::ULTIMATE_SKILL:
      ultimate.currentCoolTime = float(unit_.statSo->ultimateSkill.coolTime);
      // The ultimate skill also needs sp, so the side's sp is set to exactly its cost.
      unit_.owner->autoData.sp = unit_.statSo->ultimateSkill.gage;
      return;
    default: throw std::out_of_range("_skillType");
  }
}
float UnitSkills::GetSpRatio() const {
  auto gage = unit_.statSo->ultimateSkill.gage;
  // Divides before converting to float, which drops the fraction: 50 of 120 gives 41 per cent, so
  // 0.41. A cost of 0 gives 0, though CheckSpMax can be true then.
  return gage ? float(unit_.owner->autoData.sp * 100 / gage) * 0.01f : 0;
}
bool UnitSkills::CheckSpMax() const { return unit_.owner->autoData.sp >= unit_.statSo->ultimateSkill.gage; }

// The next skill ------------------------------------------------------------------------------------

namespace {

Reserve OfFriendship(std::size_t place) { return Reserve(int(Reserve::FRIENDSHIP_ACTIVE_1) + int(place)); }
bool HasDebuff(const UnitLogic& unit, EDEBUFF_TYPE type) {
  return std::ranges::any_of(unit.effects.listDebuff, [&](auto& debuff) { return debuff->debuffType == type; });
}
// Under silence or taunt the unit is left with its normal attack, both for its own choice and for
// the player's reservations.
bool OnlyStrikes(const UnitLogic& unit) {
  return unit.effects.CurrentCc() == CcType::SILENCE || unit.effects.CurrentCc() == CcType::TAUNT;
}
// The leader is the steered one; without a leader it is the unit that the side names as its right
// one. Monsters' sides have none.
bool IsSteered(const UnitLogic& unit) {  // by the player
  auto& side = *unit.owner;
  auto* leader = side.GetLeader();
  return !side.IsMonster && &unit == (leader ? leader : side.GetRightPositionUnit());
}

}  // namespace

// Of equal priorities the later one wins.
UnitSkills::SkillChoice UnitSkills::GetUseAbleSkillType() const {
  auto& side = *unit_.owner;
  const UnitStatSO& so = unit_.statSo;
  if (CheckUsingMetamorphosisSkill()) return {so.specialAttackRange, Reserve::NORMAL_ATTACK};
  if (OnlyStrikes(unit_)) return {so.normalAttackRange, Reserve::NORMAL_ATTACK};

  // The priority to beat starts at that of the normal attack and rises with each skill taken. With
  // normal 1, first active 2, second active 2 and ultimate 1, the second active skill is chosen.
  auto priority = so.normalAttackPriority;
  SkillChoice choice{so.normalAttackRange, Reserve::NORMAL_ATTACK};
  auto take = [&](auto& skill, Reserve type) {
    priority = skill.priority;
    choice = {skill.range, type};
  };
  constexpr struct { EDEBUFF_TYPE seal; Reserve type;
  } kinds[] = {{EDEBUFF_TYPE::DEBUFF_SEAL_ACTIVE_SKILL_1, Reserve::ACTIVE_SKILL1},
               {EDEBUFF_TYPE::DEBUFF_SEAL_ACTIVE_SKILL_2, Reserve::ACTIVE_SKILL2}};
  for (std::size_t i = 0; i < Active; ++i)
    if (active[i].targetInRange && so.activeSkill[i].priority >= priority && !HasDebuff(unit_, kinds[i].seal) &&
        (active[i].isAutoUse || !IsSteered(unit_)))
      take(so.activeSkill[i], kinds[i].type);

  if (so.ultimateSkill.priority >= priority && ultimate.targetInRange && side.autoData.isAutoMoveAndUltimateSkill) {
    // The range stays that of the ultimate skill even when the choice turns into the other form
    // below.
    take(so.ultimateSkill, Reserve::ULTIMATE_SKILL);
    if (isUseableMetamorphosisSkill && CheckSpMax() && !side.CheckOffMetamorphosisSkill(unit_.formationPosition) &&
        !HasDebuff(unit_, EDEBUFF_TYPE::DEBUFF_SEAL_ULTIMATE_SKILL))
      choice.skill = Reserve::METAMORPHOSIS_SKILL;
  }

  // Friendship skills get their turn only when nothing of higher priority was taken. The first one
  // that is ready wins, also over an active or ultimate skill whose priority equals the normal
  // attack's.
  if (priority == so.normalAttackPriority)
    for (std::size_t i = 0; i < Friendship; ++i)
      if (friendship[i].so && friendship[i].targetInRange && side.autoData.isAutoFriendShipActiveSkill[i])
        return {friendship[i].so->range, OfFriendship(i)};
  return choice;
}

Errors UnitSkills::SetReserveSkill(ESKILL_RESERVE_TYPE skill) {
  // One reservation at a time: a second is refused until skillReserv is NORMAL_ATTACK again.
  if (skillReserv != Reserve::NORMAL_ATTACK || OnlyStrikes(unit_)) return Errors::E_Client_Error_SetReserveSkillFalse;
  // Refuses a skill that is still cooling down or is being used right now. A missing target gets
  // an error of its own, so the caller can tell the two apart.
  auto reserve = [&](float remaining, EUNIT_STATE itsState, bool inRange) {
    if (remaining > 0 || unit_.state == itsState) return Errors::E_Client_Error_SetReserveSkillFalse;
    if (!inRange) return Errors::E_Client_Error_SetReserveSkillNotTargetInRange;
    skillReserv = skill;
    return Errors::S_OK;
  };
  switch (skill) {
    // Succeeds without changing anything, since NORMAL_ATTACK already means that nothing is
    // reserved.
    case Reserve::NORMAL_ATTACK: return Errors::S_OK;
    case Reserve::ACTIVE_SKILL1:
      return reserve(RemainActiveSkillCooltime(0), EUNIT_STATE::ACTIVE_SKILL, active[0].targetInRange);
    case Reserve::ACTIVE_SKILL2:
      return reserve(RemainActiveSkillCooltime(1), EUNIT_STATE::ACTIVE_SKILL2, active[1].targetInRange);
    case Reserve::ULTIMATE_SKILL:
      return reserve(RemainUltimateSkillCooltime(), EUNIT_STATE::ULTIMATE_SKILL, ultimate.targetInRange);
    default: break;
  }
  for (std::size_t i = 0; i < Friendship; ++i)
    if (skill == OfFriendship(i))
      return reserve(RemainFriendshipActiveSkillCoolTime(int(i)),
                     EUNIT_STATE(int(EUNIT_STATE::FRIENDSHIP_ACTIVE1) + int(i)), friendship[i].targetInRange);
  throw std::out_of_range("_skillReserveType");
}

bool UnitSkills::IsChangeState(EUNIT_STATE skill) const {
  switch (skill) {
    // Only the ultimate skill costs sp; states that aren't listed here may be entered freely.
    case EUNIT_STATE::ULTIMATE_SKILL: return RemainUltimateSkillCooltime() <= 0 && CheckSpMax();
    case EUNIT_STATE::ACTIVE_SKILL: return RemainActiveSkillCooltime(0) <= 0;
    case EUNIT_STATE::ACTIVE_SKILL2: return RemainActiveSkillCooltime(1) <= 0;
    default: return true;
  }
}
// Says nothing about sp. IsUseMetamorphosisSkill adds that test, and IsChangeState makes it for
// the state itself.
bool UnitSkills::IsUseUltimateSkill() const {
  return !unit_.IsDie() && !CheckUsingMetamorphosisSkill() && RemainUltimateSkillCooltime() <= 0 &&
         unit_.state != EUNIT_STATE::METAMORPHOSIS_SKILL && unit_.state != EUNIT_STATE::ULTIMATE_SKILL &&
         ultimate.targetInRange;
}
bool UnitSkills::IsUseMetamorphosisSkill() const {
  return isUseableMetamorphosisSkill && IsUseUltimateSkill() && CheckSpMax();
}
bool UnitSkills::IsUltimateSkillTargetInRange() const {
  // While the skill cools down targetInRange is false for that reason alone, so the answer is true
  // then. False means that it is ready but has no target.
  return ultimate.targetInRange || RemainUltimateSkillCooltime() > 0;
}

// The other form comes with the ultimate skill's graph.
void UnitSkills::UseMetamorphosis() {
  // The flag is raised before the state changes and stays up until Reset, so a second call neither
  // enters the state nor pays the sp again.
  if (std::exchange(isUsingMetamorphosis, true)) return;
  unit_.SetState(EUNIT_STATE::ULTIMATE_SKILL);
  unit_.owner->AddSP(-unit_.statSo->ultimateSkill.gage);
}
void UnitSkills::SetChangeWeaponSkin(float seconds) {
  // From here CheckUsingMetamorphosisSkill is true, which switches the normal attack's range and
  // stops the ultimate skill's recharge.
  metamorphosisTime = seconds + float(unit_.stat.use_ignition_metamorphosis_add_time);
  unit_.looks.SetSpecialSkin(true);
}
float UnitSkills::GetNormalAttackRange() const {
  return CheckUsingMetamorphosisSkill() ? unit_.statSo->specialAttackRange : unit_.statSo->normalAttackRange;
}

bool UnitSkills::CheckInRangeTarget(const SkillUse& use) const {
  switch (use.useCheckType) {
    case ESKILL_USE_CHECK::NONE:
      // Only the distance along X counts, less the unit's own radius: a range of 5 with a radius
      // of 0.5 reaches targets closer than 4.5. Without a target the answer is no.
      return unit_.aggro.target && std::abs(unit_.X() - unit_.aggro.target->X()) <
                                       use.range - (unit_.place.navMesh ? float(unit_.place.navMesh->radius) : 0);
    case ESKILL_USE_CHECK::ME: return UnitLogicExtension::CompareSkillTargetType(unit_, use.useTarget, use.targetValue);
    case ESKILL_USE_CHECK::PARTY: case ESKILL_USE_CHECK::ENEMY: {
      // PARTY and ENEMY share one search: a unit counts when being on the same team matches what
      // is asked, and it also fits the skill's target condition.
      bool ally = use.useCheckType == ESKILL_USE_CHECK::PARTY;
      auto found = UnitLogicExtension::SearchUnitAround(unit_, use.range);
      return std::ranges::any_of(found, [&](auto* unit) {
        return unit_.CheckSameTeam(*unit) == ally &&
               UnitLogicExtension::CompareSkillTargetType(*unit, use.useTarget, use.targetValue);
      });
    }
  }
  return true;
}
