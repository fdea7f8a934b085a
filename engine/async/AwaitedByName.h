#pragma once

#include <coroutine>

namespace Engine {

// What has to get a name before it is awaited, as g++ 12 destroys twice what is made within a `co_await`,
// such as an argument with a text in it:
//
//     const auto asking = Ask("Ann");
//     co_await asking;
template <class Self>
class AwaitedByName {
    template <class Named>
    struct Awaiter {
        bool await_ready() const { return named.await_ready(); }
        template <class Promise>
        auto await_suspend(std::coroutine_handle<Promise> coroutine) const {
            return named.await_suspend(coroutine);
        }
        decltype(auto) await_resume() const { return named.await_resume(); }

        Named& named;
    };

public:
    auto operator co_await() & { return Awaiter<Self>{static_cast<Self&>(*this)}; }
    auto operator co_await() const& { return Awaiter<const Self>{static_cast<const Self&>(*this)}; }
    void operator co_await() && = delete;
    void operator co_await() const&& = delete;
};

}  // namespace Engine
