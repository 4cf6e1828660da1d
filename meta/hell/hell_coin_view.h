#pragma once

#include "screens/view_base.h"
#include "screens/view_ui.h"

/// Offers some coins for an advert, and closes once it has paid.
class HellCoinView : public ViewBase {
 public:
  /// The coins that an advert pays.
  static int Reward();

  OutType OnOutType() const override { return OutType::Left; }
  void Init() override;

 private:
  void PayOut();
  void OnClickClose();

  Ref<ViewUI> m_HellCoinUI;
};
