#include "engine/scene/template_check.h"
#include "tests/stage.h"

namespace {
using testing::HasSubstr;

class TemplateTest : public Stage {};

TEST_F(TemplateTest, AllTemplatesOfTheGameAreSound) { EXPECT_THAT(CheckTemplates(), testing::IsEmpty()); }

TEST_F(TemplateTest, TellsWhatIsWrongAndWhere) {
  Give("Config/Rules", R"({"colour": 3})");
  Give("Spine/lamp", R"({"parts": {"bulb": "Kit/none"}, "clips": {"shine": {"0.5": {"bulb": 20}}}})");
  Give("Game/Moves", R"({"open": {"0.5": {"door": 90}}})");
  Give("Game/Door", R"({"children": [{"id": "door", "colour": "red"}]})");
  Give("Game/House", R"({"children": [
    {"name": "front", "use": "Game/Door"},
    {"id": "lamp", "skeleton": {"rig": "Spine/lamp", "clip": "glow"}},
    {"follow": {"skeleton": "lamp", "bone": "cord"}},
    {"player": {"play": "shut", "clips": {
      "open": {"0.2": {"bell": 20}, "0.3": {"call": "Ring"}}}}},
    {"animator": {"clips": {"idle": {}}, "then": {"idle": "gone"}}},
    {"player": {"clips": "Game/Moves"}},
    {"button": "lamp.Press"}]})");
  EXPECT_THAT(CheckTemplates(),
              testing::UnorderedElementsAre(
                  HasSubstr(R"(Game/Door.json: "door" has an unknown key "colour")"),
                  HasSubstr(R"(Spine/lamp has no clip "glow")"), HasSubstr(R"(follows "cord")"),
                  HasSubstr(R"(has no clip "shut")"), HasSubstr(R"(moves "bell")"), HasSubstr(R"("Ring")"),
                  HasSubstr(R"(has no state "gone")"), HasSubstr(R"("lamp.Press": nothing there offers)"),
                  HasSubstr(R"(no picture "Kit/none")")));
}
}  // namespace
