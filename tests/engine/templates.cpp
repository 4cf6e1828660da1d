/*
 * Checks templates in two ways: CheckTemplates reads them and returns its problems as lines of
 * text, and Build makes nodes of them and logs its errors. The game's own templates must give no
 * problem. The other tests put made-up templates in with Give and match the answers by a part of
 * their text, so the rest of the wording may change freely.
 */
#include "engine/animation/rig.h"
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
  // The match is exact in number: nine faults, nine lines, in whatever order. A tenth line fails
  // the test too, so the unknown key in Config/Rules and the clip of "door" in Game/Moves must
  // stay unreported. That door is found through the child that uses Game/Door.
  EXPECT_THAT(CheckTemplates(),
              testing::UnorderedElementsAre(
                  HasSubstr(R"(Game/Door.json: "door" has an unknown key "colour")"),
                  HasSubstr(R"(Spine/lamp has no clip "glow")"), HasSubstr(R"(follows "cord")"),
                  HasSubstr(R"(has no clip "shut")"), HasSubstr(R"(moves "bell")"), HasSubstr(R"("Ring")"),
                  HasSubstr(R"(has no state "gone")"), HasSubstr(R"("lamp.Press": nothing there offers)"),
                  HasSubstr(R"(no picture "Kit/none")")));
}

TEST_F(TemplateTest, ABrokenTextIsNamedAndLeavesNothingHalfBuilt) {
  // The last text nests 50,000 lists in one another. A reader that calls itself for each level
  // without a limit would run out of stack there.
  const std::string texts[] = {
      R"({"children": [{"picture": {}}, {"id": []}]})",
      R"({"children": [{"picture": {}}, {"use": 3}]})",
      R"({"use": "Part", "set": [1]})",
      R"({"use": "Part", "picture": 7})",
      R"({"children": [{"use": "Broken"}]})",
      R"({"picture": {"enabled": "no"}})",
      R"({"ClipPlayer": {"clips": 4}, "children": {}})",
      R"({"layer": 32, "box": [1, 1]})",
      R"({"body": {"velocity": [1e38, 0]}})",
      R"({"parts": {}, "feet": [[]]})",
      R"({"parts": {}, "with": ["Broken"]})",
      R"({"from": "Broken"})",
      "[]",
      R"({"note": )" + std::string(50000, '[') + std::string(50000, ']') + R"(, "a": 1})"};
  Give("Part", R"({"picture": {}})");
  for (const std::string& text : texts) {
    // Each round gives another text under the same name "Broken", so what an earlier round left
    // behind has to go before the new one is read.
    Rig::DropUnused();
    DropUnusedJson();
    Give("Broken", text);
    EXPECT_THAT(CheckTemplates(), testing::Contains(HasSubstr("Broken.json"))) << text.substr(0, 60);
    // Build must come back in spite of the error. The frame and the drawing after it then run over
    // whatever it left under root, which is where a half-built component would show.
    Build("Broken", root);
    Pass(0.1f);
    Canvas::Draw();
    EXPECT_THAT(LogBook::TakeErrors(), testing::Contains(HasSubstr("Broken.json"))) << text.substr(0, 60);
    Loop::Reset();
  }
}
}  // namespace
