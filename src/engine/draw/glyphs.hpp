#pragma once
// Characters as pictures, each drawn once for a size and packed into shared pages.
#include "engine/draw/font.hpp"

namespace engine {

struct GlyphImage {
  Ref<Picture> page;                      // none: nothing is seen of it
  Rect part;                              // of the page in pixels
  // from the pen on the baseline to its upper left corner; y downwards
  Vec2 offset;
};
// valid until the frame ends
const GlyphImage* GlyphFor(const Font& font, const Glyph& glyph, int pixels, int outline);
void TidyGlyphs();                        // between frames: starts anew when there are too many

}  // namespace engine
