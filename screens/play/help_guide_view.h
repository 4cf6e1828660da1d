#pragma once

#include "screens/view_base.h"

class HelpGuideUI;

/// A page that shows a gesture before the first level that needs it.
class HelpGuideView : public ViewBase {
 public:
  /// The pages are 1 to 5; any other number shows an empty frame.
  explicit HelpGuideView(int pageIndex) : pageIndex(pageIndex) {}
  void Init() override;

 private:
  void OnClickClose();

  int pageIndex;
  Ref<HelpGuideUI> m_HelpGuideUI;
};
