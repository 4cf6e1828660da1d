/*
 * Runs two separate chains. On the first, spraying wipes the board until actionEaser reports its
 * end, and from then on the yellow flask can be taken. Each pour is noted in listInputKey and
 * blocks its opening; six seconds later WaterIn goes through the colours in the same order and
 * settles on a stink, a blast or waiting for a second flask. On the other chain the line is swiped
 * or cut with a tool, both ending in CutRope, and the trigger event does the killing.
 */
#include "levelkit/level.h"

/// A laboratory: under the chalk on its board lie a yellow liquid and the recipe. Yellow and black blow up
/// the vessel and the two beside it, any other liquid only stinks them out; the third stands under a heavy
/// light.
class Action14 : public ActionModel {
 public:
  STEPS(GetBlueWater = 1, UseBlueWater, GetBlackWater, UseBlackWater, GetGreenWater, UseGreenWater,
        GetYellowWater, UseYellowWater, GetWateringCan, UseWateringCan, CutLine, GetCut, UseCut,
        ClickCup1 = 21, ClickCup2, ClickBeer, ClickBall, ClickLolly, ClickSix, ClickCorpseFlower)
  Action14() {
    On(Step::UseWateringCan, &Action14::UseWateringcan, MayFail);
    On(Step::GetYellowWater, &Action14::TakeYellow, MayFail);
    On(Step::UseBlueWater, &Action14::UseWater<Blue>, MayFail);
    On(Step::UseBlackWater, &Action14::UseWater<Black>, MayFail);
    On(Step::UseGreenWater, &Action14::UseWater<Green>, MayFail);
    On(Step::UseYellowWater, &Action14::UseWater<Yellow>, MayFail);
    On(Step::CutLine, [this] { CutRope(CutLineObj); });
    On(Step::UseCut, &Action14::Snip, MayFail);
    On(Step::ClickSix, [this] { puzzlePart->SetActive(true); });
  }

  void Init() override {
    ActionModel::Init();
    actionEaser->eraserEndEvent = {this, &Action14::eraserEndEvent};
  }

  /// The hints pour black on the left and yellow on the right.
  bool HoldsHint(int step) override {
    // A flask still running into the left opening holds the black hint back until WaterIn frees
    // it. After two pours or a stink Takes stays false, and so these hints stay held.
    return (step == Step::UseBlackWater && !Takes(left)) || (step == Step::UseYellowWater && !Takes(right));
  }

 private:
  enum WaterColor { Blue, Black, Green, Yellow };
  struct Opening {
    Ref<Node> area, notice;
    Ref<Spout> spout;
    const char* pourClip;
    bool isUsing = false;
  };

  // -- The board

  void UseWateringcan() {
    if (LiesOn(blackBoard)) {
      Spray();
      actionEaser->CheckPointLerp(Canvas::ScreenToWorld(Input().screenPos));
    }
    // Must follow Spray, which sets the timer to zero: the next use of the can then sprays on its
    // first call.
    if (IsDrop()) wateringTimer = sprayTime;
  }

  // Adds up frame time and fires once it reaches sprayTime. Counting from 0 with 0.125 seconds a
  // call, every fourth call sprays.
  void Spray() {
    wateringTimer += Time::Delta();
    if (wateringTimer < sprayTime) return;
    wateringTimer = 0;
    m_InputItem->node.GetBelow<Skeleton>()->Play("pp_dianji");
    m_InputItem->node.GetBelow<Particles>()->Play();
    PlaySound("splash");
  }

  void eraserEndEvent() {
    isEraserEnd = true;
    Done(Step::UseWateringCan);
  }

  // Until the eraser has finished, this returns before Done and GetItem, so an early try takes
  // nothing.
  void TakeYellow() {
    if (!isEraserEnd) return;
    Done();
    GetItem();
  }

  // -- The vessel

  static bool IsInRecipe(WaterColor color) { return color == Black || color == Yellow; }
  bool Takes(const Opening& opening) const {
    return listInputKey.size() < 2 && !opening.isUsing && !effectWater->IsActive();
  }

  template <WaterColor color>
  void UseWater() {
    // The left counts only if it can take a flask and the drop lies on it; anything else is tried
    // on the right, where DropOn has the last word.
    Opening& opening = Takes(left) && LiesOn(left.area) ? left : right;
    if (!DropOn(opening.area, Takes(opening))) return;
    opening.isUsing = true;
    opening.notice->SetActive(false);
    // Noted now and not when it has run in, so that Takes shuts both openings from the second pour
    // on.
    listInputKey.push_back(color);
    if (!IsInRecipe(color)) Decide();
    // Blue or green brews at once. Black alone does not, but yellow after it makes the size 2.
    if (!IsInRecipe(color) || listInputKey.size() == 2) Brew();

    const Ref<Spout> spout = opening.spout;
    Work(opening.pourClip, 4)->SetPosition(spout->node.Position());
    spout->color = colors[color];
    // The spout is captured by value, as it opens half a second after this method has returned.
    After(0.5f, [spout] {
      spout->Open();
      PlaySound("splash");
    });
    spout->After(3.2f, &Spout::Close);
    After(6, &Action14::WaterIn);
  }

  /// Something will come of it once this flask has run in.
  void Brew() {
    // Blue followed by black gets here twice; the clip and the faces start only the first time.
    if (std::exchange(isBrewing, true)) return;
    vessel->Play("brew");
    for (const Ref<People>& chemist : chemists) chemist->PlayFace(FaceType::wenhao);
  }

  // Every pour takes the same six seconds, so they end in the order of listInputKey and waterInNum
  // can serve as its index. Black then yellow: the first call counts 1 and only frees the
  // openings, the second counts 2 and explodes. Black then blue: the second call stinks.
  void WaterIn() {
    if (effectWater->IsActive()) return;
    if (!IsInRecipe(listInputKey[waterInNum++]))
      Stink();
    else if (waterInNum == 2)
      Explode();
    // Both are freed although only one flask has finished. They are in use together only after two
    // pours, and then Takes refuses by the size anyway.
    for (Opening* opening : {&left, &right}) {
      opening->isUsing = false;
      opening->notice->SetActive(Takes(*opening));
    }
  }

  void Stink() {
    waterPos->SetActive(false);
    // Doubles as the flag that ends the pouring: Takes refuses from here on, and a WaterIn still
    // to come returns at once.
    effectWater->SetActive(true);
    PlaySound("steam");
    for (const Ref<People>& chemist : chemists) chemist->Flee(outPoint, 0, 6);
  }

  void Explode() {
    waterPos->SetActive(false);
    vessel->Play("rongqi_baozha");
    glass->SetActive(false);
    bomb->SetActive(true);
    for (const Ref<People>& chemist : chemists) chemist->Die();
    professor->Startle();
  }

  // -- The light

  void Snip() {
    const std::vector<Ref<Node>>& links = line->Links();
    // Picks the first shown link under the tool. That same link is kept for the 0.7 seconds until
    // the cut.
    const auto cut = std::ranges::find_if(
        links, [this](const Ref<Node>& link) { return link->IsShown() && LiesOn(link); });
    if (cut == links.end() || !DropOn(*cut)) return;
    Done(Step::CutLine);  // no hint needs to swipe at it any more
    Work("jiandao_jian", 0.7f);
    After(0.7f, [this, link = *cut] { CutRope(link); });
  }

  void CutRope(Ref<Node> link) {
    line->Cut(link);
    professor->Play(AnimationType::LookUp);
  }

  void OnTriggerEnterEvent(Collider&, Node&) override {
    professor->Die();
    After(0.2f, [this] {
      // The effect is given the light as its place, so it has to come before Destroy.
      Effect::Show("FX/Shards", lightObj);
      lightObj->Destroy();
    });
  }

  static constexpr float sprayTime = 0.5f;
  Ref<ActionEaser> actionEaser = Scene("actionEaser");
  Ref<Node> blackBoard = Scene("blackBoard");
  Opening left{Scene("vesselLeftEvent"), Scene("VesselNoticeL"), Scene("LeftPos"), "aniWaterPourRight"};
  Opening right{Scene("vesselRightEvent"), Scene("VesselNoticeR"), Scene("RightPos"), "aniWaterPourLeft"};
  std::vector<Color> colors = Scene("colors");  // by WaterColor
  Ref<Skeleton> vessel = Scene("vessel");
  Ref<Node> glass = Scene("glass"), waterPos = Scene("waterPos");  // its back, and the drops before that
  Ref<Node> bomb = Scene("bomb"), effectWater = Scene("effectWater");
  Ref<Rope> line = Scene("line");
  Ref<Node> lightObj = Scene("lightObj"), puzzlePart = Scene("puzzlePart");
  std::vector<Ref<People>> chemists = Scene("chemists");
  Ref<People> professor = Scene("professor");  // under the light
  Ref<Node> outPoint = Scene("outPoint");
  std::vector<WaterColor> listInputKey;  // as they were poured
  int waterInNum = 0;                    // pours that have run through
  float wateringTimer = sprayTime;       // so that it sprays at once
  bool isEraserEnd = false, isBrewing = false;
};
COMPONENT(Action14);
