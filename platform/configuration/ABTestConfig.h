/*
 * Describes the experiments as they are read from the configuration, with the rules for what a
 * test's state and version mean. The sign of the version carries the player's choice: above 0
 * takes part, below 0 stays out, so it survives wherever a test is saved or sent.
 */
#pragma once

#include <string>

#include "engine/data/TolerantList.h"

namespace Vuderaz::Platform {

// An experiment, and the group of players that this one belongs to.
struct ABTestTest {
    std::string name, group;
    int version = 0;
    std::string state;
    bool isSegxpExperiment = false;

    bool IsFinished() const { return state == "finished"; }
    // Needs a version above 0, which leaves out burnt tests as well as those that never got a
    // version.
    bool IsTrackable() const { return !IsFinished() && state != "noanalytics" && version > 0; }
    // Takes the player out of it for good.
    void Burn() {
        // Only a positive version is turned around, so burning twice does no harm: 3 becomes -3
        // and stays -3, and 0 stays 0.
        if (version > 0) version = -version;
    }

    static auto Fields() {
        return Engine::Members<&ABTestTest::name, &ABTestTest::group, &ABTestTest::version,
                               &ABTestTest::state, &ABTestTest::isSegxpExperiment>();
    }
};

// "shorter-levels:3=control"
inline std::string ToString(const ABTestTest& test) {
    return test.name + ':' + std::to_string(test.version) + '=' +
           (test.group.empty() ? "(undef)" : test.group);
}

struct SegXPTracking {
    std::string trackingKey, trackingValue;

    static auto Fields() {
        return Engine::Members<&SegXPTracking::trackingKey, &SegXPTracking::trackingValue>();
    }
};

struct ABTestConfig {
    Engine::TolerantList<ABTestTest> tests;
    SegXPTracking segXPTracking;

    static auto Fields() {
        return Engine::Members<&ABTestConfig::tests,
                               Engine::As("SegXPTracking", &ABTestConfig::segXPTracking)>();
    }
};

}  // namespace Vuderaz::Platform
