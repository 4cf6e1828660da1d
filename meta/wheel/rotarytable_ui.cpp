/*
 * Runs the wheel from one filling to the next. Spin uses up a spin, draws the prize and starts
 * Turn; Turn brings the drawn slot to rest, has GetReward pay it and starts Refill, which puts on
 * the next row through InitData and frees the buttons. `isSpining` holds over that whole path, so
 * that no second spin begins and EveryFrame does not swap the prizes at midnight under a turning
 * wheel. `rewardItemId` carries the unpaid prize from the draw until PayPrize clears it.
 */
#include "meta/wheel/rotarytable_ui.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "core/weighted_draw.h"
#include "engine/drawing/image.h"
#include "meta/wheel/rotarytable_item.h"
#include "meta/wheel/spin_day.h"
#include "screens/parts/drop_item.h"
#include "screens/view_base.h"

namespace {
GameDataMgr& Player() { return *Hub().m_GameDataMgr; }

std::chrono::local_days Today() { return std::chrono::floor<std::chrono::days>(TimeUtil::Now()); }

/// The rows of a kind take turns, by the number of all spins so far.
Row<Td_Rotarytable::Param> NextRow(bool isFree) {
  TableMgr& tables = TableMgr::Instance();
  const auto rows = std::ranges::count_if(tables.GetRotarytableList(),
                                          [&](const auto& row) { return (row->Type == 0) == isFree; });
  // With four advert rows and six spins so far, 6 % 4 = 2 picks row 203. This needs ids without
  // gaps from 101 and from 201. The lower bound of 1 avoids a division by zero when a kind has no
  // rows.
  const int turn = Player().m_RotarytableTimes % std::max(static_cast<int>(rows), 1);
  return tables.GetRotarytable((isFree ? 101 : 201) + turn);
}
}  // namespace

// -- At rest

void RotarytableUI::Created() {
  RotarytableRoot = Part(node, "RotarytableRoot");
  effectGet = Part(node, "E_SA_boom_01");
  btn_Free = Part(node, "btn_Free");
  btn_Ads = Part(node, "btn_Ads");
  lbl_Time = Part<Text>(node, "lbl_Time");
  countdown = Part(node, "Countdown");
  countdownPos = countdown->LocalPosition();
  Every(1, 0.5f, &RotarytableUI::LightChange);
  PayPrize();
  InitData();
}

void RotarytableUI::InitData() {
  filledOn = Today();
  isFree = SpinDay().IsFree();
  tdRotarytable = NextRow(isFree);
  const Td_Rotarytable::Param& row = *tdRotarytable;
  listItem.clear();
  for (const int id : {row.itemPos1, row.itemPos2, row.itemPos3, row.itemPos4, row.itemPos5, row.itemPos6}) {
    // The size of the list before the push is the slot number, so slot, child of the root and
    // itemPos column go together.
    const Ref<Node> holder = RotarytableRoot->Child(static_cast<int>(listItem.size()));
    holder->DestroyChildren();
    listItem.push_back(Build("UI/RotarytableItem", holder)->Add<RotarytableItem>());
    listItem.back()->Init(TableMgr::Instance().GetDropItem(id));
  }
  ShowButtons();
}

void RotarytableUI::ShowButtons() {
  const SpinDay today;
  const bool hasSpins = today.GetPlayTimes() > 0;
  btn_Free->SetActive(today.IsFree());
  btn_Ads->SetActive(!today.IsFree() && hasSpins);
  // With no spins left both buttons are hidden, and the countdown takes the place of the free one.
  countdown->SetLocalPosition(hasSpins ? countdownPos : btn_Free->LocalPosition());
}

void RotarytableUI::EveryFrame() {
  // A new date brings back the free spin, so the wheel is filled anew; during a spin this waits
  // until the wheel is full again.
  if (!isSpining && filledOn != Today()) InitData();
  countdown->SetActive(!isFree);
  if (isFree) return;
  const auto midnight = Today() + std::chrono::days(1);
  lbl_Time->text = TimeUtil::ConvertLongTimeRotarytable((midnight - TimeUtil::Now()).count());
}

void RotarytableUI::LightChange() {
  isChange = !isChange;
  for (const auto& [lights, isOn] : {std::pair{"blueRoot", isChange}, {"yellowRoot", !isChange}})
    for (const Ref<Image>& light : Part(node, lights)->GetAllBelow<Image>())
      light->SetSprite(Gutil::GetUISpriteByPath(isOn ? "Texture/UI/Rotarytable/Rotarytable_Light_1"
                                                     : "Texture/UI/Rotarytable/Rotarytable_Light_2"));
}

// -- A spin

void RotarytableUI::Spin(bool isFreeSpin) {
  if (isSpining) return;
  SetSpining(true);
  // One SpinDay serves both writes, so they go to the same date even if midnight falls between
  // them.
  const SpinDay day;
  day.SetPlayTimes();
  if (isFreeSpin) day.SetFree();
  Player().m_RotarytableTimes += 1;
  const int slot = GerSpinReward();
  // The prize is stored before the wheel moves, since Turn pays it only at the end and may never
  // get there.
  rewardItemId = listItem[slot]->Prize().ID;
  Start(Turn(slot));
}

int RotarytableUI::GerSpinReward() const {
  const Td_Rotarytable::Param& row = *tdRotarytable;
  // The weights stand in the order of the itemPos columns in InitData, because the index drawn is
  // used as the slot.
  return static_cast<int>(DrawByWeight({row.itemProbability1, row.itemProbability2, row.itemProbability3,
                                        row.itemProbability4, row.itemProbability5, row.itemProbability6}));
}

/// The buttons pale: an advert that began now would have no spin to pay with.
void RotarytableUI::SetSpining(bool spins) {
  isSpining = spins;
  for (const char* button : {"btn_Free", "btn_Ads", "btn_Back"})
    Part<Button>(node, button)->isInteractable = !spins;
}

/// With the clock: faster for a second, at full speed for another, then ever slower for two to three rounds.
Routine RotarytableUI::Turn(int slot) {
  constexpr float rotateSpeed = 480, addSpeedTime = 1, keepSpeedTime = 1;
  for (float timer = 0; timer < addSpeedTime + keepSpeedTime; timer += Time::Delta()) {
    // The speed climbs to 480 degrees a second within the first second and then holds. That makes
    // about 240 + 480 = 720 degrees, two rounds, before the wheel slows.
    TurnTo(RotarytableRoot->LocalRotation() -
           rotateSpeed * std::min(timer / addSpeedTime, 1.0f) * Time::Delta());
    co_await NextFrame();
  }
  const float end = -60.0f * static_cast<float>(slot);
  // The way is chosen so that end + way is the present angle plus whole rounds, and the wheel does
  // not jump. For slot 2 at an angle of 30, end is -120 and way is 720 + 150 = 870; the slowing
  // starts at 750, which looks the same as 30, and runs down to -120.
  const float way = 720 + std::fmod(RotarytableRoot->LocalRotation() - end, 360.0f);
  float slowDownSpeed = 0.6f;
  for (float slowTimer = 0; slowTimer < 1;) {
    // The floor makes sure that the loop ends. Falling from 0.6 by 0.18 a second, the speed would
    // reach zero just about when slowTimer nears 1, and then turn negative. With the floor the
    // slowing takes about 3.25 seconds.
    slowDownSpeed = std::max(slowDownSpeed - 0.18f * Time::Delta(), 0.03f);
    slowTimer += slowDownSpeed * Time::Delta();
    TurnTo(Lerp(end + way, end, slowTimer));
    co_await NextFrame();
  }
  // This shows which button comes next, but it cannot be pressed until Refill has ended.
  ShowButtons();
  GetReward(slot);
  Start(Refill());
}

/// The prizes stay upright, like the cars of a big wheel.
void RotarytableUI::TurnTo(float degrees) {
  RotarytableRoot->SetLocalRotation(degrees);
  for (const Ref<Node>& holder : RotarytableRoot->Children()) holder->SetLocalRotation(-degrees);
}

void RotarytableUI::GetReward(int slot) {
  PayPrize();
  const bool isCoin = KindOf(listItem[slot]->Prize()) == DropItemType::Coin;
  listItem[slot]->Fly(Part(node, isCoin ? "Coin" : "Key")->Position(), Part(node, "Root"));
  effectGet->SetActive(true);
}

void RotarytableUI::PayPrize() {
  const auto prize = TableMgr::Instance().GetDropItem(rewardItemId);
  // No row for the stored id means that nothing is owed, which is the usual case when the wheel is
  // opened.
  if (!prize) return;
  // The id is cleared as part of paying, so that the same prize is not paid again by the next
  // call.
  rewardItemId = 0;
  if (KindOf(*prize) == DropItemType::Coin) {
    Player().m_Coin += static_cast<float>(prize->Num);
  } else {
    Player().KeyNum += prize->Num;
  }
}

Routine RotarytableUI::Refill() {
  co_await Seconds(1);
  effectGet->SetActive(false);
  for (const Ref<RotarytableItem>& item : listItem) {
    item->Hide();
    co_await NextFrame();
  }
  co_await NextFrame();
  // This destroys the old items and puts new ones in `listItem`, so the loops below work on the
  // new prizes.
  InitData();
  // All are shrunk before the next frame, or they would appear at full size until their turn to
  // grow.
  for (const Ref<RotarytableItem>& item : listItem) item->node.SetScale(0.001f);
  for (const Ref<RotarytableItem>& item : listItem) {
    co_await NextFrame();
    item->Show();
  }
  SetSpining(false);
}
