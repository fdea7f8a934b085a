#pragma once

#include <exception>
#include <utility>

#include "engine/core/Event.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// What a page tells the program that shows it. When a handler fails, whoever raised the event hears of it,
// once all others have heard the event.
template <class... Args>
class HostEvent {
public:
    using Handler = typename Engine::Event<Args...>::Handler;

    Engine::Subscription Subscribe(Handler handler) {
        return event.Subscribe([this, handler = std::move(handler)](Args... args) {
            try {
                handler(args...);
            } catch (...) {
                if (!failure) failure = std::current_exception();
            }
        });
    }
    void Unsubscribe(Engine::Subscription subscription) { event.Unsubscribe(subscription); }

    void operator()(Args... args) const {
        event(args...);
        if (failure) std::rethrow_exception(std::exchange(failure, nullptr));
    }

private:
    Engine::Event<Args...> event;
    mutable std::exception_ptr failure;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
