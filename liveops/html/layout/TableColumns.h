#pragma once

#include <optional>
#include <vector>

#include "liveops/html/layout/BoxLayoutState.h"
#include "liveops/html/layout/TableGrid.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

class RGraphics;

// How wide the columns of a table are: what the page says, what their words need, and the room that there is.
class TableColumns {
public:
    TableColumns(CssBox& table, RGraphics& graphics);

    const TableGrid& Grid() const { return grid; }
    // Between cells, and between them and the table's border. Where borders collapse, those of neighbours lie
    // on each other.
    double Gap() const { return gap; }

    // Of all columns with their gaps.
    ContentWidths Widths() const;
    // Of each column, in a table that has this room, gaps included. One that `fills` it takes all of it.
    std::vector<double> Fit(double room, bool fills) const;

private:
    void AddCell(const TableGrid::Cell& cell, RGraphics& graphics);
    // What the table may take at most within its borders, whatever room there is.
    double WidestRoom() const;
    // What the page says; nothing where it leaves that to the words.
    std::vector<std::optional<double>> GivenWidths(double room) const;
    std::vector<double> SpreadFreely(const std::vector<std::optional<double>>& given, double room) const;
    std::vector<double> Fill(const std::vector<std::optional<double>>& given, double room) const;
    double Gaps() const { return gap * static_cast<double>(grid.columnCount + 1); }

    CssBox& table;
    TableGrid grid;
    double gap;
    std::vector<ContentWidths> content;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
