/*
 * Runs a level whose end hangs on which gas valves are open, where the stroller stands and which
 * rockets catch fire. One tool leads to the next, from the key over the hummer to the pliers,
 * while the drumstick moves the stroller between two gongs. Cutting a line only lets a lantern go;
 * the collision callbacks offered at the end light the rockets. From there BlowUp, SignLanded and
 * PeopleOut settle who dies and who runs.
 */
#include "levelkit/level.h"

/// An antique shop on the night of the lantern feast. Open the gas on both floors, gong the stroller under
/// the shop's sign, and drop the left lantern into the rockets; any other bang only drives her away.
class Action74 : public ActionModel {
 public:
  STEPS(O = 1, GetKey, UseKey, Rubbish, GetHummer, UseHummer, Jade, Tiger, GetPliers, UsePliers, LineLeft,
        LineRight, GetDrumstick, UseDrumstick)
  Action74() {
    On(Step::O, &Action74::OpenCover);
    On(Step::UseKey, &Action74::Unlock, MayFail);
    On(Step::Rubbish, &Action74::OpenBin, MayFail);
    On(Step::UseHummer, &Action74::Smash, MayFail);
    On(Step::Jade, [this] { Stir(jade, JadeCase); });
    On(Step::Tiger, [this] { Stir(tiger, TigerCase); });
    On(Step::GetPliers, &Action74::TakePliers, MayFail);
    On(Step::UsePliers, &Action74::OpenGas, MayFail);
    On(Step::UseDrumstick, &Action74::StrikeGong, MayFail);
    // Both lines share one handler, since what follows depends on which of the two offered
    // callbacks the lantern sets off.
    On(Step::LineLeft, &Action74::CutLantern);
    On(Step::LineRight, &Action74::CutLantern);
  }

  // -- The lanterns. The rockets on the left fly into the shop, those on the right into the sky.

  void OnLanternHitLeft(Collider&, Node&) {
    if (!Light(Left)) return;
    After(0.86f, [this] { BreakWindow(Up); });
    After(0.9f, [this] { BreakWindow(Down); });
    // The valves are read only now, after both windows are out. With just the upper one open, Up
    // blows up and brings down the board, while Down sends the stroller running.
    After(1.1f, [this] {
      for (const Floor floor : {Up, Down}) isGasOpen[floor] ? BlowUp(floor) : PeopleOut();
    });
  }

  void OnLanternHitRight(Collider&, Node&) {
    if (Light(Right)) After(0.5f, &Action74::PeopleOut);
  }

 private:
  enum Floor { Up, Down };
  // Mid is only where the stroller starts. It is not used as an index, so the lists by Side need
  // just two entries.
  enum Side { Left, Right, Mid };
  // Indexes both cases and isBroken: the order must match the scene's list, and a further case
  // needs a larger isBroken.
  enum Case { PliersCase, TigerCase, StatueCase, JadeCase };

  void CutLantern() {
    Sever();
    Decide();
  }

  // The fire node itself remembers that the rockets are lit, so a second lantern on the same side
  // gets false and its caller schedules nothing.
  bool Light(Side side) {
    if (fires[side]->IsActive()) return false;
    fires[side]->SetActive(true);
    rockets[side]->Play("launch");
    PlaySound("whoosh");
    return true;
  }

  void BreakWindow(Floor floor) {
    windows[floor]->SetActive(false);
    Effect::Show("FX/Shards", windows[floor]);
  }

  void BlowUp(Floor floor) {
    cylinders[floor]->SetActive(false);
    blasts[floor]->SetActive(true);
    peoples[floor]->Die();
    Shake(5);
    // Both floors can blow up in the same pass of the loop, yet the board falls once and
    // SignLanded is scheduled once. When that runs, 1.2 s later, both floors have had their turn.
    if (std::exchange(isBoardDrop, true)) return;
    board->Play("fall");
    After(1.2f, &Action74::SignLanded);
  }

  /// Whoever is still alive now has nothing left to die of.
  void SignLanded() {
    if (!stroller->isDeath) return PeopleOut();
    // The stroller is dead here, but someone in a floor whose valve was shut is not, so the level
    // is lost. With all three dead nothing is left to do.
    if (!peoples[Up]->isDeath || !peoples[Down]->isDeath) After(1, &Action74::Failed);
  }

  void PeopleOut() { stroller->Flee(outPos); }

  // -- From the cover to the hammer

  void OpenCover() {
    oSpine->Play("open");
    After(0.5f, &Action74::ShowKey);
  }

  void ShowKey() {
    darkBox->Play("open");
    key->SetActive(true);
    PlaySound("chest");
  }

  void Unlock() {
    if (!DropOn(bin->node)) return;
    rubbishLock->Play("open");
    PlaySound("unlock");
    // OpenBin refuses until the lock has had its second to open, and HoldsHint keeps the hint for
    // the bin back just as long.
    After(1, [this] { isRubbishUnLock = true; });
  }

  void OpenBin() {
    if (!isRubbishUnLock) return;
    Done();
    bin->Play("action");
    PlaySound("door");
    if (hummer) hummer->SetActive(true);
  }

  // -- The glass cases

  void Smash() {
    // The first unbroken case under the hummer takes the blow, so if it lies over two, the order
    // of this list decides. Over none, the loop runs out without effect.
    for (const Case each : {PliersCase, TigerCase, StatueCase, JadeCase}) {
      if (isBroken[each] || !LiesOn(cases[each]->node)) continue;
      // Only the case that holds the pliers completes the step; breaking another one leaves it
      // open.
      if (each == PliersCase) Done();
      Work("animation", 1);
      After(1, [=, this] { BreakGlass(each); });
      return;
    }
  }

  void BreakGlass(Case which) {
    // Set when the blow lands, a second after the drop. Until then Stir does nothing and
    // TakePliers refuses.
    isBroken[which] = true;
    cases[which]->Play("broken");
    Effect::Show("FX/Shards", cases[which]->node);
  }

  void Stir(Ref<Skeleton> figure, Case within) {
    if (isBroken[within]) figure->Play("action");
  }

  void TakePliers() {
    if (!isBroken[PliersCase]) return;
    Done();
    GetItem();
  }

  // -- The gas. The hint for the upper floor is only a condition of others, so it uses up no row.

  void OpenGas() {
    // Up is tried first, and a floor already open is passed over, so pliers that touch both valves
    // open the upper one and, used again, the lower.
    for (const Floor floor : {Up, Down}) {
      if (isGasOpen[floor] || !(LiesOn(cylinders[floor]) || LiesOn(outlines[floor]))) continue;
      floor == Up ? Done(0) : Done();
      outlines[floor]->SetActive(false);
      Work("animation", 1);
      After(1, [=, this] {
        isGasOpen[floor] = true;
        leaks[floor]->SetActive(true);
      });
      return;
    }
  }

  // -- The gongs

  void StrikeGong() {
    // Right is also the answer when the drumstick lies on neither gong; DropOn then tests the
    // right gong and turns the drop down.
    const Side side = LiesOn(gongs[Left]->node) ? Left : Right;
    if (!DropOn(gongs[side]->node, !isMoving)) return;
    // Stays set from the blow until the stroller arrives, or until HitGong finds her already
    // there, so no second blow can redirect her on the way.
    isMoving = true;
    Work("action", 1)->SetPosition(strikePoints[side]->Position());
    After(1, [=, this] { HitGong(side); });
  }

  // From Mid, a blow on the left gong sends her to places[Left], and standsAt becomes Left only on
  // arrival. A second blow on the left then just puzzles her, and isMoving must be cleared here
  // because no walk will do it.
  void HitGong(Side side) {
    gongs[side]->Play("action");
    PlaySound("bell");
    if (standsAt == side) {
      stroller->PlayFace(FaceType::wenhao);
      isMoving = false;
      return;
    }
    const auto arrive = [=, this] {
      isMoving = false;
      standsAt = side;
    };
    stroller->InitMove(places[side]->Position(), 10, "run2", "idle", {this, arrive});
  }

  // -- Hints

  bool IsPreHelpFinish(int step) override {
    if (step == Step::UsePliers) return isGasOpen[Up];
    if (step == Step::UseDrumstick) return standsAt == Left;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::GetKey) return IsPending(&Action74::ShowKey);
    if (step == Step::Rubbish) return !isRubbishUnLock;
    if (step == Step::GetPliers) return !isBroken[PliersCase];
    // Cutting the line decides the level, so its hint waits until the stroller stands still and
    // the lower gas is open.
    if (step == Step::LineLeft) return isMoving || !isGasOpen[Down];
    return step == Step::UseDrumstick && isMoving;
  }

  Ref<Skeleton> oSpine = Scene("oSpine"), darkBox = Scene("darkBox");
  Ref<Skeleton> bin = Scene("bin"), rubbishLock = Scene("rubbishLock");
  Ref<Node> key = Scene("key"), hummer = Scene("hummer");
  std::vector<Ref<Skeleton>> cases = Scene("cases");
  Ref<Skeleton> jade = Scene("jade"), tiger = Scene("tiger");
  Ref<People> stroller = Scene("stroller");
  Ref<Node> outPos = Scene("outPos");
  Ref<ClipPlayer> board = Scene("board");

  // One of each to a Floor.
  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Node>> cylinders = Scene("cylinders"), leaks = Scene("leaks");
  std::vector<Ref<Node>> outlines = Scene("outlines");  // of the pliers, at the valves
  std::vector<Ref<Node>> windows = Scene("windows"), blasts = Scene("blasts");

  // One of each to a Side.
  std::vector<Ref<Skeleton>> gongs = Scene("gongs");
  std::vector<Ref<Node>> strikePoints = Scene("strikePoints"), places = Scene("places");
  std::vector<Ref<Node>> fires = Scene("fires");
  std::vector<Ref<ClipPlayer>> rockets = Scene("rockets");

  std::array<bool, 4> isBroken{};
  std::array<bool, 2> isGasOpen{};
  Side standsAt = Mid;
  bool isRubbishUnLock = false, isMoving = false, isBoardDrop = false;
};
COMPONENT(Action74)
    .Offers("OnLanternHitLeft", &Action74::OnLanternHitLeft)
    .Offers("OnLanternHitRight", &Action74::OnLanternHitRight);
