// Runs the tests, each in a process of its own, several at a time: none can break another, and a crash or a
// test that hangs is told like any other failure. The result is told in GoogleTest's words, which people and tools
// know. With its own --gtest_filter a run can be narrowed; --here runs the tests one after another in this process,
// for a debugger.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <map>
#include <set>
#include <thread>

#include "engine/time.hpp"

// What was freed is kept back for a while, so that its use is noticed. The usual 256 MB are more than a test needs, and
// every page of them costs time.
extern "C" const char* __asan_default_options();
extern "C" const char* __asan_default_options() { return "quarantine_size_mb=16"; }

namespace {

constexpr unsigned TimeLimit = 300;  // seconds, for machines that are busy with other things

using Clock = std::chrono::steady_clock;

// What tests leave behind is cleared by a process of its own once none runs any more, however they have ended. It lies
// in memory, where there is such a folder: on a disk the thousands of small files take longer than all else. Containers
// often have one that is too small for all that run at once.
void UseTemporaryFolder() {
  const std::filesystem::path memory = "/dev/shm";
  bool fits = access(memory.c_str(), W_OK) == 0 && std::filesystem::space(memory).available >= 500 << 20;
  auto parent = fits ? memory : std::filesystem::temp_directory_path();
  std::string path = (parent / "tests-XXXXXX").string();
  int ends[2];                                   // the writing one is open as long as a test, or this program, runs
  if (!mkdtemp(path.data()) || pipe2(ends, O_CLOEXEC) != 0) std::perror(path.c_str()), std::exit(1);
  setenv("TMPDIR", path.c_str(), 1);
  if (fork() != 0) return;
  setsid();                                      // what stops the others doesn't stop it,
  std::signal(SIGTERM, SIG_IGN);                 // whether it goes by group or by name
  close(ends[1]);
  char none;
  while (read(ends[0], &none, 1) > 0) {}
  std::filesystem::remove_all(path);
  _exit(0);
}

struct Running {
  std::string name;
  std::FILE* output;
  Clock::time_point since;
};

// Those whose name holds one of these parts; none when a part fits no name, for then less would run than was meant.
std::vector<std::string> Chosen(const std::vector<std::string>& parts) {
  std::vector<std::string> names;
  std::set<std::string> unknown(parts.begin(), parts.end());
  auto& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i) {
    auto& suite = *all.GetTestSuite(i);
    for (int j = 0; j < suite.total_test_count(); ++j) {
      auto name = std::string(suite.name()) + "." + suite.GetTestInfo(j)->name();
      bool fits = parts.empty();
      for (auto& part : parts) if (name.find(part) != name.npos) fits = true, unknown.erase(part);
      if (fits && name.find("DISABLED_") == name.npos) names.push_back(name);
    }
  }
  for (auto& part : unknown) std::printf("No test is called %s.\n", part.c_str());
  return unknown.empty() ? names : std::vector<std::string>();
}

// What lives as long as the program isn't destroyed: tests leave it in any state.
[[noreturn]] void End(int result) {
  std::fflush(nullptr);
  _exit(result);
}

[[noreturn]] void RunOne(const Running& test) {
  dup2(fileno(test.output), STDOUT_FILENO);
  dup2(fileno(test.output), STDERR_FILENO);
  alarm(TimeLimit);
  prctl(PR_SET_PDEATHSIG, SIGKILL);              // ends with the run
  GTEST_FLAG_SET(filter, test.name);
  GTEST_FLAG_SET(brief, true);
  End(RUN_ALL_TESTS());
}

void Print(std::FILE* output) {
  std::rewind(output);
  char piece[4096];
  while (auto size = std::fread(piece, 1, sizeof piece, output)) std::fwrite(piece, 1, size, stdout);
}

int RunAll(const std::vector<std::string>& names, std::size_t atOnce) {
  auto begin = Clock::now();
  std::map<pid_t, Running> running;
  std::vector<std::string> failed;
  std::multimap<double, std::string, std::greater<>> slowest;
  std::size_t next = 0;
  while (next < names.size() || !running.empty()) {
    if (next < names.size() && running.size() < atOnce) {
      // The long ones stand in the last folders. They begin first, so that no processor waits for them at the end.
      Running test{names[names.size() - ++next], std::tmpfile(), Clock::now()};
      std::fflush(nullptr);
      auto child = fork();
      if (child == 0) RunOne(test);
      running.emplace(child, test);
      continue;
    }
    int status = 0;
    auto ended = running.extract(wait(&status));
    if (!ended) continue;
    auto& test = ended.mapped();
    slowest.emplace(std::chrono::duration<double>(Clock::now() - test.since).count(), test.name);
    if (status != 0) {
      Print(test.output);
      if (WIFSIGNALED(status))
        std::printf(WTERMSIG(status) == SIGALRM ? "it didn't end\n" : "it ended by signal %d\n", WTERMSIG(status));
      std::printf("[  FAILED  ] %s\n\n", test.name.c_str());
      std::fflush(stdout);
      failed.push_back(test.name);
    }
    std::fclose(test.output);
  }
  std::set<std::string> suites;
  for (auto& name : names) suites.insert(name.substr(0, name.find('.')));
  std::printf("[==========] %zu tests from %zu test suites ran. (%.0f ms total)\n", names.size(), suites.size(),
              std::chrono::duration<double, std::milli>(Clock::now() - begin).count());
  if (!slowest.empty())
    std::printf("The slowest, %s, took %.0f s.\n", slowest.begin()->second.c_str(), slowest.begin()->first);
  std::printf("[  PASSED  ] %zu tests.\n", names.size() - failed.size());
  if (!failed.empty()) std::printf("[  FAILED  ] %zu tests, listed below:\n", failed.size());
  for (auto& name : failed) std::printf("[  FAILED  ] %s\n", name.c_str());
  std::printf("%zu passed, %zu failed\n", names.size() - failed.size(), failed.size());
  return failed.empty() && !names.empty() ? 0 : 1;
}

}  // namespace

// tests [PART OF A NAME]... [--here]
int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  // Every run begins on this Wednesday at noon: no day, week or event ends while a test runs, whenever that is.
  engine::Clock::SetUtc(engine::DateTime::Of(2026, 6, 10, 12));
  std::vector<std::string> parts;
  bool here = GTEST_FLAG_GET(filter) != "*" || GTEST_FLAG_GET(list_tests);
  for (int i = 1; i < count; ++i)
    if (std::string argument = arguments[i]; argument == "--here") here = true;
    else parts.push_back(argument);
  UseTemporaryFolder();
  if (here && !parts.empty()) {
    std::string filter;
    for (auto& part : parts) filter += "*" + part + "*:";
    GTEST_FLAG_SET(filter, filter);
  }
  auto atOnce = std::max(2u, std::thread::hardware_concurrency()) * 3 / 2;  // they also wait, for answers and movies
  int result = here ? RUN_ALL_TESTS() : RunAll(Chosen(parts), atOnce);
  if (here && !testing::UnitTest::GetInstance()->test_to_run_count()) result = 1;  // the name fits none
  End(result);
}
