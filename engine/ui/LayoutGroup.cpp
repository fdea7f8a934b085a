/*
 * Places a group's children within its rectangle as a row, a column or a grid, and tells how much
 * room the group would take. Arranged picks the children that take part, both for laying out and
 * for measuring, so the two agree. In rows and columns, room left over goes first to children with
 * a share; what then remains shifts the whole block by align. As y runs up, columns and grids
 * begin at the top and count down.
 */
#include "engine/ui/LayoutGroup.h"

#include <algorithm>
#include <numeric>

#include "engine/text/HasTextLayout.h"

namespace Engine {
namespace {

float Gaps(std::size_t count, float spacing) {
    // Three children with a spacing of 10 have gaps of 20. The test also keeps an unsigned count
    // of 0 from wrapping round.
    return count > 1 ? static_cast<float>(count - 1) * spacing : 0;
}

float TotalShare(const std::vector<UiRect*>& children) {
    return std::accumulate(children.begin(), children.end(), 0.0f,
                           [](float sum, const UiRect* child) { return sum + child->Share(); });
}

// What each child gets of the room that is left over.
void ShareOut(std::vector<float>& lengths, const std::vector<UiRect*>& children, float left) {
    const float shares = TotalShare(children);
    if (shares <= 0 || left <= 0) return;
    // With 90 left and shares of 1 and 2, the children get 30 and 60 more.
    for (std::size_t i = 0; i < children.size(); ++i) lengths[i] += left * children[i]->Share() / shares;
}

// Texts give way where a row is too narrow: their letters shrink.
void NarrowTexts(std::vector<float>& widths, const std::vector<UiRect*>& children, float missing) {
    const auto givesWay = [](const UiRect* child) {
        return child->FitsWidth() && child->Object().Get<HasTextLayout>();
    };
    float texts = 0;
    for (std::size_t i = 0; i < children.size(); ++i) texts += givesWay(children[i]) ? widths[i] : 0;
    // If the texts together can't make up for what is missing, none is narrowed and the row runs
    // over. Past this line texts is above 0, so the division below holds.
    if (missing <= 0 || texts <= missing) return;
    for (std::size_t i = 0; i < children.size(); ++i) {
        // Each gives in proportion to its width: texts of 100 and 50 with 30 missing lose 20 and
        // 10.
        if (givesWay(children[i])) widths[i] -= missing * widths[i] / texts;
    }
}

float Sum(const std::vector<float>& lengths) { return std::accumulate(lengths.begin(), lengths.end(), 0.0f); }

}  // namespace

std::vector<UiRect*> LayoutGroup::Arranged() const {
    std::vector<UiRect*> arranged;
    for (const auto& child : Object().Children()) {
        UiRect* rect = UiRect::Of(*child);
        // Inactive and free children get no place and leave no gap.
        if (rect && child->IsActiveSelf() && !rect->IsFree()) arranged.push_back(rect);
    }
    return arranged;
}

// --- A row

std::vector<float> HorizontalGroup::Widths(const std::vector<UiRect*>& children, float room) const {
    std::vector<float> widths;
    for (const UiRect* child : children) widths.push_back(child->OwnWidth());
    const float left = room - Sum(widths) - Gaps(children.size(), spacing);
    // Only one of these two calls can act, as each returns at once when its amount isn't positive.
    ShareOut(widths, children, left);
    NarrowTexts(widths, children, -left);
    return widths;
}

void HorizontalGroup::Arrange(Rect area) {
    const Rect inner = padding.Within(area);
    const std::vector<UiRect*> children = Arranged();
    const std::vector<float> widths = Widths(children, inner.width);
    // Once shares have used up the room, this remainder is 0 and align.x has no effect. In a row
    // that runs over it is negative: with align.x at 0.5 the row sticks out equally on both sides.
    float x = inner.x + (inner.width - Sum(widths) - Gaps(children.size(), spacing)) * align.x;
    for (std::size_t i = 0; i < children.size(); ++i) {
        // Asked with the final width, since a narrowed text may need another height.
        const float height = stretch ? inner.height : children[i]->OwnHeight(widths[i]);
        children[i]->LayAt({x, inner.y + (inner.height - height) * align.y, widths[i], height});
        x += widths[i] + spacing;
    }
}

float HorizontalGroup::ContentWidth() const {
    const std::vector<UiRect*> children = Arranged();
    float width = Gaps(children.size(), spacing) + padding.Size().x;
    for (const UiRect* child : children) width += child->OwnWidth();
    return width;
}

float HorizontalGroup::ContentHeight(float width) const {
    const std::vector<UiRect*> children = Arranged();
    // Goes through the same Widths as Arrange, so the height fits the widths the children will
    // really get.
    const std::vector<float> widths = Widths(children, width - padding.Size().x);
    float height = 0;
    for (std::size_t i = 0; i < children.size(); ++i)
        height = std::max(height, children[i]->OwnHeight(widths[i]));
    return height + padding.Size().y;
}

// --- A column

void VerticalGroup::Arrange(Rect area) {
    const Rect inner = padding.Within(area);
    const std::vector<UiRect*> children = Arranged();
    std::vector<float> widths, heights;
    for (const UiRect* child : children) {
        widths.push_back(stretch ? inner.width : child->OwnWidth());
        // The width has to be settled first, because the height depends on it.
        heights.push_back(child->OwnHeight(widths.back()));
    }
    ShareOut(heights, children, inner.height - Sum(heights) - Gaps(children.size(), spacing));
    // With 100 of room, 60 of content and align.y at 0.5, the column starts 20 below the top; at 1
    // it starts right at the top.
    float top = inner.Top() - (inner.height - Sum(heights) - Gaps(children.size(), spacing)) * (1 - align.y);
    for (std::size_t i = 0; i < children.size(); ++i) {
        const float x = inner.x + (inner.width - widths[i]) * align.x;
        // The rectangle's y is its lower edge, hence the height taken off.
        children[i]->LayAt({x, top - heights[i], widths[i], heights[i]});
        top -= heights[i] + spacing;
    }
}

float VerticalGroup::ContentWidth() const {
    float width = 0;
    for (const UiRect* child : Arranged()) width = std::max(width, child->OwnWidth());
    return width + padding.Size().x;
}

float VerticalGroup::ContentHeight(float width) const {
    const std::vector<UiRect*> children = Arranged();
    float height = Gaps(children.size(), spacing) + padding.Size().y;
    // The width is chosen as in Arrange, or the reported height wouldn't match the column laid
    // out.
    for (const UiRect* child : children)
        height += child->OwnHeight(stretch ? width - padding.Size().x : child->OwnWidth());
    return height;
}

// --- A grid

void GridGroup::Arrange(Rect area) {
    const Rect inner = padding.Within(area);
    // At least one column, which also keeps the divisions below from dividing by 0.
    const auto across = static_cast<std::size_t>(std::max(columns, 1));
    const float width =
        cell.x > 0 ? cell.x : (inner.width - Gaps(across, spacing.x)) / static_cast<float>(across);
    const std::vector<UiRect*> children = Arranged();
    // Rounds up: 7 children at 3 across make 3 rows, and no children make none.
    const std::size_t rows = (children.size() + across - 1) / across;
    const float spareWidth = inner.width - width * static_cast<float>(across) - Gaps(across, spacing.x);
    const float spareHeight = inner.height - cell.y * static_cast<float>(rows) - Gaps(rows, spacing.y);
    const Vec2 corner{inner.x + spareWidth * align.x, inner.Top() - spareHeight * (1 - align.y)};
    for (std::size_t i = 0; i < children.size(); ++i) {
        // Fills row by row: at 3 across, the child with index 4 lands in column 1 of row 1, both
        // counted from 0.
        const auto column = static_cast<float>(i % across), row = static_cast<float>(i / across);
        children[i]->LayAt({corner.x + column * (width + spacing.x),
                            corner.y - row * (cell.y + spacing.y) - cell.y, width, cell.y});
    }
}

float GridGroup::ContentWidth() const {
    const auto across = static_cast<std::size_t>(std::max(columns, 1));
    // With a cell width of 0 only the gaps and the padding count here, since such cells take their
    // width from the room given.
    return cell.x * static_cast<float>(across) + Gaps(across, spacing.x) + padding.Size().x;
}

// The width plays no part, because neither the number of columns nor the cell height depends on
// it.
float GridGroup::ContentHeight(float) const {
    const auto across = static_cast<std::size_t>(std::max(columns, 1));
    const std::size_t rows = (Arranged().size() + across - 1) / across;
    return cell.y * static_cast<float>(rows) + Gaps(rows, spacing.y) + padding.Size().y;
}

}  // namespace Engine
