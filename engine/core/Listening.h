#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "engine/core/Event.h"

namespace Engine {

// Hears an event for as long as it stands, also if its owner never gets to the end of its constructor. The
// event has to outlast it.
class Listening {
public:
    template <class... Args>
    Listening(Event<Args...>& event, std::type_identity_t<typename Event<Args...>::Handler> handler)
        : end([&event, subscription = event.Subscribe(std::move(handler))] {
              event.Unsubscribe(subscription);
          }) {}
    ~Listening() { Stop(); }
    Listening(const Listening&) = delete;
    Listening& operator=(const Listening&) = delete;

    void Stop() {
        if (const auto stop = std::exchange(end, nullptr)) stop();
    }

private:
    std::function<void()> end;
};

}  // namespace Engine
