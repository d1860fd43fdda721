/*
 * Writes bundles into a fresh temporary folder and loads them through ZKAsset, to check that loads
 * are shared, failures can be tried again, and assets age with release passes. Ship enters a
 * bundle and its needs in the patcher's records and writes its file; the loads return tasks, and
 * Wait turns the loop until one is done. Folder and records are renewed for each test.
 */
#include <gtest/gtest.h>

#include "core/app_config.hpp"
#include "core/assets/asset.hpp"
#include "core/option.hpp"
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher_state.hpp"
#include "core/resource_manager.hpp"

namespace {

// Answers each option that is asked for with the same number, which a test may change on the way.
struct Options : ZKOption {
  std::int64_t memory = -1;
  std::int64_t GetGamePlayOption(Defines::GamePlayOption, int) const override { return memory; }
  void FrameInit() override {}
};

struct AssetPools : testing::Test {
  AssetPools() {
    App().packageFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
    Managers::Set<ZKOption>(&options);
    ZKPatcher::My().record = New<AssetDonwloadInfo>();
    ZKPatcher::My().dependencies = New<AssetBundleDependencyInfo>();
  }
  ~AssetPools() override { fs::remove_all(App().packageFolder); }
  // Without assets only the records know the bundle and no file is written. A second call for the
  // same name replaces its entry.
  void Ship(const std::string& name, std::vector<std::string> needs, std::map<std::string, std::string> assets = {}) {
    auto entry = New<AssetBundleDependecy>();
    entry->dependencyList = List<Text>::Empty();
    for (auto& one : needs) entry->dependencyList.push_back(AssetBundlePool::KeyOf(one));
    ZKPatcher::My().dependencies->data.Make()[AssetBundlePool::KeyOf(name)] = entry;
    if (!assets.empty()) WriteBundle(ZKAssetPath::packageBundles() / AssetBundlePool::KeyOf(name), name, assets);
  }
  template <class T>
  T Wait(Task<T> task) {
    // At most 300 frames, three seconds of loop time; a task that is not done by then fails the
    // test.
    for (int i = 0; i < 300 && !task.Done(); ++i) Loop::Frame(0.01);
    EXPECT_TRUE(task.Done());
    return task.await_resume();
  }
  Options options;
};

}  // namespace

TEST_F(AssetPools, BundlesOpenOnceWithWhatTheyNeed) {
  // Both bundles name themselves among their needs, which must not make them wait for themselves.
  Ship("common", {"common"}, {{"a.txt", "common"}});
  Ship("ui/Box", {"common", "ui/box"}, {{"b.txt", "box"}});
  // Both loads start before either is waited for, and the names differ in case alone; they must
  // end in one bundle.
  auto first = ZKAsset::LoadAssetBundle("ui/Box"), second = ZKAsset::LoadAssetBundle("UI/box");
  auto box = Wait(std::move(first));
  ASSERT_TRUE(box);
  EXPECT_EQ(Wait(std::move(second)), box);
  EXPECT_TRUE(ZKAsset::Bundles().Find("common/root"));
  ResourceManager resources;
  EXPECT_EQ(Wait(resources.LoadScript("ui/box", "b")), "");
  EXPECT_FALSE(Wait(ZKAsset::LoadAssetBundle("unknown")));
}

TEST_F(AssetPools, WhatCouldNotBeHadIsAskedForAnew) {
  // Known to the records but without a file, so needy fails although its own file is there. Once
  // the file is written, the failure must not be remembered.
  Ship("lost", {});
  Ship("needy", {"lost"}, {{"a.txt", "a"}});
  EXPECT_FALSE(Wait(ZKAsset::LoadAssetBundle("needy")));
  Ship("lost", {}, {{"a.txt", "a"}});
  EXPECT_TRUE(Wait(ZKAsset::LoadAssetBundle("needy")));
}

TEST_F(AssetPools, LifeCountsAgeWithReleasePasses) {
  Ship("texts", {}, {{"a.txt", "a"}});
  // A bare pointer, kept for comparison: it does not hold the asset, so the pool alone keeps it
  // alive.
  auto* first = Wait(ZKAsset::LoadAsset<TextAsset>("texts", "a.txt", 2)).get();
  ASSERT_TRUE(first);
  ZKAsset::ReleaseReference();
  EXPECT_TRUE(ZKAsset::LoadDefaultAsset<TextAsset>("texts", "a.txt"));
  EXPECT_FALSE(Wait(ZKAsset::LoadAsset<Template>("texts", "a.txt")));  // of another kind
  options.memory = 1;
  for (int i = 0; i < 5; ++i) ZKAsset::ReleaseReference();
  // The same address shows that the asset outlived the passes and was not read anew.
  EXPECT_EQ(Wait(ZKAsset::LoadAsset<TextAsset>("texts", "a.txt", 1)).get(), first);
}

TEST_F(AssetPools, ALongTemplateIsReadOnceForAllWhoWait) {
  // Spaces before the JSON make the text long without changing what it means.
  std::string room(200'000, ' ');
  Ship("ui/long", {}, {{"good.prefab", room + R"({"name": "good"})"}, {"bad.prefab", room + "{"}});
  auto first = ZKAsset::LoadAsset<Template>("ui/long", "good.prefab");
  auto second = ZKAsset::LoadAsset<Template>("ui/long", "good.prefab");
  auto good = Wait(std::move(first));
  ASSERT_TRUE(good);
  EXPECT_EQ(good->Original().name, "good");
  EXPECT_EQ(Wait(std::move(second)), good);
  // The text breaks off after the brace; the load ends with null instead of an exception.
  EXPECT_FALSE(Wait(ZKAsset::LoadAsset<Template>("ui/long", "bad.prefab")));
}

TEST_F(AssetPools, ASpriteGetsItsPictureOnceItsBundleIsThere) {
  ResourceManager resources;
  // The atlas and its picture lie in one bundle, which nothing has loaded before LateSprite asks
  // for it. The area covers the whole 2 by 2 picture.
  Ship("ui/late", {},
       {{SpriteAtlas::TagOf("ui/late") + ".spriteatlas",
         R"({"sprites": {"one": {"picture": "a.png", "area": [0, 0, 2, 2]}}})"},
        {"a.png", EncodePng(Picture(2, 2))}});
  EXPECT_TRUE(LateSprite("ui/late", "one")->picture);
}
