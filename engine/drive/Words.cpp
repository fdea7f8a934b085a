/*
 * Splits a typed line into words and reads them as texts, choices, numbers or sizes. Each reader
 * fetches its word through Text, which throws TooFew when there is none; a word that doesn't fit
 * is refused with a message that quotes it. The line itself is kept beside the words, so that Rest
 * can return part of it with its spacing unchanged.
 */
#include "engine/drive/Words.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace Engine {
namespace {

template <class T>
std::optional<T> Parse(std::string_view word) {
    T value{};
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    // The whole word must be used up: "12a" stops at the a and is refused, as is a number too
    // large for T.
    if (error != std::errc() || end != word.data() + word.size()) return std::nullopt;
    return value;
}

[[noreturn]] void Refuse(const std::string& word, const std::string& wanted) {
    throw std::invalid_argument("'" + word + "' is not " + wanted);
}

}  // namespace

Words::Words(std::string_view text) : line(text) {
    std::size_t at = 0;
    while ((at = line.find_first_not_of(" \t\r", at)) != line.npos) {
        const std::size_t end = std::min(line.find_first_of(" \t\r", at), line.size());
        // Both lists grow together, so starts[i] is where words[i] begins in the line: "a  bc"
        // gives 0 and 3.
        starts.push_back(at);
        words.push_back(line.substr(at, end - at));
        at = end;
    }
}

const std::string& Words::Text(std::size_t at) const {
    if (at >= words.size()) throw TooFew();
    return words[at];
}

std::size_t Words::OneOf(std::size_t at, const std::vector<std::string_view>& known) const {
    const auto found = std::ranges::find(known, Text(at));
    if (found == known.end()) RefuseAllBut(known, at);
    return found - known.begin();
}

void Words::RefuseAllBut(const std::vector<std::string_view>& known, std::size_t at) const {
    std::string all;
    for (const std::string_view one : known) all += (all.empty() ? "'" : " or '") + std::string(one) + "'";
    Refuse(Text(at), all);
}

int Words::Int(std::size_t at, int least, int most) const {
    const std::optional<int> number = Parse<int>(Text(at));
    if (!number) Refuse(Text(at), "a whole number");
    if (*number < least) Refuse(Text(at), std::to_string(least) + " or more");
    if (*number > most) Refuse(Text(at), std::to_string(most) + " or less");
    return *number;
}

double Words::Number(std::size_t at) const {
    const std::optional<double> number = Parse<double>(Text(at));
    if (!number) Refuse(Text(at), "a number");
    return *number;
}

Vec2 Words::Size(std::size_t at) const {
    const std::string_view word = Text(at);
    // Without an x, cross falls on the last character: "1080" gives "108" and an empty height,
    // which is refused. Words are never empty, so size() - 1 can't wrap around.
    const std::size_t cross = std::min(word.find('x'), word.size() - 1);
    const std::optional<int> width = Parse<int>(word.substr(0, cross));
    const std::optional<int> height = Parse<int>(word.substr(cross + 1));
    constexpr int largest = 8192;
    if (!width || !height) Refuse(Text(at), "a size like 1080x1920");
    if (std::min(*width, *height) < 1 || std::max(*width, *height) > largest)
        throw std::invalid_argument("no screen is as large as " + Text(at));
    return {static_cast<float>(*width), static_cast<float>(*height)};
}

std::string Words::Rest(std::size_t at) const {
    // Called for its check alone: it throws TooFew before starts is read out of range.
    Text(at);
    const std::size_t end = line.find_last_not_of(" \t\r") + 1;
    return line.substr(starts[at], end - starts[at]);
}

}  // namespace Engine
