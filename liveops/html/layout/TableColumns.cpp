#include "liveops/html/layout/TableColumns.h"

#include <algorithm>
#include <limits>
#include <numeric>

#include "liveops/html/css/CssValueParser.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/layout/ContentWidths.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using Lengths = std::vector<double>;

double Sum(const Lengths& widths) { return std::accumulate(widths.begin(), widths.end(), 0.0); }

double GapOf(const CssBox& table) {
    return table.Get(CssProperty::BorderCollapse) == "collapse" ? -1 : table.ActualBorderSpacingHorizontal();
}

// Raises a common level until all columns together reach the total. `widthAt(column, level)` never falls as
// the level rises, and reaches the total at `highest`.
template <class WidthAt>
Lengths AtCommonLevel(std::size_t columns, double total, double highest, const WidthAt& widthAt) {
    Lengths widths(columns);
    const auto set = [&](double level) {
        for (std::size_t i = 0; i < columns; ++i) widths[i] = widthAt(i, level);
        return Sum(widths);
    };
    double low = 0;
    for (int i = 0; i < 50 && highest - low > 1e-6; ++i) {
        const double middle = (low + highest) / 2;
        (set(middle) < total ? low : highest) = middle;
    }
    set(highest);
    return widths;
}

}  // namespace

TableColumns::TableColumns(CssBox& table, RGraphics& graphics)
    : table(table),
      grid(table),
      gap(GapOf(table)),
      content(grid.columnCount) {
    for (const TableGrid::Cell& cell : grid.cells) {
        if (cell.columnSpan == 1) AddCell(cell, graphics);
    }
    for (const TableGrid::Cell& cell : grid.cells) {
        if (cell.columnSpan > 1) AddCell(cell, graphics);
    }
}

// Of a cell across several columns, the last one gives what the others lack for its longest word; in one line
// all would give alike.
void TableColumns::AddCell(const TableGrid::Cell& cell, RGraphics& graphics) {
    cell.box->SetContainingWidth(0);
    const ContentWidths widths = OuterWidthsOf(*cell.box, graphics);
    const double gaps = gap * static_cast<double>(cell.columnSpan - 1);
    double others = gaps;
    for (std::size_t i = cell.column; i <= cell.LastColumn(); ++i) {
        content[i].most =
            std::max(content[i].most, (widths.most - gaps) / static_cast<double>(cell.columnSpan));
        if (i < cell.LastColumn()) others += content[i].least;
    }
    ContentWidths& last = content[cell.LastColumn()];
    last.least = std::max(last.least, widths.least - others);
    last.most = std::max(last.most, last.least);
}

ContentWidths TableColumns::Widths() const {
    ContentWidths widths{Gaps(), Gaps()};
    const auto given = GivenWidths(0);
    for (std::size_t i = 0; i < content.size(); ++i) {
        const double own = std::max(given[i].value_or(content[i].most), content[i].least);
        widths.least += content[i].least;
        widths.most += own;
    }
    return widths;
}

std::vector<std::optional<double>> TableColumns::GivenWidths(double room) const {
    std::vector<std::optional<double>> given(grid.columnCount);
    const auto widthOf = [room](const CssBox& box) {
        const std::string_view text = box.Get(CssProperty::Width);
        return text.empty() || text == "auto" ? 0 : CssValueParser::ParseLength(text, room, box);
    };
    for (std::size_t i = 0; i < grid.columnBoxes.size(); ++i) {
        if (const double width = widthOf(*grid.columnBoxes[i]); width > 0) given[i] = width;
    }
    const auto byColumns = given;
    for (const TableGrid::Cell& cell : grid.cells) {
        const double width = widthOf(*cell.box) / static_cast<double>(cell.columnSpan);
        if (width <= 0) continue;
        for (std::size_t i = cell.column; i <= cell.LastColumn(); ++i) {
            if (!byColumns[i]) given[i] = std::max(given[i].value_or(0), width);
        }
    }
    return given;
}

double TableColumns::WidestRoom() const {
    const std::string_view limit = table.Get(CssProperty::MaxWidth);
    const double widest =
        limit == "none" ? 0 : CssValueParser::ParseLength(limit, table.ContainingWidth(), table);
    if (widest <= 0) return std::numeric_limits<double>::infinity();
    return widest - table.ActualBorderLeftWidth() - table.ActualBorderRightWidth();
}

std::vector<double> TableColumns::Fit(double room, bool fills) const {
    const double widestForCells = std::max(0.0, WidestRoom() - Gaps());
    const double forCells = std::min(widestForCells, std::max(0.0, room - Gaps()));
    const auto given = GivenWidths(forCells);
    Lengths widths = fills ? Fill(given, forCells) : SpreadFreely(given, forCells);
    for (std::size_t i = 0; i < widths.size(); ++i) widths[i] = std::max(widths[i], content[i].least);
    // Where this is too much, those give that are wider than their words need.
    if (Sum(widths) > forCells) {
        const double widest = widths.empty() ? 0 : std::ranges::max(widths);
        widths = AtCommonLevel(widths.size(), forCells, widest, [&](std::size_t i, double level) {
            return std::max(content[i].least, widths[i] - widest + level);
        });
    }
    // A table that has a widest width keeps to it, if need be at the cost of its widest columns' words.
    const double least = std::accumulate(content.begin(), content.end(), 0.0,
                                         [](double sum, ContentWidths column) { return sum + column.least; });
    if (least <= widestForCells) return widths;
    return AtCommonLevel(widths.size(), widestForCells, widestForCells,
                         [&](std::size_t i, double level) { return std::min(content[i].least, level); });
}

// Every column has what its longest word needs, and the rest goes to those that have more to say.
std::vector<double> TableColumns::SpreadFreely(const std::vector<std::optional<double>>& given,
                                               double room) const {
    return AtCommonLevel(given.size(), room, room, [&](std::size_t i, double level) {
        return given[i].value_or(std::min(content[i].most, content[i].least + level));
    });
}

std::vector<double> TableColumns::Fill(const std::vector<std::optional<double>>& given, double room) const {
    Lengths widths = AtCommonLevel(given.size(), room, room, [&](std::size_t i, double level) {
        return given[i].value_or(std::min(content[i].most, level));
    });
    const double taken = Sum(widths), rest = room - taken;
    if (rest <= 0) return widths;
    const auto free = std::ranges::count_if(given, [](const auto& width) { return !width; });
    for (std::size_t i = 0; i < widths.size(); ++i) {
        if (free == 0) {
            widths[i] += rest * widths[i] / taken;
        } else if (!given[i]) {
            widths[i] += rest / static_cast<double>(free);
        }
    }
    return widths;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
