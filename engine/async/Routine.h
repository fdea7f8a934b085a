#pragma once

#include <coroutine>
#include <exception>
#include <string>
#include <utility>

#include "engine/core/Handle.h"

namespace Engine {

class RoutineOwner;

// A step-by-step sequence that belongs to a component, written as one function with waits in it:
//
//     Routine GameBoard::AfterCascade() {
//         co_await Seconds(0.35f);
//         ...
//     }
//     afterCascade = Start(AfterCascade());
//
// It runs to its first wait inside the call that starts it, and ends with its owner or when the owner's
// object is deactivated. One that is stopped while it runs, even from deep inside its own call, goes on to
// its next wait and ends there. A routine may await another, which then belongs to the same owner.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    explicit Routine(Coroutine coroutine) : coroutine(coroutine) {}
    Routine(Routine&& other) noexcept : coroutine(std::exchange(other.coroutine, nullptr)) {}
    ~Routine();

    bool await_ready() const { return false; }
    bool await_suspend(Coroutine parent);
    void await_resume();

private:
    friend class RoutineOwner;

    Coroutine coroutine;
    // A routine awaited by another leaves its failure here, since its frame is gone when the other goes on.
    std::exception_ptr failure;
};

struct Routine::promise_type : Handled {
    ~promise_type() override;

    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }

    bool IsStopped() const { return stopped; }
    static void Resume(void* frame);
    void Stop();

    RoutineOwner* owner = nullptr;
    promise_type* previous = nullptr;
    promise_type* next = nullptr;

    Handle<promise_type> parent;
    Routine* awaited = nullptr;
    std::exception_ptr failure;
    int depth = 0;  // of resumes under way: the frame must outlive them
    bool stopped = false;

private:
    friend class RoutineOwner;
    void Leave();
    void Finish();
};

// Refers to a routine that was started. One that has ended does not count as running.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(Routine::promise_type& promise) : routine(promise) {}

    bool IsRunning() const { return routine && !routine->IsStopped(); }
    void Stop() {
        if (routine) routine->Stop();
        routine = nullptr;
    }

private:
    Handle<Routine::promise_type> routine;
};

// Holds the routines of one component.
class RoutineOwner {
public:
    RoutineOwner() = default;
    RoutineOwner(const RoutineOwner&) = delete;
    RoutineOwner& operator=(const RoutineOwner&) = delete;
    virtual ~RoutineOwner() { StopRoutines(); }

    RoutineHandle Start(Routine routine);
    void StopRoutines();
    bool HasRoutines() const { return first != nullptr; }

protected:
    // Who is named in the log when a routine fails.
    virtual std::string RoutineOwnerName() const { return "routine"; }

private:
    friend struct Routine::promise_type;
    friend class Routine;
    void Adopt(Routine::promise_type& promise);

    Routine::promise_type* first = nullptr;
    Routine::promise_type* last = nullptr;
};

}  // namespace Engine
