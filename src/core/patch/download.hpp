#pragma once
// Files from the content network: one at a time for those who wait for it, and a queue with four transfers side by side
// for everything else. What the player waits for overtakes the queue.
#include <deque>
#include <set>

#include "client.hpp"
#include "engine/http.hpp"

struct Download {
  Ref<PatchFileInfo> file;
  std::string remoteFolder;
  fs::path localFolder;
};
Download DownloadOf(Ref<PatchFileInfo> file);  // the folders that bundles and movies have

bool IsWhole(const fs::path& path, const PatchFileInfo& file);  // length and checksum are those of the list

// Fetches one file and says whether it is there now. Ten attempts are made, but only three where nothing answers,
// two where something else comes than what the list describes, and one where this device can't store it.
class DownloadJob {
 public:
  Task<bool> Run(Download download);
  bool IsWork() const { return working_; }
  std::string Path() const { return working_ ? path_ : ""; }
  std::uint64_t Received() const { return request_ ? request_->Received() : 0; }
  std::uint64_t Announced() const { return working_ ? announced_ : 0; }  // bytes of the running file
  const std::string& Error() const { return error_; }  // why the last file can't be had
  bool IsOther() const { return others_ > 0; }         // it came, but isn't what the list describes
  static bool LacksRoom() { return lacksRoom_; }       // this device couldn't store what came last

 private:
  std::optional<HttpRequest> request_;
  std::string path_, error_;
  std::uint64_t announced_ = 0;
  int silent_ = 0, others_ = 0;  // attempts that ended so
  bool working_ = false;
  static inline bool lacksRoom_ = false;
};

class MultiDownloadSystem {
 public:
  std::function<void(Ref<PatchFileInfo>)> OnDownloadComplete;
  std::function<void(Ref<PatchFileInfo>, const DownloadJob&)> OnDownloadFail;
  std::function<void()> OnAllDownloadComplete;     // after a file arrived and nothing is left
  std::function<bool()> Rests;                     // only what somebody waits for begins meanwhile

  MultiDownloadSystem();
  void AddReserveDownload(Ref<PatchFileInfo> file);
  void AddRetryDownload(Ref<PatchFileInfo> file);  // a failed one; it is given up at its seventh failure
  // Of a file that hasn't begun to come. With LEVEL0 it is the next one.
  bool ChangeDownloadPriority(std::string_view path, Defines::AssetbundleLabel label);
  bool ContainReserveList(std::string_view path) const;  // it starts as soon as a transfer is free
  bool Knows(std::string_view path) const;               // waiting, about to start or running
  void ClearDownload() { stored_ = 0; }                  // only the bytes that have come
  void DropWaiting();                                    // what runs goes on

  bool IsDownloading() const { return RemainCount() > 0; }
  bool IsDownloadAllComplete() const;
  std::size_t RemainCount() const { return waiting_.size() + staged_.size(); }
  std::uint64_t CurrentByte() const;
  std::uint64_t Received(std::string_view path) const;  // of a running file
  std::uint64_t TotalByte() const;                       // what has come, and what still does

 private:
  void StartNext();
  void Stage();
  Task<> Fetch(DownloadJob& job, Ref<PatchFileInfo> file);

  std::array<DownloadJob, 4> jobs_;
  std::deque<Ref<PatchFileInfo>> waiting_, staged_;
  std::map<std::string, int> failures_;
  std::uint64_t stored_ = 0;
};
