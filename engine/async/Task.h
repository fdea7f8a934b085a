#pragma once

#include <coroutine>
#include <cstddef>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/async/Cancellation.h"
#include "engine/core/Handle.h"
#include "engine/core/Result.h"

namespace Engine {

// Receives what went wrong in a task that nobody awaited. Logs it, unless a test puts something else here.
void SetUnobservedErrorHandler(std::function<void(const Exception&)> handler);

namespace Detail {

void ReportUnobserved(const std::exception_ptr& error);

// How to go on with a coroutine from elsewhere. A routine may have been stopped meanwhile, so it is asked.
template <class Promise>
std::function<void()> ContinuationOf(std::coroutine_handle<Promise> coroutine) {
    if constexpr (std::is_base_of_v<Handled, Promise>) {
        return [routine = Handle<Promise>(coroutine.promise())] {
            if (routine) Promise::Resume(std::coroutine_handle<Promise>::from_promise(*routine).address());
        };
    } else {
        return [coroutine] { coroutine.resume(); };
    }
}

// The outcome of a task, shared by the task itself and all who wait for it. Takes its first result and
// ignores later ones. Who waits goes on inside the call that sets it, on that thread.
class TaskStateBase {
public:
    TaskStateBase() = default;
    TaskStateBase(const TaskStateBase&) = delete;
    virtual ~TaskStateBase() {
        if (error && !observed) ReportUnobserved(error);
    }

    bool IsDone() const {
        std::lock_guard lock(mutex);
        return done;
    }
    bool IsCancelled() const;
    bool TryFail(std::exception_ptr failure) {
        return TryFinish([&] { error = std::move(failure); });
    }
    // False when it is done already: then nothing will be called.
    bool WhenDone(std::function<void()> continuation) {
        std::lock_guard lock(mutex);
        if (done) return false;
        continuations.push_back(std::move(continuation));
        return true;
    }
    void ThrowIfFailed() {
        observed = true;
        if (error) std::rethrow_exception(error);
    }

protected:
    template <class SetOutcome>
    bool TryFinish(SetOutcome setOutcome) {
        std::vector<std::function<void()>> waiting;
        {
            std::lock_guard lock(mutex);
            if (done) return false;
            setOutcome();
            done = true;
            waiting = std::move(continuations);
        }
        for (auto& goOn : waiting) goOn();
        return true;
    }

private:
    mutable std::mutex mutex;
    bool done = false;
    bool observed = false;
    std::exception_ptr error;
    std::vector<std::function<void()>> continuations;
};

template <class T>
class TaskState : public TaskStateBase {
public:
    bool TrySet(T result) {
        return TryFinish([&] { value = std::move(result); });
    }
    T Take() {
        ThrowIfFailed();
        return *value;
    }

private:
    std::optional<T> value;
};

template <>
class TaskState<void> : public TaskStateBase {
public:
    bool TrySet() {
        return TryFinish([] {});
    }
    void Take() { ThrowIfFailed(); }
};

template <class T>
struct TaskPromise;

}  // namespace Detail

// Work that belongs to nobody: it survives scene changes, and ends with a value, an error, or cancelled.
//
//     Task<Result<PublicProfile>> Friends::Find(std::string playerId, Cancellation cancelled);
//
// It runs to its first wait inside the call. It may be left alone: it goes on by itself, and an error that
// nobody awaits is logged. Parameters are taken by value or handle, as the caller is gone when it goes on.
template <class T = void>
class Task {
public:
    using promise_type = Detail::TaskPromise<T>;
    using State = Detail::TaskState<T>;

    explicit Task(std::shared_ptr<State> state) : state(std::move(state)) {}

    bool IsDone() const { return state->IsDone(); }
    bool IsCancelled() const { return state->IsCancelled(); }
    // The outcome of a task that is done, thrown if it is an error.
    T Get() const { return state->Take(); }

    // Awaiting one that is done goes on in the same call.
    bool await_ready() const { return state->IsDone(); }
    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> coroutine) const {
        return state->WhenDone(Detail::ContinuationOf(coroutine));
    }
    T await_resume() const { return state->Take(); }

private:
    std::shared_ptr<State> state;
};

// A task finished by hand, for what ends in a callback: `Completion<Answer> answer; ... return
// answer.Task();`. Copies finish the same task; when all are gone and nobody did, it ends as cancelled.
template <class T = void>
class Completion {
public:
    Completion()
        : state(std::make_shared<Detail::TaskState<T>>()),
          copies(nullptr, [state = state](std::nullptr_t) {
              if (!state->IsDone()) state->TryFail(std::make_exception_ptr(OperationCancelled()));
          }) {}

    Engine::Task<T> Task() const { return Engine::Task<T>(state); }
    bool IsDone() const { return state->IsDone(); }

    template <class... Value>
    bool TrySet(Value&&... value) const {
        return state->TrySet(std::forward<Value>(value)...);
    }
    template <class E>
    bool TryFail(E error) const {
        return TryFailWith(std::make_exception_ptr(std::move(error)));
    }
    bool TryFailWith(std::exception_ptr error) const { return state->TryFail(std::move(error)); }
    bool TryCancel() const { return TryFail(OperationCancelled()); }

private:
    std::shared_ptr<Detail::TaskState<T>> state;
    std::shared_ptr<void> copies;
};

namespace Detail {

template <class T>
struct TaskPromiseBase {
    // The frame goes before the outcome is told, so that its locals are gone when others go on.
    struct Finish {
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<TaskPromise<T>> coroutine) noexcept {
            auto tell = std::move(coroutine.promise().tellOutcome);
            coroutine.destroy();
            tell();
        }
        void await_resume() noexcept {}
    };

    Task<T> get_return_object() { return Task<T>(state); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    Finish final_suspend() noexcept { return {}; }
    void unhandled_exception() {
        tellOutcome = [state = state, error = std::current_exception()] { state->TryFail(error); };
    }

    static void Resume(void* frame) { std::coroutine_handle<TaskPromise<T>>::from_address(frame).resume(); }

    std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();
    std::function<void()> tellOutcome;
};

template <class T>
struct TaskPromise : TaskPromiseBase<T> {
    template <class Value>
    void return_value(Value&& value) {
        this->tellOutcome = [state = this->state, result = std::make_shared<T>(std::forward<Value>(value))] {
            state->TrySet(std::move(*result));
        };
    }
};

template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
    void return_void() {
        tellOutcome = [state = state] { state->TrySet(); };
    }
};

}  // namespace Detail

// Ends as cancelled when the cancellation comes first; the work itself goes on unheard.
template <class T>
Task<T> AttachCancellation(Task<T> task, Cancellation cancellation) {
    if (task.IsDone() || !cancellation.CanBeRequested()) co_return co_await task;
    Completion<> either;
    const std::uint64_t registration = cancellation.OnRequest([either] { either.TryCancel(); });
    [](Task<T> task, Completion<> either) -> Task<> {
        try {
            co_await task;
        } catch (...) {
            // Whoever awaits the task itself is told.
        }
        either.TrySet();
    }(task, either);
    co_await either.Task();
    cancellation.Forget(registration);
    co_return co_await task;
}

}  // namespace Engine
