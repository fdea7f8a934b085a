#include "engine/data/Json.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace Engine {

DataError::DataError(std::string problem, std::string place)
    : problem(std::move(problem)),
      place(std::move(place)),
      text(this->place.empty() ? this->problem : this->place + ": " + this->problem) {}

DataError DataError::Within(std::string_view outer) const {
    std::string joined(outer);
    if (!place.empty() && place.front() != '[') joined += '.';
    return DataError(problem, joined + place);
}

namespace {

bool IsTooDeep(std::string_view text) {
    constexpr int deepest = 100;
    int depth = 0;
    bool isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        switch (text[i]) {
            case '"': isQuoted = !isQuoted; break;
            case '\\': i += isQuoted; break;
            case '[':
            case '{':
                if (!isQuoted && ++depth > deepest) return true;
                break;
            case ']':
            case '}': depth -= !isQuoted; break;
            default: break;
        }
    }
    return false;
}

}  // namespace

Json ParseJson(std::string_view text) {
    if (IsTooDeep(text)) throw DataError("this is nested too deep");
    try {
        return Json::parse(text, nullptr, true, true);
    } catch (const Json::parse_error& error) {
        const auto end = text.begin() + static_cast<std::ptrdiff_t>(std::min(error.byte, text.size()));
        const auto line = 1 + std::count(text.begin(), end, '\n');
        throw DataError("this is no JSON", "line " + std::to_string(line));
    } catch (const Json::out_of_range&) {
        throw DataError("a number in here is too large");
    }
}

}  // namespace Engine
