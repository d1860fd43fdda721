#pragma once
// The log, to the console and a file: LogInfo("loaded {} tables", n). Secrets never go in here.
#include <fmt/core.h>

#include <functional>
#include <source_location>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Debug, Info, Warning, Error };

void Log(LogLevel level, std::string_view text);
void SetLogLevel(LogLevel least);              // what goes to the console; the file takes all
void OpenLogFile(const std::string& path);
void WatchLog(std::function<void(LogLevel, std::string_view)> watcher);  // for tests and the crash panel

template <class... A>
void LogDebug(fmt::format_string<A...> text, A&&... args) {
  Log(LogLevel::Debug, fmt::format(text, std::forward<A>(args)...));
}
template <class... A>
void LogInfo(fmt::format_string<A...> text, A&&... args) {
  Log(LogLevel::Info, fmt::format(text, std::forward<A>(args)...));
}
template <class... A>
void LogWarning(fmt::format_string<A...> text, A&&... args) {
  Log(LogLevel::Warning, fmt::format(text, std::forward<A>(args)...));
}
template <class... A>
void LogError(fmt::format_string<A...> text, A&&... args) {
  Log(LogLevel::Error, fmt::format(text, std::forward<A>(args)...));
}

std::string Describe(std::exception_ptr failure);
void LogFailure(std::string_view what, std::exception_ptr failure);

// Runs a hook or handler; what it throws is logged and ends only that call.
template <class F>
bool Guarded(std::string_view what, F&& call) {
  try { call(); return true; }
  catch (...) { LogFailure(what, std::current_exception()); return false; }
}

}  // namespace engine
