#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <string_view>

#include "localization/LanguageData.h"
#include "localization/time/NtpClock.h"

// What servers send to a game that asks for newer texts, or for the time.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Vuderaz::Localization;
    Vuderaz::Services::NtpClock::ReadAnswer({data, size});

    const auto read = LanguageData::Read({reinterpret_cast<const char*>(data), size});
    if (!read) return 0;
    LanguageData texts;
    if (!texts.Update(*read) || texts.Update(*read)) std::abort();
    return 0;
}
