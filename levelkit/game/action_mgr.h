#pragma once

#include <map>

#include "core/event_mgr.h"
#include "core/table_mgr.h"
#include "engine/scene/component.h"

class ActionBase;

/// Decides which level is played, builds it, and knows how far the player has come.
///
/// A level is known by three numbers: its position in the play order (from 1, in Td_ActionSort), or its
/// challenge position (from 1001, in Td_ActionSpecial), and the number that both name, which picks its scene
/// and its class (Td_Action). There is always one level; the next build replaces it.
class ActionMgr : public Component {
 public:
  /// Positions from here on are challenges.
  static constexpr int firstChallenge = 1001;
  static constexpr bool IsChallenge(int position) { return position >= firstChallenge; }
  /// Challenges that are introduced when they are first entered, and whose people are carried off after a
  /// win. The others, 1007 to 1012, begin and end like ordinary positions.
  static constexpr bool IsGrandChallenge(int position) {
    return IsChallenge(position) && !(position >= 1007 && position <= 1012);
  }

  /// Builds the level of the highest position that is open.
  void Init();
  /// Makes a position the current one, and builds its level.
  void Select(int position);
  /// Builds the level of the current position anew. Without its rows or its scene the old level stays, and an
  /// error line names what is missing.
  void InitAction();
  /// Builds the level of a number, wherever it stands in the play order.
  void InitAction(int level);
  void Restart() { InitAction(); }
  /// Records that the current position was won and opens the next one.
  void OpenNextAction();

  bool IsActionComplate(int position) const;
  /// The highest position must be this for Hell.
  static constexpr int hellOpensAt = 5;
  bool IsHellOpen() const { return MaxLevel >= hellOpensAt; }
  bool IsAllComplate() const { return IsActionComplate(MaxLevel); }
  /// Whether this level is built as its variant.
  bool IsTestActionSecond() const;
  static bool HasVariant(int level);
  bool IsABTest() const { return IsTestB; }
  /// There are no bonus levels.
  bool IsBonusAction(int /*position*/) const { return false; }
  /// Whether bones can be collected at the current position.
  bool HasBones() const;

  int MaxLevel = 1;  // the highest position that is open
  std::string twin;  // a template to build instead of the level's own, for trying it out
  Ref<Node> m_Action;
  Ref<ActionBase> m_ActionBase;
  Row<Td_Action::Param> m_TdAction;
  Row<Td_ActionSort::Param> tdActionSort;        // of the last ordinary position built
  Row<Td_ActionSpecial::Param> tdActionSpecial;  // of the last challenge built

  std::vector<Row<Td_ActionSort::Param>> listActionNormal;                // the play order
  std::vector<Row<Td_ActionSort::Param>> listActionBonus;                 // always empty
  std::map<int, std::vector<Row<Td_ActionSpecial::Param>>> m_DicSpecial;  // challenges by the position before
  std::map<int, int> dicActionBySort;                                     // level number to position

  // -- Nobody asks for these yet
  bool IsHaveAction(int level) const;
  bool IsHaveSortAction(int position) const;
  bool IsTestActionFirst() const { return false; }
  bool IsABActionFirst() const;
  void InitAbTest(bool isOn) { IsTestB = isOn; }
  bool IsUserPlayedAction(int position) const;
  /// Lets two levels of the play order change places, until the game ends.
  void ChangeActionSort();
  /// Makes the player have won all positions up to this one, and none behind it.
  void ChangeUsePlayedAction(int position);

  void Created() override;

 private:
  int LastPosition() const;
  void Open(int position);
  Row<Td_Action::Param> FindRow();
  void BuildAction(const Row<Td_Action::Param>& row);
  void TakeDown();
  void ClickEffect();
  Ref<Node> ShowAtFinger(const char* effect, bool isLoop);
  void EffectBegin();
  void EffectMove();
  void EffectEnd();

  bool IsTestB = true;  // the variants of some levels are played
  Ref<Node> effectDrag;
};
