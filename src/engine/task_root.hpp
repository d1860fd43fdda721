#pragma once
// The record of a task that nobody awaits. Only the task and node sources use it.
#include "engine/task.hpp"

namespace engine::detail {

struct Root {
  Root(Task<> work, Component* owner, bool whileActive, std::source_location from);
  static Root* Keep(Task<> work, Component* owner, bool whileActive, std::source_location from);  // none when it is over already

  Task<> work;
  Component* owner;
  bool whileActive;
  std::source_location from;
  bool dropped = false;
  Root* next = nullptr;      // in its owner's list
  Root* previous = nullptr;
};

std::size_t WaitingTasks();  // to find what was left behind

}  // namespace engine::detail
