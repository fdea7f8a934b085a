/*
 * Lets copies of a cancellation share one state behind a mutex: whether it was requested, and the
 * actions to run then. `OnRequest` stores an action or, if it comes too late, runs it at once;
 * `Cancel` takes the stored ones out and runs them. In both, actions run after the lock is
 * released, as they may call back into the same state.
 */
#include "engine/async/Cancellation.h"

#include <mutex>

#include "engine/core/OrderedMap.h"

namespace Engine {

struct Cancellation::State {
    std::mutex mutex;
    bool requested = false;
    std::uint64_t lastRegistration = 0;
    OrderedMap<std::uint64_t, std::function<void()>> actions;
};

bool Cancellation::IsRequested() const {
    if (!state) return false;
    std::lock_guard lock(state->mutex);
    return state->requested;
}

std::uint64_t Cancellation::OnRequest(std::function<void()> action) const {
    if (!state) return 0;
    {
        std::lock_guard lock(state->mutex);
        if (!state->requested) {
            // Counting starts at 1, so the 0 returned elsewhere never names a stored action.
            state->actions.Set(++state->lastRegistration, std::move(action));
            return state->lastRegistration;
        }
    }
    action();
    return 0;
}

void Cancellation::Forget(std::uint64_t registration) const {
    if (!state) return;
    std::lock_guard lock(state->mutex);
    state->actions.Remove(registration);
}

CancellationSource::CancellationSource() { token.state = std::make_shared<Cancellation::State>(); }

void CancellationSource::Cancel() {
    // An action may end this source's owner, so the state must not depend on it.
    const std::shared_ptr<Cancellation::State> state = token.state;
    OrderedMap<std::uint64_t, std::function<void()>> actions;
    {
        std::lock_guard lock(state->mutex);
        if (state->requested) return;
        state->requested = true;
        std::swap(actions, state->actions);
    }
    for (auto& [registration, action] : actions) action();
}

}  // namespace Engine
