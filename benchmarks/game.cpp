// What the game must hold: the time of a frame, of building a level and of the start, and the memory in play.
// Run it from the top folder, which holds the resources.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include "engine/drawing/canvas.h"
#include "engine/scene/loop.h"
#include "engine/scene/scenes.h"
#include "engine/system/window.h"

namespace {
constexpr float frame = 1 / 60.0f;

void Open(const std::string& scene) {
  Loop::Reset();
  if (scene.starts_with("Scene/")) {
    Scenes::Open(scene);
    return;
  }
  const Ref<Node> canvas = Node::Create("Canvas", Loop::Root());
  canvas->Add<Canvas>();
  Build(scene, canvas);
}

int CountObjects(const Node& from) {
  int count = 1;
  for (const Ref<Node>& child : from.Children()) count += CountObjects(*child);
  return count;
}

double PeakMegabytes() {
  rusage usage{};
  getrusage(RUSAGE_SELF, &usage);
  return usage.ru_maxrss / 1024.0;
}

/// Drawn twice as fine, so these are the pixels of a window of 1080 x 1920.
constexpr Vec2 wholeWindow{540, 960};
/// A graphics card fills pixels by itself; in so small a window hardly any are left to fill.
constexpr Vec2 smallWindow{27, 48};

/// Comes first, while no picture is loaded yet. Without a graphics card it includes filling all pixels.
void StartToFirstScreen(benchmark::State& state) {
  for (auto _ : state) {
    Window::OpenOffscreen(wholeWindow);
    Open("Scene/Show");
    Loop::Frame(frame);
    state.counters["calls"] = Window::Show();
  }
  for (int i = 0; i < 240; ++i) Loop::Frame(frame);
  Window::Show();
  state.counters["peak MB"] = PeakMegabytes();
}
BENCHMARK(StartToFirstScreen)->Unit(benchmark::kMillisecond)->Iterations(1);

void UpdateAndPhysics(benchmark::State& state, const char* scene) {
  Window::Close();
  Open(scene);
  for (int i = 0; i < 240; ++i) Loop::Frame(frame);
  for (auto _ : state) Loop::Frame(frame);
  state.counters["objects"] = CountObjects(Loop::Root());
}
BENCHMARK_CAPTURE(UpdateAndPhysics, Show, "Scene/Show")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(UpdateAndPhysics, Level, "Show/Street")->Unit(benchmark::kMicrosecond);

void WithDrawCalls(benchmark::State& state, const char* scene) {
  Window::OpenOffscreen(smallWindow);
  Open(scene);
  for (int i = 0; i < 240; ++i) Loop::Frame(frame);
  Window::Show();  // loads the pictures
  for (auto _ : state) {
    Loop::Frame(frame);
    Window::Show();
  }
}
BENCHMARK_CAPTURE(WithDrawCalls, Show, "Scene/Show")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(WithDrawCalls, Level, "Show/Street")->Unit(benchmark::kMicrosecond);

/// With its pictures loaded, as when a level is played again.
void BuildingALevel(benchmark::State& state) {
  Window::OpenOffscreen(wholeWindow);
  Open("Show/Street");
  Window::Show();
  const Ref<Node> canvas = Canvas::Main()->node;
  Ref<Node> level = canvas->Child(0);
  for (auto _ : state) {
    level->DestroyNow();
    level = Build("Show/Street", canvas);
    Loop::Frame(0);
  }
}
BENCHMARK(BuildingALevel)->Unit(benchmark::kMillisecond);
}  // namespace
