/*
 * Keeps headers as a plain list in the order in which their names first came, searched from the
 * front without regard to case. Set and TrySet share one check, and differ only in how they
 * refuse.
 */
#include "engine/web/WebRequest.h"

#include <strings.h>

#include <algorithm>
#include <stdexcept>

namespace Engine {
namespace {

auto Named(std::string_view name) {
    return [name](const auto& entry) {
        // Sizes are compared first, or "Content" would match the beginning of "Content-Type".
        return entry.first.size() == name.size() &&
               strncasecmp(entry.first.data(), name.data(), name.size()) == 0;
    };
}

bool IsName(std::string_view name) {
    return !name.empty() && std::ranges::all_of(name, [](unsigned char letter) {
        return letter > ' ' && letter < 0x7f && letter != ':';
    });
}

}  // namespace

void WebHeaders::Set(std::string_view name, std::string_view value) {
    // The value may be a secret, so that only the name is told.
    if (!TrySet(name, value)) throw std::invalid_argument("This can't be a header: " + std::string(name));
}

bool WebHeaders::TrySet(std::string_view name, std::string_view value) {
    const bool isBlank = value.find_first_not_of(" \t") == value.npos;
    // The length 3 is given because a view made from the bare literal would end before the zero
    // byte.
    const bool hasBreak = value.find_first_of(std::string_view("\r\n\0", 3)) != value.npos;
    // A refused header leaves an earlier one of the same name untouched.
    if (!IsName(name) || isBlank || hasBreak) return false;
    const auto entry = std::ranges::find_if(entries, Named(name));
    if (entry == entries.end()) {
        entries.emplace_back(name, value);
    } else {
        entry->second = value;
    }
    return true;
}

std::optional<std::string> WebHeaders::Find(std::string_view name) const {
    const auto entry = std::ranges::find_if(entries, Named(name));
    return entry == entries.end() ? std::nullopt : std::optional(entry->second);
}

}  // namespace Engine
