#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/async/Task.h"
#include "engine/core/Name.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Singleton.h"

namespace Game {

// The pictures that players have in a social network. Each is loaded once, and stays as long as somebody
// shows it.
class LinkedPictures : public Engine::Singleton<LinkedPictures> {
public:
    // Where they come from. Nowhere, until somebody says so.
    std::function<Engine::Task<Engine::Result<Engine::Picture>>(std::string account)> source;

    struct Shown {
        explicit Shown(Engine::Name sprite) : sprite(sprite) {}
        Shown(const Shown&) = delete;
        ~Shown();
        const Engine::Name sprite;
    };
    // None when it can't be had.
    Engine::Task<std::shared_ptr<const Shown>> Find(std::string account);

private:
    std::map<std::string, std::weak_ptr<const Shown>> shown;
};

}  // namespace Game
