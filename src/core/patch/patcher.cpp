#include "core/patch/patcher.hpp"

#include "core/patch/asset_path.hpp"
#include "core/patch/patcher_state.hpp"
#include "core/service_info.hpp"
#include "model/codec.hpp"

using Defines::AssetbundleLabel;

namespace ZKPatcher {

State& My() {
  static auto& state = *new State;
  return state;
}

// Lists ------------------------------------------------------------------------------------------

namespace {

template <class T>
Ref<T> ReadRecord(const fs::path& file) {
  auto bytes = ReadFile(file);
  if (!bytes) throw std::runtime_error(file.filename().string() + " is not there");
  auto record = Decode<T>(*bytes);
  return record ? record : throw std::runtime_error(file.filename().string() + " is empty");
}

Ref<PatchFileInfo> Named(const std::string& path) {
  auto file = New<PatchFileInfo>();
  file->path = path;
  return file;
}

Ref<PatchInfo> PackageList(const std::string& name) {  // a package without lists ships nothing
  auto list = New<PatchInfo>();
  if (auto bytes = ReadFile(ZKAssetPath::packageBundles() / name))
    Guarded(name, [&] { if (auto read = Decode<PatchInfo>(*bytes)) list = read; });
  return list;
}

Task<> Fetch(const std::string& name) {
  DownloadJob job;
  if (!co_await job.Run({Named(name), ZKAssetPath::InfoDownloadingURL(), ZKAssetPath::downloadTargetZelvworks()}))
    throw std::runtime_error(fmt::format("{}: {}", name, job.Error()));
}

bool Valid(const Ref<PatchFileInfo>& file) { return file && SafeJoin("/", file->path.str()); }
void KeepValid(PatchInfo& list) {
  std::erase_if(list.patchlist.Make(), [](auto& file) { return !Valid(file); });
}

}  // namespace

Task<bool> DownloadFile(const std::string& remoteFolder, const std::string& name, const fs::path& localFolder) {
  DownloadJob job;
  co_return co_await job.Run({Named(name), remoteFolder, localFolder});
}

Task<> UpdateAssetBundle() {
  auto folder = ZKAssetPath::downloadTargetZelvworks();
  fs::create_directories(folder);
  fs::create_directories(ZKAssetPath::downloadTargetAssetBundle());
  LoadDownloadInfo();
  for (auto& name : {ZKAssetPath::downloadBson(), std::string(ZKAssetPath::downloadMovieBson),
                     std::string(ZKAssetPath::downloadAssetBundleDependency)})
    co_await Fetch(name);
  auto& my = My();
  my.server = ReadRecord<PatchInfo>(folder / ZKAssetPath::downloadBson());
  my.serverMovies = ReadRecord<PatchInfo>(folder / ZKAssetPath::downloadMovieBson);
  my.package = PackageList(ZKAssetPath::downloadBson());
  my.packageMovies = PackageList(ZKAssetPath::downloadMovieBson);
  my.dependencies = ReadRecord<AssetBundleDependencyInfo>(folder / ZKAssetPath::downloadAssetBundleDependency);
  for (auto& list : {my.server, my.serverMovies, my.package, my.packageMovies}) KeepValid(*list);
  CheckAssetDownloadList();
}

// The foreground run -----------------------------------------------------------------------------

namespace {

void RemoveFiles() {
  for (auto& file : std::exchange(My().removelist, {})) {
    auto path = SafeJoin(DownloadOf(file).localFolder, file->path.str());
    std::error_code ignored;
    if (path) fs::remove(*path, ignored);
    My().record->patchlist.Make().erase(file->path.str());
  }
}

void CopyMovies() {  // movies play only from the download folder
  for (auto& movie : std::exchange(My().copymovieList, {})) {
    auto from = SafeJoin(ZKAssetPath::packageMovies(), movie->path.str()),
         to = SafeJoin(ZKAssetPath::downloadTargetMovie(), movie->path.str());
    fs::create_directories(to->parent_path());
    fs::copy_file(*from, *to, fs::copy_options::overwrite_existing);
    My().record->patchlist.Make()[movie->path] = movie;
  }
  SaveDownloadInfo();
}

}  // namespace

void UpdatePatch() {
  RemoveFiles();
  CopyMovies();
  auto& list = My().downloadList = GetMovieDownloadList();
  auto add = [&](AssetbundleLabel label) { for (auto& file : GetDownloadList(label)) list.push_back(file); };
  add(AssetbundleLabel::LEVEL0);
  add(AssetbundleLabel::DEFAULT);
  if (Managers::ServiceInfo().IsReview()) add(AssetbundleLabel::OPTIONAL);
}

Task<> DownloadPatchAssetBundle(std::function<void(std::uint64_t done, std::uint64_t all)> progress) {
  auto& my = My();
  if (my.downloadList.empty()) co_return;
  struct Run { std::string missing; bool complete = false; std::uint64_t done = 0; };
  auto run = std::make_shared<Run>();
  my.finished.clear();
  my.downloader.OnAllDownloadComplete = [run] { run->complete = true; };
  my.downloader.OnDownloadFail = [run](auto file, auto& why) {
    run->missing += fmt::format("\n{}: {}", file->path.str(), why);
  };
  my.downloader.OnDownloadComplete = [run, &my, progress, all = GetDownloadSize(my.downloadList)](auto file) {
    progress(run->done += file->mb, all);
    my.finished.push_back(file);
    if (my.finished.size() >= 10) SaveFinished();
  };
  for (auto& file : my.downloadList) my.downloader.AddReserveDownload(file);
  co_await Until([run] { return run->complete || !run->missing.empty(); });
  if (!run->missing.empty()) {  // what was under way still counts, and the next run finds an idle queue
    my.downloader.DropWaiting();
    co_await Until([&my] { return my.downloader.IsDownloadAllComplete(); });
  }
  SaveFinished();
  if (!run->missing.empty()) throw std::runtime_error(run->missing.substr(1));
}

// Downloads while the player plays ---------------------------------------------------------------

namespace {

void WakeWaiting(const std::string& bundle) {
  std::vector<std::function<void()>> calls;
  for (auto [from, to] = My().waiting.equal_range(bundle); from != to; ++from) calls.push_back(from->second);
  My().waiting.erase(bundle);
  for (auto& call : calls) call();
}

void InstallBackgroundHandlers() {
  auto& my = My();
  my.downloader.OnAllDownloadComplete = SaveFinished;
  my.downloader.OnDownloadFail = [&my](auto file, auto&) {
    SaveFinished();
    WakeWaiting(file->path);
    file->label = AssetbundleLabel::OPTIONAL;
    my.downloader.AddRetryDownload(file);
  };
  my.downloader.OnDownloadComplete = [&my](auto file) {
    my.finished.push_back(file);
    bool wanted = my.waiting.count(file->path);
    if (wanted || my.finished.size() >= 10) SaveFinished();  // who waits finds it in the record
    if (wanted) WakeWaiting(file->path);
  };
}

bool OnItsWay(const Ref<PatchFileInfo>& file) {
  auto& finished = My().finished;
  return My().downloader.Knows(file->path.str()) || std::find(finished.begin(), finished.end(), file) != finished.end();
}

}  // namespace

static void DownloadBehind(Files missing) {
  std::erase_if(missing, OnItsWay);
  if (missing.empty()) return;
  InstallBackgroundHandlers();
  if (My().downloader.IsDownloadAllComplete()) My().downloader.ClearDownload();
  for (auto& file : missing) My().downloader.AddReserveDownload(file);
}
void StartBackgroundDownload() { DownloadBehind(GetDownloadList(AssetbundleLabel::OPTIONAL)); }
void DownloadBackgroundAssetBundles() {
  using enum AssetbundleLabel;
  Files missing;
  for (auto label : {NONE, LEVEL0, LEVEL1, LEVEL2, DEFAULT, OPTIONAL})
    for (auto& file : GetDownloadList(label)) missing.push_back(file);
  DownloadBehind(std::move(missing));
}
bool IsDownloading() { return My().downloader.IsDownloading(); }
std::uint64_t GetDownloadMB() { return My().downloader.CurrentByte() >> 20; }
std::uint64_t GetTotalDownloadMB() { return My().downloader.TotalByte() >> 20; }

void ChangeDownloadPriority(const std::string& bundle, std::function<void()> ended) {
  auto& my = My();
  auto arrived = std::any_of(my.finished.begin(), my.finished.end(), [&](auto& file) { return file->path == bundle; });
  if (arrived) { SaveFinished(); return ended(); }
  if (!my.downloader.Knows(bundle)) {  // nobody has asked for it yet, or what had arrived was lost or damaged since
    auto missing = std::find_if(my.patchlist.begin(), my.patchlist.end(),
                                [&](auto& one) { return one->assetbundle && one->path == bundle; });
    auto file = missing != my.patchlist.end() ? *missing
                : IsInPackage(bundle)         ? nullptr
                                              : my.record->patchlist.Find(bundle);
    if (!file) return ended();
    InstallBackgroundHandlers();
    my.downloader.AddReserveDownload(file);
  }
  my.waiting.emplace(bundle, std::move(ended));
  my.downloader.ChangeDownloadPriority(bundle, AssetbundleLabel::LEVEL0);
}

}  // namespace ZKPatcher
