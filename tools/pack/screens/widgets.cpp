// What each kind of widget is made of, and where it stands.
#include <nlohmann/json.hpp>

#include "arranger.hpp"
#include "engine/ui/widgets.hpp"
#include "engine/world/figure.hpp"
#include "ui/widgets/buttons.hpp"

namespace screens {

namespace {
Align AlignOf(std::string_view name) { return name == "center" ? Align::Center : name == "right" ? Align::Right : Align::Left; }
}  // namespace

Look Arranger::LookOf(const Object& object, std::initializer_list<std::string_view> base) const {
  Look look;
  auto add = [&](std::string_view name) { if (auto found = style_.looks.find(name); found != style_.looks.end()) look.Add(found->second); };
  for (auto name : base) add(name);
  for (auto& name : object.looks) add(name);
  look.Add(object.look);
  return look;
}

// Places ----------------------------------------------------------------------------------------

// What a group is to know of the object; or where it lies, if it was lifted out.
void Arranger::Fit(Object& object, const Look& look, Spot spot, bool stretches) {
  if (!object.place.empty() || look.Has("at") || spot.flow == Flow::None) return Lift(object, look);
  float width = look.Number("width", -1), height = look.Number("height", -1);
  bool row = spot.flow == Flow::Row, column = spot.flow == Flow::Column, grow = look.Has("grow");
  if (width < 0 && spot.each) width = spot.each;
  float wide = (row && grow) || (column && width < 0 && stretches && !look.Has("fit")) ? 1.f : 0.f;
  float high = (column && grow) || (row && spot.full && height < 0) ? 1.f : 0.f, most = look.Number("most", -1);
  if (width < 0 && height < 0 && most < 0 && !wide && !high) return;
  auto& element = object.node->GetOrAdd<LayoutElement>();
  element.preferredWidth = width;
  element.preferredHeight = height;
  element.maxHeight = most;
  element.flexibleWidth = wide;
  element.flexibleHeight = high;
}

void Arranger::Lift(Object& object, const Look& look) {
  auto place = object.place;
  if (place.empty()) {
    auto words = look.Text("at", "over");
    for (std::size_t from = 0; from <= words.size();) {
      auto end = std::min(words.find(' ', from), words.size());
      place.push_back(words.substr(from, end - from));
      from = end + 1;
    }
  }
  auto& rect = object.node->GetOrAdd<RectTransform>();
  object.node->GetOrAdd<LayoutElement>().ignoreLayout = true;
  if (place[0] == "over") return void(rect.Stretch());
  std::map<std::string, float> edges;
  float above = 0;                         // middle+40
  for (auto& word : place) {
    auto sign = word.find_first_of("+-");
    auto name = word.substr(0, sign);
    float off = sign == word.npos ? look.Number("off") : std::strtof(word.c_str() + sign, nullptr);
    if (name != "middle") edges[name] = off;
    else if (sign != word.npos) above = off;
  }
  float width = look.Number("width", -1), height = look.Number("height", -1);
  auto low = rect.AnchorMin(), high = low, at = low, size = low;
  auto along = [&](float Vec2::*axis, const char* start, const char* end, float given) {  // from the left, from the bottom
    bool starts = edges.count(start), ends = edges.count(end);
    low.*axis = starts ? 0 : ends ? 1 : 0.5f;
    high.*axis = starts && ends ? 1 : low.*axis;
    at.*axis = starts && ends ? (edges[start] - edges[end]) / 2 : starts ? edges[start] : ends ? -edges[end] : axis == &Vec2::y ? above : 0;
    size.*axis = starts && ends ? -edges[start] - edges[end] : std::max(given, 0.f);
    return starts && ends;
  };
  bool wide = along(&Vec2::x, "left", "right", width), tall = along(&Vec2::y, "bottom", "top", height);
  rect.SetAnchors(low, high);
  rect.SetPivot({wide ? 0.5f : low.x, tall ? 0.5f : low.y});
  rect.SetSizeDelta(size);
  rect.SetAnchoredPosition(at);
  if (wide) width = 0;
  if (tall) height = 0;
  if (width >= 0 && height >= 0) return;
  auto& fitter = object.node->GetOrAdd<ContentFitter>();  // as large as what is in it
  if (width < 0) fitter.width = FitMode::Preferred;
  if (height < 0) fitter.height = FitMode::Preferred;
}

Arranger::Spot Arranger::Lay(Node& node, const Look& look, Flow usual, std::string_view align) {
  auto named = look.Text("flow");
  if (named == "none") return {.node = &node};  // others will stand in it, each where it likes
  auto flow = named == "row" ? Flow::Row : named == "column" ? Flow::Column : named == "grid" ? Flow::Grid : usual;
  float pad = look.Number("pad"), padY = look.Number("padY", pad), gap = look.Number("gap");
  auto text = look.Text("align", align);
  LayoutGroup* group = nullptr;
  if (flow == Flow::Grid) {
    auto& grid = node.GetOrAdd<FlowLayout>();
    grid.spacing = {gap, gap};
    grid.control = true;
    group = &grid;
  } else {
    auto& line = flow == Flow::Row ? static_cast<LineLayout&>(node.GetOrAdd<HorizontalLayout>()) : node.GetOrAdd<VerticalLayout>();
    line.spacing = gap;
    line.controlWidth = line.controlHeight = true;
    if (flow == Flow::Row || look.Number("height", -1) >= 0) line.alignY = AlignY::Middle;
    group = &line;
  }
  group->padding = {pad, pad, padY, padY};
  group->align = AlignOf(text);
  return {.node = &node, .flow = flow, .full = look.Has("full"), .each = look.Number("each"), .align = text};
}

// Parts -----------------------------------------------------------------------------------------

Image& Arranger::Fill(Node& node, const Look& look) {
  auto& box = node.GetOrAdd<Image>();
  bool framed = look.Has("edge"), filled = look.Has("fill");
  box.color = style_.ColorOf(filled ? look.Text("fill") : framed ? look.Text("edge") : "clear");
  box.corner = look.Number("corner");
  float border = look.Number("border", 1);
  if (!framed) return box;
  if (!filled) {
    box.frame = border;
    box.touchable = false;                 // a ring lets touches through to what it surrounds
    return box;
  }
  auto& edge = Add(node, "Edge").Add<Image>();
  edge.color = style_.ColorOf(look.Text("edge"));
  edge.corner = box.corner.value;
  edge.frame = border;
  edge.touchable = false;
  edge.rect().Stretch();
  edge.node().Add<LayoutElement>().ignoreLayout = true;
  return box;
}

Label& Arranger::Write(Node& node, const Look& look, const Object& object, std::string_view align) {
  auto& label = node.GetOrAdd<Label>();
  label.fontSize = label.maxSize = look.Number("size", 17);
  label.minSize = std::min(13.f, label.fontSize.Get());
  label.bold = look.Has("bold");
  label.color = style_.ColorOf(look.Text("ink", "text"));
  label.align = AlignOf(look.Text("align", align));
  label.text = object.says.empty() ? look.Text("says") : object.says;
  if (object.text) node.GetOrAdd<ZWTMPro>().stringID = object.text;
  return label;
}

Look Arranger::TextsOf(const Look& look, const Spot& outer) {
  auto texts = outer.texts;
  for (auto* what : {"ink", "size", "bold"})
    if (look.Has(what)) texts.Set(what, look.Text(what));
  return texts;
}

// Widgets ---------------------------------------------------------------------------------------

Arranger::Spot Arranger::Dress(Object& object, Spot spot, bool empty) {
  auto& node = *object.node;
  auto is = [&](std::string_view look) { return std::find(object.looks.begin(), object.looks.end(), look) != object.looks.end(); };
  if (is("screen") || is("window")) return Screen(object, spot);
  if (auto* view = node.Get<ScrollView>()) return DressList(object, *view, spot);
  if (is("scroll")) return DressList(object, node.Add<ScrollView>(), spot);
  if (auto* field = node.Get<InputField>()) return DressField(object, *field, spot), Spot{.node = &node};
  if (node.Get<Toggle>() || node.Get<Button>()) SoundWhenPressed(node);
  if (auto* toggle = node.Get<Toggle>()) return DressToggle(object, *toggle, spot, empty);
  if (auto* slider = node.Get<Slider>()) return DressSlider(object, *slider, spot), Spot{.node = &node};
  if (node.Get<Button>()) return DressButton(object, spot, empty);
  bool says = object.text || !object.says.empty();
  if (node.Get<Label>() || (empty && says && !node.Get<Graphic>())) return DressText(object, spot), Spot{.node = &node};
  auto* image = node.Get<Image>();
  if (image || node.Get<Graphic>() || node.Get<Figure>()) {
    DressPicture(object, image, spot);
    return {.node = &node};
  }
  return DressBox(object, LookOf(object, {}), spot);
}

Arranger::Spot Arranger::DressBox(Object& object, const Look& look, Spot spot) {
  auto& node = *object.node;
  auto is = [&](std::string_view name) { return std::find(object.looks.begin(), object.looks.end(), name) != object.looks.end(); };
  bool tabs = is("tabs"), upright = tabs && spot.flow == Flow::Row;
  Spot inside;
  if (upright) {                           // many tabs scroll
    inside = DressList(object, node.Add<ScrollView>(), spot);
  } else {
    if (look.Has("fill") || look.Has("edge")) Fill(node, look);
    node.GetOrAdd<RectTransform>();
    Fit(object, look, spot, true);
    inside = Lay(node, look, Flow::Column, "left");
  }
  if (tabs) node.Add<ToggleGroup>();
  if (is("foot")) feet_[spot.node] = inside;
  inside.tabs = tabs;
  inside.upright = upright;
  inside.cover = look.Text("at") == "over" || object.place == std::vector<std::string>{"over"};
  inside.texts = TextsOf(look, spot);
  return inside;
}

Arranger::Spot Arranger::DressList(Object& object, ScrollView& view, Spot spot) {
  auto& node = *object.node;
  auto look = LookOf(object, {"list"});
  bool across = look.Text("flow") == "row";
  auto* recycling = dynamic_cast<RecyclingView*>(&view);
  if (recycling) {
    recycling->spacing = look.Number("gap");
    if (look.Text("flow") == "grid") recycling->grid = true, recycling->gridSpacing = {recycling->spacing, recycling->spacing};
  }
  Fill(node, look).touchable = true;       // takes the drags between its cells
  node.GetOrAdd<RectMask>();
  if (!recycling) node.GetOrAdd<ScrollLayout>();
  if (float most = look.Number("height", -1); most >= 0 && !across && !recycling) {
    look.Set("height", "-1");              // as high as needed, up to that
    look.Set("most", fmt::format("{}", most));
  } else if (most < 0 && !across) {
    if (spot.flow != Flow::Row || look.Number("width", -1) < 0) look.Set("grow", "");
    if (recycling) look.Set("height", spot.full ? "-1" : "320");
  }
  bool grows = look.Has("grow") || spot.flow == Flow::Row;
  if (grows && look.Number("width", -1) < 0) look.Set("grow", "");
  Fit(object, look, spot, true);

  auto& content = Add(node, "Content").GetOrAdd<RectTransform>();
  content.SetAnchors(across ? Vec2{0, 0} : Vec2{0, 1}, across ? Vec2{0, 1} : Vec2{1, 1});
  content.SetPivot({0, 1});
  content.SetSizeDelta({0, 0});
  content.SetAnchoredPosition({0, 0});
  view.content.Set(&content);
  view.horizontal = across;
  view.vertical = !across;
  if (recycling) return {.node = &content.node(), .flow = Flow::Column, .align = "left"};  // the view places its cells
  look.Set("pad", "0");
  look.Set("padY", "0");
  if (std::find(object.looks.begin(), object.looks.end(), "tabs") != object.looks.end()) look.Set("flow", "column");
  return Lay(content.node(), look, Flow::Column, "left");
}

void Arranger::SoundWhenPressed(Node& node) {
  auto clip = style_.SoundOf("press");
  if (clip.empty()) return;
  node.GetOrAdd<ButtonSound>().bUseDownSound = true;
  late_.push_back({&node, "ButtonSound", "downButtonSound", clip});
}

Arranger::Spot Arranger::DressButton(Object& object, Spot spot, bool empty) {
  auto& node = *object.node;
  bool alone = spot.window && object.place.empty() && !LookOf(object, {}).Has("fit") && !LookOf(object, {}).Has("at");
  if (alone && !node.Get<Image>()) {
    spot = Foot(spot);
    node.SetParent(spot.node, false);
  }
  if (auto* own = node.Get<Image>()) {     // a button that is its own picture
    DressPicture(object, own, spot);
    return {.node = &node};
  }
  bool cover = !object.place.empty() && object.place[0] == "over" && object.looks.empty();
  auto look = LookOf(object, {"button", cover ? "behind" : "button"});
  if (empty && !look.Has("plain")) {
    SayTheUsual(object);
    look = LookOf(object, {"button"});     // that may have told its look, too
  }
  Fill(node, look).touchable = true;
  Fit(object, look, spot, true);
  auto inside = Lay(node, look, Flow::Row, "center");
  bool says = object.text || !object.says.empty() || look.Has("says");
  if (says || (empty && !look.Has("plain"))) {
    auto& label = Write(Add(node, "Label"), look, object, "center");
    if (!says) label.text = ReadableName(node.name);
    label.autoSize = true;
  }
  inside.texts = TextsOf(look, {});
  return inside;
}

// An OkBtn says "OK" in the player's language.
void Arranger::SayTheUsual(Object& object) {
  auto* words = style_.SaidBy(ReadableName(object.node->name));
  if (!words || object.text || !object.says.empty() || LookOf(object, {}).Has("says")) return;
  Object usual{.node = object.node, .scope = nullptr, .at = object.at};
  Read(*words, usual);
  object.text = usual.text;
  object.says = usual.says;
  if (object.looks.empty()) object.looks = usual.looks;
}

Arranger::Spot& Arranger::Foot(const Spot& window) {
  auto [foot, isNew] = feet_.try_emplace(window.node);
  if (isNew) {
    Object made{.node = &Add(*window.node, "foot"), .scope = nullptr, .looks = {"foot"}};
    foot->second = DressBox(made, LookOf(made, {}), window);
  }
  return foot->second;
}

Arranger::Spot Arranger::DressToggle(Object& object, Toggle& toggle, Spot spot, bool empty) {
  auto& node = *object.node;
  if (empty) SayTheUsual(object);
  auto look = LookOf(object, spot.tabs ? std::initializer_list<std::string_view>{"tab", spot.upright ? "aside" : "tab"}
                                       : std::initializer_list<std::string_view>{"toggle"});
  Fill(node, look).touchable = true;
  Fit(object, look, spot, true);
  auto inside = Lay(node, look, Flow::Row, "left");
  auto over = [&](Node& parent, const char* name, std::string_view color, float corner) -> Image& {
    auto& image = Add(parent, name).Add<Image>();
    image.color = style_.ColorOf(color);
    image.corner = corner;
    image.touchable = false;
    image.rect().Stretch();
    image.node().Add<LayoutElement>().ignoreLayout = true;
    return image;
  };
  Graphic* chosen = nullptr;
  if (look.Has("chosen")) {                // the whole of it is filled
    chosen = &over(node, "Chosen", look.Text("chosen"), look.Number("corner"));
    if (look.Has("strip")) {               // marks its edge, too
      auto& strip = over(chosen->node(), "Strip", look.Text("strip"), 2).rect();
      if (spot.upright) strip.Place({0, 0.5f}, {0, 0}, {4, look.Number("height", 40) - 16});
      else strip.SetAnchors({0, 0}, {1, 0}), strip.SetSizeDelta({-2 * look.Number("corner"), 3}), strip.SetAnchoredPosition({0, 1.5f});
    }
  } else {
    auto& box = Add(node, "Box");
    Object part{.node = &box, .scope = nullptr, .at = object.at, .looks = {"checkbox"}};
    Fill(box, LookOf(part, {}));
    Fit(part, LookOf(part, {}), inside, false);
    chosen = &over(box, "Checkmark", "act", 3);
    chosen->rect().Stretch(6, 6, 6, 6);
  }
  toggle.checkmark.Set(chosen);
  if (auto* group = node.GetInParents<ToggleGroup>()) toggle.group.Set(group);
  if (look.Has("chosen")) node.GetOrAdd<UIToggleExtension>().visibleObj.Add(&chosen->node());  // with its strip
  bool says = object.text || !object.says.empty();
  if (!empty && !says) return inside;
  auto& label = Write(Add(node, "Label"), look, object, look.Text("align", "left"));
  label.autoSize = true;
  if (!says) label.text = ReadableName(node.name);
  if (look.Has("chosen")) {
    auto& states = node.GetOrAdd<UIToggleExtension>();
    states.colorObject.Add(&label);
    states.onColor = style_.ColorOf("text");
    states.offColor = label.color.value;
  }
  return inside;
}

void Arranger::DressSlider(Object& object, Slider& slider, Spot spot) {
  auto& node = *object.node;
  auto look = LookOf(object, {"slider"});
  Fit(object, look, spot, true);
  if (spot.flow == Flow::Row && look.Number("width", -1) < 0) node.GetOrAdd<LayoutElement>().flexibleWidth = 1;
  node.GetOrAdd<Image>().color = style_.ColorOf("clear");
  auto part = [&](Node& parent, const char* name, std::string_view color, float corner) -> Image& {
    auto& image = Add(parent, name).Add<Image>();
    image.color = style_.ColorOf(color);
    image.corner = corner;
    image.touchable = false;
    return image;
  };
  auto& track = part(node, "Track", look.Text("fill", "ground"), 4);
  track.rect().SetAnchors({0, 0.5f}, {1, 0.5f});
  track.rect().SetSizeDelta({-24, 8});
  auto& fill = part(track.node(), "Fill", look.Text("ink", "info"), 4);
  fill.rect().Stretch();
  auto& handle = part(track.node(), "Handle", "text", 11);
  handle.rect().SetSizeDelta({22, 22});
  slider.fill.Set(&fill.rect());
  slider.handle.Set(&handle.rect());
  slider.target.Set(&handle);
}

void Arranger::DressField(Object& object, InputField& field, Spot spot) {
  auto& node = *object.node;
  SayTheUsual(object);
  auto look = LookOf(object, {"field"});
  Fill(node, look).touchable = true;
  Fit(object, look, spot, true);
  if (spot.flow == Flow::Row && look.Number("width", -1) < 0) node.GetOrAdd<LayoutElement>().flexibleWidth = 1;
  auto write = [&](const char* name, const Object& what, std::string_view ink) -> Label& {
    auto& label = Write(Add(node, name), look, what, "left");
    label.color = style_.ColorOf(ink);
    label.rect().Stretch(12, 2, 12, 2);
    return label;
  };
  auto& hint = write("Placeholder", object, "faint");
  auto& text = write("Text", {.node = &node, .scope = nullptr}, "text");
  text.wrap = look.Has("lines");
  if (look.Has("lines")) {                 // they begin above, and scroll
    hint.alignY = text.alignY = AlignY::Top;
    for (auto* label : {&hint, &text}) label->rect().Stretch(12, 10, 12, 10);
    node.GetOrAdd<RectMask>();
  }
  field.placeholder.Set(&hint);
  field.label.Set(&text);
}

void Arranger::DressText(Object& object, Spot spot) {
  auto look = LookOf(object, {});
  for (auto usual : {spot.texts, LookOf({}, {"text"})}) {
    usual.Add(look);
    look = usual;
  }
  auto places = object.place;              // "right" alone is where its lines end
  if (places.size() == 1 && (places[0] == "left" || places[0] == "right")) {
    look.Set("align", places[0]);
    object.place.clear();
  }
  auto& label = Write(*object.node, look, object, spot.align);
  if (look.Number("width", -1) >= 0) label.autoSize = true;
  Fit(object, look, spot, true);
}

void Arranger::DressPicture(Object& object, Image* image, Spot spot) {
  auto& node = *object.node;
  auto look = LookOf(object, {image ? "image" : "figure"});
  if (look.Number("width", -1) < 0 && !look.Has("grow")) look.Set("width", look.Text("size", "24"));
  if (look.Number("height", -1) < 0 && !look.Has("grow")) look.Set("height", look.Text("width"));
  bool bar = std::find(object.looks.begin(), object.looks.end(), "bar") != object.looks.end();
  if (image) {
    if (look.Has("fill") || look.Has("edge")) {
      image->color = style_.ColorOf(look.Text(look.Has("fill") ? "fill" : "edge"));
      image->corner = look.Number("corner");
      if (!look.Has("fill")) image->frame = look.Number("border", 1);
    } else if (!image->sprite.Get() && image->color.value == Color()) {
      image->caption = ReadableName(node.name);
    }
    auto told = [&](const char* name) {
      return std::any_of(object.settings.begin(), object.settings.end(), [=](auto& one) { return one.text == name; });
    };
    if (!told("preserveAspect")) image->preserveAspect = !bar;
    if (!told("touchable")) image->touchable = node.Get<Selectable>() != nullptr;
  }
  if (!bar) return Fit(object, look, spot, false);

  // The picture fills a track, which takes its place.
  auto& track = Add(*spot.node, node.name + "Track");
  Object outer{.node = &track, .scope = nullptr, .at = object.at, .look = object.look, .place = object.place};
  Fill(track, look);
  Fit(outer, look, spot, true);
  node.SetParent(&track, false);
  node.GetOrAdd<RectTransform>().Stretch();
  image->color = style_.ColorOf(look.Text("ink", "info"));
  image->kind = ImageKind::Filled;
  image->caption = "";
}

// A full screen: a header with the way back, the title and what the player owns, and a page below it.
// Or a box in the middle.
Arranger::Spot Arranger::Screen(Object& object, Spot spot) {
  auto& node = *object.node;
  bool full = std::find(object.looks.begin(), object.looks.end(), "screen") != object.looks.end();
  auto look = LookOf(object, {});
  if (!frame_.window) frame_.window = &node, frame_.full = full;
  if (!full) {
    if (spot.cover && object.place.empty()) object.place = {"middle"};
    node.name = node.name == "window" ? "Window" : node.name;
    Fill(node, look).touchable = true;
    Fit(object, look, spot, true);
    auto inside = Lay(node, look, Flow::Column, "center");
    inside.window = true;
    if (frame_.window == &node) frame_.content = inside;
    return inside;
  }
  Fill(node, look).touchable = true;
  Fit(object, look, spot, true);
  auto inside = Lay(node, look, Flow::Column, "left");
  auto part = [&](const char* name, std::string_view words) {
    Object made{.node = &Add(node, name), .scope = object.scope, .at = object.at, .looks = {std::string(words)}};
    return DressBox(made, LookOf(made, {}), inside);
  };
  auto header = part("Header", "header");
  frame_.header = header.node;
  if (object.text || !object.says.empty()) {
    Object title{.node = &Add(*header.node, "Title"), .scope = nullptr, .at = object.at, .looks = {"title"}, .says = object.says, .text = object.text};
    title.look.Set("grow", "");
    DressText(title, header);
    frame_.titled = true;
  }
  return frame_.content = part("Page", "page");
}

}  // namespace screens
