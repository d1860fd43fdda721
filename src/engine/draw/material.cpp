/*
 * Keeps a small table of materials known by name, built on first use, and reads and writes a
 * material as its name. Whoever asks for a name gets the same shared object, so a change to it
 * shows everywhere.
 */
#include "engine/draw/material.hpp"

#include <map>
#include <nlohmann/json.hpp>

namespace engine {

namespace {
std::map<std::string, Ref<Material>>& All() {
  static auto& all = *new std::map<std::string, Ref<Material>>([] {
    std::map<std::string, Ref<Material>> known;
    for (auto* name : {"gray", "outline", "shadow"}) {
      known[name] = Ref<Material>(new Material);
      known[name]->name = name;
    }
    known["gray"]->gray = true;
    known["outline"]->outline = {0, 0, 0, 0.8f};
    known["outline"]->outlineWidth = 0.06f;
    known["shadow"]->shadow = {0, 0, 0, 0.6f};
    return known;
  }());
  return all;
}
}  // namespace

Ref<Material> Material::Named(const std::string& name) {
  auto found = All().find(name);
  return found == All().end() ? nullptr : found->second;
}
Ref<Material> Material::Gray() { return Named("gray"); }

bool ReadValue(const Json& json, Ref<Material>& value) {
  std::string name;
  if (!ReadValue(json, name)) return json.is_null();
  value = name.empty() ? nullptr : Material::Named(name);
  // An empty name means none and succeeds; an unknown one also leaves none, but counts as a
  // failure.
  return name.empty() || value;
}
void WriteValue(Json& json, const Ref<Material>& value) { if (value) json = value->name; }

}  // namespace engine
