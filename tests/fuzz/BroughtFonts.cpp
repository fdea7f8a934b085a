/*
 * Writes the fuzzer's bytes to a temporary file and offers it to the current Fonts; if a weight
 * comes back, a line of text is laid out and drawn in that weight, otherwise the input is done.
 */
#include <unistd.h>

#include <cstddef>
#include <cstdint>
#include <fstream>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextLayout.h"

// Offers may bring a font along. Whatever is taken for one has letters that can be measured and drawn.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Engine;
    const Runtime runtime{{Clock::Source::Hand, {}}};
    Journal::Instance().SetEcho(false);
    static const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("loopride-font-" + std::to_string(getpid()));
    // The stream is a temporary, so the file is written out and closed by the end of this line,
    // before Add reads it.
    std::ofstream(file, std::ios::binary).write(reinterpret_cast<const char*>(data), static_cast<long>(size));
    const std::optional<int> weight = Fonts::Current().Add(file);
    std::filesystem::remove(file);
    if (!weight) return 0;
    TextStyle style;
    style.weight = *weight;
    const TextLayout layout("Sweets 123!", style, {0, 0, 300, 200});
    DrawList list;
    list.Begin({1080, 1920});
    layout.Draw(list, {});
    return 0;
}
