#pragma once
// The nodes of a unit's graphs. A node does one thing: it asks, picks a target, strikes, waits, and
// steps on to whatever its outputs lead to.
//
//   {"nodes": [
//     {"type": "EntryNode", "output": "near"},
//     {"name": "near", "type": "CheckUnitMoveNode", "outputTrue": "walk", "outputFalse": ["strike", "sound"]},
//     {"name": "strike", "type": "ExecuteAttackEnemyNode", "damage": 1.5, "isFixedValue": true, "target": "enemy"},
//     {"name": "enemy", "type": "GetAttackTargetNode"}, ...]}
//
// An output names the nodes that it starts, in that order. An input names the node whose value it
// takes, or holds the value itself.
//
// A kind of node is a class with its settings and ports as members, all named in Fields, and one line
// in its source file. What has no output of its own to choose derives from one of the shapes in
// graph/shapes.hpp:
//
//   struct AddSPNode final : ActNode {
//     int addSP = 100;
//     void Act(UnitLogic& unit) override { unit.owner->AddSP(addSP); }
//     template <class V> void Fields(V& v) { ActNode::Fields(v); v("addSP", addSP); }
//   };
//   static const RegisteredNode<AddSPNode> addSPNode("AddSPNode");
//
// Every unit runs its own copy of a graph, so members may keep what a run needs; OnEnter resets it.
#include <map>
#include <memory>
#include <variant>

#include "battle/types.hpp"

class BaseNode;

// A node held from outside its graph, such as the settings of a hit area: the graph lives as long.
template <class T>
class NodeRef {
 public:
  NodeRef() = default;
  NodeRef(std::nullptr_t) {}
  NodeRef(T* node);
  template <class D>
  NodeRef(const NodeRef<D>& other) : graph_(other.Graph()), node_(other.get()) {}
  T* get() const { return node_; }
  T* operator->() const { return node_ ? node_ : throw Absent(); }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return node_; }
  const Ref<StateGraph>& Graph() const { return graph_; }

 private:
  Ref<StateGraph> graph_;
  T* node_ = nullptr;
};

// What flows through value ports.
using GraphValue = std::variant<std::monostate, bool, int, float, Vec2, Vec3, UnitRef, UnitList, NodeRef<BaseNode>>;
template <class T, class... Kinds>
constexpr std::size_t KindAmong(const std::variant<Kinds...>*) {
  std::size_t kind = 0;
  (void)((std::is_same_v<T, Kinds> || (++kind, false)) || ...);
  return kind;
}
template <class T>
inline constexpr std::size_t ValueKind = KindAmong<T>(static_cast<const GraphValue*>(nullptr));
template <class T>
inline constexpr std::size_t ValueKind<NodeRef<T>> =
    KindAmong<NodeRef<BaseNode>>(static_cast<const GraphValue*>(nullptr));
template <class T>
inline constexpr bool IsPlainValue = ValueKind<T> < ValueKind<UnitRef>;  // can stand in a text

// Leads on to other nodes, by their places in the graph.
struct OutPort { std::vector<std::uint16_t> to; };

// What a port keeps: the value, but of a node only its place, since a graph mustn't keep itself alive.
template <class T>
struct Kept { using Type = T; };
template <class T>
struct Kept<NodeRef<T>> {
  class Type {
   public:
    Type(T* node = nullptr) : node_(node) {}
    operator NodeRef<T>() const { return node_; }
    T* get() const { return node_; }
    T* operator->() const { return node_ ? node_ : throw Absent(); }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return node_; }

   private:
    T* node_;
  };
};

// Takes the value of another node. Without a connection its own value counts; a connected node that
// answers nothing, or something else, makes it empty.
template <class T>
struct InPort {
  using Value = typename Kept<T>::Type;
  InPort(Value value = {}) : value(std::move(value)) {}
  Value value;
  std::int32_t from = -1;
  bool Connected() const { return from >= 0; }
};

class BaseNode {
 public:
  virtual ~BaseNode() = default;
  virtual void OnEnter();                     // it ticks from now on
  virtual void OnExit();                      // and no more
  virtual void FrameMove(float) {}            // each step while it ticks, and once with 0 on being entered
  virtual GraphValue GetValue();              // computed anew for every asker
  virtual std::size_t Gives() const { return 0; }  // the kind of that value

  UnitLogic* GetUnitLogicInfo() const;        // whose graph it is
  EUNIT_STATE GetStateType() const;
  int GetSkillID() const;
  // A number of the skill that the graph stands for; 0 when it has none
  std::int64_t SkillArg(int effectArg, ESKILL_EFFECT_TYPE kind) const;
  float SkillRate(int effectArg, ESKILL_EFFECT_TYPE kind) const;  // parts per million as a fraction

  template <class V> void Fields(V&) {}
  StateGraph* graph = nullptr;                // set by the graph
  const struct NodeType* type = nullptr;

 protected:
  void MoveNextNode(const OutPort& output);    // leaves, then enters what comes next, in order and to the end
  template <class T>
  const typename InPort<T>::Value& Pull(InPort<T>& input);  // asks the connected node and keeps the answer
  float Mirrored(float x) const;              // turned over for a unit that faces left

 private:
  GraphValue Ask(std::int32_t node) const;
};

// Kinds of nodes ----------------------------------------------------------------------------------

class GraphReader;
class GraphWriter;

struct NodeType {
  const char* name;
  std::unique_ptr<BaseNode> (*make)();
  std::unique_ptr<BaseNode> (*copy)(const BaseNode&);
  void (*read)(BaseNode&, GraphReader&);
  void (*write)(BaseNode&, GraphWriter&);
  const NodeType* next;
  static const NodeType* Find(std::string_view name);
  static const NodeType* First();

 protected:
  void Register();
};

// Fills a node's members from its text, and reports what is wrong.
class GraphReader {
 public:
  GraphReader(const Json& values, const std::map<std::string, std::uint16_t, std::less<>>& places, std::string where)
      : values_(values), places_(places), where_(std::move(where)) {}
  void operator()(const char* name, OutPort& output);
  template <class T>
  void operator()(const char* name, InPort<T>& input) {
    auto* found = Member(name);
    if (!found || Connect(name, *found, input.from, ValueKind<T>)) return;
    if constexpr (IsPlainValue<T>) Check(name, ReadValue(*found, input.value));
    else Check(name, false);
  }
  template <class T>
  void operator()(const char* name, T& value) { if (auto* found = Member(name)) Check(name, ReadValue(*found, value)); }
  void ReportUnknown() const;                 // members that the node doesn't have

  struct Link { std::uint16_t from; const char* input; std::size_t kind; };
  std::vector<Link> links;                    // for the check of their kinds once all nodes are read

 private:
  const Json* Member(const char* name);
  bool Connect(const char* name, const Json& value, std::int32_t& from, std::size_t kind);
  void Check(const char* name, bool good) const;

  const Json& values_;
  const std::map<std::string, std::uint16_t, std::less<>>& places_;
  std::string where_;
  std::vector<std::string_view> known_;
};

class GraphWriter {
 public:
  GraphWriter(Json& values, const std::vector<std::string>& names) : values_(values), names_(names) {}
  void operator()(const char* name, OutPort& output);
  template <class T>
  void operator()(const char* name, InPort<T>& input) {
    if (input.Connected()) WriteValue(engine::MakeMember(values_, name), names_[std::size_t(input.from)]);
    else if constexpr (IsPlainValue<T>) WriteValue(engine::MakeMember(values_, name), input.value);
  }
  template <class T>
  void operator()(const char* name, T& value) { WriteValue(engine::MakeMember(values_, name), value); }

 private:
  Json& values_;
  const std::vector<std::string>& names_;
};

template <class T>
struct RegisteredNode : NodeType {
  explicit RegisteredNode(const char* typeName) {
    name = typeName;
    make = []() -> std::unique_ptr<BaseNode> { return std::make_unique<T>(); };
    copy = [](const BaseNode& node) -> std::unique_ptr<BaseNode> {
      return std::make_unique<T>(static_cast<const T&>(node));
    };
    read = [](BaseNode& node, GraphReader& reader) { static_cast<T&>(node).Fields(reader); };
    write = [](BaseNode& node, GraphWriter& writer) { static_cast<T&>(node).Fields(writer); };
    Register();
  }
};

template <class T>
const typename InPort<T>::Value& BaseNode::Pull(InPort<T>& input) {
  if (!input.Connected()) return input.value;
  auto answer = Ask(input.from);
  if constexpr (requires(T t) { t.Graph(); }) {
    auto* node = std::get_if<NodeRef<BaseNode>>(&answer);
    input.value = node ? dynamic_cast<std::remove_reference_t<decltype(*input.value)>*>(node->get()) : nullptr;
  } else {
    auto* value = std::get_if<T>(&answer);
    input.value = value ? std::move(*value) : T();
  }
  return input.value;
}
