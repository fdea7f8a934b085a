#pragma once

#include <string_view>

namespace Vuderaz::Graphics {

// In bytes.
struct MemoryReadings {
    float native = 0;     // all that the game holds, also what the system has swapped out; or not a number
    float allocated = 0;  // in use, of what it got for its objects
    float reserved = 0;   // all that it got for them

    static MemoryReadings Read();
};

// What the system's description of a process says about its memory, in kilobytes.
long MemoryOfProcess(std::string_view status);

}  // namespace Vuderaz::Graphics
