/*
 * Runs the update of the content and the downloads during play, both on the one State behind My().
 * UpdateAssetBundle() fetches and compares the lists, UpdatePatch() turns the result into file
 * work and a foreground list, and DownloadPatchAssetBundle() fetches that list; each step needs
 * what the one before left in State. Both kinds of download share one queue, and its callbacks
 * Arrived() and Failed() tell them apart by my.first, which is set only during a foreground run.
 */
#include "core/patch/patcher.hpp"

#include <set>

#include "core/patch/asset_path.hpp"
#include "core/patch/patcher_state.hpp"
#include "core/service_info.hpp"
#include "model/codec.hpp"

using Defines::AssetbundleLabel;

namespace ZKPatcher {

// FollowDownloads() gets the new State as an argument, because a call of My() from inside this
// initialiser would enter it again. The State is never deleted, so its downloader stays valid for
// the loop that calls it.
State& My() {
  static auto& state = *[] {
    auto* made = new State;
    FollowDownloads(*made);
    return made;
  }();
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

// Only whether the path can be joined matters here, not the folder. CopyMovies() uses its joined
// paths without a check and rests on this filter.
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
  // A record that can't be read throws before any list in State is replaced, so the earlier lists
  // stay in use.
  auto server = ReadRecord<PatchInfo>(folder / ZKAssetPath::downloadBson());
  auto serverMovies = ReadRecord<PatchInfo>(folder / ZKAssetPath::downloadMovieBson);
  auto& my = My();
  my.dependencies = ReadRecord<AssetBundleDependencyInfo>(folder / ZKAssetPath::downloadAssetBundleDependency);
  my.server = server;
  my.serverMovies = serverMovies;
  my.package = PackageList(ZKAssetPath::downloadBson());
  my.packageMovies = PackageList(ZKAssetPath::downloadMovieBson);
  for (auto& list : {my.server, my.serverMovies, my.package, my.packageMovies}) KeepValid(*list);
  CheckAssetDownloadList();
}

// The foreground run -----------------------------------------------------------------------------

namespace {

void RemoveFiles() {
  // The exchange empties the list, so a second call doesn't delete again what has come since. A
  // path without an entry in the record counts as in the package, which is where PlaceOf() then
  // looks.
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
  // This also writes down what RemoveFiles() took out of the record.
  SaveDownloadInfo();
}

}  // namespace

void UpdatePatch() {
  // Stale files go first, or a movie just copied to the same path would be deleted again along
  // with its entry.
  RemoveFiles();
  CopyMovies();
  auto& list = My().downloadList = GetMovieDownloadList();
  auto add = [&](AssetbundleLabel label) { for (auto& file : GetDownloadList(label)) list.push_back(file); };
  add(AssetbundleLabel::LEVEL0);
  add(AssetbundleLabel::DEFAULT);
  if (Managers::ServiceInfo().IsReview()) add(AssetbundleLabel::OPTIONAL);
}

static Task<std::vector<FirstRun::Failure>> DownloadList(
    std::function<void(std::uint64_t done, std::uint64_t all)> progress) {
  auto& my = My();
  FirstRun run{.progress = std::move(progress), .all = GetDownloadSize(my.downloadList)};
  struct Following {  // also ends with a run that is dropped
    explicit Following(FirstRun& run) { My().first = &run; }
    Following(const Following&) = delete;
    ~Following() { My().first = nullptr; }
  } following(run);
  for (auto& file : my.downloadList) my.downloader.AddReserveDownload(file);
  auto complete = [&my] { return my.downloader.IsDownloadAllComplete(); };
  co_await Until([&] { return complete() || !run.failures.empty(); });
  if (!run.failures.empty()) my.downloader.DropWaiting();
  co_await Until(complete);  // what was under way still counts, and the next run finds an idle queue
  SaveFinished();
  co_return std::move(run.failures);
}

// Whether what came instead of the announced files is known by now.
static Task<bool> ListsAreNewer(const std::vector<FirstRun::Failure>& failures) {
  if (std::none_of(failures.begin(), failures.end(), [](auto& one) { return one.isOther; })) co_return false;
  co_await UpdateAssetBundle();
  UpdatePatch();
  auto listed = [](const PatchFileInfo& file) {
    auto same = [&](auto& one) { return one->path == file.path && one->crc == file.crc; };
    auto& my = My();
    return std::any_of(my.patchlist.begin(), my.patchlist.end(), same);
  };
  // If the new lists still name the same path and checksum, another round could end the same way
  // for ever, so the answer is no and the caller throws.
  co_return std::any_of(failures.begin(), failures.end(), [&](auto& one) { return one.isOther && !listed(*one.file); });
}

Task<> DownloadPatchAssetBundle(std::function<void(std::uint64_t done, std::uint64_t all)> progress) {
  while (!My().downloadList.empty()) {
    auto failures = co_await DownloadList(progress);
    if (failures.empty()) co_return;
    if (co_await ListsAreNewer(failures)) continue;
    std::string missing;
    for (auto& one : failures) missing += fmt::format("\n{}: {}", one.file->path.str(), one.why);
    throw std::runtime_error(missing.substr(1));
  }
}

// Downloads while the player plays ---------------------------------------------------------------

namespace {

// What the lists call missing comes first. Otherwise the record's entry serves for a downloaded
// file that was lost or damaged since. IsInPackage() is true while there is no record, so
// my.record exists when it is read.
Ref<PatchFileInfo> Listed(const std::string& bundle) {  // none for what only the package has
  auto& my = My();
  for (auto& file : my.patchlist)
    if (file->assetbundle && file->path == bundle) return file;
  return IsInPackage(bundle) ? nullptr : my.record->patchlist.Find(bundle);
}

void WakeWaiting(const std::string& bundle) {
  std::vector<std::function<void()>> calls;
  // The calls are taken out before they are made, since one may ask for a bundle again and so
  // change my.waiting.
  for (auto [from, to] = My().waiting.equal_range(bundle); from != to; ++from) calls.push_back(from->second);
  My().waiting.erase(bundle);
  for (auto& call : calls) call();
}

constexpr double RenewAfter = 60;  // seconds: lists that came just now won't say anything else

// The content was renewed while it is being downloaded.
Task<> RenewLists() {
  auto& my = My();
  struct Renewing {
    Renewing() { My().renewing = true; }
    Renewing(const Renewing&) = delete;
    ~Renewing() { My().renewing = false; }
  };
  {
    Renewing now;
    // Set before the fetch, so that a failed renewal also holds off the next one for RenewAfter.
    my.renewedAt = Clock::Real();
    try {
      co_await UpdateAssetBundle();
    } catch (const std::exception& error) {
      LogWarning("the lists could not be renewed: {}", error.what());
    }
  }
  // The queue still holds entries of the old lists. Each bundle that somebody waits for is queued
  // anew, or its calls are made if nothing is listed for it. This is needed after a failed renewal
  // too, because Failed() left those calls unmade.
  my.downloader.DropWaiting();
  std::set<std::string> wanted;
  for (auto& [bundle, call] : my.waiting) wanted.insert(bundle);
  for (auto& bundle : wanted) {
    if (my.downloader.Knows(bundle)) continue;
    auto file = Listed(bundle);
    if (!file) {
      WakeWaiting(bundle);
      continue;
    }
    my.downloader.AddReserveDownload(file);
    my.downloader.ChangeDownloadPriority(bundle, AssetbundleLabel::LEVEL0);
  }
  StartBackgroundDownload();
}

void Arrived(const Ref<PatchFileInfo>& file) {
  auto& my = My();
  my.finished.push_back(file);
  bool wanted = my.waiting.count(file->path);
  // Saving writes the whole record, so files are gathered: 23 that nobody waits for are saved
  // after 10, after 20 and at the end.
  if (wanted || my.finished.size() >= 10) SaveFinished();  // who waits finds it in the record
  if (my.first) my.first->progress(my.first->done += file->mb, my.first->all);
  if (wanted) WakeWaiting(file->path);
}

// In a foreground run the failure is only noted, for DownloadList() to act on. During play, wrong
// content leads to a renewal of the lists unless one began within the last 60 seconds, and other
// errors put the file at the end of the queue. The waiting calls are made even when such a retry
// follows, so whoever is called has to look whether the bundle is there.
void Failed(const Ref<PatchFileInfo>& file, const DownloadJob& job) {
  auto& my = My();
  SaveFinished();
  if (my.first) {
    my.first->failures.push_back({file, job.Error(), job.IsOther()});
    return WakeWaiting(file->path);
  }
  file->label = AssetbundleLabel::OPTIONAL;
  if (job.IsOther()) {
    if (my.renewing) return;  // it is queued again with the new lists
    if (Clock::Real() - my.renewedAt > RenewAfter) return engine::Start(RenewLists());
  } else {
    my.downloader.AddRetryDownload(file);
  }
  WakeWaiting(file->path);
}

bool OnItsWay(const Ref<PatchFileInfo>& file) {
  // Finished files stay in my.patchlist until SaveFinished() has recorded them, and would be
  // fetched a second time without this test.
  auto& finished = My().finished;
  return My().downloader.Knows(file->path.str()) ||
         std::any_of(finished.begin(), finished.end(), [&](auto& one) { return one->path == file->path; });
}

}  // namespace

// What comes while he plays leaves room on the device for what he does.
static bool LacksRoom() {
  constexpr std::uintmax_t Room = 20 << 20;
  std::error_code unknown;
  // 20 MiB are kept free. If the free space can't be read, available is the largest value of its
  // type and downloads go on.
  return !My().first && fs::space(ZKAssetPath::downloadTargetZelvworks(), unknown).available < Room;
}

void FollowDownloads(State& my) {
  my.downloader.Rests = LacksRoom;
  my.downloader.OnDownloadComplete = Arrived;
  my.downloader.OnDownloadFail = Failed;
  my.downloader.OnAllDownloadComplete = SaveFinished;
}

static void DownloadBehind(Files missing) {
  std::erase_if(missing, OnItsWay);
  if (missing.empty()) return;
  // Only an idle downloader starts to count from zero; otherwise the bytes that have come would
  // vanish from the progress of the batch under way.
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

// The call may be made before this returns: when the file has arrived but isn't recorded yet, or
// when nothing is listed for the bundle. A transfer that already runs isn't touched, and the call
// just waits for its end.
void ChangeDownloadPriority(const std::string& bundle, std::function<void()> ended) {
  auto& my = My();
  auto arrived = std::any_of(my.finished.begin(), my.finished.end(), [&](auto& file) { return file->path == bundle; });
  if (arrived) { SaveFinished(); return ended(); }
  if (!my.downloader.Knows(bundle)) {  // nobody has asked for it yet, or what had arrived was lost or damaged since
    auto file = Listed(bundle);
    if (!file) return ended();
    my.downloader.AddReserveDownload(file);
  }
  my.waiting.emplace(bundle, std::move(ended));
  my.downloader.ChangeDownloadPriority(bundle, AssetbundleLabel::LEVEL0);
}

Missing::Missing(std::string_view bundle) {
  auto fetch = [&](const std::string& one) {
    if (!PlaceOf(one).empty()) return;
    bundles_.push_back(one);
    if (auto file = Listed(one)) files_.push_back(file);
    // Counted first, since the call may come at once. It shares the counter instead of pointing to
    // this object, which may be gone by then.
    ++*coming_;
    ChangeDownloadPriority(one, [coming = coming_] { --*coming; });
  };
  for (auto& needed : GetAllDependencies(bundle))
    if (needed != bundle) fetch(needed);
  if (IsExistAssetBundle(bundle)) fetch(std::string(bundle));
}
// Over() turns true after failures too, so this looks for each bundle itself.
bool Missing::Here() const {
  return std::none_of(bundles_.begin(), bundles_.end(), [](auto& one) { return PlaceOf(one).empty(); });
}
// With files of 30 and 10 bytes, the first one here and 5 bytes of the second received, this gives
// 35 / 40 = 0.875. With nothing to fetch it is 0.
float Missing::Share() const {
  std::uint64_t done = 0;
  for (auto& file : files_)
    done += PlaceOf(file->path.str()).empty() ? My().downloader.Received(file->path.str()) : file->mb;
  auto all = GetDownloadSize(files_);
  return all ? float(done) / float(all) : 0;
}

}  // namespace ZKPatcher
