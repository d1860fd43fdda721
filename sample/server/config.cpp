/*
 * Reads the server's settings from a JSON file, or makes that file on the first start, and finds
 * database entries in them; before LoadConfig has run, those lookups give null, empty strings or
 * 0.
 */
#include "config.hpp"

#include "engine/kept_file.hpp"
#include "engine/random.hpp"
#include "model/json.hpp"

namespace sample {

using Defines::DatabaseType;

void ConfigManager::WriteTextToFile(const std::string& text, const fs::path& file) {
  if (!WriteFile(file, text, Access::OwnerOnly)) throw std::runtime_error(file.string() + " can't be written");
}

void ConfigManager::LoadConfig(const fs::path& file) {
  if (auto text = ReadKept(file, [](auto&) { return true; })) {  // whoever wrote it reads what is wrong in it
    local_ = FromJson<LocalServerConfig>(*text);
    return;
  }
  // Only the uid is set here, and it is written at once so that the next start finds the same one.
  local_ = FromJson<LocalServerConfig>(fmt::format(R"({{"uid": "{}"}})", Random::NewGuid()));
  WriteTextToFile(ToJson(local_), file);
}

// The first entry that fits wins. Its serverStateType has to be this server's, except for
// ServerDataDB, where any will do.
Ref<DatabaseInfo> ConfigManager::GetDatabaseInfo(DatabaseType type) const {
  if (local_)
    for (auto& one : local_->databaseInfos)
      if (one && one->databaseType == type &&
          (type == DatabaseType::ServerDataDB || one->serverStateType == local_->serverStateType))
        return one;
  return nullptr;
}
std::string ConfigManager::GetConnectionString(DatabaseType type) const {
  auto info = GetDatabaseInfo(type);
  return info ? info->connectionString.str() : "";
}
std::string ConfigManager::GetConnectionHost(DatabaseType type) const {
  auto info = GetDatabaseInfo(type);
  return info ? info->host.str() : "";
}
std::string ConfigManager::GetConnectionPassward(DatabaseType type) const {
  auto info = GetDatabaseInfo(type);
  return info ? info->passward.str() : "";
}
int ConfigManager::GetConnectionPort(DatabaseType type) const {
  auto info = GetDatabaseInfo(type);
  return info ? info->portNum : 0;
}

}  // namespace sample
