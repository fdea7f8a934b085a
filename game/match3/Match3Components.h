/*
 * Declares the functions that register match-3 components, split into board, pieces and blockers.
 */
#pragma once

namespace Engine {
class ComponentTypes;
}

namespace Rivoze::Source::Match3 {

void RegisterBoardComponents(Engine::ComponentTypes& types);
void RegisterPieceComponents(Engine::ComponentTypes& types);
void RegisterBlockerComponents(Engine::ComponentTypes& types);

}  // namespace Rivoze::Source::Match3
