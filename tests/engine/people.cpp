/*
 * Loads the rigs of all figures and checks that the clips listed here exist and that no picture is
 * missing. The lists are the expectation, and Check is the one path for all of them: it loads a
 * rig, looks up each clip by name, asks for each picture and then reads the error log. It needs
 * the real figure data, as nothing is given by the tests themselves.
 */
#include "engine/animation/rig.h"
#include "tests/stage.h"

// The figures are data that levels count on by name.

namespace {
// The looks are numbered from 1 without gaps, and this is the last number, not an index.
constexpr int looks = 43;

// Looked up letter by letter, so capitals, blanks and odd spellings such as "eat _banana" belong
// to the names. Tidying one here makes the lookup fail; renaming a clip in the data has to be
// matched here. A rig may have more clips than are listed, which goes unnoticed.
constexpr const char* bodyClips[] = {"idle",           "idle1",         "idle2",
                                     "idle_0",         "idle_water",    "idle_work",
                                     "idle_qiqiu",     "idle_attract",  "idle_key",
                                     "walk",           "walk1",         "walk2",
                                     "walk3",          "walk_sleeping", "run",
                                     "run2",           "run3",          "run_0",
                                     "run_lift",       "run_key",       "run_zhen_a",
                                     "run_zhen_b",     "run_zhen_c",    "climb_up",
                                     "slide",          "slip",          "slip2",
                                     "jump",           "swim",          "flying",
                                     "shizhong",       "Hold_on",       "Hang_on",
                                     "bundle",         "attract",       "startle",
                                     "scare1",         "lookup",        "sleeping",
                                     "death",          "death2",        "death3",
                                     "death_swim",     "electr_death",  "death_car",
                                     "death_sofa",     "death_eat",     "death_attack",
                                     "fall",           "Frozen",        "hit",
                                     "drink",          "drink_coffee",  "drink_liqueur",
                                     "drink_liqueur2", "eat burger",    "eat ttq",
                                     "eat _banana",    "throw_banana",  "eat_suxi",
                                     "eat_suxi2",      "eat_suxi3",     "Take off the mask",
                                     "take_a",         "take_b",        "take_c",
                                     "taking1",        "taking2",       "taking3",
                                     "taking4",        "take_key",      "Take_sofa",
                                     "attack",         "attack2",       "open",
                                     "work1",          "work2",         "work3",
                                     "lift",           "lift_up",       "lift_up2",
                                     "lift_idle",      "miehuo",        "throw",
                                     "throw_coins",    "umbrella",      "kick",
                                     "Shot_1",         "Shot_2",        "Shot_3",
                                     "Slam_dunk",      "skill",         "skill3",
                                     "Play_guitar",    "play_drum",     "sing_song",
                                     "dancing",        "dancing1",      "dancing2",
                                     "anger",          "cycling"};

constexpr const char* faceClips[] = {
    "dui", "shengqi",   "shit", "tanhao",  "wenhao",   "xin",    "smile",   "cash",   "cofcodnz", "reddnz",
    "gun", "Not_shown", "milk", "popcorn", "popcorn2", "burger", "binggan", "fanzao", "saoba",    "bijini"};

constexpr const char* reaperClips[] = {"idle",  "idle3", "strike",  "spin",  "golf", "hammer", "pan",
                                       "sweep", "net",   "fishing", "magic", "bomb", "list",   "dance"};

class PeopleTest : public Stage {
 protected:
  // Runs before the stage is taken down, when the rigs loaded by Check are no longer held by it,
  // so they do not pile up from test to test.
  ~PeopleTest() override { Rig::DropUnused(); }

  /// Whether the rig has the clips, and all pictures that it or they name.
  void Check(const std::string& path, std::span<const char* const> clips) {
    // Adds the path to each failure below, which would otherwise name only the clip.
    SCOPED_TRACE(path);
    const auto rig = Rig::Load(path);
    // Ends only this Check when the rig is absent, as the lines below would go through an empty
    // pointer. The caller's loop goes on to the next figure.
    ASSERT_TRUE(rig);
    for (const char* clip : clips) EXPECT_TRUE(rig->clips.Find(clip)) << clip;
    // The results are dropped on purpose: asking for a picture logs an error if it cannot be had,
    // and the next line expects an empty log.
    for (size_t i = 0; i < rig->clips.pictures.size(); ++i) rig->Picture(static_cast<int>(i));
    EXPECT_THAT(LogBook::TakeErrors(), testing::IsEmpty());
  }
};
}  // namespace

TEST_F(PeopleTest, EveryLookHasAllClipsAndPictures) {
  // Look 7 gives Spine/npc7/npc7_SkeletonData; both ends of the loop are included.
  for (int look = 1; look <= looks; ++look)
    Check(Join("Spine/npc", look, "/npc", look, "_SkeletonData"), bodyClips);
}

TEST_F(PeopleTest, FacesAndReapersHaveAllClipsAndPictures) {
  Check("Spine/face", faceClips);
  for (const char* skin : {"Reaper", "Cook", "Pirate", "Clown", "King", "Astronaut", "Bunny", "Winter",
                           "Pumpkin", "Birthday", "Sleepyhead", "Angel"})
    Check(Join("Spine/reaper/", skin), reaperClips);
  // The array makes a span of one name and lives until the call returns, which is as long as Check
  // needs it.
  Check("Spine/soul", std::array{"idle"});
  Check("Spine/ketchup", std::array{"splash"});
}
