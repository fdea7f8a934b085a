#pragma once

#include <functional>

#include "engine/async/Routine.h"
#include "engine/async/Task.h"
#include "engine/async/Waits.h"

namespace Game {

// What a page does that shows what the server tells. An answer that was lost isn't an empty one: until it is
// there, the page asks again every few seconds, as long as somebody looks at it.
//
//     Start(AskUntil([this] { return isTold; }, [this] { return Ask(); }));
inline Engine::Routine AskUntil(std::function<bool()> isTold, std::function<Engine::Task<>()> ask) {
    while (true) {
        co_await ask();
        if (isTold()) co_return;
        co_await Engine::Seconds(3);
    }
}

// What it does where others change what it shows: it asks as long as somebody looks at it.
inline Engine::Routine KeepAsking(std::function<Engine::Task<>()> ask) {
    return AskUntil([] { return false; }, std::move(ask));
}

}  // namespace Game
