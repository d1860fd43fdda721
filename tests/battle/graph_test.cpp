/*
 * Runs small graphs written as JSON, mostly of nodes made here that put what happens into one
 * shared list of notes. The fixture reads a text, copies the graph and binds it to its unit;
 * ReStart then runs what hangs on the EntryNode, and FrameMove carries on the nodes that wait.
 * Reading the notes also empties them, so each check sees only what came after the one before. The
 * last tests put such graphs into passives and into a manager of states.
 */
#include <nlohmann/json.hpp>

#include "arena.hpp"
#include "battle/graph/info_nodes.hpp"
#include "battle/graph/shapes.hpp"
#include "battle/presentation/unit_render.hpp"

namespace {

using Strings = std::vector<std::string>;
Strings notes;
Strings Notes() { return std::exchange(notes, {}); }

// Says its text and steps on.
struct NoteNode final : ActNode {
  std::string text;
  void Act(UnitLogic&) override { notes.push_back(text); }
  // One list of fields serves reading and writing; without the call to the base its outputs would
  // be lost.
  template <class V> void Fields(V& v) { ActNode::Fields(v); v("text", text); }
};
// The object's construction makes the type known under the name that stands as "type" in the
// texts.
const RegisteredNode<NoteNode> noteNode("NoteNode");

struct WalkNode final : WaitingNode {
  float time = 1;
  Vec2 direction{1, 0};
  void Tick(float delta) override {
    // The time is asked before it grows, so the node leaves in the tick after the one that filled
    // it: with 0.5 and ticks of 0.02 it walks about 25 times and then goes on.
    if (currentTime >= time) return Leave();
    currentTime += delta;
    // MoveDirection isn't told the delta, so a tick of no length has to be kept away from it.
    if (delta > 0) GetUnitLogicInfo()->place.MoveDirection(direction);
  }
  template <class V> void Fields(V& v) { WaitingNode::Fields(v); v("time", time); v("direction", direction); }
};
const RegisteredNode<WalkNode> walkNode("WalkNode");

struct MyselfNode final : ValueNode<UnitRef> {
  UnitRef Get(UnitLogic& unit) override { return &unit; }
};
const RegisteredNode<MyselfNode> myselfNode("MyselfNode");

// Its int fits neither input of TargetNode, which makes it the source of the wrong kind in the
// tests below.
struct NumberNode final : ValueNode<int> {
  int Get(UnitLogic&) override { return 7; }
};
const RegisteredNode<NumberNode> numberNode("NumberNode");

struct TargetNode final : TargetsNode {
  // This value counts as long as the text gives neither a place nor a source for one.
  InPort<Vec3> place{Vec3{1, 2, 3}};
  void Act(UnitLogic&) override {
    notes.push_back(fmt::format("{} at {}", Targets().size(), Pull(place).x));
  }
  template <class V> void Fields(V& v) { TargetsNode::Fields(v); v("place", place); }
};
const RegisteredNode<TargetNode> targetNode("TargetNode");

struct Graphs : Arena {
  UnitLogic& unit = Unit(us);
  ~Graphs() override { notes.clear(); }
  Ref<StateGraph> Graph(const char* text) {
    // The copy is what gets bound to the unit; the graph that was read stays as it is.
    auto graph = StateGraph::Read(ReadJson(text), "test")->Copy();
    graph->Init(unit, EUNIT_STATE::MOVE);
    return graph;
  }
};

}  // namespace

TEST_F(Graphs, UnitWalksFromItsGraph) {
  // The text "off" comes second in the outputs and yet is noted at once, because a walk that waits
  // doesn't hold up its neighbour. The last walk has no direction and lasts 9 seconds, which keeps
  // the graph from running empty and being started again.
  auto asset = StateManagerGraph::Read(ReadJson(R"({"actionInfo": [
    {"state": "MOVE", "graph": {"nodes": [
      {"type": "EntryNode", "output": ["walk", "say"]},
      {"name": "say", "type": "NoteNode", "text": "off"},
      {"name": "walk", "type": "WalkNode", "time": 0.5, "output": "there"},
      {"name": "there", "type": "NoteNode", "text": "there", "output": "rest"},
      {"name": "rest", "type": "WalkNode", "time": 9, "direction": [0, 0]}]}}]})"), "test");
  unit.nodeGraph = asset->Copy();
  unit.nodeGraph->Init(unit);
  unit.nodeGraph->ChangeState(EUNIT_STATE::MOVE);
  struct Step : Component {  // the scene's part
    UnitLogic* unit;
    void FixedUpdate() override { unit->nodeGraph->FrameMove(Clock::FixedDelta()); }
  };
  unit.node().Add<Step>().unit = &unit;
  Loop::Frames(10, 0.02);
  EXPECT_EQ(Notes(), Strings{"off"});
  // Ten frames make 0.2 seconds and the unit covers 2 a second, so it is at 0.4. The tolerance is
  // one step of 0.04 and a little more.
  EXPECT_NEAR(unit.Position().x, 0.4f, 0.041);
  Loop::Frames(90, 0.02);
  EXPECT_EQ(Notes(), Strings{"there"});
  EXPECT_NEAR(unit.Position().x, 1, 0.041);
}

TEST_F(Graphs, WhoIsPulledOutOfHisSwingDoesNotStrike) {
  unit.node().AddChild("figure").Add<Figure>();
  unit.looks.unitRenderer = &unit.node().Add<UnitRenderSpine>();
  auto graph = Graph(R"({"nodes": [{"type": "EntryNode", "output": "swing"},
    {"name": "swing", "type": "SetAnimationNode", "animation": "run", "output": "strike"},
    {"name": "strike", "type": "NoteNode", "text": "strike"}]})");
  // The figure moves before the graph, so the graph sees the animation as it stands in the same
  // step.
  auto step = [&] {
    unit.looks.unitRenderer->FrameMove(0.02f);
    graph->FrameMove(0.02f);
  };
  graph->ReStart();
  // The pull lasts 1 second and the ten steps below make 0.2, so it is still on when the notes are
  // looked at.
  unit.effects.SetDirectCCType(&Unit(them), CcType::PULL, 1, {.position = {2, 0, 1}});
  unit.effects.crowdControlInfo->FrameMove(0.02f);
  for (int i = 0; i < 10; ++i) step();
  EXPECT_TRUE(Notes().empty());
  unit.effects.crowdControlInfo = {};
  // One step without the pull is enough: the output was held back, not dropped.
  step();
  EXPECT_EQ(Notes(), Strings{"strike"});
}

TEST_F(Graphs, BranchesRunInTheirOrderAndStartAgain) {
  // An output is followed to its end before the next one is taken, so b comes before c. The null
  // in the list of nodes must do no harm.
  auto graph = Graph(R"({"nodes": [null, {"type": "EntryNode", "output": ["a", "c"]},
    {"name": "a", "type": "NoteNode", "text": "a", "output": "b"}, {"name": "b", "type": "NoteNode", "text": "b"},
    {"name": "c", "type": "NoteNode", "text": "c"}]})");
  graph->ReStart();
  EXPECT_EQ(Notes(), (Strings{"a", "b", "c"}));
  graph->FrameMove(0.02f);
  EXPECT_TRUE(graph->IsEmptyUpdateNode());  // its manager starts it again
}

TEST_F(Graphs, InputsAskTheirSource) {
  auto graph = Graph(R"({"nodes": [{"type": "EntryNode", "output": ["own", "other", "wrong"]},
    {"name": "own", "type": "TargetNode", "target": "me", "place": [4, 0, 0]},
    {"name": "other", "type": "TargetNode"},
    {"name": "wrong", "type": "TargetNode", "target": "seven", "place": "seven"},
    {"name": "me", "type": "MyselfNode"}, {"name": "seven", "type": "NumberNode"}]})");
  // The first has one target and its own place. The second has no sources: nobody as target, and
  // the 1 of the default place. The third gets a number where a unit and a place are wanted, and
  // its place becomes 0, not the default 1.
  graph->ReStart();
  EXPECT_EQ(Notes(), (Strings{"1 at 4", "0 at 1", "0 at 0"}));  // a wrong kind of value is an empty one
}

TEST_F(Graphs, AGraphLivesAsLongAsSomebodyHoldsOneOfItsNodes) {
  auto graph = Graph(
      R"({"nodes": [{"type": "GetDamageInfoNode", "damageParticle": "look"}, {"name": "look", "type": "GetParticleInfoNode"}]})");
  // Such a reference counts as a holder of the whole graph, next to the local one.
  NodeRef<GetDamageInfoNode> damage = graph->Find<GetDamageInfoNode>();
  damage->GetValue();
  EXPECT_TRUE(damage->damageParticle.value);
  EXPECT_FALSE(graph->HeldOnce());
  damage = {};
  // The value the node has taken from its neighbour must not count as a holder, or the graph would
  // keep itself alive.
  EXPECT_TRUE(graph->HeldOnce());
}

TEST_F(Graphs, FaultsInTheTextAreReportedAndTheRestRuns) {
  Strings warnings;
  WatchLog([&](LogLevel level, std::string_view line) { if (level == LogLevel::Warning) warnings.emplace_back(line); });
  auto graph = Graph(R"({"nodes": [{"type": "EntryNode", "output": ["a", "nobody"]}, {"type": "Unheard"},
    {"name": "a", "type": "NoteNode", "text": "a", "colour": 3, "output": 5}, {"name": "b", "type": "TargetNode", "target": "seven"},
    {"name": "seven", "type": "NumberNode"}]})");
  // The watcher writes into a local list, so it has to be taken off before the test returns.
  WatchLog({});
  // The five are the output to nobody, the unknown type, the unknown field, the output that is a
  // number, and the target whose source gives the wrong kind.
  EXPECT_EQ(warnings.size(), 5u) << fmt::format("{}", warnings.empty() ? "" : warnings.back());
  graph->ReStart();
  EXPECT_EQ(Notes(), Strings{"a"});
  // What couldn't be understood is left out in writing, and the text then reads and writes itself
  // unchanged.
  auto again = StateGraph::Read(graph->Write(), "again");
  EXPECT_EQ(again->Write(), graph->Write());
  ASSERT_TRUE(again->Find<NoteNode>());
  EXPECT_EQ(again->Find<NoteNode>()->text, "a");
}

TEST_F(Graphs, ACircleThatNeverWaitsIsCutOff) {
  // Each visit leads to two more, so a limit on depth alone would still let the number of visits
  // explode.
  auto graph = Graph(
      R"({"nodes": [{"type": "EntryNode", "output": "a"}, {"name": "a", "type": "NoteNode", "output": ["a", "a"]}]})");
  graph->ReStart();
  EXPECT_LT(Notes().size(), 1000u);
}

TEST_F(Graphs, APassiveStartsOnItsOccasionOnceItHasCooledDown) {
  // Puts the settings into the PassiveNode of a graph that leaves one note each time it runs, so
  // notes can be counted as starts.
  auto passive = [&](const std::string& settings) {
    auto made = New<UnitPassiveLogic>();
    auto graph = Graph(
        (R"({"nodes": [{"type": "EntryNode", "output": "a"}, {"name": "a", "type": "NoteNode"}, {"type": "PassiveNode", )" +
         settings + "}]}")
            .c_str());
    made->Init(EUNIT_STATE::PASSIVE, graph, unit);
    return made;
  };
  using enum EPASSIVE_START_CONDITION;
  // The two helpers let time pass or report an occasion, and both return how many starts came of
  // it. Where their results are added, the order of the two calls is open, but nothing is expected
  // from either.
  auto after = [](auto& one, float seconds) { one->FrameMove(seconds); return Notes().size(); };
  auto on = [](auto& one, EPASSIVE_START_CONDITION action) { one->UseSkill(action); return Notes().size(); };

  auto forAll = passive(R"("startCondition": "DEAD")");  // its occasion doesn't matter
  EXPECT_EQ(after(forAll, 0.02f), 1u);
  EXPECT_EQ(after(forAll, 0.02f) + on(forAll, DEAD), 0u);

  // The first blow starts it and 5 seconds of cooling begin. After 4.9 a blow does nothing; 0.2
  // later it is ready, but it still waits for the next blow.
  auto striking = passive(
      R"("allTimePassive": false, "cooltimeType": "COOLTIME", "coolTime": 5, "startCondition": "NORMAL_ATTACK")");
  EXPECT_EQ(after(striking, 0.02f) + on(striking, ATTACKED), 0u);
  EXPECT_EQ(on(striking, NORMAL_ATTACK), 1u);
  EXPECT_EQ(after(striking, 4.9f) + on(striking, NORMAL_ATTACK), 0u);
  EXPECT_EQ(after(striking, 0.2f), 0u);
  EXPECT_EQ(on(striking, NORMAL_ATTACK), 1u);

  // ALL_SKILL takes in the single skills, but not being attacked.
  auto skilled = passive(R"("allTimePassive": false, "startCondition": "ALL_SKILL")");
  EXPECT_EQ(on(skilled, ATTACKED), 0u);
  EXPECT_EQ(on(skilled, ACTIVE_SKILL2), 1u);

  auto regular = passive(R"("allTimePassive": false, "cooltimeType": "COOLTIME", "coolTime": 3)");
  // The count is already 1 after Init. It ends at 3, though only two notes are made in all.
  EXPECT_EQ(regular->passiveSkillUseCount, 1u);
  EXPECT_EQ(after(regular, 0.02f), 1u);
  EXPECT_EQ(after(regular, 2.9f), 0u);
  EXPECT_EQ(after(regular, 0.2f), 1u);
  EXPECT_EQ(regular->passiveSkillUseCount, 3u);
}

TEST_F(Graphs, StatesChangeAtTheNextStep) {
  auto manager = StateManagerGraph::Read(ReadJson(R"({"actionInfo": [
    {"state": "IDLE", "graph": {"nodes": [{"type": "EntryNode", "output": "a"}, {"name": "a", "type": "NoteNode", "text": "idle"}]}},
    {"state": "MOVE"}]})"),
                                         "test");
  auto common = StateManagerGraph::Read(ReadJson(R"({"actionInfo": [
    {"state": "MOVE", "graph": {"nodes": [{"type": "EntryNode", "output": "a"}, {"name": "a", "type": "NoteNode", "text": "common move"}]}},
    {"state": "WAIT", "graph": {"nodes": [{"type": "EntryNode", "output": "a"}, {"name": "a", "type": "NoteNode", "text": "common wait"}]}}]})"),
                                        "test");
  auto own = manager->Copy();
  own->Init(unit);
  // Takes over only states the unit's own manager doesn't know: WAIT comes from the common one,
  // while MOVE stays without a graph because it is listed.
  own->SetFindMissingStateFillUp(*common, unit);
  EXPECT_FALSE(own->GetGraph(EUNIT_STATE::MOVE));  // known, with nothing to do
  EXPECT_NE(own->GetGraph(EUNIT_STATE::IDLE), manager->GetGraph(EUNIT_STATE::IDLE));
  // Nobody has asked for a state yet, so nothing runs.
  own->FrameMove(0.02f);
  EXPECT_EQ(Notes(), Strings{});
  own->ChangeState(EUNIT_STATE::WAIT);
  own->ChangeState(EUNIT_STATE::IDLE);
  own->ChangeState(EUNIT_STATE::DIE);              // nobody knows it: the request before stays
  // Of the requests for WAIT and IDLE the later one counts. The idle graph is over within a step,
  // so the second step starts it again.
  own->FrameMove(0.02f);
  own->FrameMove(0.02f);
  EXPECT_EQ(Notes(), (Strings{"idle", "idle"}));
  // The state being played gets another graph without a new request, and the next step already
  // runs it.
  own->ReplaceStateGraph(EUNIT_STATE::IDLE, *common->GetGraph(EUNIT_STATE::WAIT));
  own->FrameMove(0.02f);
  EXPECT_EQ(Notes(), Strings{"common wait"});
}
