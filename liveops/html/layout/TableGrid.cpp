#include "liveops/html/layout/TableGrid.h"

#include <algorithm>
#include <charconv>

#include "liveops/html/dom/CssBox.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

std::size_t SpanOf(const CssBox& box, std::string_view attribute) {
    const std::string_view text = Trim(box.GetAttribute(attribute));
    std::size_t span = 1;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), span);
    if (error == std::errc::result_out_of_range) return TableGrid::widestSpan;
    return std::clamp(span, std::size_t{1}, TableGrid::widestSpan);
}

std::vector<CssBox*> ShownWithin(const CssBox& box) {
    std::vector<CssBox*> shown;
    for (const auto& child : box.Boxes()) {
        if (child->Get(CssProperty::Display) != "none") shown.push_back(child.get());
    }
    return shown;
}

}  // namespace

TableGrid::TableGrid(CssBox& table) {
    std::vector<CssBox*> head, foot;
    std::vector<std::vector<CssBox*>> bodies;
    bool isBodyOpen = false;
    for (CssBox* box : ShownWithin(table)) {
        const std::string_view display = box->Get(CssProperty::Display);
        const bool isGroup = display.ends_with("-group");
        if (display == "table-caption") {
            captions.push_back(box);
        } else if (display.starts_with("table-column")) {
            AddColumns(*box);
        } else if (display == "table-header-group" && head.empty()) {
            head = ShownWithin(*box);
        } else if (display == "table-footer-group" && foot.empty()) {
            foot = ShownWithin(*box);
        } else if (isGroup) {
            bodies.push_back(ShownWithin(*box));
        } else {
            // Rows without a section of their own, and whatever else stands between them.
            if (!isBodyOpen) bodies.emplace_back();
            bodies.back().push_back(box);
            isBodyOpen = true;
        }
        isBodyOpen = isBodyOpen && !isGroup;
    }
    columnCount = columnBoxes.size();
    AddSection(head);
    for (const auto& body : bodies) AddSection(body);
    AddSection(foot);
    // Columns in which no cell begins at the end of the table are none.
    for (Cell& cell : cells) cell.columnSpan = std::min(cell.columnSpan, columnCount - cell.column);
}

void TableGrid::AddColumns(CssBox& box) {
    const std::vector<CssBox*> columns = ShownWithin(box);
    for (CssBox* column : columns) AddColumns(*column);
    if (!columns.empty()) return;
    const std::size_t room = widestSpan - std::min(widestSpan, columnBoxes.size());
    columnBoxes.insert(columnBoxes.end(), std::min(SpanOf(box, "span"), room), &box);
}

void TableGrid::AddSection(const std::vector<CssBox*>& section) {
    const std::size_t lastRow = rows.size() + section.size();
    std::vector<std::size_t> freeFrom;  // the row from which on a column is free of cells from above
    for (CssBox* row : section) {
        const bool isRow = row->Get(CssProperty::Display) == "table-row";
        std::size_t column = 0;
        for (CssBox* box : isRow ? ShownWithin(*row) : std::vector{row}) {
            while (column < freeFrom.size() && freeFrom[column] > rows.size()) ++column;
            // Beyond the widest span cells stand alone.
            const std::size_t room = widestSpan - std::min(widestSpan - 1, column);
            const Cell cell{
                box, rows.size(), column,
                column < widestSpan ? std::min(SpanOf(*box, "rowspan"), lastRow - rows.size()) : 1,
                std::min(SpanOf(*box, "colspan"), room)};
            if (cell.rowSpan > 1) {
                freeFrom.resize(std::max(freeFrom.size(), cell.LastColumn() + 1));
                std::fill_n(freeFrom.begin() + column, cell.columnSpan, cell.LastRow() + 1);
            }
            cells.push_back(cell);
            column += cell.columnSpan;
            columnCount = std::max(columnCount, cell.column + 1);
        }
        rows.push_back(row);
    }
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
