#include "levelkit/level.h"

/// A customer waits on the roof of a diner, under a patched water pipe. Burst it, and he is washed onto the
/// car below; if his fiery drink stands on its bonnet, the jolt throws that into the oven of the two cooks.
class Action13 : public ActionModel {
 public:
  STEPS(Ling = 1, GetDrinking, UseDrinking, dino, Box, GetHummer, UseHummer, Screen, Skeleton)
  Action13() {
    On(Step::Screen, &Action13::TurnMenu);
    On(Step::Ling, &Action13::Ring, MayFail);
    On(Step::GetDrinking, &Action13::TakeDrink);
    On(Step::UseDrinking, &Action13::PutDrinkOnCar, MayFail);
    On(Step::Box, &Action13::OpenBox);
    On(Step::UseHummer, &Action13::StrikePipe, MayFail);
    On(Step::dino, [] { PlaySound("fire"); });
    On(Step::Skeleton, [this] { finds->SetActive(true); });
  }

  bool IsPreHelpFinish(int step) override {
    return step == Step::Screen ? !isHamburger : ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    return (step == Step::Ling && isMaking) || (step == Step::GetDrinking && !drinkDesk->IsShown()) ||
           (step == Step::GetHummer && !Hummer->IsShown());
  }

 private:
  // -- The order

  void TurnMenu() {
    screen->Play(isHamburger ? "1to2" : "2to1");
    isHamburger = !isHamburger;
    PlaySound("card-flip");
  }

  void Ring() {
    if (std::exchange(isMaking, true)) return;
    lingSpine->Play("menling_daiji");
    PlaySound("bell");
    After(0.6f, &Action13::MakeFood);
  }

  /// The menu is read only now, so only now is it known whether the bell has brought the player further.
  void MakeFood() {
    if (!isHamburger && !isHaveDrink) Done(Step::Ling);
    After(0.5f, isHamburger ? &Action13::HamburgerOut : &Action13::DrinkingOut);
  }

  void HamburgerOut() {
    drinking->node.SetActive(false);
    Serve(hamburger, "aniHamburger", "eat burger");
  }

  void DrinkingOut() {
    if (std::exchange(isHaveDrink, true)) customer->PlayFace(FaceType::wenhao);
    Serve(drinking, "aniDrinking", "sip");
    After(4, &Action13::LeaveDrink);
  }

  /// One cup is all that the player needs, and nobody leaves any once he is washed away.
  void LeaveDrink() {
    if (!isGetDrink && !waterPipeBroken->IsShown()) drinkDesk->SetActive(true);
  }

  /// The dish slides along the counter, and the customer has three seconds of it.
  void Serve(Ref<ClipPlayer> dish, const char* slide, const char* meal) {
    isMaking = false;
    dish->node.SetActive(true);
    dish->Play(slide);
    After(1, [=, this] {
      if (waterPipeBroken->IsShown()) return;                             // it stays where he was to take it
      if (customer->peopleSpine->Current()->clip == "sip") LeaveDrink();  // he has no hand free for both
      dish->node.SetActive(false);
      customer->Play(meal);
      customer->peopleSpine->Queue("idle", true);
    });
  }

  // -- The drink

  void TakeDrink() {
    isGetDrink = true;
    GetItem();
  }

  void PutDrinkOnCar() {
    if (!DropOn(drinkingEvent)) return;
    drinkOutline->SetActive(false);
    drinkObj->node.SetActive(true);
  }

  // -- The pipe

  void OpenBox() {
    boxSpine->Play("open");
    PlaySound("chest");
    After(0.5f, [this] { Hummer->SetActive(true); });
  }

  void StrikePipe() {
    if (!DropOn(waterEvent)) return;
    Decide();
    Work("animation", 1)->SetPosition(waterPipePos->Position());
    After(1, &Action13::WaterPipeBroken);
  }

  void WaterPipeBroken() {
    patch->SetActive(false);
    waterPipeBroken->SetActive(true);
    PlaySound("crash");
    customer->Play(AnimationType::Scare, true);
    customer->AniPlay("aniPeopleDrop");
    After(1.2f, &Action13::HitCar);
  }

  void HitCar() {
    customer->Die();
    Effect::Show("FX/Shards", customer->moveRoot);
    aniCar->Play("aniCar");
    for (const Ref<Node>& thing : looseThings) ReleaseAll(thing, {0, 1000}, {199, 1000});
    if (drinkObj->node.IsShown()) {
      drinkObj->Play("aniDrinkFly");
      for (const Ref<People>& cook : cooks) {
        cook->Stop();
        cook->Play(AnimationType::LookUp);
      }
      After(1.4f, &Action13::HitOven);
    } else {
      for (const Ref<People>& cook : cooks) cook->Flee(outPoint, 1.5f, 8);
    }
  }

  // -- The oven

  void HitOven() {
    drinkObj->node.SetActive(false);
    fire1->SetActive(true);
    After(0.5f, &Action13::FireUp);
  }

  void FireUp() {
    fire2->SetActive(true);
    for (const Ref<People>& cook : cooks) cook->Collapse();
  }

  Ref<Skeleton> screen = Scene("screen"), lingSpine = Scene("lingSpine"), boxSpine = Scene("boxSpine");
  Ref<ClipPlayer> hamburger = Scene("hamburger"), drinking = Scene("drinking");  // on their way to him
  Ref<Node> drinkDesk = Scene("drinkDesk");                                      // what he leaves
  Ref<Node> drinkingEvent = Scene("drinkingEvent"), drinkOutline = Scene("drinkOutline");
  Ref<ClipPlayer> drinkObj = Scene("drinkObj"), aniCar = Scene("aniCar");
  Ref<Node> Hummer = Scene("Hummer");
  Ref<Node> waterEvent = Scene("waterEvent"), waterPipePos = Scene("waterPipePos");
  Ref<Node> patch = Scene("patch"), waterPipeBroken = Scene("waterPipeBroken");
  Ref<Node> finds = Scene("Skeleton");                        // the bone and the piece in its hands
  std::vector<Ref<Node>> looseThings = Scene("looseThings");  // they hop with the crash
  Ref<Node> fire1 = Scene("fire1"), fire2 = Scene("fire2");   // in the oven, and on the ground
  Ref<People> customer = Scene("customer");
  std::vector<Ref<People>> cooks = Scene("cooks");
  Ref<Node> outPoint = Scene("outPoint");
  bool isHamburger = true, isMaking = false, isHaveDrink = false, isGetDrink = false;
};
COMPONENT(Action13);
