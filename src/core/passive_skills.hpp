#pragma once
// The state graphs of the passive skills. They load together with the static game data.
#include "client.hpp"

class PassiveSkills {
 public:
  virtual Task<> Load() = 0;

 protected:
  ~PassiveSkills() = default;
};
