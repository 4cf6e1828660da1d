/*
 * Joins two lines of play that meet in the flood. The tap, turned right, uncovers the clue; the
 * clock set by it drops the wheel; the fitted wheel, once tapped, bursts the bathroom floor 3.5
 * seconds later. Apart from this, PasswordSame brings the cook to the door, and WaterFull reads
 * isPeopleInHouse to see whether he must flee. isFull then arms OnUpdate and OnHitFloor2, which
 * finish the reader and break the flat below.
 */
#include "levelkit/level.h"

/// A flooded bathroom sends grandfather and his lavatory down through two floors. The cook is only beneath
/// them if somebody has rung for a pizza; otherwise he watches from the street, and runs.
class Action56 : public ActionModel {
 public:
  STEPS(Password1 = 1, PasswordClick = 11, WaterOut, Clock, GetWheel, UseWheel, Pizza, Flower, TopWheel)
  Action56() {
    On(Step::WaterOut, &Action56::ClickWaterOut, MayFail);
    On(Step::Clock, &Action56::ClickClock, MayFail);
    On(Step::UseWheel, &Action56::UseWheel, MayFail);
    On(Step::TopWheel, &Action56::ClickTopWheel);
  }

  void Init() override {
    ActionModel::Init();
    reader->Play("read", true);
  }

  // A hint for one step does not bar the others here.
  bool Passes(int, int) const override { return true; }
  bool HoldsHint(int step) override { return step == Step::Clock && !isShowClock; }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    // His death hangs on depth, not on a floor: isFull alone does not kill him, he has to sink
    // below -360 first.
    if (isFull && reader->moveRoot->LocalPosition().y < -360) reader->Die();
  }

  void PasswordSame() {
    PlaySound("bell");
    phone->Play("open", true);
    cook->InitMove(doorPos->Position(), 6, {this, &Action56::MoveDoor});
  }

  void OnHitFloor2(Collider&, Node&) {
    // The isFull test comes first, so a hit before the flood leaves isFlatBroken false and the
    // floor can still break later.
    if (!isFull || std::exchange(isFlatBroken, true)) return;
    flat->BreakFloor(-30, 220);
    teenager->Fall();
  }

 private:
  // -- The cook
  void MoveDoor() {
    // Set at the door, not at the phone, so that a cook still on his way to phonePos counts as
    // inside when WaterFull asks.
    isPeopleInHouse = true;
    cook->node.SetParent(doorBg);
    cook->peopleTriggerEvent->SetActive(true);
    PlaySound("door");
    door->Play("kai");
    After(0.3f, [this] { cook->InitMove(phonePos->Position(), 6, {this, [] {}}); });
  }

  // -- The tap and the clock
  enum class WaterType { Right, Mid, Left };

  void ClickWaterOut() {
    const WaterType way = m_InputType == InputType::Right ? WaterType::Right : WaterType::Left;
    // From Mid a swipe picks its own side; from either side it leads back to Mid. Right from Mid
    // gives open_R and leaves Left as the one way; that Left then closes the tap rather than
    // opening it to the left.
    m_WaterType = m_WaterType == WaterType::Mid ? way : WaterType::Mid;
    water->SetActive(m_WaterType != WaterType::Mid);
    m_InputItem->ways = {InputType::Left, InputType::Right};
    if (water->IsActive()) std::erase(m_InputItem->ways, m_InputType);  // only back again
    if (m_WaterType != WaterType::Right) return waterOut->Play(water->IsActive() ? "open_L" : "idle_z");
    Done();
    waterOut->Play("open_R");
    if (effectMirror->IsActive()) return;  // the clue stays
    effectMirror->SetActive(true);
    aniMirror->Play("jingzi_anim_anim");
    After(1, [this] { isShowClock = true; });
  }

  void ClickClock() {
    if (isWheelDrop) return;
    // The hand turns even before the clue is out, but the hour is tested only after a turn. A hand
    // that stood right beforehand must be brought round to it again.
    hourNewYork->Turn();
    if (!isShowClock || !hourNewYork->IsAt(clueHand->LocalRotation(), 5)) return;
    isWheelDrop = true;
    Done();
    wheel->node.SetActive(true);
    wheel->Release();
  }

  // -- The flood
  void UseWheel() {
    if (!DropOn(wheelRect)) return;
    PlaySound("switch");
    wheelTop->node.SetActive(true);
  }

  void ClickTopWheel() {
    Decide();
    PlaySound("splash");
    wheelTop->Play("aniWheel");
    waterTop->Play("liushui");
    aniTopArray->Play("aniWaterTop");
    After(2, [this] {
      aniTopArray->Play("aniWaterTopLoop");
      reader->PlayFace(FaceType::tanhao);
      teenager->Play(AnimationType::LookUp);
    });
    After(3.5f, &Action56::WaterFull);
  }

  void WaterFull() {
    isFull = true;
    waterTop->Play("drain");
    effectWater->Open();
    waterLeft->SetActive(true);
    bathroom->BreakFloor(-50, 250);
    closestool->Release();
    reader->Fall();
    // Asked at the end of the 3.5 seconds, so a cook already walking has until then to reach the
    // door.
    if (!isPeopleInHouse) cook->Flee(moveOutPos);
  }

  Ref<People> teenager = Scene("teenager"), cook = Scene("cook"), reader = Scene("reader");
  Ref<Skeleton> phone = Scene("phone"), door = Scene("door");
  Ref<Node> doorBg = Scene("doorBg");  // behind the shop's front
  Ref<Node> doorPos = Scene("doorPos"), phonePos = Scene("phonePos"), moveOutPos = Scene("moveOutPos");
  Ref<Skeleton> waterOut = Scene("waterOut"), waterTop = Scene("waterTop");
  Ref<Node> water = Scene("water"), effectMirror = Scene("effectMirror"), waterLeft = Scene("waterLeft");
  Ref<ClipPlayer> aniMirror = Scene("aniMirror"), wheelTop = Scene("wheelTop");
  Ref<ClipPlayer> aniTopArray = Scene("aniTopArray");
  Ref<Dial> hourNewYork = Scene("hourNewYork");
  Ref<Node> clueHand = Scene("clueHand");  // on the mirror: it points to the time that the clock wants
  Ref<Node> wheelRect = Scene("wheelRect");
  Ref<Body> wheel = Scene("wheel"), closestool = Scene("closestool");
  Ref<Spout> effectWater = Scene("effectWater");
  Ref<Storey> bathroom = Scene("bathroom"), flat = Scene("flat");
  WaterType m_WaterType = WaterType::Mid;
  bool isPeopleInHouse = false, isShowClock = false, isWheelDrop = false, isFull = false,
       isFlatBroken = false;
};
COMPONENT(Action56)
    .Offers("PasswordSame", &Action56::PasswordSame)
    .Offers("OnHitFloor2", &Action56::OnHitFloor2);
