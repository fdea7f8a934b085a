/*
 * Writes text to a file and, when that fails, tries again each second in the background. The
 * function that makes the text is kept rather than the text, so a retry writes what holds at that
 * time.
 */
#include "platform/core/FilePersistency.h"

#include <system_error>

#include "engine/async/Waits.h"
#include "engine/core/Journal.h"

namespace Vuderaz::Platform {

namespace fs = std::filesystem;

namespace {

Engine::Result<> WriteNow(const fs::path& path, const FilePersistency::MakeText& makeText,
                          FilePersistency::WriteFile write = Engine::WriteWholeFile) {
    const Engine::Result<std::string> text = makeText();
    return text ? write(path, *text) : text.error();
}

}  // namespace

std::optional<std::string> FilePersistency::ReadText() const { return Engine::ReadWholeFile(path); }

Engine::Result<> FilePersistency::WriteText(MakeText makeText, WriteFile write) const {
    Engine::Result<> written = WriteNow(path, makeText, write);
    const bool wasBehind = IsBehind();
    *unwritten = written ? nullptr : std::move(makeText);
    // A retry loop starts when a failure follows a good state; a further failure just swaps the
    // function that the running loop picks up.
    if (IsBehind() && !wasBehind) WriteLater(path, unwritten);
    return written;
}

// Holds the function weakly between tries, so the loop ends once its owner is gone or nothing is
// left to write.
Engine::Task<> FilePersistency::WriteLater(fs::path path, std::weak_ptr<MakeText> unwritten) {
    while (true) {
        co_await Engine::Seconds(1);
        const std::shared_ptr<MakeText> makeText = unwritten.lock();
        if (!makeText || !*makeText) co_return;
        if (WriteNow(path, *makeText)) *makeText = nullptr;
    }
}

// The waiting text is dropped first, or a retry would bring the file back.
void FilePersistency::Delete() const {
    *unwritten = nullptr;
    std::error_code ignored;
    fs::remove(path, ignored);
}

void FilePersistency::PutAside(const Engine::Exception& reason) const {
    fs::path aside = path;
    // Appended to the whole name: save.json becomes save.json.damaged.
    aside += ".damaged";
    std::error_code ignored;
    fs::rename(path, aside, ignored);
    Engine::LogError("The file " + path.filename().string() +
                     " is damaged and was put aside: " + Engine::Describe(reason));
}

}  // namespace Vuderaz::Platform
