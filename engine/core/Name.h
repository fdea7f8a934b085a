#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// A text that is only ever compared: a sprite, an animator's state, a sound's key. Equal texts share one
// number, so that comparing costs nothing. The default one is empty.
class Name {
public:
    Name() = default;
    Name(std::string_view text);
    Name(const char* text) : Name(std::string_view(text)) {}
    Name(const std::string& text) : Name(std::string_view(text)) {}

    const std::string& Text() const;
    bool Empty() const { return number == 0; }
    std::uint32_t Number() const { return number; }

    friend auto operator<=>(Name, Name) = default;

private:
    std::uint32_t number = 0;
};

}  // namespace Engine

template <>
struct std::hash<Engine::Name> {
    std::size_t operator()(Engine::Name name) const noexcept { return name.Number(); }
};
