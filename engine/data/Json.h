#pragma once

#include <nlohmann/json_fwd.hpp>

#include <exception>
#include <string>
#include <string_view>

namespace Engine {

// Members keep the order in which they stand in the text. Include <nlohmann/json.hpp> to look inside.
using Json = nlohmann::ordered_json;

// A fault in data, and where it lies: "cells[3].health: a number belongs here".
class DataError : public std::exception {
public:
    explicit DataError(std::string problem, std::string place = {});

    // The same fault seen from further out: `outer` is a member's name, a place in a list, or a file.
    DataError Within(std::string_view outer) const;
    const char* what() const noexcept override { return text.c_str(); }

private:
    std::string problem, place, text;
};

// Others write null for a member that isn't there; a record that is read from it then keeps what it holds.
enum class NullMembers { Kept, LeftOut };

// Parses a text; a syntax error names its line. Comments are allowed in our own content. Nothing that we or
// our servers write is nested deeper than 100 levels; what is would only be meant to break the game.
Json ParseJson(std::string_view text, NullMembers nulls = NullMembers::Kept);

// In one line, unless members are indented by so many spaces. What players type, and what devices and files
// are called, may hold half a letter: it is replaced, and the rest stays.
std::string WriteJson(const Json& json, int indentation = -1);

}  // namespace Engine
