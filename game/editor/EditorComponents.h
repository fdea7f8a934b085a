#pragma once

namespace Engine {
class ComponentTypes;
class Commands;
}  // namespace Engine

namespace Rivoze::Source::Match3 {

void RegisterEditorComponents(Engine::ComponentTypes& types);

// cell X Y [X2 Y2]: touches a cell of the edited board, or draws a stroke to another one
void AddEditorCommands(Engine::Commands& commands);

}  // namespace Rivoze::Source::Match3
