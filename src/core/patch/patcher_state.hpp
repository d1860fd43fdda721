#pragma once
// What the sources of the patcher share.
#include "core/patch/patcher.hpp"

namespace ZKPatcher {

struct State {
  Ref<PatchInfo> server, package, serverMovies, packageMovies;
  Ref<AssetDonwloadInfo> record;             // every file that is on this device
  Ref<AssetBundleDependencyInfo> dependencies;
  Files patchlist, removelist, copymovieList, downloadList;
  Files finished;                            // not yet in the record
  std::multimap<std::string, std::function<void()>> waiting;  // for a bundle
  MultiDownloadSystem downloader;
};
State& My();

void LoadDownloadInfo();
void SaveDownloadInfo();
void SaveFinished();                         // enters what has arrived into the record
void CheckAssetDownloadList();               // the comparison

}  // namespace ZKPatcher
