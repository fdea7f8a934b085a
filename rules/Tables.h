#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/data/ReadData.h"

namespace Rules {

// The value of the last row that is reached: rows say from which level on they hold, in ascending order.
template <class Row>
int ReachedValue(const std::vector<Row>& rows, int Row::*from, int level, int Row::*value, int otherwise) {
    const auto next = std::ranges::upper_bound(rows, level, {}, from);
    return next == rows.begin() ? otherwise : *std::prev(next).*value;
}

// --- For tables that look themselves over. They throw Engine::DataError.

using Engine::DataReader;

void ExpectAtLeast(int least, int value, const char* name);

template <class Row>
void ExpectAscending(const std::vector<Row>& rows, int Row::*from, const char* name) {
    const auto next = std::ranges::adjacent_find(rows, std::ranges::greater_equal(), from);
    DataReader::Within(name, [&] { DataReader::Expect(next == rows.end(), "its rows must ascend"); });
}
template <class Row>
void ExpectAtLeast(int least, const std::vector<Row>& rows, int Row::*value, const char* name) {
    for (const Row& row : rows) ExpectAtLeast(least, row.*value, name);
}

// --- Loading

Engine::Json ReadContent(const std::string& file);

// Reads a record that has a `Check()`. One that leaves something out or that the game can't reckon with is a
// fault of ours: it throws Engine::DataError.
template <class Table>
Table ReadTable(const Engine::Json& json) {
    Table table;
    DataReader::ForWhole().Read(json, table);
    table.Check();
    return table;
}
// From a file of the content, which the error names.
template <class Table>
Table LoadFile(const std::string& file) {
    Table table;
    DataReader::Within(file, [&] { table = ReadTable<Table>(ReadContent(file)); });
    return table;
}
template <class Table>
Table LoadTable(const std::string& name) {
    return LoadFile<Table>("tables/" + name);
}

}  // namespace Rules
