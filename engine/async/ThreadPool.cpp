#include "engine/async/ThreadPool.h"

#include <utility>

#include "engine/core/Journal.h"

namespace Engine {

ThreadPool::ThreadPool(int count) {
    for (int i = 0; i < count; ++i) threads.emplace_back([this] { Work(); });
}

ThreadPool::~ThreadPool() {
    // Who waits for it is cancelled, and may want the pool once more.
    std::deque<std::function<void()>> dropped;
    {
        std::lock_guard lock(mutex);
        closing = true;
        std::swap(dropped, queue);
    }
    wake.notify_all();
    threads.clear();
}

void ThreadPool::Post(std::function<void()> work) {
    {
        std::lock_guard lock(mutex);
        queue.push_back(std::move(work));
    }
    wake.notify_one();
}

void ThreadPool::Work() {
    std::unique_lock lock(mutex);
    while (true) {
        wake.wait(lock, [this] { return closing || !queue.empty(); });
        if (closing) return;
        std::function<void()> work = std::move(queue.front());
        queue.pop_front();
        lock.unlock();
        try {
            // What it holds goes with it, before the others have to wait for the next.
            std::exchange(work, nullptr)();
        } catch (const std::exception& error) {
            LogError(std::string("Work on the pool failed: ") + error.what());
        }
        lock.lock();
    }
}

}  // namespace Engine
