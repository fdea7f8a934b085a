#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Walks through a style sheet from sign to sign. Addresses in url( ) can hold any of them: offers write their
// pictures as url({picture}), and a picture within the sheet has a semicolon.
class CssScanner {
public:
    explicit CssScanner(std::string_view text) : text(text) {}

    // Where one of the signs next stands; the end when none does.
    std::size_t Find(std::string_view signs, std::size_t from);

private:
    // Behind the address that begins here, or here when none does.
    std::size_t SkipAddress(std::size_t at);

    std::string_view text;
    // Up to here no address ends, so that it isn't looked for again and again.
    std::size_t unclosedUntil = 0;
};

struct CssRuleText {
    std::string_view selectors, body;
    // What stands behind the @media that the rule is in; empty outside of one.
    std::string_view media;
};

// All rules of a sheet without comments, in their order. Whatever a sheet holds, it is gone through once.
std::vector<CssRuleText> CutIntoRules(std::string_view styleSheet);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
