#pragma once

#include <functional>
#include <string>
#include <type_traits>

#include "engine/async/Task.h"
#include "engine/core/Result.h"
#include "platform/core/JsonText.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

// What may fail answers with one of these; each service has its own kinds of exception for the failures that
// its callers tell apart.
using Engine::Exception;
using Engine::Result;

template <class T>
struct AsResult {
    using Type = Result<T>;
};
template <class T>
struct AsResult<Result<T>> {
    using Type = Result<T>;
};

// What a task brings, turned into what its caller wants. Failures pass unchanged, and the function may find
// one of its own:
//
//     return Mapped(service.Ask<LinkAnswer>({"GET /deeplink/*", {shortId}}), &LinkAnswer::link);
template <class T, class Function>
auto Mapped(Engine::Task<Result<T>> task, Function function) {
    using Outcome = typename AsResult<std::remove_cvref_t<std::invoke_result_t<Function, T>>>::Type;
    return [](Engine::Task<Result<T>> task, Function function) -> Engine::Task<Outcome> {
        Result<T> result = co_await task;
        if (!result) co_return result.error();
        co_return std::invoke(function, std::move(result).value());
    }(std::move(task), std::move(function));
}

// Why something could not be bought, paid or converted.
struct Error {
    std::string code, message;
    TextMap metadata;

    Error WithMetadata(TextMap other) const { return {code, message, std::move(other)}; }
    // The same trouble, whatever came with it.
    friend bool operator==(const Error& a, const Error& b) {
        return a.code == b.code && a.message == b.message;
    }
};

std::string ToString(const Error& error);

// For logs: "Result: IsSuccessful=True Exception=null".
std::string ToString(const Result<>& result);
template <class T>
std::string ToString(const Result<T>& result) {
    std::string value = "null";
    if (result) {
        if constexpr (std::is_convertible_v<T, std::string>) {
            value = *result;
        } else {
            value = ToJson(*result);
        }
    }
    return std::string("Result: IsSuccessful=") + (result ? "True" : "False") + ", Exception={ " +
           (result.error() ? Engine::Describe(result.error()) : "null") + " }, Value={ " + value + " }";
}

}  // namespace Vuderaz::Platform

template <>
struct std::hash<Vuderaz::Platform::Error> {
    std::size_t operator()(const Vuderaz::Platform::Error& error) const noexcept {
        const std::hash<std::string> hash;
        return hash(error.code) * 397 ^ hash(error.message);
    }
};
