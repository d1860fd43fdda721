#pragma once
// Drives the whole client: a web server that holds the sample world, a folder for what the client keeps, and
// frames until something happens.
#include <chrono>
#include <nlohmann/json.hpp>

#include "./engine/small_server.hpp"
#include "core/app_config.hpp"

struct World {
  std::atomic<int> files = 0;
  std::atomic<bool> down = false;
  std::string root;
  Json service;                               // the answer to the question how it stands; change it before it is asked
  SmallServer server{[this](auto& request) { return Answer(request); }};

  World() {
    root = server / "";
    auto strings = ReadJson(ReadFile("build/content/network/service_strings.json").value());
    service = {{"serviceInfo", {{"ClientState", 0}, {"CDNInfo", root}}},
               {"serviceState", {{"ServiceState", 1}}},
               {"serviceStringTable", strings},
               {"serverStringTable", strings}};
    App() = {};
    App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
    App().serviceUrl = server / "Service";
  }
  ~World() { fs::remove_all(App().saveFolder); }

  std::string Answer(const std::string& request) {
    if (down) return Http(503, "");
    if (request.starts_with("POST /Service/PostServiceInfoV2/")) return Http(200, service.dump());
    auto path = request.substr(5, request.find(' ', 5) - 5);
    auto file = SafeJoin("build/content/network", path);
    auto content = file ? ReadFile(*file) : std::nullopt;
    ++files;
    return content ? Http(200, *content) : Http(404, "");
  }
};

// Frames until it happens; the servers need real time.
inline bool Happens(std::function<bool()> what) {
  for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(40); std::chrono::steady_clock::now() < end; usleep(500)) {
    Loop::Frame(0.05);
    if (what()) return true;
  }
  return false;
}
template <class T>
T* Seen() {
  T* found = nullptr;
  Happens([&] { return found = Scene::FindFirst<T>(); });
  return found;
}
inline bool Reaches(const char* scene) { return Happens([=] { return Scene::Active().name == scene; }); }
