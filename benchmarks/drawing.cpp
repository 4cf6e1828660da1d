#include <benchmark/benchmark.h>

#include "engine/canvas.h"
#include "engine/loop.h"
#include "engine/scenes.h"
#include "engine/window.h"

namespace {
int Count(const Node& object) {
  int count = 1;
  for (const Ref<Node>& child : object.Children()) count += Count(*child);
  return count;
}

/// As many objects as the fullest level has.
Ref<Node> BuildLevel() {
  const Ref<Node> canvas = Node::Create("Canvas", Loop::Root());
  canvas->Add<Canvas>();
  for (int i = 0; i < 8; ++i) Build("Show/House", canvas);
  return canvas;
}

/// Everything that drawing takes but the work of the graphics card.
void DrawingALevel(benchmark::State& state) {
  Loop::Reset();
  const Ref<Node> level = BuildLevel();
  for (auto _ : state) Canvas::Draw();
  state.counters["objects"] = Count(*level);
}
BENCHMARK(DrawingALevel)->Unit(benchmark::kMicrosecond);

void BuildingALevel(benchmark::State& state) {
  Loop::Reset();
  for (auto _ : state) BuildLevel()->DestroyNow();
}
BENCHMARK(BuildingALevel)->Unit(benchmark::kMillisecond);

/// One frame of the show, with its draw calls.
void TheWholeShow(benchmark::State& state) {
  Loop::Reset();
  Scenes::Open("Scene/Show");
  for (auto _ : state) {
    Loop::Frame(1 / 60.0f);
    benchmark::DoNotOptimize(Canvas::Draw());
  }
}
BENCHMARK(TheWholeShow)->Unit(benchmark::kMicrosecond);
}  // namespace
