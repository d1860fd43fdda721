// What each kind of widget is made of.
#include "arranger.hpp"
#include "engine/ui/widgets.hpp"
#include "engine/world/figure.hpp"
#include "ui/widgets/buttons.hpp"

namespace screens {

// Turns an object of a screen's text into a finished widget. Dress looks at the components its
// node already has and hands it to the matching Dress method, which gathers a look, fills and fits
// the node, adds the parts it needs and ties them to the component. Words go through Write, and
// SayTheUsual supplies them where a button, toggle or field has none. The Spot that comes back
// tells where further objects may stand. Sounds are only noted in late_, for Arrange to put into
// the written tree.
static bool TakesTouches(Node& node) {
  return std::ranges::any_of(node.Components(), [](auto& part) {
    return dynamic_cast<PressHandler*>(part.get()) || dynamic_cast<ClickHandler*>(part.get()) ||
           dynamic_cast<DragHandler*>(part.get());
  });
}

// The first match wins, so the order matters: a node with both Toggle and Button is dressed as a
// toggle, and a Label or picture counts only when no control was found before it. Sliders, fields,
// texts and pictures return a bare Spot with just their node; what matches nothing becomes a box.
Arranger::Spot Arranger::Dress(Object& object, Spot spot, bool empty) {
  auto& node = *object.node;
  if (object.Is("screen") || object.Is("window")) return Screen(object, spot);
  if (auto* view = node.Get<ScrollView>()) return DressList(object, *view, spot);
  if (object.Is("scroll")) return DressList(object, node.Add<ScrollView>(), spot);
  if (auto* field = node.Get<InputField>()) return DressField(object, *field, spot), Spot{.node = &node};
  if (node.Get<Toggle>() || node.Get<Button>()) SoundWhenPressed(node);
  if (auto* toggle = node.Get<Toggle>()) return DressToggle(object, *toggle, spot, empty);
  if (auto* slider = node.Get<Slider>()) return DressSlider(object, *slider, spot), Spot{.node = &node};
  if (node.Get<Button>()) return DressButton(object, spot, empty);
  bool says = object.text || !object.says.empty();
  // Words alone make a text only where nothing on the node draws yet, since Write would add a
  // Label to it.
  if (node.Get<Label>() || (empty && says && !node.Get<Graphic>())) return DressText(object, spot), Spot{.node = &node};
  auto* image = node.Get<Image>();
  if (image || node.Get<Graphic>() || node.Get<Figure>()) {
    DressPicture(object, image, spot);
    return {.node = &node};
  }
  return DressBox(object, LookOf(object, {}), spot);
}

Label& Arranger::Write(Node& node, const Look& look, const Object& object, std::string_view align) {
  auto& label = node.GetOrAdd<Label>();
  label.fontSize = look.Number("size", 17);
  // Sizes the object was told itself stay. Otherwise the font size is the upper limit and 13 the
  // lower one, unless the font is smaller: size 20 may shrink to 13, size 11 stays 11.
  if (!object.Told("maxSize")) label.maxSize = label.fontSize.Get();
  if (!object.Told("minSize")) label.minSize = std::min(13.f, label.fontSize.Get());
  label.bold = look.Has("bold");
  label.color = style_.ColorOf(look.Text("ink", "text"));
  label.align = AlignOf(look.Text("align", align));
  // Words of the object go before those of its look.
  label.text = object.says.empty() ? look.Text("says") : object.says;
  if (object.text) node.GetOrAdd<ZWTMPro>().stringID = object.text;
  if (look.Has("display")) node.GetOrAdd<ZWTMPro>().fontType = Define::EFONT_TYPE::COPRGTBSDF_Default;
  return label;
}

void Arranger::SoundWhenPressed(Node& node) {
  auto clip = style_.SoundOf("press");
  if (clip.empty()) return;
  node.GetOrAdd<ButtonSound>().bUseDownSound = true;
  // The clip is kept as a name for the JSON, so the component and field named here have to match
  // what WriteTree writes.
  late_.push_back({&node, "ButtonSound", "downButtonSound", clip});
}

Arranger::Spot Arranger::DressButton(Object& object, Spot spot, bool empty) {
  auto& node = *object.node;
  // A button in a window that has neither a place nor a look with "fit" or "at" moves to the
  // window's foot. One with a picture of its own stays where it is.
  bool alone = spot.window && object.place.empty() && !LookOf(object, {}).Has("fit") && !LookOf(object, {}).Has("at");
  if (alone && !node.Get<Image>()) {
    spot = Foot(spot);
    node.SetParent(spot.node, false);
  }
  if (auto* own = node.Get<Image>()) {     // a button that is its own picture
    DressPicture(object, own, spot);
    return {.node = &node};
  }
  // A button laid over something, with no look of its own, takes the look "behind" instead of the
  // usual one.
  bool cover = !object.place.empty() && object.place[0] == "over" && object.looks.empty();
  auto look = LookOf(object, {"button", cover ? "behind" : "button"});
  if (empty && !look.Has("plain")) {
    SayTheUsual(object);
    look = LookOf(object, {"button"});     // that may have told its look, too
  }
  Fill(node, look).touchable = true;
  Fit(object, look, spot, true);
  auto inside = Lay(node, look, Flow::Row, "center");
  // Asked only now, because SayTheUsual may have given the object its words.
  bool says = object.text || !object.says.empty() || look.Has("says");
  if (says || (empty && !look.Has("plain"))) {
    auto& label = Write(Add(node, "Label"), look, object, "center");
    // Write has left the text empty here, so the node's name stands in for it.
    if (!says) label.text = ReadableName(node.name);
    label.autoSize = true;
  }
  inside.texts = TextsOf(look, {});
  return inside;
}

// An OkBtn says "OK" in the player's language.
void Arranger::SayTheUsual(Object& object) {
  auto* words = style_.SaidBy(ReadableName(object.node->name));
  // Words from the object or its look are never replaced.
  if (!words || object.text || !object.says.empty() || LookOf(object, {}).Has("says")) return;
  // The usual words are read into an object of their own, without a scope. Only text, says and,
  // where the object has none, looks are taken over from it.
  Object usual{.node = object.node, .scope = nullptr, .at = object.at};
  Read(*words, usual);
  object.text = usual.text;
  object.says = usual.says;
  if (object.looks.empty()) object.looks = usual.looks;
}

Arranger::Spot Arranger::DressToggle(Object& object, Toggle& toggle, Spot spot, bool empty) {
  auto& node = *object.node;
  if (empty) SayTheUsual(object);
  auto look = LookOf(object, spot.tabs ? std::initializer_list<std::string_view>{"tab", spot.upright ? "aside" : "tab"}
                                       : std::initializer_list<std::string_view>{"toggle"});
  Fill(node, look).touchable = true;
  Fit(object, look, spot, true);
  auto inside = Lay(node, look, Flow::Row, "left");
  // Lays a picture over the whole parent. It ignores the layout, so it takes no room from the
  // label, and it isn't touchable, which leaves touches to the toggle's own fill.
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
      // The strip is a child of "Chosen" and so comes and goes with it. Upright it is 4 wide and
      // 16 shorter than the toggle, 24 for a height of 40; otherwise it runs along the lower edge,
      // shorter by the corner at both ends.
      auto& strip = over(chosen->node(), "Strip", look.Text("strip"), 2).rect();
      if (spot.upright || object.Is("aside")) strip.Place({0, 0.5f}, {0, 0}, {4, look.Number("height", 40) - 16});
      else
        strip.SetAnchors({0, 0}, {1, 0}), strip.SetSizeDelta({-2 * look.Number("corner"), 3}),
            strip.SetAnchoredPosition({0, 1.5f});
    }
  } else {
    auto& box = Add(node, "Box");
    // The box is an object of its own, so that the look "checkbox" sizes it and not the look of
    // the toggle.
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
  // A toggle that has something in it and no words gets no label.
  if (!empty && !says) return inside;
  auto& label = Write(Add(node, "Label"), look, object, look.Text("align", "left"));
  label.autoSize = true;
  if (!says) label.text = ReadableName(node.name);
  if (look.Has("chosen")) {
    auto& states = node.GetOrAdd<UIToggleExtension>();
    states.colorObject.Add(&label);
    states.onColor = style_.ColorOf("text");
    // Write has just given the label the ink of its look; that becomes the color while the toggle
    // is off, so this has to follow Write.
    states.offColor = label.color.value;
  }
  return inside;
}

void Arranger::DressSlider(Object& object, Slider& slider, Spot spot) {
  auto& node = *object.node;
  auto look = LookOf(object, {"slider"});
  Fit(object, look, spot, true);
  // -1 stands for a width that isn't set: such a slider takes the room left in its row.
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
  // The track ends 12 before each side of the node: 200 leaves 176. A handle 22 wide, centered on
  // an end of the track, reaches 11 beyond it and so stays inside.
  track.rect().SetSizeDelta({-24, 8});
  auto& fill = part(track.node(), "Fill", look.Text("ink", "info"), 4);
  fill.rect().Stretch();
  // A corner of 11 is half of the handle's 22, which makes it round.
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
    // Replaces the ink Write took from the look, so that hint and typed text differ though they
    // share one look.
    label.color = style_.ColorOf(ink);
    label.rect().Stretch(12, 2, 12, 2);
    return label;
  };
  auto& hint = write("Placeholder", object, "faint");
  // This object has no words; those of the field went into the placeholder.
  auto& text = write("Text", {.node = &node, .scope = nullptr}, "text");
  text.wrap = look.Has("lines");
  node.GetOrAdd<RectMask>();               // long texts scroll
  if (look.Has("lines")) {                 // they begin above
    hint.alignY = text.alignY = AlignY::Top;
    for (auto* label : {&hint, &text}) label->rect().Stretch(12, 10, 12, 10);
  }
  field.placeholder.Set(&hint);
  field.label.Set(&text);
}

void Arranger::DressText(Object& object, Spot spot) {
  auto look = LookOf(object, {});
  // Builds the look from the general to the particular: "text" first, then what the spot says of
  // its texts, then the object's own.
  for (auto usual : {spot.texts, LookOf({}, {"text"})}) {
    usual.Add(look);
    look = usual;
  }
  auto places = object.place;              // "right" alone is where its lines end
  if (places.size() == 1 && (places[0] == "left" || places[0] == "right")) {
    look.Set("align", places[0]);
    // Cleared before Fit, which would otherwise get the word as a place for the whole label. With
    // two words both remain a place.
    object.place.clear();
  }
  auto& label = Write(*object.node, look, object, spot.align);
  if (look.Number("width", -1) >= 0) label.autoSize = true;
  Fit(object, look, spot, true);
  if (spot.window && object.Is("title")) Adorn(*object.node);
}

// A golden line with a jewel in its middle, below what it stands in.
void Arranger::Adorn(Node& title) {
  auto part = [&](Vec2 at, Vec2 size, std::string_view color) -> Image& {
    auto& image = Add(title, "Ornament").Add<Image>();
    image.color = style_.ColorOf(color);
    image.touchable = false;
    image.rect().Place({0.5f, 0}, at, size);
    image.rect().SetPivot({0.5f, 0.5f});
    image.node().Add<LayoutElement>().ignoreLayout = true;
    return image;
  };
  // Each line is 44 long around a point 32 from the middle, so it runs from 10 to 54. The jewel, 7
  // wide and turned by 45 degrees, reaches about 5 and leaves a gap on both sides.
  for (float side : {-1.f, 1.f}) part({side * 32, -7}, {44, 1.5f}, "gilt");
  part({0, -7}, {7, 7}, "act").node().rotation = Quat::Euler({0, 0, 45});
}

void Arranger::DressPicture(Object& object, Image* image, Spot spot) {
  auto& node = *object.node;
  auto look = LookOf(object, {image ? "image" : "figure"});
  // Without any size a picture is 24 by 24. A lone width counts for the height too, so 40 gives 40
  // by 40; this line therefore has to come before the next. With "grow" neither is filled in.
  if (look.Number("width", -1) < 0 && !look.Has("grow")) look.Set("width", look.Text("size", "24"));
  if (look.Number("height", -1) < 0 && !look.Has("grow")) look.Set("height", look.Text("width"));
  bool bar = object.Is("bar");
  if (image) {
    if (look.Has("fill") || look.Has("edge")) {
      image->color = style_.ColorOf(look.Text(look.Has("fill") ? "fill" : "edge"));
      image->corner = look.Number("corner");
      // With an edge but no fill only a frame is drawn, 1 thick unless "border" says more.
      if (!look.Has("fill")) image->frame = look.Number("border", 1);
    } else if (!image->sprite.Get() && image->color.value == Color()) {
      // A picture with neither sprite nor color shows its name.
      image->caption = ReadableName(node.name);
    }
    if (!object.Told("preserveAspect")) image->preserveAspect = !bar;
    // A picture takes touches only if a component on its node handles them.
    if (!object.Told("touchable")) image->touchable = TakesTouches(node);
  }
  if (!bar) return Fit(object, look, spot, false);

  // The picture fills a track, which takes its place.
  auto& track = Add(*spot.node, node.name + "Track");
  // The track inherits look and place, so Fit puts it where the picture would have stood.
  Object outer{.node = &track, .scope = nullptr, .at = object.at, .look = object.look, .place = object.place};
  Fill(track, look);
  Fit(outer, look, spot, true);
  // What it was given of the room once isn't what it asks for when that gets less.
  if (auto* element = track.Get<LayoutElement>(); element && element->preferredWidth < 0)
    element->preferredWidth = track.rect()->SizeDelta().x;
  node.SetParent(&track, false);
  node.GetOrAdd<RectTransform>().Stretch();
  // The track has the fill of the look by now; the bar itself shows its ink.
  image->color = style_.ColorOf(look.Text("ink", "info"));
  image->kind = ImageKind::Filled;
  // The name may have been set as a caption above.
  image->caption = "";
}

}  // namespace screens
