#include "engine/draw/DrawPlan.h"

#include <algorithm>
#include <cmath>

namespace Engine {

void DrawPlan::Make(const DrawList& list) {
    vertices = list.Vertices();
    calls.clear();
    pages.clear();
    const float large = list.ScreenSize().x * list.ScreenSize().y / 4;
    for (const DrawList::Batch& batch : list.Batches()) {
        if (batch.clip.width <= 0 || batch.clip.height <= 0) continue;
        const std::size_t end = batch.firstVertex + batch.vertexCount;
        for (std::size_t vertex = batch.firstVertex; vertex < end; vertex += 4) {
            DrawList::Vertex* corners = &vertices[vertex];
            const float across = (corners[2].x - corners[0].x) * (corners[1].y - corners[3].y);
            const float along = (corners[1].x - corners[3].x) * (corners[2].y - corners[0].y);
            const bool isLarge = std::abs(across - along) / 2 > large;
            const std::uint8_t slot = SlotFor({corners->kind, corners->page}, isLarge, batch, vertex);
            for (int corner = 0; corner < 4; ++corner) corners[corner].page = slot;
            calls.back().vertexCount += 4;
        }
    }
}

// Begins another call where the last one can't take the page.
std::uint8_t DrawPlan::SlotFor(Page page, bool isLarge, const DrawList::Batch& batch, std::size_t vertex) {
    Call* call = calls.empty() || calls.back().batch != &batch ? nullptr : &calls.back();
    if (call) {
        const auto known = std::ranges::find(call->pages, page);
        const bool isAlone = call->pages.size() == 1;
        if (known != call->pages.end() && (!isLarge || isAlone)) {
            call->isLarge |= isLarge;
            return static_cast<std::uint8_t>(known - call->pages.begin());
        }
        if (isLarge || call->isLarge || call->pages.size() == slots) call = nullptr;
    }
    if (!call) call = &calls.emplace_back(Call{&batch, vertex, 0, {}, isLarge});
    call->pages.push_back(page);
    if (std::ranges::find(pages, page) == pages.end()) pages.push_back(page);
    return static_cast<std::uint8_t>(call->pages.size() - 1);
}

}  // namespace Engine
