#include "platform/core/device/BuildInfo.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/storage/Content.h"

namespace Vuderaz::Platform {
namespace {

// Takes the next line off the text.
std::string_view TakeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find_first_of("\r\n"));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    return line;
}

std::string Trimmed(std::string_view text) {
    const std::size_t from = std::min(text.find_first_not_of(" \t"), text.size());
    return std::string(text.substr(from, text.find_last_not_of(" \t") + 1 - from));
}

}  // namespace

BuildInfo BuildInfo::Load() { return Parse(Engine::Content::Current().Text("BuildInfo").value_or("")); }

BuildInfo BuildInfo::Parse(std::string_view text) {
    BuildInfo info;
    if (text.empty()) return info;
    if (TakeLine(text) != "[BuildInfo]") {
        Engine::LogError("Not a BuildInfo");
        return info;
    }
    while (!text.empty()) {
        const std::string_view line = TakeLine(text);
        const std::size_t colon = line.find(':');
        if (colon == line.npos) continue;
        const std::string_view key = line.substr(0, colon);
        if (key == "AppVersion") info.appVersion = Trimmed(line.substr(colon + 1));
        if (key == "BuildNumber") info.buildNumber = Trimmed(line.substr(colon + 1));
    }
    return info;
}

}  // namespace Vuderaz::Platform
