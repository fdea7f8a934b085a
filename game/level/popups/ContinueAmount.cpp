/*
 * Writes the amount once, on creation, from the board's moves; without a current GameScene the
 * text stays as it is.
 */
#include "game/level/popups/ContinueAmount.h"

#include "engine/core/Format.h"
#include "engine/ui/Label.h"
#include "game/level/GameScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelMoves.h"
#include "localization/LocalizedText.h"

namespace Rivoze::Source::Match3 {

void ContinueAmount::WhenCreated() {
    const auto* const scene = dynamic_cast<const GameScene*>(Game::BaseScene::CurrentScene.Get());
    if (!scene) return;
    const GameBoard& board = *scene->gameBoard;
    const int amount = board.moves.ContinueAmount();
    // Without a moves key the object needs a Label, and 5 reads "+5" on timed levels too. With a
    // key it needs a LocalizedText.
    if (moves.empty()) return Get<Engine::Label>()->SetText(Engine::Format("+{0}", amount));
    const bool isTimed = board.level->limitType == LimitType::Time;
    Get<Vuderaz::Localization::LocalizedText>()->SetText(isTimed ? seconds : moves, amount);
}

}  // namespace Rivoze::Source::Match3
