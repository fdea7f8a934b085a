/*
 * Checks that a window lies within its shared text, and tells whether it shows only white space.
 */
#include "liveops/html/text/SubString.h"

#include <stdexcept>

#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

SubString::SubString(std::shared_ptr<const std::string> fullString, std::size_t start, std::size_t length)
    : fullString(std::move(fullString)),
      start(start),
      length(length) {
    // Subtracting can't wrap after the first test, while start + length could. In a text of 10, a
    // start of 8 allows a length up to 2.
    if (start > this->fullString->size() || length > this->fullString->size() - start) {
        throw std::out_of_range("Must within fullString boundries");
    }
}

bool SubString::IsEmptyOrWhitespace() const { return IsWhiteSpace(Text()); }

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
