#pragma once

#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Result.h"
#include "game/park/news/NewsFeed.h"

namespace Game {

// Knows who came into the player's park: this device, or the game server.
class NewsSource {
public:
    static NewsSource& Instance();

    // The latest first.
    virtual Engine::Task<Engine::Result<std::vector<NewsFeedAction>>> GetNews() = 0;
    // The player has seen all that was told.
    virtual void Acknowledge() = 0;

protected:
    ~NewsSource() = default;
};

}  // namespace Game
