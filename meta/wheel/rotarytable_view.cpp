/*
 * Sets up the wheel's screen and connects its buttons. The wheel's own behaviour is in
 * RotarytableUI, which this view adds to the screen and calls through Spin.
 */
#include "meta/wheel/rotarytable_view.h"

#include "core/singleton.h"
#include "engine/drawing/sprite.h"
#include "meta/wheel/rotarytable_ui.h"
#include "screens/parts/advert_button.h"
#include "screens/ui_manager.h"

void RotarytableView::Init() {
  DropUnusedSprites();  // those of the last screen, which still used them when it was closed
  Create("UI/RotarytableUI");
  m_RotarytableUI = m_UI->Add<RotarytableUI>();
  // Spin(true) also uses up the free spin of the day, while Spin(false), reached only through the
  // advert's pay-out, just takes one from the count.
  Part<Button>("btn_Free")->onClick.push_back({this, [this] { m_RotarytableUI->Spin(true); }});
  Part("btn_Ads")->Add<AdvertButton>()->Init({Adsit::RotarytableSpin},
                                             {this, [this] { m_RotarytableUI->Spin(false); }});
  OnClick("btn_Back", &RotarytableView::OnClickBack);
}

void RotarytableView::OnClickBack() { Hub().m_UIMgr->CloseView(ViewName::Rotarytable); }
