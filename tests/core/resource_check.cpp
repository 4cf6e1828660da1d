/*
 * Runs CheckResources over the game's own folder, which must give no problems, and over a small
 * folder filled with broken files, where each fault must be named. Sheets and settings are copied
 * from the game first, then single files are added or overwritten.
 */
#include "core/resource_check.h"

#include "tests/stage.h"

using ResourceTest = Stage;
using testing::HasSubstr;

TEST_F(ResourceTest, AllOfTheGameAreSound) { EXPECT_THAT(CheckResources("."), testing::IsEmpty()); }

TEST_F(ResourceTest, TellsWhatIsBrokenOrMissing) {
  for (const char* needed : {"Table", "Config"})
    std::filesystem::copy(std::filesystem::path("assets") / needed, folder / needed,
                          std::filesystem::copy_options::recursive);
  Give("Config/DeathConfig", R"({"bgmVomlue": "loud"})");
  Give("Music/noise", "OggS", ".ogg");
  Give("Font/Odd", R"({"file": "ComicNeue-Bold.otf", "face": -1})");
  Give("Mat/Odd", R"({"grey": 1})");
  Give("Kit/box", R"(<svg width="10" height="10"><rect)", ".svg");
  Give("Kit/pieces", "piece\tpoint x\tpoint y\nbox\t5\tfive\nlid\t1\t1\n", ".tsv");
  Give("UI/OneUI", R"({"children": [{"text": "", "textKey": 4}]})");
  // Only UI/TwoUI is reported: a name completed at run time and one inside a comment are passed
  // over.
  Give("screens/view", R"(Create("UI/OneUI"), Create("UI/TwoUI"), Create("UI/Row" + kind);  // "UI/No")",
       ".cpp");
  Give("FX/Bang",
       R"({"effect": "bang", "children": [{"effect": {"sound": "hiss"}}, {"effect": {"sound": "noise"}}]})");
  Give("levels/two", R"(SoundAfter({0.3f, 0.6f}, "knock");)", ".cpp");
  Give("levels/one", R"(PlaySound(isHard ? "thud" : "noise"); PlaySound("note-" + key); Play("idle");)",
       ".cpp");
  // The cry "girl" is left out on purpose and expected below.
  for (const char* sound : {"Music/Bgm.ogg", "Music/boy.ogg"})
    std::filesystem::copy(std::filesystem::path("assets") / sound, folder / sound);
  // Needs one match for each problem, so an additional report fails too.
  EXPECT_THAT(
      CheckResources(folder),
      testing::UnorderedElementsAre(
          HasSubstr("DeathConfig.json: bgmVomlue"), HasSubstr("Music/noise.ogg"), HasSubstr("Font/Odd.json"),
          HasSubstr("Mat/Odd.json"), HasSubstr("Kit/box.svg"), HasSubstr("Kit/pieces.tsv, line 2"),
          HasSubstr(R"(no picture "lid")"), HasSubstr("UI/Pieces/pieces.tsv"), HasSubstr("has no text 4"),
          HasSubstr("UI/TwoUI"), HasSubstr("Music/bang"), HasSubstr("Music/hiss"), HasSubstr("Music/thud"),
          HasSubstr("Music/knock"), HasSubstr("Music/girl")));
}
