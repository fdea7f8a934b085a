#include "engine/core/Journal.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

#include "engine/core/CrashReport.h"

namespace Engine {

Journal& Journal::Instance() {
    static Journal journal;
    return journal;
}

void Journal::Write(Kind kind, std::string text) {
    const bool explainsCrashes = kind == Kind::Breadcrumb || kind == Kind::Log || kind == Kind::Error;
    if (explainsCrashes) CrashReport::Write(NameOf(kind), text);
    std::lock_guard lock(mutex);
    if (echo && (kind == Kind::Log || kind == Kind::Error)) {
        // A record that lies below the text as JSON is for those who look into the log.
        const std::size_t told = std::min(text.find("\n{"), text.size());
        std::fprintf(stderr, "%s%.*s\n", kind == Kind::Error ? "error: " : "", static_cast<int>(told),
                     text.c_str());
    }
    if (entries.size() == longest) entries.pop_front();
    entries.push_back({kind, std::move(text)});
}

std::vector<Journal::Entry> Journal::TakeNew() {
    std::lock_guard lock(mutex);
    std::vector<Entry> taken(std::make_move_iterator(entries.begin()),
                             std::make_move_iterator(entries.end()));
    entries.clear();
    return taken;
}

void Journal::Reset() {
    std::lock_guard lock(mutex);
    entries.clear();
    echo = true;
}

void Journal::SetEcho(bool on) {
    std::lock_guard lock(mutex);
    echo = on;
}

std::string_view Journal::NameOf(Kind kind) {
    switch (kind) {
        case Kind::Breadcrumb: return "breadcrumb";
        case Kind::Log: return "log";
        case Kind::Error: return "error";
        case Kind::Sound: return "sound";
        case Kind::Haptic: return "haptic";
        case Kind::Analytics: return "analytics";
        case Kind::Server: return "server";
    }
    return "log";
}

void Log(std::string text) { Journal::Instance().Write(Journal::Kind::Log, std::move(text)); }
void LogWarning(std::string text) { Journal::Instance().Write(Journal::Kind::Log, std::move(text)); }
void LogError(std::string text) { Journal::Instance().Write(Journal::Kind::Error, std::move(text)); }
void Breadcrumb(std::string text) { Journal::Instance().Write(Journal::Kind::Breadcrumb, std::move(text)); }

}  // namespace Engine
