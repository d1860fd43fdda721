#pragma once
// Drives the whole client against the sample world's server, frame by frame until something happens.
#include "application.hpp"
#include "core/app_config.hpp"
#include "core/patch/patcher_state.hpp"
#include "model/field_value.hpp"
#include "server/server.hpp"
#include "state/local_data.hpp"
#include "state/tables/load.hpp"
#include "state/user_info.hpp"

enum class Content { Shipped, Downloaded };   // came whole with the program, or is fetched as by players

struct World {
  sample::SampleServer server;                // goes on when the client is started again
  std::unique_ptr<Application> application;

  explicit World(Content content = Content::Shipped) {
    Loop::Exit();                             // what other tests of this program have left
    ZKPatcher::My().downloader.DropWaiting();
    Forget();
    App() = {};
    App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
    if (content == Content::Shipped) ShipAll();
    UseServer(server.Address("Service"));
    server.game.asked.Subscribe(NothingIsLeftOut);
    application = std::make_unique<Application>();
    LocalData::Set(LocalData::KeyType::AncientMovie, 111);  // it would play before all else
  }
  void Restart() {                            // of the client; the device keeps what it kept
    Loop::Exit();
    application.reset();
    Forget();
    application = std::make_unique<Application>();
  }
  ~World() {
    Loop::Exit();
    application.reset();
    fs::remove_all(App().saveFolder);
  }
  World(const World&) = delete;

 private:
  static void ShipAll() {
    auto made = fs::absolute("build/content"), network = made / "network", package = fs::path(App().saveFolder) / "package";
    fs::create_directories(package / "linux");
    fs::create_symlink(made / "package/resources", package / "resources");
    fs::create_symlink(network / "movie", package / "movie");
    for (auto& bundles : fs::directory_iterator(network / "linux"))
      fs::create_symlink(bundles.path(), package / "linux" / bundles.path().filename());
    for (auto& list : {network / "downloadInfo_linux.bson", network / "copy_movie.bson",
                       made / "package/linux/default_asset_json.bson"})
      fs::create_symlink(list, package / "linux" / list.filename());
    App().packageFolder = package.string();
  }
  static void NothingIsLeftOut(const std::string& name, const Record& request) {  // servers count what is empty, too
    for (auto& field : request.Type().fields)
      VisitField(request, field, [&](auto& value) {
        if constexpr (requires { value.Present(); }) EXPECT_TRUE(value.Present()) << name << ' ' << field.name;
      });
  }
  static void Forget() {                      // what lives as long as the program
    DataManager::loadState = {};              // the texts are the application's own
    ZKUserInfo::my = {};
  }
};

inline bool Happens(std::function<bool()> what) {
  for (int frame = 0; frame < 15'000; ++frame, usleep(500)) {  // counted, so that a busy machine has longer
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
inline bool Decide(const char* button) {       // where something failed that no popup can tell of
  Node* panel = nullptr;
  return Happens([&] { return panel = Scene::Persistent().root().Child("FailurePanel"); }) &&
         (panel->Find(button)->Get<Button>()->Click(), true);
}
inline bool Reaches(const char* scene) { return Happens([=] { return Scene::Active().name == scene; }); }
