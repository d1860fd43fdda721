/*
 * Finds the font and the material for a type of label and keeps both until Forget. The type leads
 * to one of three families: body text, whose names depend on the language, damage numbers, or the
 * display font. The table of styles gives the ending of the material's name and also decides which
 * types are known. What is kept is filed by type alone, without the language, so a change of
 * language shows only after Forget.
 */
#include "ui/text/fonts.hpp"

#include "core/assets/asset.hpp"
#include "core/service_info.hpp"

using Define::EFONT_TYPE;
using Defines::SystemLanguage;

namespace {

constexpr const char *FontBundle = "default/font", *Display = "COPRGTBSDF", *Damage = "MADEDillanPERSONALUSESDF";

// Two names, because they can differ: in French the font is NotoSansBoldSDF while its materials
// begin with NotoSans.
struct Language { const char *font, *materials; };  // of the body text
Language Present() {
  switch (Managers::ServiceInfo().Language()) {
    case SystemLanguage::English: return {"Lv1GothicOTFBoldSDF", "Lv1GothicOTFBoldSDF"};
    case SystemLanguage::French: return {"NotoSansBoldSDF", "NotoSans"};
    default: return {"NanumBarunGothicSDF", "NanumBarunGothicSDF"};
  }
}

// What follows the font's name in a material's; the styles of the display font have two numbers each.
const std::map<EFONT_TYPE, const char*> styles{{EFONT_TYPE::ENONE, "_Default"},
                                               {EFONT_TYPE::Nanum_Default, "_Default"},
                                               {EFONT_TYPE::Nanum_Line, "_Line"},
                                               {EFONT_TYPE::Nanum_LineOpacity, "_LineOpacity"},
                                               {EFONT_TYPE::Nanum_Line_White, "_Line_White"},
                                               {EFONT_TYPE::Nanum_Line_Cream, "_Line_Cream"},
                                               {EFONT_TYPE::Nanum_Line_Title, "_LineTitle"},
                                               {EFONT_TYPE::Nanum_Line_Opacity_Title, "_LineOpacityTitle"},
                                               {EFONT_TYPE::Nanum_Mesh_LineOpacity, "_Mesh_LineOpacity"},
                                               {EFONT_TYPE::En_Default, "_Default"},
                                               {EFONT_TYPE::COPRGTBSDF_Default, "_Default"},
                                               {EFONT_TYPE::En_Line, "_Line"},
                                               {EFONT_TYPE::COPRGTBSDF_Line, "_Line"},
                                               {EFONT_TYPE::En_LineOpacity, "_LineOpacity"},
                                               {EFONT_TYPE::COPRGTBSDF_LineOpacity, "_LineOpacity"},
                                               {EFONT_TYPE::En_Shadow_Orange, "_Shadow_Orange"},
                                               {EFONT_TYPE::COPRGTBSDF_Shadow_Orange, "_Shadow_Orange"},
                                               {EFONT_TYPE::En_Line_White, "_Line_White"},
                                               {EFONT_TYPE::COPRGTBSDF_Line_White, "_Line_White"},
                                               {EFONT_TYPE::En_Line_Title, "_LineTitle"},
                                               {EFONT_TYPE::COPRGTBSDF_Line_Title, "_LineTitle"},
                                               {EFONT_TYPE::En_Line_Cream, "_Line_Cream"},
                                               {EFONT_TYPE::COPRGTBSDF_Line_Cream, "_Line_Cream"},
                                               {EFONT_TYPE::Damage_LineOpacity, "_LineOpacity"}};

// Depends on the order of the enum: whatever stands before En_Default is body text and follows the
// language. A new type has to be placed on the right side of it.
bool IsBody(EFONT_TYPE type) { return type < EFONT_TYPE::En_Default; }
bool IsDamage(EFONT_TYPE type) { return type == EFONT_TYPE::Damage_LineOpacity; }

std::map<EFONT_TYPE, Ref<Font>> fonts;
std::map<EFONT_TYPE, Ref<Material>> materials;

}  // namespace

Ref<Font> Fonts::GetFont(EFONT_TYPE type) {
  // Checked before the map is touched, since fonts[type] would add an entry for an unknown type.
  if (!styles.count(type)) throw std::invalid_argument("_fontType");
  // A reference into the map, so the assignments below also store the result. A font that failed
  // to load stays empty and is tried again at the next call.
  auto& font = fonts[type];
  if (font) return font;
  std::string body = Present().font, name = IsBody(type) ? body : IsDamage(type) ? Damage : Display;
  font = ZKAsset::LoadDefaultAsset<Font>(FontBundle, name + ".asset");
  // The body font stands in for one that can't be loaded. In English a display type asks for
  // COPRGTBSDF.asset, then for Lv1GothicOTFBoldSDF.asset.
  if (!font) font = ZKAsset::LoadDefaultAsset<Font>(FontBundle, body + ".asset");
  return font;
}

Ref<Material> Fonts::GetMaterial(EFONT_TYPE type) {
  auto style = styles.find(type);
  if (style == styles.end()) return {};
  // The entry is made before loading, so a material that can't be loaded is remembered as none and
  // not tried again until Forget. GetFont, in contrast, retries.
  auto [known, isNew] = materials.try_emplace(type);
  if (isNew) {
    std::string name = IsBody(type) ? Present().materials : IsDamage(type) ? Damage : Display;
    // For body text in French with the style _Line this asks for NotoSans_Line.mat.
    known->second = ZKAsset::LoadDefaultAsset<Material>(FontBundle, name + style->second + ".mat");
  }
  return known->second;
}

// Labels are not told of this; they have to ask for their font and material again. Both maps go
// together, or a new font could meet an old material.
void Fonts::Forget() {
  fonts.clear();
  materials.clear();
}
