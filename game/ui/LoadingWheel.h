#pragma once

#include "engine/async/Task.h"
#include "engine/data/Members.h"
#include "engine/scene/Templates.h"

namespace Game {

// Keeps the player from pressing anything until some work is done, and shows a turning wheel if that takes a
// moment: `LoadingWheel::ShowDuring(asking)`. Its looks are the template "kit/LoadingWheel".
class LoadingWheel : public Engine::Component {
public:
    template <class T>
    static Engine::Task<> ShowDuring(Engine::Task<T> work) {
        if (work.IsDone()) co_return;
        const Engine::Handle wheel(Engine::Template<LoadingWheel>("kit/LoadingWheel").Make());
        shown = wheel;
        try {
            (void)co_await work;
        } catch (const std::exception&) {
            // Whoever began the work is told.
        }
        if (wheel) wheel->Object().Destroy();
    }
    static bool IsShown() { return static_cast<bool>(shown); }

private:
    static inline Engine::Handle<LoadingWheel> shown;
};

}  // namespace Game
