#include <nlohmann/json.hpp>

#include "arena.hpp"
#include "battle/graph/shapes.hpp"
#include "tables/indexes.hpp"

namespace {

struct GoneNode final : ActNode {  // a death that is over at once
  void Act(UnitLogic& unit) override { unit.SetState(EUNIT_STATE::DESTORY); }
};
const RegisteredNode<GoneNode> goneNode("GoneNode");

struct States : Arena {
  UnitLogic &unit = Unit(us), &enemy = Unit(them, {5, 0, 0});
  States() { DataManager::damage.MaxSP = 1000; }
};

}  // namespace

TEST_F(States, ASkillPaysOnItsStartAndCoolsDownFromItsEnd) {
  unit.statSo.value.activeSkill[0].addSp = 7;
  unit.skillReserv = ESKILL_RESERVE_TYPE::ACTIVE_SKILL1;
  unit.activeSkillCurrentCoolTime = {9, 9};
  unit.SetState(EUNIT_STATE::ACTIVE_SKILL);
  EXPECT_EQ(us.autoData.sp, 7);
  EXPECT_EQ(unit.activeSkillUseCount[0], 1u);
  EXPECT_EQ(unit.skillReserv, ESKILL_RESERVE_TYPE::NORMAL_ATTACK);
  EXPECT_EQ(unit.activeSkillCurrentCoolTime[0], 9);
  unit.SetState(EUNIT_STATE::IDLE);
  EXPECT_EQ(unit.activeSkillCurrentCoolTime[0], 0);
  EXPECT_EQ(unit.activeSkillCurrentCoolTime[1], 9);
  EXPECT_TRUE(unit.sphere->Enabled());
}

TEST_F(States, NothingLeadsOutOfDeath) {
  unit.SetState(EUNIT_STATE::DIE);
  unit.SetState(EUNIT_STATE::IDLE);
  unit.SetChangeStateDirect(EUNIT_STATE::IDLE);
  EXPECT_EQ(unit.state, EUNIT_STATE::DIE);
  unit.SetState(EUNIT_STATE::DESTORY);
  EXPECT_EQ(unit.state, EUNIT_STATE::DESTORY);

  enemy.deathGraph = StateGraph::Read(ReadJson(R"({"nodes": [{"type": "EntryNode", "output": "gone"}, {"name": "gone", "type": "GoneNode"}]})"), "death");
  enemy.SetState(EUNIT_STATE::DIE);
  EXPECT_EQ(enemy.state, EUNIT_STATE::DESTORY);
}
