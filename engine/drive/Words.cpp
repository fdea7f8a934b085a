#include "engine/drive/Words.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

namespace Engine {
namespace {

template <class T>
T Parse(const std::string& word, const char* kind) {
    T value{};
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc() || end != word.data() + word.size()) {
        throw std::invalid_argument("'" + word + "' is not " + kind);
    }
    return value;
}

}  // namespace

Words::Words(std::string_view text) : line(text) {
    std::size_t at = 0;
    while ((at = line.find_first_not_of(" \t\r", at)) != line.npos) {
        const std::size_t end = std::min(line.find_first_of(" \t\r", at), line.size());
        starts.push_back(at);
        words.push_back(line.substr(at, end - at));
        at = end;
    }
}

const std::string& Words::Text(std::size_t at) const {
    if (at >= words.size()) throw std::invalid_argument("this command needs more words");
    return words[at];
}

int Words::Int(std::size_t at) const { return Parse<int>(Text(at), "a whole number"); }

double Words::Number(std::size_t at) const { return Parse<double>(Text(at), "a number"); }

Vec2 Words::Size(std::size_t at) const {
    const std::string& word = Text(at);
    const std::size_t cross = std::min(word.find('x'), word.size() - 1);
    const int width = Parse<int>(word.substr(0, cross), "a size like 1080x1920");
    const int height = Parse<int>(word.substr(cross + 1), "a size like 1080x1920");
    if (width < 1 || height < 1 || width > 8192 || height > 8192)
        throw std::invalid_argument("no screen is as large as " + word);
    return {static_cast<float>(width), static_cast<float>(height)};
}

std::string Words::Rest(std::size_t at) const {
    Text(at);
    const std::size_t end = line.find_last_not_of(" \t\r") + 1;
    return line.substr(starts[at], end - starts[at]);
}

}  // namespace Engine
