#include "engine/files.hpp"

#include <fcntl.h>
#include <unistd.h>

#include <fstream>

#include "engine/log.hpp"

namespace engine {

std::optional<fs::path> SafeJoin(const fs::path& root, std::string_view relative) {
  fs::path path(relative);
  if (relative.empty() || path.is_absolute() || relative.find('\0') != relative.npos ||
      relative.find('\\') != relative.npos)
    return {};
  for (auto& part : path) if (part == "..") return {};
  return root / path;
}

std::optional<std::string> ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file || fs::is_directory(path)) return {};
  std::error_code unknown;
  auto size = fs::file_size(path, unknown);
  std::string content(unknown ? 0 : size, '\0');
  file.read(content.data(), std::streamsize(content.size()));
  content.resize(std::size_t(file.gcount()));
  content.append(std::istreambuf_iterator<char>(file), {});  // what the kernel tells has no size before
  return content;
}

bool WriteFile(const fs::path& path, std::string_view content, Access access) {
  std::error_code error;
  if (path.has_parent_path()) fs::create_directories(path.parent_path(), error);
  auto beside = path;
  beside += ".new";
  fs::remove(beside, error);
  int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, access == Access::OwnerOnly ? 0600 : 0644);
  bool good = file >= 0;
  while (good && !content.empty()) {
    auto written = write(file, content.data(), content.size());
    good = written > 0;
    if (good) content.remove_prefix(std::size_t(written));
  }
  if (file >= 0) good &= fsync(file) == 0, good &= close(file) == 0;
  if (good) fs::rename(beside, path, error);
  if (good && !error) return true;
  LogError("{} cannot be written", path.string());
  fs::remove(beside, error);
  return false;
}

}  // namespace engine
