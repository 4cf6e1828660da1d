#pragma once

#include "core/table_mgr.h"
#include "screens/view_base.h"

/// The store: coins and hint points, each offer for one advert and as often as the player likes. It closes
/// when it has paid.
class StoreView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Up; }
  OutType OnOutType() const override { return OutType::Up; }
  void Init() override;

  // -- Nobody asks for this yet
  /// Ends the list above a banner.
  void InitPos();

 private:
  void AddOffer(const Td_Shop::Param& tdShop);
  void OnClickClose();
};
