#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/draw/DrawList.h"

namespace Engine {

// How a renderer gets through a list in few calls, though it looks at one page of pictures and one of letters
// in each. Drivers make a shader anew for each mixture of textures that it meets, which takes a tenth of a
// second, so there are no more mixtures than that.
class DrawPlan {
public:
    // Pictures and letters have pages of their own, counted apart.
    struct Page {
        DrawList::Kind kind;
        std::uint8_t number;
        friend auto operator<=>(Page, Page) = default;
    };
    struct Call {
        const DrawList::Batch* batch;
        std::size_t firstVertex, vertexCount;
        std::optional<Page> picture, letters;
        // Fills much of the screen, where choosing between both for each pixel would take most of the time.
        bool isLarge;
    };

    void Make(const DrawList& list);

    const std::vector<Call>& Calls() const { return calls; }
    // All that the calls need.
    const std::vector<Page>& Pages() const { return pages; }

private:
    Call& CallFor(Page page, bool isLarge, const DrawList::Batch& batch, std::size_t vertex);

    std::vector<Call> calls;
    std::vector<Page> pages;
};

}  // namespace Engine
