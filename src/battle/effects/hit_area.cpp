/*
 * Turns the units inside a collider into the targets of a skill's hits. The collider's events keep
 * listTarget up to date; Init hands over the skill's data and has to come before FrameMove, which
 * waits out the delay, counts the time and builds a new Hit when a tick is due. Hit sorts
 * listTarget into enemies and allies, then deals damage, heals and applies utility in that order,
 * so the utility part can use the damage total of the same hit. When the time is up or the caster
 * is gone, the area has its owner remove it.
 */
#include "battle/effects/hit_area.hpp"

#include "battle/unit/operations.hpp"
#include "core/sound_manager.hpp"
#include "model/rules/stats.hpp"

using Kind = ESKILL_EFFECT_TYPE;
using namespace UnitLogicExtension;

static const Registered<ProjectileLogic> registered("ProjectileLogic");

// Lists a unit that enters whatever its team or state. Hit::LookInside decides later who counts,
// because a unit may die or hide while it stands inside.
void ProjectileLogic::Awake() {
  auto& collider = node().GetOrAdd<Collider>();
  collider.entered.Subscribe(this, [this](Collider& other) {
    if (auto* unit = other.node().Get<UnitLogic>()) listTarget.push_back(unit);
  });
  collider.left.Subscribe(this, [this](Collider& other) {
    auto place = std::ranges::find(listTarget, UnitRef(other.node().Get<UnitLogic>()));
    if (place != listTarget.end()) listTarget.erase(place);
  });
}

// Puts counters, lists and once-only flags back to their start, so an area initialised again
// strikes like a new one. Units that the collider reported before this call are dropped.
void ProjectileLogic::Init(UnitLogic& unit, std::int32_t skill, EUNIT_STATE state, float tickTime, float delay,
                           float activeTime, NodeRef<GetDamageInfoNode> damageInfo, NodeRef<GetHealInfoNode> healInfo,
                           NodeRef<GetUtilityInfoNode> utilityInfo) {
  parentUnit = &unit;
  owner = unit.owner;
  skillID = skill;
  unitState = state;
  tick = tickTime;
  delayTime = delay;
  duration = activeTime;
  damage = std::move(damageInfo);
  heal = std::move(healInfo);
  utility = std::move(utilityInfo);
  listTarget.clear();
  listEffectTarget.clear();
  currentTime = currentDelayTime = 0;
  cur = 0;
  isUseBuff = isUseDebuff = isUseCC = isUseEffect = isUseDot = false;
}

// One hit -------------------------------------------------------------------------------------------

namespace {

// Lives for one tick, on the stack of FrameMove, so it can hold plain references to the area and
// the caster. What must last from hit to hit, such as the once-only flags, is kept in the area.
class Hit {
 public:
  Hit(ProjectileLogic& area, UnitLogic& caster) : area_(area), caster_(caster) {}

  void Damage(const GetDamageInfoNode& info) {
    LookInside();
    auto& hurt = area_.listEffectTarget;
    hurt.clear();
    float amount = info.GetDamage() * (1 + DamageUp());
    total_ = TakeDamage(Targets(info.targetType), info.damageType, info.damageInfo, caster_,
                        Share(info.targetType, amount), &hurt);
    AddParticle(hurt, info.damageParticle.value);
    if (area_.utility) AddParticle(hurt, area_.utility->damageParticle.value);
    if (info.damageSound && Managers::Has<SoundManager>())
      Managers::Sound().Play(info.damageSound, Define::Sound::Effect);
    for (auto& unit : hurt)
      if (unit) unit->looks.Blood();
    if (info.cameraShakeTime > 0) caster_.looks.ShakeCamera(info.cameraShakeTime);
    if (info.shieldDamage > 0) ShieldDamage(hurt, caster_, info.shieldDamage);
  }
  void Heal(const GetHealInfoNode& info) {
    LookInside();
    AddHeal(allies_, &caster_, info.healType, info.GetHealValue());
    AddParticle(allies_, info.healParticle.value);
  }
  void Utility(const GetUtilityInfoNode& info) {
    LookInside();
    // The first wanted try sets the flag, even when the chance then fails or nobody stands inside,
    // so with isOnce a later hit doesn't try again. Without isOnce the flag blocks nothing.
    auto due = [&](bool wanted, bool& used) { return wanted && !(std::exchange(used, true) && info.isOnce); };
    if (due(info.isUseBuff, area_.isUseBuff)) Buffs(info);
    if (due(info.isUseDebuff, area_.isUseDebuff)) Debuffs(info);
    if (due(info.isUseCC, area_.isUseCC)) Control(info.ccType);
    if (due(info.isUseDot, area_.isUseDot)) Dot(info.dot);
    if (due(info.isUseUnitEffect, area_.isUseEffect))
      for (auto& effect : info.listUnitEffect) if (Chance(effect.ratio)) Affect(effect);
  }

 private:
  // Again for each part of the hit: the dead of one get nothing from the next.
  void LookInside() {
    enemies_.clear();
    allies_.clear();
    for (auto& unit : area_.listTarget) {
      if (!unit || unit->IsDie() || unit->unitPlayType != UnitPlayType::UNIT) continue;
      // Hiding keeps an enemy out of the hit, but a hidden ally still gets healing and buffs.
      if (unit->CheckSameTeam(caster_)) allies_.push_back(unit);
      else if (!unit->IsHide()) enemies_.push_back(unit);
    }
  }

  // Whom a hit hurts, and how much each takes ---------------------------------------------------------

  float DamageUp() const {
    auto& stat = caster_.stat;
    auto rate = [](auto... ppm) { return (Extension::PPMToFloat(ppm) + ...); };
    switch (area_.unitState) {
      // Negative rates can't weaken a normal attack, as the sum stops at 0; in the skill cases
      // below it may fall under 0 and cut the damage.
      case EUNIT_STATE::NORMAL_ATTACK: return std::max(0.f, rate(stat.normal_attack_damage_up));
      case EUNIT_STATE::ACTIVE_SKILL: return rate(stat.skillDamageUp, stat.skill_1_DamageUp);
      case EUNIT_STATE::ACTIVE_SKILL2: return rate(stat.skillDamageUp, stat.skill_2_DamageUp);
      case EUNIT_STATE::ULTIMATE_SKILL: return rate(stat.skillDamageUp, stat.ultimate_skill_DamageUp);
      case EUNIT_STATE::SPECIAL_NORMAL_ATTACK:
        return rate(stat.metamorphosisNormalAttackDamageUp, stat.special_normal_attack_DamageUp) +
               caster_.numbers.GetSpecialNormalAttackDamageUp();
      default: return 0;
    }
  }
  // AGGRO_1 takes the caster's current target, even when it stands outside the area. NEAREST_1
  // picks one of enemies_. Both give an empty list when there is nobody; other types, N_OF_1 among
  // them, hit all enemies.
  UnitList Targets(Define::ETARGET_TYPE type) const {
    auto only = [](UnitLogic* unit) { return unit ? UnitList{unit} : UnitList(); };
    if (type == Define::ETARGET_TYPE::AGGRO_1) return only(caster_.aggro.target.get());
    if (type == Define::ETARGET_TYPE::NEAREST_1)
      return only(CompareUnitPosition(caster_, enemies_, Define::TargetPositionState::NearObject));
    return enemies_;
  }
  // Under N_OF_1, 300 damage gives each of three enemies 100; the minimum of 1 avoids a division
  // by zero when nobody is inside.
  float Share(Define::ETARGET_TYPE type, float amount) const {
    return type == Define::ETARGET_TYPE::N_OF_1 ? amount / float(std::max<std::size_t>(1, enemies_.size())) : amount;
  }

  // What comes with it --------------------------------------------------------------------------------

  bool Chance(std::int64_t ratio) const { return caster_.owner->GetRandom100() <= ratio; }
  std::optional<std::int64_t> Arg(std::int32_t arg, Kind kind) const {
    return caster_.skills.TryGetSkillArg(area_.unitState, area_.skillID, arg, kind);
  }
  // A number of the skill, and what the caster's level adds to it; none when a part is missing.
  std::optional<std::int64_t> Value(std::int32_t arg, Kind kind, std::int32_t accountArg) const {
    auto value = Arg(arg, kind);
    if (!value || !accountArg) return value;
    auto rate = Arg(accountArg, Kind::ACCOUNT_RATE);
    if (!rate) return {};
    // With a value of 100, a rate that converts to 0.5 and level 10 this gives 0.5 * 10 + 100 =
    // 105.
    return ToInt64(Extension::PPMToFloat(*rate) * float(caster_.GetLevel()) + float(*value));
  }

  // The first that fails ends a list.
  void Buffs(const GetUtilityInfoNode& info) {
    for (auto& buff : info.listBuff) {
      if (!Chance(buff.ratio)) return;
      std::optional<std::int64_t> value = 1;
      if (ExtendedHelper::IsUseArg(buff.buffType)) value = Value(buff.buffArg, Kind::BUFF_FIXED, buff.accountArg);
      if (!value) return;
      TakeBuff(allies_, buff.buffType, float(*value), info.isUnlimitBuffTime ? Unlimited : info.buffTime, &caster_,
               area_.unitState);
    }
  }
  void Debuffs(const GetUtilityInfoNode& info) {
    for (auto& debuff : info.listDebuff) {
      if (!Chance(debuff.ratio)) return;
      auto value = Value(debuff.debuffArg, Kind::DEBUFF_FIXED, debuff.accountArg);
      if (!value) return;
      TakeDeBuff(enemies_, &caster_, debuff.debuffType, float(*value),
                 info.isUnlimitDebuffTime ? Unlimited : info.debuffTime, area_.unitState);
    }
  }
  void Control(const UtilityCrowdControl& info) {
    if (!Chance(info.ratio)) return;
    // The push follows the caster's facing: a movement of 3 becomes -3 when he looks left. With
    // BOTH the sign stays.
    bool mirrored = info.knockDirection != CC_KNOCKBACK_DIRECTION::BOTH && caster_.looks.IsLeft();
    AddCcObject(enemies_, &caster_, info.ccType, info.duration,
                {area_.node().WorldPosition(), mirrored ? -info.movement.x : info.movement.x, info.knockDirection});
  }
  void Dot(const UtilityDotDamage& info) {
    bool sure = std::ranges::any_of(caster_.effects.listBuff, [](auto& buff) {
      return buff->buffType == EBUFF_TYPE::FIX_DOT_DAMAGE_AND_DOT_DAMAGE_UP;
    });
    if (!sure && !Chance(caster_.numbers.GetDotDamageRateUp() + info.ratio)) return;
    if (auto percent = Arg(info.arg, Kind::FIXED))
      AddDotDamage(enemies_, &caster_, info.dotType, float(*percent) * 0.01f, info.duration, 1);
  }
  void Affect(const UtilityUnitEffect& effect) {
    // value1 has two meanings: some cases pass it on as it is, while those that call number() use
    // it as the index of a skill argument, where a missing argument counts as 0.
    int value = effect.value1;
    auto number = [&] { return float(Arg(value, Kind::FIXED).value_or(0)); };
    using enum EUNIT_EFFECT_TYPE;
    switch (effect.effectType) {
      case REMOVE_BUFF: return RemoveBuff(enemies_, value);
      case REMOVE_NEGETIVE_EFFECT: return RemoveDebuff(allies_, value);
      case INCREASE_SKILL_COOL_TIME: return AddSkillCoolTime(enemies_, -value);
      case DECREASE_SKILL_COOL_TIME: return AddSkillCoolTime(allies_, value);
      case HP_STEAL:
        // total_ is negative after damage, so the minus turns it into healing: 10 percent of -200
        // with a heal value of 1 gives 20. Without a damage node total_ is 0 and nothing is
        // stolen.
        caster_.Heal(&caster_, ToInt32(number() * total_ * -0.01f * caster_.numbers.GetHealValue()));
        return;
      case INCREASE_WEAPON_SKILL: return caster_.owner->AddSP(value);
      case DOT_HEAL: return caster_.effects.AddDotHeal(&caster_, HealEffectType::Fixing, number(), effect.value2, 1);
      case SHIELD: return caster_.effects.AddHpShield(number() * 0.01f, effect.value2);
      case SHIELD_REMOVE: return caster_.effects.RemoveHpShield(number() * 0.01f);
      case DECREASE_ULTIMATE_SKILL_COOL_TIME: return AddUltimateSkillCoolTime(allies_, value);
      case DECREASE_ACTIVE_SKILL_1_COOL_DOWN:
      case DECREASE_ACTIVE_SKILL_2_COOL_DOWN: return AddSkillCoolTime(allies_, value, effect.effectType);
    }
    throw std::out_of_range("effectType");
  }

  void AddParticle(const UnitList& targets, const NodeRef<GetParticleInfoNode>& info) {
    if (!info) return;
    auto look = LookOf(*info, caster_.looks.IsLeft());
    look.offset = {info->offset.x, info->offset.y, 0};  // a height; where an area lies flat, it is a depth
    for (auto& target : targets) {
      if (!target) continue;
      if (info->particleType == Define::EPARTICLE_TYPE::TARGET) AddParticleTarget(*target, look);
      if (info->particleType == Define::EPARTICLE_TYPE::OBJECT) AddParticleObject(*target, look);
    }
  }

  ProjectileLogic& area_;
  UnitLogic& caster_;
  UnitList enemies_, allies_;
  float total_ = 0;                          // change of hit points; negative for damage
};

}  // namespace

void ProjectileLogic::FrameMove(float delta) {
  // The step that completes the delay only adds its time; the first hit comes in the next one.
  if (currentDelayTime < delayTime) {
    currentDelayTime += delta;
    return;
  }
  if (duration <= currentTime || !parentUnit) {
    if (owner) owner->RemoveObject(*this);
    return;
  }
  currentTime += delta;
  // At most one hit a step. With tick 0.5, duration 1 and steps of 0.25, hits fall at 0.25, 0.5
  // and 1: the first because floor(0.25 / 0.5) = 0 is not below cur = 0, the last because the end
  // is checked before the clock moves on.
  if (ToInt32(std::floor(currentTime / tick)) < cur) return;
  ++cur;
  Hit hit(*this, *parentUnit);
  if (damage) hit.Damage(*damage);
  if (heal) hit.Heal(*heal);
  if (utility) hit.Utility(*utility);
}
