/*
 * Hides the scroll arrows when they are no longer needed and reveals won challenges on timers.
 * Reveal conceals the tiles first; UnLock then opens one and schedules itself again, with index
 * pointing at the next.
 */
#include "screens/menus/select_action_ui.h"

#include "engine/animation/animator.h"

void SelectActionUI::FirstFrame() {
  const Ref<Node> list = m_ScrollView->Content();
  if (list->Size().y <= list->Parent()->Size().y) img_Arrow->SetActive(false);
}

void SelectActionUI::EveryFrame() {
  if (m_ScrollView->Position().y < 0.99f) img_Arrow->SetActive(false);
  const float bonus = m_ScrollViewBonus->Position().y;
  // Both ends are left out: 0.5 hides the arrow, while 0 and 1 leave it.
  if (bonus > 0.01f && bonus < 0.99f) img_ArrowBonus->SetActive(false);
}

void SelectActionUI::Reveal(std::vector<Ref<SelectActionItem>> tiles) {
  challenges = std::move(tiles);
  const Ref<Node> notice = Part(node, "UnLockChallengeNotice");
  notice->SetActive(true);
  notice->Get<Animator>()->Play("UnLockChallengeNotice1");
  After(3, &SelectActionUI::UnLockNoticeEnd);
  for (const Ref<SelectActionItem>& tile : challenges) tile->Conceal();
  After(0.5f, &SelectActionUI::UnLock);
}

void SelectActionUI::UnLockNoticeEnd() {
  Part<Animator>(node, "UnLockChallengeNotice")->Play("UnLockChallengeNotice3");
}

void SelectActionUI::UnLock() {
  // Ends the chain of timers, also for an empty list.
  if (index >= challenges.size()) return;
  challenges[index++]->ShowUnLockAni();
  After(0.5f, &SelectActionUI::UnLock);
}
