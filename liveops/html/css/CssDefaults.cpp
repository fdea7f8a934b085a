/*
 * Holds the built-in style sheet and turns it into the one CssData that Default gives to all
 * callers. The text goes through CssParser on the first call, as the sheets of pages do. Later
 * calls return the same object.
 */
#include "liveops/html/css/CssData.h"
#include "liveops/html/css/CssParser.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// The order matters. Rules with the same selector merge, and the later value wins: blockquote
// first gets margin 1.12em 0 and then 40px at its left and right, which would be lost the other
// way round. h1 is named in three places and ends as one rule with display, font size, margin and
// weight. For nested lists the rules with two lists around stand behind those with one, so square
// follows circle.
constexpr std::string_view defaultStyleSheet = R"(
html, address, blockquote, body, dd, div, dl, dt, fieldset, form, frame, frameset, h1, h2, h3, h4, h5, h6,
noframes, ol, p, ul, center, dir, menu, pre { display: block }
li { display: list-item }
head, style, title, script, link, meta, area, base, param { display: none }
table { display: table; border-spacing: 2px; border-color: #dfdfdf }
tr { display: table-row }
thead { display: table-header-group }
tbody { display: table-row-group }
tfoot { display: table-footer-group }
thead, tbody, tfoot, tr { vertical-align: middle }
col { display: table-column }
colgroup { display: table-column-group }
td, th { display: table-cell; vertical-align: inherit; border-color: #dfdfdf; overflow: hidden }
th { font-weight: bolder; text-align: center }
caption { display: table-caption; text-align: center }

body { margin: 8px }
h1 { font-size: 2em; margin: .67em 0 }
h2 { font-size: 1.5em; margin: .75em 0 }
h3 { font-size: 1.17em; margin: .83em 0 }
h4, p, blockquote, ul, fieldset, form, ol, dl, dir, menu { margin: 1.12em 0 }
h5 { font-size: .83em; margin: 1.5em 0 }
h6 { font-size: .75em; margin: 1.67em 0 }
blockquote { margin-left: 40px; margin-right: 40px }
center { text-align: center }
hr { border: 1px inset; border-color: #9a9a9a #eeeeee #eeeeee #9a9a9a }
button, textarea, input, select { display: inline-block }

h1, h2, h3, h4, h5, h6, b, strong { font-weight: bolder }
i, cite, em, var, address { font-style: italic }
pre, tt, code, kbd, samp { font-family: monospace }
pre { white-space: pre; font-size: 10pt; margin-top: 15px }
big { font-size: 1.17em }
small, sub, sup { font-size: .83em }
sub { vertical-align: sub }
sup { vertical-align: super }
s, strike, del { text-decoration: line-through }
u, ins { text-decoration: underline }
a { color: #0055bb; text-decoration: underline }

ol, ul, dir, menu, dd { margin-left: 40px }
ol { list-style-type: decimal }
ol ul, ul ol, ul ul, ol ol { margin-top: 0; margin-bottom: 0 }
ol ul, ul ul { list-style-type: circle }
ul ul ul, ol ul ul, ul ol ul { list-style-type: square }

.htmltooltip {
    border: solid 1px #767676; background-color: white; background-gradient: #e4e5f0; padding: 8px; font: 9pt tahoma
}
)";

}  // namespace

const std::shared_ptr<const CssData>& CssData::Default() {
    // A static local is made once, even when several threads get here together. It is const
    // because everyone shares it.
    static const std::shared_ptr<const CssData> data = [] {
        auto sheet = std::make_shared<CssData>();
        CssParser::ParseStyleSheet(*sheet, defaultStyleSheet);
        return sheet;
    }();
    return data;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
