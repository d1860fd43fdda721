#pragma once
// One fighter: a character, a monster, a boss or a decoy.
//
// Its side sets it up once (Init), starts it for each fight (Entry) and moves it once a step (FrameMove). What it does
// then is up to its state graphs, which work through the operations of its parts.
#include "battle/scene.hpp"
#include "battle/unit/aggro.hpp"
#include "battle/unit/effects.hpp"
#include "battle/unit/interactions.hpp"
#include "battle/unit/looks.hpp"
#include "battle/unit/movement.hpp"
#include "battle/unit/numbers.hpp"
#include "battle/unit/place.hpp"
#include "battle/unit/skills.hpp"

struct HitResult {
  float change = 0;  // of the hit points; negative for damage
  bool isCritical = false, isAvoid = false;
};

class UnitLogic : public Component {
 public:
  // From its template
  Setting<UnitStatSO> statSo{this, "statSo"};
  Setting<std::vector<Ref<StateGraph>>> entryState{this, "entryState"};  // run once, with no time, at every Entry
  Setting<bool> speedorigin{this, "speedorigin"};  // keeps its own speed while its side is slowed down
  Setting<bool> ignoreFlip{this, "ignoreFlip"};    // never turns
  Setting<Vec3> textPosition{this, "textPosition"};  // of its numbers and notices, from above its head
  Setting<std::string> InitialSkin{this, "InitialSkin", "weapon1"};

  // Its parts, each with a page of its own
  UnitLogicStat stat;                                                // what it brings into the fight,
  UnitLogicBuffStat buff;                                            // what its effects add to that for the moment,
  UnitNumbers numbers{stat, buff, statSo.value, speedorigin.value};  // and what both come to
  UnitSkills skills{*this};                                          // what it can do
  UnitEffects effects{*this};                                        // what works on it
  UnitAggro aggro{*this};                                            // whom it fights
  UnitPlace place{*this};                                            // where it stands and goes
  Interactions interactions;                                         // whom it can turn to
  UnitLooks looks{*this};                                            // what is seen of it

  // Who it is
  std::int64_t uid = 0;  // in this battle
  UnitPlayType unitPlayType{};
  UnitBaseData unitBaseData;
  Ref<UnitInfoScript> unitInfoScript;
  std::string bundlePath;
  std::int32_t formationPosition = 0;
  std::int32_t dropArea = -1;  // of the spawn, in the modes that count them
  bool isSummoned = false;     // by another, whose catalogue row it has: no pool takes it
  std::int32_t UnitID() const { return unitBaseData.unitID; }
  std::int32_t GetLevel() const { return unitBaseData.level; }
  std::int32_t MonsterGrade() const { return unitInfoScript ? unitInfoScript->MonsterGrade : 0; }
  UnitRegionType GetUnitRegion() const;  // the catalogue's, else its own
  Vec3 Position() const { return node().WorldPosition(); }
  float X() const { return Position().x; }
  Vec3 NoticePosition() const;  // where its numbers appear

  // Where it belongs
  SideRef owner;
  Handle<DungeonBattleInfo> battleInfo;
  Face<IGameRule> rule;
  int Team() const;
  bool CheckSameTeam(const UnitLogic& other) const;
  bool IsLeader() const;

  // A fight: set_up.cpp
  virtual void Init(const UnitBaseData& data, std::int32_t formationSlot, DungeonPlayerInfo& side,
                    UnitPlayType playType, std::int32_t lifeSeconds);
  bool initial = false;                                          // set up: nothing moves it before
  void Entry(const std::vector<Ref<BuffInfo>>& listBattleBuff);  // starts it for a fight
  virtual void Reset();
  void Alive();  // with full hit points

  // Its levels, against which those of others count: levels.cpp
  float attackLevel = 0, defLevel = 0;
  void LevelUp(std::int32_t level);
  void SetLevelByContent(float attack, float defence);
  void SetUnitDataMonsterStat(const UnitBaseData& data);

  // What it does: states.cpp
  EUNIT_STATE state = EUNIT_STATE::ENTRY;
  Ref<StateManagerGraph> nodeGraph;
  Ref<StateGraph> deathGraph;
  std::unique_ptr<IUnitLogicMovement> movement;  // the last part of its step
  bool playEntryAnimation = false;
  virtual void FrameMove(float delta, Vec2 moveDirection, bool leader);
  void FrameMoveWait(float delta);  // in reserve
  virtual void SetState(EUNIT_STATE next);
  void SetChangeStateDirect(EUNIT_STATE next);  // none of what SetState does beside; out of death only into DESTORY
  bool IsAttackState() const;                   // busy with anything but standing and walking
  bool IsBasicSkillState() const;               // with one of the skills of its own
  // Runs a copy of the graph from its entry on. What waits in it never goes on.
  void RunOnce(const StateGraph& graph, EUNIT_STATE as);

  // Its life: damage.cpp
  std::int64_t hp = 1;
  float lifeTime = Unlimited;
  float hpLoss = 0;                                         // lost minus gained
  std::int64_t defenseLog = 0, healLog = 0, damageLog = 0;  // losses are negative
  std::uint32_t damagedCount = 0;
  UnitRef lastAttacker;
  bool speedoriginImmortal = false;   // can't fall below 1 hit point, nor be controlled
  bool isHide = false;                // by a node, beside its buffs
  Event<std::int64_t> OnDamageEvent;  // every loss that its shield let through
  void ClearLog() { defenseLog = healLog = damageLog = 0; }
  bool IsDie() const;  // without hit points or time, dying or gone
  bool IsHide() const { return isHide || buff.hide >= 1; }
  float GetHpRatio() const;
  float GetHpLossRatio(float last) const;
  // Every loss and gain in a fight goes through here. Gives what of it counted.
  virtual std::int64_t AddHp(UnitLogic* effector, std::int64_t change);
  // Rates multiply the base value; of the two percentage kinds they are the share. A linked or
  // reflected hit doesn't link or reflect again.
  virtual HitResult TakeDamage(EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate,
                               int linkCount = 0, int reflectCount = 0);
  // What such a hit would do; `change` is the damage, positive.
  HitResult CalcDamage(EDAMAGE_TYPE type, EDAMAGE_BASE_TYPE base, UnitLogic& attacker, float rate);
  void TakeDotDamage(UnitLogic* attacker, EDOT_DAMAGE_TYPE type, float damage);
  float Heal(UnitLogic* healer, std::int32_t amount);
  float Heal(UnitLogic* healer, HealEffectType type, float rate);

 protected:
  void Awake() override;
  void OnDisable() override { interactions.Clear(); }  // whoever is still near is noticed anew
};
