/*
 * Connects the buttons of several small screens directly to shared services: player data, saved
 * settings, language, adverts and events. Each Init makes the screen's object first, because Part
 * and OnClick look for children of m_UI. Screens that subscribe to events later remove the same
 * pairs of event and handler. The rating screen divides its work: the view reacts to the stars,
 * and a companion component on its object decides when it closes.
 */
#include "screens/spare/debug_views.h"

#include <charconv>

#include "core/adverts.h"
#include "core/game_data_mgr.h"
#include "core/game_define.h"
#include "core/game_language.h"
#include "core/gsdk.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/drawing/text.h"
#include "engine/system/store.h"
#include "engine/widgets/input_field.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "screens/ui_manager.h"

// -- What a developer can give

void GMView::Init() {
  Create("UI/GMUI");
  OnClick("btn_Close", &GMView::OnClickClose);
  Wire("btn_Coin", "inputCoin", &GMView::GiveCoins);
  Wire("btn_Key", "inputKey", &GMView::GiveKeys);
  Wire("btn_Skeleton", "inputSkeleton", &GMView::GiveBones);
  Wire("btn_Action", "inputAction", &GMView::GoToLevel);
  Wire("btn_Skin", "inputSkin", &GMView::GiveSkin);
  OnClick("btn_ClearData", &GMView::ClearData);
#ifndef ODD_DEBUG
  Part("Tools")->SetActive(false);
#endif
}

void GMView::Wire(const char* button, const char* field, void (GMView::*give)(int)) {
  const Ref<InputField> input = Part<InputField>(field);
  Part<Button>(button)->onClick.push_back({this, [this, input, give] {
                                             // Read at the click, not at the wiring, so the
                                             // handler gets what the field holds at that moment.
                                             const std::string& text = input->text;
                                             int number = 0;
                                             const char* end = text.data() + text.size();
                                             // The whole text has to be a number: "12" and "-5"
                                             // pass, while "12a", " 12" and "+12" do nothing.
                                             // Digits that do not fit an int set the error and are
                                             // dropped as well.
                                             const auto [stop, error] =
                                                 std::from_chars(text.data(), end, number);
                                             if (error == std::errc() && stop == end && !text.empty())
                                               (this->*give)(number);
                                           }});
}

// Adds to what the player has, so -5 takes five away; the keys and bones below work alike.
void GMView::GiveCoins(int number) { Hub().m_GameDataMgr->m_Coin += static_cast<float>(number); }
void GMView::GiveKeys(int number) { Hub().m_GameDataMgr->KeyNum += number; }
void GMView::GiveBones(int number) { Hub().m_GameDataMgr->m_SkeletonNum += number; }

void GMView::GoToLevel(int position) {
  if (position < 1 || position > 18) return;
  GameDataMgr& player = *Hub().m_GameDataMgr;
  player.m_ActionLevel = position;
  player.m_CurActionLevel = position;
  // The two keys count differently: "ActionPlayed" starts at 0 and "ActionLock_" at 1. Position 5
  // therefore writes ActionPlayed4 and ActionLock_5.
  Store::SetInt(Join("ActionPlayed", position - 1), 1);
  Store::SetInt(Join("ActionLock_", position), 1);
  Hub().m_GameMgr->m_ActionMgr->MaxLevel = position;
  // Comes last, when the level, the stored marks and MaxLevel are all set.
  Hub().m_GameMgr->m_ActionMgr->InitAction();
}

void GMView::GiveSkin(int id) {
  if (id >= 1 && id <= 4) Hub().m_GameDataMgr->UnlockSkin(id);
}

void GMView::ClearData() { Store::DeleteAll(); }
void GMView::OnClickClose() { Hub().m_UIMgr->CloseView(ViewName::GM); }

// -- Languages

void LangangeTestView::Init() {
  Create("UI/LangangeTestUI");
  // Create has put the object into the m_Normal layer; this moves it directly under the canvas.
  m_UI->SetParent(Hub().m_UIMgr->m_Cavas->node);
  constexpr std::pair<const char*, Language> languages[] = {
      {"btn_Cn", Language::Cn}, {"btn_En", Language::En}, {"btn_JP", Language::JP}, {"btn_KO", Language::HY}};
  // Each handler takes its own copy of the language, since the loop variables are gone by the time
  // a button is clicked.
  for (const auto& [button, language] : languages)
    Part<Button>(button)->onClick.push_back(
        {this, [to = language] { Hub().m_GameLanguage->SetLanguage(to); }});
}

// -- Stars

void RateUI::Created() { animator->Play("RateUI_anim"); }

// Idle until Jump has stored the value of Returns(). If that was 3, nothing happens while it still
// reads 3, and the first frame that reads 4 closes the screen. The stored value is cleared first,
// so this happens once for a jump.
void RateUI::EveryFrame() {
  if (!returnsBefore || Platform::Returns() == *returnsBefore) return;
  returnsBefore.reset();
  ShowClose();
}

void RateView::Init() {
  Create("UI/RateUI");
  m_RateUI = m_UI->Add<RateUI>();
  OnClick("btn_Later", &RateView::OnClickLater);
  for (int star = 1; star <= 5; ++star)
    Part<Button>(Join("star", star).c_str())->onClick.push_back({this, [this, star] { OnStar(star); }});
}

void RateView::OnStar(int stars) {
  const Ref<Node> thank = Part("thank");
  // Once the thanks are showing, further stars are ignored. Four or five stars leave them hidden,
  // so the stars still respond after the visit to the store.
  if (thank->IsActive()) return;
  // Noted for any number of stars, before the ways part.
  Store::SetInt("RateUs", 1);
  if (stars > 3) {
    // Has to precede the link: the value stored here is the one that EveryFrame compares with
    // after the player's return.
    m_RateUI->Jump();
    Platform::OpenLink(GameDefine::STOREURL);
    return;
  }
  Part("Rate")->SetActive(false);
  thank->SetActive(true);
  // The thanks stay for one second, then ShowClose takes another half, so the screen closes about
  // 1.5 seconds after the touch.
  m_RateUI->InitClose();
  for (int star = 1; star <= 5; ++star) {
    // Only one to three stars get here. With two, the first two stay visible and the other three
    // are hidden.
    Part(Join("star", star).c_str())->SetActive(star <= stars);
    Part(Join("starFull", star).c_str())->SetActive(star <= stars);
  }
}

// -- Hint points, adverts

void GetKeyView::Init() {
  Create("UI/NoticeUI");
  OnClick("btn_Close", &GetKeyView::OnClickClose);
  Part("btn_GetKey")->SetActive(true);
}

void GetKeyView::OnRegister() {
  for (const EventName event : {EventName::AdMoiveEnd, EventName::AdClose})
    Hub().m_EventMgr->AddEvent(event, {this, &GetKeyView::OnAdvert});
}

void GetKeyView::OnUnRegister() {
  for (const EventName event : {EventName::AdMoiveEnd, EventName::AdClose})
    Hub().m_EventMgr->RemoveEvent(event, {this, &GetKeyView::OnAdvert});
}

void GetKeyView::OnAdvert(const Payload& result) {
  // The payload is JSON in a string; one that cannot be parsed is passed over without a log entry.
  if (const auto advert = FromJson<AdsitData>(result.As<std::string>())) Log("GetKey ", advert->adSite);
}

void GetKeyView::OnClickClose() { Hub().m_UIMgr->CloseView(ViewName::GetKey); }

void SdkView::Init() {
  // Made without Create, so it lies directly under the canvas and not in the m_Normal layer.
  m_UI = Gutil::InstanceGameObject("UI/SdkTest", Hub().m_UIMgr->m_Cavas->node);
  OnClick("btn_ShowAd", &SdkView::OnClickShow);
  OnClick("btn_IsHaveAds", &SdkView::OnClickHave);
  OnClick("btn_Close", &SdkView::OnClickClose);
  Hub().m_EventMgr->AddEvent(EventName::AdMoiveEnd, {this, &SdkView::AdMoiveEnd});
}

void SdkView::OnClickShow() { Hub().m_GSdk->DisplayAd(""); }
void SdkView::OnClickHave() {
  Part<Text>("lbl_Ads")->text = Join("Ads == ", Hub().m_GSdk->AdAvailable("") ? "True" : "False");
}
void SdkView::OnClickClose() {
  Hub().m_EventMgr->RemoveEvent(EventName::AdMoiveEnd, {this, &SdkView::AdMoiveEnd});
}
// Writes to the same label as OnClickHave, so the newer message replaces the older.
void SdkView::AdMoiveEnd(const Payload& result) { Part<Text>("lbl_Ads")->text = result.As<std::string>(); }
