/*
 * Registers one play for each row of a table of things that also go by a swipe. Each play brings
 * its level to where the thing can be touched, taps it once and waits for the step to be done. The
 * rows are turned into plays while hasTaps is being initialised, so a new case needs only a new
 * row.
 */
#include "tests/levels/play.h"

namespace {
/// What is drawn as a switch, a lever or an arrow takes a tap, though it also goes by a swipe.
struct {
  int level;
  // Must not be null, since its first character is read; an empty string means that no hints are
  // followed.
  const char* hintsThrough;  // until it can be touched
  // Either a plain name or a name with an offset, as in {"lift", {0, -60}}, for a tap away from
  // the thing's own point.
  Spot thing;
  // Also ends the play's name, which can repeat: Trolley stands in levels 17 and 22, and only the
  // level tells the two apart.
  const char* step;
} const taps[] = {
    {2, "", "blind", "blind"},
    {6, "", "shutter", "Rolling"},
    {13, "", "menu", "Screen"},
    {15, "", "vent", "WindWindow"},
    {17, "", "lever", "Trolley"},
    {17, "", "shutter", "DragSwichMask"},
    {19, "", "deskCover", "MixMask"},
    {21, "", "lever", "PullRod"},
    {22, "", "lever", "Trolley"},
    {26, "", "hammock", "Hammock"},
    {27, "", "shutter", "window"},
    {37, "", {"lift", {0, -60}}, "MoveLift"},
    {38, "", "bookshelf", "BookShelf"},
    {39, "", {"screen", {60, -40}}, "SlideScreen"},
    {42, "", "window", "Window"},
    {44, "", "leftCloth", "SlideLeftCloth"},
    {46, "", "door", "Door"},
    {46, "UseChain", "thermostat", "temDrag"},
    {47, "", "well", "WellSwich"},
    {48, "", "switchTop", "SwichTop"},
    {50, "", "pullRod", "SlidePullRod"},
    {50, "ClickControlBtn", "cloth", "SlideCloth"},
    {51, "", "window1", "SlideWindow1"},
    {52, "", "rod", "SlideFishhook"},
    {53, "", "console", "SlideConsole"},
    {56, "", {"tap", {40, 0}}, "WaterOut"},
    {58, "UseGameCoin", "rod", "SlidePullRod"},
    {60, "", "switch", "ScreenSwich"},
    {61, "", "swichEleMid", "SwichEleMid"},
    {67, "", "power", "Eicom"},
    {70, "", {"mixer", {40, 0}}, "swichWater"},
    {71, "", "sandbag", "SandBag"},
    {72, "", "chest", "SlideWineChest"},
    {73, "ClickScreen", "cap", "SlideCap"},
    {74, "", "cover", "O"},
    {77, "", {"bigLantern1", {-10, 30}}, "BigLantern1"},
    {78, "", {"parasol", {-100, 280}}, "SlideSan"},
    {80, "", "painting", "Pic"},
    {82, "", "slingshot", "SlideStoneGun"},
    {83, "", "trunk", "Trunk"},
    {86, "", "car", "Car"},
    {85, "", {"clock", {-40, 0}}, "SlideClock"},
    {87, "", {"lamp", {-90, -60}}, "SlideLight"},
    {88, "", "wine", "SlideWine"},
    {89, "", "sofa", "Sofa"},
    {90, "", "leaf", "Leaf"},
    {92, "", "rack", "DragClothShelf"},
    {94, "", "sail", "SlideSail"},
    {94, "", {"carriage", {0, -60}}, "SlideCannon"},
    {98, "", "wormLeft", "WormLeft"},
    {99, "", "leftPlate", "ClickLeftPlate"},
    {101, "PlugHeadLine", "switch", "Swich"},
    {102, "", {"control", {-40, 0}}, "BoatControl"},
    {103, "", "skull2", "SlideSkull2"},
    {105, "UseMagnet", "rod", "SlidePullRod"},
    {107, "", "bars", "WindowFenct"},
    {109, "", "cord", "Line"},
    {1002, "", "hand", "Hand"},
    {1003, "", {"track1", {-40, 20}}, "Skull1"},
    {1004, "ClickCover", "switch", "SlideElectricSwitch"},
    {1006, "", "door", "SlideDoor"},
};

// Stands below the table on purpose: objects in one file are initialised in order, so the rows are
// ready when this runs. The value itself only gives the lambda a reason to be called.
const bool hasTaps = [] {
  // The loop variable must stay a reference. The play keeps a reference to the row and runs after
  // the loop has ended; a copy made for each round would be gone by then, while the table lives as
  // long as the program.
  for (const auto& tap : taps)
    Play::Add({tap.level, std::string("ATapIsEnoughFor_") + tap.step, [&tap](LevelPlayer& player) {
                 // For level 46 with UseChain this plays the hints up to that step before the
                 // thermostat is tapped.
                 if (*tap.hintsThrough) player.FollowHintsThrough(tap.hintsThrough);
                 player.Wait(1);
                 player.Tap(tap.thing);
                 // The step may be done some time after the tap, so this waits where an EXPECT
                 // would look only once.
                 WAIT_UNTIL(player.IsDone(tap.step));
               }});
  return true;
}();
}  // namespace
