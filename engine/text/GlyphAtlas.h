#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Service.h"
#include "engine/text/Font.h"

namespace Engine {

// The pictures of letters on the pages that the renderer draws from. Each is made when it is first drawn, as
// distances from its outline, so that one serves every size and every edge.
class GlyphAtlas : public Service<GlyphAtlas> {
public:
    GlyphAtlas();
    ~GlyphAtlas();

    const Letter::Place& Find(Letter& letter) {
        if (!letter.place) letter.place = Add(letter);
        return *letter.place;
    }

    // What the picture of a shape covers: whole pixels, with room for an edge. All in ems.
    static Rect AreaOf(Rect shape);
    // How DrawList wants to be told that the ink goes so many ems beyond the outline.
    static std::uint8_t Weight(float beyond);

private:
    class Painter;
    // Letters stand side by side in rows of about their height.
    struct Row {
        std::uint8_t page;
        int y, height, filled;
    };

    Letter::Place Add(const Letter& letter);
    Row& RowFor(int width, int height);

    std::unique_ptr<Painter> painter;
    std::vector<Row> rows;
};

}  // namespace Engine
