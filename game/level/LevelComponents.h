#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Rivoze::Source::Match3 {

// What the data of levels may name: the scene, the board, its pieces and all that flies over it.
void RegisterLevelComponents(Engine::ComponentTypes& types);
void RegisterPopupComponents(Engine::ComponentTypes& types);

}  // namespace Rivoze::Source::Match3
