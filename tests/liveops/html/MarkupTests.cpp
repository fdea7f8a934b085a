/*
 * Checks the way from HTML source to boxes and words. ParseDocument is judged mainly through
 * Outline, which writes a tree of boxes as one short string, while ReadAttributes, DecodeHtml and
 * EncodeHtml are compared on plain values. The last test cuts the text of a single box with
 * ParseToWords and compares the result in the notation of Words. Much of the input is malformed,
 * because broken markup has to give a defined tree too.
 */
#include <gtest/gtest.h>

#include "liveops/html/dom/ParseDocument.h"
#include "liveops/html/dom/TagReader.h"
#include "liveops/html/text/Entities.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// "p(b('text')br)"
std::string Outline(const CssBox& box) {
    // A box with text ends the recursion: its text is quoted and its children aren't looked at.
    if (box.Text()) return "'" + std::string(box.Text()->Text()) + "'";
    std::string within;
    for (const auto& child : box.Boxes()) within += Outline(*child);
    // A box without a tag, such as the root, leaves no trace of its own, so "Hello world" gives
    // just the quoted text.
    if (box.Tag() == nullptr) return within;
    // The blank after a childless element keeps its name apart from what follows, as in "br
    // 'two'". Expected outlines need that blank even before a closing bracket.
    return within.empty() ? box.Tag()->Name() + " " : box.Tag()->Name() + "(" + within + ")";
}

struct PageCase {
    const char* source;
    const char* outline;
};

class Markup : public testing::TestWithParam<PageCase> {};

TEST_P(Markup, TurnsIntoBoxesWhateverItIs) {
    EXPECT_EQ(Outline(*ParseDocument(GetParam().source)), GetParam().outline) << GetParam().source;
}

INSTANTIATE_TEST_SUITE_P(
    Pages, Markup,
    testing::Values(PageCase{"Hello world", "'Hello world'"}, PageCase{"a<b>c</b>d", "'a'b('c')'d'"},
                    PageCase{"<!DOCTYPE html><P>One<BR>two<br/>three</P>", "p('One'br 'two'br 'three')"},
                    PageCase{"<p/>after", "p 'after'"}, PageCase{"\uFEFF<p>a</p>", "p('a')"},
                    // An outer element closes those within it; one that isn't open closes the innermost.
                    PageCase{"<div><p>a<b>b</div>c", "div(p('a'b('b')))'c'"},
                    PageCase{"<div><span>a</b>b</div>", "div(span('a')'b')"},
                    PageCase{"<div>never closed", "div('never closed')"},
                    // The next item, row or cell ends the one before, but not that around its list or table.
                    PageCase{"<ul><li>a<li><b>b<ol><li>c</ol><li>d</ul>e",
                             "ul(li('a')li(b('b'ol(li('c'))))li('d'))'e'"},
                    PageCase{"<table><tr><td>a<th>b<tr><td><table><tr><td>c</table>d<tbody><tr><td>e</table>",
                             "table(tr(td('a')th('b'))tr(td(table(tr(td('c')))'d'))tbody(tr(td('e'))))"},
                    // Comments leave nothing, unless they never end.
                    PageCase{"a<!-- <b>x</b> -->b", "'a''b'"}, PageCase{"a<!-- b > c", "'a'' c'"},
                    // What begins no tag is text.
                    PageCase{"1 < 2 & 3 > 2", "'1 < 2 & 3 > 2'"}, PageCase{"a <", "'a <'"},
                    PageCase{"a <b", "'a <b'"}, PageCase{"a<>b", "'a<>b'"},
                    PageCase{"<style>p > b { } <i></style><script>if (a<b) '</p>'</script>!",
                             "style('p > b { } <i>')script('if (a<b) '</p>'')'!'"},
                    PageCase{"<style>p { }", "style('p { }')"}));

TEST(MarkupDepth, IsLimitedWithoutLosingWords) {
    // Far more levels than the tree may have, so the parser has to stop nesting and still keep the
    // word in the middle.
    constexpr int levels = 5000;
    std::string page;
    for (int i = 0; i < levels; ++i) page += "<div>";
    page += "deep";
    for (int i = 0; i < levels; ++i) page += "</div>";
    page += "<p>behind</p>";

    const auto root = ParseDocument(page);
    EXPECT_EQ(root->Boxes().size(), 2u) << "what is behind the deep element lies beside it";
    int depth = 1;
    const CssBox* box = root->Boxes().front().get();
    // Follows the last child at each level, so the text must lie at the end of that path. Depth
    // starts at 1 for the outer div and counts the text box as well.
    for (; !box->Boxes().empty(); box = box->Boxes().back().get()) ++depth;
    EXPECT_LT(depth, 300);
    ASSERT_TRUE(box->Text());
    EXPECT_EQ(box->Text()->Text(), "deep");
}

TEST(MarkupText, IsLeftOutWhereItIsTooLong) {
    // The blanks alone make this sheet as long as the paragraph of x below, yet its text is kept
    // while that of the paragraph is dropped. The paragraph's own box stays, without children.
    const std::string sheet = "<style>" + std::string(1'000'000, ' ') + "p { }</style>";
    const auto root = ParseDocument(sheet + "<p>Hello</p><p>" + std::string(1'000'000, 'x') + "</p>");
    ASSERT_EQ(root->Boxes().size(), 3u);
    EXPECT_EQ(root->Boxes()[0]->Boxes().size(), 1u) << "sheets aren't laid out";
    EXPECT_EQ(root->Boxes()[1]->Boxes().size(), 1u);
    EXPECT_TRUE(root->Boxes()[2]->Boxes().empty());
}

TEST(Attributes, AreReadInAllTheirForms) {
    // Covers upper case names, blanks around the equals sign, both kinds of quotes, none at all,
    // and a name without a value. The id is given twice, and the later one wins.
    const auto attributes =
        ReadAttributes(R"( ID=a class = "b c" title='1 &lt; 2' disabled href="#x" id=last)");
    const HtmlTag::AttributeMap expected{
        {"id", "last"}, {"class", "b c"}, {"title", "1 < 2"}, {"disabled", ""}, {"href", "#x"}};
    EXPECT_EQ(attributes, expected);
    EXPECT_TRUE(ReadAttributes("title=\"never closed").Contains("title"));
}

TEST(Entities, AreDecodedOnce) {
    // Decoding must not run over its own output: "&amp;lt;" becomes "&lt;" and stays so. A number
    // may lack its semicolon, and one that stands for no character vanishes, such as D800, a lone
    // surrogate, or 1114112, one past the last code point. Unknown or unfinished names stay as
    // written.
    const std::pair<const char*, const char*> cases[] = {
        {"a &lt; b &amp;&amp; c", "a < b && c"},
        {"&#65 &#x41;&#X41", "A AA"},
        {"&amp;lt; &#38;lt;", "&lt; &lt;"},
        {"&nbsp;&apos;&Agrave;&agrave;&euro;", " 'Àà€"},
        {"&#xD800;|&#1114112;|&#99999999999999;", "||"},
        {"&NBSP; &nothing; & &; &#; &#x; Salt&", "&NBSP; &nothing; & &; &#; &#x; Salt&"}};
    for (const auto& [written, meant] : cases) EXPECT_EQ(DecodeHtml(written), meant);
    EXPECT_EQ(EncodeHtml("a<b & \"c\""), "a&lt;b &amp; &quot;c&quot;");
}

// Each word with its gaps: "|" keeps none, "_" stands for one.
std::string Words(std::string_view text, std::string_view whiteSpace = "normal",
                  std::string_view wordBreak = "normal") {
    // The styles and the text must be in place before ParseToWords, which cuts the text according
    // to them.
    CssBox box;
    box.Set(CssProperty::WhiteSpace, whiteSpace);
    box.Set(CssProperty::WordBreak, wordBreak);
    box.SetText(SubString(std::string(text)));
    box.ParseToWords();
    std::string words;
    for (const CssRect& word : box.Words()) {
        words += word.HasSpaceBefore() ? "_" : "";
        words += word.IsLineBreak() ? "\\n" : word.Text();
        words += word.HasSpaceAfter() ? "_|" : "|";
    }
    return words;
}

TEST(TextOfABox, IsCutWhereLinesMayBreak) {
    // A run of blanks becomes one gap, reported by the word before it, or by the first word if it
    // leads the text. With "pre" the runs are words themselves and no gaps are reported.
    EXPECT_EQ(Words("  Hello   world  "), "_Hello_|world_|");
    EXPECT_EQ(Words("  Hello   world  ", "pre"), "  |Hello|   |world|  |");
    EXPECT_EQ(Words("a\r\nb"), "a_|b|");
    EXPECT_EQ(Words("a \r\n b", "pre-line"), "a_|\\n|b|");
    EXPECT_EQ(Words("a \n\nb", "pre-wrap"), "a| |\\n|\\n|b|");
    EXPECT_EQ(Words("well-known"), "well-|known|");
    // Under "break-all" a letter of two bytes stays whole, and in the next case an entity counts
    // as the one letter it stands for.
    EXPECT_EQ(Words("añb c", "normal", "break-all"), "a|ñ|b_|c|");
    EXPECT_EQ(Words("a&amp;b &#65;& c", "normal", "break-all"), "a|&|b_|A|&_|c|");
    // A line may break after a Chinese letter but not before one that follows Latin letters, so
    // "ab中" stays together.
    EXPECT_EQ(Words("中文ab中"), "中|文|ab中|");
    EXPECT_EQ(Words("a&nbsp;b"), "a b|") << "a blank that is written as one keeps its words together";
    EXPECT_EQ(Words("a\u00A0b"), "a_|b|");
    EXPECT_EQ(Words("   "), "");
    // These are two of the three bytes of a UTF-8 letter; they come through unchanged as one word.
    EXPECT_EQ(Words("\xE4\xB8"), "\xE4\xB8|") << "half a letter at the end";
}

}  // namespace
}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
