#pragma once

#include <memory>
#include <string>
#include <utility>

#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;
class RImage;
class SelectionHandler;

// A piece of a line: a word, white space that is kept, a line's end or a picture. Layout gives it its place.
class CssRect {
public:
    struct Picture {
        // None until it has loaded.
        std::shared_ptr<const RImage> image;
        // The part of it to draw; an empty one means all.
        RRect part;
    };

    // With white space beside it that isn't kept, but leaves a gap.
    CssRect(CssBox& owner, std::string text, bool hasSpaceBefore, bool hasSpaceAfter)
        : owner(&owner),
          text(std::move(text)),
          hasSpaceBefore(hasSpaceBefore),
          hasSpaceAfter(hasSpaceAfter) {}
    // A picture.
    explicit CssRect(CssBox& owner) : owner(&owner), picture(std::make_unique<Picture>()) {}

    CssBox& OwnerBox() const { return *owner; }
    // Empty for a picture.
    const std::string& Text() const { return text; }
    bool HasSpaceBefore() const { return hasSpaceBefore; }
    bool HasSpaceAfter() const { return hasSpaceAfter; }

    bool IsImage() const { return picture != nullptr; }
    // Only to be asked for where there is one.
    Picture& Image() const { return *picture; }
    bool IsSpaces() const;
    bool IsLineBreak() const { return text == "\n"; }

    RRect rectangle;
    // While it is, or holds an end of, what somebody selected.
    const SelectionHandler* selection = nullptr;

    // With the gap that follows.
    double FullWidth() const { return rectangle.width + ActualWordSpacing(); }
    double ActualWordSpacing() const;
    double LeftGlyphPadding() const;

private:
    CssBox* owner;
    std::string text;
    bool hasSpaceBefore = false, hasSpaceAfter = false;
    std::unique_ptr<Picture> picture;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
