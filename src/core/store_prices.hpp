#pragma once
// What goods cost in the store of this build, as the store writes it: "$ 4.99".
#include "core/managers.hpp"

class StorePrices {
 public:
  virtual std::string PriceOf(std::int64_t shopUID) const = 0;

 protected:
  ~StorePrices() = default;
};
