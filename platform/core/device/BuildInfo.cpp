/*
 * Turns lines of "Key: value" into a BuildInfo and back, and works out whether the build number
 * changed since the previous run. One table ties each key to its member, and both Parse and
 * ToString go by it. Load joins two pieces of content for Parse; LastRun compares the loaded
 * number with the one in the preferences.
 */
#include "platform/core/device/BuildInfo.h"

#include <algorithm>
#include <array>
#include <optional>

#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "engine/storage/Content.h"
#include "engine/storage/PreferenceStore.h"

namespace Vuderaz::Platform {
namespace {

// Takes the next line off the text.
std::string_view TakeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find_first_of("\r\n"));
    // Of "\r\n" only the "\r" goes, so the next call returns an empty line, which Parse skips for
    // want of a colon.
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    return line;
}

std::string Trimmed(std::string_view text) {
    const std::size_t from = std::min(text.find_first_not_of(" \t"), text.size());
    // For two blanks, from is 2 and the count 0 - 2 wraps to a huge one, which substr cuts down to
    // nothing.
    return std::string(text.substr(from, text.find_last_not_of(" \t") + 1 - from));
}

// A row sets either text or flag; Parse and ToString look at text first.
struct Line {
    std::string_view key;
    std::string BuildInfo::*text = nullptr;
    bool BuildInfo::*flag = nullptr;
};
constexpr std::array<Line, 8> lines{{{"AppVersion", &BuildInfo::appVersion},
                                     {"BuildNumber", &BuildInfo::buildNumber},
                                     {"BuildDate", &BuildInfo::buildDate},
                                     {"IsRetail", nullptr, &BuildInfo::isRetail},
                                     {"IsDezoDevelopment", nullptr, &BuildInfo::isDevelopment},
                                     {"CompanyName", &BuildInfo::companyName},
                                     {"ProductName", &BuildInfo::productName},
                                     {"iPhoneBundleIdentifier", &BuildInfo::bundleIdentifier}}};

std::optional<bool> AsFlag(std::string_view text) {
    const std::string small = Engine::ToLower(text, "");
    if (small == "true") return true;
    if (small == "false") return false;
    return std::nullopt;
}

}  // namespace

BuildInfo BuildInfo::Load() {
    const Engine::Content& content = Engine::Content::Current();
    // The two are joined as they stand, so the first must end its last line for the date to be
    // read apart.
    const std::optional<std::string> text = content.Text("BuildInfo");
    // Nobody writes the date by hand.
    return text ? Parse(*text + content.Text("BuildDate").value_or("")) : BuildInfo();
}

BuildInfo BuildInfo::Parse(std::string_view text) {
    BuildInfo info;
    if (text.empty()) return info;
    if (TakeLine(text) != "[BuildInfo]") {
        Engine::LogError("Not a BuildInfo");
        return info;
    }
    while (!text.empty()) {
        const std::string_view written = TakeLine(text);
        const std::size_t colon = written.find(':');
        const auto line = std::ranges::find(lines, written.substr(0, colon), &Line::key);
        // Without a colon the whole line was looked up, so even a bare "IsRetail" is turned away
        // here.
        if (colon == written.npos || line == lines.end()) continue;
        std::string value = Trimmed(written.substr(colon + 1));
        if (line->text) {
            info.*line->text = std::move(value);
        } else if (const std::optional<bool> flag = AsFlag(value)) {
            info.*line->flag = *flag;
        } else {
            Engine::LogError("BuildInfo: " + std::string(line->key) + " is neither True nor False");
            // Drops what was read so far too, whereas unknown keys are merely passed over.
            return {};
        }
    }
    return info;
}

std::string ToString(const BuildInfo& info) {
    std::string text = "[BuildInfo]\n";
    for (const Line& line : lines) {
        text += std::string(line.key) + ": ";
        text += line.text ? info.*line.text : info.*line.flag ? "True" : "False";
        text += '\n';
    }
    return text;
}

void LastRun::WhenCreated() {
    Singleton::WhenCreated();
    constexpr const char* key = "LastRunBuildNumber";
    Engine::PreferenceStore& preferences = Engine::PreferenceStore::Current();
    // Read before Set replaces it, so this stays the previous run's number. A first run finds none
    // and counts as changed.
    buildNumber = preferences.Get(key, "");
    const std::string current = BuildInfo::Load().buildNumber;
    if (current.empty()) return;
    hasChanged = current != buildNumber;
    preferences.Set(key, current);
}

}  // namespace Vuderaz::Platform
