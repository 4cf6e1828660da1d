/*
 * Animates the counter, the flying icons and the arrow of the Hell screen. The counter runs from
 * the number last shown to the one in the game data, at once or a second later when icons are on
 * their way. Icons are kept under coinRoot and used again: an inactive one is free, and each
 * flight ends by making its icon inactive.
 */
#include "meta/hell/hell_ui.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/drawing/canvas.h"

COMPONENT(HellFlyCoin);

namespace {
int HintPoints() { return Hub().m_GameDataMgr->KeyNum; }
}  // namespace

void HellUI::RefreshUI() {
  // Scales the tower before the scroll position is set, so that the top is that of the final size.
  EveryFrame();
  _scrollRect->SetPosition({0, 1});
  img_Arrow->SetActive(true);
  ShowCount(HintPoints());
}

void HellUI::EveryFrame() {
  // The tower is as wide as the window, also where that is wider than 9:16.
  constexpr float towerWidth = 1080, top = 0.999f;
  const Ref<Node> tower = _scrollRect->Content();
  // A window 1620 wide gives 1.5.
  const float factor = Canvas::ScreenSize().x / towerWidth;
  if (tower->Scale().x != factor) tower->SetScale(factor);
  // The arrow only goes away here; RefreshUI brings it back.
  if (img_Arrow->IsActive() && _scrollRect->Position().y < top) img_Arrow->SetActive(false);
}

void HellUI::OnExit() {
  StopAll();
  CancelAll();
  for (const Ref<Node>& icon : coinRoot->Children()) icon->SetActive(false);
}

// -- The counter

void HellUI::ShowCount(int count) {
  shownCount = count;
  lbl_HellKey->text = Gutil::ConvertLongNum(static_cast<float>(count));
}

void HellUI::NormalUpdataCoin() {
  // Drops a count that WaitUpdataCoin has scheduled, which would otherwise run a second time.
  CancelAll();
  UpdataCoin();
}

void HellUI::UpdataCoin() {
  // Two counts at once would both write the label. The new one goes on from the number the old one
  // had reached.
  StopAll();
  Start(AnimUpdataCoin());
}

/// Asks for its end in every frame: a reward with flying icons is told before it is paid.
Routine HellUI::AnimUpdataCoin() {
  constexpr float seconds = 0.5f;
  const double start = shownCount;
  for (float timer = 0; timer < seconds; timer += Time::Delta()) {
    ShowCount(ToInt(Lerp<double>(start, HintPoints(), timer / seconds)));
    co_await NextFrame();
  }
  // The loop ends short of the full time share, so the exact number is set here.
  ShowCount(HintPoints());
}

// -- Icons

void HellUI::FlyCoin(Vec3 from) {
  const int count = Random::Int(5, 8);
  for (int index = 0; index < count; ++index) {
    const Ref<HellFlyCoin> coin = GetCoin();
    const Vec2 way = Vec2{Random::Range(-1, 1), Random::Range(-1, 1)}.Normalized();
    coin->node.SetPosition(from + way * Random::Range(5, 10));
    coin->Fly(targetCoin->Position() + Vec3(0.5f, 1), index);
  }
}

Ref<HellFlyCoin> HellUI::GetCoin() {
  for (const Ref<Node>& icon : coinRoot->Children()) {
    if (icon->IsActive()) continue;
    icon->SetActive(true);
    return icon->Get<HellFlyCoin>();
  }
  return Build("UI/HellCoin", coinRoot)->Get<HellFlyCoin>();
}

void HellFlyCoin::Fly(Vec3 targetPos, int index) {
  // Hides only the picture. The node itself stays active, so GetCoin does not hand it out again
  // during the delay.
  _obj->SetActive(false);
  Start(FlyAnim(targetPos, 0.05f * static_cast<float>(index)));
}

// The icon with index 3 waits 0.15 seconds, rests visibly for 0.5, flies for 0.85 and stays on the
// counter for 0.3: 1.8 in all.
Routine HellFlyCoin::FlyAnim(Vec3 targetPos, float delay) {
  constexpr float seconds = 0.85f;
  const Vec3 startPos = node.Position();
  co_await Seconds(delay);
  _obj->SetActive(true);
  co_await Seconds(0.5f);
  for (float timer = 0; timer < seconds; timer += Time::Delta()) {
    node.SetPosition(Lerp(startPos, targetPos, _moveCurve(timer / seconds)));
    co_await NextFrame();
  }
  node.SetPosition(targetPos);
  co_await Seconds(0.3f);
  node.SetActive(false);
}
