/*
 * Checks two spare screens: one that takes typed numbers and changes the player's state, and one
 * that asks for a rating. The browser is replaced by a pretended one that notes the link, so the
 * tests can see whether the store page was asked for.
 */
#include "screens/spare/debug_views.h"

#include "engine/system/store.h"
#include "engine/widgets/input_field.h"
#include "tests/screens/playing_stage.h"

namespace {
class DebugViews : public PlayingStage {
 protected:
  void SetUp() override { Start(); }
};
}  // namespace

TEST_F(DebugViews, GiveOnlyWhatIsANumber) {
  Open<GMView>(ViewName::GM);
  const auto type = [&](const char* field, const char* text, const char* button) {
    On(ViewName::GM, field)->Get<InputField>()->text = text;
    Tap(ViewName::GM, button);
  };
  const int keys = player.KeyNum;
  // Text that merely begins with a number is refused as a whole and not read as 5.
  type("inputKey", "5 or so", "btn_Key");
  EXPECT_EQ(player.KeyNum, keys);
  type("inputKey", "5", "btn_Key");
  EXPECT_EQ(player.KeyNum, keys + 5);
  // 19 is a number and still changes nothing, while 3 moves both the highest and the current
  // level.
  type("inputAction", "19", "btn_Action");
  EXPECT_EQ(levels().MaxLevel, 1);
  type("inputAction", "3", "btn_Action");
  EXPECT_EQ(levels().MaxLevel, 3);
  EXPECT_EQ(player.m_ActionLevel, 3);
}

TEST_F(DebugViews, FewStarsAreThankedForManyLeadToTheStore) {
  std::string opened;
  Platform::Pretence browser;
  // The link is written through this pointer, so the string has to outlive its use by the browser.
  browser.openedLink = &opened;
  Platform::Pretend(browser);
  Open<RateView>(ViewName::Rate);
  Tap(ViewName::Rate, "star4");
  EXPECT_THAT(opened, testing::StartsWith("https://"));
  Pass(2);
  EXPECT_TRUE(IsOpen(ViewName::Rate));
  // After four stars the screen waits for the player to come back: two seconds alone leave it
  // open, and the return closes it. With three stars it closes by itself.
  Platform::CountReturn();
  Pass(1);
  EXPECT_FALSE(IsOpen(ViewName::Rate));

  Open<RateView>(ViewName::Rate);
  Tap(ViewName::Rate, "star3");
  EXPECT_TRUE(On(ViewName::Rate, "starFull3")->IsShown());
  EXPECT_FALSE(On(ViewName::Rate, "star4")->IsShown());
  Pass(1.7f);
  EXPECT_FALSE(IsOpen(ViewName::Rate));
  EXPECT_EQ(Store::GetInt("RateUs"), 1);
}
