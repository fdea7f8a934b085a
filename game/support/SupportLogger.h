#pragma once

#include <string>

#include "platform/analytics/IAnalytics.h"

namespace Rivoze::Support {

// Something that happens to the help, as the log and analytics have it.
struct SupportStep {
    const char* log;
    // What follows "DIRED_CUSTOMER_SUPPORT_".
    const char* event;
    bool isWarning = false;
};

// Tells of the help what happens there.
class SupportLogger {
public:
    explicit SupportLogger(Vuderaz::Platform::Analytics::IAnalytics& analytics) : analytics(analytics) {}

    void Info(const std::string& text) const;
    void Warn(const std::string& text) const;
    void Tell(const SupportStep& step, const Vuderaz::Platform::TextMap& parameters) const;

private:
    Vuderaz::Platform::Analytics::IAnalytics& analytics;
};

}  // namespace Rivoze::Support
