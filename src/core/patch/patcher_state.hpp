#pragma once
// What the sources of the patcher share.
#include "core/patch/patcher.hpp"

namespace ZKPatcher {

// What is downloaded before play.
struct FirstRun {
  struct Failure {
    Ref<PatchFileInfo> file;
    std::string why;
    bool isOther;
  };  // see DownloadJob::IsOther
  std::function<void(std::uint64_t done, std::uint64_t all)> progress;
  std::uint64_t done = 0, all = 0;
  std::vector<Failure> failures;
};

struct State {
  Ref<PatchInfo> server, package, serverMovies, packageMovies;
  Ref<AssetDonwloadInfo> record;             // every file that is on this device
  Ref<AssetBundleDependencyInfo> dependencies;
  Files patchlist, removelist, copymovieList, downloadList;
  Files finished;                            // not yet in the record
  std::multimap<std::string, std::function<void()>> waiting;  // for a bundle
  MultiDownloadSystem downloader;
  FirstRun* first = nullptr;  // while it runs
  bool renewing = false;      // the lists are being fetched anew
  double renewedAt = -1e9;
};
State& My();

void FollowDownloads(State& my);
void LoadDownloadInfo();
void SaveDownloadInfo();
void SaveFinished();                         // enters what has arrived into the record
void CheckAssetDownloadList();               // the comparison

}  // namespace ZKPatcher
