// What a frame costs with its drawing, on a machine without a graphics card: the processor time of all threads.
// Run: build/release/benchmarks --benchmark_filter=Draws
#include <benchmark/benchmark.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "../tests/scenes/training_field.hpp"
#include "engine/draw/window.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/popup/show_room.hpp"

namespace {

// Sets up a training fight with an open window and times single frames of it, either bare or with
// a popup on top. The constructor picks SDL's dummy video driver before it opens the window, since
// SDL reads that variable when video starts. The destructor closes the window, so each benchmark
// run begins with a new one.
struct Field : InTraining {
  Field() {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    Enter();
    Fights();
    Window::Open("");
  }
  ~Field() override { Window::Close(); }
  // The base class is a test fixture, which stays abstract without a body.
  void TestBody() override {}
};

void Measure(benchmark::State& state) {
  // These frames run before the timing, so the work of starting up is not counted.
  Loop::Frames(120);
  for (auto _ : state) Loop::Frame(1.0 / 60);
}

void DrawsTheTrainingField(benchmark::State& state) {
  Field field;
  Measure(state);
}
BENCHMARK(DrawsTheTrainingField)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

void DrawsAPopup(benchmark::State& state, const char* popup) {
  Field field;
  // The popup needs the scene that Field has entered, so it comes after it.
  ShowRoom::Pop(popup);
  Measure(state);
}
BENCHMARK_CAPTURE(DrawsAPopup, Summon, "PopupGacha")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawsAPopup, Equipment, "PopupEquipInfo")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(DrawsAPopup, Question, "PopupNicknameChange")->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
