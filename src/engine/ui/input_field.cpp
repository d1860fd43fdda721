/*
 * Edits a UTF-8 string from keys, typed text and pointer events, and draws caret and selection
 * bars inside the label that shows it. Caret and anchor are byte offsets kept at the start of a
 * character, while the label's layout counts glyphs, so SpotOf and PlaceAt translate between the
 * two. Insertions and deletions pass through Replace, which filters and limits the new piece;
 * OnFollowed then keeps the offsets inside the text and hands it to the label. Update places the
 * bars from that state while the field has focus, which a single handle shared by the fields
 * records.
 */
#include "engine/ui/input_field.hpp"

#include <algorithm>

#include "engine/ui/canvas.hpp"
#include "engine/ui/input.hpp"
#include "engine/utf16.hpp"

namespace engine {

static const Registered<InputField> registered("InputField");

namespace {
// Allocated once and not freed, so a field that is disabled while the program exits can still ask
// who has focus.
Handle<InputField>& Current() {
  static auto& current = *new Handle<InputField>;
  return current;
}
bool Continues(char c) { return (c & 0xC0) == 0x80; }  // inside a UTF-8 character
// Steps back to the start of the previous character; in "aé", three bytes long, 3 gives 1. At 0 it
// stays there.
std::size_t Before(const std::string& text, std::size_t at) {
  while (at > 0 && Continues(text[--at])) {}
  return at;
}
std::size_t After(const std::string& text, std::size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && Continues(text[at])) ++at;
  return at;
}
// first and before describe the piece being filtered, not the whole field. As Decimal "1.2.3" is
// kept as "1.23", since the second point finds one before it.
bool Fits(FieldContent content, char32_t c, bool first, std::string_view before) {
  bool digit = c >= '0' && c <= '9';
  switch (content) {
    case FieldContent::Integer: return digit || (c == '-' && first);
    case FieldContent::Decimal: return digit || (c == '-' && first) || (c == '.' && before.find('.') == before.npos);
    case FieldContent::Alphanumeric: return digit || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    default: return true;
  }
}
// A field whose label wraps its text holds several lines.
bool HasLines(const InputField& field) { return field.label && field.label->wrap; }

// Drops what the content does not allow and goes on with the rest, so Integer makes "-5" of "x-5".
// A line break skips the content check but needs a field with several lines.
std::string Accepted(const InputField& field, std::string_view wanted) {
  std::string kept;
  for (std::size_t at = 0; at < wanted.size();) {
    auto from = at;
    char32_t c = NextCharacter(wanted, at);
    bool breaks = c == '\n' && HasLines(field);
    if (!breaks && (c < 32 || c == 127 || !Fits(field.content, c, kept.empty(), kept))) continue;
    // Written out anew, because U+FFFD may stand for source bytes that are not valid UTF-8, and
    // those must not be copied.
    if (c == 0xFFFD) kept += "\uFFFD";
    else kept += wanted.substr(from, at - from);
  }
  return kept;
}

// Where characters stand, by lines and from the left end of the text
struct Spot {
  float x = 0;
  int line = 0;
};
// An empty layout may have no lines; counting at least one avoids a division by zero.
float LineHeight(const Label& label) { return label.Layout().size.y / float(std::max(1, label.Layout().lines)); }
int LineOf(const Label& label, const Glyph& glyph) { return int(glyph.at.y / LineHeight(label)); }
float Top(const Label& label) {           // of the first line, from the label's upper end
  return label.alignY == AlignY::Top ? 0 : (label.rect().Height() - LineHeight(label)) / 2;
}
// The characters before the offset are counted and used as a glyph index. This holds only while
// the label has one glyph for each character, which OnFollowed sees to.
Spot SpotOf(const InputField& field, std::size_t at) {  // between the character there and the one before
  auto& label = *field.label;
  auto& text = field.text.Get();
  auto& glyphs = label.Layout().glyphs;
  if (glyphs.empty()) return {label.align == Align::Center ? label.rect().Width() / 2 : 0};
  auto character = std::count_if(text.begin(), text.begin() + std::ptrdiff_t(at), [](char c) { return !Continues(c); });
  if (std::size_t(character) < glyphs.size())
    return {glyphs[std::size_t(character)].at.x, LineOf(label, glyphs[std::size_t(character)])};
  auto& last = glyphs.back();
  // After a final line break the caret stands on a new line that has no glyph yet.
  if (last.character == '\n') return {0, LineOf(label, last) + 1};
  return {last.at.x + last.advance, LineOf(label, last)};
}
// Walks glyphs and bytes in step, one character for each glyph, and stops where the caret belongs.
std::size_t PlaceAt(const InputField& field, Spot spot) {  // the nearest one in that line
  auto& label = *field.label;
  auto& text = field.text.Get();
  // Up on the first line or a click below the last one thus stays within the text.
  spot.line = std::clamp(spot.line, 0, std::max(0, label.Layout().lines - 1));
  std::size_t at = 0;
  for (auto& glyph : label.Layout().glyphs) {
    int line = LineOf(label, glyph);
    if (line > spot.line) return Before(text, at);      // the space at which the line was broken
    // The middle of a glyph decides: for one at 10 that is 8 wide, x = 13 lands before it and 15
    // after it. A line break stops the walk, so the caret remains on its line.
    if (line == spot.line && (glyph.character == '\n' || spot.x < glyph.at.x + glyph.advance / 2)) break;
    at = After(text, at);
  }
  return at;
}
}  // namespace

// Filters before it cuts, so dropped characters do not use up the limit: as Integer with a limit
// of 3, "a1234" becomes "123".
std::string InputField::Corrected(Component& component, std::string wanted) {
  auto& self = static_cast<InputField&>(component);
  auto kept = Accepted(self, wanted);
  return self.characterLimit > 0 ? Utf16Prefix(kept, self.characterLimit) : kept;
}

InputField* InputField::Focused() { return Current().get(); }
bool InputField::IsFocused() const { return Current().get() == this; }
void InputField::Focus() {
  if (IsFocused() || !ActiveAndEnabled() || !IsInteractable()) return;
  // The old field must let go first, since its Unfocus clears the shared handle and fires its
  // event.
  if (auto* other = Focused()) other->Unfocus();
  Current() = this;
  // Anchor at the start and caret at the end select the whole text, so typing replaces it.
  anchor_ = 0;
  caret_ = text->size();
}
void InputField::Unfocus() {
  if (!IsFocused()) return;
  // Cleared before the event fires, so a handler finds no field focused and a second Unfocus
  // returns at once.
  Current() = nullptr;
  if (caretLine_) caretLine_->node().SetActive(false);
  if (selection_) selection_->node().SetActive(false);
  // A single line may have been scrolled sideways by ShowCaret; it goes back to show its
  // beginning.
  if (label && !HasLines(*this)) label->rect().SetAnchoredPosition({0, label->rect().AnchoredPosition().y});
  ended.Fire(text.Get());
}

// Typing ----------------------------------------------------------------------------------------

void InputField::Replace(std::size_t from, std::size_t to, std::string_view with) {
  const auto old = text.Get();
  auto kept = Accepted(*this, with);
  // The replaced part makes room: with a limit of 10, 8 units present and 3 of them selected, 5
  // may come in.
  if (characterLimit > 0)
    kept = Utf16Prefix(
        kept, characterLimit - int(Utf16Length(old) - Utf16Length(std::string_view(old).substr(from, to - from))));
  // Set before the text, so that what reacts to the change already finds the caret behind the
  // insertion.
  caret_ = anchor_ = from + kept.size();
  text.Set(old.substr(0, from) + kept + old.substr(to));
}
void InputField::Type(std::string_view typed) {
  if (!IsInteractable()) return;
  Replace(std::min(caret_, anchor_), std::max(caret_, anchor_), typed);
}
void InputField::Press(KeyCode key) {
  const auto& now = text.Get();
  bool select = Input::KeyHeld(KeyCode::Shift), control = Input::KeyHeld(KeyCode::Control);
  auto low = std::min(caret_, anchor_), high = std::max(caret_, anchor_);
  // With Shift the anchor stays and the selection grows or shrinks; without it both ends meet at
  // the new place.
  auto move = [&](std::size_t to) { caret_ = to; if (!select) anchor_ = to; };
  switch (key) {
    // A plain arrow key with a selection goes to that end of it and does not step further.
    case KeyCode::Left: return move(!select && low != high ? low : Before(now, caret_));
    case KeyCode::Right: return move(!select && low != high ? high : After(now, caret_));
    case KeyCode::Up:
    case KeyCode::Down:
    case KeyCode::Home:
    case KeyCode::End: {
      if (!HasLines(*this)) {
        if (key == KeyCode::Home) move(0);
        if (key == KeyCode::End) move(now.size());
        return;
      }
      // The x is taken afresh from the caret at each press. For End it lies beyond any glyph, so
      // PlaceAt runs to the end of the line.
      auto [x, line] = SpotOf(*this, caret_);
      if (key == KeyCode::Up || key == KeyCode::Down) line += key == KeyCode::Up ? -1 : 1;
      else x = key == KeyCode::Home ? 0 : 1e9f;
      return move(PlaceAt(*this, {x, line}));
    }
    // Without a selection low and high are both the caret, so the range is the character before
    // it, or empty at the start.
    case KeyCode::Backspace: return Replace(low != high ? low : Before(now, caret_), high, {});
    case KeyCode::Delete: return Replace(low, low != high ? high : After(now, caret_), {});
    case KeyCode::A: if (control) { anchor_ = 0; caret_ = now.size(); } return;
    case KeyCode::V: if (control) Type(Input::Clipboard()); return;
    case KeyCode::C:
    case KeyCode::X:
      if (!control || low == high || content == FieldContent::Password) return;
      Input::SetClipboard(now.substr(low, high - low));
      if (key == KeyCode::X) Replace(low, high, {});
      return;
    case KeyCode::Enter: {
      if (HasLines(*this)) return Type("\n");
      // A handler may destroy the field, which empties the handle; Unfocus is called only if the
      // field is still there. The text is passed as a copy for the same reason.
      Handle<InputField> self = this;
      submitted.Fire(std::string(now));
      if (self) Unfocus();
      return;
    }
    case KeyCode::Back: return Unfocus();
    default: return;
  }
}

// What is seen ----------------------------------------------------------------------------------

void InputField::OnFollowed() {
  // The text may have become shorter or different under the caret, so both offsets are pulled back
  // to its end or to the start of the character they fall into.
  for (auto* place : {&caret_, &anchor_}) {
    *place = std::min(*place, text->size());
    while (*place < text->size() && Continues(text.Get()[*place])) --*place;
  }
  if (placeholder) placeholder->SetEnabled(text->empty());
  if (!label) return;
  // Tags must show as typed, or glyphs and characters would no longer match in number.
  label->richText = false;
  if (content != FieldContent::Password) { label->text = text.Get(); return; }
  std::string dots;
  // One dot for each character, not for each byte, keeps caret positions right in a password.
  for (char c : text.Get()) if (!Continues(c)) dots += "\u2022";
  label->text = dots;
}
float InputField::OffsetOf(std::size_t at) const { return SpotOf(*this, at).x; }
std::size_t InputField::CaretAt(Vec2 pixels) const {
  if (!label) return text->size();
  auto area = label->rect().Area();
  auto point = FromScreen(label->node(), pixels);
  float down = area.y + area.height - point.y - Top(*label);
  return PlaceAt(*this, {point.x - area.x, int(std::floor(down / LineHeight(*label)))});
}
void InputField::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!IsPressed()) return;
  Focus();
  // Comes after Focus, whose selection of everything it replaces. Focus may also have refused.
  if (IsFocused()) caret_ = anchor_ = CaretAt(event.position);
}
void InputField::OnDrag(PointerEvent& event) { if (IsFocused()) caret_ = CaretAt(event.position); }

// A text that is larger than its field scrolls with the caret.
static void ShowCaret(Label& label, Spot caret) {
  auto at = label.rect().AnchoredPosition();
  auto room = label.rect().Size();
  if (label.wrap) {
    float height = LineHeight(label), lower = float(caret.line + 1) * height - room.y;
    at.y = std::max(0.f, std::clamp(at.y, lower, std::max(lower, float(caret.line) * height)));
  } else {
    // A text 300 wide in a room of 100 with its caret at 150 may stand from -150 to -50, so from 0
    // it moves to -50.
    at.x = label.Layout().size.x > room.x ? std::clamp(at.x, -caret.x, room.x - caret.x) : 0;
  }
  label.rect().SetAnchoredPosition(at);
}

void InputField::Update() {
  if (!IsFocused() || !label) return;
  float height = LineHeight(*label), top = Top(*label);
  auto place = [&](RectTransform& bar, int line, float from, float to) {
    bar.Place({0, 1}, {from, -top - float(line) * height}, {to - from, height});
  };
  auto add = [](Node& parent, const char* name, Color color) -> RectTransform& {
    auto& image = parent.AddChild(name).Add<Image>();
    image.color = color;
    // The bars lie over the text and must not take the pointer from the field.
    image.touchable = false;
    return image.rect();
  };

  auto from = SpotOf(*this, std::min(caret_, anchor_)), to = SpotOf(*this, std::max(caret_, anchor_));
  if (!selection_) selection_ = &label->node().AddChild("Selection").Add<RectTransform>().Stretch();
  auto& marked = selection_->node();         // holds a bar for each line
  while (int(marked.ChildCount()) <= to.line - from.line) add(marked, "Line", {0.35f, 0.6f, 1, 0.35f});
  for (std::size_t i = 0; i < marked.ChildCount(); ++i) {
    int line = from.line + int(i);
    marked.ChildAt(i).SetActive(line <= to.line);
    place(*marked.ChildAt(i).rect(), line, i == 0 ? from.x : 0, line == to.line ? to.x : label->rect().Width());
  }
  marked.SetActive(caret_ != anchor_);

  auto caret = SpotOf(*this, caret_);
  ShowCaret(*label, caret);
  if (!caretLine_) caretLine_ = &add(label->node(), "Caret", label->color);
  place(*caretLine_, caret.line, OffsetOf(caret_) - 1, OffsetOf(caret_) + 1);
  caretLine_->node().SetActive(std::fmod(Clock::Real(), 1.0) < 0.6);
}

}  // namespace engine
