#pragma once

#include <cstdint>

#include "platform/configuration/ABTestOptions.h"

namespace Vuderaz::Platform {

// The same for the same tests in another order.
std::int32_t CalculateTestsHash(Tests tests);

// Keeps them on the device, and in a second place where there is one.
class DefaultSerializer : public ITestSerializer {
public:
    void Save(const Tests& tests) override;
    // Damaged ones count as none, and are forgotten.
    Tests Load() override;
    void Clear() override;

    // Of the last list that the second place got.
    std::int32_t LastSavedHash() const;

    std::shared_ptr<ITestSerializer> remoteTestSerializer;
};

// A second place that a developer can look into: each step is logged.
class DebugSerializer : public ITestSerializer {
public:
    void Save(const Tests& tests) override;
    Tests Load() override;
    void Clear() override;
};

}  // namespace Vuderaz::Platform
