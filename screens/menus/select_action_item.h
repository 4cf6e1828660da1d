#pragma once

#include "core/table_mgr.h"
#include "engine/drawing/image.h"
#include "screens/view_base.h"

/// One tile in the list of levels. It is an ordinary level, a challenge, or the last one, which only promises
/// more.
class SelectActionItem : public Component {
 public:
  SelectActionItem();
  void Init(Row<Td_ActionSort::Param> level);
  void InitChallengeAction(Row<Td_ActionSpecial::Param> challenge);
  void InitComingSoon();

  /// The position that a click plays.
  int Position() const;

  /// A challenge that the player has just won looks locked at first, and is then revealed.
  void Conceal();
  void ShowUnLockAni();

  /// Read anew whether the challenge, or the ordinary level, is open.
  void RefreshAds() { InitChallengeLock(); }
  void RefreshBonus() { InitLock(); }

  void Animate() override;

 private:
  void InitLock();
  void InitChallengeLock();
  void ShowPicture(int level, const char* frame);
  void ShowMarks();
  void UnLockChallengeEnd();
  void OnClickItem();
  void OnAdvertEnd();

  Ref<Node> unLock = Part(node, "unLock"), Lock = Part(node, "Lock");
  Ref<Node> LockChallenge = Part(node, "LockChallenge"), lbl_Notice = Part(node, "lbl_Notice");
  Ref<Node> btn_Free = Part(node, "btn_Free");
  Row<Td_ActionSort::Param> tdActionSort;
  Row<Td_ActionSpecial::Param> tdActionSpecial;
  Ref<Image> unloaded;  // gets its picture when it comes into sight
  std::string picturePath;
  bool isUnLock = false;  // a click starts the level
};
