#include "engine/core/DeviceLocale.h"

#include <cstdlib>
#include <string_view>

#include "engine/core/Clock.h"

namespace Engine {

// The system has them as "pt_BR.UTF-8", in the first of these that is set. "C" names no language.
DeviceLocale DeviceLocale::Current() {
    if (Clock::Current().IsDrivenByHand()) return {};
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        const std::string_view locale = value;
        if (locale.size() < 5 || locale[2] != '_') break;
        return {std::string(locale.substr(0, 2)), std::string(locale.substr(3, 2))};
    }
    return {};
}

}  // namespace Engine
