#pragma once
// Limited shop packages that the player has earned and not received yet.
#include "core/managers.hpp"

class LimitPackages {
 public:
  virtual void LimitPackageReceiveOnlyAFK() = 0;  // asks the server for them, in the idle-training scene only

 protected:
  ~LimitPackages() = default;
};
