#include "metrics/MemoryReadings.h"

#include <malloc.h>

#include <charconv>
#include <cmath>

#include "engine/storage/Files.h"

namespace Vuderaz::Graphics {

long MemoryOfProcess(std::string_view status) {
    long total = 0;
    for (const std::string_view key : {"\nVmRSS:", "\nVmSwap:"}) {
        const std::size_t line = status.find(key);
        if (line == status.npos) continue;
        const std::size_t digits = status.find_first_of("0123456789", line);
        if (digits == status.npos) continue;
        long kilobytes = 0;
        std::from_chars(status.data() + digits, status.data() + status.size(), kilobytes);
        total += kilobytes;
    }
    return total;
}

MemoryReadings MemoryReadings::Read() {
    const long kilobytes = MemoryOfProcess(Engine::ReadWholeFile("/proc/self/status").value_or(""));
    const struct mallinfo2 heap = mallinfo2();
    return {kilobytes > 0 ? static_cast<float>(kilobytes) * 1024 : NAN,
            static_cast<float>(heap.uordblks + heap.hblkhd), static_cast<float>(heap.arena + heap.hblkhd)};
}

}  // namespace Vuderaz::Graphics
