/*
 * Fills labels with texts from the language table, looked up by number.
 */
#include "screens/parts/texts.h"

#include "core/game_language.h"
#include "core/singleton.h"
#include "engine/system/log.h"

void ShowText(Ref<Text> label, int id) { label->text = Hub().m_GameLanguage->GetInfo(id, label); }

void ShowText(Ref<Text> label, int id, int number) {
  constexpr std::string_view blank = "{0}";
  ShowText(label, id);
  std::string& text = label->text;
  // Replaces every blank, not just the first; the loop ends because a written number never
  // contains "{0}".
  for (size_t at; (at = text.find(blank)) != std::string::npos;)
    text.replace(at, blank.size(), std::to_string(number));
}

std::string ProgressText(int reached, int goal) {
  return Join("<color=#00FF39>", reached, "</color>/", goal);
}
