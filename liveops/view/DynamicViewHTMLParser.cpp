#include "liveops/view/DynamicViewHTMLParser.h"

#include <algorithm>
#include <array>
#include <utility>

#include "liveops/html/dom/DomParser.h"
#include "liveops/view/ObjectReader.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

using HtmlParser::CssBox;

constexpr std::array<std::string_view, 13> objectTags{"div", "a",  "p",      "span", "h1",    "h2",    "h3",
                                                      "h4",  "h5", "button", "img",  "timer", "source"};

// Its words with the gaps that the page has between them.
std::string ContentOf(const CssBox& text) {
    std::string content;
    for (const HtmlParser::CssRect& word : text.Words()) {
        content += word.Text();
        if (word.HasSpaceAfter() && &word != &text.Words().back()) content += ' ';
    }
    return content;
}

class TemplateReader {
public:
    explicit TemplateReader(Viewport canvas) : objects(canvas) {}

    std::optional<DynamicViewConfig> Read(const CssBox& root) {
        ReadWithin(root, nullptr);
        return std::move(config);
    }

private:
    void ReadWithin(const CssBox& box, ObjectConfig* around) {
        for (const auto& child : box.Boxes()) Read(*child, around);
    }

    void Read(const CssBox& box, ObjectConfig* around) {
        if (box.Tag() == nullptr) {
            std::string content = around != nullptr ? ContentOf(box) : std::string();
            if (!content.empty()) around->objects.push_back(ObjectReader::ReadText(box, std::move(content)));
            return;
        }
        if (box.IsNamed("body")) config.emplace();
        // What isn't known parts those within it from those around.
        const bool isObject =
            std::find(objectTags.begin(), objectTags.end(), box.Tag()->Name()) != objectTags.end();
        if (!isObject) return ReadWithin(box, nullptr);
        if (around == nullptr && !config) return ReadWithin(box, nullptr);
        std::vector<ObjectConfig>& siblings = around != nullptr ? around->objects : config->objects;
        siblings.push_back(objects.Read(box));
        ReadWithin(box, &siblings.back());
    }

    ObjectReader objects;
    std::optional<DynamicViewConfig> config;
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
    const char* const media = OrientationOf(canvas) == Orientation::Landscape ? "landscape" : "portrait";
    const HtmlParser::StyledPage styled =
        HtmlParser::GenerateCssTree(html, HtmlParser::CssData::Default(), media, std::move(page));
    return TemplateReader(canvas).Read(*styled.root);
}

}  // namespace VUV::Liveops::DynamicRenderer
