#include "screens/play/win_cards.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "core/vornel_event.h"
#include "core/weighted_draw.h"
#include "engine/animation/clip_player.h"
#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "engine/drawing/text.h"
#include "engine/widgets/button.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/drop_item.h"
#include "screens/view_base.h"

namespace {
constexpr float homes[] = {-337, 6, 349};  // of the cards
constexpr const char *offer = "功能_结算翻牌", *offerType = "功能";

bool CanDouble() { return Hub().m_GameMgr->m_ActionMgr->IsABTest(); }
}  // namespace

void WinCards::Created() {
  for (int i = 0; i < 3; ++i) {
    Card card;
    card.root = Part(node, Join("Mission_ui_card", i + 1).c_str());
    card.face = card.root->FindPath("all/card/Reward");
    card.animator = card.root->Get<Animator>();
    card.pick = Part(node, Join("Btn_Get", i + 1, "1").c_str());
    card.pick->Get<Button>()->onClick.push_back({this, [this, i] { OnGetBtnClick(i); }});
    card.advert = Part(node, Join("Btn_Get", i + 1).c_str());
    card.advert->Add<AdvertButton>()->Init({Adsit::MoreReward, "", "", AdvertButton::Off::WhenShown},
                                           {this, [this, i] { OnExtraCard(i); }});
    // Unlike other offers, this one reports the click after the advert was asked for.
    card.advert->Get<Button>()->onClick.push_back({this, &WinCards::ReportClick});
    cards.push_back(card);
  }
}

/// While the advert that doubles a card is awaited, the card cannot be taken as it is.
void WinCards::EveryFrame() {
  if (_realGetRewardBtn) _realGetRewardBtn->isInteractable = _doubleRewardBtn->isInteractable;
}

// -- Dealing

bool WinCards::InitReward(int position) {
  TableMgr& tables = TableMgr::Instance();
  _rewards.clear();
  const auto row = tables.GetJoyReward(position);
  if (!row) return false;
  for (const std::vector<int>* choices : {&row->Reward1, &row->Reward2, &row->Reward3}) {
    const int count = static_cast<int>(choices->size());
    if (count > 0) _rewards.push_back(tables.GetDropItem((*choices)[Random::Int(0, count)]));
    if (count > 0 && _rewards.back()) continue;
    LogError("JoyReward ", position, " has a card without a reward");
    _rewards.clear();
    return false;
  }
  _randomList = {
      {row->Weight1, _rewards[0]->ID}, {row->Weight2, _rewards[1]->ID}, {row->Weight3, _rewards[2]->ID}};
  _bestReward = _rewards[std::clamp(row->BestReward - 1, 0, 2)];
  Part<Image>(node, "Img_BestReward")->SetSprite(Gutil::GetUISpriteByPath(IconOf(*_bestReward)));
  Part<Text>(node, "Txt_BestReward")->text = std::to_string(_bestReward->Num);
  Part<ClipPlayer>(node, "Draw")->Play("WinUI_DrowOpen_2");
  return true;
}

Routine WinCards::TestReward(int position) {
  constexpr int lastTried = 73;
  while (true) {
    position = position >= lastTried ? 1 : position + 1;
    Log("Level ", position);
    if (InitReward(position)) InternalRandomReward(std::max(_clickPos, 0));
    co_await Seconds(0.1f);
  }
}

void WinCards::ShowReward(const Td_DropItem::Param& reward, Ref<Node> under, int times) const {
  under->GetBelow<Image>()->SetSprite(Gutil::GetUISpriteByPath(IconOf(reward)));
  under->GetBelow<Text>()->text = std::to_string(reward.Num * times);
}

// -- The free card

void WinCards::OnGetBtnClick(int pos) {
  for (const Card& card : cards) card.pick->SetActive(false);
  Take(pos);
  Draw(pos);
  _clickPos = pos;
  Start(CanDouble() ? TakeOut(pos) : DelayDoRewardEnd(pos));
}

void WinCards::Take(int pos) {
  _clickPosList.push_back(pos);
  cards[pos].advert->SetActive(false);
}

void WinCards::Draw(int pos) {
  InternalRandomReward(pos);
  std::erase_if(_randomList, [&](const RandomReward& each) { return each.DropId == _rewards[pos]->ID; });
  InitRewardUI();
}

void WinCards::InternalRandomReward(int pos) {
  std::vector<float> weights;
  for (const RandomReward& each : _randomList) weights.push_back(each.Weight);
  if (std::ranges::none_of(weights, [](float weight) { return weight > 0; })) return;  // the cards stay
  const int drawn = _randomList.at(DrawByWeight(weights)).DropId;
  std::swap(*std::ranges::find(_rewards, drawn, [](const auto& reward) { return reward->ID; }),
            _rewards[pos]);
}

void WinCards::InitRewardUI() {
  for (size_t i = 0; i < cards.size(); ++i) {
    ShowReward(*_rewards[i], cards[i].face);
    cards[i].advert->SetActive(false);
  }
}

void WinCards::TurnAll() {
  for (const Card& card : cards) card.animator->SetEnabled(true);
}

Routine WinCards::Move(Ref<Node> card, float from, float to, float seconds) {
  for (float part = 0; part < 1;) {
    part += Time::Delta() / seconds;
    card->SetLocalPosition({Lerp(from, to, part), card->LocalPosition().y});
    co_await NextFrame();
  }
}

Routine WinCards::TakeOut(int pos) {
  const Card& card = cards[pos];
  Part(node, "ScreenTouch")->SetActive(true);
  Part(node, "DrawMask")->SetActive(true);
  card.root->Get<Order>()->SetEnabled(true);
  card.animator->SetEnabled(true);
  card.animator->Play("Game_Card1_2");
  Start(Move(card.root, homes[pos], 0, 1));
  co_await Seconds(1);

  TurnAll();
  const Ref<Node> buttons = card.root->FindPath("all/Btns");
  buttons->SetActive(true);
  _doubleRewardBtn = Part<Button>(*buttons, "Btn_DoubleReward");
  _doubleRewardBtn->node.Add<AdvertButton>()->Init(
      {Adsit::DoubleReward, "", "", AdvertButton::Off::WhenShown}, {this, &WinCards::Doubled});
  _realGetRewardBtn = Part<Button>(*buttons, "Btn_RealGetReward");
  _realGetRewardBtn->onClick.push_back({this, &WinCards::ClickRealGetReward});
  co_await Seconds(0.6f);

  const auto best = std::ranges::find_if(_rewards, [&](const auto& reward) {
    return reward->Num == _bestReward->Num && reward->Type == _bestReward->Type;
  });
  cards[best - _rewards.begin()].face->Get<ClipPlayer>()->Play("aniScale 2");
}

void WinCards::ClickRealGetReward() { HandleGetReward(1); }

void WinCards::Doubled() {
  ShowReward(*_rewards[_clickPos], cards[_clickPos].face, 2);
  // The end of an advert can be told after it has closed, and after the card was taken as it was.
  if (isHandedOver) return Pay(_clickPos);
  HandleGetReward(2);
}

void WinCards::HandleGetReward(int times) {
  isHandedOver = true;
  const Card& card = cards[_clickPos];
  card.root->FindPath("all/Btns")->SetActive(false);
  card.animator->Play("Game_Card1_6");
  Start(PutBack(times));
}

Routine WinCards::PutBack(int times) {
  const Card& card = cards[_clickPos];
  Start(Move(card.root, 0, homes[_clickPos], 0.333f));
  co_await Seconds(0.333f);
  card.root->Get<Order>()->SetEnabled(false);
  Part(node, "DrawMask")->SetActive(false);
  PlayRandomRewardEnd(_clickPos);
  while (--times > 0) Pay(_clickPos);
  co_await Seconds(0.4f);
  onGranted();
}

/// In the plain variant a card turns where it lies.
Routine WinCards::DelayDoRewardEnd(int pos) {
  Part(node, "ScreenTouch")->SetActive(true);
  cards[pos].animator->SetEnabled(true);
  co_await Seconds(0.6f);
  if (_clickPosList.size() > 1) TurnAll();
  PlayRandomRewardEnd(pos);
  co_await Seconds(0.4f);
  onGranted();
}

// -- Paying

void WinCards::PlayRandomRewardEnd(int pos) {
  Part(node, "ScreenTouch")->SetActive(false);
  Pay(pos);
  Hub().m_GameDataMgr->openEnd = 0;
  ShowRewardEffect(pos);
  for (int i = 0; i < static_cast<int>(cards.size()); ++i)
    cards[i].advert->SetActive(!std::ranges::count(_clickPosList, i));
  VornelEvent::Instance().AdShow(AdType::Video, offer, offerType, Adsit::MoreReward);
}

void WinCards::Pay(int pos) const { PayDropItem(*_rewards[pos], "结算翻牌获取"); }

void WinCards::ShowRewardEffect(int pos) const {
  cards[pos].root->FindPath("all/card/Game_CardLight")->SetActive(false);
  cards[pos].root->FindPath("all/card/Taken")->SetActive(true);
  const Ref<Node> effect =
      Gutil::InstanceGameObject("FX/UI/Mission_ui_jiangli/ui_laba_jiangli", cards[pos].face);
  effect->SetLocalPosition({0, -4});
  effect->SetScale(1.3f);
  cards[pos].face->Get<ClipPlayer>()->Play("WinUI_QTan");
}

void WinCards::ReportClick() {
  VornelEvent::Instance().AdClick(AdType::Video, offer, offerType, Adsit::MoreReward);
}

void WinCards::OnExtraCard(int pos) {
  Take(pos);
  if (CanDouble() || _clickPosList.size() > 2) {
    Pay(pos);
    ShowRewardEffect(pos);
  } else {
    Draw(pos);
    Start(DelayDoRewardEnd(pos));
  }
}
