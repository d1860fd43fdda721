#pragma once
// How a picture or text is drawn beside its shape and colour.
#include <string>

#include "engine/fields.hpp"
#include "engine/math.hpp"
#include "engine/shared.hpp"

namespace engine {

struct Material : Shared {
  std::string name;
  bool gray = false;
  bool additive = false;
  Color lower;                            // of texts: their lower edge is tinted with it
  Color outline{0, 0, 0, 0};              // of texts
  float outlineWidth = 0;                 // in shares of the font size
  Color shadow{0, 0, 0, 0};
  Vec2 shadowOffset{0.04f, -0.04f};       // in shares of the font size

  template <class V>
  void Fields(V& v) {
    v("name", name);
    v("gray", gray);
    v("additive", additive);
    v("outline", outline);
    v("outlineWidth", outlineWidth);
    v("shadow", shadow); v("shadowOffset", shadowOffset);
  }
  static Ref<Material> Gray();
  static Ref<Material> Named(const std::string& name);  // "gray", "outline" and "shadow"; none for others
};
bool ReadValue(const Json& json, Ref<Material>& value);
void WriteValue(Json& json, const Ref<Material>& value);

}  // namespace engine
