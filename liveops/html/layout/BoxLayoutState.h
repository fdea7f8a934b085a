#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "liveops/html/layout/CollapsingMargin.h"
#include "liveops/html/layout/CssLineBox.h"
#include "liveops/html/values/Geometry.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class ImageLoadHandler;

// How narrow a box can get before its longest word sticks out, and how wide it would like to be.
struct ContentWidths {
    double least = 0, most = 0;

    // What it takes of the room that there is.
    double In(double room) const { return std::clamp(room, least, std::max(least, most)); }
};

// What layout asked about a box and won't work out again before the next one.
template <class T>
class KeptForLayout {
public:
    const T* Find(unsigned pass) const { return pass == keptIn ? &value : nullptr; }
    const T& Keep(unsigned pass, T newValue) {
        keptIn = pass;
        return value = newValue;
    }

private:
    unsigned keptIn = 0;  // no layout has this number
    T value{};
};

// What layout finds out about a box, besides its place and size.
struct BoxLayoutState {
    struct Margins {
        // What its upper margin comes to, with those of its first boxes that meet it.
        CollapsingMargin above;
        // It holds nothing that would keep its upper and its lower margin apart.
        bool isEmpty = false;
    };

    bool wordsSizeMeasured = false;
    CssLineBoxes lineBoxes;
    // Of a box within a text: what it covers, line by line. Others have none.
    std::vector<RRect> rectangles;
    // Of a list item: which one it is, and its mark.
    int listNumber = 1;
    std::unique_ptr<CssRect> marker;
    CollapsingMargin marginBelow;
    // The picture behind it, once somebody has asked for that.
    std::shared_ptr<ImageLoadHandler> backgroundImage;

    // What it covers with all that it holds and shows, except for what has a fixed place on the screen.
    RRect reach;
    bool holdsFixed = false;
    // It holds more than it shows.
    bool isCut = false;

    KeptForLayout<Margins> margins;
    KeptForLayout<ContentWidths> widths;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
