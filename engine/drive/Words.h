#pragma once

#include <limits>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/Math.h"

namespace Engine {

// What somebody has typed, word by word. Whoever asks for a word that isn't there, or isn't what it should
// be, gets a std::invalid_argument to show them.
class Words {
public:
    explicit Words(std::string_view text);

    struct TooFew : std::invalid_argument {
        TooFew() : std::invalid_argument("more words are needed") {}
    };

    std::size_t Count() const { return words.size(); }
    const std::string& Text(std::size_t at) const;
    // Whether this word stands there. No other may.
    bool Has(std::size_t at, std::string_view word) const { return at < Count() && OneOf(at, {word}) == 0; }
    // Which of these it is, counted from 0.
    std::size_t OneOf(std::size_t at, const std::vector<std::string_view>& known) const;
    // An enumerator, by its name.
    template <class E>
    E Named(std::size_t at) const {
        if (const auto value = ValueNamed<E>(Text(at))) return *value;
        std::vector<std::string_view> known;
        for (int value = -1; value <= 128; ++value) {
            const std::string_view name = NameOf(static_cast<E>(value));
            if (!name.empty()) known.push_back(name);
        }
        RefuseAllBut(known, at);
    }
    int Int(std::size_t at, int least = std::numeric_limits<int>::min(),
            int most = std::numeric_limits<int>::max()) const;
    int IntOr(std::size_t at, int otherwise) const { return at < Count() ? Int(at) : otherwise; }
    double Number(std::size_t at) const;
    double NumberOr(std::size_t at, double otherwise) const { return at < Count() ? Number(at) : otherwise; }
    // A screen's: 1080x1920.
    Vec2 Size(std::size_t at) const;
    // From that word to the end of the line, as it stands.
    std::string Rest(std::size_t at) const;

private:
    [[noreturn]] void RefuseAllBut(const std::vector<std::string_view>& known, std::size_t at) const;

    std::string line;
    std::vector<std::string> words;
    std::vector<std::size_t> starts;
};

}  // namespace Engine
