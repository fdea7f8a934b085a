#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Singleton.h"
#include "game/editor/BoardPainter.h"
#include "game/editor/EditedLevel.h"
#include "game/editor/Palette.h"
#include "game/state/Stored.h"

namespace Rivoze::Source::Match3 {

class GameScene;

// What one works on in the editor, whichever scene is on: the level, the brush, and the spawner whose content
// is seen. It stays while the level is played, and brings the player back.
class EditorSession : public Engine::Singleton<EditorSession> {
public:
    EditorSession();

    EditedLevel level;
    Brush brush;
    const std::vector<PalettePage> palette = MakePalette();
    const PaletteEntry* BrushEntry() const { return FindEntry(palette, brush.type, brush.detail); }
    void TakeBrush(const PaletteEntry& entry);
    // Other parts of it: its size, its colour.
    template <class Edit>
    void ChangeBrush(Edit edit) {
        edit(brush);
        ShowBrush();
    }

    // Whoever shows any of this looks again.
    Engine::Event<> changed;
    // Something to tell in a line.
    Engine::Event<const std::string&> said;

    // --- The level

    // Levels are kept in that folder from now on; else they lie among the player's own files. Without a name
    // the last one opens. Throws when the one that was named is damaged: nobody is to write over it what was
    // meant for another.
    void Begin(const std::filesystem::path& folder, const std::string& name);
    void Open(const std::string& name);
    // The next one by number, up or down. Beyond the last a new one begins.
    void OpenNeighbour(int step);
    template <class Edit>
    void Change(Edit edit) {
        level.Change(edit);
        Refresh();
    }
    void Resize(int width, int height) { level.Resize(width, height), Refresh(); }
    void Undo() { level.Undo(), Refresh(); }
    void Redo() { level.Redo(), Refresh(); }
    bool Save();
    void Discard() { level.Discard(), Refresh(); }
    void Copy() { copied = level.Copy(), said("Copied level " + level.Name()); }
    void Paste() { level.Paste(copied), Refresh(); }

    // --- The spawner that was touched last; none when there is none any more

    const LevelSpawner* Spawner() const;
    // Its index in the level as it is now; -1 without one.
    int SpawnerCell() const;
    void ChooseSpawner(Coord cell) { chosenSpawner = cell, changed(); }

    // --- Playing it

    // As it is now, saved or not. Nothing that happens there counts for the player, and the end leads back
    // here.
    void Play();
    // Makes the recorded moves again: of this level, or of the whole set that lies among the content.
    void Validate(bool isWholeSet);
    // Of this level a hundred times, at a hundred times the pace.
    void ValidateOften();
    // How the last game ended, or why another level is open, until somebody reads it.
    std::string TakeNews() { return std::exchange(news, ""); }
    // Writes the moves of the last game into the level, for tools that make them again.
    void KeepMoves();
    void ForgetMoves();

private:
    void OpenLast();
    void ShowBrush();
    void TakeUpBrush();
    void Refresh();
    void FollowScene(const std::string& scene);
    void BeginTrial(GameScene& scene);
    void BeginValidation(GameScene& scene);
    // For the next run.
    void KeepUnsaved();
    void TakeUpUnsaved();

    std::string copied, news;
    std::optional<Coord> chosenSpawner;
    bool isPlaying = false;
    std::vector<std::string> toValidate;
    bool isQuick = false;
    std::vector<RecordedSwap> lastMoves;
    Game::Stored<std::string> lastLevel{"lastEditedLevel", "1"};
    Game::Stored<int> lastBrushType{"lastBrushTypeIndex"},
        lastBrushDetail{"lastBrushDetailIndex", static_cast<int>(CandyType::RandomCandy)},
        lastBrushMode{"lastBrushModeIndex"}, lastBrushHealth{"lastBrushHealthValue", 1};
    // By their names.
    Game::Stored<std::string> unsavedLevels{"unsavedLevels", ""};
};

}  // namespace Rivoze::Source::Match3
