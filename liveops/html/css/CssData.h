#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "liveops/html/css/CssBlock.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A style sheet: its rules by the class of elements that they are for. Of one class those that ask for
// nothing around the element come first, so that the more exact ones win.
class CssData {
public:
    // How pages look before they say anything.
    static const std::shared_ptr<const CssData>& Default();

    // A rule for the same elements as an earlier one becomes part of it.
    void AddCssBlock(CssBlock block);
    // All rules of another sheet, which count more than those before.
    void Add(const CssData& other);

    // None for a class that no rule is for.
    const std::vector<CssBlock>& GetCssBlock(std::string_view elementClass) const;
    // In the order in which rules first named them.
    const std::vector<std::string>& Classes() const { return classes; }

private:
    struct TextHash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    template <class Value>
    using ByText = std::unordered_map<std::string, Value, TextHash, std::equal_to<>>;

    struct Rules {
        std::vector<CssBlock> blocks;
        // Where the rule with the same conditions stands.
        ByText<std::size_t> places;
    };

    std::vector<std::string> classes;
    ByText<Rules> rules;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
