#pragma once

#include <filesystem>
#include <string_view>

namespace Engine {

// Tells after the end of a run what led to it, in one file: who played, the breadcrumbs, what was logged, and
// the signal if the game died by one. Each line is there as soon as it is written. The run before has a file
// beside it, which ends in ".last".
//
// One stands at a time; without it, all that it is told is lost.
class CrashReport {
public:
    explicit CrashReport(const std::filesystem::path& file);
    // The game ended as it should.
    ~CrashReport();
    CrashReport(const CrashReport&) = delete;
    CrashReport& operator=(const CrashReport&) = delete;

    // "breadcrumb: Entered the park". Safe from any thread.
    static void Write(std::string_view kind, std::string_view text);
};

}  // namespace Engine
