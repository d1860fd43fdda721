#pragma once
// Translates what other players write into the language of the device.
#include "core/managers.hpp"

class TranslationManager {
 public:
  virtual Task<std::optional<std::string>> HandleTranslate(std::string text) = 0;  // none: there is no translation

 protected:
  ~TranslationManager() = default;
};

class NoTranslation final : public TranslationManager {  // without a service that translates
 public:
  Task<std::optional<std::string>> HandleTranslate(std::string) override { co_return std::nullopt; }
};

namespace Managers {
inline TranslationManager& Translation() { return Get<TranslationManager>(); }
}
