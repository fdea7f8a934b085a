#pragma once

#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Result.h"

namespace Engine {

// Ends when all of them have; with the first failure, if there was one.
inline Task<Result<>> WhenAll(std::vector<Task<Result<>>> tasks) {
    Result<> all;
    for (const Task<Result<>>& task : tasks) {
        const Result<> one = co_await task;
        if (all && !one) all = one;
    }
    co_return all;
}

}  // namespace Engine
