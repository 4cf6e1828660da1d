/*
 * Scatters a burst of icons around a starting place and sends each to a counter. ShowCoin and
 * ShowBrain choose the target and hand it to Burst, which takes icons from a pool and starts a
 * routine on each. That routine raises FlyCoinItem on landing and later returns the icon through
 * RemoveItem. Init has to find the two usual places before a burst goes to them.
 */
#include "screens/parts/fly_effect.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/scene/scene.h"
#include "screens/view_base.h"

namespace {
constexpr float flightTime = 0.85f;
// Indexed by the value of FlyType, so the order has to match: Coin, then Brain.
constexpr const char* pictures[] = {"Texture/UI/Home/Home_Coin_icon", "Texture/UI/Home/Home_Key_icon"};
}  // namespace

FlyData::FlyData(int preNum, Ref<Node> beginPos, Ref<Node> targent)
    : preNum(preNum), beginPos(beginPos), targent(targent) {
  Hub().m_GameDataMgr->m_IsKeyFly = true;
}

// -- The layer

void FlyEffectMgr::Init() {
  coinPos = Part(node, "Coin");
  keyPos = Part(node, "Key");
}

void FlyEffectMgr::ShowCoin(const FlyData& data) { Burst(data, FlyType::Coin, *coinPos); }

void FlyEffectMgr::ShowBrain(const FlyData& data) {
  Burst(data, FlyType::Brain, data.targent ? *data.targent : *keyPos);
}

void FlyEffectMgr::Burst(const FlyData& data, FlyType type, const Node& target) {
  // Every counter that shows the gain asks for the same burst.
  if (std::exchange(lastBurst, {Time::Frame(), type}) == std::pair(Time::Frame(), type)) return;
  const int count = Random::Int(5, 8);
  for (int i = 0; i < count; ++i) {
    const Ref<FlyItem> item = GetFlyItem();
    const Vec2 way = Vec2{Random::Range(-1, 1), Random::Range(-1, 1)}.Normalized();
    item->node.SetPosition(data.beginPos->Position() + way * Random::Range(5, 10));
    item->Fly(target.Position() + Vec3(0.5f, 1), {count, i, type}, this);
  }
}

Ref<FlyItem> FlyEffectMgr::GetFlyItem() {
  Ref<FlyItem> item;
  if (listFlyItem.empty()) {
    item = Build("UI/FlyEffect/FlyItem", node)->Add<FlyItem>();
  } else {
    item = listFlyItem.front();
    listFlyItem.pop_front();
  }
  item->node.SetActive(true);
  return item;
}

void FlyEffectMgr::RemoveItem(Ref<FlyItem> item) {
  listFlyItem.push_back(item);
  item->node.SetActive(false);
}

// -- An icon

void FlyItem::Fly(Vec3 target, const FlyItemData& data, Ref<FlyEffectMgr> itsManager) {
  manager = itsManager;
  Part<Image>(node, "mission_hell_jinbi")
      ->SetSprite(Gutil::GetUISpriteByPath(pictures[static_cast<int>(data.flyType)]));
  // An icon from the pool is used again, and two routines would pull it to different places.
  StopAll();
  Start(Go(node.Position(), target, data));
}

// The data comes by value: the routine outlives the call to Fly, whose argument is a temporary of
// Burst.
Routine FlyItem::Go(Vec3 start, Vec3 target, FlyItemData data) {
  // The icons leave one after another: number 3 waits 0.15 + 0.5 seconds, flies for 0.85 and lands
  // after about 1.5.
  co_await Seconds(0.05f * data.curIndex);
  co_await Seconds(0.5f);
  for (float time = 0; time < flightTime; time += Time::Delta()) {
    node.SetPosition(Lerp(start, target, time / flightTime));
    co_await NextFrame();
  }
  // The loop ends before the fraction reaches 1, so the last bit of the way is set here.
  node.SetPosition(target);
  Hub().m_EventMgr->DisEvent(EventName::FlyCoinItem, data);
  co_await Seconds(1);
  manager->RemoveItem(this);
}

Routine FlyAway(Ref<Node> thing, Vec3 target, float seconds) {
  const Vec3 start = thing->Position();
  for (float timer = 0; timer < seconds; timer += Time::Delta()) {
    thing->SetPosition(Lerp(start, target, timer / seconds));
    co_await NextFrame();
  }
  thing->Destroy();
}
