#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>

namespace Engine {

// What went wrong, shared and unchanged by all who look at it. Its kind tells callers what to do:
// `ErrorAs<MetagameServerError>(result.error())`. May be absent: a failure can come without an explanation.
using Exception = std::shared_ptr<const std::exception>;

template <class E, class... Args>
Exception MakeError(Args&&... args) {
    return std::make_shared<const E>(std::forward<Args>(args)...);
}
inline Exception MakeError(const std::string& message) { return MakeError<std::runtime_error>(message); }

template <class E>
const E* ErrorAs(const Exception& exception) {
    return dynamic_cast<const E*>(exception.get());
}

// The exception now being handled, as a value that outlives the catch block.
Exception CaughtException();

std::string Describe(const Exception& exception);

namespace Detail {

[[noreturn]] void ThrowNoValue(const Exception& failure);

}

// The outcome of an operation that may fail: a value or an exception. `Result<>` has no value to give.
// Whoever gets one looks at it: where a failure changes nothing, `.Ignore()` says so. The value of a failed
// operation can't be taken; asking for it throws std::logic_error.
template <class T = void>
class [[nodiscard]] Result {
public:
    Result() : content(T{}) {}
    Result(T value) : content(std::move(value)) {}
    Result(Exception exception) : failure(std::move(exception)) {}

    static Result Success(T value) { return Result(std::move(value)); }
    static Result Error(Exception exception) { return Result(std::move(exception)); }

    bool IsSuccessful() const { return content.has_value(); }
    explicit operator bool() const { return IsSuccessful(); }
    void Ignore() const {}

    const T& value() const& { return Expected(); }
    T&& value() && { return std::move(Expected()); }
    const Exception& error() const { return failure; }

    const T& operator*() const { return Expected(); }
    T& operator*() { return Expected(); }
    const T* operator->() const { return &Expected(); }
    T* operator->() { return &Expected(); }

    template <class OnSuccess, class OnFailure>
    void Match(OnSuccess&& onSuccess, OnFailure&& onFailure) const {
        if (content) {
            std::invoke(onSuccess, *content);
        } else {
            std::invoke(onFailure, failure);
        }
    }
    template <class OnSuccess>
    void IfSuccess(OnSuccess&& onSuccess) const {
        if (content) std::invoke(onSuccess, *content);
    }
    // Promised to other programs.
    template <class OnError>
    void IfError(OnError&& onError) const {
        if (!content) std::invoke(onError, failure);
    }

private:
    const T& Expected() const {
        if (!content) Detail::ThrowNoValue(failure);
        return *content;
    }
    T& Expected() {
        if (!content) Detail::ThrowNoValue(failure);
        return *content;
    }

    std::optional<T> content;
    Exception failure;
};

template <>
class [[nodiscard]] Result<void> {
public:
    Result() = default;
    Result(Exception exception) : failure(std::move(exception)), successful(false) {}

    static Result Success() { return {}; }
    static Result Error(Exception exception) { return Result(std::move(exception)); }

    bool IsSuccessful() const { return successful; }
    explicit operator bool() const { return successful; }
    void Ignore() const {}
    const Exception& error() const { return failure; }

    template <class OnSuccess, class OnFailure>
    void Match(OnSuccess&& onSuccess, OnFailure&& onFailure) const {
        if (successful) {
            std::invoke(onSuccess);
        } else {
            std::invoke(onFailure, failure);
        }
    }
    template <class OnSuccess>
    void IfSuccess(OnSuccess&& onSuccess) const {
        if (successful) std::invoke(onSuccess);
    }
    // Promised to other programs.
    template <class OnError>
    void IfError(OnError&& onError) const {
        if (!successful) std::invoke(onError, failure);
    }

private:
    Exception failure;
    bool successful = true;
};

}  // namespace Engine
