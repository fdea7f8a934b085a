/*
 * Answers GET / with the clock's current UTC time, as Unix seconds written out in plain decimal
 * text.
 */
#pragma once

#include "backend/Service.h"
#include "engine/core/Clock.h"

namespace Backend {

// Tells the seconds since 1970.
class Time : public Service {
public:
    Time() {
        On("GET /", [](const Request&) {
            return Answer(200, std::to_string(Engine::Clock::Current().UtcNow().UnixSeconds()));
        });
    }
};

}  // namespace Backend
