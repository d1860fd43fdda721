// From the first picture to the sign-in scene, against a web server that holds the sample world.
#include <gtest/gtest.h>

#include <chrono>
#include <nlohmann/json.hpp>

#include "../engine/small_server.hpp"
#include "core/app_config.hpp"
#include "core/application.hpp"
#include "core/boot/notices.hpp"
#include "core/patch/patcher.hpp"
#include "core/service_info.hpp"
#include "model/json.hpp"
#include "net/auth/terms.hpp"
#include "tables/load.hpp"

namespace {

struct World {
  std::atomic<int> files = 0;
  std::atomic<bool> down = false;
  std::string root;
  SmallServer server{[this](auto& request) { return Answer(request); }};

  World() {
    root = server / "";
    App() = {};
    App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
    App().serviceUrl = server / "Service";
  }
  ~World() { fs::remove_all(App().saveFolder); }

  std::string Answer(const std::string& request) {
    if (down) return Http(503, "");
    if (request.starts_with("POST /Service/PostServiceInfoV2/")) return Http(200, Service());
    auto path = request.substr(5, request.find(' ', 5) - 5);
    auto file = SafeJoin("build/content/network", path);
    auto content = file ? ReadFile(*file) : std::nullopt;
    ++files;
    return content ? Http(200, *content) : Http(404, "");
  }
  std::string Service() const {
    return Json{{"serviceInfo", {{"ClientState", 0}, {"CDNInfo", root}}}, {"serviceState", {{"ServiceState", 1}}}}.dump();
  }
};

// Frames until it happens; the web server needs real time.
bool Happens(std::function<bool()> what) {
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
bool Reaches(const char* scene) { return Happens([=] { return Scene::Active().name == scene; }); }

}  // namespace

TEST(Boot, AFreshDeviceReachesTheSignInSceneAndASecondStartDownloadsNothing) {
  World world;
  Application application;
  application.Boot();
  auto* terms = Seen<TermsUI>();
  ASSERT_TRUE(terms);
  Loop::Frames(2, 0.05);
  EXPECT_FALSE(terms->startBtn->IsInteractable());
  terms->autoAgreementBtn->Click();
  auto* notice = Seen<PopupOptionalDownload>();
  ASSERT_TRUE(notice);
  Loop::Frames(2, 0.05);
  notice->confirmBtn->Click();
  EXPECT_TRUE(Reaches("AuthScene"));
  EXPECT_TRUE(DataManager::loadState.loadingComplete);
  EXPECT_EQ(Prefs::GetInt("HLV_TERM_CHECK"), 1);

  int downloaded = world.files;
  EXPECT_GT(downloaded, 50);
  application.Boot();
  EXPECT_TRUE(Reaches("StartScene"));
  notice = Seen<PopupOptionalDownload>();  // what is optional is still missing
  ASSERT_TRUE(notice);
  Loop::Frames(2, 0.05);
  notice->confirmBtn->Click();
  EXPECT_TRUE(Reaches("AuthScene"));
  EXPECT_EQ(world.files - downloaded, 3);  // only the lists
}
