#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "game/match3/level/LevelFile.h"

// Whatever can be read as a level can be written and reads back the same.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using Rivoze::Source::Match3::LevelFile;
    const auto level = LevelFile::Read({reinterpret_cast<const char*>(data), size});
    if (!level) return 0;
    const std::string text = LevelFile::Write(**level);
    const auto again = LevelFile::Read(text);
    if (!again || LevelFile::Write(**again) != text) std::abort();
    return 0;
}
