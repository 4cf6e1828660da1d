#pragma once

#include "levelkit/locks/gadget.h"

class Graphic;
class Group;

/// A window over the scene: the keypad of a safe, a photo, a price list. Its object shows while it is open,
/// and no touch goes through its pictures. With two steps it needs no code:
///
///   {"id": "photo", "use": "Game/Panel", "panel": {"openStep": "OpenPhoto", "closeStep": "ClosePhoto"},
///    "set": {"back": {"size": [700, 900]}}, "children": [{"picture": "Action/Action95/photo"}]}
///
/// The template brings a sheet, a cross and a shade over the scene; "panel" on an object of your own does
/// without. It pops up and away, unless it has a `frame` with clips for that. It closes when a hint appears
/// for a step outside it. For NeedPre its open step stands while it is open, its close step while it is not.
class Panel : public Gadget {
 public:
  void Open();
  void Close();
  void Toggle() { isWanted ? Close() : Open(); }
  /// It never opens again, and what opened it takes no more touches.
  void CloseForGood();
  /// It has opened all the way, and nobody has closed it since.
  bool IsOpen() const { return isOpen; }
  /// Whether a step is taken inside it.
  bool Holds(int step) const;
  /// Whether it lies open over a thing outside it, at that place of the world.
  bool Hides(const Node& thing, Vec2 at) const;

  /// While this is set it does not close: something is going on in it.
  bool staysOpen = false;

  /// The clips of the frame; "{}" in their names stands for the page.
  std::string openClip = Scene("openClip", "open"), closeClip = Scene("closeClip", "close");
  int page = Scene("page", 0);
  float openTime = Scene("openTime", 0.367f), closeTime = Scene("closeTime", 0.2f);

  /// Calls at the start and at the end of both ways: `"opened": "level.ShowClue"`.
  Callback<> opening = Scene("opening", none), opened = Scene("opened", none);
  Callback<> closing = Scene("closing", none), closed = Scene("closed", none);

  std::vector<int> FindSteps(const EnumNames& steps) override;
  void DoStep(int step, const Ref<InputItem>& touched, InputType way) override;
  bool Stands(int step) const override;
  void HintShown(int step) override;
  void Created() override;
  void EveryFrame() override;

 private:
  void Move(const std::string& clip, float seconds, void (Panel::*end)());
  void Opened();
  void Closed();
  void ShowGrowth();

  /// With the same step for both, each tap changes it.
  StepName openName = Scene("openStep", StepName{}), closeName = Scene("closeStep", StepName{});
  /// Steps that count as inside though nothing in it carries them, such as a tool that is dropped on it.
  std::vector<StepName> insideNames = Scene("inside", std::vector<StepName>{});
  /// The object whose skeleton or player has the clips; its own, if that has one.
  Ref<Node> frame = Scene("frame", none);
  /// A part that is hidden as soon as it begins to close; all else goes after the closeTime.
  Ref<Node> contents = Scene("contents", none);
  /// Children whose tap is the close step. The shade lies behind all others.
  Ref<Node> shade = Scene("shade", none), cross = Scene("cross", none);

  int openStep = -1, closeStep = -1;
  std::vector<int> inside;
  Ref<Group> group;
  Ref<Graphic> backing;             // has the shape of its pictures
  bool isWanted = node.IsActive();  // open, or on its way there
  bool isOpen = isWanted;
  bool isSpent = false;
  float grown = isOpen ? 1 : 0;
  Vec2 fullSize = node.Scale();
};
