/*
 * Makes the editor's components known to the engine and adds the command that draws on its board.
 * The command names cells; the open editor's board turns them into pixels, between which
 * Engine::Stroke then moves.
 */
#include "game/editor/EditorComponents.h"

#include "engine/drive/Commands.h"
#include "engine/drive/Stroke.h"
#include "engine/scene/World.h"
#include "game/editor/BrushPanel.h"
#include "game/editor/GoalsPanel.h"
#include "game/editor/LevelEditorDeluxe.h"
#include "game/editor/LevelPanel.h"
#include "game/editor/MatchValidation.h"
#include "game/editor/MovesPanel.h"
#include "game/editor/SpawnerPanel.h"

namespace Rivoze::Source::Match3 {

void RegisterEditorComponents(Engine::ComponentTypes& types) {
    types.AddAll<BrushPanel, Choice, Choices, EditorBoard, GoalsPanel, LevelEditorDeluxe, LevelPanel, ListRow,
                 MatchValidation, MoveRow, MovesPanel, ShortField, SpawnerMark, SpawnerPanel, Stepper>();
}

namespace {

Engine::Task<> DrawOnBoard(Engine::Words words) {
    const auto* editor = Engine::World::Current().FindOfType<LevelEditorDeluxe>();
    if (!editor) throw std::runtime_error("the editor isn't open");
    const auto pixel = [&](std::size_t at) {
        return editor->Board().PixelOf({words.Int(at), words.Int(at + 1)});
    };
    // With two numbers the stroke ends where it began, which touches one cell. With four, the
    // words from index 2 on name the cell where it ends.
    co_await Engine::Stroke(pixel(0), pixel(words.Count() > 2 ? 2 : 0));
}

}  // namespace

void AddEditorCommands(Engine::Commands& commands) {
    commands.Add("cell X Y [X2 Y2]",
                 "draws on the editor's board; cells are counted from its lower left, from 0", DrawOnBoard);
}

}  // namespace Rivoze::Source::Match3
