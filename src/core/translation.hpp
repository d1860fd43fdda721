#pragma once
// Machine translation of what a player reads, into the language of the device. There may be none.
#include "core/managers.hpp"

class TranslationManager {
 public:
  // Calls back from the frame loop, or at once with what it still knows.
  virtual void HandleTranslate(const std::string& text, std::function<void(const std::string&)> translated, Define::TranslationType way,
                               Define::TranslationOrderType order) = 0;

 protected:
  ~TranslationManager() = default;
};
