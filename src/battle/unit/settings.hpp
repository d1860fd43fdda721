#pragma once
// What a unit is made from: the record that spawns it, and the settings that its template brings.
#include "battle/graph/state_graph.hpp"
#include "engine/audio/clip.hpp"

struct UnitBaseData {
  std::int32_t unitID = 0, level = 0;
  std::int32_t skillLevel = 0;                 // a boss's; 0 for a player's units
  List<Ref<MonsterAccountStatScript>> monsterStat;
  std::int32_t awake = 0, revolution = 0, overcome = 0;
  // The uids of what it wears; 0 where a slot is empty.
  std::int64_t armor = 0, ignitionWeapon = 0, boots = 0, earring = 0, gloves = 0, helmet = 0, necklace = 0, ring = 0,
               weapon = 0;
  std::int32_t friendshipGrade = 0;
  std::int64_t friendshipPoint = 0;
  std::int32_t friendshipStoryClear = 0;
  UnitRegionType regionType{};                 // counts where the catalogue has none
  std::int64_t artifact = 0;

  UnitBaseData() = default;
  UnitBaseData(const UnitData& unit, std::int32_t level);
  UnitBaseData(const PartyUnitData& unit, std::int32_t level);
};

struct PlayerData {                            // one of a spawn list
  std::int32_t index = 0, unitID = 1;
  std::vector<std::int32_t> itemList;
  std::int32_t easyLevel = 1, skillLevel = 0, awaken = 0;
  template <class V> void Fields(V& v) {
    v("index", index);
    v("unitID", unitID);
    v("itemList", itemList);
    v("easyLevel", easyLevel);
    v("skillLevel", skillLevel);
    v("awaken", awaken);
  }
};

struct RandomAudioClipData {
  std::int32_t period = 1;                     // its weight
  Ref<AudioClip> clip;
  template <class V> void Fields(V& v) { v("period", period); v("clip", clip); }
};
// One of them by weight, drawn by the given side; none from an empty list, or when all weigh nothing.
Ref<AudioClip> PickClip(const std::vector<RandomAudioClipData>& clips, const DungeonPlayerInfo& side);

// When a skill finds somebody to use it on.
struct SkillUse {
  ESKILL_USE_CHECK useCheckType{};
  ESKILL_TARGET_TYPE useTarget{};
  std::int32_t targetValue = 0;
  float range = 1;
  template <class V>
  void Fields(V& v) {
    v("useCheckType", useCheckType);
    v("useTarget", useTarget);
    v("targetValue", targetValue);
    v("range", range);
  }
};
struct ActiveSkillSettings : SkillUse {
  std::int32_t priority = 1;
  std::int32_t addSp = 0;                      // what the side gains when it starts
  float coolTime = 0;
  template <class V>
  void Fields(V& v) {
    SkillUse::Fields(v);
    v("priority", priority);
    v("addSp", addSp);
    v("coolTime", coolTime);
  }
};
struct UltimateSkillSettings : SkillUse {
  std::int32_t priority = 1;
  std::int32_t gage = 15;                      // what it costs the side
  std::int32_t coolTime = 0;
  template <class V>
  void Fields(V& v) {
    SkillUse::Fields(v);
    v("priority", priority);
    v("gage", gage);
    v("coolTime", coolTime);
  }
};
struct FriendShipActiveSkillSO : SkillUse {
  std::int32_t id = 1;
  float cooltime = 0;
  Ref<StateGraph> graphNode;
  template <class V>
  void Fields(V& v) {
    SkillUse::Fields(v);
    v("id", id);
    v("cooltime", cooltime);
    v("graphNode", graphNode);
  }
};
struct FriendShipPassiveSkillSO {
  std::int32_t id = 1;
  Ref<StateGraph> graphNode;
  template <class V> void Fields(V& v) { v("id", id); v("graphNode", graphNode); }
};

struct UnitStatSO {
  float speed = 0;
  std::int32_t aggroRate = 1;
  float hpBarPosY = 1.5f;
  float explorationReleaseRange = 2;
  Ref<StateManagerGraph> stateManager;
  Ref<StateGraph> deathState;
  std::int32_t normalAttackPriority = 1;
  float normalAttackRange = 1, specialAttackRange = 1, passiveCoolTime = 1;
  std::array<ActiveSkillSettings, 2> activeSkill;       // active skill 1 and 2
  UltimateSkillSettings ultimateSkill;
  std::vector<FriendShipActiveSkillSO> listFriendshipSkill;
  std::vector<FriendShipPassiveSkillSO> listFriendshipPassiveSkill;
  float normalAttackSpeed = 1, activeSkill1Speed = 1, metamorphosisSkillSpeed = 1, activeSkill2Speed = 1,
        specialNormalAttackSpeed = 1;
  std::vector<RandomAudioClipData> damageSfx, bigDamageSfx;

  template <class V>
  void Fields(V& v) {
    v("speed", speed);
    v("aggroRate", aggroRate);
    v("hpBarPosY", hpBarPosY);
    v("explorationReleaseRange", explorationReleaseRange);
    v("stateManager", stateManager); v("deathState", deathState);
    v("normalAttackPriority", normalAttackPriority);
    v("normalAttackRange", normalAttackRange);
    v("specialAttackRange", specialAttackRange);
    v("passiveCoolTime", passiveCoolTime);
    v("activeSkill1", activeSkill[0]);
    v("activeSkill2", activeSkill[1]);
    v("ultimateSkill", ultimateSkill);
    v("listFriendshipSkill", listFriendshipSkill); v("listFriendshipPassiveSkill", listFriendshipPassiveSkill);
    v("normalAttackSpeed", normalAttackSpeed);
    v("activeSkill1Speed", activeSkill1Speed);
    v("metamorphosisSkillSpeed", metamorphosisSkillSpeed);
    v("activeSkill2Speed", activeSkill2Speed); v("specialNormalAttackSpeed", specialNormalAttackSpeed);
    v("damageSfx", damageSfx); v("bigDamageSfx", bigDamageSfx);
  }
};
