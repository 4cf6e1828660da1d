#include "screens/parts/hell_badge.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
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
  const GameDataMgr& player = *Hub().m_GameDataMgr;
  int hellNum = 0;
  bool isNextKnown = false, canPayNext = false;
  for (const auto& [id, floor] : m_HellView->hellFloorDataDic) {
    if (floor.IsUnlock()) {
      if (floor.IsTimeEnd()) hellNum += static_cast<int>(floor.ProductNum());
    } else if (!isNextKnown && (id == 1 || player.HellFloorIsUnlocked(id - 1))) {
      isNextKnown = true;
      canPayNext = player.m_Coin >= static_cast<float>(TableMgr::Instance().GetHellSort(id)->unlockCost);
    }
  }
  hellUp->SetActive(canPayNext);
  BrainPoint->SetActive(!canPayNext && hellNum >= 1);
  if (hellNum >= 1) lbl_HellPointNum->text = Join("+", hellNum);
}
