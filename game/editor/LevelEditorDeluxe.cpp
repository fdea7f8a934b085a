/*
 * Joins the board, the finger, the keys and the buttons to the EditorSession. Each frame
 * FollowFinger and then HearKeys turn input into calls on the session; its `changed` comes back as
 * Refresh, which rebuilds the board only when the level's text differs from shownLevel. A stroke
 * runs from strokeBegan over Touch to EndStroke: Touch paints with Sketch and shows the board
 * itself, and EndStroke closes the stroke with one Change, so that a single undo takes all of it
 * back.
 */
#include "game/editor/LevelEditorDeluxe.h"

#include <utility>

#include "engine/core/Format.h"
#include "engine/ui/Input.h"
#include "engine/ui/Interface.h"
#include "game/scenes/Transition.h"

namespace Rivoze::Source::Match3 {

using Engine::Input;

void LevelEditorDeluxe::FirstFrame() {
    const Engine::Handle<LevelEditorDeluxe> self(this);
    Session().changed.Subscribe(self, [this] { Refresh(); });
    Session().said.Subscribe(self, [this](const std::string& text) { Say(text); });
    std::vector<Choices::Offer> offers;
    // In the order of EditorBoard::Filter, for `pressed` brings the index that is cast to it:
    // Pieces is 3 in both.
    for (const char* name : {"All", "Board", "Under", "Pieces", "Over", "Spawners"})
        offers.push_back({std::string("Show") + name, {}, name});
    filters->Show(offers);
    filters->pressed.Subscribe(self, [this](int at) {
        filter = static_cast<EditorBoard::Filter>(at);
        ShowBoard();
        Refresh();
    });
    Say(Session().TakeNews());
    ShowBoard();
    Refresh();
}

void LevelEditorDeluxe::EveryFrame() {
    FollowFinger();
    // What is typed into a field is no command, nor is the key that ends it.
    const bool isTyping = Engine::Interface::Current().IsTyping();
    // wasTyping has to be renewed each frame, so the exchange comes first. In the frame where a
    // Return has ended the typing it is still true, and that Return doesn't save the level.
    if (!std::exchange(wasTyping, isTyping) && !isTyping) HearKeys();
}

void LevelEditorDeluxe::Refresh() {
    const EditedLevel& level = Session().level;
    // A change of the brush comes here too and leaves the board as it is.
    if (shownLevel != level.Copy()) ShowBoard();
    board->ChooseSpawner(Session().SpawnerCell());
    filters->Mark(static_cast<int>(filter));
    const bool isSaved = level.IsSaved();
    const std::string fault = level.Fault();
    state->SetText(!fault.empty() ? "Can't be played yet" : isSaved ? "Saved" : "Changes not saved");
    unsaved->SetActive(!isSaved);
    saveButton->SetInteractable(!isSaved);
    // Without a file there is nothing to go back to.
    discardButton->SetInteractable(!isSaved && level.HasFile());
    undoButton->SetInteractable(level.CanUndo());
    redoButton->SetInteractable(level.CanRedo());
}

void LevelEditorDeluxe::ShowBoard() {
    shownLevel = Session().level.Copy();
    board->Show(Session().level.Get(), filter);
    board->ChooseSpawner(Session().SpawnerCell());
}

void LevelEditorDeluxe::Say(const std::string& text) { message->SetText(text); }

void LevelEditorDeluxe::Play() { Session().Play(); }

void LevelEditorDeluxe::GoHome() { Game::Transition::LoadLevel("BusinessScene", 0.6f, {1, 1, 1, 1}); }

// --- Fingers

void LevelEditorDeluxe::FollowFinger() {
    const Engine::Pointer& finger = Input::Current().Primary();
    const Coord cell = board->CellAt(finger.position);
    const Level& level = Session().level.Get();
    const bool isOnBoard = level.Contains(cell.x, cell.y) && !finger.onInterface;
    board->PointAt(isOnBoard ? std::optional(cell) : std::nullopt);
    place->SetText(isOnBoard ? Engine::Format("Column {0}, row {1}", cell.x + 1, cell.y + 1) : "");

    if (Input::Current().PressBeganBesideInterface()) {
        Say("");
        strokeBegan = cell;
        // The marks above the board are those of its top row.
        const bool isMark = cell.y == level.height && level.Contains(cell.x, level.height - 1);
        // Spawners are touched, not painted in a stroke: strokeBegan is emptied, or the next
        // frames would go on to Touch.
        if (isMark || Session().brush.type == BrushType::Spawner) {
            strokeBegan.reset();
            return TouchSpawner(isMark ? Coord{cell.x, cell.y - 1} : cell);
        }
        if (finger.button != Engine::PointerButton::Primary) {
            strokeBegan.reset();
            return TakeUp(cell);
        }
    }
    if (!strokeBegan) return;
    if (finger.IsDown()) {
        Touch(cell);
    } else {
        EndStroke();
    }
}

void LevelEditorDeluxe::Touch(Coord cell) {
    // A finger that rests would otherwise paint its cell anew in every frame. Back on a cell after
    // another one, it paints again.
    if (lastTouched == cell || !Session().level.Get().Contains(cell.x, cell.y)) return;
    lastTouched = cell;
    const Brush& brush = Session().brush;
    // lastTouched has moved on by now, so EndStroke knows where the machine ends.
    if (brush.IsBlock(SpecialBlockType::ConfettiMachine)) return;
    bool fits = true;
    Session().level.Sketch([&](Level& level) { fits = BoardPainter(level).Paint(brush, cell); });
    // Told for the first cell only; a stroke may well pass over cells where the brush doesn't fit.
    if (!fits && strokeBegan == cell) Say("It doesn't fit there");
    ShowBoard();
}

void LevelEditorDeluxe::EndStroke() {
    // FollowFinger comes here only with a stroke begun, so there is a value. `ended` has none when
    // the finger touched no cell of the level.
    const Coord began = *std::exchange(strokeBegan, std::nullopt);
    const auto ended = std::exchange(lastTouched, std::nullopt);
    const Brush& brush = Session().brush;
    // Called with any brush, for it makes one step of what Touch has sketched: five cells drawn
    // over are one undo.
    Session().Change([&](Level& level) {
        // It is as long as the stroke.
        if (brush.IsBlock(SpecialBlockType::ConfettiMachine) && ended &&
            !BoardPainter(level).PaintConfettiMachine(brush, began, *ended))
            Say("It doesn't fit there");
    });
}

void LevelEditorDeluxe::TouchSpawner(Coord cell) {
    const Level& level = Session().level.Get();
    if (!level.Contains(cell.x, cell.y)) return;
    const Brush& brush = Session().brush;
    const BrushMode mode = brush.mode;
    // A touch on a mark with another brush counts as Add, which chooses the spawner there or makes
    // one.
    const auto way = brush.type == BrushType::Spawner ? brush.Is<SpawnerBrush>() : SpawnerBrush::Add;
    if (way == SpawnerBrush::Erase)
        return Session().Change([&](Level& changed) { BoardPainter(changed).EraseSpawner(mode, cell); });
    if (!level.spawners[level.Index(cell.x, cell.y)] || way == SpawnerBrush::Copy) {
        // A new one is like the one that was chosen.
        const LevelSpawner like = Session().Spawner() ? *Session().Spawner() : LevelSpawner(cell.x, cell.y);
        // `like` is a copy, since Spawner() points into the level that is changed here. The Copy
        // brush leaves the choice alone, so one spawner can be put down many times.
        Session().Change([&](Level& changed) { BoardPainter(changed).PaintSpawner(like, mode, cell); });
        if (way == SpawnerBrush::Copy) return;
    }
    Session().ChooseSpawner(cell);
}

void LevelEditorDeluxe::TakeUp(Coord cell) {
    const LevelTile* tile = Session().level.Get().GetTile(cell.x, cell.y);
    const auto take = [&](BrushType type, auto kind) {
        if (const PaletteEntry* entry = FindEntry(Session().palette, type, static_cast<int>(kind)))
            Session().TakeBrush(*entry);
    };
    // These tests don't exclude each other, and a null tile passes none of them.
    if (const auto* candy = dynamic_cast<const CandyTile*>(tile)) take(BrushType::Candy, candy->type);
    if (const auto* powerup = dynamic_cast<const PowerupTile*>(tile)) take(BrushType::Powerup, powerup->type);
    if (const auto* block = dynamic_cast<const SpecialBlockTile*>(tile)) {
        take(BrushType::SpecialBlock, block->type);
        if (block->type == SpecialBlockType::DuckTarget)
            Session().ChangeBrush([&](Brush& brush) { brush.group = block->groupNumber; });
    }
    if (const auto* jellyfish = dynamic_cast<const JellyfishTileMulti*>(tile))
        Session().ChangeBrush([&](Brush& brush) { brush.color = jellyfish->color; });
    if (const auto* goal = dynamic_cast<const MovingGoalLevelTile*>(tile))
        take(BrushType::MovingGoal, goal->type);
    // Comes last, because TakeBrush sets the usual health of the kind, which would replace that of
    // the tile.
    if (const auto* living = dynamic_cast<const LevelTileWithHealth*>(tile))
        Session().ChangeBrush([&](Brush& brush) { brush.health = living->startHP; });
}

// --- Keys

void LevelEditorDeluxe::HearKeys() {
    const auto setMode = [](BrushMode mode) {
        Session().ChangeBrush([mode](Brush& brush) { brush.mode = mode; });
    };
    for (const Input::Stroke& stroke : Input::Current().Strokes()) {
        if (stroke.key == "Return") Save();
        if (stroke.key == "Left") Session().OpenNeighbour(-1);
        if (stroke.key == "Right") Session().OpenNeighbour(1);
        if (stroke.key == Input::backKey) GoHome();
        if (stroke.text == " ") Play();
        if (stroke.text == "z") Undo();
        if (stroke.text == "y") Redo();
        if (stroke.text == "c") Copy();
        if (stroke.text == "v") Paste();
        // The keys 1 to 4 become the modes 0 to 3: for "3" it is '3' - '1' = 2.
        if (stroke.text >= "1" && stroke.text <= "4") setMode(static_cast<BrushMode>(stroke.text[0] - '1'));
    }
}

}  // namespace Rivoze::Source::Match3
