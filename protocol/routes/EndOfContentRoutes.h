#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class EndOfContentData;
class SingleInt64;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct EndOfContentRoutes {
    static constexpr Route<Empty, protos::EndOfContentData> Get{"endOfContent.get"};
    static constexpr Route<Empty, protos::EndOfContentData> CollectReward{"endOfContent.collectReward"};

    static constexpr Route<protos::SingleInt64, Empty> EndCurrentTournamentInSeconds{
        "endOfContentCheats.endCurrentTournamentInSeconds"};
    static constexpr Route<Empty, Empty> CreateMoreTournaments{"endOfContentCheats.createMoreTournaments"};
};

}  // namespace Rivoze::Server::Routes
