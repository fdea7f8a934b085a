/*
 * Carries actions from other threads to the one that made the `Arrivals`. `Post` appends under the
 * mutex and wakes `Await`; `Run` swaps the list out and works through it unlocked, so that actions
 * may post again. Copies of the door share the queue, which can thus outlive `Arrivals`; from then
 * on `closed` makes `Post` drop what it gets.
 */
#include "engine/async/MainThread.h"

#include <condition_variable>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/core/Journal.h"

namespace Engine {

struct MainThread::Queue {
    const std::thread::id thread = std::this_thread::get_id();
    std::mutex mutex;
    std::condition_variable filled;
    std::vector<std::function<void()>> actions;
    bool closed = false;
};

void MainThread::Post(std::function<void()> action) const {
    std::lock_guard lock(queue->mutex);
    if (queue->closed) return;
    queue->actions.push_back(std::move(action));
    queue->filled.notify_one();
}

bool MainThread::IsHere() const { return std::this_thread::get_id() == queue->thread; }

Arrivals::Arrivals() { door.queue = std::make_shared<MainThread::Queue>(); }

Arrivals::~Arrivals() {
    // Declared before the lock, so destroyed after it: a destructor among the dropped actions may
    // post without locking the mutex twice.
    std::vector<std::function<void()>> dropped;
    std::lock_guard lock(door.queue->mutex);
    door.queue->closed = true;
    std::swap(dropped, door.queue->actions);
}

void Arrivals::Await(std::chrono::nanoseconds longest) const {
    std::unique_lock lock(door.queue->mutex);
    door.queue->filled.wait_for(lock, longest, [this] { return !door.queue->actions.empty(); });
}

void Arrivals::Run() {
    std::vector<std::function<void()>> arrived;
    {
        std::lock_guard lock(door.queue->mutex);
        std::swap(arrived, door.queue->actions);
    }
    for (auto& action : arrived) {
        try {
            action();
        } catch (const std::exception& error) {
            LogError(std::string("An arrival failed: ") + error.what());
        }
    }
}

}  // namespace Engine
