#include "game/platform/GameEnvironment.h"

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
    const Engine::PreferenceStore& device = Engine::PreferenceStore::Current();
    const auto choose = [&](const char* key, const std::string& usual) {
        const std::string other = device.Get(key, "");
        return other.empty() ? usual : other;
    };
    const int otherPort = device.Get("PortOverride", 0);
    return {.server = {choose("HostOverride", host), otherPort > 0 ? otherPort : port},
            .stack = choose("ServerStackOverride", metagameStack)};
}

}  // namespace Game
