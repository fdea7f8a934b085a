#pragma once

#include "backend/Service.h"

namespace Backend {

// Games send again what may not have been heard, as a letter that has the same name in "Idempotency-Key".
// Services that take each once have this among their tables.
inline constexpr const char* takenLetters = "taken_letters (number INTEGER PRIMARY KEY, name TEXT UNIQUE)";

// Otherwise it's known from now on.
bool IsTakenAlready(const Call& letter);

}  // namespace Backend
