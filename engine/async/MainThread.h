#pragma once

#include <chrono>
#include <coroutine>
#include <functional>
#include <memory>

#include "engine/core/Service.h"

namespace Engine {

// A way back to the thread that runs the game, for whatever ends on another one. Copies lead to the same
// thread and may be kept anywhere; once the game is gone, what is posted is dropped.
class MainThread {
public:
    // Runs in the next frame's arrivals, in the order posted.
    void Post(std::function<void()> action) const;
    bool IsHere() const;

    // `co_await mainThread.Switch()`, for tasks: goes on at once when already there.
    struct Switching;
    Switching Switch() const;

private:
    friend class Arrivals;
    struct Queue;

    std::shared_ptr<Queue> queue;
};

struct MainThread::Switching {
    MainThread thread;

    bool await_ready() const { return thread.IsHere(); }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> coroutine) const {
        thread.Post([frame = coroutine.address()] { Promise::Resume(frame); });
    }
    void await_resume() const {}
};

inline MainThread::Switching MainThread::Switch() const { return {*this}; }

// What other threads have posted to this one. The frame takes the queue out whole, so that what is posted
// meanwhile waits for the next frame.
class Arrivals : public Service<Arrivals> {
public:
    Arrivals();
    ~Arrivals();

    const MainThread& Door() const { return door; }
    void Run();
    // Holds this thread up until there is something to run, but no longer than that. For games that run
    // faster than those on whom they wait.
    void Await(std::chrono::nanoseconds longest) const;

private:
    MainThread door;
};

// The way back to here, to be taken along by work that leaves this thread.
inline MainThread ThisThread() { return Arrivals::Current().Door(); }

}  // namespace Engine
