#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "engine/draw/DrawList.h"

namespace Engine {

// Where a list's groups are drawn before they are laid down: side by side on sheets, as a hundred faces on
// one sheet take hardly longer than a single face. The first sheet is the screen, and no other is larger.
class GroupSheets {
public:
    struct Place {
        std::size_t sheet = 0;
        Vec2 at;
    };

    void Make(const DrawList& list);

    // Of each group. It is shown on a sheet before its own.
    const std::vector<Place>& Places() const { return places; }
    std::size_t Count() const { return sheets.size(); }
    // As far as something lies there.
    float HeightOf(std::size_t sheet) const { return sheets[sheet].height; }

private:
    // Filled row by row.
    struct Sheet {
        Vec2 next;
        float height = 0;

        std::optional<Vec2> FindRoom(Vec2 size, Vec2 screen);
    };

    std::vector<Place> places;
    std::vector<Sheet> sheets;
};

}  // namespace Engine
