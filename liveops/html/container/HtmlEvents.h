#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/core/Result.h"
#include "liveops/html/adapter/RImage.h"
#include "liveops/html/text/HtmlTag.h"
#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssData;

// What a page tells and asks the program that shows it.

// Somebody follows a link, as the page wrote it. The page itself goes to places within it; everything else is
// for the adapter, unless the program has handled it.
struct HtmlLinkClickedEventArgs {
    std::string link;
    HtmlTag::AttributeMap attributes;
    // Nothing more happens then.
    bool handled = false;
};

// The program failed to follow a link. It hears of that itself, and the page stays as it is.
class HtmlLinkClickedException : public std::runtime_error {
public:
    explicit HtmlLinkClickedException(Engine::Exception cause)
        : std::runtime_error("Error in link clicked intercept"),
          cause(std::move(cause)) {}

    const Engine::Exception& Cause() const { return cause; }

private:
    Engine::Exception cause;
};

struct HtmlRefreshEventArgs {
    bool layout = false;
};

// A place within the page wants to be seen.
struct HtmlScrollEventArgs {
    RPoint location;
};

enum class HtmlRenderErrorType {
    General,
    CssParsing,
    HtmlParsing,
    Image,
    Paint,
    Layout,
    KeyboardMouse,
    Iframe,
    ContextMenu
};

struct HtmlRenderErrorEventArgs {
    HtmlRenderErrorType type;
    std::string message;
    Engine::Exception exception;  // none where the message tells all
};

// What a program has for a picture: the picture itself, or where it lies. `part` is what of it to show; an
// empty one means all.
struct HtmlImageAnswer {
    RImagePtr image;
    std::string path;
    RRect part;
};

// A picture is wanted. Whoever has it calls back with it, and who gets it later sets `handled`; without a
// picture and a path there will be none.
struct HtmlImageLoadEventArgs {
    std::string src;
    HtmlTag::AttributeMap attributes;
    std::function<void(HtmlImageAnswer)> callback;
    bool handled = false;
};

// A style sheet is wanted. The program can give its text, its rules, or another place for it; of several the
// first counts.
struct HtmlStylesheetLoadEventArgs {
    std::string src;
    HtmlTag::AttributeMap attributes;
    std::string setStyleSheet;
    std::shared_ptr<const CssData> setStyleSheetData;
    std::string setSrc;
};

struct LinkElementData {
    std::string id, href;
    RRect rectangle;

    bool IsAnchor() const { return href.starts_with('#'); }
    std::string AnchorId() const { return IsAnchor() ? href.substr(1) : std::string(); }
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
