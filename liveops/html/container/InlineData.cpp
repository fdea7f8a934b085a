/*
 * Splits a data address at its first colon and first comma: what lies between tells the kind and
 * the encoding, what follows is the data. Base64 is decoded where the kind names it, percent signs
 * otherwise, and a kind without "image/" gives none.
 */
#include "liveops/html/container/InlineData.h"

#include <charconv>

#include "engine/core/Crypto.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// "%20" is a blank; a percent sign without a number stands for itself.
std::string DecodePercents(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = 0;
        const char* const digits = text.data() + i + 1;
        // Both digits must exist and both must be read: "%41" becomes "A", while "%4g" and a "%4"
        // at the end stay as they are.
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            bytes += static_cast<char>(byte);
            i += 2;
        } else {
            bytes += text[i];
        }
    }
    return bytes;
}

}  // namespace

std::optional<std::string> ReadInlineImage(std::string_view address) {
    const std::size_t colon = address.find(':'), comma = address.find(',');
    if (colon == std::string_view::npos || comma == std::string_view::npos || comma < colon) return {};
    const std::string_view data = Trim(address.substr(comma + 1));
    // Only the kind is made small, since base64 tells capitals from small letters.
    const std::string kind = ToSmall(address.substr(colon + 1, comma - colon - 1));
    if (kind.find("image/") == std::string::npos) return {};
    return kind.find("base64") == std::string::npos ? DecodePercents(data) : Engine::FromBase64(data);
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
