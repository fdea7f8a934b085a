#pragma once

#include <functional>

#include "engine/async/Task.h"

namespace Engine {

// For who waits as long as it takes.
inline constexpr int noTimeout = -1;

// Does something after so many milliseconds of game time; 0 does it at once.
void AfterTimeout(int milliseconds, std::function<void()> isOver);

// What nobody has finished by then is cancelled.
template <class T>
const Completion<T>& WithTimeout(const Completion<T>& completion, int milliseconds) {
    AfterTimeout(milliseconds, [completion] { completion.TryCancel(); });
    return completion;
}

// The same for a task, whose work goes on unheard:
//
//     const auto asking = WithTimeout(service.Ask(...), 3'000);
template <class T>
Task<T> WithTimeout(Task<T> task, int milliseconds) {
    CancellationSource late;
    AfterTimeout(milliseconds, [late]() mutable { late.Cancel(); });
    return AttachCancellation(std::move(task), late.Token());
}

}  // namespace Engine
