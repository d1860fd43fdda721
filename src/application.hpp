#pragma once
// The whole client: its managers, made and started in the order in which they rely on each other.
#include "core/managers.hpp"

class Application {
 public:
  Application();
  ~Application();
  void Boot();          // opens the first scene

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};
