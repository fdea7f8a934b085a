#include "game/editor/EditorComponents.h"

#include <nlohmann/json.hpp>

#include "engine/drive/Drive.h"
#include "engine/frame/Runtime.h"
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

void AddEditorCommands(Engine::Drive& drive) {
    drive.Add("cell X Y [X2 Y2]", "draws on the editor's board", [&drive](const Engine::Drive::Words& words) {
        const auto* editor = drive.Game().world.FindOfType<LevelEditorDeluxe>();
        if (!editor) throw std::runtime_error("the editor isn't open");
        const auto pixel = [&](std::size_t at) {
            return editor->Board().PixelOf({words.Int(at), words.Int(at + 1)});
        };
        drive.Stroke(pixel(0), pixel(words.Count() > 2 ? 2 : 0));
        return Engine::Json{{"ok", true}};
    });
}

}  // namespace Rivoze::Source::Match3
