/*
 * Simulates a crane over four positions, each with a pile in dicGoodsPos, and one load in
 * m_MagnetGoosType. Moving the crane or toggling the magnet ends in MagnetGoods or DropGoods,
 * which shift a load between pile and magnet, while Action61_MagnetGoods animates the object
 * itself. DropMetal decides what a falling load does to the people, and so drives the story: the
 * loner is scared over, the group is crushed, the boss rides down and becomes a load himself.
 * Electrocute ends it once he hangs at Pos1 and the ammeter is broken.
 */
#include "levelkit/level.h"

/// Something that the magnet can lift. It stands on its point, and counts its place as its carriers do.
class Action61_MagnetGoods : public Component {
 public:
  /// Rises until its top is at the carrier's point, and goes along from then on.
  void InitMagnet(Ref<Node> carrier) { Start(carrier, {0, -node.Size().y}, liftTime); }
  // Without a shift its foot stands on the cabin's point, where InitMagnet hangs it by its own
  // height below the carrier.
  void Ride(Ref<Node> cabin) { Start(cabin, {}, liftTime); }
  void Drop(Ref<Node> ground, float height) { Start(ground, {0, height}, fallTime); }
  /// It stays where it is, free to walk.
  void LetGo() { targent = none; }

  // The goal is worked out anew each frame, so a load follows a crane that moves during the lift
  // and sticks to it once timer reaches 1. Squaring the timer makes the start slow: halfway
  // through the time, a quarter of the way is done.
  void EveryFrame() override {
    if (!targent) return;
    timer = std::min(timer + Time::Delta() / seconds, 1.0f);
    const Vec3 endPos = targent->LocalPosition() + Vec3(offset);
    node.SetLocalPosition(beginPos + (endPos - beginPos) * (timer * timer));
  }

  static constexpr float liftTime = 0.2f, fallTime = 0.4f;

 private:
  void Start(Ref<Node> to, Vec2 shift, float time) {
    targent = to;
    offset = shift;
    seconds = time;
    // Starting from the present place means that a load dropped in the middle of its lift falls
    // from there without a jump.
    beginPos = node.LocalPosition();
    timer = 0;
  }

  Ref<Node> targent;
  Vec3 beginPos;
  Vec2 offset;
  float timer = 0, seconds = liftTime;
};
COMPONENT(Action61_MagnetGoods);

/// A magnet crane in a scrap works: a gear scares one idler over to the others, and heavy scrap flattens all
/// three. Their boss comes down to look, and is carried by his steel helmet into the overloaded transformer.
class Action61 : public ActionModel {
 public:
  STEPS(Rubbish1 = 1, Rubbish2, Rubbish3, GetKey, UseKey, Door, GetHummer, UseHummer, SwichEleLeft,
        SwichEleMid, SwichEleRight, SwichMagnet, SwichMagnetMove)
  Action61() {
    On(Step::Rubbish2, [this] { key->SetActive(true); });
    On(Step::UseKey, &Action61::Unlock, MayFail);
    On(Step::Door, &Action61::OpenDoor, MayFail);
    On(Step::GetHummer, &Action61::GetHummer);
    On(Step::UseHummer, &Action61::Straighten, MayFail);
    On(Step::SwichEleLeft, [this] { Switch(0); });
    On(Step::SwichEleMid, [this] { Switch(1); });
    On(Step::SwichEleRight, [this] { Switch(2); });
    On(Step::SwichMagnet, &Action61::ClickMagnet);
    On(Step::SwichMagnetMove, &Action61::ClickMagnetMove);
  }

 private:
  // The order matters: positions index dicGoodsPos and effectPos and are stepped by adding 1 or
  // -1, and Goods subtracts Metal1 from a type to index goods. None must therefore never reach
  // Goods.
  enum MagnetPos { Pos1, Pos2, Pos3, Pos4 };
  enum MagnetGoodsType { None, Metal1, Metal2, Metal3, Boss };

  // -- The door, the hammer and the rail

  void Unlock() {
    if (!DropOn(doorLock->node)) return;
    isDoorLock = false;
    doorLock->Play("animation");
    PlaySound("unlock");
  }

  void OpenDoor() {
    if (isDoorLock) return;
    Done();
    door->Play("animation");
    PlaySound("door");
  }

  void GetHummer() {
    GetItem();
    // Puts the door back to the start of its clip after the hammer has been taken.
    After(0.5f, [this] { door->HoldAt("animation", 0); });
  }

  void Straighten() {
    if (!DropOn(lineRect)) return;
    Work("animation", 1);
    lineBroken->Play("aniLineBroken");
    SoundAfter({0.3f, 0.6f, 0.95f}, "switch");
    // A method of its own so that HoldsHint can see it pending. The crane cannot pass the bend
    // until it has run.
    After(1, &Action61::LineFix);
  }

  void LineFix() { isLineFix = true; }

  // -- The switches and the ammeter

  void Switch(int which) {
    bool& isOn = eleSwich[which];
    // After the third switch none can be turned back, so the overload cannot be undone during its
    // delay.
    if (ammeterPower == 3) return;
    isOn = !isOn;
    // The switch next answers to the opposite swipe.
    m_InputItem->ways = {isOn ? InputType::Down : InputType::Up};
    switches[which]->Play(isOn ? "animation1" : "animation2");
    PlaySound("switch");
    const int before = std::exchange(ammeterPower, ammeterPower + (isOn ? 1 : -1));
    // Clips are named by the old and new reading, counted from 1: turning on a second switch plays
    // "2-3", turning it off again "3-2".
    ammeter->Play(std::to_string(before + 1) + "-" + std::to_string(ammeterPower + 1));
    if (ammeterPower == 3) After(0.45f, &Action61::AmmeterOverLoad);
  }

  void AmmeterOverLoad() {
    ammeter->Play("overload");
    Effect::Show("FX/Blast", bomb);
    After(0.3f, [this] {
      isAmmeterBroken = true;
      ammeterBroken->SetActive(true);
      Electrocute();
    });
  }

  // Called whenever one of its conditions may have become true: when the ammeter breaks, when a
  // move ends and when the boss has been lifted. The player may thus bring him over before or
  // after the overload.
  void Electrocute() {
    if (!isAmmeterBroken || m_MagnetGoosType != Boss || m_MagnetPos != Pos1) return;
    // Clearing the load first makes later calls return at once. He is put into no pile either, so
    // the magnet cannot lift him again.
    m_MagnetGoosType = None;
    Effect::Show("FX/Shock", peoples[0]->moveRoot);
    peoples[0]->Die(AnimationType::Death_electr);
    Goods(Boss).Drop(effectPos[Pos1], 0);
  }

  // -- The crane

  void ClickMagnetMove() {
    if (m_InputType == InputType::Left) {
      swichMagnetMove->Play("left");
      magnet->Play(isMagnetOpen ? "motion_r" : "move_right2left");
      if (m_MagnetPos != Pos1) MoveCrane(-1);
    } else {
      swichMagnetMove->Play("right");
      // On the bent rail the crane only jolts and stays at Pos3, with or without a load.
      if (m_MagnetPos == Pos3 && !isLineFix) {
        magnet->Play(isMagnetOpen ? "move_left2right_3" : "move_left2right_2");
        PlaySound("spring");
      } else if (m_MagnetPos != Pos4) {
        magnet->Play(isMagnetOpen ? "motion_l" : "move_left2right");
        MoveCrane(1);
      }
    }
    // Runs even if the crane was stopped at an end or at the bend. That does no harm, since
    // lifting with a load and dropping without one both return early.
    After(0.5f, &Action61::MagnetMoveEnd);
  }

  void MoveCrane(int by) {
    constexpr float pan = 170, speed = 11;
    // The position changes at once although the crane is still gliding; isMagnetMoving tells
    // ClickMagnet to wait for the arrival.
    m_MagnetPos = MagnetPos(m_MagnetPos + by);
    isMagnetMoving = true;
    Ease::MoveTo(crane, Vec2{effectPos[m_MagnetPos]->LocalPosition().x, crane->LocalPosition().y}, speed);
    Ease::MoveTo(works, Vec2{m_MagnetPos == Pos1 ? pan : 0, 0}, speed);
    PlaySound("whoosh");
  }

  void MagnetMoveEnd() {
    isMagnetMoving = false;
    // The magnet may have been switched off on the way, and the load then falls here, at the new
    // position.
    if (!isMagnetOpen) return DropGoods();
    magnet->Play("motion", true);
    MagnetGoods();
    Electrocute();
  }

  void ClickMagnet() {
    isMagnetOpen = !isMagnetOpen;
    swichMagnet->Play(isMagnetOpen ? "on" : "off");
    magnet->Play(isMagnetOpen ? "motion" : "move_left2right", isMagnetOpen);
    PlaySound("switch");
    if (!isMagnetMoving) isMagnetOpen ? MagnetGoods() : DropGoods();
  }

  void MagnetGoods() {
    auto& pile = dicGoodsPos[m_MagnetPos];
    // One load at a time, taken from the top: at Pos2 Metal3 comes up before Metal2.
    if (m_MagnetGoosType != None || pile.empty()) return;
    m_MagnetGoosType = pile.back();
    pile.pop_back();
    Goods(m_MagnetGoosType).InitMagnet(crane);
    if (m_MagnetGoosType != Boss) return;
    peoples[0]->PlayStop();
    peoples[0]->Play(AnimationType::Attract);
    After(Action61_MagnetGoods::liftTime, [this] {
      // He may have been dropped again within the 0.2 s of the lift.
      if (m_MagnetGoosType != Boss) return;
      peoples[0]->PlayFace(FaceType::tanhao);
      peoples[0]->Play(AnimationType::Idle_Attract, true);
      Electrocute();
    });
  }

  void DropGoods() {
    const MagnetGoodsType load = std::exchange(m_MagnetGoosType, None);
    if (load == None) return;
    if (load == Boss) {
      Goods(Boss).Drop(effectPos[m_MagnetPos], 0);  // he lands in front of the scrap
      peoples[0]->Play(AnimationType::Idle);
      peoples[0]->PlayFace(FaceType::wenhao);
    } else {
      DropMetal(load);
    }
    // Added only after DropMetal has measured the pile, or the load would count its own height.
    dicGoodsPos[m_MagnetPos].push_back(load);
  }

  void DropMetal(MagnetGoodsType metal) {
    const bool isHeavy = metal != Metal1;
    // Until the boss has arrived, a load at Pos4 falls on the idlers. The reaction is set for 0.3
    // s, shortly before the 0.4 s fall ends.
    if (m_MagnetPos == Pos4 && !isPeopleOnMagnet) {
      isFallingOnGroup = true;
      After(0.3f, [=, this] { CrushGroup(isHeavy); });
    }
    // While the loner is still at Pos3, light scrap only frightens him over to the others, and
    // heavy scrap kills him and drives them away.
    if (m_MagnetPos == Pos3 && !isPeopleMoveRight) {
      if (isHeavy)
        After(0.3f, &Action61::People1Die);
      else
        People1Face();
    }
    auto& pile = dicGoodsPos[m_MagnetPos];
    // The boss leaves the pile before the height is summed, so scrap does not come to rest on a
    // man who has run off. Within 90 units he counts as being there even if no pile holds him yet.
    if (std::erase(pile, Boss) > 0 || peoples[0]->IsNear(effectPos[m_MagnetPos], 90)) {  // or about to arrive
      Goods(Boss).LetGo();
      peoples[0]->Flee(outPos);
    }
    float height = 0;
    for (const MagnetGoodsType below : pile) height += Goods(below).node.Size().y;
    Goods(metal).Drop(effectPos[m_MagnetPos], height);
    After(Action61_MagnetGoods::fallTime, [=, this] { Effect::Show("FX/Rubble", Goods(metal).node); });
  }

  Action61_MagnetGoods& Goods(MagnetGoodsType type) const { return *goods[type - Metal1]; }

  // Answers Pos1 for something in no pile, such as the load on the magnet.
  MagnetPos GetPosFromType(MagnetGoodsType type) const {
    for (const MagnetPos pos : {Pos1, Pos2, Pos3, Pos4})
      if (std::ranges::count(dicGoodsPos[pos], type)) return pos;
    return Pos1;
  }

  // -- The idlers

  void People1Face() {
    peoples[1]->Startle();
    for (const int other : {2, 3}) peoples[other]->PlayFace(FaceType::wenhao);
    After(1, &Action61::People1Move);
  }

  void People1Move() {
    // Set as he sets off, so scrap dropped at Pos3 no longer concerns him and a hit at Pos4 now
    // includes him.
    isPeopleMoveRight = true;
    peoples[1]->InitMoveLocal(rightPos->Position(), 10, "run2", "idle");
  }

  void People1Die() {
    peoples[1]->Die();
    for (const int other : {2, 3}) peoples[other]->Flee(outPos);
  }

  // All three die only if the load is heavy and the loner has joined them. Light scrap kills one
  // and lets the next escape, and a loner still at Pos3 flees.
  void CrushGroup(bool isHeavy) {
    isFallingOnGroup = false;
    peoples[2]->Die();
    if (isHeavy) {
      peoples[3]->SetScaleX(true);  // he falls away from the lift
      peoples[3]->Die();
    } else {
      peoples[3]->Flee(outPos);
    }
    isPeopleMoveRight ? peoples[1]->Die() : peoples[1]->Flee(outPos);
    // Another load may fall here before the boss arrives; he is called down only once.
    if (std::exchange(isPeopleMoveElevator, true)) return;
    for (const Ref<Skeleton>& light : warmings) light->Play("animation", true);
    PlaySound("bell");
    peoples[0]->InitMoveLocal(aniElevator->node.Position(), 10, "run2", "idle", {this, &Action61::RideDown});
  }

  // -- The boss

  void RideDown() {
    elevatorLeftSpine->Play("2_kai");
    // The gates move to the front layer before they close, so they cover him. He is tied to the
    // cabin half a second before it starts, and so goes down with it.
    After(0.5f, [this] {
      elevatorLeftSpine->node.SetParent(front);
      elevatorLeftSpine->Play("2_guan");
      Goods(Boss).Ride(aniElevator->node);
    });
    After(1, [this] { aniElevator->Play("aniElevator2_1"); });
    After(2, [this] { elevatorLeftSpine->Play("1_kai"); });
    After(3, &Action61::PeopleMoveFloor1Pos);
  }

  void PeopleMoveFloor1Pos() {
    elevatorLeftSpine->Play("1_guan");
    // He must be untied before he walks, or the follow would pull him back to the cabin each
    // frame.
    Goods(Boss).LetGo();
    peoples[0]->InitMoveLocal(rightPos->Position(), 10, "run2", "idle", {this, &Action61::BossArrives});
  }

  void BossArrives() {
    isPeopleOnMagnet = true;
    // Only as an entry in this pile can the magnet find him.
    dicGoodsPos[Pos4].push_back(Boss);
  }

  // -- Hints

  enum Hint { LeftOn = 61009, MidOn, RightOn, Magnet, ToTheRight, ToTheLeft = 61100 };

  bool HoldsHint(int) override {
    if (std::ranges::any_of(peoples, [](const Ref<People>& person) { return person->IsFleeing(); }))
      return true;
    // Covers the delays in which people are about to react, when advice based on the present state
    // would soon be wrong.
    return isMagnetMoving || IsPending(&Action61::LineFix) || IsPending(&Action61::People1Move) ||
           IsPending(&Action61::People1Die) || isFallingOnGroup;
  }

  int HelpIndex() override {
    const MagnetGoodsType load = m_MagnetGoosType;
    // Each line is a stage that must be finished before the next is looked at. At the start the
    // crane is at Pos3 and Metal1 at Pos1, so the hints are left, left and magnet, then right,
    // right and magnet to drop it on Pos3.
    if (!isPeopleMoveRight) return load == Metal1 ? WorkAt(Pos3) : Fetch(Metal1, Pos2);
    if (!isPeopleMoveElevator) return load == Metal2 || load == Metal3 ? WorkAt(Pos4) : Fetch(Metal3, Pos3);
    // Two switches go on while the boss is still coming. The left one is kept for last, because
    // the third overloads the ammeter and he should be hanging at Pos1 by then.
    if (!eleSwich[1]) return MidOn;
    if (!eleSwich[2]) return RightOn;
    if (!isPeopleOnMagnet) return 0;
    if (load != Boss) return Fetch(Boss, Pos3);
    if (m_MagnetPos != Pos1) return ToTheLeft;
    return eleSwich[0] ? 0 : LeftOn;
  }

  /// Another load is first put down where it harms nobody, and does not bury what is wanted.
  Hint Fetch(MagnetGoodsType wanted, MagnetPos lastSafe) const {
    const MagnetPos there = GetPosFromType(wanted);
    if (m_MagnetGoosType == None) return WorkAt(there);
    const MagnetPos nearest = std::min(m_MagnetPos, lastSafe);
    // Holding Metal2 at Pos2 while Metal1 is wanted from Pos1, the answer is to drop it right
    // there. Holding it at Pos1 would bury Metal1, so the hint is to go to Pos2. If the wanted
    // pile is itself the last harmless place, the one to its left is used.
    return WorkAt(nearest != there ? nearest : MagnetPos(there == lastSafe ? there - 1 : there + 1));
  }

  Hint WorkAt(MagnetPos pos) const {
    if (pos == m_MagnetPos) return Magnet;
    return pos < m_MagnetPos ? ToTheLeft : ToTheRight;
  }

  Ref<Node> key = Scene("key"), lineRect = Scene("lineRect");
  Ref<Skeleton> doorLock = Scene("doorLock"), door = Scene("door");
  Ref<ClipPlayer> lineBroken = Scene("lineBroken"), aniElevator = Scene("aniElevator");
  std::vector<Ref<Skeleton>> switches = Scene("switches"), warmings = Scene("warmings");
  Ref<Skeleton> ammeter = Scene("ammeter"), magnet = Scene("magnet");
  Ref<Node> ammeterBroken = Scene("ammeterBroken"), bomb = Scene("bomb");  // where it blows up
  Ref<Skeleton> swichMagnet = Scene("swichMagnet"), swichMagnetMove = Scene("swichMagnetMove");
  Ref<Node> crane = Scene("crane"), works = Scene("works");       // the works pan to show the transformer
  std::vector<Ref<Node>> effectPos = Scene("effectPos");          // the floor under each position
  std::vector<Ref<Action61_MagnetGoods>> goods = Scene("goods");  // from Metal1 on
  Ref<Skeleton> elevatorLeftSpine = Scene("elevatorLeftSpine");
  Ref<Node> front = Scene("front");                     // takes the gates once the boss is behind them
  std::vector<Ref<People>> peoples = Scene("peoples");  // the boss, the loner, the two at the right
  Ref<Node> rightPos = Scene("rightPos"), outPos = Scene("outPos");

  bool isDoorLock = true, isLineFix = false;
  std::array<bool, 3> eleSwich{};
  int ammeterPower = 0;  // switches that are on; the third overloads it for good
  bool isAmmeterBroken = false, isMagnetOpen = false, isMagnetMoving = false;
  MagnetPos m_MagnetPos = Pos3;
  MagnetGoodsType m_MagnetGoosType = None;
  // Together with m_MagnetGoosType this is where each load is. The boss is absent until he arrives
  // at Pos4.
  std::array<std::vector<MagnetGoodsType>, 4> dicGoodsPos{{{Metal1}, {Metal2, Metal3}, {}, {}}};  // top last
  // Set when the loner starts to the right, when the boss is called to the lift, and when he
  // stands at Pos4; the last does not mean that he hangs on the magnet.
  bool isPeopleMoveRight = false, isPeopleMoveElevator = false, isPeopleOnMagnet = false;
  bool isFallingOnGroup = false;
};
COMPONENT(Action61);
