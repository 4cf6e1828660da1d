/*
 * Two chains of steps run side by side and meet at the gear lever. One goes from the stick through
 * the box and the hammer to the lock, the other from the stone gun through the bird and the key
 * window to the van's key. Handlers start clips and leave it to timers to set flags or make the
 * next item touchable, so the order rests on delays as well as on flags. SlideGear reads _carStart
 * to see whether the van can leave and _lockBroken to choose the ending.
 */
#include "levelkit/level.h"

/// A van stands at the end of a steep street with a trailer full of pipes. Once their lock is smashed it
/// drives off without them, and a skate ramp sends them through the band that plays below.
class Action82 : public ActionModel {
 public:
  STEPS(SlideWindow2 = 1, GetStick, UseStick, ClickBox, GetHammer, UseHammer, SlideStoneGun, GetStoneGun,
        UseStoneGun, GetKey, ClickCarDoor, UseKey, SlideGear, SlideWindow1 = 30, SlideWindow3, SlideWindow4,
        SlideWindow5, ClickAppleTree, SlideKeyWindow)
  Action82() {
    dragsOnlyHinted = true;
    On(Step::SlideWindow2, [this] { Unlock(stickTouch, 0.567f); });
    On(Step::SlideKeyWindow, [this] { Unlock(keyTouch, 0.567f); });
    On(Step::SlideWindow5, &Action82::SlideWindow5);
    On(Step::UseStick, &Action82::UseStick, MayFail);
    On(Step::ClickBox, &Action82::ClickBox);
    On(Step::UseHammer, &Action82::UseHammer, MayFail);
    On(Step::SlideStoneGun, &Action82::SlideStoneGun);
    On(Step::UseStoneGun, &Action82::UseStoneGun, MayFail);
    On(Step::ClickCarDoor, &Action82::ClickCarDoor);
    On(Step::UseKey, &Action82::UseKey, MayFail);
    On(Step::SlideGear, &Action82::SlideGear, MayFail);
  }

  // The lever can be pulled while the lock is whole, which ends in PeopleFright, so its hint waits
  // for the broken lock. For the listed items a hint waits while the item that carries the step is
  // still disabled; an empty reference is passed over.
  bool HoldsHint(int step) override {
    if (step == Step::UseKey) return !_carOpened;
    if (step == Step::SlideGear) return !_lockBroken;
    const std::array things{stickTouch, boxTouch, hammerTouch, keyWindowTouch, keyTouch};
    return std::ranges::any_of(things, [step](const Ref<InputItem>& thing) {
      return thing && thing->stepIndex == step && !thing->IsEnabled();
    });
  }

 private:
  void Unlock(Ref<InputItem> thing, float seconds) {
    // The item is captured by value, since the parameter is gone when the delay runs out.
    After(seconds, [thing] { SetTouchable(thing, true); });
  }

  /// Drops the tool on a target, where it plays its clip at a place of that target.
  bool WorkOn(Ref<Node> target, Vec2 at, std::string_view clip, float seconds) {
    // A refused drop returns before the tool is moved. Callers start their follow-up only on true,
    // with a delay as long as the clip.
    if (!DropOn(target)) return false;
    Place(target, at);
    Work(clip, seconds);
    return true;
  }

  // -- The way to the hammer
  void SlideWindow5() {
    // Touch goes off for a second, so the window cannot be slid again in the meantime.
    SetTouchable(window5Touch, false);
    Unlock(window5Touch, 1);
    SoundAfter(0.8f, "door");
  }

  void UseStick() {
    if (WorkOn(stickRect, {-52.5f, 91.4f}, "death", 0.4f)) After(0.4f, &Action82::UseStickEnd);
  }

  void UseStickEnd() {
    PlaySound("crash");
    boardSpine->Play("action");
    After(0.8f, [this] { boardSpine->node.SetActive(false); });
    Unlock(boxTouch, 0.8f);
  }

  void ClickBox() {
    PlaySound("chest");
    hammerTouch->node.SetActive(true);
    Unlock(hammerTouch, 0.667f);
  }

  // -- The lock
  void UseHammer() {
    if (!WorkOn(lockRect, {-54.9f, -2.7f}, "animation", 1)) return;
    // Set as the blow begins, 1.3 seconds before CarLockBroken, so that a key tried on the lock
    // meanwhile no longer starts its own clip there.
    _triggerLock = true;
    After(1, &Action82::UseHammerEnd);
  }

  void UseHammerEnd() {
    PlaySound("crash");
    lockSpine->Play("02_zasuo");
    After(0.3f, &Action82::CarLockBroken);
  }

  void CarLockBroken() {
    // With the hammer dropped at 0 and the lever pulled at 1.1 seconds, this runs at 1.3 and finds
    // the van gone: _lockBroken stays false and the pipes keep their parent.
    if (hasCarLeft) return;  // too late: the pipes go with it
    _lockBroken = true;
    carTrailSpine->Play("02_zasuo");
    Ease::Turn(carBarrier, -20);
    pipesGo->SetParent(pipeStayParent);
    pipesGo->SetIndex(0);
  }

  // -- The way to the key
  void SlideStoneGun() {
    ReleaseAll(m_InputItem->node);
    stoneGunArrow->SetActive(false);
    // One item serves two steps: the slide frees it, and the next tap picks it up.
    m_InputItem->Become(TouchType::Click, Step::GetStoneGun);
  }

  void UseStoneGun() {
    if (WorkOn(stoneGunRect, {110, -194}, "animation", 0.7f)) After(0.7f, &Action82::UseStoneGunEnd);
  }

  void UseStoneGunEnd() {
    PlaySound("whoosh");
    bird->Init(movePoints[0]->Position(), 40, "fly", "fly", {});
    SetTouchable(keyWindowTouch, true);
  }

  // -- The van
  void ClickCarDoor() {
    PlaySound("door");
    // A key dropped within these 0.4 seconds is refused, because UseKey passes this flag to
    // DropOn.
    After(0.4f, [this] { _carOpened = true; });
  }

  void UseKey() {
    // Tested before DropOn, so that trying the key on the lock does not use it up.
    if (LiesOn(lockRect)) {
      if (!_triggerLock) lockSpine->Play("01_dksb");
      return;
    }
    if (!DropOn(keyRect, _carOpened)) return;
    PlaySound("unlock");
    carSpine->Play("05_yaoshi");
    carSpine->Queue("running", true);
    exhaust->SetActive(true);
    _carStart = true;
  }

  void SlideGear() {
    PlaySound("switch");
    // Without the engine the lever just plays its clip. Done is not reached, so the step stays
    // open for another pull after UseKey.
    if (!_carStart) return carSpine->Play("04_shousha1");
    Done();
    Decide();
    hasCarLeft = true;
    carSpine->Play("07_shousha2");
    car->Play("leave");
    // The pipes are still on the trailer here, so nothing is released and the people run away
    // instead.
    if (!_lockBroken) return After(1.6f, &Action82::PeopleFright);
    Effect::Show("FX/Rubble", carBarrier, 0.7f);
    carBarrier->SetActive(false);
    ReleaseAll(pipesGo, {dropForce, 0});
    for (const Ref<People>& person : peoples) person->peopleTriggerEvent->SetActive(true);
  }

  void PeopleFright() {
    PlaySound("explosion");  // the van backfires
    Shake(5);
    for (const Ref<People>& person : peoples) person->Flee(movePoints[1], 1, 12);
  }

  float dropForce = Scene("dropForce", 400.0f);
  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // where the bird flies, and where the people run
  Ref<InputItem> stickTouch = Scene("stickTouch"), boxTouch = Scene("boxTouch");
  Ref<InputItem> hammerTouch = Scene("hammerTouch"), keyTouch = Scene("keyTouch");
  Ref<InputItem> window5Touch = Scene("window5Touch"), keyWindowTouch = Scene("keyWindowTouch");
  Ref<Node> stickRect = Scene("stickRect"), lockRect = Scene("lockRect");
  Ref<Node> stoneGunArrow = Scene("stoneGunArrow"), stoneGunRect = Scene("stoneGunRect");
  Ref<Node> keyRect = Scene("keyRect");
  Ref<Skeleton> boardSpine = Scene("boardSpine"), lockSpine = Scene("lockSpine");
  Ref<Skeleton> carSpine = Scene("carSpine"), carTrailSpine = Scene("carTrailSpine");
  Ref<Move> bird = Scene("bird");
  Ref<ClipPlayer> car = Scene("car");  // with its trailer
  Ref<Node> exhaust = Scene("exhaust"), carBarrier = Scene("carBarrier");
  Ref<Node> pipesGo = Scene("pipesGo"), pipeStayParent = Scene("pipeStayParent");

  bool _triggerLock = false, _lockBroken = false, _carOpened = false, _carStart = false, hasCarLeft = false;
};
COMPONENT(Action82);
