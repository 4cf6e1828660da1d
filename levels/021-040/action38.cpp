#include "levelkit/level.h"

/// Two robbers keep a laser and a bomb in the same den, and a mirror brings the two together. Pump their tank
/// dry first, or the sprinkler puts the fire out and they run.
class Action38 : public ActionModel {
 public:
  STEPS(GetMirror = 1, UseMirror, BookShelf, Rubbish, GetPumperSwich, UsePumperSwich, ClickPumperSwich,
        LaserSwich, Pic1, Pic2, Pic3, Sock)
  Action38() {
    On(Step::UseMirror, &Action38::UseMirror, MayFail);
    On(Step::UsePumperSwich, &Action38::UsePumperSwich, MayFail);
    On(Step::ClickPumperSwich, &Action38::ClickPumperSwich);
    On(Step::LaserSwich, &Action38::ClickLaserSwich);
    On(Step::BookShelf, [] { PlaySound("door"); });
    On(Step::Rubbish, [] { PlaySound("whoosh"); });
    On(Step::Sock, [this] { skeletonSock->SetActive(true); });
  }

  void OpenLaser() { ShootLaser(false); }

  /// The first drop on the floor shuts the sprinkler, and the smoke dies down.
  void WaterOnFloor(Collider&, Node&) {
    waterPail->Close();
    if (std::exchange(isSmoke, true)) return;
    PlaySound("steam");
    for (const Ref<Particles>& smoke : smokeParticle) smoke->isLooped = false;
  }

 private:
  // -- The pump

  void UsePumperSwich() {
    if (!DropOn(pumperRect)) return;
    PlaySound("switch");
    pumperSwich->SetActive(true);
  }

  void ClickPumperSwich() {
    isPumperOpen = true;
    PlaySound("switch");
    pumperSwichSpine->Play("guan");
    Pail->Play("choushuiji_1");
  }

  // -- Laser and mirror, in either order

  void UseMirror() {
    if (!DropOn(mirrorRect)) return;
    mirrorRect->SetActive(false);
    mirrorDesk->SetActive(true);
    isUseMirror = true;
    ShootLaser(true);
  }

  void ClickLaserSwich() {
    if (isBlastDue) return;
    isLaserOpen = true;
    PlaySound("electric");
    laserSwich->Play("guan");
    OpenLaser();
  }

  /// `isMirror`: the mirror has just been put into a beam that was there already.
  void ShootLaser(bool isMirror) {
    if (!isLaserOpen) return;
    effectLaser->SetActive(true);
    if (!isUseMirror) return aniEffectLaser->Play("38jiguang_anim2");
    aniEffectLaser->Play(isMirror ? "38jiguang_anim3" : "38jiguang_anim1");
    isBlastDue = true;
    Decide();  // there may be time to start the pump, but none for a hint
    After(isMirror ? 0.2f : 1.6f, &Action38::LaserSmoke);
  }

  // -- The bomb

  void LaserSmoke() { After(0.5f, &Action38::Bomb); }

  void Bomb() {
    exclamation->SetActive(false);
    bomb->Play("bomb");
    Effect::Show("FX/Blast", bomb->node, 0.8f);
    effectSmoke->SetActive(true);
    mirrorDesk->GetBelow<Body>()->AddTorque(80);
    aniEffectLaser->Play("38jiguang_anim2", 1.3f);
    if (isPumperOpen) {
      After(2, &Action38::PeopleDie);
    } else {
      OutWater();
    }
    peoples[0]->SetScaleX(false);
    for (const Ref<People>& robber : peoples) robber->PlayFace(FaceType::wenhao);
  }

  void PeopleDie() {
    effectFire->SetActive(true);
    for (const Ref<People>& robber : peoples) robber->Die();
  }

  void OutWater() {
    SetTouchable(pumperSwich, false);  // the water is on its way down
    Pail->Play("shuixiang_xiajiang");
    After(2.2f, &Action38::WaterDown);
  }

  void WaterDown() {
    waterPail->Open();
    PlaySound("splash");
    for (const Ref<People>& robber : peoples) robber->Flee(moveOutPos);
  }

  Ref<Skeleton> laserSwich = Scene("laserSwich");
  Ref<Node> effectLaser = Scene("effectLaser");
  Ref<Animator> aniEffectLaser = Scene("aniEffectLaser");
  Ref<Node> mirrorRect = Scene("mirrorRect"), mirrorDesk = Scene("mirrorDesk");
  Ref<Skeleton> bomb = Scene("bomb");
  Ref<Node> exclamation = Scene("exclamation");
  Ref<Node> effectSmoke = Scene("effectSmoke"), effectFire = Scene("effectFire");
  std::vector<Ref<Particles>> smokeParticle = Scene("smokeParticle");
  Ref<ClipPlayer> Pail = Scene("Pail");  // the tank with its pump
  Ref<Spout> waterPail = Scene("waterPail");
  Ref<Node> pumperRect = Scene("pumperRect"), pumperSwich = Scene("pumperSwich");
  Ref<Skeleton> pumperSwichSpine = Scene("pumperSwichSpine");
  Ref<Node> skeletonSock = Scene("skeletonSock");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the first has his back to the bomb
  Ref<Node> moveOutPos = Scene("moveOutPos");
  bool isUseMirror = false, isLaserOpen = false, isPumperOpen = false, isSmoke = false;
  bool isBlastDue = false;  // from the moment when the beam sets out for the bomb: there is only one
};
COMPONENT(Action38).Offers("WaterOnFloor", &Action38::WaterOnFloor).Offers("OpenLaser", &Action38::OpenLaser);
