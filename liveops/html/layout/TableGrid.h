#pragma once

#include <cstddef>
#include <vector>

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class CssBox;

// A table's cells in their rows and columns, whatever order and spans its elements have.
struct TableGrid {
    // Wider or higher spans count as this much, so that no page makes more columns than it has room to write.
    static constexpr std::size_t widestSpan = 1000;

    struct Cell {
        CssBox* box;
        std::size_t row, column;
        std::size_t rowSpan, columnSpan;

        std::size_t LastRow() const { return row + rowSpan - 1; }
        std::size_t LastColumn() const { return column + columnSpan - 1; }
    };

    explicit TableGrid(CssBox& table);

    std::vector<CssBox*> captions;
    // Heads first, feet last.
    std::vector<CssBox*> rows;
    std::vector<Cell> cells;  // row by row
    // What the page says about a column; it needn't say anything about the last ones.
    std::vector<CssBox*> columnBoxes;
    std::size_t columnCount = 0;

private:
    void AddColumns(CssBox& box);
    // Cells reach down to the last row of their section at most.
    void AddSection(const std::vector<CssBox*>& section);
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
