/*
 * Gives each group a place on a sheet, in rows from left to right; a group goes on a later sheet
 * than the one around it.
 */
#include "engine/draw/GroupSheets.h"

#include <algorithm>
#include <span>

namespace Engine {

std::optional<Vec2> GroupSheets::Sheet::FindRoom(Vec2 size, Vec2 screen) {
    if (next.x + size.x > screen.x) next = {0, height};
    // An empty sheet takes any size, which is why the search in Make ends.
    if (height > 0 && next.y + size.y > screen.y) return std::nullopt;
    const Vec2 room = next;
    next.x += size.x;
    height = std::max(height, room.y + size.y);
    return room;
}

void GroupSheets::Make(const DrawList& list) {
    places.assign(1, {});
    sheets.assign(1, {});
    for (const DrawList::Group& group : std::span(list.Groups()).subspan(1)) {
        // The group around must come earlier in the list, as its place is read here.
        std::size_t sheet = places[group.around].sheet;
        std::optional<Vec2> room;
        while (!room) {
            if (++sheet == sheets.size()) sheets.emplace_back();
            room = sheets[sheet].FindRoom(group.area.Size(), list.ScreenSize());
        }
        places.push_back({sheet, *room});
    }
}

}  // namespace Engine
