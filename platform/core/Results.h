#pragma once

#include <string>

#include "engine/core/Result.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

// What may fail answers with one of these; each service has its own kinds of exception for the failures that
// its callers tell apart.
using Engine::Exception;
using Engine::Result;

// Why something could not be bought, paid or converted.
struct Error {
    std::string code, message;
    TextMap metadata;

    Error WithMetadata(TextMap other) const { return {code, message, std::move(other)}; }
    // The same trouble, whatever came with it.
    friend bool operator==(const Error& a, const Error& b) {
        return a.code == b.code && a.message == b.message;
    }
};

std::string ToString(const Error& error);

}  // namespace Vuderaz::Platform
