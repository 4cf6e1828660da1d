/*
 * Checks that an advert button pays once for its own advert and becomes usable again when the
 * service fails or stays silent. Both buttons share one site, so a result has to reach the one
 * that asked; the test plays the service by calling the result methods by hand.
 */
#include "screens/parts/advert_button.h"

#include "tests/core/recorded_sdk.h"

namespace {
/// Two buttons of one site: "a" stays on while its advert runs, "b" does not.
class AdvertButtonTest : public PhoneStage {
 protected:
  AdvertButtonTest() { sdk->answers["adAvailable"] = true; }

  Ref<Button> NewButton(char name, AdvertButton::Off off) {
    const Ref<Button> button = Node::Create({name}, root)->Add<Button>();
    button->node.Add<AdvertButton>()->Init({Adsit::Skip, "", "", off}, {&root, [=, this] { paid += name; }});
    return button;
  }
  /// Whether a tap asks for an advert.
  bool Asks(const Ref<Button>& button) {
    // Click is called directly, so the check that a real tap would meet is made here. A second tap
    // can only read as false if Calls hands out what came since the last look.
    if (button->isInteractable) button->Click();
    return std::ranges::count(sdk->Calls(), "displayAd(\"Skip\")") > 0;
  }

  GSdk& gsdk = Start();
  const Ref<Button> a = NewButton('a', AdvertButton::Off::Never),
                    b = NewButton('b', AdvertButton::Off::WhenShown);
  const std::string result = R"({"adSite":"Skip"})";
  std::string paid;
};
}  // namespace

TEST_F(AdvertButtonTest, PaysOnceInWhateverOrderTheAnswersCome) {
  ASSERT_TRUE(Asks(a));
  EXPECT_FALSE(Asks(a)) << "a second tap";
  EXPECT_FALSE(Asks(b));
  gsdk.onAdPlayCompleted(result);
  gsdk.onAdClosed(result);
  EXPECT_EQ(paid, "a");

  ASSERT_TRUE(Asks(b));
  gsdk.onAdClosed(result);
  EXPECT_EQ(paid, "a") << "closed is not watched";
  EXPECT_TRUE(b->isInteractable);
  // The result may come after the advert has closed: b is paid now, and the repeated result adds
  // nothing.
  gsdk.onAdPlayCompleted(result);
  gsdk.onAdPlayCompleted(result);
  EXPECT_EQ(paid, "ab");
}

TEST_F(AdvertButtonTest, ARequestThatFailsBlocksNobody) {
  sdk->failing = "displayAd";
  ASSERT_TRUE(Asks(b));
  // The request was recorded although it failed. Taking the error also removes the expected entry
  // from the log.
  EXPECT_EQ(LogBook::TakeErrors().size(), 1u);
  sdk->failing = "";
  ASSERT_TRUE(Asks(b));
  Pass(6);  // and the service never answers
  EXPECT_TRUE(b->isInteractable);
  ASSERT_TRUE(Asks(a));
  Pass(30);  // this one does, late
  // b asked first and never got an answer, so this late result must pay a alone.
  gsdk.onAdPlayCompleted(result);
  EXPECT_EQ(paid, "a");
}
