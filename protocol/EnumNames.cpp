#include "protocol/EnumNames.h"

#include <google/protobuf/descriptor.h>

#include <cctype>
#include <string_view>

namespace Protocol {
namespace {

// What follows the enum's own name, which values spell in their way: PreLevelPowerUpType_ROCKET. Values that
// begin otherwise keep all of theirs.
std::string_view WithoutPrefix(std::string_view value, std::string_view prefix) {
    std::string_view rest = value;
    for (const char letter : prefix) {
        while (rest.starts_with('_')) rest.remove_prefix(1);
        if (rest.empty() || std::tolower(rest.front()) != std::tolower(letter)) return value;
        rest.remove_prefix(1);
    }
    return rest.empty() ? value : rest;
}

}  // namespace

std::string ShortName(const google::protobuf::EnumDescriptor& type, int value) {
    const auto* known = type.FindValueByNumber(value);
    if (!known) return std::to_string(value);

    std::string name;
    bool startsWord = true;
    for (const char letter : WithoutPrefix(known->name(), type.name())) {
        if (letter != '_')
            name += static_cast<char>(startsWord ? std::toupper(letter) : std::tolower(letter));
        startsWord = !std::isalpha(letter);
    }
    return name;
}

}  // namespace Protocol
