#include "levelkit/level.h"

/// A dancer poses on a cloud that hangs on two ropes. Hoist her and cut the right one: she swings into the
/// lamp, and its spark brings the camera down on the photographer. The other way she only breaks a mirror.
class Action44 : public ActionModel {
 public:
  STEPS(SlideLeftCloth = 1, GetCameraItem, UseCameraItem, SlideRightCloth, ClickControlBtn, CutLine,
        ClickItem1 = 10, ClickItem2, ClickItem4, ClickItem5)
  Action44() {
    On(Step::SlideLeftCloth, [this] { leftClothSpine->Play("animation2"); });
    On(Step::UseCameraItem, &Action44::UseCameraItem, MayFail);
    On(Step::SlideRightCloth, &Action44::SlideRightCloth, MayFail);
    On(Step::ClickControlBtn, &Action44::ClickControlBtn, MayFail);
    On(Step::CutLine, &Action44::CutLine, MayFail);
    On(Step::ClickItem1, [] { PlaySound("whoosh"); });
    On(Step::ClickItem2, [] { PlaySound("band"); });
    On(Step::ClickItem4, [] { PlaySound("tap"); });
  }

  bool HoldsHint(int step) override {
    if (step == Step::SlideRightCloth) return rightSlideState == 2;
    if (step == Step::ClickControlBtn) return stage != Stage::Ready;
    return step == Step::CutLine && stage != Stage::Up;
  }

  void TriggerLight(Collider&, Node&) {
    if (std::exchange(isLightHit, true)) return;
    PlaySound("electric");
    Drop(100);
    dancer->Play(AnimationType::Death_electr);
    lightSpine->Play("dianliu_zhuangji");
    After(0.8f, [this] { photographer->Flee(panicPos, 0.8f, 12); });
    After(1.5f, [this] { cameraRig->Release(); });
    After(2.667f, [this] {
      PlaySound("crash");
      photographer->Die();
    });
  }

  void TriggerMirror(Collider&, Node&) {
    if (std::exchange(isMirrorHit, true)) return;
    mirror->SetSprite(LoadSprite("Action/Action044/mirror-broken"));
    Effect::Show("FX/Shards", mirror->node.ToWorld({0, 260}), 1.4f);
    Drop(-95, {1000, -1000});
    Scare(photographer);
  }

  void CollideFloor(Collider&, Node&) {
    const float lying = isLightHit ? 1.5f : 0.6f;  // the time in her clip from which she is down
    if (dancer->isDeath) return;
    dancer->peopleSpine->ToSetupPose();  // or the clip would blend in from an upright pose
    dancer->Die(isLightHit ? AnimationType::Death_electr : AnimationType::Death);
    // Thrown flat, she does not get up to fall over.
    if (stage == Stage::Up) dancer->peopleSpine->Current()->time = lying;
  }

 private:
  /// How far the dancer has come.
  enum class Stage { Waiting, Walking, Ready, Rising, Up };
  /// The last link that is behind the valance when the cloud is up.
  static constexpr int RopeAnchor = 12;

  // -- The camera calls the dancer

  void UseCameraItem() {
    if (!DropOn(cameraRect)) return;
    Work("animation1", 0.667f)->SetPosition(cameraRect->Position());
    photographer->PlayFace(FaceType::dui);
    After(0.667f, &Action44::UseCameraItemEnd);
  }

  void UseCameraItemEnd() {
    cameraRect->SetActive(false);
    cameraRig->node.SetActive(true);
    cameraRig->node.Get<Skeleton>()->Play("animation2", true);
    if (isCut) return;
    stage = Stage::Walking;
    dancer->InitMove(boardPos->Position(), 8, "walk1", "", {this, &Action44::PeopleReady});
  }

  void PeopleReady() {
    dancer->node.SetParent(platform);
    dancer->SetScaleX(true);
    Ease::MoveTo(dancer->node, Vec2{dancer->node.LocalPosition().x, 0}, 20,
                 {this, [this] { stage = Stage::Ready; }});
  }

  // -- The button behind the right cloth

  void SlideRightCloth() {
    SetTouchable(rightClothSpine, false);
    rightClothSpine->Play(Join("animation", ++rightSlideState));
    After(0.833f, [this] {
      if (rightSlideState < 2) return SetTouchable(rightClothSpine, true);
      SetTouchable(controlImg, true);
      Done(Step::SlideRightCloth);
    });
  }

  void ClickControlBtn() {
    PlaySound("switch");
    if (isCut || isLiftRunning) return;
    if (stage == Stage::Waiting) return Bob();
    if (stage != Stage::Ready) return;
    Done();
    stage = Stage::Rising;
    controlImg->SetSprite(LoadSprite("Texture/mission_21/21_anniu"));
    SetTouchable(controlImg, false);
    liftAnim->Play("aniLineUp");
    cameraRig->node.Get<ClipPlayer>()->Play("cameraLookUp");
    After(0.333f, &Action44::PeopleUpDone);
  }

  void Bob() {
    isLiftRunning = true;
    photographer->PlayFace(FaceType::shengqi);
    liftAnim->Play("aniLineUp");
    After(0.333f, [this] { liftAnim->Play("aniLineDown"); });
    After(0.666f, [this] { isLiftRunning = false; });
  }

  void PeopleUpDone() {
    stage = Stage::Up;
    rider->SetActive(true);
    for (const Ref<Rope>& rope : ropes)
      for (const Ref<Node>& link : rope->Links() | std::views::take(RopeAnchor + 1))
        SetTouchable(link, false);
  }

  // -- The cut

  void CutLine() {
    const bool isUp = stage == Stage::Up;
    if (isLiftRunning || stage == Stage::Walking || stage == Stage::Rising || (isUp && isCut)) return;
    Done();
    Decide();
    PlaySound("rope-cut");
    if (isUp)  // the loose end must not hold the swing back by its weight
      for (const Ref<Node>& link : CutLineObj->GetAbove<Rope>()->Links()) link->Get<Body>()->mass = 0.02f;
    CutLineObj->SetActive(false);
    for (const Ref<Rope>& rope : ropes) rope->Release(isUp ? RopeAnchor + 1 : 0);
    if (std::exchange(isCut, true)) return;
    if (isUp) return dancer->Startle();
    if (stage == Stage::Ready) {
      Drop(0);
      centerGo->SetParent(dancer->peopleSpine->node);
      dancer->Startle();
    } else {
      Scare(dancer);
    }
    Scare(photographer);
  }

  /// She comes off the cloud; the floor does the rest.
  void Drop(float turn, Vec2 push = {}) {
    constexpr Vec2 waist{0, 118};
    const Ref<Node> body = dancer->moveRoot;
    const Vec2 before = body->ToWorld(waist);
    dancer->node.SetParent(centerParent);
    dancer->node.SetLocalRotation(0);
    body->SetLocalRotation(turn);
    body->SetPosition(body->Position() + Vec3(before - body->ToWorld(waist)));
    dancer->Fall(push);
  }

  void Scare(Ref<People> person) { person->Flee(outPos, 1, 12); }

  Ref<People> dancer = Scene("dancer"), photographer = Scene("photographer");
  Ref<Node> rider = Scene("rider");  // by which lamp and mirror feel her, once she is up
  Ref<Node> boardPos = Scene("boardPos"), outPos = Scene("outPos");
  Ref<Node> panicPos = Scene("panicPos");  // the way there leads under the camera
  Ref<Node> platform = Scene("platform"), centerParent = Scene("centerParent");
  Ref<Node> centerGo = Scene("centerGo");  // the star on the cloud
  Ref<Skeleton> leftClothSpine = Scene("leftClothSpine"), rightClothSpine = Scene("rightClothSpine");
  Ref<Skeleton> lightSpine = Scene("lightSpine");
  Ref<Node> cameraRect = Scene("cameraRect");
  Ref<Body> cameraRig = Scene("cameraRig");
  Ref<ClipPlayer> liftAnim = Scene("liftAnim");
  Ref<Image> controlImg = Scene("controlImg"), mirror = Scene("mirror");
  std::vector<Ref<Rope>> ropes = Scene("ropes");
  Stage stage = Stage::Waiting;
  int rightSlideState = 0;
  bool isLiftRunning = false, isCut = false, isLightHit = false, isMirrorHit = false;
};
COMPONENT(Action44)
    .Offers("TriggerLight", &Action44::TriggerLight)
    .Offers("TriggerMirror", &Action44::TriggerMirror)
    .Offers("CollideFloor", &Action44::CollideFloor);
