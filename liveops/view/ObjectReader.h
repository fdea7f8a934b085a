#pragma once

#include <string>
#include <vector>

#include "liveops/html/dom/CssBox.h"
#include "liveops/view/DynamicViewConfig.h"
#include "liveops/view/DynamicViewHTMLParser.h"

namespace VUV::Liveops::DynamicRenderer {

// Turns one element of a template into an object of the interface, without those within it.
class ObjectReader {
public:
    explicit ObjectReader(Viewport canvas) : canvas(canvas), orientation(OrientationOf(canvas)) {}

    ObjectConfig Read(const HtmlParser::CssBox& element) const;
    // A run of text fills the element around it.
    static ObjectConfig ReadText(const HtmlParser::CssBox& text, std::string content);

private:
    void ReadPlace(const HtmlParser::CssBox& element, ObjectConfig& object) const;
    // An element with a fixed distance from the right or from below, or from both sides.
    std::string PlaceFromEnd(const HtmlParser::CssBox& element, HtmlParser::CssProperty start,
                             HtmlParser::CssProperty end, float size, std::string place) const;
    std::optional<ImageConfig> ReadPicture(const HtmlParser::CssBox& element) const;

    Viewport canvas;
    Orientation orientation;
};

}  // namespace VUV::Liveops::DynamicRenderer
