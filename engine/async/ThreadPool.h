#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/async/MainThread.h"
#include "engine/async/Task.h"

namespace Engine {

// A few threads for work that would hold up a frame: reading files, decoding pictures.
class ThreadPool : public Service<ThreadPool> {
public:
    explicit ThreadPool(int threads = 3);
    // Waits for the work under way; what has not begun is dropped.
    ~ThreadPool();

    void Post(std::function<void()> work);

    // Runs the function on the pool. Its result arrives in a later frame, on this thread; work that is
    // cancelled before it begins is never begun.
    template <class Function>
    auto Run(Function function, Cancellation cancellation = {}) -> Task<std::invoke_result_t<Function>> {
        using Outcome = std::invoke_result_t<Function>;
        Completion<Outcome> completion;
        Post([=, back = ThisThread(), function = std::move(function)]() mutable {
            try {
                cancellation.ThrowIfRequested();
                if constexpr (std::is_void_v<Outcome>) {
                    function();
                    back.Post([completion] { completion.TrySet(); });
                } else {
                    auto result = std::make_shared<Outcome>(function());
                    back.Post([completion, result] { completion.TrySet(std::move(*result)); });
                }
            } catch (...) {
                back.Post([completion, error = std::current_exception()] { completion.TryFailWith(error); });
            }
        });
        return completion.Task();
    }

private:
    void Work();

    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::function<void()>> queue;
    bool closing = false;
    std::vector<std::jthread> threads;
};

}  // namespace Engine
