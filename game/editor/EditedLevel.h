#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Result.h"
#include "game/editor/BoardSize.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

// The level that the editor works on. Every step can be taken back, and what its file holds is never lost on
// the way. Nor is what hasn't been saved: whoever opens another level finds all as it was when they come
// back.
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
    // What a smaller board cuts off comes back with a larger one.
    void Resize(int width, int height);

    bool CanUndo() const { return work->at > 0; }
    bool CanRedo() const { return work->at + 1 < work->steps.size(); }
    void Undo() { GoTo(work->at - 1); }
    void Redo() { GoTo(work->at + 1); }

    bool IsSaved() const { return work->IsSaved(); }
    bool HasFile() const { return !work->saved.empty(); }
    // Why the game would refuse it; nothing when it can be played.
    std::string Fault() const;
    // Refused while it has a fault.
    Engine::Result<> Save();
    // Back to what is in its file, as one more step.
    void Discard();

    // All but its name can be put into another level.
    const std::string& Copy() const { return work->steps[work->at].text; }
    void Paste(const std::string& copied);

    // The levels of this run that aren't saved, as their files would hold them. They can be taken up again in
    // another run.
    std::map<std::string, std::string> Unsaved() const;
    void TakeUp(const std::string& levelName, const std::string& text);

private:
    struct Step {
        // As its file would hold it.
        std::string text;
        BoardSize size = {};
    };
    // What was done to one level.
    struct Work {
        std::vector<Step> steps;
        std::size_t at = 0;  // which of them is seen
        std::string saved;

        bool IsSaved() const { return steps[at].text == saved; }
    };

    void GoTo(std::size_t step);
    bool TakeStep();
    // By one of which no smaller board has cut anything.
    void Replace(std::shared_ptr<Level> other);

    std::filesystem::path folder;
    std::string name;
    std::shared_ptr<Level> level;
    BoardSize size;
    std::map<std::string, Work> works;
    Work* work = nullptr;  // of the open level
};

}  // namespace Rivoze::Source::Match3
