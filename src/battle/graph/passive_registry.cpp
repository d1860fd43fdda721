/*
 * Keeps one map, shared by the whole program, from a passive's id to its graph. Load first waits
 * for the asset and only then empties the map and fills it entry by entry, so an asset that can't
 * be loaded leaves the earlier graphs in place. GetPassive hands out the stored graph itself, not
 * a copy.
 */
#include "battle/graph/passive_registry.hpp"

#include "core/resource_manager.hpp"

namespace {

std::map<std::int64_t, Ref<StateGraph>> passiveList;

struct PassiveEntry {
  std::int64_t id = 0;
  Ref<StateGraph> graph;
  template <class V>
  void Fields(V& v) {
    v("id", id);
    v("graph", graph);
  }
};
struct PassiveAsset final : Component {
  Setting<std::vector<PassiveEntry>> passives{this, "passiveList"};
};
const Registered<PassiveAsset> registered("PassiveCollect");

}  // namespace

namespace PassiveCollect {

void Clear() { passiveList.clear(); }
void AddPassive(std::int64_t key, Ref<StateGraph> passive) {
  if (!passiveList.emplace(key, std::move(passive)).second)
    throw std::invalid_argument(fmt::format("there is a passive {} already", key));
}
Ref<StateGraph> GetPassive(std::int64_t key) {
  auto found = passiveList.find(key);
  return found == passiveList.end() ? nullptr : found->second;
}

}  // namespace PassiveCollect

Task<> PassiveGraphs::Load() {
  auto asset = co_await Managers::Resource().LoadAsyncGameObject("player/passive", "PassiveCollect.prefab");
  auto* all = asset ? asset->Original().Get<PassiveAsset>() : nullptr;
  if (!all) co_return;
  // Without this a second load would throw at the first id that it has in common with the one
  // before.
  PassiveCollect::Clear();
  for (auto& passive : all->passives.value) PassiveCollect::AddPassive(passive.id, passive.graph);
}
