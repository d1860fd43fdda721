#pragma once
// Texts and table files in the asset bundles. Whoever reads bundles implements the one look-up.
//
// Each look-up is announced, whether it found something or not: that drives the progress which the
// player sees while the tables load.
#include "client.hpp"

class TextAssets {
 public:
  static inline Event<const std::string&> OnLoadByteAsset;  // the name of the asset: "itemInfo.bytes"
  static inline Event<const std::string&> OnLoadTextAsset;  // "itemInfo.json"

  Task<std::string> LoadBytes(std::string bundle, std::string file);   // fails when there is none
  Task<std::string> LoadScript(std::string bundle, std::string file);  // "" when there is none

 protected:
  virtual Task<std::optional<std::string>> LoadTextAsset(std::string bundle, std::string asset) = 0;
  ~TextAssets() = default;
};
