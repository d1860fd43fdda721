#include "core/device_manager.hpp"

#include "core/app_config.hpp"

namespace {
constexpr const char *GoogleStore = "com.zelvworks.hlv", *GoogleStoreGlobal = "global.zelvworks.hlv", *OneStore = "com.zelvworks.hlvone",
                     *GalaxyStore = "com.zelvworks.hlvgalaxy";
}

bool DeviceManager::CheckKoreanBuild() const {
  auto& id = App().applicationId;
  return id == GoogleStore || id == OneStore || id == GalaxyStore;
}
bool DeviceManager::CheckGlobalBuild() const { return App().applicationId == GoogleStoreGlobal; }
