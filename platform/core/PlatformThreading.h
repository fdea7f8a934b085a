#pragma once

#include <chrono>
#include <functional>
#include <type_traits>

#include "engine/async/Cancellation.h"
#include "engine/async/MainThread.h"
#include "engine/async/Task.h"
#include "engine/async/ThreadPool.h"
#include "engine/async/Waits.h"

namespace Vuderaz::Platform {

enum class ThreadType { Main, Background };

// Says on which thread something runs, to whoever stands on any thread. What it returns may be awaited or
// left alone; the outcome arrives on the main thread.
class PlatformThreading {
public:
    // Made on the main thread.
    PlatformThreading() : main(Engine::ThisThread()), pool(Engine::ThreadPool::Current()) {}

    // On the main thread the function runs inside this call when that is where we are, else in the next
    // frame. Once cancelled, it no longer begins.
    template <class Function>
    auto Dispatch(Function function, ThreadType thread = ThreadType::Main,
                  Engine::Cancellation cancelled = {}) const {
        return Run(main, pool, std::move(function), thread, std::move(cancelled));
    }

    // After so much game time, which stands still while the game does.
    template <class Function>
    auto DispatchAfter(std::chrono::milliseconds delay, Function function,
                       ThreadType thread = ThreadType::Main, Engine::Cancellation cancelled = {}) const {
        return RunLater(main, pool, delay, std::move(function), thread, std::move(cancelled));
    }

    const Engine::MainThread& Main() const { return main; }

private:
    template <class Function>
    using Outcome = Engine::Task<std::invoke_result_t<Function>>;

    // The platform may be gone when these go on, so they take along what they need.
    template <class Function>
    static Outcome<Function> Run(Engine::MainThread main, Engine::ThreadPool& pool, Function function,
                                 ThreadType thread, Engine::Cancellation cancelled) {
        co_await main.Switch();
        if (thread == ThreadType::Background) {
            co_return co_await pool.Run(std::move(function), std::move(cancelled));
        }
        cancelled.ThrowIfRequested();
        co_return function();
    }

    template <class Function>
    static Outcome<Function> RunLater(Engine::MainThread main, Engine::ThreadPool& pool,
                                      std::chrono::milliseconds delay, Function function, ThreadType thread,
                                      Engine::Cancellation cancelled) {
        co_await main.Switch();
        co_await Engine::Seconds(std::chrono::duration<double>(delay).count(), cancelled);
        co_return co_await Run(main, pool, std::move(function), thread, std::move(cancelled));
    }

    Engine::MainThread main;
    Engine::ThreadPool& pool;
};

}  // namespace Vuderaz::Platform
