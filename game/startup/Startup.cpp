#include "game/startup/Startup.h"

#include "engine/drive/Commands.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/UiProbe.h"
#include "game/editor/EditorComponents.h"
#include "game/events/EventCommands.h"
#include "game/events/arcade/ArcadeCommands.h"
#include "game/level/LevelCommands.h"
#include "game/park/building/ParkCommands.h"
#include "game/park/news/VisitCommands.h"
#include "game/raid/RaidCommands.h"
#include "game/scenes/SceneCommands.h"
#include "game/startup/GameComponents.h"
#include "game/startup/HandOver.h"
#include "game/startup/LoadingView.h"
#include "game/state/GlobalManager.h"

namespace Game {

void Prepare(Engine::Runtime& runtime) {
    RegisterGameComponents(runtime.componentTypes);
    NoteGaps();
    // First, so that rules that can't be used are found before anything is played.
    GlobalManager::Instance();
    runtime.templates.Make("sound/AudioManager").KeepAcrossScenes();
    runtime.templates.Make("Transitions");
}

void AddCommands(Engine::Commands& commands) {
    // While home is loaded there is nothing to press, unless the player is asked something. Once it stands,
    // the view before it lets fingers through, and goes.
    commands.AddMotionCheck([] {
        const auto* view = Engine::World::Current().FindOfType<LoadingView>();
        return view &&
               (!view->Get<Engine::CanvasGroup>()->blocksRaycasts || Engine::UiProbe().Buttons().empty());
    });
    commands.AddGroup("Dialogs", AddSceneCommands);
    commands.AddGroup("A level", Rivoze::Source::Match3::AddLevelCommands);
    commands.AddGroup("The park", AddParkCommands);
    commands.AddGroup("Neighbours", AddVisitCommands);
    commands.AddGroup("Neighbours", AddRaidCommands);
    commands.AddGroup("The arcade", AddArcadeCommands);
    commands.AddGroup("Live events", AddEventCommands);
    commands.AddGroup("The level editor", Rivoze::Source::Match3::AddEditorCommands);
}

}  // namespace Game
