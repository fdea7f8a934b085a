#include "engine/core/Uuid.h"

#include "engine/core/Crypto.h"

namespace Engine {

std::string NewUuid() {
    std::string bytes = SecretBytes(16);
    // What marks it as one made by chance.
    bytes[6] = static_cast<char>((bytes[6] & 0x0f) | 0x40);
    bytes[8] = static_cast<char>((bytes[8] & 0x3f) | 0x80);
    std::string text = ToHex(bytes);
    for (const std::size_t hyphen : {8, 13, 18, 23}) text.insert(hyphen, 1, '-');
    return text;
}

}  // namespace Engine
