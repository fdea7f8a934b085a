#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Result.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

// The level that the editor works on. Every step can be taken back, and what its file holds is never lost on
// the way.
class EditedLevel {
public:
    // Levels are kept in a folder. Those that aren't there are looked for among the game's content.
    explicit EditedLevel(std::filesystem::path folder) : folder(std::move(folder)) {}
    void KeepIn(const std::filesystem::path& newFolder) { folder = newFolder; }

    // Opens the level of that name, or begins it. An error, which changes nothing, for a name that can't be a
    // file's and for a file that is broken.
    Engine::Result<> Open(const std::string& newName);
    const std::string& Name() const { return name; }
    const Level& Get() const { return *level; }

    // What `edit` does to the level is one step; one that changed nothing is none. Tells whether it was.
    template <class Edit>
    bool Change(Edit edit) {
        edit(*level);
        return TakeStep();
    }
    // While a finger moves: many changes are one step, which ends with the next `Change`.
    template <class Edit>
    void Sketch(Edit edit) {
        edit(*level);
    }

    bool CanUndo() const { return at > 0; }
    bool CanRedo() const { return at + 1 < steps.size(); }
    void Undo() { GoTo(at - 1); }
    void Redo() { GoTo(at + 1); }

    bool IsSaved() const { return steps[at] == saved; }
    bool HasFile() const { return !saved.empty(); }
    // Why the game would refuse it; nothing when it can be played.
    std::string Fault() const;
    // Refused while it has a fault.
    Engine::Result<> Save();
    // Back to what is in its file, as one more step.
    void Discard();

    // All but its name can be put into another level.
    const std::string& Copy() const { return steps[at]; }
    void Paste(const std::string& copied);

private:
    void GoTo(std::size_t step);
    bool TakeStep();

    std::filesystem::path folder;
    std::string name;
    std::shared_ptr<Level> level;
    // As its file would hold it after each step, and which of them is seen.
    std::vector<std::string> steps;
    std::size_t at = 0;
    std::string saved;
};

}  // namespace Rivoze::Source::Match3
