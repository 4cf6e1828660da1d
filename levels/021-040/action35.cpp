/*
 * Serves a queue by comparing two numbers, movePeopleIndex for the person whose turn it is and
 * curDonutIndex for the place in front. The bell calls that person, ShowDonut shows what is in
 * front on arrival, and ShowDonutEnd judges it a second later. Serve then moves the queue up by
 * one, until the same path brings the robber and ends in Defend or Rob, depending on isGunFit.
 * Several flags keep the display and the bell still while an answer is pending.
 */
#include "levelkit/level.h"

/// A baker serves a queue of three, and the last of them is a robber. With the gun from the cabinet under his
/// counter he defends the shop, and hits the oil as well; without it the customers get away.
class Action35 : public ActionModel {
 public:
  STEPS(Password1 = 1, PasswordClick = 11, donutLeft, donutRight, GetGun, UseGun, Ling)
  Action35() {
    On(Step::donutLeft, &Action35::ClickLeft, MayFail);
    On(Step::donutRight, &Action35::ClickRight, MayFail);
    On(Step::GetGun, &Action35::GetGun, MayFail);
    On(Step::UseGun, &Action35::UseGun, MayFail);
    On(Step::Ling, &Action35::ClickLing, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    // Taken before anybody walks, since Serve sends people to the starting places of those ahead.
    // The baker is stored too, so that the indexes match those of peoples.
    for (const Ref<People>& person : peoples) listPeopleBeginPos.push_back(person->node.Position());
  }

  void OnUpdate() override {
    for (const int customer : {1, 2}) ShowWish(customer);
  }

  // While Password1 is hinted every step passes, otherwise only the hinted one.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::Password1; }
  // Follows the state of the queue: turn until the wanted place is in front, then ring. The robber
  // wants no place, so for him it is the bell until he stands at the counter.
  int HelpIndex() override {
    constexpr int turnHint = 35013, ringHint = 35016;
    if (movePeopleIndex == robber) return isPeopleAtDonutPos ? 0 : ringHint;
    return IsWantedInFront() ? ringHint : turnHint;
  }
  bool HoldsHint(int step) override {
    if (step == Step::GetGun) return !isPasswordDoorOpen;
    return step == Step::Ling && isPeopleMovingDonut;
  }

  void ShowSame() {
    PlaySound("unlock");
    passWordDoor->Play("chugui_kai");
    isPasswordDoorOpen = true;
  }

 private:
  // -- The gun
  void GetGun() {
    if (!isPasswordDoorOpen) return;
    Done();
    GetItem();
  }

  void UseGun() {
    if (!DropOn(gunPos)) return;
    // Read only in ShowDonutEnd, so the gun still counts if it is laid down after the robber has
    // been called, up to the end of his second at the counter.
    isGunFit = true;
    gunDown->SetActive(true);
    gunPos->SetActive(false);  // with the outline
  }

  // -- The display. Its places count from 1, and each customer wants the one with their own number.
  void ClickLeft() { TurnTo(curDonutIndex % 3 + 1); }

  // Two places forward are one back, which avoids zero: 1 goes to 3, 3 to 2 and 2 to 1. TurnTo has
  // to run first, because it changes the place that IsWantedInFront compares.
  void ClickRight() {
    if (TurnTo((curDonutIndex + 1) % 3 + 1) && movePeopleIndex != robber && IsWantedInFront()) Done();
  }

  bool TurnTo(int place) {
    // A turn takes 0.5 s and shuts out the next. The display is also locked while a donut is
    // shown, so that ShowDonutEnd judges the one that was seen; during the customer's walk it may
    // still be turned.
    if (isDonutMoving || isShowDonut) return false;
    isDonutMoving = true;
    After(0.5f, [this] { isDonutMoving = false; });
    PlaySound("wheel-tick");
    // The clip is named after the old and the new place, as in "1To3", so the index may change
    // only afterwards.
    donut->Play(Join(curDonutIndex, "To", place));
    curDonutIndex = place;
    return true;
  }

  bool IsWantedInFront() const { return curDonutIndex == movePeopleIndex; }
  // The pictures are numbered the other way round: place 1 takes number 3, and place 3 takes
  // number 1.
  static std::string GetDonut(int place) { return Join("Texture/mission_35/35_ttq_", 4 - place); }

  // -- The queue
  void ClickLing() {
    if (isPeopleMovingDonut) return;
    Done();
    if (movePeopleIndex == robber) Decide();
    isPeopleMovingDonut = true;
    isPeopleAtDonutPos = false;
    PlaySound("bell");
    ling->Play("menling_daiji");
    peoples[movePeopleIndex]->InitMove(movePos1->Position(), walkSpeed, {this, &Action35::ShowDonut});
    peoples[movePeopleIndex]->SetScaleX(false);  // also when there is no way left to go
  }

  void ShowDonut() {
    isPeopleAtDonutPos = isShowDonut = true;
    servedDonut->SetSprite(Gutil::GetUISpriteByPath(GetDonut(curDonutIndex)));
    showDonut->node.SetActive(true);
    showDonut->Play("aniShow");
    After(1, &Action35::ShowDonutEnd);
  }

  void ShowDonutEnd() {
    isShowDonut = false;
    if (movePeopleIndex == robber) {
      showDonut->node.SetActive(false);
      return isGunFit ? Defend() : Rob();
    }
    // Not reached for the robber, so after him the bell stays dead.
    isPeopleMovingDonut = false;
    if (IsWantedInFront()) return Serve();
    // The index stays as it is, so the same customer can be called again after another turn.
    peoples[movePeopleIndex]->PlayFace(FaceType::shengqi);
  }

  void Serve() {
    const int served = movePeopleIndex++;
    const Ref<People> customer = peoples[served];
    isPeopleAtDonutPos = false;
    PlaySound("coin");
    showDonut->node.SetActive(false);
    // The baker has no entry in eatPos, hence the 1 taken off.
    customer->InitMove(eatPos[served - 1]->Position(), walkSpeed, "walk3", "",
                       {this, [=] {
                          customer->SetScaleX(served == 2);  // towards the drum
                          customer->Play(AnimationType::EatTtq);
                        }});
    customer->PlayFace(FaceType::xin);
    // Everybody behind moves up. After customer 1, person 2 goes to place 1 and the robber to
    // place 2; after customer 2 the robber goes from there to place 1.
    for (int waiting = served + 1; waiting <= robber; ++waiting)
      peoples[waiting]->InitMove(listPeopleBeginPos[waiting - served], walkSpeed);
  }

  /// Until they are served. A face shows at the same place, and takes it for a moment.
  void ShowWish(int customer) {
    const Ref<ClipEntry> face = peoples[customer]->peopleFace->Current();
    // The wishes leave out the baker, so customer 1 has entry 0.
    wishes[customer - 1]->SetActive(customer >= movePeopleIndex && (!face || face->IsComplete()));
  }

  // -- The hold-up
  void Rob() {
    effectGunEnemy->SetActive(true);
    peoples[robber]->Play(AnimationType::Attack);
    peoples[baker]->Play(AnimationType::Startle, true);
    for (const int customer : {1, 2}) peoples[customer]->Flee(moveOutPos);
  }

  void Defend() {
    gunDown->SetActive(false);
    peoples[baker]->Play(AnimationType::Attack);
    After(0.6f, [this] { effectGun->SetActive(true); });
    // From here the robber falls after 1 s, the oil blows up after 2 s, and the rest die after 2.2
    // s.
    After(1, &Action35::ShootOil);
  }

  void ShootOil() {
    peoples[robber]->Die();
    effectFire->SetActive(true);
    After(1, &Action35::OilBomb);
  }

  void OilBomb() {
    effectFire->SetActive(false);
    Effect::Show("FX/Blast", effectFire, 1.4f);
    oil->Play("bomb");
    donutBigSpine->Play("guanggaopao_dao");
    After(0.2f, &Action35::PeopleDie);
  }

  void PeopleDie() {
    Shake(5);
    // The baker is among them, and so is the robber, for whom this is the second call.
    for (const Ref<People>& person : peoples) person->Die();
  }

  static constexpr int baker = 0, robber = 3;
  static constexpr float walkSpeed = 6;
  std::vector<Ref<People>> peoples = Scene("peoples");  // the baker, and the queue from its head
  std::vector<Ref<Node>> wishes = Scene("wishes"), eatPos = Scene("eatPos");  // of the two customers
  Ref<Node> movePos1 = Scene("movePos1"), moveOutPos = Scene("moveOutPos");
  Ref<ClipPlayer> passWordDoor = Scene("passWordDoor"), donut = Scene("donut");
  Ref<ClipPlayer> showDonut = Scene("showDonut");
  Ref<Image> servedDonut = Scene("servedDonut");
  Ref<Skeleton> ling = Scene("ling"), donutBigSpine = Scene("donutBigSpine"), oil = Scene("oil");
  Ref<Node> gunPos = Scene("gunPos"), gunDown = Scene("gunDown"), effectFire = Scene("effectFire");
  Ref<Node> effectGun = Scene("effectGun"), effectGunEnemy = Scene("effectGunEnemy");
  std::vector<Vec3> listPeopleBeginPos;
  int curDonutIndex = 1, movePeopleIndex = 1;
  bool isPasswordDoorOpen = false, isGunFit = false, isDonutMoving = false, isShowDonut = false;
  bool isPeopleMovingDonut = false;  // somebody has been called, and has no answer yet
  bool isPeopleAtDonutPos = false;
};
COMPONENT(Action35).Offers("ShowSame", &Action35::ShowSame);
