/*
 * Drives routines from wait to wait and ends them. `Resume` runs a frame and calls `Finish` once
 * it is done or stopped, but only when no other resume of it is left on the stack. `Finish` passes
 * on or logs the failure, destroys the frame and resumes a waiting parent. Owners keep their
 * routines in a linked list, which a frame leaves on its destruction at the latest.
 */
#include "engine/async/Routine.h"

#include <string>

#include "engine/async/Cancellation.h"
#include "engine/core/Journal.h"
#include "engine/core/Result.h"

namespace Engine {

Routine::~Routine() {
    // Left in the hands of a parent that was stopped, or never started at all.
    if (coroutine) coroutine.promise().Stop();
}

bool Routine::await_suspend(Coroutine parent) {
    promise_type& child = coroutine.promise();
    child.awaited = this;
    if (parent.promise().IsStopped()) return true;
    parent.promise().owner->Adopt(child);
    promise_type::Resume(coroutine.address());
    // The child ended within that `Resume`, where `Finish` cleared `coroutine`, so the parent goes
    // on without suspending. `parent` is set only below, or `Finish` would have resumed a parent
    // still inside this call.
    if (!coroutine) return false;
    coroutine.promise().parent = parent.promise();
    return true;
}

void Routine::await_resume() {
    if (failure) std::rethrow_exception(failure);
}

Routine::promise_type::~promise_type() { Leave(); }

void Routine::promise_type::Leave() {
    if (!owner) return;
    (previous ? previous->next : owner->first) = next;
    (next ? next->previous : owner->last) = previous;
    owner = nullptr;
    previous = next = nullptr;
}

void Routine::promise_type::Resume(void* frame) {
    const Coroutine coroutine = Coroutine::from_address(frame);
    promise_type& promise = coroutine.promise();
    ++promise.depth;
    coroutine.resume();
    --promise.depth;
    // A routine that stops itself does so at depth 1, where `Stop` only marks it; back at 0 here,
    // the frame can go.
    if (promise.depth == 0 && (promise.stopped || coroutine.done())) promise.Finish();
}

void Routine::promise_type::Stop() {
    if (stopped) return;
    stopped = true;
    if (depth == 0) Finish();
}

void Routine::promise_type::Finish() {
    const Handle<promise_type> waiting = parent;
    if (failure && !awaited) {
        const std::string name = owner ? owner->RoutineOwnerName() : "a component that is gone";
        try {
            std::rethrow_exception(failure);
        } catch (const OperationCancelled&) {
            // What it waited for won't come any more, as at the end of the run.
        } catch (...) {
            LogError("A routine of " + name + " failed: " + Describe(CaughtException()));
        }
    }
    if (awaited) {
        awaited->failure = failure;
        awaited->coroutine = nullptr;
    }
    Coroutine::from_promise(*this).destroy();
    if (waiting && !waiting->IsStopped()) Resume(Coroutine::from_promise(*waiting).address());
}

RoutineHandle RoutineOwner::Start(Routine routine) {
    // Emptied, or the destructor of `routine` would stop what was just started.
    Routine::promise_type& promise = std::exchange(routine.coroutine, nullptr).promise();
    Adopt(promise);
    const RoutineHandle handle(promise);
    Routine::promise_type::Resume(Routine::Coroutine::from_promise(promise).address());
    return handle;
}

void RoutineOwner::Adopt(Routine::promise_type& promise) {
    promise.owner = this;
    promise.previous = last;
    (last ? last->next : first) = &promise;
    last = &promise;
}

void RoutineOwner::StopRoutines() {
    // One that is running now stays in the list until its next wait; it belongs to nobody from here on.
    while (first) {
        // Read anew each time: stopping a parent also stops the child it awaits, which may be next
        // in the list.
        Routine::promise_type& routine = *first;
        routine.Leave();
        routine.Stop();
    }
}

}  // namespace Engine
