#pragma once

#include <exception>
#include <functional>
#include <utility>

#include "engine/core/Event.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What a page tells the program that shows it. When a handler fails, whoever raised the event hears of it,
// once all others have heard the event.
template <class... Args>
class HostEvent {
public:
    using Handler = std::function<void(Args...)>;

    Engine::Subscription Subscribe(Handler handler) {
        return event.Subscribe([handler = std::move(handler)](std::exception_ptr& failure, Args... args) {
            try {
                handler(args...);
            } catch (...) {
                if (!failure) failure = std::current_exception();
            }
        });
    }
    void Unsubscribe(Engine::Subscription subscription) { event.Unsubscribe(subscription); }

    void operator()(Args... args) const {
        std::exception_ptr failure;
        event(failure, args...);
        if (failure) std::rethrow_exception(failure);
    }

private:
    Engine::Event<std::exception_ptr&, Args...> event;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
