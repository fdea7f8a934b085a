/*
 * Turns a level's records into a board in passes over all cells, each relying on what the earlier
 * ones left. Pieces come first, then the elements over and under them, and only then are wide ones
 * centred and sprites chosen, since both depend on more than one cell. Spawners, ground, border
 * and hint frames follow. The random candies are rolled last, because that needs a finished board
 * on which swaps can be searched.
 */
#include "game/match3/board/BoardBuilder.h"

#include "engine/draw/SpriteRenderer.h"
#include "game/match3/board/BoardBorder.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardGrid.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/HintTile.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/board/Shuffle.h"
#include "game/match3/board/Spawners.h"
#include "game/match3/board/SwapSearch.h"
#include "game/match3/elements/GiftWrap.h"
#include "game/match3/pieces/SpecialBlock.h"
#include "game/match3/pools/PoolSets.h"

namespace Rivoze::Source::Match3 {

void BoardBuilder::Build() {
    board.grid.Build(*board.level);
    PlacePieces();
    LayElements();
    SetUpWidePieces();
    board.spawners.InitSpawners();
    LayGround();
    BoardBorder(board).Draw();
    PlaceHintFrames();
    RollRandomCandies();
}

void BoardBuilder::PlacePieces() {
    for (GridSpace& cell : board.grid.Cells()) {
        const LevelTile* record = board.level->GetTile(cell.x, cell.y);
        const auto* wide = dynamic_cast<const SpecialBlockTileMulti*>(record);
        // The cells of a wide piece each have a record that names the same root. Only the root
        // makes the piece, or there would be one for each cell.
        if (wide && wide->rootIndex != board.grid.Index(cell.x, cell.y)) continue;
        Tile* tile = board.maker.CreateTileFromLevel(record, cell.x, cell.y);
        auto* block = dynamic_cast<MultiSpecialBlock*>(tile);
        if (!block || !wide) continue;
        block->TakeShape(*wide);
        // All its cells point to the one block, so a hit on any of them finds it. The coords have
        // to be cells of this grid.
        for (const auto [x, y] : wide->coords) board.grid.GetGridSpace(x, y)->tile = block;
    }
}

void BoardBuilder::LayElements() {
    for (GridSpace& cell : board.grid.Cells()) {
        const LevelTile* record = board.level->GetTile(cell.x, cell.y);
        if (!record || !record->elements) continue;
        for (const auto& lying : *record->elements) {
            if (!lying || lying->elementType == ElementType::None) continue;
            // Copied levels lose the layers of their parcels. And a kind that covers pieces can't lie under
            // them: it would be hit from both sides.
            const int usual = LayerOf(lying->elementType);
            // A stored layer counts only if it is set and on the same side of the pieces as the
            // usual one. For a usual layer of 1, a stored 3 stays, while a stored 0 gives way to
            // 1.
            const bool isPossible =
                lying->layer != LevelElement::unsetLayer && (lying->layer > 0) == (usual > 0);
            const int layer = isPossible ? lying->layer : usual;
            const auto* wide = dynamic_cast<const LevelElementMulti*>(lying.get());
            const int index = board.grid.Index(cell.x, cell.y);
            // A further cell of a wide element joins the one at its root, which must have been
            // laid already and on the same layer. Where none is found, the cell goes on below and
            // gets an element of its own.
            if (wide && wide->rootIndex != index && wide->rootIndex >= 0 &&
                wide->rootIndex < static_cast<int>(board.grid.Cells().size())) {
                Element* there = board.grid.Cells()[wide->rootIndex].GetElementAtLayer(layer);
                if (auto* root = dynamic_cast<MultiElement*>(there)) {
                    // Cell and element list each other. The root may know this cell from its own
                    // record, so the coord is added only if it is new.
                    cell.elements.push_back(root);
                    const Coord here{cell.x, cell.y};
                    if (std::ranges::find(root->coords, here) == root->coords.end())
                        root->coords.push_back(here);
                    continue;
                }
            }
            Element& element =
                board.maker.CreateElementTile(lying->elementType, cell.x, cell.y, lying->startHP, layer);
            if (auto* covering = dynamic_cast<MultiElement*>(&element); covering && wide)
                covering->TakeShape(*wide);
            const auto* parcel = dynamic_cast<const LevelGiftWrap*>(lying.get());
            // The colour is known only to the level's record, and decides which candies the wrap
            // takes.
            if (auto* wrap = dynamic_cast<GiftWrap*>(&element); wrap && parcel) wrap->color = parcel->color;
        }
    }
}

void BoardBuilder::SetUpWidePieces() {
    for (const GridSpace& cell : board.grid.Cells()) {
        // A wide block turns up once for each of its cells. That does no harm, as its centre comes
        // from the grid and not from where it stands now. Its depth is kept.
        if (auto* block = dynamic_cast<MultiSpecialBlock*>(cell.tile)) {
            Engine::Vec3 center = block->CenterPoint(board.grid);
            center.z = block->Object().LocalPosition().z;
            block->Object().SetLocalPosition(center);
        }
        // Now that its neighbours stand there.
        if (cell.tile) cell.tile->UpdateSprite();
        for (Element* element : cell.elements) {
            // The elements had to wait for this pass: their coords can still grow until the last
            // cell is laid.
            if (const auto* wide = dynamic_cast<MultiElement*>(element)) {
                Engine::Vec3 center = wide->CenterPoint(board.grid);
                center.z = element->Object().LocalPosition().z;
                element->Object().SetLocalPosition(center);
            }
            element->UpdateSprite();
        }
    }
}

void BoardBuilder::LayGround() {
    constexpr float depth = 5;
    for (const GridSpace& cell : board.grid.Cells()) {
        // Floors and holes get no square, though a frame or border may treat them otherwise: those
        // go by IsOpen.
        if (cell.isFloor || cell.isHole) continue;
        // A chessboard: cell (2, 3) adds up to 5 and is light, (3, 3) to 6 and is dark.
        PooledGameObject& square =
            board.boardPools->Take((cell.x + cell.y) % 2 == 0 ? "DarkTile" : "LightTile");
        Engine::Vec3 place = board.grid.GetTilePosition(cell.x, cell.y);
        place.z = depth;
        square.Object().SetParent(board.boardCenter.Get(), false);
        square.Object().SetLocalPosition(place);
    }
}

void BoardBuilder::PlaceHintFrames() {
    std::vector<HintTile*> frames;
    for (const GridSpace& cell : board.grid.Cells()) {
        if (board.grid.IsOpen(cell.x, cell.y)) continue;
        PooledGameObject& object = board.boardPools->Take("Hint");
        object.Object().SetParent(board.boardCenter.Get(), false);
        object.Object().SetLocalPosition(board.grid.GetTilePosition(cell.x, cell.y));
        HintTile* frame = object.Get<HintTile>();
        if (!frame) continue;
        frame->x = cell.x, frame->y = cell.y;
        // Frames wait hidden on their cells until a hint needs them.
        frame->Hide();
        frames.push_back(frame);
    }
    board.hints.SetFrames(std::move(frames));
}

void BoardBuilder::RollRandomCandies() {
    constexpr int mostRolls = 180;
    std::vector<Coord> open;
    for (const GridSpace& cell : board.grid.Cells()) {
        const auto* record = dynamic_cast<const CandyTile*>(board.level->GetTile(cell.x, cell.y));
        // Covered candies keep the colour they got in PlacePieces.
        if (record && record->type == CandyType::RandomCandy && !cell.IsCovered())
            open.push_back({cell.x, cell.y});
    }
    // A level without such candies stays as it was laid, even if no swap is possible.
    if (open.empty()) return;
    // At least once: only now every cell has all its neighbours.
    int rolls = 0;
    // Rolls at most 180 times. The last roll ends the loop before its swaps are searched, so the
    // search is asked once more below.
    do {
        for (const auto [x, y] : open) {
            // Each of these cells must still hold the piece from PlacePieces or from the last
            // roll, as it is used unchecked.
            board.damage.RemoveTile(*board.grid.GetTile(x, y));
            board.maker.CreateRandomTileFromLevel(x, y);
        }
    } while (++rolls < mostRolls && !board.swapSearch.IsAnyPossible());
    // Few candies seldom lie well by chance.
    if (!board.swapSearch.IsAnyPossible()) board.shuffle.ChangeColors();
}

}  // namespace Rivoze::Source::Match3
