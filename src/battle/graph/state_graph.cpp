/*
 * Reads, copies and runs the graphs that drive a unit, and chooses the one for its state. Read
 * builds graphs from JSON, and Init binds copies of them to one unit. After that ChangeState only
 * notes the next action. StateManagerGraph::FrameMove makes it the current one, starts its graph
 * at the EntryNode when nothing runs, and gives it the step. Nodes that start or leave in that
 * step are collected and merged into the running list at its end.
 */
#include "battle/graph/state_graph.hpp"

#include <nlohmann/json.hpp>

#include "battle/unit/unit.hpp"

void EntryNode::OnEnter() {
  BaseNode::OnEnter();
  MoveNextNode(output);
}
static const RegisteredNode<EntryNode> entryNode("EntryNode");

// One graph -------------------------------------------------------------------------------------

namespace {
constexpr int MostEntered = 500;
}

// The place has to be an index into nodes. A place that holds no node ends the way there.
void StateGraph::Enter(std::uint16_t place) {
  auto* node = nodes[place].get();
  if (!node) return;
  // The limit counts entries, not different nodes: 500 go through, the 501st is reported, and
  // later ones in the same step are dropped silently, so the log isn't flooded. ReStart and
  // FrameMove each set the count back to 0.
  if (++entered_ > MostEntered) {
    if (entered_ == MostEntered + 1)
      LogError("the graph of state {} runs in a circle that never waits", EnumName(state));
    return;
  }
  node->OnEnter();
  // The tick with 0 lets a node that has nothing to wait for finish in the step in which it is
  // entered, instead of costing a step.
  node->FrameMove(0);
}

void StateGraph::Init(UnitLogic& unit, EUNIT_STATE boundState) {
  logic = &unit;
  state = boundState;
  skillID = unit.skills.GetSkillID(boundState);
}
void StateGraph::FrameMove(float delta) {
  Ref<StateGraph> self(this);  // a node may set its unit up anew, with other graphs
  entered_ = 0;
  // Goes by index and asks for the size each time, because a node may clear or restart this graph
  // while it runs. Iterators would then point into an emptied list.
  for (std::size_t i = 0; i < current_.size(); ++i) current_[i]->FrameMove(delta);
  // Adding comes before removing, so that a node which started and left in this same step is found
  // and taken out again. Each removal takes out one occurrence: if A ran, left and was entered
  // again, the list is A, A for a moment, and one A stays.
  current_.insert(current_.end(), add_.begin(), add_.end());
  for (auto* node : remove_)
    if (auto at = std::find(current_.begin(), current_.end(), node); at != current_.end()) current_.erase(at);
  remove_.clear();
  add_.clear();
}
void StateGraph::ClearData() {
  add_.clear();
  remove_.clear();
  current_.clear();
}
void StateGraph::ReStart() {
  Ref<StateGraph> self(this);
  ClearData();
  entered_ = 0;
  // The entry node is called directly and doesn't count as an entry. Nodes that start here have
  // had their tick with 0, and the FrameMove that follows merges them in after its loop, so they
  // get their first real delta in the next step.
  if (auto* entry = Find<EntryNode>()) entry->OnEnter();
}

Ref<StateGraph> StateGraph::Copy() const {
  auto copy = New<StateGraph>();
  copy->nodes.reserve(nodes.size());
  for (auto& node : nodes) {
    // Empty places are copied too, since links name nodes by their place and all the numbers have
    // to stay the same. What runs isn't copied, nor are unit, state and skill, which Init sets.
    copy->nodes.push_back(node ? node->type->copy(*node) : nullptr);
    if (node) copy->nodes.back()->graph = copy.get();
  }
  return copy;
}

Ref<StateGraph> StateGraph::Read(const Json& text, const std::string& file) {
  auto graph = New<StateGraph>();
  // Places are 16 bits wide, so a longer list is refused. The caller then gets an empty graph, not
  // null.
  auto* list = engine::JsonMember(text, "nodes");
  if (!list || !list->is_array() || list->size() > 0xffff) {
    LogWarning("{}: a graph has a list of nodes", file);
    return graph;
  }
  // All names are gathered before any node is read, so a link may name a node that comes later. Of
  // two nodes with the same name the first keeps it.
  std::map<std::string, std::uint16_t, std::less<>> places;
  for (std::size_t i = 0; i < list->size(); ++i) {
    std::string name;
    if (auto* given = engine::JsonMember((*list)[i], "name");
        given && ReadValue(*given, name) && !places.emplace(name, i).second)
      LogWarning("{}: two nodes are called \"{}\"", file, name);
  }
  std::vector<std::pair<GraphReader::Link, std::string>> links;
  for (std::size_t i = 0; i < list->size(); ++i) {
    auto& values = (*list)[i];
    std::string typeName;
    if (auto* given = engine::JsonMember(values, "type")) ReadValue(*given, typeName);
    auto* type = NodeType::Find(typeName);
    if (!type && !values.is_null()) LogWarning("{}: there is no node type \"{}\"", file, typeName);
    // An unknown type leaves an empty place, so that the nodes after it keep the numbers that
    // places has for them.
    graph->nodes.push_back(type ? type->make() : nullptr);
    if (!type) continue;
    auto& node = *graph->nodes.back();
    node.type = type;
    node.graph = graph.get();
    auto where = fmt::format("{}: node {} ({})", file, i, typeName);
    GraphReader reader(values, places, where);
    type->read(node, reader);
    reader.ReportUnknown();
    for (auto& link : reader.links) links.emplace_back(link, where);
  }
  // Has to wait until all nodes are there, as a source may stand behind the node that asks it. A
  // wrong kind is only reported, and the link stays.
  for (auto& [link, where] : links)
    if (auto& source = graph->nodes[link.from]; source && source->Gives() != link.kind)
      LogWarning("{}: {} asks a {} for a kind of value that it doesn't have", where, link.input, source->type->name);
  return graph;
}
Ref<StateGraph> StateGraph::Read(const AssetFile& file) { return Read(ReadJson(file.content), file.name); }

Json StateGraph::Write() const {
  // Nodes are named by their place, so the names of the file that was read are not kept.
  std::vector<std::string> names;
  for (std::size_t i = 0; i < nodes.size(); ++i) names.push_back(std::to_string(i));
  Json text;
  auto& list = text["nodes"] = Json::array();
  for (std::size_t i = 0; i < nodes.size(); ++i) {
    // Stays null for an empty place, which Read takes back without a warning and which keeps the
    // numbering.
    Json values;
    if (nodes[i]) {
      values = {{"name", names[i]}, {"type", nodes[i]->type->name}};
      GraphWriter writer(values, names);
      nodes[i]->type->write(*nodes[i], writer);
      for (auto value = values.begin(); value != values.end();)
        value = value->is_null() ? values.erase(value) : std::next(value);
    }
    list.push_back(std::move(values));
  }
  return text;
}

// The graphs of a unit --------------------------------------------------------------------------

ActionInfo* StateManagerGraph::Find(EUNIT_STATE state) const {
  for (auto& action : actionInfo) if (action->state == state) return action.get();
  return nullptr;
}
StateGraph* StateManagerGraph::GetGraph(EUNIT_STATE state) const {
  auto* action = Find(state);
  return action ? action->graph.get() : nullptr;
}

void StateManagerGraph::Init(UnitLogic& unit) {
  logic_ = &unit;
  for (auto& action : actionInfo)
    if (action->graph) {
      // The graph is swapped inside the ActionInfo, so this has to be called on a manager from
      // Copy. Called on the asset's own, it would bind the asset to one unit.
      action->graph = action->graph->Copy();
      action->graph->Init(unit, action->state);
    }
}
void StateManagerGraph::SetFindMissingStateFillUp(const StateManagerGraph& common, UnitLogic& unit) {
  // Only states that the unit doesn't have at all are filled up. An action without a graph counts
  // as present and isn't replaced.
  for (auto& action : common.actionInfo)
    if (action->graph && !Find(action->state)) {
      auto added = New<ActionInfo>();
      added->state = action->state;
      added->graph = action->graph->Copy();
      added->graph->Init(unit, action->state);
      actionInfo.push_back(added);
    }
}
void StateManagerGraph::ReplaceStateGraph(EUNIT_STATE state, const StateGraph& graph) {
  auto copy = graph.Copy();
  // Needs the unit from Init, so Init has to come first.
  copy->Init(*logic_, state);
  auto* action = Find(state);
  if (!action) {
    actionInfo.push_back(New<ActionInfo>());
    action = actionInfo.back().get();
    action->state = state;
  }
  // If this state runs now, currentAction_ is the same object. The next step then finds the new
  // graph with nothing running and starts it from its entry.
  action->graph = copy;
}

void StateManagerGraph::ChangeState(EUNIT_STATE state) {
  // Asking for the latest state again changes nothing, so a running graph isn't started over.
  // Going from A to B and back to A before the next step does start A over, because A is then
  // noted as the next action.
  if (std::exchange(prevState_, state) == state) return;
  if (auto* found = Find(state)) nextAction_ = found;
  if (nextAction_) return;                   // without a graph of its own, what came before in this step goes on
  // Nothing else waits, so an action without a graph is noted. FrameMove then sends the unit to
  // IDLE.
  nextAction_ = New<ActionInfo>();
  nextAction_->state = state;
}
void StateManagerGraph::FrameMove(float delta) {
  Ref<StateManagerGraph> self(this);
  if (nextAction_) {
    currentAction_ = std::exchange(nextAction_, {});
    // The state may have been left in the middle of its graph the last time. The nodes that ran
    // then are dropped, so that the graph begins at its entry.
    if (currentAction_->graph) currentAction_->graph->ClearData();
  }
  if (!currentAction_) return;
  // Holds the graph for the whole step, even if a node replaces it through ReplaceStateGraph.
  auto graph = currentAction_->graph;
  if (!graph) return logic_->SetState(EUNIT_STATE::IDLE);
  // Once all nodes have left, the graph begins again while the state lasts. One that never waits
  // therefore runs through once in each step.
  if (graph->IsEmptyUpdateNode()) graph->ReStart();
  graph->FrameMove(delta);
}

Ref<StateManagerGraph> StateManagerGraph::Copy() const {
  auto copy = New<StateManagerGraph>();
  // The ActionInfo objects are new, so that Init can swap their graphs without changing the
  // source.
  for (auto& action : actionInfo) copy->actionInfo.push_back(Ref<ActionInfo>(new ActionInfo(*action)));
  return copy;
}
Ref<StateManagerGraph> StateManagerGraph::Read(const Json& text, const std::string& file) {
  auto manager = New<StateManagerGraph>();
  auto* list = engine::JsonMember(text, "actionInfo");
  for (std::size_t i = 0; list && list->is_array() && i < list->size(); ++i) {
    auto action = New<ActionInfo>();
    auto* state = engine::JsonMember((*list)[i], "state");
    if (!state || !ReadValue(*state, action->state)) {
      LogWarning("{}: action {} has no known state", file, i);
      // An action without a known state is dropped, while one whose graph can't be read is kept
      // without it and leads to IDLE.
      continue;
    }
    auto* graph = engine::JsonMember((*list)[i], "graph");
    // A graph written in place is read here and not through ReadValue, so that messages name the
    // file and the state.
    if (graph && graph->is_object())
      action->graph = StateGraph::Read(*graph, fmt::format("{}, {}", file, EnumName(action->state)));
    else if (graph && !ReadValue(*graph, action->graph))
      LogWarning("{}: the graph of {} isn't there", file, EnumName(action->state));
    manager->actionInfo.push_back(action);
  }
  return manager;
}
Ref<StateManagerGraph> StateManagerGraph::Read(const AssetFile& file) {
  return Read(ReadJson(file.content), file.name);
}
Json StateManagerGraph::Write() const {
  Json text;
  for (auto& action : actionInfo) {
    Json written;
    WriteValue(written["state"], action->state);
    if (action->graph) WriteValue(written["graph"], action->graph);
    // The list comes into being with the first action, so a manager without any is written as
    // null.
    text["actionInfo"].push_back(std::move(written));
  }
  return text;
}

// In templates ----------------------------------------------------------------------------------

namespace {
template <class T>
bool ReadGraph(const Json& json, Ref<T>& graph) {
  if (!json.is_object()) return engine::ReadValue<T>(json, graph);
  // Counts as read even when parts of it were wrong, since those are only reported and Read always
  // returns an object.
  graph = T::Read(json, "graph");
  return true;
}
template <class T>
void WriteGraph(Json& json, const Ref<T>& graph) {
  engine::WriteValue<T>(json, graph);
  // The engine's form comes first. Only when that leaves null is the graph written out in full.
  if (json.is_null() && graph) json = graph->Write();
}
}  // namespace
bool ReadValue(const Json& json, Ref<StateGraph>& graph) { return ReadGraph(json, graph); }
void WriteValue(Json& json, const Ref<StateGraph>& graph) { WriteGraph(json, graph); }
bool ReadValue(const Json& json, Ref<StateManagerGraph>& graph) { return ReadGraph(json, graph); }
void WriteValue(Json& json, const Ref<StateManagerGraph>& graph) { WriteGraph(json, graph); }
