/*
 * Chooses the language from that of the device and supplies texts and fonts for it. Init maps the
 * device's tag to a Language and stores its number, which m_Language reads back on each call.
 * GetInfo joins the two tables: `speeches` gives the column and font for a language, the sheet
 * gives the row. SetLanguage raises UpdateLanguage, on which each LanguageText fetches its text
 * again.
 */
#include "core/game_language.h"

#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/system/log.h"
#include "engine/system/platform.h"
#include "engine/system/store.h"

COMPONENT(LanguageText, "textKey", "key");

namespace {
struct Speech {
  Language language;
  std::string Td_Language::Param::*column;
  const char* font;
};
// A language without an entry here, such as FR, gets an empty text from GetInfo.
constexpr Speech speeches[] = {
    {Language::En, &Td_Language::Param::EN, "Font/GrilledCheese_BTN_Toasted"},
    {Language::Cn, &Td_Language::Param::CN, "Font/CN/CnFont"},
    {Language::TW, &Td_Language::Param::TW, "Font/CN/CnFont"},
    {Language::JP, &Td_Language::Param::JA, "Font/JP/Kosugi-Regular"},
    {Language::HY, &Td_Language::Param::KO, "Font/KO/BlackHanSans-Regular"},
};

/// The first that the device's language is, or is a variant of, counts; all others get English.
constexpr std::pair<std::string_view, Language> systemLanguages[] = {
    {"zh-TW", Language::TW}, {"zh-HK", Language::TW}, {"zh-MO", Language::TW}, {"zh-Hant", Language::TW},
    {"zh", Language::Cn},    {"ja", Language::JP},    {"ko", Language::HY},
};

constexpr const char* storeKey = "language";
}  // namespace

void GameLanguage::Init() {
  m_SystemLanguage = Platform::Language();
  // Longer tags have to stand first in the table: "zh-Hant-TW" begins with "zh-Hant-" and becomes
  // TW before "zh-" could claim it, while "zh-CN" falls through to "zh". The dash keeps other
  // codes that merely begin with the same letters from matching.
  const auto known = std::ranges::find_if(systemLanguages, [&](const auto& each) {
    return m_SystemLanguage == each.first || m_SystemLanguage.starts_with(Join(each.first, '-'));
  });
  const Language language = known == std::end(systemLanguages) ? Language::En : known->second;
  // Replaces a language chosen in an earlier run, and raises no event, unlike SetLanguage.
  Store::SetInt(storeKey, static_cast<int>(language));
}

Language GameLanguage::m_Language() const {
  return static_cast<Language>(Store::GetInt(storeKey, static_cast<int>(Language::En)));
}

void GameLanguage::SetLanguage(Language to) {
  if (to == m_Language()) return;
  Store::SetInt(storeKey, static_cast<int>(to));
  Raise(EventName::UpdateLanguage);
}

std::string GameLanguage::GetInfo(int id, Ref<Text> label, FontType, Language in) const {
  const auto speech =
      std::ranges::find(speeches, in == Language::None ? m_Language() : in, &Speech::language);
  if (speech == std::end(speeches)) return "";
  // Set before the row is looked up, so the label changes its font even when the text is missing.
  if (label) label->font = LoadFont(speech->font);
  const auto row = TableMgr::Instance().GetLanguage(id);
  if (!row) {
    LogError("the sheet \"Language\" has no text ", id);
    return "";
  }
  // `column` points to a member, so the entry in `speeches` decides which field of the row is
  // returned.
  return (*row).*speech->column;
}

FontRef GameLanguage::GetCnFont(Ref<Text>, FontType type) {
  switch (type) {
    case FontType::None:
      return nullptr;
    case FontType::Big:
      return LoadFont("Font/CN/Big/Big_Font");
    case FontType::Black:
      return LoadFont("Font/CN/BlackOutLine/BlackOutLine_Font");
    case FontType::Midele:
      return LoadFont("Font/CN/Middle/Middle_Font");
    case FontType::Mini1:
      return LoadFont("Font/CN/Mini_1/Mini_Font");
    case FontType::Mini2:
      return LoadFont("Font/CN/Mini_2/Mini_2_Font");
    case FontType::Samll1:
      return LoadFont("Font/CN/Small_1/Small_1_Font");
    case FontType::Yellow:
      return LoadFont("Font/CN/YellowRde/YellowRde_Font");
  }
  // Reached only with a number outside the enum.
  return nullptr;
}

void LanguageText::Created() {
  text = node.Get<Text>();
  if (!text) return Log("Language Warning Text is Null");
  Hub().m_EventMgr->AddEvent(EventName::UpdateLanguage, {this, &LanguageText::Show});
  Show();
}

void LanguageText::Show() {
  // Key 0 leaves the label's text and font as they are. Passing the label lets GetInfo switch its
  // font together with the script.
  if (key != 0) text->text = Hub().m_GameLanguage->GetInfo(key, text);
}
