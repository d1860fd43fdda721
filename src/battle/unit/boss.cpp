/*
 * Runs a boss that can't be worn down: AddHp counts a hit and then refills the bar. FrameMove adds
 * up the time until it goes berserk and the cool times of the skills in skillPeriod,
 * GetUseableSkill reads these to offer a state, and SetState sets them back when that state is
 * entered. SetState does not call the base version; it lets Enter do what belongs to the new
 * state, then switches the graph and stores the state last.
 */
#include "battle/unit/boss.hpp"

#include "battle/side.hpp"
#include "state/bosses/boss_score.hpp"

using State = EUNIT_STATE;

void BossUnitLogic::Awake() {
  looks.DrawModel();
  auto& body = node().GetOrAdd<Collider>();
  body.SetCapsule(0.5f, 1, {0, 0.5f, -0.1f});
  body.body = true;
}

// It has graphs of its own, and the panel of the fight shows its hit points.
void BossUnitLogic::Init(const UnitBaseData& data, std::int32_t formationSlot, DungeonPlayerInfo& side,
                         UnitPlayType playType, std::int32_t lifeSeconds) {
  // Swapped before the base Init runs, so that whatever it reads from statSo is already the boss's
  // own.
  if (bossStateManager.value) statSo.value.stateManager = bossStateManager.value;
  UnitLogic::Init(data, formationSlot, side, playType, lifeSeconds);
}

void BossUnitLogic::Reset() {
  currentBerserkTime = 0;
  // Also undoes what ChangeCooldown set. Each skill then has to wait out its full cool time again.
  for (auto& skill : skillPeriod.value) skill.skillCoolAdd = skill.currentCoolTime = 0;
  phase = 0;
  UnitLogic::Reset();
}

// The step ------------------------------------------------------------------------------------------

void BossUnitLogic::FrameMove(float delta, Vec2 moveDirection, bool leader) {
  // Berserk speeds up everything, as the base gets the longer step too: at a rate of 1.5 a delta
  // of 0.02 becomes 0.03.
  float step = IsBerserk() ? berserkSpeedRate * delta : delta;
  UnitLogic::FrameMove(step, moveDirection, leader);
  // Held at the limit, which is enough for IsBerserk to stay true until Reset.
  currentBerserkTime = std::min<float>(berserkTime, currentBerserkTime + step);
  for (auto& skill : skillPeriod.value) skill.currentCoolTime += step;
}

void BossUnitLogic::SetState(EUNIT_STATE next) {
  auto left = state;
  bool dead = left == State::DIE || left == State::DESTORY;
  // Out of death only DESTORY is accepted, so a late order can't revive the boss.
  if (dead && next != State::DESTORY) return;
  isHide = false;
  if (!dead) Enter(next);
  // Enter can start the death graph, and that may call SetState with DESTORY from within. Without
  // this return the outer call would go on and write DIE over it.
  if (state == State::DESTORY && next != State::DESTORY) return;  // its death was over at once
  // The boss's own skills start to cool down when their state is entered, the regular ones below
  // when theirs is left.
  for (auto& skill : skillPeriod.value) if (skill.state == next) skill.currentCoolTime = 0;
  if (left == State::ACTIVE_SKILL) skills.active[0].currentCoolTime = 0;
  if (left == State::ACTIVE_SKILL2) skills.active[1].currentCoolTime = 0;
  if (left == State::ULTIMATE_SKILL) skills.ultimate.currentCoolTime = 0;
  // The state is stored after this call, so code that runs inside ChangeState still reads the old
  // one.
  if (nodeGraph) nodeGraph->ChangeState(next);
  state = next;
}

void BossUnitLogic::Enter(EUNIT_STATE next) {
  // Turns the boss to its target, then sets off the passives tied to the action. An auto skill
  // passes none and only turns.
  auto strike = [this](std::optional<EPASSIVE_START_CONDITION> action) {
    looks.SetFlipAttackTarget(aggro.target.get());
    if (action) skills.UsePassive(*action);
  };
  switch (next) {
    case State::ENTRY: playEntryAnimation = true; break;
    case State::NORMAL_ATTACK:
    case State::SPECIAL_NORMAL_ATTACK: strike(EPASSIVE_START_CONDITION::NORMAL_ATTACK); break;
    case State::AUTO_SKILL: strike({}); break;
    case State::ACTIVE_SKILL:
      owner->AddSP(statSo->activeSkill[0].addSp);
      strike(EPASSIVE_START_CONDITION::ACTIVE_SKILL1);
      break;
    case State::ACTIVE_SKILL2:
      owner->AddSP(statSo->activeSkill[1].addSp);
      strike(EPASSIVE_START_CONDITION::ACTIVE_SKILL2);
      break;
    case State::METAMORPHOSIS_SKILL: strike(EPASSIVE_START_CONDITION::METAMORPHOSIS_SKILL); break;
    case State::DIE:
      if (Ref graph = deathGraph) {
        graph->Init(*this, State::DIE);
        graph->ReStart();
      }
      break;
    default: break;
  }
}

// What hits it --------------------------------------------------------------------------------------

std::int64_t BossUnitLogic::AddHp(UnitLogic* effector, std::int64_t change) {
  // The caller gets the result of the real hit. The refill comes second and its own result is
  // dropped, so it never shows up in the count.
  auto counted = UnitLogic::AddHp(effector, change);
  UnitLogic::AddHp(this, numbers.GetFullHp());
  return counted;
}

// Its skills and phases -----------------------------------------------------------------------------

bool BossUnitLogic::IsSpecialAttack() const {
  // Relies on the five special attacks standing next to each other in the enum.
  return state >= State::BOSS_SPECIAL_ATTACK1 && state <= State::BOSS_SPECIAL_ATTACK5;
}

EUNIT_STATE BossUnitLogic::GetUseableSkill() const {
  auto ready = State::IDLE;                  // the last one that is
  // There is no early exit, so a later entry beats an earlier one and the order of skillPeriod is
  // the priority. IDLE means that nothing is ready.
  for (auto& skill : skillPeriod.value)
    if (skill.currentCoolTime >= skill.skillCoolTime + skill.skillCoolAdd && skill.period >= -1) ready = skill.state;
  return ready;
}
void BossUnitLogic::ChangeCooldown(EUNIT_STATE skillState, float time) {
  auto skill = std::ranges::find(skillPeriod.value, skillState, &SkillPeriodInfo::state);
  // Stores the difference, so that the sum tested in GetUseableSkill equals time: with a
  // skillCoolTime of 10 and a time of 6 the addition is -4.
  if (skill != skillPeriod->end()) skill->skillCoolAdd = time - skill->skillCoolTime;
}

void BossUnitLogic::SetLevelByPhase(std::int32_t ofPhase) {
  auto row = Tables().BossScorePhaseInfo.Find(&BossScorePhaseInfoScript::bossType, EnsureChosen<BossScoreFight>().boss,
                                              [=](auto& one) { return one.phase == ofPhase; });
  // A table value of 15000 gives 150, which is also the level when the table has no row for this
  // phase.
  attackLevel = row ? float(row->atkLevel) * 0.01f : 150;
  defLevel = row ? float(row->DefLevel) * 0.01f : 150;
}

std::optional<Vec3> BossUnitLogic::BonePosition(const std::string& name) const {
  // Finds the figure even when it is hidden. The name is looked up first, so Bone is only asked
  // for bones that exist.
  auto* figure = node().GetInChildren<Figure>(Hidden::Include);
  if (!figure || std::ranges::find(figure->Data().bones, name, &FigureBone::name) == figure->Data().bones.end())
    return {};
  return figure->Bone(name);
}

static const Registered<BossUnitLogic> registered("BossUnitLogic");
