// A unit is made, joins a side and starts its fights; and what everybody asks of it.
#include "battle/mode.hpp"
#include "battle/mode_faces.hpp"
#include "battle/rules.hpp"
#include "state/units/unit_catalogue.hpp"

static const Registered<UnitLogic> registered("UnitLogic");

// The handlers hold the unit by reference, and the unit is also the subscriber's key for both
// events.
static void HearBody(UnitLogic& unit) {
  auto meet = [&unit](auto&& trigger, auto&& wall) {
    return [=, &unit](Collider& other) {
      if (auto* found = other.node().Get<BaseTrigger>()) (found->*trigger)(unit);
      else if (auto* hit = other.node().Get<WallCollider>()) (hit->*wall)(unit);
    };
  };
  unit.place.sphere->entered.Subscribe(&unit, meet(&BaseTrigger::Enter, &WallCollider::Enter));
  unit.place.sphere->left.Subscribe(&unit, meet(&BaseTrigger::Exit, &WallCollider::Exit));
}

void UnitLogic::Awake() {
  looks.DrawFigure();
  auto& body = node().GetOrAdd<Collider>();
  body.SetEnabled(false);  // until it first stands
  body.SetCapsule(0.25f, 1.5f, {0, 0.5f, -0.1f});
  body.body = true;
  // Must be set before HearBody, which subscribes to the events of place.sphere.
  place.sphere = &body;
  HearBody(*this);
  place.FindWays();
  aggro.JoinFights();
}

// Its fights ----------------------------------------------------------------------------------------

namespace {

// Throws for an unknown kind instead of returning null, so Init can use the movement untested.
std::unique_ptr<IUnitLogicMovement> MakeMovement(UnitPlayType type) {
  switch (type) {
    case UnitPlayType::UNIT: return std::make_unique<UnitLogicMovement>();
    case UnitPlayType::DECOY: return std::make_unique<UnitLogicDecoy>();
  }
  throw std::out_of_range("no such kind of unit");
}

void UseStartUsableStat(UnitLogic& unit, EStatType type) {
  if (type == EStatType::RICEPOT_START_FIXED_CRITICAL && unit.stat.ricepot_start_fixed_critial > 0 &&
      unit.owner->GameData->Mode().startsCritical)
    unit.effects.SetDirectBuff({EBUFF_TYPE::START_CRITICAL_100PER}, 1, float(unit.stat.ricepot_start_fixed_critial),
                               &unit, EUNIT_STATE::ENTRY, EBUFF_CONDITION::NORMAL);
  unit.stat.UseStartUsableStat(type);
}

}  // namespace

void UnitLogic::Init(const UnitBaseData& data, std::int32_t formationSlot, DungeonPlayerInfo& side,
                     UnitPlayType playType, std::int32_t lifeSeconds) {
  // Made before anything is assigned: if the kind is unknown, the exception leaves the unit as it
  // was. It is handed over to movement further down.
  auto controller = MakeMovement(playType);
  dropArea = -1;
  state = EUNIT_STATE::ENTRY;
  owner = &side;
  auto& scene = *side.GameData;
  uid = scene.GetLocalUid();
  rule = side.GameData.As<IGameRule>();
  // It may come from the pool, out of another battle
  aggro.target = lastAttacker = {};
  effects.hpShield = {};

  // Has to come before skills.Init and bundlePath, which both dereference it.
  unitInfoScript = DataManager::GetUnitInfo(data.unitID);
  unitBaseData = data;
  skills.Init(data, *unitInfoScript, side);
  lifeTime = float(lifeSeconds);
  formationPosition = formationSlot;
  unitPlayType = playType;
  bundlePath = "player/unit/" + unitInfoScript->prefabName.str();
  stat = {};
  buff = {};

  // Each unit runs its own copy, as the graph is initialised for this very unit while the template
  // in statSo serves others too. The same goes for the death graph, which stays null when the
  // template has none.
  nodeGraph = statSo->stateManager->Copy();
  nodeGraph->Init(*this);
  if (auto common = scene.GetBaseNode()) nodeGraph->SetFindMissingStateFillUp(*common, *this);
  deathGraph = statSo->deathState ? statSo->deathState->Copy() : nullptr;
  if (deathGraph) deathGraph->Init(*this, EUNIT_STATE::DIE);

  battleInfo = scene.BattleInfo;
  movement = std::move(controller);
  movement->Init(*this);
  looks.Init();
  place.Init();

  // Comes last because it needs what was set above: the owner for the mode, the record and
  // catalogue entry for the stats, and the skills.
  Reset();
  initial = true;
}

// Puts the unit back to the start of a fight; both Init and Entry call it. The stats are set
// before the passives run, because stat.Set supplies the list they are taken from.
void UnitLogic::Reset() {
  skills.Reset();
  damagedCount = 0;
  effects.Drop();
  AddHp(this, numbers.GetFullHp());
  stat.Set(unitBaseData, *unitInfoScript, *owner, owner->GameData->Mode());
  LevelUp(unitBaseData.level);
  // Walks over a copy, so a passive that changes the list while it runs can't upset the loop.
  for (auto& passive : std::vector(stat.listPassive))
    if (passive) RunOnce(*passive, EUNIT_STATE::TEMP1);
  skills.StartCharged();
  ClearLog();
}

void UnitLogic::Entry(const std::vector<Ref<BuffInfo>>& listBattleBuff) {
  effects.Drop();
  buff.Clear();  // now, since the passives of its equipment add to the sums in Reset
  Reset();
  // Fills the HP again, now against the full HP that results from the stats, level and passives of
  // Reset.
  Alive();
  looks.ResetPrevPosition();
  for (auto& graph : entryState.value) if (graph) RunOnce(*graph, EUNIT_STATE::ENTRY);

  auto region = GetUnitRegion();
  auto& mode = owner->GameData->Mode();
  for (auto [type, value] : owner->GetFormationBuff(*this)) buff.AddBuffValue(type, value, 1, region, mode);
  // These go through the effects as endless buffs, while the formation and battle buffs are added
  // straight to the sums.
  for (auto [type, value] : owner->dungeonBuffList)
    effects.SetDirectBuff({type}, value, Unlimited, this, EUNIT_STATE::ENTRY, EBUFF_CONDITION::NORMAL);
  for (auto& given : listBattleBuff) buff.AddBuffValue(given->buffType, given->buffValue, 1, region, mode);
  // A copy again, since using a stat calls back into the object that owns the list.
  for (auto type : std::vector(stat.GetListStartUseStatType())) UseStartUsableStat(*this, type);
  node().SetActive(true);
}

void UnitLogic::Alive() {
  // Set by hand before the HP and SetState, because IsDie also reads the state: a unit still in
  // DIE would count as dead however much HP it gets.
  state = EUNIT_STATE::ENTRY;
  AddHp(this, numbers.GetFullHp());
  SetState(EUNIT_STATE::ENTRY);
}

// What it is --------------------------------------------------------------------------------------

Vec3 UnitLogic::NoticePosition() const { return Position() + Vec3{0, statSo->hpBarPosY, 0} + textPosition; }
bool UnitLogic::IsLeader() const { return owner->GetLeader() == this; }
int UnitLogic::Team() const { return owner->TeamIndex(); }
bool UnitLogic::CheckSameTeam(const UnitLogic& other) const { return Team() == other.Team(); }
// The catalogue wins, and the region of the spawn record counts when the entry is missing or names
// None.
UnitRegionType UnitLogic::GetUnitRegion() const {
  return unitInfoScript && unitInfoScript->regionType != UnitRegionType::None ? unitInfoScript->regionType
                                                                              : unitBaseData.regionType;
}
// One reason is enough: no HP left, a limited life run down, or one of the two end states. A decoy
// with full HP is thus dead once its seconds are over.
bool UnitLogic::IsDie() const {
  return hp <= 0 || (lifeTime != Unlimited && lifeTime <= 0) || state == EUNIT_STATE::DIE ||
         state == EUNIT_STATE::DESTORY;
}
// A fraction, not a percentage: 250 of 1000 HP gives 25, then 0.25. At 0 HP it returns before
// dividing.
float UnitLogic::GetHpRatio() const { return hp ? float(hp) * 100 / float(numbers.GetFullHp()) * 0.01f : 0; }
// The share of full HP lost since the caller's earlier reading of hpLoss: with 500 now, 300 then
// and 1000 full, it is 0.2.
float UnitLogic::GetHpLossRatio(float last) const { return (hpLoss - last) / float(numbers.GetFullHp()); }
