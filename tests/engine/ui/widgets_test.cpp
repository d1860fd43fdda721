/*
 * Checks the widgets of the engine's user interface: rectangles, canvases, layouts, pointer input,
 * toggles, sliders, text fields, back keys, recycled lists, page snapping, joysticks and text.
 * Nearly all tests share one path: NewScreen empties the active scene and puts up a bare canvas,
 * Put hangs widgets on it, and input is fed in by hand before Loop::Frame moves the time on. The
 * scene, the screen size and the input state are shared between tests, so a test that changes the
 * screen must set it back. Expected numbers assume a 1280 by 720 screen, whose middle is (640,
 * 360).
 */
#include <gtest/gtest.h>

#include "engine/engine.hpp"
#include "engine/utf16.hpp"

using namespace engine;

namespace {

// Adds nothing to Component; it serves where a test just needs some component to own a
// subscription or to build a data source on.
struct Plain : Component {};
using Strings = std::vector<std::string>;

// Destroys the roots an earlier test left behind before adding its own, since old widgets would
// still be hit by touches at the same places. The Canvas root carries no image, so a touch beside
// the widgets hits nothing.
Node& NewScreen() {
  for (auto* old : Scene::Active().Roots()) old->DestroyNow();
  auto& node = Scene::Active().AddRoot("Canvas");
  node.Add<Canvas>();
  return node;
}
// Adds a child with a T on it and places it. With the anchors left as they are, the position
// counts from the middle of the parent, so an empty Vec2 puts the widget at (640, 360) on the
// screen.
template <class T>
T& Put(Node& parent, const char* name, Vec2 at, Vec2 size) {
  auto& widget = parent.AddChild(name).Add<T>();
  widget.rect().SetAnchoredPosition(at);
  widget.rect().SetSizeDelta(size);
  return widget;
}
// Puts the Image and the Button on the same node: the image is what a touch hits, and the button
// there answers the click.
Button& PutButton(Node& parent, const char* name, Vec2 at, Vec2 size) {
  auto& image = Put<Image>(parent, name, at, size);
  return image.node().Add<Button>();
}
// Runs a frame after the tap, so that whatever the click set off has been worked through before
// the test looks at it.
void Tap(Node& node) { Pointers::Tap(node); Loop::Frame(0.02); }

}  // namespace

TEST(Rects, FollowTheirParentAndCanBeMoved) {
  auto& root = NewScreen();
  auto& panel = Put<Image>(root, "panel", {}, {400, 300});
  auto& corner = Put<Image>(panel.node(), "corner", {}, {10, 10});
  // Place moves the pivot along with the anchor. That is why the top right corner is expected just
  // 5 in from the panel's edge, at 200 - 5 = 195 and 150 - 5 = 145 from its middle, without half
  // of the 20 being added.
  corner.rect().Place({1, 1}, {-5, -5}, {20, 20});
  auto& inner = Put<Image>(panel.node(), "inner", {}, {});
  // The insets pair up as 10 with 30 across and 20 with 40 down: 400 - 40 = 360 wide and 300 - 60
  // = 240 high.
  inner.rect().Stretch(10, 20, 30, 40);
  EXPECT_EQ(inner.rect().Size(), (Vec2{360, 240}));
  EXPECT_EQ(corner.rect().Corners()[2], (Vec3{640 + 195, 360 + 145, 0}));
  // Tween::Move works on the node's position, not on the rectangle. The next check proves that the
  // anchored position follows it, from -5 to -15.
  Tween::Move(corner.node(), corner.node().position + Vec3{-10, 0, 0}, 0.01f);
  Loop::Frame(0.02);
  EXPECT_EQ(corner.rect().AnchoredPosition(), (Vec2{-15, -5}));
  panel.rect().SetSize({500, 300});
  EXPECT_EQ(corner.rect().AnchoredPosition(), (Vec2{-15, -5}));  // stays at its corner
  // The node's position counts from the panel's middle, so it changes with the panel's width
  // though the anchored position doesn't: 500 / 2 - 15 = 235.
  EXPECT_EQ(corner.node().position, (Vec3{235, 145, 0}));
  EXPECT_EQ(inner.rect().Size(), (Vec2{460, 240}));

  // elsewhere, hidden: sizes are right all the same
  auto& twin = panel.node().Copy();
  twin.SetActive(false);
  EXPECT_EQ(twin.Child("inner")->rect()->Size(), (Vec2{460, 240}));
  // With false the anchored position is kept instead of the place on the screen. Under the 1280 by
  // 720 root the corner therefore jumps to 1280 - 15 = 1265 and 720 - 5 = 715.
  corner.node().SetParent(&root, false);
  EXPECT_EQ(corner.rect().AnchoredPosition(), (Vec2{-15, -5}));
  EXPECT_EQ(corner.rect().Corners()[2], (Vec3{1265, 715, 0}));
}

TEST(Canvases, CoverTheScreenAndItsSafeArea) {
  struct Case { Vec2 screen; Rect safe; Vec2 size; };
  auto& canvas = *NewScreen().Get<Canvas>();
  // The scale is the smaller of width / 1280 and height / 720, taken from the safe area, and the
  // canvas is the whole screen divided by it. For 2400 by 1080 that is min(1.875, 1.5), giving
  // 1600 by 720. With a safe height of 1000 it is 1.3889, giving 1728 by 777.6, so the canvas
  // still covers the unsafe strip.
  for (auto& c : {Case{{2400, 1080}, {0, 0, 2400, 1080}, {1600, 720}},
                  Case{{1024, 768}, {0, 0, 1024, 768}, {1280, 960}},
                  Case{{2400, 1080}, {0, 80, 2400, 1000}, {1728, 777.6f}}}) {
    Screen::SetSize(c.screen);
    Screen::SetSafeArea(c.safe);
    EXPECT_NEAR(canvas.rect().Width(), c.size.x, 0.01);
    EXPECT_NEAR(canvas.rect().Height(), c.size.y, 0.01);
  }
  // Later tests press at (640, 360) and count on that being the middle, so the size must go back.
  Screen::SetSize({1280, 720});
}

// Sizes are asked for right after a change, with no frame in between, so the layout has to be
// brought up to date by the question itself.
TEST(Layouts, AreRightWhenASizeIsAskedForAndKeepOffOtherwise) {
  auto& list = Put<VerticalLayout>(NewScreen(), "list", {}, {200, 0});
  list.spacing = 5;
  list.padding = {10, 10, 10, 10};
  list.controlWidth = list.expandWidth = list.controlHeight = true;
  list.node().Add<ContentFitter>().height = FitMode::Preferred;
  auto& label = Put<Label>(list.node(), "label", {}, {});
  label.text = "one line";
  float line = label.PreferredSize().y;
  auto& box = Put<Image>(list.node(), "box", {}, {50, 40});
  // Padding of 10 above and 10 below, the label's line, one spacing of 5 and the box of 40. The
  // box keeps its height as an image without a preferred size of its own is given none here.
  EXPECT_FLOAT_EQ(list.rect().Height(), 20 + line + 5 + 40);
  EXPECT_FLOAT_EQ(label.rect().Width(), 180);
  label.text = "so many words that they need more than a single line";
  // At least two lines are needed in the width of 180; the 1 taken off allows for rounding.
  EXPECT_GT(list.rect().Height(), 20 + 2 * line + 5 + 40 - 1);
  box.node().SetActive(false);
  label.text = "x";
  // A hidden child gives up its spacing along with its height, so just the padding and the line
  // are left.
  EXPECT_FLOAT_EQ(list.rect().Height(), 20 + line);
  // Nothing that the layout depends on changes here, so it must not run again and pull the label
  // back. If it did so in each frame, no child of a layout could be animated.
  label.rect().SetAnchoredPosition({500, 0});                      // an animation flies it in
  Loop::Frames(3);
  EXPECT_EQ(label.rect().AnchoredPosition().x, 500);
}

TEST(Layouts, PlaceGridsAndLines) {
  auto& root = NewScreen();
  // Gives the top left corner of each child relative to that of its parent, with y growing
  // upwards, so lower rows have a negative y. Rounding makes exact comparison possible.
  auto names = [](Node& node) {
    std::vector<Vec2> places;
    for (std::size_t i = 0; i < node.ChildCount(); ++i) {
      auto corner = node.ChildAt(i).rect()->Corners()[1] - node.rect()->Corners()[1];
      places.push_back({std::round(corner.x), std::round(corner.y)});
    }
    return places;
  };
  // Cells are 30, 40, 50 and 60 wide and 30 high. Their unequal widths are what tells the three
  // layouts apart.
  auto fill = [](Node& node) {
    for (int i = 0; i < 4; ++i) Put<Image>(node, "cell", {}, {float(30 + 10 * i), 30});
  };
  auto& grid = Put<GridLayout>(root, "grid", {}, {100, 100});
  grid.cellSize = {40, 20};
  grid.spacing = {10, 5};
  fill(grid.node());
  // The grid ignores the cells' own sizes. Two columns fit since 40 + 10 + 40 = 90, a third would
  // need 140, and rows lie 20 + 5 = 25 apart.
  EXPECT_EQ(names(grid.node()), (std::vector<Vec2>{{0, 0}, {50, 0}, {0, -25}, {50, -25}}));
  auto& flow = Put<FlowLayout>(root, "flow", {}, {100, 100});
  fill(flow.node());
  // A cell that would go past 100 opens a new row: 30 + 40 = 70 fits, 70 + 50 doesn't, and neither
  // does 50 + 60. Hence two cells in the first row and one in each of the others.
  EXPECT_EQ(names(flow.node()), (std::vector<Vec2>{{0, 0}, {30, 0}, {0, -30}, {0, -60}}));
  auto& row = Put<HorizontalLayout>(root, "row", {}, {300, 100});
  row.align = Align::Right;
  row.alignY = AlignY::Middle;
  fill(row.node());
  // The cells are 180 wide together, so aligned right they begin at 300 - 180 = 120, each after
  // the widths before it. In the middle they hang (100 - 30) / 2 = 35 below the top.
  EXPECT_EQ(names(row.node()), (std::vector<Vec2>{{120, -35}, {150, -35}, {190, -35}, {240, -35}}));
}

// The five cells make the list's content 250 high, more than the whole column has. The box must
// still get its 120, and the list takes the rest, 200 - 120 = 80, and scrolls.
TEST(Layouts, ListsGiveWayBeforeBoxesOfAGivenHeight) {
  auto& column = Put<VerticalLayout>(NewScreen(), "column", {}, {200, 200});
  column.controlWidth = column.controlHeight = true;
  auto& box = Put<HorizontalLayout>(column.node(), "box", {}, {});
  box.node().Add<LayoutElement>().preferredHeight = 120;
  Put<Image>(box.node(), "small", {}, {20, 20});
  auto& list = Put<ScrollView>(column.node(), "list", {}, {});
  list.node().Add<ScrollLayout>();
  list.vertical = true;
  auto& content = Put<VerticalLayout>(list.node(), "content", {}, {});
  list.content.Set(&content.rect());
  for (int i = 0; i < 5; ++i) Put<Image>(content.node(), "cell", {}, {50, 50});
  EXPECT_FLOAT_EQ(box.rect().Height(), 120);
  EXPECT_FLOAT_EQ(list.rect().Height(), 80);
}

// Five cells of 50 need 250 in a view of 120. The content has to grow beyond the view rather than
// squeeze the cells, though controlWidth would let it set their widths.
TEST(Layouts, ARowThatOutgrowsItsViewScrolls) {
  auto& view = Put<ScrollView>(NewScreen(), "view", {}, {120, 50});
  view.node().Add<ScrollLayout>();
  auto& content = Put<HorizontalLayout>(view.node(), "content", {}, {});
  content.controlWidth = true;
  view.content.Set(&content.rect());
  std::vector<RectTransform*> cells;
  auto add = [&] {
    auto& cell = Put<HorizontalLayout>(content.node(), "cell", {}, {});  // which could be narrower
    cell.node().Add<LayoutElement>().preferredWidth = 50;
    cells.push_back(&cell.rect());
  };
  add();
  // Asking between the additions makes the layout settle for one cell, so the later ones must
  // upset a finished result and not just a first one.
  EXPECT_FLOAT_EQ(cells[0]->Width(), 50);
  for (int i = 0; i < 4; ++i) add();
  for (auto* cell : cells) EXPECT_FLOAT_EQ(cell->Width(), 50);
}

TEST(Pointers, ClickWhatIsOnTopAndUsable) {
  auto& root = NewScreen();
  auto& button = PutButton(root, "button", {}, {100, 50});
  int clicks = 0;
  button.clicked.Subscribe(&button, [&] { ++clicks; });
  Tap(button.node());
  EXPECT_EQ(clicks, 1);
  auto& cover = Put<Image>(root, "cover", {}, {500, 500});
  cover.color = {1, 1, 1, 0};                                      // unseen, but it catches touches
  Tap(button.node());
  EXPECT_EQ(clicks, 1);
  // Hits come topmost first, and the covered button is still among them. A tap goes to the first,
  // which is why the click count stood still.
  EXPECT_EQ(Pointers::HitsAt({640, 360}), (std::vector<Node*>{&cover.node(), &button.node()}));
  cover.touchable = false;
  auto& group = root.Add<CanvasGroup>();
  // The group on the root speaks for everything below it: the button is still hit, yet takes no
  // click.
  group.interactable = false;
  Tap(button.node());
  EXPECT_EQ(clicks, 1);
  group.interactable = true;
  Tap(button.node());
  EXPECT_EQ(clicks, 2);
  // A TouchReceiver that is switched off shuts out touches for the canvas below it, where having
  // none at all lets them through, as the taps before showed.
  root.Add<TouchReceiver>().SetEnabled(false);
  Tap(button.node());
  EXPECT_EQ(clicks, 2);
}

// The first click opens a cover under the finger. A second press that follows at once is meant for
// the button that was there, so it must reach neither the cover nor a slider on it.
TEST(Pointers, DoubleClicksLeaveAloneWhatTheFirstClickBrought) {
  auto& root = NewScreen();
  auto& button = PutButton(root, "button", {}, {100, 50});
  auto& cover = PutButton(root, "cover", {}, {500, 500});
  cover.node().SetActive(false);
  button.clicked.Subscribe(&button, [&] { cover.node().SetActive(true); });
  cover.clicked.Subscribe(&button, [&] { cover.node().SetActive(false); });
  auto& slider = Put<Slider>(cover.node(), "slider", {}, {50, 20});
  slider.node().Add<Image>();
  // The slider reaches 25 to the side and 10 up, so (20, 15) misses it and lands on the cover. If
  // taken, the first press would set the slider to a half and the second would close the cover.
  for (Vec2 beside : {Vec2(), Vec2(20, 15)}) {                     // on the slider, and next to it
    cover.node().SetActive(false);
    // 20 frames of 0.02 s are 0.4 s, long enough for the next tap not to count as the second half
    // of a double click. Without the wait the rounds would disturb each other.
    Loop::Frames(20, 0.02);
    Tap(button.node());
    auto place = Vec2(640, 360) + beside;
    // Press and lift arrive within a single frame, as they do when a finger is quicker than the
    // frame rate.
    Input::PressPointer(place);
    Input::LiftFinger(place);
    Loop::Frame(0.02);
    EXPECT_TRUE(cover.node().Active());
    EXPECT_EQ(slider.value.Get(), 0);
  }
  // The slider would catch a tap in the middle. With it gone and the wait over, a tap there is a
  // proper click on the cover, which closes it.
  slider.node().SetActive(false);
  Loop::Frames(20, 0.02);
  Tap(button.node());
  EXPECT_FALSE(cover.node().Active());
}

// A press on a button inside a list starts as a press and turns into a drag once the finger has
// moved far enough; from then on the button must let go and give no click.
TEST(Pointers, DragListsThroughTheirButtons) {
  auto& view = Put<ScrollView>(NewScreen(), "view", {}, {200, 200});
  view.node().Add<Image>();
  auto& content = Put<Image>(view.node(), "content", {}, {200, 1000});
  content.rect().Place({0.5f, 1}, {}, {200, 1000});
  view.content.Set(&content.rect());
  // The content hangs from the view's top edge, so its middle lies at 100 - 500 = -400. The button
  // at 420 is thus 20 above the view's middle, at 380 on the screen, where the press goes.
  auto& button = PutButton(content.node(), "button", {0, 420}, {100, 60});
  int clicks = 0, reports = 0;
  button.clicked.Subscribe(&button, [&] { ++clicks; });
  view.valueChanged.Subscribe(&view, [&](Vec2) { ++reports; });
  Loop::Frame(0.02);
  EXPECT_EQ(reports, 1);                                           // the first layout
  EXPECT_EQ(view.NormalizedPosition().y, 1);
  Input::PressPointer({640, 380});
  Loop::Frame(0.02);
  EXPECT_TRUE(button.IsPressed());
  for (int i = 1; i <= 5; ++i) { Input::MovePointer({640, 380 + float(i) * 30}); Loop::Frame(0.02); }
  EXPECT_FALSE(button.IsPressed());
  // The finger moves 5 * 30 = 150, but the way needed to tell a drag from a press may be lost, up
  // to about two steps.
  EXPECT_NEAR(content.rect().AnchoredPosition().y, 120, 31);
  Input::ReleasePointer({640, 530});
  Loop::Frame(0.02);
  EXPECT_EQ(clicks, 0);
  float flung = content.rect().AnchoredPosition().y;
  Loop::Frames(10);
  // Letting go while moving flings the list: it goes on by itself by more than 50.
  EXPECT_GT(content.rect().AnchoredPosition().y, flung + 50);
  Loop::Frames(600);
  float rest = content.rect().AnchoredPosition().y;
  EXPECT_GE(rest, 0);
  // The content can scroll by 1000 - 200 = 800 and must settle within that, however hard it was
  // flung.
  EXPECT_LE(rest, 800.01f);
}

// A row that scrolls sideways lies in a page that scrolls up and down, and both are under the
// finger. The main direction of the drag decides which of them moves.
TEST(Pointers, DragAPageByTheRowsInIt) {
  auto& page = Put<ScrollView>(NewScreen(), "page", {}, {200, 200});
  page.movement = ScrollMovement::Clamped;
  auto fill = [](ScrollView& view, Vec2 size) -> RectTransform& {
    view.node().Add<Image>();
    auto& content = Put<Image>(view.node(), "content", {}, size).rect();
    content.Place({0, 1}, {}, size);
    view.content.Set(&content);
    return content;
  };
  auto& column = fill(page, {200, 1000});
  // The column's middle lies 400 below that of the page, so at 400 the row is in the middle of the
  // screen, where the drags begin.
  auto& row = Put<ScrollView>(column.node(), "row", {0, 400}, {200, 200});
  row.horizontal = true;
  row.vertical = false;
  row.movement = ScrollMovement::Clamped;
  // Without inertia each list stays where the finger left it, which the drags below rely on as
  // they build on each other.
  page.inertia = false;
  row.inertia = false;
  auto& cells = fill(row, {1000, 200});
  Loop::Frame(0.02);
  auto drag = [&](Vec2 way) {
    Input::PressPointer({640, 360});
    Loop::Frame(0.02);
    for (int i = 1; i <= 2; ++i) { Input::MovePointer(Vec2(640, 360) + way * (float(i) / 2)); Loop::Frame(0.02); }
    Input::ReleasePointer(Vec2(640, 360) + way);
    Loop::Frame(0.02);
    // Tells where the lists stand now, not what this drag moved. The row stays true from the first
    // drag on.
    return std::pair(cells.AnchoredPosition().x < -1, column.AnchoredPosition().y > 1);
  };
  EXPECT_EQ(drag({-60, 5}), std::pair(true, false));
  EXPECT_EQ(drag({5, 60}), std::pair(true, true));
  // Downwards by 90 is more than the page had been moved up by 60, so it comes back to 0 and stops
  // there, being clamped.
  EXPECT_EQ(drag({5, -90}), std::pair(true, false));
}

// In a group the toggle that goes off is reported before the one that comes on, so a listener
// never finds two of them on. The last one can't be switched off, and the refused change isn't
// reported.
TEST(Toggles, SwitchTheOldOneOffFirst) {
  auto& root = NewScreen();
  auto& group = root.Add<ToggleGroup>();
  Strings log;
  std::vector<Toggle*> toggles;
  for (int i = 0; i < 3; ++i) {
    toggles.push_back(&Put<Image>(root, "toggle", {float(i) * 100, 0}, {80, 80}).node().Add<Toggle>());
    toggles[i]->SetGroup(&group);
    // The index is captured by value, because the loop's own i is gone by the time the toggles
    // report.
    toggles[i]->isOn.Changed().Subscribe(
        &group, [&, i](bool on) { log.push_back(std::to_string(i) + (on ? "+" : "-")); });
  }
  toggles[0]->isOn.Set(true);
  Tap(toggles[2]->node());
  toggles[2]->isOn.Set(false);                                     // one of them stays on
  EXPECT_EQ(log, (Strings{"0+", "0-", "2+"}));
  EXPECT_TRUE(toggles[2]->isOn);
}

TEST(Sliders, KeepTheirRange) {
  auto& slider = Put<Slider>(NewScreen(), "slider", {}, {200, 20});
  slider.node().Add<Image>();
  std::vector<float> seen;
  slider.value.Watch(&slider, [&](float v) { seen.push_back(v); });
  slider.wholeNumbers = true;
  slider.maxValue = 10;
  slider.minValue = 1;
  slider.value.Set(99);
  Tap(slider.node());
  slider.maxValue = 3;
  // Watch reports the 0 of the start at once. Raising the minimum lifts it to 1, 99 is cut to 10,
  // the tap in the middle gives 1 + 9 / 2 = 5.5, rounded to 6, and the new maximum pulls it to 3.
  // A maximum of 10 alone changes no value and is not reported.
  EXPECT_EQ(seen, (std::vector<float>{0, 1, 10, 6, 3}));
}

// Lengths are counted in UTF-16 units, not in bytes or in whole characters.
TEST(InputFields, CountAndCutAsPeersDo) {
  auto& field = Put<Image>(NewScreen(), "field", {}, {200, 40}).node().Add<InputField>();
  field.label.Set(&Put<Label>(field.node(), "label", {}, {180, 40}));
  field.label->wrap = false;
  field.characterLimit = 4;
  std::string submitted;
  field.submitted.Subscribe(&field, [&](const std::string& text) { submitted = text; });
  Tap(field.node());
  ASSERT_TRUE(field.IsFocused());
  // 1 + 1 + 2 units reach the limit of 4, so the b is dropped. Backspace then has to take both
  // units of the face at once, which makes room for the z.
  Input::TypeText("a한😀b");                                        // the smiling face counts two
  Input::TapKey(KeyCode::Backspace);
  // The line break and the control character are left out, as this label has one line.
  Input::TypeText("\n\x07z");
  Loop::Frame(0.02);
  EXPECT_EQ(field.text, "a한z");
  Input::TapKey(KeyCode::Left);
  // Back ends the editing but keeps the text. Enter below does the submitting.
  Input::TapKey(KeyCode::Back);
  Loop::Frame(0.02);
  EXPECT_FALSE(field.IsFocused());
  field.Focus();
  Input::TapKey(KeyCode::Enter);
  Loop::Frame(0.02);
  EXPECT_EQ(submitted, "a한z");
  field.content = FieldContent::Integer;
  field.text.Set("-12x-3");
  // The x goes, and so does the second minus, as a minus may stand only in front. The 4 characters
  // left just meet the limit.
  EXPECT_EQ(field.text, "-123");
}

// The label is wider in text than the 180 of its rectangle, so the field shifts it to keep the
// caret in sight.
TEST(InputFields, ShowTheCaretsPlaceOfALongLine) {
  auto& field = Put<Image>(NewScreen(), "field", {}, {200, 40}).node().Add<InputField>();
  field.label.Set(&Put<Label>(field.node(), "label", {}, {180, 40}));
  field.label->align = Align::Left;
  field.label->wrap = false;
  auto moved = [&] { Loop::Frame(0.02); return field.label->rect().AnchoredPosition().x; };
  field.Focus();
  Input::TypeText("a line that is much longer than its field");
  float end = moved();
  // With the caret at the end, the text's right edge meets that of the label: the shift is 180
  // minus the width of the line, which is negative.
  EXPECT_NEAR(end, 180 - field.label->Layout().size.x, 2);
  Input::TapKey(KeyCode::Left);
  // The shift changes only when the caret would leave the visible part; one step to the left
  // doesn't do that.
  EXPECT_EQ(moved(), end);                                         // still seen
  Input::TapKey(KeyCode::Home);
  EXPECT_EQ(moved(), 0);
  Input::TapKey(KeyCode::End);
  EXPECT_EQ(moved(), end);
  field.Unfocus();
  EXPECT_EQ(moved(), 0);
}

// Whether a field takes line breaks depends on its label: with wrap off they are stripped, with
// wrap on Enter adds one instead of submitting, and the field stays focused.
TEST(InputFields, HoldSeveralLines) {
  auto& field = Put<Image>(NewScreen(), "field", {}, {200, 60}).node().Add<InputField>();
  field.label.Set(&Put<Label>(field.node(), "label", {}, {180, 60}));
  field.label->fontSize = 20;
  field.label->align = Align::Left;
  field.label->alignY = AlignY::Top;
  field.label->wrap = false;
  field.text.Set("first\nsecond");
  EXPECT_EQ(field.text, "firstsecond");                            // it has one line
  field.label->wrap = true;
  field.text.Set("first\n");
  field.Focus();
  Input::TapKey(KeyCode::End);
  Input::TypeText("second");
  Input::TapKey(KeyCode::Enter);
  Input::TypeText("a third one that is long enough to be wrapped");
  Loop::Frame(0.02);
  EXPECT_TRUE(field.IsFocused());
  EXPECT_GT(field.label->Layout().lines, 4);
  EXPECT_GT(field.label->rect().AnchoredPosition().y, 0);          // its end is seen
  // More presses than needed do no harm, the caret just stays in the first line. Down then leads
  // to the second, where End and Home put the marks around "second".
  for (int i = 0; i < 9; ++i) Input::TapKey(KeyCode::Up);
  Input::TapKey(KeyCode::Down);
  Input::TapKey(KeyCode::End);
  Input::TypeText("!");
  Input::TapKey(KeyCode::Home);
  Input::TypeText("?");
  Loop::Frame(0.02);
  EXPECT_TRUE(field.text->starts_with("first\n?second!\na third")) << field.text.Get();
  EXPECT_LT(field.label->rect().AnchoredPosition().y, 30);         // and so is its second line
}

// Handlers are asked one after the other until one returns true; here the one that came later and
// stands later in the tree is first.
TEST(BackKeys, GoToTheFirstTaker) {
  auto& root = NewScreen();
  auto& low = root.AddChild("low").Add<Plain>();
  auto& high = root.AddChild("high").Add<Plain>();
  Strings log;
  BackKey::Subscribe(&low, [&] { log.push_back("low"); return true; });
  // On the first press the log holds one entry, so this returns false and the key goes on to low.
  // Once high is hidden it isn't asked at all, and the second press adds a single entry, the
  // third.
  BackKey::Subscribe(&high, [&] { log.push_back("high"); return log.size() > 1; });
  Input::TapKey(KeyCode::Back);
  Loop::Frame(0.02);
  EXPECT_TRUE(Input::KeyDown(KeyCode::Back));                          // who polls sees it, too
  EXPECT_EQ(log, (Strings{"high", "low"}));
  high.node().SetActive(false);
  BackKey::Press();
  EXPECT_EQ(log.size(), 3u);
  Input::ResetFrame();
  EXPECT_FALSE(Input::KeyDown(KeyCode::Back));
}

// A list of 100,000 rows is shown with a handful of cells that are bound anew as they scroll in.
// The source counts the cells made and the rows bound, so any needless work shows up.
TEST(Recycling, BindsOnlyWhatComesIntoView) {
  struct Numbers : Plain, RecyclingView::Source {
    int made = 0, count = 100'000;
    std::vector<int> bound;
    int GetItemCount() override { return count; }
    void CreatePoolItem(Node&) override { ++made; }
    // Names the cell after its row, so the test can find the cell of a given row by name later.
    void SetItem(Node& cell, int index) override {
      cell.name = std::to_string(index);
      bound.push_back(index);
    }
  };
  auto& view = Put<RecyclingView>(NewScreen(), "view", {}, {200, 200});
  auto& content = Put<Image>(view.node(), "content", {}, {200, 1000});
  auto& cell = Put<Image>(content.node(), "cell", {}, {200, 45});
  view.content.Set(&content.rect());
  view.cell.Set(&cell.node());
  view.spacing = 5;
  auto& source = view.node().Add<Numbers>();
  bool done = false;
  view.Initialise(source, [&] { done = true; });
  // The callback waits for the next frame, even though the source is at hand at once.
  EXPECT_FALSE(done);
  Loop::Frame(0.02);
  EXPECT_TRUE(done);
  // A row takes 45 + 5 = 50, so 4 fill the view of 200, and a fifth covers the rows cut off at
  // both edges.
  EXPECT_EQ(source.made, 5);
  EXPECT_EQ(std::exchange(source.bound, {}), (std::vector{0, 1, 2, 3, 4}));
  // There is a gap between rows but none after the last, hence the 5 taken off.
  EXPECT_EQ(content.rect().Height(), 100'000 * 50 - 5);
  content.rect().SetAnchoredPosition({0, 60});
  Loop::Frame(0.02);
  // At 60 the view shows 60 to 260: row 0, which ends at 45, is out, and row 5, which begins at
  // 250, is in. Just that one cell is bound again.
  EXPECT_EQ(std::exchange(source.bound, {}), std::vector{5});
  EXPECT_EQ(content.node().Child("5")->rect()->AnchoredPosition().y, -250);
  view.SetVerticalPosition(0);
  Loop::Frame(0.02);
  EXPECT_EQ(source.made, 5);
  // A vertical position of 0 is the bottom end, so the last row must be there.
  EXPECT_TRUE(content.node().Child("99999"));
  auto place = content.rect().AnchoredPosition();
  source.count += 2;                             // the place and the cells stay
  view.Refresh();
  EXPECT_EQ(source.made, 5);
  EXPECT_EQ(content.rect().AnchoredPosition(), place);
  EXPECT_EQ(content.rect().Height(), 100'002 * 50 - 5);
  view.rect().SetSizeDelta({260, 400});          // a larger window
  Loop::Frame(0.02);
  // 400 / 50 + 1 = 9 cells; the pool grows with the view.
  EXPECT_EQ(view.Cells().size(), 9u);
  EXPECT_EQ(view.Cells()[0]->rect()->Width(), 260);
}

// Tags that are understood count for nothing and are closed again when the text is cut. Whatever
// only looks like a tag, or stands inside noparse, counts as plain characters: in "1 < 2 <x> 3"
// that makes all 11.
TEST(Texts, KnowTheirTags) {
  struct Case { const char* text; int characters; const char* first; };
  for (auto& c : {Case{"a<#ff0000>bcd</color>e", 5, "a<#ff0000>bc</color>"},
                  Case{"1 < 2 <x> 3", 11, "1 <"},
                  Case{"<b>한글</b> <noparse><b></noparse>", 6, "<b>한글</b> "},
                  Case{"<color=nothing>", 15, "<co"}}) {
    EXPECT_EQ(CountCharacters(c.text), c.characters);
    EXPECT_EQ(FirstCharacters(c.text, 3), c.first);
  }
  EXPECT_EQ(Utf16Length("a한😀"), 4u);
  // The third unit would be the first half of the face's pair, so the cut is made before it.
  EXPECT_EQ(Utf16Prefix("a한😀", 3), "a한");
}

namespace {
// OnEnable runs in the middle of SetActive, when the other components of the node may not be
// enabled yet.
struct Measuring final : Component {             // asks for its size while it is being shown
  Vec2 seen;
  void OnEnable() override { seen = node().rect()->Size(); }
};
}  // namespace

// The LayoutElement is added after Measuring, yet its ignoreLayout must hold already when
// Measuring asks. Otherwise the column would place the child and overwrite its stretched anchors.
TEST(Layouts, LeaveOutWhatIgnoresThemWhileItIsBeingShown) {
  auto& root = NewScreen();
  auto& column = Put<VerticalLayout>(root, "column", {}, {400, 300});
  column.controlWidth = column.controlHeight = true;
  auto& over = Put<Image>(column.node(), "over", {}, {});
  over.node().SetActive(false);
  over.rect().Stretch();
  auto& measuring = over.node().Add<Measuring>();
  over.node().Add<LayoutElement>().ignoreLayout = true;
  Loop::Frame(0.02);
  over.node().SetActive(true);
  EXPECT_EQ(measuring.seen, (Vec2{400, 300}));
  Loop::Frame(0.02);
  EXPECT_EQ(over.rect().AnchorMax(), (Vec2{1, 1}));
}

TEST(Texts, BreakFitAndEnd) {
  auto& label = Put<Label>(NewScreen(), "label", {}, {200, 100});
  label.text = "several words that don't fit";
  EXPECT_GT(label.Layout().lines, 1);
  // Spaces are left out, as one at the end of a line may stand over the edge.
  for (auto& glyph : label.Layout().glyphs)
    if (glyph.character != ' ') { EXPECT_LE(glyph.at.x + glyph.advance, 200.1f); }
  label.wrap = false;
  label.overflow = TextOverflow::Ellipsis;
  EXPECT_EQ(label.Layout().glyphs.back().character, U'…');
  EXPECT_LE(label.Layout().glyphs.back().at.x + label.Layout().glyphs.back().advance, 200.1f);
  label.autoSize = true;
  label.minSize = 5;
  // The 28 characters are those of the whole sentence, with the text now made smaller to fit
  // instead of being cut.
  EXPECT_EQ(label.CharacterCount(), 28);
  EXPECT_LT(label.Layout().glyphs[0].size, 20);
  label.wrap = true;                         // a word grows smaller before it breaks, though two lines would fit
  label.text = "Indivisible";
  // The rectangle gets 80 % of the width that the word wants, and height for two lines. Equal
  // heights of the first and last glyph show that it was shrunk and not broken.
  label.rect().SetSize({label.PreferredWidth() * 0.8f, 200});
  EXPECT_EQ(label.Layout().glyphs.front().at.y, label.Layout().glyphs.back().at.y);
}

// Switching off the canvas component hides its widgets from touches while their nodes stay active.
TEST(Canvases, ThatAreSwitchedOffHideWhatStandsOnThem) {
  auto& root = NewScreen();
  auto& inner = root.AddChild("inner").Add<Canvas>();
  inner.rect().Stretch();
  auto& box = Put<Image>(inner.node(), "box", {}, {100, 100});
  EXPECT_EQ(Pointers::HitsAt({640, 360}).size(), 1u);
  inner.SetEnabled(false);
  EXPECT_EQ(Pointers::HitsAt({640, 360}).size(), 0u);
  EXPECT_TRUE(box.node().Active());
  inner.SetEnabled(true);
  auto& cover = Put<Image>(root, "cover", {}, {200, 200});
  EXPECT_EQ(Pointers::HitsAt({640, 360}).front(), &cover.node());
  // The cover comes later in the tree and so lies on top. An order of its own lifts the inner
  // canvas above it.
  inner.overrideSorting = true;
  inner.sortingOrder = 5;
  EXPECT_EQ(Pointers::HitsAt({640, 360}).front(), &box.node());
}

TEST(PageSnappers, TurnPagesBySwipesAndComeToRest) {
  auto& view = Put<ScrollView>(NewScreen(), "pages", {}, {400, 200});
  view.node().Add<Image>();
  auto& content = view.node().AddChild("content").Add<RectTransform>();
  content.SetSizeDelta({1200, 200});
  for (int i = 0; i < 3; ++i) Put<Image>(content.node(), "page", {float(i) * 400 - 400, 0}, {400, 200});
  view.content.Set(&content);
  view.vertical = false;
  view.horizontal = true;
  view.inertia = false;
  view.movement = ScrollMovement::Free;
  auto& pages = view.node().Add<PageSnapper>();
  Strings rests;
  pages.focused.Subscribe(&pages, [&](Node* page) { rests.push_back(std::to_string(page->SiblingIndex())); });
  Loop::Frames(3);
  EXPECT_EQ(pages.pageCount, 3);
  // Moves the finger evenly over the given number of frames, which sets its speed: 5 frames are
  // 0.1 s, 50 are a full second. The frames after the release let the page glide to its rest.
  auto drag = [&](float way, int frames) {
    Input::PressPointer({640, 360});
    for (int i = 1; i <= frames; ++i) {
      Input::MovePointer({640 + way * float(i) / float(frames), 360});
      Loop::Frame(0.02);
    }
    Input::ReleasePointer({640 + way, 360});
    Loop::Frames(120);
  };
  drag(-150, 5);                                                   // a swipe
  EXPECT_EQ(pages.currentPage, 1);
  drag(-150, 50);                                                  // slow, and not half way
  EXPECT_EQ(pages.currentPage, 1);
  // 250 is more than half of a page's 400, so even a slow drag turns the page. The swipe after it
  // finds no page further on and springs back.
  drag(-250, 50);
  EXPECT_TRUE(pages.IsLastPage());
  drag(-150, 5);
  EXPECT_EQ(pages.currentPage, 2);
  // Page i rests at -400 * i, which is -800 for the last.
  EXPECT_EQ(content.AnchoredPosition(), (Vec2{-800, 0}));
  EXPECT_EQ(rests.back(), "2");
}

// The press lands on the pages while they are gliding, but the upward drag belongs to the list
// around them. The snapper must neither stop between two pages nor wait for a drag that it isn't
// given.
TEST(PageSnappers, ComeToRestThoughTheListAroundThemIsDragged) {
  auto& list = Put<ScrollView>(NewScreen(), "list", {}, {400, 400});
  auto& column = Put<Image>(list.node(), "column", {}, {400, 1000}).rect();
  list.content.Set(&column);
  auto& view = Put<ScrollView>(column.node(), "view", {}, {400, 400});
  view.node().Add<Image>();
  view.horizontal = true;
  view.vertical = false;
  auto& row = Put<Image>(view.node(), "row", {}, {1200, 400}).rect();
  row.Place({0, 1}, {}, {1200, 400});
  view.content.Set(&row);
  for (int i = 0; i < 3; ++i)
    row.node().AddChild("page").Add<Image>().rect().Place({0, 0}, {float(i) * 400, 0}, {400, 400});
  auto& pages = view.node().Add<PageSnapper>();
  Loop::Frames(10, 0.02);
  pages.LerpToPage(1);
  Loop::Frames(3, 0.02);
  Input::PressPointer({640, 360});
  Loop::Frame(0.02);
  // Move and release come in the same frame, so the drag begins and ends without a frame to
  // itself.
  Input::MovePointer({640, 420});
  Input::ReleasePointer({640, 420});
  Loop::Frames(100, 0.02);
  EXPECT_NEAR(row.AnchoredPosition().x, -400, 1);
}

TEST(Joysticks, PointWhereTheyArePushed) {
  auto& stick = Put<Image>(NewScreen(), "stick", {}, {200, 200}).node().Add<Joystick>();
  stick.radius = 50;
  Input::PressPointer({640, 360});
  Input::MovePointer({640 + 25, 360});
  Loop::Frame(0.02);
  // 25 of a radius of 50 gives 0.5. Beyond the rim the length stays at 1, however far the finger
  // goes.
  EXPECT_EQ(stick.Direction(), (Vec2{0.5f, 0}));
  Input::MovePointer({640, 900});                                  // beyond its rim
  Loop::Frame(0.02);
  EXPECT_EQ(stick.Direction(), (Vec2{0, 1}));
  stick.Release();
  Input::MovePointer({640, 800});
  Loop::Frame(0.02);
  EXPECT_EQ(stick.Direction(), Vec2());                            // until it is touched again
}

// Four visible characters in 0.4 s make one for each frame of 0.1 s. Tags take no time, and an
// open one is closed at each step, so that no half tag is shown. The fifth frame is there for
// rounding.
TEST(Texts, AreTypedWithTheirTagsWhole) {
  auto& label = Put<Label>(NewScreen(), "label", {}, {200, 100});
  Tweens::Type(label, "ab<b>cd</b>", 0.4f);
  std::vector<std::string> seen;
  for (int i = 0; i < 5; ++i) {
    Loop::Frame(0.1);
    if (seen.empty() || seen.back() != label.text.Get()) seen.push_back(label.text);
  }
  EXPECT_EQ(seen, (Strings{"a", "ab", "ab<b>c</b>", "ab<b>cd</b>"}));
}
