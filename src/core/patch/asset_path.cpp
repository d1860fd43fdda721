/*
 * Puts together the remote folders and the local paths of content. The remote ones start from
 * root, which SetSourceAssetBundleURL() has to fill first; until then they come out empty. The
 * local ones are worked out from the App() folders on each call.
 */
#include "core/patch/asset_path.hpp"

#include "core/app_config.hpp"
#include "core/service_info.hpp"

static std::string root;  // of the content network

std::string ZKAssetPath::PlatformName() {
  switch (App().Platform()) {
    case Defines::RuntimePlatform::Android: return "android";
    case Defines::RuntimePlatform::IPhonePlayer: return "ios";
    case Defines::RuntimePlatform::WindowsPlayer: return "windows";
    case Defines::RuntimePlatform::OSXPlayer: return "osx";
    default: return "linux";
  }
}
std::string ZKAssetPath::downloadBson() { return "downloadInfo_" + PlatformName() + ".bson"; }

std::string ZKAssetPath::BaseDownloadingURL() { return root.empty() ? "" : root + PlatformName() + "/"; }
std::string ZKAssetPath::InfoDownloadingURL() { return root; }
std::string ZKAssetPath::movieDownloadingURL() { return root.empty() ? "" : root + "movie/"; }
void ZKAssetPath::SetSourceAssetBundleURL() { SetSourceAssetBundleURL(Managers::ServiceInfo().CDNInfo()); }
void ZKAssetPath::SetSourceAssetBundleURL(std::string network) {
  root = std::move(network);
  // DownloadJob appends a relative name straight to such a folder, so the slash has to be there:
  // "cdn" becomes "cdn/" and gives "cdn/movie/" for movies. An empty name stays empty, which the
  // getters above test.
  if (!root.empty() && root.back() != '/') root += '/';
}

fs::path ZKAssetPath::downloadTargetZelvworks() { return fs::path(App().saveFolder) / "zelvworks"; }
fs::path ZKAssetPath::downloadTargetAssetBundle() { return downloadTargetZelvworks() / "AssetBundle"; }
fs::path ZKAssetPath::downloadTargetMovie() { return downloadTargetZelvworks() / "movie"; }
fs::path ZKAssetPath::packageBundles() { return fs::path(App().packageFolder) / PlatformName(); }
fs::path ZKAssetPath::packageMovies() { return fs::path(App().packageFolder) / "movie"; }
