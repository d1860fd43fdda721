#include "core/open_address.hpp"

#include <spawn.h>

#include "client.hpp"
#include "core/app_config.hpp"

extern char** environ;

bool OpenAddress(std::string address) {
  if (address.starts_with('/')) address = App().webHost + address;
  if (!address.starts_with("https://") && !address.starts_with("http://")) {
    LogWarning("an address of another kind is not opened");
    return false;
  }
  std::string opener = "xdg-open";
  char* arguments[] = {opener.data(), address.data(), nullptr};  // no shell reads them
  pid_t started;
  return posix_spawnp(&started, opener.c_str(), nullptr, nullptr, arguments, environ) == 0;
}
