#pragma once

#include "core/tables.h"
#include "engine/scene/component.h"

/// A day of the calendar with its gift. Only on that very day can the player take it by hand.
class SignInRewardItem : public Component {
 public:
  static constexpr int lastDay = 7;

  /// `onTaken` is called after the gift has been given.
  void Init(int day, Callback<> onTaken);
  /// Gives the gift, on whichever day, unless the player has had it.
  void OnRewardBtnClick();
  /// Shows how it stands today.
  void RefreshUi();

 private:
  void InitUi();
  void PlayGetRewardEffect();

  int _day = 1;
  Row<Td_DropItem::Param> _reward;
  Callback<> onTaken;
};
