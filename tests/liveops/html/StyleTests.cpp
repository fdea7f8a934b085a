/*
 * Runs written styles through the style code and compares what comes out with tables of expected
 * values: first declarations, sheets, colours and lengths by themselves, then whole pages, in
 * which cascade, fonts, shadows and box sizes come together. Text and Rules turn parsed results
 * back into one line of text, so that a table row can hold the full expectation. For pages,
 * GenerateCssTree builds a tree of boxes from a snippet and Find picks the one with the wanted id.
 * The table loops print a row's input when it fails.
 */
#include <gtest/gtest.h>

#include "liveops/html/css/CssLength.h"
#include "liveops/html/css/CssParser.h"
#include "liveops/html/css/CssPropertyFacts.h"
#include "liveops/html/css/CssValueParser.h"
#include "liveops/html/dom/DomParser.h"
#include "tests/support/PageRecorder.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Joins the declarations in the order in which the container yields them, so the expected strings
// fix that order too: "border-bottom: rgb(1, 2, 3) 1px solid" has to come out as width, style,
// colour.
std::string Text(const CssDeclarations& declarations) {
    std::string text;
    for (const auto& [property, value] : declarations) {
        text += std::string(FactsOf(property).name) + ":" + value + ";";
    }
    return text;
}

TEST(Declarations, SayWhatTheyMean) {
    // A later declaration replaces an earlier one of the same property, and one that can't be read
    // is dropped without an error. Shorthands arrive as single properties: of three margins the
    // left side takes the right one's 2px, while a fifth value drops them all. Of several font
    // families the first that has a name is kept, in lower case and without quotes. Inside url() a
    // ';' or '}' belongs to the address, whose case is kept. The third length of a shadow, its
    // blur, is left out.
    const std::pair<const char*, const char*> cases[] = {
        {"color: RED; COLOR:#c30;", "color:#c30;"},
        {"color: rouge; width: wide; shine: much; background-color", ""},
        {"width: 100; height: AUTO", "width:100;height:auto;"},
        {"width: 12; height: 50.5%", "height:50.5%;"},
        {"margin: 1px 2px 3px", "margin-top:1px;margin-right:2px;margin-bottom:3px;margin-left:2px;"},
        {"margin: 1px 2px 3px 4px 5px", ""},
        {"border-left: thick dashed", "border-left-width:thick;border-left-style:dashed;"},
        {"border-bottom: rgb(1, 2, 3) 1px solid",
         "border-bottom-width:1px;border-bottom-style:solid;border-bottom-color:rgb(1, 2, 3);"},
        {"border-top: solid transparent", "border-top-style:solid;border-top-color:transparent;"},
        {"font: italic bold 12px/30px Georgia, serif",
         "font-family:georgia;font-style:italic;font-variant:normal;font-weight:bold;font-size:12px;"
         "line-height:30px;"},
        {"font: bold Georgia", ""},
        {"font-family: ,'Big Font' , x", "font-family:big font;"},
        {"font-family: ','", "font-family:inherit;"},
        {"background-image: url('A.PNG')", "background-image:A.PNG;"},
        {"background-image: URL(data:image/png;base64,AB}C==); color: #fff",
         "background-image:data:image/png;base64,AB}C==;color:#fff;"},
        {"width: 10px !important", "width:10px;"},
        {"text-shadow: 2px 3px 4px #000",
         "text-shadow-top-x:2px;text-shadow-top-y:3px;text-shadow-top-color:#000;"},
        {"text-shadow: 1px", ""}};
    for (const auto& [written, meant] : cases) {
        EXPECT_EQ(Text(CssParser::ParseDeclarations(written)), meant) << written;
    }
}

// All rules of a sheet: "li<ul>div{color:#fff;}" is one for li in an ul directly within a div.
std::string Rules(std::string_view sheet, std::string_view media = "all") {
    // Starts from empty data and not from CssData::Default(), so that only the sheet's own rules
    // are listed.
    CssData data;
    CssParser::ParseStyleSheet(data, sheet, media);
    std::string rules;
    // Classes come in the order in which their rules were taken in, and media blocks are taken in
    // after the plain rules: "@media screen" with p and b, followed by i, gives i, p, b.
    for (const std::string& elementClass : data.Classes()) {
        for (const CssBlock& block : data.GetCssBlock(elementClass)) {
            rules += block.elementClass + (block.hover ? ":hover" : "");
            // The items run from the nearest ancestor outwards: "div > ul li" becomes "li ul<div",
            // with ul anywhere above li and div as the direct parent of ul.
            for (const CssBlockSelectorItem& item : block.selectors) {
                rules += (item.directParent ? "<" : " ") + item.elementClass;
            }
            rules += "{" + Text(block.properties) + "}";
        }
    }
    return rules;
}

TEST(StyleSheets, AreReadWhateverTheyHold) {
    // Blocks with the same selectors merge, and "li" alone is listed before "div > ul li" though
    // it is written later. Selectors with a:focus, p::first-line or div:hover are dropped, while
    // a:link counts as plain a. A '}' inside a closed url() doesn't end the block, but one after
    // an unclosed "url(" does, so the rule for b survives. A block that the end of the text cuts
    // off still counts, and a selector without a block gives nothing.
    const std::pair<const char*, const char*> cases[] = {
        {"p { left: 1px } /* p { left: 2px } */ P { top: 3px }", "p{left:1px;top:3px;}"},
        {"h1, H2 { top: 0 }", "h1{top:0;}h2{top:0;}"},
        {"div > ul  li { top: 0 } li { top: 1px }", "li{top:1px;}li ul<div{top:0;}"},
        {"div p { top: 0 } div p { left: 0 } div > p { top: 0 }", "p div{top:0;left:0;}p<div{top:0;}"},
        {"a:link { top: 0 } a:hover { top: 1px } a:focus, p::first-line, div:hover p { top: 2px }",
         "a:hover{top:1px;}a{top:0;}"},
        {"<!-- td.x { top: 0 } -->", "td.x{top:0;}"},
        {"\uFEFFp { top: 0 }", "p{top:0;}"},
        {"@charset \"utf-8\"; @font-face { src: url(x) } p { top: 0 }", "p{top:0;}"},
        {"} p { top: 0 } } b { top: 0 }", "p{top:0;}b{top:0;}"},
        {"p { background-image: url({Bg}) } b { top: 0 }", "p{background-image:{Bg};}b{top:0;}"},
        {"p { background-image: url(x; } b { top: 0 }", "p{background-image:url(x;}b{top:0;}"},
        {"p { top: 0", "p{top:0;}"},
        {"p", ""},
        {"@media screen { p { top: 0 } b { top: 0 } } i { top: 0 }", "i{top:0;}p{top:0;}b{top:0;}"},
        {"@media print { p { top: 0 } }", ""},
        {"@media screen { p { top: 0 }", "p{top:0;}"}};
    for (const auto& [sheet, rules] : cases) EXPECT_EQ(Rules(sheet), rules) << sheet;

    // Both blocks set the same property of p, so taking the wrong one, or both in turn, would show
    // in the value.
    const char* turned =
        "@media (orientation: landscape) { p { top: 1px } } "
        "@media (orientation: portrait) { p { top: 2px } }";
    EXPECT_EQ(Rules(turned, "landscape"), "p{top:1px;}");
    EXPECT_EQ(Rules(turned, "portrait"), "p{top:2px;}");
}

TEST(Colors, AreReadInAllTheirForms) {
    // An alpha up to 1 is a share and a larger one a step out of 255: 128 stays 128, .2 and 20%
    // become 0.2 * 255 = 51, and 1 is fully opaque. Text that can't be read gives the empty
    // colour, and so does transparent, so the result alone doesn't tell the two apart. Parts above
    // 255, missing parts and four hex digits count as unreadable.
    const std::pair<const char*, RColor> cases[] = {{"#fff", RColor::White},
                                                    {"#AA3399", RColor::FromArgb(0xAA, 0x33, 0x99)},
                                                    {"rgb(40, 90, 200)", RColor::FromArgb(40, 90, 200)},
                                                    {"RGB(0 0 0)", RColor::Black},
                                                    {"rgba(1,2,3,128)", RColor::FromArgb(128, 1, 2, 3)},
                                                    {"rgba(1, 2, 3, 1)", RColor::FromArgb(1, 2, 3)},
                                                    {"rgba(1,2,3,.2)", RColor::FromArgb(51, 1, 2, 3)},
                                                    {"rgba(1,2,3,20%)", RColor::FromArgb(51, 1, 2, 3)},
                                                    {"rgba(1,2,3,300)", {}},
                                                    {"DarkOrange", RColor::FromArgb(255, 140, 0)},
                                                    {"#ffff", {}},
                                                    {"#ggg", {}},
                                                    {"rgb(256, 0, 0)", {}},
                                                    {"rgb(1,2)", {}},
                                                    {"rgb(", {}},
                                                    {"transparent", {}},
                                                    {"", {}}};
    for (const auto& [text, color] : cases)
        EXPECT_EQ(CssValueParser::ParseColor(text).Bits(), color.Bits()) << text;
}

TEST(Lengths, CountInManyUnits) {
    auto page = std::make_shared<PageContext>();
    // One vh or vw is a hundredth of the canvas, cut to a whole number before it is multiplied:
    // 1334 / 100 gives 13, so 50vh is 650 and not 667, and 750 / 100 gives 7.
    page->canvasWidth = 750;
    page->canvasHeight = 1334;
    const CssBox box(page);
    // Percentages are shares of the 300 passed in below. The long decimals fit unit factors in
    // single precision: 12pt is 12 * 1.33333337 and not exactly 16. A number without a unit, with
    // a second point or with an exponent counts as 0 and raises no error, while the comma in
    // "1,000px" is passed over.
    const std::pair<const char*, double> cases[] = {{"12px", 12},
                                                    {" 3 px", 3},
                                                    {"-3px", -3},
                                                    {"1,000px", 1000},
                                                    {"12pt", 16.000000476837158},
                                                    {"1in", 96},
                                                    {"10mm", 37.795276641845703},
                                                    {"1pc", 16},
                                                    {"50vh", 650},
                                                    {"1vw", 7},
                                                    {"50%", 150},
                                                    {"0", 0},
                                                    {"", 0},
                                                    {"12", 0},
                                                    {"auto", 0},
                                                    {"1.2.3px", 0},
                                                    {"px", 0},
                                                    {"1e3px", 0},
                                                    // What can't be meant is kept small enough to count with.
                                                    {"99999999999999999999px", 1e7}};
    for (const auto& [text, pixels] : cases)
        EXPECT_DOUBLE_EQ(CssValueParser::ParseLength(text, 300, box), pixels) << text;
    // With a default unit a bare number counts after all; without one the same "12" is 0 above.
    EXPECT_EQ(CssValueParser::ParseLength("12", 300, box, CssUnit::Pixels), 12);

    // NextLength moves this position past what it found, so the calls below have to run in this
    // order. "1.5.5EM" isn't a number as a whole and yields its tail, the bare 7 is skipped for
    // want of a unit, and an empty result means that nothing is left.
    std::size_t from = 0;
    EXPECT_EQ(NextLength("1.5.5EM 7 .5px", from), "5.5EM");
    EXPECT_EQ(NextLength("1.5.5EM 7 .5px", from), ".5px");
    EXPECT_EQ(NextLength("1.5.5EM 7 .5px", from), "");
}

// Visits the whole tree, parents before children, and doesn't stop at a match, so of several boxes
// with one id the last in the document is returned. The reference points into the tree and is good
// only as long as that lives.
const CssBox& Find(const CssBox& box, std::string_view id) {
    const CssBox* found = nullptr;
    // A lambda can't name itself, so it is passed along as self to go down into the children.
    const auto search = [&](const CssBox& each, auto& self) -> void {
        if (each.GetAttribute("id") == id) found = &each;
        for (const auto& child : each.Boxes()) self(*child, self);
    };
    search(box, search);
    // Throwing ends the test with the missing id as its message, instead of following a null
    // pointer.
    if (found == nullptr) throw std::out_of_range(std::string(id));
    return *found;
}

// One question to a page. The value is the text that Get returns, whether it was set, inherited or
// is the initial one, such as auto for top.
struct StyleCase {
    const char* page;
    CssProperty property;
    const char* value;
};

TEST(Cascade, LetsTheMoreExactWin) {
    using enum CssProperty;
    // Tags left open nest, so "<div><span><p id=x>" puts a span between div and p, and "div > p"
    // misses x. An id beats an element with a class, then come a class alone, an element and '*',
    // wherever they stand in the sheet; of equals the later wins. The color attribute beats even
    // the id, and style beats both. Ids and classes match whatever their case. Colour passes to
    // children by itself, top only with inherit. An a without href doesn't take the rules for a.
    const StyleCase cases[] = {
        // The element asked about has the id x.
        {"<style>p{top:1px}</style><p id=x>", Top, "1px"},
        {"<style>*{top:0}#X{top:4px}p.a{top:3px}.a{top:2px}p{top:1px}</style><p id=x class='b A'>", Top,
         "4px"},
        {"<style>.a{top:2px}p.a{top:3px}p{top:1px}</style><p id=x class='b A'>", Top, "3px"},
        {"<style>#x{color:#111}</style><p id=x color='#222'>", Color, "#222"},
        {"<style>#x{color:#111}</style><p id=x color='#222' style='color:#333'>", Color, "#333"},
        {"<style>p{top:1px}</style><style>p{top:2px}</style><p id=x>", Top, "2px"},
        {"<style>div > p{top:1px}</style><div><span><p id=x>", Top, "auto"},
        {"<style>div p{top:1px}</style><div><span><p id=x>", Top, "1px"},
        {"<style>.a p{top:1px}</style><div class='b a'><p id=x>", Top, "1px"},
        {"<style>#o .b > div.a p{top:1px}</style><i id=o><i class=b><div class=a><i><p id=x>", Top, "1px"},
        {"<style>#o .b > div.a p{top:1px}</style><i id=o><i class=b><i><div class=a><p id=x>", Top, "auto"},
        {"<style>p:hover{top:1px}</style><p id=x>", Top, "auto"},
        {"<style>a{top:1px}</style><a id=x>", Top, "auto"},
        {"<style>a{top:1px}</style><a href=y id=x>", Top, "1px"},
        // What a page says of an element beats what all pages say of elements in others.
        {"<style>ul{margin-top:9px}</style><ul><ul id=x>", MarginTop, "9px"},
        {"<ul><ul id=x>", MarginTop, "0"},
        {"<div style='color:#111;top:1px'><p id=x>", Color, "#111"},
        {"<div style='color:#111;top:1px'><p id=x>", Top, "auto"},
        {"<div style='top:1px'><p id=x style='top:inherit'>", Top, "1px"},
        {"<table><td id=x style='display:none'>", Display, "table-cell"},
        {"<p id=x align=Right>", TextAlign, "right"},
        {"<p id=x width=100 height=50%>", Width, "100px"},
        {"<p id=x width=100 height=50%>", Height, "50%"},
        {"<table border=3><tr><td id=x>", BorderLeftWidth, "1px"},
        {"<table border=0><tr><td id=x>", BorderLeftStyle, "none"},
        {"<table cellpadding=7><tbody><tr><th id=x>", PaddingLeft, "7px"},
        {"<font id=x size=2em face='A, b'>", FontFamily, "A"}};
    for (const auto& [page, property, value] : cases) {
        // The page is a temporary that lasts to the end of this expression, so its box is still
        // there while the value is compared.
        EXPECT_EQ(Find(*GenerateCssTree(page).root, "x").Get(property), value) << page;
    }
}

TEST(WhiteSpaceBetweenElements, StaysWhereItParts) {
    // Counts the direct children of the page's first element, white space that was kept included.
    const auto texts = [](std::string page) {
        const StyledPage styled = GenerateCssTree(std::move(page));
        return styled.root->Boxes()[0]->Boxes().size();
    };
    // Next to blocks white space goes, which leaves the two p. Between inline elements it stays,
    // since it parts words: the div keeps only the one in the middle, the inline span also those
    // at its edges. It stays as well where it is the only content, and within pre.
    EXPECT_EQ(texts("<div> <p>a</p> <p>b</p> </div>"), 2u);
    EXPECT_EQ(texts("<div> <b>a</b> <i>b</i> </div>"), 3u);
    EXPECT_EQ(texts("<span> <b>a</b> <i>b</i> </span>"), 5u);
    EXPECT_EQ(texts("<div> </div>"), 1u);
    EXPECT_EQ(texts("<pre> <p>a</p> </pre>"), 3u);
}

TEST(Fonts, ComeFromTheStyle) {
    // Sizes are in points, so 16px is 16 * 72 / 96 = 12. "smaller" and "larger" go 2 down or up
    // from the parent's size; 2pt would end at 0 that way and becomes the default 11. Children
    // inherit the size that was worked out and not the text, so below 12pt and 1.5em x has 18 and
    // not 27. The font shorthand resets what it doesn't mention, hence the regular weight within
    // h1.
    const std::tuple<const char*, const char*, double, RFontStyle> cases[] = {
        {"<p id=x>", "default", 11, RFontStyle::Regular},
        {"<h1 id=x>", "default", 22, RFontStyle::Bold},
        {"<p id=x style='font: oblique 600 16px Main'>", "main", 12, RFontStyle::Bold | RFontStyle::Italic},
        {"<p style='font-size:12pt'><p id=x style='font-size:smaller'>", "default", 10, RFontStyle::Regular},
        {"<p style='font-size:2pt'><p id=x style='font-size:smaller'>", "default", 11, RFontStyle::Regular},
        {"<p style='font-size:12pt'><p style='font-size:1.5em'><p id=x>", "default", 18, RFontStyle::Regular},
        {"<p style='font-size:150%'><b id=x>", "default", 16.5, RFontStyle::Bold},
        {"<p style='font-size:12pt'><p style='font-size:larger'><p id=x>", "default", 14,
         RFontStyle::Regular},
        {"<h1 style='font-weight:400'><p id=x>", "default", 22, RFontStyle::Regular},
        {"<h1><p id=x style='font:12pt Main'>", "main", 12, RFontStyle::Regular},
        {"<p style='font-weight:bold;font-size:20pt'><p id=x style='font-weight:lighter'>", "default", 20,
         RFontStyle::Regular}};
    for (const auto& [page, family, size, style] : cases) {
        const StyledPage styled = GenerateCssTree(page);
        // A cast to a reference throws if the font is of another type, so the checks below don't
        // run on a wrong one.
        const auto& font = dynamic_cast<const RFontImpl&>(Find(*styled.root, "x").ActualFont());
        EXPECT_EQ(font.FontFamily(), family) << page;
        EXPECT_DOUBLE_EQ(font.Size(), size) << page;
        EXPECT_EQ(font.Style(), style) << page;
    }
}

TEST(Fonts, CountTheirEmsInWhateverOrderTheyAreTold) {
    Tests::MeasuringAdapter adapter;
    const auto page = std::make_shared<PageContext>();
    // The page is given only the adapter's address, so the adapter is declared first and outlives
    // it.
    page->adapter = &adapter;
    // Both documents are read with the same page and so with the same adapter, without which the
    // comparison of font addresses below would mean nothing.
    const auto read = [&](const char* html) {
        return GenerateCssTree(html, CssData::Default(), "all", page);
    };
    // Here the line height is told after the font size it counts in; below, the sheet tells it
    // before the style attribute brings size and weight. Both have to agree, so it can't be worked
    // out from whatever font is known at the moment it is read.
    const StyledPage first = read("<p id=x style='font-size:40px;font-weight:bold;line-height:1.5'>");
    const StyledPage last =
        read("<style>p{line-height:1.5}</style><p id=x style='font-size:40px;font-weight:bold'>");
    const CssBox &known = Find(*first.root, "x"), &box = Find(*last.root, "x");
    // Compares addresses: an equal style has to find the font that was already made, not make a
    // second one.
    EXPECT_EQ(&box.ActualFont(), &known.ActualFont());
    EXPECT_EQ(box.Get(CssProperty::LineHeight), known.Get(CssProperty::LineHeight));
}

TEST(ComputedValues, AreNumbersOfTheStyle) {
    // border-top-style has to follow border, since the shorthand sets all four sides and would
    // overwrite it.
    const StyledPage styled = GenerateCssTree(
        "<div id=x style='margin: auto 10%; padding: 5px; border: thick solid #f00; border-top-style: none;"
        "border-spacing: 2px 4px; corner-radius: 5px 10px; line-height: 20px'>");
    auto& box = const_cast<CssBox&>(Find(*styled.root, "x"));
    EXPECT_EQ(box.ActualMarginTop(), 0);
    // A percentage is worked out anew when the width changes: 10% of 200 is 20, of 300 it is 30.
    // Keeping the first result would break the second check.
    box.SetContainingWidth(200);
    EXPECT_EQ(box.ActualMarginLeft(), 20);
    box.SetContainingWidth(300);
    EXPECT_EQ(box.ActualMarginLeft(), 30) << "shares follow the width";
    // A border whose style is none has no width, although the shorthand made it thick, which is 4
    // on the left.
    EXPECT_EQ(box.ActualBorderTopWidth(), 0);
    EXPECT_EQ(box.ActualBorderLeftWidth(), 4);
    EXPECT_EQ(box.ActualBorderLeftColor(), RColor::FromArgb(255, 0, 0));
    EXPECT_EQ(box.ActualBorderSpacingVertical(), 4);
    EXPECT_EQ(box.ActualCornerNw(), 5);
    EXPECT_EQ(box.ActualCornerSw(), 10);
    // The written 20px come out scaled by 0.9 in single precision, which is just below 18.
    EXPECT_DOUBLE_EQ(box.ActualLineHeight(), 17.999999523162842);
    box.SetLocation({10, 20});
    box.SetSize({100, 50});
    // Borders and padding are taken off: left is 10 + 4 + 5 = 19 and width 100 - 9 - 9 = 82. The
    // top border counts as 0, so top is 20 + 0 + 5 = 25 and height 50 - 5 - 9 = 36.
    EXPECT_EQ(box.ClientRectangle(), (RRect{19, 25, 82, 36}));
}

TEST(TextShadows, AreTheNearest) {
    const auto shadow = [](const char* page) {
        // value_or returns a copy, which is needed because the page is gone once the lambda
        // returns. A box without a shadow gives the default one.
        return Find(*GenerateCssTree(page).root, "x").TextShadows().value_or(RTextShadow{});
    };
    EXPECT_EQ(shadow("<p id=x>"), RTextShadow{});
    // The b has no shadow of its own and takes that of the p around it.
    EXPECT_EQ(shadow("<p style='text-shadow:1px 2px #111'><b id=x>"), (RTextShadow{false, "#111", 1, 2}));
    // Four shadows, one to each side, come out as a single one with the flag set. It has the
    // colour of the first, #1, and 3 for both offsets, the largest of them with their signs
    // counted, so -9 doesn't win.
    EXPECT_EQ(shadow("<p id=x style='text-shadow:1px 0 #1,0 3px #2,-1px 0 #3,0 -9px #4'>"),
              (RTextShadow{true, "#1", 3, 3}));
}

}  // namespace
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
