#pragma once
// Shorthands of screens for scene objects and their components.
#include "client.hpp"

namespace Extension {

// Copies the object of a component and adds the copy to a list; none when the original is gone.
template <class List, class T>
T* AddGameObject(List& list, const Handle<T>& origin, Node* parent = nullptr) {
  if (!origin) return nullptr;
  T* copy = origin->node().Copy(parent).template Get<T>();
  list.push_back(copy);
  return copy;
}

// Destroys the objects of all components in a map, which keeps its entries.
template <class Map>
void Destory(const Map& map, bool immediately = false) {
  for (auto& [key, component] : map)
    if (component) immediately ? component->node().DestroyNow() : component->node().Destroy();
}

// The first component of that type whose object has the name; without a name any will do. Recursive:
// the object itself and all active ones below, else its children.
template <class T>
T* FindChild(const Node* node, std::string_view name = {}, bool recursive = false) {
  if (!node) return nullptr;
  T* found = nullptr;
  auto missing = [&](Node& at) { return !(found = name.empty() || at.name == name ? at.Get<T>() : nullptr); };
  if (recursive) node->Walk(Hidden::Skip, missing);
  else
    for (std::size_t i = 0; i < node->ChildCount() && missing(node->ChildAt(i)); ++i) {
    }
  return found;
}
inline Node* FindChild(const Node* node, std::string_view name = {}, bool recursive = false) {
  return FindChild<Node>(node, name, recursive);
}

// Is there and switched on, whatever its parents are.
inline bool IsValid(const Handle<Node>& node) { return node && node->ActiveSelf(); }

}  // namespace Extension
