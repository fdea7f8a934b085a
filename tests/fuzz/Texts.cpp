#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <string_view>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "engine/frame/Runtime.h"
#include "engine/text/TextLayout.h"

// Players' names and texts from a server are set, marks and all, and may turn up as patterns.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Engine;
    static Runtime runtime{{Clock::Source::Hand, {}}};
    Journal::Instance().SetEcho(false);

    const std::string_view text(reinterpret_cast<const char*>(data), size);
    try {
        Format(text, 1, 0.5, "two");
    } catch (const FormatError&) {
    }
    const TextLayout layout(text, {}, {0, 0, 300, 200});
    const std::size_t letters = CountCodePoints(text);
    for (const TextLayout::Glyph& glyph : layout.Glyphs()) {
        if (glyph.character >= letters) std::abort();
    }
    if (layout.CharacterAt(layout.CaretAt(letters)) > letters) std::abort();
    DrawList list;
    list.Begin({1080, 1920});
    layout.Draw(list, {});
    return 0;
}
