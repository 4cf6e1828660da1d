/*
 * Opens one scene, loads a second behind it and lets that take over, while a kept node listens to
 * both openings.
 */
#include "engine/scene/scenes.h"

#include "tests/stage.h"

using ScenesTest = Stage;

namespace {
std::string opened;

class Watcher : public Component {
 public:
  void Created() override { Scenes::OnOpened({this, &Watcher::Note}); }
  // The mark tells whether the lamp could be found during the call: "Start!" proves that listeners
  // hear of a scene only after its nodes exist.
  void Note(const std::string& scene) { opened += scene + (Loop::Root().Find("lamp") ? "!" : "?"); }
};
COMPONENT(Watcher);
}  // namespace

TEST_F(ScenesTest, TheNextSceneLoadsBehindTheRunningOne) {
  opened = "";
  Give("Scenes/First", R"({"children": [{"name": "hub", "Watcher": {}}, {"name": "old"}]})");
  Give("Scenes/Start", R"({"children": [{"use": "Lamp"}, {"use": "Lamp"}]})");
  Give("Lamp", R"({"name": "lamp"})");
  const Ref<Node> first = Scenes::Open("Scenes/First"), hub = first->Find("hub");
  // Without this the hub would go with its scene, and its Watcher would miss the second opening.
  Scenes::Keep(*hub);

  const Ref<SceneLoad> load = SceneLoad::Start("Scenes/Start");
  Loop::Frame(0.01f);
  EXPECT_GT(load->Progress(), 0);
  EXPECT_LT(load->Progress(), 0.9f);
  Pass(0.2f);
  EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
  EXPECT_TRUE(first);

  load->AllowOpening();
  Loop::Frame(0.01f);
  EXPECT_FALSE(load);
  EXPECT_FALSE(first);
  EXPECT_EQ(Scenes::Current()->Name(), "Start");
  EXPECT_TRUE(hub);
  EXPECT_EQ(opened, "First?Start!");
}
