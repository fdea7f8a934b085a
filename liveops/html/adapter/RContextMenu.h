#pragma once

#include <functional>
#include <string>
#include <vector>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What a player can choose from at a place of the page.
struct RContextMenu {
    struct Item {
        std::string text;
        bool enabled = true;
        std::function<void()> onClick;
        // A line stands above it.
        bool beginsGroup = false;
    };
    std::vector<Item> items;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
