#pragma once

#include <vector>

#include "engine/ui/UiRect.h"

namespace Engine {

// Places the children of its object side by side, in their order. Inactive and free ones take no room.
class LayoutGroup : public Component, public HasContentSize {
public:
    static auto Fields() { return Members<&LayoutGroup::padding, &LayoutGroup::align>(); }

    // Around all children.
    Insets padding;
    // Where the children lie in a rectangle that is larger than they need.
    Spot align;

    // Within a rectangle of its object's space.
    virtual void Arrange(Rect area) = 0;

protected:
    std::vector<UiRect*> Arranged() const;
};

// What rows and columns have in common.
class LineGroup : public LayoutGroup {
public:
    static auto Fields() {
        return LayoutGroup::Fields() + Members<&LineGroup::spacing, &LineGroup::stretch>();
    }

    // Between two neighbours.
    float spacing = 0;
    // Makes all children as wide as the column, or as high as the row.
    bool stretch = false;
};

// From left to right. Where there is too little room, texts that are as wide as their letters give way.
class HorizontalGroup : public LineGroup {
public:
    void Arrange(Rect area) override;
    float ContentWidth() const override;
    float ContentHeight(float width) const override;

private:
    std::vector<float> Widths(const std::vector<UiRect*>& children, float room) const;
};

// From the top down.
class VerticalGroup : public LineGroup {
public:
    void Arrange(Rect area) override;
    float ContentWidth() const override;
    float ContentHeight(float width) const override;
};

// Rows of equal cells, from the upper left.
class GridGroup : public LayoutGroup {
public:
    static auto Fields() {
        return LayoutGroup::Fields() + Members<&GridGroup::columns, &GridGroup::cell, &GridGroup::spacing>();
    }

    int columns = 1;
    // A width of 0 shares out the room there is.
    Vec2 cell{0, 100};
    Vec2 spacing;

    void Arrange(Rect area) override;
    float ContentWidth() const override;
    float ContentHeight(float width) const override;
};

}  // namespace Engine
