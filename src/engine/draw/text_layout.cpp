/*
 * Places the characters of a text as glyphs in lines. Run feeds the pieces from TagReader to Add,
 * which places a glyph and may end a line, or to Apply, which changes the look of the glyphs that
 * follow. EndLine sets heights and moves glyphs behind the break to the next line. Align needs the
 * widest line and Cut needs the aligned positions, so both run after the last EndLine, in this
 * order.
 */
#include <algorithm>
#include <charconv>
#include <tuple>

#include "engine/assets/sprite.hpp"
#include "engine/color_text.hpp"
#include "engine/draw/faces.hpp"
#include "engine/draw/font.hpp"
#include "engine/draw/line_breaks.hpp"
#include "engine/draw/tags.hpp"

namespace engine {

bool IsIdeograph(char32_t c) {
  return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}

namespace {

// French sets a space before these, and they stay with the word before it.
bool Clings(char32_t c) { return c == '?' || c == '!' || c == ':' || c == ';' || c == '%' || c == U'»'; }

// Without a colon the result is a new sprite that has only its name.
Ref<Sprite> SpriteNamed(std::string_view name) {  // "bundle:name"
  auto colon = name.find(':');
  if (colon != name.npos) return LateSprite(std::string(name.substr(0, colon)), std::string(name.substr(colon + 1)));
  Ref<Sprite> unknown(new Sprite);
  unknown->name = name;
  return unknown;
}

class Writer {
 public:
  Writer(const TextStyle& style, float width, float height, TextLayout& out)
      : style_(style), font_(style.font ? style.font : Font::Default()), width_(width), height_(height), out_(out) {}

  void Run(std::string_view text) {
    Glyph now;
    now.size = style_.size;
    now.bold = style_.bold;
    TagReader reader(text, style_.rich);
    for (TextPiece piece; reader.Next(piece);) {
      if (piece.character) Add(now, piece);
      else Apply(now, piece);
    }
    // Ends the last line too. Even an empty text thus gets one line, as high as the style's size.
    EndLine(out_.glyphs.size());
    out_.size = {widest_, y_};
    Align();
    if (style_.overflow != 0) Cut();
  }

 private:
  // `glyph` is a copy, so its sprite and advance don't pass on to the next character.
  void Add(Glyph glyph, const TextPiece& piece) {
    glyph.character = piece.character;
    if (piece.character == 0xFFFC) {
      auto name = piece.value;
      if (name.size() >= 2 && name.front() == '"') name = name.substr(1, name.size() - 2);
      glyph.sprite = SpriteNamed(name);
      // A sprite is as high as the font size and keeps its proportions: 40 by 20 at size 24 is 48
      // wide. Without a height it takes a square.
      glyph.advance =
          glyph.sprite->height > 0 ? glyph.size * float(glyph.sprite->width) / float(glyph.sprite->height) : glyph.size;
    } else if (piece.character != '\n') {
      glyph.advance = FaceFor(*font_, glyph.bold, piece.character).advance * glyph.size;
    }
    auto at = out_.glyphs.size();
    if (at > lineStart_ && (piece.character == ' ' || IsIdeograph(piece.character))) {
      // breakAt_ is the glyph before which the line may break; breakBefore_ keeps the place before
      // that one.
      breakBefore_ = std::exchange(breakAt_, at);
    } else if (Clings(piece.character) && breakAt_ > lineStart_ && breakAt_ + 1 == at &&
               out_.glyphs.back().character == ' ') {
      // In "mot ?" the space has just become the break. Going back to the former one moves the
      // word and its sign to the next line together.
      breakAt_ = breakBefore_;
    }
    glyph.at.x = x_;
    out_.glyphs.push_back(glyph);
    x_ += glyph.advance;
    if (piece.character == '\n') return EndLine(at + 1);
    // A space may stand over the edge without a break. A line keeps at least one glyph, however
    // narrow the width, or wrapping would never get on.
    if (style_.wrap && width_ > 0 && x_ > width_ + 0.01f && piece.character != ' ' && at > lineStart_) {
      // Without a place to break, the word is split before the glyph that no longer fits.
      auto end = breakAt_ > lineStart_ ? breakAt_ : at;
      // The space at the break stays on the old line, so the next one begins with its word.
      EndLine(end < out_.glyphs.size() && out_.glyphs[end].character == ' ' ? end + 1 : end);
    }
  }
  void Apply(Glyph& now, const TextPiece& tag) {
    if (tag.name == "b") now.bold = !tag.closes;
    else if (tag.name == "i") now.italic = !tag.closes;
    else if (tag.name == "u") now.underline = !tag.closes;
    else if (tag.name == "s") now.strike = !tag.closes;
    else if (tag.name == "size") ApplySize(now, tag);
    else if (tag.name == "color" || tag.name == "alpha") ApplyColor(now, tag);
  }
  void ApplySize(Glyph& now, const TextPiece& tag) {
    if (!tag.closes) {
      // The old size is kept even if the new one can't be read, so that the closing tag finds its
      // partner.
      sizes_.push_back(now.size);
      now.size = SizeOf(tag.value, now.size);
    } else if (!sizes_.empty()) {
      now.size = sizes_.back();
      sizes_.pop_back();
    }
  }
  static float SizeOf(std::string_view text, float base) {  // "18", or "120%" of the one around it
    float value = 0;
    auto* last = text.data() + text.size();
    auto [end, error] = std::from_chars(text.data(), last, value);
    // The condition is written as a negation because comparisons with "nan" are false. "120%"
    // inside of size 20 gives 24.
    if (error != std::errc() || !(value > 0 && value <= 1000)) return base;  // it may be "nan"
    return end < last && *end == '%' ? base * value / 100 : value;
  }
  void ApplyColor(Glyph& now, const TextPiece& tag) {
    if (tag.closes) {
      if (colors_.empty()) return;
      std::tie(now.color, now.tinted) = colors_.back();
      return colors_.pop_back();
    }
    bool alpha = tag.name == "alpha";
    auto color =
        alpha ? ReadColor("#000000" + std::string(tag.value.substr(tag.value.starts_with('#')))) : TagColor(tag.value);
    if (!color) return;
    colors_.emplace_back(now.color, now.tinted);
    if (alpha) now.color.a = color->a;
    else now.color = *color, now.tinted = true;
  }

  void EndLine(std::size_t end) {         // glyphs from there on go to the next line
    float size = 0, length = 0;
    // The largest glyph decides the height of the line. Spaces at the end don't count for
    // `length`, so they don't shift centred or right-aligned text.
    for (auto i = lineStart_; i < end; ++i) {
      size = std::max(size, out_.glyphs[i].size);
      if (auto& glyph = out_.glyphs[i]; glyph.character != ' ' && glyph.character != '\n')
        length = glyph.at.x + glyph.advance;
    }
    if (size == 0) size = style_.size;
    // The first line gets no extra space above it.
    float space = out_.lines ? (style_.lineSpacing - 1) * size * (Ascent + Descent) : 0;
    for (auto i = lineStart_; i < end; ++i) out_.glyphs[i].at.y = y_ + space + size * Ascent;
    y_ += space + size * (Ascent + Descent);
    lines_.push_back({lineStart_, end, length, y_});
    widest_ = std::max(widest_, length);
    ++out_.lines;
    // Glyphs already placed behind the break are moved left, so that the first of them stands at
    // 0; x_ follows, and the next character joins on.
    float back = end < out_.glyphs.size() ? out_.glyphs[end].at.x : x_;
    for (auto i = end; i < out_.glyphs.size(); ++i) out_.glyphs[i].at.x -= back;
    x_ -= back;
    // breakAt_ equal to lineStart_ means that this line has no place to break yet.
    lineStart_ = breakAt_ = end;
  }
  void Align() {
    float room = width_ > 0 ? width_ : widest_;
    for (auto& line : lines_) {
      // Align -1 leaves the line at the left, 0 moves it by half of the free room and 1 by all of
      // it. With a width of 100 and a length of 60, 0 gives 20.
      float free = (room - line.length) * float(style_.align + 1) / 2;
      if (free != 0) for (auto i = line.from; i < line.to; ++i) out_.glyphs[i].at.x += free;
    }
  }
  // Drops what stands outside of the rectangle, with "…" in its place if wanted.
  void Cut() {
    // The first line stays even if it is too high. A height of 0 or less sets no limit.
    std::size_t shown = 1;
    while (shown < lines_.size() && (height_ <= 0 || lines_[shown].bottom <= height_ + 0.5f)) ++shown;
    bool less = shown < lines_.size();
    auto& last = lines_[shown - 1];
    if (!less && (width_ <= 0 || last.length <= width_ + 0.5f)) return;
    auto& glyphs = out_.glyphs;
    glyphs.resize(last.to);
    while (!glyphs.empty() && glyphs.size() > last.from && glyphs.back().character == '\n') glyphs.pop_back();
    if (glyphs.size() == last.from) return;
    float left = glyphs[last.from].at.x, dots = 0;
    // The mark takes size, colour and style from the last glyph left after the line breaks are
    // removed.
    Glyph mark = glyphs.back();
    mark.character = 0x2026;
    mark.sprite = nullptr;
    if (style_.overflow == 1) dots = mark.advance = FaceFor(*font_, mark.bold, mark.character).advance * mark.size;
    float room = width_ > 0 ? width_ : last.length + dots;
    // A line that is too long may have been aligned beyond the left edge. It starts at 0 again, so
    // that only its end is cut.
    if (last.length > width_ && width_ > 0) {
      for (auto i = last.from; i < glyphs.size(); ++i) glyphs[i].at.x -= left;
      left = 0;
    }
    auto end = [&] { return glyphs.back().at.x - left + glyphs.back().advance; };
    while (glyphs.size() > last.from + 1 && (end() + dots > room || glyphs.back().character == ' ')) glyphs.pop_back();
    mark.at = {glyphs.back().at.x + glyphs.back().advance, glyphs.back().at.y};
    if (style_.overflow == 1) glyphs.push_back(mark);
    out_.lines = int(shown);
    out_.size = {std::min(out_.size.x, room), last.bottom};
  }

  struct Line { std::size_t from, to; float length, bottom; };
  const TextStyle& style_;
  Ref<Font> font_;
  float width_, height_, x_ = 0, y_ = 0, widest_ = 0;
  std::size_t lineStart_ = 0, breakAt_ = 0, breakBefore_ = 0;
  std::vector<Line> lines_;
  std::vector<float> sizes_;                    // what a closing tag goes back to
  std::vector<std::pair<Color, bool>> colors_;
  TextLayout& out_;
};

}  // namespace

Ref<TextLayout> LayOut(std::string_view text, const TextStyle& style, float width, float height) {
  Ref<TextLayout> layout(new TextLayout);
  // A character takes at least one byte of the text, so there is room for a glyph for each.
  layout->glyphs.reserve(text.size());
  Writer(style, width, height, *layout).Run(text);
  return layout;
}

}  // namespace engine
