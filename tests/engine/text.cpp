/*
 * Measures how Text lays out its letters, mostly by asking it for positions, sizes and line
 * counts, so that no window is needed. Add hangs a text of a given size under root, and Lines
 * reads the line breaks back from the heights of the letters. Only the last test draws, into an
 * offscreen window, and looks at pixels.
 */
#include "engine/drawing/text.h"

#include "engine/system/window.h"
#include "tests/stage.h"

namespace {
class TextTest : public Stage {
 protected:
  // The local Ref ends with the call. The node lives on as a child of root, and that keeps the
  // returned reference valid.
  Text& Add(const std::string& words, Vec2 size, const char* font = nullptr) {
    const Ref<Node> node = Node::Create("text", root);
    node->SetSize(size);
    Text& text = *node->Add<Text>();
    text.text = words;
    if (font) text.font = LoadFont(font);
    return text;
  }

  /// The letters that show, with "/" between the lines.
  static std::u32string Lines(const Text& text) {
    std::u32string lines;
    int index = 0;
    float height = 0;
    for (const char32_t letter : Letters(text.text)) {
      const float y = text.LetterPosition(index)->y;
      // Heights grow upwards, so a letter more than one unit below the one before it begins a new
      // line. The first letter is exempt, since height is still 0 and has been measured on
      // nothing.
      if (index++ > 0 && y < height - 1) lines += U'/';
      height = y;
      lines += letter;
    }
    return lines;
  }
};
}  // namespace

TEST_F(TextTest, WrapsInFiveLanguages) {
  constexpr const char *en = "Font/GrilledCheese_BTN_Toasted", *cn = "Font/CN/CnFont",
                       *jp = "Font/JP/Kosugi-Regular", *ko = "Font/KO/BlackHanSans-Regular";
  const struct {
    const char *font, *words, *lines;
  } cases[] = {
      {en, "Help the poor soul on its way, please!", "Help the poor soul /on its way, please!"},
      {cn, "把灯拉下来，然后等着看。灵魂全部到手！", "把灯拉下来，然后等着/看。灵魂全部到手！"},
      {cn, "點擊燈泡以獲得提示，再試一次吧。", "點擊燈泡以獲得提示，/再試一次吧。"},
      {jp, "ランプをひっぱって、ちょっとまってね。", "ランプをひっぱって、/ちょっとまってね。"},
      {jp, "魂を集めるのは最初の事故だ。", "魂を集めるのは最初の/事故だ。"},
      {jp, "あの脚まで ドラッグして。", "あの脚まで /ドラッグして。"},
      {jp, "困ったら最初のヒントをタップ。", "困ったら最初の/ヒントをタップ。"},
      {ko, "램프를 당기고 잠시 기다려 보세요.", "램프를 당기고 잠시 /기다려 보세요."},
  };
  // A space at which a line breaks stays at the end of the upper line, as in "soul /on". The
  // letters must also keep their full size: wrapping alone has to make them fit.
  for (const auto& [font, words, lines] : cases) {
    Text& text = Add(words, {400, 200}, font);
    text.wraps = true;
    EXPECT_EQ(Lines(text), Letters(lines));
    EXPECT_EQ(text.ShownSize(), text.size);
  }
}

TEST_F(TextTest, ShrinksToFitAndStaysInside) {
  Text& text = Add("A button with far too much on it", {300, 60});
  EXPECT_LT(text.ShownSize(), 30);
  // NeededSize tells the room that the words want at their full size, so it stays above 500
  // although the text is shown smaller to fit 300.
  EXPECT_GT(text.NeededSize().x, 500);
  const float middle = text.LetterPosition(0)->y;
  EXPECT_GT(text.LetterPosition(0)->x, -150);
  // The text has 32 letters, so 31 is the last. Positions count from the middle of the box, whose
  // sides lie at -150 and 150.
  EXPECT_LT(text.LetterPosition(31)->x, 150);
  EXPECT_NEAR(middle, 0, 0.01f);

  text.wraps = true;
  EXPECT_EQ(text.LineCount(), 2);
  text.text = "Short";
  EXPECT_EQ(text.ShownSize(), 44);
  text.align = Text::Align::Left;
  text.rise = Text::Rise::Top;
  EXPECT_LT(text.LetterPosition(0)->x, -130);
  // The box is 60 high, so its top is at 30. A line of size 44 has its middle 22 below that, at 8.
  EXPECT_NEAR(text.LetterPosition(0)->y, 30 - 22, 0.01f);
  // Wrapping is still on, but a box without width must not break after each letter: only the
  // written line break counts.
  text.node.SetSize({0, 0});
  text.text = "First line\nsecond line";
  EXPECT_EQ(text.LineCount(), 2);
}

TEST_F(TextTest, TagsDoNotShow) {
  Text& plain = Add("free now", {});
  Text& tagged = Add("<color=#6fbf5f>free</color> now", {});
  EXPECT_EQ(plain.NeededSize(), tagged.NeededSize());
  // Positions count the letters that show and skip the tags. "free now" has eight, so 7 is the
  // last and 8 gives nothing.
  EXPECT_EQ(plain.LetterPosition(7), tagged.LetterPosition(7));
  EXPECT_FALSE(tagged.LetterPosition(8));
  // This tag is not taken as one: its letters show and make the line wider.
  EXPECT_GT(Add("a <color=red> < b", {}).NeededSize().x, plain.NeededSize().x);
  // Counts letters, not bytes: the lamp sign alone takes three bytes in UTF-8.
  EXPECT_EQ(FirstLetters("灯a泡", 2), "灯a");
  // The first two bytes begin a letter of three, which the space breaks off. Each stray byte
  // becomes one question mark, so two stand before "ok" and one behind it.
  EXPECT_EQ(Letters("\xe7\x81 ok\xff"), U"?? ok?");
}

TEST_F(TextTest, MissingFontFileShowsInAnotherFont) {
  Give("Font/Lost", R"({"file": "no-such-font.otf"})");
  const Text& text = Add("Still here", {}, "Font/Lost");
  EXPECT_GT(text.NeededSize().x, 100);
  Add("And again", {}, "Font/Lost");
  // Two texts ask for the lost font, but the error may be logged only once.
  EXPECT_THAT(LogBook::TakeErrors(), testing::ElementsAre(testing::HasSubstr("no-such-font.otf")));
}

TEST_F(TextTest, WrapsIntoAsManyLinesAsItNeeds) {
  Give("Speech", R"({"size": [400, 200], "text": {
      "text": "This one needs some more room than a single line has", "wraps": true, "alpha": 0.5}})");
  const Ref<Text> text = Build("Speech", root)->Get<Text>();
  EXPECT_EQ(text->LineCount(), 3);
  // A height of 154 still fits into the 200 of the box, so the letters need not shrink from 44.
  EXPECT_EQ(text->NeededSize().y, 154);
  EXPECT_EQ(text->ShownSize(), 44);
  EXPECT_EQ(text->color, Text::ink.WithAlpha(0.5f));
}

TEST_F(TextTest, DrawsAtItsAlpha) {
  Window::OpenOffscreen({270, 480});
  Give("Faint", R"({"canvas": {}, "children": [{"size": [2000, 3000], "picture": {}},
      {"size": [1000, 1000], "text": {"text": "H", "size": 900, "color": "#000000", "alpha": 0.5}}]})");
  Build("Faint", root);
  Window::Show();
  float darkest = 1;
  // Row 240 runs through the middle of the screen and so through the big letter. Black at half
  // alpha over white gives 0.5. The darkest pixel is taken because the strokes may lie at any x.
  for (int x = 0; x < 270; ++x) darkest = std::min(darkest, Window::PixelAt(x, 240).r);
  EXPECT_NEAR(darkest, 0.5f, 0.02f);
  Window::Close();
}
