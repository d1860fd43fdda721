#pragma once
// What a player types into: one line, or several.
#include "engine/ui/controls.hpp"

namespace engine {

enum class FieldContent { Standard, Integer, Decimal, Alphanumeric, Password };
constexpr auto EnumNames(FieldContent) {
  return std::to_array<std::string_view>({"standard", "integer", "decimal", "alphanumeric", "password"});
}

class InputField : public Selectable, public ClickHandler, public DragHandler {
 public:
  Followed<std::string> text{this, "text", {}, &InputField::Corrected};
  Setting<int> characterLimit{this, "characterLimit", 0};         // in UTF-16 units; 0: none
  Setting<FieldContent> content{this, "content", FieldContent::Standard};
  Setting<bool> multiline{this, "multiline", false};              // Enter begins a new line
  Setting<bool> readOnly{this, "readOnly", false};
  Link<Label> label{this, "label"};                               // shows the text
  Link<Graphic> placeholder{this, "placeholder"};                 // seen while it is empty
  // it lost the keyboard, or Enter was pressed
  Event<const std::string&> ended;
  Event<const std::string&> submitted;                            // Enter was pressed, in a field of one line

  void Focus();
  void Unfocus();
  bool IsFocused() const;
  static InputField* Focused();
  int Caret() const { return int(caret_); }                       // in bytes of the text

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent&) override {}
  void OnDrag(PointerEvent& event) override;

  // What the keyboard says
  void Type(std::string_view typed);
  void Press(KeyCode key);

 protected:
  void OnFollowed() override;
  void OnEnable() override;
  void Update() override;                                         // the caret
  void OnDisable() override { Unfocus(); Selectable::OnDisable(); }

 private:
  static std::string Corrected(Component& self, std::string wanted);
  void Replace(std::size_t from, std::size_t to, std::string_view with);

  // Where characters stand, from the text's upper left corner; y grows downwards
  struct Spot { float x = 0; int line = 0; };
  Spot SpotOf(std::size_t at) const;                              // between the character there and the one before
  std::size_t PlaceAt(Spot spot) const;                           // the nearest one in that line
  std::size_t PlaceAt(Vec2 pixels) const;
  float LineHeight() const;
  float Top() const;                                              // of the first line
  void ShowCaretLine(int line);                                   // scrolls as far as needed

  std::size_t caret_ = 0, anchor_ = 0;                            // the selection lies between them
  Handle<RectTransform> caretLine_;
  std::vector<Handle<RectTransform>> selection_;                  // a bar for each line of it
};

}  // namespace engine
