#pragma once
// What a unit does in one of its states, and which graph that is.
#include "battle/graph/node.hpp"
#include "engine/assets/bundle.hpp"

class EntryNode final : public BaseNode {     // where every run starts
 public:
  void OnEnter() override;
  OutPort output;
  template <class V> void Fields(V& v) { v("output", output); }
};

// A graph restarts from its EntryNode as long as its state lasts. What starts and leaves during a
// step changes the running nodes only after it. An asset never runs: each unit copies it.
class StateGraph final : public Shared {
 public:
  static Ref<StateGraph> Read(const Json& text, const std::string& file);  // reports what is wrong; the rest is kept
  static Ref<StateGraph> Read(const AssetFile& file);
  Json Write() const;
  Ref<StateGraph> Copy() const;

  void Init(UnitLogic& unit, EUNIT_STATE boundState);
  void FrameMove(float delta);
  void ReStart();
  void ClearData();                           // drops what runs, without a word to it
  bool IsEmptyUpdateNode() const { return current_.empty(); }
  template <class T>
  T* Find() const {                           // the first node of a class
    for (auto& node : nodes) if (auto* found = dynamic_cast<T*>(node.get())) return found;
    return nullptr;
  }

  std::vector<std::unique_ptr<BaseNode>> nodes;
  UnitRef logic;
  EUNIT_STATE state{};
  int skillID = 0;

 private:
  friend class BaseNode;
  void Enter(std::uint16_t place);
  std::vector<BaseNode*> current_, add_, remove_;
  int entered_ = 0;                           // nodes in this step: a circle that never waits is cut off
};

struct ActionInfo : Shared {
  EUNIT_STATE state{};
  Ref<StateGraph> graph;                      // none: the state counts as known, and leads to IDLE
};

class StateManagerGraph final : public Shared {
 public:
  // {"actionInfo": [{"state": "IDLE", "graph": {...}}]}
  static Ref<StateManagerGraph> Read(const Json& text, const std::string& file);
  static Ref<StateManagerGraph> Read(const AssetFile& file);
  Json Write() const;
  Ref<StateManagerGraph> Copy() const;        // its graphs are shared until Init

  void Init(UnitLogic& unit);                 // gives the unit its own copies
  void SetFindMissingStateFillUp(const StateManagerGraph& common, UnitLogic& unit);
  void ReplaceStateGraph(EUNIT_STATE state, const StateGraph& graph);  // by a copy
  StateGraph* GetGraph(EUNIT_STATE state) const;
  void ChangeState(EUNIT_STATE state);        // from the next step on
  void FrameMove(float delta);

  std::vector<Ref<ActionInfo>> actionInfo;

 private:
  ActionInfo* Find(EUNIT_STATE state) const;
  UnitRef logic_;
  EUNIT_STATE prevState_ = EUNIT_STATE::DESTORY;
  Ref<ActionInfo> currentAction_, nextAction_;
};

// In templates a graph stands as it is written above, or as the address of an asset: "bundle:asset".
bool ReadValue(const Json& json, Ref<StateGraph>& graph);
void WriteValue(Json& json, const Ref<StateGraph>& graph);
bool ReadValue(const Json& json, Ref<StateManagerGraph>& graph);
void WriteValue(Json& json, const Ref<StateManagerGraph>& graph);

template <class T>
NodeRef<T>::NodeRef(T* node) : graph_(node ? node->graph : nullptr), node_(node) {}
