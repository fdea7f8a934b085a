#include "engine/core/Handle.h"

#include <deque>
#include <mutex>
#include <vector>

namespace Engine {
namespace {

// Life records are reused but never freed, so that a handle may be asked long after its object went.
class LifePool {
public:
    Life* Take() {
        std::lock_guard lock(mutex);
        if (free.empty()) return &records.emplace_back();
        Life* life = free.back();
        free.pop_back();
        return life;
    }

    void Return(Life* life) {
        std::lock_guard lock(mutex);
        ++life->generation;
        free.push_back(life);
    }

private:
    std::mutex mutex;
    std::deque<Life> records;
    std::vector<Life*> free;
};

LifePool& Pool() {
    static LifePool pool;
    return pool;
}

}  // namespace

Handled::Handled() : life(Pool().Take()) {}

Handled::~Handled() { Pool().Return(life); }

}  // namespace Engine
