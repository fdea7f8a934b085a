#include "game/platform/GameEnvironment.h"

#include <algorithm>
#include <stdexcept>

#include "engine/storage/FileUtils.h"
#include "engine/storage/PreferenceStore.h"

namespace Game {

GameEnvironment GameEnvironment::Named(const std::string& name) {
    using Environments = Engine::OrderedMap<std::string, GameEnvironment>;
    const Environments all = Engine::FileUtils::LoadJsonFile<Environments>("configuration/GameEnvironment")
                                 .value_or(Environments());
    if (const GameEnvironment* found = all.Find(name)) return *found;
    std::string names;
    for (const auto& [known, environment] : all) names += ' ' + known;
    throw std::invalid_argument("There is no environment " + name + ", but there are" + names);
}

Vuderaz::Platform::MetagameConnectionOptions GameEnvironment::Connection() const {
    const std::string other = Engine::PreferenceStore::Current().Get("ServerStackOverride", "");
    return {.stack = other.empty() ? metagameStack : other};
}

std::string GameEnvironment::GameServerAt(const std::string& usual) const {
    const Engine::PreferenceStore& device = Engine::PreferenceStore::Current();
    const std::size_t colon = std::min(usual.rfind(':'), usual.size());
    std::string otherHost = device.Get("HostOverride", "");
    if (otherHost.empty()) otherHost = host.empty() ? usual.substr(0, colon) : host;
    int otherPort = device.Get("PortOverride", 0);
    if (otherPort <= 0) otherPort = port;
    return otherHost + (otherPort > 0 ? ':' + std::to_string(otherPort) : usual.substr(colon));
}

}  // namespace Game
