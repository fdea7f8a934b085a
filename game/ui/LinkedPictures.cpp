#include "game/ui/LinkedPictures.h"

#include "engine/draw/Sprites.h"

namespace Game {

LinkedPictures::Shown::~Shown() {
    if (Engine::Sprites::Exists()) Engine::Sprites::Current().Remove(sprite);
}

Engine::Task<std::shared_ptr<const LinkedPictures::Shown>> LinkedPictures::Find(std::string account) {
    if (auto known = shown[account].lock()) co_return known;
    if (!source) co_return nullptr;
    Engine::Result<Engine::Picture> picture = co_await source(account);
    // Others may have waited for the same.
    if (auto known = shown[account].lock()) co_return known;
    const Engine::Name sprite("accounts/" + account);
    if (!picture || !Engine::Sprites::Current().Add(sprite, std::move(*picture))) co_return nullptr;
    const auto added = std::make_shared<const Shown>(sprite);
    shown[account] = added;
    co_return added;
}

}  // namespace Game
