#pragma once

#include <string_view>

#include "liveops/html/adapter/RContextMenu.h"
#include "liveops/html/adapter/RGraphics.h"
#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A key was pressed. Only those count that are pressed together with Control.
struct RKeyEvent {
    bool control = false;
    bool aKeyCode = false, cKeyCode = false;
};

struct RMouseEvent {
    bool leftButton = false;
};

// What a page's text leaves behind when it is copied or dragged away.
struct RClipboardData {
    std::string html, plainText;
};

// The place on the screen that shows a page, and through which somebody points at it.
class RControl {
public:
    virtual ~RControl() = default;

    virtual bool LeftMouseButton() const = 0;
    virtual bool RightMouseButton() const = 0;
    virtual RPoint MouseLocation() const = 0;

    virtual void SetCursorDefault() = 0;
    virtual void SetCursorHand() = 0;
    virtual void SetCursorIBeam() = 0;

    virtual void DoDragDropCopy(const RClipboardData& data) = 0;
    virtual TextFit MeasureString(std::string_view text, const RFont& font, double maxWidth) = 0;

    virtual void ShowContextMenu(RContextMenu menu, RPoint location) = 0;

    // Something looks different now.
    virtual void Invalidate() = 0;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
