/*
 * Lays out labels and checks the lines, sizes and positions that come of it. AddLabel sets the fit
 * and the text while the widget is made and then runs frames, after which the layout can be read;
 * LinesOf turns it into texts to compare. Some expected sizes are measured with the font itself at
 * size 14, so they follow the font.
 */
#include "engine/ui/Label.h"

#include "engine/ui/UiTest.h"

namespace tessor::engine {

class LabelTest : public UiTest {
 protected:
  Label& AddLabel(std::string text, TextFit fit, Rect rect) {
    Label& label = Add<Label>(Root(), "Label", rect, std::function([=](Label& made) {
                                made.Fit = fit;
                                made.SetText(text);
                              }));
    _stage.Frames();
    return label;
  }
  std::vector<std::string> LinesOf(const Label& label) {
    std::vector<std::string> lines;
    for (const TextLine& line : label.Lines()) {
      // Begin and End are offsets into the whole text, which has no "…" of its own; a cut line
      // gets it here.
      lines.push_back(label.Text().substr(line.Begin, line.End - line.Begin) + (line.Cut ? "…" : ""));
    }
    return lines;
  }
};

TEST_F(LabelTest, FitsItsTextIntoTheWidgetOrTheOtherWayRound) {
  using Lines = std::vector<std::string>;
  const Label& grown = AddLabel("Wall height", TextFit::Grow, {0, 0, 10, 10});
  EXPECT_EQ(grown.Width, std::ceil(OpenSans()->Width("Wall height", 14)));
  EXPECT_EQ(grown.Height, OpenSans()->LineHeight(14));

  const Label& wrapped = AddLabel("A text of  several words\n\nand lines", TextFit::Wrap, {0, 0, 80, 10});
  // The blanks at a break belong to no line, even two of them, while the empty line between two
  // breaks stays.
  EXPECT_EQ(LinesOf(wrapped), (Lines{"A text of", "several", "words", "", "and lines"}));
  EXPECT_EQ(wrapped.Height, 5 * OpenSans()->LineHeight(14));
  EXPECT_EQ(LinesOf(AddLabel("Donaudampfschiff", TextFit::Wrap, {0, 0, 80, 10})).size(), 2u);

  const Label& shrunk = AddLabel("Wall height", TextFit::Shrink, {0, 0, 70, 20});
  EXPECT_LT(shrunk.PrintedTextSize(), 14);
  EXPECT_LE(shrunk.PrintedSize().X, 70);
  EXPECT_EQ(LinesOf(shrunk), Lines{"Wall height"});
  const Label& cut = AddLabel("Wall height and much more", TextFit::Shrink, {0, 0, 70, 20});
  // Shrinking ends at size 10, and the text is cut to the width instead.
  EXPECT_EQ(cut.PrintedTextSize(), 10) << "smaller text could not be read";
  EXPECT_LE(cut.PrintedSize().X, 70);
  EXPECT_TRUE(LinesOf(cut).front().ends_with("…"));
  const Label& name = AddLabel("Bath Waschtischunterschrank", TextFit::Shrink, {0, 0, 100, 20});
  EXPECT_GT(name.PrintedSize().X, 85) << "a part of the second word has room, too";
}

TEST_F(LabelTest, ReadsItsKeyAgain) {
  std::string language = "Height";
  Label::Translate = [&](const std::string& key) { return key == "HEIGHT" ? language : key; };
  Label& label = Add<Label>(Root(), "Label", {0, 0, 100, 20});
  label.Object().SetActive(false);
  label.SetKey("HEIGHT");
  EXPECT_EQ(label.Text(), "Height");
  language = "Höhe";
  label.Object().SetActive(true);
  EXPECT_EQ(label.Text(), "Höhe");
  language = "Ύψος";
  Root().Broadcast("OnLocalize");
  EXPECT_EQ(label.Text(), "Ύψος");
  // A text set directly ends the tie to the key, so "HEIGHT" stays as it is though it could be
  // translated.
  label.SetText("HEIGHT");
  Root().Broadcast("OnLocalize");
  EXPECT_EQ(label.Text(), "HEIGHT");
  // The function refers to a local variable and Label::Translate outlives the test, so it must be
  // reset here.
  Label::Translate = {};
}

TEST_F(LabelTest, FindsLinksUnderAPoint) {
  Label& label = AddLabel("See [url=https://example.org/a]the page[/url] or [b]", TextFit::Shrink, {0, 0, 300, 20});
  // Takes the text as it is seen, without the markup, and looks two pixels behind it.
  const auto at = [&](std::string_view before) {
    const Rect rect = label.ScreenRect();
    return label.LinkAt({rect.X + OpenSans()->Width(before, 14) + 2, rect.Centre().Y});
  };
  EXPECT_EQ(at("See "), "") << "markup is text unless it is asked for";
  label.Links = true;
  EXPECT_EQ(at("Se"), "");
  EXPECT_EQ(at("See "), "https://example.org/a");
  EXPECT_EQ(at("See the pag"), "https://example.org/a");
  EXPECT_EQ(at("See the page "), "");
}

TEST_F(LabelTest, BreaksALongTextWithoutLosingALetter) {
  std::string words;
  for (int i = 0; i < 300; i++) words += "f\u00FCr" + std::to_string(i) + " ";
  for (const std::string& text : {words, std::string(20'000, 'W')}) {
    const Label& label = AddLabel(text, TextFit::Wrap, {0, 0, 1500, 10});
    std::string shown, letters = text;
    for (const std::string& line : LinesOf(label)) shown += line;
    // Wrapping drops blanks at the breaks, so both sides are compared without them.
    std::erase(shown, ' ');
    std::erase(letters, ' ');
    EXPECT_EQ(shown, letters);
    // Lines before the last must fill at least 1440 of the 1500 pixels, and none may be wider.
    for (const TextLine& line : std::span(label.Lines()).first(label.Lines().size() - 1))
      EXPECT_NEAR(line.Width, 1470, 30);
  }
}

TEST_F(LabelTest, ScrollsBackWhenItsTextBecomesShorter) {
  Label& label = AddLabel("", TextFit::Scroll, {0, 0, 100, 20});
  for (const std::string& text : {std::string(70, 'w'), std::string("B"), std::string("Bath")}) {
    // The 70 letters scroll the start out of sight. "Bath" has room in 100 pixels, so position 0
    // must be back at the left edge.
    label.Marks.Cursor = text.size();
    label.SetText(text);
  }
  EXPECT_EQ(label.PositionAt({label.ScreenRect().X, label.ScreenRect().Centre().Y}), 0u);
}

}  // namespace tessor::engine
