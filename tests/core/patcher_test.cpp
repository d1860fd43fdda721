/*
 * Feeds the patcher small made-up lists and looks at what it decides to download, remove or copy,
 * then at the order in which its queue asks a server. The comparison tests point the save folder
 * at a fresh path, call LoadDownloadInfo, fill the lists behind My() and run
 * CheckAssetDownloadList. The results are compared as strings of paths, so their order counts too.
 */
#include <gtest/gtest.h>

#include "../engine/small_server.hpp"
#include "core/app_config.hpp"
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher_state.hpp"

using namespace ZKPatcher;

namespace {

Ref<PatchFileInfo> File(std::string path, unsigned crc, bool bundle = true) {
  auto file = New<PatchFileInfo>();
  file->path = path;
  file->crc = crc;
  file->assetbundle = bundle;
  file->label = Defines::AssetbundleLabel::DEFAULT;
  return file;
}
Ref<PatchInfo> Listed(int day, std::vector<Ref<PatchFileInfo>> files) {
  auto list = New<PatchInfo>();
  list->writeTime = DateTime::Of(2026, 1, day);
  for (auto& file : files) list->patchlist.push_back(file);
  return list;
}
// A space follows each path, the last one included, so expected strings end in one and an empty
// list gives "".
std::string Paths(const Files& files) {
  std::string all;
  for (auto& file : files) all += file->path.str() + " ";
  return all;
}

}  // namespace

TEST(Patcher, DownloadsOnlyWhatIsNeitherHereNorInThePackage) {
  App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
  auto& my = My();
  LoadDownloadInfo();
  my.record->streammingAssetDateTime = DateTime::Of(2025, 1, 1);
  for (auto& file : {File("here", 1), File("old", 1), File("shipped later", 1)})
    my.record->patchlist.Make()[file->path] = file;
  my.package = Listed(1, {File("in package", 1), File("package old", 1), File("shipped later", 2)});
  my.packageMovies = Listed(1, {File("a.mp4", 1, false)});
  my.server = Listed(2, {File("here", 1), File("old", 2), File("new", 1), File("in package", 1), File("package old", 2),
                         File("gone.mp4", 1, false)});
  my.serverMovies = Listed(2, {File("a.mp4", 1, false), File("b.mp4", 1, false)});
  CheckAssetDownloadList();
  // "old" differs from the record (crc 1 against 2) and "package old" from the package, while
  // "new", "gone.mp4" and "b.mp4" are in neither. "here" and "in package" match by crc and stay
  // out.
  EXPECT_EQ(Paths(my.patchlist), "old new package old gone.mp4 b.mp4 ");
  // A plain file outside of the movie list goes.
  EXPECT_EQ(Paths(my.removelist), "shipped later old package old gone.mp4 ");
  EXPECT_EQ(Paths(my.copymovieList), "a.mp4 ");
  EXPECT_FALSE(IsInPackage("here"));
  // The record held crc 1 and the package ships crc 2, so the downloaded copy is on the remove
  // list above and the package's counts from now on.
  EXPECT_TRUE(IsInPackage("shipped later"));
  fs::remove_all(App().saveFolder);
}

TEST(Patcher, WhatOnlyTheOldPackageShippedIsDownloaded) {
  App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
  auto& my = My();
  LoadDownloadInfo();
  my.packageMovies = my.serverMovies = Listed(1, {});
  // Both calls work on the same state, so the second start meets what the first one left there.
  auto start = [&](int packageDay, std::vector<Ref<PatchFileInfo>> shipped) {
    my.package = Listed(packageDay, shipped);
    my.server = Listed(9, {File("a", 1), File("b", 1)});
    CheckAssetDownloadList();
    return Paths(my.patchlist) + "| " + Paths(my.removelist);
  };
  EXPECT_EQ(start(1, {File("a", 1), File("b", 1)}), "| ");
  // The newer package no longer ships "a", so it has to come from the server, though that list is
  // the same as before.
  EXPECT_EQ(start(2, {File("b", 1)}), "a | ");
  EXPECT_TRUE(IsInPackage("b"));
  fs::remove_all(App().saveFolder);
}

TEST(Patcher, APackageAsNewAsTheServerNeedsNothing) {
  App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
  auto& my = My();
  LoadDownloadInfo();
  my.package = Listed(2, {File("a", 1)});
  // The crc of "a" differs and "b" is only here, but equal write times settle it before any file
  // is compared.
  my.server = Listed(2, {File("a", 2), File("b", 1)});
  my.packageMovies = my.serverMovies = Listed(2, {});
  CheckAssetDownloadList();
  EXPECT_TRUE(my.patchlist.empty() && my.removelist.empty());
  fs::remove_all(App().saveFolder);
}

TEST(Patcher, WhatIsListedAnewCountsOnce) {
  static auto& downloads = *new MultiDownloadSystem;
  auto file = File("a", 0);
  file->mb = 10;
  // A second round that added to the first would give 20, so DropWaiting has to take the size of
  // what it drops out of the total.
  for (int list = 0; list < 2; ++list) {     // the content was renewed meanwhile
    downloads.DropWaiting();
    downloads.AddReserveDownload(file);
  }
  EXPECT_EQ(downloads.TotalByte(), 10u);
  downloads.DropWaiting();
}

TEST(Patcher, WhatSomebodyWaitsForOvertakesTheQueue) {
  App().saveFolder = (fs::temp_directory_path() / Random::NewGuid()).string();
  std::string asked;
  {
    // The inner block ends the server before its log is read and the folder is removed.
    SmallServer server([&](const std::string& request) {
      // The character before " HTTP" is the last one of the requested path, which here is the
      // whole one-letter file name.
      asked += request[request.find(" HTTP") - 1];
      return Http(200, "content");
    });
    ZKAssetPath::SetSourceAssetBundleURL(server / "");
    static auto& downloads = *new MultiDownloadSystem;
    for (auto* name : {"a", "b", "c", "d", "e", "f", "g", "h", "i", "j"}) downloads.AddReserveDownload(File(name, 0));
    Loop::Frame(0.01);  // four are under way, others are staged
    EXPECT_TRUE(downloads.ChangeDownloadPriority("j", Defines::AssetbundleLabel::LEVEL0));
    RunUntil([&] { return downloads.IsDownloadAllComplete(); });
  }
  // Four requests were out before the change, so the best place left is the fifth, index 4.
  EXPECT_EQ(asked.find('j'), 4u) << asked;
  fs::remove_all(App().saveFolder);
}
