// What holds others: boxes, lists and whole screens, and where each object stands in them.
#include "arranger.hpp"
#include <filesystem>

#include "engine/ui/widgets.hpp"
#include "ui/lists/empty_note.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace screens {

// Layers looks from general to particular: the base names, then the object's own names in their
// order, then what its line says itself. A name the style doesn't know adds nothing and isn't
// reported, so callers may pass names that needn't exist.
Look Arranger::LookOf(const Object& object, std::initializer_list<std::string_view> base) const {
  Look look;
  auto add = [&](std::string_view name) {
    if (auto found = style_.looks.find(name); found != style_.looks.end()) look.Add(found->second);
  };
  for (auto name : base) add(name);
  for (auto& name : object.looks) add(name);
  look.Add(object.look);
  return look;
}

// What a group is to know of the object; or where it lies, if it was lifted out.
void Arranger::Fit(Object& object, const Look& look, Spot spot, bool stretches) {
  // A parent without a flow has no group to place its children, so they are lifted even if nothing
  // asks for it.
  if (!object.place.empty() || look.Has("at") || spot.flow == Flow::None) return Lift(object, look);
  float width = look.Number("width", -1), height = look.Number("height", -1);
  bool row = spot.flow == Flow::Row, column = spot.flow == Flow::Column, grow = look.Has("grow");
  // The spot's common width is only a fallback: with each = 200, an object that says width 120
  // stays at 120.
  if (width < 0 && spot.each) width = spot.each;
  // "grow" works along the parent's direction: width in a row, height in a column. Across a
  // column, a stretching object fills the width unless it has a width of its own, got one from
  // each, or says "fit".
  float wide = (row && grow) || (column && width < 0 && stretches && !look.Has("fit")) ? 1.f : 0.f;
  float high = (column && grow) || (!column && spot.full && height < 0) ? 1.f : 0.f, most = look.Number("most", -1);
  // With nothing to tell the group, no LayoutElement is added, and one that is already there keeps
  // its values.
  if (width < 0 && height < 0 && most < 0 && !wide && !high) return;
  auto& element = object.node->GetOrAdd<LayoutElement>();
  element.preferredWidth = width;
  element.preferredHeight = height;
  element.maxHeight = most;
  element.flexibleWidth = wide;
  element.flexibleHeight = high;
}

// Compares the bare word, so "right+20" must lose its offset before it is asked about here.
bool IsPlace(std::string_view word) {
  constexpr std::string_view places[] = {"over", "middle", "top", "bottom", "left", "right"};
  return std::ranges::find(places, word) != std::end(places);
}
// Turns place words into anchors, pivot, size and position. The object's own words win over the
// look's "at"; if neither is given, it is "over". The loop yields at least one word even for an
// empty text, so place[0] below exists.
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
  // Without this the parent's layout group would go on moving the object and undo the position set
  // below.
  object.node->GetOrAdd<LayoutElement>().ignoreLayout = true;
  // "over" counts only as the first word; it fills the parent, and any further words, offsets and
  // sizes are ignored.
  if (place[0] == "over") return void(rect.Stretch());
  std::map<std::string, float> edges;
  float above = 0;                         // middle+40
  for (auto& word : place) {
    auto sign = word.find_first_of("+-");
    auto name = word.substr(0, sign);
    // The number is read with its sign, so "right+20" gives 20 and "right-5" gives -5. An edge
    // without a number takes the look's "off".
    float off = sign == word.npos ? look.Number("off") : std::strtof(word.c_str() + sign, nullptr);
    // "middle" names no edge: an axis without an edge is centred anyway. Its offset raises the
    // object, and counts only if neither top nor bottom is named.
    if (name != "middle") edges[name] = off;
    else if (sign != word.npos) above = off;
  }
  float width = look.Number("width", -1), height = look.Number("height", -1);
  // These copies only supply the vector type; both axes of each are overwritten by the two calls
  // below.
  auto low = rect.AnchorMin(), high = low, at = low, size = low;
  // From the left, from the bottom.
  auto along = [&](float Vec2::*axis, const char* start, const char* end, float given) {
    // One edge pins the object to it: "right+20" at width 100 gives anchors at 1, position -20,
    // size 100. Both edges stretch it: "left+10 right+30" gives anchors 0 to 1, size -40 and
    // position -10, which around a central pivot leaves 10 free on the left and 30 on the right.
    bool starts = edges.count(start), ends = edges.count(end);
    low.*axis = starts ? 0 : ends ? 1 : 0.5f;
    high.*axis = starts && ends ? 1 : low.*axis;
    at.*axis = starts && ends     ? (edges[start] - edges[end]) / 2
               : starts           ? edges[start]
               : ends             ? -edges[end]
               : axis == &Vec2::y ? above
                                  : 0;
    size.*axis = starts && ends ? -edges[start] - edges[end] : std::max(given, 0.f);
    return starts && ends;
  };
  bool wide = along(&Vec2::x, "left", "right", width), tall = along(&Vec2::y, "bottom", "top", height);
  rect.SetAnchors(low, high);
  // On an axis with one edge the pivot lies on that edge, so the offset is measured from there and
  // the object grows inwards when the fitter resizes it.
  rect.SetPivot({wide ? 0.5f : low.x, tall ? 0.5f : low.y});
  rect.SetSizeDelta(size);
  rect.SetAnchoredPosition(at);
  // An axis held at both ends has its size from the anchors; 0 here keeps the fitter from taking
  // it over.
  if (wide) width = 0;
  if (tall) height = 0;
  if (width >= 0 && height >= 0) return;
  auto& fitter = object.node->GetOrAdd<ContentFitter>();  // as large as what is in it
  if (width < 0) fitter.width = FitMode::Preferred;
  if (height < 0) fitter.height = FitMode::Preferred;
}

Align Arranger::AlignOf(std::string_view name) {
  return name == "center" ? Align::Center : name == "right" ? Align::Right : Align::Left;
}
Arranger::Spot Arranger::Lay(Node& node, const Look& look, Flow usual, std::string_view align) {
  auto named = look.Text("flow");
  // The spot returned has Flow::None, which makes Fit lift whatever is put in it. Padding, gap and
  // alignment are not used.
  if (named == "none") return {.node = &node};  // others will stand in it, each where it likes
  // A flow name that isn't known falls back to the usual one without a word.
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
    auto& line = flow == Flow::Row ? static_cast<LineLayout&>(node.GetOrAdd<HorizontalLayout>())
                                   : node.GetOrAdd<VerticalLayout>();
    line.spacing = gap;
    line.controlWidth = line.controlHeight = true;
    // A row centres its objects vertically; a column does so only with a fixed height, where room
    // may be left over.
    if (flow == Flow::Row || look.Number("height", -1) >= 0) line.alignY = AlignY::Middle;
    group = &line;
  }
  group->padding = {pad, pad, padY, padY};
  group->align = AlignOf(text);
  return {.node = &node, .flow = flow, .full = look.Has("full"), .each = look.Number("each"), .align = text};
}

Image& Arranger::Fill(Node& node, const Look& look) {
  auto& box = node.GetOrAdd<Image>();
  // A fill with alpha 0 hides the edge as well. An edge without any fill is still drawn, as a ring
  // on this same image.
  bool filled = look.Has("fill"), seen = !filled || style_.ColorOf(look.Text("fill")).a > 0;
  bool framed = look.Has("edge") && seen;
  box.color = style_.ColorOf(filled ? look.Text("fill") : framed ? look.Text("edge") : "clear");
  box.corner = look.Number("corner");
  float border = look.Number("border", 1);
  if (look.Has("lower")) box.lower = style_.ColorOf(look.Text("lower"));
  if (look.Has("shadow")) box.shadow = style_.ColorOf(look.Text("shadow"));
  if (!framed) return box;
  if (!filled) {
    box.frame = border;
    box.touchable = false;                 // a ring lets touches through to what it surrounds
    return box;
  }
  // This image already paints the fill, so the edge needs a second one on a child, stretched over
  // the box and kept out of its layout.
  auto& edge = Add(node, "Edge").Add<Image>();
  edge.color = style_.ColorOf(look.Text("edge"));
  edge.corner = box.corner.value;
  edge.frame = border;
  edge.touchable = false;
  if (look.Has("lower")) edge.lower = style_.ColorOf("veil");  // the light comes from above
  edge.rect().Stretch();
  edge.node().Add<LayoutElement>().ignoreLayout = true;
  return box;
}

// Only these three settings pass down from box to box; an inner box overrides one at a time and
// inherits the rest.
Look Arranger::TextsOf(const Look& look, const Spot& outer) {
  auto texts = outer.texts;
  for (auto* what : {"ink", "size", "bold"})
    if (look.Has(what)) texts.Set(what, look.Text(what));
  return texts;
}

// Boxes -----------------------------------------------------------------------------------------

Arranger::Spot Arranger::DressBox(Object& object, const Look& look, Spot spot) {
  auto& node = *object.node;
  // Tabs in a box that stands in a row run downwards, and that box becomes a scrolling list.
  // DressList then does the filling and fitting, so neither is done here.
  bool tabs = object.Is("tabs"), upright = tabs && spot.flow == Flow::Row;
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
  // Filed under the parent, so that Foot finds a foot the text has made instead of adding another.
  if (object.Is("foot")) feet_[spot.node] = inside;
  // Set only now, because DressList and Lay return a fresh spot that knows nothing of these.
  inside.tabs = tabs;
  inside.upright = upright;
  inside.cover = look.Text("at") == "over" || object.place == std::vector<std::string>{"over"};
  inside.texts = TextsOf(look, spot);
  return inside;
}

Arranger::Spot Arranger::DressList(Object& object, ScrollView& view, Spot spot) {
  auto& node = *object.node;
  auto look = LookOf(object, {"list"});
  if (node.Get<PageSnapper>()) look.Set("flow", "row");       // its pages turn sideways
  bool across = look.Text("flow") == "row";
  auto* recycling = dynamic_cast<RecyclingView*>(&view);
  if (recycling) {
    recycling->spacing = look.Number("gap");
    if (look.Text("flow") == "grid")
      recycling->grid = true, recycling->gridSpacing = {recycling->spacing, recycling->spacing};
  }
  // Has to come after Fill, which turns touches off for an edge without a fill.
  Fill(node, look).touchable = true;       // takes the drags between its cells
  node.GetOrAdd<RectMask>();
  if (!recycling) node.GetOrAdd<ScrollLayout>();
  // For an upright list that doesn't recycle, a height is a limit: 400 becomes a preferred height
  // of -1 and a most of 400. A recycling or sideways list keeps it as its height.
  if (float most = look.Number("height", -1); most >= 0 && !across && !recycling) {
    look.Set("height", "-1");              // as high as needed, up to that
    look.Set("most", fmt::format("{}", most));
  } else if (most < 0 && !across) {
    // Without a height the list takes the room that is left, but in a row "grow" would widen it,
    // so a width given there is respected.
    if (spot.flow != Flow::Row || look.Number("width", -1) < 0) look.Set("grow", "");
    // A recycling view gets no layout group on its content, so it can't take its height from
    // there: it is as high as a full row, or else asks for 320.
    if (recycling) look.Set("height", spot.full ? "-1" : "320");
  }
  bool grows = look.Has("grow") || spot.flow == Flow::Row;
  if (grows && look.Number("width", -1) < 0) look.Set("grow", "");
  Fit(object, look, spot, true);
  if (auto* room = node.Get<LayoutElement>(); recycling && room && room->preferredWidth < 0)
    room->preferredWidth = 0;              // else it would keep what it once got: its cells follow its size
  if (!across && !object.Is("scroll") && !object.Is("tabs") && !HasWordForEmpty(object.scope)) SayWhenEmpty(object);

  auto& content = Add(node, "Content").GetOrAdd<RectTransform>();
  // Sideways, the content hangs on the left edge at full height; otherwise on the top edge at full
  // width. With the pivot at its top left it grows to the right or downwards.
  content.SetAnchors(across ? Vec2{0, 0} : Vec2{0, 1}, across ? Vec2{0, 1} : Vec2{1, 1});
  content.SetPivot({0, 1});
  content.SetSizeDelta({0, 0});
  content.SetAnchoredPosition({0, 0});
  view.content.Set(&content);
  view.horizontal = across;
  view.vertical = !across;
  if (recycling) return {.node = &content.node(), .flow = Flow::Column, .align = "left"};  // the view places its cells
  // The cells start flush with the list's edges whatever padding the look has; gap and alignment
  // still count.
  look.Set("pad", "0");
  look.Set("padY", "0");
  if (object.Is("tabs")) look.Set("flow", "column");
  return Lay(content.node(), look, Flow::Column, "left");
}

void Arranger::SayWhenEmpty(Object& object) {
  constexpr int NothingYet = 710024;
  Object word{.node = &Add(*object.node, "EmptyNote"),
              .scope = nullptr,
              .looks = {"faint"},
              .place = {"middle"},
              .text = NothingYet};
  // "middle" lifts the note out of the list's layout. DressText must run before the label is
  // fetched below.
  DressText(word, {.node = object.node, .align = "center"});
  word.node->SetActive(false);
  object.node->Add<EmptyNote>().note.Set(word.node->Get<Label>());
}

// A full screen: a header with the way back, the title and what the player owns, and a page below it.
// Or a box in the middle.
Arranger::Spot Arranger::Screen(Object& object, Spot spot) {
  auto& node = *object.node;
  bool full = object.Is("screen");
  // The first window or screen arranged holds the frame. A screen inside it becomes a plain box,
  // and swapping the look's name keeps later checks from taking it for a screen.
  if (full && frame_.window) {             // a page of another screen: it has that one's header
    std::ranges::replace(object.looks, "screen", "body");
    return DressBox(object, LookOf(object, {}), spot);
  }
  // Screens share a look by the folder of their text: one in shop/main.txt gets "shopScreens" on
  // top of "scenery".
  auto folder = std::filesystem::path(object.at.file).parent_path().filename().string();
  auto look = full ? LookOf(object, {"scenery", folder + "Screens"}) : LookOf(object, {});
  if (!frame_.window) frame_.window = &node, frame_.full = full;
  if (!full) {
    if (spot.cover && object.place.empty()) object.place = {"middle"};
    node.name = node.name == "window" ? "Window" : node.name;
    Fill(node, look).touchable = true;
    Fit(object, look, spot, true);
    auto inside = Lay(node, look, Flow::Column, "center");
    inside.window = true;
    // A window within another leaves the frame's content alone, so the outermost one stays the
    // place for it.
    if (frame_.window == &node) frame_.content = inside;
    return inside;
  }
  Fill(node, look).touchable = true;
  Fit(object, look, spot, true);
  if (look.Has("picture")) {
    auto& backdrop = Add(node, "Backdrop").Add<Image>();
    backdrop.touchable = false;
    backdrop.color = style_.ColorOf(look.Text("ink", "text"));
    backdrop.rect().Stretch();
    backdrop.node().Add<LayoutElement>().ignoreLayout = true;
    late_.push_back({&backdrop.node(), "Image", "sprite", look.Text("picture")});
  }
  auto inside = Lay(node, look, Flow::Column, "left");
  // Header and page are ordinary boxes in the screen's column. They carry its scope and its place
  // in the text.
  auto part = [&](const char* name, std::string_view words) {
    Object made{.node = &Add(node, name), .scope = object.scope, .at = object.at, .looks = {std::string(words)}};
    return DressBox(made, LookOf(made, {}), inside);
  };
  auto header = part("Header", "header");
  frame_.header = header.node;
  auto& edge = Add(*header.node, "Edge").Add<Image>();
  edge.color = style_.ColorOf("gilt");
  edge.touchable = false;
  edge.rect().SetAnchors({0, 0}, {1, 0});
  edge.rect().SetSizeDelta({0, 2});
  edge.node().Add<LayoutElement>().ignoreLayout = true;
  if (object.text || !object.says.empty()) {
    Object title{.node = &Add(*header.node, "Title"),
                 .scope = nullptr,
                 .at = object.at,
                 .looks = {"title"},
                 .says = object.says,
                 .text = object.text};
    // Where the header is a row, the title takes the free width and pushes what follows to the far
    // end.
    title.look.Set("grow", "");
    DressText(title, header);
    frame_.titled = true;
  }
  // What stands below the screen's line goes into the page, not beside the header.
  return frame_.content = part("Page", "page");
}

// Gives the foot of a window, making it at the first call. DressBox files the new foot under the
// same node while the entry is held here; that is harmless, as a map's iterators stay valid and
// both writes store the same spot.
Arranger::Spot& Arranger::Foot(const Spot& window) {
  auto [foot, isNew] = feet_.try_emplace(window.node);
  if (isNew) {
    Object made{.node = &Add(*window.node, "foot"), .scope = nullptr, .looks = {"foot"}};
    foot->second = DressBox(made, LookOf(made, {}), window);
  }
  return foot->second;
}

}  // namespace screens
