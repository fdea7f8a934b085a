#pragma once

#include "platform/metagame/Line.h"

namespace Vuderaz::Platform {

// In seconds. Nothing is held back while both are 0.
struct MetagameDelay {
    float latency = 0, variance = 0;
};

// Plays a slow network around a line: each answer takes so long at least, and a share of the variance more.
// Those that are due together come 20 ms apart. Pushes aren't held back.
class MetagameClientThrottle : public Brannock::Line {
public:
    // On the main thread, where answers wait.
    MetagameClientThrottle(const Brannock::LineMaker& makeLine, const Brannock::Address& server,
                           Listener listener, MetagameDelay delay);
    ~MetagameClientThrottle() override;

    void Send(const Brannock::Frame& frame) override;
    void SendPatiently(const Brannock::Frame& request) override;
    int Quality() const override { return line->Quality(); }

private:
    struct Departures;

    std::shared_ptr<Departures> departures;
    std::unique_ptr<Brannock::Line> line;
};

}  // namespace Vuderaz::Platform
