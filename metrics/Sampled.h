#pragma once

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/core/Clock.h"

namespace Vuderaz::Graphics {

// What the system tells only slowly: read when somebody asks, and then not again for some seconds.
template <class T>
class Sampled {
public:
    Sampled(std::function<T()> read, float interval)
        : read(std::move(read)),
          interval(std::chrono::duration<double>(std::max(interval, shortestInterval))) {}

    const T& Latest() const {
        const Engine::nanoseconds now = Engine::Clock::Current().Unscaled();
        if (now >= next) {
            latest = read();
            next = now + std::chrono::duration_cast<Engine::nanoseconds>(interval);
        }
        return latest;
    }

    static constexpr float shortestInterval = 5;

private:
    std::function<T()> read;
    std::chrono::duration<double> interval;
    mutable Engine::nanoseconds next{};
    mutable T latest{};
};

}  // namespace Vuderaz::Graphics
