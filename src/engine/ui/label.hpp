#pragma once
// Text. Its tags are <color=#RRGGBB> or <#RRGGBB>, <alpha=#80>, <size=24> or <size=80%>, <b>, <i>, <u>,
// <s>, <sprite=bundle:name>, <br> and <noparse>; what is no known tag stands as it is.
#include "engine/draw/font.hpp"
#include "engine/ui/graphic.hpp"

namespace engine {

enum class TextOverflow { Spill, Ellipsis, Cut };
constexpr auto EnumNames(TextOverflow) { return std::to_array<std::string_view>({"spill", "ellipsis", "cut"}); }

class Label : public Graphic {
 public:
  Label();

  Property<std::string> text{this, "text"};
  Property<Ref<Font>> font{this, "font"};                      // none: the default font
  Property<float> fontSize{this, "fontSize", 24};
  Property<bool> autoSize{this, "autoSize", false};            // the largest size that fits the rectangle
  Property<float> minSize{this, "minSize", 10};
  Property<float> maxSize{this, "maxSize", 72};
  Property<Align> align{this, "align", Align::Center};
  Property<AlignY> alignY{this, "alignY", AlignY::Middle};
  Property<bool> wrap{this, "wrap", true};
  Property<TextOverflow> overflow{this, "overflow", TextOverflow::Spill};
  Property<bool> richText{this, "richText", true};
  Property<bool> bold{this, "bold", false};
  Property<float> lineSpacing{this, "lineSpacing", 1};
  // the first ones are shown, all are laid out; -1: all
  Setting<int> visibleCharacters{this, "visibleCharacters", -1};

  int CharacterCount() const;                                  // laid out, tags not counted
  Vec2 PreferredSize() const override;                         // wrapped at its present width
  float PreferredWidth() const;                                // on one line
  float MinimumWidth() const;                                  // of its longest word
  void Draw(Painter& painter) override;

  const TextLayout& Layout() const;                            // of its present text and size

 private:
  TextStyle Style() const;
  mutable Ref<TextLayout> layout_;
  mutable Vec2 layoutSize_;
  void Measure() const;
  mutable float preferredWidth_ = -1, minimumWidth_ = 0, longestWord_ = 0, preferredHeight_ = -1, preferredFor_ = 0;
  void OnSet() override;
};

}  // namespace engine
