// From the first picture to the sign-in scene, against a web server that holds the sample world.
#include <gtest/gtest.h>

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

template <class T>
T* Seen(double seconds = 60) {  // for a component to be seen
  for (double t = 0; t < seconds; t += 0.05) {
    Loop::Frame(0.05);
    usleep(200);  // the web server runs in another thread
    if (auto* found = Scene::FindFirst<T>()) return found;
  }
  return nullptr;
}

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
  for (int i = 0; i < 5000 && Scene::Active().name != "AuthScene"; ++i) { Loop::Frame(0.05); usleep(200); }
  EXPECT_EQ(Scene::Active().name, "AuthScene");
  EXPECT_TRUE(DataManager::loadState.loadingComplete);
  EXPECT_EQ(Prefs::GetInt("HLV_TERM_CHECK"), 1);

  int downloaded = world.files;
  EXPECT_GT(downloaded, 50);
  application.Boot();
  for (int i = 0; i < 5000 && Scene::Active().name != "StartScene"; ++i) Loop::Frame(0.05);
  for (int i = 0; i < 5000 && Scene::Active().name != "AuthScene"; ++i) {
    Loop::Frame(0.05);
    usleep(200);
    if (auto* box = Scene::FindFirst<PopupOptionalDownload>()) box->confirmBtn->Click();  // what is optional is still missing
  }
  EXPECT_EQ(Scene::Active().name, "AuthScene");
  EXPECT_EQ(world.files - downloaded, 3);  // only the lists
}
