#pragma once

#include <string>
#include <string_view>

#include "engine/core/Format.h"

namespace Rivoze::Source::Utils {

// Lists and grids as texts for the log. Promised to other programs.
struct DebugPrintUtil {
    template <class List>
    static std::string EnumerableString(const List& list) {
        std::string text;
        for (const auto& element : list) text += Engine::Format("{0},", element);
        if (!text.empty()) text.pop_back();
        return text;
    }

    // One line for each place in the inner lists: a grid kept by columns reads row by row.
    template <class Matrix>
    static std::string MatrixString(const Matrix& matrix, std::string_view delimiter) {
        std::string text;
        const std::size_t lines = std::empty(matrix) ? 0 : std::size(*std::begin(matrix));
        for (std::size_t line = 0; line < lines; ++line) {
            for (const auto& column : matrix) {
                text += Engine::Format("{0}", column[line]);
                text += delimiter;
            }
            text += '\n';
        }
        return text;
    }
};

}  // namespace Rivoze::Source::Utils
