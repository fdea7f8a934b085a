#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <tuple>

#include "liveops/html/values/RFont.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class RAdapter;

using RFontPtr = std::shared_ptr<const RFont>;

// The fonts that pages have asked for, each made once. Names of families are compared without regard to
// capitals.
class FontsHandler {
public:
    explicit FontsHandler(RAdapter& adapter) : adapter(adapter) {}

    // Whether a family is known here, by its own name or by one that stands for it.
    bool IsFontExists(std::string_view family) const;
    // Throws std::invalid_argument for empty names, as does the next one.
    void AddFontFamily(std::string_view family);
    // Whoever asks for the first gets the second.
    void AddFontFamilyMapping(std::string_view fromFamily, std::string_view toFamily);

    RFontPtr GetCachedFont(std::string_view family, double size, RFontStyle style);

private:
    using Key = std::tuple<std::string, double, RFontStyle>;

    RAdapter& adapter;
    std::set<std::string, std::less<>> existingFontFamilies;
    std::map<std::string, std::string, std::less<>> fontsMapping;
    std::map<Key, RFontPtr> fontsCache;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
