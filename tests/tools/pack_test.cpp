// The packer tells mistakes with file and place, and a change touches only what it is in.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/assets/sprite.hpp"
#include "engine/audio/clip.hpp"
#include "model/codec.hpp"

namespace {

// Gives each test its own folder with a small world under in, lets the pack program turn it into
// out, and compares what was written or complained about. A test changes the world with Write,
// calls Run, and looks at the result with Read or fs. Running twice in one test works on the same
// out, which is how the tests for changes and repairs get an earlier state.
class Pack : public testing::Test {
 protected:
  // The bundles differ in how content.json treats them: default/box is under package, ui/Some
  // under first, and ui/late under neither. The labels checked later depend on this.
  Pack() {
    Write("resources/version.txt", "1");
    Write("content.json", R"({"package": ["default/"], "first": ["ui/some"]})");
    Write("strings/texts.json", R"({"7": ["가", "a", "à"]})");
    Write("tables/ConstValue.json", R"([{"type": "UnitMaxLevel", "value": 9}])");
    Write("tables/UnitInfo.json", R"([{"assetPath": "monster", "prefabName": "Slime"}])");
    Write("units/Monster.json", R"({"statSo": {}, "figure": {}})");
    Write("bundles/default/box/box.prefab", R"({"name": "box"})");
    Write("bundles/ui/Some/sprites.json", R"({"star_{1-3}": {"size": [8, 8], "shape": "star"},
      "kind_{0-1}_{a,b}": {"size": [8, 8], "color": ["#ff0000", "#0000ff"]}})");
    Write("bundles/ui/late/sounds.json", R"({"a.wav": {"tune": "C4 E4", "beat": 0.5}})");
    Write("bundles/ui/Some/one.prefab", R"({"name": "one", "tag": "default/box:box.prefab"})");
  }
  // Runs after a failed ASSERT too, so no world is left behind in the temp folder.
  ~Pack() { fs::remove_all(folder); }

  void Write(const std::string& file, std::string_view content) { WriteFile(world / file, content); }
  std::string Run() {  // what it complains about
    auto tool = fs::read_symlink("/proc/self/exe").parent_path() / "pack";
    // The order of the redirections matters: stderr goes to the pipe first, then stdout alone is
    // dropped. The other way round both would vanish and no mistake would be seen. The schema path
    // is relative, so the test has to start in the folder that holds src.
    auto command =
        fmt::format("'{}' '{}' src/model/schema '{}' 2>&1 >/dev/null", tool.string(), world.string(), out.string());
    std::string said;
    auto* run = popen(command.c_str(), "r");
    // Reads to the end before pclose, so the program is not cut off while it still writes. A line
    // longer than 255 characters comes in pieces, which += joins again.
    for (char part[256]; fgets(part, sizeof part, run);) said += part;
    // Holds the exit code and the complaints together: failing silently is as wrong as complaining
    // and succeeding.
    EXPECT_EQ(pclose(run) != 0, !said.empty());
    // Cuts the temp path out, so that ".../in/tables/X.json: error" becomes "tables/X.json: error"
    // and can be compared with a fixed text.
    auto folder = world.string() + "/";
    for (std::size_t at; (at = said.find(folder)) != said.npos;) said.erase(at, folder.size());
    return said;
  }
  template <class T>
  Ref<T> Read(const fs::path& file) {
    // A file that isn't there is decoded as empty content; Read itself reports nothing.
    return Decode<T>(ReadFile(out / file).value_or(""));
  }

  // world and out are built from folder, so folder has to stay declared first. All three are ready
  // before the constructor body calls Write.
  fs::path folder = fs::temp_directory_path() / ("pack" + Random::NewGuid()), world = folder / "in",
           out = folder / "out";
};

}  // namespace

TEST_F(Pack, WritesWhatTheClientLooksFor) {
  ASSERT_EQ(Run(), "");
  auto network = Read<PatchInfo>("network/downloadInfo_linux.bson"),
       package = Read<PatchInfo>("package/linux/downloadInfo_linux.bson");
  EXPECT_GT(network->writeTime, package->writeTime);
  std::map<std::string, Ref<PatchFileInfo>> files;
  for (auto& file : network->patchlist) {
    files[file->path] = file;
    EXPECT_EQ(fs::file_size(out / "network/linux" / file->path.str()), file->mb);
  }
  // at throws for a bundle that is not in the list, so a missing one fails the test instead of
  // being added as an empty entry.
  EXPECT_EQ(files.at("default/box/root")->label, Defines::AssetbundleLabel::STREAMING);
  EXPECT_EQ(files.at("ui/late/root")->label, Defines::AssetbundleLabel::OPTIONAL);
  EXPECT_EQ(files.at("ui/some/root")->label, Defines::AssetbundleLabel::DEFAULT);
  ASSERT_EQ(package->patchlist.size(), 1u);
  EXPECT_EQ(package->patchlist[0]->crc, files.at("default/box/root")->crc);
  EXPECT_EQ(Read<DefaultAssetData>("package/linux/default_asset_json.bson")->assets[0], "linux/default/box");
  // The dependency comes from the tag in one.prefab, which points to box.prefab in the other
  // bundle.
  auto needs = Read<AssetBundleDependencyInfo>("network/asset_bundle_dependency.bson")->data.Find("ui/some/root");
  ASSERT_EQ(needs->dependencyList.size(), 1u);
  EXPECT_EQ(needs->dependencyList[0], "default/box/root");

  auto some = Bundle::Open(out / "network/linux/ui/some/root"), late = Bundle::Open(out / "network/linux/ui/late/root");
  // The bundle's path is in lower case, but the asset's name inside keeps the capital of the
  // folder Some.
  auto sprites = some->Load<SpriteAtlas>("ui^Some^sa.spriteatlas");
  EXPECT_TRUE(sprites->Find("star_3"));
  auto red = [&](const char* name) {             // in its middle
    auto sprite = sprites->Find(name);
    // A pixel has four bytes and the first is read as red. The sprites are 8 by 8, so 4 to the
    // right and 4 down is the middle: for x 8, y 0 and a width of 32 this is (4 * 32 + 12) * 4 =
    // 560.
    return sprite->picture->Pixels()[std::size_t((sprite->y + 4) * sprite->picture->width + sprite->x + 4) * 4] > 127;
  };
  EXPECT_TRUE(red("kind_0_a") && red("kind_0_b") && !red("kind_1_a") && !red("kind_1_b"));  // by number, not by letter
  // Two notes with a beat of 0.5 last one second.
  EXPECT_NEAR(late->Load<AudioClip>("a.wav")->Length(), 1, 0.01);
}

TEST_F(Pack, AChangeTouchesOnlyItsBundle) {
  Run();
  // Takes the files named root, one for a bundle, by their path below network/linux.
  auto times = [&] {
    std::map<std::string, fs::file_time_type> all;
    for (auto& file : fs::recursive_directory_iterator(out / "network"))
      if (file.is_regular_file() && file.path().filename() == "root")
        all[fs::relative(file.path(), out / "network/linux")] = file.last_write_time();
    return all;
  };
  auto before = times();
  auto list = ReadFile(out / "network/downloadInfo_linux.bson");
  Run();
  EXPECT_EQ(times(), before);
  EXPECT_TRUE(ReadFile(out / "network/downloadInfo_linux.bson") == list);
  Write("tables/ConstValue.json", R"([{"type": "UnitMaxLevel", "value": 10}])");
  fs::remove_all(world / "bundles/ui/late");
  Run();
  auto after = times();
  EXPECT_FALSE(after.count("ui/late/root"));
  before.erase("ui/late/root");
  // exchange takes the two times out and leaves the same empty time in both maps. The comparison
  // after it then covers just the bundles that had to stay untouched.
  EXPECT_NE(std::exchange(after["scripts/config/root"], {}), std::exchange(before["scripts/config/root"], {}));
  EXPECT_EQ(after, before);
  EXPECT_FALSE(ReadFile(out / "network/downloadInfo_linux.bson") == list);
}

TEST_F(Pack, WhatAFullDiskStoppedIsMadeGoodNextTime) {
  Write("movies.json", R"({"a.mp4": {"seconds": 0.1}})");
  auto noRoom = out / "network/copy_movie.bson.new", movie = out / "network/movie/a.mp4";
  // A folder that is not empty stands where the tool wants to write its new list, so that step
  // fails as it would on a full disk.
  fs::create_directories(noRoom / "here");
  EXPECT_NE(Run(), "");
  fs::remove_all(noRoom);
  // Shortens the movie that the failed run already wrote, as if its writing had broken off.
  // resize_file throws if there is no movie. The next run has to notice the wrong size and write
  // it again.
  fs::resize_file(movie, 9);
  ASSERT_EQ(Run(), "");
  EXPECT_EQ(fs::file_size(movie), Read<PatchInfo>("network/copy_movie.bson")->patchlist[0]->mb);
}

TEST_F(Pack, TellsWhereAMistakeIs) {
  const std::tuple<const char*, const char*, const char*> mistakes[] = {  // all at once, in the order of telling
      {"tables/ConstValue.json", R"([{"value": 1}, {"typ": "UnitMaxLevel"}])", "row 2: there is no column typ"},
      {"tables/ConstantValue.json", "[]", "there is no such table"},
      {"strings/more.json", R"({"8": ["a", "b"]})", "8 needs a number and three texts"},
      {"strings/zmore.json", R"({"7": ["a", "b", "c"]})", "text 7 stands elsewhere too"},
      {"tables/GachaInfo.json", R"([{"costType": 1234000}])",
       R"(costType is 1234000, which nobody can get: {"costType":1234000})"},
      {"sources.json", "{}", "god water, stat 0, level 1 asks for 6011000, which nobody can get"},
      {"tables/GodWaterLevelStat.json", R"([{"level": 1}])",
       "god water, stat 0, level 1 is paid for, and changes neither a stat nor a text"},
      {"bundles/ui/Some/sprites.json", R"({"star": {"size": 8}})", "star has a wrong value"},
      {"bundles/ui/late/sounds.json", R"({"a.wav": {"tune": "H4"}})", "there is no note H4"},
      {"units/Monster.json", R"({"statSo": {"deathState": {"nodes": [{"type": "WaitNod"}]}}, "figure": {}})",
       "graph: there is no node type \"WaitNod\""},
      {"screens/PopupYesNo.screen", "window\n  textTitel",
       R"(PopupYesNo has no "textTitel"; do you mean "textTitle"?)"},
  };
  std::string expected;
  std::map<std::string, std::optional<std::string>> right;
  for (auto& [file, content, message] : mistakes) {
    // Keeps the content from before, or nullopt for a file that did not exist. A file may
    // therefore stand in the table only once, or its first mistake would be kept as the right
    // content.
    right[file] = ReadFile(world / file);
    Write(file, content);
    // A screen's mistake also tells its line, here the second, where textTitel stands.
    expected += fmt::format("{}{}: error: {}\n", file, std::strstr(file, ".screen") ? ":2" : "", message);
  }
  EXPECT_EQ(Run(), expected);
  for (auto& [file, content] : right)
    if (content) Write(file, *content);
    else fs::remove(world / file);
  // With the old files back there is no complaint left, so a failed run leaves nothing behind that
  // spoils the next.
  EXPECT_EQ(Run(), "");

  Write("tables/ConstValue.json", R"([{"type": "UnitMaxLevle"}])");
  // The {} in the shape takes the number of the sprite's name: a_1 asks for star1. Only the start
  // is compared, as further sprites may complain too.
  Write("sprites.json", R"({"ui/Some": {"{a,b}_{1-2}": {"shape": "star{}"}}})");
  EXPECT_TRUE(Run().starts_with("tables/ConstValue.json: error: row 1: ConstDefType has no member \"UnitMaxLevle\"\n"
                                "bundles/ui/Some/a_1: error: there is no shape star1\n"));
}
