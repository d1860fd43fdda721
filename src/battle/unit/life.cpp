// What a unit is when it is made, when a fight begins anew, and when its level changes.
#include "battle/mode.hpp"
#include "battle/rules.hpp"
#include "battle/unit/operations.hpp"

static const Registered<UnitLogic> registered("UnitLogic");

// Builds one handler for entering and one for leaving from pairs of member pointers. A node with a
// BaseTrigger is handled as that alone; its WallCollider is asked only when there is no trigger.
static void HearBody(UnitLogic& unit) {
  auto meet = [&unit](auto&& trigger, auto&& wall) {
    return [=, &unit](Collider& other) {
      if (auto* found = other.node().Get<BaseTrigger>()) (found->*trigger)(unit);
      else if (auto* hit = other.node().Get<WallCollider>()) (hit->*wall)(unit);
    };
  };
  unit.sphere->entered.Subscribe(&unit, meet(&BaseTrigger::Enter, &WallCollider::Enter));
  unit.sphere->left.Subscribe(&unit, meet(&BaseTrigger::Exit, &WallCollider::Exit));
}

void UnitLogic::Awake() {
  looks.DrawFigure();
  auto& body = node().GetOrAdd<Collider>();
  body.SetEnabled(false);  // until it first stands
  body.SetCapsule(0.25f, 1.5f, {0, 0.5f, -0.1f});
  body.body = true;
  sphere = &body;
  HearBody(*this);
  // The path is sought again at intervals of 0.1, not in each step.
  aiTick.emplace(0.1f, [this] { UpdateNavPath(); });
  aiTick->isRepeat = true;
  aggroTick.emplace(0.3f, [this] {  // once in its life, also when it comes from the pool again
    if (aggroTarget) return;
    aggroTarget = owner->GetEnemy();
    aggroAttackTimer = 0;
  });
}

// Starting anew -------------------------------------------------------------------------------------

namespace {

constexpr float MostStartCharge = 0.9f;
constexpr auto skillIDs = NUMBERED(ZubEquipSkill, skillID, 5);
constexpr auto passiveIDs = NUMBERED(ZubEquipSkill, passiveID, 2);

// Counts on from the first state, so the numbered states must follow each other without gaps in
// the enum; place 0 gives the first itself.
EUNIT_STATE After(EUNIT_STATE first, std::size_t place) { return EUNIT_STATE(int(first) + int(place)); }

template <class Skill>
const Skill* Known(const std::vector<Skill>& skills, std::int32_t id) {
  auto found = std::ranges::find(skills, id, &Skill::id);
  return found == skills.end() ? nullptr : &*found;
}

void AddPassive(UnitLogic& unit, EUNIT_STATE state, Ref<StateGraph> graph) {
  auto runner = New<UnitPassiveLogic>();
  runner->Init(state, std::move(graph), unit);
  unit.passiveList.push_back(runner);
}

// The friendship skills that the player gave it for this party
void CarryFriendshipSkills(UnitLogic& unit) {
  Ref<ZubEquipSkill> record;
  // The first record for this unit wins; later ones are passed over.
  for (auto& one : unit.owner->listZubEquipSkill)
    if (!record && one && one->unitID == unit.UnitID()) record = one;
  if (!record) return;
  for (std::size_t i = 0; i < UnitLogic::FriendshipSkills; ++i)
    if (auto* skill = Known(unit.statSo->listFriendshipSkill, (*record).*skillIDs.fields[i]))
      unit.friendShipActiveSkill[i] = *skill;
  for (std::size_t i = 0; i < unit.friendshipPassiveId.size(); ++i) {
    auto* passive = Known(unit.statSo->listFriendshipPassiveSkill, (*record).*passiveIDs.fields[i]);
    // Without a passive or its graph the slot keeps the -1 and the empty node that Reset gave it.
    if (!passive || !passive->graphNode) continue;
    unit.friendshipPassiveId[i] = passive->id;
    // The graph in statSo is copied, so that the runner starts its own and not the common one. The
    // slot and the runner are given the same copy.
    unit.friendshipPassiveNode[i] = passive->graphNode->Copy();
    AddPassive(unit, After(EUNIT_STATE::FRIENDSHIP_PASSIVE1, i), unit.friendshipPassiveNode[i]);
  }
}

void RebuildStat(UnitLogic& unit) {
  unit.stat.Set(unit.unitBaseData, *unit.unitInfoScript, *unit.owner, unit.owner->GameData->Mode());
}

// In parts per million: the general bonus plus that of the unit's region, so 200000 and 100000
// make 300000, or 0.3. A region added to the enum needs a case here, or it throws.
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

template <class Effects>
void RemoveAll(Effects& effects, UnitLogic& unit) {
  for (std::size_t i = 0; i < effects.size(); ++i) Ref(effects[i])->Remove(unit);  // the end of one may bring another
  effects.clear();
}

}  // namespace

// The shield over its hit points is left alone here. The lists need Remove for each entry, so that
// what it did to the unit is undone before the list is emptied.
void UnitLogic::DropEffects() {
  elementalShield = dotShield = {};
  crowdControlInfo = {};
  RemoveAll(listBuff, *this);
  RemoveAll(listDebuff, *this);
  RemoveAll(listDot, *this);
  RemoveAll(listHeal, *this);
  listIgnoreDebuff.clear();
  listPassiveEffect.clear();
}

// Works on a copy, so the graph passed in is not initialised or started itself. Nothing here keeps
// the copy after the call.
void UnitLogic::RunOnce(const StateGraph& graph, EUNIT_STATE as) {
  auto copy = graph.Copy();
  copy->Init(*this, as);
  copy->ReStart();
}

// The order matters. Old ids, skills and runners go before CarryFriendshipSkills fills them in,
// effects go before the stat is rebuilt, and LevelUp follows the rebuild because it reads full hit
// points, attack and defence from it. The start charge is read last, after the passives have run.
void UnitLogic::Reset() {
  isUsingMetamorphosis = false;
  friendshipPassiveId = {-1, -1};
  friendShipActiveSkill = {};
  for (std::size_t i = 0; i < ActiveSkills; ++i) activeSkillCurrentCoolTime[i] = statSo->activeSkill[i].coolTime;
  normalAttackUseCount = specialNormalAttackUseCount = ultimateSkillUseCount = ancientSkillUseCount = damagedCount = 0;
  activeSkillUseCount = {};

  passiveList.clear();
  if (auto* passive = nodeGraph->GetGraph(EUNIT_STATE::PASSIVE)) AddPassive(*this, EUNIT_STATE::PASSIVE, passive);
  friendshipPassiveNode = {};
  CarryFriendshipSkills(*this);
  for (std::size_t i = 0; i < FriendshipSkills; ++i) {
    auto& skill = friendShipActiveSkill[i];
    if (skill && skill->graphNode)
      nodeGraph->ReplaceStateGraph(After(EUNIT_STATE::FRIENDSHIP_ACTIVE1, i), *skill->graphNode);
    // An empty friendship slot gets 0 and leaves the state graph as it was.
    friendShipActiveSkillCurrentCoolTime[i] = skill ? skill->cooltime : 0;
  }
  ultimateSkillCurrentCoolTime = 0;

  interactions.Clear();
  DropEffects();
  AddHp(this, numbers.GetFullHp());
  RebuildStat(*this);
  LevelUp(unitBaseData.level);
  // Goes through a copy of the list, so a passive that changes stat.listPassive can't upset the
  // loop.
  for (auto& passive : std::vector(stat.listPassive)) if (passive) RunOnce(*passive, EUNIT_STATE::TEMP1);
  metamorphosisTime = 0;
  float charge = Extension::PPMToFloat(StartCharge(*this));
  // Comes after the healing and the passives above, so nothing they log counts for the new fight.
  ClearLog();
  // A charge of 0.3 with a coolTime of 40 gives 12. Anything above 0.9 is cut, so 1.2 gives 36,
  // not 48.
  ultimateSkillCurrentCoolTime = std::min(charge, MostStartCharge) * float(statSo->ultimateSkill.coolTime);
}
void UnitLogic::ClearLog() { defenseLog = healLog = damageLog = 0; }

// Levels --------------------------------------------------------------------------------------------

namespace {

// The level at which a unit usually has such an attack or defence, with the share to the next one.
float LevelOf(std::int32_t DamageCalcLevelScript::*column, std::int64_t value) {
  Ref<DamageCalcLevelScript> row;
  for (auto& next : Tables().DamageCalcLevel) {
    // The first row is taken whatever its value, so row is null only for an empty table.
    if (row && (*next).*column > value) break;
    row = next;
    if ((*row).*column > value) break;
  }
  if (!row) return 1;
  auto next = Tables().DamageCalcLevel.Find(&DamageCalcLevelScript::Lv, row->Lv + 1);
  float level = float(row->Lv);
  auto low = (*row).*column, high = next ? (*next).*column : low;
  // Equal neighbours, or no next row, make high equal low; skipping them avoids a division by
  // zero.
  if (high != low && value <= high) level += float(value - low) / float(high - low);
  return std::max(1.f, level);
}

}  // namespace

// Also fills the hit points. It doesn't rebuild the stat, so a caller that needs new numbers must
// do that first, as Reset does.
void UnitLogic::LevelUp(std::int32_t level) {
  unitBaseData.level = level;
  hp = numbers.GetFullHp();
  defLevel = LevelOf(&DamageCalcLevelScript::Def, numbers.GetOriginalDef());
  attackLevel = LevelOf(&DamageCalcLevelScript::Atk, numbers.GetOriginalAtk());
}
// Overwrites what LevelUp found in the table, so it has to come after it; a later LevelUp undoes
// it. Neither level goes below 1.
void UnitLogic::SetLevelByContent(float attack, float defence) {
  if (!owner->GameData->Mode().levelsByContent) return;
  defLevel = std::max(1.f, defence);
  attackLevel = std::max(1.f, attack);
}
void UnitLogic::SetUnitDataMonsterStat(const UnitBaseData& data) {
  if (!unitBaseData.monsterStat.Present()) return;
  unitBaseData = data;
  // Hit points and the attack and defence levels are not touched here.
  RebuildStat(*this);
}

// Where it goes by itself ---------------------------------------------------------------------------

void UnitLogic::SetTargetPosition(Vec3 position) {
  // Drops the old corners, so the unit doesn't go on along a path whose goal is gone.
  if (IsNowhere(position)) path.corners.clear();
  targetPosition = position;
}
void UnitLogic::UpdateNavPath() {
  if (IsStopAutoMove()) return;
  // The player leads it.
  if (!owner->autoData.isAutoMoveAndUltimateSkill && !forcedMove && IsLeader()) return SetTargetPosition(Nowhere);
  // If no way leads to the target, it heads for the leader instead.
  if (FindPath(Position(), targetPosition, path)) return;
  if (auto* leader = owner->GetLeader()) FindPath(Position(), leader->Position(), path);
}
void UnitLogic::SetFollowLeader(bool on) {
  // Other kinds of movement ignore the call.
  if (auto* walker = dynamic_cast<UnitLogicMovement*>(movement.get())) walker->SetFollowLeader(on);
}
bool UnitLogic::CheckPlayEntryAnimation() const { return owner->IsMonster && !playEntryAnimation; }
