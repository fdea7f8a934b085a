#include "game/editor/EditedLevel.h"

#include "engine/storage/Content.h"
#include "engine/storage/Files.h"
#include "game/match3/level/LevelFile.h"

namespace Rivoze::Source::Match3 {

Engine::Result<> EditedLevel::Open(const std::string& newName) {
    if (!LevelFile::IsPlainName(newName)) return Engine::MakeError("'" + newName + "' can't name a level");
    auto text = Engine::ReadWholeFile(folder / (newName + ".json"));
    if (!text) text = Engine::Content::Current().Text("Levels/" + newName);
    auto opened = std::make_shared<Level>(newName);
    if (text) {
        const auto read = LevelFile::ReadDraft(*text);
        if (!read) return read.error();
        opened = *read;
    }
    name = newName;
    level = std::move(opened);
    steps = {LevelFile::Write(*level)};
    at = 0;
    saved = text ? steps[0] : "";
    return {};
}

bool EditedLevel::TakeStep() {
    std::string text = LevelFile::Write(*level);
    if (text == steps[at]) return false;
    steps.resize(at + 1);
    steps.push_back(std::move(text));
    constexpr std::size_t longest = 500;
    if (steps.size() > longest) steps.erase(steps.begin());
    at = steps.size() - 1;
    return true;
}

void EditedLevel::GoTo(std::size_t step) {
    if (step >= steps.size()) return;
    at = step;
    level = *LevelFile::ReadDraft(steps[at]);
}

std::string EditedLevel::Fault() const {
    const auto read = LevelFile::Read(steps[at]);
    return read ? "" : Engine::Describe(read.error());
}

Engine::Result<> EditedLevel::Save() {
    if (const std::string fault = Fault(); !fault.empty()) return Engine::MakeError(fault);
    const Engine::Result<> written = Engine::WriteWholeFile(folder / (name + ".json"), steps[at] + '\n');
    if (written) saved = steps[at];
    return written;
}

void EditedLevel::Discard() {
    if (saved.empty()) return;
    level = *LevelFile::ReadDraft(saved);
    TakeStep();
}

void EditedLevel::Paste(const std::string& copied) {
    if (copied.empty()) return;
    const std::string id = level->id;
    level = *LevelFile::ReadDraft(copied);
    level->id = id;
    TakeStep();
}

}  // namespace Rivoze::Source::Match3
