/*
 * Tells which build and store the client runs as by comparing the application id with four fixed
 * ones, looks up the country of the device's address at the web host, and applies resolution and
 * frame rate. The build checks and the store choice rest on the same ids, so a new id has to be
 * entered in both.
 */
#include "core/device_manager.hpp"

#include "core/app_config.hpp"
#include "engine/draw/app.hpp"
#include "engine/draw/window.hpp"
#include "engine/http.hpp"

namespace {
constexpr const char *GoogleStore = "com.zelvworks.hlv", *GoogleStoreGlobal = "global.zelvworks.hlv",
                     *OneStore = "com.zelvworks.hlvone", *GalaxyStore = "com.zelvworks.hlvgalaxy";
}

bool DeviceManager::CheckKoreanBuild() const {
  return App().applicationId == GoogleStore || IsOneStoreApp() || IsGalaxyStoreApp();
}
bool DeviceManager::CheckGlobalBuild() const { return App().applicationId == GoogleStoreGlobal; }
bool DeviceManager::IsOneStoreApp() const { return App().applicationId == OneStore; }
bool DeviceManager::IsGalaxyStoreApp() const { return App().applicationId == GalaxyStore; }
bool DeviceManager::IsOnPCForGooglePlayGames() const { return App().pcGooglePlay; }

Defines::MarketType DeviceManager::MartketType() const {
  using enum Defines::MarketType;
  // Both Google ids count as AOS; an id that matches none of the four ends as None.
  if (App().applicationId == GoogleStore || CheckGlobalBuild()) return AOS;
  return IsOneStoreApp() ? ONESTORE : IsGalaxyStoreApp() ? GALAXYSTORE : None;
}

Task<std::string> DeviceManager::GetIPCountryCode(int timeout) const {
  HttpRequest request({.url = App().webHost + "/Country", .timeout = double(timeout)});
  co_await request.Finished();
  auto answer = request.Ok() ? request.Text() : "";             // "1;FR;FRA;France"
  auto begin = answer.find(';');
  // In "1;FR;FRA;France" the semicolons stand at 1 and 4, so two characters from 2 on are taken:
  // "FR". A failed request leaves an empty answer without a semicolon, which gives "".
  co_return begin == answer.npos ? "" : answer.substr(begin + 1, answer.find(';', begin + 1) - begin - 1);
}

void DeviceManager::SetScreenResolution(std::int64_t level) {
  constexpr int lines[] = {540, 720, 900, 1080};
  // Levels 0 to 2 choose 540, 720 and 900 lines; other levels, negative ones too, and the PC get
  // 1080.
  Window::SetLines(level >= 0 && level < 3 && !IsOnPCForGooglePlayGames() ? lines[level] : lines[3]);
}
void DeviceManager::SetTargetFrameRate(int rate) {
  targetFrameRate = rate;
  SetFrameRate(rate);
}
