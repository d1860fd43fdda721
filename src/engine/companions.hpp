#pragma once

namespace engine {

// For a component that works with another one on the same object: who makes templates lets it add that one.
struct HasCompanions {
  virtual void AddCompanions() = 0;

 protected:
  ~HasCompanions() = default;
};

}  // namespace engine
