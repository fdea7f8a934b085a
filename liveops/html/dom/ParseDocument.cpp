#include "liveops/html/dom/ParseDocument.h"

#include <algorithm>
#include <array>
#include <utility>

#include "liveops/html/dom/TagReader.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// Layout and painting walk down into the boxes. No page that people write comes near.
constexpr int deepest = 256;
// Nor has any so much to say, and all of it would have to be laid out.
constexpr std::size_t longestText = 300'000;

using Names = std::array<std::string_view, 4>;
bool IsOneOf(const Names& names, std::string_view name) {
    return std::find(names.begin(), names.end(), name) != names.end();
}

// Pages may leave it to the next item, row or cell to end the one before, but none beyond what holds them
// all.
struct EndOfNeighbour {
    Names begins, ends, within;
};
constexpr std::array<EndOfNeighbour, 6> endsOfNeighbours{
    {{{"li"}, {"li"}, {"ul", "ol", "menu", "dir"}},
     {{"dt", "dd"}, {"dt", "dd"}, {"dl"}},
     {{"td", "th"}, {"td", "th"}, {"tr", "table"}},
     {{"tr"}, {"tr"}, {"table"}},
     {{"thead", "tbody", "tfoot"}, {"thead", "tbody", "tfoot", "tr"}, {"table"}},
     {{"option"}, {"option"}, {"select"}}}};

class DocumentParser {
public:
    DocumentParser(std::string page, std::shared_ptr<PageContext> context)
        : source(std::make_shared<const std::string>(std::move(page))),
          text(*source),
          behindTags(text.rfind('>') + 1),
          behindComments(text.rfind("-->") + 1),
          root(CssBox::CreateBlock(std::move(context))),
          current(root.get()) {}

    std::unique_ptr<CssBox> Parse() {
        std::size_t textStart = 0;
        for (std::size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at)) {
            const std::size_t end = EndOfMarkup(at);
            if (end == at) {
                ++at;
                continue;
            }
            ReadText(textStart, at);
            if (text[at + 1] != '!' && text[at + 1] != '?') ReadElement(text.substr(at + 1, end - at - 2));
            at = textStart = SkipRawText(end);
        }
        if (!IsWhiteSpace(text.substr(textStart))) ReadText(textStart, text.size());
        return std::move(root);
    }

private:
    // Behind the tag, comment or declaration that begins here; here when the sign is only text.
    std::size_t EndOfMarkup(std::size_t at) {
        if (at >= behindTags) return at;
        const char next = ToSmall(text[at + 1]);
        const bool begins = (next >= 'a' && next <= 'z') || next == '/' || next == '!' || next == '?';
        if (!begins) return at;
        const bool isComment = text.substr(at).starts_with("<!--") && at + 4 < behindComments;
        return isComment ? text.find("-->", at + 4) + 3 : text.find('>', at) + 1;
    }

    void ReadElement(std::string_view content) {
        TagText tag = ReadTag(content);
        if (tag.name.empty()) return;
        if (tag.isClosing) return Close(tag.name);
        EndNeighbour(tag.name);
        const bool isSingle = IsSingleTag(tag.name) || tag.closesItself;
        CssBox& box = CssBox::CreateBox(
            HtmlTag(std::move(tag.name), isSingle, ReadAttributes(tag.attributes)), *current);
        if (isSingle) return;
        if (depth == deepest) {
            ++flattened;
        } else {
            ++depth;
            current = &box;
        }
    }

    void EndNeighbour(std::string_view name) {
        const auto rule =
            std::find_if(endsOfNeighbours.begin(), endsOfNeighbours.end(),
                         [&](const EndOfNeighbour& each) { return IsOneOf(each.begins, name); });
        if (rule == endsOfNeighbours.end() || flattened > 0) return;
        const CssBox* ended = nullptr;
        for (const CssBox* box = current; box != root.get(); box = box->ParentBox()) {
            if (IsOneOf(rule->within, box->Tag()->Name())) break;
            if (IsOneOf(rule->ends, box->Tag()->Name())) ended = box;
        }
        while (ended != nullptr && current != ended->ParentBox()) Leave();
    }

    // With all that is still open in the element. One that isn't open at all closes the innermost.
    void Close(std::string_view name) {
        if (IsSingleTag(name) || current == root.get()) return;
        if (flattened > 0) {
            --flattened;
            return;
        }
        const int innermost = depth;
        CssBox* const box = current;
        while (current != root.get() && !current->IsNamed(name)) Leave();
        if (current != root.get()) return Leave();
        depth = innermost;
        current = box;
        Leave();
    }

    void Leave() {
        current = current->ParentBox();
        --depth;
    }

    // Sheets and scripts are no markup until they are closed. An unclosed one takes all the rest.
    std::size_t SkipRawText(std::size_t start) {
        if (!current->IsNamed("style") && !current->IsNamed("script")) return start;
        const std::size_t end =
            std::min(FindIgnoringCase(text, "</" + current->Tag()->Name(), start), text.size());
        AddText(start, end);
        return end;
    }

    // Whatever is too much is left out.
    void ReadText(std::size_t start, std::size_t end) {
        if (end - start > room) return;
        room -= end - start;
        AddText(start, end);
    }

    void AddText(std::size_t start, std::size_t end) {
        if (end > start) CssBox::CreateBox(*current).SetText(SubString(source, start, end - start));
    }

    std::shared_ptr<const std::string> source;
    std::string_view text;
    // Behind these no tag and no comment ends, so that nobody has to look for it again and again.
    std::size_t behindTags, behindComments;
    std::unique_ptr<CssBox> root;
    CssBox* current;
    int depth = 0;
    std::size_t room = longestText;
    // Elements that are open but too deep, so that they lie beside each other.
    int flattened = 0;
};

}  // namespace

std::unique_ptr<CssBox> ParseDocument(std::string source, std::shared_ptr<PageContext> page) {
    if (source.starts_with(byteOrderMark)) source.erase(0, byteOrderMark.size());
    return DocumentParser(std::move(source), std::move(page)).Parse();
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
