#pragma once
// What tells this build and machine from others. One file, game.json, can change any of it:
//
//   {"serviceUrl": "http://127.0.0.1:8000/Service", "platform": 13}
#include "client.hpp"

struct AppConfig {
  std::string applicationId = "local.game.linux";
  int platform = 13;                       // Defines::RuntimePlatform: Linux
  std::string version = "1.0.0";
  int androidSdk = 32;                     // above 32 asks for the newer push consent
  bool pcGooglePlay = false;
  std::string serviceUrl;                  // of the service information; the boot scene's own when empty
  std::string serviceKey;                  // the public key that its server must have, as HttpCall takes it
  std::string webHost = "http://127.0.0.1:8000";       // of the support and legal pages
  std::string storeUrl = "http://127.0.0.1:8000/Store";  // of the store that takes money
  std::string translationUrl = "http://127.0.0.1:8000/Translation";  // of what players write
  std::string translationKey;              // for its better way; without one that is not used
  std::string googleAccount, appleAccount, gameCenterAccount;  // test accounts; without one a provider is not available
  std::string saveFolder = "save";         // what the client keeps on this device
  std::string openedBy;                    // the link that a click elsewhere started the program with
  std::string packageFolder = "build/content/package";  // what ships with the program

  template <class V>
  void Fields(V& v) {
    v("applicationId", applicationId);
    v("platform", platform);
    v("version", version);
    v("androidSdk", androidSdk);
    v("pcGooglePlay", pcGooglePlay);
    v("serviceUrl", serviceUrl);
    v("serviceKey", serviceKey);
    v("webHost", webHost);
    v("storeUrl", storeUrl);
    v("translationUrl", translationUrl);
    v("translationKey", translationKey);
    v("googleAccount", googleAccount);
    v("appleAccount", appleAccount);
    v("gameCenterAccount", gameCenterAccount);
    v("saveFolder", saveFolder);
    v("packageFolder", packageFolder);
  }
  Defines::RuntimePlatform Platform() const { return Defines::RuntimePlatform(platform); }
};

AppConfig& App();
void UseServer(const std::string& service);  // which has the store, the translator and the pages beside it
void ReadAppConfig(const fs::path& file);  // a missing file changes nothing, a wrong value is reported
