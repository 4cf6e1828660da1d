/*
 * Checks which links the platform agrees to open and which language it reads from the environment,
 * while Platform::Pretend stands in for the real system.
 */
#include "engine/system/platform.h"

#include "tests/stage.h"

using PlatformTest = Stage;

TEST_F(PlatformTest, OpensWebPagesOnly) {
  std::string opened;
  Platform::Pretend({.openedLink = &opened});
  for (const char* link : {"file:///etc/passwd", "javascript:alert(1)", "--help", ""})
    EXPECT_FALSE(Platform::OpenLink(link)) << link;
  EXPECT_EQ(opened, "");
  EXPECT_TRUE(Platform::OpenLink("https://example.org/?a='b'"));
  EXPECT_EQ(opened, "https://example.org/?a='b'");
  EXPECT_EQ(LogBook::TakeErrors().size(), 4u);
}

TEST_F(PlatformTest, TellsTheSystemsLanguage) {
  const char* names[] = {"LANG", "LC_MESSAGES", "LC_ALL", "LANGUAGE"};
  for (const char* name : names) unsetenv(name);
  Platform::Pretend({});
  // Each of them goes before those above it.
  const std::pair<const char*, const char*> settings[] = {
      {"zh_TW.UTF-8", "zh-TW"}, {"ko_KR@won", "ko-KR"}, {"C", "en"}, {"ja:en", "ja"}};
  // Earlier variables stay set while the next one is added, so each round proves that the newest
  // outranks them: with LC_ALL at "C" the answer is "en", although LC_MESSAGES still says
  // "ko_KR@won".
  for (size_t i = 0; i < std::size(names); ++i) {
    setenv(names[i], settings[i].first, 1);
    EXPECT_EQ(Platform::Language(), settings[i].second) << names[i];
  }
  setenv("LANGUAGE", "", 1);
  EXPECT_EQ(Platform::Language(), "en") << "empty is not set";
}
