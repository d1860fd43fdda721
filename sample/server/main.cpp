// The sample world's server as a program of its own.
#include <chrono>
#include <csignal>
#include <cstdio>

#include "server.hpp"

namespace {

void Run(const sample::ServerOptions& options) {
  sample::SampleServer server(options);
  server.game.gifts = true;
  std::printf("%s\n", server.Address().c_str());
  std::fflush(stdout);
  for (auto last = std::chrono::steady_clock::now(); !Loop::QuitAsked();) {
    server.Wait(0.1);
    auto now = std::chrono::steady_clock::now();
    Loop::Frame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
  }
}

}  // namespace

int main(int count, char** arguments) {
  sample::ServerOptions options{.port = 8000, .players = "save/players.json"};
  for (int i = 1; i < count; ++i) {
    std::string_view name = arguments[i];
    if (name == "--rich") {
      options.rich = true;
      continue;
    }
    auto value = i + 1 < count ? arguments[++i] : nullptr;
    if (name == "--port" && value) options.port = std::atoi(value);
    else if (name == "--content" && value) options.content = value;
    else if (name == "--players" && value) options.players = value;  // "" remembers nobody
    else return std::puts("server [--port 8000] [--content build/content/network] [--players save/players.json] [--rich]"), 1;
  }
  for (int stop : {SIGINT, SIGTERM}) std::signal(stop, [](int) { Loop::Quit(); });

  return Guarded("server", [&] { Run(options); }) ? 0 : 1;
}
