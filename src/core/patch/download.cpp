/*
 * Fetches files over HTTP, checks them against their list entry and runs up to four such transfers
 * at once. A queued file goes from waiting_ to staged_ and then to a free DownloadJob; the loop's
 * Layout phase drives this through StartNext(), and Fetch() reports the outcome to the callbacks.
 * The label LEVEL0 lets a file pass the others, and failures are counted by path until the file
 * arrives or is given up.
 */
#include "core/patch/download.hpp"

#include <zlib.h>

#include <fstream>

#include "core/patch/asset_path.hpp"

using Defines::AssetbundleLabel;

namespace {
constexpr int Attempts = 10, SilentAttempts = 3, OtherAttempts = 2, MaxFailures = 7;
constexpr int Silence = 10;  // seconds
constexpr std::uint64_t MostOfList = 64 << 20;
constexpr std::size_t StagedLimit = 4;

auto Named(std::string_view path) {
  return [path](const Ref<PatchFileInfo>& file) { return file->path == path; };
}
bool IsWanted(const Ref<PatchFileInfo>& file) { return file->label == AssetbundleLabel::LEVEL0; }
}  // namespace

Download DownloadOf(Ref<PatchFileInfo> file) {
  return file->assetbundle ? Download{file, ZKAssetPath::BaseDownloadingURL(), ZKAssetPath::downloadTargetAssetBundle()}
                           : Download{file, ZKAssetPath::movieDownloadingURL(), ZKAssetPath::downloadTargetMovie()};
}

// The content goes through in parts of 64 KiB. The last read comes up short and ends the loop, yet
// its bytes still count: 100000 bytes are read as 65536 and 34464. Despite its name, mb is
// compared with a count of bytes.
bool IsWhole(const fs::path& path, const PatchFileInfo& file) {
  std::ifstream content(path, std::ios::binary);
  std::array<char, 1 << 16> part;
  std::uint64_t size = 0;
  auto sum = crc32(0, nullptr, 0);
  do {
    content.read(part.data(), part.size());
    sum = crc32(sum, reinterpret_cast<const Bytef*>(part.data()), uInt(content.gcount()));
    size += std::uint64_t(content.gcount());
  } while (content);
  return size == file.mb && sum == file.crc;
}

// The locals of a coroutine are destroyed before the awaiting one goes on, so by then IsWork() is
// false and Path() is empty. Error() and IsOther() keep their values until the next run.
Task<bool> DownloadJob::Run(Download download) {
  struct Working {                           // also ends with a run that is dropped
    DownloadJob& job;
    explicit Working(DownloadJob& job) : job(job) { job.working_ = true; }
    Working(const Working&) = delete;
    ~Working() {
      job.request_.reset();
      job.working_ = false;
    }
  } working(*this);
  path_ = download.file->path;
  error_ = "it has no place on this device";
  auto target = SafeJoin(download.localFolder, path_);
  bool stored = false;
  std::error_code error;
  if (target) {
    // An older file may bear the name of a folder that is needed now, such as "a" when "a/b"
    // comes.
    if (fs::is_regular_file(target->parent_path(), error)) fs::remove(target->parent_path(), error);
    fs::create_directories(target->parent_path(), error);
    fs::remove(*target, error);
  }
  silent_ = others_ = 0;
  announced_ = download.file->mb;  // nothing is known of the lists themselves
  for (int attempt = 0; target && !stored && attempt < Attempts; ++attempt) {
    request_.emplace(HttpCall{.url = download.remoteFolder + path_,
                              .silence = Silence,
                              .most = announced_ ? announced_ : MostOfList,
                              .file = *target});
    co_await request_->Finished();
    stored = request_->Ok() && (!announced_ || IsWhole(*target, *download.file));
    lacksRoom_ = request_->Result() == HttpResult::NotStored;
    if (stored) break;
    fs::remove(*target, error);
    // Both counts cover the whole run, not attempts in a row: silent, another error, silent,
    // silent ends after the fourth attempt.
    silent_ += request_->Result() == HttpResult::Silent;
    others_ += request_->Ok() || request_->Result() == HttpResult::DataError;
    error_ = request_->Ok() ? "it is not what was announced" : request_->Error();
    LogWarning("{} did not arrive: {}", path_, error_);
    if (lacksRoom_ || silent_ == SilentAttempts || others_ == OtherAttempts) break;
    co_await Seconds(0.1);
  }
  if (!stored) LogError("{} cannot be downloaded", path_);
  co_return stored;
}

MultiDownloadSystem::MultiDownloadSystem() {
  Loop::Add(Loop::Phase::Layout, [this] { if (IsDownloading()) StartNext(); });  // what has just arrived makes room
}

void MultiDownloadSystem::AddReserveDownload(Ref<PatchFileInfo> file) { waiting_.push_back(std::move(file)); }
void MultiDownloadSystem::AddRetryDownload(Ref<PatchFileInfo> file) {
  // Fetch() has counted the failure before this is called, so the seventh finds 7 here and isn't
  // queued. Its count is dropped too, which gives a later request seven new runs.
  if (auto failed = failures_.find(file->path.str()); failed != failures_.end() && failed->second >= MaxFailures) {
    LogInfo("{} is given up after {} failures", file->path.str(), failed->second);
    failures_.erase(failed);
    return;
  }
  waiting_.push_back(std::move(file));
}
bool MultiDownloadSystem::ChangeDownloadPriority(std::string_view path, AssetbundleLabel label) {
  for (auto* queue : {&waiting_, &staged_}) {
    auto found = std::find_if(queue->begin(), queue->end(), Named(path));
    if (found == queue->end()) continue;
    auto file = *found;
    file->label = label;
    // It goes behind the wanted files that are staged already, so they keep the order of asking:
    // with A wanted and B not, adding C makes A, C, B.
    if (label == AssetbundleLabel::LEVEL0) {
      queue->erase(found);
      staged_.insert(std::find_if_not(staged_.begin(), staged_.end(), IsWanted), file);
    }
    return true;
  }
  return false;
}
bool MultiDownloadSystem::ContainReserveList(std::string_view path) const {
  return std::any_of(staged_.begin(), staged_.end(), Named(path));
}
bool MultiDownloadSystem::Knows(std::string_view path) const {
  return ContainReserveList(path) || std::any_of(waiting_.begin(), waiting_.end(), Named(path)) ||
         std::any_of(jobs_.begin(), jobs_.end(), [&](auto& job) { return job.Path() == path; });
}
void MultiDownloadSystem::DropWaiting() {
  waiting_.clear();
  staged_.clear();
}
bool MultiDownloadSystem::IsDownloadAllComplete() const {
  return !IsDownloading() && std::none_of(jobs_.begin(), jobs_.end(), [](auto& job) { return job.IsWork(); });
}
std::uint64_t MultiDownloadSystem::Received(std::string_view path) const {
  for (auto& job : jobs_)
    if (job.Path() == path) return job.Received();
  return 0;
}
std::uint64_t MultiDownloadSystem::CurrentByte() const {
  auto bytes = stored_;
  for (auto& job : jobs_) bytes += job.Received();
  return bytes;
}

// With 30 bytes stored, 10 queued and 5 of 20 received by a job, this gives 60 and CurrentByte()
// gives 35.
std::uint64_t MultiDownloadSystem::TotalByte() const {
  auto bytes = stored_;
  for (auto* queue : {&waiting_, &staged_}) for (auto& file : *queue) bytes += file->mb;
  for (auto& job : jobs_) bytes += job.Announced();
  return bytes;
}

void MultiDownloadSystem::Stage() {
  if (staged_.size() > StagedLimit || waiting_.empty()) return;
  auto next = std::find_if(waiting_.begin(), waiting_.end(), IsWanted);
  // Rests holds back only files that nobody waits for; what is staged already still starts.
  if (next == waiting_.end() && Rests && Rests()) return;
  if (next == waiting_.end()) next = waiting_.begin();
  staged_.push_back(*next);
  waiting_.erase(next);
}
void MultiDownloadSystem::StartNext() {
  for (Stage(); !staged_.empty(); Stage()) {
    auto job = std::find_if(jobs_.begin(), jobs_.end(), [](auto& one) { return !one.IsWork(); });
    if (job == jobs_.end()) return;
    auto file = staged_.front();
    staged_.pop_front();
    // The same path may have been queued twice. The second entry is dropped, since two transfers
    // would write to one target.
    bool runs = std::any_of(jobs_.begin(), jobs_.end(), [&](auto& one) { return one.Path() == file->path; });
    if (!runs) Start(Fetch(*job, file));
  }
}
Task<> MultiDownloadSystem::Fetch(DownloadJob& job, Ref<PatchFileInfo> file) {
  bool stored = co_await job.Run(DownloadOf(file));
  if (!stored) {
    ++failures_[file->path];
    if (OnDownloadFail) OnDownloadFail(file, job);
    co_return;
  }
  failures_.erase(file->path.str());
  // Run() has ended, so the job no longer counts these bytes; adding them here keeps CurrentByte()
  // from falling back. The check for the end comes after OnDownloadComplete, whose handler may
  // queue more.
  stored_ += file->mb;
  if (OnDownloadComplete) OnDownloadComplete(file);
  if (IsDownloadAllComplete() && OnAllDownloadComplete) OnAllDownloadComplete();
}
