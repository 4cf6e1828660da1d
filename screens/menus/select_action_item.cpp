/*
 * Fills one tile of the level list and handles its lock, its picture and its click. One of the
 * three Init methods must follow construction, and the row it stores decides what Position
 * returns. The lock methods derive isUnLock from stored flags and progress, and a click plays the
 * level only if it is true. The picture is loaded later, by Animate, once the tile overlaps the
 * viewport. For a challenge, the end of an advert stores a flag and runs the lock logic again.
 */
#include "screens/menus/select_action_item.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "engine/animation/animator.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/level_name.h"
#include "screens/parts/texts.h"
#include "screens/play/game_view.h"
#include "screens/ui_manager.h"

namespace {
constexpr int afterLevelText = 10087;
const StoredFlags opened{"ActionLock_"};
const StoredFlags paid{"ActionAds_"};  // challenges opened by an advert

}  // namespace

// Every kind of tile gets the handler. On the last tile isUnLock stays false, so a click there
// does nothing.
SelectActionItem::SelectActionItem() {
  node.Get<Button>()->onClick.push_back({this, &SelectActionItem::OnClickItem});
}

// -- Kinds of tiles

void SelectActionItem::Init(Row<Td_ActionSort::Param> level) {
  // Three numbers of the row are in use: ID for the position and the lock, ActionSort for the
  // visible name, ActionLevel for the picture.
  tdActionSort = level;
  Part(node, "lbl_BonusNotice")->SetActive(false);
  ShowLevelName(Part<Text>(node, "lbl_ActionLevel"), level->ActionSort);
  InitLock();
  ShowPicture(level->ActionLevel, "spr_Action");
}

void SelectActionItem::InitChallengeAction(Row<Td_ActionSpecial::Param> challenge) {
  tdActionSpecial = challenge;
  Part(node, "Challenge")->SetActive(true);
  ShowText(lbl_Notice->Get<Text>(), afterLevelText, challenge->preActionLevel);
  // The offer has to be set before InitChallengeLock, which may report it through ReportShow.
  btn_Free->Add<AdvertButton>()->Init({Adsit::ChallengeAction, "内容_解锁挑战关", "内容"},
                                      {this, &SelectActionItem::OnAdvertEnd});
  InitChallengeLock();
  const Ref<Text> caption = Part<Text>(node, "lbl_ActionLevel");
  ShowLevelName(caption, challenge->ID);
  caption->isOutlined = true;
  caption->color = {};
  ShowPicture(challenge->ActionLevel, "spr_Action_challenge");
}

void SelectActionItem::InitComingSoon() {
  unLock->SetActive(false);
  Lock->SetActive(false);
  Part(node, "lbl_ActionLevel")->SetActive(false);
  Part(node, "ComingSoon")->SetActive(true);
}

void SelectActionItem::ShowPicture(int level, const char* frame) {
  for (const char* each : {"spr_Action", "spr_Action_challenge"})
    Part(node, each)->SetActive(std::string_view(each) == frame);
  // Only notes the frame and the path. Animate does the loading and then clears the reference.
  unloaded = Part<Image>(node, frame);
  picturePath = Join("SpriteAltas/Action/", level);
}

void SelectActionItem::ShowMarks() {
  const bool isDone = Hub().m_GameDataMgr->IsActionComplate(Position());
  Part(node, "Complte")->SetActive(isDone);
  Part(node, "Next")->SetActive(isUnLock && !isDone);
}

/// Of more than a hundred pictures a window has room for some fifteen.
void SelectActionItem::Animate() {
  if (!unloaded || !unloaded->IsRunning()) return;
  // Relies on the tile lying two levels below the viewport, with the grid in between.
  const Node& viewport = *node.Parent()->Parent();
  if (!Around(unloaded->node.Corners()).Overlaps(Around(viewport.Corners()))) return;
  if (const SpriteRef picture = LoadSprite(picturePath)) unloaded->SetSprite(picture);
  // Cleared even if no picture was found, so a missing one is tried once and not on every frame.
  unloaded = none;
}

// An ordinary level takes precedence over a challenge; a tile with neither row gives 0.
int SelectActionItem::Position() const {
  return tdActionSort ? tdActionSort->ID : tdActionSpecial ? tdActionSpecial->ID : 0;
}

// -- Locks

void SelectActionItem::InitLock() {
  isUnLock = opened[tdActionSort->ID];
  unLock->SetActive(isUnLock);
  Lock->SetActive(!isUnLock);
  ShowMarks();
}

void SelectActionItem::InitChallengeLock() {
  // There are three states. Until the level before it is won, the challenge shows its lock and the
  // notice. After that it shows the advert button, and a click on the tile does nothing yet. Once
  // paid for, it can be played. A paid flag alone does not open it.
  const bool isOffered = Hub().m_GameDataMgr->IsActionComplate(tdActionSpecial->preActionLevel);
  isUnLock = isOffered && paid[tdActionSpecial->ID];
  Lock->SetActive(false);
  LockChallenge->SetActive(!isOffered);
  lbl_Notice->SetActive(!isOffered);
  unLock->SetActive(isOffered);
  btn_Free->SetActive(isOffered && !isUnLock);
  ShowMarks();
  // Each run that leaves the button active reports the offer again, and so does RefreshAds.
  if (btn_Free->IsActive()) btn_Free->Get<AdvertButton>()->ReportShow();
}

void SelectActionItem::OnAdvertEnd() {
  paid.Set(tdActionSpecial->ID);
  InitChallengeLock();
}

// Changes only the look; isUnLock keeps its value.
void SelectActionItem::Conceal() {
  LockChallenge->SetActive(true);
  unLock->SetActive(false);
}

void SelectActionItem::ShowUnLockAni() {
  node.Get<Animator>()->Play("SelectActionItemanim");
  unLock->SetActive(true);
  // The open look appears at once beneath the animation, and the lock is removed three seconds
  // later.
  After(3, &SelectActionItem::UnLockChallengeEnd);
}

void SelectActionItem::UnLockChallengeEnd() { LockChallenge->SetActive(false); }

// -- Playing

void SelectActionItem::OnClickItem() {
  if (!isUnLock) return;
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
  // The level must be selected before GameView is entered.
  Hub().m_GameMgr->m_ActionMgr->Select(Position());
  GameView::Enter();
}
