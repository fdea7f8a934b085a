#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <memory>

namespace Engine {

// Ends a task whose caller lost interest. No failure: nobody logs it.
class OperationCancelled : public std::exception {
public:
    const char* what() const noexcept override { return "The operation was cancelled"; }
};

// Lets an operation know when it is no longer wanted. The default one never is. Safe from any thread.
class Cancellation {
public:
    Cancellation() = default;

    bool CanBeRequested() const { return state != nullptr; }
    bool IsRequested() const;
    void ThrowIfRequested() const {
        if (IsRequested()) throw OperationCancelled();
    }

    // Runs once when cancellation is requested, inside this call if it already was. Give the number back to
    // `Forget` when the operation ends first.
    std::uint64_t OnRequest(std::function<void()> action) const;
    void Forget(std::uint64_t registration) const;

private:
    friend class CancellationSource;
    struct State;

    std::shared_ptr<State> state;
};

class CancellationSource {
public:
    CancellationSource();

    const Cancellation& Token() const { return token; }
    void Cancel();
    // Promised to other programs.
    bool IsCancelled() const { return token.IsRequested(); }

private:
    Cancellation token;
};

}  // namespace Engine
