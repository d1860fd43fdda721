// The sample world's server as a program of its own.
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>

#include "config.hpp"
#include "engine/kept_file.hpp"
#include "server.hpp"

namespace {

// Serves until Loop::QuitAsked() turns true, which the signal handlers set up in main bring about.
void Run(const sample::ServerOptions& options) {
  sample::SampleServer server(options);
  server.game.gifts = true;
  // Held in a local until Run returns, so the reservation lasts as long as the loop. The old
  // content is cut off before writing, as a shorter address would leave the end of a longer one
  // behind.
  auto found = Reserve("build/serving");  // by ./play in the same folder, as long as it is locked
  if (found && ftruncate(*found, 0) == 0) dprintf(*found, "%s\n", server.Address().c_str());
  std::printf("%s\n", server.Address().c_str());
  // Output to a pipe or a file is buffered in blocks; without the flush a reader there would wait
  // for the address.
  std::fflush(stdout);
  for (auto last = std::chrono::steady_clock::now(); !Loop::QuitAsked();) {
    server.Wait(0.1);
    auto now = std::chrono::steady_clock::now();
    // exchange hands out the previous time while it stores the new one, so each frame gets the
    // whole time since the last, the waiting included.
    Loop::Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
  }
}

// What the file leaves out stays as it is.
void Follow(const sample::ConfigManager& config, sample::ServerOptions& options) {
  // Port 0 counts as left out. A port that is named turns orAnotherPort off, as --port does.
  if (int port = config.CurrentServerPort()) options.port = port, options.orAnotherPort = false;
  if (auto& name = config.Current().ServerName.str(); !name.empty()) options.name = name;
  if (auto players = config.GameDBString(); !players.empty()) options.players = players;
}

}  // namespace

// Arguments take effect from left to right: with "--port 9000 --config" a port in the config wins,
// the other way round 9000 does.
int main(int count, char** arguments) {
  sample::ServerOptions options{.port = 8000, .orAnotherPort = true, .players = "save/players.json"};
  for (int i = 1; i < count; ++i) {
    std::string_view name = arguments[i];
    if (name == "--rich") {
      options.rich = true;
      continue;
    }
    if (name == "--prologue") {
      options.prologue = true;
      continue;
    }
    if (name == "--config") {
      sample::ConfigManager config;
      if (!Guarded("LocalServerConfig.json", [&] { config.LoadConfig(); })) return 1;
      Follow(config, options);
      continue;
    }
    // All names from here on take a value, and i moves past it. A name at the very end gets null,
    // fits no branch and ends at the usage text with 1, like an unknown name.
    auto value = i + 1 < count ? arguments[++i] : nullptr;
    if (name == "--port" && value) options.port = std::atoi(value), options.orAnotherPort = false;
    else if (name == "--content" && value) options.content = value;
    else if (name == "--players" && value) options.players = value;  // "" remembers nobody
    else if (name == "--block" && value) options.blocked.insert(std::atoll(value));
    else
      return std::puts(
                 "server [--port 8000] [--content build/content/network] [--players save/players.json] [--rich] "
                 "[--prologue] [--config] [--block ACCOUNT]"),
             1;
  }
  // signal returns the handler that was set before, so each is set to ignore first to learn it. A
  // signal that was already ignored at the start stays so.
  for (int stop : {SIGINT, SIGTERM, SIGHUP})
    if (std::signal(stop, SIG_IGN) != SIG_IGN) std::signal(stop, [](int) { Loop::Quit(); });  // nohup ignores one

  return Guarded("server", [&] { Run(options); }) ? 0 : 1;
}
