/*
 * Joins two separate chains of steps that end in one blast. Two strokes of the pump take the air
 * bed from full to overfull and set isWaitingToBurst; the wrench brings down the chair and bares
 * the sun, which together with the mounted mirror starts the smoke. Either chain may finish first,
 * so both lead to HandleAirBedBoomLogic, which goes off once, when the bed is ready. After calls
 * time the handlers to the animations, and ColliderPlayer, offered by name, deals with a person
 * who hits something.
 */
#include "levelkit/level.h"

/// A couple on holiday wants its air bed pumped up. Pump it once too often, and let a mirror throw the sun on
/// it.
class Action51 : public ActionModel {
 public:
  STEPS(SlideWindow1 = 1, SlideWindow2, SlideWindow3, SlideWindow4, ClickDrawer, GetPump, UsePump, GetWrench,
        UseWrench, GetMirror, UseMirror)
  Action51() {
    On(Step::SlideWindow1, [this] { CommonOpenWindow(0); });
    On(Step::SlideWindow2, [this] { CommonOpenWindow(1); });
    On(Step::SlideWindow3, [this] {
      CommonOpenWindow(2);
      SetTouchable(mirrorTouch, true);
    });
    On(Step::SlideWindow4, [this] {
      CommonOpenWindow(3);
      SetTouchable(drawerSpine, true);
    });
    On(Step::ClickDrawer, &Action51::ClickDrawer);
    On(Step::UsePump, &Action51::UsePump, MayFail);
    On(Step::UseWrench, &Action51::UseWrench, MayFail);
    On(Step::UseMirror, &Action51::UseMirror, MayFail);
  }

  // The pump is needed twice, so its step counts as finished when the bed is overfull, not after
  // the first stroke.
  bool IsPreHelpFinish(int step) override {
    return step == Step::UsePump ? isWaitingToBurst : ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    return (step == Step::GetPump && !pumpTouch->IsActive()) || (step == Step::UsePump && pump);
  }

  // Expects a collider with a People above it. A body may touch more than once; the isDeath test
  // keeps the rubble and the death to the first contact.
  void ColliderPlayer(Collider& other, Node&) {
    const Ref<People> person = other.node.GetAbove<People>();
    if (person->isDeath) return;
    Effect::Show("FX/Rubble", person->moveRoot, 0.7f);
    person->Land();
    person->Die();
  }

 private:
  // -- Where the tools are
  void CommonOpenWindow(int index) {
    PlaySound("door");
    windowSpines[index]->Play("open");
    After(0.667f, [this, index] { windowSpines[index]->Play("open_jz", true); });
  }

  void ClickDrawer() {
    PlaySound("whoosh");
    drawerSpine->Play("drawer1_opening");
    After(0.5f, [this] {
      drawerSpine->Play("drawer1_idle_open", true);
      pumpTouch->SetActive(true);
    });
  }

  // -- The bed
  void UsePump() {
    // Two strokes are allowed. The count is 0 at the first drop and becomes 1, so isLast is false;
    // at the second it becomes 2 and isLast is true; a third drop is refused.
    if (!DropOn(pumpRect, pumpUseCount < 2)) return;
    const bool isLast = ++pumpUseCount == 2;
    PlaySound("steam");
    pump = Place(pumpRect, {136, 20});
    pump->Get<Skeleton>()->Play("animation");
    After(1, isLast ? &Action51::Overfill : &Action51::Fill);
    After(1.8f, [this, isLast] {
      if (!isLast) return PutBack(pump);
      pumpRect->SetActive(false);
      UseUp(pump);
    });
  }

  void Fill() {
    airBedSpine->Play("a_b");
    After(1, [this] { ShowFaces(FaceType::Smile); });
    After(2.667f, &Action51::AirBedFull);
  }
  void AirBedFull() { airBedSpine->Play("b", true); }

  void Overfill() {
    // Fill leaves AirBedFull pending until 1 + 2.667 = 3.667 s after the first stroke, but a pump
    // put back at 1.8 s can bring Overfill as early as 2.8 s. Without the Cancel, the loop "b"
    // would then cut into "b_c".
    Cancel(&Action51::AirBedFull);
    airBedSpine->Play("b_c");
    After(1, [this] { ShowFaces(FaceType::wenhao); });
    After(2, &Action51::AirBedWaitBoom);
  }

  void AirBedWaitBoom() {
    airBedSpine->Play("c", true);
    isWaitingToBurst = true;
    // If the smoke came first, the call that ReflectLight delayed may have found the bed unready
    // and done nothing, so the blast is tried again from here.
    if (smokingSpine->IsActive()) HandleAirBedBoomLogic();
  }

  void ShowFaces(FaceType face) {
    for (const Ref<People>& person : peoples) person->PlayFace(face);
  }

  // -- The sun
  void UseWrench() {
    if (!DropOn(wrenchRect)) return;
    PlaySound("unlock");
    Place(wrenchRect);
    Work("animation", 3);
    nailSpine->Play("animation");
    After(3, &Action51::ChairFall);
  }

  void ChairFall() {
    PlaySound("crash");
    chairSpine->Play("drop");
    After(0.3f, [this] {
      sunGo->SetActive(true);
      ReflectLight();
    });
  }

  void UseMirror() {
    if (!DropOn(mirrorRect)) return;
    PlaySound("tap");
    Place(mirrorRect);
    isMirrorInstalled = true;
    ReflectLight();
  }

  void ReflectLight() {
    // Both the chair and the mirror call this. The first finds the other condition missing and
    // returns; the second lights the beam, whichever it is.
    if (!isMirrorInstalled || !sunGo->IsActive()) return;
    lightSpine->node.SetActive(true);
    lightSpine->Play("action");
    After(0.167f, [this] {
      PlaySound("fire");
      smokingSpine->SetActive(true);
      After(1, &Action51::HandleAirBedBoomLogic);
    });
  }

  // -- The blast
  void HandleAirBedBoomLogic() {
    // The order of the tests matters: while the bed is not ready the exchange is not reached, so
    // hasBurst stays false for a later try. After the blast, a delayed call that is still pending
    // ends here.
    if (!isWaitingToBurst || std::exchange(hasBurst, true)) return;
    smokingSpine->SetActive(false);
    airBedSpine->Play("death");
    Effect::Show("FX/Blast", airBedSpine->node);
    for (const Ref<People>& person : peoples) person->node.SetParent(peopleParent);
    // With the default boomForce of 2000, the left one is thrown with (-3000, 4000) and the right
    // one with (3000, 4000).
    peoples[0]->Fall(Vec2{-1.5f, 2} * boomForce);
    peoples[1]->Fall(Vec2{1.5f, 2} * boomForce);
    ReleaseAll(sanRig2D, Vec2{-2, 2} * boomForce);
    After(0.1f, [this] { floorCollider2D->SetActive(true); });
    After(1, [this] {
      for (const Ref<People>& person : peoples) person->Startle();
    });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // from left to right
  Ref<Node> peopleParent = Scene("peopleParent");       // once the bed no longer carries them
  std::vector<Ref<Skeleton>> windowSpines = Scene("windowSpines");
  Ref<Skeleton> drawerSpine = Scene("drawerSpine"), airBedSpine = Scene("airBedSpine");
  Ref<Skeleton> nailSpine = Scene("nailSpine"), chairSpine = Scene("chairSpine"),
                lightSpine = Scene("lightSpine");
  Ref<Node> pumpTouch = Scene("pumpTouch"), mirrorTouch = Scene("mirrorTouch");
  Ref<Node> pumpRect = Scene("pumpRect"), wrenchRect = Scene("wrenchRect"), mirrorRect = Scene("mirrorRect");
  Ref<Node> sunGo = Scene("sunGo"), smokingSpine = Scene("smokingSpine");
  Ref<Node> sanRig2D = Scene("sanRig2D");  // the umbrella
  Ref<Node> floorCollider2D = Scene("floorCollider2D");
  float boomForce = Scene("boomForce", 2000.0f);
  Ref<Node> pump;  // while it works
  int pumpUseCount = 0;
  bool isMirrorInstalled = false, isWaitingToBurst = false, hasBurst = false;
};
COMPONENT(Action51).Offers("ColliderPlayer", &Action51::ColliderPlayer);
