// The step of a unit, and what a change of its state brings with it.
#include "battle/rules.hpp"

namespace {

using State = EUNIT_STATE;

// Automatic, metamorphosis and friendship skills are left out, so they don't set off the bonuses
// that count skills.
bool IsSkill(State state) {
  return state == State::ACTIVE_SKILL || state == State::ACTIVE_SKILL2 || state == State::ULTIMATE_SKILL;
}
// Needs the five friendship states to stand next to each other and in order in the enum; Leave
// also turns the distance from the first into an index.
bool IsFriendshipSkill(State state) { return state >= State::FRIENDSHIP_ACTIVE1 && state <= State::FRIENDSHIP_ACTIVE5; }

// Metamorphosis and ultimate pass always; for the other attacks and skills only a unit of monster
// grade 4 gets the layer.
void LayerUp(UnitLogic& unit, State state, bool always) {
  if (always || unit.MonsterGrade() == 4) unit.looks.SkillLayerUp(state);
}

// The index picks both the running skill and its template row, so the two lists must keep the same
// order. The use is counted here, on entry, so that GiveBonuses at the end of SetState already
// includes it.
void UseActiveSkill(UnitLogic& unit, State state, std::size_t skill, EPASSIVE_START_CONDITION action) {
  ++unit.skills.active[skill].useCount;
  unit.looks.SetFlipAttackTarget(unit.aggro.target.get());
  unit.owner->AddSP(unit.statSo->activeSkill[skill].addSp);
  // Reset before the passives run, so a reservation made by one of them would stay.
  unit.skills.skillReserv = ESKILL_RESERVE_TYPE::NORMAL_ATTACK;
  unit.skills.UsePassive(action);
  LayerUp(unit, state, false);
}
// The counter comes by reference because the two kinds of normal attack are counted apart; only
// normalAttackUseCount leads to bonuses.
void UseNormalAttack(UnitLogic& unit, State state, std::uint32_t& count) {
  ++count;
  unit.looks.SetFlipAttackTarget(unit.aggro.target.get());
  unit.skills.UsePassive(EPASSIVE_START_CONDITION::NORMAL_ATTACK);
  LayerUp(unit, state, false);
}

// Some grow stronger with every death on the field.
void CheckUnitDeathBuff(const UnitLogic& dead) {
  if (!dead.owner->GameData || !dead.owner->GameData->BattleInfo) return;
  // Goes through the units of every side, the dead one's too. The inner loop runs over a copy of
  // listBuff, since TakeBuff on the same unit can change the list under it.
  for (auto& side : dead.battleInfo->listPlayer)
    if (side)
      for (auto& unit : side->listUnit)
        if (unit)
          for (auto& held : std::vector(unit->effects.listBuff))
            if (held->buffType == EBUFF_TYPE::Death_Conditon_ATK_UP)
              unit->effects.TakeBuff(EBUFF_TYPE::STACK_PHYSICAL_DAMAGE_UP, held->buffValue, held->buffTime,
                                     held->buffOwner.get(), held->buffState);
}

// Runs while unit.state is still the old state, so whatever is started here must be told the new
// one, as the death graph is.
void Enter(UnitLogic& unit, State next) {
  switch (next) {
    case State::IDLE:
      if (unit.place.sphere) unit.place.sphere->SetEnabled(true);
      unit.skills.isUsingMetamorphosis = false;
      break;
    case State::ENTRY: unit.playEntryAnimation = true; break;
    case State::NORMAL_ATTACK: UseNormalAttack(unit, next, unit.skills.normalAttackUseCount); break;
    case State::SPECIAL_NORMAL_ATTACK: UseNormalAttack(unit, next, unit.skills.specialNormalAttackUseCount); break;
    case State::AUTO_SKILL: unit.looks.SetFlipAttackTarget(unit.aggro.target.get()); break;
    case State::ACTIVE_SKILL: UseActiveSkill(unit, next, 0, EPASSIVE_START_CONDITION::ACTIVE_SKILL1); break;
    case State::ACTIVE_SKILL2: UseActiveSkill(unit, next, 1, EPASSIVE_START_CONDITION::ACTIVE_SKILL2); break;
    case State::METAMORPHOSIS_SKILL:
      unit.skills.isUsingMetamorphosis = false;
      unit.looks.SetFlipAttackTarget(unit.aggro.target.get());
      unit.skills.UsePassive(EPASSIVE_START_CONDITION::METAMORPHOSIS_SKILL);
      LayerUp(unit, next, true);
      break;
    // Unlike the two active skills, the ultimate adds no SP and starts no passives here.
    case State::ULTIMATE_SKILL:
      ++unit.skills.ultimate.useCount;
      unit.looks.SetFlipAttackTarget(unit.aggro.target.get());
      unit.skills.skillReserv = ESKILL_RESERVE_TYPE::NORMAL_ATTACK;
      LayerUp(unit, next, true);
      break;
    case State::DIE:
      unit.skills.UsePassive(EPASSIVE_START_CONDITION::DEAD);
      CheckUnitDeathBuff(unit);
      // The local Ref keeps the graph alive while it runs, even if the unit lets go of it.
      // Restarting may already carry the unit on to DESTORY, which SetState checks for.
      if (Ref graph = unit.deathGraph) {
        graph->Init(unit, State::DIE);
        graph->ReStart();
      }
      break;
    default:
      if (!IsFriendshipSkill(next)) break;
      unit.looks.SetFlipAttackTarget(unit.aggro.target.get());
      unit.skills.skillReserv = ESKILL_RESERVE_TYPE::NORMAL_ATTACK;
  }
}

// A skill cools down from its end on.
void Leave(UnitLogic& unit, State left) {
  // Also runs when a skill is cut short, by death for example, so its cooldown starts then too.
  switch (left) {
    case State::RETURN_BACK: unit.looks.SetFlipAttackTarget(unit.aggro.target.get()); break;
    case State::ACTIVE_SKILL: unit.skills.active[0].currentCoolTime = 0; break;
    case State::ACTIVE_SKILL2: unit.skills.active[1].currentCoolTime = 0; break;
    case State::ULTIMATE_SKILL:
      unit.skills.ultimate.currentCoolTime = 0;
      unit.skills.UseIgnitionWeaponStat();
      break;
    default:
      // FRIENDSHIP_ACTIVE3 gives index 2, so friendship needs an entry for each of the five
      // states.
      if (IsFriendshipSkill(left))
        unit.skills.friendship[std::size_t(left) - std::size_t(State::FRIENDSHIP_ACTIVE1)].currentCoolTime = 0;
  }
}

// Buffs that a unit's numbers promise for what it does -----------------------------------------------

enum class Occasion {
  // Judged by the state that is left; the other occasions look at the one that is entered.
  AfterUltimate,
  Metamorphosis,
  Attack3Percent,
  EveryThirdSkill,
  EveryThirdAttack,
  EverySixthAttack
};
// One row ties a number of the sheet to the moment and the buff it pays out, so another bonus on a
// known occasion needs only a new row.
struct Bonus {
  std::int64_t StatNumbers::*rate;          // parts per million
  Occasion when;
  BuffKey buff;
  float seconds;
  bool asItStands = false;                  // the number is no rate
};
// Rows are tested independently: the sixth normal attack meets both the third-attack and the
// sixth-attack row. Rows with the same buff type differ in the key's second value.
constexpr Bonus bonuses[] = {
    {&StatNumbers::rate_3_normal_atk_speed_up_5_sec, Occasion::Attack3Percent, {EBUFF_TYPE::ATK_SPEED_UP, 1}, 5},
    {&StatNumbers::after_skill_3_damage_up_5_sec, Occasion::EveryThirdSkill, {EBUFF_TYPE::DAMAGE_UP, 2}, 5},
    {&StatNumbers::after_normal_3_damage_up_5_sec, Occasion::EveryThirdAttack, {EBUFF_TYPE::DAMAGE_UP, 3}, 5},
    {&StatNumbers::after_normal_6_critical_rate_up_5_sec,
     Occasion::EverySixthAttack,
     {EBUFF_TYPE::CRITICAL_RATE_UP, 1},
     5,
     true},
    {&StatNumbers::after_ultiskill_damege_up_10sec,
     Occasion::AfterUltimate,
     {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 208},
     10},
    {&StatNumbers::after_ultiskill_damege_up_5sec,
     Occasion::AfterUltimate,
     {EBUFF_TYPE::BOSS_TARGET_DAMAGE_UP, 218},
     5},
    {&StatNumbers::after_metamorphosis_damage_up_7sec, Occasion::Metamorphosis, {EBUFF_TYPE::DAMAGE_UP, 210}, 7},
    {&StatNumbers::after_ultiskill_normal_monster_damage_up_5sec,
     Occasion::AfterUltimate,
     {EBUFF_TYPE::NORMAL_TARGET_DAMAGE_UP, 212},
     5},
    {&StatNumbers::after_ultiskill_normal_monster_damage_up_7sec,
     Occasion::AfterUltimate,
     {EBUFF_TYPE::NORMAL_TARGET_DAMAGE_UP, 213},
     7},
    {&StatNumbers::after_ultiskill_normal_monster_damage_up_10sec,
     Occasion::AfterUltimate,
     {EBUFF_TYPE::NORMAL_TARGET_DAMAGE_UP, 214},
     10},
    {&StatNumbers::after_ultiskill_normal_monster_damage_up_12sec,
     Occasion::AfterUltimate,
     {EBUFF_TYPE::NORMAL_TARGET_DAMAGE_UP, 215},
     12},
};

bool ThreePercent(const UnitLogic& unit) { return unit.owner->GetRandom100() <= 2; }
// Any mix counts: one ultimate, two uses of the first skill and three of the second make 6.
std::uint32_t SkillUses(const UnitLogic& unit) {
  return unit.skills.ultimate.useCount + unit.skills.active[0].useCount + unit.skills.active[1].useCount;
}

bool Happens(Occasion when, const UnitLogic& unit, State left, State next) {
  switch (when) {
    case Occasion::AfterUltimate: return left == State::ULTIMATE_SKILL;
    case Occasion::Metamorphosis: return next == State::METAMORPHOSIS_SKILL;
    case Occasion::Attack3Percent: return next == State::NORMAL_ATTACK && ThreePercent(unit);
    case Occasion::EveryThirdSkill: return IsSkill(next) && SkillUses(unit) % 3 == 0;
    // Enter has already counted this attack, so the first one sees 1, and 0 doesn't pass as a
    // multiple of 3.
    case Occasion::EveryThirdAttack: return next == State::NORMAL_ATTACK && unit.skills.normalAttackUseCount % 3 == 0;
    case Occasion::EverySixthAttack: return next == State::NORMAL_ATTACK && unit.skills.normalAttackUseCount % 6 == 0;
  }
  return false;
}

void GiveBonuses(UnitLogic& unit, State left, State next) {
  auto& stat = unit.stat;
  // The shield takes the plain fraction, 0.05 for 50000, whereas the buffs below take percent.
  if (stat.rate_3_skill_shield_5_sec > 0 && IsSkill(next) && ThreePercent(unit))
    unit.effects.AddHpShield(Extension::PPMToFloat(stat.rate_3_skill_shield_5_sec), 5);
  for (auto& bonus : bonuses) {
    auto rate = stat.*bonus.rate;
    // The number is tested first, so a unit without the bonus draws no random number.
    if (rate <= 0 || !Happens(bonus.when, unit, left, next)) continue;
    float value = bonus.asItStands ? float(rate) : Extension::PPMToFloat(rate) * 100;
    unit.effects.TakeBuff(bonus.buff, value, bonus.seconds, &unit, State::TEMP1, EBUFF_CONDITION::NORMAL);
  }
  if (stat.after_skill_6_increase_weapon_skill > 0 && IsSkill(next) && SkillUses(unit) % 6 == 0)
    unit.owner->AddSP(ToInt32(double(stat.after_skill_6_increase_weapon_skill)));
}

}  // namespace

void UnitLogic::SetState(EUNIT_STATE next) {
  // Kept because Enter can change the state by a nested call; Leave and GiveBonuses need the one
  // from before.
  auto left = state;
  bool dead = left == State::DIE || left == State::DESTORY;
  if (dead && next != State::DESTORY) return;
  isHide = false;
  if (!dead) Enter(*this, next);
  // If the death graph ends within Enter, the nested call has already set DESTORY; going on would
  // put the unit back into DIE.
  if (state == State::DESTORY && next != State::DESTORY) return;  // its death was over at once
  Leave(*this, left);
  if (nodeGraph) nodeGraph->ChangeState(next);
  state = next;
  // Comes last, when uses are counted and the new state is set.
  GiveBonuses(*this, left, next);
}

void UnitLogic::SetChangeStateDirect(EUNIT_STATE next) {
  if ((state == EUNIT_STATE::DIE || state == EUNIT_STATE::DESTORY) && next != EUNIT_STATE::DESTORY) return;
  state = next;
  if (nodeGraph) nodeGraph->ChangeState(next);
}
void UnitLogic::RunOnce(const StateGraph& graph, EUNIT_STATE as) {
  auto copy = graph.Copy();
  copy->Init(*this, as);
  copy->ReStart();
}
bool UnitLogic::IsBasicSkillState() const { return IsSkill(state); }
// A state not listed counts as an attack, and so do DIE and ENTRY.
bool UnitLogic::IsAttackState() const {
  switch (state) {
    case State::IDLE: case State::MOVE_ENTRY: case State::MOVE: case State::RETURN_BACK: case State::WAIT: return false;
    default: return true;
  }
}

// The step ------------------------------------------------------------------------------------------

namespace {

void Animate(UnitLogic& unit, float delta) {
  float speed = unit.IsAttackState() ? unit.numbers.GetAtkSpeedPer() : 1;
  // DIE takes the attack speed as well: 0.6 is raised to 1 so that dying isn't slowed, while 1.5
  // stays.
  if (unit.state == State::DIE || unit.state == State::DESTORY) speed = std::max(1.f, speed);
  unit.looks.FrameMove(delta * speed);
}

// True when the step ends here.
bool Dies(UnitLogic& unit, float delta) {
  // DIE and DESTORY are asked before IsDie, which is true for them too and would start the death
  // again each step.
  if (unit.state == State::DIE) {
    if (Ref graph = unit.deathGraph) graph->FrameMove(delta);
    else unit.SetState(State::DESTORY);
  } else if (unit.state == State::DESTORY) {
    unit.node().SetActive(false);
    unit.owner->RemoveUnitObject(unit);
  } else if (unit.IsDie()) {
    // The state changes first, so the owner hears of a unit that is already dying. Removal follows
    // in a later step, once DESTORY is found above.
    unit.SetState(unit.deathGraph ? State::DIE : State::DESTORY);
    unit.owner->UnitDie(unit);
  } else {
    return false;
  }
  return true;
}

}  // namespace

// Animation comes before the death check, so a dying unit still moves its picture while effects,
// skills and movement stand still.
void UnitLogic::FrameMove(float delta, Vec2 moveDirection, bool leader) {
  if (!initial) return;
  aggro.DropGone();
  effects.listPassiveEffect.clear();
  Animate(*this, delta);
  place.prevMoveDirection = moveDirection;
  if (lifeTime != Unlimited) lifeTime -= delta;
  if (Dies(*this, delta)) return;

  interactions.RemoveDone();
  effects.FrameMove(delta);
  // Read before skills and movement run, so a fight that they start or end counts for patience
  // only from the next step.
  bool fights = owner->autoData.battle;
  skills.FrameMove(delta);
  place.FrameMove(delta);
  aggro.FrameMove(delta);
  skills.metamorphosisTime = std::max(skills.metamorphosisTime - delta, 0.f);
  if (state == State::IDLE && !skills.CheckUsingMetamorphosisSkill()) looks.SetSpecialSkin(false);
  movement->FrameMove(delta, moveDirection, leader);
  if (fights) aggro.LosePatience(delta);
}
// Neither lifetime, effects nor cooldowns advance here, and the animation runs at plain speed.
void UnitLogic::FrameMoveWait(float delta) {
  if (initial) looks.FrameMove(delta);
}
