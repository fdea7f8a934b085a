#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A window on a longer text, which lives as long as any window on it: so the words of a page aren't copied
// out of its source until they are needed.
class SubString {
public:
    explicit SubString(std::string text)
        : fullString(std::make_shared<const std::string>(std::move(text))),
          length(fullString->size()) {}
    // Throws std::out_of_range for a window that doesn't lie within the text.
    SubString(std::shared_ptr<const std::string> fullString, std::size_t start, std::size_t length);

    std::string_view Text() const { return std::string_view(*fullString).substr(start, length); }
    bool IsEmpty() const { return length == 0; }
    // Also when it is empty.
    bool IsEmptyOrWhitespace() const;

private:
    std::shared_ptr<const std::string> fullString;
    std::size_t start = 0, length;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
