/*
 * Sends each line to the console, the file and a watcher under one mutex, so that lines of several
 * threads don't mix. Only the console heeds the least level.
 */
#include "engine/log.hpp"

#include <cstdio>
#include <exception>
#include <filesystem>
#include <memory>
#include <mutex>

#include "engine/time.hpp"

namespace engine {

namespace {
std::mutex mutex;
LogLevel console = LogLevel::Info;
std::unique_ptr<std::FILE, int (*)(std::FILE*)> file{nullptr, std::fclose};
std::function<void(LogLevel, std::string_view)> watch;
constexpr const char* Names[] = {"debug", "info", "warning", "error"};
}  // namespace

void SetLogLevel(LogLevel least) { console = least; }
void OpenLogFile(const std::string& path) {
  std::error_code none;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), none);
  std::filesystem::remove(path, none);
  // "x" refuses an existing file, hence the removal before it. If opening fails, the pointer is
  // null and Log skips the file.
  file.reset(std::fopen(path.c_str(), "wxe"));  // never through a link that lies there
}
void WatchLog(std::function<void(LogLevel, std::string_view)> watcher) { watch = std::move(watcher); }

void Log(LogLevel level, std::string_view text) {
  std::lock_guard lock(mutex);
  auto line = fmt::format("{} {:7} {}\n", Clock::Utc().Format("HH:mm:ss.fff"), Names[int(level)], text);
  // Where char is signed, the bytes of UTF-8 letters are negative and stay; an escape becomes "?".
  for (char& c : line) if (c >= 0 && c < ' ' && c != '\n' && c != '\t') c = '?';  // texts of others command no terminal
  if (level >= console) std::fputs(line.c_str(), stderr);
  if (file) { std::fputs(line.c_str(), file.get()); std::fflush(file.get()); }
  // Called with the mutex held, so a watcher must not log.
  if (watch) watch(level, text);
}

std::string Describe(std::exception_ptr failure) {
  // An exception_ptr can only be read by throwing it again.
  try { if (failure) std::rethrow_exception(failure); return "nothing"; }
  catch (const std::exception& e) { return e.what(); }
  catch (...) { return "unknown failure"; }
}
void LogFailure(std::string_view what, std::exception_ptr failure) { LogError("{}: {}", what, Describe(failure)); }

}  // namespace engine
