#pragma once
// What this program was built as: the text "zelvserverInfo" among what is built in.
#include "client.hpp"

struct ResourceServerInfoData {
  std::string version;
  int versionCode = 0;
  bool isReal = false;                     // plays on the servers that the content network lists, else on these:
  std::string testServer = "127.0.0.1", testServer2 = testServer, testServer3 = testServer, testCdn;
  int testPort = 21010, testPort2 = testPort, testPort3 = testPort;

  static std::optional<ResourceServerInfoData> Read();  // none without the text
  std::string Label() const { return fmt::format("{}.{}", version, versionCode); }

  template <class V>
  void Fields(V& v) {
    v("version", version);
    v("versionCode", versionCode);
    v("isReal", isReal);
    v("testServer", testServer);
    v("testServer2", testServer2);
    v("testServer3", testServer3);
    v("testCdn", testCdn);
    v("testPort", testPort);
    v("testPort2", testPort2);
    v("testPort3", testPort3);
  }
};
