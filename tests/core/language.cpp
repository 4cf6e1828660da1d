/*
 * Pretends a device language, starts GameLanguage and checks which Language it picks, then checks
 * that labels on the stage follow a switch. A label is a Text with a LanguageText beside it whose
 * key names a table row, so the tables must be loaded before labels are made.
 */
#include "core/game_language.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "tests/stage.h"

namespace {
class LanguageTest : public Stage {
 protected:
  Language StartIn(const std::string& device) {
    Platform::Pretend({.language = device});
    language.Init();
    return language.m_Language();
  }
  GameLanguage& language = *Hub().m_GameLanguage;
};
}  // namespace

TEST_F(LanguageTest, FollowsTheDevice) {
  const std::pair<const char*, Language> devices[] = {
      {"en-GB", Language::En}, {"de", Language::En},    {"zh", Language::Cn},
      {"zh-CN", Language::Cn}, {"zh-TW", Language::TW}, {"zh-HK", Language::TW},
      {"ja", Language::JP},    {"ko-KR", Language::HY}, {"kok-IN", Language::En}};
  // Region decides for Chinese alone, and "kok-IN" must not be taken for "ko", so comparing the
  // first two letters would not do.
  for (const auto& [device, expected] : devices) EXPECT_EQ(StartIn(device), expected) << device;
}

TEST_F(LanguageTest, TextsFollowTheLanguage) {
  TableMgr::Instance().Init();
  const int id = 12001;
  const auto row = TableMgr::Instance().GetLanguage(id);
  const auto label = [&](int key) {
    const Ref<Node> object = Node::Create("label", root);
    // The node stays inactive until text and key are set, so it becomes active with both in place.
    object->SetActive(false);
    const Ref<Text> text = object->Add<Text>();
    text->text = "as it is";
    object->Add<LanguageText>()->key = key;
    object->SetActive(true);
    return text;
  };
  const Ref<Text> text = label(id), plain = label(0);
  EXPECT_EQ(text->text, row->EN);
  const FontRef font = text->font;
  language.SetLanguage(Language::HY);
  EXPECT_EQ(text->text, row->KO);
  EXPECT_NE(text->font, font);
  EXPECT_EQ(plain->text, "as it is");
  EXPECT_EQ(language.GetInfo(id, none, FontType::None, Language::TW), row->TW);
  EXPECT_EQ(language.GetInfo(id, none, FontType::None, Language::IT), "");

  // Blanked by hand, so that a repeated notice would show as the Korean text coming back.
  text->text = "";
  language.SetLanguage(Language::HY);
  EXPECT_EQ(text->text, "") << "the same language tells nobody";
}
