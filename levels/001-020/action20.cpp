#include "levelkit/level.h"

/// A supermarket. A customer who runs for the fruit steps on skateboards and sails off the gallery; she lands
/// behind a parked cart, which rams a shelf of tins onto two others.
class Action20_TestB : public ActionModel {
 public:
  STEPS(GetShopCar = 1, UseShopCar, FruitShelf, SkideShelf, RedBottle, GreenBottle, Bottle)
  Action20_TestB() {
    On(Step::UseShopCar, &Action20_TestB::Park, MayFail);
    On(Step::FruitShelf, &Action20_TestB::Lure, MayFail);
    On(Step::SkideShelf, &Action20_TestB::TipWhileSheWaits, MayFail);
    On(Step::RedBottle, [this] { redBottle->AddTorque(600); });
    On(Step::GreenBottle, [this] { greenBottle->AddTorque(-600); });
    On(Step::Bottle, [this] { m_InputItem->node.Get<Body>()->AddTorque(Random::Int(600, -600)); });
  }

  bool HoldsHint(int step) override {
    if (step == Step::FruitShelf) return isPeopleRuning || !isSkidesFloor;
    return step == Step::SkideShelf && isPeopleRuning;
  }

  void ColliderHitShelf(Collider&, Node&) {
    PlaySound("crash");
    ReleaseAll(goods, {-100, 0});
    shelf->Release();
    shelf->AddTorque(4000);
  }
  /// The shelf, or something out of it, has struck somebody.
  void OnTriggerEnterEvent(Collider&, Node& who) override {
    who.Get<People>()->Die();
    peoples[1]->Startle();
  }

 protected:
  // -- The skateboards

  /// Whether they were still on their shelf.
  bool TipSkids() {
    if (std::exchange(isClickSkideShelf, true)) return false;
    skidsSpine->Play("idle2");
    PlaySound("spring");
    After(0.83f, &Action20_TestB::SkideShelfFloor);
    return true;
  }
  void SkideShelfFloor() {
    isSkidesFloor = true;
    skidsSpine->node.SetActive(false);
    skids->SetActive(true);
  }

  // -- The customer

  void ShakeFruit(const std::string& clip) {
    fruitShelfSpine->Play(clip);
    fruitShelfShodow->Play(clip);
    PlaySound("bell");
  }
  void Run(Ref<Node> to, Callback<> arrived) {
    wish->SetActive(false);
    peoples[0]->InitMove(to->Position(), 10, "run2", "idle", std::move(arrived));
  }
  void MoveSkidsEnd() { isSkidesFloor ? Slide() : RunOn(); }
  /// Where no skateboards lie.
  virtual void RunOn() { Run(fruitShelfPos, {this, &Action20_TestB::MoveFruitEnd}); }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the customer, and the two downstairs
  Ref<Node> wish = Scene("wish");                       // what she thinks of while she waits
  Ref<Node> moveSkidPos = Scene("moveSkidPos");

 private:
  void TipWhileSheWaits() {
    if (!isPeopleRuning && TipSkids()) Done();
  }
  void Lure() {
    if (std::exchange(isPeopleRuning, true)) return;
    ShakeFruit("idle1");
    Run(moveSkidPos, {this, &Action20_TestB::MoveSkidsEnd});
    if (isClickSkideShelf) Decide();  // she will slide, and a hint for the cart come too late
    isSkidesFloor ? Done() : Done(0);
  }
  void MoveFruitEnd() {
    peoples[0]->PlayFace(FaceType::wenhao);
    After(1, [this] { Run(skidShelfPos, {this, &Action20_TestB::MoveBackSkidEnd}); });
  }
  void MoveBackSkidEnd() {
    isPeopleRuning = false;
    peoples[0]->SetScaleX(true);
    wish->SetActive(true);
  }

  void Slide() {
    Decide();
    boards->SetParent(peoples[0]->moveRoot);
    peoples[0]->Play("skate", true);
    peoples[0]->AniPlay(slide);
    PlaySound("whoosh");
    After(glassDelay, &Action20_TestB::ShowGlass);
    After(dropDelay, &Action20_TestB::PeopleDropFloor);
  }
  void ShowGlass() {
    glass->SetActive(false);
    glassEffect->SetActive(true);
    for (const Ref<People>& witness : peoples | std::views::drop(1)) witness->Play(AnimationType::LookUp);
  }
  void PeopleDropFloor() {
    Effect::Show("FX/Rubble", peoples[0]->moveRoot, 0.6f);
    peoples[0]->Die();
    notice->Play("aniNotice");
    if (shopCar) return shopCar->AddForce({-2000, 0});
    for (const Ref<People>& witness : peoples | std::views::drop(1)) witness->Flee(moveOutPos);
  }

  // -- The cart

  void Park() {
    constexpr Vec2 onItsWheels{0, 80};
    if (!DropOn(ShopCarPos)) return;
    cartOutline->SetActive(false);
    const Ref<Node> cart = Place(ShopCarPos, onItsWheels);
    cart->Get<Collider>()->isTrigger = false;
    shopCar = cart->Get<Body>();
    shopCar->Release();
  }

  Ref<Skeleton> skidsSpine = Scene("skidsSpine");
  Ref<Node> skids = Scene("skids"), boards = Scene("boards");  // the tipped shelf, and what lies before it
  bool isClickSkideShelf = false, isSkidesFloor = false;

  Ref<Skeleton> fruitShelfSpine = Scene("fruitShelfSpine"), fruitShelfShodow = Scene("fruitShelfShodow");
  Ref<Node> fruitShelfPos = Scene("fruitShelfPos"), skidShelfPos = Scene("skidShelfPos");
  std::string slide = Scene("slide");  // her way off the gallery, and when it meets the glass and the floor
  float glassDelay = Scene("glassDelay"), dropDelay = Scene("dropDelay");
  Ref<Node> glass = Scene("glass"), glassEffect = Scene("glassEffect");
  Ref<ClipPlayer> notice = Scene("notice");
  bool isPeopleRuning = false;

  Ref<Node> ShopCarPos = Scene("ShopCarPos"), goods = Scene("goods"), moveOutPos = Scene("moveOutPos");
  Ref<Node> cartOutline = Scene("cartOutline");
  Ref<Body> shopCar;  // once it is parked
  Ref<Body> shelf = Scene("shelf"), redBottle = Scene("redBottle"), greenBottle = Scene("greenBottle");
};
COMPONENT(Action20_TestB).Offers("ColliderHitShelf", &Action20_TestB::ColliderHitShelf);

/// The third shake spills the fruit, and the customer bolts: over the skateboards, or else out of the door.
class Action20 : public Action20_TestB {
 public:
  Action20() {
    On(Step::FruitShelf, &Action20::Spill, MayFail);
    On(Step::SkideShelf, [this] { TipSkids(); });
  }

 private:
  void Spill() {
    if (isFruitDrop) return;
    if (++clickFruitShelfTimes < 3) return ShakeFruit("idle1");
    Done();
    isFruitDrop = true;
    ShakeFruit("death");
    wish->SetActive(false);
    peoples[0]->MoveOut(moveSkidPos, {this, [this] { MoveSkidsEnd(); }}, "run2", "idle");
  }
  void RunOn() override {
    Decide();
    Run(moveDoorPos, {this, &Action20::MoveDoorEnd});
  }
  void MoveDoorEnd() {
    door->Play("open");
    PlaySound("door");
    After(0.5f, &Action20::HidePeople);
  }
  void HidePeople() {
    Failed();
    peoples[0]->node.SetActive(false);
  }

  Ref<Skeleton> door = Scene("door");
  Ref<Node> moveDoorPos = Scene("moveDoorPos");
  int clickFruitShelfTimes = 0;
  bool isFruitDrop = false;
};
COMPONENT(Action20);
