/*
 * Drives one day of the sign-in calendar, from looking up its gift to handing it out. The item
 * does not remember whether it was taken: RefreshUi works out the whole look from the game data,
 * so it can be repeated at any time after Init. A tap records the day, gives the gift, redraws and
 * then tells the owner.
 */
#include "meta/sign_in/sign_in_reward_item.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "engine/animation/clip_player.h"
#include "screens/parts/drop_item.h"
#include "screens/parts/texts.h"
#include "screens/view_base.h"

COMPONENT(SignInRewardItem);

namespace {
constexpr int dayText = 10110;
GameDataMgr& Player() { return *Hub().m_GameDataMgr; }
}  // namespace

void SignInRewardItem::Init(int day, Callback<> itsOnTaken) {
  const TableMgr& tables = TableMgr::Instance();
  _day = day;
  _reward = tables.GetDropItem(tables.GetSignInReward(day)->Reward);
  onTaken = std::move(itsOnTaken);
  node.GetBelow<Button>()->onClick.push_back({this, &SignInRewardItem::OnRewardBtnClick});
  InitUi();
  RefreshUi();
}

void SignInRewardItem::InitUi() {
  ShowText(Part<Text>(node, "Txt_Day"), dayText, _day);
  const Ref<Text> count = Part<Text>(node, "Txt_RewardCount");
  const Ref<Image> icon = Part<Image>(node, "Img_Reward");
  ShowDropItem(*_reward, icon, count);
  // Only a death animation on a day before the last goes on to the larger icon.
  if (_reward->Type != static_cast<int>(DropItemType::Action) || _day == lastDay) return;
  // A death animation has no count, and its icon takes that room.
  count->text.clear();
  icon->node.SetScale(1.25f);
  icon->node.SetLocalPosition({0, -6});
}

void SignInRewardItem::RefreshUi() {
  const int today = Player().SignInDay();
  const bool isToday = _day == today, isGot = Player().CheckDaySigned(_day);
  // On day 3, an untaken day 2 is missed and an untaken day 3 waits for a tap. Day 4 is neither,
  // and just shows its count.
  const bool isMissed = _day < today && !isGot, waits = isToday && !isGot;
  node.GetBelow<Button>()->node.SetActive(waits);
  Part(node, "CurDay")->SetActive(isToday);
  Part(node, "Missed")->SetActive(isMissed);
  Part(node, "Got")->SetActive(isGot);
  Part(node, "Txt_RewardCount")->SetActive(!isMissed && !waits);
  Part<Image>(node, "Img_Reward")->color.a = isGot || isMissed ? 0.45f : 1;
  const Ref<ClipPlayer> player = node.Get<ClipPlayer>();
  player->Stop();
  // Stopping a clip midway can leave the gift tilted, so it is set upright again.
  Part(node, "Reward")->SetLocalRotation(0);
  if (waits && _day != lastDay) player->Play("SignInRewardUI_item1");
}

void SignInRewardItem::OnRewardBtnClick() {
  // SignInRewardView::TakeAll calls this on each item, so days already taken have to drop out
  // here. The date is not checked: missed and coming days are granted too.
  if (Player().CheckDaySigned(_day)) return;
  // Has to precede RefreshUi, which reads this record to show the day as taken.
  Player().SetDaySigned(_day);
  GrantDropItem(*_reward, "签到获取");
  RefreshUi();
  // Comes after RefreshUi, which stops the clip player and would cut this effect off.
  if (_day != lastDay) PlayGetRewardEffect();
  onTaken();
}

void SignInRewardItem::PlayGetRewardEffect() {
  node.Get<ClipPlayer>()->Play("SignInRewardUI_item2");
  Build("FX/UI/Mission_ui_jiangli/ui_laba_jiangli", Part(node, "Reward"))->SetLocalPosition({0, -4});
}
