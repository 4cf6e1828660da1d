#pragma once

#include <string>

#include "core/named_enum.h"
#include "engine/drawing/text.h"

/// The numbers are stored. Players meet English, simplified and traditional Chinese, Japanese and Korean
/// (HY).
NAMED_ENUM(Language, None, En, Cn, NL, FR, DE, IT, ML, PT, XB, TW, JP, HY)
NAMED_ENUM(FontType, None, Big, Black, Midele, Mini1, Mini2, Samll1, Yellow)

/// The language of the game, which follows that of the device at every start, and its texts, which come from
/// the sheet "Language" by their number.
class GameLanguage : public Object {
 public:
  void Init();

  Language m_Language() const;
  /// A change tells all texts.
  void SetLanguage(Language to);

  /// The text in the current language, or in another one. A label that is passed along gets the right font.
  std::string GetInfo(int id, Ref<Text> label = none, FontType = FontType::None,
                      Language in = Language::None) const;
  static FontRef GetCnFont(Ref<Text> label, FontType type);

  /// What the device said at the start.
  std::string m_SystemLanguage;
};

/// Shows the text with the number `key` on the Text of its object, also when the language changes.
class LanguageText : public Component {
 public:
  int key = Scene("key", 0);

  void Created() override;

 private:
  void Show();
  Ref<Text> text;
};
