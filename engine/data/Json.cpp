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

Json ParseJson(std::string_view text) {
    try {
        return Json::parse(text, nullptr, true, true);
    } catch (const Json::parse_error& error) {
        const auto end = text.begin() + static_cast<std::ptrdiff_t>(std::min(error.byte, text.size()));
        const auto line = 1 + std::count(text.begin(), end, '\n');
        throw DataError("this is no JSON", "line " + std::to_string(line));
    }
}

}  // namespace Engine
