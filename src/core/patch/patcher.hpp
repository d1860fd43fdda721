#pragma once
// Brings the content on this device up to date.
//
// Three lists from the content network are compared with what ships in the package and with the record
// of what is here. What must be there before play is downloaded in the foreground; optional bundles
// follow in the background, and one that is needed now jumps the queue.
#include "core/patch/download.hpp"

namespace ZKPatcher {

using Files = std::vector<Ref<PatchFileInfo>>;

// A patch run, in the order of its calls
Task<> UpdateAssetBundle();                  // fetches and compares the lists; throws what is wrong with them
void UpdatePatch();                          // deletes what is stale, copies movies, makes the foreground list
// Downloads that list, telling after each file how many bytes are here. It throws when a file can't be had. Where the
// network has other files by now than the lists say, those are fetched anew.
Task<> DownloadPatchAssetBundle(std::function<void(std::uint64_t done, std::uint64_t all)> progress);

// What is missing
const Files& GetDownloadList();              // the foreground list
Files GetDownloadList(Defines::AssetbundleLabel label);  // bundles still missing
Files GetMovieDownloadList();                // movies and plain files still missing
std::uint64_t GetDownloadSize(const Files& files);

// Downloads while the player plays
void StartBackgroundDownload();              // the optional bundles; those already on their way are left alone
void DownloadBackgroundAssetBundles();       // every bundle that is missing
bool IsDownloading();
std::uint64_t GetDownloadMB();
std::uint64_t GetTotalDownloadMB();
// Fetches a missing bundle ahead of everything else. The call always comes, once it arrived or can't be had.
void ChangeDownloadPriority(const std::string& bundle, std::function<void()> ended);

// What has to be fetched before a bundle can open with all that it needs; it begins to come at once.
class Missing {
 public:
  explicit Missing(std::string_view bundle);
  bool Over() const { return *coming_ == 0; }
  bool Here() const;    // all of it
  float Share() const;  // that has arrived, from 0 to 1

 private:
  Files files_;
  std::vector<std::string> bundles_;
  std::shared_ptr<int> coming_ = std::make_shared<int>(0);
};

// Where bundles are, and what they need
bool IsExistAssetBundle(std::string_view bundle);
List<Text> GetAllDependencies(std::string_view bundle);
bool IsInPackage(std::string_view bundle);   // rather than in the download folder
fs::path PlaceOf(std::string_view bundle);   // empty when it isn't on this device
// The same for who is going to read it: a downloaded file that was damaged since is deleted, and comes anew.
fs::path WholePlaceOf(std::string_view bundle);

Task<bool> DownloadFile(const std::string& remoteFolder, const std::string& name, const fs::path& localFolder);

}  // namespace ZKPatcher
