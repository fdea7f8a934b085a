#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/async/Task.h"
#include "engine/web/WebRequest.h"

namespace Engine {

// A request under way. It goes on when nobody holds this any more.
class WebTransfer {
public:
    bool IsDone() const;
    // Bytes of the answer so far, and in all once the server has told.
    std::int64_t Received() const;
    std::optional<std::int64_t> Expected() const;
    // From 0 to 1.
    float Progress() const;

    // The answer then arrives soon, and says so.
    void Abort() const;

    //     const WebAnswer answer = co_await transfer.Answer();
    Task<WebAnswer> Answer() const;

    // Holds up the whole game until the answer is there. It still arrives as any other, afterwards.
    const WebAnswer& Wait() const;

private:
    friend class Web;
    struct State;

    explicit WebTransfer(std::shared_ptr<State> state) : state(std::move(state)) {}

    std::shared_ptr<State> state;
};

}  // namespace Engine
