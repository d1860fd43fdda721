// The record of what is on this device, and its comparison with the lists of the server and the package.
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher_state.hpp"
#include "model/codec.hpp"

using Defines::AssetbundleLabel;

namespace ZKPatcher {

namespace {
fs::path RecordFile() { return ZKAssetPath::downloadTargetZelvworks() / ZKAssetPath::downloadCompleteBson; }

using ByPath = std::unordered_map<std::string_view, PatchFileInfo*>;  // the first entry of a path counts
// Keys and values point into the list, so the index serves only while the list lives and stays
// unchanged.
ByPath Index(const PatchInfo& list) {
  ByPath index;
  for (auto& file : list.patchlist) index.emplace(file->path.str(), file.get());
  return index;
}
PatchFileInfo* Find(const ByPath& index, const Text& path) {
  auto found = index.find(path.str());
  return found == index.end() ? nullptr : found->second;
}
bool Same(const PatchFileInfo* one, const PatchFileInfo& other) { return one && one->crc == other.crc; }
}  // namespace

// The record is cleared first, so one that can't be read ends as a new, empty one, and later code
// relies on there being one. With an empty record, every path counts as in the package.
void LoadDownloadInfo() {
  auto& record = My().record;
  record = nullptr;
  if (auto bytes = ReadFile(RecordFile()))
    Guarded("record of downloads", [&] { record = Decode<AssetDonwloadInfo>(*bytes); });
  if (record) return;
  record = New<AssetDonwloadInfo>();
  SaveDownloadInfo();
}
void SaveDownloadInfo() { WriteFile(RecordFile(), Encode(My().record)); }
void SaveFinished() {
  auto& my = My();
  if (my.finished.empty()) return;
  for (auto& file : my.finished) {
    my.record->patchlist.Make()[file->path] = file;
    // An entry with another checksum stays: if the lists were renewed while the file came, the
    // newer version is still missing.
    std::erase_if(my.patchlist, [&](auto& one) { return one->path == file->path && one->crc == file->crc; });
  }
  my.finished.clear();
  SaveDownloadInfo();
}

namespace {

// A new package was installed: what it ships replaces what was downloaded.
void MergePackage(State& my) {
  if (my.record->streammingAssetDateTime >= my.package->writeTime) return;
  my.record->streammingAssetDateTime = my.package->writeTime;
  auto& present = my.record->patchlist.Make();
  // Without a file of its own, or one that only the old package had
  std::erase_if(present, [](auto& known) { return !known.second || known.second->useStreammingAsset; });
  for (auto& file : my.package->patchlist) {
    file->useStreammingAsset = true;
    auto& known = present[file->path];
    // RemoveFiles() later deletes the downloaded file and this path's entry. PlaceOf() looks in
    // the package both for an entry marked as shipped and for a path without one, so the answer
    // stays the same.
    if (known) my.removelist.push_back(known);
    known = file;
  }
  SaveDownloadInfo();
}

void CompareWithServer(State& my, const ByPath& serverMovies) {
  // With a package at least as new as the server's list nothing is taken from that list; movies
  // are compared regardless.
  if (my.package->writeTime >= my.server->writeTime) return;
  auto package = Index(*my.package);
  for (auto& file : my.server->patchlist) {
    auto known = my.record->patchlist.Find(file->path.str());
    bool stale = file->assetbundle ? known && known->crc != file->crc : !Same(Find(serverMovies, file->path), *file);
    if (stale) my.removelist.push_back(file);
    // The record outranks the package, as it does in PlaceOf(). Checksum 5 in the record against 7
    // from the server means fetching; with no entry, a package file with 7 is enough, and without
    // that the file is missing.
    if (known ? known->crc != file->crc : !Same(Find(package, file->path), *file)) my.patchlist.push_back(file);
  }
}

// A movie already downloaded is skipped, one that the package has is copied, and the rest is
// downloaded. CompareWithServer() may have listed the path before; a second entry would queue it
// twice.
void CompareMovies(State& my) {
  auto package = Index(*my.packageMovies);
  for (auto& movie : my.serverMovies->patchlist) {
    auto known = my.record->patchlist.Find(movie->path.str());
    // A movie in the package can't be played from there: it has to be copied.
    if (known && !known->useStreammingAsset && known->crc == movie->crc) continue;
    if (Same(Find(package, movie->path), *movie)) { my.copymovieList.push_back(movie); continue; }
    bool listed =
        std::any_of(my.patchlist.begin(), my.patchlist.end(), [&](auto& file) { return file->path == movie->path; });
    if (!listed) my.patchlist.push_back(movie);
  }
}

}  // namespace

// The order matters: MergePackage() brings the record up to the installed package and adds to the
// cleared removelist, CompareWithServer() reads that record, and CompareMovies() looks through the
// patchlist filled before it.
void CheckAssetDownloadList() {
  auto& my = My();
  my.removelist.clear();
  my.patchlist.clear();
  my.copymovieList.clear();
  MergePackage(my);
  CompareWithServer(my, Index(*my.serverMovies));
  CompareMovies(my);
}

// Questions --------------------------------------------------------------------------------------

const Files& GetDownloadList() { return My().downloadList; }
Files GetDownloadList(AssetbundleLabel label) {
  Files files;
  for (auto& file : My().patchlist) if (file->assetbundle && file->label == label) files.push_back(file);
  return files;
}
Files GetMovieDownloadList() {
  Files files;
  for (auto& file : My().patchlist) if (!file->assetbundle) files.push_back(file);
  return files;
}
std::uint64_t GetDownloadSize(const Files& files) {
  std::uint64_t bytes = 0;
  for (auto& file : files) bytes += file->mb;
  return bytes;
}

bool IsExistAssetBundle(std::string_view bundle) { return My().dependencies && My().dependencies->data.Find(bundle); }
List<Text> GetAllDependencies(std::string_view bundle) {
  auto entry = My().dependencies ? My().dependencies->data.Find(bundle) : nullptr;
  return entry ? entry->dependencyList : List<Text>::Empty();
}
// No entry means the package, even for a bundle that is nowhere; whether it exists is for
// PlaceOf() to say.
bool IsInPackage(std::string_view bundle) {
  auto file = My().record ? My().record->patchlist.Find(bundle) : nullptr;
  return !file || file->useStreammingAsset;
}

fs::path PlaceOf(std::string_view bundle) {
  auto path =
      SafeJoin(IsInPackage(bundle) ? ZKAssetPath::packageBundles() : ZKAssetPath::downloadTargetAssetBundle(), bundle);
  std::error_code error;
  return path && fs::exists(*path, error) ? *path : fs::path();
}
fs::path WholePlaceOf(std::string_view bundle) {
  auto path = PlaceOf(bundle);
  // Once IsInPackage() is false, the record is known to have an entry, so the result of Find() can
  // be dereferenced. The check reads the whole file on each call.
  if (path.empty() || IsInPackage(bundle) || IsWhole(path, *My().record->patchlist.Find(bundle))) return path;
  LogWarning("{} is damaged and comes anew", bundle);
  std::error_code error;
  // The entry stays in the record, so the bundle still counts as downloaded but no longer has a
  // place, and Listed() can hand out that entry to fetch it again.
  fs::remove(path, error);
  return {};
}

}  // namespace ZKPatcher
