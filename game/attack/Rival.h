#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Result.h"
#include "rules/Parks.h"

namespace protos {
class OpponentInfo;
}

namespace Game {

struct BotRecord;

// Somebody whose park can be attacked, and how it stands.
struct Rival {
    // An error for a park that can't be shown, or where nothing stands that could be hit. Whoever tells of
    // none lives where the player does, as bots do.
    static Engine::Result<Rival> From(const protos::OpponentInfo& told);
    static Rival Of(const BotRecord& bot);

    const Rules::SectionInfo& Section() const;

    std::string playerId;  // none for the bots of this device
    std::string name;
    std::string picture;  // see ProfilePictures.h
    int stars = 0;
    Rules::ParkPlace place;
    std::vector<Rules::Building> buildings;
};

// Whom the player may attack instead.
struct OtherRivals {
    std::optional<Rival> stranger;
    std::vector<Rival> attackers;  // of this player
    std::vector<Rival> friends;
};

}  // namespace Game
