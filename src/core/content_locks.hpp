#pragma once
// Content that a player has not reached yet.
#include "core/managers.hpp"

class ContentLocks {
 public:
  // True when the content is open, and then it is no longer new; else the player is told what opens it.
  virtual bool Enter(Defines::ContentsOpenType content) = 0;

 protected:
  ~ContentLocks() = default;
};
