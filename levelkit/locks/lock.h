#pragma once

#include "engine/drawing/sprite.h"
#include "levelkit/locks/gadget.h"

/// What the children of a clue stand for, when it has no text or picture to tell the code.
NAMED_ENUM(ClueChildren, None, Count, Keys)

/// The pictures of the numbers of a code. In scenes either the start of their paths, which the digits 0 to 9
/// complete ("Texture/mission_35/35_t_"), or a list of whole paths, in which "" is a blank.
class Symbols {
 public:
  /// Null for a blank, and with an error line for a number without a picture. A list begins with `first`.
  SpriteRef Of(int number, int first) const;
  int Count() const { return prefix.empty() ? static_cast<int>(paths.size()) : 10; }
  friend void FromScene(const SceneItem& item, Symbols& out);

 private:
  std::string prefix;
  std::vector<std::string> paths;
};

/// The one place where a code stands. Clues show it from here, and the finger of a hint finds its way by it.
/// CodeEntry and CodeWheels are locks that judge the player's tries; a level that does that by itself (a
/// pattern to draw, the dial of a safe) has a plain one and reads `code`:
///
///   "lock": {"code": [3, 1, 2], "first": 1, "keys": ["red", "green", "blue"]}
class Lock : public Gadget {
 public:
  const std::vector<int> code = Scene("code");
  /// The number of the first key, and of the first picture of a list.
  const int first = Scene("first", 0);

  /// None for a number without a key.
  Ref<Node> KeyOf(int number) const;
  /// -1 for what is no key.
  int NumberOf(const Node& key) const;
  /// How a number looks at a place of the code.
  virtual SpriteRef PictureOf(int number, int /*place*/) const { return pictures.Of(number, first); }

  bool IsSolved() const { return isSolved; }
  /// Called so many seconds after the right code: `"right": "level.OpenSafe"`.
  Callback<> right = Scene("right", none);
  float rightDelay = Scene("rightDelay", 0.3f);

  std::vector<int> FindSteps(const EnumNames& steps) override;

 protected:
  /// It is not solved yet, and the panel that it lies in, if any, is open.
  bool TakesInput() const;
  void Solve();

  const std::vector<Ref<Node>> keys = Scene("keys", std::vector<Ref<Node>>{});
  const Symbols pictures = Scene("pictures", Symbols{});

 private:
  void ClosePanel();
  void TellRight() { right(); }

  /// Whether the right code closes its panel for good, and after how many seconds.
  bool closes = Scene("closes", true);
  float closeDelay = Scene("closeDelay", 0.0f);
  bool isSolved = false;
};

/// Shows the code of a lock, or one place of it (counted from 0), so that no picture has it drawn in:
///
///   {"text": {"size": 80}, "clue": "pad"}                                     // "471"
///   {"picture": {}, "clue": {"of": "pad", "place": 1}}                        // the lock's picture of 7
///   {"picture": {}, "clue": {"of": "pad", "place": 1, "pictures": […]}}       // one of its own
///   {"picture": "…/fish", "clue": {"of": "pad", "place": 1, "colors": […]}}   // in the colour of key 7
///   {"clue": {"of": "pad", "place": 1, "shows": "Count"}, "children": […]}    // the first 7 children
///   {"clue": {"of": "pad", "shows": "Keys"}, "children": […]}                 // of one a key: 4, 7 and 1
class Clue : public Component {
 public:
  void Created() override;

 private:
  void ShowChildren(const std::vector<int>& numbers);
  void ShowPicture(int number);

  Ref<Lock> lock = Scene("of");
  int place = Scene("place", -1);
  Symbols pictures = Scene("pictures", Symbols{});
  std::vector<Color> colors = Scene("colors", std::vector<Color>{});
  ClueChildren shows = Scene("shows", ClueChildren::None);
};
