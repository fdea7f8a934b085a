#pragma once

#include <memory>
#include <optional>
#include <string>

#include "liveops/core/logging/ILogger.h"
#include "liveops/view/DynamicViewConfig.h"

namespace VUV::Liveops::DynamicRenderer {

enum class Orientation { Portrait, Landscape };
inline Orientation OrientationOf(const Viewport& canvas) {
    return canvas.width >= canvas.height ? Orientation::Landscape : Orientation::Portrait;
}

class IDynamicViewParser {
public:
    virtual ~IDynamicViewParser() = default;
    // None for what makes no view.
    virtual std::optional<DynamicViewConfig> Parse() = 0;
};

// Reads an offer's template, a page with sheets of its own. The page isn't laid out as a browser would do it:
// each of its elements becomes an object of the interface, at the share of its parent that its style names,
// with a picture, a text, a countdown or a button on it. Pictures are called by their keys in braces:
//
//     <div style="position: absolute; left: 10%; top: 25%; width: 50%; height: 40%; background-image:
//     url({card})">
class DynamicViewHTMLParser final : public IDynamicViewParser {
public:
    // The canvas decides which way the screen is held, and how long vh and vw are.
    DynamicViewHTMLParser(
        std::string html, Viewport canvas,
        std::shared_ptr<const Vuderaz::Logging::ILogger> logger = Vuderaz::Logging::NullLogger());

    std::optional<DynamicViewConfig> Parse() override;

private:
    std::string html;
    Viewport canvas;
    std::shared_ptr<const Vuderaz::Logging::ILogger> logger;
};

}  // namespace VUV::Liveops::DynamicRenderer
