/*
 * Keeps one graph for each key until Clear; adding under a taken key throws and leaves the first
 * in place, and an unknown key gives null.
 */
#include "battle/presentation/passive_registry.hpp"

namespace {
std::map<std::int64_t, Ref<StateGraph>> passiveList;
}

namespace PassiveCollect {

void Clear() { passiveList.clear(); }
void AddPassive(std::int64_t key, Ref<StateGraph> passive) {
  if (!passiveList.emplace(key, std::move(passive)).second) throw std::invalid_argument(fmt::format("there is a passive {} already", key));
}
Ref<StateGraph> GetPassive(std::int64_t key) {
  auto found = passiveList.find(key);
  return found == passiveList.end() ? nullptr : found->second;
}

}  // namespace PassiveCollect
