#include "model/rules/folders.hpp"

#include <sstream>

namespace ExtendedHelper {
namespace {

bool IsInside(const fs::path& path, const fs::path& folder) {
  auto inner = fs::weakly_canonical(path), outer = fs::weakly_canonical(folder);
  return std::mismatch(outer.begin(), outer.end(), inner.begin(), inner.end()).first == outer.end();
}

}  // namespace

void CopyDirectory(const fs::path& source, const fs::path& target) {
  if (IsInside(target, source))
    throw fs::filesystem_error("can't copy a folder into itself", source, target,
                               std::make_error_code(std::errc::invalid_argument));
  fs::copy(source, target, fs::copy_options::recursive);
}
void RemoveFile(const fs::path& path) {
  if (fs::is_regular_file(path)) fs::remove(path);
}
void RemoveDirectory(const fs::path& path) {
  if (fs::is_directory(path)) fs::remove_all(path);
}

bool RemoveFileFromList(const fs::path& target, const fs::path& listFile) {
  auto list = ReadFile(listFile);
  if (!list) {
    LogWarning("there is no list {}", listFile.string());
    return false;
  }
  LogInfo("removing what {} lists", listFile.string());
  try {
    std::istringstream lines(*list);
    for (std::string line; std::getline(lines, line);) {
      if (line.ends_with('\r')) line.pop_back();
      if (line.empty() || line.find('~') != line.npos) continue;
      auto path = SafeJoin(target, line);
      if (!path || fs::weakly_canonical(*path) == fs::weakly_canonical(target))
        LogWarning("{} is not inside the folder", line);
      else if (!fs::exists(*path)) LogWarning("{} is missing", line);
      else {
        LogInfo("removing {}", line);
        RemoveDirectory(*path);
        RemoveFile(*path);
        LogInfo("removed {}", line);
      }
    }
    return true;
  } catch (const fs::filesystem_error& error) {
    LogError("{}", error.what());
    return false;
  }
}

}  // namespace ExtendedHelper
