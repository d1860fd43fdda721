#include "core/open_address.hpp"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

#include "client.hpp"
#include "core/app_config.hpp"

extern char** environ;

// No shell reads the arguments, and nothing of this program is left to the other one: neither its connections and files
// nor its terminal.
static pid_t Spawn(std::string program, std::string argument) {
  char* arguments[] = {program.data(), argument.data(), nullptr};
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  for (int file : {0, 1, 2}) posix_spawn_file_actions_addopen(&files, file, "/dev/null", O_RDWR, 0);
  posix_spawn_file_actions_addclosefrom_np(&files, 3);
  posix_spawnattr_t how;
  posix_spawnattr_init(&how);
  posix_spawnattr_setflags(&how, POSIX_SPAWN_SETSID);
  pid_t started = 0;
  bool good = posix_spawnp(&started, program.c_str(), &files, &how, arguments, environ) == 0;
  posix_spawn_file_actions_destroy(&files);
  posix_spawnattr_destroy(&how);
  return good ? started : 0;
}

bool OpenAddress(std::string address) {
  if (address.starts_with('/')) address = App().webHost + address;
  if (!address.starts_with("https://") && !address.starts_with("http://")) {
    LogWarning("an address of another kind is not opened");
    return false;
  }
  auto opener = Spawn("xdg-open", address);
  if (opener)
    Start([](pid_t opener) -> Task<> {
      co_await Until([opener] { return waitpid(opener, nullptr, WNOHANG) != 0; });  // nothing else buries it
    }(opener));
  return opener;
}
