/*
 * Several independent chains set flags that come together when the cat leaps. Both skeletons in
 * the picture bring the painter over, the wool ball draws the cat out and frees the box with the
 * scissors, and water sends the model off her swing. The bell takes the cat up and the light marks
 * the fish; the later of the two starts the leap that bursts the balloons. How the painter's fall
 * ends is left to colliders, which report through OnTriggerEnterEvent and OnHitCatBag.
 */
#include "levelkit/level.h"

/// A painter who floats on balloons comes to look when the skeletons dance out of his picture. A cat on its
/// way to a goldfish bursts the balloons, and he had better land on his model than on the cat's food.
class ActionSpecial5 : public ActionModel {
 public:
  STEPS(GetFishSkeleton = 1, UseFishSkeleton, GetPot, UsePot, Bell, woolBall, Box, GetCut, UseCut, Paper,
        HidePaper, GetSkeleton, UseSkeleton, GetLight, UseLight, Swing)
  ActionSpecial5() {
    On(Step::UseFishSkeleton, &ActionSpecial5::UseFishSkeleton, MayFail);
    On(Step::UseSkeleton, &ActionSpecial5::UseSkeleton, MayFail);
    On(Step::woolBall, &ActionSpecial5::DragWoolBall, MayFail);
    On(Step::Box, &ActionSpecial5::ClickBox, MayFail);
    On(Step::UseCut, &ActionSpecial5::UseCut, MayFail);
    On(Step::UsePot, &ActionSpecial5::UsePot, MayFail);
    On(Step::Swing, &ActionSpecial5::ClickSwing);
    On(Step::Bell, &ActionSpecial5::ClickBell, MayFail);
    On(Step::UseLight, &ActionSpecial5::UseLight, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    peoples[1]->Play("swing", true);
  }

  /// The bell, too, can set off the leap: when the fish has been lit before.
  bool HoldsHint(int step) override {
    // Hints ask for more than the handlers do. Neither ClickBell nor UseLight tests isPeopleInMid,
    // so a player can set off the leap before the model is in place, but a hint does not lead
    // there.
    if (step == Step::Bell) return !isCatOut || !isPeopleInMid;
    if (step == Step::UseLight) return !isCatHigh || !isPeopleInMid || !isPeopleMovePaint;
    return paperPanel->staysOpen;
  }

  void OnTriggerEnterEvent(Collider&, Node& who) override { who.Get<People>()->Die(); }

  void OnHitCatBag(Collider&, Node& bag) {
    // The exchange sets the flag and tells whether it was set before, so a second contact does
    // nothing.
    if (std::exchange(isHitBag, true)) return;
    PlaySound("crash");
    catBag->Play("action");
    bag.Find("kibble")->SetActive(true);
    bag.Get<BoxCollider>()->SetEnabled(false);
    peoples[0]->Die();
    peoples[0]->moveRoot->tag.clear();  // he lies there, and strikes nobody who comes late
    After(1, &ActionSpecial5::PeopleSwingOut);
  }

 private:
  // -- The painting
  void UseFishSkeleton() {
    if (DropOn(fishSkeletonRect)) Fit(*fishSkeletonPaint);
  }

  void UseSkeleton() {
    if (DropOn(skeletonRect)) Fit(*skeletonPaint);
  }

  void Fit(Node& painted) {
    PlaySound("card-flip");
    painted.SetActive(true);
    // The skeletons may come in either order; the second to be fitted finds both active and starts
    // the dance.
    if (!fishSkeletonPaint->IsActive() || !skeletonPaint->IsActive()) return;
    paint->Play("action");
    paint->node.Add<HideObj>()->InitHide(1);
    peoples[0]->PlayFace(FaceType::wenhao);
    // The flag rises on arrival, so UseLight still refuses the light while he is on his way.
    peoples[0]->InitMove(peoplePaintPos->Position(), 6, "flying", "flying",
                         {this, [this] { isPeopleMovePaint = true; }});
  }

  // -- The way to the paper skeleton
  void DragWoolBall() {
    if (!DropOn(woolBallRect)) return;
    Place(woolBallRect);
    // Set at the drop, so the box opens while the cat is still walking off. The bell has to wait
    // for isCatOut at the end of that walk.
    isWoolBallMove = true;
    cat->Play("move2");
    cat->Queue("move");
    catMove->InitMoveNullSpine(catOutPos->Position(), 6, {this, &ActionSpecial5::CatMoveOutEnd});
  }

  void CatMoveOutEnd() {
    isCatOut = true;
    cat->Play("playing", true);
  }

  void ClickBox() {
    if (!isWoolBallMove) return;
    Done();
    PlaySound("chest");
    box->Play("action");
    cut->SetActive(true);
  }

  void UseCut() {
    if (!DropOn(paperSkeletonRect, paperPanel->IsOpen())) return;
    const Ref<Node> scissors = Work("cutMove", 1);
    scissors->SetPosition(paperSkeletonRect->Position());
    scissors->GetBelow<Skeleton>()->Play("jiandao_jian", true);
    PlaySound("rope-cut");
    // The panel has to stay open for the cut, and HoldsHint keeps back most hints meanwhile.
    // CutEnd clears this before it closes the panel for good.
    paperPanel->staysOpen = true;
    After(1, &ActionSpecial5::CutEnd);
  }

  void CutEnd() {
    paperShow->Play("cut");
    paperCut->SetActive(true);
    GiveItem(skeletonItem);
    paperPanel->staysOpen = false;
    paperPanel->closeClip = "close2";
    After(0.5f, [this] { paperPanel->CloseForGood(); });
  }

  // -- The model
  void UsePot() {
    // Watering the flowers sets no flag, so it does not use up the one watering of the model. Her
    // jump at 3.5 s comes after the 2.5 s of pouring.
    if (LiesOn(flowerPotRect)) return FallOutWater(waterPos1);
    if (!DropOn(peopleOnSwing, !isFalledPeople)) return;
    isFalledPeople = true;
    FallOutWater(waterPos2);
    After(2.5f, [this] { peoples[1]->PlayFace(FaceType::wenhao); });
    After(3.5f, &ActionSpecial5::PeopleJumpDown);
  }

  void FallOutWater(Ref<Node> place) {
    PlaySound("splash");
    const Ref<Node> can = Work("05_huasa_anim", 2.5f);
    Place(place);
    can->Find("02")->SetActive(true);
  }

  void ClickSwing() {
    swing->Play("action_c05");
    if (!isPeopleJumpDown) peoples[1]->PlayFace(FaceType::wenhao);
  }

  // Shared by the jump after the water and the flight after the cat's bag is hit. Either way
  // ClickSwing stops playing her face.
  void LeaveSwing() {
    isPeopleJumpDown = true;
    peoples[1]->node.SetParent(jumpDownPos);
    peoples[1]->node.SetLocalRotation(0);
  }

  void PeopleJumpDown() {
    LeaveSwing();
    peoples[1]->InitMove(jumpDownPos->Position(), 30, "idle", "idle", {this, &ActionSpecial5::MoveToMid});
  }

  void MoveToMid() {
    peoples[1]->InitMove(movePos->Position(), 6, "walk2", "idle", {this, [this] { isPeopleInMid = true; }});
  }

  void PeopleSwingOut() {
    LeaveSwing();
    peoples[1]->Flee(jumpDownPos, 1, 30, {this, [this] { peoples[1]->Flee(outPos, 0); }});
  }

  // -- The cat's way up, and across
  void ClickBell() {
    PlaySound("bell");
    bell->Play("action");
    // The bell rings regardless, but a cat that is not out or is busy does not answer. The hop to
    // CatFloorMid leaves isCatBusy clear, so another ring starts it afresh.
    if (!isCatOut || isCatBusy) return;
    Done();
    CatJump(0.2f, CatFloorMid, 20, &ActionSpecial5::CatJumpHigh);
  }

  /// It crouches for a moment first. A new jump takes the place of one that has not begun.
  void CatJump(float delay, Ref<Node> to, float speed, void (ActionSpecial5::*landed)()) {
    cat->Play("jump");
    // Stop deals with a move under way and Cancel with a crouch, so that an earlier jump's landing
    // does not run in the middle of the new one.
    catMove->Stop();
    Cancel(takeOff);
    takeOff = After(delay, [=, this] { catMove->InitMoveNullSpine(to->Position(), speed, {this, landed}); });
  }

  void CatJumpHigh() {
    // A cat that has been high before goes no further than CatFloorMid. isCatHigh stays set, so
    // lighting the fish still starts the leap from there.
    if (isCatHigh) return CatRests();
    isCatBusy = true;
    CatJump(0.2f, catFloorHigh, 42, &ActionSpecial5::CatJumHighEnd);
  }

  void CatJumHighEnd() {
    isCatHigh = true;
    CatRests();
    // With the light used before the bell, the fish is already lit and the leap starts here. In
    // the other order UseLight starts it. That is why UseLight is finished in CatJumpPeople and
    // not at the drop.
    if (fishLight->IsActive()) CatJumpPeople();
  }

  void CatRests() {
    isCatBusy = false;
    cat->Play("playing", true);
  }

  void UseLight() {
    const Vec3 spot = m_InputItem->node.LocalPosition();
    // The limits are in the coordinates of the item's parent: (-400, -100) lies on the fish,
    // (-300, -100) is too far right.
    const bool isOnFish = spot.x >= -480 && spot.x <= -330 && spot.y >= -160 && spot.y <= -26;
    if (!isOnFish || !isPeopleMovePaint || isCatJumpFish) return;
    fishLight->SetActive(true);
    if (isCatHigh) CatJumpPeople();
  }

  void CatJumpPeople() {
    Done(Step::UseLight);
    Decide();
    // isCatJumpFish stays set and shuts out further lights, while isCatBusy keeps the bell from
    // calling the cat until CatRests clears it at the fish.
    isCatJumpFish = isCatBusy = true;
    PlaySound("whoosh");
    CatJump(0.1f, catPeoplePos, 40, &ActionSpecial5::CatJumpFish);
  }

  void CatJumpFish() {
    Effect::Show("Action/Action1005/Burst", catPeoplePos);
    balloons->SetActive(false);
    peoples[0]->SetScaleX(false);
    peoples[0]->Fall();
    if (isPeopleInMid) peoples[1]->Play(AnimationType::LookUp);
    CatJump(0.1f, catFishPos, 40, &ActionSpecial5::CatRests);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the painter, his model
  Ref<Skeleton> paint = Scene("paint");
  Ref<Node> fishSkeletonRect = Scene("fishSkeletonRect"), skeletonRect = Scene("skeletonRect");
  Ref<Node> fishSkeletonPaint = Scene("fishSkeletonPaint"), skeletonPaint = Scene("skeletonPaint");
  Ref<Node> peoplePaintPos = Scene("peoplePaintPos"), balloons = Scene("balloons");
  Ref<Node> woolBallRect = Scene("woolBallRect"), cut = Scene("cut"), paperCut = Scene("paperCut");
  Ref<Panel> paperPanel = Scene("paperPanel");
  Ref<Skeleton> box = Scene("box"), paperShow = Scene("paperShow");
  Ref<Node> paperSkeletonRect = Scene("paperSkeletonRect"), skeletonItem = Scene("skeletonItem");
  Ref<Node> flowerPotRect = Scene("flowerPotRect"), peopleOnSwing = Scene("peopleOnSwing");
  Ref<Node> waterPos1 = Scene("waterPos1"), waterPos2 = Scene("waterPos2");
  Ref<Node> jumpDownPos = Scene("jumpDownPos"), movePos = Scene("movePos"), outPos = Scene("outPos");
  Ref<Skeleton> swing = Scene("swing"), bell = Scene("bell"), cat = Scene("cat"), catBag = Scene("catBag");
  Ref<Move> catMove = Scene("catMove");
  Ref<Node> catOutPos = Scene("catOutPos"), CatFloorMid = Scene("CatFloorMid");
  Ref<Node> catFloorHigh = Scene("catFloorHigh"), catPeoplePos = Scene("catPeoplePos");
  Ref<Node> catFishPos = Scene("catFishPos"), fishLight = Scene("fishLight");

  Timer takeOff;
  bool isPeopleMovePaint = false, isFalledPeople = false, isPeopleJumpDown = false, isPeopleInMid = false;
  bool isWoolBallMove = false, isCatOut = false, isCatHigh = false, isCatJumpFish = false, isHitBag = false;
  bool isCatBusy = false;  // on a jump that the bell does not call it back from
};
COMPONENT(ActionSpecial5).Offers("OnHitCatBag", &ActionSpecial5::OnHitCatBag);
