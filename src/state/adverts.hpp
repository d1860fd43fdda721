#pragma once
// Adverts that a player watches for a reward: here only the consent and start that the boot waits for.
#include "core/managers.hpp"

class MobileAdsManager {
 public:
  bool isReady = false;     // the consent is settled
  bool isComplete = false;  // adverts can be asked for
  std::string failText;     // shown when an advert fails

  void Init() { Start(Settle(isReady)); }
  void InitAds() { Start(Settle(isComplete)); }
  static bool CheckActiveAdFreeForShop();    // goods that an advert pays for can be had on this device
  static bool isClientAdLockEvent();         // adverts are switched off for a time
  void SetADFailString(std::string text) { if (!text.empty()) failText = std::move(text); }

 private:
  static Task<> Settle(bool& done) { co_await NextFrame(); done = true; }  // there is no advert service here
};

namespace Managers {
inline MobileAdsManager& MobileAds() { return Get<MobileAdsManager>(); }
}
