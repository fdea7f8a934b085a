#include "backend/DatabaseThread.h"

#include <algorithm>

#include "engine/core/Clock.h"

namespace Backend {

DatabaseThread::~DatabaseThread() {
    {
        const std::lock_guard lock(mutex);
        isOver = true;
    }
    news.notify_one();
    thread.join();
}

void DatabaseThread::Add(Job job) {
    {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(job));
    }
    news.notify_one();
}

void DatabaseThread::WorkOn() {
    // Each millisecond of work is remembered for a tenth of a second. Whoever asks for a hundredth of the
    // time or less counts as rested.
    constexpr int memory = 100;
    constexpr std::chrono::minutes longest{10};
    Engine::Clock clock;
    Haste haste;
    std::unique_lock lock(mutex);
    while (true) {
        news.wait(lock, [this] { return isOver || !waiting.empty(); });
        if (isOver) return;
        const auto next =
            std::ranges::min_element(waiting, {}, [&](const Job& job) { return haste.Of(job.who); });
        const Job job = std::move(*next);
        waiting.erase(next);
        lock.unlock();
        const std::chrono::nanoseconds begin = clock.Stopwatch();
        job.work();
        if (!job.who.empty() && haste.Of(job.who) < longest)
            haste.Add(job.who, memory * (clock.Stopwatch() - begin));
        lock.lock();
    }
}

}  // namespace Backend
