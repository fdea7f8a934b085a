#pragma once

#include <string>

namespace Vuderaz::Platform {

// Something that the service is told: its token there, and what the player paid, if anything.
struct AdjustEvent {
    std::string token;
    double revenue = 0;
    std::string currency{};
};

// The attribution service before Singular. It reports nothing any more, and says so once to
// whoever still calls it.
class Adjust {
public:
    void LogEvent(const std::string&) const { Warn(); }
    void LogEvent(const AdjustEvent&) const { Warn(); }
    // The game is opened by a link.
    void AppWillOpen(const std::string&) const { Warn(); }

private:
    void Warn() const;

    mutable bool hasWarned = false;
};

}  // namespace Vuderaz::Platform
