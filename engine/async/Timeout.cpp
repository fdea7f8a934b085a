#include "engine/async/Timeout.h"

#include <stdexcept>

#include "engine/async/Waits.h"

namespace Engine {
namespace {

Task<> Later(double seconds, std::function<void()> action) {
    co_await Seconds(seconds);
    action();
}

}  // namespace

void AfterTimeout(int milliseconds, std::function<void()> isOver) {
    if (milliseconds < noTimeout) throw std::invalid_argument("No time is shorter than none");
    if (milliseconds == noTimeout) return;
    if (milliseconds == 0) return isOver();
    Later(milliseconds / 1000.0, std::move(isOver));
}

}  // namespace Engine
