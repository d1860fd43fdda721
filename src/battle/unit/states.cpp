// The step of a unit, and what a change of its state brings with it.
#include "battle/rules.hpp"

namespace {

using State = EUNIT_STATE;

bool IsSkill(State state) {
  return state == State::ACTIVE_SKILL || state == State::ACTIVE_SKILL2 || state == State::ULTIMATE_SKILL;
}
bool IsFriendshipSkill(State state) { return state >= State::FRIENDSHIP_ACTIVE1 && state <= State::FRIENDSHIP_ACTIVE5; }

void LayerUp(UnitLogic& unit, State state, bool always) {
  if (always || unit.MonsterGrade() == 4) unit.looks.SkillLayerUp(state);
}

void UseActiveSkill(UnitLogic& unit, State state, std::size_t skill, EPASSIVE_START_CONDITION action) {
  ++unit.activeSkillUseCount[skill];
  unit.SetFlipAttackTarget(unit.aggroTarget.get());
  unit.AddSp(unit.statSo->activeSkill[skill].addSp);
  unit.skillReserv = ESKILL_RESERVE_TYPE::NORMAL_ATTACK;
  unit.UsePassive(action);
  LayerUp(unit, state, false);
}
void UseNormalAttack(UnitLogic& unit, State state, std::uint32_t& count) {
  ++count;
  unit.SetFlipAttackTarget(unit.aggroTarget.get());
  unit.UsePassive(EPASSIVE_START_CONDITION::NORMAL_ATTACK);
  LayerUp(unit, state, false);
}

void Enter(UnitLogic& unit, State next) {
  switch (next) {
    case State::IDLE:
      if (unit.sphere) unit.sphere->SetEnabled(true);
      unit.isUsingMetamorphosis = false;
      break;
    case State::ENTRY: unit.playEntryAnimation = true; break;
    case State::NORMAL_ATTACK: UseNormalAttack(unit, next, unit.normalAttackUseCount); break;
    case State::SPECIAL_NORMAL_ATTACK: UseNormalAttack(unit, next, unit.specialNormalAttackUseCount); break;
    case State::AUTO_SKILL: unit.SetFlipAttackTarget(unit.aggroTarget.get()); break;
    case State::ACTIVE_SKILL: UseActiveSkill(unit, next, 0, EPASSIVE_START_CONDITION::ACTIVE_SKILL1); break;
    case State::ACTIVE_SKILL2: UseActiveSkill(unit, next, 1, EPASSIVE_START_CONDITION::ACTIVE_SKILL2); break;
    case State::METAMORPHOSIS_SKILL:
      unit.isUsingMetamorphosis = false;
      unit.SetFlipAttackTarget(unit.aggroTarget.get());
      unit.UsePassive(EPASSIVE_START_CONDITION::METAMORPHOSIS_SKILL);
      LayerUp(unit, next, true);
      break;
    case State::ULTIMATE_SKILL:
      ++unit.ultimateSkillUseCount;
      unit.SetFlipAttackTarget(unit.aggroTarget.get());
      unit.skillReserv = ESKILL_RESERVE_TYPE::NORMAL_ATTACK;
      LayerUp(unit, next, true);
      break;
    case State::DIE:
      unit.UsePassive(EPASSIVE_START_CONDITION::DEAD);
      unit.CheckUnitDeathBuff();
      if (Ref graph = unit.deathGraph) {
        graph->Init(unit, State::DIE);
        graph->ReStart();
      }
      break;
    default:
      if (!IsFriendshipSkill(next)) break;
      unit.SetFlipAttackTarget(unit.aggroTarget.get());
      unit.skillReserv = ESKILL_RESERVE_TYPE::NORMAL_ATTACK;
  }
}

// A skill cools down from its end on.
void Leave(UnitLogic& unit, State left) {
  switch (left) {
    case State::RETURN_BACK: unit.SetFlipAttackTarget(unit.aggroTarget.get()); break;
    case State::ACTIVE_SKILL: unit.activeSkillCurrentCoolTime[0] = 0; break;
    case State::ACTIVE_SKILL2: unit.activeSkillCurrentCoolTime[1] = 0; break;
    case State::ULTIMATE_SKILL:
      unit.ultimateSkillCurrentCoolTime = 0;
      unit.UseIgnitionWeaponStat();
      break;
    default:
      if (IsFriendshipSkill(left))
        unit.friendShipActiveSkillCurrentCoolTime[std::size_t(left) - std::size_t(State::FRIENDSHIP_ACTIVE1)] = 0;
  }
}

// Buffs that a unit's numbers promise for what it does -----------------------------------------------

enum class Occasion {
  AfterUltimate,
  Metamorphosis,
  Attack3Percent,
  EveryThirdSkill,
  EveryThirdAttack,
  EverySixthAttack
};
struct Bonus {
  std::int64_t StatNumbers::*rate;          // parts per million
  Occasion when;
  BuffKey buff;
  float seconds;
  bool asItStands = false;                  // the number is no rate
};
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
std::uint32_t SkillUses(const UnitLogic& unit) {
  return unit.ultimateSkillUseCount + unit.activeSkillUseCount[0] + unit.activeSkillUseCount[1];
}

bool Happens(Occasion when, const UnitLogic& unit, State left, State next) {
  switch (when) {
    case Occasion::AfterUltimate: return left == State::ULTIMATE_SKILL;
    case Occasion::Metamorphosis: return next == State::METAMORPHOSIS_SKILL;
    case Occasion::Attack3Percent: return next == State::NORMAL_ATTACK && ThreePercent(unit);
    case Occasion::EveryThirdSkill: return IsSkill(next) && SkillUses(unit) % 3 == 0;
    case Occasion::EveryThirdAttack: return next == State::NORMAL_ATTACK && unit.normalAttackUseCount % 3 == 0;
    case Occasion::EverySixthAttack: return next == State::NORMAL_ATTACK && unit.normalAttackUseCount % 6 == 0;
  }
  return false;
}

void GiveBonuses(UnitLogic& unit, State left, State next) {
  auto& stat = unit.stat;
  if (stat.rate_3_skill_shield_5_sec > 0 && IsSkill(next) && ThreePercent(unit))
    unit.AddHpShield(Extension::PPMToFloat(stat.rate_3_skill_shield_5_sec), 5);
  for (auto& bonus : bonuses) {
    auto rate = stat.*bonus.rate;
    if (rate <= 0 || !Happens(bonus.when, unit, left, next)) continue;
    float value = bonus.asItStands ? float(rate) : Extension::PPMToFloat(rate) * 100;
    unit.TakeBuff(bonus.buff, value, bonus.seconds, &unit, State::TEMP1, EBUFF_CONDITION::NORMAL);
  }
  if (stat.after_skill_6_increase_weapon_skill > 0 && IsSkill(next) && SkillUses(unit) % 6 == 0)
    unit.AddSp(ToInt32(double(stat.after_skill_6_increase_weapon_skill)));
}

}  // namespace

void UnitLogic::SetState(EUNIT_STATE next) {
  auto left = state;
  bool dead = left == State::DIE || left == State::DESTORY;
  if (dead && next != State::DESTORY) return;
  isHide = false;
  if (!dead) Enter(*this, next);
  if (state == State::DESTORY && next != State::DESTORY) return;  // its death was over at once
  Leave(*this, left);
  if (nodeGraph) nodeGraph->ChangeState(next);
  state = next;
  GiveBonuses(*this, left, next);
}

// Some grow stronger with every death on the field.
void UnitLogic::CheckUnitDeathBuff() {
  if (!owner->GameData || !owner->GameData->BattleInfo) return;
  for (auto& side : battleInfo->listPlayer)
    if (side)
      for (auto& unit : side->listUnit)
        if (unit)
          for (auto& held : std::vector(unit->listBuff))
            if (held->buffType == EBUFF_TYPE::Death_Conditon_ATK_UP)
              unit->TakeBuff(EBUFF_TYPE::STACK_PHYSICAL_DAMAGE_UP, held->buffValue, held->buffTime,
                             held->buffOwner.get(), held->buffState);
}

bool UnitLogic::IsAttackState() const {
  switch (state) {
    case State::IDLE: case State::MOVE_ENTRY: case State::MOVE: case State::RETURN_BACK: case State::WAIT: return false;
    default: return true;
  }
}

// The step ------------------------------------------------------------------------------------------

namespace {

constexpr float TargetPatience = 20;  // seconds without hitting anyone who is after it

// What ends stays in its list until all have moved.
template <class Effect>
void Tick(std::vector<Ref<Effect>>& effects, UnitLogic& unit, float delta) {
  std::vector<Ref<Effect>> ended;
  for (std::size_t i = 0; i < effects.size(); ++i) {
    auto effect = effects[i];
    effect->FrameMove(delta);
    if (!effect->IsEnd()) continue;
    effect->Remove(unit);
    ended.push_back(effect);
  }
  for (auto& gone : ended) std::erase(effects, gone);
}

void LookForTargets(UnitLogic& unit) {
  bool fights = unit.owner->autoData.battle;
  const UnitStatSO& so = unit.statSo;
  for (std::size_t i = 0; i < UnitLogic::ActiveSkills; ++i)
    unit.activeSkillTargetInRange[i] =
        fights && unit.RemainActiveSkillCooltime(int(i)) <= 0 && unit.CheckInRangeTarget(so.activeSkill[i]);
  unit.ultimateSkillTargetInRange =
      fights && unit.RemainUltimateSkillCooltime() <= 0 && unit.CheckInRangeTarget(so.ultimateSkill);
  for (std::size_t i = 0; i < UnitLogic::FriendshipSkills; ++i) {
    auto& skill = unit.friendShipActiveSkill[i];
    unit.friendShipActiveTargetInRange[i] =
        fights && skill && unit.RemainFriendshipActiveSkillCoolTime(int(i)) <= 0 && unit.CheckInRangeTarget(*skill);
  }
}

void Animate(UnitLogic& unit, float delta) {
  float speed = unit.IsAttackState() ? unit.numbers.GetAtkSpeedPer() : 1;
  if (unit.state == State::DIE || unit.state == State::DESTORY) speed = std::max(1.f, speed);
  unit.looks.FrameMove(delta * speed);
}

// True when the step ends here.
bool Dies(UnitLogic& unit, float delta) {
  if (unit.state == State::DIE) {
    if (Ref graph = unit.deathGraph) graph->FrameMove(delta);
    else unit.SetState(State::DESTORY);
  } else if (unit.state == State::DESTORY) {
    unit.node().SetActive(false);
    unit.owner->RemoveUnitObject(unit);
  } else if (unit.IsDie()) {
    unit.SetState(unit.deathGraph ? State::DIE : State::DESTORY);
    unit.owner->UnitDie(unit);
  } else {
    return false;
  }
  return true;
}

}  // namespace

void UnitLogic::FrameMove(float delta, Vec2 moveDirection, bool leader) {
  if (!initial) return;
  if (aggroTarget && (aggroTarget->IsDie() || aggroTarget->IsHide())) aggroTarget = {};
  listPassiveEffect.clear();
  Animate(*this, delta);
  prevMoveDirection = moveDirection;
  if (lifeTime != Unlimited) lifeTime -= delta;
  if (Dies(*this, delta)) return;

  interactions.RemoveDone();
  Tick(listBuff, *this, delta);
  Tick(listDebuff, *this, delta);
  Tick(listDot, *this, delta);
  Tick(listHeal, *this, delta);
  bool fights = owner->autoData.battle;
  if (fights) for (std::size_t i = 0; i < passiveList.size(); ++i) Ref(passiveList[i])->FrameMove(delta);
  LookForTargets(*this);
  if (aiTick) aiTick->Update(delta);
  if (aggroTick) aggroTick->Update(delta);
  metamorphosisTime = std::max(metamorphosisTime - delta, 0.f);
  if (state == State::IDLE && metamorphosisTime <= 0) looks.SetSpecialSkin(false);
  movement->FrameMove(delta, moveDirection, leader);
  if (fights && (aggroAttackTimer += delta) >= TargetPatience) {
    SetAggroTarget(nullptr);
    aggroAttackTimer = 0;
  }
}
void UnitLogic::FrameMoveWait(float delta) {
  if (initial) looks.FrameMove(delta);
}
