#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class EndOfContentData;
class SingleInt64;
class SingleString;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct EndOfContentRoutes {
    static constexpr Route<Empty, protos::EndOfContentData> Get{"endOfContent.get"};
    // Names the tournament whose prizes were collected. Older games don't, and mean the one that has ended.
    static constexpr Route<protos::SingleString, protos::EndOfContentData> CollectReward{
        "endOfContent.collectReward"};

    static constexpr Route<protos::SingleInt64, Empty> EndCurrentTournamentInSeconds{
        "endOfContentCheats.endCurrentTournamentInSeconds"};
    static constexpr Route<Empty, Empty> CreateMoreTournaments{"endOfContentCheats.createMoreTournaments"};
};

}  // namespace Rivoze::Server::Routes
