#include "engine/ui/label.hpp"

#include <algorithm>

#include "engine/ui/layout.hpp"

namespace engine {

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
  style.overflow = 0;
  float low = minSize, high = std::max(minSize.Get(), maxSize.Get());  // the largest that fits lies between
  auto fits = [&](float tried) {
    style.size = tried;
    layout_ = LayOut(text.Get(), style, size.x, size.y);
    return layout_->size.x <= size.x + 0.5f && layout_->size.y <= size.y + 0.5f;
  };
  if (fits(high)) return *layout_;
  while (high - low > 0.5f) {
    float middle = (low + high) / 2;
    (fits(middle) ? low : high) = middle;
  }
  style = Style();
  style.size = low;
  return *(layout_ = LayOut(text.Get(), style, size.x, size.y));
}
int Label::CharacterCount() const { return int(Layout().glyphs.size()); }

float Label::PreferredWidth() const {
  if (preferredWidth_ < 0) {
    auto style = Style();
    style.overflow = 0;
    preferredWidth_ = std::ceil(LayOut(text.Get(), style, 0)->size.x * 8) / 8;  // so that it fits into itself
  }
  return preferredWidth_;
}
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
  layout_ = nullptr;
  preferredWidth_ = preferredHeight_ = -1;
  Graphic::OnSet();
}

}  // namespace engine
