#include <cstddef>
#include <cstdint>
#include <string>

#include "tests/support/ShownPage.h"

// Every byte is a piece of a table, so that far more tables come of it than of broken letters.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    constexpr const char* pieces[] = {"<table>",
                                      "</table>",
                                      "<table width=100%>",
                                      "<table style='max-width: 90px'>",
                                      "<thead>",
                                      "<tbody>",
                                      "<tfoot>",
                                      "<caption>Top",
                                      "<tr>",
                                      "<tr height=40>",
                                      "<col width=%>",
                                      "<colgroup span=%>",
                                      "<td>",
                                      "<td colspan=%>",
                                      "<td rowspan=%>",
                                      "<td width=%% valign=bottom>"};
    constexpr int numbers[] = {0, 1, 2, 3, 5, 20, 999, 2000000000};
    constexpr const char* texts[] = {"", "word ", "a longer text with several words ",
                                     "<img width=50 height=30>"};
    std::string html;
    for (std::size_t i = 0; i < size && i < 4000; ++i) {
        std::string piece = pieces[data[i] % 16];
        const std::string number = std::to_string(numbers[data[i] / 16 % 8]);
        if (const std::size_t place = piece.find('%');
            place != std::string::npos && !piece.ends_with("100%>")) {
            piece.replace(place, 1, number);
        }
        html += piece + (data[i] % 16 >= 12 ? texts[data[i] / 64] : "");
    }
    Tests::ShownPage(html, size % 2 == 0 ? 300 : 0);
    return 0;
}
