#pragma once
// What the client knows of the device and of the build it runs as.
#include "core/managers.hpp"

class DeviceManager {
 public:
  // Each build has an application id of its own; all others are neither Korean nor global.
  bool CheckKoreanBuild() const;
  bool CheckGlobalBuild() const;
  bool IsOneStoreApp() const;
  bool IsGalaxyStoreApp() const;
  bool IsOnPCForGooglePlayGames() const;
  Defines::MarketType MartketType() const;  // the store that this build is of

  // Where this device's address is from; "" when nobody tells in time.
  Task<std::string> GetIPCountryCode(int timeout) const;

  void SetScreenResolution(std::int64_t level);  // of the graphics option: 540, 720, 900 or 1080 lines
  void SetTargetFrameRate(int rate);
  int targetFrameRate = 30;       // as the options ask
};

namespace Managers {
inline DeviceManager& Device() { return Get<DeviceManager>(); }
}
