/*
 * Runs one level as chains of timed callbacks. Init starts a spell loop (StartMagic, SpawnMagic,
 * MagicHitItem, ShowChangeEffect and back) that goes round until SpawnMagic finds _mirrorInstalled
 * set; then MagicHitMirror and ChangePeople end it and leave the wand. The wand takes effect on
 * two targets: one gives the animal that brings down the broom, the other the cat. Broom and cat
 * may come in either order, as each sets a flag and calls HandleOldWandLogic, which shows the old
 * wand once both are true. The old wand starts the last chain, from UseOldWand to ShowFire.
 */
#include "core/singleton.h"
#include "levelkit/level.h"

/// A magician practises on an apple until a mirror throws his spell back, and he flies off as a dove. His
/// wand gets the witch below a broom and a cat, and so the old wand that wakes the stone dragon.
class Action104 : public ActionModel {
 public:
  STEPS(OpenKeyboard = 1, CloseKeyboard, GetMirror, UseMirror, GetWand, UseWand, GetAnimal, UseAnimal,
        GetBroom, UseBroom, GetOldWand, UseOldWand, CutLine, GetLight, UseLight, OpenPage, ClosePage,
        ClickBox, ClickItem, UseWand2, SlidePwd1 = 50, SlidePwd2, SlidePwd3)
  Action104() {
    On(Step::ClickItem, [this] { peoples[0]->PlayFace(FaceType::wenhao); });
    On(Step::UseMirror, &Action104::UseMirror, MayFail);
    On(Step::UseWand, &Action104::UseWand, MayFail);
    On(Step::UseAnimal, &Action104::UseAnimal, MayFail);
    On(Step::UseBroom, &Action104::UseBroom, MayFail);
    On(Step::UseOldWand, &Action104::UseOldWand, MayFail);
    On(Step::CutLine, &Action104::CutLine);
    On(Step::ClickBox, &Action104::ClickGift);
    On(Step::UseLight, &Action104::UseLight, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    pageImg->SetSprite(Gutil::GetUISpriteByPath(Join("Texture/mission_104/m104_words_", PageLanguage())));
    After(1, &Action104::StartMagic);
  }

  // The wand carries the step UseWand also on its way to the dove, so that hint bars nothing.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::UseWand2; }
  void Drag() override {
    dragsOnlyHinted = !IsHinted(Step::UseWand2);
    ActionModel::Drag();
  }

  // True for as long as the thing a step needs is not there yet. The two wand steps wait while
  // _wand is set, so no hint asks for the wand in the middle of a wave.
  bool HoldsHint(int step) override {
    switch (Step(step)) {
      case Step::GetMirror:
        return !mirrorTouch->IsEnabled();
      case Step::GetWand:
        return !wand->IsActive();
      case Step::UseWand:
      case Step::UseWand2:
        return bool(_wand);
      case Step::GetAnimal:
        return !animal->IsActive();
      case Step::GetBroom:
        return !isBroomDown;
      case Step::GetOldWand:
        return !oldWand->IsActive();
      default:
        return false;
    }
  }

  void PwdRight() {
    PlaySound("door");
    keyboardTouch->SetActive(false);
    mirrorSpine->Play("2_move");
    After(0.633f, [this] { SetTouchable(mirrorTouch, true); });
  }

  void People1Happy() { peoples[1]->PlayFace(FaceType::Smile); }

 private:
  // HY gets the Japanese page along with JP, and a language without a case falls to ENG, so a new
  // page needs a case here.
  static const char* PageLanguage() {
    switch (Hub().m_GameLanguage->m_Language()) {
      case Language::JP:
      case Language::HY:
        return "JPN";
      case Language::Cn:
        return "CHS";
      case Language::TW:
        return "CHT";
      default:
        return "ENG";
    }
  }

  static void Puff(Ref<Node> at, float scale = 1) { Effect::Show("Action/Action104/Puff", at, scale); }

  // -- The magician's spells
  void StartMagic() {
    peoples[0]->Play(AnimationType::Skill3);
    After(0.5f, [this] {
      Effect::Show("Action/Action104/Charge", wandTip);
      peoples[0]->PlayPause();
    });
    After(0.7f, [this] { peoples[0]->PlayResume(); });
    After(1, &Action104::SpawnMagic);
  }

  // The clip, the follow-up and the idle pose all read _mirrorInstalled in this one call, so they
  // agree with each other. A round lasts 5.1 seconds: 1 to the shot, 1 to the hit, 0.1 to the swap
  // and 3 of rest, plus 0.4 for the swirl when the item at index 0 is hit.
  void SpawnMagic() {
    spawnAnim->node.SetActive(true);
    spawnAnim->Play(_mirrorInstalled ? "m104_shoot_anim_f" : "m104_shoot_anim");
    After(1, _mirrorInstalled ? &Action104::MagicHitMirror : &Action104::MagicHitItem);
    if (!_mirrorInstalled) After(0.7f, [this] { peoples[0]->Play(AnimationType::Idle2, true); });
  }

  void MagicHitItem() {
    spawnAnim->node.SetActive(false);
    if (_curItemIndex != 0) return ShowChangeEffect();
    Effect::Show("Action/Action104/Swirl", itemRect);
    After(0.4f, &Action104::ShowChangeEffect);
  }

  void ShowChangeEffect() {
    Puff(itemRect);
    // The swap waits 0.1 seconds so that the puff covers it. With three items the index runs 0, 1,
    // 2, 0; items must not be empty, since a remainder by zero is undefined.
    After(0.1f, [this] {
      items[_curItemIndex]->SetActive(false);
      _curItemIndex = (_curItemIndex + 1) % items.size();
      items[_curItemIndex]->SetActive(true);
      After(3, &Action104::StartMagic);
    });
  }

  void UseMirror() {
    if (!DropOn(mirrorRect)) return;
    Place(mirrorRect, {0, 102});
    mirrorRect->Get<Image>()->SetEnabled(false);
    // Only a flag: the spell loop finds it at its next SpawnMagic, so a shot already on its way
    // still hits the item.
    _mirrorInstalled = true;
  }

  // Nothing from here on schedules StartMagic again, so the loop stops and _curItemIndex stays at
  // the item then in view. The puff at 0.333 seconds comes 0.1 before ChangePeople and covers the
  // change from man to dove.
  void MagicHitMirror() {
    PlaySound("bell");
    peoples[0]->PlayFace(FaceType::tanhao);
    After(0.333f, [this] {
      spawnAnim->node.SetActive(false);
      Puff(spawnAnim->node, 1.8f);
    });
    After(0.433f, &Action104::ChangePeople);
  }

  void ChangePeople() {
    peoples[0]->moveRoot->SetActive(false);
    bird->node.SetActive(true);
    After(0.8f, [this] {
      peoples[0]->Death();
      bird->Init(birdPoint->Position(), 20, "fly", "fly", {});
      wand->SetActive(true);
    });
  }

  // -- His wand
  void UseWand() {
    // _animalGot and _showCat are set as soon as a wave starts, so each of these targets takes the
    // wand once. A hint for one of them shuts out the other, and a drop that fits no branch
    // changes nothing here.
    if (!_animalGot && !IsHinted(Step::UseWand2) && LiesOn(itemRect)) {
      _animalGot = true;
      Done();
      Wave(itemRect);
      After(1.75f, &Action104::UseWand2ChangeItem);
    } else if (!_showCat && !IsHinted(Step::UseWand) && LiesOn(birdRect)) {
      // _showCat only bars a second wave. _catShow, set 1.75 seconds later when the cat is there,
      // is the one HandleOldWandLogic asks for; using this one there would bring the old wand too
      // early.
      _showCat = true;
      Done(Step::UseWand2);
      Wave(birdRect);
      After(1.75f, &Action104::UseWand2ChangeBird);
    } else if (!_dragonAnger && !Hints().isHelping && LiesOn(dragonRect)) {
      Wave(dragonRect);  // it is too weak for stone
    }
  }

  void Wave(Ref<Node> over) {
    _wand = Place(over, {110, 20});
    _wand->Get<Skeleton>()->Play("stick1");
    // The change under the wand comes at 1.75 seconds, a quarter of a second before the wand goes
    // back, so keep this longer than the delays in UseWand.
    After(2, [this] { PutBack(_wand); });
  }

  void UseWand2ChangeItem() {
    Puff(itemRect);
    // ChangePeople hands out the wand when the spell loop is over, so the index no longer moves
    // and this hides the item in view.
    items[_curItemIndex]->SetActive(false);
    animal->SetActive(true);
  }

  void UseWand2ChangeBird() {
    Puff(birdRect);
    bird->spine->Play("idle2", true);
    cat->node.SetActive(true);
    _catShow = true;
    greenBoxSpine->Play("cat", false, 1);
    HandleOldWandLogic();
    After(1.2f, [this] {
      cat->Init(catPoints[0]->Position(), 20, "jump", "",
                {this, [this] { cat->Init(catPoints[1]->Position(), 10, "move", "", {}); }});
    });
  }

  // -- The broom
  void UseAnimal() {
    if (!DropOn({animalRect, vine})) return;
    animalRect->Get<Image>()->SetEnabled(false);
    _animal = Place(animalRect)->Get<Move>();
    // The run ends in Gnaw, which leads after 1 second to DropBroom; there the animal sets off
    // again and is used up when it arrives.
    _animal->Init(animalPoints[0]->Position(), 10, "run", "", {this, &Action104::Gnaw});
  }

  void Gnaw() {
    _animal->spine->Play("ap");
    After(1, &Action104::DropBroom);
  }

  void DropBroom() {
    PlaySound("rope-cut");
    vine->SetActive(false);
    _animal->Init(animalPoints[1]->Position(), 10, "run", "", {this, [this] { UseUp(_animal->node); }});
    broomRig2D->Release();
    broomRig2D->AddForceAt({broomDropForce, 0}, broomRig2D->node.Find("ForcePoint")->Position());
    After(0.2f, [this] {
      SetTouchable(broomRig2D, true);
      isBroomDown = true;
    });
  }

  void UseBroom() {
    if (!DropOn(peoples[1]->moveRoot, wish)) return;
    PlaySound("whoosh");
    Place(broomParent, {0, 17});
    wish->SetActive(false);
    peoples[1]->PlayFace(FaceType::xin);
    peoples[1]->InitMove(movePoint->Position(), 20, "cycling", "cycling", {this, &Action104::FlyRounds});
    _people1Fly = true;
    greenBoxSpine->Play("broom", false, 2);
    HandleOldWandLogic();
    peoples[2]->LookUp(FaceType::tanhao);
  }

  /// The broom sets off again a second after each stop, and she is never ready for it.
  void FlyRounds() {
    peoples[1]->StartMoveLoop();
    After(0.1f, [this] {
      peoples[1]->AddCallback(
          {this, [this] { After(0.9f, [this] { peoples[1]->PlayFace(FaceType::tanhao); }); }});
    });
  }

  // -- The dragon
  void HandleOldWandLogic() {
    // Called for the cat and for the broom: whichever comes first ends here, the second goes on.
    // The box vanishes in a puff at 1.133 seconds and the old wand appears half a second later.
    if (!_people1Fly || !_catShow) return;
    greenBoxSpine->Play("action");
    After(1.133f, [this] {
      greenBoxSpine->node.SetActive(false);
      Puff(oldWand, 1.5f);
    });
    After(1.633f, [this] { oldWand->SetActive(true); });
  }

  void UseOldWand() {
    if (!DropOn(dragonRect)) return;
    Work("stick2", 2)->SetPosition(dragonRect->ToWorld({60, 140}));
    Decide();
    page->CloseForGood();  // or it could hide the fire
    After(2, &Action104::UseOldWandEnd);
  }

  // Counted from here, the attack starts at 1.333 seconds and the fire at 2.133; the witch dies at
  // 2.783 (2.133 + 0.65) and the caretaker at 4.083 (2.133 + 1.95). The flag stops the first wand
  // from being waved over the dragon any more.
  void UseOldWandEnd() {
    _dragonAnger = true;
    Effect::Show("FX/Rubble", dragonRect);
    dragonSpine->Play("open");
    After(1.333f, [this] { dragonSpine->Play("attack"); });
    After(2.133f, &Action104::ShowFire);
  }

  void ShowFire() {
    PlaySound("fire");
    fireSpine->node.SetActive(true);
    fireSpine->Play("animation");
    for (const float seconds : {0.2f, 1.35f}) After(seconds, [this] { Shake(5); });
    After(0.65f, &Action104::People1Death);
    After(1.95f, [this] { peoples[2]->Die(); });
  }

  void People1Death() {
    if (!_people1Fly) return;
    peoples[1]->Die();
    After(1, [this] { peoples[1]->Fall(); });
  }

  // -- The gift, and the firefly in the lantern
  void CutLine() {
    Sever();
    giftSpine->Play("2_ge");
    After(1.2f, [this] { SetTouchable(clickGiftTouch, true); });
  }

  void ClickGift() {
    PlaySound("chest");
    giftSpine->Play("4_dianji");
    After(0.933f, [this] {
      lightItem->SetActive(true);
      giftSpine->node.SetActive(false);
    });
  }

  void UseLight() {
    if (!DropOn(lightRect, lightWish)) return;
    // The 0.75 here and in the delay below belong together: noLightGo stands in for lightGo during
    // that time, then noLightSpine takes over.
    UseUp(Place(lightRect, {100, 0}), 0.75f);
    lightGo->SetActive(false);
    noLightGo->SetActive(true);
    After(0.75f, [this] {
      noLightGo->SetActive(false);
      noLightSpine->Play("2_dideng");
    });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the magician, the witch, the caretaker
  Ref<Panel> page = Scene("page");
  Ref<Image> pageImg = Scene("pageImg");
  Ref<Node> keyboardTouch = Scene("keyboardTouch"), mirrorRect = Scene("mirrorRect");
  Ref<Skeleton> mirrorSpine = Scene("mirrorSpine");
  Ref<InputItem> mirrorTouch = Scene("mirrorTouch");
  std::vector<Ref<Node>> items = Scene("items");
  Ref<ClipPlayer> spawnAnim = Scene("spawnAnim");
  Ref<Node> wandTip = Scene("wandTip"), wand = Scene("wand"), itemRect = Scene("itemRect");
  Ref<Move> bird = Scene("bird"), cat = Scene("cat");
  Ref<Node> birdPoint = Scene("birdPoint"), birdRect = Scene("birdRect");
  std::vector<Ref<Node>> catPoints = Scene("catPoints"), animalPoints = Scene("animalPoints");
  Ref<Node> animal = Scene("animal"), animalRect = Scene("animalRect"), vine = Scene("vine");
  Ref<Body> broomRig2D = Scene("broomRig2D");
  float broomDropForce = Scene("broomDropForce");
  Ref<Node> broomParent = Scene("broomParent"), wish = Scene("wish"), movePoint = Scene("movePoint");
  Ref<Node> oldWand = Scene("oldWand"), dragonRect = Scene("dragonRect");
  Ref<Skeleton> greenBoxSpine = Scene("greenBoxSpine"), dragonSpine = Scene("dragonSpine");
  Ref<Skeleton> fireSpine = Scene("fireSpine"), giftSpine = Scene("giftSpine");
  Ref<Node> clickGiftTouch = Scene("clickGiftTouch"), lightItem = Scene("lightItem");
  Ref<Node> lightRect = Scene("lightRect"), lightGo = Scene("lightGo"), noLightGo = Scene("noLightGo");
  Ref<Node> lightWish = Scene("lightWish");  // of the firefly in there, for another
  Ref<Skeleton> noLightSpine = Scene("noLightSpine");

  Ref<Node> _wand;  // while it is being waved
  Ref<Move> _animal;
  // Index into items of the one in view. It starts at 0, so the first item has to be the one the
  // scene shows.
  size_t _curItemIndex = 0;
  bool _mirrorInstalled = false, _animalGot = false, _showCat = false, _catShow = false;
  bool isBroomDown = false, _people1Fly = false, _dragonAnger = false;
};
COMPONENT(Action104)
    .Offers("PwdRight", &Action104::PwdRight)
    .Offers("People1Happy", &Action104::People1Happy);
