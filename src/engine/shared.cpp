#include "engine/shared.hpp"

namespace engine {

Shared::~Shared() = default;
void Retain(const Shared* s) noexcept { if (s) ++s->holders_; }
void Release(const Shared* s) noexcept { if (s && --s->holders_ == 0) delete s; }

const std::string& Text::None() {
  static const std::string none;
  return none;
}

}  // namespace engine
