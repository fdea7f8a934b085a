#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/draw/DrawList.h"

namespace Engine {

// How a renderer gets through a list in few calls, though only so many pages can be looked at in each.
class DrawPlan {
public:
    static constexpr std::size_t slots = 8;

    // Pictures and letters have pages of their own, counted apart.
    struct Page {
        DrawList::Kind kind;
        std::uint8_t number;
        friend auto operator<=>(Page, Page) = default;
    };
    struct Call {
        const DrawList::Batch* batch;
        std::size_t firstVertex, vertexCount;
        std::vector<Page> pages;
        // Fills much of the screen, where choosing between pages for each pixel would take most of the time.
        bool isLarge;

        bool IsPlain() const { return pages.size() == 1 && pages[0].kind != DrawList::Kind::Letters; }
    };

    void Make(const DrawList& list);

    const std::vector<Call>& Calls() const { return calls; }
    // All that the calls need.
    const std::vector<Page>& Pages() const { return pages; }
    // Those of the list; each names its page by the place among its call's pages.
    const std::vector<DrawList::Vertex>& Vertices() const { return vertices; }

private:
    std::uint8_t SlotFor(Page page, bool isLarge, const DrawList::Batch& batch, std::size_t vertex);

    std::vector<DrawList::Vertex> vertices;
    std::vector<Call> calls;
    std::vector<Page> pages;
};

}  // namespace Engine
