#pragma once
// What shines for a moment because something was won
#include "engine/node.hpp"
#include "engine/task.hpp"

inline Task<> ShineFor(Handle<Node> light, double seconds) {
  light->SetActive(true);
  co_await Seconds(seconds);
  if (light) light->SetActive(false);
}
