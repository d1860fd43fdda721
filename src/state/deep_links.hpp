#pragma once
// The link that opened the program: once the player stands in the scene that it names, it opens a screen there.
#include "core/managers.hpp"

class AdjustDeeplinkManager {
 public:
  void Init(const std::string& openedBy);         // empty: no link did
  void OnDeepLinkActivated(const std::string& url);
  bool TriggerDeeplink(Define::Scene scene);      // whether it opened something; it does so once

 private:
  Define::DeepLinkTrigger trigger_{};
  Define::Scene scene_{};
  bool pending_ = false;
};

namespace Managers {
inline AdjustDeeplinkManager& DeepLink() { return Get<AdjustDeeplinkManager>(); }
}
