#pragma once
// One fighter: a character, a monster, a boss or a decoy.
//
// Its side sets it up once (Init), starts it for each fight (Entry) and moves it once a step (FrameMove);
// its state graphs do the rest through the operations below. Each group of them has a source file of
// its own, named above it. Skills that come in numbers are counted from 0 here: activeSkill[0] is
// "active skill 1".
#include "battle/effects/crowd_control.hpp"
#include "battle/effects/timed.hpp"
#include "battle/scene.hpp"
#include "battle/unit/interactions.hpp"
#include "battle/unit/looks.hpp"
#include "battle/unit/movement.hpp"
#include "battle/unit/numbers.hpp"
#include "battle/unit/passive.hpp"
#include "core/custom_timer.hpp"
#include "engine/world/collider.hpp"
#include "engine/world/navigation.hpp"

struct UnitSkillInfo;                        // state/tables/indexes.hpp

struct BuffKey {
  EBUFF_TYPE type{};
  std::int32_t subKey = -1;                  // buffs of one type with different ones stand side by side
};

struct HitResult {
  float change = 0;                          // of the hit points; negative for damage
  bool isCritical = false, isAvoid = false;
};

class UnitLogic : public Component {
 public:
  static constexpr float baseOffset = 0.15f;
  static constexpr int ActiveSkills = 2, FriendshipSkills = 5;

  // From its template
  Setting<UnitStatSO> statSo{this, "statSo"};
  Setting<std::vector<Ref<StateGraph>>> entryState{this, "entryState"};  // run once, with no time, at every Entry
  Setting<bool> speedorigin{this, "speedorigin"};      // keeps its own speed while its side is slowed down
  Setting<bool> ignoreFlip{this, "ignoreFlip"};        // never turns
  Setting<std::string> InitialSkin{this, "InitialSkin", "weapon1"};

  // Who it is
  UnitPlayType unitPlayType{};
  std::int64_t uid = 0;                                // in this battle
  UnitBaseData unitBaseData;
  Ref<UnitInfoScript> unitInfoScript;
  Defines::ItemRarity itemRarity = Defines::ItemRarity::Normal;
  std::string bundlePath;
  std::int32_t formationPosition = 0;
  std::int32_t dropArea = -1;                          // of the spawn, in the modes that count them
  bool isEquipUniqueIgnitionWeapon = false, isUseableMetamorphosisSkill = false;
  bool initial = false;                                // set up: nothing moves it before
  bool isSummoned = false;                             // by another, whose catalogue row it has: no pool takes it

  // Where it belongs
  SideRef owner;
  Handle<DungeonBattleInfo> battleInfo;
  Face<IBlockData> blockData;
  Face<IGameRule> rule;

  // Life
  std::int64_t hp = 1;
  float lifeTime = Unlimited;
  float hpLoss = 0;                                    // lost minus gained
  std::int64_t defenseLog = 0, healLog = 0, damageLog = 0;  // losses are negative
  UnitRef lastAttacker;
  std::uint32_t damagedCount = 0;
  float attackLevel = 0, defLevel = 0;
  bool speedoriginImmortal = false;                    // can't fall below 1 hit point, nor be controlled
  Event<std::int64_t> OnDamageEvent;                   // every loss that its shield let through

  // What it does
  EUNIT_STATE state = EUNIT_STATE::ENTRY;
  Ref<StateManagerGraph> nodeGraph;
  Ref<StateGraph> deathGraph;
  std::unique_ptr<IUnitLogicMovement> movement;
  bool isHide = false;                                 // by a node, beside its buffs
  bool playEntryAnimation = false;
  bool forcedMove = false;                             // the mode moves it

  // Targets
  UnitRef aggroTarget;
  std::int32_t aggro = 0;
  float aggroAttackTimer = 0;                          // since it last hit somebody who is after it
  std::optional<CustomTimer> aggroTick, aiTick;        // bosses have none

  // Skills
  std::array<float, ActiveSkills> activeSkillCurrentCoolTime{1, 1};  // since each was last used
  std::array<bool, ActiveSkills> activeSkillTargetInRange{}, isAutoUseActiveSkill{true, true};
  std::array<std::uint32_t, ActiveSkills> activeSkillUseCount{};
  float ultimateSkillCurrentCoolTime = 1;
  bool ultimateSkillTargetInRange = false;
  // Carried into this battle.
  std::array<std::optional<FriendShipActiveSkillSO>, FriendshipSkills> friendShipActiveSkill;
  std::array<float, FriendshipSkills> friendShipActiveSkillCurrentCoolTime{};
  std::array<bool, FriendshipSkills> friendShipActiveTargetInRange{};
  std::array<std::int32_t, 2> friendshipPassiveId{-1, -1};
  std::array<Ref<StateGraph>, 2> friendshipPassiveNode;
  ESKILL_RESERVE_TYPE skillReserv{};                   // by the player; NORMAL_ATTACK: none
  std::uint32_t normalAttackUseCount = 0, specialNormalAttackUseCount = 0, ultimateSkillUseCount = 0,
                ancientSkillUseCount = 0;
  bool isUsingMetamorphosis = false;
  float metamorphosisTime = 0;  // left of its other form
  List<UnitSkillInfo> listSkillArgScript;
  List<Ref<SkillinfoScript>> listSkillList;
  std::vector<Ref<UnitPassiveLogic>> passiveList;

  // Numbers and effects
  UnitLogicStat stat;
  UnitLogicBuffStat buff;
  UnitNumbers numbers{stat, buff, statSo.value, speedorigin.value};  // what they come to now
  std::vector<Ref<BuffInfo>> listBuff;                 // all of them in the order in which they came
  std::vector<Ref<DeBuffInfo>> listDebuff;
  std::vector<EDEBUFF_TYPE> listIgnoreDebuff;
  std::vector<Ref<DotDamage>> listDot;
  std::vector<Ref<DotHeal>> listHeal;
  std::vector<std::pair<EPASSIVE_EFFECT, float>> listPassiveEffect;  // for one step
  Ref<CrowdControl> crowdControlInfo;
  Ref<ShieldInfo> elementalShield, hpShield, dotShield;
  UnitRef linker;                                      // shares its damage
  float linkRate = 0;

  // Place
  Handle<NavAgent> navMesh;
  Handle<Collider> sphere;                             // its body
  Vec3 targetPosition = Nowhere;                       // where it walks by itself
  NavPath path;
  Vec2 prevMoveDirection;
  Vec3 turnBackPosition;                               // kept by a graph

  Interactions interactions;

  UnitLooks looks{*this};

  Vec3 Position() const { return node().WorldPosition(); }
  float X() const { return Position().x; }
  Vec3 NoticePosition() const;                         // above its head

  // set_up.cpp ------------------------------------------------------------------------------------
  virtual void Init(const UnitBaseData& data, std::int32_t formationSlot, DungeonPlayerInfo& side,
                    UnitPlayType playType, std::int32_t lifeSeconds);
  void Entry(const std::vector<Ref<BuffInfo>>& listBattleBuff);  // starts it for a fight
  void Alive();                                        // with full hit points
  void UseStartUsableStat(EStatType type);

  int Team() const;
  bool CheckSameTeam(const UnitLogic& other) const;
  std::int32_t UnitID() const { return unitBaseData.unitID; }
  std::int32_t GetLevel() const { return unitBaseData.level; }
  std::int32_t SkillLevel() const { return unitBaseData.skillLevel; }
  std::int32_t Awaken() const { return unitBaseData.awake; }
  std::int32_t Overcome() const { return unitBaseData.overcome; }
  std::int32_t FriendShipStoryClear() const { return unitBaseData.friendshipStoryClear; }
  std::int32_t MonsterGrade() const { return unitInfoScript ? unitInfoScript->MonsterGrade : 0; }
  UnitRegionType GetUnitRegion() const;                // the catalogue's, else its own
  bool IsDie() const;                                  // without hit points or time, dying or gone
  bool IsHide() const { return isHide || buff.hide >= 1; }
  CcType CurrentCc() const;
  float GetHpRatio() const;
  float GetHpLossRatio(float last) const;
  float GetElementalShieldRatio() const;               // these three in whole per cent
  float GetDotShieldRatio() const;
  float GetHpShieldRatio() const;
  float GetSpRatio() const;
  bool CheckSpMax() const;
  float RemainActiveSkillCooltime(int skill) const;
  float RemainUltimateSkillCooltime() const;
  float RemainUltimateSkillCooltimeRate() const;       // the share that passed
  float RemainFriendshipActiveSkillCoolTime(int skill) const;
  bool IsLeft() const;
  float NavMeshOffset() const;
  bool IsStopAutoMove() const { return IsNowhere(targetPosition); }
  float GetMetamorphosisTime() const { return metamorphosisTime; }

  void SetFlip(bool isLeft);
  void SetFlip(float directionX);                      // 0 changes nothing
  void SetAnimation(const std::string& name, bool loop, float timeScale = 1, std::function<void()> onComplete = {});
  void TakeBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState,
                EBUFF_CONDITION condition);
  // Asks nobody.
  void SetDirectBuff(BuffKey key, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState,
                     EBUFF_CONDITION condition);
  void UsePassive(EPASSIVE_START_CONDITION action);
  void AddSp(int sp);
  void SetChangeStateDirect(EUNIT_STATE next);  // none of what SetState does beside; out of death only into DESTORY

  // damage.cpp ------------------------------------------------------------------------------------
  // Rates multiply the base value; of the two percentage kinds they are the share. A linked or
  // reflected hit doesn't link or reflect again.
  virtual HitResult TakeDamage(EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate,
                               int linkCount = 0, int reflectCount = 0);
  // `change` is the damage, positive.
  HitResult CalcDamage(EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate);
  double GetAttackLevelAdjust(const UnitLogic* attacker) const;
  double GetDefenseLevelAdjust(const UnitLogic* attacker) const;
  // The one place where hit points change; what counted.
  virtual std::int64_t AddHp(UnitLogic* effector, std::int64_t change);
  void SetHp(std::int64_t value) { hp = value; }
  void TakeDotDamage(UnitLogic* attacker, EDOT_DAMAGE_TYPE type, float damage);
  float Heal(UnitLogic* healer, std::int32_t amount);
  float Heal(UnitLogic* healer, HealEffectType type, float rate);
  float CalcHealEffectValue(HealEffectType type, const UnitLogic* healer, float rate, float add) const;
  float GetPassiveEffectValue(EPASSIVE_EFFECT effect) const;
  void RemovePassiveEffect(EPASSIVE_EFFECT effect);

  // moves.cpp -------------------------------------------------------------------------------------
  void AddUnitPosition(Vec3 offset);                   // along the ground, inside the scene's fence
  void AddUnitPosition(Vec2 offset) { AddUnitPosition(Vec3{offset.x, 0, offset.y}); }
  void SetUnitPosition(Vec3 position);
  // Beside the target, or to the place itself.
  void TeleportUnit(const UnitLogic* moveTarget, Vec3 offset, bool isLeft);
  bool MoveUnit(const UnitLogic* moveTarget);          // a step towards it
  bool MoveDistance(Vec2 offset);
  bool MoveDirection(Vec2 direction);
  void MoveUnitFear(const UnitLogic* from);            // these two heed no crowd control
  void MoveUnitConfusion(const UnitLogic* host);
  void SetFlipAttackTarget(const UnitLogic* lookTarget, bool reverse = false);

  // control.cpp -----------------------------------------------------------------------------------
  // Unless it resists.
  virtual void SetCcType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim);
  void SetDirectCCType(UnitLogic* caster, CcType type, float duration, const CrowdControlAim& aim);
  bool Resists(const UnitLogic* applier, std::int64_t resistance);  // by chance, and says so above its head

  // states.cpp ------------------------------------------------------------------------------------
  virtual void SetState(EUNIT_STATE next);
  virtual void FrameMove(float delta, Vec2 moveDirection, bool leader);
  void FrameMoveWait(float delta);                     // in reserve
  void CheckUnitDeathBuff();
  bool IsAttackState() const;                          // busy with anything but standing and walking

  // skills.cpp ------------------------------------------------------------------------------------
  std::int32_t GetSkillID(EUNIT_STATE skillState) const;  // 0: none
  struct SkillChoice { float range; ESKILL_RESERVE_TYPE skill; };
  SkillChoice GetUseAbleSkillType() const;             // what it would use now
  Errors SetReserveSkill(ESKILL_RESERVE_TYPE skill);
  void ChargeSkillCoolTime(ESKILL_RESERVE_TYPE skill);
  void ClearUseCount(EUNIT_STATE skillState);
  bool IsUseUltimateSkill() const;
  bool IsUseMetamorphosisSkill() const;
  bool IsUltimateSkillTargetInRange() const;
  bool IsChangeState(EUNIT_STATE next) const;
  bool CheckUsingMetamorphosisSkill() const { return metamorphosisTime > 0; }
  bool CheckAbleMetamorphosisSkill() const { return isUseableMetamorphosisSkill; }
  bool CheckEquipUniqueIgnitionWeapon() const { return isEquipUniqueIgnitionWeapon; }
  void UseMetamorphosis();
  void SetChangeWeaponSkin(float seconds);
  float GetNormalAttackRange() const;
  // A number of a skill at this unit's level; none when it has no such row yet.
  std::optional<std::int64_t> TryGetSkillArg(
      EUNIT_STATE skillState, std::int32_t skillID, std::int32_t effectArg, ESKILL_EFFECT_TYPE kind) const;
  bool CheckInRangeTarget(const SkillUse& use) const;
  void UseIgnitionWeaponStat();

  // aggro.cpp -------------------------------------------------------------------------------------
  void SetAggroTarget(UnitLogic* candidate);           // none clears it; a taunt has its own mind
  void SearchAggroTarget();
  void SetBroadcastMoveTarget(UnitLogic& target);      // only when it has none
  bool IsLeader() const;

  // life.cpp --------------------------------------------------------------------------------------
  virtual void Reset();
  void LevelUp(std::int32_t level);
  void SetLevelByContent(float attack, float defence);
  void SetUnitDataMonsterStat(const UnitBaseData& data);
  void SetData(const UnitBaseData& data) { unitBaseData = data; }
  void SetFormationPosition(std::int32_t slot) { formationPosition = slot; }
  void SetRegionType(UnitRegionType region) { unitBaseData.regionType = region; }
  void ClearLog();
  void DropEffects();  // ends all that works on it; the shield over its hit points stays
  // Its own copy, from the entry; what waits there never goes on.
  void RunOnce(const StateGraph& graph, EUNIT_STATE as);
  void UpdateNavPath();
  void SetTargetPosition(Vec3 position);
  void SetFollowLeader(bool on);
  bool CheckPlayEntryAnimation() const;

  // effects.cpp -----------------------------------------------------------------------------------
  void TakeBuff(EBUFF_TYPE type, float value, float duration, UnitLogic* giver, EUNIT_STATE giverState);
  // Unless it resists.
  void TakeDeBuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration, EUNIT_STATE applierState);
  void SetDirectDebuff(UnitLogic* applier, EDEBUFF_TYPE type, float value, float duration, EUNIT_STATE applierState);
  void AddDotDamage(UnitLogic* applier, EDOT_DAMAGE_TYPE type, float rate, float duration, float step);
  void AddDotHeal(UnitLogic* healer, HealEffectType type, float rate, float duration, float step);
  void AddElementalShield(std::int32_t amount, float reduceRate, float duration);
  void AddDotShield(float shareOfHp, float reduceRate, float duration);
  void AddHpShield(float shareOfHp, float seconds);
  void RemoveHpShield(float share);
  void ShieldDamage(UnitLogic& attacker, std::int64_t damage);  // to the elemental shield
  void RemoveBuff(int count);                          // so many limited ones, the oldest first
  void RemoveDeBuff(int count);
  void RemoveAllBuff(EBUFF_TYPE type);
  void SetLinker(UnitLogic* buffOwner, float rate);
  void AddBuffValue(EBUFF_TYPE type, float value, int times);
  void AddDebuffValue(EDEBUFF_TYPE type, float value, int times);
  void AddPassiveEffect(EPASSIVE_EFFECT effect, float value);

 protected:
  void Awake() override;  // life.cpp: its body and timers
};
