#pragma once

#include <chrono>
#include <coroutine>
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/async/Cancellation.h"
#include "engine/core/Service.h"

namespace Engine {

// The places in a frame at which waits are looked at.
enum class WaitPhase { Time, FixedStep, Routines, EndOfFrame };

// What a coroutine waits for. Whatever it is, it is first looked at in the next frame; only the end of the
// frame can still come in this one.
struct WaitCondition {
    WaitPhase phase = WaitPhase::Routines;
    std::chrono::nanoseconds due{};
    int frames = 1;
    std::function<bool()> isMet;
    Cancellation cancellation;
};

// Everything that waits for time to pass, across all routines and tasks, in the order in which they began to
// wait: that is also the order in which those that are due go on.
class Waits : public Service<Waits> {
public:
    // How to go on with a coroutine, given the address of its frame.
    using Resume = void (*)(void* frame);
    struct Ticket {
        std::uint32_t place = 0;
        std::uint32_t generation = 0;
    };

    Waits();
    ~Waits();

    Ticket Begin(WaitCondition condition, void* frame, Resume resume);
    void Withdraw(Ticket ticket);
    bool IsPending(Ticket ticket) const { return places[ticket.place].generation == ticket.generation; }
    // True within the resume of a wait that its cancellation ended, and for all that still wait at the end.
    bool EndedByCancellation() const { return cancelled; }

    void Run(WaitPhase phase);
    // Ends every wait as cancelled, so that tasks under way unwind before the runtime goes.
    void CancelAll();

private:
    struct Place {
        std::uint32_t generation = 0;
        Resume resume = nullptr;  // none while the place is free
        void* frame = nullptr;
    };
    struct Entry {
        std::uint64_t order;
        std::int64_t begunIn;
        Ticket ticket;
        WaitCondition condition;
    };
    // A wait for nothing but time, the commonest kind: it lies in a heap and costs nothing until it is due.
    struct Sleeper {
        std::chrono::nanoseconds due;
        std::uint64_t order;
        Ticket ticket;
    };

    enum class Verdict { Waiting, Met, Cancelled };
    static Verdict Look(const Entry& entry);
    void GoOn(Ticket ticket, bool asCancelled);
    void WakeSleepers(std::vector<Entry>& woken);

    std::vector<Place> places;
    std::vector<std::uint32_t> freePlaces;
    std::vector<Entry> entries[4];
    std::vector<Sleeper> sleepers;
    std::vector<Entry> spare;  // keeps its memory from one pass to the next
    std::uint64_t lastOrder = 0;
    bool cancelled = false;
    bool closing = false;
};

// What `co_await` takes to wait for time to pass, in routines and tasks alike:
//
//     co_await Seconds(0.35f);
class [[nodiscard]] Wait {
public:
    explicit Wait(WaitCondition condition) : condition(std::move(condition)) {}
    Wait(const Wait&) = delete;
    ~Wait();

    bool await_ready() const {
        condition.cancellation.ThrowIfRequested();
        return false;
    }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> coroutine) {
        // A routine that was stopped while it ran ends here, at its next wait.
        if constexpr (requires { coroutine.promise().IsStopped(); }) {
            if (coroutine.promise().IsStopped()) return;
        }
        Begin(coroutine.address(), &Promise::Resume);
    }
    void await_resume();

private:
    void Begin(void* frame, Waits::Resume resume);

    WaitCondition condition;
    Waits::Ticket ticket;
    bool begun = false;
};

// Game time, which stops with the game. Rounded to microseconds, so that a wait lasts as many frames whenever
// it begins.
Wait Seconds(double seconds, Cancellation cancellation = {});
Wait NextFrame(Cancellation cancellation = {});
Wait Frames(int count, Cancellation cancellation = {});
Wait FixedStep(Cancellation cancellation = {});
Wait EndOfFrame(Cancellation cancellation = {});
Wait Until(std::function<bool()> condition, WaitPhase phase = WaitPhase::Routines,
           Cancellation cancellation = {});

}  // namespace Engine
