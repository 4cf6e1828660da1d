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
  setenv("LANG", "zh_TW.UTF-8", 1);
  unsetenv("LANGUAGE");
  Platform::Pretend({});
  EXPECT_EQ(Platform::Language(), "zh-TW");
}
