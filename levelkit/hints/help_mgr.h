#pragma once

#include <map>

#include "core/table_mgr.h"
#include "engine/scene/component.h"

class HelpItem;

/// Knows which hint comes next in the level, and whether one shows. It charges nothing; who asks for a hint
/// pays when it is given. Until it has been followed, or something else comes next, it is owed to the player,
/// also after a new start, a loss, or the end of the program.
///
/// Rows of Td_Help with an ImportLevel below 50 are shown in that order, each until its step is done. One
/// from 50 on asks the level which row fits now. Rows from 1000 on are only shown when the level or another
/// row names them.
class HelpMgr : public Component {
 public:
  /// Where a level's variant has hints of its own, they stand under the level's number and this.
  static constexpr int variantsHints = 10000;

  /// Shows the next hint. False when there is none, one shows already, the level holds them back or is
  /// decided, or the thing or the tool to point at is missing.
  bool Help();
  /// Whether there is one to give, be it now or when the level lets go of it.
  bool HasHint() const { return bool(Next()); }
  /// A step is done: its hint is over, and any that shows goes away. 0 for the end of the level.
  void DoStep(int step);
  /// A tool has left the player's hand and not come back into the bar. If the hint that shows was about it,
  /// and the step has not been done, that hint goes on with how to get the tool back.
  void ToolGone(int itemId);
  /// Whether the player has been given one at this position and has not followed it. The next is free then.
  bool IsOwed() const;
  bool isDoStep(int step) const { return dicHelpState.contains(step); }
  int TimesDone(int step) const { return isDoStep(step) ? dicHelpState.at(step) : 0; }
  /// The step of the hint after the one that shows, or of the next one; -1 when there is none.
  int GetNextHelp() const;

  bool isHelping = false;       // a hint shows
  int helpStep = 0;             // its step
  bool isHelpWaitTime = false;  // the level holds them back
  Row<Td_Help::Param> tdHelp;   // the hint shown last
  Ref<HelpItem> m_HelpItem;     // the finger

  /// Takes the hints of the level just built.
  void Init();
  void OnUpdate();

 private:
  using HelpRow = Row<Td_Help::Param>;
  void InitTabel();
  HelpRow Next() const;
  bool Choose();
  bool IsHeldBack() const;
  void Resume(int id);
  void Owe(bool isOwed) const;
  HelpRow GetPreHelp(const HelpRow& row) const;
  void End();

  std::vector<HelpRow> listHelpAction;
  std::map<int, int> dicHelpState;  // how often each step was done
};
