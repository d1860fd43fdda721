#pragma once
// The regions that the game is played in, each with its game server and pages, and the versions of the client that
// its services know: small files on the download host.
#include "core/build_info.hpp"

struct DownloadServerInfo {
  int nationID = 0;                        // numbered like Defines::SystemLanguage
  std::string centerServerIP;
  int serverport = 0;
  int nationName = 0;                      // the text with its name
  std::string noticePage, guidePage, termPage, privacyPage, supportMail;
  template <class V>
  void Fields(V& v) {
    v("nationID", nationID);
    v("centerServerIP", centerServerIP);
    v("serverport", serverport);
    v("nationName", nationName);
    v("noticePage", noticePage);
    v("guidePage", guidePage);
    v("termPage", termPage);
    v("privacyPage", privacyPage);
    v("supportMail", supportMail);
  }
};

struct PatchVersionInfo {
  std::string version, devicetype;
  int service = 0;                         // 0 as it is, 1 an update is recommended, 2 needed
  int server = 0;                          // which list of regions holds for it
  std::string serverip;
  int serverport = 0;
  std::string cdninfo, message, market;
  int labeltype = 0, resourceVersion = 0;
  template <class V>
  void Fields(V& v) {
    v("version", version);
    v("devicetype", devicetype);
    v("service", service);
    v("server", server);
    v("serverip", serverip);
    v("serverport", serverport);
    v("cdninfo", cdninfo);
    v("message", message);
    v("market", market);
    v("labeltype", labeltype);
    v("resourceVersion", resourceVersion);
  }
};

class ZKServerInfo {
 public:
  PatchVersionInfo version;                // the client's own
  int selectNationID = -1;                 // the chosen region
  Event<Errors> OnDownloadScriptFile;      // a file could not be had

  explicit ZKServerInfo(
      const ResourceServerInfoData& built = ResourceServerInfoData::Read().value_or(ResourceServerInfoData()));
  Task<> UpdateDownloadServerInfo();       // adds the regions
  Task<> UpdateDownloadDNSInfo();          // adds the addresses of hosts; the first one of a host counts
  Task<> UpdateDownloadInfo();             // the versions

  std::vector<DownloadServerInfo> GetNationServerList() const;
  std::optional<DownloadServerInfo> GetServerInfo();  // of the chosen region, else of the device's language
  std::string AddressOf(const std::string& host) const;  // itself when it isn't listed
  const std::vector<PatchVersionInfo>& Versions() const { return versions_; }
  bool CompareEqualsPatchVersionInfo() const;         // content comes from where this version's should

 private:
  Task<std::optional<Json>> Fetch(std::string folder, std::string file);
  DownloadServerInfo Test(int nation, int number, int name) const;
  void SetNationServerInfo(DownloadServerInfo& server) const;

  const bool live_;
  std::array<std::pair<std::string, int>, 3> tests_;  // host and port
  std::vector<DownloadServerInfo> regions_;
  std::map<std::string, std::string> addresses_;
  std::vector<PatchVersionInfo> versions_;
};
