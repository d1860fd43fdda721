/*
 * Builds a plain look for components that come without one. OpenPlain adds a component by its type
 * name below a canvas, and FillMissing then dresses an engine widget in place or gives anything
 * else a titled panel. For the panel, FillBoard lets the component's template fields make their
 * nodes, and PutPart dresses these and notes their size on a Board, with inner boards for nested
 * components. The number of columns is chosen only once the boards are full; Settle then writes
 * the sizes. ReadableName makes the captions and also pairs labels with buttons.
 */
#include "engine/ui/plain.hpp"

#include <algorithm>

#include "engine/scene.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/input_field.hpp"
#include "engine/ui/layout.hpp"
#include "engine/ui/scroll.hpp"

namespace engine {

namespace {

namespace Look {
constexpr Color Rgb(unsigned rgb) {
  return {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}
const Color Panel = Rgb(0x1E2631), Edge = Rgb(0x3A4859), Card = Rgb(0x263140), Field = Rgb(0x151B24),
            Action = Rgb(0x3A6EA8), Quiet = Rgb(0x465567), Accent = Rgb(0x6FB1E8), Title = Rgb(0xF2F5F9),
            Text = Rgb(0xD5DDE7), Faint = Rgb(0x7F8EA1);
constexpr float Cell = 176, Row = 40, Gap = 8, Margin = 16, Tallest = 640;
}  // namespace Look

Image& AddBox(Node& node, Color color, float corner = 6, float frame = 0) {
  auto& box = node.GetOrAdd<Image>();
  box.color = color;
  box.corner = corner;
  box.frame = frame;
  return box;
}
// The text may shrink from size down to 9 where room is short, but doesn't grow, as maxSize is the
// same size. The insets of Stretch go left, bottom, right, top.
Label& AddText(Node& parent, const char* name, std::string text, float size, Color color,
               Align align = Align::Center) {
  auto& label = parent.AddChild(name).Add<Label>();
  label.text = std::move(text);
  label.color = color;
  label.fontSize = size;
  label.maxSize = size;
  label.minSize = 9;
  label.autoSize = true;
  label.align = align;
  label.rect().Stretch(8, 2, 8, 2);
  return label;
}

// Widgets ---------------------------------------------------------------------------------------

bool Says(std::string_view name, std::initializer_list<std::string_view> words) {
  // Only the name is lowered, so the words must be given in lower case. They count wherever they
  // stand in it.
  std::string lower;
  for (char c : name) lower += char(std::tolower(c));
  return std::any_of(words.begin(), words.end(), [&](auto word) { return lower.find(word) != lower.npos; });
}

bool Leaves(std::string_view name) {
  return Says(name, {"close", "cancel", "back", "nobtn", "btnno", "exit", "quit", "skip"});
}
bool Decides(std::string_view name) {
  return Leaves(name) || Says(name, {"okbtn", "btnok", "okbutton", "confirm", "yesbtn", "btnyes"});
}

// The Dress functions for buttons, toggles and the like expect a node without children, which
// DressAs checks; otherwise parts would be there twice.
void Dress(Button& button) {
  auto& node = button.node();
  AddBox(node, Leaves(node.name) ? Look::Quiet : Look::Action);
  AddText(node, "Label", ReadableName(node.name), 18, Look::Title);
}
void Dress(Toggle& toggle) {
  auto& node = toggle.node();
  AddBox(node, Look::Card);
  auto& box = AddBox(node.AddChild("Box"), Look::Faint, 5, 2);
  box.touchable = false;
  box.rect().Place({0, 0.5f}, {10, 0}, {20, 20});
  auto& mark = AddBox(node.AddChild("Checkmark"), Look::Accent, 3);
  mark.touchable = false;
  mark.rect().Place({0, 0.5f}, {15, 0}, {10, 10});
  toggle.checkmark.Set(&mark);
  AddText(node, "Label", ReadableName(node.name), 16, Look::Text, Align::Left).rect().Stretch(38, 2, 6, 2);
}
// The clear box is the surface to touch, as none of the parts is touchable. The track is 24
// shorter than the slider, which leaves the 22 wide handle room at both ends.
void Dress(Slider& slider) {
  auto& node = slider.node();
  AddBox(node, {0, 0, 0, 0});
  auto& track = AddBox(node.AddChild("Track"), Look::Field, 4);
  track.rect().SetAnchors({0, 0.5f}, {1, 0.5f});
  track.rect().SetSizeDelta({-24, 8});
  auto& fill = AddBox(track.node().AddChild("Fill"), Look::Accent, 4);
  fill.rect().Stretch();
  slider.fill.Set(&fill.rect());
  auto& handle = AddBox(track.node().AddChild("Handle"), Look::Title, 11);
  handle.rect().SetSizeDelta({22, 22});
  slider.handle.Set(&handle.rect());
  slider.target.Set(&handle);
  for (auto* part : {&track, &fill, &handle}) part->touchable = false;
}
void Dress(InputField& field) {
  auto& node = field.node();
  AddBox(node, Look::Field);
  auto& hint = AddText(node, "Placeholder", ReadableName(node.name), 17, Look::Faint, Align::Left);
  auto& text = AddText(node, "Text", "", 17, Look::Text, Align::Left);
  text.autoSize = text.wrap = false;
  for (auto* part : {&hint, &text}) part->rect().Stretch(12, 2, 12, 2);
  field.placeholder.Set(&hint);
  field.label.Set(&text);
}
void Dress(ScrollView& view) {
  auto& node = view.node();
  AddBox(node, Look::Field);
  AddText(node, "Name", ReadableName(node.name), 13, Look::Faint);  // until something covers it
  if (!view.viewport) {
    auto& port = node.AddChild("Viewport").Add<RectMask>();
    port.rect().Stretch(6, 6, 6, 6);
    view.viewport.Set(&port.rect());
  }
  if (view.content) return;
  auto& content = view.viewport->node().AddChild("Content").Add<RectTransform>();
  // Anchors and pivot are at the top edge, so the content grows downwards.
  content.SetAnchors({0, 1}, {1, 1});
  content.SetPivot({0.5f, 1});
  content.SetSizeDelta({0, 0});
  view.content.Set(&content);
  auto* recycling = dynamic_cast<RecyclingView*>(&view);
  if (!recycling) {
    content.node().Add<FlowLayout>().spacing = {Look::Gap, Look::Gap};
    content.node().Add<ContentFitter>().height = FitMode::Preferred;
  } else if (!recycling->cell) {
    auto& cell = AddBox(content.node().AddChild("Cell"), Look::Card);
    cell.rect().SetSizeDelta({Look::Cell, Look::Row});
    recycling->cell.Set(&cell.node());
  }
}
void Dress(Joystick& stick) {
  AddBox(stick.node(), Look::Card.WithAlpha(0.6f), 100);
  auto& handle = AddBox(stick.node().AddChild("Handle"), Look::Accent, 40);
  handle.rect().SetSizeDelta({80, 80});
  handle.touchable = false;
  stick.handle.Set(&handle.rect());
}

// The result tells whether T is there, not whether it was dressed: one with children keeps its
// look and still ends the search in DressWidget.
template <class T>
bool DressAs(Node& node) {
  auto* widget = node.Get<T>();
  if (widget && node.ChildCount() == 0) Dress(*widget);
  return widget;
}
// Gives an engine widget its parts; false when the object holds none.
bool DressWidget(Node& node) {
  // The search stops at the first match, so these come before Label and Image: a button that also
  // holds an Image must be dressed as a button.
  if (DressAs<Button>(node) || DressAs<Toggle>(node) || DressAs<Slider>(node) || DressAs<InputField>(node) ||
      DressAs<ScrollView>(node) || DressAs<Joystick>(node))
    return true;
  if (auto* label = node.Get<Label>()) {
    if (!label->text->empty()) return true;
    bool title = Says(node.name, {"title"});
    label->text = ReadableName(node.name);
    label->color = title ? Look::Title : Look::Text;
    label->bold = title;
    label->fontSize = title ? 22 : 17;
    label->maxSize = label->fontSize;
    label->autoSize = true;
    label->align = title ? Align::Center : Align::Left;
    return true;
  }
  if (auto* image = node.Get<Image>()) {
    if (image->sprite.Get() || node.ChildCount() || image->color.value != Color()) return true;
    image->caption = ReadableName(node.name);
    image->preserveAspect = true;
    return true;
  }
  return node.Get<RawImage>() || node.Get<Widget>();
}

// Panels ----------------------------------------------------------------------------------------

// Where widgets stand in rows of equal cells, some of them with a board of their own.
struct Board {
  // cells is the wished width and is cut to the columns at hand where it is used. height counts
  // only without an inner board. rect is null only within PutCaptions, for a label that moved onto
  // its button.
  struct Part {
    RectTransform* rect;
    int cells;
    float height;
    std::unique_ptr<Board> inner;
  };
  static constexpr int All = 100;         // cells: the whole row
  static constexpr float Head = 22;       // above an inner board
  Node& node;
  float cell = Look::Cell;
  std::vector<Part> parts;

  void Put(Node& part, int cells, float height, std::unique_ptr<Board> inner = {}) {
    parts.push_back({&part.GetOrAdd<RectTransform>(), cells, height, std::move(inner)});
  }
  // Gaps lie between the cells only: 3 cells of 176 are 3 * 184 - 8 = 544.
  float Width(int cells) const { return float(cells) * (cell + Look::Gap) - Look::Gap; }
  // Also sets the cell of the inner board so that its columns fill the part less a gap on each
  // side. For 3 cells, 544 wide, it is (544 - 8) / 3 - 8, about 170.7, and 3 of those with their
  // gaps take 528. The inner Height and Settle read that cell, so this has to run before them with
  // the same number of columns.
  float HeightOf(Part& part, int columns) const {
    if (!part.inner) return part.height;
    int cells = std::min(part.cells, columns);
    part.inner->cell = (Width(cells) - Look::Gap) / float(cells) - Look::Gap;
    return std::max(Look::Row, part.inner->Height(cells) + Head + Look::Gap);
  }
  float Height(int columns) {             // as the flow will have it
    // A new line starts when a part doesn't fit or differs in height, as evenLines asks of the
    // flow. With 3 columns, two single cells of height 40 and a whole row of 160 give 40 + 8 + 160
    // = 208. The 0.5 absorbs rounding in the widths.
    float x = 0, y = 0, line = 0;
    for (auto& part : parts) {
      float width = Width(std::min(part.cells, columns)), height = HeightOf(part, columns);
      if (x > 0 && (x + width > Width(columns) + 0.5f || height != line)) { x = 0; y += line + Look::Gap; }
      x += width + Look::Gap;
      line = height;
    }
    return y + line;
  }
  void Settle(int columns) {
    auto& flow = node.GetOrAdd<FlowLayout>();
    flow.spacing = {Look::Gap, Look::Gap};
    flow.evenLines = true;
    for (auto& part : parts) {
      int cells = std::min(part.cells, columns);
      part.rect->SetSizeDelta({Width(cells), HeightOf(part, columns)});
      if (part.inner) part.inner->Settle(cells);
    }
  }
};

Component* OwnPart(Node& node) {          // what is no engine widget and declares links of its own
  for (auto& component : node.Components())
    if (TemplateField::Of(*component) && !dynamic_cast<Widget*>(component.get())) return component.get();
  return nullptr;
}
bool Inside(const Node& node, const Component& type) {  // a slot in a slot of the same kind ends there
  // The node's own component counts as one, so a second one stands above it. Without this, a type
  // with a slot of its own kind would nest until the depth is used up.
  int same = 0;
  for (auto* above = &node; above; above = above->Parent())
    for (auto& held : above->Components()) {
      auto& component = *held;
      same += typeid(component) == typeid(type);
    }
  return same > 1;
}

// Levels of inner boards below the panel's own. Each passes on one less, and at 0 a part stays a
// framed place.
constexpr int Depth = 3;

void FillBoard(Component& component, Board& board, int depth, Board* footer = nullptr);

void PutPart(Node& part, Board& board, int depth) {
  // By index, with the size read anew each time, as AddCompanions may add components to this node
  // while the loop runs.
  for (std::size_t i = 0; i < part.Components().size(); ++i)
    if (auto* companion = dynamic_cast<PlainPart*>(part.Components()[i].get())) companion->AddCompanions();
  auto* own = OwnPart(part);
  if (DressWidget(part)) {
    if (part.Get<ScrollView>()) return board.Put(part, Board::All, Look::Row * 4);
    if (part.Get<Joystick>()) return board.Put(part, 1, Look::Cell);
    bool wide = part.Get<Label>() && Says(part.name, {"title", "desc", "message", "content", "notice"});
    return board.Put(part, wide ? Board::All : 1, Look::Row);
  }
  auto& box = AddBox(part, Look::Edge, 6, 1);
  box.touchable = false;
  auto& caption = AddText(part, "Name", ReadableName(part.name), 12, Look::Faint, Align::Left);
  caption.alignY = AlignY::Top;
  if (!own || depth == 0 || Inside(part, *own)) {  // a place that screens fill or switch
    bool list = Says(part.name, {"parent", "layout", "content", "list", "root", "grid", "container"});
    if (list) {
      part.GetOrAdd<FlowLayout>().spacing = {Look::Gap, Look::Gap};
      // The caption is a child of the place it names, so without this the flow would give it a
      // spot among the items.
      caption.node().Add<LayoutElement>().ignoreLayout = true;
    }
    return board.Put(part, list ? Board::All : 1, Look::Row);
  }
  // The caption becomes a strip 18 high, 3 below the top, and so ends within the 22 of Head that
  // Parts leaves free.
  caption.rect().SetAnchors({0, 1}, {1, 1});
  caption.rect().SetPivot({0.5f, 1});
  caption.rect().SetSizeDelta({-12, 18});
  caption.rect().SetAnchoredPosition({0, -3});
  auto& inner = part.AddChild("Parts");
  inner.GetOrAdd<RectTransform>().Stretch(Look::Gap, Look::Gap, Look::Gap, Board::Head);
  auto card = std::make_unique<Board>(Board{inner, Look::Cell, {}});
  FillBoard(*own, *card, depth - 1);
  // Up to 4 parts stay one cell wide. The height is 0 because HeightOf takes it from the inner
  // board.
  int cells = card->parts.size() > 4 ? Board::All : 1;
  board.Put(part, cells, 0, std::move(card));
}

// A label and a button of the same name belong together: "textOkBtn" is written on "OkBtn".
void PutCaptions(Board& labels, Board& buttons) {
  // ReadableName cuts both "textOkBtn" and "OkBtn" down to "Ok", so they match. rect is tested
  // because labels and buttons may be the same board, where a label moved earlier has none.
  auto buttonOf = [&](const Node& label) -> Node* {
    for (auto& part : buttons.parts)
      if (part.rect && part.rect->node().Get<Button>() &&
          ReadableName(part.rect->node().name) == ReadableName(label.name))
        return &part.rect->node();
    return nullptr;
  };
  for (auto& part : labels.parts) {
    auto* label = part.rect->node().Get<Label>();
    auto* button = label ? buttonOf(label->node()) : nullptr;
    // This is the caption that Dress made, and the declared label takes its place. Where a button
    // has no such child, the label stays a part of its own.
    auto* caption = button ? button->Child("Label") : nullptr;
    if (!caption) continue;               // it has one
    caption->DestroyNow();
    label->node().SetParent(button, false);
    label->rect().Stretch(8, 2, 8, 2);
    label->align = Align::Center;
    label->color = Look::Title;
    // Only marked here, as erasing would upset the loop over the same vector.
    part.rect = nullptr;
  }
  std::erase_if(labels.parts, [](auto& part) { return !part.rect; });
}

void FillBoard(Component& component, Board& board, int depth, Board* footer) {
  std::vector<TemplateField*> fields;     // in the order of their declaration
  for (auto* field = TemplateField::Of(component); field; field = field->next) fields.push_back(field);
  for (auto field = fields.rbegin(); field != fields.rend(); ++field) {
    // What MakeDefault adds is told by the child count before and after. The new nodes are
    // gathered first, because moving one to the footer shifts the indexes of those behind it.
    auto before = board.node.ChildCount();
    (*field)->MakeDefault(board.node);
    std::vector<Node*> made;
    for (auto i = before; i < board.node.ChildCount(); ++i) made.push_back(&board.node.ChildAt(i));
    for (auto* part : made) {
      // Only AddPanel passes a footer, so such a button on an inner board stays with its
      // neighbours.
      bool last = footer && part->Get<Button>() && Decides(part->name);
      if (last) part->SetParent(&footer->node, false);
      PutPart(*part, last ? *footer : board, depth);
    }
  }
  PutCaptions(board, board);
}

// Shows how far a view is scrolled, beside its right edge.
void AddBar(ScrollView& view) {
  auto& bar = view.node().AddChild("Bar").Add<Slider>();
  bar.direction = SliderDirection::Up;
  AddBox(bar.node(), Look::Field, 3);
  bar.rect().SetAnchors({1, 0}, {1, 1});
  bar.rect().SetSizeDelta({6, 0});
  bar.rect().SetAnchoredPosition({Look::Margin / 2, 0});
  auto& track = bar.node().AddChild("Track").Add<RectTransform>();
  // The 30 at each end is half the height of the handle, which keeps it within the bar.
  track.Stretch(0, 30, 0, 30);
  auto& handle = AddBox(track.node().AddChild("Handle"), Look::Faint, 3);
  handle.rect().SetSizeDelta({6, 60});
  handle.touchable = false;
  bar.handle.Set(&handle.rect());
  bar.target.Set(&handle);
  view.verticalBar.Set(&bar);
}

// A titled panel in the middle of the object, with what the component lacks.
void AddPanel(Component& component) {
  auto& node = component.node();
  auto* type = ComponentType::Of(component);
  std::string title = type ? type->name : node.name;
  // Has to be read before Panel is added, which is a child too.
  bool screen = title.starts_with("Popup") && node.ChildCount() == 0;  // it is shown whatever it holds
  auto& panel = AddBox(node.AddChild("Panel"), Look::Panel, 12);
  auto& heading = AddText(panel.node(), "Title", ReadableName(title), 20, Look::Title);
  heading.bold = true;
  auto& line = AddBox(panel.node().AddChild("Line"), Look::Edge, 0);
  auto& view = panel.node().AddChild("Members").Add<ScrollView>();
  auto& port = view.node().AddChild("Viewport").Add<RectMask>();
  auto& content = port.node().AddChild("Content").Add<ContentFitter>();
  content.height = FitMode::Preferred;

  Board board{content.node(), Look::Cell, {}}, footer{panel.node().AddChild("Footer"), Look::Cell, {}};
  FillBoard(component, board, Depth, &footer);
  // FillBoard has paired labels with buttons on the same board; this pairs them with those that
  // went to the footer.
  PutCaptions(board, footer);
  if (board.parts.empty() && footer.parts.empty() && !screen) return panel.node().DestroyNow();

  if (!node.rect()) node.Add<RectTransform>().Stretch();
  constexpr float top = 48;
  float bottom = footer.parts.empty() ? 0 : Look::Row + Look::Margin;
  // With a footer 640 - 48 - 56 - 32 leaves 504 for the board, without one 560.
  float room = Look::Tallest - top - bottom - 2 * Look::Margin;
  // Starts with a column for each footer button, within 3 to 6, and widens while the board is too
  // high. What is still too high at 6 columns scrolls.
  int columns = std::max(3, std::min(6, int(footer.parts.size())));
  while (columns < 6 && board.Height(columns) > room) ++columns;
  float height = board.Height(columns);
  board.Settle(columns);
  footer.Settle(columns);
  panel.rect().SetSizeDelta(
      {board.Width(columns) + 2 * Look::Margin, std::min(room, height) + top + bottom + 2 * Look::Margin});
  // edge is 1 for the top and 0 for the bottom. from is the distance inwards, so its sign turns at
  // the top.
  auto along = [](RectTransform& rect, float edge, float from, float size) {  // over the panel's width
    rect.SetAnchors({0, edge}, {1, edge});
    rect.SetPivot({0.5f, edge});
    rect.SetSizeDelta({-2 * Look::Margin, size});
    rect.SetAnchoredPosition({0, edge ? -from : from});
  };
  along(heading.rect(), 1, 0, top);
  along(line.rect(), 1, top, 1);
  along(footer.node.GetOrAdd<RectTransform>(), 0, Look::Margin, Look::Row);
  footer.node.GetOrAdd<FlowLayout>().align = Align::Center;
  view.rect().Stretch(Look::Margin, Look::Margin + bottom, Look::Margin, top + Look::Margin);
  port.rect().Stretch();
  content.rect().SetAnchors({0, 1}, {1, 1});
  content.rect().SetPivot({0.5f, 1});
  content.rect().SetSizeDelta({0, height});
  view.viewport.Set(&port.rect());
  view.content.Set(&content.rect());
  AddBox(view.node(), {0, 0, 0, 0});      // takes the drags between the widgets
  if (height > room) AddBar(view);
}

}  // namespace

// At most one ending and one beginning go, the first in each list that fits: "btnStartGame2Obj" is
// cut to "StartGame2" and reads "Start Game 2". A name that is nothing but an ending isn't cut,
// nor is a beginning with a small letter behind it, as in "texture".
std::string ReadableName(std::string_view name) {
  static constexpr std::string_view ends[] = {"Button", "Btn",    "Text",   "Txt", "Label", "Image",
                                              "Img",    "Toggle", "Slider", "Obj", "Go",    "Trans"};
  static constexpr std::string_view starts[] = {"Popup", "btn",    "text", "txt", "img",
                                                "image", "toggle", "obj",  "m_",  "_"};
  auto full = name;
  for (auto end : ends)
    if (name.ends_with(end) && name.size() > end.size()) {
      name.remove_suffix(end.size());
      break;
    }
  for (auto start : starts)
    if (name.starts_with(start) && name.size() > start.size() &&
        !std::islower(std::uint8_t(name[start.size()]))) {
      name.remove_prefix(start.size());
      break;
    }
  if (name.empty()) name = full;
  std::string words;
  for (std::size_t i = 0; i < name.size(); ++i) {
    auto c = std::uint8_t(name[i]), last = i ? std::uint8_t(name[i - 1]) : std::uint8_t(' ');
    // A word starts at a capital after a small letter, at a digit after a letter, and at the last
    // capital of a run when a small letter follows: "HPBar" reads "HP Bar".
    bool next = (std::isupper(c) &&
                 (std::islower(last) ||
                  (i + 1 < name.size() && std::islower(std::uint8_t(name[i + 1])) && std::isalpha(last)))) ||
                (std::isdigit(c) && std::isalpha(last));
    if (c == '_') { words += ' '; continue; }
    if (next && !words.empty() && words.back() != ' ') words += ' ';
    words += words.empty() ? char(std::toupper(c)) : char(c);
  }
  return words;
}

void FillMissing(Component& component) {
  if (!dynamic_cast<Widget*>(&component)) return AddPanel(component);
  DressWidget(component.node());
}

Component* OpenPlain(std::string_view name, Node* parent) {
  auto* type = ComponentType::Find(name);
  if (!type) return nullptr;
  // Without a canvas above, one is made: below parent if there is one, otherwise at the root of
  // the active scene.
  if (!parent || !parent->GetInParents<Canvas>()) {
    auto& canvas = parent ? parent->AddChild("Canvas") : Scene::Active().AddRoot("Canvas");
    canvas.Add<Canvas>();
    parent = &canvas;
  }
  // The lambda holds name and type by reference, so the template must not outlive this call. The
  // component is added first, as FillMissing works from its fields.
  Template plain([&](Node& root) {
    root.name = name;
    FillMissing(type->add(root));
  });
  auto& made = plain.Create(parent);
  for (auto& component : made.Components())
    if (ComponentType::Of(*component) == type) return component.get();
  return nullptr;
}

}  // namespace engine
