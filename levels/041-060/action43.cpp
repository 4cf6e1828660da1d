/*
 * Turns taps and drops into a chain of timed moves whose end hangs on a few flags. Setting the
 * weight decides what cutting the chain does: with it in place the octopus is freed a second
 * later, without it the swimmers leave and the attempt fails. The chest opens only while the diver
 * stands at the left. Opening it sends the swimmers down, and their arrival callbacks read
 * isIronDrop to choose between the octopus and a failed escape.
 */
#include "levelkit/level.h"

/// Three swimmers look for a treasure that a ship guards with its harpoon. A falling weight lifts the cage
/// off an octopus, and when the chest is lit and opened, it takes the two whom the harpoon leaves.
class Action43 : public ActionModel {
 public:
  STEPS(IronLink = 1, GetSpear, UseSpear, Diver, Box)
  Action43() {
    On(Step::IronLink, &Action43::IronLink, MayFail);
    On(Step::UseSpear, &Action43::UseSpear, MayFail);
    On(Step::Diver, &Action43::ClickDiver, MayFail);
    On(Step::Box, &Action43::ClickBox, MayFail);
  }

  bool IsPreHelpFinish(int step) override {
    // Another tap can take the diver away from the left again, so this step is judged by where he
    // is now, not by having once been done.
    return step == Step::Diver ? diverArray == Left : ActionModel::IsPreHelpFinish(step);
  }

 private:
  // The values are stepped by one and joined into clip names, so their order and numbers must
  // match the clips.
  enum DiverArray { Left, Mid, Right };

  // -- The weight and the cage

  void IronLink() {
    const Ref<Node> link = m_InputItem->node;
    const Vec3 at = link->LocalPosition();
    if (at.x < 85 || at.x > 265 || at.y < -155 || at.y > -32) return;
    Done();
    PlaySound("unlock");
    isIronLinkOnStick = true;
    Place(ironPos)->SetLocalRotation(0);
    ironPos->Get<Image>()->SetEnabled(false);
  }

  void UseSpear() {
    if (!DropOn(ironDownRect)) return;
    ironDownRect->Find("outline")->SetActive(false);
    ironSpear->SetActive(true);
    chain->Cut(chain->Links().front());
    SoundAfter(0.6f, "crash");
    if (isIronLinkOnStick) {
      stick->Play("aniStick");
      After(1, &Action43::IronDrop);
      return;
    }
    ironTop->Release();
    for (size_t i = 0; i < peoples.size(); ++i) SwimOff(peoples[i], peopleOutPos[i]);
  }

  // The flag is read when the swimmers arrive, so the chest may be tapped before the weight has
  // landed.
  void IronDrop() {
    isIronDrop = true;
    octopus->Play("idol", true);
    for (const Ref<People>& person : peoples) person->PlayFace(FaceType::wenhao);
  }

  // -- The diver and the chest

  void ClickDiver() {
    // The clip between two places plays once and the one queued after it loops, so a clip that
    // does not loop means he is still moving.
    if (isBoxOpen || !diver->Current()->isLooped) return;  // he is on his way
    // Only the ends set the direction, and the middle keeps it: from Right (2) he plays "2-1",
    // then "1-0", and the next tap gives "0-1".
    if (diverArray != Mid) isDirverClock = diverArray == Right;
    const int from = std::exchange(diverArray, diverArray + (isDirverClock ? -1 : 1));
    diver->Play(Join(from, "-", diverArray));
    diver->Queue(Join(diverArray), true);
    box->Play(diverArray == Left ? "normal" : "dark");
    if (diverArray == Left) Done();
  }

  void ClickBox() {
    if (isBoxOpen || diverArray != Left) return;
    Done();
    Decide();
    isBoxOpen = true;
    PlaySound("chest");
    box->Play("normal_open");
    box->Queue("normal_opened");
    After(1.5f, [this] {
      PlaySound("whoosh");
      ship->Play("attack");
      ship->Queue("idle", true);
    });
    for (size_t i = 0; i < peoples.size(); ++i)
      Dive(peoples[i], peopleDeathPos[i]->Position(),
           {this, i == 1 ? &Action43::PeopleDeath1 : &Action43::PeopleDeath2});
  }

  // -- The swimmers

  static void Dive(Ref<People> person, Vec3 goal, Callback<> arrived) {
    // Whoever is already fleeing keeps his course, and his arrival callback is dropped.
    if (person->IsFleeing()) return;
    person->InitMove(goal, 12, "swim", "swim", std::move(arrived));
    person->moveRoot->SetLocalRotation(Gutil::angle_360(person->node.Position(), goal) - 90);
  }

  void SwimOff(Ref<People> person, Ref<Node> point) {
    person->moveRoot->SetLocalRotation(0);
    person->MoveOut(point, {this, &Action43::Failed}, "swim", "swim");
  }

  static void Sink(Ref<People> person, float push) {
    // PeopleDeath2 can run for both outer swimmers and sinks the pair each time, so the dead are
    // passed over.
    if (person->isDeath) return;
    person->moveRoot->SetLocalRotation(0);
    person->Die(AnimationType::Death_swim);
    person->Fall({push, 0});
    Effect::Show("FX/Blood_Water", person->moveRoot->ToWorld({0, 110}), 0.55f);
  }

  void PeopleDeath1() {
    Sink(peoples[1], -300);
    // With the cage still down nothing takes the other two, and SwimOff ends in Failed.
    if (isIronDrop) return;
    for (const Ref<People>& person : peoples) SwimOff(person, peopleOutDownPos);
  }

  void PeopleDeath2() {
    if (!isIronDrop) return;
    octopus->Play("attack");
    octopus->Queue("idol", true);
    for (const int i : {0, 2}) {
      peoples[i]->moveRoot->SetLocalRotation(0);
      peoples[i]->InitMove(peopleBoxPos[i]->Position(), 10, "swim", "idle_water");
    }
    After(0.7f, [this] {
      Sink(peoples[0], -300);
      Sink(peoples[2], -200);
    });
  }

  Ref<Node> ironPos = Scene("ironPos"), ironSpear = Scene("ironSpear"), ironDownRect = Scene("ironDownRect");
  Ref<ClipPlayer> stick = Scene("stick");
  Ref<Body> ironTop = Scene("ironTop");
  Ref<Rope> chain = Scene("chain");
  Ref<Skeleton> ship = Scene("ship"), octopus = Scene("octopus"), diver = Scene("diver"), box = Scene("box");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the second swims under the harpoon
  // These lists share their index with peoples; of peopleBoxPos only 0 and 2 are read, but the
  // slot between them must stay.
  std::vector<Ref<Node>> peopleBoxPos = Scene("peopleBoxPos"), peopleDeathPos = Scene("peopleDeathPos");
  std::vector<Ref<Node>> peopleOutPos = Scene("peopleOutPos");
  Ref<Node> peopleOutDownPos = Scene("peopleOutDownPos");
  int diverArray = Right;
  bool isDirverClock = true;  // he is on his way to the left
  bool isIronLinkOnStick = false, isIronDrop = false, isBoxOpen = false;
};
COMPONENT(Action43);
