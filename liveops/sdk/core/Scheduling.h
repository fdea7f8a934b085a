/*
 * Holds the dates and repeats of what is scheduled as plain records for JSON. Scheduling may carry
 * a Recurrence, and that may carry the next Occurrence. Each record's Fields ties its members to
 * their keys: Engine::As gives the key where it differs, and a member listed alone goes by its own
 * name.
 */
#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"

namespace VUV::Liveops {

// When albums and blasts run. Kinds are what their service writes, words or numbers; nobody here reckons with
// them.
struct Occurrence {
    Engine::DateTime startDate, endDate;

    static auto Fields() {
        return Engine::Members<Engine::As("start_date", &Occurrence::startDate),
                               Engine::As("end_date", &Occurrence::endDate)>();
    }
};

struct Recurrence {
    int repeatEvery = 0;
    // Kept as raw JSON, so that a word and a number both fit.
    Engine::Json periodicity;
    std::optional<Occurrence> nextOccurrence;
    std::vector<Engine::Json> weekdays;

    static auto Fields() {
        return Engine::Members<Engine::As("repeat_every", &Recurrence::repeatEvery), &Recurrence::periodicity,
                               Engine::As("next_occurrence", &Recurrence::nextOccurrence),
                               &Recurrence::weekdays>();
    }
};

struct Scheduling {
    Engine::DateTime startDate;
    std::optional<Engine::DateTime> endDate;
    // Optional, so that a missing duration isn't taken for 0.
    std::optional<int> duration;
    std::string humanReadable;
    std::optional<Recurrence> recurrence;

    static auto Fields() {
        return Engine::Members<Engine::As("start_date", &Scheduling::startDate),
                               Engine::As("end_date", &Scheduling::endDate), &Scheduling::duration,
                               Engine::As("human_readable", &Scheduling::humanReadable),
                               &Scheduling::recurrence>();
    }
};

}  // namespace VUV::Liveops
