#pragma once

#include <functional>
#include <memory>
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

// The outcome of an operation that may fail: a value or an exception. `Result<>` has no value to give.
template <class T = void>
class Result {
public:
    Result() = default;
    Result(T value) : content(std::move(value)) {}
    Result(Exception exception) : failure(std::move(exception)), successful(false) {}

    static Result Success(T value) { return Result(std::move(value)); }
    static Result Error(Exception exception) { return Result(std::move(exception)); }

    bool IsSuccessful() const { return successful; }
    explicit operator bool() const { return successful; }

    // The empty value where the operation failed.
    const T& value() const& { return content; }
    T&& value() && { return std::move(content); }
    const Exception& error() const { return failure; }

    const T& operator*() const { return content; }
    T& operator*() { return content; }
    const T* operator->() const { return &content; }
    T* operator->() { return &content; }

    template <class OnSuccess, class OnFailure>
    void Match(OnSuccess&& onSuccess, OnFailure&& onFailure) const {
        if (successful) {
            std::invoke(onSuccess, content);
        } else {
            std::invoke(onFailure, failure);
        }
    }
    template <class OnSuccess>
    void IfSuccess(OnSuccess&& onSuccess) const {
        if (successful) std::invoke(onSuccess, content);
    }
    template <class OnError>
    void IfError(OnError&& onError) const {
        if (!successful) std::invoke(onError, failure);
    }

private:
    T content{};
    Exception failure;
    bool successful = true;
};

template <>
class Result<void> {
public:
    Result() = default;
    Result(Exception exception) : failure(std::move(exception)), successful(false) {}

    static Result Success() { return {}; }
    static Result Error(Exception exception) { return Result(std::move(exception)); }

    bool IsSuccessful() const { return successful; }
    explicit operator bool() const { return successful; }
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
    template <class OnError>
    void IfError(OnError&& onError) const {
        if (!successful) std::invoke(onError, failure);
    }

private:
    Exception failure;
    bool successful = true;
};

}  // namespace Engine
