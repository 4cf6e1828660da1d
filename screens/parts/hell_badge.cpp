/*
 * Adds up the finished output of the unlocked floors in each frame and looks for the next floor
 * that coins can buy. Floors with 3 and 2 points ready give "+5".
 */
#include "screens/parts/hell_badge.h"

#include "core/singleton.h"
#include "meta/hell/hell_view.h"
#include "screens/ui_manager.h"

void HellBadge::FirstFrame() {
  m_HellView = Hub().m_UIMgr->GetView<HellView>(ViewName::Hell);
  BrainPoint = Part(node, "BrainPoint");
  hellUp = Part(node, "HellUp");
  lbl_HellPointNum = Part<Text>(node, "lbl_HellPointNum");
}

void HellBadge::EveryFrame() {
  if (!m_HellView) return;
  int hellNum = 0;
  bool isNextKnown = false, canPayNext = false;
  for (const auto& [id, floor] : m_HellView->hellFloorDataDic) {
    if (floor.IsUnlock()) {
      if (floor.IsTimeEnd()) hellNum += static_cast<int>(floor.ProductNum());
    } else if (!isNextKnown && floor.IsForCoins() && floor.IsNext()) {
      // The first locked floor that fits decides alone, whether or not it can be paid.
      isNextKnown = true;
      canPayNext = CanPay(floor._tdHellSort->unlockCost);
    }
  }
  hellUp->SetActive(canPayNext);
  // The arrow goes before the number, so the two never show together.
  BrainPoint->SetActive(!canPayNext && hellNum >= 1);
  if (hellNum >= 1) lbl_HellPointNum->text = Join("+", hellNum);
}
