#include "levelkit/level.h"

/// With his mended book a magician turns a branch into gold, which draws a thief to his side. A cloth in the
/// fire then sends the tightly lidded cauldron up into the sky, and down on both.
class Action62 : public ActionModel {
 public:
  STEPS(ling = 1, Line, GetPart, UsePart, GetCalico, UseCalico, BigBook, GetBook, UseBook, GetPotTop,
        UsePotTop, BookClose)
  Action62() {
    On(Step::ling, &Action62::Ring, MayFail);
    On(Step::Line, &Action62::CutLine, MayFail);
    On(Step::GetPart, &Action62::GetPart, MayFail);
    On(Step::UsePart, &Action62::MendBook, MayFail);
    On(Step::UseCalico, &Action62::FeedFire, MayFail);
    On(Step::BigBook, &Action62::TurnPage);
    On(Step::GetBook, &Action62::TouchBook);
    On(Step::UseBook, &Action62::CastSpell, MayFail);
    On(Step::GetPotTop, &Action62::GetPotTop);
    On(Step::UsePotTop, &Action62::FitLid, MayFail);
  }

 private:
  // -- The chapel. Each ring lights one more opening, and the fourth puts them all out.

  void Ring() {
    PlaySound("bell");
    if (IsAllLit()) {
      for (const Ref<Skeleton>& opening : openings) opening->Play("1_an");
      lit = 0;
    } else {
      openings[lit++]->Play("0_daiji");
    }
    if (potTop) potTop->SetActive(IsAllLit());
    if (IsAllLit()) Done();
  }

  bool IsAllLit() const { return lit == openings.size(); }

  void GetPotTop() {
    GetItem();
    potTop = none;
  }

  // -- The spider

  void CutLine() {
    if (std::exchange(isCutLine, true)) return;
    Done();
    Sever();
    ReleaseAll(bookPart, {200, 0});
    ReleaseAll(spider->node, {-200, 0});
    After(1, &Action62::SpiderDispear);
  }

  void SpiderDispear() {
    spider->Play("aniSpider");
    thread->SetActive(false);
  }

  void GetPart() {
    if (!isCutLine) return;
    Done();
    GetItem();
  }

  // -- The book

  void TouchBook() {
    if (!isBookCombin) return bookFllow->Open();
    isGetBook = true;
    GetItem();
    effectBook->SetActive(false);
  }

  void TurnPage() {
    if (std::exchange(isBookChangePage, true)) return;
    book->Play("shuben_2_fanye");
    PlaySound("card-flip");
  }

  void MendBook() {
    if (!DropOn(bigBookRect, isBookChangePage && bookFllow->IsOpen())) return;
    book->Play("shuben_4_suohui1");
    bookFllow->Close();
    After(0.333f, &Action62::BookCombin);
  }

  void BookCombin() {
    isBookCombin = true;
    bookFllow->Close();  // a quick tap may have opened it again
    effectBook->SetActive(true);
  }

  // -- The spell

  void CastSpell() {
    if (!DropOn(peoples[1]->moveRoot, wish, !isPotDrop && !peoples[1]->IsFleeing())) return;
    wish->SetActive(false);
    peoples[1]->Play(AnimationType::Skill);
    effectxuli->SetActive(true);
    After(0.8f, &Action62::ShowTrail);
    After(1, &Action62::ChangeBranch);
    After(3, &Action62::EndSpell);
  }

  void ShowTrail() { effectTuoWei->SetActive(true); }

  /// After it has worked, or earlier, when he takes fright or dies.
  void EndSpell() {
    Cancel(&Action62::ShowTrail);
    Cancel(&Action62::ChangeBranch);
    effectxuli->SetActive(false);
    effectTuoWei->SetActive(false);
    peoples[1]->Play(AnimationType::Idle);
  }

  void ChangeBranch() {
    branch->SetActive(false);
    effectBranch->SetActive(true);
    peoples[0]->Play(AnimationType::Startle);
    peoples[0]->PlayFace(FaceType::wenhao);
    After(1, [this] {
      peoples[0]->InitMove(branchPos->Position(), 12, "run2", "idle", {this, [this] { isAtBranch = true; }});
    });
  }

  // -- The pot. Whom it kills, the scene says.

  void FitLid() {
    if (!DropOn(potRect, !isFireBig)) return;
    isPotTopFit = true;
    pot->Play("idol3");
    PlaySound("switch");
  }

  void FeedFire() {
    if (!DropOn(potRect)) return;
    isFireBig = true;
    Decide();
    effectFireBig->SetActive(true);
    wish->SetActive(false);
    pot->Play(isPotTopFit ? "idol4" : "idol2");
    PlaySound("steam");
    if (isPotTopFit) {
      After(0.7f, &Action62::PotDrop);
      After(1, [this] { peoples[0]->Flee(outPos); });
    } else {
      EndSpell();
      for (const Ref<People>& person : peoples) person->Flee(outPos);
    }
  }

  void PotDrop() {
    isPotDrop = true;
    potTrigger->SetActive(true);
    Effect::Show("FX/Blast", effectFireBig, 0.7f);
    potFlight->Play("fly");
    After(0.8f, [this] {
      Effect::Show("FX/Rubble", potFlight->node);
      EndSpell();
    });
    After(1.1f, [this] { potTrigger->SetActive(false); });  // at rest it harms nobody who runs past
  }

  // -- Hints

  bool IsPreHelpFinish(int step) override {
    if (step == Step::ling) return IsAllLit();
    if (step == Step::GetBook && isBookCombin) return isGetBook;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::GetPart) return IsPending(&Action62::SpiderDispear);
    if (step == Step::UseCalico) return !isAtBranch;
    return bookFllow->node.IsActive() && !bookFllow->IsOpen();  // it is opening or closing
  }

  std::vector<Ref<Skeleton>> openings = Scene("openings");  // in the order in which they light up
  Ref<Node> potTop = Scene("potTop");
  Ref<Skeleton> pot = Scene("pot"), book = Scene("book");
  Ref<ClipPlayer> potFlight = Scene("potFlight"), spider = Scene("spider");
  Ref<Node> potRect = Scene("potRect"), potTrigger = Scene("potTrigger");
  Ref<Node> effectFireBig = Scene("effectFireBig"), effectBook = Scene("effectBook");
  Ref<Node> thread = Scene("thread"), bookPart = Scene("bookPart"), bigBookRect = Scene("bigBookRect");
  Ref<Panel> bookFllow = Scene("bookFllow");
  Ref<Node> wish = Scene("wish");  // the magician's thought of his book
  Ref<Node> effectxuli = Scene("effectxuli"), effectTuoWei = Scene("effectTuoWei");  // the spell, its trail
  Ref<Node> branch = Scene("branch"), effectBranch = Scene("effectBranch"), branchPos = Scene("branchPos");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the thief, the magician
  Ref<Node> outPos = Scene("outPos");

  size_t lit = 0;
  bool isCutLine = false, isBookChangePage = false, isBookCombin = false, isGetBook = false;
  bool isAtBranch = false, isPotTopFit = false, isFireBig = false, isPotDrop = false;
};
COMPONENT(Action62);
