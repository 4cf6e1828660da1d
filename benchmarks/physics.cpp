#include "engine/physics/physics.h"

#include <benchmark/benchmark.h>

#include "engine/scene/loop.h"
#include "levelkit/liquid/particle_generator.h"

namespace {
/// Each spout has some hundred drops under way once the first have run dry.
void PouringSpouts(benchmark::State& state) {
  Loop::Reset();
  const Ref<Node> scene = Build("Show/Liquid", Node::Create("Canvas", Loop::Root()));
  for (int i = 0; i < 240; ++i) Loop::Frame(1 / 60.0f);
  for (auto _ : state) Loop::Frame(1 / 60.0f);
  state.counters["drops"] = scene->Find("drops")->ChildCount();
}
BENCHMARK(PouringSpouts)->Unit(benchmark::kMicrosecond);
}  // namespace
