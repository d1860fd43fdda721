/*
 * Keeps one set of settings for the whole program, which a file or a chosen server can change
 * while the rest keeps its value.
 */
#include "core/app_config.hpp"

#include <nlohmann/json.hpp>

AppConfig& App() {
  static AppConfig config;
  return config;
}

void UseServer(const std::string& service) {
  auto host = service.substr(0, service.rfind('/'));
  App().serviceUrl = service;
  App().webHost = host;
  App().storeUrl = host + "/Store";
  App().translationUrl = host + "/Translation";
}

void ReadAppConfig(const fs::path& file) {
  auto text = ReadFile(file);
  if (!text) return;
  if (!Guarded(file.string(), [&] {
        if (!ReadValue(ReadJson(*text), App())) LogWarning("{} has a value of the wrong kind", file.string());
      }))
    LogWarning("{} is not used", file.string());
}
