#pragma once

#include "game/park/HomeStep.h"
#include "game/park/news/NewsSource.h"

namespace Game {

// Whoever comes back hears what others did in the park meanwhile.
class News : public HomeStep {
public:
    bool IsDue() const override { return !NewsFeed::Instance().untold.empty(); }
    Engine::Routine Show() override {
        Engine::Routine dialog = ShowDialog("park/News");
        co_await dialog;
        NewsFeed::Instance().untold.clear();
        NewsSource::Instance().Acknowledge();
    }
};

}  // namespace Game
