#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// What the game says about itself: its log, the breadcrumbs that explain a crash, and what it asked of the
// outside world. Safe from any thread.
class Journal {
public:
    enum class Kind { Breadcrumb, Log, Error, Sound, Haptic, Analytics, Server };
    struct Entry {
        Kind kind;
        std::string text;
    };

    // One for the whole process, since a log line may come from anywhere.
    static Journal& Instance();

    void Write(Kind kind, std::string text);
    // What was written since the last call, oldest first.
    std::vector<Entry> TakeNew();
    // Back to a fresh process, for tests.
    void Reset();

    // Errors and log lines also go to the terminal unless this is off.
    void SetEcho(bool on);

    static std::string_view NameOf(Kind kind);

private:
    // A game left running must not fill the memory with what nobody reads.
    static constexpr std::size_t longest = 20'000;

    std::mutex mutex;
    std::deque<Entry> entries;
    bool echo = true;
};

void Log(std::string text);
void LogWarning(std::string text);
void LogError(std::string text);
void Breadcrumb(std::string text);

}  // namespace Engine
