#pragma once

#include <vector>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;

// How high above or below each other things stand on one line.
class LineLevels {
public:
    // Something's own baseline, below that of its group. The first group stands on the line's baseline; one
    // more begins with whatever sticks to the line's upper or lower edge instead.
    struct Level {
        std::size_t group = 0;
        double shift = 0;
    };
    // What something takes above and below its own baseline.
    struct Reach {
        double above = 0, below = 0;
    };

    // Of a box's letters, with the room between lines that its style asks for.
    static Reach ReachOfText(const CssBox& box);

    void Begin(const CssBox& block);
    // Where a box stands that its style moves off the line of the box around it.
    Level Place(const CssBox& box, const CssBox& around, Level levelAround, Reach reach);
    // Makes the line high enough.
    void Hold(Level level, Reach reach);

    // Once all stands on the line, the rest can be asked.
    void Finish();
    double Height() const { return height; }
    // From the line's upper edge.
    double Baseline(Level level) const { return groups[level.group].baseline + level.shift; }

private:
    enum class Edge { None, Top, Bottom };
    struct Group {
        Edge edge = Edge::None;
        Reach reach;
        double baseline = 0;
    };

    std::vector<Group> groups;
    double height = 0;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
