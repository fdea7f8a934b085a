/*
 * Turns recorded moves into text and back, and keeps a list of rows for editing them. An edit in a
 * row goes through MoveText::Read and Change into the session's level; the session's changed
 * signal runs Refresh, which writes the moves as text and rebuilds the rows if any text differs.
 * The rows know their move only by its index, so the list and the rows must keep the same order.
 */
#include "game/editor/MovesPanel.h"

#include <algorithm>
#include <sstream>

#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"

namespace Rivoze::Source::Match3 {

// --- As a text

std::string MoveText::Write(const RecordedSwap& move) {
    const auto cell = [](Coord at) { return Engine::Format("{0},{1}", at.x, at.y); };
    // A Tornado is written by name alone, as it has no cell. A move without a booster whose tile2
    // is negative is a tap and gets one cell.
    if (move.useBooster)
        return std::string(Engine::NameOf(move.boosterType)) +
               (move.boosterType == BoosterType::Tornado ? "" : " " + cell(move.tile1));
    return cell(move.tile1) + (move.tile2 == CoordHelper::negative ? "" : " " + cell(move.tile2));
}

std::optional<RecordedSwap> MoveText::Read(const std::string& text) {
    RecordedSwap move{{}, CoordHelper::negative};
    std::string spaced = text;
    // With commas as spaces, "3,4 3,5" reads as the four numbers 3 4 3 5.
    std::ranges::replace(spaced, ',', ' ');
    std::istringstream words(spaced);
    // For an empty text c_str gives the closing zero, which is no letter; it then fails below for
    // want of numbers.
    if (std::string name; std::isalpha(static_cast<unsigned char>(spaced.c_str()[0]))) {
        words >> name;
        const auto booster = Engine::ValueNamed<BoosterType>(name);
        if (!booster) return std::nullopt;
        move.useBooster = true;
        move.boosterType = *booster;
    }
    std::vector<int> numbers;
    for (int number = 0; words >> number;) numbers.push_back(number);
    const bool isTornado = move.useBooster && move.boosterType == BoosterType::Tornado;
    const bool isSwap = !move.useBooster && numbers.size() == 4;
    // Reading numbers stops at the end or at the first thing that is none, so text left over, as
    // in "3,4x", is refused. A swap needs four numbers, a tap or booster two, a Tornado none.
    if (!words.eof() || (!isSwap && numbers.size() != (isTornado ? 0 : 2))) return std::nullopt;
    if (!isTornado) move.tile1 = {numbers[0], numbers[1]};
    if (isSwap) move.tile2 = {numbers[2], numbers[3]};
    return move;
}

// --- The list

void MovesPanel::FirstFrame() {
    EditorSession::Instance().changed.Subscribe(Engine::Handle<MovesPanel>(this), [this] { Refresh(); });
    Refresh();
}

template <class Edit>
void MovesPanel::Change(Edit edit) {
    EditorSession::Instance().Change([&](Level& level) {
        // A level without a record gets an empty one first, so every edit has a list to work on.
        if (!level.recordedSwaps) level.recordedSwaps.emplace();
        edit(*level.recordedSwaps);
    });
}

void MovesPanel::Add() {
    Change([](Moves& moves) { moves.push_back({{0, 0}, {1, 0}}); });
}

void MovesPanel::Refresh() {
    std::vector<std::string> texts;
    for (const RecordedSwap& move : EditorSession::Instance().level.Get().recordedSwaps.value_or(Moves()))
        texts.push_back(MoveText::Write(move));
    // Changes elsewhere in the level leave the rows alone, along with whatever is being typed in
    // them.
    if (texts == shown) return;
    shown = texts;
    for (const auto& old : rows) {
        old->Object().SetActive(false);
        old->Object().Destroy();
    }
    rows.clear();
    const Engine::Handle<MovesPanel> self(this);
    for (std::size_t i = 0; i < texts.size(); ++i) {
        MoveRow& made = row.Make(&Object());
        rows.emplace_back(made);
        made.move->Object().SetName("Move" + std::to_string(i + 1));
        made.remove->Object().SetName("RemoveMove" + std::to_string(i + 1));
        made.move->SetText(texts[i]);
        made.move->onEndEdit.Subscribe(self, [this, i](const std::string& typed) {
            const auto move = MoveText::Read(typed);
            // A text that can't be read changes nothing in the level; the row gets its last shown
            // text back.
            if (move) return Change([&](Moves& moves) { moves[i] = *move; });
            EditorSession::Instance().said("A move is written as 3,4 3,5 or Mallet 3,4");
            rows[i]->move->SetText(shown[i]);
        });
        made.remove->onClick.AddListener(self, [this, i] {
            Change([i](Moves& moves) { moves.erase(moves.begin() + static_cast<std::ptrdiff_t>(i)); });
        });
    }
}

}  // namespace Rivoze::Source::Match3
