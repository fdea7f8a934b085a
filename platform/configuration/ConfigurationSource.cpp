/*
 * Builds the prefix of a source's messages, tests names before they go into paths and reads the
 * clock.
 */
#include "platform/configuration/ConfigurationSource.h"

#include "engine/core/Clock.h"
#include "engine/core/EnumNames.h"

namespace Vuderaz::Platform::Configuration {

std::string PrefixOf(ConfigSource source) {
    return "[Configuration][Source=" + std::string(Engine::NameOf(source)) + "] ";
}

bool IsScopeName(std::string_view name) {
    // The length is given because the zero byte would otherwise end the text after two characters.
    constexpr std::string_view forbidden("/\\\0", 3);
    return !name.empty() && name != "." && name != ".." && name.find_first_of(forbidden) == name.npos;
}

std::int64_t SecondsNow() { return Engine::Clock::Current().UtcNow().UnixSeconds(); }

}  // namespace Vuderaz::Platform::Configuration
