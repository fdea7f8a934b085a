/*
 * Wraps another line and holds its answers back. Sending a request fixes the moment from which its
 * answer may be told; the answer, once it is in, moves to the main thread and waits there for what
 * is left of that time. Other frames and the end go straight to the listener, on the line's own
 * thread. The wrapper, the line's callbacks and the waiting coroutines share one `Departures`.
 */
#include "platform/metagame/MetagameClientThrottle.h"

#include <algorithm>
#include <atomic>
#include <map>

#include "engine/async/MainThread.h"
#include "engine/async/Task.h"
#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"

namespace Vuderaz::Platform {

using Brannock::Frame;
using Brannock::FrameKind;

// Belongs to the main thread, and outlives the line while answers wait.
struct MetagameClientThrottle::Departures {
    using Seconds = std::chrono::duration<double>;

    MetagameDelay delay;
    Listener listener;
    Engine::Random random = Engine::Random();
    std::map<std::uint32_t, Seconds> dueAt{};  // by the request
    Seconds last{};
    std::atomic<bool> isOver = false;

    static Seconds Now() { return Engine::Clock::Current().Stopwatch(); }

    // With a latency of 0.1 and no variance, two requests sent at 5.00 are due at 5.10 and 5.12:
    // the second is pushed 0.02 behind `last`. So due times keep the order of sending.
    void Schedule(std::uint32_t request) {
        constexpr Seconds apart{0.02};
        const Seconds sampled{delay.latency + delay.variance * random.Float(0, 1)};
        last = dueAt[request] = std::max(Now() + sampled, std::max(last, Now()) + apart);
    }

    static Engine::Task<> Release(std::shared_ptr<Departures> self, Frame answer) {
        // Taking the entry out keeps the map from growing. An answer without one, or one that is
        // already late, goes on without a wait.
        const auto due = self->dueAt.extract(answer.id);
        const double left = due ? (due.mapped() - Now()).count() : 0;
        if (left > 0) {
            co_await Engine::Seconds(left);
        }
        // The wrapper may have gone during the wait, and its listener must then hear nothing more.
        if (!self->isOver) self->listener.onFrame(std::move(answer));
    }
};

MetagameClientThrottle::MetagameClientThrottle(const Brannock::LineMaker& makeLine,
                                               const Brannock::Address& server, Listener listener,
                                               MetagameDelay delay)
    : departures(new Departures{delay, std::move(listener)}),
      line(makeLine(server, {.onFrame =
                                 [departures = departures, main = Engine::ThisThread()](Frame frame) {
                                     // This runs on the line's thread, so it looks at the frame
                                     // alone and leaves `dueAt` to the main thread.
                                     if (frame.kind != FrameKind::Answer && frame.kind != FrameKind::Error)
                                         return departures->listener.onFrame(std::move(frame));
                                     main.Post([departures, frame = std::move(frame)] {
                                         Departures::Release(departures, frame);
                                     });
                                 },
                             .onEnd = departures->listener.onEnd})) {}

// Set before the members are destroyed, so it already holds while the line hangs up.
MetagameClientThrottle::~MetagameClientThrottle() { departures->isOver = true; }

void MetagameClientThrottle::Send(const Frame& frame) {
    if (frame.kind == FrameKind::Request || frame.kind == FrameKind::QueuedRequest)
        departures->Schedule(frame.id);
    line->Send(frame);
}

void MetagameClientThrottle::SendPatiently(const Frame& request) {
    departures->Schedule(request.id);
    line->SendPatiently(request);
}

}  // namespace Vuderaz::Platform
