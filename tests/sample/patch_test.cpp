// A fresh device gets the sample world from a web server, reads its tables, and finds it there the next time.
#include <gtest/gtest.h>

#include "../engine/small_server.hpp"
#include "core/app_config.hpp"
#include "core/assets/asset.hpp"
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher.hpp"
#include "core/resource_manager.hpp"
#include "core/service_info.hpp"
#include "engine/assets/sprite.hpp"
#include "state/tables/load.hpp"

namespace {

// A small web server hands out the built content, and a device with an empty folder patches itself
// from it. The test first downloads what is listed, then loads an atlas and the tables from it,
// and at last asks for the list again. Each asynchronous step is run to its end before the next
// begins, since every stage builds on the files of the one before.
std::string Served(const std::string& request) {
  auto path = request.substr(5, request.find(' ', 5) - 5);  // GET /path HTTP/1.1
  // A path that can't be joined and a file that can't be read both end as an empty value, and so
  // as a 404.
  auto file = SafeJoin("build/content/network", path);
  auto content = file ? ReadFile(*file) : std::nullopt;
  return content ? Http(200, *content) : Http(404, "");
}

// Keeps the loop running until the task is done and reports its failure as text. A fatal failure
// leaves only this function, not the test that called it.
void Complete(Task<> task) {
  RunUntil([&] { return task.Done(); });
  ASSERT_TRUE(task.Done());
  if (task.Failure()) FAIL() << Describe(task.Failure());
}

}  // namespace

TEST(SampleWorld, IsPatchedOntoAFreshDevice) {
  SmallServer server(Served);
  ServiceInfoManager service;
  Managers::Set<ServiceInfoManager>(&service);
  // A new name for each run gives a folder that no earlier run has filled.
  App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
  ZKAssetPath::SetSourceAssetBundleURL(server / "");

  Complete(ZKPatcher::UpdateAssetBundle());
  ZKPatcher::UpdatePatch();
  EXPECT_GT(ZKPatcher::GetDownloadList().size(), 50u);
  EXPECT_FALSE(ZKPatcher::GetDownloadList(Defines::AssetbundleLabel::OPTIONAL).empty());
  EXPECT_TRUE(fs::exists(ZKAssetPath::downloadTargetMovie() / "intro.mp4"));  // out of the package
  // Begins at 1, so that the check fails if the progress is never reported.
  std::uint64_t left = 1;
  Complete(ZKPatcher::DownloadPatchAssetBundle([&](auto done, auto all) { left = all - done; }));
  EXPECT_EQ(left, 0u);

  Ref<SpriteAtlas> icons;
  // The lambda has a name because its coroutine uses the captures after it was suspended, so the
  // closure must live until the task is done.
  auto load = [&]() -> Task<> {
    icons = co_await ZKAsset::LoadAsset<SpriteAtlas>("ui/scene/typeicon", "ui^scene^typeicon^sa.spriteatlas");
  };
  Complete(load());
  ASSERT_TRUE(icons);
  EXPECT_TRUE(icons->Find("typeicon_class_0_a"));

  ResourceManager resources;
  // The source of the texts has to be registered before the tables are loaded.
  Managers::Set<TextAssets>(&resources);
  Complete(DataManager::LoadScript());
  EXPECT_TRUE(DataManager::loadState.loadingComplete);
  EXPECT_GT(Tables().AFKTraningFloor.Count(), 0u);
  EXPECT_GT(Tables().PartyFormation.Count(), 0u);

  // The same two steps as at first, now with the files in place, must leave nothing to download.
  Complete(ZKPatcher::UpdateAssetBundle());
  ZKPatcher::UpdatePatch();
  EXPECT_TRUE(ZKPatcher::GetDownloadList().empty());
  fs::remove_all(App().saveFolder);
}
