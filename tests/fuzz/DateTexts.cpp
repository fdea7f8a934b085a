#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "engine/core/Clock.h"
#include "engine/core/DateText.h"

// Whatever can be read as a date or a span can be written and reads back the same.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Engine;
    static const Clock clock(Clock::Source::Hand);
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    if (const auto date = ParseDate(text)) {
        const auto again = ParseDate(ToIsoText(*date));
        const auto stored = DateFromBinary(ToBinary(*date));
        if (again != date || again->kind != date->kind || stored != date) std::abort();
    }
    if (const auto span = ParseTimeSpan(text)) {
        if (ParseTimeSpan(FormatTimeSpan(*span)) != span) std::abort();
    }
    return 0;
}
