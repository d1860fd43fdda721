#pragma once
// The frame loop's lists of components whose hooks are to be called. Only the loop and nodes use it.
#include <vector>

#include "engine/node.hpp"

namespace engine {

struct Hooks {
  enum List { Fixed, Update, Late };

  static void Enter(Component& component);    // became active
  static void Leave(Component& component);    // hidden or destroyed
  static void Starts();                       // Start of whatever is new
  static void Run(List list);
  static void Free();                         // end of the frame: what was destroyed

  static void Bury(std::unique_ptr<Node> node);
  static void DestroyLater(Node& node);

  static void Failed(const char* hook, const Component& component);  // logs the present exception
};

std::size_t LivingObjects();                  // nodes, components and scenes, to find what was left behind

}  // namespace engine
