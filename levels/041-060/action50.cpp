/*
 * Plays a chain of timed scenes in which one stage opens the way to the next. Three things in
 * their right slots uncover the button, the button drives the thieves down to the hall, and the
 * fallen cloth exposes them. The cloth may fall before or after the first thief arrives, so
 * People1Hide and SlideCloth each handle one order; both lead to PoliceShoot, which fires once. A
 * stone from the chandelier kills the officer if it hits him before any has touched the floor;
 * otherwise he flees.
 */
#include "levelkit/level.h"

/// Opens when the first one runs up to it.
class Action50_ExitDoor : public ContactListener {
 public:
  void TriggerEntered(Collider& other) override {
    // The tag is tested first, so a collider that is not one of the people leaves triggerOnce
    // unset and the door still to be opened.
    if (other.node.tag != "people" || std::exchange(triggerOnce, true)) return;
    PlaySound("door");
    exitDoorSpine->Play("animation");
  }

 private:
  Ref<Skeleton> exitDoorSpine = Scene("exitDoorSpine");
  bool triggerOnce = false;
};
COMPONENT(Action50_ExitDoor);

/// Three thieves browse a museum, until the button behind a puzzle shelf shows them the mummy. They hide
/// behind a curtain in the hall; pull it down, and the officer steps under the chandelier to shoot.
class Action50 : public ActionModel {
 public:
  STEPS(SlidePullRod = 1, GetItem, UseApple, UseClock, UseSpoon, ClickBucket, ClickControlBtn, SlideCloth,
        CutLine, GetApple, GetClock, GetSpoon)
  Action50() {
    On(Step::SlidePullRod, &Action50::SlidePullRod);
    On(Step::GetItem, &Action50::TakeItem);
    // Each exhibit brings its own pair of steps, so the loop binds them from the table; a new row
    // needs no further binding here.
    for (const Exhibit& exhibit : exhibits) {
      On(exhibit.get, &Action50::TakeItem);
      On(exhibit.use, &Action50::PlaceItem, MayFail);
    }
    On(Step::ClickControlBtn, &Action50::ClickControlBtn);
    On(Step::SlideCloth, &Action50::SlideCloth, MayFail);
    On(Step::CutLine, &Action50::LightFall);
  }

  bool IsPreHelpFinish(int step) override {
    for (const ItemType type : {Apple, Clock, Spoon}) {
      if (step == exhibits[type].use) return IsRight(type);
      // A thing that already lies in its right slot needs no fetching, even though it is not in
      // the bar.
      if (step == exhibits[type].get) return isTaken[type] || IsRight(type);
    }
    return ActionModel::IsPreHelpFinish(step);
  }
  /// One hint serves for a thing wherever it lies.
  bool Passes(int step, int hinted) const override {
    // GetItem does not say which thing was touched, so the item itself is asked and its own get
    // step is compared with the hint.
    if (step == Step::GetItem) return hinted == exhibits[TypeOf(m_InputItem)].get;
    return step == hinted;
  }
  bool HoldsHint(int step) override {
    // The chandelier waits for the officer to stand beneath it, and the cloth for the first thief
    // to be behind it. These tests hold back only the hints; LightFall itself does not ask where
    // he is.
    if (step == Step::CutLine) return !isUnderLight;
    return step == Step::SlideCloth && !isPeople1Hidden;
  }

  /// A stone has hit the officer. If he was running up, his pistol goes off all the same.
  void OnTriggerEnterEvent(Collider& stone, Node&) override {
    // Once a stone has touched the floor the officer is on his way out, and later hits no longer
    // count.
    if (isStoneOnFloor) return;
    Effect::Show("FX/Shards", stone.node);
    officer->Die();
    if (isPeople1Hidden && isClothFallen) PoliceShoot();
  }

  void CollideFloor(Collider& stone, Node&) {
    if (std::exchange(isStoneOnFloor, true)) return;
    Effect::Show("FX/Shards", stone.node);
    officer->Flee(escape, 1, 12);
  }

 private:
  enum ItemType { Apple, Clock, Spoon };
  struct Exhibit {
    const char* name;
    Step get, use;
  };
  // The rows must keep the order of ItemType, which serves as their index.
  static constexpr Exhibit exhibits[] = {{"apple", Step::GetApple, Step::UseApple},
                                         {"clock", Step::GetClock, Step::UseClock},
                                         {"spoon", Step::GetSpoon, Step::UseSpoon}};
  // The item ids run on in the order of ItemType: 50001 gives Apple (0) and 50003 gives Spoon (2).
  static ItemType TypeOf(Ref<InputItem> item) { return ItemType(item->itemId - 50001); }

  // -- The camera, which shows where each thing belongs
  void SlidePullRod() {
    const bool isLeft = m_InputType == InputType::Left;
    // Steps round the targets 1 to 3, up for right and down for left. From 1, left gives (1 + 1) %
    // 3 + 1 = 3 and right gives 1 % 3 + 1 = 2; from 3, right gives 1. The old value is kept
    // because the camera clip is named after both ends of the move.
    const int before = std::exchange(curTarget, (curTarget + (isLeft ? 1 : 0)) % 3 + 1);
    PlaySound("switch");
    pullRodSpine->Play(isLeft ? "left" : "right");
    cameraAnim->Play(Join("action50_camera_", before, "-", curTarget));
    After(0.2f, [this] { screenSpine->Play(std::to_string(curTarget), true); });
  }

  // -- The shelf. What lies in a slot is its child.
  bool IsRight(ItemType type) const {
    // An empty slot yields no item and so counts as wrong.
    const Ref<InputItem> item = rightSlots[type]->GetBelow<InputItem>();
    return item && TypeOf(item) == type;
  }

  void TakeItem() { ToBar(m_InputItem); }
  void ToBar(Ref<InputItem> item) {
    isTaken[TypeOf(item)] = true;
    GiveItem(item->node);
  }

  /// Under a hint only the right slot takes the thing, and gives up what it holds.
  void PlaceItem() {
    const ItemType type = TypeOf(m_InputItem);
    // Without a hint only an empty slot takes the thing, right or wrong. If no slot fits, the
    // method ends with nothing changed.
    const auto slot = std::ranges::find_if(itemRect, [&](const Ref<Node>& one) {
      return LiesOn(one) && (Hints().isHelping ? one == rightSlots[type] : one->ChildCount() == 0);
    });
    if (slot == itemRect.end()) return;
    // Looked up before Place adds a second item to the slot, when the search could find the
    // newcomer instead.
    const Ref<InputItem> other = (*slot)->GetBelow<InputItem>();
    const Ref<Node> placed = Place(*slot);
    placed->SetName(exhibits[type].name);
    // Once placed, the thing answers to a click with its own get step, so a wrong choice can be
    // picked up again.
    placed->Get<InputItem>()->Become(TouchType::Click, exhibits[type].get);
    isTaken[type] = false;
    PlaySound("tap");
    if (other) ToBar(other);
    // A wrong slot keeps the thing but does not complete the step.
    if (*slot == rightSlots[type]) Done();
    if (IsRight(Apple) && IsRight(Clock) && IsRight(Spoon)) ClothDoorOpen();
  }

  // -- The button
  void ClothDoorOpen() {
    // The shelf is locked once solved, so that nothing can be taken out while the doors move.
    for (const Ref<Node>& slot : rightSlots) SetTouchable(slot, false);
    PlaySound("unlock");
    SlideDoors(-80, 89);
    clothAnim->Play("action50_cloth");
    SetTouchable(controlImg, true);
  }

  void SlideDoors(float left, float right) {
    Ease::MoveTo(leftDoor, Vec2{left, 0});
    Ease::MoveTo(rightDoor, Vec2{right, 0});
  }

  void ClickControlBtn() {
    isControlClicked = true;
    PlaySound("door");
    controlImg->SetSprite(LoadSprite("Texture/mission_21/21_anniu"));
    for (const Ref<Skeleton>& door : doorSpine) door->Play("animation");
    // The doors come back by 40 on each side, from -80 and 89, and so stay partly open.
    SlideDoors(-40, 49);
    After(0.5f, &Action50::PeopleFright);
  }

  // -- The thieves
  void PeopleFright() {
    SetTouchable(puzzleTouch, true);
    // The thief is captured by value, because the loop's reference is gone by the time he reaches
    // the stairs.
    for (const Ref<People>& thief : thieves)
      thief->Flee(stairs, 0.5f, 12, {this, [this, thief] { PeopleGotoFirstFloor(thief); }});
  }

  void PeopleGotoFirstFloor(Ref<People> thief) {
    thief->node.SetActive(false);
    // The early ones wait out of sight until the last is down; then all three enter the hall one
    // after another. Only the first reports his arrival, so isPeople1Hidden says nothing of the
    // other two.
    if (++firstFloorCount < thieves.size()) return;
    PlaySound("door");
    exitDoorSpine[1]->Play("animation");
    After(0.5f, [this] { RunToCloth(0, {this, &Action50::People1Hide}); });
    After(0.7f, [this] { RunToCloth(1, {}); });
    After(1, [this] { RunToCloth(2, {}); });
  }

  void RunToCloth(int who, Callback<> arrived) {
    People& thief = *thieves[who];
    thief.node.SetPosition(hallDoor->Position());
    // Clears any offset that moveRoot has gathered, so that he starts exactly at the hall door.
    thief.moveRoot->SetLocalPosition({});
    thief.node.SetActive(true);
    thief.InitMove(hidingPlaces[who]->Position(), 12, "run2", "", std::move(arrived));
  }

  void People1Hide() {
    // If the cloth is already down there is nowhere to hide, and the officer shoots from where he
    // stands.
    isPeople1Hidden = !isClothFallen;
    if (isPeople1Hidden) return;
    officer->PlayFace(FaceType::tanhao);
    PoliceShoot();
    After(1.8f, &Action50::LookAtHisWork);
  }

  // -- The cloth
  void SlideCloth() {
    // Under a hint the cloth must not fall too early, or the officer would shoot without first
    // stepping under the chandelier.
    if (Hints().isHelping && !isPeople1Hidden) return;
    SetTouchable(clothSpine, false);
    if (!isControlClicked) {
      clothSpine->Play("loser");
      // Before the button has been pressed the cloth only twitches, and can be pulled again
      // afterwards. Once it really falls, its touch stays off.
      After(0.233f, [this] { SetTouchable(clothSpine, true); });
      return;
    }
    Done();
    isClothFallen = true;
    PlaySound("whoosh");
    clothSpine->Play("animation");
    // With nobody behind it yet, the rest is left to People1Hide, which finds isClothFallen set.
    if (isPeople1Hidden) After(0.4f, &Action50::PeopleFright2);
  }

  void PeopleFright2() {
    for (const Ref<People>& thief : thieves) thief->Startle();
    After(1, [this] {
      for (const Ref<People>& thief : thieves) thief->InitMove(hallDoor->Position(), 10, "run", "");
    });
    officer->PlayFace(FaceType::tanhao);
    After(0.5f, &Action50::PoliceChase);
  }

  // -- The officer
  void PoliceChase() {
    officer->InitMove(shootingPlace->Position(), 15, "run2", "", {this, &Action50::ShootUnderLight});
  }

  void ShootUnderLight() {
    isUnderLight = true;
    PoliceShoot();
  }

  /// With the cloth down before they came, he has shot them from where he stood.
  void LookAtHisWork() {
    officer->InitMove(shootingPlace->Position(), 6, {this, [this] { isUnderLight = true; }});
  }

  void PoliceShoot() {
    // Reached from the chase, from a stone's hit and from People1Hide, so hasShot lets only one
    // shot through. The test for fleeing comes first, so an officer on the run does not use it up.
    if (officer->IsFleeing() || std::exchange(hasShot, true)) return;
    officer->SetScaleX(true);
    officer->IdleType = AnimationType::Idle;
    officer->Play(AnimationType::Attack);
    After(0.8f, [this] { bulletEffect->SetActive(true); });
    After(0.9f, [this] {
      for (const Ref<People>& thief : thieves) thief->Die();
    });
  }

  void LightFall() {
    Decide();
    PlaySound("bell");
    lightSpine->Play("motion");
    // The stones come loose a second into the motion; OnTriggerEnterEvent and CollideFloor decide
    // the rest by which is called first.
    After(1, [this] { ReleaseAll(stoneRigs, {-200, -200}, {200, 0}); });
  }

  Ref<People> officer = Scene("officer");
  std::vector<Ref<People>> thieves = Scene("thieves");
  std::vector<Ref<Node>> hidingPlaces = Scene("hidingPlaces");
  Ref<Node> stairs = Scene("stairs"), hallDoor = Scene("hallDoor");
  Ref<Node> shootingPlace = Scene("shootingPlace"), escape = Scene("escape");
  Ref<ClipPlayer> cameraAnim = Scene("cameraAnim");
  Ref<Skeleton> screenSpine = Scene("screenSpine"), pullRodSpine = Scene("pullRodSpine");
  std::vector<Ref<Node>> itemRect = Scene("itemRect");
  std::vector<Ref<Node>> rightSlots = Scene("rightSlots");  // by ItemType
  Ref<Node> leftDoor = Scene("leftDoor"), rightDoor = Scene("rightDoor");
  Ref<ClipPlayer> clothAnim = Scene("clothAnim");  // the frame of these doors
  Ref<Image> controlImg = Scene("controlImg");
  std::vector<Ref<Skeleton>> doorSpine = Scene("doorSpine"), exitDoorSpine = Scene("exitDoorSpine");
  Ref<Node> puzzleTouch = Scene("puzzleTouch");
  Ref<Skeleton> clothSpine = Scene("clothSpine");
  Ref<ClipPlayer> lightSpine = Scene("lightSpine");
  Ref<Node> stoneRigs = Scene("stoneRigs"), bulletEffect = Scene("bulletEffect");
  int curTarget = 1;
  // Whether each thing is in the bar, by ItemType: ToBar sets it and PlaceItem clears it.
  std::array<bool, 3> isTaken{};
  size_t firstFloorCount = 0;
  bool isControlClicked = false, isPeople1Hidden = false, isClothFallen = false;
  bool isUnderLight = false, hasShot = false, isStoneOnFloor = false;
};
COMPONENT(Action50).Offers("CollideFloor", &Action50::CollideFloor);
