#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "engine/core/Event.h"

namespace Engine {

// Where a game that runs hears of links that its player opens meanwhile. Each starts the program once more,
// which hands the link over and ends.
class LinkInbox {
public:
    // The place is a file's that only this player's games know of. Where it can't be had, no link comes.
    LinkInbox(std::filesystem::path place, std::function<void(const std::string& link)> opened);
    ~LinkInbox();
    LinkInbox(const LinkInbox&) = delete;
    LinkInbox& operator=(const LinkInbox&) = delete;

    // False when no game runs there that could take it.
    static bool HandOver(const std::filesystem::path& place, const std::string& link);

private:
    void Look();

    std::filesystem::path place;
    std::function<void(const std::string&)> opened;
    int socket = -1;
    // A game that is put away runs no frames.
    Subscription away = 0;
};

}  // namespace Engine
