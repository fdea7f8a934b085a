#pragma once

#include <string>
#include <vector>

#include "engine/data/Members.h"

namespace Vuderaz::Platform {

// The domains whose links open the game, from the content file "DeepLinkConfig". New links are made on the
// first.
struct DeepLinkConfig {
    std::vector<std::string> domains;

    static auto Fields() { return Engine::Members<&DeepLinkConfig::domains>(); }

    static DeepLinkConfig Load();
    // Without a single domain there are no links, which is an error worth a line in the log.
    bool IsConfigValid() const;
};

}  // namespace Vuderaz::Platform
