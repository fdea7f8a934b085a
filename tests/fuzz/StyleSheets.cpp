#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <string>

#include "liveops/html/css/CssParser.h"

using namespace VUV::Liveops::DynamicRenderer::HtmlParser;

// Every rule of a sheet stands under the elements that it is for, and says each thing once.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    CssData sheet;
    CssParser::ParseStyleSheet(sheet, {reinterpret_cast<const char*>(data), size});
    for (const std::string& elementClass : sheet.Classes()) {
        for (const CssBlock& block : sheet.GetCssBlock(elementClass)) {
            if (block.elementClass != elementClass) std::abort();
            for (const auto& [property, value] : block.properties) {
                if (block.properties.Find(property) != &value) std::abort();
            }
        }
    }
    return 0;
}
