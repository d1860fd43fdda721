#pragma once
// Which server a process is, and where its data lies: one file beside it. `server --config` plays by it:
//
//   {"port": 8100, "ServerName": "My world",
//    "databaseInfos": [{"databaseType": 1, "connectionString": "save/mine.json"}]}
//
// The file holds the ways into databases, so that only its owner can read it; the program knows none by itself.
#include "client.hpp"

namespace sample {

class ConfigManager {
 public:
  static void WriteTextToFile(const std::string& text, const fs::path& file);
  void LoadConfig(const fs::path& file = "LocalServerConfig.json");  // makes one that is missing

  // Of this server's stage; table data is the same for all.
  Ref<DatabaseInfo> GetDatabaseInfo(Defines::DatabaseType type) const;
  std::string GetConnectionString(Defines::DatabaseType type) const;    // these are empty without an entry
  std::string GetConnectionHost(Defines::DatabaseType type) const;
  std::string GetConnectionPassward(Defines::DatabaseType type) const;
  int GetConnectionPort(Defines::DatabaseType type) const;
  std::string GameDBString() const { return GetConnectionString(Defines::DatabaseType::GameDB); }

  const LocalServerConfig& Current() const { return *local_; }          // once it is loaded
  std::string CurrentServerHost() const { return local_ ? local_->host.str() : ""; }
  std::string CurrentServerIP() const { return local_ ? local_->uploadFTP.str() : ""; }
  int CurrentServerPort() const { return local_ ? local_->port : 0; }

  Ref<ServiceGameServer> service;                                       // as it is told to others
  void SetUserCount(int count) { if (service) service->UserConnectCount = count; }

 private:
  Ref<LocalServerConfig> local_;
};

}  // namespace sample
