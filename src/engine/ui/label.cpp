/*
 * Lays out a text for its rectangle and measures how much room it would like, for drawing and for
 * the layout groups. Results are computed when first asked for and kept in mutable members, so the
 * const getters stay cheap until OnSet discards them. Layout also depends on the rectangle's size
 * and PreferredSize on its width, so each remembers the one it was computed for.
 */
#include "engine/ui/label.hpp"

#include <algorithm>

#include "engine/draw/line_breaks.hpp"
#include "engine/ui/layout.hpp"

namespace engine {

// Here, so that it is compiled once and not in every screen.
Label::Label() { touchable = false; }

static const Registered<Label> registered("Label");

TextStyle Label::Style() const {
  return {.font = font,
          .size = fontSize,
          .bold = bold,
          .rich = richText,
          .wrap = wrap,
          .overflow = int(overflow.Get()),
          .lineSpacing = lineSpacing,
          .align = int(align.Get()) - 1};
}
const TextLayout& Label::Layout() const {
  auto size = rect().Size();
  if (layout_ && size == layoutSize_) return *layout_;
  layoutSize_ = size;
  auto style = Style();
  if (!autoSize) return *(layout_ = LayOut(text.Get(), style, size.x, size.y));
  // While sizes are tried nothing may be cut, or a text that is too large would seem to fit.
  style.overflow = 0;
  float low = minSize, high = std::max(minSize.Get(), maxSize.Get());  // the largest that fits lies between
  // Fills longestWord_, which fits reads below.
  Measure();
  auto fits = [&](float tried) {
    style.size = tried;
    layout_ = LayOut(text.Get(), style, size.x, size.y);
    // The word was measured at fontSize and is scaled: 120 wide at 24 counts as 60 at 12.
    float word = longestWord_ * tried / std::max(1.f, fontSize.Get());  // rather small than broken
    return std::max(layout_->size.x, word) <= size.x + 0.5f && layout_->size.y <= size.y + 0.5f;
  };
  if (fits(high)) return *layout_;
  // Halves the range until it is at most 0.5; from 10 to 72 that takes seven tries. low is the
  // last size that fitted, or minSize, which is used even if it does not fit.
  while (high - low > 0.5f) {
    float middle = (low + high) / 2;
    (fits(middle) ? low : high) = middle;
  }
  // Laid out once more, since the last try may have been too large and the chosen overflow has to
  // apply again.
  style = Style();
  style.size = low;
  return *(layout_ = LayOut(text.Get(), style, size.x, size.y));
}
int Label::CharacterCount() const { return int(Layout().glyphs.size()); }

void Label::Measure() const {
  // A negative width means not measured yet; the other two widths are computed along with it.
  if (preferredWidth_ >= 0) return;
  auto style = Style();
  style.overflow = 0;
  auto line = LayOut(text.Get(), style, 0);
  float word = 0, longest = 0;
  for (auto& glyph : line->glyphs) {
    bool breaks = glyph.character <= ' ' || IsIdeograph(glyph.character);
    // An ideograph starts a new word, as a line may break beside it, and a space resets the sum.
    word = !breaks ? word + glyph.advance : glyph.character > ' ' ? glyph.advance : 0;
    longest = std::max(longest, word);
  }
  auto whole = [](float width) { return std::ceil(width * 8) / 8; };  // so that it fits into itself
  preferredWidth_ = whole(line->size.x);
  longestWord_ = minimumWidth_ = wrap ? whole(longest) : preferredWidth_;
  constexpr float Uneven = 1.05f;          // small letters are a little wider than their share
  // The text may shrink to minSize, so its word may too: with 10 and 24 the factor is 1.05 * 10 /
  // 24, about 0.44.
  if (autoSize) minimumWidth_ *= std::min(1.f, Uneven * minSize / std::max(1.f, fontSize.Get()));
}
float Label::PreferredWidth() const { return Measure(), preferredWidth_; }
float Label::MinimumWidth() const { return Measure(), minimumWidth_; }
Vec2 Label::PreferredSize() const {
  float width = rect().Width();
  if (preferredHeight_ < 0 || preferredFor_ != width) {
    auto style = Style();
    style.overflow = 0;
    preferredFor_ = width;
    preferredHeight_ = LayOut(text.Get(), style, wrap ? width : 0)->size.y;
  }
  return {PreferredWidth(), preferredHeight_};
}
void Label::OnSet() {
  // Done before the base class is told, so that anything it sets off measures the new values.
  layout_ = nullptr;
  preferredWidth_ = preferredHeight_ = -1;
  Graphic::OnSet();
}

}  // namespace engine
