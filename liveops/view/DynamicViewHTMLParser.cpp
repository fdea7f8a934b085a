/*
 * Turns the HTML of an offer into the tree of objects that the view is built from. Parse has the
 * page styled into boxes, and TemplateReader walks them depth first: a known tag becomes an object
 * through ObjectReader, and the words between such elements are gathered by a TextRun into a text
 * object of the element around them. What lies directly in the body goes into a list of outermost
 * objects, which is the result. A page without a body, or with too many elements, gives none.
 */
#include "liveops/view/DynamicViewHTMLParser.h"

#include <algorithm>
#include <array>
#include <deque>
#include <iterator>
#include <utility>

#include "liveops/html/dom/DomParser.h"
#include "liveops/view/ObjectReader.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

using HtmlParser::CssBox;

constexpr std::array<std::string_view, 13> objectTags{"div", "a",  "p",      "span", "h1",    "h2",    "h3",
                                                      "h4",  "h5", "button", "img",  "timer", "source"};

// What only marks words: they stay in the text around.
constexpr std::array<std::string_view, 12> textTags{"b",     "strong", "i",   "em",  "u",    "s",
                                                    "small", "big",    "sub", "sup", "font", "br"};

// No screen shows so many, and each takes its time.
constexpr int mostObjects = 2000;

// The box must have a tag. IsText checks that first, and as it takes a box without one for text,
// none of those reaches TemplateReader::Read.
template <std::size_t count>
bool IsOneOf(const std::array<std::string_view, count>& tags, const CssBox& box) {
    return std::find(tags.begin(), tags.end(), box.Tag()->Name()) != tags.end();
}

// A text tag counts as text only if all within it does: "<b>word</b>" joins the run, but a "b"
// with an "img" in it doesn't, and is read as an element of an unknown kind.
bool IsText(const CssBox& box) {
    if (box.Tag() == nullptr) return true;
    return IsOneOf(textTags, box) &&
           std::ranges::all_of(box.Boxes(), [](const auto& child) { return IsText(*child); });
}

// Words side by side, with the gaps that the page has between them.
class TextRun {
public:
    void Add(const CssBox& box) {
        if (box.IsBrElement()) {
            content += '\n';
            // No space is due at the start of the new line.
            gap = false;
        }
        // Text without words still parts its neighbours, so "<b>a</b> <b>b</b>" reads "a b".
        if (box.Words().empty() && box.Text()) gap = true;
        for (const HtmlParser::CssRect& word : box.Words()) {
            if (first == nullptr) first = &box;
            gap = gap || word.HasSpaceBefore();
            if (gap && !content.empty() && content.back() != '\n') content += ' ';
            content += word.Text();
            gap = word.HasSpaceAfter();
        }
        for (const auto& child : box.Boxes()) Add(*child);
    }

    // It looks as it begins.
    void MoveTo(ObjectConfig* around) {
        // Without an element around, the words are dropped. The run is emptied either way, so that
        // the next one starts afresh.
        if (around != nullptr && first != nullptr) {
            around->objects.push_back(ObjectReader::ReadText(*first, std::move(content)));
        }
        *this = {};
    }

private:
    std::string content;
    // Points into the tree of boxes, which must outlive the run. It stays null until a word comes,
    // so a run of line breaks alone makes no object.
    const CssBox* first = nullptr;
    bool gap = false;
};

class TemplateReader {
public:
    explicit TemplateReader(Viewport canvas) : objects(canvas) {}

    std::optional<DynamicViewConfig> Read(const CssBox& root) {
        ReadWithin(root, nullptr);
        if (!body) return std::nullopt;
        // An object is added only within another or after a body, so the index is 0 unless a
        // second body comes: with 3 outermost objects before that one, those 3 are left out.
        return DynamicViewConfig{{std::move_iterator(outermost.begin() + static_cast<std::ptrdiff_t>(*body)),
                                  std::move_iterator(outermost.end())}};
    }
    // To be asked after Read, whose result is cut short when this is true.
    bool IsTooLarge() const { return count > mostObjects; }

private:
    void ReadWithin(const CssBox& box, ObjectConfig* around) {
        TextRun text;
        for (const auto& child : box.Boxes()) {
            if (IsText(*child)) {
                text.Add(*child);
            } else {
                text.MoveTo(around);
                Read(*child, around);
            }
        }
        text.MoveTo(around);
    }

    void Read(const CssBox& box, ObjectConfig* around) {
        // The 2000th element is still read; the next one is counted but neither read nor entered.
        if (++count > mostObjects) return;
        if (box.IsNamed("body")) body = outermost.size();
        // What isn't known parts those within it from those around.
        const bool isObject = IsOneOf(objectTags, box) && (around != nullptr || body);
        // Within an unknown tag, objects go to the outermost ones and bare words are lost, even if
        // the tag itself stands in a "div".
        if (!isObject) return ReadWithin(box, nullptr);
        // The object is added before its contents are read, and they fill it by reference. That
        // holds because the list it stands in doesn't grow until they are done, or is the deque.
        ReadWithin(box, around != nullptr ? &around->objects.emplace_back(objects.Read(box))
                                          : &outermost.emplace_back(objects.Read(box)));
    }

    ObjectReader objects;
    // They stay where they are while others are added from within them.
    std::deque<ObjectConfig> outermost;
    // Which of them is the first of the body. Another one takes its place.
    std::optional<std::size_t> body;
    int count = 0;
};

}  // namespace

DynamicViewHTMLParser::DynamicViewHTMLParser(std::string html, Viewport canvas,
                                             std::shared_ptr<const Vuderaz::Logging::ILogger> logger)
    : html(std::move(html)),
      canvas(canvas),
      logger(std::move(logger)) {}

std::optional<DynamicViewConfig> DynamicViewHTMLParser::Parse() {
    if (html.empty()) {
        logger->LogError("[Dynamic view parser] cannot parse html null or empty");
        return std::nullopt;
    }
    auto page = std::make_shared<HtmlParser::PageContext>();
    page->canvasWidth = static_cast<int>(canvas.width);
    page->canvasHeight = static_cast<int>(canvas.height);
    // OrientationOf takes a square canvas for landscape. ObjectReader asks the same function, so
    // sheets and pictures agree on the side.
    const char* const media = OrientationOf(canvas) == Orientation::Landscape ? "landscape" : "portrait";
    const HtmlParser::StyledPage styled =
        HtmlParser::GenerateCssTree(html, HtmlParser::CssData::Default(), media, std::move(page));
    TemplateReader reader(canvas);
    std::optional<DynamicViewConfig> config = reader.Read(*styled.root);
    // Half an offer is worse than none: past the limit the objects read so far are thrown away.
    if (!reader.IsTooLarge()) return config;
    logger->LogError("[Dynamic view parser] no offer has so many elements");
    return std::nullopt;
}

}  // namespace VUV::Liveops::DynamicRenderer
