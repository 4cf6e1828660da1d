#include "levelkit/level.h"

/// A rope with one fixed end, which winds round posts while the other is dragged, and unwinds on the way
/// back.
class Action100RopeAround : public Component {
 public:
  /// The fixed end, the points where it bends, and the free end; in the units of its object.
  std::vector<Vec2> ropePositions;

  /// Follows the free end. While that lies over a post, the rope catches on none.
  void Drag() {
    constexpr float stride = 1;  // so that no finger is too quick for a post, in however wide a bend
    const Vec2 from = ropePositions.back(), to = PlaceOf(*player);
    const float strides = std::max(1.0f, std::ceil(Distance(from, to) / stride));
    for (float done = 1; done <= strides; ++done) {
      ropePositions.back() = Lerp(from, to, done / strides);
      if (!Physics::At(node.ToWorld(ropePositions.back()), collMask)) DetectCollisionEnter();
      DetectCollisionExits();
    }
  }
  void Clear() { ropePositions = {PlaceOf(*beginPos), PlaceOf(*player)}; }

  void Created() override { Clear(); }
  void Animate() override {
    rope->points.clear();
    for (const Vec2 point : ropePositions) rope->points.push_back(node.ToWorld(point));
    rope->points.back() = player->Position();
    playRot->SetRotation(AngleBetween({0, 1}, Anchor(0) - Vec2(player->Position())));
  }

 private:
  Vec2 PlaceOf(const Node& thing) const { return node.ToLocal(thing.Position()); }
  /// In the world: the last point that holds the rope, or one so many before it.
  Vec2 Anchor(size_t back) const { return node.ToWorld(ropePositions[ropePositions.size() - 2 - back]); }

  /// Where a post stands between the free end and an anchor. The rim on which that anchor lies is not in the
  /// way.
  std::optional<Vec2> PostBefore(Vec2 anchor) const {
    const Physics::Hit hit = Physics::Line(node.ToWorld(ropePositions.back()), anchor, collMask);
    return hit && Distance(hit.point, anchor) > distance ? std::optional(hit.point) : std::nullopt;
  }

  void DetectCollisionEnter() {
    if (const auto point = PostBefore(Anchor(0)))
      ropePositions.insert(ropePositions.end() - 1, node.ToLocal(*point));
  }

  void DetectCollisionExits() {
    while (ropePositions.size() > 2 && !PostBefore(Anchor(1))) ropePositions.erase(ropePositions.end() - 2);
  }

  Ref<Node> player = Scene("player"), beginPos = Scene("beginPos");  // the free end, and the fixed one
  Ref<Node> playRot = Scene("playRot");                              // its top points along the rope
  Ref<Line> rope = Scene("rope");
  std::string postLayer = Scene("collMask");
  unsigned collMask = Layer::Mask(Layer::Named(postLayer));
  float distance = Scene("distance", 0.2f);  // the least between two bends, in world units
};
COMPONENT(Action100RopeAround);

/// An explorer wants to slide down into a gorge, past a monkey, a snake and a baobab. Once he is safely down
/// and poses for the photographer, the baobab is felled on both.
class Action100 : public ActionModel {
 public:
  STEPS(GetSaw = 1, UseSaw, BeginBoard, Rope, UseSaw2)
  Action100() {
    On(Step::UseSaw, &Action100::UseSaw, MayFail);
    On(Step::BeginBoard, &Action100::ClickBeginBoard, MayFail);
    On(Step::Rope, &Action100::DragRope, MayFail);
  }

  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::UseSaw2; }

  bool HoldsHint(int step) override { return step == Step::Rope && !isFallUp; }

  /// A rope that is wound wrongly goes back to its start, where the hint takes it up.
  bool IsPreHelpFinish(int step) override {
    if (step != Step::Rope) return ActionModel::IsPreHelpFinish(step);
    if (isRopeFit && !isLineRight()) ResetRope();
    return isRopeFit;
  }

  /// The rope's end stays where it is while a hint asks for something else.
  void Drag() override {
    dragsOnlyHinted = m_InputItem && m_InputItem->stepIndex == Step::Rope;
    ActionModel::Drag();
  }

  void PhysicsStep() override {
    if (isDrapRop) ropeAround->Drag();
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    if (isRopeMove) MeetHazards();
  }

  void HitFloor(Collider&, Node&) {
    isRopeMove = false;
    peoples[0]->Die();
    peoples[1]->Flee(outPos);
  }

  void OnTriggerEnterEvent(Collider&, Node& who) override {
    who.Get<People>()->Die();
    if (isPeopleOnFloor) peoples[0]->Flee(peopleDownOutPosLeft);
    if (!isPeopleOnRope) peoples[0]->Flee(peopleUpOutPos);
  }

 private:
  // -- The saw
  void UseSaw() {
    const bool isCutUp = LiesOn(treeUp) && !isFallUp;
    const bool isCutDown = LiesOn(treeDown) && !IsHinted(Step::UseSaw);  // too early, it loses the level
    if (isFallDown || !(isCutUp || isCutDown)) return RevertItem();
    Done(isCutUp ? Step::UseSaw : Step::UseSaw2);
    if (!isCutUp) Decide();
    const Ref<Node> sawObj = Work("motion_f", 1.5f);
    sawObj->SetPosition((isCutUp ? treeUp : treeDown)->Position());
    sawObj->Find("effect")->SetActive(true);
    After(1.5f, isCutUp ? &Action100::DropCrown : &Action100::FellTree);
  }

  void DropCrown() {
    isFallUp = true;
    PlaySound("whoosh");
    tree->Play("4_ju");
    circle3->SetActive(true);
  }

  void FellTree() {
    isFallDown = true;
    tree->Play(isFallUp ? "3_ju_dao" : "4_ju_dao");
    tree->node.SetIndex(peoples[0]->node.Index());
    treeBlow->SetActive(true);
    for (const Ref<People>& person : peoples)
      if (person->peopleSpine->Current()->clip == "idle") person->Startle();
    After(1, [this] {
      Effect::Show("FX/Rubble", downRightPos);
      Shake(8);
    });
    After(1.3f, [this] { treeBlow->SetActive(false); });
  }

  // -- The rope
  void DragRope() {
    isDrapRop = !IsDrop();
    isRopeFit = IsDrop() && LiesOn(ropeEnd);
    if (isDrapRop) return;
    if (!isRopeFit) return ResetRope();
    circleItem->SetPosition(ropeEnd->Position());
    ropeAround->Drag();
    if (IsHinted(Step::Rope) && !isLineRight()) return ResetRope();
    PlaySound("unlock");
    Done();
  }

  void ResetRope() {
    isRopeFit = false;
    circleItem->SetPosition(ropeBeginPos->Position());
    ropeAround->Clear();
  }

  /// Whether it runs round the post behind the crown, then round the left one, and round nothing else.
  bool isLineRight() const {
    const std::vector<Vec2>& points = ropeAround->ropePositions;
    auto bend = points.begin() + 1;
    for (const Ref<Node>& post : {circleTree[2], circleTree[1]}) {
      const auto next = std::find_if_not(bend, points.end() - 1, [&](Vec2 point) {
        return post->LocalRect().Contains(post->ToLocal(ropeAround->node.ToWorld(point)));
      });
      if (std::exchange(bend, next) == next) return false;
    }
    return bend == points.end() - 1;
  }

  // -- The slide
  void ClickBeginBoard() {
    if (hasSetOff) return;
    beginBoard->Play("action1");
    if (!isRopeFit) return peoples[0]->PlayFace(FaceType::wenhao);
    Done();
    hasSetOff = Hints().isHelpWaitTime = true;
    SetTouchable(circleItem, false);
    peoples[0]->InitMove(ropePos->Position(), 6, "walk2", "idle", {this, &Action100::PeopleMoveDown});
  }

  void PeopleMoveDown() {
    constexpr Vec2 grip{0, 215};  // his hands, from his feet
    if (!std::exchange(isPeopleOnRope, true)) PlaySound("whoosh");
    isRopeMove = true;
    if (moveIndex == ropeAround->ropePositions.size())
      return Slide(downLeftPos->Position(), &Action100::Alight);
    Slide(ropeAround->node.ToWorld(ropeAround->ropePositions[moveIndex++] - grip),
          &Action100::PeopleMoveDown);
  }

  void Slide(Vec3 to, void (Action100::*then)()) {
    peoples[0]->InitMove(to, 25, "slide", "slide", {this, then});
    Swing(peoples[0]->ScaleX() ? 55 : -55);
  }

  /// On the rope he leans back, so his body goes ahead of his hands.
  void Swing(float ahead) { peoples[0]->peopleSpine->node.SetLocalPosition({ahead, 0}); }

  void Alight() {
    isRopeMove = false;
    isPeopleOnFloor = true;
    Swing(0);
    peoples[0]->peopleTriggerEvent->SetActive(true);
    if (peoples[1]->isDeath) return peoples[0]->Flee(peopleDownOutPosLeft);
    peoples[0]->InitMove(downRightPos->Position(), 6, "walk2", "idle",
                         {this, [] { Hints().isHelpWaitTime = false; }});
  }

  void MeetHazards() {
    const auto meets = [this](const Ref<Node>& hazard, bool& isHit) {
      return Gutil::IsRectTransformOverlap(peopleRect, hazard) && !std::exchange(isHit, true);
    };
    if (meets(monkeyRect, isMonkeyHit)) {
      monkey->Play("attack");
      monkey->Queue("idle", true);
    } else if (meets(snakeRect, isSnakeHit)) {
      snake->node.Get<ClipPlayer>()->Play("snakeAttack");
      snake->Play("attack");
      snake->Queue("idle", true);
    } else if (meets(treeRect, isTreeRect)) {
      tree->Play(isFallDown ? "3_ju_zhuang" : isFallUp ? "4_ju_zhuang" : "2_zhuang", false, 1);
    } else {
      return;
    }
    PlaySound("spring");
    Swing(0);
    peoples[0]->Fall();
    peoples[0]->Startle();
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // who slides, and who waits below
  Ref<Node> peopleRect = Scene("peopleRect");
  Ref<Skeleton> tree = Scene("tree"), beginBoard = Scene("beginBoard");
  Ref<Node> treeUp = Scene("treeUp"), treeDown = Scene("treeDown"), treeRect = Scene("treeRect");
  Ref<Node> treeBlow = Scene("treeBlow");  // strikes people while the trunk falls
  Ref<Action100RopeAround> ropeAround = Scene("ropeAround");
  Ref<Node> circleItem = Scene("circleItem"), ropeBeginPos = Scene("ropeBeginPos"),
            ropeEnd = Scene("ropeEnd");
  std::vector<Ref<Node>> circleTree = Scene("circleTree");
  Ref<Node> circle3 = Scene("circle3");
  Ref<Skeleton> monkey = Scene("monkey"), snake = Scene("snake");
  Ref<Node> monkeyRect = Scene("monkeyRect"), snakeRect = Scene("snakeRect");
  Ref<Node> ropePos = Scene("ropePos"), downLeftPos = Scene("downLeftPos"),
            downRightPos = Scene("downRightPos");
  Ref<Node> outPos = Scene("outPos"), peopleUpOutPos = Scene("peopleUpOutPos"),
            peopleDownOutPosLeft = Scene("peopleDownOutPosLeft");

  size_t moveIndex = 0;
  bool isFallUp = false, isFallDown = false, isDrapRop = false, isRopeFit = false;
  bool hasSetOff = false, isPeopleOnRope = false, isRopeMove = false, isPeopleOnFloor = false;
  bool isMonkeyHit = false, isSnakeHit = false, isTreeRect = false;
};
COMPONENT(Action100).Offers("HitFloor", &Action100::HitFloor);
