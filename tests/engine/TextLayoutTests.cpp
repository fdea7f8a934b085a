/*
 * Checks how TextLayout turns a text, a style and an area into placed glyphs, and how these are
 * drawn, bent and kept. The fixture's Runtime brings the fonts and sprites, which a layout finds
 * without being handed them, so a runtime has to exist before a layout is made. Heights grow
 * upwards, characters are counted in code points, and a blank has a place but no glyph, which
 * explains many of the expected numbers. The two tests outside the fixture check the distance
 * field and the file of drawn letters without a runtime.
 */
#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "engine/frame/Runtime.h"
#include "engine/text/CurvedText.h"
#include "engine/text/DistanceField.h"
#include "engine/text/DrawnLetters.h"
#include "engine/text/TextMesh.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

class TextLayoutTest : public testing::Test {
protected:
    TextLayoutTest() {
        // A picture of known size for the sprite mark: 120 by 100 gives the ratio 1.2 that is
        // expected of its glyph.
        Sprite coin;
        coin.size = {120, 100};
        coin.trimmed = {0, 0, 120, 100};
        runtime.sprites.Put("ui/coin", coin);
        Journal::Instance().Reset();
        Journal::Instance().SetEcho(false);
    }

    // The letters from left to right, line by line.
    static std::string Seen(const std::string& text, const TextStyle& style, float width = 10000) {
        const TextLayout layout(text, style, {0, 0, width, 500});
        auto glyphs = layout.Glyphs();
        // Heights grow upwards, so the negated caret height puts the top line first; within a line
        // the left edge decides.
        std::ranges::stable_sort(glyphs, {}, [&](const TextLayout::Glyph& glyph) {
            return std::pair(-layout.CaretAt(glyph.character).y, glyph.area.x);
        });
        const std::u32string letters = ToCodePoints(text);
        std::u32string seen;
        // Takes the character from the text and not the shape drawn, and blanks are missing, as
        // they have no glyph.
        for (const TextLayout::Glyph& glyph : glyphs) seen += letters.at(glyph.character);
        return ToUtf8(seen);
    }
    // The same list is begun anew on each call, so what an earlier call returned then shows the
    // later drawing.
    const DrawList& Draw(const TextLayout& layout) {
        list.Begin({1080, 1920});
        layout.Draw(list, {});
        return list;
    }

    Runtime runtime{{Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    DrawList list;
};

TEST_F(TextLayoutTest, WhatIsTooLongShrinksThenWraps) {
    TextStyle title;
    title.size = 40;
    TextStyle sentence = title;
    // Turns the order round: at a share of 0.8 this breaks into two lines at 40, where the title
    // stays on one line at about 32.
    sentence.wrapsFirst = true;
    TextStyle amount = title;
    // With no way to break, it shrinks as far as it must: half the room gives about 20.
    amount.wrap = false;
    // The shares below are parts of this width. A title of 40 needs a size of 32 at 0.8, which it
    // accepts; at 0.7 it would need 28, and wraps at full size instead. Where there is no blank to
    // break at, it does go down to 28.
    const float width = TextLayout::Measure("Keep playing", title).x;
    const struct {
        const char* text;
        TextStyle style;
        float share;  // of the room that the text takes on one line
        int lines;
        float smallest, largest;
    } cases[]{
        {"Keep playing", title, 1.001f, 1, 40, 40},
        {"Keep playing", title, 0.8f, 1, 31, 33},
        {"Keep playing", title, 0.7f, 2, 40, 40},
        {"Keep playing", sentence, 0.8f, 2, 40, 40},
        {"Keep playing", amount, 0.5f, 1, 19, 21},
        {"Keep\nplaying", title, 1, 2, 40, 40},
        {"Keep-playing", title, 0.7f, 1, 25, 30},       // nor at its hyphen
        {"Freundschaftsanfrage", title, 1, 1, 20, 30},  // no word is torn apart for a little
        {"wwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwww", title, 0.5f, 10, 30, 30},
        {"Keep playing", title, 0, 1, 40, 40},
    };
    for (const auto& [text, style, share, lines, smallest, largest] : cases) {
        SCOPED_TRACE(testing::Message() << text << " in " << share);
        const TextLayout layout(text, style, {0, 0, width * share, 200});
        // The 10 in the table isn't a count but stands for "more than two", as the number of lines
        // in a torn word depends on the font.
        if (lines < 10) {
            EXPECT_EQ(layout.Lines(), lines);
        } else {
            EXPECT_GT(layout.Lines(), 2);
        }
        EXPECT_GE(layout.FontSize(), smallest);
        EXPECT_LE(layout.FontSize(), largest);
        // A width of zero sets no bound: that text keeps its full size on one line.
        EXPECT_TRUE(share == 0 || layout.Size().x <= width * share + 0.1f);
    }
}

TEST_F(TextLayoutTest, CapitalsStandInTheMiddle) {
    for (const TextAnchor anchor : {TextAnchor::Top, TextAnchor::Middle, TextAnchor::Bottom}) {
        TextStyle style;
        style.size = 100;
        style.lineHeight = 1;
        style.anchor = anchor;
        const Rect letter = TextLayout("H", style, {0, 0, 400, 300}).Glyphs().at(0).area;
        EXPECT_NEAR(letter.Center().x, 200, 3);
        EXPECT_NEAR(letter.Center().y,
                    anchor == TextAnchor::Top      ? 250
                    : anchor == TextAnchor::Middle ? 150
                                                   : 50,
                    2);
    }
}

TEST_F(TextLayoutTest, EachScriptRunsItsOwnWay) {
    TextStyle here, rightToLeft;
    rightToLeft.rightToLeft = true;
    // The Hebrew runs from right to left, while the digits within it keep their own order.
    EXPECT_EQ(Seen("אבג 12 דה", here), "הד12גבא");
    EXPECT_EQ(Seen("Park אבג!", here), "Parkגבא!");
    // The mark at the end belongs to the direction of the whole text, so it moves to the left end
    // here and stays on the right above.
    EXPECT_EQ(Seen("Park אבג!", rightToLeft), "!גבאPark");
    // Without a letter that runs from right to left, the style's wish changes nothing.
    EXPECT_EQ(Seen("Hello!", rightToLeft), "Hello!");
    // The closing bracket is the last character and so stands at the left.
    EXPECT_EQ(Seen("(אב)", rightToLeft), ")בא(");
    // A broken line keeps its beginning on top.
    rightToLeft.wrapsFirst = true;
    EXPECT_EQ(Seen("אבגד הוזח", rightToLeft, 130), "דגבאחזוה");
}

TEST_F(TextLayoutTest, ArabicLettersJoin) {
    const TextStyle style;
    // Two letters that melt into one, and the same ones kept apart.
    EXPECT_EQ(TextLayout("لا", style, {}).Glyphs().size(), 1);
    // The blank between them has no glyph, so two are left.
    EXPECT_EQ(TextLayout("ل ا", style, {}).Glyphs().size(), 2);
}

TEST_F(TextLayoutTest, WhatNoFontHasIsABox) {
    const TextStyle style;
    // A blank, a line's end and a control character give nothing, while a broken byte gives a
    // glyph of its own. The last row has six scripts with two letters each, hence 12.
    const struct {
        const char* text;
        std::size_t glyphs;
    } cases[]{{"", 0},
              {" ", 0},
              {"𓀀", 1},
              {"👨‍👩‍👧👍🏽", 4},
              {"\U0001FAFD\u200D\U0001FAFE\U0001FAFE", 2},  // joined, but still to be drawn by somebody
              {"a\xFF", 2},
              {"a\u0001b\r\n", 2},
              {"日本 한국 Ελ Пр ไท नम", 12}};
    for (const auto& [text, glyphs] : cases)
        EXPECT_EQ(TextLayout(text, style, {0, 0, 500, 50}).Glyphs().size(), glyphs) << text;
    const TextLayout ancient("𓀀 😀日", style, {0, 0, 500, 50});
    // Compared by address, as all letters that no font has share the one missing letter.
    EXPECT_EQ(ancient.Glyphs()[0].letter, &runtime.fonts.Missing());
    for (int i : {1, 2}) EXPECT_NE(ancient.Glyphs()[i].letter, &runtime.fonts.Missing());
    // A letter that no font has is no error and leaves nothing in the journal.
    EXPECT_TRUE(Journal::Instance().TakeNew().empty());
}

TEST_F(TextLayoutTest, WithoutFontsThereAreBoxesInTheirPlaces) {
    Runtime bare{{Clock::Source::Hand, {}}};
    const TextLayout layout("No fonts", {}, {0, 0, 500, 50});
    // Eight characters less the blank.
    EXPECT_EQ(layout.Glyphs().size(), 7);
    EXPECT_GT(layout.Size().x, 100);
}

TEST_F(TextLayoutTest, MarksChangeTheLettersWithinThem) {
    TextStyle style;
    style.size = 50;
    // The glyphs count through in the order of the text: 0 to 8 are the seven letters and the bold
    // one up to the picture, with the marks left out.
    const TextLayout layout(
        "a<color=#FF0000>a<color=\"#00ff0080\">a</color>a</color>a<size=200%>a</size><size=25>a</size><b>a</"
        "b>"
        "<sprite=ui/coin>a<br>a <3 <unknown>",
        style, {0, 0, 2000, 500});
    const auto& glyphs = layout.Glyphs();
    EXPECT_EQ(layout.Lines(), 2);
    EXPECT_EQ(glyphs[0].color, Color{});
    EXPECT_EQ(glyphs[1].color, (Color{1, 0, 0, 1}));
    // The last two digits are the opacity: 0x80 is 128 of 255, about 0.5.
    EXPECT_NEAR(glyphs[2].color.a, 0.5f, 0.01f);
    // The inner color has ended and the outer one holds again, so marks nest.
    EXPECT_EQ(glyphs[3].color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(glyphs[4].color, Color{});
    EXPECT_FLOAT_EQ(glyphs[5].area.width, 2 * glyphs[4].area.width);
    // A bare number is a size of its own, 25 against the style's 50; with a percent sign it is a
    // share of that size.
    EXPECT_FLOAT_EQ(glyphs[6].area.width, glyphs[4].area.width / 2);
    EXPECT_NE(glyphs[7].letter->font, glyphs[4].letter->font);
    EXPECT_EQ(glyphs[8].picture, Name("ui/coin"));
    EXPECT_FLOAT_EQ(glyphs[8].area.width / glyphs[8].area.height, 1.2f);
    // Nine up to the picture, the letters on both sides of the break, the two characters of "<3"
    // and the nine of "<unknown>".
    EXPECT_EQ(glyphs.size(), 9 + 2 + 2 + 9);  // what only looks like a mark is shown

    style.marks = false;
    EXPECT_EQ(TextLayout("<b>x</b>", style, {}).Glyphs().size(), 8);
}

TEST_F(TextLayoutTest, ACaretStandsBeforeEachLetter) {
    TextStyle style;
    style.align = TextAlign::Left;
    for (const std::string text : {"Play on ", "אבג 12", "a😀\nb", ""}) {
        SCOPED_TRACE(text);
        const TextLayout layout(text, style, {10, 0, 1000, 200});
        std::set<std::pair<float, float>> places;
        // Goes one past the last character, as a caret can stand behind it too.
        for (std::size_t i = 0; i <= CountCodePoints(text); ++i) {
            const Vec2 caret = layout.CaretAt(i);
            places.emplace(caret.x, caret.y);
            // Where the direction changes two of them meet.
            EXPECT_EQ(layout.CaretAt(layout.CharacterAt(caret)), caret);
        }
        // There is one index more than there are characters, so at most one place may be shared.
        EXPECT_GE(places.size(), CountCodePoints(text));
        EXPECT_EQ(layout.CaretAt(99), layout.CaretAt(CountCodePoints(text)));
    }
    const TextLayout hebrew("אבג", style, {0, 0, 1000, 50});
    EXPECT_GT(hebrew.CaretAt(0).x, hebrew.CaretAt(1).x);
    // Without a letter the caret stands at the left edge and halfway up the 50.
    EXPECT_EQ(TextLayout("", style, {10, 0, 100, 50}).CaretAt(0), (Vec2{10, 25}));
}

TEST_F(TextLayoutTest, EdgesLieUnderAllLettersAndNothingIsPaintedUnseen) {
    TextStyle style;
    style.edge = Color{0, 0, 0};
    const TextLayout layout("Wave", style, {0, 0, 500, 100});
    // Laying out paints no letters; that waits until they are drawn.
    EXPECT_TRUE(runtime.letterPages.Pages().empty());
    const auto& vertices = Draw(layout).Vertices();
    // Four letters in three layers with four corners each. The first two layers, 32 corners, are
    // the black edge, and the last 16 are the white letters on top.
    ASSERT_EQ(vertices.size(), 4 * 3 * 4);
    for (std::size_t i = 0; i < vertices.size(); ++i)
        EXPECT_EQ(vertices[i].color[0], i < 4 * 2 * 4 ? 0 : 255) << i;
    // The edge is the same letter drawn with more weight.
    EXPECT_GT(vertices.front().weight, vertices.back().weight);
    ASSERT_EQ(runtime.letterPages.Pages().size(), 1);
    // Drawing the same letters again must find them painted and leave the page as it is.
    const std::uint32_t changes = runtime.letterPages.Pages()[0].changes;
    Draw(layout);
    EXPECT_EQ(runtime.letterPages.Pages()[0].changes, changes);
}

TEST_F(TextLayoutTest, MoreLettersThanAPageHoldsGoOnTheNext) {
    std::u32string many;
    // These are 256 different letters, each of which needs its own place on a page.
    for (char32_t letter = 0x4E00; letter < 0x4F00; ++letter) many += letter;
    Draw(TextLayout(ToUtf8(many), {}, {}));
    EXPECT_EQ(runtime.letterPages.Pages().size(), 2);
}

TEST(DistanceFieldTest, TellsHowFarTheOutlineIs) {
    constexpr int size = 48, reach = 8;
    constexpr float radius = 13.3f;
    Coverage disc(size, size);
    // Negative within the disc, zero on its outline, positive beyond it.
    const auto outside = [](float x, float y) {
        return std::hypot(x - size / 2.0f, y - size / 2.0f) - radius;
    };
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x)
            disc.At(x, y) = static_cast<std::uint8_t>(255 * Clamp01(0.5f - outside(x + 0.5f, y + 0.5f)));
    }
    const auto field = DistancesFromOutline(disc, reach);
    for (int i = 0; i < size * size; ++i) {
        // The outline lies at 128 and a pixel is worth 128 / 8 = 16, so 4 pixels outside give 64
        // and 8 or more give 0. The tolerance of 3 is less than a fifth of a pixel.
        const float expected = 128 - 128 * outside(i % size + 0.5f, i / size + 0.5f) / reach;
        EXPECT_NEAR(field[i], std::clamp(expected, 0.0f, 255.0f), 3) << i % size << ' ' << i / size;
    }
}

TEST_F(TextLayoutTest, ACurvedTextKeepsItsEndsAndRisesInTheMiddle) {
    SceneObject& object = runtime.world.Create("Arch");
    auto& text = object.Add<TextMesh>();
    text.SetText("HHHHHHHHH");
    auto& curve = object.Add<CurvedText>();
    runtime.RunFrame();
    // Asks for the layout anew each time, so it sees the corners as the last frame left them.
    // Corner 0 is at the start of a letter and 3 at its end.
    const auto lift = [&](std::size_t letter, int corner) {
        const TextLayout::Glyph& glyph = text.Layout().Glyphs().at(letter);
        return glyph.corners[corner].y - glyph.area.y;
    };
    EXPECT_NEAR(lift(0, 0), 0, 0.01f);
    EXPECT_NEAR(lift(8, 3), 0, 0.01f);
    // The middle of nine letters is number 4, and the mean of its two lower corners is the top of
    // the arch.
    EXPECT_NEAR((lift(4, 0) + lift(4, 3)) / 2, 10, 0.3f);
    runtime.RunFor(0.5);
    // Many frames later it is the same, so the bend isn't added to one already made.
    EXPECT_NEAR((lift(4, 0) + lift(4, 3)) / 2, 10, 0.3f);

    curve.staticUpdate = false;
    runtime.RunFor(0.5);
    EXPECT_NE(lift(0, 0), 0);
}

TEST(DrawnLettersTest, ATornFileLacksLettersInsteadOfShowingOthers) {
    const TestFolder folder;
    const std::filesystem::path file = folder.path / "font.letters";
    DrawnLetters::Write(file, {{3, {1, 2}}, {7, {4, 5, 6}}});
    const auto pixels = [&](std::uint32_t glyph) {
        const DrawnLetters letters(file);
        const auto found = letters.Find(glyph);
        // Copied while the file's object still lives, as it goes at the end of this call.
        return std::vector<int>(found.begin(), found.end());
    };
    EXPECT_EQ(pixels(3), (std::vector{1, 2}));
    EXPECT_EQ(pixels(7), (std::vector{4, 5, 6}));
    EXPECT_EQ(pixels(4), std::vector<int>());
    // One byte less cuts into the pixels of glyph 7, which then counts as missing rather than
    // short, while glyph 3 before it is whole.
    std::filesystem::resize_file(file, std::filesystem::file_size(file) - 1);
    EXPECT_EQ(pixels(3), (std::vector{1, 2}));
    EXPECT_EQ(pixels(7), std::vector<int>());
}

}  // namespace
}  // namespace Engine
