/*
 * Three flags steer the mobile: a missed call, a call that waits for the lock, and a solved
 * pattern. KeyboardPass raises the first; a tap on the call then either rings at once or falls
 * back to the lock page, where the right stroke makes the call. PhoneCall brings the detective to
 * the telephone, and his arrival releases the hint for the books. The shelf itself just counts
 * books, and BookFall judges by where he stands at that moment.
 */
#include "levelkit/level.h"

/// A detective is made to ring himself up: his telephone calls his mobile, and that calls back. While he asks
/// who is there, four books too many tip the bookcase onto him and his librarian.
class Action91 : public ActionModel {
 public:
  // DragBook1 to DragBook4 are 6 to 9 and Drag1 to Drag9 are 31 to 39. IsBook, IsDot and the loops
  // in the constructor need these runs unbroken.
  STEPS(OpenLevel1Phone = 1, CloseLevel1Phone, OpenLevel2Phone, ClickMissedCalls, CloseLevel2Phone, DragBook1,
        DragBook2, DragBook3, DragBook4, Input0 = 20, Drag1 = 31, Drag2, Drag3, Drag4, Drag5, Drag6, Drag7,
        Drag8, Drag9, ClickApp1 = 50, ClickApp2, ClickApp3, OpenLens, CloseLens, ScrollLens)
  Action91() {
    dragsOnlyHinted = true;
    On(Step::ScrollLens, &Action91::ScrollLens, MayFail);
    On(Step::ClickMissedCalls, &Action91::ClickMissedCalls);
    for (const Step app : {Step::ClickApp1, Step::ClickApp2, Step::ClickApp3}) On(app, &Action91::ClickApp);
    for (int step = int(Step::Drag1); IsDot(step); ++step) On(step, &Action91::DragPhonePointEnd, MayFail);
    for (int step = int(Step::DragBook1); IsBook(step); ++step) On(step, &Action91::DragBook, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    // Code numbers start at 1 and pins at 0: a code of 2, 5 draws one line, from pins[1] to
    // pins[4]. A code of fewer than two numbers draws nothing.
    const std::vector<int>& code = pattern->code;
    for (size_t place = 1; place < code.size(); ++place)
      DrawLine(*pins[code[place - 1] - 1], *pins[code[place] - 1]);
  }

  void DragBegin() override {
    ActionModel::DragBegin();
    ClearStroke();
  }

  void Drag() override {
    if (!m_InputItem || !IsDot(m_InputItem->stepIndex)) return ActionModel::Drag();
    if (!Hints().isHelping || IsHinted(m_InputItem->stepIndex)) DrawStroke();
  }

  // Within one press each blur clip plays at most once; letting go rearms both.
  void PressEnd() override {
    ActionModel::PressEnd();
    _showLensFadeIn = _showLensFadeOut = false;
  }

  // The hints for Drag1 and DragBook1 stand for their whole group, since a stroke may begin at any
  // dot and the books may go up in any order.
  bool Passes(int step, int hinted) const override {
    return step == hinted || step == Step::ClickMissedCalls || (hinted == Step::Drag1 && IsDot(step)) ||
           (hinted == Step::DragBook1 && IsBook(step));
  }

  bool IsPreHelpFinish(int step) override {
    if (step == Step::ClickMissedCalls) return !phonePages[CallPage]->IsActive();
    return ActionModel::IsPreHelpFinish(step);
  }

  // In the second between the tap on the missed call and its effect all hints wait, as the mobile
  // is about to change its page or close.
  bool HoldsHint(int step) override {
    if (IsPending(&Action91::AfterClickMissedCalls)) return true;
    if (IsBook(step)) return !_people0Wait4Death;
    if (step == Step::ScrollLens) return !lensGo->IsOpen();
    if (step == Step::ClickMissedCalls) return !_hadMissedCalls;
    return step == Step::Drag1 && !phoneGo->IsOpen();
  }

  void LensOpening() { lensRender->Play(_lensRight ? "8_t9" : "1_chuxian"); }
  void LensClosing() { Cancel(&Action91::LensTwinkle); }

  // Repeats every 3 s by scheduling its own next run; LensClosing breaks the chain.
  void LensTwinkle() {
    if (!_lensRight) return;
    lensRender->Play("6_tishi");
    After(3, &Action91::LensTwinkle);
  }

  void KeyboardPass() {
    PlaySound("bell");
    phoneSpine->Play("open");
    Done(Step::ScrollLens);  // its hint can help no more
    // The flag must be up before ShowFirstPage, which would otherwise pick the home or lock page.
    _hadMissedCalls = true;
    ShowFirstPage();
  }

  void ShowFirstPage() { ShowPage(_hadMissedCalls ? CallPage : _pointRight ? HomePage : LockPage); }

 private:
  enum Page { LockPage, HomePage, CallPage };

  static bool IsDot(int step) { return step >= int(Step::Drag1) && step <= int(Step::Drag9); }
  static bool IsBook(int step) { return step >= int(Step::DragBook1) && step <= int(Step::DragBook4); }

  // -- The lens
  void ScrollLens() {
    // The sharp spot is 167 with a tolerance of 5, so 162 to 172; the far side is 279 with 81, so
    // 198 to 360. The rest gets the other blur.
    constexpr float focus = 167, farSide = 279, farSideReach = 81;
    if (_lensRight || !lensGo->IsOpen() || lensRect->Turn() == 0) return;
    if (lensRect->IsAt(focus, 5)) {
      _lensRight = true;
      Done();
      PlaySound("switch");
      lensRect->SetWound(-focus);
      SetTouchable(lensRect, false);
      lensRender->Play("4_chu");
      After(0.5f, &Action91::LensTwinkle);
    } else if (lensRect->IsAt(farSide, farSideReach)) {
      if (!std::exchange(_showLensFadeIn, true)) lensRender->Play("3_mohu_hui");
    } else if (!std::exchange(_showLensFadeOut, true)) {
      lensRender->Play("3_mohu");
    }
  }

  // -- The mobile
  void ShowPage(Page shown) {
    for (const Page page : {LockPage, HomePage, CallPage}) phonePages[page]->SetActive(page == shown);
  }

  void ClickApp() {
    if (phoneGo->IsOpen()) m_InputItem->node.Get<ClipPlayer>()->Play("show");
  }

  void ClickMissedCalls() {
    if (!_hadMissedCalls || IsPending(&Action91::AfterClickMissedCalls)) return;
    m_InputItem->node.Get<ClipPlayer>()->Play("1to3_dj");
    After(1, &Action91::AfterClickMissedCalls);
  }

  void AfterClickMissedCalls() {
    if (_pointRight) return PhoneCall();
    // Still locked: the call is remembered here, and DragPhonePointEnd makes it once the pattern
    // is right.
    _readyCall = true;
    ShowPage(LockPage);
  }

  // -- Its pattern
  /// Stretches the line of a dot or a pin, which is its first child, to a thing beside it.
  static void DrawLine(Node& from, const Node& to) {
    const Ref<Node> line = from.Child(0);
    line->SetActive(true);
    StretchAlong(*line, to.LocalPosition() - from.LocalPosition());
  }

  void ClearStroke() {
    for (const int number : std::exchange(_pathList, {}))
      for (const Ref<Node>& part : pattern->KeyOf(number)->Children()) part->SetActive(false);
  }

  void Collect(int number) {
    const Ref<Node> dot = pattern->KeyOf(number);
    // The line is drawn before push_back, while back() is still the previous dot.
    if (!_pathList.empty()) DrawLine(*pattern->KeyOf(_pathList.back()), *dot);
    PlaySound("wheel-tick");
    dot->Child(1)->SetActive(true);
    _pathList.push_back(number);
  }

  void DrawStroke() {
    if (_pathList.empty()) Collect(pattern->NumberOf(m_InputItem->node));
    const Vec2 way = Canvas::ScreenToWorld(Input().screenPos) - Canvas::ScreenToWorld(Input().beginPos);
    anchorPos->SetPosition(m_InputItem->beginPos + Vec3(way));
    if (!Gutil::IsRectTransformOverlap(anchorPos, phoneAreaRect)) {
      // Leaving the area ends the stroke as if the finger were lifted. The item is dropped first,
      // so that Drag does not go on drawing with it.
      m_InputItem = none;
      return DragPhonePointEnd();
    }
    for (int number = 1; pattern->KeyOf(number); ++number)
      if (!std::ranges::count(_pathList, number) &&
          Gutil::IsRectTransformOverlap(anchorPos, pattern->KeyOf(number)))
        Collect(number);
    // back() is read again because the loop may have added dots. The loose end uses the last dot's
    // own line, which Collect later redirects to the next dot.
    DrawLine(*pattern->KeyOf(_pathList.back()), *anchorPos);
  }

  void DragPhonePointEnd() {
    // Compared before ClearStroke empties the list. Order and length both count: for 1, 2, 3
    // neither 3, 2, 1 nor 1, 2 will do.
    const bool isRight = _pathList == pattern->code;
    ClearStroke();
    if (!isRight) return;
    _pointRight = true;
    SetTouchable(pattern, false);
    Done(Step::Drag1);
    PlaySound("unlock");
    _readyCall ? PhoneCall() : ShowPage(HomePage);
  }

  // -- The call
  void PhoneCall() {
    _hadMissedCalls = false;
    phoneGo->Close();
    phoneSpine->Play("idle");
    PlaySound("bell");
    level1PhoneSpine->Play("open", true);
    After(1, [this] {
      peoples[0]->InitMove(movePoints[0]->Position(), 10, "walk2", "listen", {this, &Action91::Answer});
    });
  }

  void Answer() {
    level1PhoneSpine->Play("idle");
    // Only HoldsHint reads this; DragBook takes books before it as well.
    _people0Wait4Death = true;
    Every(0, 3, [this] { peoples[0]->PlayFace(FaceType::wenhao); });
  }

  // -- The bookcase
  void DragBook() {
    if (!DropOn(bookSpine->node)) return;
    // Books fill the slots in the order they arrive, whichever book it is, and the size of
    // bookParents decides which is the last: with four slots, three sway the shelf and the fourth
    // tips it.
    const Ref<Node> book = Place(bookParents[books++]);
    book->SetLocalRotation(0);
    book->Get<ClipPlayer>()->Play("shelve");
    PlaySound("door");
    if (books < bookParents.size()) return bookSpine->Play("sway");
    Decide();
    bookSpine->Play("2_dao");
    After(2.5f, &Action91::BookFall);
  }

  void BookFall() {
    constexpr float reach = 170;  // beyond the telephone
    PlaySound("crash");
    table->Play("crush");
    spill->SetActive(true);
    // The distance is measured 2.5 s after the last book, so a detective still on his way dies too
    // if he has come within 170.
    if (peoples[0]->IsNear(movePoints[0], reach))
      peoples[0]->Die();
    else
      peoples[0]->Flee(movePoints[1], 1, 12);
    peoples[1]->Die();
  }

  std::vector<Ref<People>> peoples = Scene("peoples");      // the detective, the librarian
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // at the telephone, the exit
  Ref<Panel> lensGo = Scene("lensGo"), phoneGo = Scene("phoneGo");
  Ref<Dial> lensRect = Scene("lensRect");
  Ref<ClipPlayer> lensRender = Scene("lensRender"), bookSpine = Scene("bookSpine");
  Ref<Skeleton> level1PhoneSpine = Scene("level1PhoneSpine"), phoneSpine = Scene("phoneSpine");
  std::vector<Ref<Node>> phonePages = Scene("phonePages"), bookParents = Scene("bookParents");
  Ref<ClipPlayer> table = Scene("table");
  Ref<Node> spill = Scene("spill");
  Ref<Lock> pattern = Scene("pattern");
  Ref<Node> phoneAreaRect = Scene("phoneAreaRect");
  Ref<Node> anchorPos = Scene("anchorPos");     // the end of the stroke, beside the dots
  std::vector<Ref<Node>> pins = Scene("pins");  // of the board that gives the pattern away

  std::vector<int> _pathList;
  size_t books = 0;  // on the shelf
  bool _lensRight = false, _showLensFadeIn = false, _showLensFadeOut = false;
  bool _hadMissedCalls = false, _readyCall = false, _pointRight = false, _people0Wait4Death = false;
};
COMPONENT(Action91)
    .Offers("LensOpening", &Action91::LensOpening)
    .Offers("LensClosing", &Action91::LensClosing)
    .Offers("LensTwinkle", &Action91::LensTwinkle)
    .Offers("KeyboardPass", &Action91::KeyboardPass)
    .Offers("ShowFirstPage", &Action91::ShowFirstPage);
