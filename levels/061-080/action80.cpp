/*
 * Leads from a search for bullets to a shooting gallery seen through a rifle's sight, and from
 * there to a scene that mostly runs by itself. Shots go through Gunsight to HitTarget until the
 * pipe breaks; timers then carry on from HitWaterPipe through PeopleDie2 to the closing of the
 * sight, where HideGunsightEnd starts WindowBroken. The thief moves by callbacks through Enter,
 * PeopleMoveBox and BreakFloor, and waits in the house if the painting still hangs. HitIronMan
 * settles the result, which depends on whether the armour was given the pistol in time.
 */
#include "levelkit/level.h"
#include "levelkit/people/soul.h"

/// Two shots burst the pipe under a shower across the street, and the flood drives a thief off his terrace.
/// On his way to the gold he drops through the floor onto a suit of armour, whose pistol finds the guard.
class Action80 : public ActionModel {
 public:
  STEPS(CubDoor = 1, Pic, GetHummer, UseHummer, GetBullet, UseBullet, Gunsight, GetGun, UseGun, Gun, GunClose)
  Action80() {
    // MayFail goes with handlers that can end without success. ClickCubDoor, for one, reaches Done
    // just for the door that hides the hammer, so other doors leave the step open.
    On(Step::CubDoor, &Action80::ClickCubDoor, MayFail);
    On(Step::UseHummer, &Action80::UseHummer, MayFail);
    On(Step::UseBullet, &Action80::UseBullet, MayFail);
    On(Step::Gun, &Action80::ClickGun);
    On(Step::Gunsight, &Action80::Gunsight, MayFail);
    On(Step::Pic, &Action80::DragPic);
    On(Step::UseGun, &Action80::UseGun, MayFail);
  }

  /// From the burst of the pipe to that of the window the player only watches.
  void DoStep(int step) override {
    if (!IsFlooding()) ActionModel::DoStep(step);
  }

  // The first hit on the pipe already calls Done, though a second is needed, so this step is
  // judged by the broken pipe instead.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::Gunsight) return isWaterPipeBroken;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::GetHummer) return IsPending(&Action80::DropHummer);
    if (step == Step::GetBullet) return !isRightBrickBroken;
    if (step == Step::Gun) return bulletNum == 0;
    if (step == Step::Gunsight) return bulletNum == 0 || Ease::IsEasing(gunsight->node);
    // With the painting aside, the thief is on his way to the hole over the armour.
    if (step == Step::GetGun || step == Step::UseGun) return isPicOpen && effectWindow->IsActive();
    return false;
  }

  // A new drag stops the glide that DragEnd began; otherwise the easing and the finger would both
  // move the crosshair.
  void DragBegin() override {
    ActionModel::DragBegin();
    Ease::Halt(gunsight->node);
  }

  /// The crosshair springs back, whether the rifle has fired or not.
  void DragEnd() override {
    ActionModel::DragEnd();
    if (IsGunsight()) Ease::MoveTo(gunsight->node, restingAim, 8);
  }

  void SightOpens() {
    Every(0, 3.5f, &Action80::PeopleShowXin);
    if (isBulletFit) ShowCartridges("idle_blue");
  }

  void SightCloses() { Cancel(&Action80::PeopleShowXin); }

  // Closing the sight before the flood passes here without effect. WindowBroken ends the flooding
  // state by showing effectWindow, so a later close cannot send the thief off again.
  void HideGunsightEnd() {
    if (IsFlooding()) WindowBroken();
  }

  void HitIronMan(Collider&, Node&) {
    // Only the first contact counts. The flag also closes UseGun, so isIronHaveGun is the same for
    // the clip chosen here and for DownPeopleStateRefresh 0.3 seconds later.
    if (std::exchange(isHitIronMan, true)) return;
    Decide();
    PlaySound("crash");
    ironMan->Play(isIronHaveGun ? "Fall_down" : "Fall_down2");
    if (isIronHaveGun) After(0.4f, [this] { gunShootEffect->SetActive(true); });
    peoples[0]->Die();
    After(0.3f, &Action80::DownPeopleStateRefresh);
  }

 private:
  // Must match the number of entries in gunBullet, whose slots are indexed from 0 to magazine - 1.
  static constexpr int magazine = 4;

  bool IsGunsight() { return ActionModel::IsPreHelpFinish(int(Step::Gun)); }
  // True from the second hit on the pipe until WindowBroken shows effectWindow; DoStep passes no
  // step on in between.
  bool IsFlooding() const { return isWaterPipeBroken && !effectWindow->IsActive(); }

  // -- The way to the bullets
  void ClickCubDoor() {
    PlaySound("door");
    m_InputItem->node.Get<Skeleton>()->Play("kai");
    SetTouchable(m_InputItem, false);
    if (m_InputItem != hummerDoor) return;
    Done();
    After(0.3f, &Action80::DropHummer);
  }

  void DropHummer() {
    hummer->SetScale(1);
    ReleaseAll(hummer);
    SetTouchable(hummer, true);
  }

  void UseHummer() {
    if (IsGunsight()) return;
    const bool isBrickLeft = LiesOn(brickLeftRect);
    if (!isBrickLeft && !DropOn(brickRightRect)) return;
    Work("animation", 1);
    // The side is decided at the drop and captured by value, because the brick breaks a second
    // later, when the hammer may lie elsewhere.
    After(1, [this, isBrickLeft] { BrokenBrick(isBrickLeft); });
  }

  void BrokenBrick(bool isLeft) {
    if (std::exchange(isLeft ? isLeftBrickBroken : isRightBrickBroken, true)) return;
    PlaySound("crash");
    const Ref<Node> brick = isLeft ? brickLeftPart : brickRightPart;
    SetTouchable(brick, false);
    ReleaseAll(brick, {-300, 0}, {300, 300});
    brick->Add<HideObj>()->InitHide(1);
    if (!isLeft) SetTouchable(bulletEvent, true);
  }

  // -- The rifle
  void UseBullet() {
    if (!DropOn(gunRect, !IsGunsight())) return;
    PlaySound("unlock");
    // A warning still under way would turn the new cartridges red, so it is stopped first. Setting
    // isBulletFit below also changes what follows an empty magazine: from now on the rifle refills
    // itself.
    Cancel(emptySign);
    bulletsWanted->SetActive(false);
    isBulletFit = true;
    bulletNum = magazine;
  }

  void ClickGun() {
    if (bulletNum > 0) buildInSide->Open();
  }

  void PeopleShowXin() { peoples[2]->PlayFace(FaceType::xin); }

  void ShowCartridges(std::string_view clip, bool isLoop = false) {
    for (const Ref<Skeleton>& cartridge : gunBullet) {
      cartridge->node.SetActive(true);
      cartridge->Play(clip, isLoop);
    }
  }

  void Gunsight() {
    if (bulletNum == 0) return;
    PlaySound("explosion");
    HitTarget();
    gunsight->Play("action");
    SpendCartridge();
  }

  bool Aims(Ref<Node> target) const { return Gutil::IsRectTransformOverlap(gunSightRect, target); }

  // The first match wins, so the order decides when the crosshair touches several targets. A dead
  // duck is passed over, and a shot at its place can reach whatever is tested after it.
  void HitTarget() {
    if (Aims(MirrorRect)) {
      CreateBulletHole("Action/Action080/GunMirror");
    } else if (!isDuckDeath && Aims(duck->node)) {
      isDuckDeath = true;
      duck->Play("death");
    } else if (Aims(waterPipe->node)) {
      Done();
      HitWaterPipe();
    } else if (Aims(towel->node)) {
      towel->Play("sheji");
    } else if (Aims(window)) {
      CreateBulletHole("Action/Action080/GunOrange");
      peoples[2]->PlayFace(FaceType::wenhao);
    } else {
      CreateBulletHole("Action/Action080/GunHoleWhite");
    }
  }

  void CreateBulletHole(const std::string& resource) {
    const Ref<Node> hole = Gutil::InstanceGameObject(resource, gunHoleRoot);
    hole->SetPosition(gunSightRect->Position());
    hole->Add<HideObj>()->InitHide(0.5f);
  }

  void SpendCartridge() {
    // With a fitted magazine bulletNum runs 4, 3, 2, 1, so the slots emptied are 0, 1, 2, 3. The
    // single round at the start takes slot 0 directly, since 4 - 1 would pick slot 3.
    gunBullet[isBulletFit ? magazine - bulletNum : 0]->Play("blue_disappear");
    if (--bulletNum > 0) return;
    if (isBulletFit)
      After(0.6f, [this] { FitBullet(magazine - 1); });
    else
      emptySign = After(0.6f, [this] { BulletNull(); });
  }

  void BulletNull() {
    ShowCartridges("red_appear", true);
    emptySign = After(1, [this] { ShowCartridges("idle_red"); });
  }

  // Refills from slot 3 down to slot 0, one every 0.3 seconds. bulletNum stays 0 until the last is
  // in, so Gunsight refuses to fire for 0.6 + 3 * 0.3 = 1.5 seconds.
  void FitBullet(int fitIndex) {
    gunBullet[fitIndex]->Play("idle_blue");
    if (fitIndex == 0)
      bulletNum = magazine;
    else
      After(0.3f, [this, fitIndex] { FitBullet(fitIndex - 1); });
  }

  // -- The shower
  void HitWaterPipe() {
    // One hit only damages the pipe. As the rifle starts with a single round, the second hit has
    // to come from the bullets behind the right brick.
    if (++hitWaterPipeTimes == 1) return waterPipe->Play("2_sheji");
    waterPipe->Play("4_qiehuan");
    isWaterPipeBroken = Hints().isHelpWaitTime = true;
    Cancel(&Action80::PeopleShowXin);
    waterShoot->SetActive(true);
    peopleShadown->SetActive(false);
    peoples[2]->Play(AnimationType::Flying);
    peoples[2]->Fall({0, 3000});
    After(0.5f, &Action80::PeopleDie2);
  }

  void PeopleDie2() {
    gunsight->node.SetActive(false);
    waterShoot->SetActive(false);
    flood->SetActive(true);
    Effect::Show("FX/Rubble", bump, 0.7f);
    peoples[2]->Die();
    peoples[2]->node.SetParent(dropRoot);
    // Souls rise in front of everything. Hers, the first, is seen through the sight and must fade with it.
    if (const Ref<Soul> soul = node.GetAbove<Canvas>()->node.GetBelow<Soul>())
      soul->node.SetParent(buildInSide->node);
    // The level goes on through this close: HideGunsightEnd finds the flood still running and
    // calls WindowBroken.
    After(3, [this] { buildInSide->Close(); });
  }

  // -- The thief and the armour
  void WindowBroken() {
    Hints().isHelpWaitTime = false;
    effectWindow->SetActive(true);
    peoples[0]->Startle();
    After(1, [this] {
      peoples[0]->InitMove(housePos->Position(), 10, "run2", "idle", {this, &Action80::Enter});
    });
  }

  // The thief's arrival and the removal of the painting can come in either order. Whichever is
  // second starts PeopleMoveBox: here if the painting is already aside, in DragPic if he is
  // waiting.
  void Enter() {
    isPeopleInHouse = true;
    if (isPicOpen) PeopleMoveBox();
  }

  void DragPic() {
    PlaySound("whoosh");
    isPicOpen = true;
    pic->Play("zhua2");
    if (isPeopleInHouse) After(0.3f, &Action80::PeopleMoveBox);
  }

  void PeopleMoveBox() {
    peoples[0]->PlayFace(FaceType::xin);
    peoples[0]->InitMove(picPos->Position(), 10, "run2", "idle", {this, &Action80::BreakFloor});
  }

  void BreakFloor() {
    Effect::Show("FX/Rubble", picPos, 0.7f);
    ReleaseAll(midFloorPart, {-300, -300}, {300, 0});
    peoples[0]->Fall();
  }

  void UseGun() {
    if (!DropOn(ironManRect, !isHitIronMan)) return;
    isIronHaveGun = true;
    ironMan->Play("idle_qiang");
  }

  void DownPeopleStateRefresh() {
    if (isIronHaveGun)
      peoples[1]->Die();
    else
      peoples[1]->Flee(downOutPos);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the thief, the guard, the bather
  Ref<InputItem> hummerDoor = Scene("hummerDoor");
  Ref<Node> hummer = Scene("hummer"), bulletEvent = Scene("bulletEvent");
  Ref<Node> brickLeftRect = Scene("brickLeftRect"), brickRightRect = Scene("brickRightRect");
  Ref<Node> brickLeftPart = Scene("brickLeftPart"), brickRightPart = Scene("brickRightPart");
  Ref<Node> gunRect = Scene("gunRect"), bulletsWanted = Scene("bulletsWanted");
  Ref<Panel> buildInSide = Scene("buildInSide");
  Ref<Skeleton> gunsight = Scene("gunsight");
  Ref<Node> gunSightRect = Scene("gunSightRect"), gunHoleRoot = Scene("gunHoleRoot");
  std::vector<Ref<Skeleton>> gunBullet = Scene("gunBullet");
  Ref<Skeleton> duck = Scene("duck"), waterPipe = Scene("waterPipe"), towel = Scene("towel");
  Ref<Node> MirrorRect = Scene("MirrorRect"), window = Scene("window"),
            peopleShadown = Scene("peopleShadown");
  Ref<Node> waterShoot = Scene("waterShoot"), flood = Scene("flood"), dropRoot = Scene("dropRoot");
  Ref<Node> bump = Scene("bump");  // where the bather meets the ceiling
  Ref<Node> effectWindow = Scene("effectWindow"), midFloorPart = Scene("midFloorPart");
  Ref<Skeleton> pic = Scene("pic"), ironMan = Scene("ironMan");
  Ref<Node> ironManRect = Scene("ironManRect"), gunShootEffect = Scene("gunShootEffect");
  Ref<Node> housePos = Scene("housePos"), picPos = Scene("picPos"), downOutPos = Scene("downOutPos");

  // Reads gunSightRect, so it must stay declared below it: members are initialised in the order of
  // their declaration.
  const Vec2 restingAim = gunSightRect->Parent()->LocalPosition();
  Timer emptySign;
  int bulletNum = 1, hitWaterPipeTimes = 0;
  bool isLeftBrickBroken = false, isRightBrickBroken = false, isBulletFit = false;
  bool isDuckDeath = false, isWaterPipeBroken = false;
  bool isPicOpen = false, isPeopleInHouse = false, isIronHaveGun = false, isHitIronMan = false;
};
COMPONENT(Action80)
    .Offers("SightOpens", &Action80::SightOpens)
    .Offers("SightCloses", &Action80::SightCloses)
    .Offers("HideGunsightEnd", &Action80::HideGunsightEnd)
    .Offers("HitIronMan", &Action80::HitIronMan);
