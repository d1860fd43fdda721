#pragma once
// The font and the outline of each kind of label, in the present language.
#include "client.hpp"
#include "engine/draw/font.hpp"

namespace Fonts {
Ref<Font> GetFont(Define::EFONT_TYPE type);          // throws for what is no font type
Ref<Material> GetMaterial(Define::EFONT_TYPE type);  // none: the font's own
void Forget();                                       // after a change of language
}  // namespace Fonts
