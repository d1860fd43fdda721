// What a busy screen costs, without the drawing itself.
// Run: build/release/benchmarks --benchmark_filter=Screen
#include <benchmark/benchmark.h>

#include "engine/draw/painter.hpp"
#include "engine/engine.hpp"

using namespace engine;

namespace {

// Builds two screens under a canvas and times a frame together with Paint, which fills the painter
// with vertices and indices. One screen changes all its widgets each frame, and the other scrolls
// a long list whose cells are reused. The painter is kept from frame to frame, and the canvas is
// destroyed after the loop.
Node& NewCanvas() {
  auto& canvas = Scene::Active().AddRoot("Canvas");
  canvas.Add<Canvas>();
  return canvas;
}

// 1,000 cells of a picture, a text and a bar: each moves and gets another colour, text and size.
void ScreenOf3000WidgetsThatAllChange(benchmark::State& state) {
  auto& canvas = NewCanvas();
  // Pointers to the widgets are kept, so the timed loop does not search the tree. They are valid
  // until the canvas is destroyed.
  std::vector<Image*> pictures, bars;
  std::vector<Label*> texts;
  for (int i = 0; i < 1000; ++i) {
    auto& cell = canvas.AddChild("cell").Add<Image>();
    // Forty cells to a row: cell 41 stands at x 32, y 28.
    cell.rect().Place({0, 0}, {float(i % 40) * 32, float(i / 40) * 28}, {30, 26});
    auto& text = cell.node().AddChild("text").Add<Label>();
    text.rect().Stretch();
    text.fontSize = 12;
    auto& bar = cell.node().AddChild("bar").Add<Image>();
    bar.rect().Place({0, 0}, {}, {30, 4});
    pictures.push_back(&cell);
    texts.push_back(&text);
    bars.push_back(&bar);
  }
  Painter painter;
  int turn = 0;
  for (auto _ : state) {
    ++turn;
    for (std::size_t i = 0; i < 1000; ++i) {
      // Runs from 0 to 0.99 and differs between neighbours. In turn 1, cell 41 has a share of
      // 0.42, so it stands at x 32.42, its text is "48" and its bar is 12.6 wide.
      float share = float((turn + int(i)) % 100) / 100;
      pictures[i]->color = {share, 0.5f, 0.5f, 1};
      pictures[i]->rect().SetAnchoredPosition({float(i % 40) * 32 + share, float(i / 40) * 28});
      texts[i]->text = std::to_string((turn * 7 + int(i)) % 10'000);
      bars[i]->rect().SetSize({30 * share, 4});
    }
    Loop::Frame(1.0 / 60);
    // Comes after the frame, so that it paints the changes just made.
    Paint(painter);
    benchmark::DoNotOptimize(painter.Vertices().data());
  }
  state.counters["triangles"] = double(painter.Indices().size() / 3);
  canvas.DestroyNow();
  Loop::Frame(0.01);
}
BENCHMARK(ScreenOf3000WidgetsThatAllChange)->Unit(benchmark::kMicrosecond);

// A list of texts and buttons that is flung so fast that every cell gets new contents each frame.
void ScreenWithAFlungListOf100000Rows(benchmark::State& state) {
  // A component, so that it can sit on the view's node, and also the source that the view asks for
  // its rows.
  struct Rows : Component, RecyclingView::Source {
    int GetItemCount() override { return 100'000; }
    void SetItem(Node& cell, int index) override {
      // Looks the label up by name, so the cell below needs a child called "text".
      cell.Child("text")->Get<Label>()->text = "Row " + std::to_string(index);
    }
  };
  auto& canvas = NewCanvas();
  auto& view = canvas.AddChild("view").Add<RecyclingView>();
  view.rect().SetSizeDelta({600, 700});
  auto& content = view.node().AddChild("content").Add<RectMask>();
  auto& cell = content.node().AddChild("cell").Add<Image>();
  cell.rect().SetSizeDelta({600, 40});
  cell.node().AddChild("text").Add<Label>().rect().Stretch();
  cell.node().AddChild("button").Add<Image>().node().Add<Button>();
  // The view needs its content and its sample cell before Initialise.
  view.content.Set(&content.rect());
  view.cell.Set(&cell.node());
  view.Initialise(view.node().Add<Rows>());
  // The view settles for two frames before the timing starts.
  Loop::Frames(2);
  Painter painter;
  for (auto _ : state) {
    // At the end of the list it jumps back to the start; otherwise the fling would run out of
    // rows.
    if (view.NormalizedPosition().y <= 0) view.SetVerticalPosition(1);
    // Set again each frame, so the speed does not depend on how it fades. At 60 frames a second
    // this is about 833 units a frame, more than the view's height of 700, so no row stays in
    // sight.
    view.SetVelocity({0, 50'000});
    Loop::Frame(1.0 / 60);
    Paint(painter);
    benchmark::DoNotOptimize(painter.Vertices().data());
  }
  canvas.DestroyNow();
  Loop::Frame(0.01);
}
BENCHMARK(ScreenWithAFlungListOf100000Rows)->Unit(benchmark::kMicrosecond);

}  // namespace
