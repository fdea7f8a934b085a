/*
 * Keeps the levels being edited by name, each as a list of texts to step back and forth through.
 * The level that is painted on is read from the current text, and a change counts only once
 * TakeStep has written it down. Each step also carries what the board's size changes have cut off,
 * so that going back restores both. Checking and saving go by the current step, not by the level
 * itself.
 */
#include "game/editor/EditedLevel.h"

#include "engine/core/Format.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"
#include "game/editor/BoardPainter.h"
#include "game/match3/level/LevelFile.h"

namespace Rivoze::Source::Match3 {

Engine::Result<> EditedLevel::Open(const std::string& newName) {
    if (!LevelFile::IsPlainName(newName)) return Engine::MakeError("'" + newName + "' can't name a level");
    auto text = Engine::ReadWholeFile(folder / (newName + ".json"));
    // The file in the folder comes before the game's content; without either, a new level begins.
    // A damaged one returns before anything of the open level is touched.
    if (!text) text = Engine::Content::Current().Text("Levels/" + newName);
    auto opened = std::make_shared<Level>(newName);
    if (text) {
        const auto read = LevelFile::ReadDraft(*text);
        if (!read)
            return Engine::MakeError("Level " + newName + " is damaged: " + Engine::Describe(read.error()));
        opened = *read;
    }
    const std::string current = LevelFile::Write(*opened);
    const auto [known, isNew] = works.try_emplace(newName);
    Work& newWork = known->second;
    // Its file may have changed since.
    if (isNew || (newWork.IsSaved() && text && newWork.saved != current)) newWork = {{{current}}};
    // Set only after the comparison above, which needs the old text. Empty means that there is
    // nothing to go back to.
    newWork.saved = text ? current : "";
    name = newName;
    work = &newWork;
    GoTo(work->at);
    return {};
}

bool EditedLevel::TakeStep() {
    std::string text = LevelFile::Write(*level);
    if (text == Copy()) return false;
    // Steps that were undone are dropped: at step 3 of 0 to 6, steps 0 to 3 stay and the new one
    // is 4.
    work->steps.resize(work->at + 1);
    work->steps.push_back({std::move(text), size});
    constexpr std::size_t longest = 500;
    // The oldest goes first, so the current step is at most 499.
    if (work->steps.size() > longest) work->steps.erase(work->steps.begin());
    work->at = work->steps.size() - 1;
    return true;
}

void EditedLevel::GoTo(std::size_t step) {
    // The number has no sign, so one step before 0 wraps around to a huge one and is ignored as
    // well.
    if (step >= work->steps.size()) return;
    work->at = step;
    level = *LevelFile::ReadDraft(Copy());
    size = work->steps[step].size;
}

void EditedLevel::Replace(std::shared_ptr<Level> other) {
    level = std::move(other);
    // What the old board lost must not come back on another one.
    size = {};
    TakeStep();
}

void EditedLevel::Resize(int width, int height) {
    size.Change(*level, width, height);
    TakeStep();
}

std::string EditedLevel::Fault() const {
    const auto read = LevelFile::Read(Copy());
    if (!read) return Engine::Describe(read.error());
    // The game lets sweets stand in the hole.
    const Level& checked = **read;
    for (std::size_t i = 0; i < checked.tiles.size(); ++i) {
        const int index = static_cast<int>(i);
        if (checked.spawners[i] && IsGround(checked.tiles[i].get()))
            return Engine::Format("a spawner stands in the hole of column {0}, row {1}",
                                  index % checked.width + 1, index / checked.width + 1);
    }
    return "";
}

Engine::Result<> EditedLevel::Save() {
    // Drafts may have faults, but none is written to the file.
    if (const std::string fault = Fault(); !fault.empty()) return Engine::MakeError(fault);
    const Engine::Result<> written = Engine::WriteForEverybody(folder / (name + ".json"), Copy() + '\n');
    if (written) work->saved = Copy();
    return written;
}

void EditedLevel::Discard() {
    if (work->saved.empty()) return;
    // This is a step like others, so it can be undone.
    Replace(*LevelFile::ReadDraft(work->saved));
}

void EditedLevel::Paste(const std::string& copied) {
    if (copied.empty()) return;
    const auto other = *LevelFile::ReadDraft(copied);
    // Before Replace, which writes the level down at once.
    other->id = level->id;
    Replace(other);
}

std::map<std::string, std::string> EditedLevel::Unsaved() const {
    std::map<std::string, std::string> unsaved;
    for (const auto& [levelName, done] : works) {
        // A level that was only begun is nothing to keep.
        const bool isUntouched = done.saved.empty() && done.at == 0;
        if (!done.IsSaved() && !isUntouched) unsaved[levelName] = done.steps[done.at].text;
    }
    return unsaved;
}

void EditedLevel::TakeUp(const std::string& levelName, const std::string& text) {
    const auto read = LevelFile::ReadDraft(text);
    // The text is read first, so a bad one doesn't switch levels. It becomes a step on top of what
    // Open found.
    if (read && Open(levelName)) Replace(*read);
}

}  // namespace Rivoze::Source::Match3
