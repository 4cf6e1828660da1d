/*
 * Lets the player draw one of three rewards for free and take the others in return for adverts.
 * Created binds the cards, and InitReward, which must have succeeded before a click, picks one
 * reward for each. Which of them the free card holds is decided only after the click, by weight,
 * and the drawn reward is swapped to the clicked card. Two routines then carry the flow: TakeOut
 * brings the card forward with its buttons, and PutBack returns it, pays and offers the adverts.
 * _clickPos keeps the free card, _clickPosList every card taken so far.
 */
#include "screens/win_cards.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "core/vornel_event.h"
#include "core/weighted_draw.h"
#include "engine/animation/clip_player.h"
#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "engine/drawing/text.h"
#include "engine/widgets/button.h"
#include "screens/advert_button.h"
#include "screens/drop_item.h"
#include "screens/view_base.h"

namespace {
constexpr float homes[] = {-337, 6, 349};  // of the cards
constexpr const char *position = "功能_结算翻牌", *positionType = "功能";
}  // namespace

// The cards belong to the parent of this node, so they are looked up from there. TakeOut and
// PutBack hold references into the list across their waits, so it must not grow after this loop.
void WinCards::Created() {
  const Node& screen = *node.Parent();
  for (int i = 0; i < 3; ++i) {
    Card card;
    card.root = Part(screen, Join("Mission_ui_card", i + 1).c_str());
    card.face = card.root->FindPath("all/card/Reward");
    card.animator = card.root->Get<Animator>();
    card.pick = Part(screen, Join("Btn_Get", i + 1, "1").c_str());
    // The index is captured by value, since the handler runs long after the loop variable is gone.
    card.pick->Get<Button>()->onClick.push_back({this, [this, i] { OnGetBtnClick(i); }});
    card.advert = Part(screen, Join("Btn_Get", i + 1).c_str());
    card.advert->Add<AdvertButton>()->Init(
        {Adsit::MoreReward, position, positionType, AdvertButton::Off::WhenShown},
        {this, [this, i] { OnExtraCard(i); }});
    cards.push_back(card);
  }
  Hub().m_EventMgr->AddEvent(EventName::AdClose, {this, &WinCards::AdClose});
}

void WinCards::Destroyed() { Hub().m_EventMgr->RemoveEvent(EventName::AdClose, {this, &WinCards::AdClose}); }

// -- Dealing

bool WinCards::InitReward() {
  TableMgr& tables = TableMgr::Instance();
  const auto row = tables.GetJoyReward(Hub().m_GameDataMgr->m_CurActionLevel);
  // Without a row for the level there is no draw: the pick buttons and this node are switched off,
  // and the caller learns it from false.
  if (!row) {
    for (const Card& card : cards) card.pick->SetActive(false);
    node.SetActive(false);
    return false;
  }
  // One drop is picked from each of the three lists; at() throws on a list without entries.
  for (const std::vector<int>* choices : {&row->Reward1, &row->Reward2, &row->Reward3})
    _rewards.push_back(tables.GetDropItem(choices->at(Random::Int(0, static_cast<int>(choices->size())))));
  _randomList = {
      {row->Weight1, _rewards[0]->ID}, {row->Weight2, _rewards[1]->ID}, {row->Weight3, _rewards[2]->ID}};
  // The column counts from 1 and is forced into range: 3 gives index 2, while 0 gives -1 and so
  // index 0.
  _bestReward = _rewards[std::clamp(row->BestReward - 1, 0, 2)];
  Part<Image>(*node.Parent(), "Img_BestReward")->SetSprite(Gutil::GetUISpriteByPath(IconOf(*_bestReward)));
  Part<Text>(*node.Parent(), "Txt_BestReward")->text = std::to_string(_bestReward->Num);
  node.Get<ClipPlayer>()->Play("WinUI_DrowOpen_2");
  return true;
}

void WinCards::ShowReward(const Td_DropItem::Param& reward, Ref<Node> under, int times) const {
  under->GetBelow<Image>()->SetSprite(Gutil::GetUISpriteByPath(IconOf(reward)));
  under->GetBelow<Text>()->text = std::to_string(reward.Num * times);
}

// -- The free card

void WinCards::OnGetBtnClick(int pos) {
  _clickPos = pos;
  _clickPosList.push_back(pos);
  // All of them go at once, so that no second free draw can start.
  for (const Card& card : cards) card.pick->SetActive(false);
  InternalRandomReward(pos);
  // After the swap the drawn reward lies at pos, so its ID is the one to leave the list. Before
  // the draw this would drop whatever lay there by chance.
  std::erase_if(_randomList, [&](const RandomReward& each) { return each.DropId == _rewards[pos]->ID; });
  InitRewardUI();
  Start(TakeOut(pos));
}

void WinCards::InternalRandomReward(int pos) {
  std::vector<float> weights;
  for (const RandomReward& each : _randomList) weights.push_back(each.Weight);
  const int drawn = _randomList.at(DrawByWeight(weights)).DropId;
  // The rewards trade places, so that each stays in play once: if card 2 is clicked and the reward
  // at 0 is drawn, 0 and 2 are exchanged.
  std::swap(*std::ranges::find(_rewards, drawn, [](const auto& reward) { return reward->ID; }),
            _rewards[pos]);
}

void WinCards::InitRewardUI() {
  for (size_t i = 0; i < cards.size(); ++i) {
    for (const Ref<Node>& part : cards[i].face->Children()) part->SetActive(true);
    ShowReward(*_rewards[i], cards[i].face);
    cards[i].advert->SetActive(false);
  }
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
  Part(*node.Parent(), "ScreenTouch")->SetActive(true);
  Part(*node.Parent(), "DrawMask")->SetActive(true);
  card.root->Get<Order>()->SetEnabled(true);
  card.animator->SetEnabled(true);
  card.animator->Play("Game_Card1_2");
  Start(Move(card.root, homes[pos], 0, 1));
  // Lasts as long as the move to the middle, so the buttons appear on a card that has arrived.
  co_await Seconds(1);

  for (const Card& each : cards) each.animator->SetEnabled(true);
  const Ref<Node> buttons = card.root->FindPath("all/Btns");
  buttons->SetActive(true);
  _doubleRewardBtn = Part<Button>(*buttons, "Btn_DoubleReward");
  _doubleRewardBtn->onClick.push_back({this, &WinCards::ClickDoubleReward});
  _doubleRewardBtn->node.Add<AdvertButton>()->Init(
      {Adsit::DoubleReward, "", "", AdvertButton::Off::WhenShown}, {this, &WinCards::Doubled});
  _realGetRewardBtn = Part<Button>(*buttons, "Btn_RealGetReward");
  _realGetRewardBtn->onClick.push_back({this, &WinCards::ClickRealGetReward});
  co_await Seconds(0.6f);

  // The swap may have moved the best reward to another card, so it is searched for by amount and
  // type. It was taken from this very list, so there is a match; of two equal ones the first
  // counts.
  const auto best = std::ranges::find_if(_rewards, [&](const auto& reward) {
    return reward->Num == _bestReward->Num && reward->Type == _bestReward->Type;
  });
  cards[best - _rewards.begin()].face->Get<ClipPlayer>()->Play("aniScale 2");
}

void WinCards::ClickRealGetReward() { HandleGetReward(1); }

void WinCards::ClickDoubleReward() {
  // With an advert on its way the single reward must not be taken as well. AdClose opens the
  // button again.
  if (Hub().m_GSdk->AdAvailable(Adsit::DoubleReward)) _realGetRewardBtn->isInteractable = false;
}

void WinCards::Doubled() {
  // Only the picture is doubled here, 50 reading as 100; PutBack then pays the single amount
  // twice.
  ShowReward(*_rewards[_clickPos], cards[_clickPos].face, 2);
  HandleGetReward(2);
}

void WinCards::AdClose() {
  // The event is not tied to one advert and can come before TakeOut has found the button.
  if (_realGetRewardBtn) _realGetRewardBtn->isInteractable = true;
}

void WinCards::HandleGetReward(int times) {
  const Card& card = cards[_clickPos];
  // Hidden first, so that neither button can grant the reward again while the card moves back.
  card.root->FindPath("all/Btns")->SetActive(false);
  card.animator->Play("Game_Card1_6");
  Start(PutBack(times));
}

Routine WinCards::PutBack(int times) {
  const Card& card = cards[_clickPos];
  Start(Move(card.root, 0, homes[_clickPos], 0.333f));
  co_await Seconds(0.333f);
  card.root->Get<Order>()->SetEnabled(false);
  Part(*node.Parent(), "DrawMask")->SetActive(false);
  Part(*node.Parent(), "ScreenTouch")->SetActive(false);
  for (; times > 0; --times) Pay(_clickPos);
  ShowRewardEffect(_clickPos);
  // Only cards not yet taken offer an advert: after a free card 1 these are 0 and 2.
  for (size_t i = 0; i < cards.size(); ++i)
    cards[i].advert->SetActive(std::ranges::find(_clickPosList, static_cast<int>(i)) == _clickPosList.end());
  VornelEvent::Instance().AdShow(AdType::Video, position, positionType, Adsit::MoreReward);
  co_await Seconds(0.4f);
  onGranted();
}

// -- Paying

void WinCards::Pay(int pos) const { PayDropItem(*_rewards[pos], "结算翻牌获取"); }

void WinCards::ShowRewardEffect(int pos) const {
  cards[pos].root->FindPath("all/card/Game_CardLight")->SetActive(false);
  const Ref<Node> effect =
      Gutil::InstanceGameObject("FX/UI/Mission_ui_jiangli/ui_laba_jiangli", cards[pos].face);
  effect->SetLocalPosition({0, -4});
  effect->SetScale(1.3f);
  cards[pos].face->Get<ClipPlayer>()->Play("WinUI_QTan");
}

// Pays the reward that the face has shown since the free draw, once and without the way to the
// middle.
void WinCards::OnExtraCard(int pos) {
  _clickPosList.push_back(pos);
  cards[pos].advert->SetActive(false);
  Pay(pos);
  ShowRewardEffect(pos);
}
