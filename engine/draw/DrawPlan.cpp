/*
 * Merges neighbouring quads of a draw list into calls and gathers the pages that those calls look
 * at. Make walks the batches in their order, measures each quad and adds its vertices to the call
 * that CallFor picks. CallFor looks at the last call alone, so the order of drawing stays as it
 * was.
 */
#include "engine/draw/DrawPlan.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void DrawPlan::Make(const DrawList& list) {
    calls.clear();
    pages.clear();
    const float large = list.ScreenSize().x * list.ScreenSize().y / 4;
    for (const DrawList::Batch& batch : list.Batches()) {
        if (batch.clip.width <= 0 || batch.clip.height <= 0) continue;
        const std::size_t end = batch.firstVertex + batch.vertexCount;
        for (std::size_t vertex = batch.firstVertex; vertex < end; vertex += 4) {
            const DrawList::Vertex* corners = &list.Vertices()[vertex];
            // Half the cross product of the diagonals is the area, even of a turned quad. On 800
            // by 600, one of 400 by 300 has just 120000 and isn't large yet.
            const float across = (corners[2].x - corners[0].x) * (corners[1].y - corners[3].y);
            const float along = (corners[1].x - corners[3].x) * (corners[2].y - corners[0].y);
            const bool isLarge = std::abs(across - along) / 2 > large;
            CallFor({corners->kind, corners->page}, isLarge, batch, vertex).vertexCount += 4;
        }
    }
}

// Begins another call where the last one can't take the page.
DrawPlan::Call& DrawPlan::CallFor(Page page, bool isLarge, const DrawList::Batch& batch, std::size_t vertex) {
    const bool isLetter = page.kind == DrawList::Kind::Letters;
    const auto takes = [&](const Call& call) {
        const std::optional<Page>& there = isLetter ? call.letters : call.picture;
        const bool isMixed = call.letters || isLetter;
        // Large quads may share a call with other pictures but not with letters, whichever came
        // first.
        return call.batch == &batch && (!there || there == page) && !(isMixed && (isLarge || call.isLarge));
    };
    if (calls.empty() || !takes(calls.back())) calls.push_back({&batch, vertex, 0, {}, {}, false});
    Call& call = calls.back();
    (isLetter ? call.letters : call.picture) = page;
    call.isLarge |= isLarge;
    if (std::ranges::find(pages, page) == pages.end()) pages.push_back(page);
    return call;
}

}  // namespace Engine
