/*
 * Gives nodes their common behaviour and translates them from and to JSON. Control runs forward: a
 * node enters, queues itself with its graph, and MoveNextNode leaves it and enters the places its
 * output lists. Values run backward, computed by the source node when someone asks. Node kinds
 * chain themselves into one list as their static objects are built, and reading or writing a node
 * means passing a visitor through its Fields.
 */
#include "battle/graph/node.hpp"

#include <nlohmann/json.hpp>

#include "battle/graph/state_graph.hpp"
#include "battle/unit/unit.hpp"

// Running ---------------------------------------------------------------------------------------

void BaseNode::OnEnter() { graph->add_.push_back(this); }
void BaseNode::OnExit() { graph->remove_.push_back(this); }
GraphValue BaseNode::GetValue() {
  LogWarning("No GetValue(NodePort port) override defined for {}", type ? type->name : "a node");
  return {};
}

UnitLogic* BaseNode::GetUnitLogicInfo() const { return graph->logic.get(); }
EUNIT_STATE BaseNode::GetStateType() const { return graph->state; }
int BaseNode::GetSkillID() const { return graph->skillID; }
std::int64_t BaseNode::SkillArg(int effectArg, ESKILL_EFFECT_TYPE kind) const {
  auto* unit = GetUnitLogicInfo();
  // No unit and no such number both give 0, so callers can calculate without a check.
  return unit ? unit->skills.TryGetSkillArg(GetStateType(), GetSkillID(), effectArg, kind).value_or(0) : 0;
}
float BaseNode::SkillRate(int effectArg, ESKILL_EFFECT_TYPE kind) const {
  return Extension::PPMToFloat(SkillArg(effectArg, kind));
}
float BaseNode::Mirrored(float x) const {
  auto* unit = GetUnitLogicInfo();
  return unit && unit->looks.IsLeft() ? -x : x;
}

void BaseNode::MoveNextNode(const OutPort& output) {
  // Leaving comes first, so that an output leading back to this node queues it again only after
  // its exit.
  OnExit();
  for (std::size_t i = 0; i < output.to.size(); ++i) graph->Enter(output.to[i]);
}
GraphValue BaseNode::Ask(std::int32_t node) const {
  auto& source = graph->nodes[std::size_t(node)];
  // An empty place answers with no value, which Pull turns into an empty input.
  return source ? source->GetValue() : GraphValue();
}

// Kinds -----------------------------------------------------------------------------------------

namespace {
// Set to null before any constructor runs, so nodes can register from other source files in
// whatever order these are initialized.
const NodeType* types;
}
// Puts the new kind in front: after A and then B the list is B, A. The object is linked, not
// copied, so it has to live as long as the program.
void NodeType::Register() { next = std::exchange(types, this); }
const NodeType* NodeType::First() { return types; }
const NodeType* NodeType::Find(std::string_view wanted) {
  for (auto* type = types; type; type = type->next) if (wanted == type->name) return type;
  return nullptr;
}

// Nodes as text ---------------------------------------------------------------------------------

const Json* GraphReader::Member(const char* name) {
  // Noted even when the text lacks it, since known_ collects what the node accepts. ReportUnknown
  // relies on that and must come after Fields.
  known_.push_back(name);
  return engine::JsonMember(values_, name);
}
void GraphReader::Check(const char* name, bool good) const {
  if (!good) LogWarning("{}: {} has a wrong value", where_, name);
}

void GraphReader::operator()(const char* name, OutPort& output) {
  auto* found = Member(name);
  if (!found) return;
  std::vector<std::string> names(1);
  // Takes one name or a list of them: "walk" as well as ["strike", "sound"].
  if (!ReadValue(*found, names[0]) && !ReadValue(*found, names)) return Check(name, false);
  for (auto& next : names)
    if (auto place = places_.find(next); place != places_.end()) output.to.push_back(place->second);
    else LogWarning("{}: {} leads to \"{}\", which isn't there", where_, name, next);
}
bool GraphReader::Connect(const char* name, const Json& value, std::int32_t& from, std::size_t kind) {
  auto& first = value.is_array() && !value.empty() ? value[0] : value;
  std::string source;
  // Not a text, so no node's name: the caller then tries it as a plain value. An unknown name
  // still returns true, and the input stays unconnected with its own value.
  if (!ReadValue(first, source)) return false;
  if (auto place = places_.find(source); place != places_.end()) {
    from = place->second;
    links.push_back({place->second, name, kind});
  } else {
    LogWarning("{}: {} asks \"{}\", which isn't there", where_, name, source);
  }
  return true;
}
void GraphReader::ReportUnknown() const {
  for (auto& [name, value] : values_.items())
    if (name != "type" && name != "name" && std::find(known_.begin(), known_.end(), name) == known_.end())
      LogWarning("{} has no \"{}\"", where_, name);
}

void GraphWriter::operator()(const char* name, OutPort& output) {
  // Writes a list even for one name, which the reader accepts. An output that leads nowhere leaves
  // no member at all.
  for (auto place : output.to) values_[name].push_back(names_[place]);
}
