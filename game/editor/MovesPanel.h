#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "game/editor/EditorSession.h"
#include "game/editor/ShortField.h"

namespace Rivoze::Source::Match3 {

// A recorded move as one types it: "3,4 3,5" is a swap, "3,4" a tap and "Mallet 3,4" a booster. None for any
// other text.
struct MoveText {
    static std::string Write(const RecordedSwap& move);
    static std::optional<RecordedSwap> Read(const std::string& text);
};

// One of them, with the way out of the list.
class MoveRow : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&MoveRow::move, &MoveRow::remove>(); }

    Engine::Handle<ShortField> move;
    Engine::Handle<Engine::Button> remove;
};

// The moves that the level remembers, to be read and changed.
class MovesPanel : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&MovesPanel::row>(); }
    static auto Operations() { return Engine::Members<&MovesPanel::Add>(); }

    void Add();

    void FirstFrame() override;

private:
    using Moves = std::vector<RecordedSwap>;
    void Refresh();
    template <class Edit>
    void Change(Edit edit);

    Engine::Template<MoveRow> row;
    std::vector<std::string> shown;
    std::vector<Engine::Handle<MoveRow>> rows;
};

}  // namespace Rivoze::Source::Match3
