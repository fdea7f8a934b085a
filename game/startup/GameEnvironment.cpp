#include "game/startup/GameEnvironment.h"

#include <stdexcept>

#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"
#include "engine/storage/PreferenceStore.h"

namespace Game {

GameEnvironment GameEnvironment::Named(const std::string& name) {
    using Environments = Engine::OrderedMap<std::string, GameEnvironment>;
    const auto all = Engine::ReadAs<Environments>(
        Engine::ParseJson(Engine::Content::Current().Text("configuration/GameEnvironment").value_or("{}")));
    if (const GameEnvironment* found = all.Find(name)) return *found;
    std::string names;
    for (const auto& [known, environment] : all) names += ' ' + known;
    throw std::invalid_argument("There is no environment " + name + ", but there are" + names);
}

Vuderaz::Platform::MetagameConnectionOptions GameEnvironment::Connection() const {
    const std::string other = Engine::PreferenceStore::Current().Get("ServerStackOverride", "");
    return {.server = {host, port}, .stack = other.empty() ? metagameStack : other};
}

}  // namespace Game
