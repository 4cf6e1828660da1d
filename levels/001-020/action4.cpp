/*
 * Runs a fairground level on two pieces of state, the motor switch and the nut. The steps change
 * them, and OnUpdate reads them to speed the wheel up, slow it down or make it rattle. The spanner
 * needs a stopped motor, while the rattling needs a running one and no nut, which fixes the order
 * of play. When the rattling reaches its limit the wheel is released; its landing arrives through
 * OnFloor, which ends the updates and calls the virtual Roll. The second class keeps this course
 * and changes direction, push and hint.
 */
#include "levelkit/level.h"

/// A fair, and one nut holds its big wheel. Stop the motor, undo the nut with the spanner from the ticket
/// booth and start the motor again: the wheel shakes itself loose and rolls over the visitors.
class Action4 : public ActionModel {
 public:
  STEPS(door, skyWheelSwitch, OpenTickBooth, GetRaw, UseRaw, OpenTick, Ball1, Ball2, Ball3, Ball4, Ball5)
  Action4() {
    On(Step::door, [] { PlaySound("door"); });
    On(Step::skyWheelSwitch, &Action4::SwitchSkyWheel);
    On(Step::OpenTickBooth, &Action4::OpenTickBooth);
    On(Step::UseRaw, &Action4::UseRaw, MayFail);
    On(Step::OpenTick, &Action4::OpenTick);
  }

  void Init() override {
    ActionModel::Init();
    peoples[stroller]->AddCallback({this, [this] { peoples[stroller]->PlayFace(FaceType::wenhao); }});
    Every(2, angrySpace, &Action4::ShowFace);
  }

  void OnUpdate() override {
    if (isFloor) return;
    Drive(Time::Delta());
    // At speed 1 the factor 60 gives 60 degrees a second, a full turn in six seconds, whatever the
    // frame rate.
    RockAndDrop->Rotate(-sense * rotateSpeed * 60 * Time::Delta());
    // Done after the wheel has turned, so that the cabins stay upright instead of tilting with it.
    for (const Ref<Node>& cabin : cabins->Children()) cabin->SetRotation(0);
    if (RockAndDrop->Get<Body>()->velocity.y < 0 && !RockAndDrop->IsBelow(*UpLayer))
      RockAndDrop->SetParent(UpLayer);
  }

  // A tight nut asks for a stopped motor first and then for the spanner. Later the switch is
  // wanted again while the motor is off; with it running nothing is left to do, hence 0.
  int HelpIndex() override {
    constexpr int flipSwitch = 4001, useSpanner = 4004;
    if (nut == Nut::Tight) return isSwichOpen ? flipSwitch : useSpanner;
    return isSwichOpen ? 0 : flipSwitch;
  }
  bool HoldsHint(int step) override { return step == Step::skyWheelSwitch && nut == Nut::Turning; }

  // The exchange lets the first contact through and turns later ones away, so the wheel is pushed
  // a single time.
  void OnFloor(Collider&, Node&) {
    if (std::exchange(isFloor, true)) return;
    Game().m_CameraShake().shakeCamera();
    Shake(20);
    After(0.2f, [this] { Shake(20); });
    Effect::Show("FX/Rubble", RockAndDrop->Parent()->ToWorld(RockAndDrop->LocalPosition() - Vec3{0, 290}));
    Roll();
  }

  void SkyWheelHit(Collider&, Node& tickeEvent) {
    tickeEvent.SetActive(false);
    ticketWindow->node.SetActive(false);
    ticketBooth->Play("crush");
    Effect::Show("FX/Shards", ticketWindow->node);
  }

 protected:
  virtual void Roll() { RockAndDrop->Get<Body>()->AddForce({3000, 0}); }
  // Index 0 is the mechanic, so the visitors begin at 1 and Queue()[i] is peoples[i + 1]. Both are
  // views into peoples, not copies.
  auto Visitors() const { return peoples | std::views::drop(1); }
  auto Queue() const { return Visitors() | std::views::take(3); }

  bool isOpen = false;  // the ticket window
  float sense = 1;      // with the clock
  Ref<Node> RockAndDrop = Scene("RockAndDrop");

 private:
  // -- The motor
  void SwitchSkyWheel() {
    // The motor has to stay off for the three seconds in which the nut is being undone.
    if (nut == Nut::Turning) return;
    isSwichOpen = !isSwichOpen;
    sprSwich->SetSprite(
        Gutil::GetUISpriteByPath(isSwichOpen ? "Texture/mission_04/m4grn" : "Texture/mission_04/m4red"));
    PlaySound("switch");
    if (!isSwichOpen || nut != Nut::Gone) return;
    for (const Ref<People>& visitor : Visitors()) {
      visitor->PlayFace(FaceType::wenhao);
      // The stroller gets the face too, but is neither stopped nor made to look up.
      if (visitor == peoples[stroller]) continue;
      visitor->Stop();
      visitor->Play(AnimationType::LookUp);
    }
  }

  void Drive(float seconds) {
    // Speed changes by 1 a second, so with the default maxSpeed the wheel stops or starts within a
    // second. Once rattle has reached its limit no branch calls Rattle again, and the release
    // cannot repeat.
    if (!isSwichOpen)
      rotateSpeed = std::max(rotateSpeed - seconds, 0.0f);
    else if (nut != Nut::Gone)
      rotateSpeed = std::min(rotateSpeed + seconds, maxSpeed);
    else if (rattle < maxShakeDelta)
      Rattle(seconds);
  }

  // At 10 a second the default limit of 30 takes about three seconds. Stopping the motor merely
  // interrupts this: rattle keeps its value and grows on from there.
  void Rattle(float seconds) {
    rotateSpeed = std::min(rotateSpeed + 3 * seconds, 10.0f);
    const float before = std::exchange(rattle, rattle + 10 * seconds);
    // Ticks when the whole part changes: 4.9 to 5.1 sounds, 5.1 to 5.3 does not.
    if (int(rattle) != int(before)) PlaySound("wheel-tick");
    SkyWheel->SetLocalPosition({Random::Range(-rattle, rattle), Random::Range(-rattle, rattle)});
    if (rattle < maxShakeDelta) return;
    SkyWheel->SetLocalPosition({});
    Decide();
    ReleaseAll(RockAndDrop, {0, 10000});
    PlaySound("spring");
    Cancel(&Action4::ShowFace);
    peoples[mechanic]->Startle();
    for (const Ref<People>& visitor : Visitors()) {
      visitor->Stop();
      visitor->Play(AnimationType::Scare, true);
      visitor->PlayFace(FaceType::tanhao);
    }
  }

  // -- The nut
  void OpenTickBooth() {
    ticketBooth->Play("up");
    PlaySound("door");
    raw->SetActive(true);
    ReleaseAll(raw);
  }

  void UseRaw() {
    if (!DropOn(screw, !isSwichOpen)) return;
    nut = Nut::Turning;
    Work("animation", 3)->SetPosition(screw->Position());
    screw->Get<ClipPlayer>()->Play("undo");
    SoundAfter({0, 1, 2}, "wheel-tick");
    After(3, &Action4::UseRawEnd);
  }

  // The motor is still off here, so the rattling waits for the player to switch it on.
  void UseRawEnd() {
    nut = Nut::Gone;
    screw->SetActive(false);
    PlaySound("unlock");
  }

  // -- The queue
  void ShowFace() {
    peoples[sweetheart]->PlayFace(FaceType::xin);
    const int one = Random::Int(1, 4);
    int other = Random::Int(1, 4);
    // A single redraw makes it less likely, not impossible, that both faces go to the same
    // visitor.
    if (other == one) other = Random::Int(1, 4);
    for (const int i : {one, other})
      After(Random::Range(0, 1.0f), [this, i] {
        // The delay of up to a second can outlast a Cancel of ShowFace, and an angry face must not
        // appear after that.
        if (IsPending(&Action4::ShowFace)) peoples[i]->PlayFace(FaceType::shengqi);
      });
  }

  void OpenTick() {
    isOpen = true;
    Cancel(&Action4::ShowFace);
    ticketWindow->SetSprite(Gutil::GetUISpriteByPath("Texture/mission_04/m4opn"));
    PlaySound("bell");
    // The guests set off after 0.5, 1 and 1.5 seconds.
    for (int i = 0; i < 3; ++i) After(0.5f * (i + 1), [this, i] { LetIn(Queue()[i], pos[i]); });
  }

  void LetIn(Ref<People> guest, Ref<Node> place) {
    guest->InitMove(place->Position(), 6, "run2", "idle", {this, [guest] { guest->SetScaleX(false); }});
  }

  /// The mechanic, who is out of harm's way, then the three of the queue, then the other visitors.
  std::vector<Ref<People>> peoples = Scene("peoples");
  static constexpr int mechanic = 0, stroller = 4, sweetheart = 7;
  std::vector<Ref<Node>> pos = Scene("pos");  // where the queue goes
  Ref<Node> SkyWheel = Scene("SkyWheel"), cabins = Scene("cabins"), UpLayer = Scene("UpLayer");
  Ref<Node> screw = Scene("screw"), raw = Scene("raw");
  Ref<Image> sprSwich = Scene("sprSwich"), ticketWindow = Scene("ticketWindow");
  Ref<Skeleton> ticketBooth = Scene("ticketBooth");
  float angrySpace = Scene("angrySpace", 2.0f), maxShakeDelta = Scene("maxShakeDelta", 30.0f);
  float maxSpeed = Scene("maxSpeed", 1.0f), rotateSpeed = 0;  // degrees in a sixtieth of a second
  float rattle = 0;
  // Goes one way: UseRaw sets Turning, UseRawEnd sets Gone.
  enum class Nut { Tight, Turning, Gone } nut = Nut::Tight;
  // True means that the motor runs, as it does at the start.
  bool isSwichOpen = true, isFloor = false;
};
COMPONENT(Action4).Offers("OnFloor", &Action4::OnFloor).Offers("SkyWheelHit", &Action4::SkyWheelHit);

/// The wheel turns and rolls the other way, and those of the queue whom it misses run off.
class Action4_TestB : public Action4 {
 public:
  // Must agree with the sign of the force in Roll, or the wheel would roll against its own
  // turning.
  Action4_TestB() { sense = -1; }

  int HelpIndex() override {
    constexpr int openWindow = 4005;
    return isOpen ? Action4::HelpIndex() : openWindow;
  }

 private:
  void Roll() override {
    RockAndDrop->Get<Body>()->AddForce({-1000, 0});
    for (const Ref<People>& guest : Queue()) guest->Flee(outPos);
  }

  Ref<Node> outPos = Scene("outPos");
};
COMPONENT(Action4_TestB);
