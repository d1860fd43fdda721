// The numbers of a unit: what each stat, buff and debuff adds to.
#include "battle/unit/stat_sheet.hpp"

#include "battle/graph/passive_registry.hpp"
#include "battle/mode.hpp"
#include "battle/side.hpp"
#include "model/lists.hpp"
#include "model/rules/stats.hpp"
#include "state/clock.hpp"
#include "state/units/unit_power.hpp"

// The sheet -----------------------------------------------------------------------------------------

namespace {

using S = StatNumbers;
using enum EStatType;

// In which battles a stat counts. Add compares this with the mode's duel flag.
enum class Where : std::uint8_t { Everywhere, NotInDuels, InDuels };
// Where one stat goes: the field it adds to, and the battles it counts in. A null field marks a
// stat that no row names.
struct Source {
  std::int64_t S::*field = nullptr;
  Where where = Where::Everywhere;
};

// One field of the sheet with all the stats that add to it. Written by field because many stats
// share one; Sources turns it round for lookup by stat.
struct Row {
  std::int64_t S::*field;
  std::vector<EStatType> stats;
  // Stats that count only outside duels, and only in them. Either may be left out of a row.
  std::vector<EStatType> notInDuels = {}, inDuels = {};
};
// To add a stat, put it in the row of its field; Add needs no change. PVE_ATK stands in the second
// list of atk, so with ATK 100 and PVE_ATK 50 the sheet gets 150 outside a duel and 100 in one. A
// stat that is in no row is ignored without an error, apart from the skill levels, which Add
// handles itself.
const Row rows[] = {
    {&S::atk,
     {ATK, REVAVOVEZ_ATK, SPEAR_BEARER_ATK, LIGHT_BEARER_ATK, SCOUT_ATK, WAVE_CONTROLLER_ATK, REGION_REGULAR_ATK,
      REGION_FAMILY_ATK, REGION_VORN_ATK, REGION_FREEDOM_ATK},
     {PVE_ATK}},
    {&S::penetration,
     {PENETRATION, REGION_REGULAR_PENETRATION, REGION_FAMILY_PENETRATION, REGION_VORN_PENETRATION,
      REGION_FREEDUM_PENETRATION}},
    {&S::hit_rate,
     {HIT_RATE, REVAVOVEZ_HIT_RATE, SPEAR_BEARER_HIT_RATE, LIGHT_BEARER_HIT_RATE, SCOUT_HIT_RATE,
      WAVE_CONTROLLER_HIT_RATE, REGION_REGULAR_HIT_RATE, REGION_FAMILY_HIT_RATE, REGION_VORN_HIT_RATE,
      REGION_FREEDOM_HIT_RATE}},
    {&S::life,
     {LIFE, REVAVOVEZ_LIFE, SPEAR_BEARER_LIFE, LIGHT_BEARER_LIFE, SCOUT_LIFE, WAVE_CONTROLLER_LIFE, REGION_REGULAR_LIFE,
      REGION_FAMILY_LIFE, REGION_VORN_LIFE, REGION_FREEDOM_LIFE}},
    {&S::def,
     {DEF, REVAVOVEZ_DEF, SPEAR_BEARER_DEF, LIGHT_BEARER_DEF, SCOUT_DEF, WAVE_CONTROLLER_DEF, REGION_REGULAR_DEF,
      REGION_FAMILY_DEF, REGION_VORN_DEF, REGION_FREEDOM_DEF},
     {PVE_DEF}},
    {&S::avoid,
     {AVOID, REVAVOVEZ_AVOID, SPEAR_BEARER_AVOID, LIGHT_BEARER_AVOID, SCOUT_AVOID, WAVE_CONTROLLER_AVOID,
      REGION_REGULAR_AVOID, REGION_FAMILY_AVOID, REGION_VORN_AVOID, REGION_FREEDOM_AVOID}},
    {&S::critical,
     {CRITICAL, REVAVOVEZ_CRITICAL, SPEAR_BEARER_CRITICAL, LIGHT_BEARER_CRITICAL, SCOUT_CRITICAL,
      WAVE_CONTROLLER_CRITICAL, REGION_REGULAR_CRITICAL, REGION_FAMILY_CRITICAL, REGION_VORN_CRITICAL,
      REGION_FREEDOM_CRITICAL},
     {PVE_CRITICAL}},
    {&S::critical_regist,
     {CRITICAL_REGIST, REVAVOVEZ_CRITICAL_REGIST, SPEAR_BEARER_CRITICAL_REGIST, LIGHT_BEARER_CRITICAL_REGIST,
      SCOUT_CRITICAL_REGIST, WAVE_CONTROLLER_CRITICAL_REGIST, REGION_REGULAR_CRITICAL_REGIST,
      REGION_FAMILY_CRITICAL_REGIST, REGION_VORN_CRITICAL_REGIST, REGION_FREEDOM_CRITICAL_REGIST},
     {PVE_CRITICAL_REGIST}},
    {&S::atk_enhance, {ATK_ENHANCE}},
    {&S::penetration_enhance, {PENETRATION_ENHANCE}},
    {&S::hit_rate_enhance, {HIT_RATE_ENHANCE}},
    {&S::life_enhance, {LIFE_ENHANCE}},
    {&S::def_enhance, {DEF_ENHANCE}},
    {&S::avoid_enhance, {AVOID_ENHANCE}},
    {&S::critical_enhance, {CRITICAL_ENHANCE}},
    {&S::critical_regist_enhance, {CRITICAL_REGIST_ENHANCE}},
    {&S::damage_up,
     {DAMAGE_UP, REVAVOVEZ_DAMAGE_UP, SPEAR_DAMAGE_UP, LIGHT_DAMAGE_UP, SCOUT_DAMAGE_UP, WAVE_DAMAGE_UP,
      REGION_REGULAR_DAMAGE_UP, REGION_FAMILY_DAMAGE_UP, REGION_VORN_DAMAGE_UP, REGION_FREEDOM_DAMAGE_UP}},
    {&S::reduce_damage,
     {REDUCE_DAMAGE, REVAVOVEZ_REDUCE_DAMAGE, SPEAR_REDUCE_DAMAGE, LIGHT_REDUCE_DAMAGE, SCOUT_REDUCE_DAMAGE,
      WAVE_REDUCE_DAMAGE, REGION_REGULAR_DAMAGE_DOWN, REGION_FAMILY_DAMAGE_DOWN, REGION_VORN_DAMAGE_DOWN,
      REGION_FREEDOM_DAMAGE_DOWN}},
    {&S::take_reduce_damage, {TAKE_REDUCE_DAMAGE}},
    {&S::critical_damage_up,
     {CIRITICAL_DAMAGE_UP, REVAVOVEZ_CIRITICAL_DAMAGE, SPEAR_BEARER_CIRITICAL_DAMAGE, LIGHT_BEARER_CIRITICAL_DAMAGE,
      SCOUT_CIRITICAL_DAMAGE, WAVE_CONTROLLER_CIRITICAL_DAMAGE}},
    {&S::redeuce_critical_damage, {REDEUCE_CRITICAL_DAMAGE}},
    {&S::atk_speed,
     {REVAVOVEZ_ATK_SPEED, SPEAR_BEARER_ATK_SPEED, LIGHT_BEARER_ATK_SPEED, SCOUT_ATK_SPEED, WAVE_CONTROLLER_ATK_SPEED,
      ATK_SPEED}},
    {&S::move_speed, {MOVE_SPEED}},
    {&S::status_effect_hit,
     {STATUS_EFFECT_HIT, REGION_REGULAR_STATUS_EFFECT_HIT, REGION_FAMILY_STATUS_EFFECT_HIT,
      REGION_VORN_STATUS_EFFECT_HIT, REGION_FREEDOM_STATUS_EFFECT_HIT, REVAVOVEZ_STATUS_EFFECT_HIT,
      SPEAR_BEARER_STATUS_EFFECT_HIT, LIGHT_BEARER_STATUS_EFFECT_HIT, SCOUT_STATUS_EFFECT_HIT,
      WAVE_CONTROLLER_STATUS_EFFECT_HIT}},
    {&S::status_effect_resist,
     {STATUS_EFFECT_RESIST, REGION_REGULAR_STATUS_EFFECT_RESIST, REGION_FAMILY_STATUS_EFFECT_RESIST,
      REGION_VORN_STATUS_EFFECT_RESIST, REGION_FREEDOM_STATUS_EFFECT_RESIST, REVAVOVEZ_STATUS_EFFECT_RESIST,
      SPEAR_BEARER_STATUS_EFFECT_RESIST, LIGHT_BEARER_STATUS_EFFECT_RESIST, SCOUT_STATUS_EFFECT_RESIST,
      WAVE_CONTROLLER_STATUS_EFFECT_RESIST}},
    {&S::physical_damage_up, {PHYSICAL_DAMAGE_UP}},
    {&S::physical_damage_reduce, {PHYSICAL_DAMAGE_REDUCE}},
    {&S::magical_damage_up, {MAGICAL_DAMAGE_UP}},
    {&S::magical_damage_reduce, {MAGICAL_DAMAGE_REDUCE}},
    {&S::Increase_stat_atk_value, {INCREASE_STAT_ATK_VALUE}},
    {&S::Increase_stat_def_value, {INCREASE_STAT_DEF_VALUE}},
    {&S::Increase_stat_hp_value, {INCREASE_STAT_HP_VALUE}},
    {&S::use_ignition_metamorphosis_add_time, {IGNITION_TRANSFORM_ADD_TIME}},
    {&S::use_ignition_damage_up_3, {IGNITION_DAMAGE_UP_3_SEC}},
    {&S::use_ignition_damage_up_5, {IGNITION_DAMAGE_UP_5_SEC}},
    {&S::use_ignition_damage_up_8, {IGNITION_DAMAGE_UP_8_SEC}},
    {&S::use_ignition_damage_up_10, {IGNITION_DAMAGE_UP_10_SEC}},
    {&S::use_ignition_reduce_damage_5, {IGNITION_REDUCE_DAMAGE_5_SEC}},
    {&S::use_ignition_reduce_damage_7, {IGNITION_REDUCE_DAMAGE_7_SEC}},
    {&S::use_ignition_reduce_damage_10, {IGNITION_REDUCE_DAMAGE_10_SEC}},
    {&S::use_ignition_reduce_damage_12, {IGNITION_REDUCE_DAMAGE_12_SEC}},
    {&S::use_ignition_critical_up_5, {IGNITION_CIRITICAL_UP_5_SEC}},
    {&S::use_ignition_critical_up_7, {IGNITION_CIRITICAL_UP_7_SEC}},
    {&S::use_ignition_critical_up_10, {IGNITION_CIRITICAL_UP_10_SEC}},
    {&S::use_ignition_critical_up_12, {IGNITION_CIRITICAL_UP_12_SEC}},
    {&S::use_ignition_critical_damage_up_5, {IGNITION_CIRITICAL_DAMAGE_UP_5_SEC}},
    {&S::use_ignition_critical_damage_up_7, {IGNITION_CIRITICAL_DAMAGE_UP_7_SEC}},
    {&S::use_ignition_attack_speed_up_6, {IGNITION_ATK_SPEED_UP_6_SEC}},
    {&S::use_ignition_attack_speed_up_8, {IGNITION_ATK_SPEED_UP_8_SEC}},
    {&S::use_ignition_attack_speed_up_12, {IGNITION_ATK_SPEED_UP_12_SEC}},
    {&S::use_ignition_attack_speed_up_15, {IGNITION_ATK_SPEED_UP_15_SEC}},
    {&S::use_ignition_boss_damage_up_5, {IGNITION_BOSS_DAMAGE_UP_5_SEC}},
    {&S::use_ignition_boss_damage_up_7, {IGNITION_BOSS_DAMAGE_UP_7_SEC}},
    {&S::use_ignition_boss_damage_up_10, {IGNITION_BOSS_DAMAGE_UP_10_SEC}},
    {&S::use_ignition_boss_damage_up_12, {IGNITION_BOSS_DAMAGE_UP_12_SEC}},
    {&S::use_ignition_dot_damage_up_10_sec, {IGNITION_DOT_DAMAGE_RATE_UP_10_SEC}},
    {&S::burnDamageDown, {BURN_DAMAGE_DOWN}},
    {&S::electricDamageDown, {ELECTRIC_SHOCK_DAMAGE_DOWN}},
    {&S::bleedDamageDown, {BLEED_DAMAGE_DOWN}},
    {&S::godWaterSkillCooldownPPM, {GODWATER_SKILLCOOLDOWN}},
    {&S::ultimateSkillCooldownPPM, {ULTIMATE_SKILLCOOLDOWN}},
    // These come in every battle, whatever they are called
    {&S::battle_start_ultimateSkillCharge, {PVP_START_ULTIMATESKILLCHARGE}},
    {&S::battle_start_region_regular_ultimateSkillCharge, {PVP_START_REGION_REGULAR_ULTIMATESKILLCHARGE}},
    {&S::battle_start_region_family_ultimateSkillCharge, {PVP_START_REGION_FAMILY_ULTIMATESKILLCHARGE}},
    {&S::battle_start_region_vorn_ultimateSkillCharge, {PVP_START_REGION_VORN_ULTIMATESKILLCHARGE}},
    {&S::battle_start_region_freedum_ultimateSkillCharge, {PVP_START_REGION_FREEDUM_ULTIMATESKILLCHARGE}},
    {&S::ricepot_start_fixed_critial, {RICEPOT_START_FIXED_CRITICAL}},
    {&S::damage_increase_ally_character, {DAMAGE_INCREASE_ALLY_CHARACTER}},
    {&S::damage_increase_when_region_advantage, {DAMAGE_INCREASE_WHEN_REGION_ADVANTAGE}},
    {&S::damage_increase_to_target_with_dot_damage, {DAMAGE_INCREASE_TO_TARGET_WITH_DOT_DAMAGE}},
    {&S::damage_increase_active_buff, {DAMAGE_INCREASE_ACTIVE_BUFF}},
    {&S::after_skill_3_damage_up_5_sec, {AFTER_SKILL_3_DAMAGE_UP_5_SEC}},
    {&S::after_normal_3_damage_up_5_sec, {AFTER_NORMAL_3_DAMAGE_UP_5_SEC}},
    {&S::after_normal_6_critical_rate_up_5_sec, {AFTER_NORMAL_6_CRITICAL_RATE_UP_5_SEC}},
    {&S::after_skill_6_increase_weapon_skill, {AFTER_SKILL_6_INCREASE_WEAPON_SKILL}},
    {&S::after_hit_10_damage_down_3_sec, {AFTER_HIT_10_DAMAGE_DOWN_3_SEC}},
    {&S::always_normal_damage_up, {ALWAYS_NORMAL_DAMAGE_UP}},
    {&S::always_boss_damage_up, {ALWAYS_BOSS_DAMAGE_UP}},
    {&S::always_normal_damage_down, {ALWAYS_NORMAL_DAMAGE_DOWN}},
    {&S::always_boss_damage_down, {ALWAYS_BOSS_DAMAGE_REDUCE}},
    {&S::hit_critical_resist_up_2_sec, {HIT_CRITICAL_RESIST_UP_2_SEC}},
    {&S::rate_3_normal_atk_speed_up_5_sec, {RATE_3_NORMAL_ATK_SPEED_UP_5_SEC}},
    {&S::rate_10_critical_damage_up_5_sec, {RATE_10_CRITICAL_DAMAGE_UP_5_SEC}},
    {&S::rate_3_skill_shield_5_sec, {RATE_3_SKILL_SHIELD_5_SEC}},
    {&S::rate_5_hit_def_up_per_5_sec, {RATE_5_HIT_DEF_UP_PER_5_SEC}},
    {&S::rate_3_heal_targetattackpoint_3, {RATE_3_HEAL_TARGETATTACKPOINT_3}},
    {&S::skillDamageUp, {SKILL_DAMAGEUP}, {}, {PVP_SKILL_DAMAGEUP}},
    {&S::metamorphosisNormalAttackDamageUp,
     {SPECIALNORMALATTACK_SKILL_DAMAGEUP},
     {},
     {PVP_SPECIALNORMALATTACK_SKILL_DAMAGEUP}},
    {&S::skillDamageReduce, {SKILL_DAMAGE_REDUCE}},
    {&S::lifeRate, {LIFE_UP_RATE}, {}, {PVP_LIFE_UP_RATE}},
    {&S::less_life30per_to_heal, {}, {LESS_LIFE30PER_TO_HEAL}},
    {&S::pvp_less_life30per_to_heal, {}, {}, {PVP_LESS_LIFE30PER_TO_HEAL}},
    {&S::after_ultiskill_damege_up_10sec, {AFTER_ULTISKILL_DAMEGE_UP_10SEC}},
    {&S::after_ultiskill_damege_up_5sec, {AFTER_ULTISKILL_DAMEGE_UP_5SEC}},
    {&S::after_hit_5_damage_down_3_sec, {AFTER_HIT_5_DAMAGE_DOWN_3_SEC}},
    {&S::after_metamorphosis_damage_up_7sec, {AFTER_METAMORPHOSIS_DAMAGE_UP_7SEC}},
    {&S::less_life30per_to_damaege_down_5sec, {LESS_LIFE30PER_TO_DAMAEGE_DOWN_5SEC}},
    {&S::after_ultiskill_normal_monster_damage_up_5sec, {AFTER_ULTISKILL_NORMAL_MONSTER_DAMAGE_UP_5SEC}},
    {&S::after_ultiskill_normal_monster_damage_up_7sec, {AFTER_ULTISKILL_NORMAL_MONSTER_DAMAGE_UP_7SEC}},
    {&S::after_ultiskill_normal_monster_damage_up_10sec, {AFTER_ULTISKILL_NORMAL_MONSTER_DAMAGE_UP_10SEC}},
    {&S::after_ultiskill_normal_monster_damage_up_12sec, {AFTER_ULTISKILL_NORMAL_MONSTER_DAMAGE_UP_12SEC}},
    {&S::dot_damage_rate_up, {DOT_DAMAGE_RATE_UP}},
    {&S::dot_damage_reduce, {DOT_DAMAGE_REDUCE}},
    {&S::dot_damage_up, {DOT_DAMAGE_UP}},
    {&S::skill_1_DamageUp, {ACTIVE_SKILL1_DAMAGEUP}},
    {&S::skill_2_DamageUp, {ACTIVE_SKILL2_DAMAGEUP}},
    {&S::ultimate_skill_DamageUp, {ULTIMATE_SKILL_DAMAGEUP}},
    {&S::special_normal_attack_DamageUp, {SPECIAL_NORMAL_ATTACK_DAMAGEUP}},
    {&S::normal_attack_damage_up, {NORMAL_ATTACK_DAMAGE_UP}},
    {&S::get_debuff_increase_damage_up, {GET_DEBUFF_INCREASE_DAMAGE_UP}},
    {&S::get_hp_shield_increase_damage_up, {GET_HP_SHIELD_INCREASE_DAMAGE_UP}},
    {&S::ultimate_skill_region_damage_up_7_sec, {ULTIMATE_SKILL_REGION_DAMAGE_UP_7_SEC}},
    {&S::awake_reduce_damage, {REDUCE_DAMAGE_AWAKE}},
    {&S::hit_rate_up_per, {HIT_RATE_UP}},
    {&S::stat_avoid_per, {AVOID_PER}},
    {&S::cool_down_acceleration, {COOL_DOWN_ACCELERATION}},
    {&S::healing_bonus, {HEALING_BONUS}},
};

// The rows turned round into an array indexed by stat, so that Add finds the field in one step
// instead of searching the lists.
const std::array<Source, 270>& Sources() {
  // Built once, at the first call. The rows hold vectors that are filled at program start, so
  // nothing may call this from another static initialiser that could run before them.
  static const auto sources = [] {
    // The size has to be above the highest stat in the rows, because the writes below don't check
    // their index. Entries that stay untouched keep a null field.
    std::array<Source, 270> bySource;
    for (auto& row : rows) {
      // A stat has a single entry here. If it stood in several lists, the last one read would win
      // and the others would be lost.
      for (auto stat : row.stats) bySource[std::size_t(stat)] = {row.field, Where::Everywhere};
      for (auto stat : row.notInDuels) bySource[std::size_t(stat)] = {row.field, Where::NotInDuels};
      for (auto stat : row.inDuels) bySource[std::size_t(stat)] = {row.field, Where::InDuels};
    }
    return bySource;
  }();
  return sources;
}

// Adds one stat to the sheet. Values add up, so the order in which they come doesn't matter, and
// calling it twice for the same stat counts it twice.
void Add(UnitLogicStat& sheet, EStatType type, std::int64_t value, bool inDuel) {
  // The skill levels are 32 bits wide, unlike the other numbers, so the value is narrowed for them
  // alone.
  auto level = std::int32_t(value);
  // Skill levels aren't in the rows, as those can only point to 64-bit fields of StatNumbers. They
  // count in duels and outside them alike.
  switch (type) {
    case ACTIVE_SKILL1_LEVELUP: sheet.skill_1_LevelUp += level; return;
    case ACTIVE_SKILL2_LEVELUP: sheet.skill_2_LevelUp += level; return;
    case ULTIMATE_SKILL_LEVELUP: sheet.ultimate_skill_LevelUp += level; return;
    case TR_SKILL_LEVELUP: sheet.tr_skill_LevelUp += level; return;
    case PASSIVE_SKILL_LEVELUP: sheet.passive_LevelUp += level; return;
    case ALL_SKILL_LEVELUP:  // but not of the other form's
      for (auto* one :
           {&sheet.skill_1_LevelUp, &sheet.skill_2_LevelUp, &sheet.ultimate_skill_LevelUp, &sheet.passive_LevelUp})
        *one += level;
      return;
    default: break;
  }
  auto& sources = Sources();
  // Keeps the index inside the array. Stats outside it are skipped, just like those without a row.
  if (type <= NONE || std::size_t(type) >= sources.size()) return;
  auto [field, where] = sources[std::size_t(type)];
  // A stat for the other kind of battle is dropped here, so nothing later needs to know where a
  // number came from.
  if (!field || (where == Where::InDuels && !inDuel) || (where == Where::NotInDuels && inDuel)) return;
  // A life set through SetCustomStat is final, so every stat that leads to this field is skipped,
  // those for classes and regions included. life_enhance and lifeRate are fields of their own and
  // still add up.
  if (field == &S::life && sheet.isCustomLife) return;
  sheet.*field += value;
}

// All that the unit and its side bring
UnitBuild BuildOf(const UnitBaseData& unit, const UnitInfoScript& row, const DungeonPlayerInfo& side) {
  // The UIDs of what this unit wears. They pick its items out of the whole side's below.
  auto worn = DataManagerExtension::GetUnitEquipItemList(unit);
  // Designated initialisers have to follow the order in which UnitBuild declares its members, so a
  // new one must go in its proper place. The region comes from the unit's row, and only when that
  // has none from the unit's own data.
  UnitBuild build{
      .unitID = unit.unitID,
      .awake = unit.awake,
      .level = unit.level,
      .revolution = unit.revolution,
      .overcome = unit.overcome,
      .region = row.regionType != UnitRegionType::None ? row.regionType : unit.regionType,
      .accountStats = side.accountStatData,
      .accountUnitStats = side.accountUnitStatData,
      .equips = FindAll(side.equipItems, [&](auto& item) { return std::ranges::count(worn, item.ItemUID) > 0; }),
      .forges = side.forgeData,
      .equipUnitStats = side.equipUnitStatData,
      .artifact = Find(side.artifactData, &ArtifactData::itemUID, unit.artifact),
      .regionPartyBuffs = side.regionPartyBuffList,
      .petID = side.playerData.petID,
      .petJewelItems = side.petEquipJewelItemData};
  // Without this record the build has no pet jewels and sets no boost.
  if (auto pet = side.petEquipJewelData) {
    // Of all the side's jewels, only those in the hero and the legend slot count.
    build.petJewels = FindAll(side.petJewelData, [&](auto& jewel) {
      return jewel.jewelUid == pet->heroSlot || jewel.jewelUid == pet->legendSlot;
    });
    // The boost is judged once, against the server's time in UTC. When it runs out during a
    // battle, the sheet stays as it is until the next Set.
    build.petBoost = pet->boostTime > ZKUserInfo::GetTime(Define::TimeType::ServerUTC);
  }
  return build;
}

}  // namespace

// Builds the sheet anew from everything the unit and its side bring, for the given mode. Plain
// stats go straight into the fields, conditional ones into lists of their own, and passives become
// graphs.
void UnitLogicStat::Set(const UnitBaseData& data, const UnitInfoScript& unit, const DungeonPlayerInfo& side,
                        const BattleMode& mode) {
  // Comes first because Add only adds: without it a second Set would count everything twice.
  Clear();
  auto sum = DataManagerExtension::GetUnitAllStatInfo(BuildOf(data, unit, side), unit);
  // A reference to the list inside the sum, so the monster's conditional stats below join those of
  // the build before they are sorted.
  auto& conditions = sum.conditionStats;
  for (auto [type, value] : sum.stats) Add(*this, type, value, mode.duel);
  // A monster's own stats are given in its data. A conditional one keeps its limits of region,
  // class and unit; the others are added like any stat, so the rules for duels and custom life
  // hold for them too.
  for (auto& row : data.monsterStat)
    if (ExtendedHelper::IsConditionStat(row->statType))
      ExtendedHelper::AddConditionStatData(conditions, row->statType, row->totalVal, row->limitRegion,
                                           row->limitUnitClass, row->limitUnitID);
    else Add(*this, row->statType, row->totalVal, mode.duel);

  // Sorts the conditions into the two lists that the sheet keeps. Ignoring crowd control is taken
  // over in duels only, and kinds that neither branch names are left out.
  for (auto& condition : conditions)
    if (condition->stat == PVE_AFFECTED_ENEMY_REDUCE_DAMAGE ||
        (mode.duel && condition->stat == AFFECTED_ENEMY_REDUCE_DAMAGE))
      condition_enemy_reduce_damage.push_back(condition);
    else if (mode.duel && condition->stat == AFFECTED_ENEMY_IGNORE_CC) condition_enemy_ignore_cc.push_back(condition);

  // Clear leaves this list alone, so it is emptied here before the new graphs go in.
  listPassive.clear();
  for (auto id : sum.passives)
    if (auto graph = PassiveCollect::GetPassive(id)) listPassive.push_back(graph);
}

// Takes the sheet back to its start but spares a custom life, so that one set before Set survives
// it.
void UnitLogicStat::Clear() {
  // Has to be saved first, since the next line wipes all of StatNumbers, life among them.
  auto kept = life;
  static_cast<StatNumbers&>(*this) = {};
  // The flag is read after the wipe, so it must not become a member of StatNumbers, or the custom
  // life would be lost.
  if (isCustomLife) life = kept;
  condition_enemy_reduce_damage = condition_enemy_ignore_cc = {};
  listUseStatType_.clear();
  // One start stat is there from the beginning; others come through AddStartUsableStat after the
  // sheet is cleared.
  listStartUseStatType_ = {RICEPOT_START_FIXED_CRITICAL};
}
// Only LIFE can be set this way, and other types are ignored. It works before or after Set: the
// value replaces a sum already made, and from then on Clear keeps it and Add leaves it alone.
void UnitLogicStat::SetCustomStat(EStatType type, std::int64_t maxHp) {
  if (type != LIFE) return;
  life = maxHp;
  isCustomLife = true;
}

// A stat can be used until UseStat has noted it, and again after the next Clear. This list names
// what is used up, whereas the start list below names what is still to be used.
bool UnitLogicStat::CheckUseAbleStat(EStatType type) const { return !std::ranges::count(listUseStatType_, type); }
void UnitLogicStat::UseStat(EStatType type) { listUseStatType_.push_back(type); }
void UnitLogicStat::AddStartUsableStat(EStatType type) { listStartUseStatType_.push_back(type); }
// True while at least one use is left in the list.
bool UnitLogicStat::IsStartUsableStat(EStatType type) const {
  return std::ranges::count(listStartUseStatType_, type) > 0;
}
// Takes out one entry, not all of that type: a stat that was added twice can be used twice. A type
// that isn't in the list changes nothing.
void UnitLogicStat::UseStartUsableStat(EStatType type) {
  auto first = std::ranges::find(listStartUseStatType_, type);
  if (first != listStartUseStatType_.end()) listStartUseStatType_.erase(first);
}

// Adds to the stack, or with force replaces it: from 3, a count of 2 gives 5, or 2 with force. A
// negative count takes away, and nothing stops the result from going below 0.
void UnitLogicStat::SetSkillStack(Define::SkillStack kind, int count, bool force) {
  // A kind that is new to the map starts at 0 here, so the first count can be added like any
  // other.
  auto& stack = dicSkillStack_[kind];
  stack = force ? count : stack + count;
}
int UnitLogicStat::GetSkillStack(Define::SkillStack kind) const {
  // Looks the kind up without adding it, as the index operator would, which a const method can't
  // use. A kind never set counts as 0.
  auto found = dicSkillStack_.find(kind);
  return found == dicSkillStack_.end() ? 0 : found->second;
}
