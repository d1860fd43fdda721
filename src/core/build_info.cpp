/*
 * Reads a built-in JSON text into a record made with its defaults, and gives none without the
 * text.
 */
#include "core/build_info.hpp"

#include <nlohmann/json.hpp>

#include "engine/assets/bundle.hpp"

std::optional<ResourceServerInfoData> ResourceServerInfoData::Read() {
  auto text = Resources::Load<TextAsset>("zelvserverInfo");
  if (!text) return std::nullopt;
  ResourceServerInfoData info;
  ReadValue(ReadJson(text->text), info);
  return info;
}
