/*
 * Checks which skill a unit picks by itself, what the player may reserve, how the numbers of a
 * skill are looked up and whom the searches return. The fixture gives one unit a normal attack,
 * two active skills and an ultimate with ranges from 1 to 4, so a choice can also be told by its
 * range. Skills become ready when their target is marked as in range, and the tests then take them
 * away one after another, which uncovers the next in rank.
 */
#include "arena.hpp"
#include "battle/unit/operations.hpp"
#include "state/tables/indexes.hpp"

namespace {

using namespace UnitLogicExtension;
using Reserve = ESKILL_RESERVE_TYPE;

struct Skills : Arena {
  UnitLogic& unit = Unit(us);
  Skills() {
    auto& so = unit.statSo.value;
    so.normalAttackRange = 1;
    so.activeSkill[0] = {{.range = 2}, 2};
    so.activeSkill[1] = {{.range = 3}, 2};
    so.ultimateSkill = {{.range = 4}, 3};
    us.autoData.isAutoMoveAndUltimateSkill = true;
  }
  Reserve Next() const { return unit.skills.GetUseAbleSkillType().skill; }
};

}  // namespace

TEST_F(Skills, TheStrongestReadyOneIsNext) {
  // No target is marked as in range yet, and the normal attack needs no such mark.
  EXPECT_EQ(Next(), Reserve::NORMAL_ATTACK);
  unit.skills.friendship[1].so = FriendShipActiveSkillSO{{.range = 9}, 5};
  unit.skills.friendship[1].targetInRange = true;
  EXPECT_EQ(Next(), Reserve::FRIENDSHIP_ACTIVE_2);
  for (auto& skill : unit.skills.active) skill.targetInRange = true;
  EXPECT_EQ(Next(), Reserve::ACTIVE_SKILL2);  // of equals the later
  unit.skills.active[1].isAutoUse = false;    // it leads its side
  EXPECT_EQ(Next(), Reserve::ACTIVE_SKILL1);
  EXPECT_EQ(unit.skills.GetUseAbleSkillType().range, 2);

  unit.skills.ultimate.targetInRange = true;
  EXPECT_EQ(Next(), Reserve::ULTIMATE_SKILL);
  unit.skills.isUseableMetamorphosisSkill = true;
  // Both are needed: the flag, and SP up to the gage of the ultimate skill.
  us.autoData.sp = unit.statSo->ultimateSkill.gage;
  EXPECT_EQ(Next(), Reserve::METAMORPHOSIS_SKILL);
  // Despite its name this debuff bars the metamorphosis skill, while the ultimate remains next.
  unit.effects.listDebuff = {Ref<DeBuffInfo>(new DeBuffInfo(EDEBUFF_TYPE::DEBUFF_SEAL_ULTIMATE_SKILL, 1, 1))};
  EXPECT_EQ(Next(), Reserve::ULTIMATE_SKILL);
  us.autoData.isAutoMoveAndUltimateSkill = false;
  EXPECT_EQ(Next(), Reserve::ACTIVE_SKILL1);
  // Silence leaves only the normal attack, though the active skills still have their targets in
  // range.
  unit.effects.crowdControlInfo = new CrowdControl(CcType::SILENCE, nullptr, 1);
  EXPECT_EQ(Next(), Reserve::NORMAL_ATTACK);
}

TEST_F(Skills, ThePlayerReservesOneAtATime) {
  EXPECT_EQ(unit.skills.SetReserveSkill(Reserve::ACTIVE_SKILL1),
            Errors::E_Client_Error_SetReserveSkillNotTargetInRange);
  for (auto& skill : unit.skills.active) skill.targetInRange = true;
  // With a cooldown set, the skill is refused until it has been charged, even with a target in
  // range.
  unit.statSo.value.activeSkill[1].coolTime = 5;
  EXPECT_EQ(unit.skills.SetReserveSkill(Reserve::ACTIVE_SKILL2), Errors::E_Client_Error_SetReserveSkillFalse);
  unit.skills.ChargeSkillCoolTime(Reserve::ACTIVE_SKILL2);
  EXPECT_EQ(unit.skills.SetReserveSkill(Reserve::ACTIVE_SKILL2), Errors::S_OK);
  // Its target is in range too, but the other reservation still stands.
  EXPECT_EQ(unit.skills.SetReserveSkill(Reserve::ACTIVE_SKILL1), Errors::E_Client_Error_SetReserveSkillFalse);
  // Frees the reservation, so the exception below comes from the kind of skill and not from a
  // place already taken.
  unit.skills.skillReserv = Reserve::NORMAL_ATTACK;
  EXPECT_THROW(unit.skills.SetReserveSkill(Reserve::METAMORPHOSIS_SKILL), std::out_of_range);
}

TEST_F(Skills, NumbersGrowWithLevelAwakeningAndFriendship) {
  // The rows share argument and effect and differ only in what they require. Lv1, Lv3 and Lv5 are
  // filled, as these are the levels asked for below.
  auto row = [](int additional, std::int64_t first) {
    auto arg = New<UnitSkillArgScript>();
    arg->effectArg = 1;
    arg->additional = additional;
    arg->effectType = int(ESKILL_EFFECT_TYPE::DAMAGE);
    arg->Lv1 = first, arg->Lv3 = first + 2, arg->Lv5 = first + 4;
    return arg;
  };
  unit.skills.listSkillArgScript = {{7, {}, {row(0, 10), row(2, 20), row(103, 30)}}};
  auto number = [&](EUNIT_STATE state = EUNIT_STATE::NORMAL_ATTACK) {
    return unit.skills.TryGetSkillArg(state, 7, 1, ESKILL_EFFECT_TYPE::DAMAGE);
  };
  EXPECT_EQ(number(), 10);
  unit.unitBaseData.skillLevel = 3;
  unit.unitBaseData.awake = 2;
  // Awakening 2 selects the row with 2, and level 3 adds 2 to its 20.
  EXPECT_EQ(number(), 22);
  // Three cleared stories open the row with 103, so its 30 replaces the 20 of the awakening.
  unit.unitBaseData.friendshipStoryClear = 3;
  unit.stat.skill_1_LevelUp = 2;
  EXPECT_EQ(number(), 32);
  // The two extra levels apply to the active skill only: it reads level 5, 30 + 4, while the
  // normal attack stays at level 3.
  EXPECT_EQ(number(EUNIT_STATE::ACTIVE_SKILL), 34);
  EXPECT_EQ(unit.skills.TryGetSkillArg({}, 7, 1, ESKILL_EFFECT_TYPE::HEAL), std::nullopt);
  EXPECT_EQ(unit.skills.TryGetSkillArg({}, 8, 1, ESKILL_EFFECT_TYPE::DAMAGE), std::nullopt);
  // A negative argument gives 0, not an empty result, even for a skill that does not exist.
  EXPECT_EQ(unit.skills.TryGetSkillArg({}, 8, -1, ESKILL_EFFECT_TYPE::DAMAGE), 0);
}

TEST_F(Skills, SearchesFindByTeamPlaceAndState) {
  auto& friendly = Unit(us, {3, 0, 0});
  auto& enemy = Unit(them, {2, 0, 40});
  auto& hidden = Unit(them, {-1, 0, 0});
  auto& dead = Unit(them);
  hidden.isHide = true;
  dead.hp = 0;
  auto alive = GetCheckAliveStateUnits(rules.listPlayer);
  // The hidden unit counts as alive here, but the search for the other team leaves it out.
  EXPECT_EQ(alive.size(), 4u);
  EXPECT_EQ(GetOtherTeam(unit, alive), UnitList{&enemy});
  EXPECT_EQ(GetMyTeam(unit, alive), (UnitList{&unit, &friendly}));
  EXPECT_EQ(GetCheckDieStateUnits(rules.listPlayer), UnitList{&dead});

  EXPECT_EQ(SearchUnitAround(unit, 2).count, 2u);  // only the way along x counts
  // The unit itself is passed over, though it is nearest of all. Depth does count here: the enemy,
  // 40 deep, is farther than the friend at x 3.
  EXPECT_EQ(CompareUnitPosition(unit, alive, Define::TargetPositionState::NearObject), &hidden);
  EXPECT_EQ(CompareUnitPosition(unit, alive, Define::TargetPositionState::FarthestObject), &enemy);
  friendly.hp = 400, enemy.hp = 400;
  // Both have 400, and of equals the one earlier in the list is taken.
  EXPECT_EQ(CompareUnitStatType(alive, Define::EUNIT_COMPARE_STAT::CURRENT_HP, false), &friendly);
  EXPECT_EQ(CompareUnitStatType({}, Define::EUNIT_COMPARE_STAT::CURRENT_HP, false), nullptr);

  enemy.effects.listBuff = {Ref<BuffInfo>(new BuffInfo(EBUFF_TYPE::DAMAGE_UP, -1, 1, Unlimited, nullptr, {}, {}))};
  using enum Define::ESEARCH_CONDITION_BUFF_TYPE;
  EXPECT_EQ(GetCheckUnits(unit, rules.listPlayer, {BUFF, EBUFF_TYPE::DAMAGE_UP}, false), UnitList{&enemy});
  EXPECT_TRUE(GetCheckUnits(unit, rules.listPlayer, {BUFF_ANY}, false).empty());  // it never ends
}
