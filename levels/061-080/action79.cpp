/*
 * Lets the player fill a basket with toys from a claw machine and goods from a turning display,
 * and adds up the prices at each arrival. A total of 280 sends the two customers downstairs; a
 * full basket worth less is tipped back into the machine. Downstairs a lamp on a cord is dragged
 * until it lights the fire, and the clerk runs for the extinguisher. Whether that was cracked
 * before, and whether the customers already wait below, decides between failure and the flight
 * that kills all three. Timers and arrival callbacks join these stages, and flags carry their
 * state from one to the next.
 */
#include "levelkit/level.h"

/// A row of the price list: what the thing of that name costs. The row's picture is the thing's icon.
class Action79_ItemMap : public Component {
 public:
  // RowOf compares this with a toy's node name, so the two have to match exactly.
  std::string name = Scene("name");
  int price = Scene("price");

  void Created() override { node.GetBelow<Text>()->text = std::to_string(price); }
};
COMPONENT(Action79_ItemMap);

/// A couple fishes toys out of a claw machine until they have earned the shop's present, and goes downstairs
/// for it. There a lamp lights the fireworks, and the cracked extinguisher takes off like one of them.
class Action79 : public ActionModel {
 public:
  STEPS(ClickChestDoor = 1, SlideChest, GetArm, UseArm, ClickBtn, GetHammer, UseHammer, DragLight,
        ClickLight2 = 20, GetFlower, UseFlower, OpenPriceList, ClosePriceList, ClickChestDoor2, ClickStick,
        GetTowel, ClickFish, UseTowel)
  Action79() {
    dragsOnlyHinted = true;
    // Both things are bought alike: UseBuyItem drops either one into the basket.
    for (const Step step : {Step::UseFlower, Step::UseTowel}) On(step, &Action79::UseBuyItem, MayFail);
    On(Step::ClickChestDoor, &Action79::ClickChestDoor);
    On(Step::SlideChest, &Action79::SlideChest, MayFail);
    On(Step::GetArm, [this] { HandOut(armGo, 79001, _armGat); });
    On(Step::GetTowel, [this] { HandOut(towelGo, 79004, _towelGat); });
    On(Step::ClickStick, [this] { chestShowSpine->Play("01_dianji"); });
    On(Step::ClickFish, [this] { chestShowSpine->Play("03_dianji"); });
    On(Step::UseArm, &Action79::UseArm, MayFail);
    On(Step::ClickBtn, &Action79::ClickBtn, MayFail);
    On(Step::UseHammer, &Action79::UseHammer, MayFail);
    On(Step::DragLight, &Action79::DragLight, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    offer->text = std::to_string(presentPrice);
    // With an empty basket this clears the board: the total is 0, so the icons, the equals sign
    // and the digits are all hidden.
    ShowPrice();
  }

  void OnUpdate() override { AimLamp(); }

  bool IsPreHelpFinish(int step) override {
    // The display can be turned on past the arm, so it is the exhibit in view that counts, not
    // that the step was once done. With the arm already taken there is nothing left to look for.
    if (step == Step::SlideChest) return _armGat || _curShow == Arm;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // ClickBtn does nothing while the basket is full, so its hint waits for the tipping. The lamp
    // is hinted once the extinguisher is cracked and both customers stand below.
    return (step == Step::ClickBtn && IsBoxFull()) ||
           (step == Step::DragLight && !(_fireItemBroken && areCustomersWaiting));
  }

  /// A swipe that begins on the exhibit turns the display, too.
  void Swipe(InputType way) override {
    const bool isSideways = way == InputType::Left || way == InputType::Right;
    // The touched node has to be swapped before the base class handles the swipe, which then sees
    // it as begun on slideChestTouch. Swipes up or down stay with the exhibit.
    if (isSideways && Input().TouchedUI == Ref<Node>(showItemInput->node))
      Input().TouchedUI = slideChestTouch;
    ActionModel::Swipe(way);
  }

  void Drag() override {
    ActionModel::Drag();
    if (!HoldsLamp()) return;
    // A lamp caught on its way back would still be pulled home by the move that DragEnd started.
    Ease::Halt(lightTrans);
    KeepLampOnItsCord();
    // The step is tried at each movement, so the lamp lights the fire as soon as it lies on
    // lightRect, without being let go.
    Try(m_InputItem);
  }

  void DragEnd() override {
    // After DragLight has cleared m_InputItem the lamp no longer counts as held, so a lamp that
    // has lit the fire is not sent home.
    if (!HoldsLamp()) return ActionModel::DragEnd();
    Ease::MoveTo(lightTrans, _originPos, 10);
  }

  void TriggerToy(Collider& other, Node&) {
    // Toys are caught just while the claw is down; ArmBack clears the flag, so one grab brings up
    // one toy.
    if (!_armDown) return;
    // While the button is hinted the claw brings up the dearest toy, whichever it touched, so that
    // following hints leads to the price sooner.
    const Ref<Node> toy = IsHinted(Step::ClickBtn) ? FindExpensiveToy() : Ref<Node>(other.node);
    toy->Get<Body>()->Hold();
    // Held and without a collider, the toy hangs on the claw and sets off no more triggers;
    // DropInMachine undoes both.
    toy->Get<Collider>()->SetEnabled(false);
    toy->SetParent(grabPoint);
    toy->SetLocalPosition({0, -60});
    ArmBack();
  }

  void TriggerPeople(Collider& other, Node&) {
    const Ref<People> hit = other.node.GetAbove<People>();
    // A person already dead is passed over, so a second contact does not throw them again.
    if (hit->isDeath) return;
    hit->Fall({0, hitForce});
    hit->Die();
  }

 private:
  // The values start at 1 because they are also the digits in the display's clip names. SlideChest
  // subtracts 1 to index its table of taps, which has to keep the same order.
  enum Exhibit { Stick = 1, Towel, Fish, Arm };
  enum Point { Landing, StairsTop, StairsFoot, Spot1, Spot2, Exit, Extinguisher };
  static constexpr int presentPrice = 280;

  // -- The display
  void ClickChestDoor() {
    PlaySound("door");
    chestDoorSpine->Play("open");
    After(0.333f, &Action79::AfterSlideChest);
  }

  bool IsTaken(int exhibit) const { return (exhibit == Arm && _armGat) || (exhibit == Towel && _towelGat); }

  void SlideChest() {
    constexpr Step taps[] = {Step::ClickStick, Step::GetTowel, Step::ClickFish, Step::GetArm};
    const bool isLeft = m_InputType == InputType::Left;
    // Left goes one on and right one back, in a ring of 1 to 4. From Towel (2), left gives 2 % 4 +
    // 1 = 3 and right gives 4 % 4 + 1 = 1; from Arm (4), left gives 1.
    const int from = std::exchange(_curShow, (_curShow + (isLeft ? 0 : 2)) % 4 + 1);
    // From Towel to Fish this makes "02_03_1". The ending "_2" is used if either of the two
    // exhibits in the turn has been taken.
    chestShowSpine->Play(Join("0", from, "_0", _curShow, IsTaken(from) || IsTaken(_curShow) ? "_2" : "_1"));
    SetTouchable(slideChestTouch, false);
    showItemInput->Become(TouchType::Click, taps[_curShow - 1]);
    // Both touches stay off until AfterSlideChest, so a second swipe cannot start in the middle of
    // a turn.
    SetTouchable(showItemInput, false);
    // The step is done when the arm comes into view; turning to another exhibit leaves it open.
    if (_curShow == Arm) Done();
    After(isLeft ? 0.7f : 0.767f, &Action79::AfterSlideChest);
  }

  void AfterSlideChest() {
    SetTouchable(slideChestTouch, true);
    // An exhibit that has been taken stays untouchable when the display comes round to it again.
    SetTouchable(showItemInput, !IsTaken(_curShow));
  }

  // The flag comes in by reference, so setting it changes _armGat or _towelGat itself, which
  // IsTaken reads at later turns.
  void HandOut(Ref<Node> thing, int itemId, bool& isTaken) {
    isTaken = true;
    chestShowSpine->Play("quzou");
    SetTouchable(showItemInput, false);
    GiveItem(thing, itemId);
  }

  // -- The claw
  void UseArm() {
    if (!DropOn(armRect)) return;
    armRect->SetActive(false);
    arm->node.SetActive(true);
    SetReady(true);
  }

  void SetReady(bool isReady) {
    SetTouchable(btnSpine, isReady);
    btnSpine->Play(isReady ? "lv" : "hong");
    // The loop is not stopped but slowed to 0, so the claw hangs where it is and later moves on
    // from that place.
    arm->ClockOf("Action79_ArmLoop").speed = isReady ? 1 : 0;
  }

  void ClickBtn() {
    if (IsBoxFull()) return;
    PlaySound("switch");
    SetReady(false);
    armSpine->Play("2_zhua");
    _armDown = true;
    // This brings the claw up if it touches nothing; after a catch TriggerToy has already called
    // ArmBack.
    After(0.833f, &Action79::ArmBack);
  }

  void ArmBack() {
    // The catch and the timer both lead here, and the exchange lets just the first of them raise
    // the claw.
    if (!std::exchange(_armDown, false)) return;
    armSpine->Play("4_shou");
    After(0.667f, &Action79::ArmBackDone);
  }

  void ArmBackDone() {
    SetReady(true);
    const Ref<Node> toy = grabPoint->Child(0);
    // An empty claw ends here, with the button ready again.
    if (!toy) return;
    if (IsBoxFull()) return DropInMachine(toy);  // something was thrown in meanwhile
    SetItem2BuyBox(toy);
  }

  void DropInMachine(Ref<Node> toy) {
    // A toy may still be flying to its place, and that move would go on pulling it after it has
    // changed parents.
    Ease::Halt(toy);
    toy->SetParent(toyParent);
    toy->Get<Body>()->Release();
    toy->Get<Collider>()->SetEnabled(true);
  }

  // The result of the search is used unchecked, so each toy and each buyable thing needs a row
  // with its name.
  Ref<Action79_ItemMap> RowOf(Ref<Node> toy) const {
    const std::vector<Ref<Action79_ItemMap>> rows = priceGo->GetAllBelow<Action79_ItemMap>();
    return *std::ranges::find(rows, toy->Name(), [](const auto& row) { return row->name; });
  }

  Ref<Node> FindExpensiveToy() const {
    // Among equal prices the first child wins. There has to be at least one toy, since the maximum
    // of an empty list is undefined.
    return std::ranges::max(toyParent->Children(), {}, [this](Ref<Node> toy) { return RowOf(toy)->price; });
  }

  // -- The basket
  bool IsBoxFull() const { return bought.size() == buyBoxTransList.size(); }

  void UseBuyItem() {
    if (DropOn(buyBoxRect, !IsBoxFull())) SetItem2BuyBox(KeepTool());
  }

  void SetItem2BuyBox(Ref<Node> thing) {
    // The size before the push is the first free place: with two things inside, the next goes to
    // index 2. Callers check IsBoxFull first, since a full basket has no such place.
    thing->SetParent(buyBoxTransList[bought.size()]);
    bought.push_back(thing);
    // The target is the zero point of the new parent, so the parent has to be set before this.
    Ease::MoveTo(thing, Vec2{}, flySpeed, {this, &Action79::Arrived});
  }

  void Arrived() {
    PlaySound("coin");
    if (ShowPrice() >= presentPrice) return PeopleMoveToLevel2Door();
    // Several things can arrive while the basket is full, and each comes through here; without
    // this check the basket would be tipped more than once.
    const bool isTipping = IsPending(&Action79::BuyBoxFlyOut) || IsPending(&Action79::ItemFlyBack);
    if (IsBoxFull() && !isTipping) After(1, &Action79::BuyBoxFlyOut);
  }

  /// Returns the total.
  int ShowPrice() {
    int total = 0;
    for (size_t place = 0; place < priceGoList.size(); ++place) {
      priceGoList[place]->node.SetActive(place < bought.size());
      if (place >= bought.size()) continue;
      const Ref<Action79_ItemMap> row = RowOf(bought[place]);
      priceGoList[place]->SetSprite(row->node.Get<Image>()->GetSprite());
      priceGoList[place]->SetNativeSize();
      total += row->price;
    }
    equalGo->SetActive(total > 0);
    // The digits are peeled off from the right. For 280 the pictures get 0, 8 and 2 while the rest
    // goes 280, 28, 2; after that the rest is 0, and further digits are hidden.
    for (int rest = total; const Ref<Image>& digit : priceImgList) {
      digit->node.SetActive(rest > 0);
      digit->SetSprite(LoadSprite(Join("Texture/mission_89/m89_", rest % 10)));
      rest /= 10;
    }
    return total;
  }

  void BuyBoxFlyOut() {
    buyBoxAnim->Play("Action79_BuyBoxFlyOut");
    After(1, &Action79::ItemFlyBack);
  }

  void ItemFlyBack() {
    // The things stay on their places while the basket tips, and go back to the machine's own
    // parent here, 1 s later.
    for (const Ref<Node>& thing : bought | std::views::reverse) DropInMachine(thing);
    // Emptying the list frees the places, and with them the button and its hint.
    bought.clear();
    buyBoxAnim->Play("Action79_BuyBoxFlyBack");
  }

  // -- The way downstairs
  void Walk(int customer, Vec3 to, float speed, Callback<> arrived = {}) {
    peoples[customer]->InitMove(to, speed, "walk2", "", std::move(arrived));
  }

  /// Where the second of the two stands, so many canvas units beside a point.
  Vec3 Beside(Point point, float x) const { return movePoints[point]->ToWorld({x, 0}); }

  void PeopleMoveToLevel2Door() {
    // Something still in flight can arrive after the price has been reached, and must not send the
    // customers off again.
    if (std::exchange(isPresentEarned, true)) return;
    // The step is named because this is reached from an arrival, not from the button's handler.
    Done(Step::ClickBtn);
    for (const int customer : {1, 2}) peoples[customer]->PlayFace(FaceType::xin);
    Walk(1, Beside(Landing, -130), 10);
    Walk(2, Beside(Landing, 0), 10, {this, &Action79::OpenLeave2Door});
  }

  static void Open(Skeleton& door) {
    // A door that has already played a clip is left alone, so those who walk and those who flee
    // can both ask for it.
    if (door.Current()) return;
    PlaySound("door");
    door.Play("open");
  }

  void OpenLeave2Door() {
    Open(*level2DoorSpine);
    After(0.367f, [this] {
      // The arrival of the first customer moves both of them downstairs; the second has no
      // callback of their own.
      Walk(1, Beside(StairsTop, 0), 10, {this, &Action79::PeopleInLevel1});
      Walk(2, Beside(StairsTop, 0), 10);
    });
  }

  void PeopleInLevel1() {
    // From here on a fire sends the customers to Exit instead of back to StairsTop.
    areCustomersDownstairs = true;
    peoples[1]->moveRoot->SetPosition(Beside(StairsFoot, 0));
    peoples[2]->moveRoot->SetPosition(Beside(StairsFoot, 80));
    Open(*level1DoorSpine);
    After(0.367f, &Action79::PeopleMove2WaitDeath);
  }

  void PeopleMove2WaitDeath() {
    Walk(1, Beside(Spot1, 0), 12, {this, [this] { peoples[1]->SetScaleX(true); }});
    Walk(2, Beside(Spot2, 0), 10, {this, [this] {
                                     // The second customer's arrival counts for both, and frees
                                     // the hint for the lamp.
                                     areCustomersWaiting = true;
                                     peoples[2]->SetScaleX(true);
                                     peoples[2]->PlayFace(FaceType::xin);
                                   }});
  }

  // -- The lamp
  bool HoldsLamp() const { return m_InputItem && m_InputItem->stepIndex == Step::DragLight; }

  void KeepLampOnItsCord() {
    const Vec2 anchor = lightAnchor->LocalPosition();
    const Vec2 cord = Vec2(lightTrans->LocalPosition()) - anchor;
    // The cord reaches just as far as the fire. All these positions are local, so lamp, anchor and
    // fire have to share a parent.
    const float reach = Distance(anchor, Vec2(fireGo->LocalPosition()));
    // A lamp pulled too far is drawn back along the line of the cord: with a reach of 250, an
    // offset of (300, -400) is 500 long and becomes (150, -200).
    const Vec2 at = anchor + cord.Normalized() * std::min(cord.Length(), reach);
    // The lamp is also kept from rising above the height at which it hangs at rest.
    lightTrans->SetLocalPosition({at.x, std::min(at.y, _originPos.y)});
    AimLamp();
  }

  void AimLamp() {
    const Vec2 cord = lightTrans->LocalPosition() - lightAnchor->LocalPosition();
    // The angle is measured from straight down: an offset of (0, -100) gives 0 degrees, (100,
    // -100) gives 45.
    const float angle = std::atan2(cord.x, -cord.y) / degreesToRadians;
    lightTrans->SetLocalRotation(angle);
    lightAnchor->SetLocalRotation(angle);
    // The cord is stretched to the lamp's distance. OnUpdate repeats this each frame, as the lamp
    // also moves without a drag, on its way home.
    lightAnchor->SetSize({lightAnchor->Size().x, cord.Length()});
  }

  // -- The fire
  void UseHammer() {
    // The hammer needs an extinguisher that is whole and still on the wall; UseFireItem hides it
    // once the clerk has it.
    if (!DropOn(hammerRect, !_fireItemBroken && fireItemSpine->node.IsActive())) return;
    Work("animation", 1)->SetPosition(hammerRect->ToWorld({-50, 100}));
    After(1, [this] {
      PlaySound("crash");
      fireItemSpine->Play("damage");
      // The clerk may have taken the extinguisher during the 1 s of the blow, and then no leak is
      // shown on the wall.
      leak->SetActive(fireItemSpine->node.IsActive());
      _fireItemBroken = true;
    });
  }

  void DragLight() {
    if (!LiesOn(lightRect)) return;
    Done();
    Decide();
    SetTouchable(lightTrans, false);
    // Letting go of the item ends the drag, so the lamp stays at the fire.
    m_InputItem = none;
    fireGo->SetActive(true);
    // The way out is chosen once, when the fire starts: customers not yet downstairs turn back to
    // the stairs.
    const Ref<Node> out = movePoints[areCustomersDownstairs ? Exit : StairsTop];
    // The clerk's arrival at the extinguisher starts the ending, through UseFireItem.
    peoples[0]->Flee(movePoints[Extinguisher], 1, 12, {this, &Action79::UseFireItem});
    peoples[1]->Flee(out, 1, 12, {});
    peoples[2]->Flee(out, 1, 12);
    After(1, [this] { Open(*level2DoorSpine); });
  }

  void UseFireItem() {
    smokingGo->SetActive(true);
    // A cracked extinguisher flies off. A whole one puts the fire out after 2 s, and the level is
    // failed.
    if (_fireItemBroken) return LaunchFireItem();
    fireItemSpine->node.SetActive(false);  // his clip has it in his hands
    peoples[0]->SetScaleX(false);
    peoples[0]->Play(AnimationType::Miehuo, true);
    foam->SetActive(true);
    After(2, [this] {
      fireGo->SetActive(false);
      Failed();
    });
  }

  void LaunchFireItem() {
    leak->SetActive(false);
    fireItemSpine->node.SetIndex(foam->Index());  // off the wall, and in front of those it hits
    fireItemSpine->Play("fly");
    After(0.7f, [this] {
      PlaySound("whoosh");
      fireItemCol->SetActive(true);
    });
    // The end is tied to the length of the clip, so it follows if the clip is changed.
    After(fireItemSpine->Length("fly"), &Action79::HandleGameLogic);
  }

  /// The extinguisher bursts on the far wall, which settles it for all whom it has flown past.
  void HandleGameLogic() {
    Effect::Show("FX/Blast", fireItemCol, 0.8f);
    fireItemCol->SetActive(false);
    // If the hits during the flight have already won the level, nothing is left to settle.
    if (isSucess) return;
    for (const Ref<People>& person : peoples)
      if (person == peoples[0] || areCustomersWaiting) person->Die();
    if (!peoples[2]->isDeath) Failed();
  }

  float flySpeed = Scene("flySpeed", 5.0f), hitForce = Scene("hitForce", 2000.0f);
  std::vector<Ref<People>> peoples = Scene("peoples");      // the clerk, and the customers
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // by Point
  Ref<Skeleton> chestDoorSpine = Scene("chestDoorSpine"), chestShowSpine = Scene("chestShowSpine");
  Ref<Node> slideChestTouch = Scene("slideChestTouch"), armGo = Scene("armGo"), towelGo = Scene("towelGo");
  Ref<InputItem> showItemInput = Scene("showItemInput");
  Ref<ClipPlayer> arm = Scene("arm"), buyBoxAnim = Scene("buyBoxAnim");
  Ref<Skeleton> armSpine = Scene("armSpine"), btnSpine = Scene("btnSpine");
  Ref<Node> armRect = Scene("armRect"), grabPoint = Scene("grabPoint"), toyParent = Scene("toyParent");
  Ref<Node> buyBoxRect = Scene("buyBoxRect"), equalGo = Scene("equalGo"), priceGo = Scene("priceGo");
  std::vector<Ref<Node>> buyBoxTransList = Scene("buyBoxTransList");
  std::vector<Ref<Image>> priceGoList = Scene("priceGoList");
  std::vector<Ref<Image>> priceImgList = Scene("priceImgList");  // the units first
  Ref<Text> offer = Scene("offer");
  Ref<Skeleton> level1DoorSpine = Scene("level1DoorSpine"), level2DoorSpine = Scene("level2DoorSpine");
  Ref<Node> lightTrans = Scene("lightTrans"), lightRect = Scene("lightRect");
  Ref<Node> lightAnchor = Scene("lightAnchor");  // the cord, which hangs by its upper end
  Ref<Node> fireGo = Scene("fireGo"), smokingGo = Scene("smokingGo");
  Ref<Skeleton> fireItemSpine = Scene("fireItemSpine");
  Ref<Node> fireItemCol = Scene("fireItemCol"), hammerRect = Scene("hammerRect");
  Ref<Node> leak = Scene("leak"), foam = Scene("foam");  // of the cracked extinguisher, and of the whole one

  // Members are initialised in the order they are declared, so this has to stay below lightTrans.
  // It keeps the lamp's place at rest, to which DragEnd returns it.
  const Vec2 _originPos = lightTrans->LocalPosition();
  std::vector<Ref<Node>> bought;  // in the basket or on their way there, by place
  // The towel is the exhibit in view when the door opens, so the first swipe starts from 2.
  int _curShow = Towel;
  bool _armGat = false, _towelGat = false, _armDown = false, _fireItemBroken = false;
  bool isPresentEarned = false, areCustomersDownstairs = false, areCustomersWaiting = false;
};
COMPONENT(Action79)
    .Offers("TriggerToy", &Action79::TriggerToy)
    .Offers("TriggerPeople", &Action79::TriggerPeople);
