#include "levelkit/level.h"

/// The telephone calls a grandmother away from her hot cupboard, to a socket under a cup of water. Wine shut
/// in the cupboard then burns, and with the vent open its smoke ends the party upstairs.
class Action15 : public ActionModel {
 public:
  STEPS(Pot = 1, Phone, GetWine, UseWine, WindWindow, CupBoard)
  Action15() {
    On(Step::Pot, &Action15::BreakPot);
    On(Step::Phone, &Action15::Ring);
    On(Step::UseWine, &Action15::PutWineIn, MayFail);
    On(Step::CupBoard, &Action15::SwingDoor);
    On(Step::WindWindow, &Action15::PushWindow);
  }

  int HelpIndex() override {
    constexpr int wineHint = 15004, windowHint = 15005, doorHint = 15006;
    if (!isWineInCupBoard) return isCupBoardOpen ? wineHint : doorHint;
    if (isCupBoardOpen && !isLit) return doorHint;
    return isWindwindowOpen ? 0 : windowHint;
  }

  /// When the guests run, the water would come too late for who looks at a hint first.
  bool HoldsHint(int step) override { return step == Step::Pot && isPanic; }

  // -- The socket. She dies of whichever comes second, the water or she.

  void OnWaterIn(Collider&, Node&) {
    ele->SetActive(true);
    Electrocute();
  }

 private:
  void BreakPot() {
    pot->Play("beizi_shuaisui");
    After(0.2f, [this] { potWater->SetActive(true); });
  }

  void Ring() {
    isClickPhone = true;
    phone->Play("animation", true);
    PlaySound("bell");
    hostess->InitMove(phonePoint->Position(), 6, {this, &Action15::PeopleMoveEnd});
  }

  void PeopleMoveEnd() {
    isPeopleNearPhone = true;
    Electrocute();
  }

  void Electrocute() {
    if (!ele->IsShown() || !isPeopleNearPhone || hostess->isDeath) return;
    PlaySound("electric");
    hostess->Die(AnimationType::Death_electr);
  }

  // -- The cupboard

  void PutWineIn() {
    if (isCupBoardOpen && !isClickPhone && LiesOn(cupBoardRect)) hostess->PlayFace(FaceType::wenhao);
    if (!DropOn(cupBoardRect, isCupBoardOpen && isClickPhone)) return;
    isWineInCupBoard = true;
    wineOutline->SetActive(false);
    wineBoard->SetActive(true);
  }

  void SwingDoor() {
    isCupBoardOpen = !isCupBoardOpen;
    cupboard->Play(isCupBoardOpen ? "animation_open" : "animation_close");
    PlaySound("door");
    if (isCupBoardOpen || !isWineInCupBoard || std::exchange(isLit, true)) return;
    After(1, &Action15::CupBoardFire);
  }

  void CupBoardFire() {
    effectKaoxiang->SetActive(true);
    downWindWindow->Play("animation", true);
    Smoke();
  }

  // -- The smoke

  void PushWindow() {
    if (std::exchange(isWindwindowOpen, true)) return;
    topWindWindow->Play("open");
    PlaySound("whoosh");
    if (effectKaoxiang->IsShown()) Smoke();
  }

  void Smoke() {
    if (effectChuangYan2->IsShown()) return;
    effectChuangYan1->SetActive(!isWindwindowOpen);
    if (!isWindwindowOpen) return;
    effectChuangYan2->SetActive(true);
    for (const Ref<People>& guest : guests) guest->Startle();
    After(1.3f, [this] { RunTo(MoveLeft); });
    After(2.3f, [this] { RunTo(MoveRight); });
    After(3.3f, &Action15::PeopleDie);
  }

  void RunTo(Ref<Node> point) {
    isPanic = true;
    for (const Ref<People>& guest : guests) guest->InitMove(point->Position(), 8, "run2", "");
  }

  void PeopleDie() {
    isPanic = false;
    for (const Ref<People>& guest : guests) guest->Collapse();
    if (!isPeopleNearPhone) return;
    constexpr float fright = 1.5f;
    hostess->Flee(floor1Out, fright, 8);
    After(fright, [this] { isPeopleNearPhone = false; });
  }

  Ref<Skeleton> pot = Scene("pot"), phone = Scene("phone");
  Ref<Node> potWater = Scene("potWater"), phonePoint = Scene("phonePoint");
  Ref<Node> ele = Scene("ele");  // the puddle and its sparks
  Ref<Skeleton> cupboard = Scene("cupboard");
  Ref<Node> cupBoardRect = Scene("cupBoardRect"), wineOutline = Scene("wineOutline");
  Ref<Node> wineBoard = Scene("wineBoard"), effectKaoxiang = Scene("effectKaoxiang");  // in it: wine, fire
  Ref<Skeleton> downWindWindow = Scene("downWindWindow");  // the fan at the foot of the flue
  Ref<Skeleton> topWindWindow = Scene("topWindWindow");    // its vent upstairs
  Ref<Node> effectChuangYan1 = Scene("effectChuangYan1");  // smoke from the chimney
  Ref<Node> effectChuangYan2 = Scene("effectChuangYan2");  // and in the room
  std::vector<Ref<People>> guests = Scene("guests");
  Ref<People> hostess = Scene("hostess");
  Ref<Node> MoveLeft = Scene("MoveLeft"), MoveRight = Scene("MoveRight"), floor1Out = Scene("floor1Out");
  bool isClickPhone = false, isPeopleNearPhone = false;
  bool isCupBoardOpen = false, isWineInCupBoard = false, isLit = false, isWindwindowOpen = false;
  bool isPanic = false;  // upstairs
};
COMPONENT(Action15).Offers("OnWaterIn", &Action15::OnWaterIn);
