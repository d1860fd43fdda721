/*
 * Keeps a copy beside a file and falls back on it when the caller's test rejects the content.
 * WriteKept touches the copy only after the file was written, so a failed write leaves the older
 * copy in place. Reserve works apart from this, with a lock on an open file.
 */
#include "engine/kept_file.hpp"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/log.hpp"

namespace engine {

static constexpr auto Foreign = "{} can't be opened. Does it belong to another user?";

static fs::path CopyOf(fs::path file) { return file += ".copy"; }

std::optional<std::string> ReadKept(const fs::path& file, const std::function<bool(const std::string&)>& isGood) {
  auto content = ReadFile(file);
  std::error_code unknown;
  // An error while asking counts as existing, so a file out of reach isn't taken for a missing
  // one.
  if (!content && (fs::exists(file, unknown) || unknown))
    throw std::runtime_error(fmt::format(Foreign, file.string()));
  if (!content || isGood(*content)) return content;
  LogError("{0} is damaged; it is kept as {0}.damaged", file.string());
  std::error_code ignored;
  auto damaged = fs::path(file) += ".damaged";
  // A hard link can't be made over an existing name.
  fs::remove(damaged, ignored);
  fs::create_hard_link(file, damaged, ignored);  // it stays until a good one takes its place: the disk may be full
  auto copy = ReadFile(CopyOf(file));
  if (!copy || !isGood(*copy)) return {};
  WriteFile(file, *copy, Access::OwnerOnly);
  return copy;
}
bool WriteKept(const fs::path& file, std::string_view content) {
  if (!WriteFile(file, content, Access::OwnerOnly)) return false;
  std::error_code ignored;  // without it the file is as good
  fs::remove(CopyOf(file), ignored);  // it may be a link to another one
  fs::copy_file(file, CopyOf(file), ignored);
  return true;
}
void RemoveKept(const fs::path& file) {
  std::error_code ignored;
  fs::remove(file, ignored);
  fs::remove(CopyOf(file), ignored);
}

std::shared_ptr<const int> Reserve(const fs::path& file) {
  std::error_code ignored;
  if (file.has_parent_path()) fs::create_directories(file.parent_path(), ignored);
  // O_CLOEXEC keeps programs started from here from inheriting the descriptor, and the lock with
  // it.
  int lock = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (lock < 0) throw std::runtime_error(fmt::format(Foreign, file.string()));
  std::shared_ptr<const int> held(new int(lock), [](const int* own) { close(*own), delete own; });
  bool taken = flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;  // some disks know no locks
  // On null, `held` closes the descriptor as it goes.
  return taken ? nullptr : held;
}

}  // namespace engine
