#pragma once
// What a player types into: one line, or several where its label wraps them.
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
  Link<Label> label{this, "label"};                               // shows the text
  Link<Graphic> placeholder{this, "placeholder"};                 // seen while it is empty
  // it lost the keyboard, or Enter was pressed
  Event<const std::string&> ended;
  Event<const std::string&> submitted;                            // Enter was pressed

  void Focus();
  void Unfocus();
  bool IsFocused() const;
  static InputField* Focused();

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent&) override {}
  void OnDrag(PointerEvent& event) override;

  // What the keyboard says
  void Type(std::string_view typed);
  void Press(KeyCode key);

 protected:
  void OnFollowed() override;
  void OnEnable() override { Selectable::OnEnable(); OnFollowed(); }
  void Update() override;                                         // the caret
  void OnDisable() override { Unfocus(); Selectable::OnDisable(); }

 private:
  static std::string Corrected(Component& self, std::string wanted);
  void Replace(std::size_t from, std::size_t to, std::string_view with);
  std::size_t CaretAt(Vec2 pixels) const;
  // of the caret there, from the text's left end
  float OffsetOf(std::size_t at) const;
  std::size_t caret_ = 0, anchor_ = 0;                            // the selection lies between them
  Handle<RectTransform> caretLine_, selection_;
};

}  // namespace engine
