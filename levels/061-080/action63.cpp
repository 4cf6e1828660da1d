/*
 * Runs a level in which goods dragged into a cart are matched against what the guests have asked
 * for, and a match sets off a delivery. DeliverIfWished is the gate: a load, a ring of the bell
 * and a tap on the singer all lead to it, and isMoveFood locks the cart once it lets a ride begin.
 * The ride is a chain of walks, rolls and timers in which each leg starts the next. The first
 * ride, with milk, comes back down and unlocks the cart; the second, with popcorn, ends upstairs
 * and leaves it locked. StrikeMount can break in at any point, and OnHitMidFloor then cancels what
 * is left of the ride.
 */
#include "levelkit/level.h"

/// A waiter wheels what the guests of a karaoke lounge wish for up from the shop: milk, then popcorn. Over
/// the popcorn he quarrels with the singer, right under a mirror ball that a hammer can bring down.
class Action63 : public ActionModel {
 public:
  STEPS(Ling = 1, IceCub1, IceCub2, IceCub3, GetHummer, UseHummer, GetMicrophone, UseMicrophone, GetKey,
        UseKey, GetShovel, UseShover, Milk1 = 15, Milk2, Juice1, Juice2, Coffee1, Coffee2, CubWallL, CubWallR,
        chocolate, ChipsBlue, ChipsGreen, ChipsRed, Maize, GetPopcornShover, UsePopcornShover, MaizeBucket,
        People0Click)
  Action63() {
    for (const Step milk : {Step::Milk1, Step::Milk2}) Sells(milk, Milk);
    for (const Step juice : {Step::Juice1, Step::Juice2}) Sells(juice, Juice);
    for (const Step coffee : {Step::Coffee1, Step::Coffee2}) Sells(coffee, Coffee);
    Sells(Step::chocolate, Chocolate);
    Sells(Step::ChipsBlue, ChipsBlue);
    Sells(Step::ChipsGreen, ChipsGreen);
    Sells(Step::ChipsRed, ChipsRed);
    Sells(Step::MaizeBucket, Popcorn);
    On(Step::Ling, &Action63::Ring);
    On(Step::People0Click, &Action63::TapSinger);
    On(Step::UseKey, &Action63::Unlock, MayFail);
    On(Step::CubWallL, &Action63::OpenCabinet, MayFail);
    On(Step::Maize, &Action63::Pop, MayFail);
    On(Step::UseShover, &Action63::Scoop, MayFail);
    On(Step::UsePopcornShover, &Action63::FillBucket, MayFail);
    On(Step::UseMicrophone, &Action63::UseMicrophone, MayFail);
    On(Step::UseHummer, &Action63::StrikeMount, MayFail);
  }

 private:
  // The order must match `copies`, which is indexed by these values: Chocolate is 3 and so builds
  // "Action/Action063/chocolate".
  enum IceCubType { Milk, Juice, Coffee, Chocolate, ChipsBlue, ChipsGreen, ChipsRed, Popcorn };
  static constexpr std::array copies{"Milk",      "Juice",      "Coffee",   "chocolate",
                                     "chipsBlue", "chipsGreen", "chipsRed", "Popcorn"};
  // Waiter and cart share one speed, so that they keep together when they set off on the same leg.
  static constexpr float pace = 6;

  // -- The cart

  void Sells(Step step, IceCubType kind) {
    // MayFail because a drag can miss the cart or come during a ride; DragIceCub itself reports
    // the step once the goods are accepted.
    On(
        step, [=, this] { DragIceCub(kind); }, MayFail);
  }

  // Goods and other loose things move to `front` while dragged. Items from the bar are left under
  // the parent they have.
  void DragBegin() override {
    ActionModel::DragBegin();
    if (m_InputItem && m_InputItem->touchType == TouchType::Drag && !m_InputItem->isItem)
      m_InputItem->node.SetParent(front);
  }

  // Puts one thing at a time into the cart: the original on the shelf is hidden and a copy is
  // built in its place. Nothing is accepted during a ride, as the legs rely on the load staying
  // what it was when they began.
  void DragIceCub(IceCubType kind) {
    if (isMoveFood || !LiesOn(shopCarRect)) return;
    // Either milk finishes the step Milk1, so it does not matter which of the two was taken.
    kind == Milk ? Done(Step::Milk1) : Done();
    // Must come before backObj is overwritten, since it still names the shelf place of the
    // previous load.
    if (dragObj) SendBack(dragObj, backObj);
    backObj = m_InputItem->node;
    backObj->SetActive(false);
    shopCarCubType = kind;
    dragObj = Build(std::string("Action/Action063/") + copies[kind], shopCarPos);
    dragObj->SetLocalPosition(Vec2{float(Random::Int(-10, 10)), 0});
    PlaySound("drop-back");
    DeliverIfWished();
  }

  // Flies the replaced copy back for 0.2 seconds and then shows the original again. Both are
  // passed by value because the caller gives dragObj and backObj new values at once, while the
  // timer still needs the old ones.
  void SendBack(Ref<Node> copy, Ref<Node> original) {
    constexpr float flight = 0.2f;
    copy->SetParent(front);
    Ease::MoveTo(copy, original, 20);
    copy->Destroy(flight);
    // A counter and not a flag, since a quick player can have several things flying back together.
    // HoldsHint waits until it is 0.
    ++goodsInFlight;
    After(flight, [=, this] {
      original->SetActive(true);
      --goodsInFlight;
    });
  }

  // -- The wishes

  void Ring() {
    // Once the popcorn is upstairs there is nothing left to wish for, and the bell is dead.
    if (isGiveMaize) return;
    ling->Play("anniu_anxia");
    PlaySound("bell");
    After(1, [this] {
      peoples[1]->SetScaleX(false);
      ling->Play("anniu_tanqi");
    });
    // The same bell asks for milk on the first round and for popcorn after the milk has been
    // given.
    if (isGiveMilk) return WishForPopcorn();
    isClickMilk = true;
    peoples[1]->SetScaleX(true);
    peoples[1]->PlayFace(FaceType::Milk);
    DeliverIfWished();
  }

  // His tap counts as a wish only between the two deliveries. Before and after, it merely makes
  // him pull a face.
  void TapSinger() { isGiveMilk && !isGiveMaize ? WishForPopcorn() : peoples[0]->PlayFace(); }

  void WishForPopcorn() {
    isClickMaize = true;
    peoples[0]->PlayFace(FaceType::Popcorn2);
    DeliverIfWished();
  }

  // -- The delivery

  void DeliverIfWished() {
    // Wish and load may come in either order, and whichever is second starts the ride. With milk
    // loaded first, the bell sets isClickMilk and the cart leaves. Afterwards shopCarCubType is
    // still Milk, but isGiveMilk now demands Popcorn, so the same load cannot set off a second
    // ride.
    const bool isWished =
        isGiveMilk ? isClickMaize && shopCarCubType == Popcorn : isClickMilk && shopCarCubType == Milk;
    if (!isWished || std::exchange(isMoveFood, true)) return;
    Walk(pushPos, {this, &Action63::MoveDownDoor});
  }

  void Walk(Ref<Node> to, Callback<> then = {}) {
    peoples[2]->InitMove(to->Position(), pace, "walk2", "idle", std::move(then));
  }
  void Roll(Ref<Node> to, Callback<> then = {}) {
    shopCar->InitMoveNullSpine(to->Position(), pace, std::move(then));
  }

  /// The ride itself is hidden by the doors.
  void ComeOutAt(Ref<Skeleton> door) {
    // The waiter is set down at the other door rather than walked there. Every change of floor has
    // to pass through here, because isPeople2OnFloor1 later decides by which way he flees.
    peoples[2]->moveRoot->SetPosition(door->node.Position());
    isPeople2OnFloor1 = door == doorDown;
    door->Play("open");
    PlaySound("door");
  }

  void MoveDownDoor() {
    doorDown->Play("open");
    Roll(doorDown->node);
    // Only the walk carries the next leg; the cart rolls alongside without a callback.
    Walk(doorDown->node, {this, &Action63::MoveDownDoorEnd});
  }

  void MoveDownDoorEnd() {
    doorDown->Play("idle");
    After(1, &Action63::MoveUp);
  }

  // The cart comes out first and the waiter follows half a second later.
  void MoveUp() {
    ComeOutAt(doorUp);
    shopCar->node.SetPosition(doorUp->node.Position());
    Roll(upPos);
    After(0.5f, &Action63::PeopleMoveUpOut);
  }

  // Here the two rides part. isGiveMilk is still false on the milk ride, and the roll is given
  // again, this time with GiveMilk at its end. On the popcorn ride the cart just rolls on, while
  // waiter and singer walk under the ball. No leg leads from there to EndDelivery, so isMoveFood
  // stays set.
  void PeopleMoveUpOut() {
    if (!isGiveMilk) {
      Walk(upPushPos);
      return Roll(upPos, {this, &Action63::GiveMilk});
    }
    isGiveMaize = true;
    // microphoneRect is active only as long as the microphone has not been brought, so it has to
    // be read before the next line hides it. If it was never brought, the stand stays empty.
    microphoneOnStand->SetActive(!microphoneRect->IsActive());  // he puts it back
    microphoneRect->SetActive(false);
    peoples[0]->clickFaceType = FaceType::shengqi;
    Walk(upBallPos, {this, [this] { Quarrel(peoples[2], 2.5f); }});
    peoples[0]->InitMove(upBallPos2->Position(), pace, "walk2", "idle",
                         {this, [this] { Quarrel(peoples[0], 3); }});
  }

  // Called as each of the two arrives; at a count of 2 the hint for the ball appears. The
  // different pauses, 2.5 and 3 seconds, keep their angry faces from running in step.
  void Quarrel(Ref<People> person, float pause) {
    ++underBall;
    Every(0, pause, [person] {
      if (!person->isDeath) person->PlayFace(FaceType::shengqi);
    });
  }

  // Setting isGiveMilk turns the level over to the popcorn: from now on the bell, the singer's tap
  // and DeliverIfWished all mean the second wish.
  void GiveMilk() {
    isGiveMilk = true;
    shopCarPos->DestroyChildren();
    peoples[0]->clickFaceType = FaceType::Popcorn2;
    peoples[1]->clickFaceType = FaceType::Smile;
    peoples[1]->PlayFace();
    After(1, &Action63::MoveUpBack);
  }

  void MoveUpBack() {
    Walk(doorUp->node);
    // On the way back the cart's arrival, not the waiter's, leads on to the next leg.
    Roll(doorUp->node, {this, &Action63::MoveUpBackEnd});
  }

  void MoveUpBackEnd() {
    doorUp->Play("idle");
    After(1, &Action63::MoveDown);
  }

  void MoveDown() {
    ComeOutAt(doorDown);
    shopCar->node.SetPosition(doorDown->node.Position());
    // He first walks to parkPos beside the rolling cart, and leaves it for downStayPos only when
    // the cart has arrived.
    Roll(shopCarPoint, {this, [this] { Walk(downStayPos, {this, &Action63::EndDelivery}); }});
    Walk(parkPos);
  }

  void EndDelivery() {
    // Only now does the cart take goods again.
    isMoveFood = false;
    peoples[2]->SetScaleX(false);
    doorDown->Play("idle");
  }

  // -- The popcorn

  void Unlock() {
    // The key only frees the lock. The cabinet door is a step of its own, and OpenCabinet ignores
    // it until isCubWallLOpen is set.
    if (!DropOn(cubWallLock->node)) return;
    isCubWallLOpen = true;
    cubWallLock->Play("open");
    PlaySound("unlock");
  }

  void OpenCabinet() {
    if (!isCubWallLOpen) return;
    Done();
    cubWallL->Play("open");
  }

  void Pop() {
    if (!DropOn(maizeRect)) return;
    maize->SetActive(true);
    // The dragged maize is gone for good; the active `maize` node stands for it, and Scoop checks
    // that node.
    m_InputItem->node.Destroy();
  }

  void Scoop() {
    if (!DropOn(maizeRect, maize->IsActive())) return;
    aniChanzi->SetActive(true);
    // The full scoop appears after one second of scooping, and hints are held back until then.
    After(1, &Action63::ShowPopcornShover);
  }

  void ShowPopcornShover() {
    aniChanzi->SetActive(false);
    popcornShover->SetActive(true);
  }

  void FillBucket() {
    if (!DropOn(maizeBucket)) return;
    popcornInBucket->SetActive(true);
    // The bucket can be dragged to the cart as Popcorn once it has been filled.
    SetTouchable(maizeBucket, true);
  }

  // -- The microphone. Once the popcorn is there, the singer has other things on his mind.

  void UseMicrophone() {
    // Offering it to the grandmother only annoys her; whether the microphone is accepted is
    // settled by the next line.
    if (LiesOn(peoples[1]->moveRoot)) peoples[1]->PlayFace(FaceType::shengqi);
    if (!DropOn(microphoneRect, !isGiveMaize)) return;
    microphoneRect->SetActive(false);
    microphoneOnStand->SetActive(true);
    peoples[0]->InitMove(microphonePos->Position(), pace, "walk2", "idle", {this, &Action63::Sing});
  }

  void Sing() {
    // He takes it from the stand to sing, and PeopleMoveUpOut puts it back when the popcorn comes.
    microphoneOnStand->SetActive(false);
    peoples[0]->SetScaleX(true);
    peoples[0]->Play(AnimationType::Sing_Song, true);
  }

  // -- The ball. Whom it kills, the scene says.

  void StrikeMount() {
    if (!DropOn(lightRect)) return;
    Decide();
    Work("animation", 1);
    SoundAfter({0.3f, 0.6f, 0.95f}, "switch");
    // Matches the one second of hammering, so the ball comes loose with the last blow.
    After(1, &Action63::BallBroken);
  }

  void BallBroken() {
    lightRot->SetActive(false);
    // The ball can hit someone only while it falls, for the 0.45 seconds until OnHitMidFloor
    // switches the trigger off.
    ballTrigger->SetActive(true);
    lightTop->node.SetParent(front);  // while it hangs, the faces that people make show before it
    lightTop->Play("animation");
    After(0.45f, &Action63::OnHitMidFloor);
  }

  void OnHitMidFloor() {
    Shake(5);
    Effect::Show("FX/Shards", lightTop->node);
    ballTrigger->SetActive(false);
    peoples[1]->Startle();
    isMoveFood = true;  // nothing is delivered any more
    // These are the legs that After starts. Left pending, one of them would set the waiter down at
    // a door or send him on with the delivery while he flees. A new leg started by After belongs
    // in this list too.
    for (const auto leg :
         {&Action63::MoveUp, &Action63::PeopleMoveUpOut, &Action63::MoveUpBack, &Action63::MoveDown})
      Cancel(leg);
    // GiveMilk and MoveUpBackEnd wait for the cart to arrive, so it must not roll on.
    shopCar->Stop();
    if (peoples[0]->isDeath && peoples[2]->isDeath) return;
    doorUp->Play("open");
    peoples[0]->Flee(doorUp->node);
    // From the shop he runs straight out. From upstairs he has to reach the upper door first, and
    // FleeByLift brings him out below 0.4 seconds after it closes.
    if (isPeople2OnFloor1) {
      doorDown->Play("open");
      return peoples[2]->Flee(downOutPos);
    }
    peoples[2]->Flee(doorUp->node, 1.5f, 10, {this, &Action63::FleeByLift});
  }

  void FleeByLift() {
    doorUp->Play("idle");
    After(0.4f, [this] {
      ComeOutAt(doorDown);
      doorUp->Play("open");
      peoples[2]->Flee(downOutPos, 0, 12);
    });
  }

  // -- Hints

  int HelpIndex() override {
    enum { RingBell = 63001, LoadPopcorn = 63005, StrikeBall, LoadMilk = 63017 };
    // Must be asked before isMoveFood, which is still set from the popcorn ride; the other way
    // round, the hint for the ball, 63006, would never show.
    if (underBall == 2) return StrikeBall;
    // During a ride there is nothing to hint at.
    if (isMoveFood) return 0;
    if (isGiveMilk) return isClickMaize ? LoadPopcorn : RingBell;
    return isClickMilk ? LoadMilk : RingBell;
  }

  bool HoldsHint(int) override { return goodsInFlight > 0 || IsPending(&Action63::ShowPopcornShover); }

  Ref<Skeleton> ling = Scene("ling"), cubWallL = Scene("cubWallL"), cubWallLock = Scene("cubWallLock");
  Ref<Node> front = Scene("front");  // takes what is dragged, so that nothing hides it
  Ref<Move> shopCar = Scene("shopCar");
  Ref<Node> shopCarRect = Scene("shopCarRect"), shopCarPos = Scene("shopCarPos");
  Ref<Node> maizeRect = Scene("maizeRect"), maize = Scene("maize");  // the machine, and the popping in it
  Ref<Node> aniChanzi = Scene("aniChanzi"),
            popcornShover = Scene("popcornShover");  // the scoop at work, and full
  Ref<Node> maizeBucket = Scene("maizeBucket"), popcornInBucket = Scene("popcornInBucket");
  Ref<Skeleton> doorDown = Scene("doorDown"), doorUp = Scene("doorUp");
  Ref<Node> lightRect = Scene("lightRect"), lightRot = Scene("lightRot"), ballTrigger = Scene("ballTrigger");
  Ref<ClipPlayer> lightTop = Scene("lightTop");
  Ref<Node> microphoneRect = Scene("microphoneRect"), microphonePos = Scene("microphonePos");
  Ref<Node> microphoneOnStand = Scene("microphoneOnStand");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the singer, the grandmother, the waiter
  Ref<Node> shopCarPoint = Scene("shopCarPoint"), upPos = Scene("upPos"), downStayPos = Scene("downStayPos");
  // Where the waiter stands beside the cart: setting off, upstairs, and back in the shop.
  Ref<Node> pushPos = Scene("pushPos"), upPushPos = Scene("upPushPos"), parkPos = Scene("parkPos");
  Ref<Node> upBallPos = Scene("upBallPos"), upBallPos2 = Scene("upBallPos2"),
            downOutPos = Scene("downOutPos");

  // Any kind but Milk and Popcorn will do as a start, so that an empty cart fulfils no wish.
  IceCubType shopCarCubType = ChipsBlue;
  Ref<Node> dragObj, backObj;  // the copy in the cart, and the hidden thing on the shelf that it stands for
  int goodsInFlight = 0;
  // isMoveFood is set from the start of a ride until EndDelivery, and for good when the ball has
  // hit the floor.
  bool isMoveFood = false, isPeople2OnFloor1 = true, isCubWallLOpen = false;
  int underBall = 0;  // people who quarrel there
  // The isClick flags say that a wish is known. isGiveMilk is set when the milk has arrived,
  // isGiveMaize as soon as the waiter steps out upstairs with the popcorn.
  bool isClickMilk = false, isGiveMilk = false, isClickMaize = false, isGiveMaize = false;
};
COMPONENT(Action63);
