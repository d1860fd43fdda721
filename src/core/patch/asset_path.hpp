#pragma once
// Where content lies: on the content network, in the program's package and on this device.
#include "client.hpp"

namespace ZKAssetPath {

inline constexpr const char* defaultAssetBson = "default_asset_json.bson";  // bundles opened at boot
inline constexpr const char* downloadMovieBson = "copy_movie.bson";  // the movies' patch list
inline constexpr const char* downloadAssetBundleDependency = "asset_bundle_dependency.bson";
inline constexpr const char* downloadCompleteBson = "download_complete.bson";  // what is on this device

std::string PlatformName();               // "linux": the platform's folder, everywhere
std::string downloadBson();               // the patch list of bundles and files: "downloadInfo_linux.bson"

// Remote folders; each ends in "/", and is empty until the service information named the network.
std::string BaseDownloadingURL();         // asset bundles
std::string InfoDownloadingURL();         // patch lists
std::string movieDownloadingURL();
void SetSourceAssetBundleURL();           // from the service information
void SetSourceAssetBundleURL(std::string root);

fs::path downloadTargetZelvworks();       // lists and records
fs::path downloadTargetAssetBundle();
fs::path downloadTargetMovie();
fs::path packageBundles();                // what ships with the program
fs::path packageMovies();

}  // namespace ZKAssetPath
