/*
 * Keeps what the web host says about regions, host addresses and client versions, and works out
 * which game server the player goes to. The three Update tasks fetch small JSON files through one
 * helper, and a file that fails adds nothing. A live client takes its server from the fetched
 * regions or from its own version entry; other builds use the hosts they were built with. As
 * version.server decides which region file is fetched, version has to be settled first.
 */
#include "core/patch/server_list.hpp"

#include <nlohmann/json.hpp>

#include "core/app_config.hpp"
#include "core/device_manager.hpp"
#include "core/patch/asset_path.hpp"
#include "core/patch/patcher.hpp"
#include "core/service_info.hpp"

namespace {

constexpr int English = int(Defines::SystemLanguage::English), Japanese = int(Defines::SystemLanguage::Japanese),
              Korean = int(Defines::SystemLanguage::Korean);
constexpr int Mixed = 1;                   // a version whose own server stands for every region

struct HostAddress {
  std::string adress, ip;
  template <class V>
  void Fields(V& v) {
    // The key in the file has this spelling, so it must stay.
    v("adress", adress);
    v("ip", ip);
  }
};

template <class T>
std::vector<T> ListIn(const std::optional<Json>& file, const char* name) {
  // Without a file, or without that member, the list is empty, so callers need no check of their
  // own.
  std::vector<T> list;
  if (file) ReadValue(file->value(name, Json::array()), list);
  return list;
}
template <class T>
void Append(std::vector<T>& all, std::vector<T> more) { all.insert(all.end(), more.begin(), more.end()); }

}  // namespace

ZKServerInfo::ZKServerInfo(const ResourceServerInfoData& built)
    : live_(built.isReal),
      tests_{{{built.testServer, built.testPort},
              {built.testServer2, built.testPort2},
              {built.testServer3, built.testPort3}}} {
  version.cdninfo = built.testCdn;
  version.serverip = built.testServer;
  version.serverport = built.testPort;
}

// The files ------------------------------------------------------------------------------------------

Task<std::optional<Json>> ZKServerInfo::Fetch(std::string folder, std::string file) {
  auto build = Managers::Device().CheckKoreanBuild() ? "/lumeravia/" : "/lvglobal/";
  auto local = ZKAssetPath::downloadTargetZelvworks();
  if (co_await ZKPatcher::DownloadFile(App().webHost + build + folder + "/", file, local)) {
    std::optional<Json> read;
    // A file that came but can't be read ends like one that didn't come: the event fires and the
    // caller gets none.
    if (Guarded(file, [&] { read = ReadJson(ReadFile(local / file).value_or("")); })) co_return read;
  }
  OnDownloadScriptFile.Fire(Errors::E_Client_CheckServerInfo);
  co_return std::nullopt;
}

Task<> ZKServerInfo::UpdateDownloadServerInfo() {
  // Every number but 0 and 2 leads to the beta list: 2 gives "real_serverinfo.json", 1 gives
  // "beta_serverinfo.json".
  auto kind = version.server == 0 ? "global" : version.server == 2 ? "real" : "beta";
  Append(regions_, ListIn<DownloadServerInfo>(co_await Fetch("serverinfo", fmt::format("{}_serverinfo.json", kind)),
                                              "centerInfo"));
}
Task<> ZKServerInfo::UpdateDownloadDNSInfo() {
  for (auto& host : ListIn<HostAddress>(co_await Fetch("serverinfo", "dnsinfo.json"), "dnsInfo"))
    addresses_.emplace(host.adress, host.ip);
}
Task<> ZKServerInfo::UpdateDownloadInfo() {
  // Version 1.2.3 asks for "real_patchinfo123.json". The old list stays when the fetch fails.
  auto digits = App().version;
  std::erase(digits, '.');
  if (auto file = co_await Fetch("patchinfo", "real_patchinfo" + digits + ".json"))
    versions_ = ListIn<PatchVersionInfo>(file, "rvInfo");
}

std::string ZKServerInfo::AddressOf(const std::string& host) const {
  auto known = addresses_.find(host);
  return known == addresses_.end() ? host : known->second;
}
bool ZKServerInfo::CompareEqualsPatchVersionInfo() const {
  return version.cdninfo == ZKAssetPath::InfoDownloadingURL();
}

// The regions ----------------------------------------------------------------------------------------

DownloadServerInfo ZKServerInfo::Test(int nation, int number, int name) const {
  auto& [host, port] = tests_[std::size_t(number)];
  return {.nationID = nation, .centerServerIP = host, .serverport = port, .nationName = name};
}

std::vector<DownloadServerInfo> ZKServerInfo::GetNationServerList() const {
  if (live_) return regions_;
  if (!Managers::Device().CheckKoreanBuild()) return {Test(selectNationID, 0, 1)};
  return {Test(Korean, 0, 1), Test(English, 1, 34645), Test(Japanese, 2, 35424)};
}

std::optional<DownloadServerInfo> ZKServerInfo::GetServerInfo() {
  // The language is stored as the choice, so later calls keep it even when the device's language
  // changes.
  if (selectNationID == -1) selectNationID = int(Managers::ServiceInfo().Language());
  DownloadServerInfo server;
  if (live_ && version.server != Mixed) {
    auto found = std::ranges::find(regions_, selectNationID, &DownloadServerInfo::nationID);
    // This is the one way out with no server. The entry found has its own name and pages, so
    // nothing is filled in.
    return found == regions_.end() ? std::nullopt : std::optional(*found);
  }
  if (live_) {
    // With labeltype 0, a choice of Japanese or English is itself changed to Korean, so
    // selectNationID differs after the call.
    bool abroad = selectNationID == Japanese || selectNationID == English;
    if (abroad && version.labeltype == 0) selectNationID = Korean;
    server = {.nationID = selectNationID,
              .centerServerIP = version.serverip,
              .serverport = version.serverport,
              .nationName = 21010};
  } else if (!Managers::Device().CheckKoreanBuild()) {
    server = Test(selectNationID, 0, 34645);
  } else {
    server = selectNationID == English    ? Test(English, 1, 34645)
             : selectNationID == Japanese ? Test(Japanese, 2, 35424)
                                          : Test(selectNationID, 0, 31703);
  }
  SetNationServerInfo(server);
  return server;
}

// Name and pages of its region; that of the first one where it has none.
void ZKServerInfo::SetNationServerInfo(DownloadServerInfo& server) const {
  // Without regions the server keeps the name it was given, such as 21010, and has no pages.
  if (regions_.empty()) return;
  auto found = std::ranges::find(regions_, server.nationID, &DownloadServerInfo::nationID);
  auto shown = found == regions_.end() ? regions_.front() : *found;
  // Starts from a copy of the region and puts back who and where the server is. So only name and
  // pages are borrowed, and the nationName set by the caller is lost.
  shown.nationID = server.nationID;
  shown.centerServerIP = server.centerServerIP;
  shown.serverport = server.serverport;
  server = std::move(shown);
}
