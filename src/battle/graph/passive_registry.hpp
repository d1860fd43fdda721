#pragma once
// The graphs of all passive skills, by the ids that stats name.
#include "battle/graph/state_graph.hpp"
#include "core/passive_skills.hpp"

namespace PassiveCollect {

void Clear();
void AddPassive(std::int64_t key, Ref<StateGraph> passive);  // throws for a key that is taken
Ref<StateGraph> GetPassive(std::int64_t key);                // none when there is none

}  // namespace PassiveCollect

class PassiveGraphs final : public PassiveSkills {
 public:
  Task<> Load() override;
};
