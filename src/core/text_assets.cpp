/*
 * Adds the extension, looks the asset up and announces it before the result is checked, so
 * listeners hear of a missing table before LoadBytes throws.
 */
#include "core/text_assets.hpp"

Task<std::string> TextAssets::LoadBytes(std::string bundle, std::string file) {
  auto asset = file + ".bytes";
  auto content = co_await LoadTextAsset(bundle, asset);
  OnLoadByteAsset.Fire(asset);
  // An empty asset still counts as found.
  if (!content) throw std::runtime_error(fmt::format("{} holds no {}", bundle, asset));
  co_return std::move(*content);
}

Task<std::string> TextAssets::LoadScript(std::string bundle, std::string file) {
  auto asset = file + ".json";
  auto content = co_await LoadTextAsset(bundle, asset);
  OnLoadTextAsset.Fire(asset);
  co_return content ? std::move(*content) : "";
}
