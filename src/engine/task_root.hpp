#pragma once
// The record of a task that nobody awaits. Only the engine's own sources use it.
#include "engine/task.hpp"

namespace engine::detail {

struct Root {
  Root(Task<> work, Component* owner, bool whileActive, std::source_location from);
  // Starts the work and keeps it until it ends; none when it is over already.
  static Root* Keep(Task<> work, Component* owner, bool whileActive, std::source_location from);

  Root*& First();            // of the list that it is in: its owner's, or that of tasks on their own
  void Enlist();
  void Drop();               // ends it where it waits, as soon as no task runs

  Task<> work;
  Component* owner;
  bool whileActive;
  std::source_location from;
  bool dropped = false;
  Root* next = nullptr;
  Root* previous = nullptr;
};

void DropStarted();          // the tasks on their own
bool FreeDropped();          // before the components that they may touch on their way out; false: a task runs

}  // namespace engine::detail

namespace engine {
std::size_t WaitingTasks();  // to find what was left behind
}
