/*
 * Loads content files as JSON and holds the check of a single number, on which the header's check
 * of whole columns rests.
 */
#include "rules/Tables.h"

#include "engine/storage/Content.h"

namespace Rules {

using Engine::Json;

void ExpectAtLeast(int least, int value, const char* name) {
    if (value < least) throw Engine::DataError("must be at least " + std::to_string(least), name);
}

Json ReadContent(const std::string& file) {
    const auto text = Engine::Content::Current().Text(file);
    // The message leaves out which file; LoadFile adds that.
    if (!text) throw Engine::DataError("this file is missing");
    return Engine::ParseJson(*text);
}

}  // namespace Rules
