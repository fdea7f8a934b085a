/*
 * Decides what becomes of a task's error. `Is` rethrows the stored exception to learn its kind: a
 * cancellation stays silent, while another failure goes to the handler if one is set, and else to
 * the log.
 */
#include "engine/async/Task.h"

#include "engine/core/Journal.h"

namespace Engine {
namespace {

std::function<void(const Exception&)>& Handler() {
    static std::function<void(const Exception&)> handler;
    return handler;
}

bool Is(const std::exception_ptr& error, auto&& test) {
    try {
        std::rethrow_exception(error);
    } catch (const OperationCancelled&) {
        return true;
    } catch (...) {
        test(CaughtException());
        return false;
    }
}

}  // namespace

void SetUnobservedErrorHandler(std::function<void(const Exception&)> handler) {
    Handler() = std::move(handler);
}

namespace Detail {

void ReportUnobserved(const std::exception_ptr& error) {
    Is(error, [](const Exception& exception) {
        if (Handler()) {
            Handler()(exception);
        } else {
            LogError("A task failed and nobody awaited it: " + Describe(exception));
        }
    });
}

bool TaskStateBase::IsCancelled() const {
    std::lock_guard lock(mutex);
    // `error` is tested first, as rethrowing a null `exception_ptr` is undefined; a task without
    // an error counts as not cancelled.
    return error && Is(error, [](const Exception&) {});
}

}  // namespace Detail
}  // namespace Engine
